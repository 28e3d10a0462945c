// The bytes of a file of unknown encoding: read in pieces they give the same text as at once.
#include <vector>

#include "cmn/cmnStreamMem.h"
#include "cmn/cmnTranscode.h"
#include "fuzz.h"
#include "pal/text.h"

namespace {

template <typename Text>
Text Convert(cmnConversion conversion, const void* source, DWORD size) {
    // Two units for each source byte are enough both ways: UTF-16 needs at most one unit per UTF-8
    // byte, and UTF-8 at most three bytes per two-byte unit.
    std::vector<typename Text::value_type> block(size_t{size} * 2);
    // Goes in as the bytes that the block has and comes out as the bytes written, hence the
    // division below.
    DWORD room = static_cast<DWORD>(block.size() * sizeof(typename Text::value_type));
    conversion(size, source, room, block.data());
    return Text(block.data(), room / sizeof(typename Text::value_type));
}

WideText ReadInPieces(std::string_view bytes, DWORD units) {
    std::vector<char> copy(bytes.begin(), bytes.end());
    cmnStreamMem stream(copy.data(), copy.size(), cmnStream::accessRead);
    cmnTranscodeUTF8 transcoder(&stream, cmnStream::accessRead);
    WideText text;
    std::vector<WCHAR> piece(units);
    // The 1 only lets the loop start. Each count is in bytes and is appended after its read, so
    // the closing count of 0 adds nothing.
    for (DWORD count = 1; count != 0; text.append(piece.data(), count / sizeof(WCHAR)))
        Expect(transcoder.read(piece.data(), units * sizeof(WCHAR), count));
    return text;
}

}  // namespace

FUZZ(input) {
    // At least two units, so that even a surrogate pair fits into one piece.
    const DWORD units = 2 + TakeByte(input);
    const WideText text = Convert<WideText>(TranscodeUTF8toUTF16, input.data(), static_cast<DWORD>(input.size()));
    Expect(ReadInPieces(input, units) == text);
    Convert<std::string>(TranscodeUTF16toUTF8, text.data(), static_cast<DWORD>(text.size() * sizeof(WCHAR)));
}
