/*
 * Checks printing, text drawing, escapes and font enumeration against a simulated Machine. A print
 * test installs a printer, opens a context and goes through StartDoc, StartPage, drawing, EndPage
 * and EndDoc; the machine then lists the document as text in printed(), one line for each drawing
 * call. Calls outside that order must fail.
 */
#include <gtest/gtest.h>
#include <strsafe.h>

#include <thread>

#include "platform/paper.h"
#include "testing/machine.h"

using platform::Machine;
using platform::utf8;

namespace {

// The two resolutions differ on purpose, so that mixed-up axes show: A4 in landscape is 297 by 210
// mm, which at 1200 by 600 dpi gives 14031 by 4960 dots.
HDC openPress(short orientation = DMORIENT_PORTRAIT) {
    DEVMODEW settings = {};
    settings.dmPaperSize = 9;
    settings.dmOrientation = orientation;
    settings.dmPrintQuality = 1200;
    settings.dmYResolution = 600;
    return CreateDCW(u"WINSPOOL", u"Press 7", nullptr, &settings);
}

}  // namespace

TEST(Printing, APageBecomesReadableText) {
    Machine machine;
    machine.install({});
    const HDC press = openPress(DMORIENT_LANDSCAPE);
    const DOCINFOW document = {sizeof document, u"Header/Footer", nullptr, u"RAW", 0};
    ASSERT_GT(StartDocW(press, &document), 0);
    ASSERT_GT(StartPage(press), 0);

    LOGFONTW description = {};
    description.lfHeight = -125;
    description.lfWeight = 700;
    description.lfItalic = TRUE;
    StringCchCopyW(description.lfFaceName, LF_FACESIZE, u"Arial");
    const HFONT font = CreateFontIndirectW(&description);
    const HGDIOBJ before = SelectObject(press, font);
    SetBkMode(press, TRANSPARENT);
    SetTextColor(press, RGB(0xFF, 0x80, 0));
    RECT sheet = {0, 0, GetDeviceCaps(press, HORZRES), GetDeviceCaps(press, VERTRES)};
    // The & is taken as a prefix and vanishes from the recorded text, while the single-line flag
    // keeps the line break as a character.
    DrawTextW(press, u"R&D\n", -1, &sheet, DT_RIGHT | DT_BOTTOM | DT_SINGLELINE);
    EXPECT_FALSE(DeleteObject(font)) << "it is still selected";
    // A font can be deleted only once another object has taken its place in the context.
    SelectObject(press, before);
    EXPECT_TRUE(DeleteObject(font));
    // Without DT_SINGLELINE the bottom flag has no effect, so the record says "centre top". The
    // font is the default again, but the text colour stays, since it belongs to the context.
    DrawTextW(press, u"R&D", 3, &sheet, DT_CENTER | DT_BOTTOM | DT_NOPREFIX);
    TextOutW(press, 0, 0, u" ", 1);

    EXPECT_GT(EndPage(press), 0);
    // Ending the page is not enough: the document appears only after EndDoc.
    EXPECT_TRUE(machine.printed().empty());
    EXPECT_GT(EndDoc(press), 0);
    EXPECT_TRUE(DeleteDC(press));
    ASSERT_EQ(machine.printed().size(), 1u);
    EXPECT_EQ(machine.printed()[0],
              "document: Header/Footer\n"
              "printer: Press 7\n"
              "data type: RAW\n"
              "page 1: 14031 4960 dots at 1200 600 dpi\n"
              "right bottom of 0 0 14031 4960: \"RD\\n\", Arial -125 700 italic, #FF8000\n"
              "centre top of 0 0 14031 4960: \"R&D\", System 16 400, #FF8000\n"
              "at 0 0: \" \", System 16 400, #FF8000\n"
              "end\n");
}

TEST(Printing, ByTheEightBitCallsWritesDownTurnedTextCurvesAndImages) {
    Machine machine;
    machine.install({});
    DEVMODEA settings = {};
    settings.dmSize = sizeof settings;
    settings.dmPaperSize = DMPAPER_USER;
    // In tenths of a millimetre: 254 mm are 10 inches, which makes 3000 dots at 300 dpi.
    settings.dmPaperWidth = settings.dmPaperLength = 2540;
    settings.dmPrintQuality = 300;
    const HDC press = CreateDCA("WINSPOOL", "Press 7", nullptr, &settings);
    const DOCINFOA document = {sizeof document,
                               "\xDC"
                               "bung",
                               nullptr, nullptr, 0};
    ASSERT_GT(StartDocA(press, &document), 0);
    ASSERT_GT(StartPage(press), 0);

    // Both angles are in tenths of a degree, so 450 turns the text by 45 degrees.
    const LOGFONTA font = {-300, 0, 450, 450, FW_BOLD, 0, 0, 0, ANSI_CHARSET, 0, 0, 0, 0, "Arial"};
    SelectObject(press, CreateFontIndirectA(&font));
    SetTextAlign(press, TA_CENTER | TA_BASELINE | TA_RTLREADING);
    SetBkMode(press, TRANSPARENT);
    TextOutA(press, 500, 600, "5 \x80", 3);
    SelectObject(press, CreatePen(PS_SOLID, 3, kRed));
    // The record gives the box around all four points, control points included: x from 10 to 70, y
    // from 5 to 90.
    const POINT curve[] = {{10, 90}, {20, 5}, {70, 40}, {60, 80}};
    PolyBezier(press, curve, 4);
    // The negative height marks rows stored from the top down; the record still counts 2 pixels.
    const BITMAPINFO format = {{sizeof format.bmiHeader, 1, -2, 1, 32, BI_RGB, 0, 0, 0, 0, 0}, {}};
    const DWORD pixels[2] = {};
    StretchDIBits(press, 0, 0, 30, 60, 0, 0, 1, 2, pixels, &format, DIB_RGB_COLORS, SRCCOPY);
    EndPage(press);
    EndDoc(press);
    DeleteDC(press);
    EXPECT_EQ(machine.printed().at(0),
              "document: Übung\n"
              "printer: Press 7\n"
              "page 1: 3000 3000 dots at 300 300 dpi\n"
              "centre base line at 500 600, right to left: \"5 €\", Arial -300 700 turned by 450, #000000\n"
              "curve within 10 5 70 90, pen 3 #FF0000\n"
              "image of 1 2 pixels at 0 0, 30 60 dots\n"
              "end\n");
}

TEST(Drawing, OnManyThreadsAtOnceGivesEachItsOwnPicture) {
    // Each call owns its paper and font, so that threads could disturb each other only through
    // state inside the drawing code. The many repetitions make them overlap.
    const auto letter = [](LONG height) {
        Paper paper(20, 20);
        const HFONT font = Arial(-height);
        const HGDIOBJ before = SelectObject(paper, font);
        for (int i = 0; i < 100; ++i)
            TextOutW(paper, 0, 0, u"gR", 2);
        SelectObject(paper, before);
        EXPECT_TRUE(DeleteObject(font));
        return paper.rows();
    };
    std::string drawn[4];
    {
        std::vector<std::jthread> threads;
        // The index is captured by value because the loop changes it while the threads run; each
        // writes only its own element.
        for (int i = 0; i < 4; ++i)
            threads.emplace_back([&, i] { drawn[i] = letter(10 + i); });
    }
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(drawn[i], letter(10 + i));
}

TEST(Printing, NeedsAPrinter) {
    Machine machine;
    // No printer has been installed on this machine, so the context cannot be made.
    EXPECT_EQ(openPress(), nullptr);
    EXPECT_EQ(GetLastError(), ERROR_INVALID_PRINTER_NAME);
}

TEST(Printing, CallsOutOfOrderFailAndAnAbortedDocumentSaysSo) {
    Machine machine;
    machine.install({});
    const HDC press = openPress();
    EXPECT_LE(StartPage(press), 0);
    const DOCINFOW document = {sizeof document, u"Proof", u"C:\\proof.prn", nullptr, 0};
    ASSERT_GT(StartDocW(press, &document), 0);
    EXPECT_LE(StartDocW(press, &document), 0);
    EXPECT_LE(EndPage(press), 0);
    ASSERT_GT(StartPage(press), 0);
    // Aborting is allowed in the middle of a page; the document is still listed, but closes with
    // "aborted" instead of "end".
    EXPECT_GT(AbortDoc(press), 0);
    DeleteDC(press);
    // The context is gone by now, so its handle must be refused.
    EXPECT_LE(StartDocW(press, &document), 0);
    EXPECT_TRUE(machine.printed().at(0).ends_with("\naborted\n"));

    const HDC display = CreateDCW(u"DISPLAY", nullptr, nullptr, nullptr);
    EXPECT_LE(StartDocW(display, &document), 0);
    DeleteDC(display);
}

TEST(Escapes, AreAnsweredByTheRenderModule) {
    Machine machine;
    machine.install({});
    const HDC press = openPress();
    char answer[4] = {};
    EXPECT_LE(ExtEscape(press, 4994, 0, nullptr, sizeof answer, answer), 0);
    machine.answerEscape(4994, "Report");
    EXPECT_GT(ExtEscape(press, 4994, 0, nullptr, sizeof answer, answer), 0);
    // The answer is cut to the four bytes offered and has no terminator, hence the explicit
    // length.
    EXPECT_EQ(std::string_view(answer, 4), "Repo");
    DeleteDC(press);
}

TEST(DisplayFonts, ComeWithTheirKindAndUntilTheCallerHasEnough) {
    Machine machine;
    machine.addFont("Press Sans", DEVICE_FONTTYPE, 128);
    const HDC display = CreateDCW(u"DISPLAY", nullptr, nullptr, nullptr);
    std::string kinds;
    // The callback captures nothing, since it must convert to a plain function pointer; the string
    // reaches it through lParam. Returning 0 at the first font with character set 128 ends the
    // enumeration, which passes that 0 on as its own result.
    const FONTENUMPROCW list = [](const LOGFONTW* font, const TEXTMETRICW*, DWORD type, LPARAM lParam) {
        *reinterpret_cast<std::string*>(lParam) += utf8(font->lfFaceName) + std::to_string(type) + ' ';
        return font->lfCharSet == 128 ? 0 : 1;
    };
    EXPECT_EQ(EnumFontFamiliesW(display, nullptr, list, reinterpret_cast<LPARAM>(&kinds)), 0);
    // The digit after each name is its type: 1 for raster, 2 for device and 4 for TrueType fonts.
    EXPECT_EQ(kinds, "System1 Courier1 Arial4 Courier New4 Times New Roman4 Symbol4 Press Sans2 ");
    DeleteDC(display);
}
