#include "profile/ini_text.h"

#include <algorithm>

#include "text/case.h"

namespace platform {
namespace {

constexpr std::u16string_view kLineEnd = u"\r\n";

std::u16string_view trimmed(std::u16string_view text) {
    while (!text.empty() && text.front() <= ' ')
        text.remove_prefix(1);
    while (!text.empty() && text.back() <= ' ')
        text.remove_suffix(1);
    return text;
}

std::u16string_view unquoted(std::u16string_view text) {
    const bool quoted = text.size() >= 2 && text.front() == text.back() && (text[0] == '"' || text[0] == '\'');
    return quoted ? text.substr(1, text.size() - 2) : text;
}

struct Entry {
    std::u16string_view key, value;
    bool assigns = false;  // has a "="; only such lines are keys
};

Entry entryOf(std::u16string_view line) {
    line = trimmed(line);
    if (line.starts_with(u';')) return {};
    const size_t equals = line.find(u'=');
    if (equals == line.npos) return {line, {}};
    return {trimmed(line.substr(0, equals)), trimmed(line.substr(equals + 1)), true};
}

std::u16string lineOf(std::u16string_view key, std::u16string_view value) {
    return std::u16string(key).append(u"=").append(value).append(kLineEnd);
}

auto findKey(auto& lines, std::u16string_view key) {
    return std::ranges::find_if(lines, [&](std::u16string_view line) {
        const Entry entry = entryOf(line);
        return entry.assigns && sameName(entry.key, key);
    });
}

// Blank lines at a section's end set it apart from the next one.
auto endOfContent(std::vector<std::u16string>& lines) {
    return std::find_if(lines.rbegin(), lines.rend(), [](const auto& line) { return !trimmed(line).empty(); }).base();
}

}  // namespace

IniText::IniText(std::u16string_view text) : _sections(1) {
    while (!text.empty()) {
        const size_t end = text.find(u'\n');
        std::u16string line(text.substr(0, end == text.npos ? end : end + 1));
        text.remove_prefix(line.size());
        if (end == text.npos) line += kLineEnd;

        const std::u16string_view content = trimmed(line);
        const size_t bracket = content.rfind(u']');
        if (content.starts_with(u'[') && bracket != content.npos)
            _sections.push_back({std::u16string(trimmed(content.substr(1, bracket - 1))), std::move(line), {}});
        else
            _sections.back().lines.push_back(std::move(line));
    }
}

std::u16string IniText::text() const {
    std::u16string text;
    for (const Section& section : _sections) {
        text += section.header;
        for (const std::u16string& line : section.lines)
            text += line;
    }
    return text;
}

std::optional<std::u16string> IniText::value(std::u16string_view section, std::u16string_view key) const {
    const Section* found = find(section);
    if (!found) return std::nullopt;
    const auto line = findKey(found->lines, key);
    if (line == found->lines.end()) return std::nullopt;
    return std::u16string(unquoted(entryOf(*line).value));
}

std::vector<std::u16string> IniText::sections() const {
    std::vector<std::u16string> names;
    for (const Section& section : _sections)
        if (!section.header.empty()) names.push_back(section.name);
    return names;
}

std::vector<std::u16string> IniText::keys(std::u16string_view section) const {
    std::vector<std::u16string> names;
    if (const Section* found = find(section))
        for (const std::u16string& line : found->lines)
            if (const Entry entry = entryOf(line); entry.assigns) names.emplace_back(entry.key);
    return names;
}

std::vector<std::u16string> IniText::lines(std::u16string_view section) const {
    std::vector<std::u16string> lines;
    if (const Section* found = find(section))
        for (const std::u16string& line : found->lines) {
            const Entry entry = entryOf(line);
            if (entry.assigns)
                lines.push_back(std::u16string(entry.key).append(u"=").append(entry.value));
            else if (!entry.key.empty())
                lines.emplace_back(entry.key);
        }
    return lines;
}

void IniText::set(std::u16string_view section, std::u16string_view key, std::u16string_view value) {
    std::vector<std::u16string>& lines = make(section).lines;
    const auto line = findKey(lines, key);
    if (line == lines.end())
        lines.insert(endOfContent(lines), lineOf(key, value));
    else
        *line = lineOf(entryOf(*line).key, value);
}

void IniText::setLines(std::u16string_view section, const std::vector<std::u16string_view>& lines) {
    std::vector<std::u16string>& old = make(section).lines;
    old.erase(old.begin(), endOfContent(old));
    auto place = old.begin();
    for (std::u16string_view line : lines)
        place = old.insert(place, std::u16string(line).append(kLineEnd)) + 1;
}

void IniText::remove(std::u16string_view section, std::u16string_view key) {
    if (!find(section)) return;
    std::vector<std::u16string>& lines = make(section).lines;
    if (const auto line = findKey(lines, key); line != lines.end()) lines.erase(line);
}

void IniText::remove(std::u16string_view section) {
    if (const Section* found = find(section)) _sections.erase(_sections.begin() + (found - _sections.data()));
}

// The first section is nobody's: what stands before any header. Of two with the same name the first one counts.
const IniText::Section* IniText::find(std::u16string_view name) const {
    const auto found = std::find_if(_sections.begin() + 1, _sections.end(),
                                    [&](const Section& section) { return sameName(section.name, name); });
    return found == _sections.end() ? nullptr : &*found;
}

IniText::Section& IniText::make(std::u16string_view name) {
    if (const Section* found = find(name)) return const_cast<Section&>(*found);
    _sections.push_back({std::u16string(name), std::u16string(u"[").append(name).append(u"]\r\n"), {}});
    return _sections.back();
}

}  // namespace platform
