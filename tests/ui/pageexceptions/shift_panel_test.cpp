/*
 * Tests the image shift panel from its four fields to the printer. Values are typed in inches or
 * millimeters, confirmed and summarised in points, and printed in the sheet's own directions.
 * While the back mirrors the front, its fields follow the front ones. The shift box belongs to the
 * current picks, so a test picks its pages before it checks the box and types.
 */
#include "ids/image_align_page.h"
#include "ui/pageexceptions/panels_story.h"

using namespace platform;

namespace {

struct ShiftPanel : PanelsStory {
    User& panel() { return user.click(IDC_EXC_SHIFT_PANEL).check(IDC_EXC_SHIFT); }
    // The same text is typed and then chosen from the list, so write the range as the list shows
    // it, such as "1..8". panel() comes last because a change of pages can uncheck the shift.
    User& openFor(const char* range) {
        editor();
        addRanges(range);
        pickAll(range);
        return panel();
    }
    // Gives the texts as they stand, so a typed "0.5" differs from a formatted "0.50".
    std::string values() const {
        return user.text(IDC_EXC_FRONT_X) + ' ' + user.text(IDC_EXC_FRONT_Y) + ' ' + user.text(IDC_EXC_BACK_X) + ' ' +
               user.text(IDC_EXC_BACK_Y);
    }
};

}  // namespace

TEST_F(ShiftPanel, MovesThePagesThatItNamesAndNoOthers) {
    // 0.5 inches are 36 points, at 72 to the inch, and "-0" loses its sign.
    openFor("1..8").type(IDC_EXC_FRONT_X, "0.5").type(IDC_EXC_FRONT_Y, "-0");
    EXPECT_EQ(apply(), "Page exceptions: Image shift - Front: 36.00, 0.00  Back: 36.00, 0.00 pt");

    user.uncheck(IDC_EXC_ALL_PAGES).click(IDC_EXC_PAGE_2).click(IDC_EXC_PAGE_3).click(IDC_EXC_PAGE_5);
    // The back fields are disabled while they mirror the front, so this is unchecked before they
    // are typed in.
    panel().check("Millimeters").uncheck("Back mirrors front").check("Landscape");
    // 2.54 mm are 0.1 inch or 7.20 points; likewise 5.08 gives 14.40, -12.7 gives -36.00 and 20.32
    // gives 57.60.
    user.type(IDC_EXC_FRONT_X, "2.54").type(IDC_EXC_FRONT_Y, "5.08");
    user.type(IDC_EXC_BACK_X, "-12.7").type(IDC_EXC_BACK_Y, "20.32");
    EXPECT_EQ(apply(), "Page exceptions: Image shift - Front: 7.20, 14.40  Back: -36.00, 57.60 pt");

    const std::string older = " | Image shift | Front: 36.00, 0.00  Back: 36.00, 0.00 pt | ";
    const std::string newer = " | Image shift | Front: 7.20, 14.40  Back: -36.00, 57.60 pt | ";
    EXPECT_EQ(summary(), (Texts{"1" + older, "2..3" + newer, "4" + older, "5" + newer, "6..8" + older}));

    // The printer is told in the sheet's own directions: a back that follows the front is its mirror image, and
    // landscape turns both.
    const std::string mirrored = " frontX(36.00) frontY(0.00) backX(-36.00) backY(0.00) ";
    // Landscape makes (x, y) into (-y, x): the front 7.20, 14.40 becomes -14.40, 7.20, and the
    // back -36.00, 57.60 becomes -57.60, -36.00.
    const std::string turned = " frontX(-14.40) frontY(7.20) backX(-57.60) backY(-36.00) ";
    EXPECT_EQ(printAndReopen(), (Texts{"%QVXPeShift:" + mirrored + "1", "%%+" + turned + "2..3", "%%+" + mirrored + "4",
                                       "%%+" + turned + "5", "%%+" + mirrored + "6..8"}));
}

TEST_F(ShiftPanel, OnlyClearsWhatIsNotListedWhenItIsForAllRanges) {
    openFor("20..30").type(IDC_EXC_FRONT_X, "0.5");
    apply();
    // Takes 20..30 off the list but keeps its shift, so the next Apply for all ranges must leave
    // it alone.
    user.click(IDC_EXC_REMOVE_RANGE);
    addRanges("1..2 3 7").check("All ranges");
    panel().type(IDC_EXC_FRONT_Y, "0.25");
    apply();
    const std::string shift = " | Image shift | Front: 0.00, 18.00  Back: 0.00, 18.00 pt | ";
    EXPECT_EQ(summary(), (Texts{"1..3" + shift, "7" + shift,
                                "20..30 | Image shift | Front: 36.00, 0.00  Back: 36.00, 0.00 pt | "}));

    // Clearing for all ranges also reaches 20..30, which is no longer listed.
    panel().click("Clear shifts");
    EXPECT_EQ(values(), "0.00 0.00 0.00 0.00");
    apply();
    EXPECT_EQ(summary(), Texts{});
    EXPECT_EQ(printAndReopen(), Texts{});
}

TEST_F(ShiftPanel, JoinsEqualNeighboursOnlyWhenTheyWereTypedInTheSameUnit) {
    openFor("1..2").type(IDC_EXC_FRONT_X, "0.5");
    apply();
    for (const auto& [range, unit, x] : {std::array{"3..4", "Inches", "0.5"}, {"5..6", "Millimeters", "12.7"}}) {
        user.click(IDC_EXC_REMOVE_RANGE);
        addRanges(range);
        pickAll(range);
        // The unit comes first, since changing it later would convert the typed value. 12.7 mm are
        // the same 36.00 points as 0.5 inches, yet 5..6 stays apart.
        panel().check(unit).type(IDC_EXC_FRONT_X, x);
        apply();
    }
    const std::string shift = " | Image shift | Front: 36.00, 0.00  Back: 36.00, 0.00 pt | ";
    EXPECT_EQ(summary(), (Texts{"1..4" + shift, "5..6" + shift}));
}

TEST_F(ShiftPanel, ConvertsEachValueOnceWhenTheUnitChanges) {
    EXPECT_EQ(openFor("1..2").text(IDC_EXC_SHIFT), "Image shift (-0.8 .. 0.8\")");
    // Inches is already the unit, so this click converts nothing and the typed texts stay.
    user.type(IDC_EXC_FRONT_X, "0.5").type(IDC_EXC_FRONT_Y, "-0.01").click("Inches");
    EXPECT_EQ(values(), "0.5 -0.01 0.50 -0.01");
    // The second click must not multiply by 25.4 again. The limit converts too: 0.8 inches are
    // 20.32 mm.
    EXPECT_EQ(user.click("Millimeters").click("Millimeters").text(IDC_EXC_SHIFT), "Image shift (-20.32 .. 20.32mm)");
    EXPECT_EQ(values(), "12.70 -0.25 12.70 -0.25");
    user.uncheck("Back mirrors front").type(IDC_EXC_BACK_X, "2.54").click("Inches");
    EXPECT_EQ(values(), "0.50 -0.01 0.10 -0.01");
}

TEST_F(ShiftPanel, KeepsTypedAndSteppedValuesWithinTheLimits) {
    openFor("1..2").type(IDC_EXC_FRONT_X, "-0.85").spin(IDC_EXC_FRONT_Y_SCROLL, -1);
    EXPECT_EQ(values(), "-0.80 -0.01 -0.80 -0.01");
    // A step is 0.01. The back has followed to -0.78, -0.01 before it is set free; five steps down
    // would give -0.83, so it stops at -0.80.
    user.spin(IDC_EXC_FRONT_X_SCROLL, 2).uncheck("Back mirrors front").spin(IDC_EXC_FRONT_Y_SCROLL, 4);
    user.spin(IDC_EXC_BACK_X_SCROLL, -5).spin(IDC_EXC_BACK_Y_SCROLL, 1);
    EXPECT_EQ(values(), "-0.78 0.03 -0.80 0.00");
    EXPECT_EQ(machine.beeps(), 0);

    user.check("Millimeters").type(IDC_EXC_FRONT_X, "25").type(IDC_EXC_FRONT_Y, "20.325");
    // The "x" is refused with the one beep, while a comma is accepted as a decimal sign.
    user.paste(IDC_EXC_BACK_X, "-5x").paste(IDC_EXC_BACK_Y, "1,5");
    EXPECT_EQ(values(), "20.32 20.325 -5.00 1,5");
    EXPECT_EQ(machine.beeps(), 1);
    // The back gives up its own -5.00 and takes the front's value again.
    user.check("Back mirrors front");
    EXPECT_EQ(user.text(IDC_EXC_BACK_X), "20.32");
}

TEST_F(ShiftPanel, BeginsWithTheUnitAndOrientationOfTheJob) {
    preferences("Image").check(IDC_ALIGN_ON).check(IDC_ALIGN_MILLIMETRES).check(IDC_ALIGN_LANDSCAPE);
    user.open("Page exceptions").click(IDC_EXC_SHIFT_PANEL);
    EXPECT_TRUE(user.checked("Millimeters") && user.checked("Landscape") && user.checked("Back mirrors front"));
    EXPECT_FALSE(user.checked("Inches") || user.checked("Portrait"));
}

TEST_F(ShiftPanel, OffersOnlyWhatCounts) {
    // A side counts as soon as one of the controls asked about is enabled, so an empty result
    // means that none of them is.
    const auto offered = [&] {
        std::string what;
        if (user.enabled(IDC_EXC_FRONT_X) || user.enabled(IDC_EXC_FRONT_Y_SCROLL)) what += "front ";
        if (user.enabled(IDC_EXC_BACK_X) || user.enabled(IDC_EXC_BACK_Y)) what += "back ";
        if (user.enabled(IDC_EXC_SHIFT_APPLY)) what += "apply";
        return what;
    };
    openFor("1..4").type(IDC_EXC_FRONT_X, "0.5").click(IDC_EXC_SHIFT_PANEL);
    EXPECT_EQ(offered(), "front apply");
    user.uncheck(IDC_EXC_SHIFT);
    EXPECT_EQ(offered(), "");
    user.check(IDC_EXC_SHIFT).uncheck("Back mirrors front");
    EXPECT_EQ(offered(), "front back apply");
    // These pages have no shift yet and the values are zero, so there is nothing to apply.
    user.click("Clear shifts");
    EXPECT_EQ(offered(), "front back ");
    user.uncheck(IDC_EXC_SHIFT);
    EXPECT_EQ(offered(), "");

    user.check(IDC_EXC_SHIFT).type(IDC_EXC_BACK_Y, "0.5").click("Add");
    addRanges("9");
    EXPECT_EQ(values(), "0.00 0.00 0.00 0.5") << "the pages are the same";
    user.check(IDC_EXC_ODD_PAGES);
    EXPECT_FALSE(user.checked(IDC_EXC_SHIFT)) << "a shift is not carried over to other pages";
    EXPECT_EQ(values(), "0.00 0.00 0.00 0.00");
    EXPECT_EQ(offered(), "");
}
