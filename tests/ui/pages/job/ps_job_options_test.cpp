/*
 * Drives the PostScript options dialog as a user would and compares what it shows with the private
 * part of the working devmode. The tests go from the sheet's Job page into the dialog, end it with
 * OK, Cancel or Escape, and read the flags and numbers back. The OK of the dialog and the OK of
 * the sheet are separate steps, so a test that wants to see what is saved has to press both and
 * open the sheet again. The last test runs a small modal dialog by itself and checks its results.
 */
#include "ids/ps_job_options.h"

#include "ui/pages/job/two_choice_dialog.h"
#include "ui/print_shop.h"
#include "ui/test_sheet.h"

using namespace platform;

namespace {

struct PostScriptJobOptions : testing::Test, PrintShop {
    User& options() { return user.click("PostScript options").in("PostScript Options"); }
    User& open() {
        preferences("Job");
        return options();
    }
    // Refers to the live settings and is no copy, so each call sees the present state and a test
    // can plant a bit through it.
    const PrivateDevmode& working() const { return user.workingSettings<DriverDevmode>().priv; }
    DWORD flags() const { return working().ulLanguageFeatures; }
    // Frequency and angle are kept in tenths: 150.0 lines and 22.5 degrees read as 1500 and 225.
    std::tuple<int, int, int> screen() const {
        return {working().extension.bHTUser, working().sHalftoneFrequency, working().sHalftoneAngle};
    }
};

}  // namespace

TEST_F(PostScriptJobOptions, EveryBoxHasItsFlag) {
    const struct {
        const char* box;
        DWORD flag;
        bool isSaved;  // for other documents too
    } rows[] = {
        {"Compress images", 1, true},
        {"Allow pass-through of PostScript", 2, true},
        {"Print PostScript errors", 4, true},
        {"Mirror image", 8, false},
        {"Negative", 16, false},
        {"Before the job", 32, true},
        {"After the job", 64, true},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.box);
        // Some boxes are checked while their flag is clear, such as "Compress images". A set flag
        // therefore means "not as usual" and not "checked".
        const bool usual = open().checked(row.box);
        const DWORD before = flags();
        user.click(row.box).press("OK");
        EXPECT_EQ(flags(), before | row.flag);
        EXPECT_NE(options().checked(row.box), usual);
        // Cancel ends the dialog that was opened again just to look at the box.
        user.press("Cancel").press("OK");

        // What was saved is in force as soon as the dialog has been open.
        EXPECT_EQ(open().checked(row.box) != usual, row.isSaved);
        EXPECT_EQ(flags(), row.isSaved ? before | row.flag : before);
        // A saved flag would still be set in the next row, so the box is clicked back to its usual
        // state.
        if (row.isSaved) user.click(row.box);
        user.press("OK");
        EXPECT_EQ(flags(), before);
        user.press("OK");
    }
}

TEST_F(PostScriptJobOptions, StoresFormatAdjustmentsAndScreen) {
    constexpr DWORD kOtherFlag = 0x400;
    EXPECT_EQ(open().text("PostScript level"), "Level 3");
    // Planted while the dialog is open and tied to none of its boxes. OK has to change its own
    // bits only and leave this one standing.
    const_cast<PrivateDevmode&>(working()).ulLanguageFeatures |= kOtherFlag;
    EXPECT_FALSE(user.enabled("Lines per inch") || user.enabled("Angle in degrees"));
    // "Custom" has to be checked before the two screen edits are used, since they are disabled
    // until then.
    user.choose("Output format", "Portable (DSC)").type("Contrast", "-12").spin("Brightness", 3).check("Custom");
    EXPECT_EQ(user.text("Lines per inch") + " " + user.text("Angle in degrees"), "60.0 45.0");
    // One step of the spin button is a tenth: 22.4 becomes 22.5, stored as 225.
    user.type("Lines per inch", "150").type("Angle in degrees", "22.4").spin("Angle in degrees", 1);
    user.press("OK");
    EXPECT_EQ(flags() & 0xFFFF, 256 | kOtherFlag);
    EXPECT_EQ(std::tuple(working().sContrast, working().sBrightness), std::tuple(-12, 3));
    EXPECT_EQ(screen(), std::tuple(1, 1500, 225));

    user.press("OK").reopen();
    EXPECT_EQ(options().text("Output format"), "Portable (DSC)");
    EXPECT_EQ(user.text("Contrast"), "-12");
    EXPECT_EQ(user.text("Lines per inch"), "150.0");
    EXPECT_EQ(user.text("Angle in degrees"), "22.5");
    // The formats exclude each other, so 128 replaces the earlier 256. "Printer's own" sets the
    // stored frequency and angle back to 0 and does not just clear the switch.
    user.choose("Output format", "Encapsulated (EPS)").check("Printer's own").press("OK");
    EXPECT_EQ(flags() & LanguageFeature::kFormats, 128u);
    EXPECT_EQ(screen(), std::tuple(0, 0, 0));
}

TEST_F(PostScriptJobOptions, KeepsNumbersWithinTheirLimits) {
    const struct {
        const char *edit, *typed, *shown;
    } rows[] = {
        {"Contrast", "75", "50"},           {"Brightness", "-51", "-50"},       {"Lines per inch", "1.5", "4.0"},
        {"Lines per inch", "2\t", "4.0"},   {"Lines per inch", "601", "600.0"}, {"Angle in degrees", "360.1", "360.0"},
        {"Angle in degrees", "-10", "0.0"},
    };
    open().check("Custom");
    for (const auto& row : rows)
        EXPECT_EQ(user.type(row.edit, row.typed).text(row.edit), row.shown) << row.typed;
    // The first row left the contrast at its upper limit of 50, which a further step must not
    // pass.
    EXPECT_EQ(user.spin("Contrast", 1).text("Contrast"), "50");
    // Enter is pressed with the number still out of range. The lower limit of 4.0 applies here too
    // and is stored as 40; the angle is 0 from the last row.
    user.type("Lines per inch", "1\n");
    EXPECT_EQ(screen(), std::tuple(1, 40, 0));
}

TEST_F(PostScriptJobOptions, CancelUndoesAllButPassThrough) {
    open();
    const DWORD before = flags();
    user.check("Negative").type("Contrast", "9").uncheck("Allow pass-through of PostScript").key(VK_ESCAPE);
    // The flag is set when pass-through is not allowed. It outlives Escape, while "Negative" and
    // the contrast go back.
    EXPECT_EQ(flags(), before | LanguageFeature::noPassThrough);
    EXPECT_EQ(working().sContrast, 0);
    EXPECT_FALSE(options().checked("Allow pass-through of PostScript"));
}

TEST_F(PostScriptJobOptions, DefaultsResetTheWholeDevmodeUnlessTheyAreCancelled) {
    preferences("Job").type("Copies", "25").choose("Paper size", "A3").choose("Pages per sheet", "4");
    // A copy, because the working settings change below. The comparison covers every byte,
    // including what was set on the Job page outside the dialog.
    const DriverDevmode before = user.workingSettings<DriverDevmode>();
    options().click("Defaults").press("Cancel");
    EXPECT_EQ(std::memcmp(&user.workingSettings(), &before, sizeof before), 0);
    EXPECT_EQ(user.text("Copies") + " " + user.text("Paper size") + " " + user.text("Pages per sheet"), "25 A3 4");

    options().check("Mirror image").uncheck("Compress images").type("Contrast", "9").check("Custom").press("OK");
    // The controls show the defaults at once, but the working devmode takes them only with the OK
    // below.
    options().click("Defaults");
    EXPECT_TRUE(user.checked("Compress images") && user.checked("Printer's own"));
    EXPECT_FALSE(user.checked("Mirror image") || user.checked("Custom") || user.enabled("Lines per inch"));
    EXPECT_EQ(user.text("Lines per inch") + " " + user.text("Angle in degrees"), "60.0 45.0");

    user.press("OK");
    const DriverDevmode defaults = defaultSettings();
    EXPECT_EQ(std::memcmp(&user.workingSettings(), &defaults, sizeof defaults), 0);
    EXPECT_EQ(user.text("Paper size") + " " + user.text("Pages per sheet"), "Letter 1");
    EXPECT_EQ(user.text("Copies"), "1");
    user.press("OK");
    EXPECT_TRUE(says(nextJob(), "numcopies(1)"));
}

TEST(TwoChoiceDialog, EndsWithTheChoice) {
    const SettingsPrinter press(withTestPages());
    INT_PTR result = 0;
    TestSheet sheet;
    const Dialog page = sheet.open().pageWindow();
    // The modal call returns when the dialog ends, and only then is the result written. Each
    // expectation must therefore follow the press that closes the dialog.
    const auto ask = [&]() -> User& {
        return sheet.user.run([&] { result = RunModalDialog(page, IDD_TWO_CHOICE, TwoChoiceDialogProc); }).in("Choose");
    };
    ask().press("OK");
    EXPECT_EQ(result, 1);
    ask().check("Second choice").press("OK");
    EXPECT_EQ(result, 2);
    ask().press("Cancel");
    EXPECT_EQ(result, -1);
}
