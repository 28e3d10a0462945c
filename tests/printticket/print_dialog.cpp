/*
 * Makes print tickets out of a printer's capabilities, so that a row of them covers the options on
 * offer. The constructor gives each feature a list of choices and asks the driver which
 * sub-features an option comes with; nextTicket() then takes one choice per feature, writes it as
 * XML and moves that feature's counter on. hasMoreOptions() ends the row when no counter is still
 * inside its list. The lists and maps hold pointers into _capabilities, so that member has to stay
 * unchanged as long as the dialog is used.
 */
#include "printticket/print_dialog.h"

#include <algorithm>

namespace {

using Element = Ticket::Element;

// No page exception of a ticket gets into the settings.
bool isPageException(const Element& feature) { return feature.name.find("Exception") != std::string::npos; }

// Without the options that the printer does not offer.
std::vector<const Element*> childrenOf(const Element& parent, std::string_view kind) {
    std::vector<const Element*> found;
    for (const Element& child : parent.children) {
        if (child.kind == kind && (child.constrained.empty() || child.constrained == "psk:None"))
            found.push_back(&child);
    }
    return found;
}

std::string identityOf(const Element& option) {
    if (option.name != "?") return option.name;
    std::string values;
    // A property without a value is left out, so two nameless options that differ in nothing but
    // such a property count as the same.
    for (const Element* property : childrenOf(option, "ScoredProperty")) {
        if (property->hasValue) values += "(" + property->name + "=" + property->value + ")";
    }
    return "?" + values;
}

void addOptionsIn(const Element& parent, const std::string& path, std::set<std::string>& options) {
    for (const Element* feature : childrenOf(parent, "Feature")) {
        if (isPageException(*feature)) continue;
        for (const Element* option : childrenOf(*feature, "Option"))
            options.insert(path + feature->name + " " + identityOf(*option));
        addOptionsIn(*feature, path + feature->name + "/", options);
    }
}

void addSubFeatures(const Element& feature, std::vector<const Element*>& list) {
    for (const Element* part : childrenOf(feature, "Feature")) {
        list.push_back(part);
        addSubFeatures(*part, list);
    }
}

// An option that settles another feature too. The dialog leaves that one out.
constexpr struct {
    std::string_view option, feature;
} kSettled[] = {
    {"psk:Booklet", "psk:DocumentNUp"},
    {"qim:JapaneseBooklet", "psk:DocumentNUp"},
    {"oem:ColorCorrectionPreset_3", "psk:PageColorManagement"},  // an ICC profile
    {"psk:Landscape", "psk:PageMirrorImage"},                    // only names the axis
};

}  // namespace

std::set<std::string> optionsIn(const Ticket& ticket) {
    std::set<std::string> options;
    addOptionsIn(ticket.root(), "", options);
    return options;
}

PrintDialog::PrintDialog(BoundProvider& press) : _press(press), _capabilities(press.capabilities()) {
    for (const Element* feature : childrenOf(_capabilities.root(), "Feature"))
        if (!isPageException(*feature)) _features.push_back({feature, choicesFor(*feature)});
}

// First its own options, then those of its sub-features, each with the next one of the others.
std::vector<PrintDialog::Choices> PrintDialog::choicesFor(const Element& feature) {
    std::vector<const Element*> subFeatures;
    addSubFeatures(feature, subFeatures);
    size_t most = 0;
    for (const Element* part : subFeatures)
        most = std::max(most, childrenOf(*part, "Option").size());

    std::vector<Choices> list;
    const Element* detailed = nullptr;
    for (const Element* option : childrenOf(feature, "Option")) {
        list.push_back({{&feature, option}});
        // When the sub-features have no options, the feature's own ones are the whole list and the
        // driver need not be asked.
        if (!most) continue;
        findSubFeaturesOf(feature, *option);
        // With >= the last of equally detailed options wins.
        if (!detailed || _subFeatures[option].size() >= _subFeatures[detailed].size()) detailed = option;
    }
    // Sub-features with three and two options get three rounds: 0 and 0, 1 and 1, 2 and 0. The
    // shorter list starts again, and the options are not combined in every way.
    for (size_t n = 0; n < most; ++n) {
        Choices choices = {{&feature, detailed}};
        for (const Element* part : subFeatures) {
            const auto options = childrenOf(*part, "Option");
            if (!options.empty()) choices[part] = options[n % options.size()];
        }
        list.push_back(choices);
    }
    return list;
}

// A cover has no size unless it is blank, and no tray when there is no cover. The driver's own ticket tells.
void PrintDialog::findSubFeaturesOf(const Element& feature, const Element& option) {
    // The ticket has to be made before _subFeatures gets its entry for the option. Until then
    // featureFor() writes all sub-features, and the driver's answer shows which of them it keeps;
    // an empty entry made first would suppress them all.
    const Ticket ticket = _press.ticketOf(_press.settingsOf(partsFor(feature, {{&feature, &option}})));
    std::set<std::string>& names = _subFeatures[&option];
    for (const Element* written : childrenOf(ticket.root(), "Feature"))
        if (written->name == feature.name)
            for (const Element* part : childrenOf(*written, "Feature"))
                names.insert(part->name);
}

bool PrintDialog::hasMoreOptions() const {
    return std::ranges::any_of(_features, [](const Feature& each) { return each.next < each.choices.size(); });
}

std::string PrintDialog::nextTicket() {
    std::set<std::string_view> settled;
    const auto nextOf = [](const Feature& each) -> const Choices& {
        // The counter runs on past the end, which tells hasMoreOptions() that the list is used up,
        // while the remainder starts it again: with 2 choices, the feature's third turn takes
        // choice 0.
        return each.choices[each.next % each.choices.size()];
    };
    // Settled features are gathered before any part is written, since the option that settles one
    // may come later in the list and the loop below moves the counters.
    for (const Feature& each : _features)
        for (const auto& rule : kSettled)
            if (nextOf(each).at(each.offered)->name == rule.option) settled.insert(rule.feature);

    std::string parts;
    for (Feature& each : _features) {
        // Its counter stays, so the choice waits for a later ticket.
        if (settled.contains(each.offered->name)) continue;
        parts += partsFor(*each.offered, nextOf(each));
        ++each.next;
    }
    return parts;
}

std::string PrintDialog::partsFor(const Element& feature, const Choices& choices) {
    // featureFor() fills _parameters through propertyFor(), so it must run between the clearing
    // and the loop. As a set, it gives a parameter one value even if two properties refer to it.
    _parameters.clear();
    std::string parts = featureFor(feature, choices);
    for (const std::string& name : _parameters)
        parts += parameter(name, entryFor(name));
    return parts;
}

std::string PrintDialog::featureFor(const Element& offered, const Choices& choices) {
    const auto options = childrenOf(offered, "Option");
    // A sub-feature that is not in the choices gets its first option. One without options just
    // groups others and is written with them alone.
    const Element* option = options.empty() ? nullptr : options.front();
    if (choices.contains(&offered)) option = choices.at(&offered);

    std::string subFeatures;
    for (const Element* part : childrenOf(offered, "Feature"))
        if (!_subFeatures.contains(option) || _subFeatures.at(option).contains(part->name))
            subFeatures += featureFor(*part, choices);
    if (!option) return "<psf:Feature name='" + offered.name + "'>" + subFeatures + "</psf:Feature>";

    std::string properties;
    for (const Element* property : childrenOf(*option, "ScoredProperty"))
        properties += propertyFor(*property);
    return feature(offered.name, option->name == "?" ? "" : option->name, properties, subFeatures);
}

std::string PrintDialog::propertyFor(const Element& property) {
    for (const Element* parameter : childrenOf(property, "ParameterRef")) {
        _parameters.insert(parameter->name);
        return reference(property.name, parameter->name);
    }
    return "<psf:ScoredProperty name='" + property.name + "'><psf:Value>" + property.value +
           "</psf:Value></psf:ScoredProperty>";
}

// What the user types where the default would mean "nothing".
std::string PrintDialog::entryFor(const std::string& parameter) const {
    static const std::map<std::string, std::string> kTyped = {
        {"psk:DocumentBindingGutter", "12700"},
        {"psk:PageMediaSizeMediaSizeWidth", "150000"},
        {"psk:PageScalingScale", "50"},
        {"qim:DocumentScalingScale", "50"},
    };
    if (kTyped.contains(parameter)) return kTyped.at(parameter);
    // "1" is the last resort, for a parameter that has neither an entry above nor a default in the
    // capabilities.
    const std::string preset = _capabilities.value(parameter + "/psf:DefaultValue");
    return preset.empty() ? "1" : preset;
}
