#include "ui/pages/watermarks/watermark_page.h"

#include <algorithm>
#include <tuple>

#include "config/config_language.h"
#include "config/config_watermarks.h"
#include "config/store/printer_access.h"
#include "driver/devmode/watermark_list.h"
#include "driver/devmode/watermark_output.h"
#include "ids/help.h"
#include "ids/page_texts.h"
#include "ids/strings.h"
#include "ids/watermark_controls.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/controls/number_edits.h"
#include "ui/framework/messages.h"
#include "ui/framework/routing.h"
#include "ui/framework/sheet_pages.h"
#include "ui/framework/sheet_watermarks.h"
#include "ui/pages/watermarks/watermark_editor.h"
#include "ui/pages/watermarks/watermark_preview_setup.h"

namespace {

constexpr LONG kNoWatermark = -1;

struct WatermarksState {
    std::vector<WatermarkRecord> removed;  // their files stay until the list is saved without them
    bool hasSaveFailed = false;            // the next apply tries again, even of an unchanged page
};

ItemList List(Dialog page) { return page.listBox(IDC_WATERMARK_LIST); }
LONG Selected(Dialog page) { return List(page).selectedData(); }
void Redraw(Dialog page) { UiInvalidateControl(page, IDC_WATERMARK_PREVIEW); }

bool IsListChanged(SheetContext& sheet) {
    return !std::ranges::equal(SheetWatermarks(sheet), ConfigGetWatermarks(*sheet.config));
}

// Settings without a watermark may still hold the file name of the one before.
LONG InSettings(const SheetContext& sheet) {
    const PrivateDevmode& settings = sheet.devmode->priv;
    return settings.ulWMType ? WatermarkFindRecord(sheet.watermarks, settings) : kNoWatermark;
}

// Settings for the XPS pipeline hold the lettering. It may be from a print ticket, or from before the watermark was
// changed for another document.
void ListWatermarkOfSettings(SheetContext& sheet) {
    const PrivateDevmode& settings = sheet.devmode->priv;
    if (!ConfigIsXpsPipeline(*sheet.config) || !(settings.ulWMType & WatermarkFlag::text)) return;
    if (InSettings(sheet) == kNoWatermark)
        sheet.watermarks.insert(sheet.watermarks.end() - 1, ReadTextWatermark(settings));
}

// A print ticket may ask for pages that neither button stands for. That stays until one of them is checked.
SHORT ChosenPages(Dialog page) {
    if (page[IDC_WATERMARK_EVERY_PAGE].isChecked()) return WatermarkPages::all;
    if (page[IDC_WATERMARK_FIRST_PAGE_ONLY].isChecked()) return WatermarkPages::first;
    return page.devmode().priv.sWMPages;
}

// The settings' choice. Without a watermark it says nothing about the next one.
void ShowChoice(Dialog page) {
    const LONG index = InSettings(page.sheet());
    const SHORT pages = index == kNoWatermark ? SHORT{WatermarkPages::all} : page.devmode().priv.sWMPages;
    List(page).selectData(index);
    page[IDC_WATERMARK_EVERY_PAGE].check(pages == WatermarkPages::all);
    page[IDC_WATERMARK_FIRST_PAGE_ONLY].check(pages == WatermarkPages::first);
}

// The editor has no pictures.
bool IsEditable(Dialog page, LONG index) {
    return index != kNoWatermark && page.sheet().watermarks.at(index).WMType != WatermarkImage;
}

void WatermarkPageEnableControls(Dialog page) {
    const bool hasWatermark = Selected(page) != kNoWatermark;
    page.enable(
        {IDC_WATERMARK_DELETE, IDC_WATERMARK_PAGES_GROUP, IDC_WATERMARK_EVERY_PAGE, IDC_WATERMARK_FIRST_PAGE_ONLY},
        hasWatermark);
    page[IDC_WATERMARK_EDIT].enable(IsEditable(page, Selected(page)));
    page.show({IDC_WATERMARK_HINT}, !hasWatermark);  // in the place of the preview
}

// After a change of the sheet's list.
void FillList(Dialog page, LONG selected) {
    WatermarkCompactList(page.sheet().watermarks);
    WatermarkFillList(page, IDC_WATERMARK_LIST, ListedWatermarks::allAndNone);
    List(page).select(selected == kNoWatermark ? ItemList::kNone : List(page).findData(selected));
}

void WatermarkPageUpdateChanged(Dialog page) {
    SheetContext& sheet = page.sheet();
    const PrivateDevmode& settings = sheet.devmode->priv;
    const bool hasWatermark = Selected(page) != kNoWatermark;
    page.setChanged(IsListChanged(sheet) || Selected(page) != InSettings(sheet) ||
                    (hasWatermark && ChosenPages(page) != settings.sWMPages) ||
                    settings.extension.metric != sheet.savedDevmode.priv.extension.metric);
}

// An unchanged page leaves the watermark where the settings have it. That may be another place than the list's: from a
// print ticket, or from before the watermark was moved for another document.
void WatermarkPagePaintPreview(Dialog page) {
    if (Selected(page) == kNoWatermark) return;
    WatermarkRecord shown = page.sheet().watermarks.at(Selected(page));
    if (!page.isChanged()) MoveToPlaceInSettings(shown, page.devmode().priv);
    WatermarkPaintPreview(page, IDC_WATERMARK_PREVIEW, shown);
}

// Applying

// A watermark may have come with somebody else's settings file and name any file at all: only the driver's copies go.
void DeleteImageCopy(const WatermarkRecord& record, const PrinterConfiguration& configuration) {
    const bool printsCopy = ConfigIsXpsPipeline(configuration) && record.WMBmp;
    const WCHAR* const file = printsCopy ? record.WMImageName : record.WMImageBmpName;
    if (ConfigIsOwnFile(configuration, file)) DeleteFileW(file);
}

void DeleteFilesOfRemoved(Dialog page) {
    for (WatermarkRecord& record : std::exchange(page.state<WatermarksState>().removed, {})) {
        WatermarkRemoveFiles(record, page.config());
        if (record.WMType == WatermarkImage) DeleteImageCopy(record, page.config());
    }
}

// What another sheet has saved since this one was opened.
void TakeOverSavedList(Dialog page) {
    SheetContext& sheet = page.sheet();
    const std::vector<WatermarkRecord> read = sheet.config->watermarks;
    ConfigReloadWatermarks(*sheet.config);
    FillList(page, WatermarkFollowSaved(sheet.watermarks, read, ConfigGetWatermarks(*sheet.config), Selected(page)));
}

void RestoreSaved(WatermarkRecord& record, const PrinterConfiguration& configuration) {
    for (const WatermarkRecord& saved : ConfigGetWatermarks(configuration))
        if (FieldText(saved.WMFileName) == FieldText(record.WMFileName)) record = saved;
}

// Tried with the list as it was saved.
bool CanSaveList(PrinterConfiguration& configuration) {
    return ConfigStoreWatermarks(configuration, ConfigGetWatermarks(configuration));
}

// Other documents print the watermark too, so a changed one gets its new overlay at once. Without that, or when the
// list would not have the change, it stays as it was saved, and the result is false.
bool FinishEdit(const SheetContext& sheet, WatermarkRecord& record) {
    const bool isOnXpsPipeline = ConfigIsXpsPipeline(*sheet.config);
    if (record.WMChanged && *record.WMFileName && !isOnXpsPipeline) {
        if (CanSaveList(*sheet.config) && MakeWatermarkReady(sheet, record)) return true;
        RestoreSaved(record, *sheet.config);
        std::ignore = MakeWatermarkReady(sheet, record);  // one of its two files may show the change
        return false;
    }
    if (std::exchange(record.WMChanged, 0) && isOnXpsPipeline) {
        WatermarkRemoveFiles(record, *sheet.config);
        std::ranges::fill(record.WMFontFile, WCHAR{});
    }
    return true;
}

// One that came with saved settings has lost a font that this computer lacks. The saved list would end before it.
void ProvideFont(WatermarkRecord& record) {
    if (record.WMType == WatermarkText && !*record.WMFace) SetFieldText(record.WMFace, DefaultTextWatermark().WMFace);
}

void WriteNoWatermark(PrivateDevmode& settings) {
    ClearWatermark(settings);
    settings.sWMResolution = 0;
}

// False when the document's watermark lacks its overlay.
bool WriteChoice(Dialog page) {
    PrivateDevmode& settings = page.devmode().priv;
    if (Selected(page) == kNoWatermark) {
        WriteNoWatermark(settings);
        return true;
    }
    settings.sWMPages = ChosenPages(page);
    return ApplyWatermarkToDevmode(page.sheet(), page.sheet().watermarks.at(Selected(page)));
}

// False when there is news that is not saved.
bool SaveList(Dialog page) {
    SheetContext& sheet = page.sheet();
    if (IsListChanged(sheet) && !ConfigStoreWatermarks(*sheet.config, SheetWatermarks(sheet))) return false;
    DeleteFilesOfRemoved(page);
    return true;
}

void ApplyChanges(Dialog page) {
    SheetContext& sheet = page.sheet();
    TakeOverSavedList(page);
    bool isEditFinished = true;
    for (WatermarkRecord& record : SheetWatermarks(sheet)) {
        ProvideFont(record);
        if (!FinishEdit(sheet, record)) isEditFinished = false;
    }
    const bool isReady = WriteChoice(page);
    const bool isSaved = SaveList(page);
    page.state<WatermarksState>().hasSaveFailed = !isSaved;
    SheetApplyPage(sheet, Slot::watermarks);
    if (isReady && isSaved && isEditFinished) return;
    UiShowErrorMessage(page, page.config(), IDS_PAGE_WATERMARKS,
                       !isSaved   ? IDS_WATERMARKS_NOT_SAVED
                       : !isReady ? IDS_WATERMARK_NOT_MADE
                                  : IDS_WATERMARK_NOT_CHANGED);
}

// What failed before is tried again, even of an unchanged page.
bool HasWork(Dialog page) {
    SheetContext& sheet = page.sheet();
    const LONG index = InSettings(sheet);
    return page.isChanged() || page.state<WatermarksState>().hasSaveFailed ||
           (index != kNoWatermark && !IsWatermarkReady(sheet, sheet.watermarks.at(index)));
}

void WatermarkPageApply(Dialog page) {
    if (HasWork(page)) ApplyChanges(page);
    ShowChoice(page);
    WatermarkPageEnableControls(page);
}

// What was changed here waits for OK or Apply. An unchanged page shows the settings as they are now: a template may
// have been used meanwhile. That also takes the watermark from a changed page, and the next one is for every page
// again.
void OnSetActive(Dialog page) {
    const bool hasNone = Selected(page) == kNoWatermark && InSettings(page.sheet()) == kNoWatermark;
    if (!page.isChanged() || hasNone) ShowChoice(page);
    WatermarkPageEnableControls(page);
    Redraw(page);
}

// The buttons

// Placement, position and transparency are not in the overlay: the render module gets them with each job.
bool HaveSameOverlay(const WatermarkRecord& left, const WatermarkRecord& right) {
    const auto look = [](const WatermarkRecord& record) {
        return std::tuple(FieldText(record.WMString), record.WMAngle, FieldText(record.WMFace), record.WMCharSet,
                          record.WMBold, record.WMItalic, record.WMSize, record.WMOutline, record.WMColor, record.WMRTL,
                          FieldText(record.WMImageName), record.WMScaleX, record.WMScaleY);
    };
    return look(left) == look(right);
}

// The apply keeps them, or deletes them when they no longer show the watermark.
void TakeOverFiles(WatermarkRecord& edited, const WatermarkRecord& before) {
    SetFieldText(edited.WMFileName, FieldText(before.WMFileName));
    SetFieldText(edited.WMColorFile, FieldText(before.WMColorFile));
    SetFieldText(edited.WMFontFile, FieldText(before.WMFontFile));
    edited.WMWidth = before.WMWidth;
    edited.WMHeight = before.WMHeight;
    edited.WMResolution = before.WMResolution;
    edited.WMChanged = before.WMChanged || !HaveSameOverlay(edited, before);
}

void ShowList(Dialog page, LONG selected) {
    FillList(page, selected);
    WatermarkPageEnableControls(page);
    List(page).focus();
    Redraw(page);
}

// The empty record at the end of the list stands for a new watermark.
void WatermarkPageEdit(Dialog page, LONG index) {
    if (!IsEditable(page, index)) return;
    const WatermarkRecord before = page.sheet().watermarks.at(index);
    std::optional<WatermarkRecord> edited = AskForWatermark(page, before);
    if (!edited) return;
    TakeOverFiles(*edited, before);
    page.sheet().watermarks.at(index) = *edited;
    ShowList(page, index);
}

void DeleteSelected(Dialog page) {
    if (Selected(page) == kNoWatermark) return;
    WatermarkRecord& record = page.sheet().watermarks.at(Selected(page));
    page.state<WatermarksState>().removed.push_back(record);
    record.WMType = WatermarkNone;
    ShowList(page, kNoWatermark);
}

void OnCommand(Dialog page, WPARAM command) {
    switch (command) {
        case MAKEWPARAM(IDC_WATERMARK_LIST, LBN_SELCHANGE):
            WatermarkPageEnableControls(page);
            return Redraw(page);
        case MAKEWPARAM(IDC_WATERMARK_NEW, BN_CLICKED):
            return WatermarkPageEdit(page, static_cast<LONG>(SheetWatermarks(page.sheet()).size()));
        case MAKEWPARAM(IDC_WATERMARK_EDIT, BN_CLICKED):
        case MAKEWPARAM(IDC_WATERMARK_LIST, LBN_DBLCLK):
            return WatermarkPageEdit(page, Selected(page));
        case MAKEWPARAM(IDC_WATERMARK_DELETE, BN_CLICKED):
            return DeleteSelected(page);
        case MAKEWPARAM(IDC_WATERMARK_EVERY_PAGE, BN_CLICKED):
        case MAKEWPARAM(IDC_WATERMARK_FIRST_PAGE_ONLY, BN_CLICKED):
            return Redraw(page);
    }
}

}  // namespace

std::span<WatermarkRecord> SheetWatermarks(SheetContext& sheet) {
    return std::span(sheet.watermarks).first(sheet.watermarks.size() - 1);
}

void WatermarkFillList(Dialog dialog, int listId, ListedWatermarks listed) {
    const ItemList list = dialog.listBox(listId);
    list.clear();
    if (listed == ListedWatermarks::allAndNone) list.add(dialog.plainString(IDS_WATERMARK_NONE), kNoWatermark);
    const bool listsAll = listed == ListedWatermarks::allAndNone || ConfigIsXpsPipeline(dialog.config());
    LONG index = 0;
    for (const WatermarkRecord& record : SheetWatermarks(dialog.sheet())) {
        if (listsAll || *record.WMFileName) list.add(FieldText(record.WMString), index);
        ++index;
    }
}

void WatermarkPageInit(Dialog page) {
    page.setOwnTexts({IDC_WATERMARK_GROUP, IDC_WATERMARK_PREVIEW_GROUP, IDC_WATERMARK_HINT});
    page.setLabels({{IDC_WATERMARK_LIST_LABEL, IDS_WATERMARK_LIST}});
    page.setTexts({{IDC_WATERMARK_NEW, IDS_BUTTON_NEW},
                   {IDC_WATERMARK_EDIT, IDS_BUTTON_EDIT},
                   {IDC_WATERMARK_DELETE, IDS_BUTTON_DELETE},
                   {IDC_WATERMARK_PAGES_GROUP, IDS_WATERMARK_PAGES},
                   {IDC_WATERMARK_EVERY_PAGE, IDS_WATERMARK_EVERY_PAGE},
                   {IDC_WATERMARK_FIRST_PAGE_ONLY, IDS_WATERMARK_FIRST_PAGE_ONLY}});

    ListWatermarkOfSettings(page.sheet());
    WatermarkFillList(page, IDC_WATERMARK_LIST, ListedWatermarks::allAndNone);
    ShowChoice(page);
    WatermarkPageEnableControls(page);
    List(page).focus();
}

void WatermarkPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    OnCommand(page, wParam);
    WatermarkPageUpdateChanged(page);
}

void WatermarkPageSpin(Dialog page, WORD code, int barId) {
    if (barId == IDC_WATERMARK_TRANSPARENCY_SPIN) UiSpinIntEdit(page, code, IDC_WATERMARK_TRANSPARENCY, 0, 100);
}

INT_PTR CALLBACK WatermarkPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {.slot = Slot::watermarks,
                                            .helpTopic = HELP_WATERMARKS_PAGE,
                                            .commands = Commands::own,
                                            .onSetActive = OnSetActive,
                                            .onApply = WatermarkPageApply,
                                            .onPaint = WatermarkPagePaintPreview};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
