// A buffer between a caller and the link, for one direction at a time: reading ahead, or collecting output until it is
// full. A link is expected to stand at its start. Output that is still held when the stream is destroyed without close
// or flush is lost.
#pragma once

#include "cmn/cmnBuffer.h"
#include "cmn/cmnStreamLinked.h"

class cmnStreamBuffered : public cmnStreamLinked {
  public:
    cmnStreamBuffered(cmnStream* link, DWORD access, DWORD capacity);

    // Hands over what is held and gives the link back; a link that nobody else holds is closed.
    bool close() override;
    bool flush() override;
    bool peek(void* destination, DWORD size, DWORD& count) override;
    bool read(void* destination, DWORD size, DWORD& count) override;
    LONGLONG seek(LONGLONG offset, DWORD origin) override;
    bool write(const void* source, DWORD size, DWORD& count) override;

    virtual bool fillBuffer();   // reads until the buffer is full or the link has nothing more for now
    virtual bool flushBuffer();  // one write to the link; what it does not take stays held

  protected:
    // What every operation on the data asks first: no error, a link, and the access that it needs.
    bool _isReady() { return !isInError() && _hasLink(); }
    bool _isReadyFor(Access access) { return _isReady() && _allows(access); }

    cmnBuffer<BYTE> _buffer;
    bool _holdsOutput = false;  // else what it holds was read ahead

  private:
    bool _hasLink();
    bool _takeLinkError();
    DWORD _heldOutput() const;
    bool _drain();
    DWORD _copyHeld(void* destination, DWORD size) const;
};
