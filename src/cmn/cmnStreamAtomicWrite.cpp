#include "cmn/cmnStreamAtomicWrite.h"

#include "pal/portable/palLog.h"

cmnStreamAtomicWrite::cmnStreamAtomicWrite(cmnStream* link) : cmnStreamLinked(link, accessWrite) {
    if (link) _offset = link->getOffset();
    _temp = std::make_unique<cmnFileTempStream>();
}

cmnStreamAtomicWrite::~cmnStreamAtomicWrite() { cmnStreamAtomicWrite::close(); }

bool cmnStreamAtomicWrite::_isOpen() {
    if (_link && _temp) return true;
    setError(errorArgument, false);
    return false;
}

DWORD cmnStreamAtomicWrite::_takeTempError() { return setError(_temp->getError(), _temp->isInError()); }

bool cmnStreamAtomicWrite::write(const void* source, DWORD size, DWORD& count) {
    if (isInError() || !_isOpen()) return false;
    if (!_temp->write(source, size, count)) {
        palLogWrite(palLogError, "cmnStreamAtomicWrite::write", "Failed to write to temp stream; sz: %u, err: %u", size,
                    _takeTempError());
        return false;
    }
    _offset = _temp->getOffset() + _link.get()->getOffset();
    return true;
}

bool cmnStreamAtomicWrite::peek(void*, DWORD, DWORD&) {
    setError(errorNotSupported, false);
    return false;
}

bool cmnStreamAtomicWrite::read(void* destination, DWORD size, DWORD& count) { return peek(destination, size, count); }

LONGLONG cmnStreamAtomicWrite::seek(LONGLONG offset, DWORD origin) {
    if (!_isOpen()) return -1;
    const auto fail = [this](LPCSTR message) {
        palLogWrite(palLogError, "cmnStreamAtomicWrite::seek", message, _takeTempError());
        return -1;
    };
    const LONGLONG start = _link.get()->getOffset();  // where the temporary file will begin
    if (origin == fromCurrent) offset += _offset;
    if (origin == fromEnd) {
        const LONGLONG end = _temp->seek(0, fromEnd);
        if (end < 0) return fail("Failed to seek to end of temp stream; err: %u");
        offset += start + end;
    }
    const LONGLONG position = _temp->seek(offset - start, fromStart);
    if (position < 0) return fail("Failed to seek to position in temp stream; err: %u");
    _offset = start + position;
    return _offset;
}

bool cmnStreamAtomicWrite::_commit() {
    const auto fail = [this](LPCSTR message) {
        palLogWrite(palLogError, "cmnStreamAtomicWrite::close", message, _takeTempError());
        return false;
    };
    if (_temp->seek(0, fromStart) != 0) return fail("Failed to seek to the start of the temp stream; err: %u");
    if (!_link.get()->copy(_temp.get(), 0, 0x8000))
        return fail("Failed to copy data from temp stream to linked stream; err: %u");
    return true;
}

bool cmnStreamAtomicWrite::close() {
    const bool committed = !_temp || isInError() || (_isOpen() && _commit());
    _temp.reset();
    return cmnStream::close() && committed;
}
