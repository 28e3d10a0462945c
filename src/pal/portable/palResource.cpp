#include "pal/portable/pal.h"
#include "pal/text.h"

namespace {

// Resource compilers keep the quotation marks of a name that is written with them.
DWORD FindQuoted(HMODULE module, LPCWSTR type, LPCWSTR name, HRSRC* resource) {
    const size_t size = WideView(name).size() + 3;
    PalBlock<WCHAR> quoted;
    if (!ResizeBlock(quoted, size)) return ERROR_NOT_ENOUGH_MEMORY;
    StringCchPrintfW(quoted.get(), size, TEXT("\"%s\""), name);
    *resource = FindResourceW(module, quoted.get(), type);
    return *resource ? ERROR_SUCCESS : GetLastError();
}

}  // namespace

DWORD palResourceLoad(LPCWSTR, HMODULE module, LPCWSTR type, LPCWSTR name, const BYTE** data, ULONGLONG* size) {
    HRSRC resource = FindResourceW(module, name, type);
    if (!resource) {
        const DWORD error = IS_INTRESOURCE(name) ? GetLastError() : FindQuoted(module, type, name, &resource);
        if (error) return error;
    }
    const HGLOBAL loaded = LoadResource(module, resource);
    const void* bytes = loaded ? LockResource(loaded) : nullptr;
    if (!bytes) return GetLastError();
    *data = static_cast<const BYTE*>(bytes);
    if (size) *size = SizeofResource(module, resource);
    return ERROR_SUCCESS;
}

DWORD palResourceLoadId(LPCWSTR moduleName, HMODULE module, LPCWSTR type, DWORD id, const BYTE** data,
                        ULONGLONG* size) {
    return palResourceLoad(moduleName, module, type, MAKEINTRESOURCEW(id), data, size);
}
