#include "legacy/overlays/header_footer_page.h"

#include "config/config_language.h"
#include "driver/printing/header_footer.h"
#include "ids/dialogs.h"
#include "ids/header_footer_page.h"
#include "ids/help.h"
#include "ids/ticket_texts.h"
#include "legacy/common/help_icons.h"
#include "legacy/common/spare_room.h"
#include "legacy/overlays/header_footer_controls.h"
#include "legacy/overlays/overlay_info_dialog.h"
#include "legacy/overlays/overlay_list.h"
#include "ui/framework/routing.h"
#include "ui/framework/sheet_choices.h"
#include "ui/pages/previews/preview_panel.h"

namespace {

constexpr int kHelpIcons[] = {IDC_OVERLAY_NO_HEADER, IDC_OVERLAY_NO_SECOND};

// The choices are values of OverlayMode, and these two.
constexpr LONG kHeaderFooter = 21;
constexpr LONG kOverlayAndHeaderFooter = 22;

enum Offer : DWORD { withOverlay = 1, withCreation = 4, withHeaderFooter = 8, withBoth = 16 };
constexpr ComboRow OverlayChoiceTable[] = {
    {kAlways, IDS_PT_OVERLAY_NONE, OverlayMode::none},
    {withCreation, IDS_PT_OVERLAY_CREATE, OverlayMode::create},
    {withOverlay, IDS_PT_OVERLAY_INCLUDE, OverlayMode::over},
    {withHeaderFooter, IDS_OVERLAY_HEADER_FOOTER, kHeaderFooter},
    {withBoth, IDS_OVERLAY_AND_HEADER_FOOTER, kOverlayAndHeaderFooter},
};

struct OverlaysState {
    bool hasRemoved = false;
};

ItemList Choices(Dialog page) { return page.comboBox(IDC_OVERLAY_CHOICE); }
bool HasHeaderFooter(LONG choice) { return choice == kHeaderFooter || choice == kOverlayAndHeaderFooter; }
bool ListsOverlays(Dialog page) { return page.listBox(IDC_OVERLAY_LIST).count() > 0; }

const OverlayFileEntry* SelectedOverlay(Dialog page) {
    return OverlayGetSelectedEntry(page.sheet(), Slot::headerFooter, IDC_OVERLAY_LIST);
}

bool OverlaysHavePictures(const SheetContext& sheet) {
    return ConfigIsImageOutput(*sheet.config) && !sheet.renderLibraryPath.empty() && !sheet.overlayLibraryPath.empty();
}

LONG ChoiceInSettings(const PrivateDevmode& settings) {
    if (WantsHeaderAndFooter(settings))
        return settings.sOverlay == OverlayMode::over ? kHeaderFooter : kOverlayAndHeaderFooter;
    return settings.sOverlay == OverlayMode::create ? LONG{OverlayMode::none} : settings.sOverlay;
}

DWORD OverlayChoiceMask(Dialog page) {
    const bool allowsHeaderFooter = CanPrintHeaderAndFooter(page.config()) && !SheetIsBookletOn(page.sheet());
    DWORD mask = 0;
    SetFlag(mask, withOverlay, ListsOverlays(page));
    SetFlag(mask, withCreation, page.sheet().accessDenied);
    SetFlag(mask, withHeaderFooter, allowsHeaderFooter);
    SetFlag(mask, withBoth, allowsHeaderFooter && ListsOverlays(page));
    return mask;
}

// Without an item for that choice the first is selected.
void FillChoices(Dialog page, LONG choice) {
    UiFillComboFromTable(page, IDC_OVERLAY_CHOICE, OverlayChoiceTable, OverlayChoiceMask(page));
    Choices(page).selectData(choice);
    page[IDC_OVERLAY_NO_HEADER].offer(CanPrintHeaderAndFooter(page.config()) && SheetIsBookletOn(page.sheet()));
    EnableHeaderFooterControls(page, HasHeaderFooter(Choices(page).selectedData()));
}

void OverlayPageEnableControls(Dialog page) {
    const bool mayChange = !page.sheet().noPermission;
    page[IDC_OVERLAY_CHOICE].enable(mayChange);
    page[IDC_OVERLAY_LIST_LABEL].enable(ListsOverlays(page));
    page.enable({IDC_OVERLAY_LIST, IDC_OVERLAY_INFO, IDC_OVERLAY_PREVIEW, IDC_OVERLAY_REMOVE},
                ListsOverlays(page) && mayChange);
}

bool OverlayChoiceChanged(Dialog page) {
    const PrivateDevmode& settings = page.devmode().priv;
    const LONG choice = Choices(page).selectedData();
    if (choice == OverlayMode::create || choice != settings.sOverlay) return true;  // so always with a header or footer
    if (choice != OverlayMode::over) return false;
    const WideView file = FieldText(settings.wcOverlayFile);
    const OverlayFileEntry* const overlay = SelectedOverlay(page);
    return file == kHeaderFooterOverlay || (overlay && FieldText(overlay->wcFileName) != file);
}

void HeaderFooterPageUpdateChanged(Dialog page) {
    const DevmodeExtension& settings = page.devmode().priv.extension;
    const DevmodeExtension& saved = page.sheet().savedDevmode.priv.extension;
    page.setChanged(OverlayChoiceChanged(page) || page.state<OverlaysState>().hasRemoved ||
                    HeaderFooterTextChanged(settings, saved) || HeaderFooterFontChanged(settings, saved));
}

// The media page may have switched booklets on or off.
void HeaderFooterPageSetActive(Dialog page) {
    if (page.sheet().slot(Slot::media).active) {
        FillChoices(page, Choices(page).selectedData());
        HeaderFooterPageUpdateChanged(page);
    }
    RedrawPreview(page);
}

// The file stays.
void RemoveOverlay(Dialog page) {
    SheetContext& sheet = page.sheet();
    const OverlayFileEntry* const overlay = SelectedOverlay(page);
    if (!overlay) return;
    sheet.overlays.erase(sheet.overlays.begin() + (overlay - sheet.overlays.data()));
    page.state<OverlaysState>().hasRemoved = true;
    OverlayFillList(sheet, Slot::headerFooter);
    FillChoices(page, Choices(page).selectedData());
    page.listBox(IDC_OVERLAY_LIST).select(0);
    OverlayPageEnableControls(page);
}

void OnCommand(Dialog page, WPARAM command) {
    switch (command) {
        case MAKEWPARAM(IDC_OVERLAY_CHOICE, CBN_SELCHANGE):
            return EnableHeaderFooterControls(page, HasHeaderFooter(Choices(page).selectedData()));
        case MAKEWPARAM(IDC_OVERLAY_INFO, BN_CLICKED):
        case MAKEWPARAM(IDC_OVERLAY_PREVIEW, BN_CLICKED):
        case MAKEWPARAM(IDC_OVERLAY_LIST, LBN_DBLCLK):
            if (const OverlayFileEntry* const overlay = SelectedOverlay(page))
                ShowOverlayInfo(page, *overlay, OverlaysHavePictures(page.sheet()));
            return;
        case MAKEWPARAM(IDC_OVERLAY_REMOVE, BN_CLICKED):
            return RemoveOverlay(page);
        default:
            return OnHeaderFooterCommand(page, command);
    }
}

bool OnMessage(Dialog page, UINT message, WPARAM, LPARAM lParam) {
    if (message != WM_DRAWITEM) return false;
    HeaderFooterPageDrawItem(page, *reinterpret_cast<const DRAWITEMSTRUCT*>(lParam));
    return true;
}

// Settings that make an overlay are shown as settings without one, and get the switch that those have.
void RestoreGrayConversion(PrivateDevmode& settings, const PrinterConfiguration& configuration) {
    constexpr DWORD kImageGrayConvert = 0x1;
    if (!ConfigIsXpsPipeline(configuration) && ConfigIsImageOutput(configuration) &&
        ConfigHasColorOption(configuration) && ConfigHasImageGrayConvert(configuration))
        settings.ulLanguageFeatures |= kImageGrayConvert;
}

}  // namespace

void HeaderFooterPageInit(Dialog page) {
    const SheetContext& sheet = page.sheet();
    PrivateDevmode& settings = page.devmode().priv;
    if (settings.sOverlay == OverlayMode::create) RestoreGrayConversion(settings, page.config());

    HideHelpIcons(page, kHelpIcons);
    page.setOwnTexts({IDC_OVERLAY_GROUP, IDC_OVERLAY_INFO, IDC_OVERLAY_PREVIEW, IDC_OVERLAY_REMOVE});
    page.setOwnLabels({IDC_OVERLAY_CHOICE_LABEL, IDC_OVERLAY_LIST_LABEL});
    page[OverlaysHavePictures(sheet) ? IDC_OVERLAY_INFO : IDC_OVERLAY_PREVIEW].show(false);
    InitHeaderFooterControls(page);
    if (!CanPrintHeaderAndFooter(page.config()))
        TakeRoomOf(page, IDC_HEADER_GROUP, {IDC_OVERLAY_GROUP, IDC_OVERLAY_LIST});

    OverlayFillList(sheet, Slot::headerFooter);
    OverlaySelectByFileName(sheet, Slot::headerFooter, IDC_OVERLAY_LIST, FieldText(settings.wcOverlayFile));
    FillChoices(page, ChoiceInSettings(settings));
    OverlayPageEnableControls(page);
}

void HeaderFooterPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    OnCommand(page, wParam);
    HeaderFooterPageUpdateChanged(page);
}

INT_PTR CALLBACK HeaderFooterPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {.slot = Slot::headerFooter,
                                            .helpTopic = IDH_OVERLAYS_PAGE,
                                            .onSetActive = HeaderFooterPageSetActive,
                                            .onPaint = PageOnPaint,
                                            .onMessage = OnMessage,
                                            .helpIcons = kHelpIcons};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
