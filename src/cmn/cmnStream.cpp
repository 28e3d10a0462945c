#include "cmn/cmnStream.h"

#include <algorithm>
#include <vector>

#include "cmn/cmnException.h"
#include "pal/portable/palLog.h"

DWORD cmnStream::abort() { return setError(errorAborted, true); }

bool cmnStream::changeAccess(DWORD) { return false; }

DWORD cmnStream::clearError() {
    _state &= ~stateFailed;
    return setError(errorNone, false);
}

bool cmnStream::close() {
    _state &= ~stateOpen;
    return true;
}

ULONGLONG cmnStream::getSize() {
    setError(errorNotSupported, false);
    throw cmnException("cmnStream::getSize", "Not supported");
}

DWORD cmnStream::release() {
    if (_references == 0) {
        palLogWrite(palLogError, "cmnStream::release", "No references to release");
        return 0;
    }
    const DWORD left = --_references;
    if (left == 0) delete this;
    return left;
}

DWORD cmnStream::setError(DWORD error, bool fatal) {
    _error = error;
    if (fatal) _state |= stateFailed;
    return error;
}

bool cmnStream::_allows(Access access) {
    if (_access & access) return true;
    setError(errorAccess, false);
    return false;
}

bool cmnStream::copy(cmnStream* source, LONGLONG size, DWORD chunkSize) {
    const auto fail = [](LPCSTR message, const auto&... arguments) {
        palLogWrite(palLogError, "cmnStream::copy", message, arguments...);
        return false;
    };
    if (isInError()) return fail("Destination stream is in error state; err: %u", getError());
    if (source->isInError())
        return fail("Source stream is in error state; err: %u", setError(source->getError(), false));

    const bool toTheEnd = size == 0;
    try {
        std::vector<BYTE> chunk(chunkSize);
        while (toTheEnd || size > 0) {
            const DWORD wanted = toTheEnd ? chunkSize : static_cast<DWORD>(std::min<LONGLONG>(size, chunkSize));
            DWORD read = 0;
            if (!source->read(chunk.data(), wanted, read))
                return fail(toTheEnd ? "Failed to read from source stream; sz: %u, err: %u"
                                     : "Failed to read data from source stream; sz: %u, err: %u",
                            wanted, setError(source->getError(), false));
            if (read == 0) return toTheEnd || fail("Unexpected end reading source stream");
            DWORD written = 0;
            if (!write(chunk.data(), read, written) || written < read)
                return fail("Failed to write buffer to dest stream; err: %u", getError());
            size -= toTheEnd ? 0 : written;
        }
        return true;
    } catch (const std::exception& exception) {
        return fail("Exception - %s", exception.what());
    }
}
