#include "config/overlay_files.h"

#include <algorithm>
#include <cstring>
#include <optional>

#include "config/config_language.h"
#include "pal/owners.h"

namespace {

constexpr DWORD kTagArea = 256;  // the bytes at a file's start or end in which its tag lies

// What an overlay file of each output language begins with, and where its tag starts.
struct OverlayHeader {
    DWORD language;
    std::string_view start;
    size_t tag;
};
constexpr OverlayHeader kHeaders[] = {
    {PdlPcl5, "POL", 3},
    {PdlPclXl, ") HP-PCL XL;", 24},  // its version numbers may differ
    {PdlPostScript, "PS(", 3},
    {PdlImage, {"A\0\0\0", 4}, 8},
};

// Up to 256 bytes of the file; nothing when it can't be read.
std::string ReadTagArea(const WideText& path, bool atEnd) {
    const FileHandle file(CreateFileW(path.c_str(), GENERIC_READ, FILE_SHARE_READ, nullptr, OPEN_EXISTING,
                                      FILE_ATTRIBUTE_NORMAL, nullptr));
    if (!file) return {};
    const DWORD size = GetFileSize(file.get(), nullptr);
    std::string bytes(std::min(size, kTagArea), '\0');
    if (atEnd) SetFilePointer(file.get(), size - static_cast<DWORD>(bytes.size()), nullptr, FILE_BEGIN);
    DWORD count = 0;
    const BOOL read = ReadFile(file.get(), bytes.data(), static_cast<DWORD>(bytes.size()), &count, nullptr);
    return read && count == bytes.size() ? bytes : std::string();
}

// The bytes after the header; nothing when the file is of another language.
std::string_view TagBehindHeader(std::string_view bytes, DWORD language) {
    const auto header = std::ranges::find(kHeaders, language, &OverlayHeader::language);
    if (header == std::end(kHeaders) || !bytes.starts_with(header->start) || bytes.size() < header->tag) return {};
    return bytes.substr(header->tag);
}

// One of the numbers, with the comma after it.
std::optional<LONG> TakeNumberField(WideView& tag) {
    const size_t comma = tag.find(',');
    if (comma == tag.npos) return std::nullopt;
    WideView field = tag.substr(0, comma);
    tag.remove_prefix(comma + 1);
    const LONG number = ParseInteger(field);
    field.remove_prefix(std::min(field.find_first_not_of(TEXT(" \t")), field.size()));
    if (field.starts_with('-') || field.starts_with('+')) field.remove_prefix(1);
    if (field.find_first_not_of(TEXT("0123456789")) != field.npos) return std::nullopt;
    return number;
}

// ",CFG.XML,9,1,600,2,Letterhead"
std::optional<OverlayFileEntry> ParseTag(WideView tag, WideView descriptionName) {
    constexpr size_t kLongestComment = 96;
    if (!TakePrefix(tag, TEXT(",")) || !TakePrefix(tag, descriptionName) || !TakePrefix(tag, TEXT(",")))
        return std::nullopt;
    LONG numbers[4];
    for (LONG& number : numbers) {
        const auto field = TakeNumberField(tag);
        if (!field) return std::nullopt;
        number = *field;
    }
    if (tag.size() > kLongestComment) return std::nullopt;
    OverlayFileEntry entry = {};
    entry.usPaperId = static_cast<WORD>(numbers[0]);
    entry.usNumber2 = static_cast<WORD>(numbers[1]);
    entry.ulNumber3 = numbers[2];
    entry.usNumber4 = static_cast<WORD>(numbers[3]);
    SetFieldText(entry.wcComment, tag);
    return entry;
}

// Reads the tag of each file with the extension, as the given function finds it in the file.
template <typename TagOf>
std::vector<OverlayFileEntry> Scan(WideView folder, WideView extension, WideView descriptionName, TagOf tagOf) {
    std::vector<OverlayFileEntry> entries;
    const WideText start = WideText(folder) + TEXT("\\");
    WIN32_FIND_DATAW found;
    const FindHandle search(FindFirstFileW((start + TEXT("*.")).append(extension).c_str(), &found));
    for (BOOL more = search ? TRUE : FALSE; more; more = FindNextFileW(search.get(), &found)) {
        WideText path = start + found.cFileName;
        const WideText tag = tagOf(path);
        auto entry = ParseTag(WideView(tag).substr(0, tag.find(WCHAR{})), descriptionName);
        if (!entry) continue;
        SetFieldText(entry->wcFileName, found.cFileName);
        path.replace(path.size() - std::min<size_t>(path.size(), 3), path.npos, TEXT("BMP"));
        if (path.size() < std::size(entry->wcBitmapPath)) SetFieldText(entry->wcBitmapPath, path);
        entries.push_back(*entry);
    }
    std::ranges::reverse(entries);
    return entries;
}

}  // namespace

std::vector<OverlayFileEntry> ScanOverlayFiles(WideView folder, WideView extension, WideView descriptionPath,
                                               DWORD language) {
    // The tag is ANSI text, and so is the name in it.
    const WideText name = FromAnsi(ToAnsi(FileNameOf(descriptionPath)));
    return Scan(folder, extension, name,
                [&](const WideText& path) { return FromAnsi(TagBehindHeader(ReadTagArea(path, false), language)); });
}

std::vector<OverlayFileEntry> ScanXpsOverlayFiles(WideView folder, WideView extension, WideView descriptionPath) {
    return Scan(folder, extension, FileNameOf(descriptionPath), [](const WideText& path) {
        const std::string bytes = ReadTagArea(path, true);
        WideText tag(bytes.size() == kTagArea ? kTagArea / sizeof(WCHAR) : 0, WCHAR{});
        std::memcpy(tag.data(), bytes.data(), tag.size() * sizeof(WCHAR));
        return tag;
    });
}
