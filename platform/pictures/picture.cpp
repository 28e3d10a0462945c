/*
 * Renders a top-level window and everything visible inside it into one image, walking the window
 * tree with one Painter for each window. A parent moves the canvas origin before it hands over to
 * a child, so a Painter works in coordinates that start at (0, 0) of its own window. Within a
 * window the layers go from back to front: body, the program's own pixels, scroll bars, selections
 * and texts, focus mark, children. Where texts and selections lie comes from contentsOf, while
 * theme supplies the shapes and colours. Saving builds on the same rendering and adds the encoding
 * and the file.
 */
#include "pictures/picture.h"

#include <cairo.h>
#include <commctrl.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>

#include "drawing/drawing_objects.h"
#include "pictures/contents.h"
#include "pictures/theme.h"
#include "windows/controls/controls.h"

namespace platform {
namespace {

using namespace theme;

// Draws one window, and then its children, in the window's own coordinates.
class Painter {
  public:
    // The contents are taken once, so the body, the texts and the focus mark all work from the
    // same areas.
    Painter(Canvas& canvas, const Window& window)
        : _canvas(canvas),
          _window(window),
          _whole{0, 0, window.width(), window.height()},
          _contents(contentsOf(window)) {
        _state.enabled = !window.has(WS_DISABLED);
        _state.focused = GetFocus() == window.handle;
        _state.checked = window.checked;
    }

    // The clip set here holds for all steps, and later ones can only narrow it. The children come
    // last because drawChildren narrows it to the client area without a scope of its own: a step
    // after it could no longer reach the caption or the border.
    void draw() {
        const Canvas::Scope scope(_canvas);
        _canvas.clip(_whole);
        drawBody();
        drawOwnPainting();
        drawContents();
        if (_state.focused) drawFocusMark();
        drawChildren();
    }

  private:
    void drawBody() {
        switch (_window.windowClass) {
            case WindowClass::dialog:
                return drawDialog();
            case WindowClass::button:
                // A group box belongs to the button class too, so it is told apart first. What has
                // neither a frame nor a mark is drawn as a push button.
                return isGroupBox(_window) ? drawGroupBox() : hasMark() ? drawMark() : drawPushButton();
            case WindowClass::staticControl:
                return drawStatic();
            case WindowClass::edit:
                return drawEdit();
            case WindowClass::comboBox:
                // The focus of a combo box shows as the border of a default button. The state is
                // built anew rather than passed on, so the box is not drawn as pressed.
                drawButton(_canvas, _whole, {.enabled = _state.enabled, .isDefault = _state.focused});
                return drawChevron(_canvas, dropButtonOf(_window), _state.enabled ? grey(70) : kDisabledText);
            case WindowClass::listBox:
                return drawListFrame();
            case WindowClass::listView:
                return drawListView();
            case WindowClass::scrollBar:
                return drawScrollBarControl();
            case WindowClass::tabs:
                return drawTabs();
        }
    }

    void drawDialog() {
        constexpr int kCaptionButtonWidth = 34;
        _canvas.fill(_whole, _window.background());
        const RECT client = _window.clientArea();
        // Without room above the client area there is no caption, and the dialog gets neither
        // title nor border, just its background.
        if (client.top == 0) return;
        const RECT caption = {client.left, client.top - kCaptionHeight, client.right, client.top};
        _canvas.fill(caption, kWhite);
        // Drawn after both fills, which would otherwise cover the border.
        drawBox(_canvas, _whole, 0, {}, grey(150));

        const RECT closeButton = {caption.right - kCaptionButtonWidth, caption.top, caption.right, caption.bottom};
        if (_window.has(WS_SYSMENU)) drawCross(_canvas, closeButton, kText);
        LOGFONTW font = logicalFont(u"Segoe UI", ANSI_CHARSET);
        // A negative height measures the characters themselves, here 12 pixels, and not the line
        // with its leading.
        font.lfHeight = -12;
        // The title ends where the close button begins, even if the window has no cross there.
        const RECT title = {caption.left + 9, caption.top, closeButton.left, caption.bottom};
        TextLayout(Typeface(font), _window.text, widthOf(title),
                   DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS)
            .draw(_canvas, title, kText);
    }

    // A check box or radio button with BS_PUSHLIKE has no mark: drawBody then gives it the look of
    // a push button, which appears pressed while it is checked.
    bool hasMark() const { return (isCheckBox(_window) || isRadioButton(_window)) && !_window.has(BS_PUSHLIKE); }

    void drawMark() {
        _canvas.fill(_whole, _window.background());
        (isCheckBox(_window) ? drawCheckMark : drawRadioMark)(_canvas, markOf(_window), _state);
    }

    // While a push button has the focus, Enter presses that one.
    void drawPushButton() {
        // Such a button gets no body; its surface, if it has one, is drawn in the next step.
        if (buttonType(_window) == BS_OWNERDRAW) return;
        const auto focus = windowOf(GetFocus());
        State state = _state;
        state.checked = _window.checked || _window.pushed;
        // With the focus on Cancel, Cancel gets the default border and an OK button with
        // BS_DEFPUSHBUTTON loses it. With the focus in an edit, OK has it again.
        state.isDefault = focus && isPushButton(*focus) ? state.focused : buttonType(_window) == BS_DEFPUSHBUTTON;
        drawButton(_canvas, inset(_whole, 1, 1), state);
        if (showsIcon(_window)) drawIcon(_canvas, _whole, _window.icon, _state);
    }

    void drawGroupBox() {
        // The frame starts at half the height of the font, so that its upper line runs through the
        // middle of the title.
        drawBox(_canvas, {0, dialogFont().height() / 2, _whole.right, _whole.bottom - 1}, 0, {}, kLine);
        // Erases the line behind the title and three pixels to each side. The title itself follows
        // in drawContents. This needs contentsOf to give a text whenever the title is not empty.
        if (!_window.text.empty()) _canvas.fill(inset(_contents.texts[0].ink(), -3, 0), _window.background());
    }

    // A label erases what the dialog has painted below it; a frame does not.
    void drawStatic() {
        const DWORD type = _window.style & SS_TYPEMASK;
        if (isLabel(_window)) _canvas.fill(_whole, _window.background());
        const IconSize iconSize = _window.has(SS_REALSIZECONTROL) ? IconSize::fitted : IconSize::own;
        // The empty state counts as enabled, so the icon keeps its colours even in a disabled
        // static.
        if (showsIcon(_window)) drawIcon(_canvas, _whole, _window.icon, {}, iconSize);
        if (type == SS_ETCHEDHORZ) return _canvas.fill({0, 0, _whole.right, 1}, kLine);
        if (type == SS_ETCHEDVERT) return _canvas.fill({0, 0, 1, _whole.bottom}, kLine);
        if (isFrame(_window) || _window.has(SS_SUNKEN) || _window.has(WS_BORDER))
            drawBox(_canvas, _whole, 0, {}, type == SS_ETCHEDFRAME ? kLine : kListBorder);
    }

    void drawEdit() {
        // The view starts to the right of the window's edge when a border takes up room there, so
        // the drawn border agrees with where the text is placed.
        const bool hasBorder = _contents.view.left > 0;
        if (hasBorder) return drawField(_canvas, _whole, _state, _window.has(ES_READONLY));
        _canvas.fill(_whole, _window.has(ES_READONLY) ? _window.background() : kWhite);
    }

    void drawListFrame() { drawBox(_canvas, _whole, 0, kWhite, _state.enabled ? kListBorder : kLine); }

    void drawListView() {
        drawListFrame();
        const Canvas::Scope scope(_canvas);
        const RECT& view = _contents.view;
        _canvas.clip(view);
        if (!_state.enabled) _canvas.fill(view, grey(243));
        const bool hasGrid = (_window.table.extendedStyle & LVS_EX_GRIDLINES) != 0;
        const LONG header = view.top + kHeaderHeight;
        // Without a grid the loop runs once, for the line below the header. With one it goes on
        // for each row: from a view.top of 1 the lines fill the pixel rows 24, 41, 58 and so on,
        // down to the end of the view.
        for (LONG y = header; y <= (hasGrid ? view.bottom : header); y += kRowHeight)
            _canvas.fill({view.left, y - 1, view.right, y}, y == header ? kLine : kLightLine);
        LONG x = view.left;
        for (const TableState::Column& column : _window.table.columns) {
            // The widths add up, so x is the right edge of the column and the line takes its last
            // pixel. Without a grid it ends above the header's own line.
            x += column.width;
            _canvas.fill({x - 1, view.top, x, hasGrid ? view.bottom : header - 1}, kLightLine);
        }
    }

    void drawScrollBarControl() {
        constexpr double kThumb = 0.1;  // of the way
        const bool vertical = _window.has(SBS_VERT);
        // Up to 34 pixels of length, the two arrows leave no way between them.
        if ((vertical ? _whole.bottom : _whole.right) <= 2 * kScrollBarWidth) return drawUpDown(vertical);
        const ScrollState& scroll = _window.scroll;
        // At least 1, so that an empty range does not divide by zero. The factor 1.0 makes the
        // subtraction one of doubles, which cannot overflow as integers could.
        const double range = std::max(1.0, 1.0 * scroll.maximum - scroll.minimum);
        // The thumb's start has only nine tenths of the way to move in. For a range of 0 to 100,
        // position 50 gives 0.45 to 0.55, and position 100 gives 0.9 to 1.
        const double from = (1.0 * scroll.position - scroll.minimum) / range * (1 - kThumb);
        drawScrollBar(_canvas, _whole, vertical, from, from + kThumb, _state);
    }

    // A scroll bar without room for a thumb serves as a pair of buttons for more and less.
    void drawUpDown(bool vertical) {
        const RECT first =
            vertical ? RECT{0, 0, _whole.right, _whole.bottom / 2} : RECT{0, 0, _whole.right / 2, _whole.bottom};
        // Starts where the first half ends, so an odd pixel goes to the second: a height of 21 is
        // split into 10 and 11.
        const RECT second = vertical ? RECT{0, first.bottom, _whole.right, _whole.bottom}
                                     : RECT{first.right, 0, _whole.right, _whole.bottom};
        const COLORREF arrow = _state.enabled ? grey(80) : grey(190);
        drawButton(_canvas, _whole, {.enabled = _state.enabled});
        _canvas.fill(vertical ? RECT{1, second.top, second.right - 1, second.top + 1}
                              : RECT{second.left, 1, second.left + 1, second.bottom - 1},
                     kLine);
        drawArrow(_canvas, first, vertical ? Direction::up : Direction::left, arrow);
        drawArrow(_canvas, second, vertical ? Direction::down : Direction::right, arrow);
    }

    // The selected tab is larger than the others, and open towards its page.
    void drawTabs() {
        const auto selected = std::ranges::find_if(_contents.texts, &ShownText::selected);
        // With no tab selected, nothing is drawn here, not even the page.
        if (selected == _contents.texts.end()) return;
        for (const ShownText& tab : _contents.texts)
            drawBox(_canvas, {tab.area.left, tab.area.top, tab.area.right + 1, tab.area.bottom + 1}, 0, grey(243),
                    kLine);
        const COLORREF page = GetSysColor(COLOR_WINDOW);
        const RECT front = inset(selected->area, -2, -2);
        const LONG edge = selected->area.bottom;
        // The order matters: the page covers the lower ends of the tabs, then the selected tab
        // covers its neighbours and the page's upper border.
        drawBox(_canvas, {0, edge, _whole.right, _whole.bottom}, 0, page, kLine);
        drawBox(_canvas, {front.left, front.top, front.right, edge + 1}, 0, page, kLine);
        // Opens the tab by erasing the border between it and the page. For a tab area from 2 to 60
        // across, the front spans 0 to 62 and the gap 1 to 61, which leaves the lines at both
        // sides standing.
        _canvas.fill({front.left + 1, edge, front.right - 1, edge + 1}, page);
    }

    void drawOwnPainting() {
        const auto surface = objectOf<Bitmap>(_window.surface);
        if (!surface) return;
        const RECT client = _window.clientArea();
        // The surface's origin is the corner of the client area, so the caption and border from
        // drawBody stay uncovered.
        _canvas.draw(surface->image, {0, 0, widthOf(client), heightOf(client)}, blockOf(client));
    }

    void drawContents() {
        for (const ShownScrollBar& bar : _contents.scrollBars)
            drawScrollBar(_canvas, bar.area, bar.vertical, bar.from, bar.to, _state);
        // The clip begins after the scroll bars, which therefore need not lie inside the view.
        const Canvas::Scope scope(_canvas);
        _canvas.clip(_contents.view);
        // Only an enabled list box has dark selections with white text. Elsewhere the selection is
        // pale and the text keeps its usual colour.
        const bool inverts = _window.is(WindowClass::listBox) && _state.enabled;
        for (const RECT& selection : _contents.selections)
            _canvas.fill(selection, inverts ? kSelection : _state.enabled ? kLightSelection : kLine);
        for (const ShownText& shown : _contents.texts)
            if (widthOf(intersection(shown.area, _contents.view)) > 0)
                shown.layout().draw(_canvas, shown.area, shown.selected && inverts ? kWhite : textColour(_state));
    }

    void drawFocusMark() {
        if (_window.is(WindowClass::edit)) return drawTextSelection();
        if (_window.is(WindowClass::comboBox)) return drawFocus(_canvas, inset(_contents.view, -2, 3));
        if (_window.is(WindowClass::listBox) || _window.is(WindowClass::listView))
            return drawBox(_canvas, _whole, 0, {}, kSelection);
        if (_window.is(WindowClass::button) && !hasMark()) return drawFocus(_canvas, inset(_whole, 3, 3));
        // Around the text of a check box or radio button; otherwise around a selected text, such
        // as that of the current tab.
        for (const ShownText& shown : _contents.texts)
            if (hasMark() || shown.selected) drawFocus(_canvas, inset(shown.ink(), -2, -1));
    }

    // In one line only. An empty selection is the caret.
    void drawTextSelection() {
        if (_window.has(ES_MULTILINE)) return;
        const ShownText& shown = _contents.texts[0];
        const RECT line = centredIn(shown.area, {widthOf(shown.area), dialogFont().height()});
        // An empty text has no ink to start from, so the caret stands at the left of the line.
        const LONG start = shown.text.empty() ? line.left : shown.ink().left;
        // Measures the text before the index, so index 0 is the start of the ink. An index beyond
        // the end gives the end of the text.
        const auto edge = [&](size_t index) { return start + dialogFont().width(shown.text.substr(0, index)); };
        const RECT selection = {edge(_window.edit.selectionStart), line.top, edge(_window.edit.selectionEnd),
                                line.bottom};

        const Canvas::Scope scope(_canvas);
        // One pixel more at each side leaves room for a caret at the very end of the line.
        _canvas.clip(inset(line, -1, 0));
        if (widthOf(selection) == 0)
            return _canvas.fill({selection.left, line.top, selection.left + 1, line.bottom}, kText);
        _canvas.clip(selection);
        _canvas.fill(selection, kSelection);
        // The whole text is drawn again in white, but only the selection lets it through. Letters
        // keep their places, and one that the edge crosses changes colour there.
        shown.layout().draw(_canvas, shown.area, kWhite);
    }

    void drawChildren() {
        const RECT client = _window.clientArea();
        _canvas.clip(client);
        for (const auto& child : _window.children) {
            if (!child->has(WS_VISIBLE)) continue;
            const Canvas::Scope scope(_canvas);
            // A child's rectangle counts from the parent's client area. The scope undoes the
            // shift, so the next child starts from the parent's origin again.
            cairo_translate(_canvas, client.left + child->rectangle.left, client.top + child->rectangle.top);
            Painter(_canvas, *child).draw();
        }
    }

    Canvas& _canvas;
    const Window& _window;
    const RECT _whole;
    const Contents _contents;
    State _state;
};

}  // namespace

Image pictureOf(HWND handle, int scale) {
    const auto window = windowOf(handle);
    if (!window) return {};
    const Window& frame = window->topLevel();
    const Image image(frame.width(), frame.height(), scale);
    // The canvas draws into the pixels of the image, so the image can be returned as it is.
    Canvas canvas(image);
    Painter(canvas, frame).draw();
    return image;
}

void savePicture(HWND window, const std::filesystem::path& file, int scale) {
    const std::string png = pictureOf(window, scale).png();
    // Checked before the disk is touched: a window that is gone leaves neither folders nor an
    // empty file behind.
    if (png.empty()) throw std::runtime_error("there is no window for the picture " + file.string());
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    std::ofstream stream(file, std::ios::binary);
    // The flush brings out errors such as a full disk here; the stream's destructor would swallow
    // them.
    if (!(stream << png).flush()) throw std::runtime_error("cannot write the picture " + file.string());
}

}  // namespace platform
