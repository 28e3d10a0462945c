/*
 * Creates pens, brushes, fonts and bitmaps, describes them and deletes them. Each new object goes
 * through open, which gets it a handle; stock objects go through openStock, which first takes them
 * out of the count of living objects. Device contexts raise an object's selections through
 * Selection, and DeleteObject refuses the object until that number is back at 0. Stock objects are
 * made on first use and are left alone by DeleteObject.
 */
#include "drawing/drawing_objects.h"

#include <algorithm>
#include <cstring>
#include <map>

#include "kernel/faults.h"
#include "text/codepage.h"

namespace platform {
namespace {

constexpr COLORREF kBlack = RGB(0, 0, 0), kWhite = RGB(255, 255, 255);

// Constructors, destructors and handToSystem change this without a lock, hence atomic.
std::atomic<int> counted = 0;

HGDIOBJ open(const std::shared_ptr<DrawingObject>& object) {
    object->handle = openHandle(object);
    return object->handle;
}

// The object is marked before it has a handle, so no caller can reach it while DeleteObject would
// still close it.
HGDIOBJ openStock(const std::shared_ptr<DrawingObject>& object) {
    object->handToSystem();
    return open(object);
}

LOGFONTW dialogFont() {
    LOGFONTW font = logicalFont(u"MS Shell Dlg", ANSI_CHARSET);
    // A negative height asks for the height of the characters, a positive one for that of the
    // whole cell.
    font.lfHeight = -11;
    return font;
}

// A null buffer asks for the size needed. A buffer that is too small gets nothing and the result
// 0, never a part of the description.
template <typename Description>
int describe(const Description& description, int size, void* buffer) {
    if (!buffer) return sizeof description;
    if (size < static_cast<int>(sizeof description)) return 0;
    std::memcpy(buffer, &description, sizeof description);
    return sizeof description;
}

BITMAP descriptionOf(const Bitmap& bitmap) {
    const WORD bits = bitmap.monochrome ? 1 : 32;
    const LONG width = bitmap.image.width();
    // Rows are given in whole 16-bit words: a monochrome bitmap 17 wide has (17 + 15) / 16 * 2 = 4
    // bytes per row. The pointer to the bits stays null.
    return {0, width, bitmap.image.height(), (width * bits + 15) / 16 * 2, 1, bits, nullptr};
}

}  // namespace

int drawingObjects() { return counted; }

CountedObject::CountedObject() { ++counted; }

CountedObject::~CountedObject() {
    // handToSystem has already subtracted a system object; doing it again would make the count too
    // low.
    if (!_belongsToSystem) --counted;
}

// To be called once per object, as each call lowers the count.
void CountedObject::handToSystem() {
    _belongsToSystem = true;
    --counted;
}

void Bitmap::keepItsColours() const {
    if (!monochrome) return;
    // The image has scale times as many rows as its height says, and all of them must be covered.
    for (int y = 0; y < image.height() * image.scale(); ++y)
        for (Pixel& pixel : image.row(y))
            if (pixel != pixelOf(kWhite)) pixel = pixelOf(kBlack);
}

LOGFONTW logicalFont(std::u16string_view family, BYTE characterSet) {
    LOGFONTW font = {};
    font.lfHeight = 16;
    font.lfWeight = FW_NORMAL;
    font.lfCharSet = characterSet;
    // Copies at most 31 characters and no terminator; the zeroed structure supplies that.
    family.copy(font.lfFaceName, LF_FACESIZE - 1);
    return font;
}

HBITMAP newBitmap(int width, int height, int scale, bool monochrome) {
    if (width <= 0 || height <= 0) return failed(ERROR_INVALID_PARAMETER, nullptr);
    const Image image(width, height, scale);
    if (!image) return failed(ERROR_NOT_ENOUGH_MEMORY, nullptr);
    Canvas(image).fill({0, 0, width, height}, kBlack);
    return static_cast<HBITMAP>(open(std::make_shared<Bitmap>(image, monochrome)));
}

// It has no pixels, so that all contexts of all threads can have it selected.
HBITMAP stockBitmap() {
    // Made at the first call; later calls return the same handle.
    static const HGDIOBJ handle = openStock(std::make_shared<Bitmap>(Image(), true));
    return static_cast<HBITMAP>(handle);
}

}  // namespace platform

using namespace platform;

HGDIOBJ WINAPI GetStockObject(int index) {
    // The map is allocated and never freed, so the stock handles can still be looked up while
    // other static objects are destroyed at exit.
    static const auto& stock = *new std::map<int, HGDIOBJ>{
        {WHITE_BRUSH, openStock(std::make_shared<Brush>(kWhite))},
        {BLACK_BRUSH, openStock(std::make_shared<Brush>(kBlack))},
        {NULL_BRUSH, openStock(std::make_shared<Brush>(std::nullopt))},
        {WHITE_PEN, openStock(std::make_shared<Pen>(PS_SOLID, 1, kWhite))},
        {BLACK_PEN, openStock(std::make_shared<Pen>(PS_SOLID, 1, kBlack))},
        {NULL_PEN, openStock(std::make_shared<Pen>(PS_NULL, 1, kBlack))},
        {SYSTEM_FONT, openStock(std::make_shared<Font>(logicalFont(u"System", ANSI_CHARSET)))},
        {DEFAULT_GUI_FONT, openStock(std::make_shared<Font>(dialogFont()))},
    };
    const auto found = stock.find(index);
    return found == stock.end() ? nullptr : found->second;
}

HPEN WINAPI CreatePen(int style, int width, COLORREF colour) {
    if (const DWORD error = plannedFault("CreatePen")) return failed(error, nullptr);
    // Dots exist only in pens of width 1; a wider one draws solid. A width of 0 or less becomes 1
    // below.
    if (style == PS_DOT && width > 1) style = PS_SOLID;
    return static_cast<HPEN>(open(std::make_shared<Pen>(style, std::max(width, 1), colour)));
}

HBRUSH WINAPI CreateSolidBrush(COLORREF colour) {
    if (const DWORD error = plannedFault("CreateSolidBrush")) return failed(error, nullptr);
    return static_cast<HBRUSH>(open(std::make_shared<Brush>(colour)));
}

HFONT WINAPI CreateFontIndirectW(const LOGFONTW* description) {
    if (const DWORD error = plannedFault("CreateFontIndirectW")) return failed(error, nullptr);
    LOGFONTW terminated = *description;
    // The caller's name may fill the whole array without a terminator.
    terminated.lfFaceName[LF_FACESIZE - 1] = 0;
    return static_cast<HFONT>(open(std::make_shared<Font>(terminated)));
}

HFONT WINAPI CreateFontIndirectA(const LOGFONTA* description) {
    LOGFONTW font = {};
    // Both structures are laid out alike up to the name, so only the name needs converting.
    std::memcpy(&font, description, offsetof(LOGFONTA, lfFaceName));
    // All 32 bytes are converted, with whatever follows the terminator. CreateFontIndirectW sets
    // the last character to 0, should the name fill the array.
    fromAnsi({description->lfFaceName, LF_FACESIZE}).copy(font.lfFaceName, LF_FACESIZE);
    return CreateFontIndirectW(&font);
}

int WINAPI GetObjectW(HANDLE handle, int size, LPVOID description) {
    if (const DWORD error = plannedFault("GetObjectW")) return failed(error, 0);
    if (const auto font = objectOf<Font>(handle)) return describe(font->description, size, description);
    if (const auto bitmap = objectOf<Bitmap>(handle)) return describe(descriptionOf(*bitmap), size, description);
    return 0;
}

// Stock objects report success but stay open. An object selected in some context is refused, and
// its handle remains valid.
BOOL WINAPI DeleteObject(HGDIOBJ handle) {
    const auto object = objectOf<DrawingObject>(handle);
    if (!object) return FALSE;
    if (object->belongsToSystem()) return TRUE;
    if (object->selections > 0) return FALSE;
    closeHandle(handle);
    return TRUE;
}

// Rounds halves away from zero by adding half the denominator with the product's sign: 5 * 1 / 2
// gives (5 + 1) / 2 = 3, and -5 * 1 / 2 gives -3. The product is taken in 64 bits, and a result
// that does not fit an int becomes -1.
int WINAPI MulDiv(int number, int numerator, int denominator) {
    if (denominator == 0) return -1;
    const int64_t product = int64_t{number} * numerator;
    const int64_t half = std::abs(denominator / 2);
    const int64_t result = (product + (product < 0 ? -half : half)) / denominator;
    return result == static_cast<int>(result) ? static_cast<int>(result) : -1;
}
