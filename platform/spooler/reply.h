// Answers of the spooler: records at the front of the caller's buffer, what they point to at its end.
#pragma once

#include <windows.h>

#include <cstring>
#include <string>
#include <string_view>
#include <vector>

#include "kernel/faults.h"

namespace platform {

template <typename Record>
class Reply {
  public:
    // The texts and blocks that follow belong to this record.
    Record& add() { return _records.emplace_back(); }

    void text(LPWSTR Record::*field, std::u16string_view text) {
        std::u16string ended(text);
        attach(offsetOf(field), ended.c_str(), (ended.size() + 1) * sizeof(char16_t));
    }

    template <typename Target>
    void block(Target* Record::*field, std::string_view bytes) {
        attach(offsetOf(field), bytes.data(), bytes.size());
    }

    // Always reports the bytes needed; writes nothing when they don't fit.
    BOOL write(LPBYTE buffer, DWORD size, LPDWORD needed, LPDWORD returned = nullptr) const {
        if (!needed) return failed(ERROR_INVALID_PARAMETER, FALSE);
        const size_t front = _records.size() * sizeof(Record);
        *needed = static_cast<DWORD>(front + _attached);
        if (returned) *returned = 0;
        if (*needed > 0 && (!buffer || size < *needed)) return failed(ERROR_INSUFFICIENT_BUFFER, FALSE);

        if (front > 0) std::memcpy(buffer, _records.data(), front);
        size_t end = size / kAlignment * kAlignment;
        for (const Attachment& attachment : _attachments) {
            end -= aligned(attachment.bytes.size());
            BYTE* const place = buffer + end;
            std::memcpy(place, attachment.bytes.data(), attachment.bytes.size());
            std::memcpy(buffer + attachment.pointer, &place, sizeof place);
        }
        if (returned) *returned = static_cast<DWORD>(_records.size());
        return TRUE;
    }

  private:
    static constexpr size_t kAlignment = 8;
    static_assert(sizeof(Record) % kAlignment == 0);

    struct Attachment {
        size_t pointer;  // where its address goes, from the start of the buffer
        std::string bytes;
    };

    static size_t aligned(size_t size) { return (size + kAlignment - 1) / kAlignment * kAlignment; }

    template <typename Field>
    size_t offsetOf(Field Record::*field) const {
        const Record& last = _records.back();
        return reinterpret_cast<const char*>(&(last.*field)) - reinterpret_cast<const char*>(_records.data());
    }

    void attach(size_t pointer, const void* bytes, size_t size) {
        _attachments.push_back({pointer, std::string(static_cast<const char*>(bytes), size)});
        _attached += aligned(size);
    }

    std::vector<Record> _records;
    std::vector<Attachment> _attachments;
    size_t _attached = 0;
};

}  // namespace platform
