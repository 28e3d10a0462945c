// Lengths in the printer's dots, as the render module takes them. Halves are rounded away from zero.
#pragma once

#include <algorithm>
#include <limits>

#include "ui/pages/previews/preview_description.h"

// From 0.01 mm.
constexpr LONG InDots(LONG length, DWORD resolution) {
    const LONGLONG half = length < 0 ? -kHundredthsPerInch / 2 : kHundredthsPerInch / 2;
    const LONGLONG dots = (LONGLONG{length} * resolution + half) / kHundredthsPerInch;
    return static_cast<LONG>(
        std::clamp<LONGLONG>(dots, std::numeric_limits<LONG>::min(), std::numeric_limits<LONG>::max()));
}

// From the 0.1 mm in which the settings have a paper's size.
constexpr LONG PaperSideInDots(LONG tenths, DWORD resolution) { return InDots(tenths * 10, resolution); }
