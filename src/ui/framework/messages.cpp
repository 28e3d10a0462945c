/*
 * Shows error boxes whose title and text are loaded by id for a printer's configuration, either as
 * a notice or as a question.
 */
#include "ui/framework/messages.h"

#include "config/config_texts.h"
#include "pal/session.h"

namespace {

int ShowErrorBox(HWND owner, const PrinterConfiguration& configuration, DWORD titleId, DWORD textId, UINT buttons) {
    // Nobody could close the box or answer it. UiAskOkCancel then returns IDCANCEL, so its caller
    // must take that as a refusal too.
    if (!HasUserInFront()) return IDCANCEL;
    const WideText title = ConfigLoadStringExact(configuration, titleId);
    const WideText text = ConfigLoadStringExact(configuration, textId);
    return MessageBoxW(owner, text.c_str(), title.c_str(), buttons | MB_ICONERROR);
}

}  // namespace

void UiShowErrorMessage(HWND owner, const PrinterConfiguration& configuration, DWORD titleId, DWORD textId) {
    ShowErrorBox(owner, configuration, titleId, textId, MB_OK);
}

int UiAskOkCancel(HWND owner, const PrinterConfiguration& configuration, DWORD titleId, DWORD textId) {
    return ShowErrorBox(owner, configuration, titleId, textId, MB_OKCANCEL);
}
