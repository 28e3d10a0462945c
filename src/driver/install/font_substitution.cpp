#include "driver/install/font_substitution.h"

#include <algorithm>

#include "config/config_fonts.h"
#include "config/settings_lists.h"
#include "config/store/printer_access.h"
#include "drawing/screen_fonts.h"
#include "pal/owners.h"

namespace {

// "Arial (W1)" replaces "Arial" as well.
WideView BaseName(WideView font) { return font.substr(0, font.find(TEXT(" ("))); }

class SubstitutionTable {
  public:
    void add(WideView systemFont, WideView printerFont) {
        addPair(systemFont, printerFont);
        if (const WideView base = BaseName(systemFont); base != systemFont) addPair(base, printerFont);
    }

    // As long as all pairs together, also those that it had already.
    WideText finished() {
        _table.resize(_length + 1);
        return std::move(_table);
    }

  private:
    void addPair(WideView systemFont, WideView printerFont) {
        AddFontSubstitution(_table, systemFont, printerFont);
        _length += systemFont.size() + printerFont.size() + 2;
    }

    WideText _table;
    size_t _length = 0;
};

struct FontPair {
    WideView systemFont;
    WideView printerFont;  // empty where the system's is not to be replaced
};

std::vector<FontPair> PairsOf(WideView table) {
    std::vector<FontPair> pairs;
    for (WideView systemFont = TakeEntry(table); !systemFont.empty(); systemFont = TakeEntry(table))
        pairs.push_back({systemFont, TakeEntry(table)});
    return pairs;
}

bool HasDeviceFont(const PrinterConfiguration& configuration, WideView name) {
    for (LONG i = 0; i < ConfigGetDeviceFontCount(configuration); ++i)
        if (ConfigGetDeviceFont(configuration, i).name == name) return true;
    return false;
}

}  // namespace

WideText BuildFontSubstitutionTable(const PrinterConfiguration& configuration, bool useDriverIni) {
    if (useDriverIni)
        if (auto table = SettingsReadFontSubstitutionSection(FindDriverIni(configuration.printer)))
            return *std::move(table);

    const DeviceContext display(CreateDCW(TEXT("DISPLAY"), nullptr, nullptr, nullptr));
    if (!display) return {};
    const ScreenFontList fonts = SheetEnumScreenFonts(display.get());

    SubstitutionTable table;
    for (LONG i = 0; i < ConfigGetFontSubstitutionCount(configuration); ++i) {
        const FontSubstitutionPair pair = ConfigGetFontSubstitution(configuration, i);
        if (std::ranges::find(fonts, pair.systemFont, &ScreenFont::name) != fonts.end())
            table.add(pair.systemFont, pair.deviceFont);
    }
    if (!ConfigIsXpsPipeline(configuration)) return table.finished();

    // The XPS pipeline names the printer's own fonts too, where the display has the same.
    WideText previous;
    for (LONG i = 0; i < ConfigGetDeviceFontCount(configuration); ++i) {
        const DeviceFont font = ConfigGetDeviceFont(configuration, i);
        if (font.name == std::exchange(previous, font.name)) continue;
        if (std::ranges::any_of(fonts, [&](const ScreenFont& screenFont) {
                return screenFont.name == font.name && screenFont.characterSet == font.characterSet;
            }))
            table.add(font.name, font.name);
    }
    return table.finished();
}

WideText UpdateFontSubstitutionTable(const PrinterConfiguration& configuration, WideView stored, WideView proposed,
                                     std::span<const DeviceFontEntry> formerFonts) {
    const std::vector<FontPair> proposals = PairsOf(proposed);
    const auto isNew = [&](WideView font) {
        return !formerFonts.empty() && HasDeviceFont(configuration, font) &&
               std::ranges::none_of(formerFonts, [&](const auto& former) { return FieldText(former.name) == font; });
    };

    WideText table;
    for (const FontPair& pair : PairsOf(stored))
        if (pair.printerFont.empty() || HasDeviceFont(configuration, pair.printerFont) ||
            std::ranges::find(proposals, pair.printerFont, &FontPair::printerFont) != proposals.end())
            AddFontSubstitution(table, pair.systemFont, pair.printerFont);
    for (const FontPair& pair : proposals)
        if (isNew(pair.printerFont)) AddFontSubstitution(table, pair.systemFont, pair.printerFont);
    return table + WCHAR{};
}

void AddFontSubstitution(WideText& table, WideView systemFont, WideView printerFont) {
    for (WideView pairs = table; !pairs.empty();) {
        if (TakeEntry(pairs) == systemFont) return;
        TakeEntry(pairs);  // its printer font
    }
    table.append(systemFont).push_back(WCHAR{});
    table.append(printerFont).push_back(WCHAR{});
}
