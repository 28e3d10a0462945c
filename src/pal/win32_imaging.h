// What image conversion uses of Windows besides win32.h.
#pragma once

#include "pal/win32.h"

#define NO_SHLWAPI_STRFCNS  // old string functions, whose names it would make macros

#include <shlwapi.h>
#include <wincodec.h>
