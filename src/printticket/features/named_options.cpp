#include "printticket/features/named_options.h"

#include "config/model/model_queries.h"

WideText NamedOptionGetPtNamespace(const PrinterConfiguration& configuration, const WCHAR* describedFeature,
                                   LONG option) {
    const DescriptionModel& model = configuration.model;
    const WideText uri =
        ModelGetKeywordNamespace(model, ModelGetOption(model, describedFeature, option).printTicketOptionName);
    return uri.empty() ? ConfigGetPrivateNamespace(configuration) : uri;
}

WideText PhotoIntentOptionGetPtNamespace(const PrinterConfiguration& configuration, LONG option) {
    return NamedOptionGetPtNamespace(configuration, features::photoIntent, option);
}

void WriteNamedOptions(PTDocument& document, const SchemaElement& feature, const WCHAR* describedFeature,
                       LONG selected) {
    const DescriptionModel& model = document.configuration().model;
    const LONG count = ModelGetOptionCount(model, describedFeature);
    for (LONG index = 0; index < count; ++index) {
        if (!document.IsCapabilities() && index != selected) continue;
        const OptionRecord& option = ModelGetOption(model, describedFeature, index);
        const WideText uri = NamedOptionGetPtNamespace(document.configuration(), describedFeature, index);
        const WideText name = ModelStripPskPrefix(option.printTicketOptionName);
        const DisplayName label = ModelGetOptionDisplayNameOrEmpty(model, describedFeature, index);
        document.WriteOption(feature, {uri, name}, ConfigGetDisplayText(document.configuration(), label),
                             option.offered);
    }
}
