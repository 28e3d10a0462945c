/*
 * Finds user interface texts by resource and language. selectLanguage looks a name up in the
 * language table and keeps its position; loadString then takes the text at that same position from
 * the resource asked for. Reading resources and converting characters is left to the derived
 * class, so the table and the texts must agree in their order of languages.
 */
#include "engine/base/TKV_StringBase.h"

#include <algorithm>
#include <cstring>
#include <vector>

namespace {

constexpr LPCWSTR kLanguageTableType = TEXT("LNG#");
constexpr SHORT kLanguageTable = 10000;

// A resource has 6 bytes for others, the number of its texts and the texts, each with its terminator.
std::vector<std::string_view> TextsOf(std::string_view resource) {
    constexpr size_t kCountOffset = 6;
    DWORD count = 0;
    std::vector<std::string_view> texts;
    if (resource.size() < kCountOffset + sizeof count) return texts;
    // Copied byte by byte, since a DWORD at offset 6 need not be aligned.
    std::memcpy(&count, resource.data() + kCountOffset, sizeof count);
    resource.remove_prefix(kCountOffset + sizeof count);
    while (texts.size() < count && !resource.empty()) {
        texts.push_back(resource.substr(0, resource.find('\0')));
        // The last text may lack its terminator; without the minimum, the prefix would be one
        // longer than what is left.
        resource.remove_prefix(std::min(texts.back().size() + 1, resource.size()));
    }
    return texts;
}

}  // namespace

bool TKV_StringBase::selectLanguage(WideView name) {
    std::string_view table;
    if (!readResource(kLanguageTableType, kLanguageTable, table)) return false;
    const auto names = TextsOf(table);
    const auto found = std::ranges::find(names, wideToNarrow(name));
    if (found == names.end()) return false;
    _language = static_cast<int>(found - names.begin());
    return true;
}

bool TKV_StringBase::loadString(LPCWSTR type, SHORT id, WideText& text, size_t capacity, int filter) const {
    if (isLanguageSelected()) return loadStringForLanguage(type, id, _language, text, capacity, filter);
    std::string_view resource;
    // The digits stand in only for a resource that exists; otherwise the caller's text stays
    // unchanged.
    if (readResource(type, id, resource)) text = numberToDigits(id);
    return false;
}

bool TKV_StringBase::loadStringForLanguage(LPCWSTR type, SHORT id, int language, WideText& text, size_t capacity,
                                           int filter) const {
    std::string_view resource;
    if (capacity == 0 || !readResource(type, id, resource)) return false;
    const auto texts = TextsOf(resource);
    if (language < 0 || language >= static_cast<int>(texts.size())) return false;
    text = narrowToWide(texts[language]);
    // Cut first, filtered afterwards: with capacity 5 and kNoAmpersands, "&Open" becomes "&Ope"
    // and then "Ope", though "Open" would have fitted.
    text.resize(FittingLength(text, capacity - 1));
    filterText(text, filter);
    return true;
}

void TKV_StringBase::filterText(WideText& text, int filter) {
    std::erase_if(text, [=](WCHAR unit) {
        return (unit == '&' && (filter & kNoAmpersands)) || (unit == ':' && (filter & kNoColons)) ||
               (unit == '.' && (filter & kNoFullStops));
    });
}

WideText TKV_StringBase::numberToDigits(SHORT id) { return id < 0 ? WideText() : FromAnsi(std::to_string(id)); }
