#include "drawing/screen_fonts.h"

#include <algorithm>
#include <exception>

namespace {

struct Enumeration {
    ScreenFontList fonts;
    std::exception_ptr failure;  // must not pass through the system; half a list must not pass for all fonts either
};

void AddFont(ScreenFontList& fonts, const LOGFONTW& font, DWORD type) {
    const WideView name = FieldText(font.lfFaceName);
    const bool isScalable = (type & (TRUETYPE_FONTTYPE | DEVICE_FONTTYPE)) != 0;
    if (!isScalable || std::ranges::find(fonts, name, &ScreenFont::name) != fonts.end()) return;
    const ScreenFont::Kind kind = (type & TRUETYPE_FONTTYPE) ? ScreenFont::trueType : ScreenFont::device;
    fonts.push_back({WideText(name), kind, font.lfCharSet});
}

int CALLBACK SheetEnumFontProc(const LOGFONTW* font, const TEXTMETRICW*, DWORD type, LPARAM parameter) {
    auto& enumeration = *reinterpret_cast<Enumeration*>(parameter);
    try {
        AddFont(enumeration.fonts, *font, type);
        return TRUE;
    } catch (...) {
        enumeration.failure = std::current_exception();
        return FALSE;
    }
}

}  // namespace

ScreenFontList SheetEnumScreenFonts(HDC context) {
    Enumeration enumeration;
    EnumFontFamiliesW(context, nullptr, SheetEnumFontProc, reinterpret_cast<LPARAM>(&enumeration));
    if (enumeration.failure) std::rethrow_exception(enumeration.failure);
    return std::move(enumeration.fonts);
}
