// Hollow letters: the native TrueType outline of a glyph, as GetGlyphOutline returns it, drawn as Bezier curves.
#pragma once

#include <span>
#include <vector>

#include "pal/win32.h"

inline constexpr MAT2 kIdentityMatrix = {{0, 1}, {0, 0}, {0, 0}, {0, 1}};

// What a script may need from GetCharacterPlacement. Its letters are then fetched by glyph index.
constexpr DWORD kPlacementFlags = GCP_REORDER | GCP_GLYPHSHAPE | GCP_LIGATE | GCP_DIACRITIC;

// With the current pen; nothing is filled. The origin is on the base line, in device coordinates.
void DrawGlyphOutline(HDC dc, std::span<const BYTE> outline, POINT origin);

// Each contour as PolyBezier takes it: a start point and three points for each curve. It ends where it began, and its
// y grows upwards. The list ends before the first polygon that is not one.
using BezierPoints = std::vector<POINT>;
std::vector<BezierPoints> GlyphContours(std::span<const BYTE> outline);

// 16.16 fixed values
LONG FixedToInt(FIXED value);         // halves round up
LONG FixedRoundByDigit(FIXED value);  // by the first decimal digit of the raw fraction word: 5 rounds up, 32768 down
FIXED FixedMidpoint(FIXED first, FIXED second);
