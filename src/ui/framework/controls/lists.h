// Filling combo boxes from tables and from the printer's description, and finding their items again.
#pragma once

#include "ui/framework/controls/dialog.h"

constexpr LONG kNoWindow = -2;  // what reads or selects an item returns for a page that does not exist

// A row is listed when its flags and the filter have a bit in common.
constexpr DWORD kAlways = 0xFFFFFFFF;
struct ComboRow {
    DWORD flags;
    DWORD stringId;
    LONG data;
};
void UiFillComboFromTable(Dialog dialog, int comboId, std::span<const ComboRow> table, DWORD filter = kAlways);

// As ItemList does it, but with kNoWindow.
LONG UiSelectComboItemByData(HWND dialog, int comboId, LONG data);
LONG UiSelectListItemByData(HWND dialog, int listId, LONG data);
LONG UiGetComboSelectedData(HWND dialog, int comboId);
LONG UiGetListSelectedData(HWND dialog, int listId);

// What the user has chosen in a combo box of an active page. Until the page is active, the settings' value counts.
LONG SheetGetChoice(const SheetContext& sheet, Slot slot, int comboId, LONG inSettings);

// So it is with the paper and its orientation, on the older media page.
struct DocumentPaper {
    LONG index;  // in the whole list
    SHORT orientation;
};
DocumentPaper SheetGetDocumentPaper(const SheetContext& sheet);
Margins SheetGetUnprintableMargins(const SheetContext& sheet);

// The pixels that the columns of a list view may share, so that it never needs a horizontal scroll bar.
LONG UiRoomForColumns(Dialog dialog, int listViewId);

// The first item that begins with the text, in the same letter case; 0 when there is none.
int UiFindListItemByPrefix(Dialog dialog, WideView text, int listId, bool select);

// The options that the printer offers for a feature, with their index as item data. The label, 0 for none, gets the
// string of its own id, and a colon. Both are disabled when there is nothing to choose, and hidden when there is
// nothing at all.
struct FeatureOptions {
    LONG (*count)(const PrinterConfiguration&);
    bool (*isDisabled)(const PrinterConfiguration&, LONG option);
    WideText (*displayName)(const PrinterConfiguration&, LONG option);
};
void PageFillOptionCombo(Dialog page, int comboId, int labelId, const FeatureOptions& options);
void PageFillMediaTypeCombo(Dialog page, int comboId, int labelId);
void PageFillResolutionCombo(Dialog page, int comboId, int labelId);

// The same for trays, but their item data is a value for dmDefaultSource: 1024 and 1025 for the printer's first two,
// and 257 upward for the others that are listed.
enum class CommandTrays { listed, skipped };  // those that a command of their own selects
void PageFillInputTrayCombo(Dialog page, int comboId, int labelId, CommandTrays commandTrays = CommandTrays::listed);
LONG PageGetSelectedTray(Dialog page, int comboId);               // the option; -1 for none
LONG PageGetTrayItemData(Dialog page, int comboId, LONG option);  // -1 when it is not listed

// Selects the next item, after the last the first, and notifies the dialog as the user's choice would.
void UiCycleComboSelection(Dialog dialog, WPARAM comboId);
void UiCycleComboOnClick(Dialog dialog, LPARAM position, int comboId, int pictureId);
