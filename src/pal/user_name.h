// Who the user is.
#pragma once

#include "pal/text.h"

// The name under which the user is logged on; empty when it has more than 127 characters.
inline WideText LogonUserName() {
    WCHAR name[128];
    DWORD size = std::size(name);
    return GetUserNameW(name, &size) ? name : WideText();
}
