/*
 * Drives the Extra Settings dialog, which opens from the logo of the paper page, and compares the
 * bytes it leaves in the private DEVMODE with records built by hand. Depending on the printer the
 * dialog shows either inserted pages or exception styles, and both are kept in the same area of
 * the extension. SheetWithExtras opens the sheet with the dialog allowed and can reopen the dialog
 * on the settings as they then are. The helpers above the tests write the expected area: two
 * counts, the style records, then blocks that tie page numbers to a style. A change passes from
 * the controls to the settings with OK, and Apply is enabled while they differ from what was last
 * applied.
 */
#include "ids/extra_settings.h"

#include <random>

#include "driver/devmode/page_numbers.h"
#include "ids/help.h"
#include "legacy/paper/exception_packer.h"
#include "legacy/paper_page.h"

using namespace platform;

namespace {

using Texts = std::vector<std::string>;
using Bytes = std::vector<BYTE>;

struct SheetWithExtras : OlderSheet {
    using OlderSheet::OlderSheet;
    // Hides the base method, so a test that wants the sheet without the dialog has to call
    // OlderSheet::open by its full name. The permission is set before prepare runs, which lets
    // prepare override it.
    User& open(const Preparation& prepare = {}) {
        OlderSheet::open(kPaperPage, [prepare](SheetContext& context) {
            context.allowExtra = true;
            if (prepare) prepare(context);
        });
        return again();
    }
    // Needs an open sheet. The dialog reads the settings afresh, so this also shows whether what
    // was stored can be read back.
    User& again() { return user.rightDoubleClick(IDC_LOGO).in("Extra Settings"); }
};

// Where a choice is not to be had, the control with NO in its name is usable in place of the
// ordinary one. Tests compare the usable part of this set, which catches both a missing control
// and one too many.
const Ids kInserts = {IDC_EXTRA_INSERTS,   IDC_INSERTS_PAGES,  IDC_INSERTS_PLACEMENT,  IDC_INSERTS_SIZE,
                      IDC_INSERTS_TRAY,    IDC_INSERTS_TYPE,   IDC_INSERTS_NO_INSERTS, IDC_INSERTS_NO_PLACEMENT,
                      IDC_INSERTS_NO_SIZE, IDC_INSERTS_NO_TRAY};
const Ids kStyle = {IDC_STYLE_USAGE, IDC_STYLE_PAGES,  IDC_STYLE_SIZE,      IDC_STYLE_TRAY,
                    IDC_STYLE_TYPE,  IDC_STYLE_LAYER,  IDC_STYLE_WATERMARK, IDC_OVERLAY_LIST,
                    IDC_STYLE_UNDER, IDC_STYLE_OPAQUE, IDC_STYLE_NO_SIZE,   IDC_STYLE_NO_TRAY};

// The bytes of records, written as the render module reads them.
Bytes join(std::initializer_list<Bytes> parts) {
    Bytes all;
    for (const Bytes& part : parts)
        all.insert(all.end(), part.begin(), part.end());
    return all;
}
// Writes 16 bits of each value with the low byte first: 4200 is 0x1068 and becomes 68 10, and -2
// becomes FE FF.
Bytes words(const std::vector<int>& values) {
    Bytes bytes;
    for (const int value : values)
        bytes.insert(bytes.end(), {static_cast<BYTE>(value), static_cast<BYTE>(value >> 8)});
    return bytes;
}
// A text is stored as 16-bit characters with a zero character behind them, two bytes more than the
// characters take.
Bytes name(WideView text) { return join({words({text.begin(), text.end()}), {0, 0}}); }

// Lays the bytes over the start of the area and leaves those behind them alone, so leftovers of
// earlier contents remain part of the expectation. Inserted page numbers begin at the same place,
// which is why their tests use this too. The area must fit, as nothing is checked here.
DriverDevmode withArea(DriverDevmode settings, const Bytes& area) {
    std::ranges::copy(area, reinterpret_cast<BYTE*>(&settings.priv.extension.exceptionInfo));
    return settings;
}

// The negative position and the height above 65535 show whether both halves of the 32-bit values
// are written.
WatermarkRecord watermark(WideView text, WideView file = {}) {
    WatermarkRecord record = {.WMType = WatermarkText,
                              .WMPlacement = 7,
                              .WMPositionX = 300,
                              .WMPositionY = -2,
                              .WMResolution = 600,
                              .WMWidth = 1000,
                              .WMHeight = 70000};
    SetFieldText(record.WMString, text);
    SetFieldText(record.WMFileName, file);
    return record;
}
Bytes watermarkRecord(BYTE usage, BYTE over, BYTE alpha, WideView text) {
    // The length covers the whole record: 2 bytes for itself, 4 single bytes, 9 words, the alpha
    // byte and the terminator make 27, and each character adds 2. The values are those of
    // watermark() with the low word first, so the height of 70000 appears as 4464 and 1, since
    // 65536 + 4464 = 70000.
    return join({words({27 + 2 * static_cast<int>(text.size())}),
                 {6, usage, over, 7},
                 words({300, 0, -2, -1, 1000, 0, 4464, 1, 600}),
                 {alpha},
                 name(text)});
}

void withWatermarksAndOverlays(SheetContext& context) {
    // One watermark has a text but no file, two have both and the last is empty. Lists that offer
    // just those with a file can thus be told from others.
    context.watermarks = {watermark(u"Plain"), watermark(u"Draft", u"D.WMB"), watermark(u"Copy", u"C.WMB"), {}};
    context.overlays = {{u"LETTER.OVL", u"", u"Letterhead", 0, 0, 0, 0}, {u"FORM.OVL", u"", u"Form", 0, 0, 0, 0}};
}

}  // namespace

TEST(PageNumbers, AreReadUpToTheFirstThatIsNone) {
    // A comma, semicolon or blank separates numbers, and blanks after a comma do no harm. Two
    // commas in a row, a zero or a minus sign end the reading, and so does the eighth number.
    // Values are cut to 16 bits: 65539 - 65536 = 3, while 40000 fits and is written without a
    // sign.
    const std::pair<WideView, std::string> rows[] = {
        {u"3,7", "3,7"},
        {u"3,,7", "3"},
        {u" 3, 7;9 11,", "3,7,9,11"},
        {u"3,0,7", "3"},
        {u"-3", ""},
        {u"1,2,3,4,5,6,7,8,9", "1,2,3,4,5,6,7,8"},
        {u"40000,65539", "40000,3"},
    };
    for (auto [text, pages] : rows)
        EXPECT_EQ(utf8(FormatPageNumbers(TakePageNumbers(text))), pages);
}

TEST(ExtraSettings, OpenOnlyFromTheLogoWhereTheyAreAllowed) {
    SheetWithExtras sheet;
    EXPECT_FALSE(sheet.OlderSheet::open(kPaperPage).rightDoubleClick(IDC_LOGO).isInterrupted());
    sheet.context().allowExtra = true;
    EXPECT_FALSE(sheet.user.rightDoubleClick(IDC_PREVIEW).isInterrupted());
    // The edits are real ones, so that Cancel has something to discard.
    sheet.again().type("Border width", "9").choose(IDC_EXTRA_VALUE, "On").press("Cancel");
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");
}

TEST(ExtraSettings, OpeningAndOkChangeNothing) {
    for (const std::string sample : kSamples) {
        SheetWithExtras sheet(samplePrinter(sample));
        User& user = sheet.open();
        // Raster and XPS samples have exception styles, the others inserted pages. The next line
        // makes sure that the two never appear together.
        EXPECT_EQ(user.visible(IDC_STYLE_SLOT), sample.ends_with("Raster") || sample.ends_with("XPS"));
        EXPECT_NE(user.visible(IDC_STYLE_SLOT), user.visible(IDC_EXTRA_INSERTS));
        EXPECT_FALSE(user.press("OK").enabled("Apply")) << sample;
        EXPECT_EQ(differences(sheet.after(), sheet.before), "") << sample;
    }
}

TEST(ExtraSettings, EachLineHasItsField) {
    SheetWithExtras sheet;
    // 12 is not among the choices for the front cover. It is listed as a bare number and must
    // survive an OK that changes nothing.
    User& user = sheet.open([](SheetContext& context) { context.devmode->priv.sFrontPPS = 12; });
    EXPECT_EQ(user.items(IDC_EXTRA_LIST),
              (Texts{"Extra language feature\tOff", "Always print in color\tOff", "Pages on the front cover\t12",
                     "Two-sided front cover\tOn", "Two-sided back cover\tOn", "Hide the printer's fonts\tOff"}));
    EXPECT_EQ(user.choose(IDC_EXTRA_LIST, 2).items("Pages on the front cover"),
              (Texts{"1 page", "2 pages", "4 pages", "6 pages", "8 pages", "9 pages", "16 pages"}));
    EXPECT_FALSE(user.press("OK").enabled("Apply"));

    // The position in this table is the line in the dialog's list. The changes add up in expected
    // from one round to the next.
    const std::pair<const char*, void (*)(PrivateDevmode&)> lines[] = {
        {"On", [](PrivateDevmode& priv) { priv.ulLanguageFeatures |= 0x20000000; }},
        {"On", [](PrivateDevmode& priv) { priv.ulColorMode = 42; }},
        {"4 pages", [](PrivateDevmode& priv) { priv.sFrontPPS = 4; }},
        {"Off", [](PrivateDevmode& priv) { priv.sFrontDuplex = 0; }},
        {"Off", [](PrivateDevmode& priv) { priv.sBackDuplex = 0; }},
        {"On", [](PrivateDevmode& priv) { priv.sDoNotReportFonts = 1; }},
    };
    DriverDevmode expected = sheet.before;
    for (int line = 0; const auto& [choice, change] : lines) {
        sheet.again().choose(IDC_EXTRA_LIST, line).choose(IDC_EXTRA_VALUE, choice);
        EXPECT_TRUE(user.text(IDC_EXTRA_LIST).ends_with(std::string("\t") + choice)) << line;
        // Goes to another line and back, to see that the choice is remembered before OK. As 5 is
        // odd, 5 - line is never the same line.
        EXPECT_EQ(user.choose(IDC_EXTRA_LIST, 5 - line).choose(IDC_EXTRA_LIST, line).text(IDC_EXTRA_VALUE), choice);
        EXPECT_TRUE(user.press("OK").enabled("Apply"));
        change(expected.priv);
        EXPECT_EQ(differences(sheet.after(), expected), "") << line;
        ++line;
    }

    // The dialog opens with the first line selected, so the first Off belongs to the language
    // feature.
    sheet.again().choose(IDC_EXTRA_VALUE, "Off").choose(IDC_EXTRA_LIST, 1).choose(IDC_EXTRA_VALUE, "Off");
    user.type("Border width", "7").spin(IDC_EXTRA_BORDER_SPIN, 2).press("OK");
    expected.priv.ulLanguageFeatures = sheet.before.priv.ulLanguageFeatures;
    // Switching the color line off stores 1 and not the value from before. A printer without color
    // gets 0 instead.
    expected.priv.ulColorMode = 1;
    expected.priv.sPageBorderWidth = 9;
    EXPECT_EQ(differences(sheet.after(), expected), "");
    EXPECT_EQ(sheet.again().text("Border width"), "9");
    EXPECT_EQ(user.focus("Border width").key(VK_END).text("Border width"), "1000");
    // OK brings the number back into its range: 2000 is stored as 600 and -5 as 0.
    user.paste("Border width", "2000").press("OK");
    EXPECT_EQ(sheet.after().priv.sPageBorderWidth, 600);
    sheet.again().paste("Border width", "-5").press("OK");
    EXPECT_EQ(sheet.after().priv.sPageBorderWidth, 0);
}

TEST(ExtraSettings, OfAPlainPrinterHaveNeitherColorNorTwoSidedInserts) {
    // Removes the color feature and renames both the automatic and the manual way of printing on
    // two sides, because either might still offer two-sided inserts.
    Printer printer = edited(samplePrinter("QIR-900"), "<updf:FeatureRecordReference ID=\"Color\"/>", "");
    printer = edited(edited(printer, "updf:Sides", "updf:Unknown"), "qim:ManualDuplex", "qim:Unknown");
    SheetWithExtras sheet(printer);
    User& user = sheet.open([](SheetContext& context) { context.devmode->priv.ulColorMode = 42; });
    // The full list has six entries, of which four remain.
    EXPECT_EQ(user.items(IDC_EXTRA_INSERTS).size(), 4u);
    user.choose(IDC_EXTRA_LIST, 1).choose(IDC_EXTRA_VALUE, "Off").press("OK");
    EXPECT_EQ(sheet.after().priv.ulColorMode, 0u);
}

TEST(ExtraSettings, OfAReadOnlySheetCanOnlyBeLookedAt) {
    // One printer shows inserted pages and the other exception styles, so both halves of the
    // dialog are covered.
    for (const Printer& printer : {withTraySwitch(), samplePrinter("QIR-900-XPS")}) {
        SheetWithExtras sheet(printer);
        User& user = sheet.open([](SheetContext& context) {
            context.noPermission = true;
            // The area holds two styles and no blocks: a 14-byte record of kind 2, then the
            // beginning of a 32-byte overlay record of kind 5.
            context.devmode->priv.sInsertPages = 1;
            *context.devmode = withArea(*context.devmode, {2, 0, 14, 0, 2, 0, 1, 0, 1, 0, 9, 0, 0, 0, 0, 0, 32, 0, 5});
        });
        // The two lists that merely select what is shown are left out, since they have to work on
        // a read-only sheet. The slot is in fact changed below.
        Ids all = {IDC_EXTRA_VALUE, IDC_EXTRA_BORDER, IDC_EXTRA_BORDER_SPIN, IDC_STYLE_KIND, IDC_STYLE_STORE};
        all.insert(kInserts.begin(), kInserts.end());
        all.insert(kStyle.begin(), kStyle.end());
        EXPECT_EQ(usable(user, all), Ids{}) << printer.name;
        if (user.visible(IDC_STYLE_SLOT)) {
            EXPECT_EQ(usable(user.choose(IDC_STYLE_SLOT, 1), all), Ids{});
        }
    }
}

TEST(InsertedPages, AreStoredShownAgainAndSwitchedOff) {
    SheetWithExtras sheet(withTraySwitch());
    // The 99 lies where the end mark of two page numbers belongs, so it would be read as a third
    // page if the 0 were not written.
    User& user = sheet.open([](SheetContext& context) { context.devmode->priv.extension.insertedPages[2] = 99; });
    EXPECT_EQ(usable(user, kInserts), Ids{IDC_EXTRA_INSERTS});
    user.choose(IDC_EXTRA_INSERTS, "Blank sheets").type("Page numbers", "3, 7").choose("Placement", "After the pages");
    user.choose("Paper size", "A3").choose("Input tray", "Tray 2").choose("Paper type", 4).press("OK").press("Apply");

    DriverDevmode expected = withArea(appliedByPaperPage(sheet.before), words({3, 7, 0}));
    PrivateDevmode& priv = expected.priv;
    priv.sInsertPages = 1;
    // The sign tells the placement: negative is after the pages, positive before them.
    priv.sExceptionInfoOffset = -656;
    priv.sInsertPaper = DMPAPER_A3;
    priv.sInsertWidth = 2970;
    priv.sInsertLength = 4200;
    priv.sInsertPageBin = 258;
    // Paper types are counted from 1 here, so the choice at index 4 is stored as 5.
    priv.sInsertPageMediaIndex = 5;
    EXPECT_EQ(differences(sheet.after(), expected), "");
    EXPECT_EQ(sheet.again().text("Page numbers"), "3,7");
    EXPECT_FALSE(user.press("OK").enabled("Apply"));
    // Apply compares with what was last applied. Going to the other placement enables it, and
    // going back disables it again.
    EXPECT_TRUE(sheet.again().choose("Placement", "Before the pages").press("OK").enabled("Apply"));
    EXPECT_FALSE(sheet.again().choose("Placement", "After the pages").press("OK").enabled("Apply"));

    // Copies have the paper of their pages, and the pages themselves have their place.
    const Ids always = {IDC_EXTRA_INSERTS, IDC_INSERTS_PAGES, IDC_INSERTS_TRAY, IDC_INSERTS_TYPE};
    const auto besides = [&](Ids more) {
        more.insert(always.begin(), always.end());
        return more;
    };
    EXPECT_EQ(usable(sheet.again(), kInserts), besides({IDC_INSERTS_PLACEMENT, IDC_INSERTS_SIZE}));
    for (const int choice : {2, 3})
        EXPECT_EQ(usable(user.choose(IDC_EXTRA_INSERTS, choice), kInserts),
                  besides({IDC_INSERTS_PLACEMENT, IDC_INSERTS_NO_SIZE}));
    // The loop ends with choice 5 selected, which is the kind the OK below stores.
    for (const int choice : {4, 5})
        EXPECT_EQ(usable(user.choose(IDC_EXTRA_INSERTS, choice), kInserts),
                  besides({IDC_INSERTS_NO_PLACEMENT, IDC_INSERTS_SIZE}));
    // A click on the control that stands for the missing placement asks for help on why it is
    // missing.
    user.click(IDC_INSERTS_NO_PLACEMENT).type("Page numbers", "1,2,3,4,5,6,7,8,9").press("OK");
    EXPECT_EQ(sheet.machine.help().back().helpId, DWORD{IDH_NO_INSERTS_PLACEMENT});
    // Assigning to expected keeps the priv reference valid. Eight of the nine numbers are stored.
    expected = withArea(expected, words({1, 2, 3, 4, 5, 6, 7, 8}));
    priv.sInsertPages = 5;
    priv.sExceptionInfoOffset = 656;
    // The A3 from before is gone after the walk through the kinds. The size is now -1 with the
    // measures of Letter in tenths of a millimeter.
    priv.sInsertPaper = -1;
    priv.sInsertWidth = 2159;
    priv.sInsertLength = 2794;
    EXPECT_EQ(differences(sheet.after(), expected), "");

    sheet.again().choose("Paper size", "A3").paste("Page numbers", "").press("OK");
    // Without a page number there are no inserts, so the insert fields are back at their first
    // values and the A3 just chosen is not kept. In the area the first number becomes 0 and the
    // other seven stay.
    expected = withArea(appliedByPaperPage(sheet.before), words({0, 2, 3, 4, 5, 6, 7, 8}));
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

TEST(InsertedPages, TellWhereTheirNumbersAreAndKeepWithinThem) {
    SheetWithExtras sheet;
    User& user = sheet.open([](SheetContext& context) {
        // An offset of 0 says that the area holds no page numbers, so the 99s must not be shown as
        // pages.
        context.devmode->priv.sExceptionInfoOffset = 0;
        std::ranges::fill(context.devmode->priv.extension.insertedPages, SHORT{99});
    });
    EXPECT_EQ(user.choose(IDC_EXTRA_INSERTS, "Blank sheets").text("Page numbers"), "");
    user.type("Page numbers", "1,2,3,4,5,6,7,8,9").press("OK");
    EXPECT_EQ(sheet.after().priv.sExceptionInfoOffset, -656);
    EXPECT_EQ(sheet.again().text("Page numbers"), "1,2,3,4,5,6,7,8");
    // The eight numbers leave the ninth entry untouched. The second OK, after they have been read
    // back, puts a 0 there.
    EXPECT_EQ(sheet.after().priv.extension.insertedPages[8], 99);
    user.press("OK");
    EXPECT_EQ(sheet.after().priv.extension.insertedPages[8], 0);
}

TEST(InsertedPages, GiveWayToBookletsAndPosters) {
    SheetWithExtras sheet;
    // Either field being set is enough to take the inserts away, and OK then clears the stored
    // ones as well.
    for (const auto field : {&PrivateDevmode::sPosterGrowth, &PrivateDevmode::sBookletPrint}) {
        User& user = sheet.open([=](SheetContext& context) {
            PrivateDevmode& priv = context.devmode->priv;
            priv.sInsertPages = priv.extension.insertedPages[0] = 1;
            priv.*field = 4;
        });
        EXPECT_EQ(usable(user, kInserts), Ids{IDC_INSERTS_NO_INSERTS});
        user.press("OK");
        EXPECT_EQ(sheet.after().priv.sInsertPages, 0);
        // Closes the sheet, so that the next round can open it anew.
        user.cancelAll();
    }
}

TEST(ExceptionStyles, OfferWhatTheirKindHas) {
    SheetWithExtras sheet(edited(samplePrinter("QIR-900"), "application/postscript", "image/tiff"));  // trays are fixed
    User& user = sheet.open(withWatermarksAndOverlays);
    const Ids blankSheet = {IDC_STYLE_USAGE, IDC_STYLE_PAGES, IDC_STYLE_SIZE, IDC_STYLE_NO_TRAY, IDC_STYLE_TYPE};
    // Indexed by the entry in the Kind list, from no exception to pages with a watermark. Other
    // paper has no size of its own, an overlay has just a layer, and a watermark can also be
    // opaque.
    const Ids kinds[] = {
        {},
        {IDC_STYLE_USAGE, IDC_STYLE_PAGES, IDC_STYLE_NO_SIZE, IDC_STYLE_NO_TRAY, IDC_STYLE_TYPE},
        blankSheet,
        blankSheet,
        {IDC_STYLE_USAGE, IDC_STYLE_PAGES, IDC_STYLE_LAYER},
        {IDC_STYLE_USAGE, IDC_STYLE_PAGES, IDC_STYLE_WATERMARK, IDC_STYLE_UNDER, IDC_STYLE_OPAQUE},
    };
    for (int kind = 0; kind < 6; ++kind) {
        EXPECT_EQ(usable(user.choose("Kind", kind), kStyle), kinds[kind]) << kind;
        EXPECT_EQ(user.items("Apply to").size(), kind == 4 ? 3u : 4u) << kind;
    }
    // The watermark without a file and the empty one are not offered for this output.
    EXPECT_EQ(user.items("Watermark"), (Texts{"Draft", "Copy"}));
    // The loop has left the watermark kind selected. Even pages need no numbers, so the box is
    // emptied and disabled.
    user.type("Page numbers", "4").choose("Apply to", "Even pages");
    EXPECT_FALSE(user.enabled("Page numbers"));
    EXPECT_EQ(user.text("Page numbers"), "");

    user.press("OK");  // nothing was stored
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");
}

TEST(ExceptionStyles, OfRasterOutputAreStoredAndShownAgain) {
    SheetWithExtras sheet(samplePrinter("QIR-900-Raster"));
    User& user = sheet.open(withWatermarksAndOverlays);
    user.choose("Kind", "Blank sheet after the pages").type("Page numbers", "1,3,5").choose("Paper size", "A3");
    user.choose("Input tray", "Tray 2").choose("Paper type", 4).click("Store exception");
    // Leaves the second slot empty on purpose, to see the third move up when the area is written.
    user.choose(IDC_STYLE_SLOT, "Exception 3").choose("Kind", "Pages with a watermark").choose("Watermark", "Copy");
    user.choose("Apply to", "All but the listed pages").type("Page numbers", "2").check("Opaque");
    EXPECT_TRUE(user.click("Store exception").press("OK").enabled("Apply"));

    // The record has 14 bytes: length, kind and usage take 4, then come tray, paper type, paper
    // size, length and width as words.
    const Bytes blankSheet = join({{14, 0, 3, 0}, words({258, 5, DMPAPER_A3, 4200, 2970})});
    const Bytes styles = join({blankSheet, watermarkRecord(3, 1, 255, u"C.WMB")});
    // A block is a style index, a count and that many page numbers: style 0 has the pages 1, 3 and
    // 5, style 1 has page 2.
    const Bytes blocks = {0, 3, 1, 0, 3, 0, 5, 0, 1, 1, 2, 0};
    DriverDevmode expected = withArea(sheet.before, join({{2, 2}, styles, blocks}));
    EXPECT_EQ(differences(sheet.after(), expected), "");

    // They have closed up. Storing what is shown changes nothing, also after a look at another kind.
    sheet.again().choose("Kind", "No exception").choose("Kind", "Blank sheet after the pages").click("Store exception");
    user.choose(IDC_STYLE_SLOT, "Exception 2").click("Store exception").press("OK");
    EXPECT_EQ(differences(sheet.after(), expected), "");

    // The layer of an overlay is kept in the job's overlay mode.
    sheet.settings().priv.sOverlay = OverlayMode::over;
    sheet.again().choose(IDC_STYLE_SLOT, "Exception 3").choose("Kind", "Pages with an overlay");
    EXPECT_EQ(user.text("Layer"), "Over the page");
    user.choose("Layer", "Under the page").choose("Apply to", "Odd pages").click("Store exception").press("OK");
    // The overlay record is 4 bytes long and names no layer. Its block lists no pages, because odd
    // pages are told by the usage byte. All styles come before all blocks, so the new record goes
    // between the two.
    expected = withArea(expected, join({{3, 3}, styles, {4, 0, 5, 1}, blocks, {2, 0}}));
    expected.priv.sOverlay = OverlayMode::overWithExceptionUnder;
    EXPECT_EQ(differences(sheet.after(), expected), "");
    user.press("Apply");
    EXPECT_EQ(sheet.again().choose(IDC_STYLE_SLOT, "Exception 3").text("Layer"), "Under the page");
    EXPECT_EQ(user.choose(IDC_STYLE_SLOT, "Exception 2").text("Apply to"), "All but the listed pages");
    // With the exception back on the job's own layer, the overlay mode returns to plain over.
    user.choose(IDC_STYLE_SLOT, "Exception 3").choose("Layer", "Over the page").click("Store exception").press("OK");
    EXPECT_TRUE(user.enabled("Apply"));
    EXPECT_EQ(sheet.after().priv.sOverlay, OverlayMode::over);
}

TEST(ExceptionStyles, OfAnotherKindBeginWithItsDefaultsAndKeepTheirPages) {
    SheetWithExtras sheet(samplePrinter("QIR-900-Raster"));
    User& user = sheet.open([](SheetContext& context) {
        withWatermarksAndOverlays(context);
        context.devmode->priv.sOverlay = OverlayMode::underWithExceptionUnder;
    });
    // Read before anything is changed, to have the default tray to compare with later.
    const std::string usualTray = user.choose("Kind", "Blank sheet after the pages").text("Input tray");
    user.choose("Apply to", "All but the listed pages").type("Page numbers", "4");
    user.choose("Paper size", "A3").choose("Input tray", "Tray 2").click("Store exception");

    // A change of kind resets paper and tray but keeps the choice of pages and their numbers.
    user.choose("Kind", "Blank sheet before the pages");
    EXPECT_EQ(user.text("Paper size"), "Same size as the pages");
    EXPECT_EQ(user.text("Input tray"), usualTray);
    EXPECT_EQ(user.text("Apply to"), "All but the listed pages");
    EXPECT_EQ(user.text("Page numbers"), "4");
    EXPECT_EQ(user.choose("Kind", "Pages with an overlay").text("Layer"), "Under the page");
    // Storing no exception removes the one stored above, so the settings end up as they began.
    EXPECT_EQ(user.choose("Kind", "No exception").text("Page numbers"), "");
    user.click("Store exception").press("OK");
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");
}

TEST(ExceptionStyles, OfTheXpsPipelineNameTheirOverlayAndWatermark) {
    SheetWithExtras sheet(samplePrinter("QIR-900-XPS"));
    User& user = sheet.open(withWatermarksAndOverlays).choose("Kind", "Pages with an overlay");
    EXPECT_EQ(usable(user, kStyle), (Ids{IDC_STYLE_USAGE, IDC_STYLE_PAGES, IDC_OVERLAY_LIST, IDC_STYLE_UNDER}));
    EXPECT_EQ(user.text("Overlay files"), "Letterhead");
    user.choose("Overlay files", "Form").check("Under the page").type("Page numbers", "9").click("Store exception");
    user.choose(IDC_STYLE_SLOT, 1).choose("Kind", "Pages with a watermark").choose("Apply to", "Even pages");
    user.check("Under the page").click("Store exception");
    user.choose(IDC_STYLE_SLOT, 2).choose("Kind", "Pages on other paper").choose("Input tray", "Tray 3");
    user.choose("Paper type", 2).click("Store exception").press("OK");

    // The length of 48 is 6 bytes in front, 18 for the name with its terminator and 24 zeros that
    // fill up the record. The 1 in front of the name stands for under the page.
    const Bytes overlay = join({{48, 0, 5, 0, 1, 0}, name(u"FORM.OVL"), Bytes(24)});
    // The watermark has no file here and is stored by its text. Tray 3 is 259, written as 3, 1,
    // and the paper type at index 2 becomes 3.
    const DriverDevmode expected = withArea(sheet.before, join({{3, 3},
                                                                overlay,
                                                                watermarkRecord(2, 0, 128, u"Plain"),
                                                                {8, 0, 1, 0, 3, 1, 3, 0},
                                                                {0, 1, 9, 0, 1, 0, 2, 0}}));
    EXPECT_EQ(differences(sheet.after(), expected), "");
    sheet.again();
    // Stores each exception just as it was read back, which must give the same bytes.
    for (int slot = 0; slot < 3; ++slot)
        user.choose(IDC_STYLE_SLOT, slot).click("Store exception");
    user.press("OK");
    EXPECT_EQ(differences(sheet.after(), expected), "");

    // An overlay that has been deleted since gives way to the first.
    sheet.context().overlays.pop_back();
    EXPECT_EQ(sheet.again().text("Overlay files"), "Letterhead");
    user.press("Cancel");

    // A watermark that has been deleted since stays in its exception. A new exception cannot have one.
    sheet.context().watermarks = {{}};
    sheet.again().choose(IDC_STYLE_SLOT, 1).click("Store exception").press("OK");
    EXPECT_EQ(differences(sheet.after(), expected), "");
    sheet.context().overlays.clear();
    // With no overlays left, the first exception is stored without a name, in a record of 32
    // bytes. The third is dropped, as there is no watermark to give it, and the counts fall to
    // two.
    sheet.again().click("Store exception").choose(IDC_STYLE_SLOT, 2).choose("Kind", "Pages with a watermark");
    user.click("Store exception").press("OK");
    const Bytes rest =
        join({{2, 2, 32, 0, 5, 0, 1, 0}, Bytes(26), watermarkRecord(2, 0, 128, u"Plain"), {0, 1, 9, 0, 1, 0}});
    EXPECT_EQ(differences(sheet.after(), withArea(expected, rest)), "");
}

TEST(ExceptionPacker, WritesAllOrNothing) {
    OlderSheet sheet(samplePrinter("QIR-900-Raster"));
    sheet.open(kPaperPage);
    // Takes the settings by value, so each call starts from its own copy and the caller's stays as
    // it was.
    const auto pack = [&](const PageExceptions& exceptions, std::span<const WatermarkRecord> watermarks,
                          DriverDevmode settings) {
        DevmodePackExceptionInfo(*sheet.context().config, exceptions, watermarks, settings.priv);
        return settings;
    };

    // Two watermarks with eight pages each, and an overlay: 2 x (27 + 18) + 4 + 2 bytes of 734 leave 319 characters.
    PageExceptions exceptions = {};
    for (const LONG slot : {0, 1}) {
        exceptions.styles[slot].StyleType = ExceptionWatermark;
        exceptions.styles[slot].watermark.recordNumber = slot;
        // The style index of 9 is not what gets written. The packer numbers the blocks by the
        // styles they belong to.
        exceptions.blocks[slot] = {.BlockStyleIndex = 9, .BlockPageCount = 8, .BlockPage = {1, 2, 3, 4, 5, 6, 7, 8}};
    }
    exceptions.styles[2].StyleType = ExceptionOverlay;
    exceptions.styles[2].StyleUsage = ExceptionOddPages;
    // A count for a style that applies to odd pages is ignored, and the block is written with 0
    // pages.
    exceptions.blocks[2].BlockPageCount = 5;

    // Holds an older overlay record, an offset of 0 and an overlay mode that a successful call
    // changes. If any of them changes when the records do not fit, something was written too
    // early.
    DriverDevmode before = withArea(sheet.before, {1, 0, 4, 0, 4, 0});
    before.priv.sOverlay = OverlayMode::underWithExceptionUnder;
    before.priv.sExceptionInfoOffset = 0;
    const WideText longest(259, 'a');
    // Next to the 259 characters of the first name, 60 more make exactly 319, and 61 are one too
    // many.
    for (const size_t length : {1, 60, 61, 259}) {
        const WideText other(length, 'b');
        const WatermarkRecord watermarks[] = {watermark(u"A", longest), watermark(u"B", other)};
        DriverDevmode expected = before;
        if (length <= 60) {
            const Bytes pages = words({1, 2, 3, 4, 5, 6, 7, 8});
            const Bytes styles =
                join({watermarkRecord(0, 0, 0, longest), watermarkRecord(0, 0, 0, other), {4, 0, 5, 1}});
            expected = withArea(before, join({{3, 3}, styles, {0, 8}, pages, {1, 8}, pages, {2, 0}}));
            expected.priv.sOverlay = OverlayMode::under;
            expected.priv.sExceptionInfoOffset = 656;
        }
        EXPECT_EQ(differences(pack(exceptions, watermarks, before), expected), "") << length;
    }

    // Without their watermarks only the overlay is left. The job's overlay mode takes its layer.
    const struct {
        // A job in mode 2 goes to 7 when the exception lies under the page, and 7 goes back to 2
        // when it lies over. Modes 0 and 9 stay whatever the layer.
        SHORT mode, withUnder, withOver;
    } modes[] = {{0, 0, 0}, {2, 7, 2}, {4, 8, 4}, {5, 7, 5}, {6, 8, 6}, {7, 7, 2}, {8, 8, 4}, {9, 9, 9}};
    for (const auto& [mode, withUnder, withOver] : modes) {
        for (const bool isUnder : {true, false}) {
            // Any value but 0 counts as under, not just 1.
            exceptions.styles[2].overlay.StyleOverlayUnder = isUnder ? 128 : 0;
            before = sheet.before;
            before.priv.sOverlay = mode;
            // The watermark styles fall away for want of a record, so the overlay moves up to
            // index 0 in its block.
            DriverDevmode expected = withArea(before, {1, 1, 4, 0, 5, 1, 0, 0});
            expected.priv.sOverlay = isUnder ? withUnder : withOver;
            EXPECT_EQ(differences(pack(exceptions, {}, before), expected), "") << mode << isUnder;
        }
    }
}

TEST(ExtraSettings, TakeAnySettingsAndAnyText) {
    // Covers nothing at all, a lone separator, numbers beyond 16 and 32 bits, a format sign with
    // half a surrogate pair, and a text far longer than eight page numbers need.
    const WideText texts[] = {u"", u",", u"4294967296,-1", u"65536,65535", u"%s\xD800", WideText(900, '9')};
    // The fixed seed repeats the same rounds in each run, so the sample and round in a failure
    // message lead back to it.
    std::mt19937 random(7);
    for (const char* sample : {"QIR-900", "QIR-900-Raster", "QIR-900-XPS"}) {
        SheetWithExtras sheet(samplePrinter(sample));
        User& user = sheet.open(withWatermarksAndOverlays).press("Cancel");
        for (int round = 0; round < 30; ++round) {
            // Small numbers make records that go some way.
            constexpr BYTE kOdd[] = {0, 0, 0, 1, 2, 3, 4, 5, 6, 6, 9, 32, 200, 255};
            PrivateDevmode& priv = sheet.settings().priv;
            for (BYTE& byte : std::span(reinterpret_cast<BYTE*>(&priv), sizeof priv))
                byte = kOdd[random() % std::size(kOdd)];
            // Each tenth round has an offset that is neither 656 nor -656.
            priv.sExceptionInfoOffset = round % 10 ? 656 : -32768;
            // A poster would switch the inserted pages off and leave that half of the dialog
            // untested.
            priv.sPosterGrowth = 0;
            // Runs from 0 to 6, one more than the list of six entries has.
            priv.sInsertPages = round % 7;
            for (size_t at = 0; round % 2 && at < 60; at += 20)
                std::ranges::copy(Bytes{20, 0, kOdd[random() % 10]}, priv.extension.exceptionInfo.records + at);
            const DevmodeExtension before = priv.extension;

            const Dialog dialog = sheet.again().window();
            for (const int edit : {IDC_EXTRA_BORDER, IDC_INSERTS_PAGES, IDC_STYLE_PAGES})
                user.run([&] { dialog[edit].setText(texts[random() % std::size(texts)]); });
            if (user.visible(IDC_STYLE_SLOT)) user.click("Store exception").choose(IDC_STYLE_SLOT, 1 + round % 2);
            // Whatever the boxes hold, OK has to close the dialog.
            EXPECT_NE(user.press("OK").title(), "Extra Settings");

            DevmodeExtension after = priv.extension;
            // The exception area may be rewritten, so it is made equal first. The rest of the
            // extension must then match byte for byte, which shows a write that runs past the
            // area.
            after.exceptionInfo = before.exceptionInfo;
            EXPECT_EQ(std::memcmp(&after, &before, sizeof after), 0) << sample << round;
        }
    }
}
