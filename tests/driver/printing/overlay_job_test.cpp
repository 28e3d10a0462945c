#include "driver/printing/overlay_job.h"

#include <gtest/gtest.h>

#include <cstring>
#include <regex>

#include "config/watermark_record.h"
#include "drawing/printed.h"
#include "driver/devmode/stored_default.h"
#include "driver/settings_printer.h"
#include "pal/bitmap_files.h"
#include "testing/machine.h"

using namespace platform;

namespace {

// What the render module has got of the last job.
struct Received {
    DEVMODEW settings = {};
    int escape = 0;
    OverlayEscapeRecord overlay = {};
};

struct Listener : Rendering {
    explicit Listener(Received& received) : _received(received) {}
    bool escape(int escape, std::string_view input) override {
        EXPECT_EQ(input.size(), sizeof(OverlayEscapeRecord));
        _received.escape = escape;
        std::memcpy(&_received.overlay, input.data(), sizeof(OverlayEscapeRecord));
        return true;
    }
    bool finish(std::string_view) override { return true; }

  private:
    Received& _received;
};

void listen(Received& received) {
    setRenderModule([&received](std::span<const std::byte> settings, std::u16string_view) {
        if (!settings.empty()) std::memcpy(&received.settings, settings.data(), sizeof(DEVMODEW));
        return std::make_unique<Listener>(received);
    });
}

// Each letter is 360 dots wide, and the line 681 high.
OverlayJobRequest draft(LONG angle = 0) {
    return {.cPrinterName = "QIR-900",
            .cOutputFile = "C:\\Draft.wmb",
            .ulType = WatermarkText,
            .ulResolution = 600,
            .lAngle = angle,
            .cText = "DRAFT",
            .cFaceName = "Courier New",
            .ulPointSize = 72,
            .ulColor = RGB(0x10, 0x20, 0x30)};
}

OverlayJobRequest logo(DWORD scaleX = 100, DWORD scaleY = 100) {
    return {.cPrinterName = "QIR-900",
            .cOutputFile = "C:\\Logo.wmb",
            .ulType = WatermarkImage,
            .ulResolution = 600,
            .cImageFile = "C:\\Logo.bmp",
            .ulScaleX = scaleX,
            .ulScaleY = scaleY};
}

struct OverlayJob : testing::Test {
    explicit OverlayJob(const char* port = "LPT1:") {
        Printer press = samplePrinter("QIR-900");
        press.port = port;
        machine.install(press);
        listen(received);
    }
    ~OverlayJob() override {
        EXPECT_EQ(machine.openPrinters(), 0);
        EXPECT_EQ(machine.drawingObjects(), 0);
    }

    // "1800 766: 0": width, height and result.
    std::string run(OverlayJobRequest request) {
        received = {};
        MakeOverlayJob(request);
        last = request;
        return std::to_string(request.lWidth) + " " + std::to_string(request.lHeight) + ": " +
               std::to_string(request.lResult);
    }

    std::string drawn() const {
        const std::string document = machine.printed().back();
        const size_t start = document.find(" dpi\n") + 5;
        return document.substr(start, document.rfind("end\n") - start);
    }

    // Around each contour, in the order of drawing.
    std::vector<RECT> contours() const {
        const std::string page = drawn();
        const std::regex curve("curve within (\\S+) (\\S+) (\\S+) (\\S+), pen 3 #102030\n");
        std::vector<RECT> boxes;
        for (std::sregex_iterator found(page.begin(), page.end(), curve), end; found != end; ++found)
            boxes.push_back({stoi(found->str(1)), stoi(found->str(2)), stoi(found->str(3)), stoi(found->str(4))});
        return boxes;
    }

    Machine machine;
    Received received;
    OverlayJobRequest last;
};

struct OverlayJobIntoFile : OverlayJob {
    OverlayJobIntoFile() : OverlayJob("FILE:") {}
};

}  // namespace

TEST_F(OverlayJob, TellsTheRenderModuleWhatToMakeOfThePage) {
    EXPECT_EQ(run(draft()), "1800 766: 0");
    EXPECT_TRUE(machine.printed().back().starts_with("document: makewm\nprinter: QIR-900\npage 1: "));
    EXPECT_EQ(drawn(), "centre base line at 900 574: \"DRAFT\", Courier New -600 400, #102030\n");
    EXPECT_EQ(received.escape, 4999);
    EXPECT_EQ(received.overlay.lWidth, 1800);
    EXPECT_EQ(received.overlay.lHeight, 766);
    EXPECT_STREQ(received.overlay.cOverlayFile, "C:\\Draft.wmb");
    EXPECT_EQ(received.settings.dmPaperSize, DMPAPER_USER);
    EXPECT_EQ(received.settings.dmPaperWidth, 13871);
    EXPECT_EQ(received.settings.dmPaperLength, 13871);
    EXPECT_EQ(received.settings.dmDefaultSource, 1028);

    OverlayJobRequest styled = draft(900);
    styled.ulBold = styled.ulItalic = styled.ulRtl = styled.ulAltEscape = 1;
    EXPECT_EQ(run(styled), "766 2100: 0");
    EXPECT_EQ(drawn(),
              "centre base line at 574 1050, right to left: \"DRAFT\", Courier New -600 700 italic turned by 900, "
              "#102030\n");
    EXPECT_EQ(received.escape, 4997);
}

TEST_F(OverlayJob, TurnsThePageWithTheText) {
    for (const LONG angle : {0, 450, 1350, 2250, 3150, 3599}) {
        run(draft(angle));
        EXPECT_EQ(received.settings.dmOrientation, DMORIENT_LANDSCAPE) << angle;
    }
    for (const LONG angle : {451, 1349, 2251, 3149}) {
        run(draft(angle));
        EXPECT_EQ(received.settings.dmOrientation, DMORIENT_PORTRAIT) << angle;
    }
    EXPECT_EQ(run(draft(450)), "1815 1815: 0");
}

TEST_F(OverlayJob, DrawsHollowLettersAlongTheTurnedBaseLine) {
    OverlayJobRequest hollow = draft(450);
    hollow.ulOutline = 1;
    std::strcpy(hollow.cText, "LL LL");
    EXPECT_EQ(run(hollow), "1815 1815: 0");
    const std::vector<RECT> letters = contours();
    ASSERT_EQ(letters.size(), 4u) << drawn();
    EXPECT_NEAR(letters[3].left - letters[0].left, 4 * 255, 4);
    EXPECT_NEAR(letters[3].top - letters[0].top, -4 * 255, 4);
    EXPECT_NEAR((letters[0].left + letters[3].right) / 2, 907, 100);
    EXPECT_NEAR((letters[0].bottom + letters[3].top) / 2, 907, 100);

    // Italics get half an em more room, a quarter on either side.
    hollow.lAngle = 0;
    hollow.ulItalic = 1;
    EXPECT_EQ(run(hollow), "2100 766: 0");
    EXPECT_NEAR(contours().at(0).left, 150 + 50, 50);
}

TEST_F(OverlayJob, DrawsTheHollowLettersOfOtherScripts) {
    OverlayJobRequest hollow = draft();
    hollow.ulOutline = 1;
    hollow.ulCharSet = SHIFTJIS_CHARSET;
    std::strcpy(hollow.cText, "\x83\xB6L");  // an omega of two bytes
    run(hollow);
    ASSERT_EQ(contours().size(), 2u) << drawn();
    EXPECT_LT(contours()[1].right, 2 * 360);

    // Hebrew runs from the right, so the blank moves in front of the middle letter.
    hollow.ulCharSet = HEBREW_CHARSET;
    std::strcpy(hollow.cText, "\xE9\xE9 \xE9");
    const auto placeOfMiddleLetter = [&] {
        run(hollow);
        return (contours().at(contours().size() / 3).left - contours().at(0).left + 180) / 360;
    };
    EXPECT_EQ(placeOfMiddleLetter(), 2);
    machine.fail("GetCharacterPlacementW", ERROR_NOT_SUPPORTED);
    EXPECT_EQ(placeOfMiddleLetter(), 1);
}

TEST_F(OverlayJob, SaysWhenTheFontHasTheTextOtherwise) {
    const struct {
        const char* text;
        DWORD characterSet, changed;
    } rows[] = {{"Caf\xE9", ANSI_CHARSET, 0},    {"Caf\xE9", GREEK_CHARSET, 1},  {"Cafe", GREEK_CHARSET, 0},
                {"Caf\xE9", TURKISH_CHARSET, 0}, {"Caf\xE9", SYMBOL_CHARSET, 0}, {"Caf\xE9", 254, 0}};
    for (const auto& row : rows) {
        OverlayJobRequest request = draft();
        std::strcpy(request.cText, row.text);
        request.ulCharSet = row.characterSet;
        run(request);
        EXPECT_EQ(last.ulTextChanged, row.changed) << row.characterSet;
    }
}

TEST_F(OverlayJob, SaysWhenTheOverlayReachesTheEdgeOfItsPage) {
    machine.write("C:\\Logo.bmp", redCornerBitmap(BitmapKind::trueColor).bytes());
    EXPECT_EQ(run(logo(409575, 100)), "32766 4: 0");
    EXPECT_EQ(run(logo(409590, 100)), "32767 4: 1");
    EXPECT_EQ(run(logo(100, 819175)), "8 32767: 1");

    OverlayJobRequest banner = draft();
    banner.ulPointSize = 400;
    std::memset(banner.cText, 'W', 35);  // 16 bits of its width would fit
    EXPECT_EQ(run(banner), "70004 4248: 1");
    banner.ulResolution = 0;
    EXPECT_EQ(run(banner), "70004 4248: 0");

    // Without the printer's settings the page is taken to be 1638.4 mm.
    machine.fail("DocumentPropertiesA", ERROR_NOT_ENOUGH_MEMORY);
    EXPECT_EQ(run(logo(483775, 100)), "38702 4: 0");
    EXPECT_EQ(run(logo(483790, 100)), "38703 4: 1");
}

TEST_F(OverlayJob, StretchesAnImage) {
    machine.write("C:\\Logo.bmp", redCornerBitmap(BitmapKind::topDown).bytes());
    EXPECT_EQ(run(logo(300, 200)), "24 8: 0");
    EXPECT_EQ(drawn(), "image of 8 4 pixels at 0 0, 24 8 dots\n");
    EXPECT_EQ(received.escape, 4999);
    EXPECT_EQ(received.overlay.lWidth, 24);
    EXPECT_EQ(run(logo(10, 0)), "1 1: 0");
}

TEST_F(OverlayJob, PrintsNothingOfADamagedImage) {
    const BitmapFile sound = redCornerBitmap(BitmapKind::eightBits);
    BitmapFile reserved = sound, understated = sound;
    reserved.file.bfReserved2 = 1;
    understated.info.biHeight = 4000;
    understated.info.biSizeImage = 1;
    EXPECT_EQ(run(logo()), "-1 -1: -1");
    for (const std::string& bytes : {reserved.bytes(), understated.bytes(), sound.bytes().substr(0, 70)}) {
        machine.write("C:\\Logo.bmp", bytes);
        EXPECT_EQ(run(logo()), "-1 -1: -1");
    }
    EXPECT_TRUE(machine.printed().empty());
}

TEST_F(OverlayJob, GoesAsFarAsItCan) {
    const struct {
        const char* call;
        std::string result;
        bool sendsEscape;
    } rows[] = {
        {"DocumentPropertiesA", "1800 766: 0", true},
        {"GetPrinterW", "1800 766: 0", true},
        {"CreateDCW", "-1 -1: -1", false},
        {"CreateFontIndirectW", "-1 -1: -1", false},
        {"GetTextExtentPoint32W", "-1 -1: -1", false},
        {"StartDocW", "1800 766: -1", false},
        {"StartPage", "1800 766: -1", true},
        {"EndDoc", "1800 766: -1", true},
    };
    for (const auto& row : rows) {
        machine.failNothing().fail(row.call, ERROR_NOT_ENOUGH_MEMORY);
        EXPECT_EQ(run(draft()), row.result) << row.call;
        EXPECT_EQ(received.escape != 0, row.sendsEscape) << row.call;
    }
}

TEST_F(OverlayJobIntoFile, AsksForNoNameAndLeavesNoFile) {
    std::string spoolFile;
    machine.during("StartPage", "", [&] {
        WCHAR folder[MAX_PATH];
        GetTempPathW(MAX_PATH, folder);
        WIN32_FIND_DATAW found = {};
        FindClose(FindFirstFileW((folder + std::u16string(u"MWM*")).c_str(), &found));
        spoolFile = utf8(folder) + utf8(found.cFileName);
    });
    run(draft());
    EXPECT_NE(machine.printed().back().find("output file: " + spoolFile + "\n"), std::string::npos);
    EXPECT_FALSE(machine.has(spoolFile));
    EXPECT_STREQ(received.overlay.cOverlayFile, "C:\\Draft.wmb");
}

TEST(OverlayJobOfAFinePress, IsInColourOnASmallerPage) {
    SettingsPrinter press;
    DriverDevmode stored = press.defaults();
    stored.pub.dmColor = DMCOLOR_MONOCHROME;
    stored.pub.dmPrintQuality = stored.pub.dmYResolution = 1200;
    DevmodeWritePrinterDefault(press.handle.get(), stored);
    press.machine.write("C:\\Logo.bmp", redCornerBitmap(BitmapKind::trueColor).bytes());
    Received received;
    listen(received);
    for (const auto& [dots, result] : {std::pair{32760, OverlayMade}, {32768, OverlayTooLarge}}) {
        OverlayJobRequest request = logo(dots / 8 * 100);
        std::strcpy(request.cPrinterName, "Press 7");
        request.ulResolution = 1200;
        MakeOverlayJob(request);
        EXPECT_EQ(request.lResult, result);
    }
    EXPECT_EQ(received.settings.dmColor, DMCOLOR_COLOR);
}

TEST(OverlayJobOfAnUnusualResolution, HasAPageOf690Millimetres) {
    for (const char* resolution : {"150x150", "2400x2400"}) {
        const DescribedOption only = {"Only", std::string("ClassifyingID='Resolution_") + resolution + "'"};
        const SettingsPrinter press(
            {.features = {{"u:PrinterResolution", "ID='PrinterResolution' DefaultSetting='Only'", {only}}}});
        Received received;
        listen(received);
        OverlayJobRequest request = draft();
        std::strcpy(request.cPrinterName, "Press 7");
        MakeOverlayJob(request);
        EXPECT_EQ(received.settings.dmPaperWidth, 6900) << resolution;
    }
}

TEST(OverlayJobOfAnUnusualResolution, StretchesNoLetters) {
    const DescribedOption square = {"Square", "ClassifyingID='Resolution_600x600'"},
                          fine = {"Fine", "ClassifyingID='Resolution_2400x600'"};
    const SettingsPrinter press(
        {.features = {{"u:PrinterResolution", "ID='PrinterResolution' DefaultSetting='Fine'", {square, fine}}}});
    Received received;
    listen(received);
    OverlayJobRequest request = draft(450);
    std::strcpy(request.cPrinterName, "Press 7");
    MakeOverlayJob(request);
    EXPECT_EQ(request.lWidth, 1815);
    EXPECT_EQ(request.lHeight, 1815);
    EXPECT_EQ(received.settings.dmPaperWidth, 13871);
}
