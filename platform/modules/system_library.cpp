#include "modules/system_library.h"

#include <cstring>
#include <string>

#include "text/case.h"

namespace platform {
namespace {

std::vector<const SystemLibrary*>& libraries() {
    static std::vector<const SystemLibrary*> list;
    return list;
}

}  // namespace

SystemLibrary::SystemLibrary(std::u16string_view name, std::vector<Export> functions)
    : fileName(name), exports(std::move(functions)) {
    libraries().push_back(this);
}

const SystemLibrary* SystemLibrary::at(std::u16string_view fullPath) {
    for (const SystemLibrary* library : libraries())
        if (sameName(fullPath, std::u16string(kSystemFolder).append(library->fileName))) return library;
    return nullptr;
}

void* SystemLibrary::find(LPCSTR name) const {
    for (const Export& function : exports)
        if (IS_INTRESOURCE(name) ? function.ordinal == LOWORD(name) : std::strcmp(function.name, name) == 0)
            return function.address;
    return nullptr;
}

}  // namespace platform
