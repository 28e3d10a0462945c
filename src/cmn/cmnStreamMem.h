// A stream over one block of memory, whose size never changes.
#pragma once

#include "cmn/cmnStream.h"
#include "pal/pal.h"

class cmnStreamMem : public cmnStream {
  public:
    // Over the caller's block. One that the stream takes over comes from palAlloc.
    cmnStreamMem(void* data, ULONGLONG size, DWORD access, bool takeOwnership = false);
    // A read-only copy of everything that the source still has; raises cmnException when it cannot be read whole.
    explicit cmnStreamMem(cmnStream* source);

    ULONGLONG getSize() override { return _size; }
    bool peek(void* destination, DWORD size, DWORD& count) override;
    bool read(void* destination, DWORD size, DWORD& count) override;
    LONGLONG seek(LONGLONG offset, DWORD origin) override;
    bool write(const void* source, DWORD size, DWORD& count) override;

    const BYTE* getData() const { return _data; }

  private:
    static bool _getSourceSize(cmnStream* source, ULONGLONG& size);
    bool _readKnown(cmnStream* source);
    bool _readToEnd(cmnStream* source);

    PalBlock<BYTE> _owned;
    BYTE* _data = nullptr;
    ULONGLONG _size = 0;
};
