/*
 * Checks how the image page turns typed, pasted and stepped lengths into shifts and borders, and
 * how these reach the settings and the printed job. ImageStory goes the whole way from the sheet
 * to the PostScript, while the ImagePage tests look at the fields on one side and at the
 * controller, through the UiGet functions, on the other. Lengths are held in points, 72 to the
 * inch, whatever unit a group shows. comeBackTo("Image") is used where the page has to fill its
 * fields from the controller again.
 */
#include "ids/image_align_page.h"

#include <cmath>

#include "controller/facade/current_controller.h"
#include "controller/facade/image_placement.h"
#include "ui/pages/image_align_page.h"
#include "ui/pages/job_sheet.h"
#include "ui/print_shop.h"

using namespace platform;

namespace {

struct ImagePage : JobSheetTest {
    // Both groups start switched off with their fields disabled, so they are turned on before any
    // test types into them.
    ImagePage() { user.open("Image").check(IDC_ALIGN_ON).check(IDC_ERASE_ON); }

    // One paste: the field, the text put into it, the text it then shows, and how many beeps that
    // costs.
    struct Entry {
        int edit;
        const char *pasted, *shown;
        int beeps;
    };
    void expectEntries(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries) {
            // The machine's count of beeps runs on through the whole test, so each row compares it
            // with the count just before its own paste.
            const int before = machine.beeps();
            EXPECT_EQ(user.paste(entry.edit, entry.pasted).text(entry.edit), entry.shown) << entry.pasted;
            EXPECT_EQ(machine.beeps() - before, entry.beeps) << entry.pasted;
        }
    }

    // The back borders in hundredths of an inch, in the order top, left, bottom, right. Rounding
    // to whole numbers lets the tests compare them exactly.
    static std::array<double, 4> mirroredBorders() {
        std::array borders = CurrentController()->getEdgeEraseBackValues(PlacementUnit::inches);
        for (double& width : borders)
            width = std::round(width * 100);
        return borders;
    }
};

constexpr int kShift = IDC_ALIGN_FRONT_X, kBorder = IDC_ERASE_FRONT_TOP;

}  // namespace

TEST(ImageStory, ShiftsAndBordersReachThePrinter) {
    PrintShop shop;
    User& user = shop.preferences("Image");
    EXPECT_FALSE(user.enabled("Front > Horizontal") || user.enabled("Back > Top") || user.enabled("Clear shifts"));
    user.check(IDC_ALIGN_ON).uncheck(IDC_ALIGN_SAME_ON_BACK).check(IDC_ERASE_ON).uncheck(IDC_ERASE_SAME_ON_BACK);
    user.type("Front > Horizontal", "0.5").type("Front > Vertical", "-0.25");
    user.type("Back > Horizontal", ".1").type("Back > Vertical", "0.75");
    user.type("Front > Top", "0.1")
        .type("Front > Left", "0.2")
        .type("Front > Bottom", "0.3")
        .type("Front > Right", "0.4");
    user.click("180 degrees").check("Resolution enhancement");
    // The newline is Enter in the last field. It closes the sheet, and the 1 typed just before it
    // must still arrive, as the 72.00 in the job.
    user.type("Back > Top", "0.5").type("Back > Left", "0.6").type("Back > Bottom", "0.7").type("Back > Right", "1\n");
    ASSERT_FALSE(user.isOpen());

    const std::string job = shop.nextJob();
    // Inches times 72, front before back: 0.5 gives 36.00, -0.25 gives -18.00, 0.1 gives 7.20 and
    // 0.75 gives 54.00.
    EXPECT_TRUE(says(job, "%QVXEngineImageAlign: 36.00 -18.00 7.20 54.00"));
    // The order is left, right, top, bottom, first for the front and then for the back. It differs
    // from the order of typing: the front's 0.2, 0.4, 0.1 and 0.3 give 14.40, 28.80, 7.20 and
    // 21.60.
    EXPECT_TRUE(says(job, "%QVXEngineEdgeErase: 14.40 28.80 7.20 21.60 43.20 72.00 36.00 50.40"));
    EXPECT_TRUE(says(job, "%QVXRotation: 180"));
    EXPECT_TRUE(says(job, "%QVXEngineGRET: on"));

    shop.reopen("Image");
    EXPECT_EQ(user.text("Front > Vertical"), "-0.25");
    EXPECT_EQ(user.text("Back > Bottom"), "0.70");
    EXPECT_TRUE(user.checked("180 degrees") && user.checked("Resolution enhancement"));

    user.uncheck(IDC_ERASE_ON).click("Clear shifts").press("Cancel");
    EXPECT_EQ(shop.nextJob(), job);
    shop.reopen("Image").uncheck(IDC_ERASE_ON).click("Clear shifts").press("OK");
    // The shifts are cleared but still switched on, so their line is printed with zeros. The
    // borders are switched off, and their line is left out.
    EXPECT_TRUE(says(shop.nextJob(), "%QVXEngineImageAlign: 0.00 0.00 0.00 0.00"));
    EXPECT_FALSE(says(shop.nextJob(), "EdgeErase"));
}

TEST_F(ImagePage, MakesALengthOfAnyText) {
    // A number beyond the limit is set to the limit without a sound, whereas text with characters
    // that do not belong there beeps once and keeps what could be read. So "0.85" silently becomes
    // 0.80, and "0.2.5" becomes 0.20 with a beep. A border cannot be negative, so even the minus
    // sign of "-0.5" counts as a wrong character.
    expectEntries({
        {kShift, "0.85", "0.80", 0},
        {kShift, "0.805", "0.805", 0},  // less than a step beyond the limit
        {kShift, "-0.81", "-0.81", 0},
        {kShift, "-0.82", "-0.80", 0},
        {kShift, "-", "-", 0},  // on the way to a number
        {kShift, "1,2", "0.80", 0},
        {kShift, "0.2.5", "0.20", 1},
        {kShift, "0.12567", "0.13", 1},
        {kShift, "0,2.5", "0.20", 1},
        {kShift, " 0.5", "0.50", 1},
        {kShift, "nan", "0.00", 1},
        {kShift, "-9e99", "-0.80", 1},
        {kShift, "半分", "0.00", 1},
        {kBorder, "1.5", "1.00", 0},
        {kBorder, "-0.5", "0.00", 1},
        {kBorder, "abc", "0.00", 1},
        {kBorder, "0.119", "0.11", 1},
    });
    user.click(IDC_ALIGN_MILLIMETRES).click(IDC_ERASE_MILLIMETRES);
    expectEntries({
        {kShift, "-25", "-20.32", 0},
        {kShift, "-10.259", "-10.25", 1},
        {kShift, "1234x", "20.32", 1},  // not 1.23, from "1,234.00"
        {kBorder, "26", "25.40", 0},
        {kBorder, "12.349", "12.34", 1},
    });
    // The last shift was limited to 20.32 mm, which is 0.8 inch, or 57.6 points.
    EXPECT_NEAR(UiGetImageAlignment().points[0], 57.6, 0.001);
    EXPECT_NEAR(UiGetEdgeErase().inUnit()[2], 12.34, 0.001);
    // The x is refused and the field becomes "1.00". The backspace then takes the last zero and
    // the 5 replaces it, which works only if the caret was left behind the new text.
    EXPECT_EQ(user.type(kShift, "1x\b5").text(kShift), "1.05") << "the caret stays at the end";
}

TEST_F(ImagePage, TakesTheDecimalMarkOfAnyLanguage) {
    machine.setLanguage(0x0407);  // German
    comeBackTo("Image");
    expectEntries({{kShift, "0,5x", "0,50", 1}, {kShift, "0,25", "0,25", 0}});
    EXPECT_EQ(UiGetImageAlignment().points[0], 18);
    // The point is still understood where the comma is the decimal mark, and the page shows the
    // number with a comma when it is next filled.
    user.type(kShift, "0.5");
    EXPECT_EQ(UiGetImageAlignment().points[0], 36);
    EXPECT_EQ(comeBackTo("Image").text(kShift), "0,50");
}

TEST_F(ImagePage, StepsWithinTheLimits) {
    // The back still follows the front here, so three steps of 0.01 down on the front appear in
    // the back's field.
    EXPECT_EQ(user.spin(IDC_ALIGN_FRONT_Y_BAR, -3).text(IDC_ALIGN_BACK_Y), "-0.03");
    EXPECT_EQ(user.type(kShift, "0.79").spin(IDC_ALIGN_FRONT_X_BAR, 2).text(kShift), "0.80");
    EXPECT_NEAR(UiGetImageAlignment().inUnit()[3], -0.03, 0.0001);
    EXPECT_EQ(user.spin(IDC_ERASE_FRONT_TOP_BAR, -1).text(kBorder), "0.00");

    EXPECT_FALSE(user.enabled(IDC_ERASE_BACK_RIGHT_BAR));
    user.uncheck(IDC_ERASE_SAME_ON_BACK).spin(IDC_ERASE_BACK_RIGHT_BAR, 25).spin(IDC_ERASE_FRONT_LEFT_BAR, 50);
    // 25 steps are 0.25 inch, or 18 points, for the back's right border at index 5; 50 steps are
    // 36 points for the front's left border at index 0.
    EXPECT_EQ(UiGetEdgeErase().points, (std::array<float, 8>{36, 0, 0, 0, 0, 18, 0, 0}));
    EXPECT_EQ(machine.beeps(), 0);
}

TEST_F(ImagePage, EachGroupHasItsOwnUnit) {
    user.uncheck(IDC_ALIGN_SAME_ON_BACK).type(kShift, "0.333").type(IDC_ALIGN_BACK_Y, "-0.5").type(kBorder, "1");
    // The second click on millimetres must not convert again: 0.333 inch is 8.46 mm after one
    // click and after two.
    user.click(IDC_ALIGN_MILLIMETRES).click(IDC_ALIGN_MILLIMETRES).click(IDC_ERASE_INCHES);
    EXPECT_EQ(user.text(kShift), "8.46");
    EXPECT_EQ(comeBackTo("Image").text(IDC_ALIGN_BACK_Y), "-12.70");
    EXPECT_EQ(user.text(IDC_ALIGN_ON), "Image shift (-20.32 .. 20.32mm)");
    EXPECT_EQ(user.text(IDC_ERASE_ON), "Edge erase (0 .. 1\")");
    EXPECT_TRUE(user.checked(IDC_ALIGN_MILLIMETRES) && !user.checked(IDC_ALIGN_INCHES));

    user.click(IDC_ALIGN_INCHES).click(IDC_ERASE_MILLIMETRES);
    EXPECT_EQ(user.text(kShift), "0.33");
    EXPECT_EQ(user.text(IDC_ERASE_BACK_TOP), "25.40");
    EXPECT_NEAR(UiGetEdgeErase().points[2], 72, 0.001);
    EXPECT_EQ(UiGetEdgeEraseUnit(), PlacementUnit::millimetres);
}

TEST_F(ImagePage, TheBackMirrorsTheFront) {
    user.uncheck(IDC_ERASE_SAME_ON_BACK).type("Back > Left", "0.9");
    user.type("Front > Top", "0.1")
        .type("Front > Left", "0.2")
        .type("Front > Bottom", "0.3")
        .type("Front > Right", "0.4");
    // While the back has borders of its own, there are no mirrored ones, whatever is typed.
    EXPECT_EQ(mirroredBorders(), (std::array<double, 4>{}));
    EXPECT_TRUE(comeBackTo("Image").checked(IDC_ALIGN_SAME_ON_BACK) && !user.checked(IDC_ERASE_SAME_ON_BACK));

    EXPECT_EQ(user.check(IDC_ERASE_SAME_ON_BACK).text("Back > Left"), "0.20");
    EXPECT_FALSE(user.enabled("Back > Left"));
    // The page repeats the front's numbers for the back, but the sheet is turned over: in portrait
    // left and right change places, in landscape top and bottom.
    EXPECT_EQ(mirroredBorders(), (std::array<double, 4>{10, 40, 30, 20}));
    user.click(IDC_ERASE_LANDSCAPE);
    EXPECT_EQ(mirroredBorders(), (std::array<double, 4>{30, 20, 10, 40}));
    EXPECT_TRUE(comeBackTo("Image").checked(IDC_ERASE_LANDSCAPE) && user.checked(IDC_ALIGN_PORTRAIT));

    user.click("Clear borders");
    EXPECT_EQ(UiGetEdgeErase().points, (std::array<float, 8>{}));
}

TEST_F(ImagePage, ButtonsAndBoxesFollowTheirSettings) {
    for (const auto& [button, value] : {std::pair{"90 degrees", 2}, {"270 degrees", 4}, {"0 degrees", 1}}) {
        user.click(button);
        EXPECT_EQ(UiGetFeature(Setting::rotation), value);
        EXPECT_TRUE(comeBackTo("Image").checked(button));
    }
    user.check("Resolution enhancement").uncheck("Resolution enhancement");
    EXPECT_EQ(UiGetFeature(Setting::gret), 0);

    user.click(IDC_ALIGN_LANDSCAPE).type(kShift, "0.5");
    EXPECT_EQ(UiGetImageAlignment().mode, 2u);
    EXPECT_TRUE(user.uncheck(IDC_ALIGN_ON).check(IDC_ALIGN_ON).enabled(kShift));
    EXPECT_EQ(UiGetImageAlignment().points[0], 36) << "while the page is shown, its fields keep their numbers";
    // This changes the controller behind the page's back. The fields show it only once the page
    // has been left and entered again.
    UiResetJobSettings();
    EXPECT_TRUE(comeBackTo("Image").checked(IDC_ALIGN_PORTRAIT) && !user.checked(IDC_ALIGN_LANDSCAPE));
    EXPECT_EQ(user.text(kShift), "0.00");
}

TEST_F(ImagePage, CanBeChangedWithoutEnablingApply) {
    EXPECT_FALSE(user.press("Apply").enabled("Apply"));
    EXPECT_TRUE(user.click("90 degrees").enabled("Apply"));
    EXPECT_TRUE(user.press("Apply").type(kShift, "0.5").enabled("Apply"));
    // The page counts as changed and will be applied, yet the Apply button stays disabled.
    ImageAlignPageMarkChanged(sheet.page());
    EXPECT_TRUE(sheet.page().isChanged());
    EXPECT_FALSE(user.enabled("Apply"));
}

TEST_F(ImagePage, IsOffWithoutAController) {
    user.type(kShift, "0.5");
    UiDeleteController();
    // Without a controller the page has nothing to read, so it shows zeros and disables its
    // controls, even though 0.5 had been typed.
    EXPECT_EQ(comeBackTo("Image").text(kShift), "0.00");
    EXPECT_FALSE(user.checked(IDC_ALIGN_ON) || user.enabled(kShift) || user.enabled(IDC_ALIGN_BACK_X));
}
