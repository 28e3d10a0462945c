/*
 * Turns features, options, properties and parameters into qualified DOM elements and back.
 * Builders append a child, give it a qualified name and put typed text into a Value below it;
 * readers find the first child of a kind and name and parse that Value. A handle keeps a bare
 * pointer to its document, which must therefore outlive it. Failure travels as an empty handle, so
 * a chain of calls needs one test at its end. Options refer to parameters by name, and the
 * parameters stand below the root, where PrintSchemaDocument removes an old value before it adds
 * the new one.
 */
#include "printticket/schema/PrintSchemaDocument.h"

#include "pal/decimal_text.h"

namespace {

constexpr QName kFeature = "Feature"_psf;
constexpr QName kOption = "Option"_psf;
constexpr QName kProperty = "Property"_psf;
constexpr QName kScoredProperty = "ScoredProperty"_psf;
constexpr QName kValue = "Value"_psf;
constexpr QName kParameterDef = "ParameterDef"_psf;
constexpr QName kParameterInit = "ParameterInit"_psf;
constexpr QName kParameterRef = "ParameterRef"_psf;
constexpr QName kName = "name"_psf;

// The overloads let one template write both kinds of limits. Without the second, a DWORD of
// 4294967295 would be converted to LONG and written as -1.
void SetNumber(const SchemaElement& element, LONG value) { element.SetIntegerValue(value); }
void SetNumber(const SchemaElement& element, DWORD value) { element.SetUnsignedValue(value); }

void AddMandatory(const SchemaElement& definition, Mandatory mandatory) {
    const QName keyword = mandatory == Mandatory::conditional ? "Conditional"_psk : "Unconditional"_psk;
    definition.AddProperty("Mandatory"_psf).SetQNameValue(keyword);
}

}  // namespace

// Builders

SchemaElement SchemaElement::Add(QName kind) const {
    // A default element has a null document pointer, so the test must come before the dereference.
    // If the DOM refuses the child, the result has a document but no element and still counts as
    // empty.
    return _element ? SchemaElement(*_document, _document->CreateQualifiedElement(_element, kind)) : SchemaElement();
}

SchemaElement SchemaElement::AddNamed(QName kind, QName name) const {
    // Tested before anything is appended, so that an empty name leaves no nameless element behind
    // in the tree.
    if (!name) return {};
    SchemaElement child = Add(kind);
    child.SetQNameAttribute(kName, name);
    return child;
}

void SchemaElement::SetQNameAttribute(QName attribute, QName value) const {
    if (!_element) return;
    // The value is itself a qualified name, so its prefix has to be one that can be resolved from
    // this element. When none can be made, the attribute is left out.
    if (const auto text = _document->MakeQualifiedName(_element, value)) {
        _document->CreateQualifiedNode(_element, attribute, *text);
    }
}

SchemaElement SchemaElement::AddFeature(QName name) const { return AddNamed(kFeature, name); }
SchemaElement SchemaElement::AddProperty(QName name) const { return AddNamed(kProperty, name); }
SchemaElement SchemaElement::AddScoredProperty(QName name) const { return AddNamed(kScoredProperty, name); }
void SchemaElement::AddParameterRef(QName parameter) const { AddNamed(kParameterRef, parameter); }

SchemaElement SchemaElement::AddOption(QName name, QName constrained) const {
    SchemaElement option = Add(kOption);
    // Unlike AddNamed, an option without a name is still made, since its scored properties may be
    // all that describes it. Cleaning touches the local part and leaves the namespace alone.
    if (name) option.SetQNameAttribute(kName, {name.uri, SanitizeOptionName(name.local)});
    if (constrained) option.SetQNameAttribute("constrained"_psf, constrained);
    return option;
}

SchemaElement SchemaElement::AddScoredParameter(QName property, QName parameter) const {
    SchemaElement scored = AddScoredProperty(property);
    scored.AddParameterRef(parameter);
    // Hands back the scored property and not the reference inside it, so that the caller can go on
    // filling the property.
    return scored;
}

void SchemaElement::AddDisplayName(WideView text) const {
    if (!text.empty()) AddProperty("DisplayName"_psk).SetStringValue(text);
}

void SchemaElement::SetSelectionTypePickOne() const { AddProperty("SelectionType"_psf).SetQNameValue("PickOne"_psk); }
void SchemaElement::SetSelectionTypePickMany() const { AddProperty("SelectionType"_psf).SetQNameValue("PickMany"_psk); }

void SchemaElement::SetVersionAttribute(LONG version) const {
    // A version of 0 or less writes no attribute. The element is tested too, because an empty one
    // may have no document to call.
    if (_element && version >= 1) _document->CreateQualifiedNode(_element, "version"_psf, DecimalText(version));
}

// Appends a Value without looking for an earlier one. RawValue reads the first, so a second call
// on the same element would not change what is read back.
void SchemaElement::SetValue(QName type, WideView text) const {
    const SchemaElement value = Add(kValue);
    value.SetQNameAttribute("type"_xsi, type);
    if (value) _document->SetNodeText(value._element, text);
}

void SchemaElement::SetQNameValue(QName value) const {
    // SetValue copes with an empty element by itself, but the prefix is looked up through the
    // document before that, hence the early return.
    if (!_element) return;
    if (const auto text = _document->MakeQualifiedName(_element, value)) SetValue("QName"_xsd, *text);
}

void SchemaElement::SetStringValue(WideView text, WideView uri) const {
    if (!_element) return;
    if (uri.empty()) {
        SetValue("string"_xsd, text);
    } else if (const auto qualified = _document->MakeQualifiedName(_element, {uri, text})) {
        // The type stays string although the text now carries a prefix. GetValueText takes that
        // prefix off again when it reads the value.
        SetValue("string"_xsd, *qualified);
    }
}

void SchemaElement::SetIntegerValue(LONG value) const { SetValue("integer"_xsd, DecimalText(value)); }
// The schema type integer has no upper bound, so the whole range of a DWORD fits under the same
// label as a LONG.
void SchemaElement::SetUnsignedValue(DWORD value) const { SetValue("integer"_xsd, DecimalText(value)); }

SchemaElement SchemaElement::AddParameterDef(QName name, WideView displayName, QName type) const {
    SchemaElement definition = AddNamed(kParameterDef, name);
    definition.AddDisplayName(displayName);
    definition.AddProperty("DataType"_psf).SetQNameValue(type);
    return definition;
}

// The body can stay in this file because the two instantiations, for LONG and for DWORD, come from
// the wrappers right below. A use in another file would not link without one of its own.
template <typename Number>
void SchemaElement::AddNumberParameterDef(QName name, WideView displayName,
                                          const ParameterLimits<Number>& limits) const {
    // With the limits {0, 0, 1, 1, "boolean"} this writes a default of 0, a minimum of 0, a
    // maximum of 1, a multiple of 1 and the unit boolean, then Conditional from the default of the
    // struct.
    const SchemaElement definition = AddParameterDef(name, displayName, "integer"_xsd);
    SetNumber(definition.AddProperty("DefaultValue"_psf), limits.defaultValue);
    SetNumber(definition.AddProperty("MinValue"_psf), limits.minimum);
    SetNumber(definition.AddProperty("MaxValue"_psf), limits.maximum);
    SetNumber(definition.AddProperty("Multiple"_psf), limits.multiple);
    if (!limits.unit.empty()) definition.AddProperty("UnitType"_psf).SetStringValue(limits.unit, limits.unitUri);
    AddMandatory(definition, limits.mandatory);
}

void SchemaElement::AddIntegerParameterDef(QName name, WideView displayName, const IntegerLimits& limits) const {
    AddNumberParameterDef(name, displayName, limits);
}

void SchemaElement::AddUnsignedParameterDef(QName name, WideView displayName, const UnsignedLimits& limits) const {
    AddNumberParameterDef(name, displayName, limits);
}

void SchemaElement::AddStringParameterDef(QName name, WideView displayName, const StringLimits& limits) const {
    const SchemaElement definition = AddParameterDef(name, displayName, "string"_xsd);
    definition.AddProperty("DefaultValue"_psf).SetStringValue(limits.defaultText, limits.defaultUri);
    // A minimum of 0 is a real limit and is written, while a maximum of 0 means that there is
    // none. Limits left at their defaults give MinLength 1, no MaxLength and the unit characters.
    if (limits.minimumLength >= 0) definition.AddProperty("MinLength"_psf).SetIntegerValue(limits.minimumLength);
    if (limits.maximumLength > 0) definition.AddProperty("MaxLength"_psf).SetIntegerValue(limits.maximumLength);
    const SchemaElement unit = definition.AddProperty("UnitType"_psf);
    if (!limits.unit.empty()) unit.SetStringValue(limits.unit);
    AddMandatory(definition, limits.mandatory);
}

// Appends even if the parameter already has a value. PrintSchemaDocument's function of the same
// name removes the older one first.
void SchemaElement::AddIntegerParameterInit(QName name, LONG value) const {
    AddNamed(kParameterInit, name).SetIntegerValue(value);
}

void SchemaElement::AddUnsignedParameterInit(QName name, DWORD value) const {
    AddNamed(kParameterInit, name).SetUnsignedValue(value);
}

void SchemaElement::AddStringParameterInit(QName name, WideView text, WideView uri) const {
    AddNamed(kParameterInit, name).SetStringValue(text, uri);
}

void SchemaElement::RemoveNamed(QName kind, QName name) const {
    while (const SchemaElement child = FindNamed(kind, name)) {
        // A child that cannot be removed would be found again at once, so giving up here is what
        // keeps the loop from running forever.
        if (!_document->RemoveChildNode(_element, child._element)) return;
    }
}

void SchemaElement::RemoveProperty(QName name) const { RemoveNamed(kProperty, name); }
void SchemaElement::RemoveParameterInit(QName name) const { RemoveNamed(kParameterInit, name); }
void SchemaElement::RemoveFeature(QName name) const { RemoveNamed(kFeature, name); }
void SchemaElement::RemoveFeature(const SchemaElement& feature) const {
    // Takes out exactly the given element, so a second feature of the same name stays. Nothing
    // happens if it is not a child of this one.
    if (_element) _document->RemoveChildNode(_element, feature._element);
}

// Readers

SchemaElement SchemaElement::Find(QName kind) const {
    return _element ? SchemaElement(*_document, _document->FindChildElement(_element, kind)) : SchemaElement();
}

SchemaElement SchemaElement::FindNamed(QName kind, QName name) const {
    // A name whose prefix cannot be resolved is read as an empty QName. Without this test, a
    // search for an empty name would hit such a child.
    if (!_element || !name) return {};
    // Names are compared by namespace and local part, so it does not matter which prefix a ticket
    // uses. Passing the attribute also lets the document answer from its index when this is the
    // root.
    return {*_document, _document->FindChildElementWithQName(_element, kind, kName.local, name)};
}

SchemaElement SchemaElement::FindFeature(QName name) const { return FindNamed(kFeature, name); }
SchemaElement SchemaElement::FindProperty(QName name) const { return FindNamed(kProperty, name); }
SchemaElement SchemaElement::FindParameterInit(QName name) const { return FindNamed(kParameterInit, name); }
SchemaElement SchemaElement::FindFirstOption() const { return Find(kOption); }

SelectedOption SchemaElement::FindSelectedOption(QName feature) const {
    SelectedOption selected;
    selected.feature = FindFeature(feature);
    // No test is needed between the steps: without the feature, the option and its name come out
    // empty as well.
    selected.option = selected.feature.FindFirstOption();
    selected.name = selected.option.GetOptionName();
    return selected;
}

SelectedOption SchemaElement::FindSelectedOption(std::initializer_list<QName> features) const {
    for (const QName& feature : features) {
        // The order of the list is the order of preference. A feature that is present but has no
        // option does not end the search.
        if (SelectedOption selected = FindSelectedOption(feature)) return selected;
    }
    return {};
}

QName SchemaElement::GetNameAttribute() const {
    return _element ? _document->GetAttributeQName(_element, kName.local).value_or(QName()) : QName();
}

// A name that cannot be resolved may stand a second time in a property.
QName SchemaElement::GetOptionName() const {
    // There are three cases. No attribute means no name, and the property is not asked; an
    // attribute with an unknown prefix gives an empty QName and falls back to OptionName;
    // otherwise the attribute counts.
    const auto attribute = _element ? _document->GetAttributeQName(_element, kName.local) : std::nullopt;
    if (!attribute) return {};
    const QName name = *attribute ? *attribute : GetScoredPropertyQName("OptionName"_psk).value_or(QName());
    return name ? name : QName();
}

std::optional<WideView> SchemaElement::RawValue() const {
    // The view points to text that the document keeps, so it stays valid after the element is
    // gone, but not after the document is.
    return _element ? _document->GetNodeText(Find(kValue)._element) : std::nullopt;
}

std::optional<LONG> SchemaElement::GetIntegerValue() const {
    const auto text = RawValue();
    // Nothing comes back when there is no Value, which lets callers tell a missing number from a
    // written 0.
    return text ? std::optional(ParseInteger(*text)) : std::nullopt;
}

std::optional<DWORD> SchemaElement::GetUnsignedValue() const {
    const auto text = RawValue();
    return text ? std::optional(ParseUnsigned(*text)) : std::nullopt;
}

std::optional<QName> SchemaElement::GetValueText() const {
    const SchemaElement value = Find(kValue);
    const auto text = value ? _document->GetNodeText(value._element) : std::nullopt;
    // The prefix is resolved from the Value element and not from its parent, because a namespace
    // may be declared on the Value itself.
    return text ? std::optional(_document->SplitQName(value._element, *text)) : std::nullopt;
}

std::optional<WideView> SchemaElement::StringValue() const {
    const auto value = GetValueText();
    // Drops the namespace and keeps the local part. A text such as C:\logo.bmp stays whole as long
    // as C is not declared as a prefix.
    return value ? std::optional(value->local) : std::nullopt;
}

std::optional<LONG> SchemaElement::GetScoredPropertyInteger(QName property) const {
    return FindNamed(kScoredProperty, property).GetIntegerValue();
}

std::optional<QName> SchemaElement::GetScoredPropertyQName(QName property) const {
    return FindNamed(kScoredProperty, property).GetValueText();
}

QName SchemaElement::GetScoredPropertyParameterRef(QName property) const {
    return FindNamed(kScoredProperty, property).Find(kParameterRef).GetNameAttribute();
}

SchemaElement SchemaElement::FindReferencedParameter(QName property) const {
    if (!_element) return {};
    // Parameter values stand directly below the root, however deep the option is. For a size of 72
    // points the way is from the scored property to its ParameterRef, to the ParameterInit of that
    // name below the root, and to the 72 in its Value.
    const SchemaElement root(*_document, _document->documentElement());
    return root.FindParameterInit(GetScoredPropertyParameterRef(property));
}

std::optional<LONG> SchemaElement::GetReferencedIntegerParameter(QName property) const {
    return FindReferencedParameter(property).GetIntegerValue();
}

std::optional<DWORD> SchemaElement::GetReferencedUnsignedParameter(QName property) const {
    return FindReferencedParameter(property).GetUnsignedValue();
}

std::optional<WideView> SchemaElement::GetReferencedStringParameter(QName property) const {
    return FindReferencedParameter(property).StringValue();
}

// Below the root

bool PrintSchemaDocument::FeatureExists(QName feature) { return bool(root().FindFeature(feature)); }

void PrintSchemaDocument::AddIntegerParameterDef(QName name, WideView displayName, const IntegerLimits& limits) {
    root().AddIntegerParameterDef(name, displayName, limits);
}

void PrintSchemaDocument::AddUnsignedParameterDef(QName name, WideView displayName, const UnsignedLimits& limits) {
    root().AddUnsignedParameterDef(name, displayName, limits);
}

void PrintSchemaDocument::AddStringParameterDef(QName name, WideView displayName, const StringLimits& limits) {
    root().AddStringParameterDef(name, displayName, limits);
}

void PrintSchemaDocument::AddIntegerParameterInit(QName name, LONG value) {
    // Must come first: the new value is appended and readers take the first match, so an old one
    // left in place would win.
    root().RemoveParameterInit(name);
    root().AddIntegerParameterInit(name, value);
}

void PrintSchemaDocument::AddUnsignedParameterInit(QName name, DWORD value) {
    root().RemoveParameterInit(name);
    root().AddUnsignedParameterInit(name, value);
}

void PrintSchemaDocument::AddStringParameterInit(QName name, WideView text, WideView uri) {
    root().RemoveParameterInit(name);
    root().AddStringParameterInit(name, text, uri);
}

void PrintSchemaDocument::AddStringParameterInit(QName name, std::string_view ansiText) {
    AddStringParameterInit(name, FromAnsi(ansiText));
}

std::optional<LONG> PrintSchemaDocument::GetIntegerParameterInit(QName name) {
    return root().FindParameterInit(name).GetIntegerValue();
}

std::optional<WideView> PrintSchemaDocument::GetStringParameterInit(QName name) {
    return root().FindParameterInit(name).StringValue();
}
