// The names that .rc sources use: window styles, control styles, version constants. The resource compiler reads this
// header too, so it holds nothing but numbers.
#pragma once

#include <commctrl.rh>
#include <winuser.rh>

#ifdef RC_INVOKED
#define RT_MANIFEST 24
#endif

#define VS_VERSION_INFO 1
#define VS_FFI_FILEFLAGSMASK 0x3F
#define VOS_NT_WINDOWS32 0x40004
#define VFT_DLL 2
