// What streams over bytes in memory have in common: reading, and seeking between the block's two ends.
#pragma once

#include "cmn/cmnStream.h"

class cmnStreamBlock : public cmnStream {
  public:
    bool peek(void* destination, DWORD size, DWORD& count) override;
    bool read(void* destination, DWORD size, DWORD& count) override;
    LONGLONG seek(LONGLONG offset, DWORD origin) override;

  protected:
    using cmnStream::cmnStream;

    // For blocks that are found on first use.
    virtual bool _isLoaded() { return true; }

    const BYTE* _data = nullptr;
    ULONGLONG _size = 0;
};
