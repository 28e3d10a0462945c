/*
 * Creates the device contexts of printers, the display and memory, and keeps the state that
 * drawing reads from them. Functions look the context up by its handle first and return their
 * failure value when there is none. Contexts from CreateDCW get a surface size but no bitmap;
 * those from CreateCompatibleDC start with the stock bitmap, which SelectObject can exchange.
 * Drawing goes through a ContextCanvas, which takes over the bitmap and the clip area when it is
 * made.
 */
#include "drawing/device_context.h"

#include <cairo.h>
#include <winspool.h>

#include <algorithm>
#include <iterator>
#include <utility>

#include "kernel/faults.h"
#include "spooler/forms.h"
#include "spooler/narrow_devmode.h"
#include "text/case.h"
#include "text/codepage.h"

namespace platform {
namespace {

constexpr Surface kDisplay = {1920, 1080, 96, 96};

// The paper of a device mode, in 0.001 mm: by its number, by its own size, or Letter.
SIZE paperOf(const DEVMODEW& settings) {
    const int number = settings.dmPaperSize;
    // Numbers start at 1, so number 1 is entry 0 of the table. A known number wins over a size
    // given as well.
    const bool known = number >= 1 && number <= std::ssize(kStandardForms);
    if (!known && settings.dmPaperWidth > 0 && settings.dmPaperLength > 0)
        return {settings.dmPaperWidth * 100, settings.dmPaperLength * 100};
    const StandardForm& form = kStandardForms[known ? number - 1 : 0];
    return {form.width, form.height};
}

// The whole sheet can be printed on.
Surface surfaceOf(const DEVMODEW& settings) {
    SIZE paper = paperOf(settings);
    // Swapped before the conversion to dots, because the resolutions belong to the sheet as it is
    // turned.
    if (settings.dmOrientation == DMORIENT_LANDSCAPE) std::swap(paper.cx, paper.cy);
    // Negative qualities are codes such as DMRES_HIGH and not dots per inch, so they get 600 as
    // well.
    const int x = settings.dmPrintQuality > 0 ? settings.dmPrintQuality : 600;
    const int y = settings.dmYResolution > 0 ? settings.dmYResolution : x;
    const auto dots = [](LONG length, int resolution) {
        // An inch has 25400 units: 215900 at 600 dots per inch gives 5100 dots. The product is
        // made in 64 bits, since large paper at a high resolution exceeds 32.
        return static_cast<int>(int64_t{length} * resolution / 25400);
    };
    return {dots(paper.cx, x), dots(paper.cy, y), x, y};
}

bool hasPrinter(std::u16string name) {
    HANDLE printer;
    // Opened only to see whether it exists, and closed at once. The name is taken by value because
    // OpenPrinterW wants a writable one.
    return OpenPrinterW(name.data(), &printer, nullptr) && ClosePrinter(printer);
}

template <typename Kind>
HGDIOBJ select(Selection<Kind>& place, HGDIOBJ object) {
    // Has to be read before the next line replaces the selection; the caller needs it to put the
    // old object back.
    const HGDIOBJ before = place->handle;
    place = Selection<Kind>(object);
    return before;
}

// A bitmap is in one memory context at a time.
bool canSelect(const DeviceContext& context, const Bitmap& bitmap) {
    if (!context.bitmap) return false;
    // Selecting the bitmap that this context already holds is allowed, though its selection count
    // is not zero.
    return bitmap.selections == 0 || bitmap.belongsToSystem() || context.bitmap->handle == bitmap.handle;
}

template <typename Value>
Value replace(HDC handle, Value DrawingState::*attribute, Value value, Value failure) {
    const auto context = contextOf(handle);
    return context ? std::exchange((*context).*attribute, value) : failure;
}

}  // namespace

std::shared_ptr<DeviceContext> contextOf(HDC handle) { return objectOf<DeviceContext>(handle); }

Typeface DeviceContext::typeface() const {
    // 600 dots across by 300 down give 2: glyphs need twice the width in dots to keep their shape.
    return Typeface(font->description, 1.0 * surface.xResolution / surface.yResolution);
}

ContextCanvas::ContextCanvas(const DeviceContext& context)
    : Canvas(context.bitmap ? context.bitmap->image : Image()), _context(context) {
    // Each pixel is either painted or left alone, so edges bring no blended colours into the
    // bitmap.
    cairo_set_antialias(*this, CAIRO_ANTIALIAS_NONE);
    // Applied once, when the canvas is made; a later change of the context's clip area only
    // reaches the next canvas.
    if (context.clip) clip(*context.clip);
}

ContextCanvas::~ContextCanvas() {
    // Runs after all drawing on this canvas. The context is held by reference and has to outlive
    // it.
    if (_context.bitmap) _context.bitmap->keepItsColours();
}

}  // namespace platform

using namespace platform;

HDC WINAPI CreateDCW(LPCWSTR driver, LPCWSTR device, LPCWSTR, const DEVMODEW* settings) {
    const std::u16string name = device ? device : driver;
    if (const DWORD error = plannedFault("CreateDCW", name)) return failed(error, nullptr);
    auto context = std::make_shared<DeviceContext>();
    if (sameName(driver, u"WINSPOOL")) {
        if (!hasPrinter(name)) return nullptr;
        context->printer = name;
        // Copies the whole device mode with the driver's private data behind it, dmSize +
        // dmDriverExtra bytes, so the caller may free its own.
        if (const auto* const bytes = reinterpret_cast<const std::byte*>(settings))
            context->settings.assign(bytes, bytes + settings->dmSize + settings->dmDriverExtra);
        // Without settings the zeros lead to the first standard form, upright, at 600 dots per
        // inch.
        context->surface = surfaceOf(settings ? *settings : DEVMODEW{});
    } else if (sameName(driver, u"DISPLAY")) {
        context->surface = kDisplay;
    } else {
        return failed(ERROR_INVALID_PARAMETER, nullptr);
    }
    return static_cast<HDC>(openHandle(context));
}

HDC WINAPI CreateDCA(LPCSTR driver, LPCSTR device, LPCSTR, const DEVMODEA* settings) {
    // Kept in a variable because CreateDCW gets a pointer into it.
    const std::vector<std::byte> converted = settings ? wideDevmode(*settings) : std::vector<std::byte>();
    return CreateDCW(fromAnsi(driver).c_str(), device ? fromAnsi(device).c_str() : nullptr, nullptr,
                     settings ? reinterpret_cast<const DEVMODEW*>(converted.data()) : nullptr);
}

HDC WINAPI CreateCompatibleDC(HDC handle) {
    if (const DWORD error = plannedFault("CreateCompatibleDC")) return failed(error, nullptr);
    // A null handle asks for a context like the display, while a handle that is not null but
    // unknown is a failure.
    const auto model = handle ? contextOf(handle) : nullptr;
    if (handle && !model) return nullptr;
    auto context = std::make_shared<DeviceContext>();
    context->surface = model ? model->surface : kDisplay;
    context->bitmap = Selection<Bitmap>(stockBitmap());
    return static_cast<HDC>(openHandle(context));
}

BOOL WINAPI DeleteDC(HDC handle) {
    const auto context = contextOf(handle);
    if (!context) return FALSE;
    // A document that is still open is ended first, while its context still has a handle.
    if (context->document) context->endDocument("never ended");
    closeHandle(handle);
    return TRUE;
}

int WINAPI GetDeviceCaps(HDC handle, int index) {
    const auto context = contextOf(handle);
    if (!context) return 0;
    switch (index) {
        case HORZRES:
            return context->surface.width;
        case VERTRES:
            return context->surface.height;
        case LOGPIXELSX:
            return context->surface.xResolution;
        case LOGPIXELSY:
            return context->surface.yResolution;
        default:
            return 0;
    }
}

HGDIOBJ WINAPI SelectObject(HDC handle, HGDIOBJ object) {
    const auto context = contextOf(handle);
    if (!context) return nullptr;
    // The kind of the object is found by trying one after the other. Only bitmaps can be refused
    // once their kind is known.
    if (objectOf<Pen>(object)) return select(context->pen, object);
    if (objectOf<Brush>(object)) return select(context->brush, object);
    if (objectOf<Font>(object)) return select(context->font, object);
    const auto bitmap = objectOf<Bitmap>(object);
    return bitmap && canSelect(*context, *bitmap) ? select(context->bitmap, object) : nullptr;
}

int WINAPI IntersectClipRect(HDC handle, int left, int top, int right, int bottom) {
    const auto context = contextOf(handle);
    if (!context) return 0;
    const RECT area = {left, top, right, bottom};
    // The first call sets the clip area, later ones can only shrink it: 0 to 100 and then 50 to
    // 200 leaves 50 to 100. An empty result is kept as a clip area that lets nothing through.
    context->clip = intersection(context->clip.value_or(area), area);
    return widthOf(*context->clip) == 0 ? NULLREGION : SIMPLEREGION;
}

int WINAPI SaveDC(HDC handle) {
    const auto context = contextOf(handle);
    if (!context) return 0;
    context->saved.push_back(*context);
    // The new depth is the number by which RestoreDC finds this state; the first is 1.
    return static_cast<int>(context->saved.size());
}

BOOL WINAPI RestoreDC(HDC handle, int saved) {
    const auto context = contextOf(handle);
    if (!context) return FALSE;
    const int count = static_cast<int>(context->saved.size());
    // Negative numbers count back from the latest: with 3 saved, -1 gives index 2, and 1 gives
    // index 0. Zero becomes -1 and is refused.
    const int index = saved < 0 ? count + saved : saved - 1;
    if (index < 0 || index >= count) return failed(ERROR_INVALID_PARAMETER, FALSE);
    static_cast<DrawingState&>(*context) = context->saved[index];
    // Drops the restored state and those saved after it, so each can be restored once.
    context->saved.resize(index);
    return TRUE;
}

int WINAPI GetMapMode(HDC handle) {
    const auto context = contextOf(handle);
    return context ? context->mapMode : 0;
}

// The failure value 0 is not a mode of any of these three settings, so it cannot be taken for the
// old one.
int WINAPI SetMapMode(HDC handle, int mode) { return replace(handle, &DrawingState::mapMode, mode, 0); }

int WINAPI SetBkMode(HDC handle, int mode) { return replace(handle, &DrawingState::backgroundMode, mode, 0); }

int WINAPI SetStretchBltMode(HDC handle, int mode) { return replace(handle, &DrawingState::stretchMode, mode, 0); }

COLORREF WINAPI SetBkColor(HDC handle, COLORREF colour) {
    // Zero would be black, a valid old colour, so failure needs a value that is no colour.
    return replace(handle, &DrawingState::backgroundColour, colour, CLR_INVALID);
}

COLORREF WINAPI SetTextColor(HDC handle, COLORREF colour) {
    return replace(handle, &DrawingState::textColour, colour, CLR_INVALID);
}

UINT WINAPI SetTextAlign(HDC handle, UINT alignment) {
    // Zero is a valid alignment, left and top, and cannot stand for failure.
    return replace(handle, &DrawingState::textAlignment, alignment, GDI_ERROR);
}
