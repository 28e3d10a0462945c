/*
 * Shows, for each kind of object on a page, a list of correction features with their chosen
 * options, and under a manual correction a combo box to change them. The rows of kSections tie a
 * kind to its controls, its array in the settings and its queries, and the handlers work through
 * that table. A change goes into the dialog's devmode at once, so OK has nothing left to store,
 * while Cancel copies the options back from the backup made before the dialog opened.
 */
#include "legacy/color/color_details_dialog.h"

#include <algorithm>

#include "config/config_color.h"
#include "config/config_language.h"
#include "ids/color_page.h"
#include "ids/dialogs.h"
#include "ids/strings.h"
#include "ui/framework/routing.h"

namespace {

// One kind of object, and its part of the dialog.
struct Section {
    int kind;  // what is added to the ids of the controls
    // A pointer to a member, not to data, so that one section can be applied to the live settings,
    // to the backup or to either side of a comparison.
    SHORT (DevmodeExtension::*options)[kMostCorrectionFeatures];
    LONG (*featureCount)(const PrinterConfiguration&);
    WideText (*featureName)(const PrinterConfiguration&, LONG feature);
    LONG (*optionCount)(const PrinterConfiguration&, LONG feature);
    WideText (*optionName)(const PrinterConfiguration&, LONG feature, LONG option);

    ItemList list(Dialog dialog) const { return dialog.listBox(IDC_DETAILS_LIST + kind); }
    ItemList setting(Dialog dialog) const { return dialog.comboBox(IDC_DETAILS_SETTING + kind); }
    // A reference into the dialog's settings: assigning to it changes them immediately. The
    // feature must be below kMostCorrectionFeatures.
    SHORT& option(Dialog dialog, int feature) const { return (dialog.devmode().priv.extension.*options)[feature]; }
};

// Queries is a type with the static functions count, label, optionCount and optionLabel.
template <typename Queries>
constexpr Section SectionOf(int kind, decltype(Section::options) options) {
    return {kind, options, Queries::count, Queries::label, Queries::optionCount, Queries::optionLabel};
}
// Setup, commands, Cancel and ObjectCorrectionsDiffer all loop over this table. A new row needs an
// array in DevmodeExtension and a set of controls whose ids are offset by its kind.
constexpr Section kSections[] = {
    SectionOf<TextCorrection>(DETAILS_TEXT, &DevmodeExtension::sTextFeature),
    SectionOf<ImageCorrection>(DETAILS_IMAGE, &DevmodeExtension::sImageFeature),
    SectionOf<GraphicsCorrection>(DETAILS_GRAPHICS, &DevmodeExtension::sGraphicsFeature),
    SectionOf<GeneralCorrection>(DETAILS_GENERAL, &DevmodeExtension::sGeneralFeature),
};

// Lives on the stack of ShowColorDetails and reaches the handlers as the argument of the dialog.
struct Details {
    bool isManual;
    DevmodeExtension backup;
};

// The tab separates two columns, whose distance is set in ColorDetailsInitSection.
WideText LineOf(Dialog dialog, const Section& section, int feature) {
    return section.featureName(dialog.config(), feature) + TEXT("\t") +
           section.optionName(dialog.config(), feature, section.option(dialog, feature));
}

void SelectFeature(Dialog dialog, const Section& section, int feature) {
    const PrinterConfiguration& configuration = dialog.config();
    section.list(dialog).select(feature);
    dialog[IDC_DETAILS_SETTING_LABEL + section.kind].setText(section.featureName(configuration, feature) + TEXT(":"));
    const ItemList setting = section.setting(dialog);
    setting.clear();
    for (LONG option = 0; option < section.optionCount(configuration, feature); ++option)
        setting.add(section.optionName(configuration, feature, option));
    // The option's number serves as its place in the box. This holds because the options are added
    // in rising order, and as long as the box doesn't sort them.
    setting.select(section.option(dialog, feature));
}

void OnOptionChosen(Dialog dialog, const Section& section) {
    const ItemList list = section.list(dialog);
    const int feature = list.selection();
    const int option = section.setting(dialog).selection();
    // Without a feature or an option selected there is no place in the settings to write to.
    if (feature == ItemList::kNone || option == ItemList::kNone) return;
    section.option(dialog, feature) = static_cast<SHORT>(option);
    // A list box can't change the text of an item, so the line is taken out and put in again at
    // the same place. The setting must be stored before, as LineOf reads it, and the selection,
    // lost with the old line, is set anew.
    list.remove(feature);
    list.insert(feature, LineOf(dialog, section, feature));
    list.select(feature);
}

void ColorDetailsInitSection(Dialog dialog, const Section& section) {
    constexpr INT kOptionColumn = 80;  // dialog units
    // Features beyond the array in the settings are not shown, since LineOf would read past its
    // end for them.
    const LONG count = std::min(section.featureCount(dialog.config()), kMostCorrectionFeatures);
    const ItemList list = section.list(dialog);
    dialog.setOwnTexts({IDC_DETAILS_GROUP + section.kind});
    dialog.enable({IDC_DETAILS_GROUP + section.kind, IDC_DETAILS_LIST + section.kind}, count > 0);
    // Puts the option names 80 dialog units from the left edge. The tab stop works only in a list
    // box with the style LBS_USETABSTOPS.
    list.send(LB_SETTABSTOPS, 1, reinterpret_cast<LPARAM>(&kOptionColumn));
    for (int feature = 0; feature < count; ++feature)
        list.add(LineOf(dialog, section, feature));

    // The combo box stays only if there is a feature, the correction is manual and the user has
    // permission.
    if (count > 0 && dialog.argument<Details>().isManual && !dialog.sheet().noPermission)
        return SelectFeature(dialog, section, 0);
    // The list takes the place of the setting.
    dialog.offer({IDC_DETAILS_SETTING_LABEL + section.kind, IDC_DETAILS_SETTING + section.kind}, false);
    RECT bounds = list.bounds();
    // Only the right edge moves: a list that ends at 200 beside a box that ends at 420 now ends at
    // 420.
    bounds.right = section.setting(dialog).bounds().right;
    list.setBounds(bounds);
}

void ColorDetailsDialogInit(Dialog dialog) {
    dialog.centerOnSheet();
    dialog.setTitle(dialog.argument<Details>().isManual ? IDS_DETAILS_MANUAL_TITLE : IDS_DETAILS_TITLE);
    for (const Section& section : kSections)
        ColorDetailsInitSection(dialog, section);
    dialog.setTexts({{IDC_DETAILS_OK, IDS_OK}, {IDC_CANCEL, IDS_CANCEL}});
}

void OnCancel(Dialog dialog) {
    const DevmodeExtension& backup = dialog.argument<Details>().backup;
    // Only the option arrays go back. The rest of the extension, though it is in the backup, keeps
    // its present values.
    for (const Section& section : kSections)
        std::ranges::copy(backup.*section.options, dialog.devmode().priv.extension.*section.options);
    dialog.end(FALSE);
}

void OnSectionCommand(Dialog dialog, const Section& section, WPARAM command) {
    // WM_COMMAND has the control's id in the low word and the notification in the high word, so
    // one comparison checks both.
    if (command == MAKEWPARAM(IDC_DETAILS_SETTING + section.kind, CBN_SELCHANGE)) OnOptionChosen(dialog, section);
    // A negative selection, which means none, falls back to the first feature.
    if (command == MAKEWPARAM(IDC_DETAILS_LIST + section.kind, LBN_SELCHANGE) && dialog.argument<Details>().isManual)
        SelectFeature(dialog, section, std::max(section.list(dialog).selection(), 0));
}

bool ColorDetailsDialogCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    switch (LOWORD(wParam)) {
        case IDC_DETAILS_OK:
            dialog.end(TRUE);
            return true;
        case IDC_CANCEL:
        // Windows sends IDCANCEL for the Esc key and the close box, so these restore the options
        // as well.
        case IDCANCEL:
            OnCancel(dialog);
            return true;
    }
    for (const Section& section : kSections)
        OnSectionCommand(dialog, section, wParam);
    return false;
}

INT_PTR CALLBACK ColorDetailsDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {.onInit = ColorDetailsDialogInit, .onCommand = ColorDetailsDialogCommand};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}

WORD TemplateFor(const PrinterConfiguration& configuration) {
    // Tested first, so such a printer gets this template even if it has general corrections.
    if (ConfigIsImageOutput(configuration) && ConfigIsPdlOutput(configuration)) return IDD_COLOR_DETAILS_OF_IMAGES;
    return ConfigGetGeneralColorCorrectionCount(configuration) > 0 ? IDD_COLOR_DETAILS_WITH_GENERAL : IDD_COLOR_DETAILS;
}

}  // namespace

void ShowColorDetails(Dialog page, LONG correction) {
    // The backup has to be copied before the dialog runs, because the handlers change the settings
    // directly.
    Details details = {.isManual = ConfigGetColorCorrectionOptionKind(page.config(), correction) == manualCorrection,
                       .backup = page.devmode().priv.extension};
    RunModalDialog(page, TemplateFor(page.config()), ColorDetailsDialogProc, &details);
}

bool ObjectCorrectionsDiffer(const DevmodeExtension& left, const DevmodeExtension& right) {
    // Compares the full arrays, including places beyond the features that a printer has, and stops
    // at the first kind that differs.
    return std::ranges::any_of(kSections, [&](const Section& section) {
        return !std::ranges::equal(left.*section.options, right.*section.options);
    });
}
