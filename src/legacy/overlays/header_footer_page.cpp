/*
 * Runs the sheet page on which the user picks an overlay, header and footer, or both. Init fills
 * the list of overlays first and then the choices, which depend on that list, on the printer and
 * on booklets. Fields and font go into the settings at once, while the choice of an overlay stays
 * in the controls until StoreChoice writes it on apply. OverlaysState remembers whether the user
 * has made such a choice. After a command the page is compared with the settings again, and
 * activating or applying it first follows a change of the booklet.
 */
#include "legacy/overlays/header_footer_page.h"

#include <cstring>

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
#include "ui/framework/sheet_pages.h"
#include "ui/pages/previews/preview_panel.h"

namespace {

constexpr int kHelpIcons[] = {IDC_OVERLAY_NO_HEADER, IDC_OVERLAY_NO_SECOND};

// The choices are values of OverlayMode, and these two.
constexpr LONG kHeaderFooter = 21;
// Both are item data beside the OverlayMode values, so they must differ from those. ModeOf turns
// them into a mode before anything is stored.
constexpr LONG kOverlayAndHeaderFooter = 22;

// Bits of the mask that decides which rows of the table are offered. The row for both has its own
// bit, as it needs two conditions at once.
enum Offer : DWORD { withOverlay = 1, withCreation = 4, withHeaderFooter = 8, withBoth = 16 };
constexpr ComboRow OverlayChoiceTable[] = {
    {kAlways, IDS_PT_OVERLAY_NONE, OverlayMode::none},
    {withCreation, IDS_PT_OVERLAY_CREATE, OverlayMode::create},
    {withOverlay, IDS_PT_OVERLAY_INCLUDE, OverlayMode::over},
    {withHeaderFooter, IDS_OVERLAY_HEADER_FOOTER, kHeaderFooter},
    {withBoth, IDS_OVERLAY_AND_HEADER_FOOTER, kOverlayAndHeaderFooter},
};

// Apply resets this. A removal needs its own flag because it changes the sheet's overlays and may
// leave the settings as they are, so comparing settings would miss it.
struct OverlaysState {
    bool isChosen = false;  // by the user; else the settings keep what the page may not even be able to show
    bool hasRemoved = false;
};

ItemList Choices(Dialog page) { return page.comboBox(IDC_OVERLAY_CHOICE); }
bool UsesOverlay(LONG choice) { return choice == OverlayMode::over || choice == kOverlayAndHeaderFooter; }
bool HasHeaderFooter(LONG choice) { return choice == kHeaderFooter || choice == kOverlayAndHeaderFooter; }
bool ListsOverlays(Dialog page) { return page.listBox(IDC_OVERLAY_LIST).count() > 0; }

// Null without a selection. The pointer leads into sheet.overlays and must not be used after an
// entry is erased.
const OverlayFileEntry* SelectedOverlay(Dialog page) {
    return OverlayGetSelectedEntry(page.sheet(), Slot::headerFooter, IDC_OVERLAY_LIST);
}

// Decides both which of the two buttons stays on the page and whether the info dialog makes room
// for a picture.
bool OverlaysHavePictures(const SheetContext& sheet) {
    return ConfigIsImageOutput(*sheet.config) && !sheet.renderLibraryPath.empty() && !sheet.overlayLibraryPath.empty();
}

// Header and footer are stored as an overlay themselves. Alone they have the mode over, so over
// together with the wish for them means kHeaderFooter, and another mode means both. Settings that
// create an overlay are shown as having none.
LONG ChoiceInSettings(const PrivateDevmode& settings) {
    if (WantsHeaderAndFooter(settings))
        return settings.sOverlay == OverlayMode::over ? kHeaderFooter : kOverlayAndHeaderFooter;
    return settings.sOverlay == OverlayMode::create ? LONG{OverlayMode::none} : settings.sOverlay;
}

// The way back from ChoiceInSettings: 21 becomes over and 22 becomes bothOver, while the other
// choices are modes already.
SHORT ModeOf(LONG choice) {
    if (choice == kHeaderFooter) return OverlayMode::over;
    return choice == kOverlayAndHeaderFooter ? SHORT{OverlayMode::bothOver} : static_cast<SHORT>(choice);
}

// Counts the rows of the overlay list, so that list has to be filled before.
DWORD OverlayChoiceMask(Dialog page) {
    const bool allowsHeaderFooter = CanPrintHeaderAndFooter(page.config()) && !SheetIsBookletOn(page.sheet());
    DWORD mask = 0;
    SetFlag(mask, withOverlay, ListsOverlays(page));
    SetFlag(mask, withCreation, page.sheet().accessDenied);
    SetFlag(mask, withHeaderFooter, allowsHeaderFooter);
    SetFlag(mask, withBoth, allowsHeaderFooter && ListsOverlays(page));
    return mask;
}

// Without an item for that choice the first is selected, but a booklet keeps its overlay.
void FillChoices(Dialog page, LONG choice) {
    UiFillComboFromTable(page, IDC_OVERLAY_CHOICE, OverlayChoiceTable, OverlayChoiceMask(page));
    // With a booklet, 22 has no item. Trying over next keeps the overlay and gives up only header
    // and footer.
    if (Choices(page).selectData(choice) == ItemList::kNone && choice == kOverlayAndHeaderFooter)
        Choices(page).selectData(OverlayMode::over);
    page[IDC_OVERLAY_NO_HEADER].offer(CanPrintHeaderAndFooter(page.config()) && SheetIsBookletOn(page.sheet()));
    // Asks the list again, since the selected item may differ from the choice passed in.
    EnableHeaderFooterControls(page, HasHeaderFooter(Choices(page).selectedData()));
}

void OverlayPageEnableControls(Dialog page) {
    const bool mayChange = !page.sheet().noPermission;
    page[IDC_OVERLAY_CHOICE].enable(mayChange);
    page[IDC_OVERLAY_LIST_LABEL].enable(ListsOverlays(page));
    page.enable({IDC_OVERLAY_LIST, IDC_OVERLAY_INFO, IDC_OVERLAY_PREVIEW, IDC_OVERLAY_REMOVE},
                ListsOverlays(page) && mayChange);
}

// Writes to the settings it is given, so that OverlayChoiceChanged can try it on a copy.
void StoreChoice(Dialog page, PrivateDevmode& settings) {
    if (!page.state<OverlaysState>().isChosen) return;
    const LONG choice = Choices(page).selectedData();
    settings.sOverlay = ModeOf(choice);
    // If no overlay is selected, the stored file name stays.
    const OverlayFileEntry* const overlay = UsesOverlay(choice) ? SelectedOverlay(page) : nullptr;
    if (overlay) SetFieldText(settings.wcOverlayFile, FieldText(overlay->wcFileName));
    if (choice == OverlayMode::create) SetFieldText(settings.wcOverlayFile, {});  // a new one, not that file
    // Alone, header and footer take the first file's place. Together with an overlay they take the
    // second, and the first names the overlay.
    if (choice == kHeaderFooter) SetFieldText(settings.wcOverlayFile, kHeaderFooterOverlay);
    if (choice == kOverlayAndHeaderFooter) SetFieldText(settings.wcOverlayFile2, kHeaderFooterOverlay);
}

// The copy starts from the settings each time, so going from none to over and back to none
// compares as equal.
bool OverlayChoiceChanged(Dialog page) {
    const PrivateDevmode& settings = page.devmode().priv;
    PrivateDevmode chosen = settings;
    StoreChoice(page, chosen);
    return std::memcmp(&chosen, &settings, sizeof chosen) != 0;
}

// The fields and the font are already in the settings, so they are compared with the saved ones.
// The choice of an overlay is still only in the controls, so it is compared with the current ones.
void HeaderFooterPageUpdateChanged(Dialog page) {
    const DevmodeExtension& settings = page.devmode().priv.extension;
    const DevmodeExtension& saved = page.sheet().savedDevmode.priv.extension;
    page.setChanged(OverlayChoiceChanged(page) || page.state<OverlaysState>().hasRemoved ||
                    HeaderFooterTextChanged(settings, saved) || HeaderFooterFontChanged(settings, saved));
}

// The media page may have switched booklets on or off.
void FollowBooklet(Dialog page) {
    if (!page.sheet().slot(Slot::media).active) return;
    const bool isChosen = page.state<OverlaysState>().isChosen;
    // Until the user chooses, the settings are read anew, so their choice can return once a
    // booklet is switched off again.
    FillChoices(page, isChosen ? Choices(page).selectedData() : ChoiceInSettings(page.devmode().priv));
    HeaderFooterPageUpdateChanged(page);
}

void HeaderFooterPageSetActive(Dialog page) {
    FollowBooklet(page);
    RedrawPreview(page);
}

// Following the booklet comes first, as it can change both the selected choice and the answer of
// isChanged.
void HeaderFooterPageApply(Dialog page) {
    FollowBooklet(page);
    if (!page.isChanged()) return;
    StoreChoice(page, page.devmode().priv);
    // Only after StoreChoice, which does nothing once isChosen is reset.
    page.state<OverlaysState>() = {};
    SheetApplyPage(page.sheet(), Slot::headerFooter);
}

void OnChoice(Dialog page) {
    const LONG choice = Choices(page).selectedData();
    page.state<OverlaysState>().isChosen = true;
    // Without a selected row StoreChoice would keep the old file name. These choices are offered
    // only if the list has rows, so row 0 exists.
    if (UsesOverlay(choice) && !SelectedOverlay(page)) page.listBox(IDC_OVERLAY_LIST).select(0);
    EnableHeaderFooterControls(page, HasHeaderFooter(choice));
}

// The list can also be looked through without using an overlay.
void OnOverlaySelected(Dialog page) {
    if (UsesOverlay(Choices(page).selectedData())) page.state<OverlaysState>().isChosen = true;
}

// The file stays.
void RemoveOverlay(Dialog page) {
    SheetContext& sheet = page.sheet();
    const OverlayFileEntry* const overlay = SelectedOverlay(page);
    if (!overlay) return;
    // If the removed overlay was in use, the one selected below has to reach the settings, or
    // "none" if the list is now empty.
    OnOverlaySelected(page);
    page.state<OverlaysState>().hasRemoved = true;
    // The index comes from the entry's address and not from the row, because the list can leave
    // entries out. After this, overlay must not be used.
    sheet.overlays.erase(sheet.overlays.begin() + (overlay - sheet.overlays.data()));
    OverlayFillList(sheet, Slot::headerFooter);
    // Needs the refilled list: when the last overlay is gone, the choices that use one go too.
    FillChoices(page, Choices(page).selectedData());
    page.listBox(IDC_OVERLAY_LIST).select(0);
    OverlayPageEnableControls(page);
}

void OnCommand(Dialog page, WPARAM command) {
    switch (command) {
        case MAKEWPARAM(IDC_OVERLAY_CHOICE, CBN_SELCHANGE):
            return OnChoice(page);
        case MAKEWPARAM(IDC_OVERLAY_LIST, LBN_SELCHANGE):
            return OnOverlaySelected(page);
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

// WM_DRAWITEM counts as handled whichever control it is for, though only the swatch is drawn.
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
    // This goes into the settings at once but does not mark the page as changed, as the choice is
    // compared with these same settings.
    if (settings.sOverlay == OverlayMode::create) RestoreGrayConversion(settings, page.config());

    // Comes before FillChoices, which offers the icon about booklets again if it applies.
    HideHelpIcons(page, kHelpIcons);
    page.setOwnTexts({IDC_OVERLAY_GROUP, IDC_OVERLAY_INFO, IDC_OVERLAY_PREVIEW, IDC_OVERLAY_REMOVE});
    page.setOwnLabels({IDC_OVERLAY_CHOICE_LABEL, IDC_OVERLAY_LIST_LABEL});
    // Both buttons open the same dialog; the preview button stays if there are pictures, else the
    // info button.
    page[OverlaysHavePictures(sheet) ? IDC_OVERLAY_INFO : IDC_OVERLAY_PREVIEW].show(false);
    InitHeaderFooterControls(page);
    if (!CanPrintHeaderAndFooter(page.config()))
        TakeRoomOf(page, IDC_HEADER_GROUP, {IDC_OVERLAY_GROUP, IDC_OVERLAY_LIST});

    // The order matters: the choices depend on the rows of the list, and the controls are enabled
    // by them as well.
    OverlayFillList(sheet, Slot::headerFooter);
    OverlaySelectByFileName(sheet, Slot::headerFooter, IDC_OVERLAY_LIST, FieldText(settings.wcOverlayFile));
    FillChoices(page, ChoiceInSettings(settings));
    OverlayPageEnableControls(page);
}

// Compares after each command, even one that did nothing, so the handlers need not report changes
// themselves.
void HeaderFooterPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    OnCommand(page, wParam);
    HeaderFooterPageUpdateChanged(page);
}

INT_PTR CALLBACK HeaderFooterPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {.slot = Slot::headerFooter,
                                            .helpTopic = IDH_OVERLAYS_PAGE,
                                            .onSetActive = HeaderFooterPageSetActive,
                                            .onApply = HeaderFooterPageApply,
                                            .onPaint = PageOnPaint,
                                            .onMessage = OnMessage,
                                            .helpIcons = kHelpIcons};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
