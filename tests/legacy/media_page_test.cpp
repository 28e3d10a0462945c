/*
 * Plays a user on the media page, which covers paper, trays, copies, duplex, layouts and booklets,
 * and checks both the controls and the stored settings. Most of the work lies in dependencies: a
 * booklet replaces settings it cannot be combined with, removed equipment takes choices away, and
 * the paper page has to follow. Tests change the SheetContext or the sample printer's description
 * first, act through User, and compare sheet.after() with an edited copy of sheet.before. What is
 * chosen here is in general stored with Apply or OK, but the scaling for a tab sheet reaches the
 * settings at once when the paper page is not open.
 */
#include <random>

#include "common/papers.h"
#include "ids/legacy_controls.h"
#include "legacy/common/paper_lists.h"
#include "legacy/older_pages.h"

using namespace platform;

namespace {

using Texts = std::vector<std::string>;
// The three duplex buttons have consecutive ids in this order, so the constants break if the ids
// are rearranged.
constexpr int kOneSided = IDC_MEDIA_DUPLEX_FIRST, kLongEdge = kOneSided + 1, kShortEdge = kOneSided + 2;

Printer press() { return samplePrinter("QIR-900"); }
// Takes the duplex unit out of the sample's INI file, which leaves duplex by turning the paper by
// hand.
Printer handTurningPress(const std::string& sample = "QIR-900") {
    return edited(samplePrinter(sample), "DuplexUnit=1", "DuplexUnit=0", sample + ".INI");
}
// Renames the manual duplex entry on top of that, so neither way of printing on both sides is
// left.
Printer oneSidedPress() { return edited(handTurningPress(), "ID=\"ManualDuplex\">", "ID=\"Nothing\">"); }

}  // namespace

TEST(MediaPage, OpeningAndOkChangeNothing) {
    for (const char* sample : {"QIR-900", "QIR-900-PCL", "QIR-900-Raster", "QIR-900-XPS"}) {
        OlderSheet sheet(samplePrinter(sample));
        sheet.open("Media").open("Custom sizes").open("Device options").open("Media");
        EXPECT_FALSE(sheet.user.enabled("Apply")) << sample;
        sheet.user.press("OK");
        EXPECT_EQ(differences(sheet.after(), sheet.before), "") << sample;
        // The list of media that are ready is printer data, not part of the settings, so it needs
        // its own check that OK wrote nothing.
        EXPECT_EQ(sheet.machine.printerData(sample, "DsDriver\\printMediaReady"), "");
    }
}

TEST(MediaPage, StoresEveryChoiceAndShowsItAgain) {
    OlderSheet sheet;
    // Starts with a binding margin on the short edge, so that choosing the long edge below has
    // something to move.
    User& user = sheet.open("Media", [](SheetContext& context) { context.devmode->priv.lBindShort = 120; });
    user.choose("Paper size", "A3").choose("Input tray", "Tray 2").choose("Paper type", 2).choose("Output tray", 1);
    user.type("Copies", "12").check("Collate").check("Print in reverse order");
    user.choose("Orientation", "Landscape").check("Rotate by 180 degrees").check(kLongEdge);
    user.choose("Pages per sheet", "4 pages").choose("Page order", "Down, then left").check("Print page borders");
    EXPECT_EQ(user.text(IDC_PREVIEW_CAPTION), "420 x 297 mm");
    EXPECT_EQ(user.text(IDC_PREVIEW_LINE_FIRST), "12 collated copies");
    EXPECT_EQ(user.text(IDC_PREVIEW_LINE_FIRST + 2), "Two-sided, long edge");
    // Up to here the choices live in the controls alone; the settings must not change before OK.
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");
    user.press("OK");

    DriverDevmode expected = sheet.before;
    // The sizes are tenths of a millimeter and stay in portrait order; landscape is stored in
    // dmOrientation, though the preview caption already shows 420 x 297.
    setPaper(expected, DMPAPER_A3, 2970, 4200);
    expected.pub.dmDefaultSource = 258;
    // Row 2 of the list is stored as the driver's own index 3, and the public media type is reset
    // to 0.
    expected.priv.sMediaTypeIndex = 3;
    expected.pub.dmMediaType = 0;
    expected.priv.extension.sOutput = 2;  // the finisher's tray: the stacker is not installed
    expected.pub.dmCopies = 12;
    // Collating is kept twice, in the public and in the private part, and both have to agree.
    expected.pub.dmCollate = expected.priv.sCollate = expected.priv.sReverseOrder = expected.priv.sRotate180 = 1;
    expected.pub.dmOrientation = DMORIENT_LANDSCAPE;
    expected.pub.dmDuplex = DMDUP_VERTICAL;
    // The margin of 120 follows the binding edge and leaves 0 behind on the other one.
    expected.priv.lBindLong = 120;
    expected.priv.lBindShort = 0;
    expected.priv.PagesPerSheet = 4;
    expected.priv.sPageOrder = 18;
    expected.priv.sPageBorders = 1;
    EXPECT_EQ(user.result(), CPSUI_OK);
    EXPECT_EQ(differences(sheet.after(), expected), "");
    EXPECT_EQ(sheet.machine.printerData("QIR-900", "DsDriver\\printMediaReady"), "A3\n");

    // A page that agrees with the settings shows all of them.
    EXPECT_FALSE(sheet.openWith("Media", expected).enabled("Apply"));
    // Going to the short edge moves the margin back, hence the swap in the expected settings.
    user.check(kShortEdge).press("OK");
    expected.pub.dmDuplex = DMDUP_HORIZONTAL;
    std::swap(expected.priv.lBindLong, expected.priv.lBindShort);
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

TEST(MediaPage, EachChoiceIsAChangeUntilItIsTakenBack) {
    OlderSheet sheet;
    // With one page per sheet the page order and the borders would be disabled and could not be
    // tried.
    User& user = sheet.open("Media", [](SheetContext& context) { context.devmode->priv.PagesPerSheet = 4; });
    // Apply has to go off again after the undo, so the page must compare with the stored settings
    // and not just remember that it was touched.
    const auto expectChange = [&](const char* what, auto change, auto undo) {
        change();
        EXPECT_TRUE(user.enabled("Apply")) << what;
        undo();
        EXPECT_FALSE(user.enabled("Apply")) << what;
    };
    for (const char* list :
         {"Paper size", "Input tray", "Paper type", "Output tray", "Orientation", "Page order", "Pages per sheet"}) {
        const std::string former = user.text(list);
        // Picks row 0 unless that is the current one, then row 1, so the choice is a real change
        // in any list with two rows.
        const int other = user.items(list)[0] == former ? 1 : 0;
        expectChange(
            list, [&] { user.choose(list, other); }, [&] { user.choose(list, former); });
    }
    for (const char* box : {"Collate", "Print in reverse order", "Rotate by 180 degrees", "Print page borders"})
        expectChange(
            box, [&] { user.click(box); }, [&] { user.click(box); });
    expectChange(
        "duplex", [&] { user.check(kLongEdge); }, [&] { user.check(kOneSided); });
    // One step up and three down: the undo relies on the lower limit to stop at the number it
    // started from.
    expectChange(
        "copies", [&] { user.spin(IDC_MEDIA_COPIES_SPIN, 1); }, [&] { user.spin(IDC_MEDIA_COPIES_SPIN, -3); });
}

TEST(MediaPage, ABookletTakesThePlaceOfWhatItCannotHave) {
    OlderSheet sheet;
    // Fills in whatever a booklet cannot be combined with: margins, covers, separators, inserted
    // pages, borders and a poster.
    User& user = sheet.open("Media", [](SheetContext& context) {
        PrivateDevmode& s = context.devmode->priv;
        s.lBindLong = s.lBindShort = 50;
        s.sMargins = MarginMode::user;
        s.sScale = Scaling::actualSizeCentered;
        s.sFrontCover = s.sBackCover = s.sSeparators = s.sInsertPages = s.sPageBorders = s.sPosterGrowth = 1;
        s.sSeparatorPaper = s.sInsertPaper = DMPAPER_A4;
        s.sSeparatorWidth = s.sSeparatorLength = s.sInsertWidth = s.sInsertLength = 2100;
        s.sSeparatorBin = s.sInsertPageBin = 258;
        s.sSeparatorMediaIndex = s.sInsertPageMediaIndex = s.extension.insertedPages[0] = 3;
    });
    user.choose("Pages per sheet", "Booklet");
    EXPECT_FALSE(user.visible(IDC_MEDIA_PAGE_ORDER) || user.visible(IDC_MEDIA_PAGE_BORDERS));
    // 7 is not a multiple of four, the pages on one folded sheet, and comes down to 4. The edit
    // shows the corrected number after Apply as well.
    user.type("Pages per signature", "7").check("Bind on the right").press("Apply");

    DriverDevmode expected = sheet.before;
    PrivateDevmode& s = expected.priv;
    // 99 in PagesPerSheet marks a booklet; the pages per signature are stored separately in
    // sBookletPrint.
    s.PagesPerSheet = 99;
    s.sBookletPrint = 4;
    // The page order of 1 comes from binding on the right. The scale of 1 is the centered fit that
    // replaces the centered actual size.
    s.sPageOrder = s.sCollate = expected.pub.dmCollate = s.sScale = 1;
    expected.pub.dmDuplex = DMDUP_HORIZONTAL;
    expected.pub.dmMediaType = s.lBindLong = s.lBindShort = s.sMargins = 0;
    s.sFrontCover = s.sBackCover = s.sSeparators = s.sInsertPages = s.sPageBorders = s.sPosterGrowth = 0;
    // Having no separators or inserted pages does not mean zero everywhere: the paper becomes -1,
    // the bins 1024 and the media indexes 1, while the sizes become 0.
    s.sSeparatorPaper = s.sInsertPaper = -1;
    s.sSeparatorWidth = s.sSeparatorLength = s.sInsertWidth = s.sInsertLength = s.extension.insertedPages[0] = 0;
    s.sSeparatorBin = s.sInsertPageBin = 1024;
    s.sSeparatorMediaIndex = s.sInsertPageMediaIndex = 1;
    EXPECT_EQ(differences(sheet.after(), expected), "");
    EXPECT_EQ(user.text("Pages per signature"), "4");
    EXPECT_TRUE(user.checked("Collate") && user.checked(kShortEdge));
    user.press("OK");

    EXPECT_FALSE(sheet.openWith("Media", expected).enabled("Apply"));
    EXPECT_TRUE(user.spin(IDC_MEDIA_SIGNATURE_SPIN, 1).enabled("Apply"));
    EXPECT_FALSE(user.spin(IDC_MEDIA_SIGNATURE_SPIN, -1).enabled("Apply"));
    EXPECT_TRUE(user.uncheck("Bind on the right").enabled("Apply"));
    user.choose("Pages per sheet", "1 page").press("OK");
    // Leaving the booklet resets the layout, the signature and the page order. The rest stays as
    // the booklet made it, such as short edge duplex and collating.
    s.PagesPerSheet = 1;
    s.sBookletPrint = s.sPageOrder = 0;
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

TEST(MediaPage, ABookletKeepsItsPageExceptions) {
    // Page exceptions are not among the settings that a booklet clears, unlike the covers and
    // inserted pages above.
    for (const char* sample : {"QIR-900-Raster", "QIR-900-XPS"}) {
        OlderSheet sheet(samplePrinter(sample));
        User& user = sheet.open(
            "Media", [](SheetContext& context) { context.devmode->priv.extension.exceptionInfo.bStyleCount = 1; });
        user.choose("Pages per sheet", "Booklet").press("OK");
        EXPECT_EQ(sheet.after().priv.extension.exceptionInfo.bStyleCount, 1) << sample;
    }
}

TEST(MediaPage, ABookletHasOneOverlayAndNoHeader) {
    // The header file is dropped wherever the overlay mode uses it: mode 2 with that file alone
    // becomes 0 without names, and mode 9 becomes 2 with the first file. Two real overlays are
    // reduced by mode (5 and 15 to 2, 6 and 16 to 4), but the second name stays stored. Modes 1
    // and 10 are left alone.
    const struct {
        SHORT mode;
        std::u16string first, second;
        SHORT modeAfter;
        std::u16string firstAfter, secondAfter;
    } cases[] = {
        {1, u"HDRFTR.HFO", u"", 1, u"HDRFTR.HFO", u""},  {2, u"HDRFTR.HFO", u"", 0, u"", u""},
        {9, u"A.OVL", u"HDRFTR.HFO", 2, u"A.OVL", u""},  {5, u"A.OVL", u"B.OVL", 2, u"A.OVL", u"B.OVL"},
        {16, u"A.OVL", u"B.OVL", 4, u"A.OVL", u"B.OVL"}, {10, u"A.OVL", u"B.OVL", 10, u"A.OVL", u"B.OVL"},
        {6, u"A.OVL", u"B.OVL", 4, u"A.OVL", u"B.OVL"},  {15, u"A.OVL", u"B.OVL", 2, u"A.OVL", u"B.OVL"},
    };
    OlderSheet sheet;
    for (const auto& row : cases) {
        sheet.open("Media", [&](SheetContext& context) {
            context.devmode->priv.sOverlay = row.mode;
            SetFieldText(context.devmode->priv.wcOverlayFile, row.first);
            SetFieldText(context.devmode->priv.wcOverlayFile2, row.second);
        });
        sheet.user.choose("Pages per sheet", "Booklet").press("OK");
        const PrivateDevmode after = sheet.after().priv;
        EXPECT_EQ(after.sOverlay, row.modeAfter) << row.mode;
        EXPECT_EQ(utf8(after.wcOverlayFile), utf8(row.firstAfter)) << row.mode;
        EXPECT_EQ(utf8(after.wcOverlayFile2), utf8(row.secondAfter)) << row.mode;
    }
}

TEST(MediaPage, ABookletCentersItsPagesOnATargetButKeepsAZoom) {
    OlderSheet sheet;
    for (const auto& [scale, after] : {std::pair{Scaling::fit, Scaling::fitCentered},
                                       {Scaling::actualSize, Scaling::fitCentered},
                                       {Scaling::zoom, Scaling::zoom}}) {
        sheet.open("Media", [scale = scale](SheetContext& context) { context.devmode->priv.sScale = scale; });
        sheet.user.choose("Pages per sheet", "Booklet").press("OK");
        EXPECT_EQ(sheet.after().priv.sScale, after) << scale;
    }
}

TEST(MediaPage, CompletesWhatAnApplicationHasSetByHalves) {
    OlderSheet sheet;
    sheet.open("Media", [](SheetContext& context) {
        // Removes the flag that makes dmDuplex valid; the next line sets collating in the private
        // part without its public twin. OK has to complete both even though the user changes
        // nothing.
        context.devmode->pub.dmFields &= ~DM_DUPLEX;
        context.devmode->priv.sCollate = 1;
    });
    sheet.user.press("OK");
    EXPECT_EQ(sheet.after().pub.dmCollate, DMCOLLATE_TRUE);
    EXPECT_NE(sheet.after().pub.dmFields & DM_DUPLEX, 0u);
}

TEST(MediaPage, NumbersStayWithinThePrintersLimits) {
    OlderSheet sheet;
    User& user = sheet.open("Media");
    EXPECT_EQ(user.type("Copies", "99999").text("Copies"), "9999");
    EXPECT_EQ(user.type("Copies", "\b25").text("Copies"), "25");  // the 1 that fills the empty edit is typed over
    // Page Up adds ten copies.
    EXPECT_EQ(user.key(VK_PRIOR).text("Copies"), "35");

    user.choose("Pages per sheet", "Booklet");
    // The spin button moves by whole sheets of four pages, so three steps end at 12.
    EXPECT_EQ(user.spin(IDC_MEDIA_SIGNATURE_SPIN, 3).text("Pages per signature"), "12");
    // 120 is cut to the upper limit of 80 and 3 is raised to one full sheet of 4, while 0 is
    // stored as 1.
    for (const auto& [typed, stored] : {std::pair{"120", 80}, {"0", 1}, {"3", 4}}) {
        user.type("Pages per signature", typed).press("Apply");
        EXPECT_EQ(sheet.after().priv.sBookletPrint, stored) << typed;
    }
}

TEST(MediaPage, OffersTheLayoutsThatThePrinterHas) {
    // No booklet is offered here, because the printer in the next line can print on both sides
    // neither with a unit nor by hand.
    const Texts plain = {"1 page", "2 pages", "4 pages", "6 pages", "8 pages", "9 pages", "16 pages"};
    EXPECT_EQ(OlderSheet(oneSidedPress()).open("Media").items("Pages per sheet"), plain);
    EXPECT_EQ(OlderSheet(samplePrinter("QIR-900-Raster")).open("Media").items("Pages per sheet").back(), "25 pages");
    EXPECT_EQ(OlderSheet(samplePrinter("QIR-900-XPS")).open("Media").items("Pages per sheet").size(), 11u);

    OlderSheet sheet;
    User& user = sheet.open("Media");
    EXPECT_FALSE(user.enabled("Page order") || user.enabled("Print page borders"));
    user.choose("Pages per sheet", "2 pages").choose("First page", "On the right").check("Print page borders");
    // Turning the sheet renames the two positions but keeps the choice: the second one, "On the
    // right", becomes "At the bottom".
    EXPECT_EQ(user.choose("Orientation", "Landscape").items("First page"), (Texts{"At the top", "At the bottom"}));
    EXPECT_EQ(user.text("First page"), "At the bottom");
    // One page per sheet has no order or borders, so both fall back to their defaults instead of
    // staying hidden in the settings.
    EXPECT_EQ(user.choose("Pages per sheet", "1 page").text("Page order"), "Right, then down");
    EXPECT_FALSE(user.checked("Print page borders"));
}

TEST(MediaPage, ASourceMayStandForAMediaType) {
    OlderSheet sheet;
    // This source number means a kind of paper, not a tray. The page moves it into the media type
    // index (4 here) and leaves the source at 1024, shown as "Use printer settings".
    User& user = sheet.open("Media", [](SheetContext& context) { context.devmode->pub.dmDefaultSource = 2003; });
    EXPECT_EQ(user.text("Input tray"), "Use printer settings");
    user.press("OK");
    EXPECT_EQ(sheet.after().pub.dmDefaultSource, 1024);
    EXPECT_EQ(sheet.after().priv.sMediaTypeIndex, 4);
}

TEST(MediaPage, ShowsAnotherPaperForOneThatItDoesNotList) {
    constexpr SHORT kLegal = 5, kUnknown = 117;
    // With Legal taken out of the description, 5 is a standard paper that this printer does not
    // list, while 117 is in neither. They fall back to different papers.
    OlderSheet sheet(edited(press(), R"(<updf:FeatureRecordReference ID="Legal"/>)", ""));
    for (const auto& [paper, shown] : {std::pair{kLegal, "A4"}, {kUnknown, "Letter"}}) {
        sheet.open("Media", [paper = paper](SheetContext& context) { context.devmode->pub.dmPaperSize = paper; });
        EXPECT_EQ(sheet.user.text("Paper size"), shown);
        sheet.user.press("Cancel");
    }
}

TEST(MediaPage, AnApplicationsOwnSizeSurvivesOtherChanges) {
    OlderSheet sheet;
    // A size of 150 by 300 mm that comes from the settings and not from the page's list. Storing
    // the new number of copies must not replace it by a listed paper.
    sheet.open("Media", [](SheetContext& context) { setPaper(*context.devmode, DMPAPER_USER, 1500, 3000); });
    sheet.user.type("Copies", "2").press("OK");
    EXPECT_EQ(sheet.after().pub.dmPaperWidth, 1500);
    EXPECT_EQ(sheet.after().pub.dmPaperLength, 3000);
}

TEST(MediaPage, ATabSheetIsFittedToThePaperThatItStandsFor) {
    OlderSheet sheet;
    // Reads the settings without pressing Apply: with no paper page open, the media page writes
    // the scaling itself as soon as the paper is chosen.
    const auto target = [&] {
        const PrivateDevmode s = sheet.after().priv;
        return std::vector<int>{s.sScale, s.sScaleTarget, s.sTargetWidth, s.sTargetLength};
    };
    sheet.open("Media").choose("Paper size", 1);
    // The sheet with a tab is larger than its A4 page, so the page is fitted and centered on A4,
    // 210 by 297 mm. An ordinary paper then clears the target again.
    EXPECT_EQ(target(), (std::vector<int>{1, DMPAPER_A4, 2100, 2970}));
    sheet.user.choose("Paper size", "A3");
    EXPECT_EQ(target(), (std::vector<int>{0, 0, 0, 0}));

    // A zoom belongs to the user and was not set for a tab sheet, so a change of paper must not
    // reset it.
    sheet.settings().priv.sScale = Scaling::zoom;
    sheet.user.choose("Paper size", "A5");
    EXPECT_EQ(target()[0], Scaling::zoom);
}

TEST(MediaPage, LeavesTargetAndCoverToAnOpenPaperPage) {
    // Puts a plain panel into the slot of the paper page. It has the controls but no behavior of
    // its own, so whatever changes in them was done by the other pages.
    constexpr PageTableEntry kPages[] = {kOlderPageTable[0],
                                         kOlderPageTable[1],
                                         {Slot::paper, IDS_PAGE_JOB, IDD_TEST_PANEL, 0, PlainPageProc<Slot::paper>}};
    OlderSheet sheet(withTestPages(press()), {.table = kPages});
    User& user = sheet.open("Job");
    const Dialog paperPage = sheet.page();
    const ItemList targets = paperPage.comboBox(IDC_PAPER_TARGET), cover = paperPage.comboBox(IDC_PAPER_FRONT_COVER);
    // The plain panel does not fill its lists, so the test does it here and below, and notes the
    // count for later comparison.
    FillSheetPapers(paperPage, IDC_PAPER_TARGET, 0);
    const int withNoPaper = targets.count();
    cover.add(u"None", ExtraSheet::none);
    cover.select(cover.add(u"Blank", ExtraSheet::blank));

    user.open("Media").choose("Paper size", 3);  // stands for Letter
    // The target "Letter" and the zoom "100" in one comparison. The scaling goes into the controls
    // of the open page instead of the settings.
    EXPECT_EQ(utf8(targets.selectedText() + paperPage[IDC_PAPER_ZOOM].text()), "Letter100");
    EXPECT_TRUE(paperPage[IDC_PAPER_CENTER_ON_TARGET].isChecked() && paperPage[IDC_PAPER_SCALE_TO_TARGET].isChecked());
    EXPECT_TRUE(paperPage.isChanged());
    // Deleting a custom size rebuilds the target list, and the selected target has to survive
    // that.
    user.open("Custom sizes").click("Delete");
    EXPECT_EQ(utf8(targets.selectedText()), "Letter");
    EXPECT_EQ(targets.count(), withNoPaper - 1);
    user.open("Media").choose("Paper size", "A3");
    EXPECT_EQ(targets.selectedData(), kPagePaper);
    EXPECT_EQ(targets.count(), withNoPaper);

    // Clears the mark from the steps before, so that a new one can come just from the booklet.
    paperPage.setChanged(false);
    user.choose("Pages per sheet", "Booklet").type("Pages per signature", "8");
    // Signatures and covers exclude each other, so the cover control falls back to none. The
    // settings themselves stay untouched until the page is applied.
    EXPECT_EQ(cover.selectedData(), ExtraSheet::none);
    EXPECT_TRUE(paperPage.isChanged());
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");

    user.choose("Pages per sheet", "4 pages").open("Job");
    // Changes the settings behind the back of the media page, which notices when it is shown
    // again: a poster rules out several pages per sheet. The way back below therefore goes through
    // another page too.
    sheet.settings().priv.sPosterGrowth = 2;
    EXPECT_EQ(user.open("Media").text("Pages per sheet"), "1 page");
    EXPECT_FALSE(user.enabled("Pages per sheet") || user.enabled("Page order") || !user.visible(IDC_MEDIA_NO_NUP));
    sheet.settings().priv.sPosterGrowth = 0;
    EXPECT_TRUE(user.open("Job").open("Media").enabled("Pages per sheet"));
}

TEST(MediaPage, AndThePaperPageApplyATabSheetTogether) {
    OlderSheet sheet;
    // Uses the real paper page this time, with a back cover on its own paper. Deleting a size and
    // choosing a tab sheet both touch the paper lists, yet A3 has to stay selected for the cover.
    User& user = sheet.open(2).choose(IDC_PAPER_BACK_COVER, 1).choose(IDC_PAPER_BACK_SIZE, "A3");
    user.open("Custom sizes").click("Delete").open("Media").choose("Paper size", 1).press("OK");
    const PrivateDevmode after = user.settings<DriverDevmode>().priv;
    EXPECT_EQ(after.sScale, Scaling::fitCentered);
    EXPECT_EQ(after.sScaleTarget, DMPAPER_A4);
    EXPECT_EQ(after.sFrontPaperSize, kPagePaper);
    EXPECT_EQ(after.sBackPaperSize, DMPAPER_A3);
}

TEST(MediaPage, SignaturesTakeTheCoversThatThePaperPageHas) {
    OlderSheet sheet;
    // The front cover is already applied, while the back cover is still just a choice in the paper
    // page's control. The signatures have to remove both.
    User& user = sheet.open(2).choose(IDC_PAPER_FRONT_COVER, "Blank").press("Apply");
    user.choose(IDC_PAPER_BACK_COVER, "Blank");
    user.open("Media").choose("Pages per sheet", "Booklet").type("Pages per signature", "8").press("OK");
    EXPECT_EQ(sheet.after().priv.sBookletPrint, 8);
    EXPECT_EQ(sheet.after().priv.sFrontCover, ExtraSheet::none);
    EXPECT_EQ(sheet.after().priv.sBackCover, ExtraSheet::none);
}

TEST(MediaPage, DuplexByHandDecidesTheOrderOfTheSheets) {
    const auto orderOn = [](const Printer& printer) {
        OlderSheet sheet(printer);
        EXPECT_EQ(sheet.open("Media").text(IDC_MEDIA_DUPLEX_GROUP), "Print on both sides by hand");
        sheet.user.check("Print in reverse order").check(kLongEdge).press("OK");
        return sheet.after().priv.sReverseOrder;
    };
    // The value is made of bits: 48 is 32 + 16. Reversing the order for both sides adds 8 and
    // gives 56, and a back side that is not reversed lacks 32 and gives 16. A printer without
    // PostScript gets the plain 1 of the check box.
    EXPECT_EQ(orderOn(handTurningPress()), 48);
    EXPECT_EQ(orderOn(edited(handTurningPress(), "BothReverseOrder=\"false", "BothReverseOrder=\"true")), 56);
    EXPECT_EQ(orderOn(edited(handTurningPress(), "BackReverseOrder=\"true", "BackReverseOrder=\"false")), 16);
    EXPECT_EQ(orderOn(edited(handTurningPress(), "application/postscript", "image/tiff")), 1);
}

TEST(MediaPage, APressThatCannotDuplexSaysWhy) {
    OlderSheet sheet(oneSidedPress());
    User& user = sheet.open("Media", [](SheetContext& context) {
        // Asks for duplex on a printer without it, as an application might. OK has to store
        // one-sided printing and clear the flag, whereas a printer with duplex gets the flag set.
        context.devmode->pub.dmFields |= DM_DUPLEX;
        context.devmode->pub.dmDuplex = DMDUP_VERTICAL;
    });
    EXPECT_TRUE(user.checked(kOneSided));
    EXPECT_FALSE(user.enabled(kLongEdge));
    user.click(IDC_MEDIA_NO_DUPLEX).press("OK");
    EXPECT_FALSE(sheet.machine.help().empty());
    EXPECT_EQ(sheet.after().pub.dmDuplex, DMDUP_SIMPLEX);
    EXPECT_EQ(sheet.after().pub.dmFields & DM_DUPLEX, 0u);
}

TEST(MediaPage, LeavesAloneWhatThePrinterOrTheUserHasNoSayIn) {
    // Here the description does not mention duplex at all, so the controls are hidden instead of
    // disabled and even the value 0 is left as it is.
    OlderSheet sheet(edited(edited(press(), "updf:Sides", "updf:Unknown"), "qim:ManualDuplex", "qim:Unknown"));
    User& user = sheet.open("Media", [](SheetContext& context) {
        context.accessGranted = false;
        context.devmode->pub.dmDuplex = 0;
    });
    EXPECT_FALSE(user.visible(IDC_MEDIA_DUPLEX_GROUP) || user.visible(kOneSided) || user.visible(IDC_MEDIA_NO_DUPLEX));
    user.type("Copies", "2").press("OK");
    EXPECT_EQ(sheet.after().pub.dmDuplex, 0);
    // The copies are stored, but without access to the printer the list of ready media is not
    // written.
    EXPECT_EQ(sheet.machine.printerData("QIR-900", "DsDriver\\printMediaReady"), "");
}

TEST(MediaPage, ThePrintersConstraintsChangeItsControls) {
    OlderSheet sheet;
    User& user = sheet.open("Media").check(kLongEdge);
    // Transparencies cannot be printed on both sides. Once the message is answered with OK, the
    // new paper type wins and duplex gives way.
    user.choose("Paper type", "Transparency").answer("OK");
    EXPECT_TRUE(user.checked(kOneSided));
    user.choose("Paper type", 5).dismiss();  // tabs
    EXPECT_EQ(user.text("Input tray"), "Bypass tray");
    user.press("OK");
    EXPECT_EQ(sheet.after().pub.dmDefaultSource, 260);
    EXPECT_EQ(sheet.after().pub.dmDuplex, DMDUP_SIMPLEX);
}

TEST(MediaPage, FollowsTheEquipment) {
    // Keeps the duplex unit but drops duplex by hand, so that removing the unit later leaves no
    // way to print on both sides.
    OlderSheet sheet(edited(press(), "ID=\"ManualDuplex\">", "ID=\"Nothing\">"));
    User& user = sheet.open("Device options").choose("Equipment", 7).click("Install");  // the booklet maker
    user.open("Media")
        .choose("Input tray", "Tray 5")
        .choose("Paper type", 2)
        .choose("Paper size", "A3")
        .check(kLongEdge);
    // A booklet goes to the tray of the booklet maker, so the output tray is set and locked.
    EXPECT_FALSE(user.choose("Pages per sheet", "Booklet").enabled("Output tray"));
    EXPECT_EQ(user.text("Output tray"), "Booklet tray");
    user.open("Device options").open("Media");
    EXPECT_FALSE(user.enabled("Output tray"));
    // The booklet keeps the long edge because the user had already chosen duplex; it picks the
    // short edge itself when the sheet was one-sided.
    EXPECT_TRUE(user.checked(kLongEdge));
    EXPECT_EQ(user.text("Input tray") + user.text("Output tray"), "Tray 5Booklet tray");

    user.open("Device options");
    for (const int unit : {1, 2, 7})  // and the duplex unit and the paper deck
        user.choose("Equipment", unit).click("Remove");
    user.open("Media");
    // Each choice that depended on a removed unit falls back: the booklet, the tray, the output
    // bin and duplex. Paper size and type do not depend on them and stay.
    EXPECT_EQ(user.text("Pages per sheet"), "1 page");
    EXPECT_EQ(user.text("Input tray"), "Use printer settings");
    EXPECT_EQ(user.text("Output tray"), "Top bin");
    EXPECT_EQ(user.text("Paper size") + user.text("Paper type"), "A3Bond");
    EXPECT_TRUE(user.checked(kOneSided) && user.visible(IDC_MEDIA_NO_DUPLEX));
}

TEST(MediaPage, ShowsSavedSettingsAndAppliesThem) {
    OlderSheet sheet;
    User& user = sheet.open("Device options", [](SheetContext& context) {
        context.devmode->pub.dmCopies = 7;
        context.devmode->priv.sBookletPrint = 8;
        context.devmode->priv.extension.sGenericFeature[1] = 1;
    });
    // All three pages are open by now, so using the saved settings has to refresh the other two as
    // well.
    user.open("Custom sizes").open("Media").choose("Saved settings", "Factory settings").click("Use");
    // The copies "1" and the layout "1 page" in one text.
    EXPECT_EQ(user.text("Copies") + user.text("Pages per sheet"), "11 page");
    EXPECT_EQ(user.open("Device options").items("Printer features")[1], "Toner saver\tOff");
    user.press("OK");
    EXPECT_EQ(user.result(), CPSUI_OK);
    EXPECT_EQ(user.settings<DriverDevmode>().pub.dmCopies, 1);
    EXPECT_EQ(user.settings<DriverDevmode>().priv.sBookletPrint, 0);
}

TEST(MediaPage, StaysDisabledOnASheetThatMayNotBeChanged) {
    OlderSheet sheet;
    User& user = sheet.open("Media", [](SheetContext& context) {
        context.noPermission = true;
        context.devmode->priv.PagesPerSheet = 4;
    });
    EXPECT_FALSE(user.enabled("Input tray") || user.enabled(kLongEdge));  // after the first constraint check
    // Coming back makes the page work out again what is enabled, and the missing permission must
    // still win. Four pages per sheet would otherwise enable the order and the borders.
    user.open("Device options").open("Media");
    for (const char* name : {"Paper size", "Input tray", "Paper type", "Output tray", "Copies", "Collate", "One-sided",
                             "Orientation", "Pages per sheet", "Page order", "Print page borders"})
        EXPECT_FALSE(user.enabled(name)) << name;
    user.open("Custom sizes");
    EXPECT_FALSE(user.enabled("New") || user.enabled("Edit") || user.enabled("Delete"));
    // A double click and a new selection are other ways to reach the editing functions, so they
    // must not enable anything either.
    user.doubleClick("Sizes", 0).open("Device options").choose("Equipment", 0).choose("Printer features", 0);
    EXPECT_FALSE(user.enabled("Remove") || user.enabled("Printer memory") || user.enabled("Offset stacking"));
}

TEST(MediaPage, ThatDoesNotExistAnswersAsOneWithoutAChoice) {
    const Machine machine;
    MediaPageInitDuplexButtons(nullptr);
    MediaPageSelectDuplexValue(nullptr, DMDUP_VERTICAL);
    MediaPageFillOutputBins(nullptr, IDC_MEDIA_OUTPUT_BIN, 0);
    // The two getters differ without a page: -1 says that no button is checked, while the duplex
    // value falls back to one-sided so that callers get a usable setting.
    EXPECT_EQ(MediaPageGetCheckedDuplex(nullptr), -1);
    EXPECT_EQ(MediaPageGetDuplexValue(nullptr), DMDUP_SIMPLEX);
}

// The sanitizers watch.
TEST(MediaPage, AndItsNeighboursTakeAnySettings) {
    OlderSheet sheet;
    // The fixed seed makes the random settings the same in each run, so a failure can be repeated.
    std::mt19937 random(16);
    // Four uniform fills, then four rounds in which -1 stands for random bytes.
    for (const int filler : {0x00, 0x7F, 0x80, 0xFF, -1, -1, -1, -1}) {
        DriverDevmode settings;
        for (BYTE& byte : std::span(reinterpret_cast<BYTE*>(&settings), sizeof settings))
            byte = static_cast<BYTE>(filler < 0 ? random() : filler);
        // The copies are the one field with a known value. Finding 2 in the result shows that the
        // sheet still stores input amid arbitrary settings.
        User& user = sheet.openWith("Media", settings).type("Copies", "2");
        user.open("Custom sizes").click("Edit").in("Edit Custom Size").click("Change units").press("OK");
        user.open("Device options");
        for (int feature = 0; feature < 5; ++feature)
            user.choose("Printer features", feature);
        user.press("OK");
        EXPECT_EQ(user.result(), CPSUI_OK);
        EXPECT_EQ(sheet.after().pub.dmCopies, 2);
    }
}
