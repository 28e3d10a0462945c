/*
 * Checks drawing on small bitmaps, mostly by comparing every pixel with rows of letters, and then
 * the life of drawing objects and the rounding of MulDiv. Each drawing test starts on a fresh
 * white Paper, whose context still has the stock black pen and white brush until others are
 * selected.
 */
#include <gtest/gtest.h>

#include "platform/paper.h"
#include "testing/machine.h"

using platform::Machine;

TEST(Shapes, ARectangleStaysInsideItsRightAndBottomEdge) {
    Paper paper(6, 5);
    SelectObject(paper, CreateSolidBrush(kRed));
    // Covers columns 1 to 4 and rows 0 to 3. The outline is drawn by the black pen, and the red
    // brush fills only what is inside it.
    Rectangle(paper, 1, 0, 5, 4);
    EXPECT_EQ(paper.rows(), ".####. .#rr#. .#rr#. .####. ......");
}

TEST(Shapes, ALineLeavesItsLastPointOut) {
    // The same row drawn both ways shows that the point left out is the end, not the right one. A
    // line from a point to itself draws nothing.
    const std::tuple<POINT, POINT, const char*> cases[] = {
        {{0, 1}, {3, 1}, ".... ###. .... ...."}, {{3, 1}, {0, 1}, ".... .### .... ...."},
        {{2, 3}, {2, 0}, ".... ..#. ..#. ..#."}, {{0, 0}, {3, 3}, "#... .#.. ..#. ...."},
        {{1, 1}, {1, 1}, ".... .... .... ...."},
    };
    for (const auto& [from, to, expected] : cases) {
        Paper paper(4, 4);
        MoveToEx(paper, from.x, from.y, nullptr);
        LineTo(paper, to.x, to.y);
        EXPECT_EQ(paper.rows(), expected);
    }
}

TEST(Shapes, TheGapsOfADottedLineAreBackground) {
    Paper paper(10, 2);
    SelectObject(paper, CreatePen(PS_DOT, 0, kBlack));
    SetBkColor(paper, kGreen);
    // Starts at 0, 0, where a new context has its position. Three pixels of pen and three of
    // background take turns.
    LineTo(paper, 10, 0);
    SetBkMode(paper, TRANSPARENT);
    // The line before moved the position to its end, so it must be set again. In transparent mode
    // the gaps keep the white of the paper.
    MoveToEx(paper, 0, 1, nullptr);
    LineTo(paper, 10, 1);
    EXPECT_EQ(paper.rows(), "###ggg###g ###...###.");
}

TEST(Shapes, APieRunsCounterClockwise) {
    Paper paper(20, 20);
    SelectObject(paper, CreateSolidBrush(kBlue));
    // From the top to the bottom counter-clockwise is the left half. The second pie runs from the
    // bottom to the right, so the upper right quarter stays white.
    Pie(paper, 0, 0, 20, 20, 10, 0, 10, 20);
    SelectObject(paper, CreateSolidBrush(kGreen));
    Pie(paper, 0, 0, 20, 20, 10, 20, 20, 10);
    EXPECT_EQ(GetPixel(paper, 5, 5), kBlue);
    EXPECT_EQ(GetPixel(paper, 5, 14), kBlue);
    EXPECT_EQ(GetPixel(paper, 14, 14), kGreen);
    EXPECT_EQ(GetPixel(paper, 14, 5), kWhite);
    EXPECT_EQ(GetPixel(paper, 0, 0), kWhite);
}

TEST(Shapes, CurvesAreNotFilledAndTakeThreePointsEach) {
    Paper paper(4, 4);
    SelectObject(paper, CreateSolidBrush(kRed));
    // The control points lie on the sides, so each curve is a straight line. One start and three
    // points for each of four curves make 13; 12 do not come out even.
    const POINT square[] = {{0, 0}, {3, 0}, {0, 0}, {3, 0}, {3, 3}, {3, 0}, {3, 3},
                            {0, 3}, {3, 3}, {0, 3}, {0, 0}, {0, 3}, {0, 0}};
    EXPECT_FALSE(PolyBezier(paper, square, 12));
    EXPECT_TRUE(PolyBezier(paper, square, 13));
    EXPECT_EQ(paper.rows(), "#### #..# #..# ####");
}

TEST(Contexts, ClipUntilTheirStateIsRestored) {
    Paper paper(4, 2);
    const int saved = SaveDC(paper);
    SelectObject(paper, CreatePen(PS_SOLID, 0, kRed));
    // Clip areas only shrink: columns 1 to 3 and then 0 to 2 leave 1 and 2.
    IntersectClipRect(paper, 1, 0, 4, 2);
    IntersectClipRect(paper, 0, 0, 3, 2);
    LineTo(paper, 4, 0);
    // Brings back the black pen and the full area, as the second row shows. The saved state is
    // used up by this, so restoring once more fails.
    EXPECT_TRUE(RestoreDC(paper, saved));
    EXPECT_FALSE(RestoreDC(paper, -1));
    MoveToEx(paper, 0, 1, nullptr);
    LineTo(paper, 4, 1);
    EXPECT_EQ(paper.rows(), ".rr. ####");
}

TEST(DrawingObjects, AreCountedUntilTheyAreDeletedWhichFailsWhileTheyAreSelected) {
    Machine machine;
    const int before = machine.drawingObjects();
    const HDC context = CreateCompatibleDC(nullptr), other = CreateCompatibleDC(nullptr);
    const HBITMAP bitmap = CreateCompatibleBitmap(context, 2, 2);
    const HGDIOBJ objects[] = {CreatePen(PS_SOLID, 3, kRed), CreateSolidBrush(kRed), Arial(12), bitmap};
    // Two contexts, a pen, a brush, a font and a bitmap.
    EXPECT_EQ(machine.drawingObjects(), before + 6);

    for (HGDIOBJ object : objects) {
        const HGDIOBJ stock = SelectObject(context, object);
        EXPECT_FALSE(DeleteObject(object));
        EXPECT_TRUE(DeleteObject(stock)) << "which does nothing";
        EXPECT_EQ(SelectObject(context, stock), object);
        // Selected again, so that the bitmap is still taken when the other context asks for it.
        SelectObject(context, object);
    }
    EXPECT_EQ(SelectObject(other, bitmap), nullptr) << "a bitmap is in one context at a time";

    // The contexts go first, as this releases the objects selected into them.
    DeleteDC(context);
    DeleteDC(other);
    for (HGDIOBJ object : objects)
        EXPECT_TRUE(DeleteObject(object));
    EXPECT_FALSE(DeleteObject(bitmap));
    EXPECT_EQ(machine.drawingObjects(), before);
}

TEST(MulDiv, RoundsAwayFromZeroAndReportsWhatDoesNotFit) {
    // 6600 / 72 is 91.67 and becomes 92; halves go away from zero, so -1.5 becomes -2.
    EXPECT_EQ(MulDiv(11, 600, 72), 92);
    EXPECT_EQ(MulDiv(-3, 1, 2), -2);
    EXPECT_EQ(MulDiv(3, 1, -2), -2);
    // The product is 2 to the 60th and needs 64 bits on the way, though the result fits into 32.
    EXPECT_EQ(MulDiv(1 << 30, 1 << 30, 1 << 30), 1 << 30);
    EXPECT_EQ(MulDiv(1 << 30, 4, 1), -1);
    EXPECT_EQ(MulDiv(1, 1, 0), -1);
}
