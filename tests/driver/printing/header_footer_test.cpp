#include "driver/printing/header_footer.h"

#include <gtest/gtest.h>
#include <winddiui.h>

#include "driver/printing/document_events.h"
#include "driver/settings_printer.h"

using namespace platform;
using namespace std::chrono_literals;

namespace {

template <typename Answer>
std::string_view bytes(const Answer& answer) {
    return {reinterpret_cast<const char*>(&answer), sizeof answer};
}

// A job with headers and footers, of which the render module prints one page after the other.
struct Job {
    SettingsPrinter press;
    DriverDevmode settings = press.defaults();
    DeviceContext context{CreateDCW(TEXT("WINSPOOL"), TEXT("Press 7"), nullptr, nullptr)};

    Job() {
        settings.priv.sOverlay = 2;
        SetFieldText(settings.priv.wcOverlayFile, TEXT("HDRFTR.HFO"));
        press.machine.answerEscape(4994, "R&D report");
    }

    // What is printed beside the page.
    std::string startPage(LONG page) {
        press.machine.answerEscape(4996, bytes(settings));
        press.machine.answerEscape(4993, bytes(page));
        const size_t before = press.machine.printed().size();
        EXPECT_EQ(
            HandleDocumentEvent(press.handle.get(), context.get(), DOCUMENTEVENT_STARTPAGE, 0, nullptr, 0, nullptr), 1);
        const auto printed = press.machine.printed();
        EXPECT_LE(printed.size(), before + 1);
        return printed.size() > before ? printed.back() : "";
    }
};

}  // namespace

TEST(HeaderFooter, EachSheetGetsAPageWithItsTexts) {
    Job job;
    job.press.machine.setUser("Ada").setClock(Time{std::chrono::sys_days{2024y / 7 / 3} + 9h + 5min + 9s});
    DevmodeExtension& texts = job.settings.priv.extension;
    SetFieldText(texts.HeaderText, TEXT("^N|Sheet ^P|^U"));
    SetFieldText(texts.FooterText, TEXT("||^D ^T"));
    texts.hf_lfItalic = 1;
    texts.hf_rgbColor = RGB(0xFF, 0, 0);
    EXPECT_EQ(job.startPage(3),
              "document: Header/Footer\n"
              "printer: Press 7\n"
              "data type: RAW\n"
              "page 1: 5100 6600 dots at 600 600 dpi\n"
              "left top of 0 0 5100 6600: \"R&D report\", Arial -125 400 italic, #FF0000\n"
              "centre top of 0 0 5100 6600: \"Sheet 4\", Arial -125 400 italic, #FF0000\n"
              "right top of 0 0 5100 6600: \"Ada\", Arial -125 400 italic, #FF0000\n"
              "right bottom of 0 0 5100 6600: \"07/03/24 09:05:09\", Arial -125 400 italic, #FF0000\n"
              "end\n");

    job.settings.priv.sOverlay = 1;
    EXPECT_EQ(job.startPage(4), "");
    job.settings.priv.sOverlay = 9;
    EXPECT_EQ(job.startPage(4), "");
    SetFieldText(job.settings.priv.wcOverlayFile2, TEXT("HDRFTR.HFO"));
    EXPECT_NE(job.startPage(4), "");
}

// Which sheet each of the first pages begins, "." for none.
TEST(HeaderFooter, SheetsAreCountedWithTheirLayout) {
    const struct {
        DWORD pagesPerSheet;
        SHORT cover, pagesOnCover, duplex;
        std::string sheets;
    } rows[] = {
        {1, 0, 1, 1, "01234567"}, {4, 0, 1, 1, "0...1..."}, {0x404, 0, 1, 1, "0...1..."},      {0, 0, 1, 1, "01234567"},
        {2, 2, 1, 1, "01.2.3.4"}, {2, 2, 1, 2, "012.3.4."}, {4, 2, 2, 1, "0.1...2."},          {1, 2, 2, 3, "0.1.2345"},
        {1, 1, 1, 1, "01234567"}, {2, 2, 0, 1, "1.2.3.4."}, {0xFFFFFFFF, 0, 1, 1, "01234567"},
    };
    const SettingsPrinter press;
    for (const auto& row : rows) {
        DriverDevmode settings = press.defaults();
        settings.priv.PagesPerSheet = row.pagesPerSheet;
        settings.priv.sFrontCover = row.cover;
        settings.priv.sFrontPPS = row.pagesOnCover;
        settings.pub.dmDuplex = row.duplex;
        std::string sheets;
        for (LONG page = 0; page < 8; ++page) {
            const auto start = SheetBegunBy(page, settings);
            sheets += start ? std::to_string(start->number) : ".";
        }
        EXPECT_EQ(sheets, row.sheets) << row.pagesPerSheet << " pages, cover " << row.cover << " with "
                                      << row.pagesOnCover;
        EXPECT_FALSE(SheetBegunBy(-1, settings));
    }
}

TEST(HeaderFooter, TheSheetLiesAsItsPagesDo) {
    Job job;
    SetFieldText(job.settings.priv.extension.HeaderText, TEXT("x"));
    PrivateDevmode& layout = job.settings.priv;
    const auto sizeOfSheet = [&] {
        const std::string printed = job.startPage(0);
        const size_t start = printed.find("page 1: ") + 8;
        return printed.substr(start, printed.find(" dots") - start);
    };
    EXPECT_EQ(sizeOfSheet(), "5100 6600");
    layout.PagesPerSheet = 2;
    EXPECT_EQ(sizeOfSheet(), "6600 5100");
    layout.PagesPerSheet = 4;
    layout.sBookletPrint = 1;
    EXPECT_EQ(sizeOfSheet(), "6600 5100");
    layout.sBookletPrint = 0;
    layout.sScale = 33;
    layout.sScaleTarget = DMPAPER_A4;
    EXPECT_EQ(sizeOfSheet(), "4960 7015");
}

TEST(HeaderFooter, MacrosAreReplaced) {
    const WideText longName(200, 'u');
    const HeaderFooterFields fields = {longName, TEXT("Report"), 4};
    const std::pair<const WCHAR*, std::string> rows[] = {
        {TEXT("plain|^P|^N"), "plain/5/Report/"},
        {TEXT("||"), "///"},
        {TEXT("a^nb^"), "a\nb^///"},
        {TEXT("^^x^q|^|y|z"), "x/y/z/"},
        {TEXT("a|b|c|d"), "a/b/c/"},
        {TEXT("^U^U"), std::string(255, 'u') + "///"},
    };
    for (const auto& [text, sections] : rows) {
        WideView rest = text;
        std::string found;
        for (int section = 0; section < 3; ++section)
            found += utf8(ExpandHeaderFooterFields(rest, fields)) + "/";
        EXPECT_EQ(found, sections) << utf8(text);
    }
}

// Such a printer would ask the user for a file name for each sheet.
TEST(HeaderFooter, OnAPrinterThatPrintsIntoAFileTheSheetIsNotKept) {
    Job job;
    auto information = GetPrinterInfo2(job.press.handle.get());
    WideText port = TEXT("File:");
    information->pPortName = port.data();
    SetPrinterW(job.press.handle.get(), 2, reinterpret_cast<BYTE*>(information.get()), 0);
    const std::string printed = job.startPage(0);
    EXPECT_NE(printed.find("\noutput file: "), printed.npos);
    EXPECT_TRUE(printed.ends_with("\naborted\n")) << printed;
}

TEST(HeaderFooter, OlderRenderModulesGetAnEmptyPageInTheOverlayFolder) {
    Job job;
    SetFieldText(job.settings.priv.extension.zuTicketLocation, TEXT("C:\\Overlays"));
    PrintHeaderFooterSheetLegacy(TEXT("Press 7"), job.settings);
    ASSERT_EQ(job.press.machine.printed().size(), 1u);
    EXPECT_EQ(job.press.machine.printed()[0],
              "document: Header/Footer\nprinter: Press 7\ndata type: RAW\noutput file: C:\\Overlays\\HDRFTRPG.TMP\n"
              "page 1: 5100 6600 dots at 600 600 dpi\nat 0 0: \" \", System 16 400, #000000\nend\n");
}
