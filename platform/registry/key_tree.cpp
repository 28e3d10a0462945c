#include "registry/key_tree.h"

#include <algorithm>
#include <span>

namespace platform::registry {
namespace {

struct Alias {
    std::u16string_view name, stands;
};
constexpr Alias kAliases[] = {
    {u"HKLM", u"HKEY_LOCAL_MACHINE"},
    {u"HKCU", u"HKEY_CURRENT_USER"},
};

std::u16string_view takeName(std::u16string_view& path) {
    const std::u16string_view name = path.substr(0, path.find(u'\\'));
    path.remove_prefix(std::min(name.size() + 1, path.size()));
    return name;
}

std::vector<std::u16string_view> namesIn(std::u16string_view path) {
    std::vector<std::u16string_view> names;
    while (!path.empty())
        if (const std::u16string_view name = takeName(path); !name.empty()) names.push_back(name);
    for (const Alias& alias : kAliases)
        if (!names.empty() && sameName(names[0], alias.name)) names[0] = alias.stands;
    return names;
}

template <typename AnyKey>
AnyKey* findBelow(AnyKey& top, std::span<const std::u16string_view> names) {
    AnyKey* key = &top;
    for (std::u16string_view name : names) {
        const auto below = key->keys.find(name);
        if (below == key->keys.end()) return nullptr;
        key = &below->second;
    }
    return key;
}

auto findValue(auto& values, std::u16string_view name) {
    return std::ranges::find_if(values, [&](const auto& value) { return sameName(value.first, name); });
}

}  // namespace

const Key* Key::find(std::u16string_view path) const { return findBelow(*this, namesIn(path)); }

Key& Key::make(std::u16string_view path) {
    Key* key = this;
    for (std::u16string_view name : namesIn(path))
        key = &key->keys.try_emplace(std::u16string(name)).first->second;
    return *key;
}

bool Key::remove(std::u16string_view path) {
    const std::vector<std::u16string_view> names = namesIn(path);
    if (names.empty()) return false;
    Key* above = findBelow(*this, std::span(names).first(names.size() - 1));
    return above && above->keys.erase(std::u16string(names.back())) > 0;
}

const Value* Key::value(std::u16string_view name) const {
    const auto value = findValue(values, name);
    return value == values.end() ? nullptr : &value->second;
}

void Key::set(std::u16string_view name, Value value) {
    const auto old = findValue(values, name);
    if (old == values.end())
        values.emplace_back(name, std::move(value));
    else
        old->second = std::move(value);
}

bool Key::removeValue(std::u16string_view name) {
    const auto value = findValue(values, name);
    if (value == values.end()) return false;
    values.erase(value);
    return true;
}

}  // namespace platform::registry
