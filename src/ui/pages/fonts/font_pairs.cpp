#include "ui/pages/fonts/font_pairs.h"

#include <algorithm>
#include <utility>

#include "pal/containers.h"

namespace {

constexpr WideView kArrow = TEXT(" => ");

// "Arial (Greek)" is a variant of "Arial". The table has a pair for the family after that of a variant.
constexpr WideView kVariantMark = TEXT(" (");

bool OnlyRepeatsVariant(const FontPair& pair, const FontPair& previous) {
    return pair.printerFont == previous.printerFont &&
           previous.systemFont.starts_with(pair.systemFont + WideText(kVariantMark));
}

FontPairs ReadTable(WideView table) {
    FontPairs pairs;
    for (WideView systemFont = TakeEntry(table); !systemFont.empty(); systemFont = TakeEntry(table))
        pairs.push_back({WideText(systemFont), WideText(TakeEntry(table))});
    return pairs;
}

WideText WriteTable(const FontPairs& pairs) {
    WideText table;
    for (const FontPair& pair : pairs)
        table += pair.systemFont + WCHAR{} + pair.printerFont + WCHAR{};
    return table + WCHAR{};
}

bool HasSystemFont(const FontPairs& pairs, const WideText& name) {
    return std::ranges::find(pairs, name, &FontPair::systemFont) != pairs.end();
}

// The fonts that both the printer and the system have, in the same character set.
std::vector<WideText> CommonFonts(const PrinterConfiguration& configuration, const ScreenFontList& screenFonts) {
    std::vector<WideText> names;
    WideText previous;
    for (LONG index = 0, count = ConfigGetDeviceFontCount(configuration); index < count; ++index) {
        const DeviceFont font = ConfigGetDeviceFont(configuration, index);
        if (font.name == std::exchange(previous, font.name)) continue;
        const auto isSame = [&](const ScreenFont& screenFont) {
            return screenFont.name == font.name && screenFont.characterSet == font.characterSet;
        };
        if (std::ranges::any_of(screenFonts, isSame)) AddOnce(names, font.name);
    }
    return names;
}

// The fonts that are replaced unless the table forbids it. Where the system's or the printer's fonts could not be
// listed, only the former table still knows those that the user has deleted.
std::vector<WideText> ImplicitFonts(WideView formerTable, const PrinterConfiguration& configuration,
                                    const ScreenFontList& screenFonts) {
    if (!screenFonts.empty() && ConfigGetDeviceFontCount(configuration) > 0)
        return CommonFonts(configuration, screenFonts);
    std::vector<WideText> names;
    for (const FontPair& pair : ReadTable(formerTable))
        if (pair.printerFont.empty()) names.push_back(pair.systemFont);
    return names;
}

}  // namespace

WideText FontPair::text() const { return systemFont + WideText(kArrow) + printerFont; }

FontPair FontPair::of(WideView text) {
    const size_t arrow = text.find(kArrow);
    if (arrow == text.npos) return {WideText(text), {}};
    return {WideText(text.substr(0, arrow)), WideText(text.substr(arrow + kArrow.size()))};
}

FontPairs ListedFontPairs(WideView table, const PrinterConfiguration& configuration,
                          const ScreenFontList& screenFonts) {
    const FontPairs stored = ReadTable(table);
    FontPairs listed;
    FontPair previous;
    for (const FontPair& pair : stored) {
        if (!pair.printerFont.empty() && !OnlyRepeatsVariant(pair, previous)) listed.push_back(pair);
        previous = pair;
    }
    for (const WideText& name : CommonFonts(configuration, screenFonts))
        if (!HasSystemFont(stored, name)) listed.push_back({name, name});
    return listed;
}

WideText FontTableOf(const FontPairs& listed, WideView formerTable, const PrinterConfiguration& configuration,
                     const ScreenFontList& screenFonts) {
    FontPairs pairs;
    for (const FontPair& pair : listed) {
        pairs.push_back(pair);
        const size_t mark = pair.systemFont.find(kVariantMark);
        const bool isVariant = mark != WideText::npos && mark > 0;  // an empty name would end the table
        if (isVariant) pairs.push_back({pair.systemFont.substr(0, mark), pair.printerFont});
    }
    if (ConfigIsXpsPipeline(configuration)) return WriteTable(pairs);  // it replaces only what the table names

    for (const WideText& name : ImplicitFonts(formerTable, configuration, screenFonts))
        if (!HasSystemFont(pairs, name)) pairs.push_back({name, {}});
    std::erase_if(pairs, [](const FontPair& pair) { return pair.systemFont == pair.printerFont; });
    return WriteTable(pairs);
}

std::vector<WideText> PrinterFontsFor(const WideText& systemFont, const PrinterConfiguration& configuration,
                                      const ScreenFontList& screenFonts) {
    const LONG characterSet = FontSubstitutionFindScreenFontCharset(screenFonts, systemFont);
    if (characterSet == kNoSuchScreenFont) return {systemFont};
    std::vector<WideText> names;
    for (LONG index = 0, count = ConfigGetDeviceFontCount(configuration); index < count; ++index) {
        const DeviceFont font = ConfigGetDeviceFont(configuration, index);
        if (font.characterSet == static_cast<DWORD>(characterSet)) AddOnce(names, font.name);
    }
    return names;
}

LONG FontSubstitutionFindScreenFontCharset(const ScreenFontList& screenFonts, WideView name) {
    const auto font = std::ranges::find(screenFonts, name, &ScreenFont::name);
    return font == screenFonts.end() ? kNoSuchScreenFont : static_cast<LONG>(font->characterSet);
}
