#include "legacy/media/custom_size_dialog.h"

#include "config/config_papers.h"
#include "ids/custom_size_page.h"
#include "ids/dialogs.h"
#include "ids/strings.h"
#include "ids/ticket_texts.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/controls/number_edits.h"
#include "ui/framework/messages.h"
#include "ui/framework/routing.h"

namespace {

constexpr DWORD kLongestSide = 7;  // characters
constexpr size_t kNameSize = std::extent_v<decltype(CustomSizeEntry::name)>;

struct Side {
    int editId, spinId, unitId;
    LengthField field;
    DWORD (*ofSize)(const PrinterConfiguration&, LONG size);
    LONG (*minimum)(const PrinterConfiguration&);
    LONG (*maximum)(const PrinterConfiguration&);
    DWORD minimumTextId, maximumTextId;
};
// clang-format off
constexpr Side kWidth = {
    IDC_SIZE_WIDTH, IDC_SIZE_WIDTH_SPIN, IDC_SIZE_WIDTH_UNIT, LengthField::paperWidth, ConfigGetUserCustomSizeWidth,
    ConfigGetMinCustomPaperWidth, ConfigGetMaxCustomPaperWidth, IDS_SIZE_MIN_WIDTH, IDS_SIZE_MAX_WIDTH};
constexpr Side kLength = {
    IDC_SIZE_LENGTH, IDC_SIZE_LENGTH_SPIN, IDC_SIZE_LENGTH_UNIT, LengthField::paperHeight, ConfigGetUserCustomSizeLength,
    ConfigGetMinCustomPaperHeight, ConfigGetMaxCustomPaperHeight, IDS_SIZE_MIN_LENGTH, IDS_SIZE_MAX_LENGTH};
// clang-format on
constexpr Side kSides[] = {kWidth, kLength};

LONG EditedSize(Dialog dialog) { return dialog.argument<LONG>(); }
bool IsNew(Dialog dialog) { return EditedSize(dialog) >= ConfigGetUserCustomSizeCount(dialog.config()); }

// The keys of the length edits take their unit from the settings, so it is kept there.
SHORT& Metric(Dialog dialog) { return dialog.devmode().priv.extension.metric; }

LONG TypedSide(Dialog dialog, const Side& side) { return UiGetLengthEditValue(dialog, side.editId, Metric(dialog)); }

void ShowSide(Dialog dialog, const Side& side, LONG length, bool metric, LengthRounding rounding) {
    UiSetLengthEditValue(dialog, side.editId, length, metric, rounding);
    dialog.setText(side.unitId, metric ? IDS_UNIT_MILLIMETRES : IDS_UNIT_INCHES);
}

void FollowName(Dialog dialog) {
    const int confirm = IsNew(dialog) ? IDC_SIZE_ADD : IDC_SIZE_OK;
    const bool hasName = !dialog[IDC_SIZE_NAME].text().empty();
    dialog[confirm].enable(hasName);
    dialog.setDefaultButton(hasName ? confirm : IDC_CANCEL);
}

void CustomSizeDialogInit(Dialog dialog) {
    const PrinterConfiguration& configuration = dialog.config();
    const LONG size = EditedSize(dialog);
    dialog.setTitle(IsNew(dialog) ? IDS_SIZE_NEW_TITLE : IDS_SIZE_EDIT_TITLE);
    dialog.setOwnTexts({IDC_SIZE_GROUP, IDC_SIZE_UNITS});
    dialog.setTexts({{IDC_SIZE_OK, IDS_OK}, {IDC_SIZE_ADD, IDS_SIZE_ADD}, {IDC_CANCEL, IDS_CANCEL}});
    dialog.setOwnLabels({IDC_SIZE_NAME_LABEL});
    dialog.setLabels({{IDC_SIZE_WIDTH_LABEL, IDS_PT_CUSTOM_WIDTH}, {IDC_SIZE_LENGTH_LABEL, IDS_PT_CUSTOM_HEIGHT}});
    dialog[IsNew(dialog) ? IDC_SIZE_OK : IDC_SIZE_ADD].offer(false);

    dialog[IDC_SIZE_NAME].limitText(kNameSize);
    dialog[IDC_SIZE_NAME].setText(ConfigGetUserCustomSizeName(configuration, size));
    FollowName(dialog);
    Metric(dialog) = ConfigIsUserCustomSizeMetric(configuration, size);
    for (const Side& side : kSides) {
        dialog[side.editId].limitText(kLongestSide);
        UiMakeLengthEdit(dialog, side.editId, side.field);
        ShowSide(dialog, side, static_cast<LONG>(side.ofSize(configuration, size)), Metric(dialog),
                 LengthRounding::nearest);
    }
    UiCenterWindowInParent(dialog, kCentered, DialogTop::usual);
}

// A limit is rounded into its range, so that the inches shown are valid too.
void ToggleUnit(Dialog dialog) {
    const bool metric = !Metric(dialog);
    for (const Side& side : kSides) {
        const LONG length = TypedSide(dialog, side);
        if (const LONG minimum = side.minimum(dialog.config()); length <= minimum)
            ShowSide(dialog, side, minimum, metric, LengthRounding::up);
        else if (const LONG maximum = side.maximum(dialog.config()); length >= maximum)
            ShowSide(dialog, side, maximum, metric, LengthRounding::down);
        else
            ShowSide(dialog, side, length, metric, LengthRounding::nearest);
    }
    Metric(dialog) = metric;
}

// The name becomes that of a form, and the spooler tells those apart without regard to case.
bool IsNameUsed(Dialog dialog, WideView name) {
    const PrinterConfiguration& configuration = dialog.config();
    for (LONG size = 0; size < ConfigGetUserCustomSizeCount(configuration); ++size)
        if (size != EditedSize(dialog) && EqualIgnoringCase(name, ConfigGetUserCustomSizeName(configuration, size)))
            return true;
    for (LONG standard = 0; standard < ConfigGetStandardPaperCount(configuration); ++standard)
        if (EqualIgnoringCase(name, ConfigGetStandardPaperLabel(configuration, standard))) return true;
    return false;
}

WideText LimitLine(Dialog dialog, DWORD textId, LONG limit, LengthRounding rounding) {
    const ShownLength inches = UiSplitLength(limit, false, rounding);
    WCHAR line[256];
    StringCchPrintfW(line, std::size(line), dialog.string(textId).c_str(), inches.whole, inches.fraction, limit / 100,
                     limit % 100);
    return line;
}

void ShowLimits(Dialog dialog) {
    WideText lines;
    for (const Side& side : kSides) {
        lines += LimitLine(dialog, side.minimumTextId, side.minimum(dialog.config()), LengthRounding::up) + TEXT("\n");
        lines +=
            LimitLine(dialog, side.maximumTextId, side.maximum(dialog.config()), LengthRounding::down) + TEXT("\n");
    }
    lines.pop_back();
    MessageBoxW(dialog, lines.c_str(), dialog.plainString(IDS_SIZE_LIMITS_TITLE).c_str(), MB_OK | MB_ICONERROR);
}

void Confirm(Dialog dialog) {
    WCHAR name[kNameSize];
    SetFieldText(name, dialog[IDC_SIZE_NAME].text());
    if (IsNameUsed(dialog, name)) {
        UiShowErrorMessage(dialog, dialog.config(), IDS_SIZE_NAME_USED_TITLE, IDS_SIZE_NAME_USED);
        return dialog[IDC_SIZE_NAME].focus();
    }
    for (const Side& side : kSides) {
        const LONG length = TypedSide(dialog, side);
        if (length >= side.minimum(dialog.config()) && length <= side.maximum(dialog.config())) continue;
        ShowLimits(dialog);
        return dialog[side.editId].focus();
    }
    ConfigSetCustomSize(dialog.config(), EditedSize(dialog), name, TypedSide(dialog, kWidth),
                        TypedSide(dialog, kLength), Metric(dialog));
    dialog.end(kDialogAccepted);
}

bool CustomSizeDialogCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    switch (wParam) {
        case MAKEWPARAM(IDC_SIZE_NAME, EN_CHANGE):
            FollowName(dialog);
            return true;
        case MAKEWPARAM(IDC_SIZE_UNITS, BN_CLICKED):
            ToggleUnit(dialog);
            return true;
        case MAKEWPARAM(IDC_SIZE_OK, BN_CLICKED):
        case MAKEWPARAM(IDC_SIZE_ADD, BN_CLICKED):
            Confirm(dialog);
            return true;
        default:
            return false;
    }
}

void CustomSizeDialogOnVScroll(Dialog dialog, WORD code, int barId) {
    for (const Side& side : kSides)
        if (barId == side.spinId)
            UiSpinLengthEdit(dialog, code, side.editId, side.minimum(dialog.config()), side.maximum(dialog.config()),
                             Metric(dialog));
    if (barId == kWidth.spinId) dialog[barId].focus();
}

INT_PTR CALLBACK CustomSizeDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {.onInit = CustomSizeDialogInit,
                                              .onCommand = CustomSizeDialogCommand,
                                              .cancelButton = IDC_CANCEL,
                                              .onVScroll = CustomSizeDialogOnVScroll};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}

}  // namespace

bool AskForCustomSize(Dialog page, LONG size) {
    const SHORT formerUnit = Metric(page);
    if (RunModalDialog(page, IDD_CUSTOM_SIZE, CustomSizeDialogProc, &size) == kDialogAccepted) return true;
    Metric(page) = formerUnit;
    return false;
}
