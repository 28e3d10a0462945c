// Print tickets and print capabilities in their own terms: features, options, properties and parameters.
//
//     const SchemaElement option = document.root().AddFeature("PagePoster"_psk).AddOption({});
//     option.AddScoredProperty("SheetsPerPage"_psk).SetIntegerValue(4);
//
//     const SelectedOption poster = document.root().FindSelectedOption("PagePoster"_psk);
//     if (const auto sheets = poster.option.GetScoredPropertyInteger("SheetsPerPage"_psk)) ...
//
// What could not be made or found is an empty element, on which builders do nothing and readers find nothing.
#pragma once

#include <initializer_list>

#include "printticket/schema/PsDomDocument.h"

// Whether a ticket must have a parameter always, or only when an option refers to it.
enum class Mandatory { conditional, unconditional };

template <typename Number>
struct ParameterLimits {
    Number defaultValue;
    Number minimum;
    Number maximum;
    Number multiple = 1;
    WideView unit = {};
    Mandatory mandatory = Mandatory::conditional;
    WideView unitUri = {};  // of a unit that is a name in a namespace
};
using IntegerLimits = ParameterLimits<LONG>;
using UnsignedLimits = ParameterLimits<DWORD>;

struct StringLimits {
    WideView defaultText;
    LONG minimumLength = 1;  // none when negative
    LONG maximumLength = 0;  // none when 0
    WideView unit = TEXT("characters");
    Mandatory mandatory = Mandatory::conditional;
    WideView defaultUri = {};  // of a default that is a name in a namespace
};

struct SelectedOption;

class SchemaElement {
  public:
    SchemaElement() = default;
    SchemaElement(PsDomDocument& document, DomElement element) : _document(&document), _element(std::move(element)) {}
    explicit operator bool() const { return bool(_element); }

    // Builders: what they make becomes the last child.

    SchemaElement AddFeature(QName name) const;
    // The name may be empty. Its blanks and brackets are replaced.
    SchemaElement AddOption(QName name, QName constrained = {}) const;
    SchemaElement AddProperty(QName name) const;
    SchemaElement AddScoredProperty(QName name) const;
    void AddParameterRef(QName parameter) const;
    // A scored property that holds a reference to the parameter.
    SchemaElement AddScoredParameter(QName property, QName parameter) const;
    void AddDisplayName(WideView text) const;  // nothing for an empty text
    void SetSelectionTypePickOne() const;
    void SetSelectionTypePickMany() const;
    void SetVersionAttribute(LONG version) const;

    void SetQNameValue(QName value) const;
    void SetStringValue(WideView text, WideView uri = {}) const;  // with a namespace, after its prefix
    void SetIntegerValue(LONG value) const;
    void SetUnsignedValue(DWORD value) const;

    // Capabilities define parameters ...
    void AddIntegerParameterDef(QName name, WideView displayName, const IntegerLimits& limits) const;
    void AddUnsignedParameterDef(QName name, WideView displayName, const UnsignedLimits& limits) const;
    void AddStringParameterDef(QName name, WideView displayName, const StringLimits& limits) const;
    // ... and tickets give their values.
    void AddIntegerParameterInit(QName name, LONG value) const;
    void AddUnsignedParameterInit(QName name, DWORD value) const;
    void AddStringParameterInit(QName name, WideView text, WideView uri = {}) const;

    void RemoveFeature(const SchemaElement& feature) const;
    // Each one of that name.
    void RemoveFeature(QName name) const;
    void RemoveProperty(QName name) const;
    void RemoveParameterInit(QName name) const;

    // Readers: of the first child that fits.

    SchemaElement FindFeature(QName name) const;
    SchemaElement FindProperty(QName name) const;
    SchemaElement FindParameterInit(QName name) const;
    SchemaElement FindFirstOption() const;
    SelectedOption FindSelectedOption(QName feature) const;
    SelectedOption FindSelectedOption(std::initializer_list<QName> features) const;  // the first that has an option

    QName GetNameAttribute() const;
    QName GetOptionName() const;

    // A value without digits is 0.
    std::optional<LONG> GetIntegerValue() const;
    std::optional<DWORD> GetUnsignedValue() const;
    // Without its prefix where that is declared, and whole otherwise.
    std::optional<QName> GetValueText() const;

    // The value in a scored property ...
    std::optional<LONG> GetScoredPropertyInteger(QName property) const;
    std::optional<QName> GetScoredPropertyQName(QName property) const;
    // ... or of the ticket's parameter that it refers to.
    QName GetScoredPropertyParameterRef(QName property) const;
    std::optional<LONG> GetReferencedIntegerParameter(QName property) const;
    std::optional<DWORD> GetReferencedUnsignedParameter(QName property) const;
    std::optional<WideView> GetReferencedStringParameter(QName property) const;

  private:
    friend class PrintSchemaDocument;

    SchemaElement Add(QName kind) const;
    SchemaElement AddNamed(QName kind, QName name) const;
    void SetQNameAttribute(QName attribute, QName value) const;
    void SetValue(QName type, WideView text) const;
    SchemaElement AddParameterDef(QName name, WideView displayName, QName type) const;
    template <typename Number>
    void AddNumberParameterDef(QName name, WideView displayName, const ParameterLimits<Number>& limits) const;
    SchemaElement Find(QName kind) const;
    SchemaElement FindNamed(QName kind, QName name) const;
    void RemoveNamed(QName kind, QName name) const;
    SchemaElement FindReferencedParameter(QName property) const;
    std::optional<WideView> RawValue() const;
    std::optional<WideView> StringValue() const;

    PsDomDocument* _document = nullptr;
    DomElement _element;
};

// A feature of a ticket with its first option. False when either is missing.
struct SelectedOption {
    SchemaElement feature;
    SchemaElement option;
    QName name;  // empty for an option that is known by its properties alone

    explicit operator bool() const { return bool(option); }
};

// What stands directly below the root.
class PrintSchemaDocument : public PsDomDocument {
  public:
    SchemaElement root() { return {*this, documentElement()}; }

    bool FeatureExists(QName feature);
    // The name of the selected option; empty when there is none.
    QName GetSelectedOption(QName feature) { return root().FindSelectedOption(feature).name; }
    QName GetSelectedOption(std::initializer_list<QName> features) { return root().FindSelectedOption(features).name; }

    void AddIntegerParameterDef(QName name, WideView displayName, const IntegerLimits& limits);
    void AddUnsignedParameterDef(QName name, WideView displayName, const UnsignedLimits& limits);
    void AddStringParameterDef(QName name, WideView displayName, const StringLimits& limits);

    // In place of the value that a ticket may have left of a feature that it no longer has.
    void AddIntegerParameterInit(QName name, LONG value);
    void AddUnsignedParameterInit(QName name, DWORD value);
    void AddStringParameterInit(QName name, WideView text, WideView uri = {});
    void AddStringParameterInit(QName name, std::string_view ansiText);
    std::optional<LONG> GetIntegerParameterInit(QName name);
    std::optional<WideView> GetStringParameterInit(QName name);

    DWORD dumpId = 0;  // the same in the names of all dumps of this document
};
