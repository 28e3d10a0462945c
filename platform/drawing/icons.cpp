/*
 * Finds icons among a library's resources, hands them out as shared handles and decodes their
 * pictures when asked. LoadIconW goes through LoadImageW, where load builds an Icon that keeps its
 * library file and a list of its variants. From there share either returns the handle of an equal
 * icon or opens a new one. No pixels are decoded until Icon::image picks a variant for a width and
 * reads it as PNG or as a bitmap with a mask.
 */
#include "drawing/icons.h"

#include <algorithm>
#include <cstring>
#include <mutex>
#include <tuple>

#include "drawing/dib.h"
#include "kernel/computer.h"
#include "kernel/faults.h"
#include "modules/modules.h"

namespace platform {
namespace {

constexpr int kUsualSize = 32;
// Both ends belong to the range that load accepts when there is no module.
constexpr WORD kFirstSystemIcon = 32512, kLastSystemIcon = 32518;

// An icon's resource lists its variants; each is a resource of its own.
constexpr size_t kListHeaderBytes = 6;
#pragma pack(push, 2)
// Packing to 2 bytes makes an entry 14 bytes long. With the usual alignment it would be 16, and
// the loop in variantsOf would read each entry after the first from the wrong place.
struct ListEntry {
    BYTE width, height;  // 0: 256
    BYTE colours, reserved;
    WORD planes, bitsPerPixel;
    DWORD bytes;
    WORD id;
};
#pragma pack(pop)

// An entry whose picture is not in the file is left out, so the result can be shorter than the
// list, or empty.
std::vector<Icon::Variant> variantsOf(const LibraryFile& file, const ResourceName& name) {
    const Resource* list = file.find(ResourceName::of(RT_GROUP_ICON), name);
    if (!list) return {};
    std::vector<Icon::Variant> variants;
    // Only whole entries are read: a list of 34 bytes has them at 6 and 20, and a cut-off last one
    // is ignored.
    for (size_t at = kListHeaderBytes; at + sizeof(ListEntry) <= list->data.size(); at += sizeof(ListEntry)) {
        ListEntry entry;
        // Copied because an entry in the raw bytes need not be aligned for its DWORD.
        std::memcpy(&entry, &list->data[at], sizeof entry);
        if (const Resource* resource = file.find(ResourceName::of(RT_ICON), {{}, entry.id}))
            variants.push_back({entry.width ? entry.width : 256, entry.bitsPerPixel, resource});
    }
    return variants;
}

// Scales each channel by the alpha, so 200 at alpha 128 becomes 100, and alpha 0 clears the whole
// pixel. The top byte of the colour passed in is dropped.
Pixel withAlpha(Pixel colour, unsigned alpha) {
    Pixel pixel = alpha << 24;
    for (int shift : {0, 8, 16})
        pixel |= ((colour >> shift) & 0xFF) * alpha / 255 << shift;
    return pixel;
}

// A bitmap whose header counts twice its height: after the colours comes a mask with a 1 for each transparent pixel.
// Pixels of 32 bits have their own alpha.
Image decodeMasked(std::span<const std::byte> block) {
    if (block.size() < sizeof(BITMAPINFOHEADER)) return {};
    BITMAPINFOHEADER header = headerAt(block.data());
    // Halved before DibFormat sees it, so that height and bitsBytes count the colours alone and
    // the mask is found right behind them.
    header.biHeight /= 2;
    const auto format = DibFormat::of(header);
    // The loop below counts lines from the bottom for colours and mask alike, so top-down bitmaps
    // are refused, as are compressed ones.
    if (!format || format->hasRuns() || format->isTopDown()) return {};
    const int height = format->height();
    const size_t maskRow = rowBytes(format->width(), 1);
    // Colours and mask must both be there in full, since the loop reads them without further
    // checks.
    if (block.size() < format->infoBytes() + format->bitsBytes(height) + maskRow * height) return {};

    const auto* colours = reinterpret_cast<const BYTE*>(block.data()) + format->infoBytes();
    const BYTE* mask = colours + format->bitsBytes(height);
    const Image image = format->decode(block.data(), colours, height);
    for (int line = 0; line < image.height(); ++line) {
        const std::span<Pixel> row = image.row(height - 1 - line);
        for (size_t x = 0; x < row.size(); ++x) {
            // The highest bit is the leftmost pixel: x = 10 looks at byte 1 with 0x20.
            const bool hidden = (mask[line * maskRow + x / 8] & (0x80 >> x % 8)) != 0;
            // The fourth byte of a 32-bit pixel is its alpha. Such rows have no padding, so the
            // index is simply line times width plus x.
            row[x] = withAlpha(row[x], header.biBitCount == 32 ? colours[(line * row.size() + x) * 4 + 3]
                                       : hidden                ? 0
                                                               : 255);
        }
    }
    return image;
}

// Builds the icon without a handle. For a null module, file stays null and variants stay empty,
// which is how a system icon is told apart later.
std::shared_ptr<Icon> load(HINSTANCE module, const ResourceName& name, SIZE size) {
    auto icon = std::make_shared<Icon>();
    icon->name = name;
    if (module) {
        icon->file = fileOf(module);
        if (icon->file) icon->variants = variantsOf(*icon->file, name);
        if (icon->variants.empty()) return nullptr;
    } else if (name.id < kFirstSystemIcon || name.id > kLastSystemIcon) {
        return failed(ERROR_RESOURCE_NAME_NOT_FOUND, nullptr);
    }
    // The first variant's width stands in for a missing width or height: {0, 48} with a first
    // variant of 16 becomes 16 by 48. The check for empty variants above must come first, because
    // front needs an element.
    const int own = module ? icon->variants.front().width : kUsualSize;
    icon->size = {size.cx > 0 ? size.cx : own, size.cy > 0 ? size.cy : own};
    return icon;
}

// Held by share from the search to the insertion, so that two threads asking for the same icon at
// once get one handle.
std::mutex lock;
std::vector<HICON> sharedIcons;

// Closing and clearing belong together: share uses what it finds behind each listed handle without
// a null check.
const Resident forgetting([] {},
                          [] {
                              std::ranges::for_each(sharedIcons, closeHandle);
                              sharedIcons.clear();
                          });

// Whoever asks again gets the first one, whatever size they ask for.
HICON share(const std::shared_ptr<Icon>& icon) {
    std::lock_guard guard(lock);
    for (HICON handle : sharedIcons) {
        const auto known = objectOf<Icon>(handle);
        // Files are compared by pointer, so equal names in two libraries are two icons. System
        // icons all have a null file and differ by name alone.
        if (known->file == icon->file && known->name == icon->name) return handle;
    }
    icon->handToSystem();
    return sharedIcons.emplace_back(static_cast<HICON>(openHandle(icon)));
}

}  // namespace

int iconId(HICON handle) {
    const auto icon = objectOf<Icon>(handle);
    return icon ? icon->name.id : 0;
}

// The smallest that is large enough, else the largest; of these the one with most colours.
Image Icon::image(int width) const {
    if (variants.empty()) return {};
    // False sorts before true, so the variants that are wide enough come first, then the nearest,
    // then the deepest. Of 16, 32 and 48, a width of 24 gets 32 and a width of 64 gets 48.
    const Variant best = std::ranges::min(variants, {}, [width](const Variant& variant) {
        return std::tuple(variant.width < width, std::abs(variant.width - width), -variant.bitsPerPixel);
    });
    const std::span<const std::byte> data = best.resource->data;
    const bool isPng = data.size() > 4 && std::memcmp(data.data(), "\x89PNG", 4) == 0;
    return isPng ? Image::fromPng(data) : decodeMasked(data);
}

}  // namespace platform

using namespace platform;

HANDLE WINAPI LoadImageW(HINSTANCE module, LPCWSTR name, UINT type, int width, int height, UINT flags) {
    if (const DWORD error = plannedFault("LoadImageW")) return failed(error, nullptr);
    if (type != IMAGE_ICON || !(flags & LR_SHARED)) return failed(ERROR_NOT_SUPPORTED, nullptr);
    // Without LR_DEFAULTSIZE a zero goes on to load, which puts the first variant's width in its
    // place.
    if ((flags & LR_DEFAULTSIZE) && width == 0) width = kUsualSize;
    if ((flags & LR_DEFAULTSIZE) && height == 0) height = kUsualSize;
    const auto icon = load(module, ResourceName::of(name), {width, height});
    return icon ? share(icon) : nullptr;
}

HICON WINAPI LoadIconW(HINSTANCE module, LPCWSTR name) {
    return static_cast<HICON>(LoadImageW(module, name, IMAGE_ICON, 0, 0, LR_DEFAULTSIZE | LR_SHARED));
}
