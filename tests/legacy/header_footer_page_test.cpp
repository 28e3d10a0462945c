/*
 * Plays a user on the overlay page of a printer property sheet and checks which settings come out.
 * A test opens the sheet, often with a callback that alters the SheetContext first, then works the
 * controls through User, whose calls chain. sheet.before already holds what the callback set, so
 * the expected DriverDevmode is a copy of it with the awaited edits, and differences yields an
 * empty text when that matches sheet.after(). This way a field that changes by accident fails a
 * test just as a missing change does. The last test calls the dialog for overlay names directly.
 */
#include "config/store/printer_access.h"
#include "ids/help.h"
#include "legacy/older_pages.h"
#include "legacy/overlays/overlay_list.h"
#include "legacy/overlays/overlay_name_dialog.h"
#include "legacy/pictures.h"
#include "pal/bitmap_files.h"

using namespace platform;
using Texts = std::vector<std::string>;

namespace {

// A header and footer are stored as an overlay: there is no flag of their own, just the mode over
// together with the file name HDRFTR.HFO.
void useHeaderAndFooter(SheetContext& sheet) {
    sheet.devmode->priv.sOverlay = OverlayMode::over;
    SetFieldText(sheet.devmode->priv.wcOverlayFile, u"HDRFTR.HFO");
}

// Names the third entry as the file in use, which is the second row of the list, so a page that
// merely selects its first row fails the tests.
void useLetterhead(SheetContext& sheet) {
    // Two names differ just in the case of their first letter, so a choice by text has to tell
    // FORM.OVL from HEAD.OVL. The middle entry stays in the context but is not expected in the
    // list.
    sheet.overlays = {{u"FORM.OVL", u"", u"letterhead", DMPAPER_LETTER, DMORIENT_LANDSCAPE, 300, DMCOLOR_MONOCHROME},
                      {u"SHEET.OVL", u"", u"*VAR ovl*", 0, 0, 0, 0},
                      {u"HEAD.OVL", u"C:\\HEAD.BMP", u"Letterhead", DMPAPER_A4, DMORIENT_PORTRAIT, 600, DMCOLOR_COLOR}};
    sheet.devmode->priv.sOverlay = OverlayMode::over;
    SetFieldText(sheet.devmode->priv.wcOverlayFile, u"HEAD.OVL");
}

// The separator depends on the text gathered so far, not on the position, so empty texts at the
// front leave no trace: "" and "A" give "A".
std::string textsOf(const User& user, std::initializer_list<int> ids) {
    std::string texts;
    for (const int id : ids)
        texts += (texts.empty() ? "" : ", ") + user.text(id);
    return texts;
}
std::string header(const User& user) { return textsOf(user, {IDC_HEADER_LEFT, IDC_HEADER_CENTER, IDC_HEADER_RIGHT}); }
std::string properties(const User& user) {
    return textsOf(user, {IDC_OVERLAY_INFO_NAME, IDC_OVERLAY_INFO_FILE, IDC_OVERLAY_INFO_PAPER,
                          IDC_OVERLAY_INFO_ORIENTATION, IDC_OVERLAY_INFO_RESOLUTION, IDC_OVERLAY_INFO_COLOR});
}

}  // namespace

TEST(OverlayPage, HeaderAndFooterAreSwitchedOnWithTheirFields) {
    OlderSheet sheet;
    User& user = sheet.open("Overlays");
    EXPECT_EQ(user.items("Overlay"), (Texts{"No overlay", "Use header and footer"}));
    // Without an overlay the header fields are disabled, and a page that was merely opened has
    // nothing to apply.
    EXPECT_FALSE(user.enabled(IDC_HEADER_LEFT) || user.enabled("Overlay files") || user.enabled("Apply"));
    user.choose("Overlay", "Use header and footer").choose(IDC_HEADER_LEFT, "Date");
    // The changed header text counts as a change even though the mode is back at its first value.
    // With the field set back to "Nothing" as well, Apply goes off again, so it follows a
    // comparison of values and not the fact that something was touched.
    EXPECT_TRUE(user.choose("Overlay", 0).enabled("Apply"));
    EXPECT_FALSE(user.choose("Overlay", 1).choose(IDC_HEADER_LEFT, "Nothing").choose("Overlay", 0).enabled("Apply"));

    user.choose("Overlay", 1).choose(IDC_HEADER_LEFT, "Date").choose(IDC_HEADER_RIGHT, "Page number");
    user.choose(IDC_FOOTER_CENTER, "User name").choose(IDC_FOOTER_RIGHT, "Document name").press("OK");
    EXPECT_EQ(user.result(), CPSUI_OK);
    DriverDevmode expected = sheet.before;
    expected.priv.sOverlay = OverlayMode::over;
    SetFieldText(expected.priv.wcOverlayFile, u"HDRFTR.HFO");
    // The left, center and right fields are joined by '|', and an empty field keeps its place:
    // Date, Nothing, Page number gives "^D||^P".
    SetFieldText(expected.priv.extension.HeaderText, u"^D||^P");
    SetFieldText(expected.priv.extension.FooterText, u"|^U|^N");
    EXPECT_EQ(differences(sheet.after(), expected), "");
    // Feeds the stored result back in: if the page read any of it differently from how it wrote
    // it, Apply would be enabled at once.
    EXPECT_FALSE(sheet.openWith("Overlays", expected).enabled("Apply"));
    EXPECT_EQ(user.text("Overlay"), "Use header and footer");
}

TEST(OverlayPage, StoresWhatTheUserChooses) {
    // Each row starts from HEAD.OVL in mode over, with "letterhead" (FORM.OVL) then picked in the
    // list. "No overlay" keeps the former file name and "Create an overlay" clears it, while the
    // header takes the second name when it joins an overlay.
    const struct {
        const char* choice;
        SHORT mode;
        std::u16string first, second;
    } rows[] = {
        {"No overlay", OverlayMode::none, u"HEAD.OVL", u""},
        {"Create an overlay", OverlayMode::create, u"", u""},
        {"Use one overlay", OverlayMode::over, u"FORM.OVL", u""},
        {"Use an overlay with header and footer", OverlayMode::bothOver, u"FORM.OVL", u"HDRFTR.HFO"},
    };
    OlderSheet sheet;
    for (const auto& row : rows) {
        // accessDenied goes with the choice "Create an overlay": the tests that expect it set this
        // flag, and the lists checked without the flag do not contain it.
        User& user = sheet.open("Overlays", [](SheetContext& context) {
            useLetterhead(context);
            context.accessDenied = true;
        });
        user.choose("Overlay files", "letterhead").choose("Overlay", row.choice);
        // In the row "Use one overlay" the mode stays as it was, so here the new file name alone
        // has to enable Apply.
        EXPECT_TRUE(user.enabled("Apply")) << row.choice;
        EXPECT_FALSE(user.press("Apply").enabled("Apply")) << row.choice;
        DriverDevmode expected = sheet.before;
        expected.priv.sOverlay = row.mode;
        SetFieldText(expected.priv.wcOverlayFile, row.first);
        SetFieldText(expected.priv.wcOverlayFile2, row.second);
        user.press("OK");
        EXPECT_EQ(differences(sheet.after(), expected), "") << row.choice;
    }
}

TEST(OverlayPage, LeavesAnOverlayThatItCannotShow) {
    OlderSheet sheet;
    User& user = sheet.open("Overlays", [](SheetContext& context) {
        useHeaderAndFooter(context);
        // The page has no choice for the mode under, so it shows "No overlay" although the
        // settings say otherwise.
        context.devmode->priv.sOverlay = OverlayMode::under;
    });
    EXPECT_EQ(user.text("Overlay"), "No overlay");
    // The new number of copies gives OK something to store, and the page is left and shown again
    // on the way. Neither may turn the displayed "No overlay" into a stored one.
    user.open("Media").type("Copies", "2").open("Overlays").press("OK");
    EXPECT_EQ(sheet.after().priv.sOverlay, OverlayMode::under);
}

TEST(OverlayPage, ShowsAnyHeaderAndLeavesItAsItIs) {
    // The length 8 keeps the characters behind the embedded null, which a plain literal would
    // lose. Text that matches no known field is shown as "Nothing", and 32 letters fill the copied
    // range without a terminator.
    const std::pair<std::u16string, const char*> cases[] = {
        {u"^D||^P", "Date, Nothing, Page number"},
        {u"|^U|^N", "Nothing, User name, Document name"},
        {u"", "Nothing, Nothing, Nothing"},
        {{u"^T\0^U|^N", 8}, "Time, Nothing, Nothing"},  // nothing is read after the end
        {u"^?|^", "Nothing, Nothing, Nothing"},
        {u"Price list", "Nothing, Nothing, Nothing"},
        {std::u16string(32, 'D'), "Date, Date, Date"},
    };
    OlderSheet sheet;
    for (const auto& [text, shown] : cases) {
        User& user = sheet.open("Overlays", [&text = text](SheetContext& context) {
            useHeaderAndFooter(context);
            // Copies the terminator along where it fits: "^D||^P" takes 7 units, while 32 letters
            // would need 33 and are cut to 32, which leaves the text without an end.
            std::ranges::copy_n((text + u'\0').begin(), std::min<int>(text.size() + 1, 32),
                                context.devmode->priv.extension.HeaderText);
        });
        EXPECT_EQ(header(user), shown);
        // Passing through a field with the keyboard is not a choice, so even a text that is
        // displayed as "Nothing" must be stored unchanged.
        user.focus(IDC_HEADER_LEFT).key(VK_TAB).press("OK");
        EXPECT_EQ(differences(sheet.after(), sheet.before), "") << shown;
    }
}

TEST(OverlayPage, TheFontComesFromTheSystemsDialog) {
    OlderSheet sheet;
    User& user = sheet.open("Overlays").choose("Overlay", 1).click("Font").in("Font");
    // Two texts in one comparison: the font "Arial" and the size "15".
    EXPECT_EQ(user.text("Font") + user.text("Size"), "Arial15");
    user.check("Bold").press("Cancel");
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");

    // 73 is one above the upper limit. The dialog must stay open after the message, since the next
    // entries are typed into the same one.
    user.click("Font").in("Font").type("Font", "Courier New").type("Size", "73").type("Colour", "FF8000");
    EXPECT_EQ(user.press("OK").dismiss(), "Size must be between 4 and 72 points.");
    user.type("Size", "10").check("Bold").check("Italic").check("Underline").press("OK");
    EXPECT_EQ(user.text(IDC_HEADER_FONT_NAME), "Courier New, 10");
    EXPECT_TRUE(colorsDown(user, IDC_HEADER_FONT_COLOR).starts_with("000000 FF8000 000000 "));
    // Adds one style in a second visit. The earlier font, size and styles are still expected
    // below, so the dialog has to start from what the first visit chose.
    user.click("Font").in("Font").check("Strikeout").press("OK");
    // The font controls vanish with the header, but the font chosen before is still a change that
    // Apply has to store.
    EXPECT_FALSE(user.choose("Overlay", 0).visible(IDC_HEADER_FONT_NAME));
    EXPECT_TRUE(user.enabled("Apply"));
    user.press("Apply");

    DriverDevmode expected = sheet.before;
    DevmodeExtension& font = expected.priv.extension;
    SetFieldText(font.hf_lfFaceName, u"Courier New");
    // The height is the size in points as it was typed, not the negative pixel height often found
    // in a LOGFONT.
    font.hf_lfHeight = 10;
    font.hf_lfWeight = FW_BOLD;
    // Italic is stored as 0xFF and the other two styles as 1, so the exact values matter here and
    // not just whether they are zero.
    font.hf_lfItalic = 0xFF;
    font.hf_lfUnderline = font.hf_lfStrikeOut = 1;
    font.hf_rgbColor = RGB(0xFF, 0x80, 0);
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

TEST(OverlayPage, ABookletHasNoHeaderOrFooter) {
    OlderSheet sheet;
    User& user = sheet.open("Overlays", [](SheetContext& context) {
        useLetterhead(context);
        context.devmode->priv.sOverlay = OverlayMode::bothOver;
        SetFieldText(context.devmode->priv.wcOverlayFile2, u"HDRFTR.HFO");
    });
    EXPECT_EQ(user.text("Overlay"), "Use an overlay with header and footer");
    EXPECT_FALSE(user.visible(IDC_OVERLAY_NO_HEADER));
    // The booklet is chosen on another page and not applied, so the overlay page has to take up
    // pending changes when it is shown again.
    user.open("Media").choose("Pages per sheet", "Booklet").open("Overlays");
    EXPECT_EQ(user.items("Overlay"), (Texts{"No overlay", "Use one overlay"}));
    EXPECT_TRUE(user.visible(IDC_OVERLAY_NO_HEADER));
    EXPECT_FALSE(user.enabled(IDC_HEADER_LEFT));
    // Of the overlay with header and footer, the overlay part survives.
    EXPECT_EQ(user.text("Overlay"), "Use one overlay");
}

TEST(OverlayPage, ListsTheOverlaysOfTheUsersFolder) {
    OlderSheet sheet;
    const std::string folder = utf8(GetUserPrinterFolder(sheet.printer));
    // The context gets no overlays here, so the entry has to come from the file. Its text carries
    // the same values as the HEAD.OVL entry above: paper 9 (A4), orientation 1 (portrait), 600,
    // color 2 and the name, which ends at the first null of the padding.
    sheet.machine.write(folder + "\\HEAD.OVL", std::string("PS(,CFG.XML,9,1,600,2,Letterhead").append(300, '\0'));
    EXPECT_EQ(sheet.open("Overlays").items("Overlay files"), Texts{"Letterhead"});
}

TEST(OverlayPage, OverlaysAreLookedAtAndRemovedFromTheList) {
    OlderSheet sheet;
    User& user = sheet.open("Overlays", useLetterhead);
    EXPECT_EQ(user.items("Overlay files"), (Texts{"letterhead", "Letterhead"}));
    EXPECT_EQ(textsOf(user, {IDC_OVERLAY_CHOICE, IDC_OVERLAY_LIST}), "Use one overlay, Letterhead");
    EXPECT_EQ(properties(user.click("Properties").in("Overlay Properties")),
              "Letterhead, HEAD.OVL, A4, Portrait, 600, Color");
    EXPECT_FALSE(user.press("Close").enabled("Apply"));
    // The double click also selects the first row. That is why Apply is enabled after Escape,
    // while a look at the selected overlay through the button changed nothing.
    EXPECT_EQ(properties(user.doubleClick("Overlay files", 0).in(IDD_OVERLAY_INFO)),
              "letterhead, FORM.OVL, Letter, Landscape, 300, Black and white");
    EXPECT_TRUE(user.key(VK_ESCAPE).enabled("Apply"));

    EXPECT_EQ(user.click("Remove").text("Overlay files"), "Letterhead");
    EXPECT_TRUE(user.enabled("Apply"));
    // With the last listed overlay gone there is nothing left to select, so Remove disables itself
    // and the choices that need an overlay disappear.
    EXPECT_FALSE(user.click("Remove").enabled("Remove"));
    EXPECT_EQ(user.items("Overlay"), (Texts{"No overlay", "Use header and footer"}));
    EXPECT_EQ(sheet.context().overlays.size(), 1u) << "the one that is not listed";
    EXPECT_EQ(user.press("OK").result(), CPSUI_OK);
    EXPECT_EQ(sheet.after().priv.sOverlay, OverlayMode::none);
}

TEST(OverlayPage, RemovingAnOverlayThatIsNotUsedIsAChangeToo) {
    OlderSheet sheet;
    User& user = sheet.open("Overlays", [](SheetContext& context) {
        useLetterhead(context);
        context.devmode->priv.sOverlay = OverlayMode::none;
    });
    // As long as no overlay is used, the selected row is not part of the settings. Removing an
    // entry changes the list itself and therefore counts.
    EXPECT_FALSE(user.choose("Overlay files", 0).enabled("Apply"));
    EXPECT_TRUE(user.click("Remove").enabled("Apply"));
}

TEST(OverlayPage, AnUnknownFileSelectsNothing) {
    OlderSheet sheet;
    sheet.open("Overlays", [](SheetContext& context) {
        useLetterhead(context);
        context.overlays.push_back({u"BLANK.OVL", u"", u"", 0, 0, 0, 0});
    });
    // The entry is called HEAD.OVL, so the search must respect case and end with no selection
    // instead of keeping the former one.
    OverlaySelectByFileName(sheet.context(), Slot::headerFooter, IDC_OVERLAY_LIST, u"head.ovl");
    EXPECT_EQ(OverlayGetSelectedEntry(sheet.context(), Slot::headerFooter, IDC_OVERLAY_LIST), nullptr);
    // Without a selected entry neither button may open a dialog.
    EXPECT_FALSE(sheet.user.click("Remove").click("Properties").isInterrupted());

    OverlayFillList(sheet.context(), Slot::extraSettings);  // it is not open
    EXPECT_EQ(OverlayGetSelectedEntry(sheet.context(), Slot::extraSettings, IDC_OVERLAY_LIST), nullptr);
}

TEST(OverlayPage, APrinterOfImagesHasPreviewsAndNoHeader) {
    OlderSheet sheet(samplePrinter("QIR-900-Raster"));
    // This is the picture path of the HEAD.OVL entry. The red corner is what the preview is
    // searched for below.
    sheet.machine.write("C:\\HEAD.BMP", redCornerBitmap(BitmapKind::trueColor).bytes());
    User& user = sheet.open("Overlays", [](SheetContext& context) {
        useLetterhead(context);
        context.renderLibraryPath = u"qirrender.dll";
        context.overlayLibraryPath = "qirovl.dll";
        context.accessDenied = true;
        context.devmode->priv.sOverlay = OverlayMode::create;
        context.devmode->priv.ulLanguageFeatures = 0;
    });
    EXPECT_EQ(user.items("Overlay"), (Texts{"No overlay", "Create an overlay", "Use one overlay"}));
    // The stored mode is create, yet "No overlay" is shown. The comparison after OK expects the
    // mode to be kept all the same.
    EXPECT_EQ(user.text("Overlay"), "No overlay");
    EXPECT_FALSE(user.visible(IDC_HEADER_LEFT) || user.visible(IDC_OVERLAY_INFO));
    EXPECT_TRUE(
        says(colorsDown(user.click(IDC_OVERLAY_PREVIEW).in(IDD_OVERLAY_INFO), IDC_OVERLAY_INFO_PICTURE), "FF0000"));
    user.press("Close").press("OK");
    DriverDevmode expected = sheet.before;
    expected.priv.ulLanguageFeatures = 1;  // images are converted to grey
    EXPECT_EQ(differences(sheet.after(), expected), "");
}

TEST(OverlayPage, AReadOnlySheetOnlyShowsItsOverlays) {
    OlderSheet sheet;
    User& user = sheet.open("Overlays", [](SheetContext& context) {
        useLetterhead(context);
        context.noPermission = true;
    });
    // With the same overlays and full permission these controls can be used, so it has to be the
    // missing permission that disables them.
    for (const int id : {IDC_OVERLAY_CHOICE, IDC_OVERLAY_LIST, IDC_OVERLAY_INFO, IDC_OVERLAY_REMOVE})
        EXPECT_FALSE(user.enabled(id)) << id;
}

TEST(OverlayPage, BearsAnySettings) {
    // Gives the sheet a table with this page alone, so no other page can put the settings in order
    // before or after it.
    const std::span thisPage(std::ranges::find(kOlderPageTable, Slot::headerFooter, &PageTableEntry::slot), 1);
    OlderSheet sheet(samplePrinter("QIR-900"), {.table = thisPage});
    // Read as signed 16-bit numbers the fills are 0, 32639, -32640 and -1; with the last three the
    // text fields have no terminator either.
    for (const int fill : {0x00, 0x7F, 0x80, 0xFF}) {
        User& user = sheet.open("Overlays", [=](SheetContext& context) {
            std::memset(context.devmode, fill, sizeof(DriverDevmode));
            // A booklet would disable the header and footer fields that the test is about to use.
            context.devmode->priv.sBookletPrint = 0;
        });
        user.choose("Overlay", 1).choose(IDC_FOOTER_LEFT, "Time").click("Font").in("Font").type("Size", "72");
        user.press("OK").choose("Overlay", 0).press("OK");
        // Fields that could not be read count as "Nothing", so just the chosen one is written.
        // Text and font are kept although "No overlay" was chosen last.
        EXPECT_EQ(utf8(sheet.after().priv.extension.FooterText), "^T||");
        EXPECT_EQ(sheet.after().priv.extension.hf_lfHeight, 72);
    }
}

TEST(OverlayName, IsAskedForUntilThereIsOneOrTheUserCancels) {
    OverlayNameRequest request = {.helpFile = u"C:\\qir.chm", .fileName = u"HEAD.OVL"};
    bool accepted = true;
    OlderSheet sheet;
    User& user = sheet.open("Overlays");
    request.hResources = sheet.context().hResources;
    // The owner is taken once, while the page is the current window. run comes back with the
    // dialog still open, so accepted and request have their results only after it has closed.
    const auto ask = [&, owner = user.window()]() -> User& {
        return user.run([&, owner] { accepted = AskForOverlayName(owner, request); }).in("New Overlay");
    };
    EXPECT_EQ(ask().text("File"), "HEAD.OVL");
    EXPECT_TRUE(user.focus("File").focused("Overlay name"));
    // The backspace removes the typed letter again, which leaves the name empty and OK disabled.
    EXPECT_FALSE(user.type("Overlay name", "x\b").enabled("OK"));
    user.key(VK_RETURN);
    // accepted starts as true, so false proves that the dialog has returned its answer.
    EXPECT_FALSE(accepted);
    EXPECT_TRUE(sheet.machine.help().empty());

    ask().paste("Overlay name", std::string(60, 'n')).key(VK_F1).key(VK_RETURN);
    EXPECT_TRUE(accepted);
    // Of the 60 pasted letters 47 are kept, so the limit holds for pasted text too.
    EXPECT_EQ(utf8(request.name), std::string(47, 'n'));
    // F1 asks for the popup of the name field, and closing the dialog then closes the help. After
    // the first dialog, where no help was opened, the list stayed empty.
    EXPECT_EQ(sheet.machine.help(), (std::vector<HelpRequest>{{HH_TP_HELP_WM_HELP, "C:\\qir.chm::/popup.txt",
                                                               IDC_OVERLAY_NAME, IDH_OVERLAY_CREATE_NAME},
                                                              {HH_CLOSE_ALL, ""}}));
}
