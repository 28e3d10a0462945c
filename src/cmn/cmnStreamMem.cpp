/*
 * Serves a block of memory as a stream, either the caller's own or a copy drained from another
 * stream. The copying constructor asks the source for its size and then fills a block of exactly
 * that size, or grows one chunk by chunk when the size is unknown. While copying, _size counts the
 * bytes received so far, and it ends as the size of the stream.
 */
#include "cmn/cmnStreamMem.h"

#include <algorithm>

#include "cmn/cmnException.h"
#include "pal/portable/palLog.h"

namespace {

constexpr LPCSTR kWhere = "cmnStreamMem::cmnStreamMem";
constexpr DWORD kChunk = 32768;

}  // namespace

cmnStreamMem::cmnStreamMem(void* data, ULONGLONG size, DWORD access, bool takeOwnership)
    : cmnStreamBlock(access), _block(static_cast<BYTE*>(data)) {
    _data = _block;
    _size = size;
    _state = stateRandomAccess | stateSeekForward;
    if (!takeOwnership) return;
    _state |= stateOwnsBlock;
    _owned.reset(_block);
}

cmnStreamMem::cmnStreamMem(cmnStream* source) : cmnStreamBlock(accessRead) {
    _state = stateOwnsBlock;
    if (!_copyFrom(source)) throw cmnException(kWhere, "ctor failed");
    _data = _block = _owned.get();
}

// Exceptions end here as false, so that the constructor reports each kind of failure with the same
// cmnException.
bool cmnStreamMem::_copyFrom(cmnStream* source) {
    try {
        ULONGLONG size = 0;
        // A reported size of 0 is not relied on: such a source is read to its end, like one of
        // unknown size.
        return _getSourceSize(source, size) && size != 0 ? _copyKnown(source, size) : _copyToEnd(source);
    } catch (const std::exception& exception) {
        palLogWrite(palLogError, kWhere, "Exception - %s", exception.what());
        return false;
    }
}

bool cmnStreamMem::_getSourceSize(cmnStream* source, ULONGLONG& size) {
    try {
        size = source->getSize();
        return true;
    } catch (const cmnException&) {
        source->setError(errorNotSupported, false);
        return false;
    }
}

bool cmnStreamMem::_copyKnown(cmnStream* source, ULONGLONG size) {
    if (!ResizeBlock(_owned, size)) return false;
    while (_size < size) {
        // A read takes a 32-bit size, so a block of 4 GB or more needs several. Short reads are
        // continued from _size.
        const auto wanted = static_cast<DWORD>(std::min<ULONGLONG>(size - _size, 0xFFFFFFFF));
        DWORD read = 0;
        if (!source->read(_owned.get() + _size, wanted, read)) {
            palLogWrite(palLogError, kWhere, "Failed to read from source stream; sz: %u, err: %d", wanted,
                        source->getError());
            return false;
        }
        if (read == 0) {
            palLogWrite(palLogError, kWhere, "Unexpected EOF encountered reading source stream; ofs: %u",
                        static_cast<DWORD>(_size));
            return false;
        }
        _size += read;
    }
    return true;
}

bool cmnStreamMem::_copyToEnd(cmnStream* source) {
    ULONGLONG capacity = 0;
    while (true) {
        // If reads are filled whole, 40000 bytes take a block of 32768, then one of 65536; the
        // read that returns 0 cuts it to 40000.
        if (_size == capacity && !ResizeBlock(_owned, capacity += kChunk)) return false;
        DWORD read = 0;
        if (!source->read(_owned.get() + _size, static_cast<DWORD>(capacity - _size), read)) {
            palLogWrite(palLogError, kWhere, "Failed to read from source stream; sz: %u, err: %d", kChunk,
                        source->getError());
            return false;
        }
        if (read == 0) return ResizeBlock(_owned, _size);
        _size += read;
    }
}

bool cmnStreamMem::write(const void* source, DWORD size, DWORD& count) {
    if (isInError() || !_allows(accessWrite)) return false;
    // Clipped to what is left of the block: at its end the write succeeds with a count of 0. This
    // relies on _offset not exceeding _size.
    count = static_cast<DWORD>(std::min<ULONGLONG>(size, _size - _offset));
    std::copy_n(static_cast<const BYTE*>(source), count, _block + _offset);
    _offset += count;
    return true;
}
