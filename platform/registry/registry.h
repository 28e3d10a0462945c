// The registry for the other families of the platform layer: the spooler, the system's settings.
//
// A key goes by its whole path in any case, "HKEY_LOCAL_MACHINE\\SOFTWARE\\Quillane Imaging" or "HKLM\\...". Any thread
// may read and write; each call is one step that others see whole.
#pragma once

#include <windows.h>

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform::registry {

struct Value {
    DWORD type = REG_NONE;
    std::string data;  // texts are stored as UTF-16 with their terminator, numbers as four bytes

    static Value text(std::u16string_view text, DWORD type = REG_SZ);
    static Value number(DWORD number);

    std::u16string asText() const;  // up to its terminator; empty for values of other types
    DWORD asNumber() const;         // 0 for values of other types
    bool operator==(const Value&) const = default;
};

std::optional<Value> read(std::u16string_view key, std::u16string_view name);
std::u16string readText(std::u16string_view key, std::u16string_view name);  // empty when there is none
DWORD readNumber(std::u16string_view key, std::u16string_view name);         // 0 when there is none

// Makes the key when it is missing. The value keeps its place among the others.
void write(std::u16string_view key, std::u16string_view name, Value value);
void write(std::u16string_view key, std::u16string_view name, std::u16string_view text);
void write(std::u16string_view key, std::u16string_view name, DWORD number);

bool removeValue(std::u16string_view key, std::u16string_view name);

bool hasKey(std::u16string_view key);
bool makeKey(std::u16string_view key);    // false when it was there
bool removeKey(std::u16string_view key);  // with everything below it

// Carries out a text in the form of an exported registry file; its first line may be missing.
void merge(std::u16string_view text);

std::vector<std::u16string> keysIn(std::u16string_view key);    // names, sorted
std::vector<std::u16string> valuesIn(std::u16string_view key);  // names, in the order in which they were made

}  // namespace platform::registry
