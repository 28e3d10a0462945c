#include "drawing/color_text.h"

WideText PtFormatArgbColor(COLORREF color) {
    WCHAR text[10];
    StringCchPrintfW(text, std::size(text), TEXT("#FF%02X%02X%02X"), GetRValue(color), GetGValue(color),
                     GetBValue(color));
    return text;
}

COLORREF PtParseArgbColor(WideView text) {
    if (text.size() != 9 || !text.starts_with('#')) return 0;
    const DWORD digits = ParseHexadecimal(text.substr(3));
    return RGB(digits >> 16, digits >> 8, digits);
}
