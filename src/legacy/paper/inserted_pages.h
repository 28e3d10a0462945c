// The inserted pages in the dialog of extra settings, for printers that have no page exceptions.
#pragma once

#include "ui/framework/controls/dialog.h"

void InitInsertedPages(Dialog dialog);
void HideInsertedPages(Dialog dialog);  // for the other printers
void OnInsertedPagesChosen(Dialog dialog);
void StoreInsertedPages(Dialog dialog);
