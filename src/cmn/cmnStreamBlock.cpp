#include "cmn/cmnStreamBlock.h"

#include <algorithm>

bool cmnStreamBlock::peek(void* destination, DWORD size, DWORD& count) {
    if (isInError() || !_isLoaded() || !_allows(accessRead)) return false;
    count = static_cast<DWORD>(std::min<ULONGLONG>(size, _size - _offset));
    std::copy_n(_data + _offset, count, static_cast<BYTE*>(destination));
    return true;
}

bool cmnStreamBlock::read(void* destination, DWORD size, DWORD& count) {
    if (!cmnStreamBlock::peek(destination, size, count)) return false;
    _offset += count;
    return true;
}

LONGLONG cmnStreamBlock::seek(LONGLONG offset, DWORD origin) {
    if (isInError() || !_isLoaded()) return -1;
    const auto size = static_cast<LONGLONG>(_size);
    const LONGLONG from = origin == fromCurrent ? _offset : origin == fromEnd ? size : 0;
    if (offset < -from || offset > size - from) {
        setError(errorArgument, false);
        return -1;
    }
    _offset = from + offset;
    return _offset;
}
