#include "legacy/media/custom_size_page.h"

#include "config/config_papers.h"
#include "driver/install/custom_forms.h"
#include "driver/install/directory_service.h"
#include "ids/custom_size_page.h"
#include "ids/dialogs.h"
#include "ids/help.h"
#include "ids/legacy_controls.h"
#include "legacy/common/paper_lists.h"
#include "legacy/media/custom_size_dialog.h"
#include "legacy/media/media_controls.h"
#include "legacy/media/media_settings.h"
#include "pal/lengths.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/messages.h"
#include "ui/framework/routing.h"
#include "ui/framework/sheet_pages.h"
#include "ui/pages/previews/preview_panel.h"

namespace {

ItemList List(Dialog page) { return page.listBox(IDC_SIZES_LIST); }

// Sizes that could not be read would be lost with the first new one.
bool IsEditable(Dialog page) {
    return ConfigSupportsCustomMediaSize(page.config()) && !page.sheet().noPermission &&
           !page.config().unread.userSizes;
}

void CustomSizePageEnableButtons(Dialog page) {
    page[IDC_SIZES_NEW].enable(IsEditable(page));
    page.enable({IDC_SIZES_EDIT, IDC_SIZES_DELETE}, IsEditable(page) && List(page).count() > 0);
}

void CustomSizePageFillList(Dialog page, LONG selected) {
    List(page).clear();
    for (LONG size = 0; size < ConfigGetUserCustomSizeCount(page.config()); ++size)
        List(page).add(ConfigFormatUserCustomSizeLabel(page.config(), size), size);
    List(page).select(selected);
    CustomSizePageEnableButtons(page);
}

// A custom paper's id is its place in the list. So it changes with each size that comes or goes before it, and the
// document's paper has to follow.
void KeepDocumentsPaper(Dialog page, LONG size, LONG change) {
    const SheetContext& sheet = page.sheet();
    const SHORT paperId = sheet.devmode->pub.dmPaperSize;
    const LONG place = paperId - kFirstCustomPaperId;
    const LONG formerCount = static_cast<LONG>(page.config().customPapers.size()) - change;
    if (place < size || place >= formerCount) return;
    const bool isDeleted = change < 0 && place == size;
    StorePaper(sheet, isDeleted ? LocaleGetDefaultPaperSize() : static_cast<SHORT>(paperId + change));
}

// An edited size keeps its place, but maybe not its name. The sizes after a deleted one keep their names.
void RefillMediaPage(Dialog page) {
    const ItemList papers = page.comboBox(IDC_MEDIA_PAPER);
    const WideText chosen = papers.selectedText();
    const int formerRow = papers.selection();
    const int formerCount = papers.count();
    MediaPageFillPaperSizes(page, IDC_MEDIA_PAPER, IDC_MEDIA_PAPER_LABEL, Papers::all);
    const int row = papers.count() == formerCount ? formerRow : papers.findText(chosen);
    MediaPageSelectPaper(page, papers.itemData(row));
    MediaPageCheckChanged(page);
}

void RefillPaperPage(Dialog page) {
    for (const int id : {IDC_PAPER_TARGET, IDC_PAPER_FRONT_SIZE, IDC_PAPER_BACK_SIZE}) {
        const ItemList papers = page.comboBox(id);
        const WideText chosen = papers.selectedText();
        const bool offersPagePaper = papers.itemData(0) == kPagePaper;
        MediaPageFillPaperSizes(page, id, 0, Papers::standard);
        if (offersPagePaper) InsertPagePaperEntry(page, id);
        papers.select(std::max(papers.findText(chosen), 0));
    }
}

void CustomSizePageRefreshPaperCombos(const SheetContext& sheet) {
    if (sheet.slot(Slot::media).active) RefillMediaPage(PageInSlot(sheet, Slot::media));
    if (sheet.slot(Slot::paper).active) RefillPaperPage(PageInSlot(sheet, Slot::paper));
}

void ShowChangedSizes(Dialog page, LONG selected) {
    CustomSizePageFillList(page, selected);
    CustomSizePageRefreshPaperCombos(page.sheet());
    RedrawPreview(page);
}

void CustomSizePageEditSize(Dialog page, LONG size) {
    if (size == ItemList::kNone || !IsEditable(page)) return;
    const bool isNew = size == ConfigGetUserCustomSizeCount(page.config());
    if (!AskForCustomSize(page, size)) return;
    if (isNew) KeepDocumentsPaper(page, size, 1);
    ShowChangedSizes(page, size);
}

void DeleteSize(Dialog page) {
    const LONG size = List(page).selectedData();
    ConfigDeleteUserCustomSize(page.config(), size);
    KeepDocumentsPaper(page, size, -1);
    ShowChangedSizes(page, 0);
    if (List(page).count() == 0) page[IDC_SIZES_NEW].focus();
}

void OnCommand(Dialog page, WPARAM command) {
    switch (command) {
        case MAKEWPARAM(IDC_SIZES_NEW, BN_CLICKED):
            return CustomSizePageEditSize(page, ConfigGetUserCustomSizeCount(page.config()));
        case MAKEWPARAM(IDC_SIZES_EDIT, BN_CLICKED):
        case MAKEWPARAM(IDC_SIZES_LIST, LBN_DBLCLK):
            return CustomSizePageEditSize(page, List(page).selection());
        case MAKEWPARAM(IDC_SIZES_DELETE, BN_CLICKED):
            return DeleteSize(page);
    }
}

void CustomSizePageCheckChanged(Dialog page) { page.setChanged(ConfigUserCustomSizesChanged(page.config())); }

void PublishPaperSizes(const SheetContext& sheet) {
    RegisterUserSizes(*sheet.config);
    if (!sheet.accessDenied && !sheet.printerDataReadOnly) PublishSupportedPapers(*sheet.config);
}

}  // namespace

void CustomSizePageInit(Dialog page) {
    page.setOwnTexts({IDC_SIZES_GROUP, IDC_SIZES_NEW, IDC_SIZES_EDIT, IDC_SIZES_DELETE, IDC_SIZES_HINT});
    page.setOwnLabels({IDC_SIZES_LIST_LABEL});
    page.enable({IDC_SIZES_LIST_LABEL, IDC_SIZES_LIST, IDC_SIZES_HINT}, ConfigSupportsCustomMediaSize(page.config()));
    CustomSizePageFillList(page, 0);
}

void CustomSizePageCommand(Dialog page, WPARAM wParam, LPARAM) {
    OnCommand(page, wParam);
    CustomSizePageCheckChanged(page);
}

// Only sizes that were saved are published: the render module and the next sheet must mean the same by a paper id.
void CustomSizePageApply(Dialog page) {
    if (!page.isChanged()) return;
    SheetContext& sheet = page.sheet();
    if (!sheet.slot(Slot::media).changed) StorePaper(sheet, sheet.devmode->pub.dmPaperSize);

    const bool hasChanges = ConfigUserCustomSizesChanged(page.config());
    const bool isSaved = ConfigSaveCustomSizes(page.config());
    if (hasChanges && isSaved) PublishPaperSizes(sheet);
    if (hasChanges && !isSaved) UiShowErrorMessage(page, page.config(), IDS_PAGE_CUSTOM_SIZES, IDS_SIZES_NOT_SAVED);
    SheetApplyPage(sheet, Slot::customSizes);
}

INT_PTR CALLBACK CustomSizePageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {.slot = Slot::customSizes,
                                            .helpTopic = IDH_CUSTOM_PAGE,
                                            .checksConstraints = true,
                                            .onSetActive = RedrawPreview,
                                            .onApply = CustomSizePageApply,
                                            .onPaint = PageOnPaint};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
