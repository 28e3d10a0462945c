/*
 * Shows the covers and the scaling of the sheet, and keeps what is chosen in the controls until
 * the page is applied. The dialogs opened from here differ: their OK writes straight into the
 * settings, so the page has to catch up when they close. Commands, scrolling and activation all
 * end in one comparison of controls and settings, which decides whether the page counts as changed
 * and thus whether applying does anything. Posters and booklets, set elsewhere, rule out covers,
 * so that check is repeated at each point where they may have changed.
 */
#include "legacy/paper/paper_page.h"

#include "config/config_language.h"
#include "ids/dialogs.h"
#include "ids/extra_settings.h"
#include "ids/help.h"
#include "ids/legacy_controls.h"
#include "ids/media_page.h"
#include "ids/paper_page.h"
#include "ids/ticket_texts.h"
#include "legacy/common/help_icons.h"
#include "legacy/media/media_controls.h"
#include "legacy/paper/dialog_settings.h"
#include "legacy/paper/extra_settings.h"
#include "legacy/paper/extra_sheets.h"
#include "legacy/paper/page_scaling.h"
#include "legacy/paper/paper_options.h"
#include "legacy/paper/postscript_options.h"
#include "ui/framework/page_handlers.h"
#include "ui/framework/routing.h"
#include "ui/framework/sheet_choices.h"
#include "ui/framework/sheet_pages.h"
#include "ui/pages/previews/preview_panel.h"

namespace {

constexpr int kHelpIcons[] = {IDC_PAPER_NO_FRONT_COVER, IDC_PAPER_NO_FRONT_SIZE, IDC_PAPER_NO_FRONT_TRAY,
                              IDC_PAPER_NO_BACK_COVER,  IDC_PAPER_NO_BACK_SIZE,  IDC_PAPER_NO_BACK_TRAY,
                              IDC_PAPER_NO_TARGET,      IDC_PAPER_NO_ZOOM,       IDC_PAPER_NO_PLACEMENT};

constexpr ComboRow CoverChoiceTable[] = {
    {kAlways, IDS_PT_NO_COVER, ExtraSheet::none},
    {kAlways, IDS_PT_BLANK_COVER, ExtraSheet::blank},
    {kAlways, IDS_PT_COVER_PRINTED_ON_BOTH_SIDES, ExtraSheet::printed},
};

constexpr ExtraSheets kFrontCover = {
    .choice = {IDC_PAPER_FRONT_GROUP, IDC_PAPER_FRONT_COVER, &PrivateDevmode::sFrontCover, IDC_PAPER_NO_FRONT_COVER},
    .paper = {IDC_PAPER_FRONT_SIZE_LABEL, IDC_PAPER_FRONT_SIZE, &PrivateDevmode::sFrontPaperSize,
              IDC_PAPER_NO_FRONT_SIZE},
    .tray = {IDC_PAPER_FRONT_TRAY_LABEL, IDC_PAPER_FRONT_TRAY, &PrivateDevmode::sFrontBin, IDC_PAPER_NO_FRONT_TRAY},
    .mediaType = {IDC_PAPER_FRONT_TYPE_LABEL, IDC_PAPER_FRONT_TYPE, &PrivateDevmode::sFrontMediaIndex},
    .width = &PrivateDevmode::sFrontWidth,
    .length = &PrivateDevmode::sFrontLength,
    .choices = CoverChoiceTable,
};
constexpr ExtraSheets kBackCover = {
    .choice = {IDC_PAPER_BACK_GROUP, IDC_PAPER_BACK_COVER, &PrivateDevmode::sBackCover, IDC_PAPER_NO_BACK_COVER},
    .paper = {IDC_PAPER_BACK_SIZE_LABEL, IDC_PAPER_BACK_SIZE, &PrivateDevmode::sBackPaperSize, IDC_PAPER_NO_BACK_SIZE},
    .tray = {IDC_PAPER_BACK_TRAY_LABEL, IDC_PAPER_BACK_TRAY, &PrivateDevmode::sBackBin, IDC_PAPER_NO_BACK_TRAY},
    .mediaType = {IDC_PAPER_BACK_TYPE_LABEL, IDC_PAPER_BACK_TYPE, &PrivateDevmode::sBackMediaIndex},
    .width = &PrivateDevmode::sBackWidth,
    .length = &PrivateDevmode::sBackLength,
    .choices = CoverChoiceTable,
    .commandTrays = CommandTrays::skipped,
};

// A booklet that is folded in several parts.
bool HasSignatures(const SheetContext& sheet) {
    // While the media page is active its controls are asked, since its choice may not be in the
    // settings yet. Otherwise the stored value decides: 0 and 1 give false, 2 and above give true.
    if (!sheet.slot(Slot::media).active) return sheet.devmode->priv.sBookletPrint >= 2;
    return SheetIsBookletOn(sheet) &&
           PageInSlot(sheet, Slot::media)[IDC_MEDIA_SIGNATURE].number() >= kPagesPerFoldedSheet;
}

// The front cover of a booklet is its back cover too.
void PaperPageEnableFrontCover(Dialog page) {
    // A booklet in one part keeps its front cover and loses only the back one; with signatures, or
    // on a poster, both are ruled out.
    kFrontCover.enable(page, IsPoster(page.devmode().priv) || HasSignatures(page.sheet()));
}
void PaperPageEnableBackCover(Dialog page) {
    kBackCover.enable(page, IsPoster(page.devmode().priv) || SheetIsBookletOn(page.sheet()));
}

// Nothing tells the covers about a new poster or booklet, so whatever may have changed one must
// call this afterwards. The poster is read from the settings, the booklet through the sheet.
void EnableCovers(Dialog page) {
    PaperPageEnableFrontCover(page);
    PaperPageEnableBackCover(page);
}

void PaperPageCheckChanged(Dialog page) {
    // Compares values instead of noting that something was touched, so choosing the stored value
    // again makes the page unchanged. The dialogs' settings need a test of their own, because no
    // control of this page shows them.
    page.setChanged(ScalingDiffers(page) || kFrontCover.differ(page) || kBackCover.differ(page) ||
                    DialogSettingsDiffer(page.sheet()));
}

void PaperPageOnSetActive(Dialog page) {
    // With a device options page in the sheet, the printer's options may have changed while this
    // page was behind, and with them what the covers' lists have to offer.
    const bool optionsMayDiffer = page.sheet().slot(Slot::deviceOptions).active;
    if (optionsMayDiffer) {
        kFrontCover.refill(page);
        kBackCover.refill(page);
    }
    if (optionsMayDiffer || page.sheet().customSizeWithDefault) RefillTargets(page);
    // The enabling follows the refilling so that it works on the new lists, and the comparison
    // comes after both because it reads the controls.
    EnableCovers(page);
    EnableScaling(page);
    PaperPageCheckChanged(page);
    RedrawPreview(page);
}

void PaperPageApply(Dialog page) {
    // An unchanged page stores nothing and does not reach SheetApplyPage either.
    if (!page.isChanged()) return;
    EnableCovers(page);  // the media page may have a booklet since this one was in front
    kFrontCover.store(page);
    kBackCover.store(page);
    // The page's own values must all be in the settings before SheetApplyPage is called.
    StoreScaling(page);
    SheetApplyPage(page.sheet(), Slot::paper);
}

void PaperPageOnHScroll(Dialog page, WORD code, int barId) {
    if (barId == IDC_PAPER_ZOOM_SLIDER) OnZoomSlider(page, code);
    PaperPageCheckChanged(page);
}

void OnMoreOptions(Dialog page) {
    RunModalDialog(page, IDD_PAPER_OPTIONS, MoreOptionsDlgProc);
    // The dialog shows no poster when several pages share a sheet, but stores that only on OK.
    // Clearing it here covers Cancel as well, and has to happen before EnableCovers, which asks
    // whether there is a poster.
    if (SheetIsNupOn(page.sheet())) page.devmode().priv.sPosterGrowth = 0;
    EnableCovers(page);
    RedrawPreview(page);
}

// Nothing on the page shows the way to the extra settings.
bool OnMessage(Dialog page, UINT message, WPARAM, LPARAM lParam) {
    // For this mouse message lParam holds the position of the pointer, which must be on the link
    // control. The result is false whether or not the dialog was shown.
    if (message != WM_RBUTTONDBLCLK || !page.sheet().allowExtra || !PageHitTestLinkControl(page, lParam)) return false;
    RunModalDialog(page, IDD_EXTRA_SETTINGS, ExtraSettingsDlgProc);
    RedrawPreview(page);
    PaperPageCheckChanged(page);
    return false;
}

}  // namespace

void PaperPageInit(Dialog page) {
    HideHelpIcons(page, kHelpIcons);
    page.setOwnTexts({IDC_PAPER_MORE, IDC_PAPER_POSTSCRIPT});
    page[IDC_PAPER_POSTSCRIPT].offer(ConfigIsApplicationPostScriptOutput(page.config()));
    // The covers are filled before the scaling because its notification ends in
    // PaperPageCheckChanged, which would otherwise compare empty lists with the settings.
    kFrontCover.init(page);
    kBackCover.init(page);
    EnableCovers(page);
    InitScaling(page);  // last: its edit notifies the page, which then reads all controls
}

void PaperPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    switch (wParam) {
        case MAKEWPARAM(IDC_PAPER_FRONT_COVER, CBN_SELCHANGE):
        case MAKEWPARAM(IDC_PAPER_BACK_COVER, CBN_SELCHANGE):
            EnableCovers(page);
            PagePaintPreview(page, nullptr, false);
            break;
        case MAKEWPARAM(IDC_PAPER_MORE, BN_CLICKED):
            OnMoreOptions(page);
            break;
        case MAKEWPARAM(IDC_PAPER_POSTSCRIPT, BN_CLICKED):
            // No refresh follows here as it does after the paper options; the comparison at the
            // end of this function still runs once the dialog has closed.
            RunModalDialog(page, IDD_OLDER_POSTSCRIPT, PostScriptOptionsDlgProc);
            break;
        default:
            OnScalingCommand(page, wParam);
    }
    for (const int icon :
         {IDC_PAPER_NO_BACK_COVER, IDC_PAPER_NO_BACK_SIZE, IDC_PAPER_NO_BACK_TRAY, IDC_PAPER_NO_PLACEMENT})
        PageRedrawIfEnabled(page.sheet(), Slot::paper, icon);
    PaperPageCheckChanged(page);
}

INT_PTR CALLBACK PaperPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    // PaperPageInit and PaperPageCommand are not part of this routing. The header declares them,
    // so they are called from outside and must keep their signatures.
    static constexpr PageRouting routing = {.slot = Slot::paper,
                                            .helpTopic = IDH_ADVANCED_PAGE,
                                            .checksConstraints = true,
                                            .onSetActive = PaperPageOnSetActive,
                                            .onApply = PaperPageApply,
                                            .onPaint = PageOnPaint,
                                            .onHScroll = PaperPageOnHScroll,
                                            .onMessage = OnMessage,
                                            .helpIcons = kHelpIcons};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
