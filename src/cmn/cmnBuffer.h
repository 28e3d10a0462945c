// A block that is filled at its free end and consumed from its front. All counts are in elements: bytes for the
// streams, 16-bit characters for the XML reader.
#pragma once

#include <cerrno>
#include <cstring>

#include "cmn/cmnAssert.h"
#include "cmn/cmnException.h"
#include "pal/portable/pal.h"
#include "pal/portable/palLog.h"

template <typename Element>
class cmnBuffer {
  public:
    explicit cmnBuffer(DWORD capacity) : _capacity(capacity) {
        if (ResizeBlock(_base, capacity)) return;
        palLogWrite(palLogError, "cmnBuffer::cmnBuffer", "Could not allocate buffer; uSize: %u (%u actual), err: %d",
                    capacity, _bytes(capacity), errno);
        throw cmnException(
            sizeof(Element) == 1 ? "cmnBuffer<unsigned char>::cmnBuffer" : "cmnBuffer<wchar_t>::cmnBuffer",
            "cmnBuffer ctor: allocation failure");
    }

    DWORD getFilled() const { return _uCnt; }
    DWORD getConsumed() const { return _read; }  // consumed elements that are still in memory

    // The held elements, and the free ones after them.
    DWORD getData(Element*& data) const {
        data = _base.get() + _read;
        return _uCnt;
    }
    DWORD getSpace(Element*& space) const {
        space = _base.get() + _read + _uCnt;
        return _capacity - _read - _uCnt;
    }

    // After elements were written into the space.
    DWORD fill(DWORD count) {
        _uCnt += count;
        return _uCnt;
    }

    DWORD consume(DWORD uAmt) {
        CMN_ASSERT(uAmt <= _uCnt);
        _uCnt -= uAmt;
        _read = _uCnt == 0 ? 0 : _read + uAmt;
        return _uCnt;
    }

    // Holds consumed elements again.
    DWORD unconsume(DWORD count) {
        CMN_ASSERT(count <= _read);
        _read -= count;
        return fill(count);
    }

    // Moves the held elements to the front; the result is the free space after them.
    DWORD compact() {
        if (_read != 0) std::memmove(_base.get(), _base.get() + _read, _bytes(_uCnt));
        _read = 0;
        return _capacity - _uCnt;
    }

    void reset() { _read = _uCnt = 0; }

    // False, and the buffer as it was, when memory is short or its size no longer countable.
    bool grow(DWORD amount) {
        if (amount <= 0xFFFFFFFF - _capacity && ResizeBlock(_base, size_t{_capacity} + amount)) {
            _capacity += amount;
            return true;
        }
        palLogWrite(palLogError, "cmnBuffer:grow",
                    "Could not resize buffer; uMaxSize: %u (%u actual), uAmt: %u (%u actual), err: %d", _capacity,
                    _bytes(_capacity), amount, _bytes(amount), errno);
        return false;
    }

  private:
    static DWORD _bytes(DWORD count) { return count * sizeof(Element); }

    PalBlock<Element> _base;
    DWORD _capacity;
    DWORD _read = 0;  // position of the first held element
    DWORD _uCnt = 0;  // elements held
};
