// The characters that XML text holds as references. The reader accepts these and the writer writes them.
#pragma once

#include "cmn/cmnString.h"
#include "pal/text.h"

struct xmlEntity {
    WCHAR character;
    WideView reference;
};
inline constexpr xmlEntity xmlEntities[] = {
    {'&', TEXT("&amp;")}, {'>', TEXT("&gt;")}, {'<', TEXT("&lt;")}, {'"', TEXT("&quot;")}, {'\'', TEXT("&apos;")},
};

// Appends a text as it stands between the quotes of an attribute.
void AppendEscaped(cmnString& out, LPCWSTR text);
