// A stream whose owner reads, writes and seeks for it. Sources that only go forward can still be sought in, as far as
// the seek mode says.
#pragma once

#include "cmn/cmnStream.h"

class cmnStreamCallback : public cmnStream {
  public:
    using Reader = bool (*)(void* context, void* destination, DWORD size, DWORD& count);
    using Writer = bool (*)(void* context, const void* source, DWORD size, DWORD& count);
    using Seeker = LONGLONG (*)(void* context, LONGLONG offset, DWORD origin);  // -1 on failure

    struct Callbacks {
        Reader read = nullptr;
        Writer write = nullptr;
        Seeker seek = nullptr;
    };

    // The seek mode is stateRandomAccess or stateSeekForward; setWindow chooses the third.
    cmnStreamCallback(void* context, const Callbacks& callbacks, DWORD access, DWORD seekMode = stateSeekForward);

    // Only the last size bytes that were read can be sought back into, and no read asks for more than that.
    void setWindow(LONGLONG size);

    bool peek(void* destination, DWORD size, DWORD& count) override;
    bool read(void* destination, DWORD size, DWORD& count) override;
    LONGLONG seek(LONGLONG offset, DWORD origin) override;
    bool write(const void* source, DWORD size, DWORD& count) override;

  private:
    LONGLONG _seekSource(LONGLONG offset, DWORD origin);
    LONGLONG _readForwardTo(LONGLONG target);

    void* _context;
    Callbacks _callbacks;
    LONGLONG _window = 0;
    LONGLONG _highest = 0;  // the highest offset that a read has reached
};
