// The pages of an exception, or those at which sheets are inserted, as dialogs and print tickets write them: "2,5,9".
#pragma once

#include <span>
#include <vector>

#include "driver/devmode/exception_info.h"

constexpr size_t kMostPageNumbers = 8;

// Takes up to eight numbers off the front of the text. Any one character may stand between them; a 0, or anything that
// is no number, ends the list. A number keeps its low 16 bits.
std::vector<WORD> TakePageNumbers(WideView& text);

WideText FormatPageNumbers(std::span<const WORD> pages);
WideText FormatPageNumbers(const ExceptionBlock& block);  // an unpacked one
