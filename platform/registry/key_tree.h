// The keys and values in memory, and their text form: what Windows exports as "Windows Registry Editor Version 5.00".
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "registry/registry.h"
#include "text/case.h"

namespace platform::registry {

struct Key {
    std::map<std::u16string, Key, NameOrder> keys;
    std::vector<std::pair<std::u16string, Value>> values;

    const Key* find(std::u16string_view path) const;
    Key* find(std::u16string_view path) { return const_cast<Key*>(std::as_const(*this).find(path)); }
    Key& make(std::u16string_view path);
    bool remove(std::u16string_view path);

    const Value* value(std::u16string_view name) const;
    void set(std::u16string_view name, Value value);
    bool removeValue(std::u16string_view name);
};

// Carries out what the text says: keys and values to make, and those to remove. Throws std::runtime_error with the
// line's number where it can't be understood, and has then done what stood before.
void parseKeys(std::u16string_view text, Key& root);

std::u16string formatKeys(const Key& root);

// One value as the text has it behind the "=", on one line.
std::u16string describe(const Value& value);

}  // namespace platform::registry
