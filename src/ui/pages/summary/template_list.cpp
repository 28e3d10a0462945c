#include "ui/pages/summary/template_list.h"

#include <algorithm>
#include <tuple>

#include "controller/facade/settings_files.h"
#include "controller/facade/working_folders.h"
#include "engine/base/TKV_SharedFile.h"
#include "pal/file_status.h"

namespace {

// Empty without a settings controller, which knows the folder.
WideText ListFilePath() {
    const WideText folder = UiGetUserDefinedMediaPath();
    return folder.empty() ? folder : folder + kTemplateListName;
}

}  // namespace

std::vector<WideText> ParseTemplateList(std::string_view bytes) {
    WideText units(bytes.size() / sizeof(WCHAR), 0);
    bytes.copy(reinterpret_cast<char*>(units.data()), units.size() * sizeof(WCHAR));
    WideView rest = units;
    if (rest.starts_with(kByteOrderMark) || rest.starts_with(kSwappedByteOrderMark)) rest.remove_prefix(1);

    std::vector<WideText> paths;
    for (size_t end = rest.find('\r'); end != rest.npos; end = rest.find('\r')) {
        paths.emplace_back(BoundedText(rest.data(), std::min(end, kLongestTemplatePath)));
        rest.remove_prefix(end + 1);
    }
    return paths;
}

std::string FormatTemplateList(std::span<const WideText> paths) {
    WideText units(1, kByteOrderMark);
    for (const WideText& path : paths)
        units += path + TEXT("\r");
    return {reinterpret_cast<const char*>(units.data()), units.size() * sizeof(WCHAR)};
}

std::optional<std::vector<WideText>> ReadUserTemplateList() {
    const WideText path = ListFilePath();
    if (path.empty()) return std::nullopt;
    std::string bytes;
    if (!FileIsMissing(path) && !ReadAll(OpenSharedFile(path), bytes)) return std::nullopt;
    return ParseTemplateList(bytes);
}

bool WriteUserTemplateList(std::span<const WideText> paths) {
    const WideText path = ListFilePath();
    if (paths.empty()) return DeleteFileW(path.c_str()) || FileIsMissing(path);
    const FileHandle file = CreateSharedFile(path);
    return file && WriteAll(file, FormatTemplateList(paths));
}
