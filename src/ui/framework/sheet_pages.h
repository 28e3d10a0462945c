// What the pages of a sheet do together: they are added, applied, and shown anew.
#pragma once

#include <span>

#include "ui/framework/controls/dialog.h"

struct PageTableEntry {
    Slot slot = Slot::none;
    WORD titleId = 0;
    WORD documentTemplate = 0;  // 0: the page is not on that sheet
    WORD deviceTemplate = 0;
    DLGPROC dialogProc = nullptr;
    PageCommandHandler onCommand = nullptr;
    PageHandler onInit = nullptr;
    PageFeatureControls features = {};
};

// All that the framework knows of the driver's pages.
struct SheetPages {
    std::span<const PageTableEntry> table = {};
    PageTableEntry aboutPage = {};          // for a sheet that would otherwise be empty
    DLGPROC aboutDialogProc = nullptr;      // behind the About button of any page
    std::span<const DWORD> popupHelp = {};  // pairs that count before those of HelpPopupIdTable
};

// The context stays in the sheet's UserData from now on. Returns 1, or 0 when the service refused a page.
LONG SheetAddPages(OwnedSheetContext context, PROPSHEETUI_INFO& service, const SheetPages& pages);
void SheetSetPageActivationContext(PROPSHEETPAGEW& page);  // for common controls 6, where Windows has them

// A page calls it when it has stored its values. The last changed page to do so reports the sheet's result.
void SheetApplyPage(SheetContext& sheet, Slot slot);

// Writes the names of the profile and the screen into the printer's settings file. One that has been empty since the
// last apply is left out: it may be one that could not be read.
void SheetStoreColorFiles(const SheetContext& sheet);

// Shows the sheet's settings anew on those open pages that read them from the record, after all of it was replaced.
void SheetRefreshPages(SheetContext& sheet, bool changed);
