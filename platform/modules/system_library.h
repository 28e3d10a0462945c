// Libraries of Windows that programs load by name. They have no file here: the family that has their functions
// registers them, as static objects.
#pragma once

#include <windows.h>

#include <string_view>
#include <vector>

namespace platform {

struct SystemLibrary {
    struct Export {
        const char* name;
        WORD ordinal;
        void* address;
    };

    SystemLibrary(std::u16string_view fileName, std::vector<Export> exports);

    static const SystemLibrary* at(std::u16string_view fullPath);  // null unless it names one, in the system folder
    void* find(LPCSTR nameOrOrdinal) const;

    const std::u16string_view fileName;
    const std::vector<Export> exports;
};

inline constexpr std::u16string_view kSystemFolder = u"C:\\Windows\\System32\\";

}  // namespace platform
