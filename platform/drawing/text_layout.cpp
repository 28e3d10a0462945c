/*
 * Breaks a text into lines once, when a TextLayout is built, and then measures or draws these
 * lines. The constructor strips prefixes and control characters, splits at line breaks, and wraps
 * or shortens each paragraph to the width. The area passed to draw only places and clips the
 * finished lines; it does not break them anew.
 */
#include "drawing/text_layout.h"

#include <algorithm>

#include "drawing/drawing_objects.h"

namespace platform {

// Built at the first call and kept, so the reference stays valid.
const Typeface& dialogFont() {
    static const Typeface typeface(objectOf<Font>(GetStockObject(DEFAULT_GUI_FONT))->description);
    return typeface;
}

std::u16string withoutPrefixes(std::u16string_view text) {
    std::u16string shown;
    for (size_t i = 0; i < text.size(); ++i) {
        // Skips the ampersand and takes the next character as it is, even another ampersand; one
        // at the very end vanishes. "A&&B&" becomes "A&B".
        if (text[i] == '&' && ++i == text.size()) break;
        shown += text[i];
    }
    return shown;
}

TextLayout::TextLayout(const Typeface& typeface, std::u16string_view text, int width, UINT format)
    : _typeface(typeface), _format(format) {
    std::u16string shown = (format & DT_NOPREFIX) ? std::u16string(text) : withoutPrefixes(text);
    // Without the carriage returns, a CR LF pair counts as one break.
    std::erase(shown, u'\r');
    std::ranges::replace(shown, u'\t', u' ');
    if (format & DT_SINGLELINE) std::erase(shown, u'\n');

    // An empty text has no lines, and a break at the end adds none: "a\n" is one line, "a\n\nb"
    // three.
    for (size_t start = 0; start < shown.size();) {
        const size_t end = std::min(shown.find(u'\n', start), shown.size());
        const std::u16string paragraph = shown.substr(start, end - start);
        // Wrapping takes precedence, so an ellipsis appears only in paragraphs that are not
        // wrapped.
        if ((format & DT_WORDBREAK) && !(format & DT_SINGLELINE))
            addWrapped(paragraph, width);
        else if ((format & DT_END_ELLIPSIS) && _typeface.width(paragraph) > width)
            _lines.push_back(paragraph.substr(0, fitting(paragraph, width - _typeface.width(u"..."))) + u"...");
        else
            _lines.push_back(paragraph);
        start = end + 1;
    }
}

// How many characters from the beginning fit into the width.
size_t TextLayout::fitting(std::u16string_view text, int width) const {
    size_t count = 0;
    while (count < text.size() && _typeface.width(text.substr(0, count + 1)) <= width)
        ++count;
    return count;
}

// A word that is longer than the line sticks out, except in an edit control.
void TextLayout::addWrapped(std::u16string_view rest, int width) {
    // Runs at least once, so that an empty paragraph still takes up a line.
    do {
        const size_t fit = fitting(rest, width);
        // The space right behind the fitting part counts too: where just "one" of "one two" fits,
        // fit is 3 and the line breaks there.
        size_t end = fit == rest.size() ? fit : rest.rfind(u' ', fit);
        // At least one character is taken in an edit control, or the loop would never end in a
        // very narrow one.
        if (end == rest.npos) end = (_format & DT_EDITCONTROL) ? std::max<size_t>(fit, 1) : rest.find(u' ');
        _lines.emplace_back(rest.substr(0, end));
        // Spaces at the break belong to neither line.
        rest.remove_prefix(std::min(rest.find_first_not_of(u' ', end), rest.size()));
    } while (!rest.empty());
}

SIZE TextLayout::extent() const {
    SIZE extent = {0, static_cast<LONG>(_lines.size()) * _typeface.height()};
    for (const std::u16string& line : _lines)
        extent.cx = std::max(extent.cx, _typeface.width(line));
    return extent;
}

void TextLayout::draw(Canvas& canvas, const RECT& area, COLORREF colour, std::optional<COLORREF> background) const {
    const Canvas::Scope scope(canvas);
    if (!(_format & DT_NOCLIP)) canvas.clip(area);

    const int height = _typeface.height();
    int y = area.top;
    if ((_format & DT_SINGLELINE) && (_format & DT_VCENTER)) y += (heightOf(area) - height) / 2;
    if ((_format & DT_SINGLELINE) && (_format & DT_BOTTOM)) y = area.bottom - height;
    for (const std::u16string& line : _lines) {
        if (y >= area.bottom && !(_format & DT_NOCLIP)) break;
        const int width = _typeface.width(line);
        // Negative when the line is wider than the area; centred text then sticks out on both
        // sides.
        const int spare = widthOf(area) - width;
        const int x = area.left + ((_format & DT_CENTER) ? spare / 2 : (_format & DT_RIGHT) ? spare : 0);
        if (background) canvas.fill({x, y, x + width, y + height}, *background);
        canvas.setColour(colour);
        // Typeface draws from the base line, while y is the top of the line.
        _typeface.draw(canvas, {1.0 * x, 1.0 * y + _typeface.ascent()}, line);
        y += height;
    }
}

}  // namespace platform
