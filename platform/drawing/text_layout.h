// Text in a rectangle, by the DT_ flags of DrawText. The pictures of controls and the layout check go by the same.
#pragma once

#include <windows.h>

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "drawing/typeface.h"

namespace platform {

const Typeface& dialogFont();

std::u16string withoutPrefixes(std::u16string_view text);  // "&Save && close" is shown as "Save & close"

class TextLayout {
  public:
    TextLayout(const Typeface& typeface, std::u16string_view text, int width, UINT format);

    SIZE extent() const;
    const std::vector<std::u16string>& lines() const { return _lines; }

    void draw(Canvas& canvas, const RECT& area, COLORREF colour, std::optional<COLORREF> background = {}) const;

  private:
    void addWrapped(std::u16string_view paragraph, int width);
    size_t fitting(std::u16string_view text, int width) const;

    Typeface _typeface;
    UINT _format;
    std::vector<std::u16string> _lines;
};

}  // namespace platform
