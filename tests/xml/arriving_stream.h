// A stream whose bytes arrive bit by bit: until finish it has nothing more for now, but is not at its end.
#pragma once

#include <algorithm>
#include <string>

#include "cmn/cmnStream.h"

class ArrivingStream : public cmnStream {
  public:
    explicit ArrivingStream(std::string bytes = {}) : cmnStream(accessRead), _bytes(std::move(bytes)) {}

    void arrive(std::string_view bytes) { _bytes += bytes; }
    void finish() { _finished = true; }

    bool isIncomplete() const override { return !_finished; }
    bool peek(void* destination, DWORD size, DWORD& count) override {
        count = static_cast<DWORD>(_bytes.copy(static_cast<char*>(destination), size));
        return true;
    }
    bool read(void* destination, DWORD size, DWORD& count) override {
        peek(destination, size, count);
        _bytes.erase(0, count);
        return true;
    }
    LONGLONG seek(LONGLONG, DWORD) override { return -1; }
    bool write(const void*, DWORD, DWORD&) override { return false; }

  private:
    std::string _bytes;
    bool _finished = false;
};
