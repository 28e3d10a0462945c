// The bottom of the job page: paper size, input tray, edge to edge, pages per sheet, scaling and rotation. The render
// module reads them from the DEVMODE. All but paper size and pages per sheet are also saved with the job's settings,
// and those have the last word. The handlers ignore controls that are not theirs.
#pragma once

#include "ui/framework/controls/dialog.h"

void ListPapersAndTrays(Dialog page);
void InitPaperAndLayout(Dialog page);
void RefreshPaperAndLayout(Dialog page);
void ShowPaperAndPagesPerSheet(Dialog page);  // changes no setting
void TakeOverJobSettings(Dialog page);        // into the DEVMODE
void FinishScaling(Dialog page);              // stores what has been typed

void OnPaperAndLayoutClick(Dialog page, int id);
void OnPaperAndLayoutNotification(Dialog page, int id, WORD code);
void OnScalingSpin(Dialog page, WORD code);
