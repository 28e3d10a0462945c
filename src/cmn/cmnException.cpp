#include "cmn/cmnException.h"

#include <cstring>

#include "cmn/cmnString.h"
#include "pal/portable/palLog.h"

void cmnException::_compose(LPCSTR where, LPCSTR format, const FormatArguments<CHAR>& arguments) noexcept {
    StringCchPrintfA(_text, sizeof _text, "%s: ", where);
    const size_t start = std::strlen(_text);
    if (SUCCEEDED(arguments.print(_text + start, sizeof _text - start, format))) return;
    try {
        auto text = std::make_shared<cmnStringA>(2048);
        text->appendFormat("%s: ", where);
        text->appendFormatV(format, arguments);
        _longText = std::move(text);
    } catch (const std::exception&) {
        // The text stays cut.
    }
}

const char* cmnException::what() const noexcept { return _longText ? _longText->text() : _text; }

void cmnException::_logMessage() const { palLogWrite(palLogError, "cmnException::cmnException", "%s", what()); }
void cmnException::_logAsPlace() const { palLogWrite(palLogError, what(), nullptr); }
