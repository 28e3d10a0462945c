/*
 * Checks how lengths convert to dots and that each paper id selected in a list reads back
 * unchanged.
 */
#include "legacy/common/paper_lists.h"

#include "legacy/common/dots.h"
#include "legacy/older_pages.h"

// Hundredths of a millimetre round half away from zero: 127 at 10 dpi is exactly 0.5 dots, hence
// 1.
static_assert(InDots(2540, 600) == 600 && InDots(127, 10) == 1 && InDots(126, 10) == 0 && InDots(-127, 10) == -1);
static_assert(PaperSideInDots(2100, 600) == 4961);

TEST(PaperLists, NoPaperIsNotThePaperForUserDefinedSizes) {
    OlderSheet sheet(withTestPages(platform::samplePrinter("QIR-900")), {.table = kOnePlainPage});
    const Dialog page = sheet.open(0).pageWindow();
    FillSheetPapers(page, IDC_TEST_COMBO, IDC_TEST_COMBO_LABEL);
    for (const SHORT paperId : {SHORT{DMPAPER_A4}, SHORT{kPagePaper}, SHORT{DMPAPER_USER}}) {
        SelectStandardPaper(page, IDC_TEST_COMBO, paperId);
        EXPECT_EQ(SelectedStandardPaperId(page, IDC_TEST_COMBO), paperId);
    }
}
