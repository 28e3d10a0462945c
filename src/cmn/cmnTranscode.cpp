/*
 * Converts between UTF-16 on the caller's side and UTF-8 or UTF-16 on the link's side. The
 * conversion functions share one contract: both sizes are in bytes, go in as what is available and
 * come back as what was consumed and produced. Reading fills the buffer from the link and decodes
 * out of it; writing encodes into it and flushes when it has no more room. A conversion stops
 * before a character that is incomplete or does not fit, and _offset counts encoded bytes, not the
 * caller's.
 */
#include "cmn/cmnTranscode.h"

#include <algorithm>
#include <cstring>

#include "pal/portable/palLog.h"

namespace {

// Moves both positions over the 7-bit characters at the front, nearly all of every description, which are copied from
// one width to the other. The loop over a run has a fixed length, which compilers turn into a few instructions.
template <typename From, typename To>
void CopyAscii(const From*& source, const From* end, To*& destination, To* room) {
    // Has a bit set wherever a 7-bit character has none: the top bit of each byte, or the upper
    // nine bits of each 16-bit unit. 0x00E9 & 0xFF80 is 0x0080, which ends the fast loop.
    constexpr uint64_t kBeyondAscii = sizeof(From) == 1 ? 0x8080808080808080 : 0xFF80FF80FF80FF80;
    constexpr ptrdiff_t kRun = 16 / sizeof(From);
    const From* from = source;
    const From* const last = from + std::min(end - source, room - destination);
    To* to = destination;
    for (; last - from >= kRun; from += kRun, to += kRun) {
        uint64_t bits[2];
        From run[kRun];
        // memcpy lets the source start at any address, also one that is not aligned for 64-bit
        // values.
        memcpy(bits, from, sizeof bits);
        memcpy(run, from, sizeof run);
        if ((bits[0] | bits[1]) & kBeyondAscii) break;
        for (ptrdiff_t at = 0; at < kRun; ++at)
            to[at] = static_cast<To>(run[at]);
    }
    // Takes the rest of less than a run, and also the 7-bit characters in front of the one that
    // stopped the loop above. Callers come here with a 7-bit character and room for it, so at
    // least one is moved and their own loops advance.
    while (from != last && *from < 0x80)
        *to++ = static_cast<To>(*from++);
    source = from;
    destination = to;
}

// The bytes of the sequence that this byte leads; 0 for one that leads none.
int SequenceLength(BYTE lead) {
    // 0x80 to 0xBF only continue a sequence, and nothing above 0xF7 leads one of up to four bytes.
    if (lead < 0xC0 || lead > 0xF7) return 0;
    return lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
}

}  // namespace

// The bytes that follow a lead byte are taken as they come: only a byte that can lead nothing is skipped.
void TranscodeUTF8toUTF16(DWORD& sourceSize, const void* source, DWORD& destinationSize, void* destination) {
    const BYTE* from = static_cast<const BYTE*>(source);
    const BYTE* const end = from + sourceSize;
    WCHAR* to = static_cast<WCHAR*>(destination);
    WCHAR* const room = to + destinationSize / sizeof(WCHAR);

    while (from < end && to < room) {
        if (*from < 0x80) {
            CopyAscii(from, end, to, room);
            continue;
        }
        const int length = SequenceLength(*from);
        // A sequence that is cut off, or a pair without room for both halves, is left unconsumed
        // for the next call. A length of 0 passes this test and is dealt with below.
        if (end - from < length || (length == 4 && room - to < 2)) break;
        if (length == 0) {
            palLogWrite(palLogWarning, "TranscodeUTF8toUTF16", "Unrecognized surrogate skipped for resync: key: 0x%02X",
                        *from++);
            continue;
        }
        // The mask keeps the payload of the lead byte. For E2 82 AC it is 0x0F, leaving 2; six
        // bits from each following byte make that 0x82 and then 0x20AC.
        DWORD character = *from & (0x7F >> length);
        for (int at = 1; at < length; ++at)
            character = character << 6 | (from[at] & 0x3F);
        if (length == 4) {
            // 0x1F600 becomes 0xF600, whose upper ten bits, 0x3D, give 0xD83D and whose lower ten,
            // 0x200, give 0xDE00.
            character -= 0x10000;
            *to++ = static_cast<WCHAR>(0xD800 | character >> 10);
            character = 0xDC00 | (character & 0x3FF);
        }
        *to++ = static_cast<WCHAR>(character);
        from += length;
    }
    sourceSize = static_cast<DWORD>(from - static_cast<const BYTE*>(source));
    destinationSize = static_cast<DWORD>((to - static_cast<WCHAR*>(destination)) * sizeof(WCHAR));
}

// A surrogate is taken together with the unit after it, whichever that is.
void TranscodeUTF16toUTF8(DWORD& sourceSize, const void* source, DWORD& destinationSize, void* destination) {
    const WCHAR* from = static_cast<const WCHAR*>(source);
    const WCHAR* const end = from + sourceSize / sizeof(WCHAR);
    BYTE* to = static_cast<BYTE*>(destination);
    BYTE* const room = to + destinationSize;

    while (from < end && to < room) {
        if (*from < 0x80) {
            CopyAscii(from, end, to, room);
            continue;
        }
        DWORD character = *from;
        const bool pair = character >= 0xD800 && character < 0xE000;
        // The second half may come with the next call, so a lone first half at the end is not
        // consumed.
        if (pair && end - from < 2) break;
        if (pair) character = 0x10000 + ((character & 0x3FF) << 10 | (from[1] & 0x3FF));

        const int length = character < 0x800 ? 2 : character < 0x10000 ? 3 : 4;
        // The shifted 0xF00 supplies the length bits, with the cast dropping what lies above the
        // byte: 0xC0, 0xE0 or 0xF0 for 2, 3 or 4 bytes. 0x20AC takes three: E2, 82, AC.
        if (room - to < length) break;
        *to++ = static_cast<BYTE>((0xF00 >> length) | character >> 6 * (length - 1));
        for (int shift = 6 * (length - 2); shift >= 0; shift -= 6)
            *to++ = static_cast<BYTE>(0x80 | (character >> shift & 0x3F));
        from += pair ? 2 : 1;
    }
    sourceSize = static_cast<DWORD>((from - static_cast<const WCHAR*>(source)) * sizeof(WCHAR));
    destinationSize = static_cast<DWORD>(to - static_cast<BYTE*>(destination));
}

// Returns the number of units written, 0 for a value beyond Unicode's range. The destination needs
// room for two units.
DWORD TranscodeUTF32toUTF16(DWORD character, WCHAR* destination) {
    if (character > 0x10FFFF) return 0;
    if (character <= 0xFFFF) {
        destination[0] = static_cast<WCHAR>(character);
        return 1;
    }
    destination[0] = static_cast<WCHAR>(0xD800 | (character - 0x10000) >> 10);
    // Subtracting 0x10000 would not change the lower ten bits, so it is left out here.
    destination[1] = static_cast<WCHAR>(0xDC00 | (character & 0x3FF));
    return 2;
}

bool cmnTranscode::sniffEncoding(cmnStream* stream, DWORD& encoding) {
    // Zeroed, so that bytes which a short stream does not supply cannot complete a mark or pass
    // for text.
    BYTE first[3] = {};
    DWORD count = 0;
    if (!stream->peek(first, sizeof first, count) || count == 0) {
        palLogWrite(palLogError, "cmnTranscode::sniffEncoding", "Could not peek first three bytes of stream; err: %u",
                    stream->getError());
        return false;
    }
    const bool utf8Mark = first[0] == 0xEF && first[1] == 0xBB && first[2] == 0xBF;
    const bool utf16Mark = first[0] == 0xFF && first[1] == 0xFE;
    // Without a mark, a zero second byte between two others that are not zero is taken for 16-bit
    // text: 41 00 42 matches. A stream of only two bytes does not, since the third stays 0.
    const bool utf16Text = count >= 2 && first[0] != 0 && first[1] == 0 && first[2] != 0;
    encoding = utf8Mark ? encodingUTF8 : utf16Mark || utf16Text ? encodingUTF16 : encodingUnknown;
    return true;
}

bool cmnTranscode::_peekText(cmnConversion decode, DWORD enough, void* destination, DWORD size, DWORD& count) {
    if (!_isReadyFor(accessRead)) return false;
    // Fills only when what is held may be too little for the request. Nothing is consumed
    // afterwards, so the next read decodes the same bytes again.
    if (_buffer.getFilled() <= enough && !fillBuffer()) return false;
    BYTE* held;
    DWORD available = _buffer.getData(held);
    decode(available, held, size, destination);
    count = size;
    return true;
}

// A character that is cut by the end of what is held stays there and is completed by the next fill.
bool cmnTranscode::_readText(cmnConversion decode, void* destination, DWORD size, DWORD& count) {
    if (!_isReadyFor(accessRead)) return false;
    count = _decodeHeld(decode, destination, size);
    while (count < size) {
        if (!fillBuffer()) return false;
        const LONGLONG start = _offset;
        count += _decodeHeld(decode, static_cast<BYTE*>(destination) + count, size - count);
        // Progress is measured in consumed bytes, not in output, because a fill may hold only
        // bytes that are skipped. No progress means that the link has no more for now or that the
        // next character does not fit; the read then succeeds with a smaller count.
        if (_offset == start) break;
    }
    return true;
}

DWORD cmnTranscode::_decodeHeld(cmnConversion decode, void* destination, DWORD size) {
    BYTE* held;
    DWORD consumed = _buffer.getData(held);
    decode(consumed, held, size, destination);
    _buffer.consume(consumed);
    _offset += consumed;
    return size;
}

bool cmnTranscode::_writeText(cmnConversion encode, LPCWSTR text, DWORD size, DWORD& count) {
    if (isInError() || !_allows(accessWrite)) return false;
    // Marks the buffer's content as output, to be handed to the link and not taken for bytes read
    // ahead.
    _holdsOutput = true;
    count = _encode(encode, text, size);
    while (count < size) {
        if (!flushBuffer()) return false;
        const DWORD consumed = _encode(encode, text + count / sizeof(WCHAR), size - count);
        // Even after the flush nothing could be encoded, for instance because the text ends with
        // half a pair. The caller learns from count how many bytes of text were taken.
        if (consumed == 0) break;
        count += consumed;
    }
    return true;
}

DWORD cmnTranscode::_encode(cmnConversion encode, LPCWSTR text, DWORD size) {
    BYTE* space;
    DWORD produced = _buffer.getSpace(space);
    // size goes in as the bytes of text offered and comes back as those consumed, which is what
    // the caller adds up.
    encode(size, text, produced, space);
    _buffer.fill(produced);
    _offset += produced;
    return size;
}

bool cmnTranscode::_skipMark(std::string_view mark) {
    if (!_isReadyFor(accessRead)) return false;
    if (_buffer.getFilled() < mark.size() && !fillBuffer()) return false;
    BYTE* held;
    const DWORD count = _buffer.getData(held);
    // A missing mark is no failure, nor is a stream shorter than the mark: the bytes stay held and
    // are read as text.
    if (count < mark.size() || memcmp(held, mark.data(), mark.size()) != 0) return true;
    _buffer.consume(static_cast<DWORD>(mark.size()));
    _offset += mark.size();
    return true;
}

bool cmnTranscodeUTF8::peek(void* destination, DWORD size, DWORD& count) {
    // Each UTF-16 unit takes at least one byte of UTF-8, so no more bytes than units asked for may
    // be too few. For 20 bytes of output, 10 held bytes or fewer cause a fill.
    return _peekText(TranscodeUTF8toUTF16, size / sizeof(WCHAR), destination, size, count);
}

bool cmnTranscodeUTF8::read(void* destination, DWORD size, DWORD& count) {
    return _readText(TranscodeUTF8toUTF16, destination, size, count);
}

bool cmnTranscodeUTF8::writeText(LPCWSTR text, DWORD size, DWORD& count) {
    return _writeText(TranscodeUTF16toUTF8, text, size, count);
}

void cmnTranscodeUTF16::copyUnits(DWORD& sourceSize, const void* source, DWORD& destinationSize, void* destination) {
    // Both sizes become the smaller one, as this conversion neither shortens nor lengthens the
    // text.
    sourceSize = destinationSize = std::min(sourceSize, destinationSize);
    std::copy_n(static_cast<const BYTE*>(source), sourceSize, static_cast<BYTE*>(destination));
}

// The first half of a unit waits for the other one.
static void CopyWholeUnits(DWORD& sourceSize, const void* source, DWORD& destinationSize, void* destination) {
    // Of 5 held bytes 4 are offered, and the fifth stays in the buffer until a fill brings its
    // other half.
    sourceSize -= sourceSize % sizeof(WCHAR);
    cmnTranscodeUTF16::copyUnits(sourceSize, source, destinationSize, destination);
}

// After an odd number of raw bytes the buffer ends within a unit, which then waits for the next one.
static void CopyUnitsThatFit(DWORD& sourceSize, const void* source, DWORD& destinationSize, void* destination) {
    destinationSize -= destinationSize % sizeof(WCHAR);
    cmnTranscodeUTF16::copyUnits(sourceSize, source, destinationSize, destination);
}

bool cmnTranscodeUTF16::peek(void* destination, DWORD size, DWORD& count) {
    // Here the output is as long as the input, so the size in bytes itself is the limit for
    // filling.
    return _peekText(CopyWholeUnits, size, destination, size, count);
}

bool cmnTranscodeUTF16::read(void* destination, DWORD size, DWORD& count) {
    return _readText(CopyWholeUnits, destination, size, count);
}

bool cmnTranscodeUTF16::writeText(LPCWSTR text, DWORD size, DWORD& count) {
    return _writeText(CopyUnitsThatFit, text, size, count);
}
