#include "engine/media/TKV_MediaLines.h"

#include <algorithm>
#include <cstring>

namespace {

constexpr size_t kLongestLine = 1024;

}  // namespace

TKV_MediaLines::TKV_MediaLines(std::string_view bytes) : _text(bytes.size() / sizeof(WCHAR), WCHAR{}) {
    std::memcpy(_text.data(), bytes.data(), _text.size() * sizeof(WCHAR));
    if (_text.starts_with(kByteOrderMark) || _text.starts_with(kSwappedByteOrderMark)) _position = 1;
}

bool TKV_MediaLines::next(WideView& line, bool endsAtLineFeed) {
    const size_t end = _text.find_first_of(endsAtLineFeed ? TEXT("\r\n") : TEXT("\r"), _position);
    if (end == _text.npos) return false;
    line = WideView(_text).substr(_position, std::min(end - _position, kLongestLine));
    _position = end + 1;
    if (_text[end] == '\r' && _position < _text.size() && _text[_position] == '\n') ++_position;
    return true;
}
