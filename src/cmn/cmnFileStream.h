// A file as a stream. It counts activations, so that it can give up its handle for a while and take it back where it
// stood.
#pragma once

#include "cmn/cmnStream.h"
#include "pal/text.h"

class cmnFileStream : public cmnStream {
  public:
    enum Creation : DWORD { openExisting = 0, openAlways = 1, createAlways = 2 };

    // Raises cmnException when the file cannot be opened.
    cmnFileStream(LPCWSTR name, DWORD access, DWORD creation = openExisting, DWORD options = 0,
                  HANDLE threadToken = nullptr);
    ~cmnFileStream() override;

    bool activate() override;
    bool close() override;
    bool deactivate() override;
    ULONGLONG getSize() override;
    bool peek(void* destination, DWORD size, DWORD& count) override;
    bool read(void* destination, DWORD size, DWORD& count) override;
    LONGLONG seek(LONGLONG offset, DWORD origin) override;
    bool write(const void* source, DWORD size, DWORD& count) override;

    virtual LPCWSTR getName() const { return _name.c_str(); }
    virtual HANDLE getHandle() const { return _file.get(); }
    // The options are further bits of the file mode (pal.h). With a token the file is opened in that user's name.
    virtual bool open(LPCWSTR name, DWORD access, DWORD creation, DWORD options, HANDLE threadToken);

  protected:
    cmnFileStream() : cmnStream(0) {}  // open follows

  private:
    bool _openFile(LPCSTR where, DWORD mode);
    bool _isActive(LPCSTR where, LPCSTR message) const;
    bool _closeFile(LPCSTR where);
    bool _readFile(void* destination, DWORD size, DWORD& count);

    WideText _name;
    FileHandle _file;
    HANDLE _threadToken = nullptr;  // borrowed
    DWORD _options = 0;
    DWORD _activations = 0;
};
