// The printer's table of font substitutions, and the shorter list of them that the user sees.
//
// A printer font replaces the system font of the same name unless the table says otherwise. The list shows that as
// "Courier => Courier"; the table has no pair for it, and one with an empty printer font once the user has deleted it.
#pragma once

#include "config/config_fonts.h"
#include "drawing/screen_fonts.h"

struct FontPair {
    WideText systemFont;
    WideText printerFont;

    WideText text() const;              // "Arial => Helvetica"
    static FontPair of(WideView text);  // and back
    bool operator==(const FontPair&) const = default;
};
using FontPairs = std::vector<FontPair>;

// The table is as printer data has it: system font, printer font, ... with a NUL after each and one at the end.
FontPairs ListedFontPairs(WideView table, const PrinterConfiguration& configuration, const ScreenFontList& screenFonts);
WideText FontTableOf(const FontPairs& listed, WideView formerTable, const PrinterConfiguration& configuration,
                     const ScreenFontList& screenFonts);

// The printer fonts that can replace a system font: those of its character set, each once. For a font that this
// computer lacks, only its own name.
std::vector<WideText> PrinterFontsFor(const WideText& systemFont, const PrinterConfiguration& configuration,
                                      const ScreenFontList& screenFonts);

constexpr LONG kNoSuchScreenFont = -2;
LONG FontSubstitutionFindScreenFontCharset(const ScreenFontList& screenFonts, WideView name);
