// Streams that turn the encoding of a file into UTF-16 text and back. Every size and count is in bytes, also for text.
#pragma once

#include <string_view>

#include "cmn/cmnStreamBuffered.h"

// The numbers by which the XML library names encodings. A text of unknown encoding is read as UTF-8.
enum cmnEncoding : DWORD { encodingUnknown = 0, encodingUTF8 = 1, encodingUTF16 = 2 };

// A conversion takes whole characters as far as there is room; both sizes become what was consumed and produced.
using cmnConversion = void(DWORD& sourceSize, const void* source, DWORD& destinationSize, void* destination);
cmnConversion TranscodeUTF8toUTF16;
cmnConversion TranscodeUTF16toUTF8;

// Writes one character and returns how many units it took: none for a value beyond U+10FFFF.
DWORD TranscodeUTF32toUTF16(DWORD character, WCHAR* destination);

// Reading gives UTF-16 text, writeText takes it; the inherited write passes bytes through. The offset counts bytes of
// the link.
class cmnTranscode : public cmnStreamBuffered {
  public:
    cmnTranscode(cmnStream* link, DWORD access) : cmnStreamBuffered(link, access, 4096) {}

    // Tells the encoding from the first bytes, which stay in the stream. False when there are none.
    static bool sniffEncoding(cmnStream* stream, DWORD& encoding);

    virtual LPCWSTR getEncodingName() const = 0;
    virtual bool skipByteOrderMark() = 0;
    // The count is smaller than the size when the text ends within a character.
    virtual bool writeText(LPCWSTR text, DWORD size, DWORD& count) = 0;

  protected:
    bool _peekText(cmnConversion decode, DWORD enough, void* destination, DWORD size, DWORD& count);
    bool _readText(cmnConversion decode, void* destination, DWORD size, DWORD& count);
    bool _writeText(cmnConversion encode, LPCWSTR text, DWORD size, DWORD& count);
    bool _skipMark(std::string_view mark);

  private:
    DWORD _decodeHeld(cmnConversion decode, void* destination, DWORD size);
    DWORD _encode(cmnConversion encode, LPCWSTR text, DWORD size);
};

class cmnTranscodeUTF8 : public cmnTranscode {
  public:
    static constexpr WCHAR encodingName[] = TEXT("utf-8");
    using cmnTranscode::cmnTranscode;

    bool peek(void* destination, DWORD size, DWORD& count) override;
    bool read(void* destination, DWORD size, DWORD& count) override;
    LPCWSTR getEncodingName() const override { return encodingName; }
    bool skipByteOrderMark() override { return _skipMark("\xEF\xBB\xBF"); }
    bool writeText(LPCWSTR text, DWORD size, DWORD& count) override;
};

// Little-endian, as the text in memory.
class cmnTranscodeUTF16 : public cmnTranscode {
  public:
    static constexpr WCHAR encodingName[] = TEXT("utf-16");
    using cmnTranscode::cmnTranscode;

    static cmnConversion copyUnits;

    bool peek(void* destination, DWORD size, DWORD& count) override;
    bool read(void* destination, DWORD size, DWORD& count) override;
    LPCWSTR getEncodingName() const override { return encodingName; }
    bool skipByteOrderMark() override { return _skipMark("\xFF\xFE"); }
    bool writeText(LPCWSTR text, DWORD size, DWORD& count) override;
};
