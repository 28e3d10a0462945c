// Safe formatting and copying. Every call ends the buffer with a terminator and says when the text was cut.
//
// The format letters mean what they mean on Windows: %s is a text of the format's own width, %hs an 8-bit text, %ls a
// 16-bit one, l before a number 32 bits, %I64d 64 bits. The arguments travel with their types, so a letter that does
// not fit its argument ends the program at once instead of printing rubbish.
#pragma once

#include <windef.h>
#include <winerror.h>

#include <type_traits>

#define STRSAFE_MAX_CCH 2147483647
#define STRSAFE_E_INVALID_PARAMETER ((HRESULT)0x80070057)
#define STRSAFE_E_INSUFFICIENT_BUFFER ((HRESULT)0x8007007A)

namespace platform {

struct FormatArgument {
    enum class Kind { integer, real, text8, text16, pointer } kind;
    int size = 0;  // of an integer, in bytes
    union {
        int64_t integer;
        double real;
        const char* text8;
        const WCHAR* text16;
        const void* pointer;
    };

    template <typename Value>
    FormatArgument(Value value) {
        static_assert(std::is_scalar_v<Value>, "a format takes numbers, terminated texts and addresses");
        if constexpr (std::is_integral_v<Value> || std::is_enum_v<Value>) {
            kind = Kind::integer;
            size = sizeof(Value);
            integer = static_cast<int64_t>(value);
        } else if constexpr (std::is_floating_point_v<Value>) {
            kind = Kind::real;
            real = value;
        } else if constexpr (std::is_convertible_v<Value, const char*>) {
            kind = Kind::text8;
            text8 = value;
        } else if constexpr (std::is_convertible_v<Value, const WCHAR*>) {
            kind = Kind::text16;
            text16 = value;
        } else {
            kind = Kind::pointer;
            pointer = value;
        }
    }
};

HRESULT formatText(WCHAR* buffer, size_t size, const WCHAR* format, const FormatArgument* arguments, size_t count);
HRESULT formatText(char* buffer, size_t size, const char* format, const FormatArgument* arguments, size_t count);

}  // namespace platform

template <typename... Arguments>
HRESULT StringCchPrintfW(LPWSTR buffer, size_t size, LPCWSTR format, Arguments... arguments) {
    const platform::FormatArgument list[] = {arguments..., 0};
    return platform::formatText(buffer, size, format, list, sizeof...(Arguments));
}

template <typename... Arguments>
HRESULT StringCchPrintfA(LPSTR buffer, size_t size, LPCSTR format, Arguments... arguments) {
    const platform::FormatArgument list[] = {arguments..., 0};
    return platform::formatText(buffer, size, format, list, sizeof...(Arguments));
}

HRESULT StringCchCopyW(LPWSTR buffer, size_t size, LPCWSTR text);
