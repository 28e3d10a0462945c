#include "drawing/device_context.h"

#include <winspool.h>

#include <iterator>
#include <utility>

#include "kernel/faults.h"
#include "spooler/forms.h"
#include "text/case.h"

namespace platform {
namespace {

// The paper of a device mode, in 0.001 mm: by its number, by its own size, or Letter.
SIZE paperOf(const DEVMODEW& settings) {
    const int number = settings.dmPaperSize;
    const bool known = number >= 1 && number <= std::ssize(kStandardForms);
    if (!known && settings.dmPaperWidth > 0 && settings.dmPaperLength > 0)
        return {settings.dmPaperWidth * 100, settings.dmPaperLength * 100};
    const StandardForm& form = kStandardForms[known ? number - 1 : 0];
    return {form.width, form.height};
}

// The whole sheet can be printed on.
Surface surfaceOf(const DEVMODEW& settings) {
    SIZE paper = paperOf(settings);
    if (settings.dmOrientation == DMORIENT_LANDSCAPE) std::swap(paper.cx, paper.cy);
    const int x = settings.dmPrintQuality > 0 ? settings.dmPrintQuality : 600;
    const int y = settings.dmYResolution > 0 ? settings.dmYResolution : x;
    const auto dots = [](LONG length, int resolution) {
        return static_cast<int>(int64_t{length} * resolution / 25400);
    };
    return {dots(paper.cx, x), dots(paper.cy, y), x, y};
}

// Selected from the start, and never deleted.
HGDIOBJ systemFont() {
    static const HGDIOBJ handle = [] {
        const auto font = std::make_shared<Font>(logicalFont(u"System", 0));
        font->selections = 1;
        return openHandle(font);
    }();
    return handle;
}

bool hasPrinter(std::u16string name) {
    HANDLE printer;
    return OpenPrinterW(name.data(), &printer, nullptr) && ClosePrinter(printer);
}

void select(DeviceContext& context, HGDIOBJ font) {
    ++objectOf<Font>(font)->selections;
    if (context.font) --objectOf<Font>(context.font)->selections;
    context.font = font;
}

}  // namespace

LOGFONTW logicalFont(std::u16string_view family, BYTE characterSet) {
    LOGFONTW font = {};
    font.lfHeight = 16;
    font.lfWeight = FW_NORMAL;
    font.lfCharSet = characterSet;
    family.copy(font.lfFaceName, LF_FACESIZE - 1);
    return font;
}

std::shared_ptr<DeviceContext> contextOf(HDC handle) { return objectOf<DeviceContext>(handle); }

}  // namespace platform

using namespace platform;

HDC WINAPI CreateDCW(LPCWSTR driver, LPCWSTR device, LPCWSTR, const DEVMODEW* settings) {
    const std::u16string name = device ? device : driver;
    if (const DWORD error = plannedFault("CreateDCW", name)) return failed(error, nullptr);
    auto context = std::make_shared<DeviceContext>();
    context->device = name;
    if (sameName(driver, u"WINSPOOL")) {
        if (!hasPrinter(name)) return nullptr;
        context->surface = surfaceOf(settings ? *settings : DEVMODEW{});
    } else if (!sameName(driver, u"DISPLAY")) {
        return failed(ERROR_INVALID_PARAMETER, nullptr);
    }
    select(*context, systemFont());
    return static_cast<HDC>(openHandle(context));
}

BOOL WINAPI DeleteDC(HDC handle) {
    const auto context = contextOf(handle);
    if (!context) return FALSE;
    if (context->document) context->endDocument("never ended");
    select(*context, systemFont());  // lets go of the font that was selected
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
        case LOGPIXELSY:
            return context->surface.yResolution;
        default:
            return 0;
    }
}

HFONT WINAPI CreateFontIndirectW(const LOGFONTW* description) {
    if (const DWORD error = plannedFault("CreateFontIndirectW")) return failed(error, nullptr);
    return static_cast<HFONT>(openHandle(std::make_shared<Font>(*description)));
}

HGDIOBJ WINAPI SelectObject(HDC handle, HGDIOBJ object) {
    const auto context = contextOf(handle);
    if (!context || !objectOf<Font>(object)) return nullptr;
    const HGDIOBJ before = context->font;
    select(*context, object);
    return before;
}

BOOL WINAPI DeleteObject(HGDIOBJ handle) {
    const auto object = objectOf<DrawingObject>(handle);
    if (!object || object->selections > 0) return FALSE;
    closeHandle(handle);
    return TRUE;
}

int WINAPI SetMapMode(HDC handle, int mode) {
    const auto context = contextOf(handle);
    return context ? std::exchange(context->mapMode, mode) : 0;
}

int WINAPI SetBkMode(HDC handle, int mode) {
    const auto context = contextOf(handle);
    return context ? std::exchange(context->backgroundMode, mode) : 0;
}

COLORREF WINAPI SetTextColor(HDC handle, COLORREF colour) {
    const auto context = contextOf(handle);
    return context ? std::exchange(context->textColour, colour) : CLR_INVALID;
}
