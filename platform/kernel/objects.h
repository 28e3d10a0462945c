// What stands behind a HANDLE: files, searches, mappings, printers, tokens.
#pragma once

#include <windows.h>

#include <memory>

namespace platform {

struct Object {
    virtual ~Object() = default;
};

// What CloseHandle closes. The other kinds have closing calls of their own.
struct KernelObject : Object {};

HANDLE openHandle(std::shared_ptr<Object> object);

// Takes the object out of the table; it lives on until the last call that uses it returns. Null for a handle that is
// not open.
std::shared_ptr<Object> closeHandle(HANDLE handle);

std::shared_ptr<Object> objectOf(HANDLE handle);

// The object when the handle is open and of that kind, else null with last error 6.
template <typename Kind>
std::shared_ptr<Kind> objectOf(HANDLE handle) {
    auto object = std::dynamic_pointer_cast<Kind>(objectOf(handle));
    if (!object) SetLastError(ERROR_INVALID_HANDLE);
    return object;
}

}  // namespace platform
