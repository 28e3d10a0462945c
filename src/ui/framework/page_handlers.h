// What all pages do alike. RoutePageMessage calls these; a page seldom has to.
#pragma once

#include "ui/framework/routing.h"

// Binds the page to its sheet and slot, fills the shared controls and runs the page's init handler.
void PageOnInitDialog(Dialog page, const PROPSHEETPAGEW& description, Slot slot);
void PageFillSavedSettingsCombo(SheetContext& sheet, Dialog page);

// The About button, the saved settings and the constraint check; other commands go to the page's command handler.
void PageOnCommand(Dialog page, WPARAM wParam, LPARAM lParam, const PageRouting& routing);

void PageOnDestroy(Dialog page, Slot slot);  // the page's state goes too

// The caption of the preview and the logo can be clicked. The position is the message's lParam.
void PageOnMouseMove(Dialog page, LPARAM position);
void PageOnLButtonDown(Dialog page, LPARAM position);
void PageOnLButtonUp(Dialog page, LPARAM position);
bool PageHitTestLinkControl(Dialog page, LPARAM position);  // on the logo
void PageShowHandCursor(Dialog page, bool isHot);           // or again the cursor that it has replaced
