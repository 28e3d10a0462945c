/*
 * Forwards reads, writes and seeks to the owner's functions and keeps two offsets that decide
 * whether a seek can be carried out. Reads advance _offset and raise _highest. Outside random
 * access, seek compares its target with _highest and, by the mode bits in _state, passes the
 * request on, reads ahead to the target or refuses.
 */
#include "cmn/cmnStreamCallback.h"

#include <algorithm>

cmnStreamCallback::cmnStreamCallback(void* context, const Callbacks& callbacks, DWORD access, DWORD seekMode)
    : cmnStream(access), _context(context), _callbacks(callbacks) {
    _state = seekMode;
}

void cmnStreamCallback::setWindow(LONGLONG size) {
    _window = size;
    // The other modes have to go, because seek tests them first and would never come to the
    // window.
    _state = (_state | stateWindow) & ~(stateRandomAccess | stateSeekForward);
}

bool cmnStreamCallback::peek(void*, DWORD, DWORD&) {
    setError(errorNotSupported, false);
    return false;
}

bool cmnStreamCallback::read(void* destination, DWORD size, DWORD& count) {
    if (isInError() || !_allows(accessRead)) return false;
    // A longer read would put its own first bytes out of the window's reach.
    if (_state & stateWindow) size = static_cast<DWORD>(std::min<LONGLONG>(size, _window));
    if (!_callbacks.read(_context, destination, size, count)) {
        setError(errorInputOutput, true);
        return false;
    }
    _offset += count;
    _highest = std::max(_highest, _offset);
    return true;
}

bool cmnStreamCallback::write(const void* source, DWORD size, DWORD& count) {
    if (isInError() || !_allows(accessWrite)) return false;
    if (!_callbacks.write(_context, source, size, count)) {
        setError(errorInputOutput, true);
        return false;
    }
    _offset += count;
    return true;
}

LONGLONG cmnStreamCallback::seek(LONGLONG offset, DWORD origin) {
    if (isInError()) return -1;
    if (origin > fromEnd) {
        setError(errorArgument, false);
        return -1;
    }
    if (!_callbacks.seek) {
        setError(errorCallback, false);
        return -1;
    }
    if (_state & stateRandomAccess) return _seekSource(offset, origin);
    if (origin == fromEnd) return -1;

    const LONGLONG target = origin == fromCurrent ? _offset + offset : offset;
    const bool wasRead = target <= _highest;
    if (_state & stateSeekForward) return wasRead ? _seekSource(offset, origin) : _readForwardTo(target);
    // With _highest at 5000 and a window of 1000, a seek to 4200 reaches the source, while 3900
    // and 5100 give -1 without setting an error.
    if (_state & stateWindow && wasRead && target >= _highest - _window) return _seekSource(offset, origin);
    return -1;
}

LONGLONG cmnStreamCallback::_seekSource(LONGLONG offset, DWORD origin) {
    const LONGLONG position = _callbacks.seek(_context, offset, origin);
    if (position != -1) _offset = position;
    return position;
}

LONGLONG cmnStreamCallback::_readForwardTo(LONGLONG target) {
    // An earlier seek back may have left _offset below _highest, so the source first returns there
    // and only bytes not yet read are discarded.
    if (_seekSource(_highest, fromStart) == -1) return -1;
    while (_offset < target) {
        BYTE discarded[1024];
        DWORD count = 0;
        const auto wanted = static_cast<DWORD>(std::min<LONGLONG>(target - _offset, sizeof discarded));
        // A count of 0 means that the source ended before the target; without this test the loop
        // would not end.
        if (!read(discarded, wanted, count) || count == 0) return -1;
    }
    return _offset;
}
