#include "cmn/cmnStreamBuffered.h"

#include <algorithm>

cmnStreamBuffered::cmnStreamBuffered(cmnStream* link, DWORD access, DWORD capacity)
    : cmnStreamLinked(link, access), _buffer(capacity) {}

bool cmnStreamBuffered::_hasLink() {
    if (_link) return true;
    setError(errorNoLink, false);
    return false;
}

bool cmnStreamBuffered::_takeLinkError() {
    setError(_link.get()->getError(), _link.get()->isInError());
    return false;
}

bool cmnStreamBuffered::fillBuffer() {
    if (!_hasLink()) return false;
    _holdsOutput = false;
    _buffer.compact();
    BYTE* space;
    while (const DWORD room = _buffer.getSpace(space)) {
        DWORD count = 0;
        if (!_link.get()->read(space, room, count)) return _takeLinkError();
        if (count == 0) break;
        _buffer.fill(count);
    }
    return true;
}

DWORD cmnStreamBuffered::_heldOutput() const { return _holdsOutput ? _buffer.getFilled() : 0; }

bool cmnStreamBuffered::flushBuffer() {
    if (!_hasLink()) return false;
    if (_heldOutput() == 0) return true;
    BYTE* held;
    const DWORD size = _buffer.getData(held);
    DWORD written = 0;
    if (!_link.get()->write(held, size, written)) return _takeLinkError();
    _buffer.consume(written);
    return true;
}

// Everything held, in as many writes as the link wants.
bool cmnStreamBuffered::_drain() {
    while (const DWORD held = _heldOutput()) {
        if (!flushBuffer()) return false;
        if (_buffer.getFilled() == held) {
            setError(errorInputOutput, false);
            return false;
        }
    }
    return true;
}

DWORD cmnStreamBuffered::_copyHeld(void* destination, DWORD size) const {
    BYTE* held;
    const DWORD count = std::min(size, _buffer.getData(held));
    std::copy_n(held, count, static_cast<BYTE*>(destination));
    return count;
}

bool cmnStreamBuffered::peek(void* destination, DWORD size, DWORD& count) {
    if (!_isReadyFor(accessRead)) return false;
    count = 0;
    if (_buffer.getFilled() <= size && !fillBuffer()) return false;
    count = _copyHeld(destination, size);
    return true;
}

bool cmnStreamBuffered::read(void* destination, DWORD size, DWORD& count) {
    if (!_isReadyFor(accessRead)) return false;
    auto* next = static_cast<BYTE*>(destination);
    DWORD left = size;
    bool filled = true;
    while (true) {
        const DWORD served = _copyHeld(next, left);
        _buffer.consume(served);
        next += served;
        left -= served;
        if (left == 0) break;
        filled = fillBuffer();
        if (!filled || _buffer.getFilled() == 0) break;
    }
    count = size - left;
    _offset += count;
    return filled;
}

bool cmnStreamBuffered::write(const void* source, DWORD size, DWORD& count) {
    if (!_isReadyFor(accessWrite)) return false;
    _holdsOutput = true;
    auto* next = static_cast<const BYTE*>(source);
    DWORD left = size;
    bool flushed = true;
    while (true) {
        BYTE* space;
        const DWORD accepted = std::min(left, _buffer.getSpace(space));
        std::copy_n(next, accepted, space);
        _buffer.fill(accepted);
        next += accepted;
        left -= accepted;
        if (left == 0) break;
        flushed = flushBuffer();
        if (!flushed || _buffer.getSpace(space) == 0) break;
    }
    count = size - left;
    _offset += count;
    return flushed;
}

LONGLONG cmnStreamBuffered::seek(LONGLONG offset, DWORD origin) {
    if (!_isReady()) return -1;
    if (!_drain()) return -1;
    if (origin == fromCurrent) {
        offset = std::max<LONGLONG>(_offset + offset, 0);
        origin = fromStart;
    }
    const LONGLONG distance = offset - _offset;
    if (origin == fromStart && distance >= 0 && distance <= _buffer.getFilled()) {
        _buffer.consume(static_cast<DWORD>(distance));
        _offset = offset;
        return _offset;
    }
    if (origin == fromStart && distance < 0 && -distance <= _buffer.getConsumed()) {
        _buffer.unconsume(static_cast<DWORD>(-distance));
        _offset = offset;
        return _offset;
    }
    const LONGLONG position = _link.get()->seek(offset, origin);
    if (position < 0) return -1;
    _buffer.reset();
    _offset = position;
    return _offset;
}

bool cmnStreamBuffered::flush() { return flushBuffer() && _link.get()->flush(); }

bool cmnStreamBuffered::close() {
    if (!_link) return true;
    const bool drained = _drain();
    const bool closed = _link.get()->getReferences() > 1 || _link.get()->close();
    _link.reset();
    return drained && closed;
}
