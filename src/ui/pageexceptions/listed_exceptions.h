// What the editor's two lists have in common: a row stands for an item of one of the engine's ranges, and the user
// removes those that are selected.
#pragma once

#include "ui/pageexceptions/pageSetController.h"

struct ListedException : PageSpan {
    DWORD itemId = 0;  // PageFeature
    DWORD value = 0;
    WideText medium = {};
    WideText detail = {};  // for a column that each list has to itself
};

// A part of a list's inner width, in pixels. Columns whose parts add up to 1000 need no scrolling.
LONG ColumnWidth(Dialog page, int listId, LONG thousandths);

// Takes the selected rows out of the list, out of the records, which are one for each row, and out of the engine.
void RemoveSelectedExceptions(const ListView& list, std::vector<ListedException>& records, pageSetController& pageSets);
