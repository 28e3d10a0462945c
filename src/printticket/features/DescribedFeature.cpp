#include "printticket/features/DescribedFeature.h"

#include "config/model/model_queries.h"
#include "ids/keywords.h"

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

void DescribedFeature::write(PTDocument& document, const DevmodeHolder* holder) const {
    const DescriptionModel& model = document.configuration().model;
    const LONG count = ModelGetOptionCount(model, described);
    if (count == 0 && !onlyOption) return;
    const SchemaElement feature = document.WriteFeature(name, text);
    if (count == 0) document.WriteOption(feature, onlyOption, IDS_KEY_NONE);
    for (LONG index = 0; index < count; ++index) {
        if (holder && index != holder->devmode.priv.extension.*field) continue;
        const OptionRecord& option = ModelGetOption(model, described, index);
        const WideText uri = NamedOptionGetPtNamespace(document.configuration(), described, index);
        const WideText local = ModelStripPskPrefix(option.printTicketOptionName);
        const DisplayName label = ModelGetOptionDisplayNameOrEmpty(model, described, index);
        document.WriteOption(feature, {uri, local}, ConfigGetDisplayText(document.configuration(), label),
                             option.offered);
    }
}

void DescribedFeature::read(PTDocument& document, DevmodeHolder& holder) const {
    if (const QName option = document.GetSelectedOption({jobName, name}))
        holder.devmode.priv.extension.*field = static_cast<SHORT>(find(document.configuration(), option));
}
