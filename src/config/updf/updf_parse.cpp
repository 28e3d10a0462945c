/*
 * Turns the events of an XML reader into the records of a description model. A stack of sections,
 * with the document at its bottom, decides in which table an element is looked up: beginElement
 * opens the element's record, calls its handler and may push a section, and endElement does the
 * reverse. A record under construction waits in feature, option, unit or constraint and moves to
 * its list when its element ends.
 */
#include "config/updf/updf_parse.h"

#include "cmn/cmnFileStream.h"
#include "pal/base64.h"
#include "xml/xmlReader.h"

namespace {

constexpr UpdfSection kNothing;

// Matches passes a UpdfNamespace as the id, so a row that moves must move in the enum too; updf is
// 2 and stands third.
constexpr xmlNamespaceSigs_t kNamespaces = {4,
                                            {{TEXT("xsd"), uri::xmlSchema},
                                             {TEXT("xsi"), uri::xmlSchemaInstance},
                                             {TEXT("updf"), uri::upd},
                                             {TEXT("qim"), uri::privateUpd}}};

// Where bitmaps and font metrics stand as text.
constexpr struct {
    WideView element;
    DescriptionBitmap DescriptionModel::*bitmap;
} kBitmaps[] = {
    {TEXT("LogoBitmap"), &DescriptionModel::logo},
    {TEXT("AboutLogoBitmap"), &DescriptionModel::aboutLogo},
    {TEXT("DeviceBitmap"), &DescriptionModel::device},
};
constexpr WideView kFontMetrics = TEXT("DeviceFontMetrics");

bool Matches(const UpdfElement& element, const xmlNamespace* vocabulary, WideView name) {
    return element.name == name && xmlNamespace::hasID(vocabulary, static_cast<DWORD>(element.vocabulary));
}

}  // namespace

// Walks from the hashed slot to the first empty one. "Dependency" gives 10 * 5 + 'd' * 33 + 'D' *
// 7 + 'y' = 3947, which is slot 107 of 256. The walk ends because the constructor fills fewer than
// half of the slots.
const UpdfElement* UpdfSection::find(const xmlNamespace* vocabulary, WideView name) const {
    if (name.empty()) return nullptr;  // "<updf:>" passes for an element
    for (size_t slot = _firstSlot(name); _rows[slot] != 0; slot = (slot + 1) % kSlots) {
        const UpdfElement& element = _elements[_rows[slot] - 1];
        if (Matches(element, vocabulary, name)) return &element;
    }
    return nullptr;
}

UpdfParse::UpdfParse(const WCHAR* installableOptions, ConfigMode mode, DescriptionModel& model)
    : model(model), installableOptions(installableOptions), mode(mode), _sections{{nullptr, &document}} {}

void UpdfParse::parse(const WCHAR* path) {
    cmnFileStream file(path, cmnStream::accessRead);
    xmlNamespaceTbl namespaces(kNamespaces);
    xmlReader reader(path, &file, namespaces, xmlReader::ignoreComments, encodingUnknown, 8192);
    reader.parse(*this, nullptr);
    file.close();
}

DWORD UpdfParse::beginElement(const xmlName_t& qualified, const xmlDeclarations&, const xmlAttributes& attributes,
                              void*) {
    const WideView name = qualified.getName();
    // Pushed even for an element that is skipped, because endElement takes a name off for those
    // too.
    pushElementName(name);
    const UpdfElement* element = _sections.back().content->find(qualified.getNamespace(), name);
    if (!element || !_isOpen(element->within)) return goOn;

    // Set before _open, which reads ID and StringID through it. Nothing resets it, so an end
    // handler cannot count on finding its own element's attributes.
    _attributes = &attributes;
    _open(element->opens);
    if (element->begin) element->begin(*this);
    // The begin handler has run in any mode; the modes decide only about the content. With modes 1
    // << 2, mode 2 gets the section's table and mode 1 gets kNothing.
    if (element->content) _sections.push_back({element, element->modes & (1u << mode) ? element->content : &kNothing});
    return goOn;
}

DWORD UpdfParse::endElement(const xmlName_t& qualified, void*) {
    const WideView name = qualified.getName();
    popElementName(name);
    // A copy, because pop_back below would leave a reference dangling.
    const OpenSection section = _sections.back();
    const bool endsSection = section.element && Matches(*section.element, qualified.getNamespace(), name);
    // The element of a section stands in the table around it, so a search in its own content would
    // miss it.
    const UpdfElement* element = endsSection ? section.element : section.content->find(qualified.getNamespace(), name);
    if (endsSection) _sections.pop_back();
    // Asks for the record that the element opens, not for the one it needs. An element that opens
    // none passes even when beginElement skipped it, so its end handler must bear a begin that
    // never ran.
    if (!element || !_isOpen(element->opens)) return goOn;

    if (element->end) element->end(*this);
    _close(element->opens);
    return goOn;
}

// Bitmaps and font metrics, wherever an element of their name stands.
DWORD UpdfParse::elementData(LPCWSTR text, DWORD length, void*) {
    const WideView element = currentElementName();
    if (mode == ConfigModeSheets) {
        for (const auto& row : kBitmaps) {
            if (row.element == element) (model.*row.bitmap).bytes = Base64Decode(WideView(text, length));
        }
    } else if (mode == ConfigModePrinterEvents && element == kFontMetrics) {
        // Metrics of successive fonts stand end to end, in the order of deviceFonts. Emptying the
        // waiting record keeps the next font from inheriting its fields.
        const std::vector<BYTE> metrics = Base64Decode(WideView(text, length));
        model.deviceFontMetrics.insert(model.deviceFontMetrics.end(), metrics.begin(), metrics.end());
        model.deviceFonts.push_back(std::exchange(deviceFont, {}));
    }
    return goOn;
}

const WCHAR* UpdfParse::value(const WCHAR* attribute) const {
    const xmlAttribute_t* found = _attributes->findByName(attribute, nullptr);
    return found ? found->getValue() : nullptr;
}

ModelText UpdfParse::keep(const WCHAR* text) { return text ? model.texts.keep(text) : nullptr; }

LONG UpdfParse::integer(const WCHAR* attribute) const { return ParseInteger(ViewOf(value(attribute))); }

void UpdfParse::readFlag(bool& flag, const WCHAR* attribute) const {
    const WideView text = ViewOf(value(attribute));
    if (text == TEXT("true") || text == TEXT("1"))
        flag = true;
    else if (text.empty() || text == TEXT("false") || text == TEXT("0"))
        flag = false;
}

void UpdfParse::append(std::vector<ModelText>& list, const WCHAR* attribute) {
    if (const ModelText entry = text(attribute)) list.push_back(entry);
}

bool UpdfParse::_isOpen(UpdfRecord record) const {
    switch (record) {
        case UpdfRecord::none:
            return true;
        case UpdfRecord::feature:
            return feature.has_value();
        case UpdfRecord::option:
            // _close puts an option into its feature without looking, so both must be there.
            return feature && option;
        case UpdfRecord::unit:
            return unit.has_value();
        case UpdfRecord::installedUnit:
            return isInstalled();
        case UpdfRecord::constraint:
            return constraint.has_value();
    }
    return false;
}

void UpdfParse::_open(UpdfRecord record) {
    if (record == UpdfRecord::feature) {
        // An option that began outside a feature would still be open and join this one.
        option.reset();
        feature.emplace();
        feature->name = text(TEXT("ID"));
        feature->stringId = text(TEXT("StringID"));
        feature->helpStringId = text(TEXT("HelpStringID"));
        feature->appearance = text(TEXT("Appearance"));
        feature->defaultSetting = text(TEXT("DefaultSetting"));
    } else if (record == UpdfRecord::option) {
        option.emplace();
        option->name = text(TEXT("ID"));
        option->keyword = text(TEXT("ClassifyingID"));
        option->stringId = text(TEXT("StringID"));
    } else if (record == UpdfRecord::unit) {
        unit.emplace();
        unit->name = text(TEXT("ID"));
        unit->stringId = text(TEXT("StringID"));
    } else if (record == UpdfRecord::constraint) {
        constraint.emplace();
    }
}

// A moved-from optional still holds a value; without the reset _isOpen would go on taking the
// record for open.
template <typename Record>
static void Join(std::vector<Record>& list, std::optional<Record>& record) {
    if (record) list.push_back(*std::move(record));
    record.reset();
}

void UpdfParse::_close(UpdfRecord record) {
    if (record == UpdfRecord::feature) {
        // Comes before Join, which empties the feature and changes the list size that serves as
        // its index.
        _indexNames();
        Join(model.features, feature);
    } else if (record == UpdfRecord::option) {
        Join(feature->options, option);
    } else if (record == UpdfRecord::unit) {
        Join(model.installableOptions, unit);
    } else if (record == UpdfRecord::constraint) {
        // PlugIn may have removed the unit since the constraint began; Join then adds nothing.
        if (!isInstalled()) constraint.reset();
        Join(model.constraints, constraint);
    }
}

void UpdfParse::_indexNames() {
    const auto place = static_cast<DWORD>(model.features.size());
    featuresByName.add(feature->name, place);
    // If features 2 and 5 share a name, the owner for both is 2, and an option of the later one is
    // entered under 2 with the place {5, index}.
    const DWORD* owner = featuresByName.find(feature->name);
    for (DWORD index = 0; owner && index < feature->options.size(); ++index)
        optionsByName.add(feature->options[index].name, {place, index}, *owner);
}

void UpdfParse::pushElementName(WideView name) {
    // The open elements "Unit" and "Connectors" give the text "UnitConnectors" and the starts 0
    // and 4.
    _elementNameStarts.push_back(_elementNames.size());
    _elementNames += name;
}

// The reader does not compare the names of begin and end.
void UpdfParse::popElementName(WideView name) {
    if (_elementNameStarts.empty() || WideView(_elementNames).substr(_elementNameStarts.back()) != name) return;
    _elementNames.resize(_elementNameStarts.back());
    _elementNameStarts.pop_back();
}

WideView UpdfParse::currentElementName() const {
    if (_elementNameStarts.size() < 2) return {};
    return WideView(_elementNames).substr(_elementNameStarts.back());
}

WideView UpdfParse::parentElementName() const {
    if (_elementNameStarts.size() < 3) return {};
    // The parent reaches from its own start to that of the current element: with starts 0, 4 and
    // 14 it is the 10 characters from 4.
    const size_t* const current = &_elementNameStarts.back();
    return WideView(_elementNames).substr(current[-1], current[0] - current[-1]);
}

void ParseUpdfFile(const WCHAR* path, const WCHAR* installableOptions, ConfigMode mode, DescriptionModel& model) {
    UpdfParse(installableOptions, mode, model).parse(path);
}
