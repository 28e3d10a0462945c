// Sketches of what is printed: a page, an envelope, two sheets bound along an edge.
#pragma once

#include "ui/pages/previews/PreviewGdiCache.h"
#include "ui/pages/previews/preview_description.h"

// Both draw with the black pen and the white brush selected, and return false when GDI cannot make what else they need.
// The page has lines of text, a large letter and a colour disc.
bool PreviewDrawPageSample(PreviewGdiCache& cache, HDC dc, const PreviewDescription& preview, const RECT& content,
                           WideView letter);
bool PreviewDrawEnvelopeSample(PreviewGdiCache& cache, HDC dc, const PreviewDescription& preview, const RECT& content);

// For the duplex option that is checked on the older media page; nothing for one-sided printing or a booklet.
void PreviewDrawDuplexSample(Dialog page, HDC dc);

void PreviewDrawLabel(HDC dc, WideView text, RECT box);                        // centred, in the current font
void PreviewFillRect(Dialog dialog, HDC dc, const RECT& box, COLORREF color);  // with a black border
