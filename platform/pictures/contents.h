// What a control shows, and where: in pixels from its own top left corner. The picture draws exactly this, and the
// layout check measures it.
#pragma once

#include <string>
#include <vector>

#include "drawing/text_layout.h"
#include "windows/window.h"

namespace platform {

struct ShownText {
    std::u16string text;
    RECT area;
    UINT format;  // DT_...
    bool selected = false;
    bool mayBeCut = false;  // the control is made for texts that are longer

    TextLayout layout() const;
    RECT ink() const;  // the part of the area that the text takes
};

struct ShownScrollBar {
    RECT area;
    bool vertical;
    double from, to;  // the part of the whole that is in view
};

struct Contents {
    RECT view;                     // texts outside it are scrolled away
    std::vector<ShownText> texts;  // of tabs: one for each, with the tab as its area
    std::vector<RECT> selections = {};
    std::vector<ShownScrollBar> scrollBars = {};
};

Contents contentsOf(const Window& control);

bool isLabel(const Window& window);  // a static that shows text
bool isFrame(const Window& window);  // a static that is a border, or a group box
bool showsIcon(const Window& window);

RECT markOf(const Window& checkBoxOrRadioButton);
RECT dropButtonOf(const Window& comboBox);
constexpr int kHeaderHeight = 24;  // of a list view
constexpr int kRowHeight = 17;     // in a list view

}  // namespace platform
