/*
 * Reports a conflict or a result in a modal dialog that grows with its text. The message travels
 * through the sheet's context: ShowMessage stores string id, text and kind there, and
 * MessageDialogInit reads them once the dialog exists. RouteDialogMessage stands between Windows
 * and the two handlers.
 */
#include "ui/framework/message_dialog.h"

#include "controller/facade/job_settings.h"
#include "ids/dialogs.h"
#include "ids/strings.h"
#include "ui/framework/routing.h"

namespace {

LONG HeightOfText(const Control& label) {
    const HDC context = GetDC(label.window());
    // A new device context has the system font. Without the label's own font the measured height
    // would not fit what the label draws.
    const HGDIOBJ former = SelectObject(context, reinterpret_cast<HFONT>(label.send(WM_GETFONT)));
    RECT area = label.bounds();
    // DT_CALCRECT only measures: the width of the area stays, and the lines that wrap in it give
    // the height. DT_NOPREFIX counts "&" as a character.
    const LONG height =
        DrawTextW(context, label.text().c_str(), -1, &area, DT_CALCRECT | DT_WORDBREAK | DT_EXPANDTABS | DT_NOPREFIX);
    SelectObject(context, former);
    ReleaseDC(label.window(), context);
    return height;
}

// The template has room for a sentence or two. Lists of errors need more.
void GrowToText(Dialog dialog) {
    const Control label = dialog[IDC_MESSAGE_TEXT];
    RECT text = label.bounds();
    // If the text needs 90 pixels and the label has 40, 50 are missing: label and dialog grow by
    // 50, and the button moves down by 50. A shorter text leaves the template as it is.
    const LONG missing = HeightOfText(label) - (text.bottom - text.top);
    if (missing <= 0) return;
    text.bottom += missing;
    label.setBounds(text);
    dialog[IDC_MESSAGE_OK].moveBy(0, missing);
    dialog.growBy(missing);
}

void MessageDialogInit(Dialog dialog) {
    const SheetContext& sheet = dialog.sheet();
    dialog.setTitle(sheet.messageKind == MessageKind::information ? IDS_TITLE_APPLIED : IDS_TITLE_PLEASE_NOTE);
    // An id of 0 means that the text itself was given.
    dialog[IDC_MESSAGE_TEXT].setText(sheet.messageId ? dialog.string(sheet.messageId) : sheet.messageText);
    dialog.setText(IDC_MESSAGE_OK, IDS_OK);
    // Growing comes before centering, or the dialog would be centered by its old height.
    GrowToText(dialog);
    dialog.centerOnSheet();
}

bool MessageDialogOnCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    const WORD id = LOWORD(wParam);
    if (id != IDC_MESSAGE_OK && id != IDCANCEL && id != IDCLOSE) return false;
    dialog.end(0);
    return true;
}

void ShowMessage(Dialog page, WORD stringId, WideView text, MessageKind kind) {
    if (!page) return;
    SheetContext& sheet = page.sheet();
    // All three are set each time, so nothing of an earlier message is left over.
    sheet.messageId = stringId;
    sheet.messageText = text;
    sheet.messageKind = kind;
    RunModalDialog(page, IDD_MESSAGE, MessageDialogProc);
}

}  // namespace

LONG UiSetFeatureWithMessage(Dialog page, DWORD id, DWORD value, WideView text, DWORD extra) {
    const LONG conflict = UiSetFeature(id, value, text, extra);
    // Apart from 0 and kNoController the result is a string id, and can be shown as it is.
    if (conflict != 0 && conflict != kNoController) UiShowMessage(page, conflict);
    return conflict;
}

void UiShowMessage(Dialog page, DWORD stringId) { ShowMessage(page, LOWORD(stringId), {}, MessageKind::conflict); }

void UiShowMessageText(Dialog page, WideView text, MessageKind kind) { ShowMessage(page, 0, text, kind); }

INT_PTR CALLBACK MessageDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {
        .onInit = MessageDialogInit, .onCommand = MessageDialogOnCommand, .hasHelp = false};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}
