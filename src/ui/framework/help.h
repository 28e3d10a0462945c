// Help on pages and their controls. Where Windows has no HTML Help, or the driver no help file, nothing is shown.
#pragma once

#include "ui/framework/controls/dialog.h"

void PageShowHelpTopic(Dialog page, DWORD topic);
void PageOnHelp(Dialog page, const HELPINFO& information);  // F1, or the question mark of the title bar
bool PageOnContextMenu(Dialog page, HWND clicked);          // false: not a control, and no popup was shown
void PageCloseHelp(Dialog page);                            // all help windows, if the sheet has opened one

// For an icon that explains why its neighbours are disabled. Both do nothing unless it is enabled and at the position.
void PageSetHelpCursor(Dialog page, LPARAM position, int id);
void PageShowControlPopupHelp(Dialog page, LPARAM position, int id);

// HtmlHelpW and HtmlHelpA, without linking them. They return the help window, or null.
HWND UiHtmlHelp(HWND caller, const WCHAR* file, UINT command, DWORD_PTR data);
HWND UiHtmlHelpA(HWND caller, const char* file, UINT command, DWORD_PTR data);
std::string HtmlHelpFindControl();  // its registered path; empty for none
