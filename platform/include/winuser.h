// Windows, messages and message boxes.
#pragma once

#include <windef.h>

#define MB_OK 0u
#define MB_OKCANCEL 1u
#define MB_YESNOCANCEL 3u
#define MB_YESNO 4u
#define MB_ICONERROR 0x10u
#define MB_ICONQUESTION 0x20u

#define IDOK 1
#define IDCANCEL 2
#define IDYES 6
#define IDNO 7

#define WM_USER 0x400u

#define DT_TOP 0x0u
#define DT_LEFT 0x0u
#define DT_CENTER 0x1u
#define DT_RIGHT 0x2u
#define DT_BOTTOM 0x8u  // only with DT_SINGLELINE
#define DT_SINGLELINE 0x20u
#define DT_NOPREFIX 0x800u  // without it "&" underlines the next character and is not drawn itself

typedef INT_PTR(CALLBACK* DLGPROC)(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);

extern "C" {
int WINAPI MessageBoxW(HWND owner, LPCWSTR text, LPCWSTR caption, UINT type);
HWND WINAPI GetParent(HWND window);
LRESULT WINAPI SendMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

HBITMAP WINAPI LoadBitmapW(HINSTANCE module, LPCWSTR name);  // the caller deletes it

int WINAPI DrawTextW(HDC context, LPCWSTR text, int length, LPRECT rectangle, UINT format);  // length -1: terminated
}
