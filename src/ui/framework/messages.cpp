#include "ui/framework/messages.h"

#include "config/config_texts.h"

void UiShowErrorMessage(HWND owner, const PrinterConfiguration& configuration, DWORD titleId, DWORD textId) {
    const WideText title = ConfigLoadStringExact(configuration, titleId);
    const WideText text = ConfigLoadStringExact(configuration, textId);
    MessageBoxW(owner, text.c_str(), title.c_str(), MB_OK | MB_ICONERROR);
}
