// Six panels share one area of the page exceptions page. Showing one hides the controls of the others, places its own
// below the buttons that choose the panels, and has its controller bring it up to date.
#pragma once

#include "ui/pageexceptions/PageExceptionEditor.h"

void PageExceptionShowMediaPanel(PageExceptionEditor& editor);
void PageExceptionShowInsertPanel(PageExceptionEditor& editor);  // the media panel must have been shown once
void PageExceptionShowSubsetPanel(PageExceptionEditor& editor);
void PageExceptionShowLayoutPanel(PageExceptionEditor& editor);
void PageExceptionShowImageShiftPanel(PageExceptionEditor& editor);
void PageExceptionShowSummaryPanel(PageExceptionEditor& editor);
