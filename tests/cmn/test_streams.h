// Streams that show what other streams do to them.
#pragma once

#include <algorithm>
#include <string>

#include "cmn/cmnStream.h"

constexpr DWORD kRead = cmnStream::accessRead;
constexpr DWORD kWrite = cmnStream::accessWrite;

// Bytes in memory that grow as they are written. It can take only a few bytes at a time, or be full. It survives its
// last reference, so that a test can look at what became of it.
class TestStream : public cmnStream {
  public:
    explicit TestStream(std::string bytes = "", DWORD access = accessRead | accessWrite)
        : cmnStream(access), bytes(std::move(bytes)) {}

    bool read(void* destination, DWORD size, DWORD& count) override {
        ++reads;
        if (isInError() || !_allows(accessRead)) return false;
        count = static_cast<DWORD>(bytes.copy(static_cast<char*>(destination), size, _offset));
        _offset += count;
        return true;
    }
    bool peek(void* destination, DWORD size, DWORD& count) override {
        const LONGLONG start = _offset;
        const bool done = read(destination, size, count);
        _offset = start;
        return done;
    }
    bool write(const void* source, DWORD size, DWORD& count) override {
        ++writes;
        if (isInError() || !_allows(accessWrite)) return false;
        count = std::min({size, most, static_cast<DWORD>(capacity - bytes.size())});
        bytes.replace(_offset, count, static_cast<const char*>(source), count);
        _offset += count;
        return true;
    }
    LONGLONG seek(LONGLONG offset, DWORD origin) override {
        ++seeks;
        return _offset = offset + (origin == fromEnd ? static_cast<LONGLONG>(bytes.size()) : 0);
    }
    DWORD release() override { return --_references; }
    bool close() override {
        ++closes;
        return closesWell;
    }

    std::string bytes;
    DWORD most = 0xFFFFFFFF;  // taken by one write
    size_t capacity = 1 << 20;
    bool closesWell = true;
    int reads = 0, writes = 0, seeks = 0, closes = 0;
};

inline std::string Pattern(size_t size) {
    std::string bytes(size, 0);
    for (size_t i = 0; i < size; ++i)
        bytes[i] = static_cast<char>(i * 7 + i / 256);
    return bytes;
}

inline std::string ReadFrom(cmnStream& stream, DWORD size) {
    std::string bytes(size, '?');
    DWORD count = 0;
    return stream.read(bytes.data(), size, count) ? bytes.substr(0, count)
                                                  : "error " + std::to_string(stream.getError());
}

inline std::string PeekAt(cmnStream& stream, DWORD size) {
    std::string bytes(size, '?');
    DWORD count = 0;
    return stream.peek(bytes.data(), size, count) ? bytes.substr(0, count)
                                                  : "error " + std::to_string(stream.getError());
}

// How many bytes were taken; -1 for a failure.
inline int WriteTo(cmnStream& stream, std::string_view bytes) {
    DWORD count = 0;
    return stream.write(bytes.data(), static_cast<DWORD>(bytes.size()), count) ? static_cast<int>(count) : -1;
}
