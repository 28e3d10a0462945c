// FUZZ(input) { ... } is called with one input after another, as a std::string_view. Its block has exactly the input's
// size, so that the sanitizer sees the first step beyond it.
#pragma once

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <string>
#include <string_view>

#define FUZZ(input)                                                          \
    static void FuzzOne(std::string_view input);                             \
    extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size); \
    int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {           \
        FuzzOne({reinterpret_cast<const char*>(data), size});                \
        return 0;                                                            \
    }                                                                        \
    static void FuzzOne(std::string_view input)

// A rule that holds for every input; an input that breaks it is kept like one that crashes.
inline void Expect(bool rule) {
    if (!rule) abort();
}

// Takes one byte off the front, for the choices that are not part of the data. 0 when there is none.
inline uint8_t TakeByte(std::string_view& input) {
    if (input.empty()) return 0;
    const uint8_t first = input.front();
    input.remove_prefix(1);
    return first;
}

// A sound file as the seed, with the changes that the input lists: a place, how many bytes go there, how many come, and
// those. Chance alone seldom finds the keywords of a format.
inline std::string Edited(std::string file, std::string_view input) {
    while (input.size() >= 4) {
        const size_t high = TakeByte(input);
        const size_t place = (high * 256 + TakeByte(input)) % (file.size() + 1);
        const size_t removed = TakeByte(input) % 64;
        const size_t added = TakeByte(input);
        file.replace(place, removed, input.substr(0, added));
        input.remove_prefix(std::min(added, input.size()));
    }
    return file;
}
