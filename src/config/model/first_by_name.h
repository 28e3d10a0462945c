// Where the first record of each name stands in a list. Descriptions refer by name, and nobody limits their lists: a
// walk for each reference would take hours on a damaged one.
#pragma once

#include <unordered_map>

#include "pal/text.h"

template <typename Place = DWORD>
class FirstByName {
  public:
    // Names of different owners are different names. One without a text is never found.
    void add(const WCHAR* name, Place place, DWORD owner = 0) {
        if (name && *name) _places.emplace(Key{name, owner}, place);
    }
    const Place* find(const WCHAR* name, DWORD owner = 0) const {
        if (!name || !*name) return nullptr;
        const auto found = _places.find(Key{name, owner});
        return found == _places.end() ? nullptr : &found->second;
    }

  private:
    struct Key {
        WideView name;  // lives as long as the list
        DWORD owner;
        bool operator==(const Key&) const = default;
    };
    struct Hash {
        size_t operator()(const Key& key) const { return std::hash<WideView>()(key.name) + key.owner * 0x9E3779B1u; }
    };
    std::unordered_map<Key, Place, Hash> _places;
};
