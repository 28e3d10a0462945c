// The byte stream of the common library. Streams are shared by counted reference: the creator holds one, addRef adds
// one, and the last release destroys the stream. A stream that is a member or a local object ends with its owner, who
// keeps that first reference.
#pragma once

#include "pal/owners.h"

class cmnStream {
  public:
    enum Access : DWORD { accessRead = 1, accessWrite = 2 };

    enum Error : DWORD {
        errorNone = 0,
        errorArgument = 1,  // or a link that is missing
        errorNotSupported = 4,
        errorOpening = 5,  // an exception while opening
        errorAccess = 7,   // the access mode does not allow the operation
        errorAborted = 8,
        errorInputOutput = 9,
        errorCallback = 10,
        errorNoLink = 11,
    };

    enum State : DWORD {
        stateRandomAccess = 0x1,  // seeks anywhere
        stateFailed = 0x2,        // reading, writing and seeking refuse to work until clearError
        stateOpen = 0x4,
        stateSeekForward = 0x8,  // seeks back into what was read, and forward by reading
        stateWindow = 0x10,      // seeks back within a window
        stateOwnsBlock = 0x1000,
    };

    enum Origin : DWORD { fromStart = 0, fromCurrent = 1, fromEnd = 2 };

    explicit cmnStream(DWORD access) : _access(access) {}
    virtual ~cmnStream() = default;
    cmnStream(const cmnStream&) = delete;
    cmnStream& operator=(const cmnStream&) = delete;

    virtual DWORD abort();
    virtual bool activate() { return true; }
    virtual bool changeAccess(DWORD access);
    // Takes over size bytes of the source, or everything up to its end when size is 0.
    virtual bool copy(cmnStream* source, LONGLONG size, DWORD chunkSize);
    virtual DWORD clearError();
    virtual bool close();
    virtual bool deactivate() { return true; }
    virtual bool flush() { return true; }
    virtual DWORD getError() const { return _error; }
    virtual LONGLONG getOffset() const { return _offset; }
    virtual LONGLONG getPosition() const { return _offset; }
    virtual ULONGLONG getSize();                         // raises cmnException where no size can be told
    virtual bool isIncomplete() const { return false; }  // after a short read: more may still arrive
    virtual bool isInError() const { return (_state & stateFailed) != 0; }
    virtual bool isValid() const { return true; }
    // Both give what there is, up to size; no bytes and true is the end. Only read moves on.
    virtual bool peek(void* destination, DWORD size, DWORD& count) = 0;
    virtual bool read(void* destination, DWORD size, DWORD& count) = 0;
    virtual DWORD addRef() { return ++_references; }
    virtual DWORD release();
    virtual LONGLONG seek(LONGLONG offset, DWORD origin) = 0;  // the new offset, or -1
    virtual DWORD setError(DWORD error, bool fatal);
    virtual bool write(const void* source, DWORD size, DWORD& count) = 0;

    DWORD getAccess() const { return _access; }
    DWORD getState() const { return _state; }
    DWORD getReferences() const { return _references; }

  protected:
    // Sets errorAccess when the access mode lacks this bit.
    bool _allows(Access access);

    DWORD _error = errorNone;
    DWORD _references = 1;
    DWORD _state = 0;
    DWORD _access;
    LONGLONG _offset = 0;
};

// Owns one reference: a new stream's first one, or one that HoldStream adds.
struct StreamTraits {
    using Handle = cmnStream*;
    static Handle none() { return nullptr; }
    static void close(Handle stream) { stream->release(); }
};
using StreamReference = Owner<StreamTraits>;

inline StreamReference HoldStream(cmnStream* stream) {
    if (stream) stream->addRef();
    return StreamReference(stream);
}
