// A buffer of the render module, and the texts and entries that go into it.
//
// What has no room is left out but counted, so that a buffer which is too small, or none at all, measures the output.
#pragma once

#include <string_view>

#include "pal/win32.h"

struct JobBuffer {
    JobBuffer(char* buffer, DWORD size) : bytes(buffer), capacity(buffer ? size : 0) {}

    bool hasRoomFor(size_t count) const { return offset + count <= capacity; }
    void clear() const;  // all of it, with zeros

    char* const bytes;
    const DWORD capacity;
    size_t offset = 0;  // after what was written or asked for
};

// A piece of a text. Its terminator is written but not counted: the next piece takes its place.
void JobAppendText(JobBuffer& buffer, std::string_view text);

// Entries of a parameter block, each with its terminator. A key and a value ask for a few bytes more than they take.
void JobAppendRaw(JobBuffer& block, std::string_view entry);  // none for an empty text
void JobAppendKeyValue(JobBuffer& block, std::string_view key, std::string_view value);
void JobAppendKeyNumber(JobBuffer& block, std::string_view key, LONG number);
void JobAppendIndexedKeyValue(JobBuffer& block, std::string_view key, LONG index, std::string_view value);
void JobAppendIndexedKeyNumber(JobBuffer& block, std::string_view key, LONG index, LONG number);
void JobEndBlock(JobBuffer& block);  // with one more NUL
