#include "ui/framework/controls/lists.h"

#include <algorithm>

#include "config/config_media.h"
#include "config/config_papers.h"
#include "config/model/bin_ids.h"
#include "ids/legacy_controls.h"

namespace {

// The options behind the items of a dialog's tray lists. Item data cannot tell them: it is counted anew with every
// filling, and a constraint may have withdrawn a tray since the last.
struct ListedTrays {
    std::map<int, std::vector<LONG>> byCombo;
};

void FinishOptionCombo(Dialog page, int comboId, int labelId) {
    const int count = page.comboBox(comboId).count();
    page[comboId].enable(count > 1);
    page[comboId].show(count > 0);
    if (!labelId) return;
    page.setOwnLabels({labelId});
    page[labelId].enable(count > 1);
    page[labelId].show(count > 0);
}

}  // namespace

void UiFillComboFromTable(Dialog dialog, int comboId, std::span<const ComboRow> table, DWORD filter) {
    const ItemList combo = dialog.comboBox(comboId);
    combo.clear();
    for (const ComboRow& row : table)
        if (row.flags == kAlways || filter == kAlways || (row.flags & filter))
            combo.add(dialog.plainString(row.stringId), row.data);
}

LONG UiSelectComboItemByData(HWND dialog, int comboId, LONG data) {
    return dialog ? ItemList::comboBox(dialog, comboId).selectData(data) : kNoWindow;
}

LONG UiSelectListItemByData(HWND dialog, int listId, LONG data) {
    return dialog ? ItemList::listBox(dialog, listId).selectData(data) : kNoWindow;
}

LONG UiGetComboSelectedData(HWND dialog, int comboId) {
    return dialog ? ItemList::comboBox(dialog, comboId).selectedData() : kNoWindow;
}

LONG UiGetListSelectedData(HWND dialog, int listId) {
    return dialog ? ItemList::listBox(dialog, listId).selectedData() : kNoWindow;
}

LONG SheetGetChoice(const SheetContext& sheet, Slot slot, int comboId, LONG inSettings) {
    const PageSlot& page = sheet.slot(slot);
    return page.active ? UiGetComboSelectedData(page.hwnd, comboId) : inSettings;
}

DocumentPaper SheetGetDocumentPaper(const SheetContext& sheet) {
    const DEVMODEW& settings = sheet.devmode->pub;
    const LONG inSettings = ConfigFindPaperIndexById(*sheet.config, settings.dmPaperSize);
    return {SheetGetChoice(sheet, Slot::media, IDC_MEDIA_PAPER, inSettings),
            static_cast<SHORT>(SheetGetChoice(sheet, Slot::media, IDC_MEDIA_ORIENTATION, settings.dmOrientation))};
}

Margins SheetGetUnprintableMargins(const SheetContext& sheet) {
    const DocumentPaper paper = SheetGetDocumentPaper(sheet);
    return ConfigGetMediaSizeMargins(*sheet.config, paper.index, paper.orientation);
}

// The client area would not do: it shrinks when more rows bring the vertical bar.
LONG UiRoomForColumns(Dialog dialog, int listViewId) {
    constexpr LONG kBordersAndBar = 14;  // dialog units, which grow with the screen's scaling as these do
    RECT taken = {0, 0, kBordersAndBar, 0};
    MapDialogRect(dialog, &taken);
    return dialog.listView(listViewId).width() - taken.right;
}

int UiFindListItemByPrefix(Dialog dialog, WideView text, int listId, bool select) {
    const ItemList list = dialog.listBox(listId);
    const int count = list.count();
    int index = 0;
    while (index < count && !list.itemText(index).starts_with(text))
        ++index;
    if (index >= count) index = 0;
    if (select) list.select(index);
    return index;
}

void PageFillOptionCombo(Dialog page, int comboId, int labelId, const FeatureOptions& options) {
    if (!page) return;
    const PrinterConfiguration& configuration = page.config();
    const ItemList combo = page.comboBox(comboId);
    combo.clear();
    for (LONG option = 0; option < options.count(configuration); ++option)
        if (!options.isDisabled(configuration, option)) combo.add(options.displayName(configuration, option), option);
    FinishOptionCombo(page, comboId, labelId);
}

void PageFillMediaTypeCombo(Dialog page, int comboId, int labelId) {
    PageFillOptionCombo(
        page, comboId, labelId,
        {ConfigGetMediaTypeOptionCount, ConfigIsMediaTypeOptionDisabled, ConfigGetMediaTypeOptionDisplayName});
}

void PageFillResolutionCombo(Dialog page, int comboId, int labelId) {
    PageFillOptionCombo(
        page, comboId, labelId,
        {ConfigGetResolutionOptionCount, ConfigIsResolutionOptionDisabled, ConfigGetResolutionOptionDisplayName});
}

void PageFillInputTrayCombo(Dialog page, int comboId, int labelId, CommandTrays commandTrays) {
    constexpr LONG kThirdTray = 257;
    if (!page) return;
    const PrinterConfiguration& configuration = page.config();
    const ItemList combo = page.comboBox(comboId);
    std::vector<LONG>& listed = page.state<ListedTrays>().byCombo[comboId];
    combo.clear();
    listed.clear();
    LONG further = kThirdTray;
    for (LONG tray = 0; tray < ConfigGetInputBinOptionCount(configuration); ++tray) {
        if (ConfigIsInputBinOptionDisabled(configuration, tray)) continue;
        if (commandTrays == CommandTrays::skipped && !ConfigGetInputTrayCustomCommand(configuration, tray).empty())
            continue;
        combo.add(ConfigGetInputBinOptionDisplayName(configuration, tray), tray < 2 ? kTrayByMedium + tray : further++);
        listed.push_back(tray);
    }
    FinishOptionCombo(page, comboId, labelId);
}

LONG PageGetSelectedTray(Dialog page, int comboId) {
    if (!page) return kNoWindow;
    const std::vector<LONG>& listed = page.state<ListedTrays>().byCombo[comboId];
    const int index = page.comboBox(comboId).selection();
    return index >= 0 && index < std::ssize(listed) ? listed[index] : -1;
}

LONG PageGetTrayItemData(Dialog page, int comboId, LONG option) {
    if (!page) return kNoWindow;
    const std::vector<LONG>& listed = page.state<ListedTrays>().byCombo[comboId];
    const auto found = std::ranges::find(listed, option);
    return found == listed.end() ? -1 : page.comboBox(comboId).itemData(static_cast<int>(found - listed.begin()));
}

void UiCycleComboSelection(Dialog dialog, WPARAM comboId) {
    const ItemList combo = dialog.comboBox(LOWORD(comboId));
    if (!combo.isEnabled()) return;
    const int next = combo.selection() + 1;
    combo.select(next < combo.count() ? next : 0);
    SendMessageW(dialog, WM_COMMAND, MAKEWPARAM(LOWORD(comboId), CBN_SELCHANGE),
                 reinterpret_cast<LPARAM>(combo.window()));
}

void UiCycleComboOnClick(Dialog dialog, LPARAM position, int comboId, int pictureId) {
    if (dialog[pictureId].contains(PointOf(position))) UiCycleComboSelection(dialog, comboId);
}
