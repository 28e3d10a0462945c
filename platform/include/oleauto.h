// Texts and values as COM objects exchange them.
#pragma once

#include <windef.h>

// Null-terminated, with its length in bytes before the first character. A null pointer counts as an empty text.
typedef WCHAR OLECHAR;
typedef OLECHAR* BSTR;

typedef SHORT VARIANT_BOOL;
#define VARIANT_TRUE ((VARIANT_BOOL)-1)
#define VARIANT_FALSE ((VARIANT_BOOL)0)

typedef USHORT VARTYPE;
enum VARENUM { VT_EMPTY = 0, VT_I4 = 3, VT_BSTR = 8 };

typedef struct tagVARIANT {
    VARTYPE vt;
    WORD wReserved1;
    WORD wReserved2;
    WORD wReserved3;
    union {
        LONG lVal;
        BSTR bstrVal;
    };
} VARIANT;

extern "C" {
BSTR WINAPI SysAllocStringLen(const OLECHAR* text, UINT length);  // null when memory is short
UINT WINAPI SysStringLen(BSTR text);
void WINAPI SysFreeString(BSTR text);
}
