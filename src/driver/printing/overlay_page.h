// The one page of an overlay job. The watermark lies in its top left corner.
#pragma once

#include <optional>

#include "drawing/bitmap_file.h"
#include "driver/printing/overlay_job.h"

// They note the watermark's size in the request, start the document and draw its page; the caller ends both. The
// document's output names the overlay file, and the spool file may be null. Without the font or the image they do none
// of it.
void MakeTextOverlay(HDC dc, OverlayJobRequest& request, DOCINFOA document, const char* spoolFile);
void MakeImageOverlay(HDC dc, OverlayJobRequest& request, DOCINFOA document, const char* spoolFile);

std::optional<Dib> LoadBmpFileA(const char* path);
UINT CharsetToCodePage(DWORD characterSet);
