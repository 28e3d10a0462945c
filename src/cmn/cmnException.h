// The one exception of the common library. Its text says where and what:
// "cmnFileStream::cmnFileStream: Open failed; nm: C:\CFG.XML".
#pragma once

#include <exception>
#include <memory>

#include "pal/format.h"

class cmnStringA;

class cmnException : public std::exception {
  public:
    template <typename... Arguments>
    cmnException(LPCSTR where, LPCSTR format, const Arguments&... arguments) {
        _compose(where, format, std::tie(arguments...));
        _logMessage();
    }

    // The same message, entered in the diagnostic log without a where-text of its own. The flag has no meaning.
    template <typename... Arguments>
    cmnException(bool, LPCSTR where, LPCSTR format, const Arguments&... arguments) {
        _compose(where, format, std::tie(arguments...));
        _logAsPlace();
    }

    const char* what() const noexcept override;

  private:
    void _compose(LPCSTR where, LPCSTR format, const FormatArguments<CHAR>& arguments) noexcept;
    void _logMessage() const;
    void _logAsPlace() const;

    // A text that fits here needs no memory, so that a shortage of it can be reported too.
    CHAR _text[512];
    std::shared_ptr<const cmnStringA> _longText;  // set when it does not fit
};
