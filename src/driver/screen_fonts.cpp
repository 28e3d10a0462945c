#include "driver/screen_fonts.h"

#include <algorithm>

namespace {

int CALLBACK SheetEnumFontProc(const LOGFONTW* font, const TEXTMETRICW*, DWORD type, LPARAM list) {
    auto& fonts = *reinterpret_cast<ScreenFontList*>(list);
    const WideView name = FieldText(font->lfFaceName);
    const bool isScalable = type & (TRUETYPE_FONTTYPE | DEVICE_FONTTYPE);
    if (isScalable && std::ranges::find(fonts, name, &ScreenFont::name) == fonts.end())
        fonts.push_back(
            {WideText(name), type & TRUETYPE_FONTTYPE ? ScreenFont::trueType : ScreenFont::device, font->lfCharSet});
    return TRUE;
}

}  // namespace

ScreenFontList SheetEnumScreenFonts(HDC context) {
    ScreenFontList fonts;
    EnumFontFamiliesW(context, nullptr, SheetEnumFontProc, reinterpret_cast<LPARAM>(&fonts));
    return fonts;
}
