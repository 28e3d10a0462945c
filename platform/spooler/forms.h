// Names of paper sizes that the spooler offers to every application.
#pragma once

#include <windows.h>

namespace platform {

struct StandardForm {
    const WCHAR* name;
    LONG width;  // 0.001 mm
    LONG height;
};

extern const StandardForm kStandardForms[118];

}  // namespace platform
