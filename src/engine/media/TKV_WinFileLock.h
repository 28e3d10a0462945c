// Locks on the catalogue's files, so that nobody reads a half-written one. Readers share a file; a writer has it alone
// and works on a copy, which the commit writes back.
#pragma once

#include "pal/owners.h"
#include "pal/text.h"

class TKV_FileLock {
  public:
    enum class Access { read, write };
    enum class Naming {
        folder,  // "tmp" beside the file: all locks of a folder share it, so only one of them may write
        file,    // the file's own name and ".tmp"
    };
    enum Result { kLocked, kInUse, kNoWorkingCopy, kFailed };

    virtual ~TKV_FileLock() = default;
    virtual Result open(WideView path, Access access, Naming naming = Naming::file) = 0;
    virtual void commit() = 0;
};

// A lock that ends without a commit leaves its file as it was.
class TKV_WinFileLock : public TKV_FileLock {
  public:
    ~TKV_WinFileLock() override;
    Result open(WideView path, Access access, Naming naming = Naming::file) override;
    void commit() override;
    const WideText& getWorkingPath() const { return _workingPath; }  // empty for a reader

  private:
    FileHandle _file;
    WideText _workingPath;
};
