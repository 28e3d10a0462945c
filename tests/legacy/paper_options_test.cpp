/*
 * Drives the More Options and PostScript Options dialogs, which open from the older paper page. A
 * typical test prepares the settings, opens a dialog, changes controls and presses OK or Cancel,
 * then compares the working settings byte by byte with an expected copy that starts from
 * sheet.before. Typed margins and shifts are kept twice, in hundredths of a millimetre and in dots
 * of the chosen resolution, so many expectations come in pairs. OK in a dialog returns to the
 * page, and a further OK closes the sheet. Some values change even when the dialog is cancelled,
 * which the expected copies record.
 */
#include "ids/adjustments.h"
#include "legacy/paper_page.h"

using namespace platform;

namespace {

using Texts = std::vector<std::string>;

User& moreOptions(User& user) { return user.click("More options").in("More Options"); }
User& postScriptOptions(User& user) { return user.click("PostScript options").in("PostScript Options"); }

// The order is left, top, right, bottom, and the expected lists below rely on it.
Texts sides(const User& user) {
    return {user.text(IDC_OPTIONS_LEFT), user.text(IDC_OPTIONS_TOP), user.text(IDC_OPTIONS_RIGHT),
            user.text(IDC_OPTIONS_BOTTOM)};
}

// What OK always writes.
DriverDevmode confirmed(DriverDevmode settings) {
    // Letter in tenths of a millimetre, 215.9 by 279.4, stands in for interleaves without a paper
    // of their own. A test that chooses a paper for them overwrites both values.
    settings.priv.sSeparatorWidth = 2159;
    settings.priv.sSeparatorLength = 2794;
    return settings;
}

// Its user measures in millimetres.
struct MetricSheet : OlderSheet {
    using OlderSheet::OlderSheet;
    // This hides the base function and does not override it, so openWith still goes to
    // OlderSheet::open and takes the units from the settings it is given. The units are set before
    // prepare runs, and both come before the copy in sheet.before, so a test need not add metric
    // to what it expects.
    User& open(const Name& page, const Preparation& prepare = {}) {
        return OlderSheet::open(page, [prepare](SheetContext& context) {
            context.devmode->priv.extension.metric = 1;
            if (prepare) prepare(context);
        });
    }
};

// Takes the reference to the colour feature out of CFG.XML. The text must match the sample
// exactly, since edited fails the test when it finds nothing to replace.
Printer monochrome(const std::string& sample) {
    return edited(samplePrinter(sample), "<updf:FeatureRecordReference ID=\"Color\"/>", "");
}

}  // namespace

// For each kind of output, compares the usable controls with the row, then confirms the dialog
// untouched, with everything changed, and once more untouched.
TEST(PaperOptions, OfferWhatTheOutputCanDo) {
    const struct {
        Printer printer;
        Ids offered;
        void (*change)(PrivateDevmode&);  // by checking every box and choosing the third of a halftone or poster
    } rows[] = {
        {samplePrinter("QIR-900"),
         {IDC_OPTIONS_RESOLUTION, IDC_OPTIONS_BLACK_TEXT},
         [](PrivateDevmode& priv) { priv.sBlackText = 1; }},
        {edited(monochrome("QIR-900"), "application/postscript", "application/vnd.hp-PCL"),
         {IDC_OPTIONS_RESOLUTION, IDC_OPTIONS_HALFTONE, IDC_OPTIONS_BLACK_TEXT},
         [](PrivateDevmode& priv) { priv.ulHalftone = priv.sBlackText = 1; }},
        {samplePrinter("QIR-900-Raster"),
         {IDC_OPTIONS_POSTER, IDC_OPTIONS_MIRROR},
         [](PrivateDevmode& priv) {
             // The third entry of the poster list stands for a growth of 3, because the list goes
             // from no poster straight to 2. Bit 8 is the mirror box and 16 the negative box, the
             // same bits that the PostScript options use.
             priv.sPosterGrowth = 3;
             priv.ulLanguageFeatures |= 8;
         }},
        {samplePrinter("QIR-900-XPS"),
         {IDC_OPTIONS_RESOLUTION, IDC_OPTIONS_POSTER, IDC_OPTIONS_MIRROR, IDC_OPTIONS_NEGATIVE},
         [](PrivateDevmode& priv) {
             priv.sPosterGrowth = 3;
             priv.ulLanguageFeatures |= 8 | 16;
         }},
    };
    const Ids boxes = {IDC_OPTIONS_BLACK_TEXT, IDC_OPTIONS_MIRROR, IDC_OPTIONS_NEGATIVE};
    const Ids lists = {IDC_OPTIONS_HALFTONE, IDC_OPTIONS_POSTER};
    for (const auto& [printer, offered, change] : rows) {
        SCOPED_TRACE(printer.name);
        OlderSheet sheet(printer);
        User& user = moreOptions(sheet.open(kPaperPage));
        Ids shown = usable(user, {IDC_OPTIONS_RESOLUTION});
        shown.merge(usable(user, boxes));
        shown.merge(usable(user, lists));
        EXPECT_EQ(shown, offered);
        EXPECT_EQ(user.layoutFaults(), "");
        if (const char* folder = std::getenv("QIR_PICTURES"))
            user.picture(std::filesystem::path(folder) / ("PaperOptions-" + printer.name + ".png"));
        // OK without a change still writes the interleave size that confirmed adds, yet must not
        // enable Apply.
        EXPECT_FALSE(user.press("OK").enabled("Apply"));
        DriverDevmode expected = confirmed(sheet.before);
        EXPECT_EQ(differences(sheet.after(), expected), "");

        // Only usable controls are touched, so each printer changes just what its row offers and
        // its change function can describe the whole result.
        for (const int box : usable(moreOptions(user), boxes))
            user.check(box);
        for (const int list : usable(user, lists))
            user.choose(list, 2);
        EXPECT_TRUE(user.press("OK").enabled("Apply"));
        // Opening and confirming again shows that the dialog reads back what it wrote: a control
        // filled wrongly would alter the settings here.
        moreOptions(user).press("OK");
        change(expected.priv);
        EXPECT_EQ(differences(sheet.after(), expected), "");
    }
}

// Starts at 600 dpi and goes down to 300 in the same dialog in which the lengths are typed, so
// dots already stored must be rescaled and new ones computed at 300.
TEST(PaperOptions, StoreLengthsInDotsOfTheNewResolution) {
    MetricSheet sheet(withTraySwitch());
    User& user = moreOptions(sheet.open(kPaperPage, [](SheetContext& context) {
        context.devmode->priv.ptlWMPosition = {301, -601};
        context.devmode->priv.sPageBorderWidth = 8;
    }));
    // Parentheses matter here: this makes four equal strings, while braces would not mean a count.
    EXPECT_EQ(sides(user), Texts(4, "4.2"));
    EXPECT_EQ(usable(user, {IDC_OPTIONS_LEFT, IDC_OPTIONS_NO_USER_MARGINS}), Ids{IDC_OPTIONS_NO_USER_MARGINS});
    user.choose(IDC_OPTIONS_SEPARATORS, "Blank").choose("Interleave size", "A5");
    user.choose("Interleave tray", "Tray 2").choose("Interleave type", 1).choose("Resolution", 0);
    user.choose(IDC_OPTIONS_MARGINS, "Custom margins").type(IDC_OPTIONS_LEFT, "10").type(IDC_OPTIONS_TOP, "20");
    user.type(IDC_OPTIONS_RIGHT, "30").type(IDC_OPTIONS_BOTTOM, "40").spin(IDC_OPTIONS_BOTTOM_SPIN, 5);
    user.type(IDC_OPTIONS_SHIFT, "-12.5").check("Short edge");
    // Nothing typed reaches the settings until OK. The first OK below closes the dialog and the
    // second the sheet.
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");
    user.press("OK").press("OK");

    DriverDevmode expected = appliedByPaperPage(sheet.before);
    PrivateDevmode& priv = expected.priv;
    priv.sSeparators = 1;
    // A5 brings its own size, 148.0 by 210.0 mm in tenths, in place of the Letter size that OK
    // writes otherwise.
    priv.sSeparatorPaper = 11;
    priv.sSeparatorWidth = 1480;
    priv.sSeparatorLength = 2100;
    priv.sSeparatorBin = 258;
    priv.sSeparatorMediaIndex = 2;
    priv.extension.sResolution = 0;
    priv.ulResolution = expected.pub.dmPrintQuality = expected.pub.dmYResolution = 300;
    // Halving drops the fraction toward zero: 301 gives 150 and -601 gives -300.
    priv.ptlWMPosition = {150, -300};
    priv.sPageBorderWidth = 4;
    priv.sMargins = 2;
    // Typed margins round to the nearest dot at 300 dpi: 10 mm is 118.1, so 118, and the bottom
    // margin of 40 mm plus five steps of 0.1 is 40.5 mm, or 478.3, so 478.
    std::tie(priv.sMarginLeft, priv.sMarginTop, priv.sMarginRight, priv.sMarginBottom) = std::tuple(118, 236, 354, 478);
    priv.extension.lUserMarginLeft = 1000;
    priv.extension.lUserMarginTop = 2000;
    priv.extension.lUserMarginRight = 3000;
    priv.extension.lUserMarginBottom = 4050;
    priv.extension.sUserBindShift = -1250;
    // -12.5 mm at 300 dpi is -147.6 dots, rounded to -148. It goes to the short edge because that
    // box was checked.
    priv.lBindShort = -148;
    EXPECT_EQ(user.result(), CPSUI_OK);
    EXPECT_EQ(differences(sheet.after(), expected), "");

    moreOptions(sheet.openWith(kPaperPage, expected)).press("OK");
    EXPECT_EQ(differences(sheet.after(), expected), "");

    // Two-sided pages decide the edge.
    moreOptions(user.open("Media").check(IDC_MEDIA_DUPLEX_FIRST + 1).open(kPaperPage));
    EXPECT_FALSE(user.enabled("Short edge"));
    user.choose(IDC_OPTIONS_MARGINS, "Print from edge to edge").press("OK");
    // The first two-sided choice binds at the long edge, so the shift moves there and the short
    // edge gets the zero. The margins typed before stay in the extension although the dots become
    // 0.
    std::swap(priv.lBindLong, priv.lBindShort);
    priv.sMargins = 1;
    priv.sMarginLeft = priv.sMarginTop = priv.sMarginRight = priv.sMarginBottom = 0;
    EXPECT_EQ(differences(sheet.after(), expected), "");
    EXPECT_EQ(sides(moreOptions(user)), Texts(4, "0.0"));
    moreOptions(user.press("Cancel").open("Media").check(IDC_MEDIA_DUPLEX_FIRST + 2).open(kPaperPage)).press("OK");
    EXPECT_EQ(sheet.after().priv.lBindShort, -148);
}

// Image output in a printer language offers the resolution together with halftone, poster and
// mirror. The first resolution in the list must arrive as 300 dpi.
TEST(PaperOptions, StoreTheResolutionOfImagesInAPrinterLanguage) {
    OlderSheet sheet(edited(monochrome("QIR-900"), "application/postscript", "image/vnd.hp-PCL5"));
    User& user = moreOptions(sheet.open(kPaperPage));
    const Ids rows = {IDC_OPTIONS_RESOLUTION, IDC_OPTIONS_HALFTONE, IDC_OPTIONS_POSTER, IDC_OPTIONS_MIRROR};
    EXPECT_EQ(usable(user, rows), rows);
    EXPECT_EQ(user.layoutFaults(), "");
    EXPECT_TRUE(user.choose("Resolution", 0).press("OK").enabled("Apply"));
    EXPECT_EQ(sheet.after().priv.ulResolution, 300u);
}

TEST(PaperOptions, RefuseAMarginThatDoesNotFitThePaper) {
    MetricSheet sheet;
    User& user = sheet.open("Media").choose("Paper size", "A5").choose("Orientation", "Landscape").open(kPaperPage);
    moreOptions(user).choose("Resolution", 0).choose(IDC_OPTIONS_MARGINS, "Custom margins");
    // A margin may take at most half the side of the paper: A5 landscape is 210 by 148 mm, which
    // gives 105 and 74. The least is the printer's own margin, so 4.1 is refused and 4.2 accepted.
    // Text that is no number is refused too.
    const std::tuple<int, const char*, const char*> rows[] = {{IDC_OPTIONS_LEFT, "105.1", "105"},
                                                              {IDC_OPTIONS_TOP, "74.1", "74"},
                                                              {IDC_OPTIONS_RIGHT, "4.1", "4.2"},
                                                              {IDC_OPTIONS_BOTTOM, "x", "74"}};
    for (const auto& [edit, refused, accepted] : rows) {
        // The rows follow the order in which OK checks the margins. Each refusal must put the
        // focus on the edit at fault, and the accepted value typed there lets the next row reach
        // its own edit.
        EXPECT_TRUE(user.type(edit, refused).press("OK").dismiss().starts_with("A margin cannot be")) << refused;
        EXPECT_TRUE(user.focused(edit)) << refused;
        user.type(edit, accepted);
    }
    user.press("Cancel");
    DriverDevmode expected = sheet.before;
    // Each refused OK has already stored the margins ahead of the one at fault, and Cancel does
    // not take them back. The bottom margin is missing because no OK followed its accepted value.
    expected.priv.extension.lUserMarginLeft = 10500;
    expected.priv.extension.lUserMarginTop = 7400;
    expected.priv.extension.lUserMarginRight = 420;
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

// The settings hold dots but no typed lengths, so the dialog derives the text at 600 dpi: 600 dots
// are 25.4 mm, 300 are 12.7 and -1200 are -50.8. Confirming the derived text must not count as a
// change.
TEST(PaperOptions, ShowLengthsThatOnlyHaveDots) {
    MetricSheet sheet;
    User& user = moreOptions(sheet.open(kPaperPage, [](SheetContext& context) {
        PrivateDevmode& priv = context.devmode->priv;
        priv.sMargins = MarginMode::user;
        priv.sMarginLeft = priv.sMarginTop = priv.sMarginRight = 600;
        priv.sMarginBottom = priv.usCenterMargin = 300;
        priv.lBindLong = -1200;
    }));
    EXPECT_EQ(sides(user), (Texts{"25.4", "25.4", "25.4", "12.7"}));
    EXPECT_EQ(user.text(IDC_OPTIONS_SHIFT), "-50.8");
    EXPECT_FALSE(user.press("OK").enabled("Apply"));
}

// The shift is limited to 100 mm or 4 inches, whichever unit is shown. As 4 inches are 101.6 mm,
// switching back has to limit the value again, to 100.0.
TEST(PaperOptions, SwitchUnitsAtOnceAndKeepTheLimits) {
    MetricSheet sheet;
    User& user = moreOptions(sheet.open(kPaperPage));
    EXPECT_EQ(user.type(IDC_OPTIONS_SHIFT, "-250").text(IDC_OPTIONS_SHIFT), "-100.0");
    EXPECT_EQ(user.click("Change units").text(IDC_OPTIONS_SHIFT), "-3.94");
    EXPECT_EQ(user.text(IDC_OPTIONS_SHIFT_UNIT), "in");
    EXPECT_EQ(sides(user), Texts(4, "0.17"));
    EXPECT_EQ(user.type(IDC_OPTIONS_SHIFT, "5").text(IDC_OPTIONS_SHIFT), "4.00");
    user.choose(IDC_OPTIONS_MARGINS, "Custom margins").type(IDC_OPTIONS_TOP, "1").spin(IDC_OPTIONS_LEFT_SPIN, -3);
    // Three steps down from 0.17 stop the left margin at 0. The untouched right and bottom margins
    // convert from the rounded 0.17 in, which is 4.32 mm, and so show 4.3 where they began as 4.2.
    EXPECT_EQ(sides(user.click("Change units")), (Texts{"0.0", "25.4", "4.3", "4.3"}));
    EXPECT_EQ(user.text(IDC_OPTIONS_SHIFT), "100.0");

    // The third click leaves the units at inches. That choice outlives Escape and enables Apply,
    // while the margins and the shift are dropped.
    EXPECT_TRUE(user.click("Change units").key(VK_ESCAPE).enabled("Apply"));
    DriverDevmode expected = sheet.before;
    expected.priv.extension.metric = 0;
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

// 10 mm are 0.3937 in. Shown as 0.39, the printer's own margin would fall below the least allowed
// and be refused as a custom one. Rounded up to 0.40 it passes, and gives 240 dots at 600 dpi.
TEST(PaperOptions, RoundThePrintersMarginsUpSoThatTheyAreAccepted) {
    OlderSheet sheet;
    User& user = sheet.open("Media").choose("Paper size", "Envelope B5").open(kPaperPage);
    EXPECT_EQ(sides(moreOptions(user)), Texts(4, "0.40"));  // 10 mm
    user.choose(IDC_OPTIONS_MARGINS, "Custom margins").press("OK");
    EXPECT_EQ(sheet.after().priv.sMarginTop, 240);
}

TEST(PaperOptions, RoundTheMarginsInMillimetresToo) {
    MetricSheet sheet(edited(samplePrinter("QIR-900"), "margins_left-4.2_top-4.2_right-4.2_bottom-4.2mm",
                             "margins_left-0.167_top-0.167_right-0.167_bottom-0.167in"));  // 4.24 mm
    User& user = moreOptions(sheet.open(kPaperPage));
    // 0.167 in are 4.24 mm, so the nearest tenth, 4.2, would be too small and 4.3 is shown and
    // stored.
    EXPECT_EQ(sides(user), Texts(4, "4.3"));
    user.choose(IDC_OPTIONS_MARGINS, "Custom margins").press("OK");
    EXPECT_EQ(sheet.after().priv.extension.lUserMarginTop, 430);
}

TEST(PaperOptions, LeaveAloneWhatThePrinterLacks) {
    const SettingsPrinter printer(
        {.without = {"u:Sides", "u:MediaType", "u:MediaInputTrayCheck", "u:PrinterResolution"}});
    TestSheet sheet(kOlderPages);
    User& user = sheet.open([](SheetContext& context) {
        // Arbitrary values that must survive OK. Blank interleaves are chosen below so that their
        // tray and type would matter if the printer had them.
        context.devmode->priv.sSeparatorBin = context.devmode->priv.sSeparatorMediaIndex = 77;
        context.devmode->priv.ulResolution = 400;
    });
    moreOptions(user.open(kPaperPage)).choose(IDC_OPTIONS_SEPARATORS, "Blank");
    for (const int id : {IDC_OPTIONS_SEPARATOR_TRAY, IDC_OPTIONS_SEPARATOR_TYPE, IDC_OPTIONS_RESOLUTION,
                         IDC_OPTIONS_BOOKLET_GROUP, IDC_OPTIONS_CENTER, IDC_OPTIONS_NO_BOOKLET_MARGINS})
        EXPECT_FALSE(user.visible(id)) << id;
    user.press("OK");
    EXPECT_EQ(sheet.settings().priv.sSeparatorBin, 77);
    EXPECT_EQ(sheet.settings().priv.sSeparatorMediaIndex, 77);
    EXPECT_EQ(sheet.settings().priv.ulResolution, 400u);
}

// A booklet rules out interleaves, the shift and custom margins, so the settings begin with all
// three in use.
TEST(PaperOptions, GiveABookletItsOwnMarginsInPlaceOfOthers) {
    MetricSheet sheet;
    User& user = sheet.open("Media", [](SheetContext& context) {
        PrivateDevmode& priv = context.devmode->priv;
        priv.sSeparators = 1;
        priv.sMargins = MarginMode::user;
        priv.lBindLong = 118;
        priv.extension.sUserBindShift = 500;
    });
    moreOptions(user.choose("Pages per sheet", "Booklet").open(kPaperPage));
    EXPECT_EQ(user.items(IDC_OPTIONS_MARGINS), (Texts{"Print from edge to edge", "Printer's margins"}));
    const Ids icons = {IDC_OPTIONS_NO_SEPARATORS, IDC_OPTIONS_NO_SHIFT, IDC_OPTIONS_NO_USER_MARGINS_IN_BOOKLET};
    EXPECT_EQ(usable(user, icons), icons);
    EXPECT_EQ(usable(user, {IDC_OPTIONS_SEPARATORS, IDC_OPTIONS_SHIFT, IDC_OPTIONS_SHORT_EDGE,
                            IDC_OPTIONS_NO_USER_MARGINS, IDC_OPTIONS_NO_BOOKLET_MARGINS}),
              Ids{});
    user.press("Cancel");
    DriverDevmode expected = sheet.before;
    // Opening the dialog already clears the shift in dots and the custom margins, and Cancel does
    // not restore them. The typed shift of 500 stays, and the interleaves go only with OK.
    expected.priv.lBindLong = expected.priv.sMargins = 0;
    EXPECT_EQ(differences(sheet.after(), expected), "");

    EXPECT_EQ(moreOptions(user).paste(IDC_OPTIONS_CENTER, "-3").text(IDC_OPTIONS_CENTER), "0.0");
    user.spin(IDC_OPTIONS_CENTER_SPIN, 10).type(IDC_OPTIONS_OUTER, "120").press("OK");
    expected = confirmed(expected);
    expected.priv.sSeparators = 0;
    // Ten steps from 0 make 1.0 mm, or 23.6 dots, stored as 24. The outer margin of 120 is limited
    // to 100 mm, which is 2362 dots.
    expected.priv.usCenterMargin = 24;
    expected.priv.usOuterMargin = 2362;
    expected.priv.extension.usUserCenterMargin = 100;
    expected.priv.extension.usUserOuterMargin = 10000;
    EXPECT_EQ(differences(sheet.after(), expected), "");
    moreOptions(user).press("OK");
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

TEST(PaperOptions, APosterRulesOutExtraSheetsAndSeveralPagesOnASheet) {
    OlderSheet sheet(samplePrinter("QIR-900-Raster"));
    User& user = sheet.open(kPaperPage);
    // Opens the dialog just to look and cancels it. True needs the list usable and the icon that
    // rules it out absent.
    const auto offersPoster = [&] {
        const Ids shown = usable(moreOptions(user), {IDC_OPTIONS_POSTER, IDC_OPTIONS_NO_POSTER});
        user.press("Cancel");
        return shown == Ids{IDC_OPTIONS_POSTER};
    };
    user.choose(IDC_PAPER_BACK_COVER, "Blank");
    EXPECT_FALSE(offersPoster());
    // The cover is removed first, so that only the four pages on a sheet can rule out the poster.
    user.choose(IDC_PAPER_BACK_COVER, "No cover").open("Media").choose("Pages per sheet", "4 pages").open(kPaperPage);
    // Written straight into the settings, as the dialog offers no poster in this state. Opening
    // the dialog must then reset it to 0, even though Cancel follows.
    sheet.settings().priv.sPosterGrowth = 2;
    EXPECT_EQ(moreOptions(user).text(IDC_OPTIONS_POSTER), "No poster");
    user.press("Cancel");
    EXPECT_FALSE(offersPoster());
    EXPECT_EQ(sheet.after().priv.sPosterGrowth, 0);

    moreOptions(user.open("Media").choose("Pages per sheet", 0).open(kPaperPage));
    // The later choice wins within the dialog: the poster turns the interleaves off. After OK it
    // also locks the front cover on the page. The growth is the sheets along one side, so 5 for
    // 25.
    user.choose(IDC_OPTIONS_SEPARATORS, "Blank").choose(IDC_OPTIONS_POSTER, "25 (5 x 5)");
    EXPECT_EQ(user.text(IDC_OPTIONS_SEPARATORS), "No interleaves");
    EXPECT_FALSE(user.press("OK").enabled(IDC_PAPER_FRONT_COVER));
    EXPECT_FALSE(moreOptions(user).enabled(IDC_OPTIONS_SEPARATORS));
    EXPECT_EQ(sheet.after().priv.sPosterGrowth, 5);
}

TEST(OlderPostScriptOptions, StoreEveryChoiceAndShowItAgain) {
    OlderSheet sheet;
    User& user =
        sheet.open(kPaperPage, [](SheetContext& context) { context.devmode->priv.ulLanguageFeatures = 0x80000400; });
    EXPECT_FALSE(postScriptOptions(user).press("OK").enabled("Apply"));
    postScriptOptions(user).check("Mirror image").type(IDC_OLDPS_SCALE, "50").press("Cancel");
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");

    // Each box has its own bit. The last three are checked while theirs is clear.
    DriverDevmode expected = sheet.before;
    const std::pair<int, DWORD> boxes[] = {{IDC_OPTIONS_MIRROR, 8},          {IDC_OPTIONS_NEGATIVE, 16},
                                           {IDC_OLDPS_CONTROL_D_BEFORE, 32}, {IDC_OLDPS_CONTROL_D_AFTER, 64},
                                           {IDC_OLDPS_COMPRESSION, 1},       {IDC_OLDPS_PASS_THROUGH, 2},
                                           {IDC_OLDPS_ERROR_PAGE, 4}};
    // One click sets the bit in either case: mirror becomes checked and sets 8, while compression
    // starts checked, becomes unchecked and sets 1. The bits add up in expected from round to
    // round.
    for (const auto& [box, bit] : boxes) {
        EXPECT_EQ(postScriptOptions(user).click(box).checked(box), bit >= 8) << box;
        user.press("OK");
        expected.priv.ulLanguageFeatures |= bit;
        EXPECT_EQ(differences(sheet.after(), expected), "") << box;
    }

    postScriptOptions(user)
        .choose(IDC_OLDPS_FORMAT, "Tagged binary (TBCP)")
        .type(IDC_OLDPS_SCALE, "79")
        .spin(IDC_OLDPS_SCALE_SPIN, 1);
    // Contrast stops at 50, so the 80 typed here is stored as 50.
    user.type(IDC_ADJUST_CONTRAST, "80").spin(IDC_ADJUST_BRIGHTNESS_SPIN, -2);
    const Ids screen = {IDC_OLDPS_FREQUENCY, IDC_OLDPS_ANGLE, IDC_OLDPS_NO_USER_SCREEN};
    EXPECT_EQ(usable(user, screen), Ids{IDC_OLDPS_NO_USER_SCREEN});
    EXPECT_EQ(usable(user.check("Custom screen"), screen), (Ids{IDC_OLDPS_FREQUENCY, IDC_OLDPS_ANGLE}));
    EXPECT_EQ(user.type(IDC_OLDPS_ANGLE, "400").text(IDC_OLDPS_ANGLE), "360.0");
    user.spin(IDC_OLDPS_FREQUENCY_SPIN, 5).press("OK");
    postScriptOptions(user).press("OK").press("OK");
    // The sheet itself was confirmed this time, so what the paper page writes when it applies is
    // expected too.
    expected = appliedByPaperPage(expected);
    expected.priv.ulLanguageFeatures |= 512;
    expected.pub.dmScale = 80;
    expected.priv.sContrast = 50;
    expected.priv.sBrightness = -2;
    expected.priv.extension.bHTUser = 1;
    // Frequency and angle are stored in tenths: 60.5 after five steps, and 360.0 as the limit for
    // the 400 typed.
    expected.priv.sHalftoneFrequency = 605;
    expected.priv.sHalftoneAngle = 3600;
    EXPECT_EQ(differences(sheet.after(), expected), "");

    // The printer's screen clears the custom frequency and angle, and an empty scale becomes the
    // least one, 25.
    postScriptOptions(sheet.openWith(kPaperPage, expected))
        .check("Printer's screen")
        .paste(IDC_OLDPS_SCALE, "")
        .press("OK");
    expected.priv.extension.bHTUser = expected.priv.sHalftoneFrequency = expected.priv.sHalftoneAngle = 0;
    expected.pub.dmScale = 25;
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

// Without DM_SCALE the box is locked and OK leaves even a scale of 1000 as it was.
TEST(OlderPostScriptOptions, LeaveAScaleThatThePrinterIgnores) {
    OlderSheet sheet;
    User& user = postScriptOptions(sheet.open(kPaperPage, [](SheetContext& context) {
        context.devmode->pub.dmFields &= ~DM_SCALE;
        context.devmode->pub.dmScale = 1000;
    }));
    EXPECT_FALSE(user.enabled(IDC_OLDPS_SCALE));
    user.press("OK");
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");

    // With DM_SCALE back, clearing the top bit of ulLanguageFeatures is enough to keep the scale
    // locked.
    sheet.settings().pub.dmFields |= DM_SCALE;
    sheet.settings().priv.ulLanguageFeatures &= ~0x80000000;
    EXPECT_FALSE(postScriptOptions(user).enabled(IDC_OLDPS_SCALE));
}
