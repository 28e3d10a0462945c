#include "engine/base/TKV_WinString.h"

// The resources are named by their number after a plus sign.
bool TKV_WinString::readResource(LPCWSTR type, SHORT id, std::string_view& bytes) const {
    WCHAR name[8];
    StringCchPrintfW(name, std::size(name), TEXT("+%d"), id);
    const HRSRC resource = FindResourceW(_module, name, type);
    const HGLOBAL loaded = resource ? LoadResource(_module, resource) : nullptr;
    const void* data = loaded ? LockResource(loaded) : nullptr;
    if (!data) return false;
    bytes = {static_cast<const char*>(data), SizeofResource(_module, resource)};
    return true;
}
