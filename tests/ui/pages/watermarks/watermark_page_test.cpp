/*
 * Works the watermark page as a user would and then compares the places that must agree: the saved
 * list, the settings of the document and the overlay files on disk. The fixtures share the helpers
 * of WatermarkShop and differ in the printer they name to it. Choices and edits stay pending in
 * the sheet until OK or Apply, so a test presses one of them before it reads saved(), settings()
 * or overlay(), and reopens the sheet to see what was kept. System calls made to fail with
 * machine.fail stay so until machine.failNothing.
 */
#include "ui/pages/watermarks/watermark_page.h"

#include "driver/fail_once.h"
#include "entry/page_table.h"
#include "ids/exceptions_page.h"
#include "pal/bitmap_files.h"
#include "ui/framework/settings_operations.h"
#include "ui/pages/watermarks/watermark_shop.h"
#include "ui/test_sheet.h"

using namespace platform;

namespace {

// What ulWMType holds when the job fetches its watermark from an overlay file and lays it over the
// page. A printer that draws the text itself gets other flags, as the XPS tests show.
constexpr DWORD kOverlay = WatermarkFlag::overlayFile | WatermarkFlag::overPage;
constexpr const char* kNone = "(No watermark)";

struct WatermarkPage : testing::Test, WatermarkShop {
    using WatermarkShop::WatermarkShop;

    // A document that is printed with "DRAFT", and its preferences open again.
    User& useDraft() {
        open();
        // The first press adds the text to the list, the second stores it and makes its overlay
        // files. Tests that start here therefore find everything on disk already.
        begin("DRAFT").press("Add").press("OK");
        return reopen();
    }
};

// With this printer a watermark in colour yields a single overlay file, where the printer of
// WatermarkPage gets a pair.
struct RasterWatermarkPage : WatermarkPage {
    RasterWatermarkPage() : WatermarkPage("QIR-900-Raster") {}
};

// Here the text travels in the extension of the settings, so no overlay file is expected at all.
struct XpsWatermarkPage : WatermarkPage {
    XpsWatermarkPage() : WatermarkPage("QIR-900-XPS") {}
};

// The page alone, in a sheet that the test can look into.
constexpr PageTableEntry kOnlyPage[] = {{Slot::watermarks, IDS_PAGE_WATERMARKS, IDD_WATERMARKS_PAGE, 0,
                                         WatermarkPageProc, WatermarkPageCommand, WatermarkPageInit}};

}  // namespace

TEST_F(WatermarkPage, ANewWatermarkBecomesTheOverlayOfTheJob) {
    open();
    EXPECT_EQ(user.items(IDC_WATERMARK_LIST), std::vector<std::string>{kNone});
    EXPECT_EQ(chosen(), kNone);
    for (const char* control : {"Edit", "Delete", "Every page", "First page only"})
        EXPECT_FALSE(user.enabled(control)) << control;
    EXPECT_TRUE(IsWindowVisible(user.control(IDC_WATERMARK_HINT)));
    // The text is added with offsets of opposite signs, so that a mixed-up axis or sign shows in
    // the job further down.
    begin("DRAFT").choose("Placement", "Top").type("Move right", "-0.5").type("Move up", "0.1").press("Add");
    EXPECT_EQ(chosen(), "DRAFT");
    EXPECT_FALSE(IsWindowVisible(user.control(IDC_WATERMARK_HINT)));
    EXPECT_EQ(overlayFiles(), 0) << "that of the trial";
    user.press("OK");

    ASSERT_EQ(savedNames(), "DRAFT;");
    const WatermarkRecord record = saved()[0];
    DriverDevmode chosenSettings = settings(), merged = {};
    merge(request(DM_IN_BUFFER | DM_OUT_BUFFER, &merged, &chosenSettings));  // as every application does
    const PrivateDevmode& job = merged.priv;
    EXPECT_EQ(job.ulWMType, kOverlay);
    EXPECT_EQ(utf8(job.wcWMFileName), utf8(record.WMColorFile));
    EXPECT_EQ(job.sWMPages, WatermarkPages::all);
    EXPECT_EQ(job.sWMResolution, 600);
    EXPECT_EQ(job.usWMPlacement, WatermarkPlacement::top);
    // Offsets become dots at 600 to the inch: -0.5 inch is -300. The vertical one also changes its
    // sign, because the page counts up as positive and the job counts down, so 0.1 inch up is -60.
    EXPECT_EQ(job.ptlWMPosition.x, -300);
    EXPECT_EQ(job.ptlWMPosition.y, -60);
    // One file is for monochrome jobs and one for colour. The job above names the one in colour.
    EXPECT_EQ(overlayFiles(), 2);
    EXPECT_TRUE(says(overlay(), "overlay of " + std::to_string(job.ulWMWidth) + " " + std::to_string(job.ulWMLength)));
    EXPECT_TRUE(says(overlay(), "%%Title: (makewm)"));
    // At 600 dots to the inch 72 points are 600 dots; the minus sign is the Windows way to ask for
    // a character height. The 450 are tenths of a degree, and darkness 25 leaves 75 percent of
    // 255, which is 191 or 0xBF.
    EXPECT_TRUE(says(overlay(), "\"DRAFT\", Times New Roman -600 400 turned by 450, #BFBFBF"));

    reopen();
    EXPECT_EQ(chosen(), "DRAFT");
    EXPECT_TRUE(user.checked("Every page"));
    EXPECT_GT(pixels(RGB(0xBF, 0xBF, 0xBF)), 200);
}

TEST_F(WatermarkPage, PrintsItOnTheFirstPageOnlyOrNotAtAll) {
    useDraft();
    edit().choose("Placement", "Top").type("Move up", "1").press("OK").check("First page only").press("OK");
    EXPECT_EQ(settings().priv.sWMPages, WatermarkPages::first);
    EXPECT_EQ(settings().priv.ulWMType, kOverlay);
    EXPECT_TRUE(reopen().checked("First page only"));

    // Taken as a yardstick before the text goes away. The test then asks for a clear drop and not
    // for zero, so it holds even if something else in the window shows the same grey.
    const int withText = pixels(RGB(0xBF, 0xBF, 0xBF));
    EXPECT_FALSE(choose(kNone).enabled("First page only"));
    EXPECT_LT(pixels(RGB(0xBF, 0xBF, 0xBF)), withText - 200);
    user.press("OK");
    const PrivateDevmode job = settings().priv;
    // Choosing no watermark has to clear these fields along with the type, or the settings would
    // still point to an overlay.
    EXPECT_EQ(job.ulWMType + job.sWMPages + job.ulWMWidth + job.ulWMLength + job.sWMResolution + *job.wcWMFileName, 0u);
    EXPECT_EQ(job.usWMPlacement + job.ptlWMPosition.y, 0);
    // The list and the overlays belong to the printer and not to this document, so they outlast a
    // choice of none.
    EXPECT_EQ(savedNames(), "DRAFT;");
    EXPECT_EQ(overlayFiles(), 2);
}

TEST_F(WatermarkPage, PrintsANewWatermarkOnEveryPageUnlessTheUserWantsItOtherwise) {
    // "First page only" is set and then taken back by the template with the default settings. The
    // next new watermark must start with every page and not inherit the earlier choice.
    useDraft()
        .check("First page only")
        .open("Summary and templates")
        .choose("Template", "Default settings")
        .click("Use");
    user.open("Watermarks");
    begin("COPY").press("Add").press("OK");
    EXPECT_EQ(settings().priv.sWMPages, WatermarkPages::all);

    // A print ticket has asked for what the page does not offer.
    DriverDevmode document = settings();
    document.priv.sWMPages = WatermarkPages::allButFirst;
    user.openPreferences(printerName(), {.settings = &document.pub}).open("Watermarks");
    // Neither button stands for "all but the first", so neither may be checked. An edit of the
    // text must carry the value through, and only a click on one of the buttons replaces it.
    EXPECT_FALSE(user.checked("Every page") || user.checked("First page only"));
    edit().type("Size", "36").press("OK").press("OK");
    EXPECT_EQ(settings().priv.sWMPages, WatermarkPages::allButFirst);
    reopen().check("First page only").press("OK");
    EXPECT_EQ(settings().priv.sWMPages, WatermarkPages::first);
}

TEST_F(WatermarkPage, ShowsNoWatermarkForSettingsThatOnlyRememberOne) {
    useDraft().press("Cancel");
    DriverDevmode document = settings();
    // The file name and the extent stay in the settings; only the type is cleared. The type alone
    // decides whether a watermark counts as chosen.
    document.priv.ulWMType = 0;
    user.openPreferences(printerName(), {.settings = &document.pub}).open("Watermarks");
    EXPECT_EQ(chosen(), kNone);
}

TEST_F(WatermarkPage, IsChangedOnlyWhileSomethingDiffers) {
    save({textWatermark(u"DRAFT")});
    TestSheet sheet({.table = kOnlyPage}, printerName());
    // The unit is fixed first and the result is then recorded as applied, so the sheet starts with
    // nothing to apply and each later difference comes from the user.
    User& clerk = sheet.open([](SheetContext& context) {
        context.devmode->priv.extension.metric = 0;
        SheetKeepAsApplied(context);
    });
    EXPECT_FALSE(clerk.enabled("Apply"));
    EXPECT_TRUE(clerk.choose(IDC_WATERMARK_LIST, "DRAFT").enabled("Apply"));
    EXPECT_FALSE(clerk.choose(IDC_WATERMARK_LIST, kNone).enabled("Apply"));
    // Apply moves the yardstick: from here on DRAFT on every page is the unchanged state, and
    // returning to it disables the button again.
    EXPECT_FALSE(clerk.choose(IDC_WATERMARK_LIST, "DRAFT").press("Apply").enabled("Apply"));
    EXPECT_TRUE(clerk.check("First page only").enabled("Apply"));
    EXPECT_FALSE(clerk.check("Every page").enabled("Apply"));
    EXPECT_FALSE(clerk.click("New").in("New Watermark").type("Text", "X").press("Cancel").enabled("Apply"));
    // The unit is a setting of its own that outlives the cancelled editor, hence there is
    // something to apply although no watermark was added.
    EXPECT_TRUE(clerk.click("New").in("New Watermark").click("Change unit").press("Cancel").enabled("Apply"));
}

TEST_F(WatermarkPage, AMovedWatermarkKeepsItsOverlay) {
    useDraft();
    const PrivateDevmode before = user.workingSettings<DriverDevmode>().priv;
    // The overlay is replaced by a marker. If the marker is still there at the end, the overlay
    // has not been made again.
    machine.write(utf8(before.wcWMFileName), "the first one");
    edit().type("Move up", "1").choose("Placement", "Left").press("OK").press("OK");
    EXPECT_EQ(overlay(), "the first one");
    // Placement and offset are told to the job and are not part of the overlay, so moving the text
    // changes just these fields: 1 inch up is -600 dots. Resolution and extent must stay those of
    // the existing file.
    EXPECT_EQ(settings().priv.ptlWMPosition.y, -600);
    EXPECT_EQ(settings().priv.usWMPlacement, WatermarkPlacement::left);
    EXPECT_EQ(settings().priv.sWMResolution, 600);
    EXPECT_EQ(settings().priv.ulWMWidth, before.ulWMWidth);
    EXPECT_EQ(settings().priv.ulWMLength, before.ulWMLength);
}

TEST_F(WatermarkPage, AChangedWatermarkGetsANewOverlayInPlaceOfTheOld) {
    useDraft().doubleClick(IDC_WATERMARK_LIST, "DRAFT").in("Edit Watermark").type("Text", "FINAL").press("OK");
    edit().type("Move up", "1").press("OK").press("OK");  // the second edit alone would need none
    EXPECT_TRUE(says(overlay(), "\"FINAL\""));
    EXPECT_EQ(savedNames(), "FINAL;");
    // Still one pair, so the files of DRAFT have not been left behind beside those of FINAL.
    EXPECT_EQ(overlayFiles(), 2);
}

TEST_F(WatermarkPage, OtherDocumentsPrintAChangedWatermarkToo) {
    useDraft().press("Cancel");
    DriverDevmode other = settings();
    // Stands for a document whose settings were stored before the change. Merging them, as for
    // printing, must lead to an overlay that exists, and the width in the merged settings must be
    // the one written in that file.
    const auto othersJob = [&] {
        DriverDevmode merged = {};
        merge(request(DM_IN_BUFFER | DM_OUT_BUFFER, &merged, &other));
        EXPECT_EQ(merged.priv.ulWMType, kOverlay);
        const std::string overlay = machine.read(utf8(merged.priv.wcWMFileName));
        EXPECT_TRUE(says(overlay, "overlay of " + std::to_string(merged.priv.ulWMWidth)));
        return overlay;
    };
    reopen();
    // The changed watermark is not even chosen when the sheet closes. Its overlay must be renewed
    // all the same, since other documents still print it: 36 points are 300 dots.
    edit().type("Size", "36").press("OK").choose(IDC_WATERMARK_LIST, kNone).press("OK");
    EXPECT_TRUE(says(othersJob(), "Times New Roman -300"));

    // With a full disk the old one stays, in the list too.
    for (const char* call : {"StartDocW", "MoveFileExW", "WritePrivateProfileSectionW"}) {
        user.openPreferences(printerName(), {.settings = &other.pub}).open("Watermarks");
        edit().type("Text", "FINAL").press("OK");
        machine.fail(call, ERROR_DISK_FULL);
        EXPECT_TRUE(says(user.press("OK").dismiss(), "stays as it was"));
        machine.failNothing();
        EXPECT_TRUE(says(othersJob(), "\"DRAFT\""));
        EXPECT_EQ(savedNames(), "DRAFT;");
        EXPECT_EQ(overlayFiles(), 2);
    }

    // So does the overlay for monochrome jobs when only the one in colour can't be replaced.
    user.openPreferences(printerName(), {.settings = &other.pub}).open("Watermarks");
    edit().type("Text", "FINAL").press("OK");
    bool hasFailed = false;
    failOnce("MoveFileExW", 1, hasFailed);
    EXPECT_TRUE(says(user.press("OK").dismiss(), "stays as it was"));
    // Without this check the test could pass although the failure was never reached. Both files
    // have to read DRAFT afterwards, so a file that was already replaced must be put back.
    EXPECT_TRUE(hasFailed);
    const WatermarkRecord draft = saved()[0];
    for (const WCHAR* file : {draft.WMFileName, draft.WMColorFile})
        EXPECT_TRUE(says(machine.read(utf8(file)), "\"DRAFT\"")) << utf8(file);
}

TEST_F(WatermarkPage, EachChangeOfTheLetteringReachesTheOverlay) {
    useDraft();
    // Accepts the editor, applies the sheet and reads the overlay that the working settings now
    // name. The sheet stays open, so the changes add up from call to call: "Arial -300" needs the
    // font of the first and the size of the second.
    const auto printed = [&](User& editor) {
        editor.press("OK");
        return machine.read(utf8(user.press("Apply").workingSettings<DriverDevmode>().priv.wcWMFileName));
    };
    EXPECT_TRUE(says(printed(edit().choose("Font", "Arial")), "Arial"));
    EXPECT_TRUE(says(printed(edit().type("Size", "36")), "Arial -300"));
    EXPECT_TRUE(says(printed(edit().check("Bold")), "-300 700"));
    EXPECT_TRUE(says(printed(edit().check("Italic")), "italic"));
    EXPECT_TRUE(says(printed(edit().type("Angle", "90")), "turned by 900"));
    EXPECT_TRUE(says(printed(edit().switchReadingOrder("Text")), "right to left"));
    EXPECT_TRUE(says(printed(edit().type("Darkness", "100")), "#000000"));
    EXPECT_TRUE(says(printed(edit().check("Outline")), "pen 3"));
}

TEST_F(WatermarkPage, ADeletedWatermarkLeavesNoFile) {
    useDraft();
    begin("COPY").press("Add");
    choose("DRAFT").click("Delete");
    EXPECT_EQ(user.items(IDC_WATERMARK_LIST), (std::vector<std::string>{kNone, "COPY"}));
    // After the deletion nothing at all is chosen, not even the entry for no watermark. OK must
    // treat this as none and clear the type.
    EXPECT_EQ(chosen(), "");
    EXPECT_FALSE(user.enabled("Delete"));
    user.press("OK");
    EXPECT_EQ(settings().priv.ulWMType, 0u);
    EXPECT_EQ(savedNames(), "COPY;");
    // DRAFT has lost its pair, and COPY never had one: overlays are made for a watermark once it
    // is chosen for a job, and the one of the trial is not kept.
    EXPECT_EQ(overlayFiles(), 0);
}

TEST_F(WatermarkPage, NothingIsStoredBeforeOkOrApply) {
    useDraft();
    const std::vector<WatermarkRecord> before = saved();
    edit().type("Text", "FINAL").press("Cancel");
    EXPECT_EQ(chosen(), "DRAFT");
    user.click("Delete");
    // Leaving the page and coming back must keep the pending deletion, the new text and the choice
    // of pages, even though none of it is stored.
    begin("COPY").press("Add").check("First page only").open("Fonts").open("Watermarks");
    EXPECT_EQ(chosen(), "COPY");
    EXPECT_TRUE(user.checked("First page only") && user.enabled("Apply"));
    user.press("Cancel");
    // Whole records are compared and not just names, so a changed file name or extent would be
    // noticed too.
    EXPECT_TRUE(saved() == before);
    EXPECT_TRUE(says(overlay(), "\"DRAFT\""));
    EXPECT_EQ(overlayFiles(), 2);
}

TEST_F(WatermarkPage, TheUnsavedSettingsOfOtherPagesSurviveTheOverlayJob) {
    preferences("Job information").check("Send to a destination on the printer instead").type("Destination", "Bindery");
    user.open("Page exceptions").type("New ranges", "3..4").click("Add").choose("Ranges", "3..4").check("All pages");
    user.choose("Medium", "Blue").click("Apply to pages");
    user.open("Watermarks");
    // The temporary settings file can't be created in this test. The trial must still run, and the
    // entries made on other pages must still be in the sheet and reach the jobs.
    machine.fail("CreateFileW", ERROR_DISK_FULL, "tempsetting");
    begin("DRAFT").press("Add");
    EXPECT_EQ(machine.printed().size(), 1u) << "the trial";
    EXPECT_EQ(user.open("Job information").text("Destination"), "Bindery");
    user.press("OK");
    EXPECT_TRUE(says(overlay(), "\"DRAFT\""));
    EXPECT_TRUE(says(nextJob(), "Bindery"));
    EXPECT_TRUE(says(nextJob(), "(Blue)"));
}

// A settings file has no place for a range that has no settings yet, and keeps the others in another order.
TEST_F(WatermarkPage, TheTrialLeavesThePageExceptionsAsTheyAre) {
    preferences("Page exceptions").type("New ranges", "3..4 7..9").click("Add");
    user.choose("Ranges", "3..4").check("All pages").choose("Medium", "Blue").click("Apply to pages");
    user.click(IDC_EXC_LAYOUT_PANEL).click("One-sided").click("180 degrees").click(IDC_EXC_LAYOUT_APPLY).dismiss();
    // Taken before the trial as the yardstick, line by line and in order, since both the content
    // and the order must come through.
    const std::vector<std::string> exceptions = user.click(IDC_EXC_SUMMARY_PANEL).items(IDC_EXC_SUMMARY_LIST);
    EXPECT_EQ(exceptions.size(), 3u);

    user.open("Watermarks");
    begin("DRAFT").press("Add").open("Page exceptions");
    // Only 3..4 was chosen for settings above, so 7..9 is the range that would vanish if the
    // exceptions were written to a file and read back.
    EXPECT_EQ(user.items("Ranges"), (std::vector<std::string>{"3..4", "7..9"}));
    EXPECT_EQ(user.click(IDC_EXC_SUMMARY_PANEL).items(IDC_EXC_SUMMARY_LIST), exceptions);
}

TEST_F(WatermarkPage, TheDefaultSettingsTakeBackAChoiceThatWasNotApplied) {
    open();
    begin("DRAFT")
        .press("Add")
        .open("Summary and templates")
        .choose("Template", "Default settings")
        .click("Use")
        .press("OK");
    // The template takes back the choice of DRAFT but not the text itself, which remains in the
    // list for later use.
    EXPECT_EQ(settings().priv.ulWMType, 0u);
    EXPECT_EQ(savedNames(), "DRAFT;");
}

TEST_F(WatermarkPage, NoTextCostsTheWatermarksAfterIt) {
    open();
    // The list is kept in a section of an INI file, where blanks, quotes, a leading semicolon, an
    // equals sign and brackets have a meaning of their own. None of them may end the section or
    // hide the entries that follow.
    for (const char* text : {" ", "\"\"", ";a=b", "[Watermarks]"})
        begin(text).press("Add");
    begin("").paste("Text", "\tA\r\nB").press("Add");
    begin("DRAFT").press("Add");
    // The names are taken as the list shows them before saving. Whatever the editor has made of
    // the tab and the line break, the same must come back after reading, in the same order.
    const std::vector<std::string> names = user.items(IDC_WATERMARK_LIST);
    user.press("OK");
    EXPECT_EQ(reopen().items(IDC_WATERMARK_LIST), names);
    EXPECT_EQ(chosen(), "DRAFT");
}

TEST_F(WatermarkPage, SaysWhenTheJobWouldLackItsWatermarkAndMakesItTheNextTime) {
    // The name of the failing call serves as the text, so the overlay found at the end of each
    // round can't be one left from the round before.
    for (const char* call : {"CreateDCW", "StartDocW", "EndDoc"}) {
        save({});
        open();
        machine.fail(call, ERROR_NOT_ENOUGH_MEMORY);
        EXPECT_TRUE(says(begin(call).press("Add").press("OK").dismiss(), "printed without it"));
        // The job keeps its type although the overlay is missing. That is what lets the next OK,
        // without any change by the user, see that an overlay is due and make it.
        EXPECT_EQ(settings().priv.ulWMType, kOverlay);
        EXPECT_EQ(overlay(), "");

        machine.failNothing();
        reopen().press("OK");
        EXPECT_TRUE(says(overlay(), call));
        EXPECT_TRUE(says(overlay(), "overlay of " + std::to_string(settings().priv.ulWMWidth)));
    }
}

TEST_F(WatermarkPage, AFullDiskCostsNoSavedWatermark) {
    machine.write(folder() + "Logo.bmp", "the only copy");
    save({imageWatermark(u"Logo", "C:\\Logo.png", folder() + "Logo.bmp")});
    open();
    choose("Logo").click("Delete");
    // Neither the overlay nor the list can be written now. The list on disk therefore still names
    // Logo, and its bitmap has to stay with it.
    machine.leaveDiskSpace(0).fail("WritePrivateProfileSectionW", ERROR_DISK_FULL);
    begin("DRAFT").press("Add").press("Apply").dismiss();  // the Job page speaks first
    EXPECT_TRUE(says(user.dismiss(), "watermarks could not be saved"));
    EXPECT_EQ(savedNames(), "Logo;");
    EXPECT_TRUE(machine.has(folder() + "Logo.bmp"));
    EXPECT_EQ(overlayFiles(), 0);

    machine.failNothing();
    // The second attempt carries out what is still pending: the list is saved without Logo, and
    // its bitmap goes with it.
    user.check("First page only").press("OK");
    EXPECT_EQ(savedNames(), "DRAFT;");
    EXPECT_TRUE(says(overlay(), "\"DRAFT\""));
    EXPECT_FALSE(machine.has(folder() + "Logo.bmp"));
}

TEST_F(WatermarkPage, AListThatCouldNotBeSavedIsSavedWhenTheSheetCloses) {
    open();
    machine.fail("WritePrivateProfileSectionW", ERROR_SHARING_VIOLATION);
    begin("DRAFT").press("Add").press("Apply").dismiss();
    machine.failNothing();
    // Nothing was changed since the failed Apply, so the sheet has to remember by itself that the
    // list is still unsaved.
    user.press("OK");
    EXPECT_EQ(savedNames(), "DRAFT;");
}

TEST_F(WatermarkPage, AListThatCouldNotBeReadIsNotOverwritten) {
    save({textWatermark(u"COPY")});
    // The page opens with a list it could not read. Writing its own entries then would wipe out
    // COPY, so Apply must refuse until the stored list can be read again; OK then puts DRAFT
    // before COPY instead of replacing it.
    machine.fail("GetPrivateProfileSectionW", ERROR_SHARING_VIOLATION, "[Watermarks]");
    open();
    EXPECT_TRUE(says(begin("DRAFT").press("Add").press("Apply").dismiss(), "could not be saved"));
    machine.failNothing();
    EXPECT_EQ(savedNames(), "COPY;");
    user.press("OK");
    EXPECT_EQ(savedNames(), "DRAFT;COPY;");
}

TEST_F(WatermarkPage, TwoSheetsKeepWhatEachHasChanged) {
    save({textWatermark(u"DRAFT"), textWatermark(u"COPY"), textWatermark(u"SECRET")});
    open();
    choose("DRAFT");
    // A second sheet on the same printer. It saves while the first is open and still shows the
    // three old entries, so the first one's OK must combine its own changes with a list that has
    // moved on.
    User other;
    other.openPreferences(printerName()).open("Watermarks").choose(IDC_WATERMARK_LIST, "DRAFT").click("Delete");
    other.choose(IDC_WATERMARK_LIST, "COPY").click("Delete");
    other.choose(IDC_WATERMARK_LIST, "SECRET").click("Edit").in("Edit Watermark").type("Text", "TOP SECRET");
    other.press("OK").click("New").in("New Watermark").type("Text", "PROOF").press("Add").press("OK");

    EXPECT_EQ(savedNames(), "TOP SECRET;PROOF;");
    begin("FINAL").press("Add");
    choose("DRAFT").press("OK");
    // The first sheet has added FINAL and chosen DRAFT, so both are kept, DRAFT even though the
    // other sheet deleted it. COPY and SECRET were not touched here, so for them the other sheet's
    // deletion and new name stand.
    EXPECT_EQ(savedNames(), "DRAFT;FINAL;TOP SECRET;PROOF;");
    EXPECT_TRUE(says(overlay(), "\"DRAFT\""));
}

TEST_F(WatermarkPage, TwoSheetsThatPrintAWatermarkForTheFirstTimeListItOnce) {
    save({textWatermark(u"DRAFT"), textWatermark(u"COPY")});
    open();
    User other;
    other.openPreferences(printerName()).open("Watermarks").choose(IDC_WATERMARK_LIST, "DRAFT").press("OK");
    // The first OK has given the stored DRAFT its overlay, so it no longer equals the copy held in
    // this sheet. It must still be recognised as the same entry, with one pair of files between
    // the two sheets.
    choose("DRAFT").press("OK");
    EXPECT_EQ(savedNames(), "DRAFT;COPY;");
    EXPECT_EQ(overlayFiles(), 2);
}

TEST_F(WatermarkPage, DeletesNoPictureOfSomebodyElse) {
    // The path begins with the printer's own folder but leads out of it again, so comparing the
    // beginning of the text would not be enough to tell whose file it is.
    const std::string outside = folder() + "..\\Outside.bmp";
    for (const std::string& file : {folder() + "Own.png", folder() + "Own.bmp", outside, std::string("C:\\Thesis.doc")})
        machine.write(file, "precious");
    save({imageWatermark(u"Own", folder() + "Own.png", folder() + "Own.bmp"),
          imageWatermark(u"Thesis", "C:\\Thesis.doc", "C:\\Thesis.doc"), imageWatermark(u"Outside", outside, outside)});
    open();
    for (const char* name : {"Own", "Thesis", "Outside"})
        choose(name).click("Delete");
    user.press("OK");
    // Just the bitmap made for the watermark goes. The picture it came from stays, even though it
    // lies in the same folder.
    EXPECT_FALSE(machine.has(folder() + "Own.bmp"));
    EXPECT_TRUE(machine.has(folder() + "Own.png"));
    EXPECT_TRUE(machine.has("C:\\Thesis.doc"));
    EXPECT_TRUE(machine.has(outside));
}

TEST_F(XpsWatermarkPage, DeletesOnlyItsOwnFontsAndPictures) {
    std::vector<WatermarkRecord> records;
    // Each place adds a text with a font file and a picture, four records in all. The pairs differ
    // only in the folder, which must decide what may be deleted.
    for (const std::string& place : {folder(), std::string("C:\\")}) {
        machine.write(place + "Font.ttf", "font").write(place + "Logo.png", "picture");
        SetFieldText(records.emplace_back(textWatermark(u"DRAFT")).WMFontFile, wide(place + "Font.ttf"));
        records.emplace_back(imageWatermark(u"Logo", place + "Logo.png")).WMBmp = 1;
    }
    save(records);
    open();
    // Entry 0 is the one for no watermark. Deleting from the bottom up keeps the remaining numbers
    // valid and leaves entry 1, the text whose font lies in the printer's folder.
    for (const int item : {4, 3, 2})
        user.choose(IDC_WATERMARK_LIST, item).click("Delete");
    choose("DRAFT");
    // The outline makes the stored font file useless, so the edit has to clear its name and remove
    // the file, without the watermark being deleted.
    edit().check("Outline").press("OK").press("OK");
    EXPECT_FALSE(machine.has(folder() + "Font.ttf") || machine.has(folder() + "Logo.png"));
    EXPECT_TRUE(machine.has("C:\\Font.ttf") && machine.has("C:\\Logo.png"));
    EXPECT_EQ(utf8(saved().at(0).WMFontFile), "");

    // This pipeline draws the text itself.
    EXPECT_EQ(settings().priv.ulWMType, DWORD{WatermarkFlag::text | WatermarkFlag::outline | WatermarkFlag::overPage});
    EXPECT_EQ(utf8(FieldText(settings().priv.extension.WMString)), "DRAFT");
    EXPECT_EQ(overlayFiles(), 0);
    reopen();
    EXPECT_EQ(chosen(), "DRAFT");
}

TEST_F(XpsWatermarkPage, TakesATextOfAnyScriptWithoutAQuestion) {
    open();
    begin("Черновик").check("Bold").check("Italic").press("Add").press("OK");
    EXPECT_EQ(utf8(FieldText(settings().priv.extension.WMString)), "Черновик");

    reopen().choose(IDC_WATERMARK_LIST, kNone).press("OK");
    // With this printer the lettering is part of the settings, so a choice of none must clear the
    // extension as well and not leave colour or style behind.
    const DevmodeExtension text = settings().priv.extension;
    EXPECT_EQ(text.WMColor + text.WMBold + text.WMItalic, 0u);
}

TEST_F(XpsWatermarkPage, ShowsAWatermarkThatOnlyTheDocumentHas) {
    open();
    begin("DRAFT").choose("Placement", "Top").type("Move up", "-1").press("Add").press("OK");
    // This copy carries the text at 72 points with it. The list changes to 36 points next, so the
    // two no longer match.
    DriverDevmode other = settings();
    reopen();
    edit().type("Size", "36").press("OK").press("OK");

    DriverDevmode merged = {};
    merge(request(DM_IN_BUFFER | DM_OUT_BUFFER, &merged, &other));  // as every application does
    user.openPreferences(printerName(), {.settings = &merged.pub}).open("Watermarks");
    EXPECT_EQ(chosen(), "DRAFT");
    user.check("First page only").press("OK");
    EXPECT_EQ(settings().priv.sWMPages, WatermarkPages::first);
    EXPECT_EQ(settings().priv.extension.WMPtSize, 72);
    EXPECT_EQ(settings().priv.usWMPlacement, WatermarkPlacement::top);
    EXPECT_EQ(settings().priv.ptlWMPosition.y, 600);
    // Since the settings hold the whole text, the old document keeps its own version. The page
    // finds no equal entry, lists the document's one as a second DRAFT and saves it on OK.
    EXPECT_EQ(savedNames(), "DRAFT;DRAFT;");

    // Two of the same text are told apart by their place.
    reopen();
    begin("DRAFT").type("Size", "36").press("Add").press("OK");
    reopen().check("Every page").press("OK");
    // Two of the three entries now have 36 points: the edited one at the top and the new one in
    // the centre. Had the page picked by text and size alone, the top one could have come back.
    EXPECT_EQ(settings().priv.usWMPlacement, WatermarkPlacement::center);
}

TEST_F(XpsWatermarkPage, OffersWatermarksWithoutAnOverlayToOtherDialogs) {
    save({textWatermark(u"DRAFT")});
    TestSheet sheet({.table = kOnlyPage}, printerName());
    User& clerk = sheet.open();
    // The list is refilled as another dialog would do it, without the entry for no watermark. The
    // filter must let DRAFT through although this printer makes no overlay for it.
    WatermarkFillList(sheet.page(), IDC_WATERMARK_LIST, ListedWatermarks::withOverlay);
    EXPECT_EQ(clerk.items(IDC_WATERMARK_LIST), std::vector<std::string>{"DRAFT"});
}

TEST_F(RasterWatermarkPage, ShowsAndPrintsAnImageUnlessItIsDamaged) {
    BitmapFile stripes = redCornerBitmap(BitmapKind::oneBit);
    stripes.info.biWidth = stripes.info.biHeight = 1600;
    // A row of 1600 pixels at one bit each takes 200 bytes, and there are 800 rows of each colour.
    // Rows are stored from the bottom up, so the first half of the data is the lower half of the
    // picture.
    stripes.pixels = std::string(200 * 800, '\0') + std::string(200 * 800, '\xFF');  // blue below red
    const std::string bitmap = stripes.bytes();
    // Sixty bytes end the second file before its pixels, as the two headers alone take 54. Its
    // header still promises the full size, which must not be believed.
    machine.write("C:\\Logo.bmp", bitmap).write("C:\\Damaged.bmp", bitmap.substr(0, 60));
    save({imageWatermark(u"Logo", "C:\\Logo.png", "C:\\Logo.bmp"), imageWatermark(u"Damaged", "C:\\Damaged.bmp")});
    open();
    choose("Logo");
    EXPECT_GT(pixels(RGB(255, 0, 0)), 500);
    keepPicture("ImageWatermark");
    user.press("OK");
    EXPECT_TRUE(says(overlay(), "image of 1600 1600 pixels at 0 0, 3200 1600 dots"));

    reopen();
    choose("Damaged");
    EXPECT_LT(pixels(RGB(255, 0, 0)), 10);
    EXPECT_TRUE(says(user.press("OK").dismiss(), "printed without it"));
    EXPECT_EQ(overlay(), "");
    // The damaged picture costs the job its watermark but not its place in the list.
    EXPECT_EQ(savedNames(), "Logo;Damaged;");
}

TEST_F(RasterWatermarkPage, ShowsAndPrintsATextInItsColourOnTheDocumentsPaper) {
    WatermarkRecord red = textWatermark(u"MMMMMMMMMMMMM");  // wider than a standing page
    red.WMColor = RGB(255, 0, 0);
    red.WMAngle = 0;
    save({red});
    // Opens a document with fresh default settings in the given orientation, counts the red pixels
    // of the preview and closes with OK, so that each call also prints.
    const auto inkOn = [&](SHORT orientation) {
        DriverDevmode document = defaultSettings();
        document.pub.dmOrientation = orientation;
        user.openPreferences(printerName(), {.settings = &document.pub})
            .open("Watermarks")
            .choose(IDC_WATERMARK_LIST, 1);
        const int ink = pixels(red.WMColor);
        user.press("OK");
        return ink;
    };
    const int standing = inkOn(DMORIENT_PORTRAIT);
    // The text is too wide for the upright page and is cut off there. On the lying page more of it
    // fits, so the ink must grow by more than a quarter.
    EXPECT_GT(inkOn(DMORIENT_LANDSCAPE), standing * 5 / 4);
    EXPECT_TRUE(says(overlay(), "#FF0000"));
    EXPECT_EQ(overlayFiles(), 1);
}

TEST_F(RasterWatermarkPage, CentresALyingSheetUnlessTheWatermarkIsMoved) {
    WatermarkRecord centred = textWatermark(u"HERE"), moved = centred;
    centred.WMColor = moved.WMColor = RGB(255, 0, 0);
    // A hundredth of a millimetre can't be seen in the preview, so any visible difference between
    // the two comes from the rule that an offset turns the centring off.
    moved.WMPositionX = 1;
    save({centred, moved});
    DriverDevmode document = defaultSettings();
    document.pub.dmOrientation = DMORIENT_LANDSCAPE;
    user.openPreferences(printerName(), {.settings = &document.pub}).open("Watermarks");
    // Searches from the top for the first row that has the ink colour. The check against the
    // height ends the search when there is none.
    const auto topOfInk = [&](int entry) {
        const Image picture = pictureOf(user.choose(IDC_WATERMARK_LIST, entry).window());
        int y = 0;
        while (y < picture.height() && std::ranges::count(picture.row(y), pixelOf(moved.WMColor)) == 0)
            ++y;
        return y;
    };
    EXPECT_GT(topOfInk(2), topOfInk(1) + 20);
}

TEST(ColorWatermark, HasAGreyOverlayAndOneInColour) {
    SettingsPrinter press;
    WatermarkRecord red = textWatermark(u"DRAFT");
    red.WMColor = RGB(255, 0, 0);
    red.WMTransparency = -1;
    ASSERT_TRUE(SettingsWriteWatermarks(press.handle.get(), std::span(&red, 1)));
    const LoadedLibrary module(utf8(GetUiModulePath(press.handle.get())));
    RenderModule(module, press.handle.get()).serveDeviceContexts();

    TestSheet sheet({.table = kOnlyPage});
    sheet.open().choose(IDC_WATERMARK_LIST, "DRAFT").press("Apply");
    // Apply fills in the names of the overlay files, so the record is fetched again from the sheet
    // before they are used.
    red = sheet.context().watermarks[0];
    EXPECT_TRUE(says(press.machine.read(utf8(red.WMFileName)), "#494949"));
    EXPECT_TRUE(says(press.machine.read(utf8(red.WMFileName)), "escape 4997"));
    EXPECT_TRUE(says(press.machine.read(utf8(red.WMColorFile)), "#FF0000"));
    EXPECT_EQ(utf8(sheet.settings().priv.wcWMFileName), utf8(red.WMColorFile));

    // Somebody tidies the folder.
    DeleteFileW(red.WMColorFile);
    // A change of pages alone needs no new overlay. It is the missing file that must be noticed
    // here and made again.
    sheet.user.check("First page only").press("Apply");
    EXPECT_TRUE(says(press.machine.read(utf8(sheet.settings().priv.wcWMFileName)), "#FF0000"));
}

TEST_F(WatermarkPage, OneFromSavedSettingsIsUsableBeforeThePageWasShownAndCanBeSaved) {
    WatermarkRecord foreign = textWatermark(u"SECRET");
    SetFieldText(foreign.WMFace, u"Not here");
    // The record names somebody's document as its overlay and carries a resolution and an extent
    // that don't suit this printer. None of this may be taken over or acted upon.
    SetFieldText(foreign.WMFileName, u"C:\\Thesis.doc");
    foreign.WMResolution = 300;
    foreign.WMWidth = foreign.WMHeight = 1;
    machine.write("C:\\Thesis.doc", "precious");

    TestSheet sheet({.table = kOnlyPage}, printerName());
    // This runs before the page is shown, so loading the settings must leave the watermark ready
    // for the job without the page's help: the resolution is already 600 and no longer the 300 of
    // the file.
    User& colleague = sheet.open([&](SheetContext& context) {
        DriverDevmode theirs = *context.devmode;
        theirs.priv.ulWMType = kOverlay;
        SetFieldText(theirs.priv.wcWMFileName, foreign.WMFileName);
        EXPECT_TRUE(
            SettingsWriteFile(u"C:\\Theirs.qst", u"Theirs", *context.config, theirs, std::span(&foreign, 1), {}));
        EXPECT_TRUE(SettingsLoadFile(u"C:\\Theirs.qst", context, Slot::watermarks));
        EXPECT_EQ(context.devmode->priv.sWMResolution, 600);
    });
    EXPECT_EQ(colleague.text(IDC_WATERMARK_LIST), "SECRET");
    colleague.click("New").in("New Watermark").type("Text", "DRAFT").press("Add").press("Apply");
    EXPECT_EQ(savedNames(), "SECRET;DRAFT;");

    WatermarkFillList(sheet.page(), IDC_WATERMARK_LIST, ListedWatermarks::withOverlay);
    EXPECT_EQ(colleague.items(IDC_WATERMARK_LIST), (std::vector<std::string>{"SECRET", "DRAFT"}));
    colleague.choose(IDC_WATERMARK_LIST, "SECRET").click("Delete");
    colleague.click("New").in("New Watermark").type("Text", "COPY").press("Add");
    // COPY has been added but not applied and so has no overlay yet, and SECRET is deleted, though
    // not yet in the saved list. The refilled list must leave out both.
    WatermarkFillList(sheet.page(), IDC_WATERMARK_LIST, ListedWatermarks::withOverlay);
    EXPECT_EQ(colleague.items(IDC_WATERMARK_LIST), std::vector<std::string>{"DRAFT"});
    colleague.press("OK");
    // Deleting SECRET must not reach the file whose name it brought along.
    EXPECT_TRUE(machine.has("C:\\Thesis.doc"));
}
