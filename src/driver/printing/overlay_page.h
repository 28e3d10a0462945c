// The one page of an overlay job. The watermark lies in its top left corner.
#pragma once

#include <optional>

#include "drawing/bitmap_file.h"
#include "driver/printing/overlay_job.h"

// They note the watermark's size in the request, start the document and draw its page; the caller ends both. The
// document's output names the overlay file, and the spool file may be null. False when that was not possible, as
// without the font or the image.
[[nodiscard]] bool MakeTextOverlay(HDC dc, OverlayJobRequest& request, DOCINFOA document, const char* spoolFile);
[[nodiscard]] bool MakeImageOverlay(HDC dc, OverlayJobRequest& request, DOCINFOA document, const char* spoolFile);

// What the watermark takes up of a page when its text alone is that large: there is room for the slant of italics, half
// of it on either side, and for accents. The font's height is negative. Previews need the same room to show its place.
constexpr SIZE RoomForText(SIZE text, LONG fontHeight, bool italic) {
    return {text.cx - (italic ? fontHeight / 2 : 0), text.cy + text.cy / 8};
}

std::optional<Dib> LoadBmpFileA(const char* path);
UINT CharsetToCodePage(DWORD characterSet);
