// Duplex, collation, colour, memory, and the features that only the description knows.
#include "config/model/model_lookup.h"

namespace {

// By the duplex value of a DEVMODE, from DMDUP_SIMPLEX. The Print Schema has the same names.
constexpr WideView kSides[] = {TEXT("OneSided"), TEXT("TwoSidedLongEdge"), TEXT("TwoSidedShortEdge")};

bool IsTwoSided(const OptionRecord& option) { return HasKeyword(kSides[1])(option) || HasKeyword(kSides[2])(option); }

bool IsSides(WideView name) { return std::ranges::find(kSides, name) != std::end(kSides); }

SHORT DmDuplex(const OptionRecord& option) {
    const LONG sides = IndexWhere(kSides, [&](WideView name) { return IsSame(option.keyword, name); });
    return static_cast<SHORT>(std::max<LONG>(sides, 0) + DMDUP_SIMPLEX);
}

LONG FindDuplexOption(const DescriptionModel& model, const WCHAR* feature, SHORT duplex) {
    const WideView* keyword = EntryAt(kSides, std::max<SHORT>(duplex, DMDUP_SIMPLEX) - DMDUP_SIMPLEX);
    return duplex >= 0 && keyword ? IndexWhere(OptionsOf(model, feature), HasKeyword(*keyword)) : -1;
}

WideText DuplexPtName(const OptionRecord& option) {
    const WideView keyword = ViewOf(option.keyword);
    return FirstText(
        {ViewOf(option.printTicketOptionName), IsSides(keyword) ? keyword : WideView(), ViewOf(option.name)});
}

LONG FindCollationOption(const DescriptionModel& model, const WCHAR* feature, WORD collate) {
    if (collate > DMCOLLATE_TRUE) return -1;
    return IndexWhere(OptionsOf(model, feature),
                      HasKeyword(collate == DMCOLLATE_TRUE ? TEXT("Collated") : TEXT("Uncollated")));
}

bool IsColor(const OptionRecord& option) { return option.rgbColorCount > 1; }

const OptionRecord& Ram(const DescriptionModel& model, LONG option) {
    return ModelGetOption(model, features::ram, option);
}

const OptionRecord& GenericOption(const DescriptionModel& model, LONG n, LONG option) {
    return ModelGetOption(ModelGetGenericFeature(model, n), option);
}

}  // namespace

bool ModelHasDeviceDuplex(const DescriptionModel& model) {
    return Offers(ModelFindFeature(model, features::sides), IsTwoSided);
}

bool ModelHasManualDuplex(const DescriptionModel& model) {
    return !ModelHasDeviceDuplex(model) && Offers(ModelFindFeature(model, features::manualDuplex), IsTwoSided);
}

bool ModelHasDuplexFeature(const DescriptionModel& model) {
    return ModelFindFeature(model, features::sides) || ModelFindFeature(model, features::manualDuplex);
}

SHORT ModelSidesOptionToDmDuplex(const DescriptionModel& model, LONG option) {
    return DmDuplex(ModelGetOption(model, features::sides, option));
}

SHORT ModelManualDuplexOptionToDmDuplex(const DescriptionModel& model, LONG option) {
    return DmDuplex(ModelGetOption(model, features::manualDuplex, option));
}

LONG ModelDmDuplexToSidesOption(const DescriptionModel& model, SHORT duplex) {
    return FindDuplexOption(model, features::sides, duplex);
}

LONG ModelDmDuplexToManualDuplexOption(const DescriptionModel& model, SHORT duplex) {
    return FindDuplexOption(model, features::manualDuplex, duplex);
}

WideText ModelGetSidesPtName(const DescriptionModel& model, LONG option) {
    return DuplexPtName(ModelGetOption(model, features::sides, option));
}

WideText ModelGetSidesPtNamespace(const DescriptionModel& model, LONG option) {
    const OptionRecord& sides = ModelGetOption(model, features::sides, option);
    const WideText name = FirstText({ViewOf(sides.printTicketOptionName), ViewOf(sides.keyword)});
    return TicketNamespace(model, IsSides(name));
}

WideText ModelGetManualDuplexPtName(const DescriptionModel& model, LONG option) {
    return DuplexPtName(ModelGetOption(model, features::manualDuplex, option));
}

WideText ModelGetManualDuplexPtNamespace(const DescriptionModel& model, LONG) {
    return ModelGetPrinterNamespace(model);
}

LONG ModelDmCollateToCollationOption(const DescriptionModel& model, WORD collate) {
    return FindCollationOption(model, features::collation, collate);
}

LONG ModelDmCollateToDeviceCollationOption(const DescriptionModel& model, WORD collate) {
    return FindCollationOption(model, features::deviceCollation, collate);
}

std::string ModelGetCollationPjlVariable(const DescriptionModel& model) {
    const FeatureRecord* collation = ModelFindFeature(model, features::deviceCollation);
    return collation ? ToAnsi(ViewOf(collation->pjlVariable)) : std::string();
}

bool ModelHasColorOption(const DescriptionModel& model) {
    return Offers(ModelFindFeature(model, features::color), IsColor);
}

SHORT ModelGetColorDmValue(const DescriptionModel& model, LONG option) {
    const auto colors = OptionsOf(model, features::color);
    const OptionRecord* color = EntryAt(colors, option);
    return color && !IsColor(*color) ? DMCOLOR_MONOCHROME : DMCOLOR_COLOR;
}

LONG ModelGetRamSize(const DescriptionModel& model, LONG option) { return Ram(model, option).memory.size; }

LONG ModelGetRamAvailableMemory(const DescriptionModel& model, LONG option) {
    return Ram(model, option).memory.available;
}

LONG ModelFindRamByAvailableMemory(const DescriptionModel& model, LONG available) {
    const LONG option = IndexWhere(OptionsOf(model, features::ram),
                                   [=](const OptionRecord& ram) { return ram.memory.available == available; });
    return option >= 0 ? option : ModelGetDefaultOptionIndex(model, features::ram);
}

LONG ModelGetRamAvailableMemoryForSize(const DescriptionModel& model, LONG size) {
    const LONG option = IndexWhere(OptionsOf(model, features::ram),
                                   [=](const OptionRecord& ram) { return size > 0 && ram.memory.size == size; });
    return ModelGetRamAvailableMemory(model, option >= 0 ? option : ModelGetDefaultOptionIndex(model, features::ram));
}

const FeatureRecord* ModelGetGenericFeature(const DescriptionModel& model, LONG n) {
    return n >= 0 && n < model.genericFeatures.count ? EntryAt(model.features, model.genericFeatures.first + n)
                                                     : nullptr;
}

LONG ModelFindGenericFeature(const DescriptionModel& model, const WCHAR* feature) {
    for (LONG n = 0; const FeatureRecord* generic = ModelGetGenericFeature(model, n); ++n)
        if (IsNamed(feature)(*generic)) return n;
    return -1;
}

LONG ModelGetGenericFeatureDefaultOption(const DescriptionModel& model, LONG n) {
    return DefaultOptionOf(ModelGetGenericFeature(model, n));
}

bool ModelIsGenericFeatureUnavailable(const DescriptionModel& model, LONG n) {
    const FeatureRecord* generic = ModelGetGenericFeature(model, n);
    return !generic || !generic->shown;
}

bool ModelIsGenericFeatureOptionUnavailable(const DescriptionModel& model, LONG n, LONG option) {
    return !GenericOption(model, n, option).offered;
}

DisplayName ModelGetGenericFeatureDisplayName(const DescriptionModel& model, LONG n) {
    const FeatureRecord* generic = ModelGetGenericFeature(model, n);
    return generic ? DisplayNameOf(model, generic->stringId, TextMissing::showsNothing) : DisplayName();
}

DisplayName ModelGetGenericFeatureOptionDisplayName(const DescriptionModel& model, LONG n, LONG option) {
    return DisplayNameOf(model, GenericOption(model, n, option));
}

std::string ModelGetGenericFeaturePjlCommands(const DescriptionModel& model, LONG n) {
    return ModelGetGenericFeatureOptionPjlCommands(model, n, 0);
}

std::string ModelGetGenericFeatureZqmData(const DescriptionModel& model, LONG n) {
    return ModelGetGenericFeatureOptionZqmData(model, n, 0);
}

std::string ModelGetGenericFeatureOptionPjlCommands(const DescriptionModel& model, LONG n, LONG option) {
    return PjlCommandsOf(GenericOption(model, n, option));
}

std::string ModelGetGenericFeatureOptionZqmData(const DescriptionModel& model, LONG n, LONG option) {
    return ZqmDataOf(GenericOption(model, n, option));
}

WideText ModelGetGenericFeaturePtName(const DescriptionModel& model, LONG n) {
    const FeatureRecord* generic = ModelGetGenericFeature(model, n);
    if (!generic) return {};
    if (generic->printTicketFeatureName) return ModelStripPskPrefix(generic->printTicketFeatureName);
    const WideView name = ViewOf(generic->name);
    for (const WideView scope : {TEXT("Job"), TEXT("Document"), TEXT("Page")})
        if (name.starts_with(scope)) return WideText(name);
    return TEXT("Document") + WideText(name);
}

WideText ModelGetGenericFeaturePtNamespace(const DescriptionModel& model, LONG n) {
    const FeatureRecord* generic = ModelGetGenericFeature(model, n);
    return generic ? ModelGetKeywordNamespace(model, generic->printTicketFeatureName) : WideText();
}

WideText ModelGetGenericFeatureOptionPtName(const DescriptionModel& model, LONG n, LONG option) {
    const OptionRecord& found = GenericOption(model, n, option);
    return found.printTicketOptionName ? ModelStripPskPrefix(found.printTicketOptionName)
                                       : WideText(ViewOf(found.name));
}

WideText ModelGetGenericFeatureOptionPtNamespace(const DescriptionModel& model, LONG n, LONG option) {
    if (!ModelGetGenericFeature(model, n)) return {};
    return ModelGetKeywordNamespace(model, GenericOption(model, n, option).printTicketOptionName);
}
