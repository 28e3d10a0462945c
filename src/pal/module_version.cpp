#include "pal/module_version.h"

#include <vector>

namespace {

struct Translation {
    WORD language;
    WORD codePage;
};
constexpr Translation kEnglish = {MAKELANGID(LANG_ENGLISH, SUBLANG_ENGLISH_US), 1252};

// The text in the given language, else in English.
WideText ReadText(const std::vector<BYTE>& block, Translation translation, const WCHAR* name) {
    for (const Translation& each : {translation, kEnglish}) {
        WCHAR path[64];
        StringCchPrintfW(path, 64, TEXT("\\StringFileInfo\\%04X%04X\\%s"), each.language, each.codePage, name);
        void* text = nullptr;
        UINT length = 0;
        if (!VerQueryValueW(block.data(), path, &text, &length)) continue;
        if (const WideView found = BoundedText(static_cast<const WCHAR*>(text), length); !found.empty())
            return WideText(found);
    }
    return {};
}

WORD VersionNumber(WideView text) {
    const size_t point = text.find('.');
    const DWORD major = ParseUnsigned(text);
    return static_cast<WORD>(point == text.npos ? major : major * 256 + ParseUnsigned(text.substr(point + 1)));
}

}  // namespace

ModuleVersionInfo ReadModuleVersionInfo(const WideText& path) {
    DWORD ignored;
    std::vector<BYTE> block(GetFileVersionInfoSizeW(path.c_str(), &ignored));
    if (block.empty() || !GetFileVersionInfoW(path.c_str(), 0, static_cast<DWORD>(block.size()), block.data()))
        return {};
    void* value = nullptr;
    UINT length = 0;
    if (!VerQueryValueW(block.data(), TEXT("\\VarFileInfo\\Translation"), &value, &length)) return {};
    if (length < sizeof(Translation)) return {};
    const Translation translation = *static_cast<const Translation*>(value);

    ModuleVersionInfo info;
    info.productName = ReadText(block, translation, TEXT("ProductName"));
    info.fileVersion = ReadText(block, translation, TEXT("FileVersion"));
    info.legalNotice = ReadText(block, translation, TEXT("LegalCopyright"));
    info.description = ReadText(block, translation, TEXT("FileDescription"));
    info.version = VersionNumber(info.fileVersion);
    return info;
}
