// Reads a printer's description (UPDF 2.0) into a model, element by element.
//
// What an element means stands in the table of the section in which it occurs: in updf_document.cpp the document, its
// header, texts and fonts, in updf_features.cpp features and options, in updf_units.cpp the base unit and the
// installable options. A section understands its elements at any depth and ignores all others.
#pragma once

#include <array>
#include <set>
#include <span>

#include "config/model/description_model.h"
#include "config/model/first_by_name.h"
#include "config/model/model_queries.h"
#include "xml/xmlConsumer.h"

class UpdfParse;
class UpdfSection;

// The namespaces of a description, in the order of the reader's table: the public vocabulary and the driver's own.
enum class UpdfNamespace : DWORD { xsd, xsi, updf, qim };

// What an element opens and others need: a record that joins the model when its element ends. What a unit offers counts
// only while it is installed.
enum class UpdfRecord : BYTE { none, feature, option, unit, installedUnit, constraint };

struct UpdfElement {
    using Handler = void (*)(UpdfParse&);

    UpdfNamespace vocabulary;
    WideView name;
    Handler begin = nullptr;
    Handler end = nullptr;  // before its record joins the model
    UpdfRecord within = UpdfRecord::none;
    UpdfRecord opens = UpdfRecord::none;

    // Of a section: what it understands until it ends, and the modes that read it, as bits 1 << ConfigMode.
    const UpdfSection* content = nullptr;
    DWORD modes = ~0u;
};

// The elements that one section understands, found by name in one step.
class UpdfSection {
  public:
    constexpr UpdfSection() = default;  // understands nothing
    template <size_t count>
    constexpr explicit UpdfSection(const UpdfElement (&elements)[count]) : _elements(elements) {
        static_assert(count < kSlots / 2);
        for (BYTE row = 0; row < count; ++row) {
            size_t slot = _firstSlot(elements[row].name);
            while (_rows[slot] != 0)
                slot = (slot + 1) % kSlots;
            _rows[slot] = row + 1;
        }
    }

    const UpdfElement* find(const xmlNamespace* vocabulary, WideView name) const;

  private:
    static constexpr size_t kSlots = 256;
    static constexpr size_t _firstSlot(WideView name) {
        return (name.size() * 5 + name[name.size() / 2] * 33 + name.front() * 7 + name.back()) % kSlots;
    }

    std::span<const UpdfElement> _elements;
    std::array<BYTE, kSlots> _rows{};  // counted from 1
};

class UpdfParse : public xmlConsumer {
  public:
    UpdfParse(const WCHAR* installableOptions, ConfigMode mode, DescriptionModel& model);
    void parse(const WCHAR* path);

    DWORD beginElement(const xmlName_t& name, const xmlDeclarations& declarations, const xmlAttributes& attributes,
                       void* context) override;
    DWORD elementData(LPCWSTR text, DWORD length, void* context) override;
    DWORD endElement(const xmlName_t& name, void* context) override;

    // The names of the open elements. The document element has none here: it is neither current nor a parent.
    void pushElementName(WideView name);
    void popElementName(WideView name);
    WideView currentElementName() const;
    WideView parentElementName() const;

    // The rest serves the tables of elements.
    static const UpdfSection document;
    static const UpdfSection featureElements;
    static const UpdfSection unitElements;
    static void beginInstallableOption(UpdfParse& in);

    // Attributes of the element that begins. One that is missing gives null or 0.
    const WCHAR* value(const WCHAR* attribute) const;
    ModelText text(const WCHAR* attribute) { return keep(value(attribute)); }
    ModelText keep(const WCHAR* text);
    LONG integer(const WCHAR* attribute) const;
    void readFlag(bool& flag, const WCHAR* attribute) const;  // a value that says neither yes nor no changes nothing
    void append(std::vector<ModelText>& list, const WCHAR* attribute);

    DescriptionModel& model;
    const WCHAR* const installableOptions;
    const ConfigMode mode;

    // What is open. Without a unit it is the base unit, which is always installed.
    bool isInstalled() const { return !unit || unit->installed; }
    std::optional<FeatureRecord> feature;
    std::optional<OptionRecord> option;
    std::optional<InstallableOptionRecord> unit;
    std::optional<ConstraintRecord> constraint;

    // Features
    LONG unnamedPapers = 0;  // sizes that got a paper id of their own
    FirstByName<> featuresByName;
    struct OptionPlace {
        DWORD feature, option;
    };
    FirstByName<OptionPlace> optionsByName;  // owned by the first feature of their feature's name

    // Units
    static constexpr auto& withdrawOption = ModelDisableOption;  // takes back what a unit offers
    std::optional<DWORD> referencedFeature;
    size_t firstOwnConnector = 0;                         // of the open unit
    std::set<std::pair<WideView, DWORD>> freeConnectors;  // of the units before it, by name and place

    // Texts and fonts
    bool skipsLocale = false;  // the texts that follow are in another language than the user's
    FirstByName<> stringsByKey;
    DWORD indexedStrings = 0;
    DeviceFontRecord deviceFont;  // waits for its metrics

  private:
    struct OpenSection {
        const UpdfElement* element;  // none for the document itself
        const UpdfSection* content;
    };

    bool _isOpen(UpdfRecord record) const;
    void _open(UpdfRecord record);
    void _close(UpdfRecord record);
    void _indexNames();  // of the feature that ends

    std::vector<OpenSection> _sections;
    WideText _elementNames;  // one after the other
    std::vector<size_t> _elementNameStarts;
    const xmlAttributes* _attributes = nullptr;
};

// Raises cmnException when the file cannot be opened or is no XML; the model holds what came before.
void ParseUpdfFile(const WCHAR* path, const WCHAR* installableOptions, ConfigMode mode, DescriptionModel& model);
