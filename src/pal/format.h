// Printf-style arguments as one value, for functions that hand them on: what a va_list is to C, with the types kept.
#pragma once

#include <tuple>

#include "pal/win32.h"

template <typename... Arguments>
HRESULT PrintText(LPSTR buffer, size_t size, LPCSTR format, const Arguments&... arguments) {
    return StringCchPrintfA(buffer, size, format, arguments...);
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
