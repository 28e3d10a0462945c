// The controls of a dialog by their ids.
#include <algorithm>
#include <climits>

#include "kernel/faults.h"
#include "text/utf8.h"
#include "windows/controls/controls.h"

using namespace platform;

// Only the dialog's direct children are searched, so a control inside a nested child dialog is not
// found through the outer one. When several children share an id, the first in the list wins.
HWND WINAPI GetDlgItem(HWND handle, int id) {
    const auto dialog = windowOf(handle);
    if (!dialog) return nullptr;
    const auto control = std::ranges::find(dialog->children, id, &Window::id);
    return control == dialog->children.end() ? failed(ERROR_CONTROL_ID_NOT_FOUND, nullptr) : (*control)->handle;
}

int WINAPI GetDlgCtrlID(HWND control) { return static_cast<int>(GetWindowLongPtrW(control, GWLP_ID)); }

LRESULT WINAPI SendDlgItemMessageW(HWND dialog, int id, UINT message, WPARAM wParam, LPARAM lParam) {
    return SendMessageW(GetDlgItem(dialog, id), message, wParam, lParam);
}

BOOL WINAPI SetDlgItemTextW(HWND dialog, int id, LPCWSTR text) { return SetWindowTextW(GetDlgItem(dialog, id), text); }

UINT WINAPI GetDlgItemTextW(HWND dialog, int id, LPWSTR buffer, int size) {
    return GetWindowTextW(GetDlgItem(dialog, id), buffer, size);
}

BOOL WINAPI SetDlgItemInt(HWND dialog, int id, UINT value, BOOL isSigned) {
    // The same bits read two ways: 0xFFFFFFFF becomes "-1" when signed and "4294967295" when not.
    const std::string digits = isSigned ? std::to_string(static_cast<INT>(value)) : std::to_string(value);
    return SetDlgItemTextW(dialog, id, wide(digits).c_str());
}

// Digits with something else after them count, though not as translated. A number that is too large is 0.
UINT WINAPI GetDlgItemInt(HWND dialog, int id, BOOL* translated, BOOL isSigned) {
    if (translated) *translated = FALSE;
    WCHAR text[48];
    GetDlgItemTextW(dialog, id, text, std::size(text));
    const WCHAR* next = text;
    while (*next == u' ')
        ++next;
    const bool negative = isSigned && *next == u'-';
    if (negative) ++next;

    // The minus sign allows one more: "-2147483648" fits, while "2147483648" without the sign is
    // too large for a signed reading.
    const uint64_t largest = isSigned ? uint64_t{INT_MAX} + negative : UINT_MAX;
    const WCHAR* const digits = next;
    uint64_t value = 0;
    for (; *next >= u'0' && *next <= u'9'; ++next) {
        value = value * 10 + (*next - u'0');
        // Checked after each digit, so value stays far below the limit of 64 bits however many
        // digits follow. Leaving here keeps translated at FALSE.
        if (value > largest) return 0;
    }
    // "12" is translated; "12x" still returns 12 but with FALSE. The comparison with digits
    // catches an empty text, which also ends in zero.
    if (translated) *translated = next != digits && *next == 0;
    // The subtraction wraps in 64 bits and the cast keeps the low 32: 5 becomes 0xFFFFFFFB, which
    // the caller reads as -5.
    return static_cast<UINT>(negative ? 0 - value : value);
}

// The result tells whether the button exists, not what state it had or has now.
BOOL WINAPI CheckDlgButton(HWND dialog, int id, UINT check) {
    const HWND button = GetDlgItem(dialog, id);
    SendMessageW(button, BM_SETCHECK, check, 0);
    return button != nullptr;
}

UINT WINAPI IsDlgButtonChecked(HWND dialog, int id) {
    return static_cast<UINT>(SendDlgItemMessageW(dialog, id, BM_GETCHECK, 0, 0));
}

// Each child with an id from first to last gets the message, with 1 for the checked one and 0 for
// the others. An id outside the range therefore clears the whole group.
BOOL WINAPI CheckRadioButton(HWND handle, int first, int last, int checked) {
    const auto dialog = windowOf(handle);
    if (!dialog) return FALSE;
    for (const auto& control : dialog->children)
        if (control->id >= first && control->id <= last)
            SendMessageW(control->handle, BM_SETCHECK, control->id == checked, 0);
    return TRUE;
}
