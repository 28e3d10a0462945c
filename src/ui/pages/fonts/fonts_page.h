// The font substitution page of both sheets. The substitutions belong to the printer and are saved when the page is
// applied; whether they are used at all is a setting of the document.
#pragma once

#include "ui/framework/controls/dialog.h"

INT_PTR CALLBACK FontSubstitutionPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
void FontSubstitutionPageCommand(Dialog page, WPARAM wParam, LPARAM lParam);
void FontSubstitutionPageInit(Dialog page);
