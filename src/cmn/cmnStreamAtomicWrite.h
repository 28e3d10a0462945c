// Everything written goes to a temporary file first. close copies it to the link, unless something failed: then the
// link stays as it was. A stream that is destroyed without close does the same.
#pragma once

#include <memory>

#include "cmn/cmnFileTempStream.h"
#include "cmn/cmnStreamLinked.h"

class cmnStreamAtomicWrite : public cmnStreamLinked {
  public:
    explicit cmnStreamAtomicWrite(cmnStream* link);
    ~cmnStreamAtomicWrite() override;

    bool close() override;
    bool peek(void* destination, DWORD size, DWORD& count) override;
    bool read(void* destination, DWORD size, DWORD& count) override;
    LONGLONG seek(LONGLONG offset, DWORD origin) override;  // offsets are the link's
    bool write(const void* source, DWORD size, DWORD& count) override;

  private:
    bool _isOpen();
    bool _commit();
    DWORD _takeTempError();

    std::unique_ptr<cmnFileTempStream> _temp;
};
