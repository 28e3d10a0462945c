/*
 * Looks papers up by size and by name and checks the measures stored in their rows. Sizes to look
 * up are in tenths of a millimetre, and the answer is a DEVMODE paper code, with DMPAPER_USER when
 * nothing fits.
 */
#include "config/model/paper_table.h"

#include <gtest/gtest.h>

TEST(PaperTable, FindsPapersBySizeWithinHalfAMillimetre) {
    struct Row {
        SHORT width, height, code;
    };
    // 2164 is 5 away from Letter's 2159 and still fits; 2165 is 6 away. A size of zero answers 0
    // and not DMPAPER_USER. In the last row the differences exceed the range of a SHORT.
    const Row rows[] = {
        {2159, 2794, DMPAPER_LETTER},  // not the note paper of the same size
        {2164, 2799, DMPAPER_LETTER},
        {2165, 2794, DMPAPER_USER},
        {2100, 2970, DMPAPER_A4},
        {2970, 2100, 77},  // A4 rotated is a paper of its own
        {0, 0, 0},
        {-32768, 32767, DMPAPER_USER},
    };
    for (const Row& row : rows)
        EXPECT_EQ(PaperTableFindBySize(row.width, row.height), row.code) << row.width << " x " << row.height;
}

TEST(PaperTable, HasSizesInInchesAndPoints) {
    struct Row {
        SHORT code;
        int inchWidth, inchHeight, pointWidth, pointHeight;
    };
    // Thousandths of an inch and points, 72 to the inch: 8500 gives 8.5 x 72 = 612.
    const Row rows[] = {
        {DMPAPER_LETTER, 8500, 11000, 612, 792},
        {7, 7250, 10500, 522, 756},  // Executive: 1842 in 0.1 mm would be 7252
        {DMPAPER_A4, 8268, 11693, 595, 842},
    };
    for (const Row& row : rows) {
        // The paper code is itself the index into the table.
        const PaperTableRow& paper = PaperTable[row.code];
        EXPECT_TRUE(paper.inchWidth == row.inchWidth && paper.inchHeight == row.inchHeight) << row.code;
        EXPECT_TRUE(paper.pointWidth == row.pointWidth && paper.pointHeight == row.pointHeight) << row.code;
    }
}

TEST(PaperTable, FindsPapersByTheirExactNames) {
    EXPECT_EQ(PaperTableFindBySelfDescribingName(TEXT("iso_a4_210x297mm")), DMPAPER_A4);
    EXPECT_EQ(PaperTableFindBySelfDescribingName(TEXT("ISO_A4_210x297mm")), DMPAPER_USER);
    EXPECT_EQ(PaperTableFindBySchemaName(TEXT("ISOA4")), DMPAPER_A4);
    EXPECT_EQ(PaperTableFindBySchemaName(TEXT("")), DMPAPER_USER);  // although some papers have no name
    EXPECT_EQ(PaperTableFindBySchemaName(nullptr), DMPAPER_USER);
}
