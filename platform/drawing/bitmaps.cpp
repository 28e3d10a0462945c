#include <windows.h>

#include "drawing/device_context.h"

using namespace platform;

HBITMAP WINAPI LoadBitmapW(HINSTANCE module, LPCWSTR name) {
    if (!FindResourceW(module, name, RT_BITMAP)) return nullptr;
    return static_cast<HBITMAP>(openHandle(std::make_shared<DrawingObject>()));
}
