// Windows, dialogs, the standard controls and their messages. A call on a window that does not exist fails harmlessly.
#pragma once

#include <libloaderapi.h>
#include <windef.h>

#include <winuser.rh>

// Messages to every window.

#define WM_DESTROY 0x2u
#define WM_SETFOCUS 0x7u
#define WM_KILLFOCUS 0x8u
#define WM_ENABLE 0xAu
#define WM_SETTEXT 0xCu
#define WM_GETTEXT 0xDu
#define WM_GETTEXTLENGTH 0xEu
#define WM_PAINT 0xFu
#define WM_DEVMODECHANGE 0x1Bu
#define WM_DRAWITEM 0x2Bu
#define WM_GETFONT 0x31u
#define WM_NOTIFY 0x4Eu
#define WM_HELP 0x53u
#define WM_CONTEXTMENU 0x7Bu
#define WM_NCDESTROY 0x82u
#define WM_KEYDOWN 0x100u
#define WM_KEYUP 0x101u
#define WM_CHAR 0x102u
#define WM_INITDIALOG 0x110u
#define WM_COMMAND 0x111u
#define WM_HSCROLL 0x114u
#define WM_VSCROLL 0x115u
#define WM_MOUSEMOVE 0x200u
#define WM_LBUTTONDOWN 0x201u
#define WM_LBUTTONUP 0x202u
#define WM_RBUTTONDOWN 0x204u
#define WM_RBUTTONUP 0x205u
#define WM_RBUTTONDBLCLK 0x206u
#define WM_PASTE 0x302u
#define WM_USER 0x400u
#define WM_APP 0x8000u

#define MAKEWPARAM(low, high) ((WPARAM)(DWORD)MAKELONG(low, high))
#define MAKELPARAM(low, high) ((LPARAM)(DWORD)MAKELONG(low, high))

#define HWND_BROADCAST ((HWND)0xFFFF)
#define SMTO_ABORTIFHUNG 0x2u

#define MK_LBUTTON 0x1u

#define VK_BACK 0x08
#define VK_TAB 0x09
#define VK_RETURN 0x0D
#define VK_ESCAPE 0x1B
#define VK_SPACE 0x20
#define VK_PRIOR 0x21
#define VK_NEXT 0x22
#define VK_END 0x23
#define VK_HOME 0x24
#define VK_LEFT 0x25
#define VK_UP 0x26
#define VK_RIGHT 0x27
#define VK_DOWN 0x28
#define VK_DELETE 0x2E
#define VK_F1 0x70

typedef struct tagNMHDR {
    HWND hwndFrom;
    UINT_PTR idFrom;
    UINT code;
} NMHDR, *LPNMHDR;

#define HELPINFO_WINDOW 1

typedef struct tagHELPINFO {
    UINT cbSize;
    int iContextType;
    int iCtrlId;
    HANDLE hItemHandle;
    DWORD_PTR dwContextId;
    POINT MousePos;
} HELPINFO, *LPHELPINFO;

#define ODT_BUTTON 4u
#define ODT_STATIC 5u
#define ODA_DRAWENTIRE 0x1u
#define ODS_DISABLED 0x4u

typedef struct tagDRAWITEMSTRUCT {
    UINT CtlType;
    UINT CtlID;
    UINT itemID;
    UINT itemAction;
    UINT itemState;
    HWND hwndItem;
    HDC hDC;
    RECT rcItem;
    ULONG_PTR itemData;
} DRAWITEMSTRUCT, *LPDRAWITEMSTRUCT;

// Dialogs.

#define DM_GETDEFID (WM_USER + 0)
#define DM_SETDEFID (WM_USER + 1)
#define DC_HASDEFID 0x534B

// Buttons. What the program does to them is never notified.

#define BM_GETCHECK 0xF0u
#define BM_SETCHECK 0xF1u
#define BM_SETSTATE 0xF3u
#define BM_SETSTYLE 0xF4u
#define BM_CLICK 0xF5u
#define BM_SETIMAGE 0xF7u

#define BST_UNCHECKED 0x0
#define BST_CHECKED 0x1

#define BN_CLICKED 0

// Statics.

#define STM_SETICON 0x170u
#define STM_GETICON 0x171u

// Edits. One with a single line notifies a text that the program sets, one with several lines does not.

#define EM_SETSEL 0xB1u
#define EM_LIMITTEXT 0xC5u  // limits the user, not the program

#define EN_SETFOCUS 0x100
#define EN_KILLFOCUS 0x200
#define EN_CHANGE 0x300
#define EN_UPDATE 0x400
#define EN_MAXTEXT 0x501
#define EN_ALIGN_LTR_EC 0x700
#define EN_ALIGN_RTL_EC 0x701

// List boxes.

#define LB_ADDSTRING 0x180u
#define LB_INSERTSTRING 0x181u
#define LB_DELETESTRING 0x182u
#define LB_RESETCONTENT 0x184u
#define LB_SETCURSEL 0x186u
#define LB_GETCURSEL 0x188u
#define LB_GETTEXT 0x189u  // takes no size: ask LB_GETTEXTLEN first
#define LB_GETTEXTLEN 0x18Au
#define LB_GETCOUNT 0x18Bu
#define LB_GETTOPINDEX 0x18Eu
#define LB_FINDSTRING 0x18Fu
#define LB_SETTABSTOPS 0x192u
#define LB_SETHORIZONTALEXTENT 0x194u
#define LB_SETTOPINDEX 0x197u
#define LB_GETITEMDATA 0x199u
#define LB_SETITEMDATA 0x19Au
#define LB_FINDSTRINGEXACT 0x1A2u

#define LB_OKAY 0
#define LB_ERR (-1)

#define LBN_SELCHANGE 1
#define LBN_DBLCLK 2
#define LBN_SETFOCUS 4
#define LBN_KILLFOCUS 5

// Combo boxes.

#define CB_ADDSTRING 0x143u
#define CB_DELETESTRING 0x144u
#define CB_GETCOUNT 0x146u
#define CB_GETCURSEL 0x147u
#define CB_GETLBTEXT 0x148u  // takes no size: ask CB_GETLBTEXTLEN first
#define CB_GETLBTEXTLEN 0x149u
#define CB_INSERTSTRING 0x14Au
#define CB_RESETCONTENT 0x14Bu
#define CB_FINDSTRING 0x14Cu
#define CB_SETCURSEL 0x14Eu
#define CB_GETITEMDATA 0x150u
#define CB_SETITEMDATA 0x151u
#define CB_FINDSTRINGEXACT 0x158u

#define CB_ERR (-1)

#define CBN_SELCHANGE 1
#define CBN_SETFOCUS 3
#define CBN_KILLFOCUS 4

// Scroll bars.

#define SB_CTL 2

#define SB_LINEUP 0
#define SB_LINELEFT 0
#define SB_LINEDOWN 1
#define SB_LINERIGHT 1
#define SB_PAGEUP 2
#define SB_PAGELEFT 2
#define SB_PAGEDOWN 3
#define SB_PAGERIGHT 3
#define SB_THUMBPOSITION 4
#define SB_THUMBTRACK 5
#define SB_TOP 6
#define SB_LEFT 6
#define SB_BOTTOM 7
#define SB_RIGHT 7
#define SB_ENDSCROLL 8

#define SIF_RANGE 0x1u
#define SIF_PAGE 0x2u
#define SIF_POS 0x4u
#define SIF_TRACKPOS 0x10u
#define SIF_ALL (SIF_RANGE | SIF_PAGE | SIF_POS | SIF_TRACKPOS)

typedef struct tagSCROLLINFO {
    UINT cbSize;
    UINT fMask;
    int nMin;
    int nMax;
    UINT nPage;
    int nPos;
    int nTrackPos;
} SCROLLINFO, *LPSCROLLINFO;

// What a window keeps.

#define GWLP_WNDPROC (-4)
#define GWLP_ID (-12)
#define GWL_STYLE (-16)
#define GWL_EXSTYLE (-20)
#define GWLP_USERDATA (-21)
#define DWLP_MSGRESULT 0
#define DWLP_USER 16

// Showing and placing.

#define SW_HIDE 0
#define SW_SHOWNORMAL 1
#define SW_SHOW 5

#define SWP_NOSIZE 0x1u
#define SWP_NOMOVE 0x2u
#define SWP_NOZORDER 0x4u
#define SWP_SHOWWINDOW 0x40u
#define SWP_HIDEWINDOW 0x80u

#define HWND_DESKTOP ((HWND)0)
#define HWND_TOP ((HWND)0)

typedef struct tagWINDOWPLACEMENT {
    UINT length;
    UINT flags;
    UINT showCmd;
    POINT ptMinPosition;
    POINT ptMaxPosition;
    RECT rcNormalPosition;  // of a child window in its parent's client area, else on the screen
} WINDOWPLACEMENT;
static_assert(sizeof(WINDOWPLACEMENT) == 44);

// Painting.

typedef struct tagPAINTSTRUCT {
    HDC hdc;
    BOOL fErase;
    RECT rcPaint;
    BOOL fRestore;
    BOOL fIncUpdate;
    BYTE rgbReserved[32];
} PAINTSTRUCT, *LPPAINTSTRUCT;

#define COLOR_WINDOW 5
#define COLOR_BTNFACE 15
#define COLOR_BTNSHADOW 16
#define COLOR_GRAYTEXT 17

#define DT_TOP 0x0u
#define DT_LEFT 0x0u
#define DT_CENTER 0x1u
#define DT_RIGHT 0x2u
#define DT_VCENTER 0x4u  // only with DT_SINGLELINE
#define DT_BOTTOM 0x8u   // likewise
#define DT_WORDBREAK 0x10u
#define DT_SINGLELINE 0x20u
#define DT_EXPANDTABS 0x40u
#define DT_NOCLIP 0x100u
#define DT_CALCRECT 0x400u
#define DT_NOPREFIX 0x800u      // without it "&" underlines the next character and is not drawn itself
#define DT_EDITCONTROL 0x2000u  // with DT_WORDBREAK: breaks words that are longer than a line
#define DT_END_ELLIPSIS 0x8000u

// Images and cursors.

#define IMAGE_ICON 1u

#define LR_DEFAULTSIZE 0x40u
#define LR_SHARED 0x8000u

#define IDI_ERROR MAKEINTRESOURCEW(32513)
#define IDI_QUESTION MAKEINTRESOURCEW(32514)
#define IDI_WARNING MAKEINTRESOURCEW(32515)
#define IDI_INFORMATION MAKEINTRESOURCEW(32516)

#define IDC_ARROW MAKEINTRESOURCEW(32512)
#define IDC_SIZEWE MAKEINTRESOURCEW(32644)
#define IDC_HAND MAKEINTRESOURCEW(32649)
#define IDC_HELP MAKEINTRESOURCEW(32651)

// Message boxes.

#define MB_OK 0u
#define MB_OKCANCEL 1u
#define MB_YESNOCANCEL 3u
#define MB_YESNO 4u
#define MB_TYPEMASK 0xFu
#define MB_ICONERROR 0x10u
#define MB_ICONHAND MB_ICONERROR
#define MB_ICONQUESTION 0x20u
#define MB_ICONWARNING 0x30u
#define MB_ICONINFORMATION 0x40u
#define MB_SETFOREGROUND 0x10000u

typedef LRESULT(CALLBACK* WNDPROC)(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
typedef INT_PTR(CALLBACK* DLGPROC)(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);

extern "C" {

LRESULT WINAPI SendMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT WINAPI SendMessageTimeoutW(HWND window, UINT message, WPARAM wParam, LPARAM lParam, UINT flags,
                                   UINT milliseconds, DWORD_PTR* result);
// From any thread. A message of the system that carries a pointer can only be sent.
BOOL WINAPI PostMessageW(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT WINAPI CallWindowProcW(WNDPROC procedure, HWND window, UINT message, WPARAM wParam, LPARAM lParam);
LRESULT WINAPI DefWindowProcW(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

BOOL WINAPI IsWindow(HWND window);
HWND WINAPI GetParent(HWND window);  // of a modal dialog: its owner, which is the sheet and never a page
LONG_PTR WINAPI GetWindowLongPtrW(HWND window, int index);
LONG_PTR WINAPI SetWindowLongPtrW(HWND window, int index, LONG_PTR value);

BOOL WINAPI SetWindowTextW(HWND window, LPCWSTR text);
int WINAPI GetWindowTextW(HWND window, LPWSTR buffer, int size);
int WINAPI GetWindowTextLengthW(HWND window);

BOOL WINAPI EnableWindow(HWND window, BOOL enable);  // whether it was disabled before
BOOL WINAPI IsWindowEnabled(HWND window);
BOOL WINAPI ShowWindow(HWND window, int command);  // whether it was shown before
BOOL WINAPI IsWindowVisible(HWND window);          // it and all its parents
HWND WINAPI SetFocus(HWND window);
HWND WINAPI GetFocus();

BOOL WINAPI GetWindowRect(HWND window, LPRECT rectangle);  // on the screen
BOOL WINAPI GetClientRect(HWND window, LPRECT rectangle);
BOOL WINAPI ClientToScreen(HWND window, LPPOINT point);
int WINAPI MapWindowPoints(HWND from, HWND to, LPPOINT points, UINT count);
BOOL WINAPI SetWindowPos(HWND window, HWND after, int x, int y, int width, int height, UINT flags);
BOOL WINAPI GetWindowPlacement(HWND window, WINDOWPLACEMENT* placement);
BOOL WINAPI SetWindowPlacement(HWND window, const WINDOWPLACEMENT* placement);

BOOL WINAPI InvalidateRect(HWND window, const RECT* rectangle, BOOL erase);
BOOL WINAPI UpdateWindow(HWND window);
HDC WINAPI BeginPaint(HWND window, LPPAINTSTRUCT paint);
BOOL WINAPI EndPaint(HWND window, const PAINTSTRUCT* paint);
HDC WINAPI GetDC(HWND window);
int WINAPI ReleaseDC(HWND window, HDC context);
DWORD WINAPI GetSysColor(int index);

// -1 when the dialog cannot be made, 0 when its owner is gone.
INT_PTR WINAPI DialogBoxParamW(HINSTANCE module, LPCWSTR templateName, HWND owner, DLGPROC procedure, LPARAM parameter);
BOOL WINAPI EndDialog(HWND dialog, INT_PTR result);
BOOL WINAPI MapDialogRect(HWND dialog, LPRECT rectangle);  // dialog units to pixels

HWND WINAPI GetDlgItem(HWND dialog, int id);
int WINAPI GetDlgCtrlID(HWND control);
LRESULT WINAPI SendDlgItemMessageW(HWND dialog, int id, UINT message, WPARAM wParam, LPARAM lParam);
BOOL WINAPI SetDlgItemTextW(HWND dialog, int id, LPCWSTR text);
UINT WINAPI GetDlgItemTextW(HWND dialog, int id, LPWSTR buffer, int size);
BOOL WINAPI SetDlgItemInt(HWND dialog, int id, UINT value, BOOL isSigned);
UINT WINAPI GetDlgItemInt(HWND dialog, int id, BOOL* translated, BOOL isSigned);
BOOL WINAPI CheckDlgButton(HWND dialog, int id, UINT check);
UINT WINAPI IsDlgButtonChecked(HWND dialog, int id);
BOOL WINAPI CheckRadioButton(HWND dialog, int first, int last, int checked);

BOOL WINAPI SetScrollRange(HWND bar, int kind, int minimum, int maximum, BOOL redraw);
int WINAPI SetScrollPos(HWND bar, int kind, int position, BOOL redraw);
int WINAPI GetScrollPos(HWND bar, int kind);
BOOL WINAPI GetScrollInfo(HWND bar, int kind, LPSCROLLINFO information);

int WINAPI MessageBoxW(HWND owner, LPCWSTR text, LPCWSTR caption, UINT type);
BOOL WINAPI MessageBeep(UINT type);

HCURSOR WINAPI LoadCursorW(HINSTANCE module, LPCWSTR name);
HCURSOR WINAPI SetCursor(HCURSOR cursor);
HCURSOR WINAPI GetCursor();

HBITMAP WINAPI LoadBitmapW(HINSTANCE module, LPCWSTR name);  // the caller deletes it
HICON WINAPI LoadIconW(HINSTANCE module, LPCWSTR name);      // shared: nobody destroys it
// Only icons, and only with LR_SHARED.
HANDLE WINAPI LoadImageW(HINSTANCE module, LPCWSTR name, UINT type, int width, int height, UINT flags);

int WINAPI DrawTextW(HDC context, LPCWSTR text, int length, LPRECT rectangle, UINT format);  // length -1: terminated
int WINAPI FillRect(HDC context, const RECT* rectangle, HBRUSH brush);

}  // extern "C"
