// Lengths in the printer's dots, as the render module takes them. Halves are rounded away from zero.
#pragma once

#include "pal/lengths.h"
#include "pal/saturated.h"

// From 0.01 mm.
constexpr LONG InDots(LONG length, DWORD resolution) { return Saturated<LONG>(HundredthsToDots(length, resolution)); }

// From the 0.1 mm in which the settings have a paper's size.
constexpr LONG PaperSideInDots(LONG tenths, DWORD resolution) { return InDots(tenths * 10, resolution); }
