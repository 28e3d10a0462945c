// A stream over one block of memory, whose size never changes.
#pragma once

#include "cmn/cmnStreamBlock.h"
#include "pal/portable/pal.h"

class cmnStreamMem : public cmnStreamBlock {
  public:
    // Over the caller's block. One that the stream takes over comes from palAlloc.
    cmnStreamMem(void* data, ULONGLONG size, DWORD access, bool takeOwnership = false);
    // A read-only copy of everything that the source gives; raises cmnException when it cannot be read whole.
    explicit cmnStreamMem(cmnStream* source);

    ULONGLONG getSize() override { return _size; }
    bool write(const void* source, DWORD size, DWORD& count) override;

  private:
    bool _copyFrom(cmnStream* source);
    static bool _getSourceSize(cmnStream* source, ULONGLONG& size);
    bool _copyKnown(cmnStream* source, ULONGLONG size);
    bool _copyToEnd(cmnStream* source);

    PalBlock<BYTE> _owned;
    BYTE* _block = nullptr;
};
