/*
 * Appends texts and entries at the buffer's offset, which moves on whether or not the bytes were
 * written. Entries are first put together as whole strings and then pass through AppendEntry,
 * while pieces of text make their own check. Once something has not fitted, nothing after it is
 * written either, so the output has no gaps.
 */
#include "joboutput/job_buffer.h"

#include <algorithm>
#include <string>

namespace {

// The room that an entry asks for beside its key, its value and its terminator: the length of its format.
constexpr size_t kKeyValueRoom = std::string_view("%s=%s").size();
constexpr size_t kIndexedKeyValueRoom = std::string_view("%s%d=%s").size();

void Write(const JobBuffer& buffer, std::string_view text) {
    *std::ranges::copy(text, buffer.bytes + buffer.offset).out = '\0';
}

// Advances by the real size when the entry fits, otherwise by the larger room asked for. "Tray2=A"
// takes 8 bytes but asks for 7 + 4 + 1 + 1 = 13. The maximum matters for an index of seven or more
// characters, which the format's length no longer covers.
void AppendEntry(JobBuffer& block, std::string_view entry, size_t roomAsked) {
    const size_t size = entry.size() + 1;
    const size_t room = std::max(roomAsked + 1, size);
    if (!block.hasRoomFor(room)) {
        block.offset += room;
        return;
    }
    Write(block, entry);
    block.offset += size;
}

}  // namespace

void JobBuffer::clear() const { std::fill_n(bytes, capacity, '\0'); }

void JobAppendText(JobBuffer& buffer, std::string_view text) {
    if (!text.empty() && buffer.hasRoomFor(text.size() + 1)) Write(buffer, text);
    buffer.offset += text.size();
}

void JobAppendRaw(JobBuffer& block, std::string_view entry) {
    if (!entry.empty()) AppendEntry(block, entry, entry.size());
}

void JobAppendKeyValue(JobBuffer& block, std::string_view key, std::string_view value) {
    AppendEntry(block, std::string(key).append("=").append(value), kKeyValueRoom + key.size() + value.size());
}

void JobAppendKeyNumber(JobBuffer& block, std::string_view key, LONG number) {
    JobAppendKeyValue(block, key, std::to_string(number));
}

void JobAppendIndexedKeyValue(JobBuffer& block, std::string_view key, LONG index, std::string_view value) {
    AppendEntry(block, std::string(key).append(std::to_string(index)).append("=").append(value),
                kIndexedKeyValueRoom + key.size() + value.size());
}

void JobAppendIndexedKeyNumber(JobBuffer& block, std::string_view key, LONG index, LONG number) {
    JobAppendIndexedKeyValue(block, key, index, std::to_string(number));
}

void JobEndBlock(JobBuffer& block) { AppendEntry(block, "", 0); }
