// The controls of the media page whose choices depend on the printer or on one another. On a page that does not exist
// nothing happens.
#pragma once

#include "driver/devmode/devmode_modes.h"
#include "ids/media_page.h"
#include "ui/framework/sheet_choices.h"

// Papers and output bins

LONG UsualPaperIndex(const PrinterConfiguration& configuration);  // of the paper that the user's country uses
void MediaPageSelectPaper(Dialog page, LONG paper);               // one that is not listed: the usual paper
void MediaPageFillOutputBins(Dialog page, int comboId, int labelId);

// Duplex. An option is a position among the printer's ways to duplex, a value is one for dmDuplex.

void MediaPageInitDuplexButtons(Dialog page);
void MediaPageCheckDuplex(Dialog page, LONG option);  // one without a button: simplex
void MediaPageSelectDuplexValue(Dialog page, SHORT value);
LONG MediaPageGetCheckedDuplex(Dialog page);  // -1 for none
SHORT MediaPageGetDuplexValue(Dialog page);   // simplex for none

// Pages per sheet, or kBookletLayout

constexpr DWORD kWithDuplex = 1, kWithImages = 2, kWithPipeline = 4;  // what the printer needs for a row
// clang-format off
inline constexpr ComboRow PagesPerSheetTable[] = {
    {kAlways,                     IDS_NUP_1,       1},
    {kWithDuplex,                 IDS_NUP_BOOKLET, kBookletLayout},
    {kAlways,                     IDS_NUP_2,       2},
    {kAlways,                     IDS_NUP_4,       4},
    {kAlways,                     IDS_NUP_6,       6},
    {kAlways,                     IDS_NUP_8,       8},
    {kAlways,                     IDS_NUP_9,       9},
    {kWithImages | kWithPipeline, IDS_NUP_12,      12},
    {kAlways,                     IDS_NUP_16,      16},
    {kWithImages | kWithPipeline, IDS_NUP_25,      25},
    {kWithPipeline,               IDS_NUP_32,      32},
};
// clang-format on

constexpr LONG InWholeSheets(LONG pages) { return pages / kPagesPerFoldedSheet * kPagesPerFoldedSheet; }

inline bool IsPoster(const PrivateDevmode& settings) { return settings.sPosterGrowth >= 2; }

void MediaPageFillPagesPerSheet(const SheetContext& sheet);
void MediaPageEnablePagesPerSheet(Dialog page);  // not for a poster
// Offers what goes with so many pages: their order and borders, or the signatures and the binding of a booklet.
void MediaPageLayoutControls(const SheetContext& sheet, LONG pagesPerSheet, LONG orientation);
