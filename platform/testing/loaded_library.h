// A library that is loaded, called and freed as programs on Windows do it.
#pragma once

#include <windows.h>

#include <string>

#include "text/utf8.h"

namespace platform {

class LoadedLibrary {
  public:
    explicit LoadedLibrary(std::string_view path) : _handle(LoadLibraryW(wide(path).c_str())) {}
    ~LoadedLibrary() {
        if (_handle) FreeLibrary(_handle);
    }
    LoadedLibrary(const LoadedLibrary&) = delete;
    LoadedLibrary& operator=(const LoadedLibrary&) = delete;

    explicit operator bool() const { return _handle; }
    HMODULE handle() const { return _handle; }

    // library.find<decltype(DrvDeviceCapabilities)>("DrvDeviceCapabilities"): null when there is no such export.
    template <typename Function>
    Function* find(const char* name) const {
        return reinterpret_cast<Function*>(reinterpret_cast<void*>(GetProcAddress(_handle, name)));
    }

  private:
    HMODULE _handle;
};

}  // namespace platform
