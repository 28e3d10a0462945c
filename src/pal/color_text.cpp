/*
 * Formats a COLORREF with fixed full alpha: nine characters and a terminator.
 */
#include "pal/color_text.h"

WideText PtFormatArgbColor(COLORREF color) {
    WCHAR text[10];
    StringCchPrintfW(text, std::size(text), TEXT("#FF%02X%02X%02X"), GetRValue(color), GetGValue(color),
                     GetBValue(color));
    return text;
}
