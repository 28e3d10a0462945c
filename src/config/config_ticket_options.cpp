#include "config/config_ticket_options.h"

#include <algorithm>

#include "config/config_media.h"

namespace {

using OptionText = WideText (*)(const DescriptionModel& model, LONG option);

// How the options of a feature are called in print tickets.
struct TicketFeature {
    const WCHAR* name;
    OptionText optionNamespace;
    OptionText optionName;
};

WideText PrinterNamespace(const DescriptionModel& model, LONG) { return ModelGetPrinterNamespace(model); }

// Some features have options in print tickets only as far as the description names them for that.
template <const WCHAR* feature>
struct NamedForTickets {
    static const WCHAR* ticketName(const DescriptionModel& model, LONG option) {
        return ModelGetOption(model, feature, option).printTicketOptionName;
    }
    static WideText optionNamespace(const DescriptionModel& model, LONG option) {
        return ModelGetKeywordNamespace(model, ticketName(model, option));
    }
    static WideText optionName(const DescriptionModel& model, LONG option) {
        return ModelStripPskPrefix(ticketName(model, option));
    }
    static constexpr TicketFeature row = {feature, optionNamespace, optionName};
};

constexpr TicketFeature kMediaType = {features::mediaType, ModelGetMediaTypePtNamespace, ModelGetMediaTypePtName};
constexpr TicketFeature kInputTray = {features::inputTray, ModelGetInputBinPtNamespace, ModelGetInputBinPtName};
constexpr TicketFeature kMediaColor = {features::mediaColor, ModelGetMediaColorPtNamespace, ModelGetMediaColorPtName};
constexpr TicketFeature kOutputBin = {features::outputBin, PrinterNamespace, ModelGetOutputBinPtName};
constexpr TicketFeature kResolution = {features::resolution, PrinterNamespace, ModelGetResolutionPtName};
constexpr TicketFeature kStapling = NamedForTickets<features::stapling>::row;
constexpr TicketFeature kPunching = NamedForTickets<features::punching>::row;
constexpr TicketFeature kSignatureProcessing = NamedForTickets<features::signatureProcessing>::row;
constexpr TicketFeature kPhotoIntent = NamedForTickets<features::photoIntent>::row;

// A ticket that this driver wrote has the name in its written form.
template <typename NameOf, typename NamespaceOf>
LONG FindOption(LONG count, NamespaceOf namespaceOf, NameOf nameOf, const TicketOption& wanted) {
    LONG written = -1;
    for (LONG option = 0; option < count && !wanted.name.empty(); ++option) {
        if (namespaceOf(option) != wanted.namespaceUri) continue;
        const WideText candidate = nameOf(option);
        if (candidate == wanted.name) return option;
        if (written < 0 && SanitizeOptionName(candidate) == wanted.name) written = option;
    }
    return written;
}

// -1 for none
LONG FindOption(const DescriptionModel& model, const TicketFeature& feature, const TicketOption& wanted) {
    return FindOption(
        ModelGetOptionCount(model, feature.name), [&](LONG option) { return feature.optionNamespace(model, option); },
        [&](LONG option) { return feature.optionName(model, option); }, wanted);
}

LONG FindOfferedOption(const PrinterConfiguration& configuration, const TicketFeature& feature,
                       const TicketOption& wanted) {
    const DescriptionModel& model = configuration.model;
    const LONG option = FindOption(model, feature, wanted);
    return ModelGetOption(model, feature.name, option).offered ? option
                                                               : ModelGetDefaultOptionIndex(model, feature.name);
}

}  // namespace

WideText SanitizeOptionName(WideView name) {
    WideText written(name);
    std::ranges::replace(written, ' ', '_');
    std::ranges::replace(written, '(', '-');
    std::ranges::replace(written, ')', '-');
    return written;
}

SHORT ConfigFindMediaTypeByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted) {
    const LONG option = FindOption(configuration.model, kMediaType, wanted);
    return ConfigMediaTypeIndexToValue(configuration,
                                       option >= 0 ? option : ConfigGetMediaTypeDefaultOption(configuration));
}

WORD ConfigFindInputBinByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted) {
    const LONG tray = FindOption(configuration.model, kInputTray, wanted);
    return ConfigIsInputBinOptionDisabled(configuration, tray) ? ConfigGetDefaultInputBinId(configuration)
                                                               : ConfigGetInputBinId(configuration, tray);
}

LONG ConfigFindMediaColorByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted) {
    return FindOfferedOption(configuration, kMediaColor, wanted);
}

LONG ConfigFindOutputBinByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted) {
    return FindOfferedOption(configuration, kOutputBin, wanted);
}

LONG ConfigFindResolutionByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted) {
    const LONG option = FindOption(configuration.model, kResolution, wanted);
    return ConfigIsResolutionOptionDisabled(configuration, option) ? -1 : option;
}

LONG ConfigFindStaplingByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted) {
    return FindOfferedOption(configuration, kStapling, wanted);
}

LONG ConfigFindPunchingByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted) {
    return FindOfferedOption(configuration, kPunching, wanted);
}

LONG ConfigFindSignatureProcessingByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted) {
    return FindOfferedOption(configuration, kSignatureProcessing, wanted);
}

LONG ConfigFindPhotoIntentByPtName(const PrinterConfiguration& configuration, const TicketOption& wanted) {
    return FindOfferedOption(configuration, kPhotoIntent, wanted);
}

LONG ConfigFindGenericOptionByPtName(const PrinterConfiguration& configuration, LONG n, const TicketOption& wanted) {
    const DescriptionModel& model = configuration.model;
    const LONG found = FindOption(
        ConfigGetGenericFeatureOptionCount(configuration, n),
        [&](LONG option) { return ModelGetGenericFeatureOptionPtNamespace(model, n, option); },
        [&](LONG option) { return ModelGetGenericFeatureOptionPtName(model, n, option); }, wanted);
    return ConfigIsGenericFeatureOptionUnavailable(configuration, n, found)
               ? ConfigGetGenericFeatureDefaultOption(configuration, n)
               : found;
}
