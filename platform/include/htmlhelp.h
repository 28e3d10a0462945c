// The commands of HTML Help. Its control, hhctrl.ocx, exports HtmlHelpA as ordinal 14 and HtmlHelpW as ordinal 15:
//
//     HWND WINAPI HtmlHelpW(HWND caller, LPCWSTR file, UINT command, DWORD_PTR data);
#pragma once

#include <order_of_headers.h>

#define HH_DISPLAY_TOPIC 0x0
#define HH_TP_HELP_CONTEXTMENU 0x10  // data: pairs of DWORDs, control id and help id, ended by 0, 0
#define HH_TP_HELP_WM_HELP 0x11      // likewise
#define HH_CLOSE_ALL 0x12
