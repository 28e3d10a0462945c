#include "entry/installed_driver.h"

using namespace platform;

namespace {

using SpoolerEntry = InstalledDriverTest;

constexpr LONG kSettingsSize = 4088;

}  // namespace

TEST_F(SpoolerEntry, TellsTheSizeOfItsSettings) {
    DriverDevmode settings = {};
    for (auto [mode, output] : {std::pair(0u, &settings), std::pair(DM_COPY, static_cast<DriverDevmode*>(nullptr))}) {
        DOCUMENTPROPERTYHEADER question = request(mode, output);
        question.cbOut = 0;
        EXPECT_EQ(CALL(DrvDocumentPropertySheets)(nullptr, reinterpret_cast<LPARAM>(&question)), kSettingsSize);
        EXPECT_EQ(question.cbOut, kSettingsSize);
    }
    EXPECT_EQ(CALL(DrvDocumentProperties)(nullptr, printer, name(), nullptr, nullptr, 0), kSettingsSize);
    EXPECT_EQ(CALL(DrvDeviceCapabilities)(printer, name(), DC_SIZE, nullptr, nullptr) +
                  CALL(DrvDeviceCapabilities)(printer, name(), DC_EXTRA, nullptr, nullptr),
              kSettingsSize);
}

TEST_F(SpoolerEntry, TakesOverWhatAnApplicationChanges) {
    DriverDevmode settings = defaultSettings();
    settings.pub.dmPaperSize = DMPAPER_A3;
    settings.pub.dmDuplex = DMDUP_VERTICAL;
    settings.pub.dmCopies = 5;
    EXPECT_EQ(merge(request(DM_IN_BUFFER | DM_COPY, &settings, &settings)), 1);  // the same buffer in and out
    EXPECT_EQ(settings.pub.dmPaperSize, DMPAPER_A3);
    EXPECT_EQ(settings.pub.dmPaperWidth, 2970);
    EXPECT_EQ(settings.pub.dmPaperLength, 4200);
    EXPECT_EQ(settings.pub.dmDuplex, DMDUP_VERTICAL);
    EXPECT_EQ(settings.pub.dmCopies, 5);
}

// Whoever passes bare settings of 220 bytes has no room for the driver's own.
TEST_F(SpoolerEntry, WritesNothingIntoBareSettings) {
    DriverDevmode input = defaultSettings();
    DriverDevmode output = {};
    EXPECT_EQ(CALL(DrvDocumentProperties)(nullptr, printer, name(), &output.pub, &input.pub, DM_COPY | DM_IN_BUFFER),
              1);
    EXPECT_EQ(output.pub.dmSize, 0);
}

TEST_F(SpoolerEntry, ConvertsForeignAndDamagedSettings) {
    DriverDevmode foreign = {};
    foreign.pub.dmSize = 156;
    DriverDevmode damaged = defaultSettings();
    damaged.pub.dmCopies = 3;
    std::memset(&damaged.priv, 0xFF, sizeof damaged.priv);
    DriverDevmode garbage;
    std::memset(&garbage, 0xA5, sizeof garbage);
    const DriverDevmode empty = {};

    const struct {
        const char* what;
        const DriverDevmode& given;
        size_t room;  // behind it the memory is someone else's
        WORD size;
        SHORT copies;
    } rows[] = {
        {"an application's", foreign, 156, 156, 1},
        {"damaged in the private part", damaged, kSettingsSize, 220, 3},
        {"garbage", garbage, kSettingsSize, 220, 1},
        {"empty", empty, 220, 220, 1},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.what);
        std::vector<BYTE> input(row.room);
        std::memcpy(input.data(), &row.given, row.room);
        DriverDevmode output = {};
        LONG size = kSettingsSize;
        EXPECT_TRUE(CALL(DrvConvertDevMode)(name(), reinterpret_cast<DEVMODEW*>(input.data()), &output.pub, &size, 0));
        EXPECT_EQ(GetLastError(), ERROR_SUCCESS);
        EXPECT_EQ(output.pub.dmSize, row.size);
        EXPECT_EQ(output.pub.dmCopies, row.copies);
        EXPECT_EQ(output.pub.dmPaperSize, DMPAPER_LETTER);
    }
}

TEST_F(SpoolerEntry, ConvertsNoSettingsToThePrintersDefault) {
    DriverDevmode output = {};
    LONG size = kSettingsSize;
    EXPECT_TRUE(CALL(DrvConvertDevMode)(name(), nullptr, &output.pub, &size, 0));
    const DriverDevmode expected = defaultSettings();
    EXPECT_EQ(std::memcmp(&output, &expected, sizeof output), 0);
}

TEST_F(SpoolerEntry, SaysWhyItCannotConvert) {
    DriverDevmode output = {};
    std::u16string unknown = u"Press 8";
    LONG size;
    const auto convert = [&](LPWSTR printerName, LONG room, DriverDevmode* to) -> DWORD {
        size = room;
        SetLastError(ERROR_SUCCESS);
        EXPECT_FALSE(CALL(DrvConvertDevMode)(printerName, nullptr, to ? &to->pub : nullptr, &size, 0));
        EXPECT_EQ(size, kSettingsSize);
        return GetLastError();
    };
    EXPECT_EQ(convert(name(), 100, &output), ERROR_INSUFFICIENT_BUFFER);
    EXPECT_EQ(convert(name(), kSettingsSize, nullptr), ERROR_INSUFFICIENT_BUFFER);
    EXPECT_EQ(convert(unknown.data(), kSettingsSize, &output), ERROR_INVALID_PRINTER_NAME);
    EXPECT_EQ(convert(nullptr, kSettingsSize, &output), ERROR_INVALID_PRINTER_NAME);
    damageDescription();
    EXPECT_EQ(convert(name(), kSettingsSize, &output), ERROR_FILE_NOT_FOUND);

    EXPECT_FALSE(CALL(DrvConvertDevMode)(name(), nullptr, &output.pub, nullptr, 0));
    EXPECT_EQ(GetLastError(), ERROR_INVALID_PARAMETER);
}

TEST_F(SpoolerEntry, FailsInItsOwnWayWithoutAPrinter) {
    DriverDevmode settings = {};
    LONG size = kSettingsSize;
    DOCUMENTPROPERTYHEADER nothing = {};
    nothing.fMode = DM_COPY;
    nothing.pdmOut = &settings.pub;
    nothing.cbOut = kSettingsSize;
    EXPECT_EQ(merge(nothing), -1);
    EXPECT_EQ(CALL(DrvDocumentPropertySheets)(nullptr, 0), -1);
    EXPECT_EQ(CALL(DrvDevicePropertySheets)(nullptr, 0), -1);
    EXPECT_FALSE(CALL(DrvConvertDevMode)(nullptr, nullptr, nullptr, &size, 0));
    EXPECT_EQ(CALL(DrvDeviceCapabilities)(nullptr, nullptr, DC_PAPERS, nullptr, nullptr), 0xFFFFFFFF);
    EXPECT_EQ(CALL(DrvDocumentEvent)(nullptr, nullptr, 99, 0, nullptr, 0, nullptr), 0);
    EXPECT_FALSE(CALL(DrvPrinterEvent)(nullptr, PRINTER_EVENT_INITIALIZE, 0, 0));
    EXPECT_FALSE(CALL(DrvUpgradePrinter)(1, nullptr));
    EXPECT_EQ(GetLastError(), ERROR_FILE_NOT_FOUND);
    EXPECT_EQ(CALL(MxdcGetPDEVAdjustment)(nullptr, kSettingsSize, &settings.pub, 0, nullptr, nullptr), E_NOTIMPL);
    EXPECT_EQ(CALL(DllGetClassObject)({}, {}, nullptr), CLASS_E_CLASSNOTAVAILABLE);
}
