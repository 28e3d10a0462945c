#include "legacy/media/media_page.h"

#include "config/config_language.h"
#include "config/config_media.h"
#include "config/config_papers.h"
#include "config/paper_dimensions.h"
#include "driver/install/directory_service.h"
#include "ids/dialogs.h"
#include "ids/help.h"
#include "ids/legacy_controls.h"
#include "ids/media_page.h"
#include "ids/ticket_texts.h"
#include "legacy/common/help_icons.h"
#include "legacy/common/paper_lists.h"
#include "legacy/media/custom_size_page.h"
#include "legacy/media/media_settings.h"
#include "ui/framework/controls/Painting.h"
#include "ui/framework/controls/number_edits.h"
#include "ui/framework/routing.h"
#include "ui/framework/sheet_pages.h"
#include "ui/pages/previews/page_samples.h"
#include "ui/pages/previews/preview_panel.h"

namespace {

constexpr int kHelpIcons[] = {IDC_MEDIA_NO_DUPLEX, IDC_MEDIA_NO_NUP};

constexpr DWORD kLongestCopies = 5;  // digits

constexpr ComboRow OrientationTable[] = {
    {kAlways, IDS_PT_PORTRAIT, DMORIENT_PORTRAIT},
    {kAlways, IDS_PT_LANDSCAPE, DMORIENT_LANDSCAPE},
};

ItemList PagesPerSheet(Dialog page) { return page.comboBox(IDC_MEDIA_PAGES_PER_SHEET); }
ItemList PageOrders(Dialog page) { return page.comboBox(IDC_MEDIA_PAGE_ORDER); }

void UpdatePreviewLines(Dialog page) { PagePaintPreview(page, nullptr, false); }

void DisableIfReadOnly(Dialog page) {
    if (!page.sheet().noPermission) return;
    page.enable(
        {IDC_MEDIA_PAPER, IDC_MEDIA_TRAY, IDC_MEDIA_TYPE, IDC_MEDIA_OUTPUT_BIN, IDC_MEDIA_COPIES, IDC_MEDIA_COPIES_SPIN,
         IDC_MEDIA_COLLATE, IDC_MEDIA_REVERSE_ORDER, IDC_MEDIA_ORIENTATION, IDC_MEDIA_ROTATE, IDC_MEDIA_DUPLEX_FIRST,
         IDC_MEDIA_DUPLEX_FIRST + 1, IDC_MEDIA_DUPLEX_LAST, IDC_MEDIA_PAGES_PER_SHEET, IDC_MEDIA_PAGE_ORDER,
         IDC_MEDIA_PAGE_BORDERS, IDC_MEDIA_SIGNATURE, IDC_MEDIA_SIGNATURE_SPIN, IDC_MEDIA_RIGHT_BINDING},
        false);
}

void FollowOrientation(Dialog page) {
    const LONG order = PageOrders(page).selectedData();
    MediaPageLayoutControls(page.sheet(), PagesPerSheet(page).selectedData(),
                            page.comboBox(IDC_MEDIA_ORIENTATION).selectedData());
    PageOrders(page).selectData(order);
}

void FollowPagesPerSheet(Dialog page) {
    const LONG pages = PagesPerSheet(page).selectedData();
    FollowOrientation(page);
    if (pages == 1) PageOrders(page).selectData(0);
    if (pages == 1 || pages == kBookletLayout) page[IDC_MEDIA_PAGE_BORDERS].check(false);
}

// Coming to the front

// A list that a constraint has disabled stays so.
template <typename Refill>
void RefillKeepingLock(Dialog page, int comboId, Refill refill) {
    const ItemList combo = page.comboBox(comboId);
    const bool isLocked = !combo.isEnabled() && combo.count() > 1;
    refill(combo);
    if (isLocked) combo.enable(false);
}

void RefillOptions(Dialog page, int comboId, int labelId, void (*fill)(Dialog, int, int), LONG fallback) {
    RefillKeepingLock(page, comboId, [&](const ItemList& combo) {
        const LONG option = combo.selectedData();
        fill(page, comboId, labelId);
        if (combo.selectData(option) == ItemList::kNone) combo.selectData(fallback);
    });
}

// The device-options page may have added or taken away what the lists offer.
void FollowEquipment(Dialog page) {
    const PrinterConfiguration& configuration = page.config();
    const LONG pages = PagesPerSheet(page).selectedData();
    MediaPageFillPagesPerSheet(page.sheet());
    PagesPerSheet(page).selectData(pages);
    FollowPagesPerSheet(page);

    const LONG paper = page.comboBox(IDC_MEDIA_PAPER).selectedData();
    MediaPageFillPaperSizes(page, IDC_MEDIA_PAPER, IDC_MEDIA_PAPER_LABEL, Papers::all);
    MediaPageSelectPaper(page, paper);
    RefillOptions(page, IDC_MEDIA_TYPE, IDC_MEDIA_TYPE_LABEL, PageFillMediaTypeCombo,
                  ConfigGetMediaTypeDefaultOption(configuration));
    RefillKeepingLock(page, IDC_MEDIA_TRAY, [&](const ItemList&) {
        const LONG tray = PageGetSelectedTray(page, IDC_MEDIA_TRAY);
        PageFillInputTrayCombo(page, IDC_MEDIA_TRAY, IDC_MEDIA_TRAY_LABEL);
        if (!SelectTray(page, IDC_MEDIA_TRAY, tray))
            SelectTray(page, IDC_MEDIA_TRAY, ConfigGetInputBinDefaultOption(configuration));
    });
    RefillOptions(page, IDC_MEDIA_OUTPUT_BIN, IDC_MEDIA_OUTPUT_BIN_LABEL, MediaPageFillOutputBins,
                  ConfigGetOutputBinDefaultOption(configuration));

    const SHORT duplex = ConfigSupportsDuplex(configuration) ? MediaPageGetDuplexValue(page) : DMDUP_SIMPLEX;
    MediaPageInitDuplexButtons(page);
    MediaPageSelectDuplexValue(page, duplex);
    MediaPageCheckChanged(page);
}

// A poster is chosen in a dialog of the paper page.
void FollowPoster(Dialog page) {
    MediaPageEnablePagesPerSheet(page);
    if (!IsPoster(page.devmode().priv)) return;
    PagesPerSheet(page).selectData(1);
    FollowPagesPerSheet(page);
}

void MediaPageOnSetActive(Dialog page) {
    if (page.sheet().slot(Slot::deviceOptions).active) FollowEquipment(page);
    if (page.sheet().slot(Slot::paper).active) FollowPoster(page);
    DisableIfReadOnly(page);
    RedrawPreview(page);
}

// A paper that only stands for a standard paper is fitted to that one. The target is the paper page's to show.

void ShowTarget(Dialog paperPage, std::optional<LONG> standard) {
    const ItemList targets = paperPage.comboBox(IDC_PAPER_TARGET);
    if (standard) {
        if (targets.itemData(0) == kPagePaper) targets.remove(0);
        targets.selectData(*standard);
        paperPage[IDC_PAPER_ZOOM].setNumber(100);
        paperPage[IDC_PAPER_CENTER_ON_TARGET].check();
        paperPage[IDC_PAPER_SCALE_TO_TARGET].check();
    } else {
        InsertPagePaperEntry(paperPage, IDC_PAPER_TARGET);
        targets.select(0);
    }
    paperPage.markChanged();
}

void StoreTarget(const SheetContext& sheet, std::optional<LONG> standard) {
    PrivateDevmode& settings = sheet.devmode->priv;
    settings.sScale = standard ? Scaling::fitCentered : Scaling::none;
    settings.sScaleTarget = static_cast<SHORT>(standard ? ConfigGetStandardPaperId(*sheet.config, *standard) : 0);
    const PaperDimensions size =
        standard ? GetPaperDimensions(*sheet.config, settings.sScaleTarget) : PaperDimensions{};
    settings.sTargetWidth = static_cast<SHORT>(size.width);
    settings.sTargetLength = static_cast<SHORT>(size.length);
}

void FollowPaper(Dialog page) {
    SheetContext& sheet = page.sheet();
    const LONG paper = page.comboBox(IDC_MEDIA_PAPER).selectedData();
    std::optional<LONG> standard;
    if (ConfigMediaSizeHasDefaultSize(page.config(), paper))
        standard = ConfigGetMediaSizeStandardIndex(page.config(), paper);
    const bool hadTarget = std::exchange(sheet.customSizeWithDefault, standard.has_value());
    if (!standard && !hadTarget) return;
    if (sheet.slot(Slot::paper).active)
        ShowTarget(PageInSlot(sheet, Slot::paper), standard);
    else
        StoreTarget(sheet, standard);
}

// The edits

// The minimum is left selected, so that the user who has emptied the edit can type on.
void KeepWithinLimits(Dialog page, int id, NumberField field) {
    const Control edit = page[id];
    const NumberLimits limits = UiGetNumberLimits(page.config(), field);
    const LONG typed = edit.number();
    const LONG number = std::max(std::min(typed, limits.maximum), limits.minimum);
    if (number == typed) return;
    edit.retype(number);
    if (typed < number) edit.send(EM_SETSEL, 0, -1);
}

// A booklet of several signatures has no front cover.
void FollowSignature(Dialog page) {
    if (page[IDC_MEDIA_SIGNATURE].number() < kPagesPerFoldedSheet) return;
    const Dialog paperPage = PageInSlot(page.sheet(), Slot::paper);
    if (!paperPage) {
        page.devmode().priv.sFrontCover = ExtraSheet::none;
        return;
    }
    const ItemList cover = paperPage.comboBox(IDC_PAPER_FRONT_COVER);
    if (cover.selectedData() != ExtraSheet::none) paperPage.markChanged();
    cover.selectData(ExtraSheet::none);
    RedrawPreview(page);
}

void MediaPageOnVScroll(Dialog page, WORD code, int barId) {
    const auto maximum = [&](NumberField field) { return UiGetNumberLimits(page.config(), field).maximum; };
    if (barId == IDC_MEDIA_COPIES_SPIN) UiSpinIntEdit(page, code, IDC_MEDIA_COPIES, 1, maximum(NumberField::copies));
    if (barId == IDC_MEDIA_SIGNATURE_SPIN)
        UiSpinIntEdit(page, code, IDC_MEDIA_SIGNATURE, 0, InWholeSheets(maximum(NumberField::signaturePages)));
    MediaPageCheckChanged(page);
}

void OnCommand(Dialog page, WPARAM command) {
    switch (command) {
        case MAKEWPARAM(IDC_MEDIA_PAPER, CBN_SELCHANGE):
            FollowPaper(page);
            return RedrawPreview(page);
        case MAKEWPARAM(IDC_MEDIA_COPIES, EN_CHANGE):
            KeepWithinLimits(page, IDC_MEDIA_COPIES, NumberField::copies);
            return UpdatePreviewLines(page);
        case MAKEWPARAM(IDC_MEDIA_SIGNATURE, EN_CHANGE):
            KeepWithinLimits(page, IDC_MEDIA_SIGNATURE, NumberField::signaturePages);
            return FollowSignature(page);
        case MAKEWPARAM(IDC_MEDIA_ORIENTATION, CBN_SELCHANGE):
            FollowOrientation(page);
            return RedrawPreview(page);
        case MAKEWPARAM(IDC_MEDIA_PAGES_PER_SHEET, CBN_SELCHANGE):
            FollowPagesPerSheet(page);
            UiInvalidateControl(page, IDC_MEDIA_DUPLEX_SAMPLE);
            return RedrawPreview(page);
        case MAKEWPARAM(IDC_MEDIA_DUPLEX_FIRST, BN_CLICKED):
        case MAKEWPARAM(IDC_MEDIA_DUPLEX_FIRST + 1, BN_CLICKED):
        case MAKEWPARAM(IDC_MEDIA_DUPLEX_LAST, BN_CLICKED):
            UiInvalidateControl(page, IDC_MEDIA_DUPLEX_SAMPLE);
            return UpdatePreviewLines(page);
        case MAKEWPARAM(IDC_MEDIA_COLLATE, BN_CLICKED):
        case MAKEWPARAM(IDC_MEDIA_REVERSE_ORDER, BN_CLICKED):
            return UpdatePreviewLines(page);
        case MAKEWPARAM(IDC_MEDIA_PAGE_ORDER, CBN_SELCHANGE):
        case MAKEWPARAM(IDC_MEDIA_ROTATE, BN_CLICKED):
        case MAKEWPARAM(IDC_MEDIA_PAGE_BORDERS, BN_CLICKED):
        case MAKEWPARAM(IDC_MEDIA_RIGHT_BINDING, BN_CLICKED):
            return RedrawPreview(page);
    }
}

void MediaPagePaint(Dialog page) {
    const Painting painting(page);
    if (ConfigHasDuplexFeature(page.config())) PreviewDrawDuplexSample(page, painting.dc());
    PagePaintPreviewAndLogo(page, painting.dc());
}

void MediaPageApply(Dialog page) {
    if (!page.isChanged()) return;
    SheetContext& sheet = page.sheet();
    if (sheet.slot(Slot::customSizes).active) CustomSizePageApply(PageInSlot(sheet, Slot::customSizes));
    MediaPageStoreSettings(page);
    if (sheet.accessGranted) PublishReadyPaper(sheet.hPrinter, page.comboBox(IDC_MEDIA_PAPER).selectedText());
    SheetApplyPage(sheet, Slot::media);
}

}  // namespace

void MediaPageInit(Dialog page) {
    HideHelpIcons(page, kHelpIcons);
    page.setOwnTexts({IDC_MEDIA_PAPER_GROUP, IDC_MEDIA_JOB_GROUP, IDC_MEDIA_PAGE_GROUP, IDC_MEDIA_LAYOUT_GROUP,
                      IDC_MEDIA_COLLATE, IDC_MEDIA_REVERSE_ORDER, IDC_MEDIA_ROTATE, IDC_MEDIA_PAGE_BORDERS,
                      IDC_MEDIA_SIGNATURE_HINT, IDC_MEDIA_RIGHT_BINDING});
    page.setLabels({{IDC_MEDIA_COPIES_LABEL, IDS_PT_COPIES},
                    {IDC_MEDIA_ORIENTATION_LABEL, IDS_PT_ORIENTATION},
                    {IDC_MEDIA_PAGES_PER_SHEET_LABEL, IDS_PT_PAGES_PER_SHEET},
                    {IDC_MEDIA_SIGNATURE_LABEL, IDS_PT_SIGNATURE_PAGES}});
    page[IDC_MEDIA_COPIES].limitText(kLongestCopies);
    UiMakeNumberEdit(page, IDC_MEDIA_COPIES, NumberField::copies);
    UiMakeNumberEdit(page, IDC_MEDIA_SIGNATURE, NumberField::signaturePages);

    MediaPageFillPaperSizes(page, IDC_MEDIA_PAPER, IDC_MEDIA_PAPER_LABEL, Papers::all);
    PageFillInputTrayCombo(page, IDC_MEDIA_TRAY, IDC_MEDIA_TRAY_LABEL);
    PageFillMediaTypeCombo(page, IDC_MEDIA_TYPE, IDC_MEDIA_TYPE_LABEL);
    MediaPageFillOutputBins(page, IDC_MEDIA_OUTPUT_BIN, IDC_MEDIA_OUTPUT_BIN_LABEL);
    UiFillComboFromTable(page, IDC_MEDIA_ORIENTATION, OrientationTable);
    MediaPageInitDuplexButtons(page);
    MediaPageFillPagesPerSheet(page.sheet());

    MediaPageShowSettings(page);
    DisableIfReadOnly(page);
}

void MediaPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    OnCommand(page, wParam);
    MediaPageCheckChanged(page);
}

INT_PTR CALLBACK MediaPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {.slot = Slot::media,
                                            .helpTopic = IDH_PAPER_PAGE,
                                            .checksConstraints = true,
                                            .onSetActive = MediaPageOnSetActive,
                                            .onApply = MediaPageApply,
                                            .onPaint = MediaPagePaint,
                                            .onVScroll = MediaPageOnVScroll,
                                            .helpIcons = kHelpIcons};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
