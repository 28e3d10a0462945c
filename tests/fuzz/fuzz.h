// FUZZ(input) { ... } is called with one input after another, as a std::string_view. Its block has exactly the input's
// size, so that the sanitizer sees the first step beyond it.
#pragma once

#include <cstdint>
#include <cstdlib>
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
