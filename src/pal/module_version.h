// What a module says of itself in its version block.
#pragma once

#include "pal/text.h"

struct ModuleVersionInfo {
    WORD version = 0;  // file version 4.1.0.12 gives 0x0401, as settings records and device capabilities report it
    WideText productName;
    WideText fileVersion;
    WideText legalNotice;
    WideText description;
};

// All 0 and empty for a file without a version block.
ModuleVersionInfo ReadModuleVersionInfo(const WideText& path);
