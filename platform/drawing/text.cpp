// Drawing and measuring text.
#include <cairo.h>
#include <windows.h>

#include "drawing/character_sets.h"
#include "drawing/device_context.h"
#include "drawing/text_layout.h"
#include "kernel/faults.h"
#include "text/utf8.h"

using namespace platform;

namespace {

// Line breaks are written as \n, which keeps a printed text on one line. Going byte by byte is
// fine, as no byte of a longer UTF-8 character equals a line break.
std::string quoted(std::u16string_view text) {
    std::string result = "\"";
    for (char byte : utf8(text))
        result += byte == '\n' ? "\\n" : std::string(1, byte);
    return result + '"';
}

// This overload hides those of the namespace platform from the functions around it, hence the
// qualified calls below.
std::string nameOf(const LOGFONTW& font) {
    std::string name = utf8(font.lfFaceName) + ' ' + numbers({font.lfHeight, font.lfWeight});
    if (font.lfItalic) name += " italic";
    if (font.lfUnderline) name += " underlined";
    if (font.lfStrikeOut) name += " struck out";
    if (font.lfEscapement) name += " turned by " + numbers({font.lfEscapement});
    return name;
}

void print(DeviceContext& context, const std::string& place, std::u16string_view text) {
    context.print(place + ": " + quoted(text) + ", " + nameOf(context.font->description) + ", " +
                  platform::nameOf(context.textColour) + (context.backgroundMode == OPAQUE ? ", opaque" : ""));
}

std::string placeOf(const RECT& area, UINT format) {
    // Bottom and middle count for single lines only, as in TextLayout::draw. DT_TOP is 0, so
    // neither test matches for other texts.
    const UINT vertical = (format & DT_SINGLELINE) ? format : DT_TOP;
    const std::string across = (format & DT_CENTER) ? "centre" : (format & DT_RIGHT) ? "right" : "left";
    const std::string down = (vertical & DT_BOTTOM) ? "bottom" : (vertical & DT_VCENTER) ? "middle" : "top";
    return across + ' ' + down + " of " + platform::nameOf(area);
}

// TA_CENTER contains the bit of TA_RIGHT, and TA_BASELINE that of TA_BOTTOM.
std::string placeOf(int x, int y, UINT alignment) {
    const UINT across = alignment & TA_CENTER, down = alignment & TA_BASELINE;
    std::string place = across == TA_CENTER ? "centre " : across == TA_RIGHT ? "right " : "";
    place += down == TA_BASELINE ? "base line " : down == TA_BOTTOM ? "bottom " : "";
    place += "at " + numbers({x, y});
    return (alignment & TA_RTLREADING) ? place + ", right to left" : place;
}

// Where the base line begins, seen from the point that the alignment names.
Vector startOf(const Typeface& typeface, int width, UINT alignment) {
    // The whole two-bit and three-value fields are compared, not single bits. The result has y
    // pointing up: for text aligned at its top the base line lies an ascent below the point, hence
    // the minus. With an ascent of 15 and a point at y = 100, ExtTextOutW begins at y = 115.
    const UINT across = alignment & TA_CENTER, down = alignment & TA_BASELINE;
    const int x = across == TA_CENTER ? -width / 2 : across == TA_RIGHT ? -width : 0;
    const int y = down == TA_BASELINE ? 0 : down == TA_BOTTOM ? typeface.descent() : -typeface.ascent();
    return typeface.turned({1.0 * x, 1.0 * y});
}

// Takes the start in canvas coordinates, but its corners are upright and y points up until they
// are turned, so the box follows slanted text. The first cairo_line_to of an empty path acts as a
// move.
void fillBehind(Canvas& canvas, const Typeface& typeface, Vector start, double width, COLORREF colour) {
    const double top = typeface.ascent(), bottom = -typeface.descent();
    for (Vector corner : {Vector{0, top}, {width, top}, {width, bottom}, {0, bottom}}) {
        const Vector offset = typeface.turned(corner);
        cairo_line_to(canvas, start.x + offset.x, start.y - offset.y);
    }
    canvas.setColour(colour);
    cairo_fill(canvas);
}

}  // namespace

// A text of length 0 measures 0 by 0, without the height of a line. A planned fault comes before
// any look at the handle.
BOOL WINAPI GetTextExtentPoint32W(HDC handle, LPCWSTR text, int length, SIZE* extent) {
    if (const DWORD error = plannedFault("GetTextExtentPoint32W")) return failed(error, FALSE);
    const auto context = contextOf(handle);
    if (!context || length < 0) return FALSE;
    const Typeface typeface = context->typeface();
    *extent = length == 0 ? SIZE{} : SIZE{typeface.width(std::u16string_view(text, length)), typeface.height()};
    return TRUE;
}

BOOL WINAPI GetTextExtentPoint32A(HDC handle, LPCSTR text, int length, SIZE* extent) {
    const std::u16string wide = inFontOf(handle, text, length);
    // Passes on the length of the converted text, which can differ from the number of bytes, for
    // instance where two bytes make one character.
    return length >= 0 && GetTextExtentPoint32W(handle, wide.data(), static_cast<int>(wide.size()), extent);
}

BOOL WINAPI ExtTextOutW(HDC handle, int x, int y, UINT options, const RECT* rectangle, LPCWSTR characters, UINT length,
                        const INT* advances) {
    const auto context = contextOf(handle);
    if (!context) return FALSE;
    // Refused before printing, so that a call that fails leaves no trace in the document.
    if (advances) return failed(ERROR_NOT_SUPPORTED, FALSE);
    const std::u16string_view text(characters, length);
    // Every context gets the text printed, and one without a bitmap is done after that. DrawTextW
    // differs: with a bitmap it only draws.
    print(*context, placeOf(x, y, context->textAlignment), text);
    if (!context->bitmap) return TRUE;

    ContextCanvas canvas(*context);
    if (rectangle && (options & ETO_CLIPPED)) canvas.clip(*rectangle);
    const Typeface typeface = context->typeface();
    const int width = typeface.width(text);
    const Vector offset = startOf(typeface, width, context->textAlignment);
    // The offset has y pointing up, the canvas down, so y is subtracted.
    const Vector start = {x + offset.x, y - offset.y};
    // The background must come before the letters, which it would otherwise cover. It is as wide
    // as the text, whatever the rectangle.
    if (context->backgroundMode == OPAQUE) fillBehind(canvas, typeface, start, width, context->backgroundColour);
    canvas.setColour(context->textColour);
    typeface.draw(canvas, start, text);
    return TRUE;
}

BOOL WINAPI TextOutW(HDC handle, int x, int y, LPCWSTR text, int length) {
    // A negative length has to stop here: as the UINT of ExtTextOutW, -1 would become 4294967295.
    return length >= 0 && ExtTextOutW(handle, x, y, 0, nullptr, text, length, nullptr);
}

BOOL WINAPI TextOutA(HDC handle, int x, int y, LPCSTR text, int length) {
    const std::u16string wide = inFontOf(handle, text, length);
    return length >= 0 && TextOutW(handle, x, y, wide.data(), static_cast<int>(wide.size()));
}

int WINAPI DrawTextW(HDC handle, LPCWSTR characters, int length, LPRECT area, UINT format) {
    const auto context = contextOf(handle);
    if (!context) return 0;
    // A negative length means that the text ends at its null character.
    const std::u16string_view text = length < 0 ? characters : std::u16string_view(characters, length);
    // The layout breaks and shortens lines by the width of the area, so even for DT_CALCRECT the
    // caller has to set left and right first.
    const TextLayout layout(context->typeface(), text, widthOf(*area), format);
    const SIZE extent = layout.extent();
    // Only measures: right and bottom are moved to fit the text, while left and top stay, and
    // nothing is drawn or printed.
    if (format & DT_CALCRECT) {
        area->right = area->left + extent.cx;
        area->bottom = area->top + extent.cy;
    } else if (context->bitmap) {
        ContextCanvas canvas(*context);
        const bool opaque = context->backgroundMode == OPAQUE;
        layout.draw(canvas, *area, context->textColour,
                    opaque ? std::optional(context->backgroundColour) : std::nullopt);
    } else {
        // Prints the text as one piece, without the line breaks that the layout found. Both
        // branches make a string that lives until the call is over.
        print(*context, placeOf(*area, format), (format & DT_NOPREFIX) ? std::u16string(text) : withoutPrefixes(text));
    }
    // The height of all lines, including those that the area cuts off.
    return extent.cy;
}
