// COM objects and their memory, released on every path.
#pragma once

#include <memory>

#include "pal/win32.h"

struct ComReleaser {
    void operator()(IUnknown* object) const { object->Release(); }
};
template <typename Interface>
using ComReference = std::unique_ptr<Interface, ComReleaser>;

// Of a server inside this process; null when there is none.
template <typename Interface>
ComReference<Interface> CreateComObject(REFCLSID classId, REFIID interfaceId) {
    void* object = nullptr;
    const HRESULT result = CoCreateInstance(classId, nullptr, CLSCTX_INPROC_SERVER, interfaceId, &object);
    return ComReference<Interface>(SUCCEEDED(result) ? static_cast<Interface*>(object) : nullptr);
}

// What an object hands out for its caller to free.
struct ComMemoryFreer {
    void operator()(void* block) const { CoTaskMemFree(block); }
};
template <typename Element>
using ComMemory = std::unique_ptr<Element, ComMemoryFreer>;

// Lets the current thread use COM, in whichever way it does so already.
class ComScope {
  public:
    ComScope() {
        HRESULT result = CoInitializeEx(nullptr, COINIT_APARTMENTTHREADED);
        if (result == RPC_E_CHANGED_MODE) result = CoInitializeEx(nullptr, COINIT_MULTITHREADED);
        _entered = SUCCEEDED(result);
    }
    ~ComScope() {
        if (_entered) CoUninitialize();
    }
    ComScope(const ComScope&) = delete;
    ComScope& operator=(const ComScope&) = delete;

  private:
    bool _entered;
};
