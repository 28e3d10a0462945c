// The editor of page exceptions in the dialog of extra settings, for raster output and the XPS pipeline. It works on a
// copy of the three styles and shows one at a time. Only its Store button changes that copy.
#pragma once

#include "ui/framework/controls/dialog.h"

void InitExceptionStyles(Dialog dialog);
void HideExceptionStyles(Dialog dialog);                      // for other printers
void OnExceptionStyleCommand(Dialog dialog, WPARAM command);  // ignores what is not the editor's
void StoreExceptionStyles(Dialog dialog);                     // the copy, into the settings
