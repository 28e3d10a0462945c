/*
 * Runs the scaling controls of the paper page, which offer either a zoom in percent or a target
 * paper, never both. A zoom other than 100 disables the target, and a target other than the page's
 * own paper disables the zoom. The choice is not kept in a variable: ChoiceOnPage() derives it
 * from the controls, and ChoiceIn() derives the same pair from the settings, so the two can be
 * compared. Changes to the zoom go through its edit, whose change notification updates the slider,
 * the enabled controls and the preview. StoreScaling() writes the mode, its target and the size of
 * that target together.
 */
#include "legacy/paper/page_scaling.h"

#include <algorithm>

#include "config/config_papers.h"
#include "config/paper_dimensions.h"
#include "ids/dialogs.h"
#include "ids/legacy_controls.h"
#include "ids/paper_page.h"
#include "legacy/common/fields.h"
#include "legacy/common/paper_lists.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/controls/number_edits.h"
#include "ui/framework/sheet_choices.h"
#include "ui/pages/previews/preview_panel.h"

namespace {

constexpr LONG kFullSize = 100;    // percent
constexpr DWORD kLongestZoom = 3;  // digits

// sScale and sScaleTarget.
struct ScalingChoice {
    // What the target means depends on the mode: a percentage for a zoom, a paper's id for a fit
    // or actual size. For none it is kPagePaper, so that two choices of none compare equal.
    SHORT mode = Scaling::none;
    LONG target = kPagePaper;
    bool operator==(const ScalingChoice&) const = default;
};

bool HasTargetPaper(SHORT mode) { return Scaling::IsFit(mode) || Scaling::IsActualSize(mode); }

// The modes that the page cannot show look like none.
ScalingChoice ChoiceIn(const PrivateDevmode& settings) {
    if (!Scaling::IsZoom(settings.sScale) && !HasTargetPaper(settings.sScale)) return {};
    return {settings.sScale, settings.sScaleTarget};
}

ItemList Targets(Dialog page) { return page.comboBox(IDC_PAPER_TARGET); }
NumberLimits ZoomLimits(Dialog page) { return UiGetNumberLimits(page.config(), NumberField::zoom); }

// It may lie below the limit: the user is still typing.
LONG TypedZoom(Dialog page) {
    // The comparison is unsigned, so a large number is cut to the maximum before it is converted
    // to LONG and cannot turn negative.
    return static_cast<LONG>(std::min<DWORD>(page[IDC_PAPER_ZOOM].unsignedNumber(), ZoomLimits(page).maximum));
}

// 100 percent stands for "no zoom", and this decides which half of the controls applies.
// IsFitted() tests it first, so the two are never both true.
bool HasZoom(Dialog page) { return TypedZoom(page) != kFullSize; }
bool IsFitted(Dialog page) { return !HasZoom(page) && Targets(page).selectedData() != kPagePaper; }

ScalingChoice ZoomOnPage(Dialog page) {
    return {page[IDC_PAPER_CENTER_ZOOMED].isChecked() ? Scaling::zoomCentered : Scaling::zoom, TypedZoom(page)};
}

ScalingChoice ChoiceOnPage(Dialog page) {
    if (HasZoom(page)) return ZoomOnPage(page);
    if (!IsFitted(page)) return {};
    const SHORT paper = SelectedStandardPaperId(page, IDC_PAPER_TARGET);
    const bool centered = page[IDC_PAPER_CENTER_ON_TARGET].isChecked();
    if (page[IDC_PAPER_SCALE_TO_TARGET].isChecked()) return {centered ? Scaling::fitCentered : Scaling::fit, paper};
    return {centered ? Scaling::actualSizeCentered : Scaling::actualSize, paper};
}

// A paper that only stands for a standard paper cannot be printed on, so it needs a target.
void FillTargets(Dialog page) {
    MediaPageFillPaperSizes(page, IDC_PAPER_TARGET, IDC_PAPER_TARGET_LABEL, Papers::standard);
    if (!page.sheet().customSizeWithDefault) InsertPagePaperEntry(page, IDC_PAPER_TARGET);
}

// The standard paper that the document's paper stands for.
LONG NeededTarget(const SheetContext& sheet) {
    const PrinterConfiguration& configuration = *sheet.config;
    // If the media page exists, its selected paper counts, since it may differ from the one in the
    // settings.
    const Dialog mediaPage = PageInSlot(sheet, Slot::media);
    const LONG standard =
        mediaPage ? ConfigGetMediaSizeStandardIndex(configuration, mediaPage.comboBox(IDC_MEDIA_PAPER).selectedData())
                  : ConfigFindStandardIndexForPaperId(configuration, sheet.devmode->pub.dmPaperSize);
    // A result of -1 means that no standard paper corresponds. The default paper of the locale is
    // used then.
    return standard != -1 ? standard : ConfigFindMediaSizeByPaperId(configuration, LocaleGetDefaultPaperSize());
}

// Modes without a target or a zoom leave all three boxes checked, so a target chosen later begins
// as a centred fit. The number has to be set last: its notification runs OnZoomChanged(), which
// reads the target and changes the boxes.
void ShowChoice(Dialog page, const ScalingChoice& choice) {
    const SHORT mode = choice.mode;
    SelectStandardPaper(page, IDC_PAPER_TARGET, static_cast<SHORT>(HasTargetPaper(mode) ? choice.target : kPagePaper));
    page[IDC_PAPER_SCALE_TO_TARGET].check(!Scaling::IsActualSize(mode));
    page[IDC_PAPER_CENTER_ON_TARGET].check(mode != Scaling::fit && mode != Scaling::actualSize);
    page[IDC_PAPER_CENTER_ZOOMED].check(mode != Scaling::zoom);
    page[IDC_PAPER_ZOOM].setNumber(Scaling::IsZoom(mode) ? choice.target : kFullSize);  // OnZoomChanged does the rest
}

void OnZoomChanged(Dialog page) {
    const Control edit = page[IDC_PAPER_ZOOM];
    const LONG zoom = TypedZoom(page);
    // Only a number above the maximum is replaced. One below the minimum may be the beginning of a
    // longer number, and StoreScaling() raises it if it stays.
    if (edit.unsignedNumber() > static_cast<DWORD>(zoom)) edit.retype(zoom);
    EnableScaling(page);
    SetScrollPos(page[IDC_PAPER_ZOOM_SLIDER].window(), SB_CTL, zoom, TRUE);
    if (!SheetIsNupOn(page.sheet())) RedrawPreview(page);
}

// While the thumb is being dragged, GetScrollPos() still returns the position from before the
// drag. Only SIF_TRACKPOS gives the current one.
LONG TrackPosition(HWND bar) {
    SCROLLINFO information = {};
    information.cbSize = sizeof information;
    information.fMask = SIF_TRACKPOS;
    GetScrollInfo(bar, SB_CTL, &information);
    return information.nTrackPos;
}

// The result may lie outside the limits, for example 0 - 10 = -10. OnZoomSlider() clamps it.
LONGLONG ZoomAfter(Dialog page, WORD scrollCode) {
    const HWND slider = page[IDC_PAPER_ZOOM_SLIDER].window();
    const LONGLONG zoom = page[IDC_PAPER_ZOOM].number();
    // clang-format off
    switch (scrollCode) {
        case SB_LINELEFT:      return zoom - 1;
        case SB_LINERIGHT:     return zoom + 1;
        case SB_PAGELEFT:      return zoom - 10;
        case SB_PAGERIGHT:     return zoom + 10;
        case SB_THUMBPOSITION: return GetScrollPos(slider, SB_CTL);
        case SB_THUMBTRACK:    return TrackPosition(slider);
        case SB_LEFT:          return ZoomLimits(page).home;
        case SB_RIGHT:         return ZoomLimits(page).maximum;
        default:               return zoom;
    }
    // clang-format on
}

}  // namespace

void InitScaling(Dialog page) {
    page.setOwnTexts({IDC_PAPER_SCALING_GROUP, IDC_PAPER_SCALE_TO_TARGET, IDC_PAPER_CENTER_ON_TARGET, IDC_PAPER_PERCENT,
                      IDC_PAPER_CENTER_ZOOMED});
    page.setOwnLabels({IDC_PAPER_ZOOM_LABEL});
    FillTargets(page);
    page[IDC_PAPER_ZOOM].limitText(kLongestZoom);
    UiMakeNumberEdit(page, IDC_PAPER_ZOOM, NumberField::zoom);
    const NumberLimits limits = ZoomLimits(page);
    // The range must be set before ShowChoice(), which leads to SetScrollPos(), and that keeps
    // positions within the current range. Nothing is redrawn yet, because setting the position
    // does that.
    SetScrollRange(page[IDC_PAPER_ZOOM_SLIDER].window(), SB_CTL, limits.minimum, limits.maximum, FALSE);
    ShowChoice(page, ChoiceIn(page.devmode().priv));
}

void RefillTargets(Dialog page) {
    // Read before FillTargets() rebuilds the list.
    const LONG former = Targets(page).selectedData();
    FillTargets(page);
    const bool isGone = Targets(page).selectData(former) == ItemList::kNone;
    // A paper that needs a target gets the one it stands for when the former target is no longer
    // listed.
    if (isGone && page.sheet().customSizeWithDefault) Targets(page).selectData(NeededTarget(page.sheet()));
}

// Call this after any change to the zoom or the target. Both tests are made before anything is
// changed, and at most one of them is true, so at least one half stays available for undoing the
// choice.
void EnableScaling(Dialog page) {
    const bool mayEdit = !page.sheet().noPermission;
    const bool zoomed = HasZoom(page);
    const bool fitted = IsFitted(page);
    EnableField(page, IDC_PAPER_TARGET_LABEL, IDC_PAPER_TARGET, !zoomed);
    page[IDC_PAPER_NO_TARGET].offer(zoomed);

    // Several pages on a sheet always fill it.
    const bool fillsTarget = fitted && SheetIsNupOn(page.sheet());
    for (const int box : {IDC_PAPER_SCALE_TO_TARGET, IDC_PAPER_CENTER_ON_TARGET}) {
        // Checking both boxes makes ChoiceOnPage() return the centred fit, the mode that
        // StoreScaling() enforces for several pages on a sheet.
        if (fillsTarget) page[box].check();
        page[box].enable(fitted && !fillsTarget && mayEdit);
    }
    page[IDC_PAPER_NO_PLACEMENT].offer(fillsTarget);

    page.enable({IDC_PAPER_ZOOM_LABEL, IDC_PAPER_PERCENT}, !fitted);
    page.enable({IDC_PAPER_ZOOM, IDC_PAPER_ZOOM_SLIDER, IDC_PAPER_CENTER_ZOOMED}, !fitted && mayEdit);
    page[IDC_PAPER_NO_ZOOM].offer(fitted);
}

void OnScalingCommand(Dialog page, WPARAM command) {
    switch (command) {
        case MAKEWPARAM(IDC_PAPER_ZOOM, EN_CHANGE):
            OnZoomChanged(page);
            break;
        case MAKEWPARAM(IDC_PAPER_TARGET, CBN_SELCHANGE):
            // A new target can change which controls apply, so it needs this step besides the
            // redraw. The boxes need only the redraw, and the zoom's own handler takes care of
            // both.
            EnableScaling(page);
            [[fallthrough]];
        case MAKEWPARAM(IDC_PAPER_SCALE_TO_TARGET, BN_CLICKED):
        case MAKEWPARAM(IDC_PAPER_CENTER_ON_TARGET, BN_CLICKED):
        case MAKEWPARAM(IDC_PAPER_CENTER_ZOOMED, BN_CLICKED):
            RedrawPreview(page);
    }
}

// The slider follows the edit.
void OnZoomSlider(Dialog page, WORD scrollCode) {
    const NumberLimits limits = ZoomLimits(page);
    // With a maximum of 400, a page to the right from 395 gives 405 and ends at 400.
    const LONGLONG zoom = std::clamp<LONGLONG>(ZoomAfter(page, scrollCode), limits.minimum, limits.maximum);
    page[IDC_PAPER_ZOOM].setNumber(static_cast<LONG>(zoom));
}

bool ScalingDiffers(Dialog page) {
    const ScalingChoice stored = ChoiceIn(page.devmode().priv);
    // Settings may hold a zoom of 100 percent, which the page would call none.
    if (Scaling::IsZoom(stored.mode) && !IsFitted(page)) return ZoomOnPage(page) != stored;
    return ChoiceOnPage(page) != stored;
}

void StoreScaling(Dialog page) {
    PrivateDevmode& settings = page.devmode().priv;
    ScalingChoice choice = ChoiceOnPage(page);
    // True when the settings hold a mode that ChoiceIn() reduced to none because the page cannot
    // show it. Returning below leaves its target and sizes untouched as well.
    const bool hasOtherMode = settings.sScale != ChoiceIn(settings).mode;
    if (hasOtherMode && choice.mode == Scaling::none) return;  // it stays until the user chooses a scaling

    // The edit may still hold an unfinished number: with a minimum of 25, a typed 7 is stored as
    // 25.
    if (Scaling::IsZoom(choice.mode)) choice.target = std::max(choice.target, ZoomLimits(page).minimum);
    // Enforced here too, so that the stored mode does not depend on EnableScaling() having run
    // since several pages on a sheet were chosen.
    if (HasTargetPaper(choice.mode) && SheetIsNupOn(page.sheet())) choice.mode = Scaling::fitCentered;
    settings.sScale = choice.mode;
    settings.sScaleTarget = static_cast<SHORT>(choice.target);
    // Without a target paper the sizes become 0, so that none remain from an earlier target.
    const PaperDimensions size =
        HasTargetPaper(choice.mode) ? GetPaperDimensions(page.config(), settings.sScaleTarget) : PaperDimensions{};
    settings.sTargetWidth = static_cast<SHORT>(size.width);
    settings.sTargetLength = static_cast<SHORT>(size.length);
    if (Scaling::IsZoom(choice.mode)) page[IDC_PAPER_ZOOM].setNumber(choice.target);  // at least the minimum
}
