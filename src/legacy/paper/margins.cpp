/*
 * Shows, checks and stores the margins, the binding shift and the booklet margins of the paper
 * options. Lengths pass through the edits in 0.01 mm, whichever unit is displayed, and become dots
 * only when stored. InitMargins() first clears what a booklet cannot have and then fills three
 * groups of controls from the settings. While the dialog is open, commands and spin bars change
 * only the controls, except that a switch of units goes into the settings at once. StoreMargins()
 * checks the user's four sides before it writes any dots, so a refusal leaves the stored dots as
 * they were.
 */
#include "legacy/paper/margins.h"

#include <algorithm>
#include <limits>

#include "config/config_language.h"
#include "config/config_papers.h"
#include "config/paper_dimensions.h"
#include "drawing/geometry.h"
#include "ids/paper_page.h"
#include "ids/strings.h"
#include "ids/ticket_texts.h"
#include "legacy/common/dots.h"
#include "ui/framework/controls/number_edits.h"
#include "ui/framework/messages.h"
#include "ui/framework/sheet_choices.h"

namespace {

// The controls of one length, and the field that determines its limits. The tables below let the
// same functions serve every length.
struct LengthEdit {
    int label, edit, spinBar, unit;
    LengthField field;
};
// clang-format off
constexpr LengthEdit kLeft   = {IDC_OPTIONS_LEFT_LABEL,   IDC_OPTIONS_LEFT,   IDC_OPTIONS_LEFT_SPIN,   IDC_OPTIONS_LEFT_UNIT,   LengthField::leftMargin};
constexpr LengthEdit kTop    = {IDC_OPTIONS_TOP_LABEL,    IDC_OPTIONS_TOP,    IDC_OPTIONS_TOP_SPIN,    IDC_OPTIONS_TOP_UNIT,    LengthField::topMargin};
constexpr LengthEdit kRight  = {IDC_OPTIONS_RIGHT_LABEL,  IDC_OPTIONS_RIGHT,  IDC_OPTIONS_RIGHT_SPIN,  IDC_OPTIONS_RIGHT_UNIT,  LengthField::rightMargin};
constexpr LengthEdit kBottom = {IDC_OPTIONS_BOTTOM_LABEL, IDC_OPTIONS_BOTTOM, IDC_OPTIONS_BOTTOM_SPIN, IDC_OPTIONS_BOTTOM_UNIT, LengthField::bottomMargin};
constexpr LengthEdit kShift  = {IDC_OPTIONS_SHIFT_LABEL,  IDC_OPTIONS_SHIFT,  IDC_OPTIONS_SHIFT_SPIN,  IDC_OPTIONS_SHIFT_UNIT,  LengthField::bindingShift};
// The centre and outer margins share one LengthField, and so the same limits.
constexpr LengthEdit kCenter = {IDC_OPTIONS_CENTER_LABEL, IDC_OPTIONS_CENTER, IDC_OPTIONS_CENTER_SPIN, IDC_OPTIONS_CENTER_UNIT, LengthField::bookletMargin};
constexpr LengthEdit kOuter  = {IDC_OPTIONS_OUTER_LABEL,  IDC_OPTIONS_OUTER,  IDC_OPTIONS_OUTER_SPIN,  IDC_OPTIONS_OUTER_UNIT,  LengthField::bookletMargin};

constexpr LengthEdit kLengths[] = {kLeft, kTop, kRight, kBottom, kShift, kCenter, kOuter};
constexpr LengthEdit kLimitedLengths[] = {kShift, kCenter, kOuter};  // while typed; the sides are checked at OK

// Ties the edit of a side to its two stored forms, to the printer's unprintable margin there, and
// to the paper's extent across it. Left and right are measured along cx, top and bottom along cy.
constexpr struct Side {
    LengthEdit length;
    SHORT PrivateDevmode::*dots;
    Packed<LONG> DevmodeExtension::*typed;
    DWORD Margins::*unprintable;
    LONG SIZE::*extent;  // of the paper, from this side to the opposite one
} kSides[] = {
    {kLeft,   &PrivateDevmode::sMarginLeft,   &DevmodeExtension::lUserMarginLeft,   &Margins::left,   &SIZE::cx},
    {kTop,    &PrivateDevmode::sMarginTop,    &DevmodeExtension::lUserMarginTop,    &Margins::top,    &SIZE::cy},
    {kRight,  &PrivateDevmode::sMarginRight,  &DevmodeExtension::lUserMarginRight,  &Margins::right,  &SIZE::cx},
    {kBottom, &PrivateDevmode::sMarginBottom, &DevmodeExtension::lUserMarginBottom, &Margins::bottom, &SIZE::cy},
};
// clang-format on

constexpr DWORD kLongestLength = 6;  // "-100.0"

// These two are filter bits for the table below, not settings. InitSides() passes the second one
// when there is no booklet, so a booklet's list lacks the user's margins.
constexpr DWORD kEdgeToEdgePrinter = 0x40000000;
constexpr DWORD kNoBooklet = 0x80000000;
constexpr ComboRow MarginsChoiceTable[] = {
    {kEdgeToEdgePrinter, IDS_PT_BORDERLESS, MarginMode::edgeToEdge},
    {kAlways, IDS_MARGINS_OF_PRINTER, MarginMode::printer},
    {kNoBooklet, IDS_MARGINS_OF_USER, MarginMode::user},
};

// One length, in 0.01 mm

LONG ValueOf(Dialog dialog, const LengthEdit& length) {
    return UiGetLengthEditValue(dialog, length.edit, IsMetric(dialog));
}
NumberLimits LimitsOf(Dialog dialog, const LengthEdit& length) {
    return UiGetLengthLimits(dialog.sheet(), length.field, IsMetric(dialog));
}

void Show(Dialog dialog, const LengthEdit& length, LONG value, LengthRounding rounding = LengthRounding::nearest) {
    UiSetLengthEditValue(dialog, length.edit, value, IsMetric(dialog), rounding);
}

// Settings that come from a print ticket or a file have only the dots.
void ShowStored(Dialog dialog, const LengthEdit& length, LONG typed, LONG dots) {
    // A typed length of 0 counts as missing, and the dots are converted instead: 300 dots at a
    // resolution of 300 are one inch, or 2540. If both are 0, the result is 0 either way.
    Show(dialog, length, typed ? typed : Proportion(dots, kHundredthsPerInch, dialog.devmode().priv.ulResolution));
}

// Without permission the edit and its spin bar stay disabled, but the label and the unit still
// look active where the length applies.
void Enable(Dialog dialog, const LengthEdit& length, bool enabled) {
    dialog.enable({length.label, length.unit}, enabled);
    dialog.enable({length.edit, length.spinBar}, enabled && !dialog.sheet().noPermission);
}

void KeepWithinLimits(Dialog dialog, const LengthEdit& length) {
    const NumberLimits limits = LimitsOf(dialog, length);
    const LONG value = ValueOf(dialog, length);
    // A value within the limits is left as typed. Rewriting it at every keystroke would reformat
    // the text and move the caret while the user types.
    if (value >= limits.minimum && value <= limits.maximum) return;
    Show(dialog, length, std::clamp(value, limits.minimum, limits.maximum));
    dialog[length.edit].moveCaretToEnd();
}

// The page's margins

LONG ChosenMode(Dialog dialog) { return dialog.comboBox(IDC_OPTIONS_MARGINS).selectedData(); }

// Rounded up, so that they are accepted as the user's too. Only inches are rounded by themselves.
void MoreOptionsShowDefaultMargins(Dialog dialog) {
    const Margins margins = SheetGetUnprintableMargins(dialog.sheet());
    for (const Side& side : kSides) {
        const LONG margin = static_cast<LONG>(margins.*side.unprintable);
        // Millimetres are shown with one decimal, which is 10 units. A margin of 423 becomes 432 /
        // 10 * 10 = 430, while 420 stays 420. Rounding down to 420 would show a length smaller
        // than the printer's margin, which Fits() may then refuse.
        Show(dialog, side.length, IsMetric(dialog) ? (margin + 9) / 10 * 10 : margin, LengthRounding::up);
    }
}

void OnModeChosen(Dialog dialog) {
    // The printer's margins overwrite the edits. If the user's margins are chosen next, the edits
    // start from these values, since that choice changes no text.
    if (ChosenMode(dialog) == MarginMode::printer) MoreOptionsShowDefaultMargins(dialog);
    const bool isUsers = ChosenMode(dialog) == MarginMode::user;
    const bool isBooklet = SheetIsBookletOn(dialog.sheet());
    dialog.enable({IDC_OPTIONS_USER_GROUP, IDC_OPTIONS_USER_HINT}, isUsers);
    for (const Side& side : kSides)
        Enable(dialog, side.length, isUsers);
    // At most one of these two explanations is offered. In a booklet the second one takes
    // precedence.
    dialog[IDC_OPTIONS_NO_USER_MARGINS].offer(!isUsers && !isBooklet);
    dialog[IDC_OPTIONS_NO_USER_MARGINS_IN_BOOKLET].offer(isBooklet);
}

void InitSides(Dialog dialog, bool isBooklet) {
    const PrivateDevmode& settings = dialog.devmode().priv;
    const DWORD filter = (ConfigIsEdgeToEdge(dialog.config()) ? kEdgeToEdgePrinter : 0) | (isBooklet ? 0 : kNoBooklet);
    UiFillComboFromTable(dialog, IDC_OPTIONS_MARGINS, MarginsChoiceTable, filter);
    dialog.comboBox(IDC_OPTIONS_MARGINS).selectData(settings.sMargins);
    for (const Side& side : kSides) {
        // The list must have its selection by now, as the mode is read from it. Modes other than
        // the user's start at 0, which remains for edge to edge; OnModeChosen() then replaces it
        // for the printer's margins, so that call has to come last.
        if (ChosenMode(dialog) == MarginMode::user)
            ShowStored(dialog, side.length, settings.extension.*side.typed, settings.*side.dots);
        else
            Show(dialog, side.length, 0);
    }
    OnModeChosen(dialog);
}

// As the pages lie on it.
SIZE PaperInDots(const SheetContext& sheet, DWORD resolution) {
    const DocumentPaper paper = SheetGetDocumentPaper(sheet);
    const PaperDimensions size =
        GetPaperDimensions(*sheet.config, static_cast<SHORT>(ConfigGetPaperIdAt(*sheet.config, paper.index)));
    const LONG width = PaperSideInDots(size.width, resolution);
    const LONG length = PaperSideInDots(size.length, resolution);
    // The paper's dimensions are those of the upright sheet. In landscape, 2480 by 3508 dots
    // become 3508 by 2480, so that cx is again the extent from left to right.
    return paper.orientation == DMORIENT_LANDSCAPE ? SIZE{length, width} : SIZE{width, length};
}

// Compares in dots, so the typed length and the printer's margin are rounded alike. No side may
// pass the middle of the paper: on 5100 dots of width, left and right may take 2550 each, which
// keeps them from overlapping. The last bound is there because the settings hold the dots in a
// SHORT.
bool Fits(Dialog dialog, const Side& side, DWORD resolution) {
    const LONG dots = InDots(ValueOf(dialog, side.length), resolution);
    const LONG unprintable = static_cast<LONG>(SheetGetUnprintableMargins(dialog.sheet()).*side.unprintable);
    const LONG middle = PaperInDots(dialog.sheet(), resolution).*side.extent / 2;
    return dots >= InDots(unprintable, resolution) && dots <= middle && dots <= std::numeric_limits<SHORT>::max();
}

// Keeps what was typed, up to the first side that does not fit.
[[nodiscard]] bool AcceptSides(Dialog dialog, DWORD resolution) {
    for (const Side& side : kSides) {
        if (!Fits(dialog, side, resolution)) {
            UiShowErrorMessage(dialog, dialog.config(), IDS_MARGIN_INVALID_TITLE, IDS_MARGIN_INVALID);
            dialog[side.length.edit].focus();
            return false;
        }
        dialog.devmode().priv.extension.*side.typed = ValueOf(dialog, side.length);
    }
    return true;
}

// Binding

SHORT ChosenDuplex(const SheetContext& sheet) {
    if (!ConfigHasDuplexFeature(*sheet.config)) return DMDUP_SIMPLEX;
    // An active media page may show a choice that is not in the settings yet, so it is asked
    // first.
    return sheet.slot(Slot::media).active ? SheetGetCheckedDuplex(sheet) : sheet.devmode->pub.dmDuplex;
}

// Two-sided pages are bound at the edge over which they turn.
void InitBinding(Dialog dialog, bool isBooklet) {
    const PrivateDevmode& settings = dialog.devmode().priv;
    const SHORT duplex = ChosenDuplex(dialog.sheet());
    const bool isOneSided = duplex == 0 || duplex == DMDUP_SIMPLEX;
    // For one-sided pages the edge is not stored by itself but follows from which of the two
    // shifts is set, so a shift of 0 comes back as the long edge. For two-sided pages
    // DMDUP_HORIZONTAL means turning over the short edge. A dmDuplex of 0 counts as one-sided.
    const bool atShortEdge = isOneSided ? settings.lBindShort != 0 : duplex == DMDUP_HORIZONTAL;
    dialog[IDC_OPTIONS_SHORT_EDGE].check(atShortEdge);
    dialog[IDC_OPTIONS_LONG_EDGE].check(!atShortEdge);
    // StoreBinding() leaves at most one of the two shifts other than 0, so this picks the one in
    // use.
    ShowStored(dialog, kShift, settings.extension.sUserBindShift,
               settings.lBindShort ? settings.lBindShort : settings.lBindLong);

    // Two-sided pages already determine the edge, so the buttons only show it. The length itself
    // stays editable unless a booklet is on.
    const bool hasEdgeChoice = isOneSided && !isBooklet;
    Enable(dialog, kShift, !isBooklet);
    dialog[IDC_OPTIONS_EDGE_GROUP].enable(hasEdgeChoice);
    dialog.enable({IDC_OPTIONS_LONG_EDGE, IDC_OPTIONS_SHORT_EDGE}, hasEdgeChoice && !dialog.sheet().noPermission);
    dialog[IDC_OPTIONS_NO_SHIFT].offer(isBooklet);
}

// A booklet is not shifted. The typed length waits for other jobs.
void StoreBinding(Dialog dialog, DWORD resolution) {
    PrivateDevmode& settings = dialog.devmode().priv;
    const LONG shift = ValueOf(dialog, kShift);
    const LONG dots = SheetIsBookletOn(dialog.sheet()) ? 0 : InDots(shift, resolution);
    const bool atShortEdge = dialog[IDC_OPTIONS_SHORT_EDGE].isChecked();
    settings.extension.sUserBindShift = static_cast<SHORT>(shift);
    // The other edge is reset to 0. If an old shift stayed there, InitBinding() could show the
    // wrong edge or length.
    settings.lBindShort = atShortEdge ? dots : 0;
    settings.lBindLong = atShortEdge ? 0 : dots;
}

// A booklet's margins

void InitBookletMargins(Dialog dialog, bool isBooklet) {
    const PrivateDevmode& settings = dialog.devmode().priv;
    const bool makesBooklets = ConfigHasDuplexFeature(dialog.config());
    ShowStored(dialog, kCenter, settings.extension.usUserCenterMargin, settings.usCenterMargin);
    ShowStored(dialog, kOuter, settings.extension.usUserOuterMargin, settings.usOuterMargin);
    for (const LengthEdit& length : {kCenter, kOuter}) {
        Enable(dialog, length, isBooklet);
        // Whether the controls are visible depends on the printer, and whether they are enabled on
        // the job. A printer without duplex shows neither the margins nor the icon that explains
        // why they are disabled.
        dialog.show({length.label, length.edit, length.spinBar, length.unit}, makesBooklets);
    }
    dialog[IDC_OPTIONS_BOOKLET_GROUP].enable(isBooklet);
    dialog[IDC_OPTIONS_BOOKLET_GROUP].show(makesBooklets);
    dialog[IDC_OPTIONS_NO_BOOKLET_MARGINS].offer(makesBooklets && !isBooklet);
}

// Stores even when no booklet is on: the edits still hold what InitBookletMargins() put there, so
// the lengths last until the next booklet. Their dots are worked out anew for the given
// resolution.
void StoreBookletMargins(Dialog dialog, DWORD resolution) {
    PrivateDevmode& settings = dialog.devmode().priv;
    const LONG center = ValueOf(dialog, kCenter);
    const LONG outer = ValueOf(dialog, kOuter);
    settings.extension.usUserCenterMargin = static_cast<WORD>(center);
    settings.extension.usUserOuterMargin = static_cast<WORD>(outer);
    settings.usCenterMargin = static_cast<WORD>(InDots(center, resolution));
    settings.usOuterMargin = static_cast<WORD>(InDots(outer, resolution));
}

// Units

void ShowUnits(Dialog dialog) {
    for (const LengthEdit& length : kLengths)
        dialog.setText(length.unit, IsMetric(dialog) ? IDS_UNIT_MILLIMETRES : IDS_UNIT_INCHES);
}

void SwitchUnits(Dialog dialog) {
    // The old unit is kept because the edits still contain text in it after the setting has
    // changed. Each text is read in the old unit and shown in the new one: 25.4 mm is read as 2540
    // and shown as one inch.
    const bool wasMetric = IsMetric(dialog);
    dialog.devmode().priv.extension.metric = !wasMetric;
    ShowUnits(dialog);
    for (const LengthEdit& length : kLengths)
        Show(dialog, length, UiGetLengthEditValue(dialog, length.edit, wasMetric));
    // The printer's margins are taken afresh. Converting the displayed ones would carry over the
    // rounding made for the old unit.
    if (ChosenMode(dialog) == MarginMode::printer) MoreOptionsShowDefaultMargins(dialog);
}

}  // namespace

void InitMargins(Dialog dialog) {
    dialog.setOwnTexts({IDC_OPTIONS_MARGINS_GROUP, IDC_OPTIONS_USER_GROUP, IDC_OPTIONS_USER_HINT,
                        IDC_OPTIONS_BINDING_GROUP, IDC_OPTIONS_EDGE_GROUP, IDC_OPTIONS_LONG_EDGE,
                        IDC_OPTIONS_SHORT_EDGE, IDC_OPTIONS_BOOKLET_GROUP, IDC_OPTIONS_UNITS});
    for (const LengthEdit& length : kLengths) {
        dialog.setOwnLabels({length.label});
        UiMakeLengthEdit(dialog, length.edit, length.field);
    }
    for (const LengthEdit& length : kLimitedLengths)
        dialog[length.edit].limitText(kLongestLength);
    ShowUnits(dialog);
    dialog.enable({IDC_OPTIONS_MARGINS, IDC_OPTIONS_UNITS}, !dialog.sheet().noPermission);

    const bool isBooklet = SheetIsBookletOn(dialog.sheet());
    // This must come before the three calls below, which read these settings. The user's mode is
    // changed to the printer's because a booklet's list has no entry for it. The typed shift is
    // kept.
    if (isBooklet) {
        PrivateDevmode& settings = dialog.devmode().priv;
        settings.lBindShort = settings.lBindLong = 0;
        if (settings.sMargins == MarginMode::user) settings.sMargins = MarginMode::printer;
    }
    InitSides(dialog, isBooklet);
    InitBinding(dialog, isBooklet);
    InitBookletMargins(dialog, isBooklet);
}

// MAKEWPARAM joins the control's id and its notification, so one comparison tests both. A command
// that matches none of them has no effect.
void OnMarginCommand(Dialog dialog, WPARAM command) {
    if (command == MAKEWPARAM(IDC_OPTIONS_UNITS, BN_CLICKED)) SwitchUnits(dialog);
    if (command == MAKEWPARAM(IDC_OPTIONS_MARGINS, CBN_SELCHANGE)) OnModeChosen(dialog);
    for (const LengthEdit& length : kLimitedLengths)
        if (command == MAKEWPARAM(length.edit, EN_CHANGE)) KeepWithinLimits(dialog, length);
}

void MoreOptionsDlgOnVScroll(Dialog dialog, WORD code, int barId) {
    const LengthEdit* const length = std::ranges::find(kLengths, barId, &LengthEdit::spinBar);
    // The bar belongs to none of these lengths.
    if (length == std::end(kLengths)) return;
    const NumberLimits limits = LimitsOf(dialog, *length);
    UiSpinLengthEdit(dialog, code, length->edit, limits.minimum, limits.maximum, IsMetric(dialog));
}

bool StoreMargins(Dialog dialog, DWORD resolution) {
    const LONG mode = ChosenMode(dialog);
    // The sides are checked only in the user's mode, because in the others the edits hold values
    // that are not the user's.
    if (mode == MarginMode::user && !AcceptSides(dialog, resolution)) return false;
    PrivateDevmode& settings = dialog.devmode().priv;
    settings.sMargins = static_cast<WORD>(mode);
    for (const Side& side : kSides) {
        // In other modes the dots become 0, and the typed lengths in the extension stay as they
        // were.
        const LONG margin = mode == MarginMode::user ? ValueOf(dialog, side.length) : 0;
        settings.*side.dots = static_cast<SHORT>(InDots(margin, resolution));
    }
    StoreBinding(dialog, resolution);
    StoreBookletMargins(dialog, resolution);
    return true;
}
