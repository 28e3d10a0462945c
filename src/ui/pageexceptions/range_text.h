// Page ranges as the user types them, with blanks or commas between them:
//
//     7        page 7
//     3..5     pages 3 to 5; "3..0" is page 3
//     ..5      from the first page
//     12..     to the end of the document. It has to be the last of its line; at the end of the text "12." will do.
//
// A hyphen stands for the two points: "3-5".
#pragma once

#include <vector>

#include "engine/base/TKV_Pages.h"
#include "pal/text.h"

struct ParsedRanges {
    std::vector<PageSpan> ranges;  // as they were typed: they may overlap, and end before they begin
    std::vector<DWORD> errors;     // string ids, each once

    void addError(DWORD stringId);
};

// Takes ranges off the front of the text. What is left of it is empty, or begins after the last range that could be
// read.
ParsedRanges TakePageRanges(WideView& text);
