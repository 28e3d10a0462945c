// What the benchmarks share: the clock, and expat, beside which the driver's times stand.
#pragma once

#include <expat.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>

// The fastest of all rounds: what the others took longer was not the program's.
struct Milliseconds {
    double best = 1e9;

    template <typename Work>
    void measure(Work work) {
        const auto start = std::chrono::steady_clock::now();
        work();
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        best = std::min(best, time.count());
    }
};

template <typename Work>
double BestTime(int rounds, Work work) {
    Milliseconds time;
    for (int round = 0; round < rounds; ++round)
        time.measure(work);
    return time.best;
}

inline void ParseFile(XML_Parser parser, const std::filesystem::path& path) {
    constexpr int kChunk = 65536;
    FILE* file = fopen(path.c_str(), "rb");
    for (size_t read = 1; read > 0;) {
        read = fread(XML_GetBuffer(parser, kChunk), 1, kChunk, file);
        if (XML_ParseBuffer(parser, static_cast<int>(read), read == 0) == XML_STATUS_ERROR) break;
    }
    fclose(file);
}
