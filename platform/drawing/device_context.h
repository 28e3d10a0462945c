// Device contexts: the display, which only knows its fonts, and printers, whose pages are written down as text.
#pragma once

#include <windows.h>

#include <memory>
#include <optional>
#include <string>

#include "kernel/objects.h"

namespace platform {

LOGFONTW logicalFont(std::u16string_view family, BYTE characterSet);

// What DeleteObject deletes, unless a context has it selected.
struct DrawingObject : Object {
    int selections = 0;
};

struct Font : DrawingObject {
    explicit Font(const LOGFONTW& logical) : description(logical) {}
    const LOGFONTW description;
};

struct Surface {
    int width = 0, height = 0;  // dots
    int xResolution = 0, yResolution = 0;
};

struct DeviceContext : Object {
    std::u16string device;
    Surface surface;

    HGDIOBJ font = nullptr;  // what is selected
    int mapMode = MM_TEXT;
    int backgroundMode = OPAQUE;
    COLORREF textColour = RGB(0, 0, 0);

    std::optional<std::string> document;  // the current document so far
    int pages = 0;
    bool inPage = false;

    // Keeps the document, with a last line that tells how it ended.
    void endDocument(std::string_view end);
};

std::shared_ptr<DeviceContext> contextOf(HDC handle);  // null with the last error

}  // namespace platform
