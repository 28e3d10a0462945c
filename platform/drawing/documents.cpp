// Printed documents. A page is not rendered: each text stands on a line of its own, with its place and its font.
#include <windows.h>

#include <cstdlib>
#include <fstream>
#include <iterator>
#include <mutex>

#include "drawing/device_context.h"
#include "drawing/printed.h"
#include "kernel/computer.h"
#include "kernel/faults.h"
#include "text/utf8.h"

namespace platform {
namespace {

std::mutex lock;  // one document is kept at a time

std::filesystem::path fileOf(int document) {
    return computerFolder() / "printed" / (std::to_string(document) + ".txt");
}

std::string numbers(std::initializer_list<LONG> values) {
    std::string text;
    for (LONG value : values)
        text += (text.empty() ? "" : " ") + std::to_string(value);
    return text;
}

std::string quoted(std::u16string_view text) {
    std::string result = "\"";
    for (char byte : utf8(text))
        result += byte == '\n' ? "\\n" : std::string(1, byte);
    return result + '"';
}

std::string nameOf(const LOGFONTW& font) {
    std::string name = utf8(font.lfFaceName) + ' ' + numbers({font.lfHeight, font.lfWeight});
    if (font.lfItalic) name += " italic";
    if (font.lfUnderline) name += " underlined";
    if (font.lfStrikeOut) name += " struck out";
    return name;
}

std::string nameOf(COLORREF colour) {
    constexpr char kDigits[] = "0123456789ABCDEF";
    std::string name = "#";
    for (BYTE part : {GetRValue(colour), GetGValue(colour), GetBValue(colour)})
        name += {kDigits[part >> 4], kDigits[part & 15]};
    return name;
}

// What is drawn outside a page, or on the display, is lost.
void draw(DeviceContext& context, const std::string& place, std::u16string_view text) {
    if (!context.inPage) return;
    *context.document += place + ": " + quoted(text) + ", " + nameOf(objectOf<Font>(context.font)->description) + ", " +
                         nameOf(context.textColour) + (context.backgroundMode == OPAQUE ? ", opaque\n" : "\n");
}

std::u16string withoutPrefixes(std::u16string_view text) {
    std::u16string drawn;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '&' && ++i == text.size()) break;
        drawn += text[i];
    }
    return drawn;
}

// The context when it stands where the call expects it: inside a document, inside or outside a page.
std::shared_ptr<DeviceContext> contextFor(const char* call, HDC handle, bool inDocument, bool inPage) {
    if (const DWORD error = plannedFault(call)) return failed(error, nullptr);
    const auto context = contextOf(handle);
    if (!context) return nullptr;
    const bool expected = context->document.has_value() == inDocument && context->inPage == inPage;
    return expected ? context : failed(ERROR_INVALID_PARAMETER, nullptr);
}

}  // namespace

void DeviceContext::endDocument(std::string_view end) {
    std::lock_guard guard(lock);
    int number = 1;
    while (std::filesystem::exists(fileOf(number)))
        ++number;
    std::filesystem::create_directories(fileOf(number).parent_path());
    std::ofstream(fileOf(number), std::ios::binary) << *document << end << '\n';
    document.reset();
    inPage = false;
}

std::vector<std::string> printedDocuments() {
    std::lock_guard guard(lock);
    std::vector<std::string> documents;
    for (std::ifstream file; file.open(fileOf(static_cast<int>(documents.size()) + 1)), file; file.close())
        documents.emplace_back(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
    return documents;
}

}  // namespace platform

using namespace platform;

int WINAPI StartDocW(HDC handle, const DOCINFOW* document) {
    const auto context = contextFor("StartDocW", handle, false, false);
    if (!context || context->surface.width == 0) return SP_ERROR;
    context->document = "document: " + utf8(document->lpszDocName) + "\nprinter: " + utf8(context->device) + '\n';
    if (document->lpszDatatype) *context->document += "data type: " + utf8(document->lpszDatatype) + '\n';
    if (document->lpszOutput) *context->document += "output file: " + utf8(document->lpszOutput) + '\n';
    context->pages = 0;
    return 1;
}

int WINAPI StartPage(HDC handle) {
    const auto context = contextFor("StartPage", handle, true, false);
    if (!context) return 0;
    const Surface& page = context->surface;
    *context->document += "page " + std::to_string(++context->pages) + ": " + numbers({page.width, page.height}) +
                          " dots at " + numbers({page.xResolution, page.yResolution}) + " dpi\n";
    context->inPage = true;
    return 1;
}

int WINAPI EndPage(HDC handle) {
    const auto context = contextFor("EndPage", handle, true, true);
    if (!context) return SP_ERROR;
    context->inPage = false;
    return 1;
}

int WINAPI EndDoc(HDC handle) {
    const auto context = contextFor("EndDoc", handle, true, false);
    if (!context) return SP_ERROR;
    context->endDocument("end");
    return 1;
}

int WINAPI AbortDoc(HDC handle) {
    const auto context = contextOf(handle);
    if (!context || !context->document) return SP_ERROR;
    context->endDocument("aborted");
    return 1;
}

int WINAPI DrawTextW(HDC handle, LPCWSTR text, int length, LPRECT rectangle, UINT format) {
    const auto context = contextOf(handle);
    if (!context) return 0;
    const std::u16string_view whole = length < 0 ? text : std::u16string_view(text, length);
    const std::string across = format & DT_CENTER ? "centre" : format & DT_RIGHT ? "right" : "left";
    const bool bottom = (format & DT_BOTTOM) && (format & DT_SINGLELINE);
    const RECT& area = *rectangle;
    draw(*context,
         across + (bottom ? " bottom of " : " top of ") + numbers({area.left, area.top, area.right, area.bottom}),
         format & DT_NOPREFIX ? std::u16string(whole) : withoutPrefixes(whole));
    return std::abs(objectOf<Font>(context->font)->description.lfHeight);
}

BOOL WINAPI TextOutW(HDC handle, int x, int y, LPCWSTR text, int length) {
    const auto context = contextOf(handle);
    if (!context) return FALSE;
    draw(*context, "at " + numbers({x, y}), std::u16string_view(text, length));
    return TRUE;
}
