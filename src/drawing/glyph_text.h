// The glyph outlines of a whole text in the selected font, for 16-bit and for 8-bit text.
#pragma once

#include <optional>
#include <vector>

#include "pal/text.h"

// What GetGlyphOutline is asked for: characters, or glyph indices.
struct GlyphCodes {
    WideText codes;
    UINT format = GGO_NATIVE;
};

// The glyphs of a script that reorders, shapes or joins its letters. None for another script and when GDI cannot tell:
// the characters serve then.
std::optional<GlyphCodes> PlaceGlyphs(HDC dc, WideView text);
std::optional<GlyphCodes> PlaceGlyphs(HDC dc, std::string_view text);

// A rotated font gives outlines and increments that are turned already.
struct Glyph {
    GLYPHMETRICS metrics = {};
    std::vector<BYTE> outline;  // none of a blank
};

// Up to the first one that cannot be read. The call is GetGlyphOutlineW or GetGlyphOutlineA.
std::vector<Glyph> ReadGlyphs(HDC dc, const GlyphCodes& text, decltype(GetGlyphOutlineW)* getOutline);
