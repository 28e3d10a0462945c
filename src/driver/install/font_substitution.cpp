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

void AddFontSubstitution(WideText& table, WideView systemFont, WideView printerFont) {
    for (WideView pairs = table; !pairs.empty();) {
        if (TakeEntry(pairs) == systemFont) return;
        TakeEntry(pairs);  // its printer font
    }
    table.append(systemFont).push_back(WCHAR{});
    table.append(printerFont).push_back(WCHAR{});
}
