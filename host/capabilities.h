// What the printer says that it can do, asked as print dialogs do it: first how much, then the list.
#pragma once

#include "host.h"

DWORD askCapability(Host& host, WORD capability, void* output = nullptr);

// Texts of a list stand in slots of a fixed length.
template <size_t size>
struct Slot {
    WCHAR text[size];
};

template <typename Entry>
std::vector<Entry> listCapability(Host& host, WORD capability) {
    std::vector<Entry> entries(askCapability(host, capability));
    askCapability(host, capability, entries.data());
    return entries;
}
std::vector<std::string> nameCapability(Host& host, WORD capability);
