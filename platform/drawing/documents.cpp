// Printed documents. A page is not rendered: each text, shape and image stands on a line of its own.
#include <windows.h>

#include <fstream>
#include <iterator>
#include <mutex>

#include "drawing/device_context.h"
#include "drawing/printed.h"
#include "kernel/computer.h"
#include "kernel/faults.h"
#include "text/codepage.h"
#include "text/utf8.h"

namespace platform {
namespace {

std::mutex lock;  // one document is kept at a time

// Empty while there is no render module; StartDocW then only writes the text.
RenderingStart startRendering;
const Resident forgetting([] {}, [] { startRendering = nullptr; });

std::filesystem::path fileOf(int document) {
    return computerFolder() / "printed" / (std::to_string(document) + ".txt");
}

// The context when it stands where the call expects it: inside a document, inside or outside a page.
std::shared_ptr<DeviceContext> contextFor(const char* call, HDC handle, bool inDocument, bool inPage) {
    // Comes before the handle is looked at, so a planned error is reported for an invalid handle
    // too.
    if (const DWORD error = plannedFault(call)) return failed(error, nullptr);
    const auto context = contextOf(handle);
    if (!context) return nullptr;
    // Both states must match. This enforces the order StartDoc, StartPage, EndPage, EndDoc: a
    // second StartPage within a page fails, and so does EndDoc before EndPage.
    const bool expected = context->document.has_value() == inDocument && context->inPage == inPage;
    return expected ? context : failed(ERROR_INVALID_PARAMETER, nullptr);
}

}  // namespace

// Joins the values with single spaces: {0, 0, 10, 20} becomes "0 0 10 20".
std::string numbers(std::initializer_list<LONG> values) {
    std::string text;
    for (LONG value : values)
        text += (text.empty() ? "" : " ") + std::to_string(value);
    return text;
}

std::string nameOf(const RECT& area) { return numbers({area.left, area.top, area.right, area.bottom}); }

// Two hexadecimal digits for each part, red first, though a COLORREF keeps red in its lowest byte:
// RGB(255, 128, 0) becomes "#FF8000".
std::string nameOf(COLORREF colour) {
    constexpr char kDigits[] = "0123456789ABCDEF";
    std::string name = "#";
    for (BYTE part : {GetRValue(colour), GetGValue(colour), GetBValue(colour)})
        name += {kDigits[part >> 4], kDigits[part & 15]};
    return name;
}

void DeviceContext::print(const std::string& line) {
    // inPage implies that there is a document: StartPage sets it only inside one, and endDocument
    // clears both.
    if (inPage) *document += line + '\n';
}

// Needs a current document. The lock is held from the search for a free number until the file is
// written, so that two contexts that end together cannot take the same number.
void DeviceContext::endDocument(std::string_view end) {
    rendering.reset();
    std::lock_guard guard(lock);
    int number = 1;
    while (std::filesystem::exists(fileOf(number)))
        ++number;
    std::filesystem::create_directories(fileOf(number).parent_path());
    std::ofstream(fileOf(number), std::ios::binary) << *document << end << '\n';
    // Clearing both lets the context start another document. AbortDoc may come in the middle of a
    // page, so inPage can still be set here.
    document.reset();
    inPage = false;
}

void setRenderModule(RenderingStart start) { startRendering = std::move(start); }

// Reads the files from number 1 up to the first that cannot be opened. The lock keeps it from
// meeting a file that endDocument is still writing.
std::vector<std::string> printedDocuments() {
    std::lock_guard guard(lock);
    std::vector<std::string> documents;
    while (std::ifstream file{fileOf(static_cast<int>(documents.size()) + 1)})
        documents.emplace_back(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
    return documents;
}

}  // namespace platform

using namespace platform;

int WINAPI StartDocW(HDC handle, const DOCINFOW* document) {
    const auto context = contextFor("StartDocW", handle, false, false);
    if (!context || context->printer.empty()) return SP_ERROR;
    if (startRendering) {
        context->rendering = startRendering(context->settings, document->lpszDocName);
        // The document is not set yet, so after this failure the context still counts as outside
        // one and StartDocW can be called again.
        if (!context->rendering) return SP_ERROR;
    }
    context->document = "document: " + utf8(document->lpszDocName) + "\nprinter: " + utf8(context->printer) + '\n';
    if (document->lpszDatatype) *context->document += "data type: " + utf8(document->lpszDatatype) + '\n';
    if (document->lpszOutput) *context->document += "output file: " + utf8(document->lpszOutput) + '\n';
    context->pages = 0;
    return 1;
}

int WINAPI StartDocA(HDC handle, const DOCINFOA* document) {
    // A null name becomes an empty one. The output and the data type are passed on as null below,
    // so that StartDocW leaves out their lines.
    const auto converted = [](LPCSTR text) { return fromAnsi(text ? text : ""); };
    const std::u16string name = converted(document->lpszDocName), output = converted(document->lpszOutput),
                         type = converted(document->lpszDatatype);
    // Only points into the three strings above, which therefore have to live until StartDocW
    // returns.
    const DOCINFOW wide = {sizeof wide, name.c_str(), document->lpszOutput ? output.c_str() : nullptr,
                           document->lpszDatatype ? type.c_str() : nullptr, document->fwType};
    return StartDocW(handle, &wide);
}

int WINAPI StartPage(HDC handle) {
    const auto context = contextFor("StartPage", handle, true, false);
    if (!context) return 0;
    // The heading is appended directly, because print would drop it while inPage is still false.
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
    // The module gets the whole text before endDocument discards it. The document ends in either
    // case; a failure shows in its last line and in the result.
    const bool finished = !context->rendering || context->rendering->finish(*context->document);
    context->endDocument(finished ? "end" : "failed");
    return finished ? 1 : SP_ERROR;
}

int WINAPI AbortDoc(HDC handle) {
    // Does without contextFor, since a document may be aborted inside a page as well as between
    // pages.
    const auto context = contextOf(handle);
    if (!context || !context->document) return SP_ERROR;
    context->endDocument("aborted");
    return 1;
}
