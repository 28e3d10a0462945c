#include "legacy/device/generic_features.h"

#include "config/config_features.h"
#include "driver/devmode/devmode_fields.h"
#include "ids/device_options_page.h"
#include "ids/legacy_controls.h"

namespace {

constexpr size_t kLongestText = std::extent_v<decltype(DevmodeExtension::cGenericFeature), 1> - 1;

bool TakesText(const DevmodeExtension& settings, LONG feature) { return settings.sGenericFeature[feature] < 0; }

WideText TextOf(const DevmodeExtension& settings, LONG feature) {
    return FromAnsi(GenericFeatureText(settings, feature));
}

// The controls

DevmodeExtension& Settings(Dialog page) { return page.devmode().priv.extension; }
ItemList Features(Dialog page) { return page.listBox(IDC_DEVICE_FEATURES); }
ItemList Options(Dialog page) { return page.comboBox(IDC_DEVICE_FEATURE_OPTION); }

bool HasFeatures(Dialog page) { return !page.sheet().isDeviceSheet && GenericFeaturesInSettings(page.config()) > 0; }

WideText Row(Dialog page, LONG feature, const WideText& choice) {
    return ConfigGetGenericFeatureDisplayName(page.config(), feature) + TEXT("\t") + choice;
}

void ShowInSelectedRow(Dialog page, const WideText& choice) {
    const ItemList list = Features(page);
    const int row = list.selection();
    const LONG feature = list.selectedData();
    list.remove(row);
    list.select(list.insert(row, Row(page, feature, choice), feature));
}

void ShowNoFeature(Dialog page) {
    page.setOwnLabels({IDC_DEVICE_FEATURE_NAME});
    Options(page).clear();
    page.show({IDC_DEVICE_FEATURE_NAME, IDC_DEVICE_FEATURE_OPTION}, HasFeatures(page));
    page.enable({IDC_DEVICE_FEATURE_NAME, IDC_DEVICE_FEATURE_OPTION}, false);
    page[IDC_DEVICE_FEATURE_TEXT].offer(false);
}

void ShowOptions(Dialog page, LONG feature) {
    const PrinterConfiguration& configuration = page.config();
    Options(page).clear();
    for (LONG option = 0; option < ConfigGetGenericFeatureOptionCount(configuration, feature); ++option)
        if (!ConfigIsGenericFeatureOptionUnavailable(configuration, feature, option))
            Options(page).add(ConfigGetGenericFeatureOptionDisplayName(configuration, feature, option), option);
    Options(page).selectData(Settings(page).sGenericFeature[feature]);
    ShowInSelectedRow(page, Options(page).selectedText());
}

void OnOptionChosen(Dialog page, LONG feature) {
    if (Options(page).selection() == ItemList::kNone) return;
    Settings(page).sGenericFeature[feature] = static_cast<SHORT>(Options(page).selectedData());
    ShowInSelectedRow(page, Options(page).selectedText());
}

// The row shows what the printer gets, which may be less than was typed.
void OnTextChanged(Dialog page, LONG feature) {
    SetGenericFeatureText(Settings(page), feature, page[IDC_DEVICE_FEATURE_TEXT].text());
    ShowInSelectedRow(page, TextOf(Settings(page), feature));
}

}  // namespace

void GenericFeaturesInit(Dialog page) {
    page.setOwnTexts({IDC_DEVICE_FEATURES_GROUP});
    page.setOwnLabels({IDC_DEVICE_FEATURES_LABEL});
    page[IDC_DEVICE_FEATURE_TEXT].limitText(kLongestText);
    DeviceOptionsPageFillFeatures(page);
}

void GenericFeaturesCommand(Dialog page, WPARAM command) {
    if (command == MAKEWPARAM(IDC_DEVICE_FEATURES, LBN_SELCHANGE)) return DeviceOptionsPageShowFeature(page);
    const LONG feature = Features(page).selectedData();
    if (feature < 0) return;
    if (command == MAKEWPARAM(IDC_DEVICE_FEATURE_OPTION, CBN_SELCHANGE)) OnOptionChosen(page, feature);
    if (command == MAKEWPARAM(IDC_DEVICE_FEATURE_TEXT, EN_CHANGE)) OnTextChanged(page, feature);
}

bool GenericFeaturesChanged(const SheetContext& sheet) {
    const DevmodeExtension& now = sheet.devmode->priv.extension;
    const DevmodeExtension& saved = sheet.savedDevmode.priv.extension;
    for (LONG feature = 0; feature < GenericFeaturesInSettings(*sheet.config); ++feature)
        if (now.sGenericFeature[feature] != saved.sGenericFeature[feature] ||
            TextOf(now, feature) != TextOf(saved, feature))
            return true;
    return false;
}

void DeviceOptionsPageFillFeatures(Dialog page) {
    constexpr int kTabStops[] = {105, 110, 115, 120};
    const PrinterConfiguration& configuration = page.config();
    const DevmodeExtension& settings = Settings(page);
    const ItemList list = Features(page);
    page.offer({IDC_DEVICE_FEATURES_GROUP, IDC_DEVICE_FEATURES_LABEL, IDC_DEVICE_FEATURES}, HasFeatures(page));
    list.clear();
    list.send(LB_SETTABSTOPS, std::size(kTabStops), reinterpret_cast<LPARAM>(kTabStops));
    for (LONG feature = 0; feature < GenericFeaturesInSettings(configuration); ++feature) {
        if (ConfigIsGenericFeatureUnavailable(configuration, feature)) continue;
        const WideText choice =
            TakesText(settings, feature)
                ? TextOf(settings, feature)
                : ConfigGetGenericFeatureOptionDisplayName(configuration, feature, settings.sGenericFeature[feature]);
        list.add(Row(page, feature, choice), feature);
    }
    ShowNoFeature(page);
}

void DeviceOptionsPageShowFeature(Dialog page) {
    if (!page) return;
    const LONG feature = Features(page).selectedData();
    if (feature < 0) return ShowNoFeature(page);

    const bool takesText = TakesText(Settings(page), feature);
    page[IDC_DEVICE_FEATURE_NAME].setText(ConfigGetGenericFeatureDisplayName(page.config(), feature) + TEXT(":"));
    page[IDC_DEVICE_FEATURE_NAME].enable();
    page[IDC_DEVICE_FEATURE_OPTION].offer(!takesText);
    page[IDC_DEVICE_FEATURE_TEXT].offer(takesText);
    if (page.sheet().noPermission) page.enable({IDC_DEVICE_FEATURE_OPTION, IDC_DEVICE_FEATURE_TEXT}, false);
    if (takesText)
        page[IDC_DEVICE_FEATURE_TEXT].setText(TextOf(Settings(page), feature));  // its notification writes the row
    else
        ShowOptions(page, feature);
}
