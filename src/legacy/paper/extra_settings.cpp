/*
 * Shows a handful of rarely used settings as lines of a list, with a combo box that changes the
 * selected line. A table gives each line its choices and the functions that read and write it. New
 * values stay in the list's item data and in the controls until OK, and only then go into the
 * settings. Below the list, printers with page exceptions get the style editor and others the
 * inserted pages; opening and storing make that choice by the same test.
 */
#include "legacy/paper/extra_settings.h"

#include "config/config_language.h"
#include "driver/devmode/exception_info.h"
#include "ids/dialogs.h"
#include "ids/extra_settings.h"
#include "ids/legacy_controls.h"
#include "ids/ticket_texts.h"
#include "legacy/common/help_icons.h"
#include "legacy/media/media_controls.h"
#include "legacy/paper/exception_styles.h"
#include "legacy/paper/inserted_pages.h"
#include "pal/decimal_text.h"
#include "ui/framework/controls/number_edits.h"
#include "ui/framework/routing.h"

namespace {

constexpr int kHelpIcons[] = {IDC_INSERTS_NO_INSERTS,   IDC_INSERTS_NO_SIZE, IDC_INSERTS_NO_TRAY,
                              IDC_INSERTS_NO_PLACEMENT, IDC_STYLE_NO_SIZE,   IDC_STYLE_NO_TRAY};

constexpr ComboRow YesNoTable[] = {{kAlways, IDS_PT_OFF, FALSE}, {kAlways, IDS_PT_ON, TRUE}};

// A line of the list. Its item data is the value.
struct ExtraSetting {
    // The position in the table is also the line in the list, so the list must keep the table's
    // order.
    DWORD nameId;
    std::span<const ComboRow> choices;
    LONG (*get)(const PrivateDevmode&);
    void (*set)(const PrinterConfiguration&, PrivateDevmode&, LONG value);
};

template <SHORT PrivateDevmode::*field>
constexpr ExtraSetting InField(DWORD nameId, std::span<const ComboRow> choices) {
    // The field is a template argument, so the lambdas capture nothing and convert to the plain
    // function pointers of the table.
    return {nameId, choices, [](const PrivateDevmode& settings) -> LONG { return settings.*field; },
            [](const PrinterConfiguration&, PrivateDevmode& settings, LONG value) {
                settings.*field = static_cast<SHORT>(value);
            }};
}

constexpr DWORD kExtraLanguageFeature = 0x20000000;  // only the render module reads it
LONG HasExtraFeature(const PrivateDevmode& settings) {
    // Brought down to 0 or 1, the values of the on/off choices. The bare bit would match neither
    // of them.
    return (settings.ulLanguageFeatures & kExtraLanguageFeature) != 0;
}
void SetExtraFeature(const PrinterConfiguration&, PrivateDevmode& settings, LONG isOn) {
    SetFlag(settings.ulLanguageFeatures, kExtraLanguageFeature, isOn);
}

LONG IsColorForced(const PrivateDevmode& settings) { return settings.ulColorMode == ColorMode::forced; }
void ForceColor(const PrinterConfiguration& configuration, PrivateDevmode& settings, LONG isOn) {
    // Off is not a mode of its own: it means optional colour where the printer offers the choice,
    // and monochrome elsewhere.
    const auto otherwise = ConfigHasColorOption(configuration) ? ColorMode::optional : ColorMode::monochrome;
    settings.ulColorMode = isOn ? ColorMode::forced : otherwise;
}

constexpr ExtraSetting ExtraSettingsTable[] = {
    {IDS_EXTRA_LANGUAGE_FEATURE, YesNoTable, HasExtraFeature, SetExtraFeature},
    {IDS_EXTRA_FORCE_COLOR, YesNoTable, IsColorForced, ForceColor},
    InField<&PrivateDevmode::sFrontPPS>(IDS_EXTRA_FRONT_PAGES, PagesPerSheetTable),
    InField<&PrivateDevmode::sFrontDuplex>(IDS_EXTRA_FRONT_DUPLEX, YesNoTable),
    InField<&PrivateDevmode::sBackDuplex>(IDS_EXTRA_BACK_DUPLEX, YesNoTable),
    InField<&PrivateDevmode::sDoNotReportFonts>(IDS_EXTRA_HIDE_FONTS, YesNoTable),
};

WideText LineOf(Dialog dialog, const ExtraSetting& setting, const WideText& value) {
    return dialog.plainString(setting.nameId) + TEXT('\t') + value;
}

// Offers the choices of the selected line: those that every printer has.
void OnSettingSelected(Dialog dialog) {
    const ItemList list = dialog.listBox(IDC_EXTRA_LIST);
    // Without a selection there is no table row to look up.
    if (list.selection() == ItemList::kNone) return;
    const ExtraSetting& setting = ExtraSettingsTable[list.selection()];
    dialog.setLabels({{IDC_EXTRA_VALUE_LABEL, setting.nameId}});
    UiFillComboFromTable(dialog, IDC_EXTRA_VALUE, setting.choices, 0);
    // The item data is the line's current value, including one changed since the dialog opened.
    dialog.comboBox(IDC_EXTRA_VALUE).selectData(list.selectedData());
}

void OnValueChosen(Dialog dialog) {
    const ItemList list = dialog.listBox(IDC_EXTRA_LIST);
    const ItemList values = dialog.comboBox(IDC_EXTRA_VALUE);
    const int line = list.selection();
    if (line == ItemList::kNone || values.selection() == ItemList::kNone) return;
    list.remove(line);
    list.insert(line, LineOf(dialog, ExtraSettingsTable[line], values.selectedText()), values.selectedData());
    list.select(line);
}

void InitSettingsList(Dialog dialog) {
    static constexpr int kValueColumn = 120;  // dialog units
    const ItemList list = dialog.listBox(IDC_EXTRA_LIST);
    // The tab in each line jumps to this column, so that the values stand below each other.
    list.send(LB_SETTABSTOPS, 1, reinterpret_cast<LPARAM>(&kValueColumn));
    for (const ExtraSetting& setting : ExtraSettingsTable) {
        const LONG value = setting.get(dialog.devmode().priv);
        // The table's address tells on/off lines from those with a number, whose value is its own
        // text.
        const bool isSwitch = setting.choices.data() == YesNoTable;
        const WideText text = isSwitch ? dialog.plainString(value ? IDS_PT_ON : IDS_PT_OFF) : DecimalText(value);
        list.add(LineOf(dialog, setting, text), value);
    }
    list.select(0);
    // Selecting from code sends no LBN_SELCHANGE, so the combo box is filled by hand.
    OnSettingSelected(dialog);
}

// The template has room for the exception styles, which need more.
void FitToInsertedPages(Dialog dialog) {
    // Hidden controls keep their place, so the two groups can still be measured. If the styles end
    // at 300 and the inserted pages at 220, the buttons move up by 80 and the dialog loses 80 in
    // height.
    const LONG spare = dialog[IDC_STYLE_GROUP].bounds().bottom - dialog[IDC_INSERTS_GROUP].bounds().bottom;
    dialog[IDC_OK].moveBy(0, -spare);
    dialog[IDC_CANCEL].moveBy(0, -spare);
    dialog.growBy(-spare);
}

void ExtraSettingsDlgInit(Dialog dialog) {
    HideHelpIcons(dialog, kHelpIcons);
    dialog.setTitle(IDS_EXTRA_TITLE);
    dialog.setOwnTexts({IDC_EXTRA_GROUP, IDC_OK, IDC_CANCEL});
    InitSettingsList(dialog);

    dialog.setOwnLabels({IDC_EXTRA_BORDER_LABEL});
    dialog.setText(IDC_EXTRA_BORDER_UNIT, IDS_EXTRA_DOTS);
    dialog[IDC_EXTRA_BORDER].setNumber(dialog.devmode().priv.sPageBorderWidth);
    UiMakeNumberEdit(dialog, IDC_EXTRA_BORDER, NumberField::borderWidth);
    // The list itself stays enabled, so the values can be read without permission.
    dialog.enable({IDC_EXTRA_VALUE, IDC_EXTRA_BORDER, IDC_EXTRA_BORDER_SPIN}, !dialog.sheet().noPermission);

    // Only the part in use is initialized; the other is hidden.
    if (HasPageExceptions(dialog.config())) {
        InitExceptionStyles(dialog);
        HideInsertedPages(dialog);
    } else {
        InitInsertedPages(dialog);
        HideExceptionStyles(dialog);
        FitToInsertedPages(dialog);
    }
    // Comes last, since the dialog may have become lower.
    dialog.centerOnSheet();
}

void Store(Dialog dialog) {
    PrivateDevmode& settings = dialog.devmode().priv;
    int line = 0;
    // Each setter runs, also for lines that were not touched, and the counter pairs each row with
    // its line.
    for (const ExtraSetting& setting : ExtraSettingsTable)
        setting.set(dialog.config(), settings, dialog.listBox(IDC_EXTRA_LIST).itemData(line++));

    // The resolution is the number of dots in an inch. At 600, an entry of 900 becomes 600, while
    // 300 stays.
    const DWORD borderWidth = std::min<DWORD>(dialog[IDC_EXTRA_BORDER].unsignedNumber(), settings.ulResolution);
    settings.sPageBorderWidth = static_cast<SHORT>(borderWidth);  // an inch at most

    // Must match the test made at the start, because the hidden part has nothing to store.
    if (HasPageExceptions(dialog.config())) {
        StoreExceptionStyles(dialog);
    } else {
        StoreInsertedPages(dialog);
    }
}

bool ExtraSettingsDlgCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    switch (wParam) {
        case MAKEWPARAM(IDC_OK, BN_CLICKED):
            Store(dialog);
            dialog.end(TRUE);
            return true;
        case MAKEWPARAM(IDC_EXTRA_LIST, LBN_SELCHANGE):
            OnSettingSelected(dialog);
            break;
        case MAKEWPARAM(IDC_EXTRA_VALUE, CBN_SELCHANGE):
            OnValueChosen(dialog);
            break;
        case MAKEWPARAM(IDC_EXTRA_INSERTS, CBN_SELCHANGE):
            OnInsertedPagesChosen(dialog);
            break;
        default:
            // Receives all other commands and leaves out those that are not its own.
            OnExceptionStyleCommand(dialog, wParam);
    }
    // A command may have changed what the icons stand beside, so they are redrawn after each one
    // except OK.
    for (const int icon : {IDC_INSERTS_NO_SIZE, IDC_INSERTS_NO_TRAY, IDC_INSERTS_NO_PLACEMENT})
        PageRedrawIfEnabled(dialog.sheet(), Slot::extraSettings, icon);
    return false;
}

void ExtraSettingsDlgOnVScroll(Dialog dialog, WORD code, int barId) {
    // Other scroll bars must not change the border width.
    if (barId != IDC_EXTRA_BORDER_SPIN) return;
    const NumberLimits limits = UiGetNumberLimits(dialog.config(), NumberField::borderWidth);
    UiSpinIntEdit(dialog, code, IDC_EXTRA_BORDER, limits.minimum, limits.maximum);
}

}  // namespace

INT_PTR CALLBACK ExtraSettingsDlgProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    // Cancel ends with FALSE and OK with TRUE, which tells the caller whether the settings were
    // written.
    static constexpr DialogRouting routing = {.slot = Slot::extraSettings,
                                              .onInit = ExtraSettingsDlgInit,
                                              .onCommand = ExtraSettingsDlgCommand,
                                              .cancelButton = IDC_CANCEL,
                                              .cancelResult = FALSE,
                                              .onVScroll = ExtraSettingsDlgOnVScroll,
                                              .helpIcons = kHelpIcons};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}
