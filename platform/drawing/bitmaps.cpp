#include <windows.h>

#include <vector>

#include "drawing/device_context.h"

namespace platform {
namespace {

struct Bitmap : DrawingObject {
    std::vector<BYTE> bytes;  // info header, colours, rows
};

}  // namespace
}  // namespace platform

using namespace platform;

HBITMAP WINAPI LoadBitmapW(HINSTANCE module, LPCWSTR name) {
    const HRSRC resource = FindResourceW(module, name, RT_BITMAP);
    if (!resource) return nullptr;
    const auto* const bytes = static_cast<const BYTE*>(LockResource(LoadResource(module, resource)));
    const auto bitmap = std::make_shared<Bitmap>();
    bitmap->bytes.assign(bytes, bytes + SizeofResource(module, resource));
    return static_cast<HBITMAP>(openHandle(bitmap));
}
