#include "printticket/features/SimpleFeature.h"

void SimpleFeature::write(PTDocument& document, const DevmodeHolder* holder) const {
    if (!isOnPrinter(document.configuration())) return;
    document.WriteOptions(document.WriteFeature(name, text), options, holder ? setting.get(*holder) : kNoValue);
}

void SimpleFeature::read(PTDocument& document, DevmodeHolder& holder) const {
    if (isOnPrinter(document.configuration()))
        select(document, holder, document.GetSelectedOption(document.Resolve(name)));
}

void SimpleFeature::select(const PTDocument& document, DevmodeHolder& holder, QName option) const {
    if (const auto value = document.ValueOf(option, options)) setting.set(holder, *value);
}
