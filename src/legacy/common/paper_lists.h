// The lists of papers, trays and media types, as the older pages and their dialogs fill and read them. On a page that
// does not exist nothing happens.
#pragma once

#include "ui/framework/controls/lists.h"

// Papers

enum class Papers {
    all,       // the item data is the position in the whole list
    standard,  // the position among the standard papers
};
// Those that the printer offers. The label, 0 for none, gets the string of its own id. The list stays enabled or
// disabled.
void MediaPageFillPaperSizes(Dialog page, int comboId, int labelId, Papers papers);

// "Same size as the pages", before the standard papers. Its item data is kPagePaper, like its id in the settings.
void InsertPagePaperEntry(Dialog page, int comboId);
void FillSheetPapers(Dialog page, int comboId, int labelId);  // the standard papers, after that entry

// In a list of standard papers. Without such an item the first is selected.
void SelectStandardPaper(Dialog page, int comboId, SHORT paperId);
SHORT SelectedStandardPaperId(Dialog page, int comboId);

// Trays, in a list that PageFillInputTrayCombo has filled

bool SelectTray(Dialog page, int comboId, LONG option);  // false when it is not listed: the first is selected
void SelectTrayByBinId(Dialog page, int comboId, SHORT binId);
SHORT SelectedBinId(Dialog page, int comboId);

// Media types, in a list that PageFillMediaTypeCombo has filled. The value is that of the settings.

void SelectMediaType(Dialog page, int comboId, SHORT value);
SHORT SelectedMediaTypeValue(Dialog page, int comboId);
