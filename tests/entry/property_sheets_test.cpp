#include "ui/framework/context/sheet_context.h"

#include "entry/installed_driver.h"
#include "entry/upper_rooms.h"
#include "propertysheets/sheet.h"

using namespace platform;

namespace {

struct PropertySheets : InstalledDriverTest {
    PropertySheets() { asked.clear(); }
};

const SheetContext& contextOf(const PropertySheet& sheet) {
    return *reinterpret_cast<const SheetContext*>(sheet.information().UserData);
}

}  // namespace

TEST_F(PropertySheets, OfDocumentsWorkOnTheCallersSettings) {
    DriverDevmode input = defaultSettings();
    input.pub.dmCopies = 7;
    input.priv.ulVersion = 0;  // the private part is useless
    DriverDevmode output = {};
    DOCUMENTPROPERTYHEADER header = request(DM_PROMPT | DM_COPY | DM_NOPERMISSION, &output, &input);
    {
        const PropertySheet sheet(DrvDocumentPropertySheets, &header);
        EXPECT_TRUE(sheet.opened());
        const SheetContext& context = contextOf(sheet);
        EXPECT_EQ(context.devmode, &output);
        EXPECT_EQ(output.pub.dmCopies, 7);
        EXPECT_EQ(output.priv.ulVersion, kPrivateVersion);
        EXPECT_EQ(utf8(context.printerName), "QIR-900");
        EXPECT_TRUE(context.accessGranted && !context.accessDenied);
        EXPECT_TRUE(context.noPermission && !context.printerDataReadOnly && !context.isDeviceSheet);
    }
}

TEST_F(PropertySheets, OfDocumentsTakeNothingFromForeignSettings) {
    DriverDevmode output = {};
    DOCUMENTPROPERTYHEADER header = request(DM_PROMPT, &output);
    const auto foreign = std::make_unique<DEVMODEW>();
    foreign->dmSize = sizeof *foreign;
    foreign->dmCopies = 7;
    header.pdmIn = foreign.get();
    const PropertySheet sheet(DrvDocumentPropertySheets, &header);
    EXPECT_EQ(output.pub.dmCopies, 1);
}

TEST_F(PropertySheets, OfThePrinterWorkOnItsDefaultSettings) {
    DEVICEPROPERTYHEADER header = {sizeof header, 0, printer, name()};
    {
        const PropertySheet sheet(DrvDevicePropertySheets, &header);
        EXPECT_TRUE(sheet.opened());
        const SheetContext& context = contextOf(sheet);
        EXPECT_EQ(context.devmode->pub.dmCopies, 1);
        EXPECT_TRUE(context.isDeviceSheet && !context.accessDenied);
    }
    EXPECT_TRUE(asked.empty());
}

TEST_F(PropertySheets, StayClosedWithoutRoomForTheSettingsOrADescription) {
    DriverDevmode output = {};
    DOCUMENTPROPERTYHEADER header = request(DM_PROMPT, &output);
    header.cbOut = sizeof(DEVMODEW);
    EXPECT_FALSE(PropertySheet(DrvDocumentPropertySheets, &header).opened());
    EXPECT_EQ(header.cbOut, sizeof(DriverDevmode));

    damageDescription();
    EXPECT_FALSE(PropertySheet(DrvDocumentPropertySheets, &header).opened());
    DEVICEPROPERTYHEADER device = {sizeof device, 0, printer, name()};
    EXPECT_FALSE(PropertySheet(DrvDevicePropertySheets, &device).opened());
    EXPECT_EQ(output.pub.dmSize, 0);
    EXPECT_TRUE(asked.empty());
}

TEST(PropertySheetStart, FindsTheJobsTicketAndTheUsersSettings) {
    struct {
        const char* sample;
        const char* shareName;
        bool readOnly;
        const WCHAR* ticket;
        std::vector<std::string> expected;
    } rows[] = {
        {"QIR-900",
         "",
         false,
         u"",
         {"folders Quillane Imaging/QIR-900/QIR-900", "controller for language 9, PostScript", "purge 60"}},
        {"QIR-900",
         "",
         false,
         u"..\\secret",
         {"folders Quillane Imaging/QIR-900/QIR-900", "controller for language 9, PostScript", "purge 60"}},
        {"QIR-900-PCL",
         "Hall 2",
         false,
         u"zuticket_1",
         {"folders Quillane Imaging/QIR-900/Hall 2, shared", "controller for language 9, PCL",
          "load  or W:\\Hall 2\\PCLSetting.dsf"}},
        {"QIR-900",
         "",
         true,
         u"zuticket_1",
         {"folders Quillane Imaging/QIR-900/QIR-900", "controller for language 9, PostScript",
          "load C:\\Users\\operator\\AppData\\Local\\Temp\\zuticket_1 or W:\\QIR-900\\PSSetting.dsf"}},
    };
    for (const auto& row : rows) {
        Printer sample = samplePrinter(row.sample);
        sample.shareName = row.shareName;
        sample.readOnly = row.readOnly;
        InstalledDriver driver(sample);
        DriverDevmode settings = driver.defaultSettings();
        SetFieldText(settings.priv.extension.zuTicketLocation, row.ticket);
        DOCUMENTPROPERTYHEADER header = driver.request(DM_PROMPT | DM_NOPERMISSION, &settings, &settings);
        asked.clear();
        PropertySheet sheet(DrvDocumentPropertySheets, &header);
        EXPECT_EQ(asked, row.expected);
    }
}
