#include "cmn/cmnFileStream.h"

#include "cmn/cmnException.h"
#include "pal/portable/pal.h"
#include "pal/portable/palLog.h"

namespace {

DWORD CreationMode(DWORD creation) {
    switch (creation) {
        case cmnFileStream::openAlways:
            return palFileOpenAlways;
        case cmnFileStream::createAlways:
            return palFileCreateAlways;
        default:
            return palFileOpenExisting;
    }
}

}  // namespace

cmnFileStream::cmnFileStream(LPCWSTR name, DWORD access, DWORD creation, DWORD options, HANDLE threadToken)
    : cmnStream(access) {
    if (!cmnFileStream::open(name, access, creation, options, threadToken))
        throw cmnException("cmnFileStream::cmnFileStream", "Open failed; nm: %ls", name);
}

cmnFileStream::~cmnFileStream() { cmnFileStream::close(); }

bool cmnFileStream::open(LPCWSTR name, DWORD access, DWORD creation, DWORD options, HANDLE threadToken) {
    constexpr LPCSTR kWhere = "cmnFileStream::open";
    if (_file) close();
    clearError();
    _offset = 0;
    _state = (_state | stateRandomAccess | stateSeekForward) & ~stateWindow;
    try {
        _name = name;
        _access = access;
        _options = options;
        _threadToken = threadToken;
        if (!_openFile(kWhere, (access & palFileAccess) | CreationMode(creation) | options)) return false;
    } catch (const std::exception& exception) {
        palLogWrite(palLogError, kWhere, "Exception - %s", exception.what());
        setError(errorOpening, true);
        return false;
    }
    ++_activations;
    if (options & palFileAppend) seek(0, fromCurrent);  // the file stands at its end
    return true;
}

bool cmnFileStream::_openFile(LPCSTR where, DWORD mode) {
    if (_threadToken && !SetThreadToken(nullptr, _threadToken)) {
        palLogWrite(palLogError, where, "Failed to set access token for thread; err: %d", palGetLastError());
        return false;
    }
    const DWORD error = palFileOpen(_name.c_str(), mode, _file.out());
    if (_threadToken) RevertToSelf();
    if (error == ERROR_SUCCESS) return true;
    palLogWrite(palLogError, where, "Could not open file; name: %ls, err: %d", _name.c_str(), error);
    setError(errorInputOutput, true);
    return false;
}

bool cmnFileStream::activate() {
    constexpr LPCSTR kWhere = "cmnFileStream::activate";
    if (_options & palFileTemporary) {
        palLogWrite(palLogWarning, kWhere,
                    "Cannot activate a stream that is opened as temporary or delete-on-close; nm: %ls", _name.c_str());
    } else if (_activations == 0) {
        if (!_openFile(kWhere, (_access & palFileAccess) | _options)) return false;
        ULONGLONG position;
        if (const DWORD error = palFileSeek(_file.get(), _offset, FILE_BEGIN, &position)) {
            palLogWrite(palLogError, kWhere, "Could not reposition to location; nm: %ls, ofs: %lu, err: %d",
                        _name.c_str(), static_cast<DWORD>(_offset), error);
            _file.reset();
            return false;
        }
    }
    ++_activations;
    return true;
}

bool cmnFileStream::deactivate() {
    constexpr LPCSTR kWhere = "cmnFileStream::deactivate";
    if (_options & palFileTemporary) {
        palLogWrite(palLogWarning, kWhere,
                    "Cannot deactivate a stream that is opened as temporary or delete-on-close; nm: %ls",
                    _name.c_str());
        return true;
    }
    if (_activations == 0) {
        palLogWrite(palLogError, kWhere, "Cannot deactivate stream with no activations; nm: %ls", _name.c_str());
        return false;
    }
    return --_activations > 0 || _closeFile(kWhere);
}

bool cmnFileStream::close() {
    const bool closed = !_file || _closeFile("cmnFileStream::close");
    (void)_file.release();  // also when the system would not close it
    return cmnStream::close() && closed;
}

bool cmnFileStream::_closeFile(LPCSTR where) {
    if (const DWORD error = palFileClose(_file.get())) {
        palLogWrite(palLogError, where, "Failed to close file handle; nm: %ls; err: %d", _name.c_str(), error);
        setError(errorInputOutput, false);
        return false;
    }
    (void)_file.release();
    return true;
}

bool cmnFileStream::_isActive(LPCSTR where, LPCSTR message) const {
    if (_activations > 0) return true;
    palLogWrite(palLogError, where, message, _name.c_str());
    return false;
}

bool cmnFileStream::_readFile(void* destination, DWORD size, DWORD& count) {
    ULONGLONG read;
    if (palFileRead(_file.get(), destination, size, &read)) {
        setError(errorInputOutput, true);
        return false;
    }
    count = static_cast<DWORD>(read);
    return true;
}

bool cmnFileStream::read(void* destination, DWORD size, DWORD& count) {
    if (isInError() || !_isActive("cmnFileStream::read", "Attempt to read from inactive stream; nm: %ls") ||
        !_allows(accessRead) || !_readFile(destination, size, count))
        return false;
    _offset += count;
    return true;
}

bool cmnFileStream::peek(void* destination, DWORD size, DWORD& count) {
    if (isInError() || !_isActive("cmnFileStream::peek", "Attempt to peek from inactive stream; nm: %ls") ||
        !_allows(accessRead) || !_readFile(destination, size, count))
        return false;
    ULONGLONG position;
    if (palFileSeek(_file.get(), -LONGLONG{count}, FILE_CURRENT, &position) == ERROR_SUCCESS) return true;
    setError(errorInputOutput, true);  // the next read would miss these bytes
    return false;
}

bool cmnFileStream::write(const void* source, DWORD size, DWORD& count) {
    if (isInError() || !_isActive("cmnFileStream::write", "Attempt to write on inactive stream; nm: %ls") ||
        !_allows(accessWrite))
        return false;
    ULONGLONG written;
    if (palFileWrite(_file.get(), source, size, &written) || written < size) {
        setError(errorInputOutput, true);
        return false;
    }
    count = size;
    _offset += size;
    return true;
}

LONGLONG cmnFileStream::seek(LONGLONG offset, DWORD origin) {
    if (isInError() || !_isActive("cmnFileStream::seek", "Attempt to seek on inactive stream; nm: %ls")) return -1;
    const DWORD method = origin == fromStart ? FILE_BEGIN : origin == fromCurrent ? FILE_CURRENT : FILE_END;
    ULONGLONG position;
    if (palFileSeek(_file.get(), offset, method, &position)) {
        setError(errorInputOutput, false);
        return -1;
    }
    _offset = static_cast<LONGLONG>(position);
    return _offset;
}

ULONGLONG cmnFileStream::getSize() {
    constexpr LPCSTR kWhere = "cmnFileStream::getSize";
    ULONGLONG size, position;
    if (const DWORD error = palFileSeek(_file.get(), 0, FILE_END, &size)) {
        setError(errorInputOutput, false);
        throw cmnException(kWhere, "Failed to seek to file end; err: %d", error);
    }
    if (const DWORD error = palFileSeek(_file.get(), _offset, FILE_BEGIN, &position)) {
        setError(errorInputOutput, true);
        throw cmnException(kWhere, "Failed to reposition to original offset; err: %d", error);
    }
    return size;
}
