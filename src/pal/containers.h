// Looking into vectors, spans and arrays. A position is a LONG, as in the driver's interfaces, and -1 stands for none.
#pragma once

#include <algorithm>
#include <functional>
#include <iterator>

#include "pal/win32.h"

// The entry at a position that comes from a caller, or null.
template <typename List>
auto* EntryAt(List& list, LONG index) {
    return index >= 0 && static_cast<size_t>(index) < std::size(list) ? &list[index] : nullptr;
}

// The first entry that passes a test: its position, or -1, and the entry itself, or null.
template <typename List, typename Test>
LONG IndexWhere(const List& list, Test test) {
    const auto entry = std::ranges::find_if(list, test);
    return entry == std::end(list) ? -1 : static_cast<LONG>(entry - std::begin(list));
}
template <typename List, typename Test>
auto* FirstWhere(List& list, Test test) {
    return EntryAt(list, IndexWhere(list, test));
}

// The same for the first entry that is a value, or that has it in a field.
template <typename List, typename Value, typename Field = std::identity>
LONG IndexOf(const List& list, const Value& value, Field field = {}) {
    const auto entry = std::ranges::find(list, value, field);
    return entry == std::end(list) ? -1 : static_cast<LONG>(entry - std::begin(list));
}
template <typename List, typename Value, typename Field>
auto* FirstWith(List& list, const Value& value, Field field) {
    return EntryAt(list, IndexOf(list, value, field));
}

template <typename List>
void AddOnce(List& list, const typename List::value_type& value) {
    if (IndexOf(list, value) < 0) list.push_back(value);
}
