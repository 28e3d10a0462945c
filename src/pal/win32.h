// All that the module uses of Windows. No other file includes a header of the system: they depend on what is defined
// before them and on their order.
#pragma once

#ifndef UNICODE
#define UNICODE  // TEXT() makes 16-bit text
#endif
#ifndef NOMINMAX
#define NOMINMAX  // std::min and std::max stay functions
#endif
#define STRSAFE_NO_DEPRECATE  // the standard library mentions the functions that strsafe.h would outlaw
#define NO_SHLWAPI_STRFCNS    // old string functions, whose names shlwapi.h would make macros

// clang-format off
#include <windows.h>

#include <aclapi.h>
#include <objbase.h>
#include <oleauto.h>
#include <bidispl.h>
#include <msxml6.h>

#include <commctrl.h>
#include <commdlg.h>
#include <htmlhelp.h>
#include <prsht.h>
#include <shlobj.h>
#include <shlwapi.h>
#include <userenv.h>
#include <wincodec.h>

#include <winspool.h>
#include <winsplp.h>
#include <compstui.h>
#include <winddiui.h>
#include <prdrvcom.h>
#include <prntvpt.h>

#include <strsafe.h>
// clang-format on
