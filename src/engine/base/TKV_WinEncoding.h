// The 8-bit form of a text for the job-ticket comment block: at most 511 bytes, in the ANSI code page where that can
// hold the text, otherwise in UTF-8 after a prefix that the printer knows.
#pragma once

#include <string>
#include <string_view>

#include "pal/text.h"

// With mayUseUtf8 0 the text is ANSI whatever it loses: the e-mail line and the PDF version have no other form.
template <int mayUseUtf8>
class TKV_WinEncoding {
  public:
    void setText(WideView text) {
        if (!mayUseUtf8 || isAnsiRoundTrip(text))
            _text = toAnsi(text);
        else
            _text = Cut("utf8:" + ToUtf8(text));
    }

    std::string_view text() const { return _text; }
    const char* c_str() const { return _text.c_str(); }
    bool empty() const { return _text.empty(); }
    bool operator==(const TKV_WinEncoding&) const = default;

    // A character that only comes back as a similar one does not survive.
    static bool isAnsiRoundTrip(WideView text) { return FromAnsi(ToAnsi(text)) == text; }

    static std::string toAnsi(WideView text) { return ToAnsi(text).substr(0, kLongest); }
    static std::string toUtf8(WideView text) { return Cut(ToUtf8(text)); }
    static WideText fromAnsi(std::string_view text) { return FromAnsi(text).substr(0, kLongest); }

  private:
    static constexpr size_t kLongest = 511;

    // Ends UTF-8 text within the limit, before a character that does not fit whole.
    static std::string Cut(std::string text) {
        if (text.size() <= kLongest) return text;
        size_t end = kLongest;
        while ((text[end] & 0xC0) == 0x80)
            --end;
        text.resize(end);
        return text;
    }

    std::string _text;
};

// For a text that is encoded once and not kept.
inline std::string EncodedForPrinter(WideView text) {
    TKV_WinEncoding<1> encoded;
    encoded.setText(text);
    return std::string(encoded.text());
}
