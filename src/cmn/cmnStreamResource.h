// A resource of a loaded module as a read-only stream. It is loaded on first use.
#pragma once

#include "cmn/cmnStreamBlock.h"
#include "cmn/cmnString.h"

class cmnStreamResource : public cmnStreamBlock {
  public:
    cmnStreamResource(LPCWSTR moduleName, HMODULE module, LPCWSTR section, LPCWSTR name);
    cmnStreamResource(LPCWSTR moduleName, HMODULE module, LPCWSTR section, DWORD id);

    ULONGLONG getSize() override;  // raises cmnException when there is no such resource
    bool write(const void* source, DWORD size, DWORD& count) override;

  protected:
    bool _isLoaded() override;

  private:
    static constexpr DWORD kNamed = 0xFFFFFFFF;

    bool _load();

    cmnString _moduleName;
    HMODULE _module;
    cmnString _section;
    cmnString _name;
    DWORD _id;
};
