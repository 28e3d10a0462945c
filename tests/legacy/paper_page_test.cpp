/*
 * Drives the paper page of the older property sheet as a user would, choosing covers, paper
 * targets and zooms, and checks what lands in the devmode. A test opens an OlderSheet, acts
 * through the User it returns, and compares sheet.after() with sheet.before or with an expected
 * devmode. Expected values start from appliedByPaperPage(), so that just the fields a test is
 * about are written out. Several tests then reopen the page with the expected settings: a disabled
 * Apply shows that reading and writing agree. Others leave the page and return, because it takes
 * in changes from elsewhere on the way back.
 */
#include "legacy/paper_page.h"

#include <random>

#include "config/config_options.h"
#include "config/config_papers.h"
#include "ids/adjustments.h"
#include "ids/help.h"
#include "ids/media_page.h"
#include "windows/window.h"

using namespace platform;

namespace {

const Ids kFront = {IDC_PAPER_FRONT_COVER,    IDC_PAPER_FRONT_SIZE,    IDC_PAPER_FRONT_TRAY,   IDC_PAPER_FRONT_TYPE,
                    IDC_PAPER_NO_FRONT_COVER, IDC_PAPER_NO_FRONT_SIZE, IDC_PAPER_NO_FRONT_TRAY};
const Ids kBack = {IDC_PAPER_BACK_COVER,    IDC_PAPER_BACK_SIZE,    IDC_PAPER_BACK_TRAY,   IDC_PAPER_BACK_TYPE,
                   IDC_PAPER_NO_BACK_COVER, IDC_PAPER_NO_BACK_SIZE, IDC_PAPER_NO_BACK_TRAY};
const Ids kScaling = {IDC_PAPER_TARGET,    IDC_PAPER_SCALE_TO_TARGET, IDC_PAPER_CENTER_ON_TARGET,
                      IDC_PAPER_ZOOM,      IDC_PAPER_ZOOM_SLIDER,     IDC_PAPER_CENTER_ZOOMED,
                      IDC_PAPER_NO_TARGET, IDC_PAPER_NO_ZOOM,         IDC_PAPER_NO_PLACEMENT};

// Width and length default to 0 because a zoom, or no scaling, stores no target size; just a fit
// to a paper passes them.
void setScaling(DriverDevmode& settings, SHORT mode, SHORT target, SHORT width = 0, SHORT length = 0) {
    settings.priv.sScale = mode;
    settings.priv.sScaleTarget = target;
    settings.priv.sTargetWidth = width;
    settings.priv.sTargetLength = length;
}

}  // namespace

// The detour through Device options makes the page be left and entered again, so refreshing it
// must also leave the settings as they were. Apply stays disabled and OK writes nothing different.
TEST(PaperPage, OpeningAndOkChangeNothing) {
    for (const std::string sample : kSamples) {
        OlderSheet sheet(samplePrinter(sample));
        User& user = sheet.open(kPaperPage).open("Device options").open(kPaperPage);
        EXPECT_EQ(user.visible("PostScript options"), sample == "QIR-900");
        EXPECT_FALSE(user.enabled("Apply")) << sample;
        user.press("OK");
        EXPECT_EQ(differences(sheet.after(), sheet.before), "") << sample;
    }
}

TEST(PaperPage, StoresBothCoversAndShowsThemAgain) {
    OlderSheet sheet(withTraySwitch());
    User& user = sheet.open(kPaperPage);
    EXPECT_EQ(usable(user, kFront), Ids{IDC_PAPER_FRONT_COVER});
    user.choose(IDC_PAPER_FRONT_COVER, "Blank").choose("Front cover size", "A3");
    user.choose("Front cover tray", "Tray 2").choose("Front cover type", 4);
    user.choose(IDC_PAPER_BACK_COVER, "Blank").choose("Back cover size", "A5");
    user.choose("Back cover tray", "Tray 3")
        .choose("Back cover type", 2)
        .choose(IDC_PAPER_BACK_COVER, "Printed on both sides");
    EXPECT_EQ(usable(user, kFront),
              (Ids{IDC_PAPER_FRONT_COVER, IDC_PAPER_FRONT_SIZE, IDC_PAPER_FRONT_TRAY, IDC_PAPER_FRONT_TYPE}));
    EXPECT_EQ(usable(user, kBack),
              (Ids{IDC_PAPER_BACK_COVER, IDC_PAPER_NO_BACK_SIZE, IDC_PAPER_BACK_TRAY, IDC_PAPER_BACK_TYPE}));
    EXPECT_EQ(user.text(IDC_PREVIEW_LINE_FIRST), "Blank front cover");
    // The choices live in the page's controls until OK or Apply, so the devmode is still the one
    // from before.
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");
    user.press("OK");

    DriverDevmode expected = appliedByPaperPage(sheet.before);
    PrivateDevmode& priv = expected.priv;
    priv.sFrontCover = 1;
    priv.sFrontPaperSize = DMPAPER_A3;
    // Paper sizes are in tenths of a millimetre: A3 is 297 by 420 mm, hence 2970 and 4200.
    priv.sFrontWidth = 2970;
    priv.sFrontLength = 4200;
    // The tray is stored as a bin number, not as a list position: Tray 2 becomes 258 and, for the
    // back cover, Tray 3 becomes 259.
    priv.sFrontBin = 258;
    // The stored media index is one more than the position in the list: entry 4 gives 5 here, and
    // entry 2 gives 3 for the back cover.
    priv.sFrontMediaIndex = 5;
    priv.sBackCover = 2;
    priv.sBackBin = 259;
    priv.sBackMediaIndex = 3;
    EXPECT_EQ(user.result(), CPSUI_OK);
    EXPECT_EQ(differences(sheet.after(), expected), "");

    // A page that agrees with the settings shows all of them.
    EXPECT_FALSE(sheet.openWith(kPaperPage, expected).enabled("Apply"));
    // Apply follows a comparison with the stored settings, not a flag that something was touched.
    // Entry 0 differs from what is stored and enables it; going back to the former entry disables
    // it again. The back size is left out because this kind of cover does not offer one.
    for (const int list : {IDC_PAPER_FRONT_SIZE, IDC_PAPER_FRONT_TRAY, IDC_PAPER_FRONT_TYPE, IDC_PAPER_BACK_TRAY}) {
        const std::string former = user.text(list);
        EXPECT_TRUE(user.choose(list, 0).enabled("Apply")) << list;
        EXPECT_FALSE(user.choose(list, former).enabled("Apply")) << list;
    }
    // Giving up a cover must also give up its details. The fields compared below have to return to
    // the built-in values for this printer, not keep the A3, the tray and the type of the cover
    // that is gone.
    const DriverDevmode defaults =
        appliedByPaperPage(DevmodeBuildDefault(*sheet.context().config, u"QIR-900", PresetSettings::none));
    user.choose(IDC_PAPER_FRONT_COVER, "No cover").choose(IDC_PAPER_BACK_COVER, "No cover").press("OK");
    for (const auto field :
         {&PrivateDevmode::sFrontPaperSize, &PrivateDevmode::sFrontBin, &PrivateDevmode::sBackMediaIndex})
        EXPECT_EQ(sheet.after().priv.*field, defaults.priv.*field);
}

TEST(PaperPage, BookletsAndPostersTakeCoversAway) {
    OlderSheet sheet;
    User& user = sheet.open(kPaperPage).choose(IDC_PAPER_FRONT_COVER, "Blank").choose(IDC_PAPER_BACK_COVER, "Blank");
    const Ids withFixedTray = {IDC_PAPER_FRONT_COVER, IDC_PAPER_FRONT_SIZE, IDC_PAPER_NO_FRONT_TRAY,
                               IDC_PAPER_FRONT_TYPE};
    // Pages per sheet belongs to the Media page, so the covers are checked after walking back to
    // the paper page, where the change takes effect.
    user.open("Media").choose("Pages per sheet", "Booklet").open("Device options").open(kPaperPage);
    EXPECT_EQ(usable(user, kFront), withFixedTray);
    EXPECT_EQ(usable(user, kBack), Ids{IDC_PAPER_NO_BACK_COVER});
    EXPECT_EQ(user.text(IDC_PAPER_BACK_COVER), "No cover");

    // A signature of 4 takes the front cover away as well, which a plain booklet does not.
    user.open("Media").paste(IDC_MEDIA_SIGNATURE, "4").open(kPaperPage);
    EXPECT_EQ(usable(user, kFront), Ids{IDC_PAPER_NO_FRONT_COVER});
    user.open("Media").choose("Pages per sheet", 0).open(kPaperPage);
    EXPECT_EQ(usable(user, kBack), Ids{IDC_PAPER_BACK_COVER});
    user.cancelAll();

    // The poster is set in the devmode before the page opens, so this covers the first display,
    // whereas the booklet steps above cover a refresh. The user reference stays valid when the
    // sheet is opened again.
    sheet.open(kPaperPage, [](SheetContext& context) { context.devmode->priv.sPosterGrowth = 2; });
    EXPECT_EQ(usable(user, kFront), Ids{IDC_PAPER_NO_FRONT_COVER});
    EXPECT_EQ(usable(user, kBack), Ids{IDC_PAPER_NO_BACK_COVER});
}

TEST(PaperPage, TakesTheBookletFromTheSettingsUntilTheMediaPageIsSeen) {
    OlderSheet sheet;
    for (const SHORT booklet : {SHORT{1}, SHORT{2}}) {
        User& user = sheet.open(kPaperPage).open("Device options");
        // Marking the Media page as inactive makes the paper page take the booklet from
        // sBookletPrint instead of from that page's controls. Both changes are made while Device
        // options is in front, so that returning to the paper page picks them up.
        sheet.context().slot(Slot::media).active = false;
        sheet.settings().priv.sBookletPrint = booklet;
        EXPECT_EQ(user.open(kPaperPage).enabled(IDC_PAPER_FRONT_COVER), booklet == 1);
        user.click(IDC_PAPER_NO_BACK_COVER);
        EXPECT_EQ(sheet.machine.help().back().helpId, DWORD{IDH_NO_BACK_COVER});
        user.cancelAll();
    }
}

TEST(PaperPage, KeepsItsChoicesWhileTheEquipmentHasThem) {
    OlderSheet sheet(withTraySwitch());
    User& user = sheet.open(kPaperPage).choose(IDC_PAPER_FRONT_COVER, "Blank").choose("Front cover size", "A3");
    // Remembered before another tray is chosen, since this is the tray the page has to fall back
    // to at the end.
    const std::string usualTray = user.text("Front cover tray");
    user.choose("Front cover tray", "Tray 2").choose("Front cover type", 4).choose("Fit to paper", "A5");
    const std::string type = user.text("Front cover type");
    const size_t trays = user.items("Front cover tray").size();
    // Applies the given change to each installable option of the configuration, then leaves the
    // page and comes back, because the lists are rebuilt on return.
    const auto everyOption = [&](auto change) {
        for (LONG option = 0; option < ConfigGetInstallableOptionCount(*sheet.context().config); ++option)
            change(*sheet.context().config, option);
        user.open("Device options").open(kPaperPage);
    };

    everyOption(ConfigInstallOption);
    // Installing the options makes the list longer, so positions may shift. The choices checked
    // below must therefore be kept by what they stand for and not by where they were in the list.
    EXPECT_GT(user.items("Front cover tray").size(), trays);
    EXPECT_LT(user.items("Back cover tray").size(), user.items("Front cover tray").size());  // not the inserter
    EXPECT_EQ(user.text("Front cover size"), "A3");
    EXPECT_EQ(user.text("Front cover tray"), "Tray 2");
    EXPECT_EQ(user.text("Front cover type"), type);
    EXPECT_EQ(user.text("Fit to paper"), "A5");

    user.choose("Front cover tray", "Tray 5");
    // Puts a paper type that the configuration does not have straight into the list. Choosing it
    // and then refreshing the page shows what happens to a choice that has disappeared.
    user.run([&] { Dialog(sheet.page()).comboBox(IDC_PAPER_FRONT_TYPE).insert(0, u"Withdrawn", 99); });
    user.choose("Front cover type", "Withdrawn");
    everyOption(ConfigUninstallOption);
    // A choice that is no longer on offer is replaced: the type by plain paper, the tray by the
    // one that was chosen at the start.
    EXPECT_EQ(user.text("Front cover type"), "Plain paper");
    EXPECT_EQ(user.text("Front cover tray"), usualTray);
}

TEST(PaperPage, StoresEveryKindOfScalingAndShowsItAgain) {
    const struct {
        const char* zoom;  // without one, the pages are fitted to A3
        // The boxes to uncheck after the zoom or the paper is chosen. Both boxes of a fit start
        // checked, so an empty list means scaled and centered, stored as 1; clearing the centering
        // gives 33, clearing the scaling 68, and clearing both 4.
        std::vector<int> cleared;
        // The target means a paper id for a fit and a percentage for a zoom. This printer keeps a
        // zoom between 25 and 400, so 10 is stored as 25 and 999 as 400; text that is no number
        // also ends at 25.
        SHORT mode, target;
    } rows[] = {
        {nullptr, {}, 1, DMPAPER_A3},
        {nullptr, {IDC_PAPER_CENTER_ON_TARGET}, 33, DMPAPER_A3},
        {nullptr, {IDC_PAPER_SCALE_TO_TARGET}, 68, DMPAPER_A3},
        {nullptr, {IDC_PAPER_SCALE_TO_TARGET, IDC_PAPER_CENTER_ON_TARGET}, 4, DMPAPER_A3},
        {"150", {}, 66, 150},
        {"10", {IDC_PAPER_CENTER_ZOOMED}, 2, 25},
        {"999", {}, 66, 400},
        {"x", {}, 66, 25},
    };
    OlderSheet sheet;
    for (const auto& [zoom, cleared, mode, target] : rows) {
        SCOPED_TRACE(std::to_string(mode) + " to " + std::to_string(target));
        User& user = sheet.open(kPaperPage);
        zoom ? user.type(IDC_PAPER_ZOOM, zoom) : user.choose("Fit to paper", "A3");
        for (const int box : cleared)
            user.uncheck(box);
        const Ids offered =
            zoom ? Ids{IDC_PAPER_NO_TARGET, IDC_PAPER_ZOOM, IDC_PAPER_ZOOM_SLIDER, IDC_PAPER_CENTER_ZOOMED}
                 : Ids{IDC_PAPER_TARGET, IDC_PAPER_SCALE_TO_TARGET, IDC_PAPER_CENTER_ON_TARGET, IDC_PAPER_NO_ZOOM};
        EXPECT_EQ(usable(user, kScaling), offered);
        user.press("OK");
        DriverDevmode expected = appliedByPaperPage(sheet.before);
        // A fit stores the size of A3 next to its id, while a zoom leaves both lengths at 0.
        setScaling(expected, mode, target, zoom ? 0 : 2970, zoom ? 0 : 4200);
        EXPECT_EQ(differences(sheet.after(), expected), "");

        EXPECT_FALSE(sheet.openWith(kPaperPage, expected).enabled("Apply"));
        EXPECT_EQ(usable(user, kScaling), offered);
        // One click turns the centering around, whatever it was in this row, so it always differs
        // from the stored mode.
        EXPECT_TRUE(user.click(zoom ? IDC_PAPER_CENTER_ZOOMED : IDC_PAPER_CENTER_ON_TARGET).enabled("Apply"));
        zoom ? user.type(IDC_PAPER_ZOOM, "100") : user.choose("Fit to paper", "Same size as the pages");
        user.press("OK");
        // A zoom of 100 and a target of the same size as the pages are both stored as no scaling:
        // mode 0, target -1 and no lengths.
        setScaling(expected, 0, -1);
        EXPECT_EQ(differences(sheet.after(), expected), "");
    }
}

TEST(PaperPage, SliderAndEditFollowEachOther) {
    OlderSheet sheet(samplePrinter("QIR-900-Raster"));
    User& user = sheet.open(kPaperPage);
    // The steps build on each other, starting at 100: a line moves by 1 and a page by 10, so 100
    // becomes 99, then 89, then 90. The right end is this printer's limit of 500, where another
    // page step changes nothing. The left end goes to 100 and not to the lowest zoom, which is why
    // the last step gives 110.
    const std::pair<int, const char*> steps[] = {{SB_LINELEFT, "99"},  {SB_PAGELEFT, "89"},   {SB_LINERIGHT, "90"},
                                                 {SB_RIGHT, "500"},    {SB_PAGERIGHT, "500"}, {SB_LEFT, "100"},
                                                 {SB_PAGERIGHT, "110"}};
    for (const auto& [code, zoom] : steps)
        EXPECT_EQ(user.scroll(IDC_PAPER_ZOOM_SLIDER, code).text(IDC_PAPER_ZOOM), zoom) << code;
    EXPECT_EQ(user.drag(IDC_PAPER_ZOOM_SLIDER, 333).text(IDC_PAPER_ZOOM), "333");
    // Typing beyond the upper limit is corrected to 500 in the edit itself, and the slider has to
    // follow.
    EXPECT_EQ(user.type(IDC_PAPER_ZOOM, "999").text(IDC_PAPER_ZOOM), "500");
    EXPECT_EQ(GetScrollPos(user.control(IDC_PAPER_ZOOM_SLIDER), SB_CTL), 500);
    // After Apply a value that is too low has become 20, in the edit and in the stored settings
    // alike. Apply is then disabled, so the correction does not count as a new change.
    EXPECT_EQ(user.type(IDC_PAPER_ZOOM, "10").press("Apply").text(IDC_PAPER_ZOOM), "20");
    EXPECT_EQ(sheet.after().priv.sScaleTarget, 20);
    EXPECT_FALSE(user.enabled("Apply"));
}

TEST(PaperPage, SeveralPagesOnASheetFillTheTarget) {
    OlderSheet sheet;
    User& user = sheet.open(kPaperPage).choose("Fit to paper", "A3").uncheck("Scale to the paper");
    user.open("Media").choose("Pages per sheet", "4 pages").open(kPaperPage);
    EXPECT_EQ(usable(user, kScaling), (Ids{IDC_PAPER_TARGET, IDC_PAPER_NO_PLACEMENT, IDC_PAPER_NO_ZOOM}));
    // The box was unchecked for single pages, but several pages on a sheet are always scaled to
    // the target, so it is checked again.
    EXPECT_TRUE(user.checked("Scale to the paper"));
    user.press("Apply").open("Media").choose("Pages per sheet", 0).open(kPaperPage).uncheck("Center on the paper");

    // Also when the page is not seen again.
    user.open("Media").choose("Pages per sheet", "4 pages").press("OK");
    EXPECT_EQ(sheet.after().priv.sScale, Scaling::fitCentered);
}

TEST(PaperPage, APaperThatStandsForAnotherNeedsATarget) {
    OlderSheet sheet;
    User& user = sheet.open(kPaperPage).type(IDC_PAPER_ZOOM, "80");
    user.open("Media").choose("Paper size", 3).open(kPaperPage);  // Letter with a tab
    // The entry for the same size as the pages is usually first. It is missing for such a paper,
    // so A4 moves up to the front.
    EXPECT_EQ(user.items("Fit to paper")[0], "A4");
    // The zoom of 80 typed above is given up for a fit to Letter, the paper this one stands for,
    // and the zoom cannot be used until an ordinary paper is chosen.
    EXPECT_EQ(user.text("Fit to paper"), "Letter");
    EXPECT_FALSE(user.enabled(IDC_PAPER_ZOOM));
    user.open("Media").choose("Paper size", "A4").open(kPaperPage);
    EXPECT_EQ(user.text("Fit to paper"), "Same size as the pages");
    EXPECT_TRUE(user.enabled(IDC_PAPER_ZOOM));
}

TEST(PaperPage, ReplacesATargetThatIsGoneByThePaperThatIsStoodFor) {
    OlderSheet sheet;
    User& user = sheet.open(kPaperPage).open("Media").choose("Paper size", 3);  // Letter with a tab
    // Clears the selection behind the page's back, while the Media page is in front, to imitate a
    // target that the list no longer has. On return the page must find Letter by itself.
    user.run([&] { PageInSlot(sheet.context(), Slot::paper).comboBox(IDC_PAPER_TARGET).select(ItemList::kNone); });
    EXPECT_EQ(user.open(kPaperPage).text("Fit to paper"), "Letter");
}

TEST(PaperPage, FindsThePaperThatIsStoodForWithoutAMediaPage) {
    // The page table without its first entry gives a sheet that lacks the Media page, so the paper
    // has to come from the devmode's dmPaperSize.
    OlderSheet sheet(samplePrinter("QIR-900"), {.table = std::span(kOlderPageTable).subspan(1)});
    User& user = sheet.open(kPaperPage, [](SheetContext& context) {
        context.devmode->pub.dmPaperSize = ConfigGetPaperIdAt(*context.config, 3);  // Letter with a tab
        context.customSizeWithDefault = true;
    });
    // The sheet is already on the paper page here, so after the selection is cleared it takes a
    // visit to another page to have it refreshed.
    user.run([&] { sheet.page().comboBox(IDC_PAPER_TARGET).select(ItemList::kNone); });
    EXPECT_EQ(user.open("Color").open(kPaperPage).text("Fit to paper"), "Letter");
}

TEST(PaperPage, TellsAZoomOfFullSizeFromATarget) {
    OlderSheet sheet;
    // In zoom mode the 100 is a percentage, though the same field holds a paper id for a fit.
    // Opening must not count as a change, even though the page itself stores a zoom of 100 as no
    // scaling.
    User& user =
        sheet.open(kPaperPage, [](SheetContext& context) { setScaling(*context.devmode, Scaling::zoom, 100); });
    EXPECT_FALSE(user.enabled("Apply"));
    EXPECT_TRUE(user.choose("Fit to paper", "A3").enabled("Apply"));
}

TEST(PaperPage, KeepsAScalingThatItCannotShow) {
    OlderSheet sheet;
    User& user = sheet.open(kPaperPage, [](SheetContext& context) {
        setScaling(*context.devmode, Scaling::otherFit, DMPAPER_A3, 2970, 4200);
    });
    EXPECT_FALSE(user.enabled("Apply"));
    // The cover is changed to have something to apply. The scaling has no counterpart on the page
    // and was not touched, so it must come through unchanged, target included.
    user.choose(IDC_PAPER_FRONT_COVER, "Blank").press("Apply");
    EXPECT_EQ(sheet.after().priv.sScale, Scaling::otherFit);
    EXPECT_EQ(sheet.after().priv.sScaleTarget, DMPAPER_A3);
    // Once the user enters a zoom, the scaling that was kept is replaced like any other.
    user.type(IDC_PAPER_ZOOM, "50").press("OK");
    EXPECT_EQ(sheet.after().priv.sScale, Scaling::zoomCentered);
}

TEST(PaperPage, ShowsRestoredSettings) {
    OlderSheet sheet;
    User& user =
        sheet.open(kPaperPage).choose(IDC_PAPER_FRONT_COVER, "Blank").type(IDC_PAPER_ZOOM, "50").press("Apply");
    // Restoring fills the controls again but does not save, which is why Apply is enabled
    // afterwards and OK is needed before the devmode is read.
    user.choose(IDC_SAVED_SETTINGS, 1).click(IDC_APPLY_SAVED_SETTINGS);
    EXPECT_EQ(usable(user, kFront), Ids{IDC_PAPER_FRONT_COVER});
    EXPECT_EQ(usable(user, kScaling),
              (Ids{IDC_PAPER_TARGET, IDC_PAPER_ZOOM, IDC_PAPER_ZOOM_SLIDER, IDC_PAPER_CENTER_ZOOMED}));
    EXPECT_TRUE(user.enabled("Apply"));
    user.press("OK");
    EXPECT_EQ(sheet.after().priv.sFrontCover, 0);
    EXPECT_EQ(sheet.after().priv.sScale, 0);
}

// Changes the settings directly, as the page's dialogs would, and checks whether Apply notices. A
// field listed here that the page's comparison missed could be changed in a dialog without the
// user being able to apply it.
TEST(PaperPage, NoticesWhatItsDialogsHaveWritten) {
    // The values are bits, so a row's value combined with the current output tells whether the
    // change counts there: 3 & 2 is not 0, but 1 & 2 is.
    enum { kPostScript = 1, kRaster = 2, kBoth = 3, kNeither = 0 };
// Fills the first two members of a row with the field's name and offset; a row that adds nothing
// is expected to be noticed for both outputs.
#define AT(field) #field, offsetof(DriverDevmode, field)
    const struct {
        const char* name;
        size_t offset;
        int noticedFor = kBoth;
    } rows[] = {
        {AT(pub.dmScale)},
        {AT(priv.sSeparators)},
        {AT(priv.sSeparatorPaper)},
        {AT(priv.sSeparatorBin)},
        {AT(priv.sSeparatorMediaIndex)},
        {AT(priv.lBindShort)},
        {AT(priv.lBindLong)},
        {AT(priv.extension.sResolution), kPostScript},
        {AT(priv.sBlackText), kPostScript},
        {AT(priv.sMargins)},
        {AT(priv.sMarginLeft)},
        {AT(priv.sMarginRight)},
        {AT(priv.sMarginTop)},
        {AT(priv.sMarginBottom)},
        {AT(priv.usCenterMargin)},
        {AT(priv.usOuterMargin)},
        {AT(priv.ulHalftone)},
        {AT(priv.ulHalftoneDim)},
        {AT(priv.sPosterGrowth)},
        {AT(priv.sContrast)},
        {AT(priv.sBrightness)},
        {AT(priv.ulLanguageFeatures)},
        {AT(priv.sHalftoneFrequency)},
        {AT(priv.sHalftoneAngle)},
        {AT(priv.extension.bHTUser)},
        {AT(priv.sPageBorderWidth)},
        {AT(priv.ulColorMode)},
        {AT(priv.sFrontPPS)},
        {AT(priv.sFrontDuplex)},
        {AT(priv.sBackDuplex)},
        {AT(priv.sDoNotReportFonts)},
        {AT(priv.sInsertPages), kPostScript},
        {AT(priv.sInsertPaper)},
        {AT(priv.sInsertPageBin)},
        {AT(priv.sInsertPageMediaIndex)},
        {AT(priv.extension.insertedPages[8])},
        {AT(priv.extension.metric)},
        {AT(priv.extension.exceptionInfo.records[700]), kRaster},
        {AT(priv.ulWMType), kRaster},
        {AT(priv.sSeparatorWidth), kNeither},
    };
#undef AT
    for (const int output : {kPostScript, kRaster}) {
        OlderSheet sheet(samplePrinter(output == kRaster ? "QIR-900-Raster" : "QIR-900"));
        User& user = sheet.open(kPaperPage, [](SheetContext& context) {
            // Separators and inserted pages are switched on for the rows that describe their
            // details. Flipping the high bit later turns the 1 into 0x81, so they stay on even in
            // their own rows.
            context.devmode->priv.sSeparators = context.devmode->priv.sInsertPages = 1;
        });
        for (const auto& [name, offset, noticedFor] : rows) {
            BYTE& byte = reinterpret_cast<BYTE*>(&sheet.settings())[offset];
            byte ^= 0x80;
            // Ending a scroll moves nothing but makes the page compare its settings again, as
            // writing to memory alone tells it nothing.
            user.run([&] { SendMessageW(sheet.page(), WM_HSCROLL, SB_ENDSCROLL, 0); });
            EXPECT_EQ(user.enabled("Apply"), (noticedFor & output) != 0) << name << " for output " << output;
            // Flipping the same bit twice restores the byte, so that a row does not affect the
            // next.
            byte ^= 0x80;
        }
    }
}

TEST(PaperPage, OffersNothingToAUserWhoMayNotSave) {
    OlderSheet sheet(withTraySwitch());
    User& user = sheet.open(kPaperPage, [](SheetContext& context) {
        context.noPermission = true;
        PrivateDevmode& priv = context.devmode->priv;
        // Covers, separators, own halftones, own margins and a fit are switched on so that the
        // controls depending on them would be usable if the user were allowed to save.
        priv.sFrontCover = priv.sSeparators = priv.extension.bHTUser = 1;
        priv.sMargins = MarginMode::user;
        setScaling(*context.devmode, Scaling::fit, DMPAPER_A3);
    });
    // Collects the children that the Tab key can reach and keeps those that are usable. A control
    // added later is thus checked without being listed here.
    const auto tabStops = [&](HWND dialog) {
        Ids found;
        for (const auto& control : windowOf(dialog)->children)
            if (control->style & WS_TABSTOP) found.insert(control->id);
        return usable(user, found);
    };
    EXPECT_EQ(tabStops(user.pageWindow()), (Ids{IDC_PAPER_MORE, IDC_PAPER_POSTSCRIPT, IDC_ABOUT}));
    EXPECT_EQ(tabStops(user.click("More options").in(IDD_PAPER_OPTIONS).window()), (Ids{IDC_OPTIONS_OK, IDC_CANCEL}));
    user.press("Cancel").click("PostScript options").in(IDD_OLDER_POSTSCRIPT);
    EXPECT_EQ(tabStops(user.window()), (Ids{IDC_OLDPS_OK, IDC_CANCEL}));
}

// The sanitizers judge.
TEST(PaperPage, AndItsDialogsTakeAnySettingsAndAnyText) {
    // The edits of the page and of both dialogs are in one list, and scribble() tries the whole
    // list on whichever window it is given.
    constexpr int kEdits[] = {IDC_PAPER_ZOOM,    IDC_OPTIONS_LEFT,    IDC_OPTIONS_BOTTOM,
                              IDC_OPTIONS_SHIFT, IDC_OPTIONS_CENTER,  IDC_OLDPS_FREQUENCY,
                              IDC_OLDPS_ANGLE,   IDC_ADJUST_CONTRAST, IDC_OLDPS_SCALE};
    // The texts aim at parsing: nothing, a lone sign, the limits of 32 bits and beyond, a
    // fraction, a format specifier with half a surrogate pair, and 900 digits for fixed buffers.
    const WideText texts[] = {u"",           u"-",     u"2147483647", u"-2147483648",
                              u"4294967295", u"-9.99", u"%s\xD800",   WideText(900, '9')};
    // The fixed seed makes the sequence repeatable, so a failure comes back on the next run.
    std::mt19937 random(7);
    const auto scribble = [&](User& user, Dialog dialog) {
        for (const int edit : kEdits)
            user.run([&] { dialog[edit].setText(texts[random() % std::size(texts)]); });
    };
    for (const char* sample : kSamples) {
        OlderSheet sheet(samplePrinter(sample));
        for (int round = 0; round < 8; ++round) {
            User& user = sheet.open(kPaperPage, [&](SheetContext& context) {
                constexpr WORD kOdd[] = {0, 0, 1, 2, 2, 66, 0x7FFF, 0x8000, 0xFFFF};
                auto* const words = reinterpret_cast<WORD*>(context.devmode);
                // Starts at dmFields so that the name, versions and sizes at the head of the
                // structure stay valid. Odd rounds overwrite each word from there on, even rounds
                // about one in four.
                for (size_t at = offsetof(DEVMODEW, dmFields) / 2; at < sizeof(DriverDevmode) / 2; ++at)
                    if (round % 2 || random() % 4 == 0) words[at] = kOdd[random() % std::size(kOdd)];
                // The last four rounds force the user's own margins, which random words would
                // seldom hit.
                if (round >= 4) context.devmode->priv.sMargins = MarginMode::user;
            });
            for (const int button : {IDC_PAPER_MORE, IDC_PAPER_POSTSCRIPT}) {
                if (!user.visible(button)) continue;
                user.click(button).in(button == IDC_PAPER_MORE ? IDD_PAPER_OPTIONS : IDD_OLDER_POSTSCRIPT);
                // Rounds 2, 3, 6 and 7 also scribble into the dialogs; the others press OK on what
                // the odd settings have produced.
                if (round % 4 >= 2) scribble(user, user.window());
                if (button == IDC_PAPER_MORE) user.click("Change units");
                // A dialog may refuse its contents with a message instead of closing. The message
                // is then answered and the dialog cancelled, so that the next step finds the page
                // in front again.
                if (user.press("OK").isInterrupted()) user.answer("OK").press("Cancel");
            }
            scribble(user, sheet.page());
            EXPECT_FALSE(user.press("OK").isOpen());
        }
    }
}
