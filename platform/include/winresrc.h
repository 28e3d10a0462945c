// The names that .rc sources use: window styles, control styles, version constants. The resource compiler reads this
// header too, so it holds nothing but numbers.
#pragma once

#ifdef RC_INVOKED
#define RT_MANIFEST 24
#endif

#define VS_VERSION_INFO 1
#define VS_FFI_FILEFLAGSMASK 0x3F
#define VOS_NT_WINDOWS32 0x40004
#define VFT_DLL 2

#define WS_POPUP 0x80000000
#define WS_CAPTION 0x00C00000
#define WS_VSCROLL 0x00200000
#define WS_SYSMENU 0x00080000
#define WS_TABSTOP 0x00010000

#define DS_SETFONT 0x40
#define DS_MODALFRAME 0x80
#define DS_FIXEDSYS 0x8
#define DS_SHELLFONT (DS_SETFONT | DS_FIXEDSYS)

#define ES_AUTOHSCROLL 0x80
#define LBS_NOTIFY 0x1
#define LBS_NOINTEGRALHEIGHT 0x100
