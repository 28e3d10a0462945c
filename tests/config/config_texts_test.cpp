#include "config/config_texts.h"

#include <gtest/gtest.h>

#include <cstring>

#include "config/config_language.h"
#include "config/description_summary.h"
#include "config/press.h"
#include "platform/sample_library.h"

using platform::utf8;

namespace {

// Two rows of three pixels.
struct LogoFile {
    BITMAPFILEHEADER file = {0x4D42, 78, 0, 0, 54};
    BITMAPINFOHEADER info = {40, 3, 2, 1, 24, 0, 0, 0, 0, 0, 0};
    size_t size = 78;

    std::vector<BYTE> bytes() const {
        std::vector<BYTE> all(78);
        std::memcpy(all.data(), &file, sizeof file);
        std::memcpy(all.data() + sizeof file, &info, sizeof info);
        all.resize(size);
        return all;
    }
};

}  // namespace

TEST(ConfigTexts, OfTheDescriptionMayBeKeywordsOfTheDriver) {
    const Press machine;
    const OwnedConfiguration press = machine.configure();
    press->model.modelName = TEXT("QIR_STR_DISK");
    press->model.aboutStatements = {TEXT("Letter"), TEXT("Unknown")};
    press->model.strings.push_back({TEXT("QIR_STR_DISK"), TEXT("QIR_STR_DISK")});
    const std::string disk = utf8(ConfigLoadString(*press, 316));
    EXPECT_EQ(utf8(ConfigGetModelName(*press)), disk);
    EXPECT_EQ(utf8(ConfigGetAboutStatement(*press, 0)), "US Letter");
    EXPECT_EQ(utf8(ConfigGetAboutStatement(*press, 1)), "Unknown");
    EXPECT_EQ(utf8(ConfigGetAboutStatement(*press, 2)), "");
    EXPECT_EQ(utf8(ConfigGetLocalizedString(*press, TEXT("A3"))), "Spread");
    EXPECT_EQ(utf8(ConfigGetLocalizedString(*press, TEXT("QIR_STR_OFF"))), utf8(ConfigLoadString(*press, 4)));
    EXPECT_EQ(utf8(ConfigGetLocalizedString(*press, nullptr)), "");

    EXPECT_TRUE(ConfigGetResourceModule(*press));
    EXPECT_EQ(utf8(ConfigGetSettingsFileExt(*press)), "qst");
}

TEST(ConfigTexts, ComeWithBitmapsFromEitherLibrary) {
    Press machine;
    EXPECT_FALSE(ConfigLoadBitmap(*machine.configure(), TEXT("Dot")));
    machine.machine.write("C:\\Windows\\System32\\spool\\drivers\\x64\\3\\qirtexts.dll", SampleLibrary());
    EXPECT_TRUE(ConfigLoadBitmap(*machine.configure(), TEXT("Dot")));
}

TEST(ConfigTexts, AreEmptyWithoutThePrinter) {
    const PrinterConfiguration press;
    EXPECT_EQ(utf8(ConfigLoadString(press, 1751)), "");
    EXPECT_EQ(utf8(ConfigGetSettingsFileExt(press)), "");
    EXPECT_EQ(ConfigGetResourceModule(press), nullptr);
    EXPECT_FALSE(ConfigLoadBitmap(press, TEXT("Dot")));
}

TEST(ConfigTexts, SummarizeADescription) {
    std::string drivers;
    for (int driver = 1; driver <= 12; ++driver)
        drivers +=
            "<u:Windows Driver='" + std::string(driver == 2 ? "Letter" : "Press " + std::to_string(driver)) + "'/>";
    const Press machine({}, pressDescription("application/vnd.hp-PCL6", drivers));
    const WideText path = ConfigGetDescriptionPath(*machine.configure());
    DescriptionSummaryRecord summary = {};
    SetFieldText(summary.descriptionPath, path);
    DescriptionSummary(nullptr, summary);
    EXPECT_EQ(utf8(summary.driverNames[0]), "Press 1");
    EXPECT_EQ(utf8(summary.driverNames[1]), "US Letter");
    EXPECT_EQ(utf8(summary.driverNames[9]), "Press 10");
    EXPECT_EQ(summary.pdlType, PdlPclXl);
    EXPECT_FALSE(summary.isColorCapable);

    EXPECT_EQ(DescriptionGetPdlType(nullptr, path.c_str()), PdlPclXl);
    EXPECT_EQ(DescriptionGetPdlType(nullptr, TEXT("C:\\none.xml")), 0);
    SetFieldText(summary.descriptionPath, TEXT("C:\\none.xml"));
    DescriptionSummary(nullptr, summary);
    EXPECT_EQ(utf8(summary.driverNames[0]), "");
}

// Descriptions come with printers of all ages, and their bitmaps are drawn as they are.
TEST(ConfigBitmaps, AreHandedOutWhenAllRowsAreThere) {
    PrinterConfiguration press;
    LogoFile logo;
    press.model.logo.bytes = logo.bytes();
    EXPECT_EQ(ConfigGetLogoBitmap(press).size(), 78u);
    EXPECT_EQ(ConfigGetAboutLogoBitmap(press).size(), 78u);
    EXPECT_FALSE(ConfigHasAboutLogoTransparency(press));
    press.model.aboutLogo = {logo.bytes(), RGB(1, 2, 3)};
    EXPECT_EQ(ConfigGetAboutLogoTransparentColor(press), RGB(1, 2, 3));
    EXPECT_TRUE(ConfigGetDeviceBitmap(press).empty());

    const auto isDrawn = [&](auto change) {
        LogoFile file;
        change(file);
        press.model.device.bytes = file.bytes();
        return !ConfigGetDeviceBitmap(press).empty();
    };
    EXPECT_TRUE(isDrawn([](LogoFile& file) { file.info.biHeight = -2; }));
    EXPECT_TRUE(isDrawn([](LogoFile& file) { file.info.biBitCount = 32; }));
    EXPECT_TRUE(isDrawn([](LogoFile& file) { file.info.biBitCount = 1, file.info.biHeight = 6; }));
    EXPECT_FALSE(isDrawn([](LogoFile& file) { file.size = 77; }));
    EXPECT_FALSE(isDrawn([](LogoFile& file) { file.size = 20; }));
    EXPECT_FALSE(isDrawn([](LogoFile& file) { file.file.bfOffBits = 55; }));
    EXPECT_FALSE(isDrawn([](LogoFile& file) { file.file.bfOffBits = 0xFFFFFFFF; }));
    EXPECT_FALSE(isDrawn([](LogoFile& file) { file.info.biSize = 0xFFFFFFF0; }));
    EXPECT_FALSE(isDrawn([](LogoFile& file) { file.info.biWidth = 0x7FFFFFFF; }));
    EXPECT_FALSE(isDrawn([](LogoFile& file) { file.info.biWidth = -3; }));
    EXPECT_FALSE(isDrawn([](LogoFile& file) { file.info.biHeight = INT32_MIN; }));
    EXPECT_FALSE(isDrawn([](LogoFile& file) { file.info.biHeight = 0; }));
    EXPECT_FALSE(isDrawn([](LogoFile& file) { file.info.biBitCount = 8; }));  // its colours would need 1024 bytes
    EXPECT_FALSE(isDrawn([](LogoFile& file) { file.info.biBitCount = 5; }));
}
