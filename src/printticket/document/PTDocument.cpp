#include "printticket/document/PTDocument.h"

#include "config/config_texts.h"
#include "pal/decimal_text.h"

namespace {

constexpr size_t kLongestDisplayName = 127;

}  // namespace

WideText ConfigGetPrivateNamespacePrefix(const PrinterConfiguration& configuration) {
    const WideView prefix = ViewOf(configuration.model.printerNamespacePrefix);
    return WideText(prefix.empty() ? TEXT("oem") : prefix);
}

PTDocument::PTDocument(Mode mode, const PrinterConfiguration& configuration)
    : _configuration(configuration), _mode(mode), _printerNamespace(Keep(ConfigGetPrivateNamespace(configuration))) {
    if (_printerNamespace.empty()) _printerNamespace = uri::defaultPrinterTicket;
}

QName PTDocument::Numbered(QName stem, LONG number) {
    return Resolve({Keep(stem.uri), Keep(WideText(stem.local) + DecimalText(number))});
}

SchemaElement PTDocument::WriteFeature(QName name, const Label& label, Selection selection) {
    return WriteSubFeature(root(), name, label, selection);
}

SchemaElement PTDocument::WriteSubFeature(const SchemaElement& parent, QName name, const Label& label,
                                          Selection selection) {
    SchemaElement feature = parent.AddFeature(Resolve(name));
    WriteDisplayName(feature, label);
    if (selection == Selection::none) return feature;
    if (IsCapabilities())
        feature.SetSelectionTypePickOne();
    else
        _choices.push_back({parent, feature});
    return feature;
}

void PTDocument::RemoveFeaturesWithoutOption() {
    for (const auto& [parent, feature] : _choices)
        if (!feature.FindFirstOption()) parent.RemoveFeature(feature);
    _choices.clear();
}

SchemaElement PTDocument::WriteOption(const SchemaElement& feature, QName name, const Label& label, bool offered) {
    if (!IsCapabilities() && feature.FindFirstOption()) return {};
    const QName constrained = offered ? "None"_psk : "DeviceSettings"_psk;
    SchemaElement option = feature.AddOption(Resolve(name), IsCapabilities() ? constrained : QName());
    WriteDisplayName(option, label);
    return option;
}

SchemaElement PTDocument::WriteOptions(const SchemaElement& feature, std::span<const OptionRow> options, LONG value) {
    for (const OptionRow& row : options) {
        if (IsCapabilities()) {
            WriteOption(feature, row.name, row.text);
        } else if (row.value == value) {
            return WriteOption(feature, row.name);
        }
    }
    return {};
}

void PTDocument::WriteDisplayName(const SchemaElement& element, const Label& label) {
    if (IsCapabilities()) element.AddDisplayName(TextOf(label));
}

void PTDocument::WriteParameter(const IntegerParameter& parameter, LONG value) {
    if (IsCapabilities()) {
        AddIntegerParameterDef(Resolve(parameter.name), TextOf(parameter.text), parameter.limits);
    } else {
        AddIntegerParameterInit(Resolve(parameter.name), value);
    }
}

void PTDocument::WriteParameter(const StringParameter& parameter, WideView value) {
    if (IsCapabilities()) {
        AddStringParameterDef(Resolve(parameter.name), TextOf(parameter.text), parameter.limits);
    } else {
        AddStringParameterInit(Resolve(parameter.name), value);
    }
}

std::optional<LONG> PTDocument::ValueOf(QName option, std::span<const OptionRow> options) const {
    for (const OptionRow& row : options) {
        if (Resolve(row.name) == option) return row.value;
    }
    return std::nullopt;
}

std::optional<LONG> PTDocument::ReadOption(QName feature, std::span<const OptionRow> options) {
    return ValueOf(GetSelectedOption(Resolve(feature)), options);
}

WideText PTDocument::TextOf(const Label& label) const {
    WideText text = label.id ? ConfigLoadString(_configuration, label.id) : label.text;
    text.resize(FittingLength(text, kLongestDisplayName));
    return text;
}
