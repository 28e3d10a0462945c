// Pens, brushes, fonts and bitmaps: what is selected into a device context and deleted with DeleteObject.
#pragma once

#include <windows.h>

#include <atomic>
#include <memory>
#include <optional>
#include <string_view>

#include "drawing/canvas.h"
#include "kernel/objects.h"

namespace platform {

// Contexts, pens, brushes, fonts, bitmaps and icons that were made and not deleted.
int drawingObjects();

// Is counted there while it lives, unless it belongs to the system.
class CountedObject : public Object {
  public:
    CountedObject();
    ~CountedObject() override;
    void handToSystem();
    bool belongsToSystem() const { return _belongsToSystem; }

  private:
    bool _belongsToSystem = false;
};

struct DrawingObject : CountedObject {
    HGDIOBJ handle = nullptr;
    std::atomic<int> selections = 0;  // while there are any, it cannot be deleted
};

struct Pen : DrawingObject {
    Pen(int style, int width, COLORREF colour) : style(style), width(width), colour(colour) {}
    const int style;
    const int width;  // at least 1
    const COLORREF colour;
};

struct Brush : DrawingObject {
    explicit Brush(std::optional<COLORREF> colour) : colour(colour) {}
    const std::optional<COLORREF> colour;  // none: hollow
};

struct Font : DrawingObject {
    explicit Font(const LOGFONTW& description) : description(description) {}
    const LOGFONTW description;
};

struct Bitmap : DrawingObject {
    explicit Bitmap(Image image, bool monochrome = false) : image(std::move(image)), monochrome(monochrome) {}
    void keepItsColours() const;  // after drawing: in a monochrome one every colour but white turns black

    const Image image;
    const bool monochrome;
};

LOGFONTW logicalFont(std::u16string_view family, BYTE characterSet);

// A new black bitmap. Null with the last error when it would be empty or too large.
HBITMAP newBitmap(int width, int height, int scale = 1, bool monochrome = false);
HBITMAP stockBitmap();  // what a memory context starts with

// An object's place in a device context.
template <typename Kind>
class Selection {
  public:
    Selection() = default;
    explicit Selection(HGDIOBJ handle) : _object(objectOf<Kind>(handle)) { count(1); }
    Selection(const Selection& other) : _object(other._object) { count(1); }
    Selection& operator=(Selection other) {
        _object.swap(other._object);
        return *this;
    }
    ~Selection() { count(-1); }

    explicit operator bool() const { return _object != nullptr; }
    const Kind* operator->() const { return _object.get(); }

  private:
    void count(int change) {
        if (_object) _object->selections += change;
    }

    std::shared_ptr<Kind> _object;
};

}  // namespace platform
