// The top of the job page: copies, collation, separator sheets and proof set, the print mode and the size of a booklet.
// The handlers ignore controls that are not theirs.
#pragma once

#include "ui/framework/controls/dialog.h"

void InitCopiesAndSides(Dialog page);
void RefreshCopiesAndSides(Dialog page);

void OnCopiesAndSidesClick(Dialog page, int id);
void OnCopiesAndSidesNotification(Dialog page, int id, WORD code);
void OnCopiesAndSidesSpin(Dialog page, WORD code, int barId);

LONG BookletSheetsOf(LONG pages);
