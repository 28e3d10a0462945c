// Device contexts. A memory context draws into its bitmap, a printer writes its pages down as text, and the display
// only knows its fonts and its resolution.
#pragma once

#include <windows.h>

#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "drawing/drawing_objects.h"
#include "drawing/printed.h"
#include "drawing/typeface.h"

namespace platform {

struct Surface {
    int width = 0, height = 0;  // dots
    int xResolution = 0, yResolution = 0;
};

// What SaveDC keeps.
struct DrawingState {
    Selection<Pen> pen{GetStockObject(BLACK_PEN)};
    Selection<Brush> brush{GetStockObject(WHITE_BRUSH)};
    Selection<Font> font{GetStockObject(SYSTEM_FONT)};
    Selection<Bitmap> bitmap;  // in memory contexts, and only there

    int mapMode = MM_TEXT;
    int backgroundMode = OPAQUE;
    int stretchMode = BLACKONWHITE;
    COLORREF backgroundColour = RGB(255, 255, 255);
    COLORREF textColour = RGB(0, 0, 0);
    UINT textAlignment = TA_LEFT | TA_TOP;
    POINT position = {};
    std::optional<RECT> clip;
};

struct DeviceContext : CountedObject, DrawingState {
    std::u16string printer;           // empty: no printer
    std::vector<std::byte> settings;  // its device mode, where it was given one
    Surface surface;
    std::vector<DrawingState> saved;

    Typeface typeface() const;  // the selected font on this device

    std::optional<std::string> document;   // the current document so far
    std::unique_ptr<Rendering> rendering;  // of it, where there is a render module
    int pages = 0;
    bool inPage = false;

    // Adds a line to the current page. What is drawn outside a page is lost.
    void print(const std::string& line);

    // Keeps the document, with a last line that tells how it ended.
    void endDocument(std::string_view end);
};

std::shared_ptr<DeviceContext> contextOf(HDC handle);  // null with the last error

// One drawing call's access to the context's bitmap: clipped, and with hard edges, as GDI draws all but text.
class ContextCanvas : public Canvas {
  public:
    explicit ContextCanvas(const DeviceContext& context);
    ~ContextCanvas();

  private:
    const DeviceContext& _context;
};

// Words for the lines of a printed page.
std::string numbers(std::initializer_list<LONG> values);
std::string nameOf(const RECT& area);
std::string nameOf(COLORREF colour);

}  // namespace platform
