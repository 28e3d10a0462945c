// The dialog in which a page reports a conflict of settings, or confirms what it has done.
//
// It takes the focus, so the page's command handler may run again before these functions return.
#pragma once

#include "ui/framework/controls/dialog.h"

// UiSetFeature, and the message of its conflict. Returns 0 when the setting was changed, the conflict's string id when
// it stays as it was, and kNoController without a settings controller.
LONG UiSetFeatureWithMessage(Dialog page, DWORD id, DWORD value, WideView text = {}, DWORD extra = 0);

void UiShowMessage(Dialog page, DWORD stringId);
void UiShowMessageText(Dialog page, WideView text, MessageKind kind = MessageKind::conflict);

INT_PTR CALLBACK MessageDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
