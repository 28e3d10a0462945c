// The dialog "Font": edits for the font, its size in points and its colour (RRGGBB), and a check box for each style.
#include <commdlg.h>
#include <strsafe.h>

#include <cstdlib>

#include "kernel/faults.h"
#include "text/utf8.h"
#include "windows/dialogs/dialog.h"
#include "windows/messages.h"

using namespace platform;

namespace {

enum Control { kFace = 1136, kSize, kColour, kBold, kItalic, kUnderline, kStrikeout };

constexpr int kDotsPerInch = 96, kPointsPerInch = 72;

DialogTemplate fontTemplate(DWORD flags) {
    DialogTemplate dialog = {
        u"Font",
        {0, 0, 200, 110},
        {labelAt({7, 9, 30, 8}, u"&Font:"), editAt({41, 7, 152, 13}, kFace, u""), labelAt({7, 26, 30, 8}, u"&Size:"),
         editAt({41, 24, 40, 13}, kSize, u""), buttonAt({41, 42, 60, 10}, kBold, u"&Bold", BS_AUTOCHECKBOX),
         buttonAt({41, 55, 60, 10}, kItalic, u"&Italic", BS_AUTOCHECKBOX)}};
    // These controls exist only with CF_EFFECTS, and take reads them only under the same flag. A
    // new control of this group must keep to that on both sides.
    if (flags & CF_EFFECTS)
        dialog.controls.insert(dialog.controls.end(),
                               {buttonAt({105, 42, 60, 10}, kUnderline, u"&Underline", BS_AUTOCHECKBOX),
                                buttonAt({105, 55, 60, 10}, kStrikeout, u"Stri&keout", BS_AUTOCHECKBOX),
                                labelAt({7, 71, 30, 8}, u"&Colour:"), editAt({41, 69, 40, 13}, kColour, u"")});
    dialog.controls.push_back(buttonAt({89, 89, 50, 14}, IDOK, u"OK", BS_DEFPUSHBUTTON));
    dialog.controls.push_back(buttonAt({143, 89, 50, 14}, IDCANCEL, u"Cancel"));
    return dialog;
}

void show(HWND dialog, const CHOOSEFONTW& request) {
    const COLORREF colour = request.rgbColors;
    // Six digits and the closing zero. A COLORREF has red in its lowest byte, so the parts are
    // printed one by one: 0x0000FF becomes "FF0000".
    WCHAR digits[7];
    StringCchPrintfW(digits, 7, u"%02X%02X%02X", GetRValue(colour), GetGValue(colour), GetBValue(colour));
    SetDlgItemTextW(dialog, kColour, digits);
    // Without this flag the caller does not offer the LOGFONT as a starting point, so its fields
    // are not read and the controls stay as the template made them.
    if (!(request.Flags & CF_INITTOLOGFONTSTRUCT)) return;
    const LOGFONTW& font = *request.lpLogFont;
    // A face name may fill all its places without a closing zero. The copy of fixed length adds
    // one, and c_str() then ends at the first zero.
    SetDlgItemTextW(dialog, kFace, std::u16string(font.lfFaceName, LF_FACESIZE).c_str());
    // A height is negative when it means the characters and positive when it means the line, so
    // the sign is dropped: -16 pixels are shown as 12 points.
    SetDlgItemInt(dialog, kSize, std::abs(MulDiv(font.lfHeight, kPointsPerInch, kDotsPerInch)), FALSE);
    CheckDlgButton(dialog, kBold, font.lfWeight >= FW_BOLD);
    CheckDlgButton(dialog, kItalic, font.lfItalic);
    CheckDlgButton(dialog, kUnderline, font.lfUnderline);
    CheckDlgButton(dialog, kStrikeout, font.lfStrikeOut);
}

// The size is checked before anything is written, so a refused entry leaves the request as it was.
// The false result keeps the dialog open.
bool take(HWND dialog, CHOOSEFONTW& request) {
    const bool limited = (request.Flags & CF_LIMITSIZE) != 0;
    const int smallest = limited ? request.nSizeMin : 1, largest = limited ? request.nSizeMax : 1638;
    // Read as signed, so that "-5" is refused as -5. Text without digits reads as 0, which is
    // below the usual smallest size of 1.
    const int points = static_cast<int>(GetDlgItemInt(dialog, kSize, nullptr, TRUE));
    if (points < smallest || points > largest) {
        const std::string reason =
            "Size must be between " + std::to_string(smallest) + " and " + std::to_string(largest) + " points.";
        MessageBoxW(dialog, wide(reason).c_str(), u"Font", MB_OK | MB_ICONINFORMATION);
        return false;
    }
    LOGFONTW& font = *request.lpLogFont;
    GetDlgItemTextW(dialog, kFace, font.lfFaceName, LF_FACESIZE);
    // Negative, to mean the height of the characters: 10 points become -13, and show turns these
    // back into 10.
    font.lfHeight = -MulDiv(points, kDotsPerInch, kPointsPerInch);
    font.lfWeight = IsDlgButtonChecked(dialog, kBold) ? FW_BOLD : FW_NORMAL;
    font.lfItalic = IsDlgButtonChecked(dialog, kItalic) ? 0xFF : 0;  // not TRUE: so Windows has it
    // In tenths of a point, so 12 points are 120.
    request.iPointSize = 10 * points;
    if (!(request.Flags & CF_EFFECTS)) return true;
    font.lfUnderline = static_cast<BYTE>(IsDlgButtonChecked(dialog, kUnderline));
    font.lfStrikeOut = static_cast<BYTE>(IsDlgButtonChecked(dialog, kStrikeout));
    const auto colour = std::strtoul(utf8(textOfControl(dialog, kColour)).c_str(), nullptr, 16);
    // RGB keeps the low byte of each argument, so the shifts need no masks: FF8000 gives FF, 80
    // and 00. Text that is not hexadecimal reads as 0, which is black.
    request.rgbColors = RGB(colour >> 16, colour >> 8, colour);
    return true;
}

INT_PTR CALLBACK fontDialog(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_INITDIALOG) {
        // Kept with the dialog, since later messages do not bring the request along. It remains
        // the caller's and must live until the dialog ends.
        SetWindowLongPtrW(dialog, DWLP_USER, lParam);
        show(dialog, *pointerIn<CHOOSEFONTW>(lParam));
        return TRUE;
    }
    if (message != WM_COMMAND) return FALSE;
    CHOOSEFONTW& request = *pointerIn<CHOOSEFONTW>(GetWindowLongPtrW(dialog, DWLP_USER));
    // The whole wParam is compared, so a notification code other than BN_CLICKED, which is 0, does
    // not match. Cancel closes without calling take, so nothing is written to the request.
    if (wParam == IDCANCEL || (wParam == IDOK && take(dialog, request))) EndDialog(dialog, wParam == IDOK);
    return TRUE;
}

}  // namespace

BOOL WINAPI ChooseFontW(LPCHOOSEFONTW request) {
    if (plannedFault("ChooseFontW") || request->lStructSize != sizeof *request || !request->lpLogFont) return FALSE;
    // The dialog ends with 1 for OK and 0 for Cancel; any other result also counts as FALSE.
    return runModalDialog(fontTemplate(request->Flags), request->hwndOwner, fontDialog,
                          reinterpret_cast<LPARAM>(request)) == TRUE;
}
