#include "config/model/model_queries.h"

#include "config/model/model_lookup.h"
#include "xml/namespaces.h"

namespace {

const OptionRecord kNoOption;

constexpr WideView kPrintSchemaPrefix = TEXT("psk:");

// Several features may share a name; these are the options of the first that has the one looked for.
std::span<const OptionRecord> OptionsWith(const DescriptionModel& model, const WCHAR* feature, const WCHAR* option) {
    return OptionsOf(FirstWhere(model.features, [&](const FeatureRecord& candidate) {
        return IsNamed(feature)(candidate) && std::ranges::any_of(candidate.options, IsNamed(option));
    }));
}

bool Lists(const std::vector<ModelText>& ids, const WCHAR* id) {
    return std::ranges::any_of(ids, [id](ModelText each) { return IsSame(each, ViewOf(id)); });
}

const UiStringRecord* FindString(const DescriptionModel& model, const WCHAR* key) {
    return key ? FirstWhere(model.strings, [key](const auto& string) { return ViewOf(string.key) == key; }) : nullptr;
}

DisplayName DisplayNameAt(const DescriptionModel& model, const std::vector<ModelText>& stringIds, LONG index) {
    const ModelText* stringId = EntryAt(stringIds, index);
    return stringId ? DisplayNameOf(model, *stringId, TextMissing::showsKey) : DisplayName();
}

}  // namespace

const FeatureRecord* ModelFindFeature(const DescriptionModel& model, const WCHAR* feature) {
    return FirstWhere(model.features, IsNamed(feature));
}

FeatureRecord* ModelFindFeature(DescriptionModel& model, const WCHAR* feature) {
    return FirstWhere(model.features, IsNamed(feature));
}

bool ModelIsFeatureShown(const DescriptionModel& model, const WCHAR* feature) {
    const FeatureRecord* found = ModelFindFeature(model, feature);
    return found && found->shown;
}

bool ModelHasLanguageFeature(const DescriptionModel& model, const WCHAR* id) {
    return Lists(model.languageFeatures, id);
}

bool ModelHasUserInterfaceFeature(const DescriptionModel& model, const WCHAR* id) {
    return Lists(model.userInterfaceFeatures, id);
}

LONG ModelGetOptionCount(const DescriptionModel& model, const WCHAR* feature) {
    return static_cast<LONG>(OptionsOf(model, feature).size());
}

LONG DefaultOptionOf(const FeatureRecord* feature) {
    return feature ? std::max<LONG>(IndexWhere(feature->options, IsNamed(feature->defaultSetting)), 0) : 0;
}

LONG ModelGetDefaultOptionIndex(const DescriptionModel& model, const WCHAR* feature) {
    return DefaultOptionOf(ModelFindFeature(model, feature));
}

LONG ModelFindOptionIndex(const DescriptionModel& model, const WCHAR* feature, const WCHAR* option) {
    return IndexWhere(OptionsWith(model, feature, option), IsNamed(option));
}

const OptionRecord* ModelFindOption(const DescriptionModel& model, const WCHAR* feature, const WCHAR* option) {
    const auto options = OptionsWith(model, feature, option);
    return FirstWhere(options, IsNamed(option));
}

void ModelDisableOption(FeatureRecord* feature, const WCHAR* option) {
    OptionRecord* found = feature ? FirstWhere(feature->options, IsNamed(option)) : nullptr;
    if (found) found->offered = false;
}

const OptionRecord& ModelGetOption(const FeatureRecord* feature, LONG option) {
    const OptionRecord* found = feature ? EntryAt(feature->options, option) : nullptr;
    return found ? *found : kNoOption;
}

const OptionRecord& ModelGetOption(const DescriptionModel& model, const WCHAR* feature, LONG option) {
    return ModelGetOption(ModelFindFeature(model, feature), option);
}

WideText ModelLookupString(const DescriptionModel& model, const WCHAR* key) {
    const UiStringRecord* string = FindString(model, key);
    return WideText(string ? ViewOf(string->text) : WideView());
}

WideText ModelCopyLocalizedString(const DescriptionModel& model, const WCHAR* key) {
    return DisplayNameOf(model, key, TextMissing::showsKey).text;
}

DisplayName DisplayNameOf(const DescriptionModel& model, ModelText stringId, TextMissing missing) {
    if (const UiStringRecord* string = FindString(model, stringId))
        return {WideText(ViewOf(string->text)), ViewOf(string->text) == stringId};
    return {WideText(missing == TextMissing::showsKey ? ViewOf(stringId) : WideView())};
}

DisplayName DisplayNameOf(const DescriptionModel& model, const OptionRecord& option) {
    if (!option.stringId) return {WideText(ViewOf(option.name))};
    return DisplayNameOf(model, option.stringId, TextMissing::showsKey);
}

DisplayName ModelGetModelDisplayName(const DescriptionModel& model) {
    return DisplayNameOf(model, model.modelName, TextMissing::showsKey);
}

DisplayName ModelGetInstallableOptionLabel(const DescriptionModel& model, LONG option) {
    const InstallableOptionRecord* const record = EntryAt(model.installableOptions, option);
    const ModelText key = record ? record->stringId : nullptr;
    const WideText text = ModelLookupString(model, key);
    return {text, text == ViewOf(key)};
}

DisplayName ModelGetAboutStatement(const DescriptionModel& model, LONG line) {
    return DisplayNameAt(model, model.aboutStatements, line);
}

DisplayName ModelGetDeviceIdString(const DescriptionModel& model, LONG index) {
    return DisplayNameAt(model, model.deviceIds, index);
}

DisplayName ModelGetFeatureDisplayName(const DescriptionModel& model, const WCHAR* feature) {
    const FeatureRecord* found = ModelFindFeature(model, feature);
    return found ? DisplayNameOf(model, found->stringId, TextMissing::showsNothing) : DisplayName();
}

DisplayName ModelGetOptionDisplayName(const DescriptionModel& model, const WCHAR* feature, LONG option) {
    return DisplayNameOf(model, ModelGetOption(model, feature, option));
}

DisplayName ModelGetOptionDisplayNameOrEmpty(const DescriptionModel& model, const WCHAR* feature, LONG option) {
    return DisplayNameOf(model, ModelGetOption(model, feature, option).stringId, TextMissing::showsNothing);
}

FontSubstitutionPair ModelGetFontSubstitutionPair(const DescriptionModel& model, LONG index) {
    if (index < 0 || index >= model.fontSubstitutionCount) return {};
    WideView fonts = model.fontSubstitutions;
    for (LONG entry = 0; entry < 2 * index; ++entry)
        TakeEntry(fonts);
    const WideView systemFont = TakeEntry(fonts);
    return {WideText(systemFont), WideText(TakeEntry(fonts))};
}

std::string PjlCommandsOf(const OptionRecord& option) {
    std::string lines;
    for (const ModelText command : option.pjlCommands)
        lines += ToAnsi(ViewOf(command)) + "\r\n";
    return lines;
}

std::string ZqmDataOf(const OptionRecord& option) {
    std::string values;
    for (const ModelText value : option.zqmData)
        values += ToAnsi(ViewOf(value)) + '\0';
    return values;
}

std::string ModelGetOptionPjlCommands(const DescriptionModel& model, const WCHAR* feature, LONG option) {
    return PjlCommandsOf(ModelGetOption(model, feature, option));
}

std::string ModelGetOptionZqmData(const DescriptionModel& model, const WCHAR* feature, LONG option) {
    return ZqmDataOf(ModelGetOption(model, feature, option));
}

WideText ModelGetPrinterNamespace(const DescriptionModel& model) {
    return FirstText({ViewOf(model.printerNamespaceUri), uri::defaultPrinterTicket});
}

WideText TicketNamespace(const DescriptionModel& model, bool isPublic) {
    return isPublic ? uri::printSchemaKeywords : ModelGetPrinterNamespace(model);
}

WideText ModelGetKeywordNamespace(const DescriptionModel& model, const WCHAR* keyword) {
    return TicketNamespace(model, ViewOf(keyword).starts_with(kPrintSchemaPrefix));
}

WideText ModelStripPskPrefix(const WCHAR* keyword) {
    WideView name = ViewOf(keyword);
    if (name.starts_with(kPrintSchemaPrefix)) name.remove_prefix(kPrintSchemaPrefix.size());
    return WideText(name);
}
