/*
 * Finds a module's resource by name or by number and presents its bytes as a stream. Construction
 * only stores the search terms; _isLoaded triggers the load, which sets _data and _size for later
 * calls to use.
 */
#include "cmn/cmnStreamResource.h"

#include "cmn/cmnException.h"
#include "pal/portable/palLog.h"

cmnStreamResource::cmnStreamResource(LPCWSTR moduleName, HMODULE module, LPCWSTR section, LPCWSTR name)
    : cmnStreamBlock(accessRead),
      _moduleName(moduleName),
      _module(module),
      _section(section),
      _name(name),
      _id(kNamed) {}

cmnStreamResource::cmnStreamResource(LPCWSTR moduleName, HMODULE module, LPCWSTR section, DWORD id)
    : cmnStreamBlock(accessRead), _moduleName(moduleName), _module(module), _section(section), _id(id) {}

bool cmnStreamResource::_load() {
    constexpr LPCSTR kWhere = "cmnStreamResource::_load";
    // kNamed in _id selects the lookup by name, so it is reserved and cannot serve as a resource
    // number.
    if (_id == kNamed) {
        const DWORD error = palResourceLoad(_moduleName.text(), _module, _section.text(), _name.text(), &_data, &_size);
        if (error)
            palLogWrite(palLogError, kWhere, "Failed to load given resource; name: %ls, err: %d", _name.text(), error);
        return error == ERROR_SUCCESS;
    }
    const DWORD error = palResourceLoadId(_moduleName.text(), _module, _section.text(), _id, &_data, &_size);
    if (error) palLogWrite(palLogError, kWhere, "Failed to load given resource; id: %u, err: %d", _id, error);
    return error == ERROR_SUCCESS;
}

bool cmnStreamResource::_isLoaded() {
    // _data doubles as the mark of a finished load: once it is set, the resource is not looked up
    // again.
    if (_data || _load()) return true;
    setError(errorInputOutput, true);
    return false;
}

ULONGLONG cmnStreamResource::getSize() {
    constexpr LPCSTR kWhere = "cmnStreamResource::getSize";
    if (_isLoaded()) return _size;
    if (_id == kNamed)
        throw cmnException(kWhere, "Failed to load resource data; nm: %ls, sect: %ls", _name.text(), _section.text());
    throw cmnException(kWhere, "Failed to load resource data; id: %d, sect: %ls", _id, _section.text());
}

// Neither the data nor count is touched. The access check alone gives the answer, and the
// constructors ask for reading only.
bool cmnStreamResource::write(const void*, DWORD, DWORD&) { return _allows(accessWrite); }
