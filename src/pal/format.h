// Printf-style arguments as one value, for functions that hand them on: what a va_list is to C, with the types kept.
#pragma once

#include <concepts>
#include <new>
#include <string>
#include <tuple>

#include "pal/text.h"

// In an 8-bit format, Windows ends the whole text at the first character of "%ls" or "%lc" that the C locale lacks, and
// it has none above 255. So 16-bit arguments are printed as texts in the system's code page.
std::string WithAnsiTexts(std::string format);
inline std::string InAnsi(LPCWSTR text) { return text ? ToAnsi(text) : "(null)"; }
inline std::string InAnsi(WCHAR character) { return ToAnsi({&character, 1}); }
template <typename Argument>
requires(!std::convertible_to<Argument, LPCWSTR>) const Argument& InAnsi(const Argument& argument) { return argument; }
inline LPCSTR Printable(const std::string& text) { return text.c_str(); }
template <typename Argument>
const Argument& Printable(const Argument& argument) {
    return argument;
}

template <typename... Arguments>
HRESULT PrintText(LPSTR buffer, size_t size, LPCSTR format, const Arguments&... arguments) try {
    return StringCchPrintfA(buffer, size, WithAnsiTexts(format).c_str(), Printable(InAnsi(arguments))...);
} catch (const std::bad_alloc&) {
    if (size > 0) *buffer = '\0';
    return E_OUTOFMEMORY;
}
template <typename... Arguments>
HRESULT PrintText(LPWSTR buffer, size_t size, LPCWSTR format, const Arguments&... arguments) {
    return StringCchPrintfW(buffer, size, format, arguments...);
}

// Made from std::tie(arguments...) in the call that it is for; it borrows them and must not outlive that call.
template <typename Unit>
class FormatArguments {
  public:
    template <typename... Arguments>
    FormatArguments(const std::tuple<const Arguments&...>& arguments)
        : _arguments(&arguments), _print([](const void* list, Unit* buffer, size_t size, const Unit* format) {
              return std::apply([&](const Arguments&... each) { return PrintText(buffer, size, format, each...); },
                                *static_cast<const std::tuple<const Arguments&...>*>(list));
          }) {}

    // The terminated text, as far as it fits; STRSAFE_E_INSUFFICIENT_BUFFER when it was cut.
    HRESULT print(Unit* buffer, size_t size, const Unit* format) const {
        return _print(_arguments, buffer, size, format);
    }

  private:
    const void* _arguments;
    HRESULT (*_print)(const void* list, Unit* buffer, size_t size, const Unit* format);
};
