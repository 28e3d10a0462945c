// The base unit and the installable options: what they offer, how they plug together, and the constraints that they
// bring.
#include "config/updf/updf_parse.h"

using enum UpdfNamespace;

namespace {

// Features and options that a unit offers

void BeginFeatureReference(UpdfParse& in) {
    // Finds only features that have ended, since _indexNames enters them at their end. An unknown
    // one clears the reference, so the OfferOption calls that follow do nothing.
    const DWORD* place = in.featuresByName.find(in.value(TEXT("ID")));
    in.referencedFeature = place ? std::optional(*place) : std::nullopt;
    if (place) in.model.features[*place].shown = true;
}

void OfferOption(UpdfParse& in) {
    if (!in.referencedFeature) return;
    const auto* place = in.optionsByName.find(in.value(TEXT("ID")), *in.referencedFeature);
    // A later feature of the same name shares the index of the first: with feature 2 referenced,
    // an option found at {5, 0} is not offered.
    if (place && place->feature == *in.referencedFeature)
        in.model.features[place->feature].options[place->option].offered = true;
}

// Connectors

void DeclareConnector(UpdfParse& in) {
    // A connector of an option that is not installed is listed too, but as absent, so no other
    // option can take it.
    if (const ModelText name = in.text(TEXT("ID"))) in.model.connectors.push_back({name, in.isInstalled(), false});
}

// An installed option takes a connector of the units before it. When none is free it is thrown out again, with all
// connectors of its own.
void PlugIn(UpdfParse& in) {
    // An option that names no parent connector needs none and stays installed; the base unit has
    // no record to check.
    if (!in.unit || !in.unit->installed || in.unit->parentConnectors.empty()) return;
    for (const WideView name : in.unit->parentConnectors) {
        // The set is sorted by name, then place, so this is the earliest free connector of the
        // name: from {A, 3}, {A, 7} and {B, 1}, A gives 3. Without a free A the search lands on B,
        // hence the comparison of names.
        const auto connector = in.freeConnectors.lower_bound({name, 0});
        if (connector == in.freeConnectors.end() || connector->first != name) continue;
        in.model.connectors[connector->second].occupied = true;
        in.freeConnectors.erase(connector);
        return;
    }
    // attachable stays true. From here on isInstalled is false, so further offers, dependencies
    // and connectors of the unit no longer count.
    in.unit->installed = false;
    for (size_t own = in.firstOwnConnector; own < in.model.connectors.size(); ++own)
        in.model.connectors[own].present = false;
}

// Constraints

void ReadCondition(UpdfParse& in) {
    const WCHAR* comparison = in.value(TEXT("ConditionOperator"));
    const WCHAR* feature = in.value(TEXT("FeatureID"));
    const WCHAR* setting = in.value(TEXT("FeatureSetting"));
    const DWORD* place = in.featuresByName.find(feature);
    // A condition on a feature or option that has not been indexed is dropped, and the constraint
    // keeps its others.
    if (!place || !in.optionsByName.find(setting, *place)) return;
    if (ViewOf(comparison) == TEXT("Equal"))
        in.constraint->conditions.push_back({in.keep(feature), in.keep(setting), ConditionRecord::equal});
    else if (ViewOf(comparison) == TEXT("NotEqual"))
        in.constraint->conditions.push_back({in.keep(feature), in.keep(setting), ConditionRecord::notEqual});
}

void ReadAction(UpdfParse& in) {
    const WCHAR* feature = in.value(TEXT("FeatureID"));
    const WCHAR* setting = in.value(TEXT("FeatureSetting"));
    // Unlike a condition, an action needs only both attributes; its names are not looked up.
    if (!feature || !setting) return;
    const WideView appearance = ViewOf(in.value(TEXT("Appearance")));
    const bool isWithheld = appearance == TEXT("Gray") || appearance == TEXT("Hidden");
    in.constraint->actions.push_back({in.keep(feature), in.keep(setting), isWithheld});
}

ModelText ReadButton(UpdfParse& in) {
    const ModelText text = in.text(TEXT("StringID"));
    return text ? text : kButtonWithoutText;
}

// Hardware of an option

void ReadBin(UpdfParse& in, const WCHAR* attribute, std::vector<ModelText>& names, bool& hasBins) {
    // append adds nothing for a missing attribute, so the length tells whether a bin came. hasBins
    // is never taken back, as the Snmp and Windows elements share one list.
    const size_t before = names.size();
    in.append(names, attribute);
    if (names.size() > before) hasBins = true;
}
void ReadInputBin(UpdfParse& in, const WCHAR* attribute) {
    ReadBin(in, attribute, in.unit->inputBinNames, in.unit->inputBinUnit);
}
void ReadOutputBin(UpdfParse& in, const WCHAR* attribute) {
    ReadBin(in, attribute, in.unit->outputBinNames, in.unit->outputBinUnit);
}

// The table

constexpr UpdfElement Offered(WideView name, UpdfElement::Handler begin, UpdfElement::Handler end = nullptr) {
    // The base unit counts as installed, so these handlers can run with in.unit empty.
    return {updf, name, begin, end, UpdfRecord::installedUnit};
}
constexpr UpdfElement InConstraint(WideView name, UpdfElement::Handler begin) {
    return {updf, name, begin, nullptr, UpdfRecord::constraint};
}
// The unit need not be installed: its hardware is recorded in either case, and the handlers may
// use in.unit unchecked.
constexpr UpdfElement InOption(WideView name, UpdfElement::Handler begin) {
    return {updf, name, begin, nullptr, UpdfRecord::unit};
}

// Rows may stand in any order, but UpdfSection takes fewer than 128. Connectors asks for no open
// record, so PlugIn checks the unit itself.
constexpr UpdfElement kElements[] = {
    Offered(TEXT("FeatureReference"), BeginFeatureReference, [](UpdfParse& in) { in.referencedFeature.reset(); }),
    Offered(TEXT("FeatureRecordReference"), OfferOption),

    {.vocabulary = updf,
     .name = TEXT("Dependency"),
     .within = UpdfRecord::installedUnit,
     .opens = UpdfRecord::constraint},
    InConstraint(TEXT("FeatureCondition"), ReadCondition),
    InConstraint(TEXT("SetFeature"), ReadAction),
    InConstraint(TEXT("ActionMessage"), [](UpdfParse& in) { in.constraint->message = in.text(TEXT("StringID")); }),
    InConstraint(TEXT("ActionMessageOK"), [](UpdfParse& in) { in.constraint->okMessage = ReadButton(in); }),
    InConstraint(TEXT("ActionMessageCancel"), [](UpdfParse& in) { in.constraint->cancelMessage = ReadButton(in); }),

    {updf, TEXT("ConnectorForChildUnit"), DeclareConnector},
    {updf, TEXT("Connectors"), nullptr, PlugIn},
    InOption(TEXT("ConnectorAtParentUnit"),
             [](UpdfParse& in) { in.append(in.unit->parentConnectors, TEXT("ConnectorIDRef")); }),
    InOption(TEXT("Corequisite"),
             [](UpdfParse& in) { in.append(in.unit->corequisites, TEXT("InstallableOptionIDRef")); }),

    InOption(TEXT("SnmpInput"), [](UpdfParse& in) { ReadInputBin(in, TEXT("prtInputName")); }),
    InOption(TEXT("WindowsInput"), [](UpdfParse& in) { ReadInputBin(in, TEXT("InputBins")); }),
    InOption(TEXT("SnmpOutput"), [](UpdfParse& in) { ReadOutputBin(in, TEXT("prtOutputName")); }),
    InOption(TEXT("WindowsOutput"), [](UpdfParse& in) { ReadOutputBin(in, TEXT("OutputBins")); }),
    InOption(TEXT("SnmpDuplex"), [](UpdfParse& in) { in.unit->duplexUnit = true; }),
    InOption(TEXT("WindowsDuplex"), [](UpdfParse& in) { in.unit->duplexUnit = true; }),
    InOption(TEXT("SnmpDisk"), [](UpdfParse& in) { in.unit->hardDisk = true; }),
    InOption(TEXT("WindowsDisk"), [](UpdfParse& in) { in.unit->hardDisk = true; }),
};

// "name=1" installs an option and any other value removes it; the last entry decides.
void ReadInstalledState(const WCHAR* entries, InstallableOptionRecord& unit) {
    const WideView name = ViewOf(unit.name);
    for (const WideView entry : EntriesOf(entries)) {
        // For the name Tray2, "Tray2=1" has its "=" at 5 and its value from 6. "Tray21=1" has a
        // "1" at 5 and is passed over. Without an entry the state stays as it was.
        if (!name.empty() && entry.size() > name.size() && entry[name.size()] == '=' && entry.starts_with(name))
            unit.installed = ParseUnsigned(entry.substr(name.size() + 1)) == 1;
    }
}

}  // namespace

constinit const UpdfSection UpdfParse::unitElements(kElements);

void UpdfParse::beginInstallableOption(UpdfParse& in) {
    InstallableOptionRecord& unit = *in.unit;
    // The order counts: the shipped state first, then the entries over it, then attachable, before
    // PlugIn can take installed back.
    in.readFlag(unit.installed, TEXT("ShippingUnit"));
    ReadInstalledState(in.installableOptions, unit);
    unit.attachable = unit.installed;

    const std::vector<ConnectorRecord>& connectors = in.model.connectors;
    // Takes in the connectors declared since the last option began and stops where this option's
    // own will start, so an option cannot plug into itself. If the base unit declares 3, the first
    // option enters 0 to 2 and its own start at 3.
    for (; in.firstOwnConnector < connectors.size(); ++in.firstOwnConnector) {
        const ConnectorRecord& connector = connectors[in.firstOwnConnector];
        if (connector.present) in.freeConnectors.emplace(connector.name, in.firstOwnConnector);
    }
}
