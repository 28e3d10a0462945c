// Bitmaps, and the transfer of blocks of pixels. SRCCOPY is the only raster operation.
#include <windows.h>

#include <algorithm>
#include <cstring>

#include "drawing/device_context.h"
#include "drawing/dib.h"
#include "drawing/printed.h"
#include "kernel/computer.h"
#include "kernel/faults.h"
#include "modules/modules.h"

using namespace platform;

namespace {

// Pixels per unit of the bitmaps that CreateCompatibleBitmap makes for a display context.
std::atomic<int> displayScale = 1;

const Resident forgetting([] {}, [] { displayScale = 1; });

// Describes the transfer to the context before drawing it. A context from CreateDCW has no bitmap,
// so there the drawing itself lands on a throwaway surface.
void transfer(DeviceContext& target, const Image& source, Block from, Block to) {
    target.print("image of " + numbers({from.width, from.height}) + " pixels at " + numbers({to.x, to.y}) + ", " +
                 numbers({to.width, to.height}) + " dots");
    ContextCanvas(target).draw(source, from, to);
}

// The cleared pixels are fully transparent, so drawing the result leaves the target as it was
// there. pixelOf sets the alpha to 0xFF, so only opaque pixels of exactly this colour match.
Image withoutColour(const Image& image, COLORREF colour) {
    // Images share their pixels when assigned; without copy() the caller's bitmap would lose the
    // colour too.
    const Image keyed = image.copy();
    for (int y = 0; y < keyed.height() * keyed.scale(); ++y)
        std::ranges::replace(keyed.row(y), pixelOf(colour), Pixel{0});
    return keyed;
}

// Gives the whole cell the bitwise AND of its colours: one black pixel among white ones turns it
// black, so thin dark lines survive shrinking.
void combineWithAnd(const Image& image, const RECT& cell) {
    // The cell may reach beyond the image. If nothing of it is inside, the area is all zero, the
    // loops do not run and the fill paints nothing.
    const RECT area = intersection(cell, {0, 0, image.width(), image.height()});
    Pixel combined = ~Pixel{0};
    for (LONG y = area.top; y < area.bottom; ++y)
        for (LONG x = area.left; x < area.right; ++x)
            combined &= pixelOf(image.colourAt(x, y));
    Canvas(image).fill(area, colourOf(combined));
}

// For BLACKONWHITE: the pixels that become one all have their combined colour, whichever of them is taken then.
Image darkenedFor(const Image& image, Block from, Block to) {
    // Pixels are combined only along a side that shrinks. A side that keeps its size or grows has
    // as many cells as source pixels.
    const int columns = std::min(from.width, std::abs(to.width)), rows = std::min(from.height, std::abs(to.height));
    const Image darkened = image.copy();
    if (columns == from.width && rows == from.height) return darkened;
    // Shrinking 10 columns to 4 puts the cell borders at 0, 3, 5, 8 and 10, as MulDiv rounds
    // halves up. Each cell ends where the next begins, so no pixel is left out or combined twice.
    const auto x = [&](int column) { return from.x + MulDiv(column, from.width, columns); };
    const auto y = [&](int row) { return from.y + MulDiv(row, from.height, rows); };
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            combineWithAnd(darkened, {x(column), y(row), x(column + 1), y(row + 1)});
    return darkened;
}

// The common path of the three block functions. Each branch hands transfer a copy of the source's
// pixels, so a bitmap can be copied onto itself without reading what was just drawn.
BOOL copyBlock(const char* call, HDC targetHandle, Block to, HDC sourceHandle, Block from,
               std::optional<COLORREF> transparent = {}) {
    if (const DWORD error = plannedFault(call)) return failed(error, FALSE);
    const auto target = contextOf(targetHandle), source = contextOf(sourceHandle);
    if (!target || !source) return FALSE;
    // Contexts from CreateDCW have no bitmap to read from, so they can be a target but not a
    // source.
    if (!source->bitmap) return failed(ERROR_INVALID_PARAMETER, FALSE);
    const Image& image = source->bitmap->image;
    if (transparent)
        transfer(*target, withoutColour(image, *transparent), from, to);
    else
        transfer(*target, target->stretchMode == BLACKONWHITE ? darkenedFor(image, from, to) : image.copy(), from, to);
    return TRUE;
}

// The scan lines of a call that the bitmap has.
int linesWithin(int height, UINT first, UINT count) {
    const UINT all = height;
    // Of 10 lines, first 8 and count 5 leave 2. The comparison comes before the subtraction, which
    // would wrap around in unsigned numbers when first is beyond the end.
    return first < all ? static_cast<int>(std::min(count, all - first)) : 0;
}

// Draws the image unscaled with its first row at top; rows that fall outside the bitmap are cut
// off.
void drawInto(HBITMAP handle, const Image& image, int top) {
    const auto bitmap = objectOf<Bitmap>(handle);
    Canvas(bitmap->image).draw(image, {0, 0, image.width(), image.height()}, {0, top, image.width(), image.height()});
    // A plain Canvas does not do this by itself as ContextCanvas does, so it has to follow the
    // drawing here.
    bitmap->keepItsColours();
}

}  // namespace

void platform::setDisplayScale(int scale) { displayScale = scale; }

HBITMAP WINAPI CreateCompatibleBitmap(HDC handle, int width, int height) {
    if (const DWORD error = plannedFault("CreateCompatibleBitmap")) return failed(error, nullptr);
    const auto context = contextOf(handle);
    if (!context) return nullptr;
    // A size of zero is no failure: the caller gets the shared stock bitmap.
    if (width == 0 || height == 0) return stockBitmap();
    // Only the display is scaled. Printer contexts get one pixel per unit, so that their dots stay
    // dots.
    if (!context->bitmap) return newBitmap(width, height, context->printer.empty() ? displayScale.load() : 1);
    // A memory context passes on the scale and the monochrome state of whatever bitmap is selected
    // in it now.
    return newBitmap(width, height, context->bitmap->image.scale(), context->bitmap->monochrome);
}

// The bitmap suits the context, not the header: for a new memory context it is monochrome.
HBITMAP WINAPI CreateDIBitmap(HDC handle, const BITMAPINFOHEADER* header, DWORD flags, const void* bits,
                              const BITMAPINFO* info, UINT usage) {
    if (const DWORD error = plannedFault("CreateDIBitmap")) return failed(error, nullptr);
    const auto context = contextOf(handle);
    if (!context) return nullptr;
    const auto format = DibFormat::of(headerAt(header));
    if (!format) return failed(ERROR_INVALID_PARAMETER, nullptr);
    const bool monochrome = context->bitmap && context->bitmap->monochrome;
    const HBITMAP bitmap = newBitmap(format->width(), format->height(), 1, monochrome);
    // Returns here if there is no bitmap, if none was to be filled, or if at least one line was
    // set. Otherwise the new bitmap is deleted below, since the caller would never learn its
    // handle.
    if (!bitmap || !(flags & CBM_INIT) || SetDIBits(handle, bitmap, 0, format->height(), bits, info, usage) > 0)
        return bitmap;
    DeleteObject(bitmap);
    return nullptr;
}

HBITMAP WINAPI LoadBitmapW(HINSTANCE module, LPCWSTR name) {
    if (const DWORD error = plannedFault("LoadBitmapW")) return failed(error, nullptr);
    const auto file = fileOf(module);
    const Resource* resource = file ? file->find(ResourceName::of(RT_BITMAP), ResourceName::of(name)) : nullptr;
    // A module or a resource that is not found ends here, before anything is created.
    if (!resource) return nullptr;
    const Image image = decodePackedDib(resource->data);
    const HBITMAP bitmap = newBitmap(image.width(), image.height());
    if (bitmap) drawInto(bitmap, image, 0);
    return bitmap;
}

// The lines of a top-down bitmap come top row first, but are counted from the bottom all the same.
int WINAPI SetDIBits(HDC, HBITMAP bitmap, UINT firstLine, UINT count, const void* bits, const BITMAPINFO* info,
                     UINT usage) {
    if (const DWORD error = plannedFault("SetDIBits")) return failed(error, 0);
    if (!objectOf<Bitmap>(bitmap)) return 0;
    const auto format = DibFormat::of(headerAt(info));
    if (!format || !bits || usage != DIB_RGB_COLORS) return failed(ERROR_INVALID_PARAMETER, 0);
    if (format->hasRuns()) {  // runs only come whole
        firstLine = 0;
        count = format->height();
    }
    // Only the lines that the bitmap has are decoded and reported, so a count that is too large is
    // cut and not refused.
    const int lines = linesWithin(format->height(), firstLine, count);
    const Image image = format->decode(info, bits, lines);
    if (!image) return 0;
    drawInto(bitmap, image, format->height() - static_cast<int>(firstLine) - lines);
    return lines;
}

// The source rectangle of a bottom-up bitmap is measured from its bottom.
int WINAPI StretchDIBits(HDC handle, int x, int y, int width, int height, int sourceX, int sourceY, int sourceWidth,
                         int sourceHeight, const void* bits, const BITMAPINFO* info, UINT usage, DWORD operation) {
    if (const DWORD error = plannedFault("StretchDIBits")) return failed(error, 0);
    const auto target = contextOf(handle);
    if (!target) return 0;
    const auto format = DibFormat::of(headerAt(info));
    if (!format || !bits || usage != DIB_RGB_COLORS || operation != SRCCOPY) return failed(ERROR_INVALID_PARAMETER, 0);
    const Image image = format->decode(info, bits, format->height());
    if (!image) return failed(ERROR_NOT_ENOUGH_MEMORY, 0);
    // With height 100, sourceY 10 and sourceHeight 30, a bottom-up source starts at row 60 of the
    // decoded image, whose rows run from the top.
    const int top = format->isTopDown() ? sourceY : format->height() - sourceY - sourceHeight;
    transfer(*target, image, {sourceX, top, sourceWidth, sourceHeight}, {x, y, width, height});
    // The result counts the lines that were decoded, not those inside the source rectangle.
    return format->height();
}

BOOL WINAPI BitBlt(HDC target, int x, int y, int width, int height, HDC source, int sourceX, int sourceY,
                   DWORD operation) {
    if (operation != SRCCOPY) return failed(ERROR_NOT_SUPPORTED, FALSE);
    // Both blocks have the same size, so nothing is stretched and darkenedFor returns a plain
    // copy.
    return copyBlock("BitBlt", target, {x, y, width, height}, source, {sourceX, sourceY, width, height});
}

BOOL WINAPI StretchBlt(HDC target, int x, int y, int width, int height, HDC source, int sourceX, int sourceY,
                       int sourceWidth, int sourceHeight, DWORD operation) {
    if (operation != SRCCOPY) return failed(ERROR_NOT_SUPPORTED, FALSE);
    return copyBlock("StretchBlt", target, {x, y, width, height}, source,
                     {sourceX, sourceY, sourceWidth, sourceHeight});
}

BOOL WINAPI TransparentBlt(HDC target, int x, int y, int width, int height, HDC source, int sourceX, int sourceY,
                           int sourceWidth, int sourceHeight, UINT transparentColour) {
    // Unlike the other two, this one takes no mirrored blocks: a negative extent is refused like a
    // zero one.
    if (std::min({width, height, sourceWidth, sourceHeight}) <= 0) return failed(ERROR_INVALID_PARAMETER, FALSE);
    return copyBlock("TransparentBlt", target, {x, y, width, height}, source,
                     {sourceX, sourceY, sourceWidth, sourceHeight}, transparentColour);
}
