// A resource of a loaded module as a read-only stream. It is loaded on first use.
#pragma once

#include "cmn/cmnStream.h"
#include "cmn/cmnString.h"

class cmnStreamResource : public cmnStream {
  public:
    cmnStreamResource(LPCWSTR moduleName, HMODULE module, LPCWSTR section, LPCWSTR name);
    cmnStreamResource(LPCWSTR moduleName, HMODULE module, LPCWSTR section, DWORD id);

    ULONGLONG getSize() override;  // raises cmnException when there is no such resource
    bool peek(void* destination, DWORD size, DWORD& count) override;
    bool read(void* destination, DWORD size, DWORD& count) override;
    LONGLONG seek(LONGLONG offset, DWORD origin) override;
    bool write(const void* source, DWORD size, DWORD& count) override;

  private:
    static constexpr DWORD kNamed = 0xFFFFFFFF;

    bool _load();
    bool _isLoaded();

    cmnString _moduleName;
    HMODULE _module;
    cmnString _section;
    cmnString _name;
    DWORD _id = kNamed;
    const BYTE* _data = nullptr;  // the module's
    ULONGLONG _size = 0;
};
