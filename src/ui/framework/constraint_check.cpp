/*
 * Links the property sheet with the check of constraints between features.
 * CollectConstraintChoices gathers the current option of each feature, from the controls of an
 * active page or else from the devmode. ShowConstraintResult takes such a set back with the
 * outcome filled in: it refills lists that have changed, asks the user where there is a message,
 * and then applies each choice. An open page that shows the feature gets the choice in its
 * controls, and otherwise a new option is written to the devmode. Choices are matched by feature
 * name, so their order in the set carries no meaning here.
 */
#include "ui/framework/constraint_check.h"

#include <algorithm>

#include "config/config_color.h"
#include "config/config_language.h"
#include "config/config_media.h"
#include "config/config_papers.h"
#include "config/config_texts.h"
#include "driver/devmode/devmode_fields.h"
#include "ids/dialogs.h"
#include "ids/legacy_controls.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/sheet_choices.h"

namespace {

constexpr WCHAR kBooklet[] = TEXT("FinishingBooklet");

// Collecting

// When pages are fitted to another paper, that one is printed on.
LONG ChosenPaper(const SheetContext& sheet) {
    // An active paper page decides alone whether there is a target paper: -1 there leads to the
    // paper of the media page, without a look at the scaling in the devmode, which may lag behind
    // the page.
    const PrinterConfiguration& configuration = *sheet.config;
    const DriverDevmode& settings = *sheet.devmode;
    if (sheet.slot(Slot::paper).active) {
        const LONG target = UiGetComboSelectedData(PageInSlot(sheet, Slot::paper), IDC_PAPER_TARGET);
        if (target != -1) return ConfigGetMediaSizeOptionIndex(configuration, target);
    } else if (Scaling::IsFit(settings.priv.sScale)) {
        return ConfigFindPaperIndexById(configuration, settings.priv.sScaleTarget);
    }
    return SheetGetChoice(sheet, Slot::media, IDC_MEDIA_PAPER,
                          ConfigFindPaperIndexById(configuration, settings.pub.dmPaperSize));
}

LONG ChosenTray(const SheetContext& sheet) {
    if (sheet.slot(Slot::media).active) return PageGetSelectedTray(PageInSlot(sheet, Slot::media), IDC_MEDIA_TRAY);
    return ConfigFindInputBinByBinId(*sheet.config, sheet.devmode->pub.dmDefaultSource);
}

LONG ChosenButton(const SheetContext& sheet, Slot slot, LONG inSettings) {
    return sheet.slot(slot).active ? SheetGetCheckedOption(sheet, slot) : inSettings;
}

LONG ChosenBooklet(const SheetContext& sheet) {
    // The 1 only has to differ from kBookletLayout, because the result is reduced to option 1 for
    // a booklet and 0 for any other layout.
    const LONG inSettings = sheet.devmode->priv.sBookletPrint ? kBookletLayout : 1;
    return SheetGetChoice(sheet, Slot::media, IDC_MEDIA_PAGES_PER_SHEET, inSettings) == kBookletLayout ? 1 : 0;
}

// Only for plain images does the colour page offer resolutions.
LONG ChosenResolution(const SheetContext& sheet) {
    const LONG inSettings = sheet.devmode->priv.extension.sResolution;
    if (!ConfigIsPlainImageOutput(*sheet.config)) return inSettings;
    return SheetGetChoice(sheet, Slot::color, IDC_COLOR_RESOLUTION, inSettings);
}

// Showing

bool Is(const ConstraintChoice& choice, WideView feature) { return choice.feature == feature; }
bool IsDuplex(const ConstraintChoice& choice) {
    return Is(choice, features::sides) || Is(choice, features::manualDuplex);
}

// A sheet whose settings may not be changed has disabled its controls for good.
bool IsUnavailable(const ConstraintChoice& choice, Dialog page) {
    return choice.appearance != 0 || (page && page.sheet().noPermission);
}

// A constraint may name an option that its feature lacks; -1 is nothing to store.
bool HasNewOption(const ConstraintChoice& choice) { return choice.changed && choice.option >= 0; }

// An empty Dialog when the colour page has no resolutions to offer. RefillCombo and ApplyToPage
// both take that as "not shown".
Dialog PageWithResolution(const SheetContext& sheet) {
    return ConfigIsPlainImageOutput(*sheet.config) ? PageInSlot(sheet, Slot::color) : Dialog();
}

void RefillCombo(Dialog page, int comboId, int labelId, void (*fill)(Dialog, int, int)) {
    if (!page || !fill) return;
    // The selection is remembered by item data, not by position: once an option has been
    // withdrawn, the same position may hold another one.
    const LONG selected = UiGetComboSelectedData(page, comboId);
    fill(page, comboId, labelId);
    UiSelectComboItemByData(page, comboId, selected);
}

void RefillTrays(Dialog page) {
    // Tray items carry data of their own, so the tray is remembered instead, and translated only
    // after the refill, against the combo's new content.
    const LONG tray = PageGetSelectedTray(page, IDC_MEDIA_TRAY);
    PageFillInputTrayCombo(page, IDC_MEDIA_TRAY, IDC_MEDIA_TRAY_LABEL);
    UiSelectComboItemByData(page, IDC_MEDIA_TRAY, PageGetTrayItemData(page, IDC_MEDIA_TRAY, tray));
}

void CheckButton(const PageSlot& page, LONG option) {
    if (page.features.checkButton) page.features.checkButton(page.hwnd, option);
}

void RefillButtons(const PageSlot& page, LONG option) {
    if (!page.hwnd) return;
    if (page.features.initButtons) page.features.initButtons(page.hwnd);
    // Comes after initButtons, so that the option of the choice is the last thing set.
    CheckButton(page, option);
}

// After a constraint has withdrawn an option.
void Refill(const SheetContext& sheet, const ConstraintChoice& choice) {
    // Paper size, booklet and generic features match no branch and are left alone. The two duplex
    // features are refilled only when the printer has the matching kind of duplex.
    const PageSlot& media = sheet.slot(Slot::media);
    if (Is(choice, features::inputTray))
        RefillTrays(media.hwnd);
    else if (Is(choice, features::mediaType))
        RefillCombo(media.hwnd, IDC_MEDIA_TYPE, IDC_MEDIA_TYPE_LABEL, PageFillMediaTypeCombo);
    else if (Is(choice, features::outputBin))
        RefillCombo(media.hwnd, IDC_MEDIA_OUTPUT_BIN, IDC_MEDIA_OUTPUT_BIN_LABEL, media.features.fillOutputBins);
    else if (Is(choice, features::sides) && ConfigHasDeviceDuplex(*sheet.config))
        RefillButtons(media, choice.option);
    else if (Is(choice, features::manualDuplex) && ConfigHasManualDuplex(*sheet.config))
        RefillButtons(media, choice.option);
    else if (Is(choice, features::resolution))
        RefillCombo(PageWithResolution(sheet), IDC_COLOR_RESOLUTION, IDC_COLOR_RESOLUTION_LABEL,
                    PageFillResolutionCombo);
    else if (Is(choice, features::color))
        RefillButtons(sheet.slot(Slot::color), choice.option);
}

// Whether the outcome is to be applied.
bool UserAgrees(Dialog page, const ConstraintChoiceSet& set) {
    // Without a text no box appears. If none of the three messages is set, the outcome is applied
    // silently; if one is set but there is no text to show, it is dropped.
    if (ViewOf(set.message).empty()) return !set.message && !set.okMessage && !set.cancelMessage;
    const WideText text = ConfigGetLocalizedString(page.config(), set.message);
    // The cancel message only decides whether there is a Cancel button; its text isn't shown. With
    // OK alone, closing the box also returns IDOK, so the user can refuse only when Cancel is
    // offered.
    const UINT buttons = set.cancelMessage ? MB_OKCANCEL : MB_OK;
    return MessageBoxW(page, text.c_str(), page.plainString(IDS_CONSTRAINT_TITLE).c_str(), buttons | MB_ICONERROR) ==
           IDOK;
}

// A row of buttons with consecutive control ids, where first + option is the button of that
// option. The row may be longer than the printer's list of options, hence the count.
struct OptionButtons {
    int first, last;
    LONG (*optionCount)(const PrinterConfiguration&);
    bool (*isDisabled)(const PrinterConfiguration&, LONG option);
};
constexpr OptionButtons kDuplexButtons = {IDC_MEDIA_DUPLEX_FIRST, IDC_MEDIA_DUPLEX_LAST, ConfigCountDuplexOptions,
                                          ConfigIsDuplexOptionUnavailable};
constexpr OptionButtons kColorButtons = {IDC_COLOR_MODE_FIRST, IDC_COLOR_MODE_LAST, ConfigGetColorOptionCount,
                                         ConfigIsColorOptionDisabled};

void ApplyToButtons(const ConstraintChoice& choice, Dialog page, const OptionButtons& buttons) {
    // An unavailable feature disables the whole row. Otherwise only buttons with an option behind
    // them are touched: with two options and three buttons, the third stays as it is.
    for (LONG option = 0; buttons.first + option <= buttons.last; ++option) {
        const Control button = page[buttons.first + option];
        if (IsUnavailable(choice, page))
            button.enable(false);
        else if (option < buttons.optionCount(page.config()))
            button.enable(!buttons.isDisabled(page.config(), option));
    }
    if (!HasNewOption(choice)) return;
    // The checked button is read before and after, because CheckButton does nothing on a page
    // without a handler. Only a real move marks the page as changed.
    const LONG former = SheetGetCheckedOption(page.sheet(), page.slot());
    CheckButton(page.sheet().slot(page.slot()), choice.option);
    if (SheetGetCheckedOption(page.sheet(), page.slot()) != former) page.markChanged();
}

// Takes a copy, since the option is replaced by the item data that the tray combo is searched for,
// while the caller's set has to keep the option itself.
void ApplyToTrays(ConstraintChoice choice, Dialog page) {
    choice.option = PageGetTrayItemData(page, IDC_MEDIA_TRAY, choice.option);
    ConstraintApplyToCombo(choice, page, IDC_MEDIA_TRAY);
}

// False when no open page shows the feature. A page that gets another choice is marked as changed: the cause may lie on
// another page, and an unchanged page is not applied.
bool ApplyToPage(const SheetContext& sheet, const ConstraintChoice& choice) {
    // True also when the choice brought no new option, since the controls have still been enabled
    // or disabled. The devmode isn't written for a feature shown here; its page holds the choice
    // until it is applied.
    const Dialog media = PageInSlot(sheet, Slot::media);
    const Dialog color = PageInSlot(sheet, Slot::color);
    if (media && Is(choice, features::inputTray))
        ApplyToTrays(choice, media);
    else if (media && Is(choice, features::mediaType))
        ConstraintApplyToCombo(choice, media, IDC_MEDIA_TYPE);
    else if (media && Is(choice, features::outputBin))
        ConstraintApplyToCombo(choice, media, IDC_MEDIA_OUTPUT_BIN);
    else if (media && IsDuplex(choice))
        ApplyToButtons(choice, media, kDuplexButtons);
    else if (PageWithResolution(sheet) && Is(choice, features::resolution))
        ConstraintApplyToCombo(choice, color, IDC_COLOR_RESOLUTION);
    else if (color && Is(choice, features::color))
        ApplyToButtons(choice, color, kColorButtons);
    else
        return false;
    return true;
}

// The page rewrites the row of the feature that its list selects.
void ShowGenericFeature(const PageSlot& page, LONG feature) {
    if (!page.hwnd || !page.features.showFeature) return;
    // Both values are read before the loop moves the selection. If feature 4 changes while the
    // list is on 2, row 4 is selected and rewritten, then 2 is selected again and the page shows
    // it as before.
    for (const LONG shown : {feature, UiGetListSelectedData(page.hwnd, IDC_DEVICE_FEATURES)}) {
        UiSelectListItemByData(page.hwnd, IDC_DEVICE_FEATURES, shown);
        page.features.showFeature(page.hwnd);
    }
}

// Only the device-options page lets the user see such a change and undo it.
void StoreGenericFeature(SheetContext& sheet, const ConstraintChoice& choice) {
    const PageSlot& page = sheet.slot(Slot::deviceOptions);
    const LONG feature = ConfigFindGenericFeature(*sheet.config, choice.feature.c_str());
    // The index goes straight into the fixed array sGenericFeature, so a name that isn't found
    // (negative) or a feature beyond the array has to stop here.
    if (!page.active || feature < 0 || feature >= kMostGenericFeatures) return;
    sheet.devmode->priv.extension.sGenericFeature[feature] = static_cast<SHORT>(choice.option);
    ShowGenericFeature(page, feature);
}

void Store(SheetContext& sheet, const ConstraintChoice& choice) {
    const PrinterConfiguration& configuration = *sheet.config;
    DriverDevmode& settings = *sheet.devmode;
    // Callers pass only choices for which HasNewOption holds, so the option is never -1 here.
    const auto option = static_cast<SHORT>(choice.option);
    // Options are indexes, but the devmode holds some features in another form. Bin, media type
    // and duplex are translated back, the reverse of what CollectConstraintChoices does, while
    // output bin and resolution are stored as indexes.
    if (Is(choice, features::inputTray)) {
        settings.pub.dmDefaultSource = static_cast<SHORT>(ConfigGetInputBinId(configuration, option));
    } else if (Is(choice, features::mediaType)) {
        settings.priv.sMediaTypeIndex = ConfigMediaTypeIndexToValue(configuration, option);
    } else if (Is(choice, features::outputBin)) {
        settings.priv.extension.sOutput = option;
    } else if (IsDuplex(choice)) {
        settings.pub.dmDuplex = ConfigDuplexIndexToValue(configuration, option);
    } else if (Is(choice, features::resolution)) {
        settings.priv.extension.sResolution = option;
    } else if (Is(choice, features::color)) {
        // Both fields have to change together: dmColor holds the translated value, but the next
        // collection reads sColorIndex.
        settings.pub.dmColor = ConfigGetColorDevmodeValue(configuration, option);
        // Paper size and booklet take part in the check, but a new option for them is not stored.
        settings.priv.extension.sColorIndex = option;
    } else if (!Is(choice, features::mediaSize) && !Is(choice, kBooklet)) {
        StoreGenericFeature(sheet, choice);
    }
}

}  // namespace

ConstraintChoiceSet CollectConstraintChoices(const SheetContext& sheet) {
    const PrinterConfiguration& configuration = *sheet.config;
    const DriverDevmode& settings = *sheet.devmode;
    const DevmodeExtension& extension = settings.priv.extension;
    ConstraintChoiceSet set;
    // Each choice starts with just a feature and the index of its option. A feature without
    // options on this printer is not added at all, except the paper size, which is added without a
    // test.
    const auto add = [&](WideView feature, LONG option) { set.choices.push_back({WideText(feature), option}); };

    add(features::mediaSize, ChosenPaper(sheet));
    if (ConfigGetInputBinOptionCount(configuration) > 0) add(features::inputTray, ChosenTray(sheet));
    if (ConfigGetMediaTypeOptionCount(configuration) > 0) {
        const LONG inSettings = ConfigMediaTypeValueToIndex(configuration, settings.priv.sMediaTypeIndex);
        add(features::mediaType, SheetGetChoice(sheet, Slot::media, IDC_MEDIA_TYPE, inSettings));
    }
    if (ConfigGetOutputBinOptionCount(configuration) > 0)
        add(features::outputBin, SheetGetChoice(sheet, Slot::media, IDC_MEDIA_OUTPUT_BIN, extension.sOutput));
    if (ConfigHasDuplexFeature(configuration)) {
        // The feature goes by one name or the other, never both, and the booklet is listed only
        // for printers with duplex.
        add(ConfigHasManualDuplex(configuration) ? WideView(features::manualDuplex) : features::sides,
            ChosenButton(sheet, Slot::media, ConfigDuplexValueToIndex(configuration, settings.pub.dmDuplex)));
        add(kBooklet, ChosenBooklet(sheet));
    }
    if (ConfigGetResolutionOptionCount(configuration) > 0) add(features::resolution, ChosenResolution(sheet));
    if (ConfigHasColorOption(configuration))
        add(features::color, ChosenButton(sheet, Slot::color, extension.sColorIndex));

    // The bound keeps n within what the devmode stores. A skipped feature leaves a gap in the set
    // but not in the numbering, so n still fits sGenericFeature.
    for (LONG n = 0; n < GenericFeaturesInSettings(configuration); ++n)
        if (!ConfigIsGenericFeatureUnavailable(configuration, n))
            add(ViewOf(ConfigGetGenericFeatureId(configuration, n)), extension.sGenericFeature[n]);
    return set;
}

void ShowConstraintResult(Dialog page, const ConstraintChoiceSet& set) {
    SheetContext& sheet = page.sheet();
    // Runs before the question, so lists whose options have changed are refilled whatever the user
    // answers.
    for (const ConstraintChoice& choice : set.choices)
        if (choice.listChanged) Refill(sheet, choice);
    if (!UserAgrees(page, set)) return;
    // ApplyToPage has to stand first in the condition: it also enables and disables controls,
    // which is needed for choices without a new option. Store is then left with new options that
    // no open page shows.
    for (const ConstraintChoice& choice : set.choices)
        if (!ApplyToPage(sheet, choice) && HasNewOption(choice)) Store(sheet, choice);
    UiInvalidateControl(page, IDC_PREVIEW);
}

// Looks the option up by item data, so a combo whose data isn't the option index needs a
// translation first, as in ApplyToTrays.
void ConstraintApplyToCombo(const ConstraintChoice& choice, Dialog page, int comboId) {
    const ItemList combo = page.comboBox(comboId);
    if (IsUnavailable(choice, page))
        combo.enable(false);
    else if (combo.count() > 1)
        combo.enable();
    if (!HasNewOption(choice)) return;
    // Compares the selection before and after, so a page whose combo already showed the option
    // isn't marked as changed.
    const int former = combo.selection();
    combo.selectData(choice.option);
    if (combo.selection() != former) page.markChanged();
}
