#include "ui/framework/controls/control_utilities.h"

namespace {

// Empty for what is no number.
WideText InUserFormat(const WCHAR* number) {
    WCHAR text[256] = {};
    GetNumberFormatW(LOCALE_USER_DEFAULT, LOCALE_NOUSEROVERRIDE, number, nullptr, text, std::size(text));
    return text;
}

bool GetPlacement(HWND window, WINDOWPLACEMENT& placement) {
    placement.length = sizeof placement;
    return GetWindowPlacement(window, &placement);
}

}  // namespace

bool UiIsButtonChecked(HWND dialog, int id) {
    return (SendDlgItemMessageW(dialog, id, BM_GETCHECK, 0, 0) & BST_CHECKED) != 0;
}

void UiSetButtonCheck(HWND dialog, int id, bool checked) {
    SendDlgItemMessageW(dialog, id, BM_SETCHECK, checked ? BST_CHECKED : BST_UNCHECKED, 0);
}

bool UiEnableControl(HWND dialog, bool enabled, int id) {
    const HWND control = GetDlgItem(dialog, id);
    return control && EnableWindow(control, enabled);
}

void UiShowControl(HWND dialog, int id, int showCommand) { ShowWindow(GetDlgItem(dialog, id), showCommand); }

void UiSetControlTextFromResource(Dialog dialog, int id, DWORD stringId) {
    dialog[id].setText(dialog.string(stringId));
}

void UiPlaceControlRelative(Dialog dialog, int id, int horizontalId, int verticalId, LONG dx, LONG dy, Edge edge) {
    const RECT horizontal = dialog[horizontalId].bounds();
    const RECT vertical = dialog[verticalId].bounds();
    const LONG x = (edge == Edge::right ? horizontal.right : horizontal.left) + dx;
    const LONG y = dy == kSameTop ? vertical.top : vertical.bottom + dy;
    dialog[id].moveTo({x, y});
    dialog[id].show();
}

bool UiCenterWindowInParent(HWND window, LONG x, LONG y) {
    WINDOWPLACEMENT parent = {}, own = {};
    if (!GetPlacement(GetParent(window), parent) || !GetPlacement(window, own)) return false;
    const RECT& outer = parent.rcNormalPosition;
    RECT& inner = own.rcNormalPosition;
    const LONG width = inner.right - inner.left;
    const LONG height = inner.bottom - inner.top;
    const LONG left = outer.left + (x == kCentered ? (outer.right - outer.left - width) / 2 : x);
    const LONG top = outer.top + (y == kCentered ? (outer.bottom - outer.top - height) / 2 : y);
    inner = {left, top, left + width, top + height};
    return SetWindowPlacement(window, &own);
}

void UiHideIconControl(Dialog dialog, int id, HICON icon) {
    dialog[id].send(STM_SETICON, reinterpret_cast<WPARAM>(icon));
    dialog[id].offer(false);
}

bool UiInvalidateControl(Dialog dialog, int id) {
    if (!dialog[id].exists()) return false;  // with a null window, InvalidateRect would repaint the whole screen
    const RECT area = dialog[id].bounds();
    InvalidateRect(dialog, &area, TRUE);
    return UpdateWindow(dialog);
}

bool PageRedrawIfEnabled(const SheetContext& sheet, Slot slot, int id) {
    const Dialog page = PageInSlot(sheet, slot);
    return page[id].isEnabled() && UiInvalidateControl(page, id);
}

void UiSetFloatText(Dialog dialog, int id, float value) {
    WCHAR number[32];
    StringCchPrintfW(number, std::size(number), TEXT("%.2f"), static_cast<double>(value));
    if (const WideText text = InUserFormat(number); !text.empty()) dialog[id].setText(text);
}

bool UiLocaleUsesDecimalComma() {
    const WideText one = InUserFormat(TEXT("1.0"));
    const size_t mark = one.find_first_of(TEXT(".,"));
    return mark != one.npos && one[mark] == ',';
}
