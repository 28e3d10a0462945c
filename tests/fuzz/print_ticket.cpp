// Any ticket to settings and back, and any settings to a ticket, on every sample printer. No call fails (so nothing has
// thrown), no COM object stays, and what the provider writes is well formed.
// The input is a byte of choices, then steps that change a real ticket or the settings; they keep the XML well formed,
// but for the last kind.
#include <vector>

#include "fuzz.h"
#include "printticket/features/watermarks.h"
#include "printticket/print_system.h"

namespace {

using Nodes = std::vector<xmlNode*>;

const xmlChar* Xml(const char* text) { return reinterpret_cast<const xmlChar*>(text); }
bool Is(const xmlNode* node, const char* kind) { return xmlStrEqual(node->name, Xml(kind)); }

// Gives an empty text, not null, when the name is missing or empty. The text belongs to the node
// and lasts no longer than its attribute.
const xmlChar* NameOf(const xmlNode* node) {
    const xmlAttr* name = xmlHasProp(node, Xml("name"));
    return name && name->children ? name->children->content : Xml("");
}

// Of one kind, or all.
Nodes Children(xmlNode* parent, const char* kind = nullptr) {
    // The list is made before the caller touches the tree, so nodes may be removed while it is
    // walked. Text between the elements is skipped.
    Nodes found;
    for (xmlNode* child = xmlFirstElementChild(parent); child; child = xmlNextElementSibling(child)) {
        if (!kind || Is(child, kind)) found.push_back(child);
    }
    return found;
}

// The list is its own queue: the children of each node go to its end, until no node is left to
// visit. It is walked by index because it grows meanwhile.
Nodes Descendants(xmlNode* parent, const char* kind = nullptr) {
    Nodes found = Children(parent);
    for (size_t next = 0; next < found.size(); ++next)
        std::ranges::copy(Children(found[next]), std::back_inserter(found));
    // Filtered at the end, for a node of the kind may lie below one of another kind.
    if (kind) std::erase_if(found, [&](xmlNode* node) { return !Is(node, kind); });
    return found;
}

void Remove(xmlNode* node) {
    // xmlFreeNode frees the node with its children but does not take it out of its parent's list.
    xmlUnlinkNode(node);
    xmlFreeNode(node);
}

struct Sample : TicketPrinter {
    Sample(platform::Machine& machine, const char* name) : TicketPrinter(machine, name) {
        Expect(SettingsWriteWatermarks(handle.get(), {{draftText(), logoImage()}}));
        machine.write("C:\\Marks\\david.ttf", "font").write("C:\\Marks\\logo.png", "image");
    }

    XmlTree ticket = Parsed(TextOf(TicketOf(defaults)));
    XmlTree capabilities = Parsed(TextOf(Capabilities()));
    // These lists point into the capabilities tree, so they must be declared after it and are
    // valid only as long as it lives.
    Nodes features = Children(xmlDocGetRootElement(capabilities.get()), "Feature");
    Nodes parameters = Children(xmlDocGetRootElement(capabilities.get()), "ParameterDef");
    Nodes everything = Descendants(xmlDocGetRootElement(capabilities.get()));
};

// Those that the user's lists know, and those at the ends of the types.
constexpr const char* kValues[] = {"1",
                                   "0",
                                   "-1",
                                   "2",
                                   "48",
                                   "100",
                                   "255",
                                   "256",
                                   "32767",
                                   "32768",
                                   "65535",
                                   "65536",
                                   "210000",
                                   "2147483647",
                                   "-2147483648",
                                   "4294967296",
                                   "",
                                   " ",
                                   "1.5",
                                   "1e99",
                                   "True",
                                   "1,2-9,30000",
                                   "#FF112233",
                                   "psk:",
                                   ":",
                                   "Draft: 2",
                                   "David",
                                   "Logo",
                                   "C:\\Marks\\logo.png",
                                   "C:\\Marks\\draft.wmb",
                                   "C:\\",
                                   "\\\\.\\pipe\\x",
                                   "%s%n\r\n"};

// Changes copies of a sample's ticket and settings. The constructor runs the steps that the input
// lists; afterwards ticket() and settings hold the result, and the sample is as it was.
class Editor {
  public:
    Editor(const Sample& sample, bool fromDefaults, std::string_view input)
        : settings(sample.defaults), _sample(sample), _input(input) {
        // Without the defaults the root stays, but empty, and the steps fill it.
        if (!fromDefaults) std::ranges::for_each(Children(_root), Remove);
        constexpr void (Editor::*kSteps[])() = {
            &Editor::ChooseFeature, &Editor::ChooseParameter, &Editor::ChangeValue, &Editor::Rename, &Editor::Drop,
            &Editor::Move,          &Editor::DamageSettings,  &Editor::DamageText};
        // One byte picks each step, which then takes what it needs from the input. The limit of 24
        // keeps large inputs quick.
        for (int step = 0; step < 24 && !_input.empty(); ++step)
            (this->*kSteps[TakeByte(_input) % std::size(kSteps)])();
    }

    // The gathered edits are applied to the written text, after the changes to the tree, because
    // the tree could not hold XML that is broken.
    std::string ticket() const { return Edited(TextOf(_tree), _textEdits); }
    DriverDevmode settings;

  private:
    // Takes a second byte only when one cannot reach the limit: below 1000 the bytes 5 and 2 give
    // 5 + 512 = 517. The limit must not be 0.
    size_t TakeBelow(size_t limit) {
        const size_t low = TakeByte(_input);
        return (limit > 256 ? low + 256 * TakeByte(_input) : low) % limit;
    }

    // Null for an empty list, which takes nothing from the input.
    xmlNode* TakeOne(const Nodes& nodes) { return nodes.empty() ? nullptr : nodes[TakeBelow(nodes.size())]; }

    std::string_view TakeBytes() {
        const size_t count = TakeBelow(16);
        const std::string_view bytes = _input.substr(0, count);
        _input.remove_prefix(bytes.size());
        return bytes;
    }

    // One of the table, or letters of the input, once or many times.
    void TakeValue(xmlNode* value) {
        // Two choices lie beyond the table: the first writes the letters once, the second 300
        // times.
        const size_t choice = TakeBelow(std::size(kValues) + 2);
        std::string text = choice < std::size(kValues) ? kValues[choice] : "";
        if (choice >= std::size(kValues)) {
            std::u16string letters;
            // XML does not allow most control characters, so bytes below the space move to the
            // Hebrew block: 3 becomes 0x5D3. This also brings in text written from right to left.
            for (const unsigned char byte : TakeBytes())
                letters += static_cast<char16_t>(byte < ' ' ? 0x5D0 + byte : byte);
            for (int count = choice == std::size(kValues) ? 1 : 300; count > 0; --count)
                text += platform::utf8(letters);
        }
        // xmlNodeSetContent would read an ampersand as the start of an entity, while
        // xmlNodeAddContent takes the text as it is. So the first only empties the node.
        xmlNodeSetContent(value, nullptr);
        xmlNodeAddContent(value, Xml(text.c_str()));
    }

    // In front, where it hides what the ticket has under that name.
    xmlNode* Add(xmlNode* node) {
        // An emptied root has no first child to stand in front of.
        return _root->children ? xmlAddPrevSibling(_root->children, node) : xmlAddChild(_root, node);
    }

    void AddParameter(const xmlChar* name) {
        xmlNode* parameter = Add(xmlNewDocNode(_tree.get(), _root->ns, Xml("ParameterInit"), nullptr));
        xmlSetProp(parameter, Xml("name"), name);
        TakeValue(xmlNewChild(parameter, _root->ns, Xml("Value"), nullptr));
    }

    // As a print dialog does it: one option of each feature, and values for the parameters that it refers to.
    void CopyChoice(xmlNode* offered, xmlNode* feature) {
        if (xmlNode* option = TakeOne(Children(offered, "Option"))) {
            // A deep copy that belongs to the ticket's document; the option in the capabilities is
            // shared by later inputs and must stay.
            xmlAddChild(feature, xmlDocCopyNode(option, _tree.get(), 1));
            for (xmlNode* reference : Descendants(option, "ParameterRef"))
                AddParameter(NameOf(reference));
        }
        // Nested features are copied in the same way, each below the feature that holds it in the
        // capabilities.
        for (xmlNode* part : Children(offered, "Feature"))
            CopyChoice(part, xmlAddChild(feature, WithoutChildren(part)));
    }

    // With 2, libxml2 copies attributes and namespaces but no children, so the copy keeps its
    // name.
    xmlNode* WithoutChildren(xmlNode* node) { return xmlDocCopyNode(node, _tree.get(), 2); }

    void ChooseFeature() {
        // The capabilities must list at least one feature, for the result is used unchecked.
        xmlNode* offered = TakeOne(_sample.features);
        CopyChoice(offered, Add(WithoutChildren(offered)));
    }

    void ChooseParameter() { AddParameter(NameOf(TakeOne(_sample.parameters))); }

    void ChangeValue() {
        if (xmlNode* value = TakeOne(Descendants(_root, "Value"))) TakeValue(value);
    }

    void Rename() {
        // The name comes from an element of any kind in the capabilities, so it may not suit the
        // node, or be empty.
        if (xmlNode* node = TakeOne(Descendants(_root)))
            xmlSetProp(node, Xml("name"), NameOf(TakeOne(_sample.everything)));
    }

    void Drop() {
        // The root is not among its descendants, so _root stays valid.
        if (xmlNode* node = TakeOne(Descendants(_root))) Remove(node);
    }

    void Move() {
        xmlNode* node = TakeOne(Descendants(_root));
        if (!node) return;
        xmlNode* copy = xmlDocCopyNode(node, _tree.get(), 1);
        Remove(node);
        // Chosen after the node is gone, so that it cannot end up below itself. When nothing else
        // is left, the root takes it.
        xmlNode* parent = TakeOne(Descendants(_root));
        xmlAddChild(parent ? parent : _root, copy);
    }

    void DamageSettings() {
        const size_t place = TakeBelow(sizeof settings);
        // The copy stops at the end of the record, even if more bytes were taken.
        TakeBytes().copy(reinterpret_cast<char*>(&settings) + place, sizeof settings - place);
    }

    void DamageText() { _textEdits += TakeBytes(); }

    // The order of these members matters: _tree is copied from _sample, and _root points into
    // _tree.
    const Sample& _sample;
    std::string_view _input;
    std::string _textEdits;
    XmlTree _tree{xmlCopyDoc(_sample.ticket.get(), 1), xmlFreeDoc};
    xmlNode* _root = xmlDocGetRootElement(_tree.get());
};

// Parsed gives null for text that is not well formed.
void ExpectWellFormed(const XmlDocument& document) { Expect(Parsed(TextOf(document)) != nullptr); }

}  // namespace

FUZZ(input) {
    static platform::Machine machine;
    static const ComScope com;
    static const Sample samples[] = {
        {machine, "QIR-900"}, {machine, "QIR-900-PCL"}, {machine, "QIR-900-Raster"}, {machine, "QIR-900-XPS"}};
    // Counted once the samples exist, so that objects they may hold are not taken for leaks.
    static const int objects = machine.comObjects();

    // 0xF5 means sample 1, from the defaults, validated and with a question for capabilities, but
    // with the settings checked as usual.
    const uint8_t choices = TakeByte(input);
    const Sample& printer = samples[choices % 4];
    const bool fromDefaults = choices & 0x04, unchecked = choices & 0x08, validates = choices & 0x10;
    const bool asksForCapabilities = choices >= 0xE0;  // seldom, for they take longest

    Editor edited(printer, fromDefaults, input);
    // Set after the steps, so that damage to the settings cannot overwrite it.
    if (unchecked) edited.settings.priv.acceptMark = 'B';
    // Damaged text may not load; then only the settings are tried below.
    if (const XmlDocument ticket = Loaded(edited.ticket())) {
        ExpectWellFormed(printer.TicketOf(printer.SettingsOf(ticket, edited.settings)));
        if (asksForCapabilities) ExpectWellFormed(printer.Capabilities(ticket));
        if (validates) printer.Validate(ticket);
        // Looks at the ticket once more, as validation may have changed it.
        if (validates) ExpectWellFormed(ticket);
    }
    // Untouched defaults are skipped, since each sample already made a ticket of them when it was
    // built.
    if (std::memcmp(&edited.settings, &printer.defaults, sizeof printer.defaults) != 0)
        ExpectWellFormed(printer.TicketOf(edited.settings));
    // The ticket's scope has ended, so the count must be back where it began.
    Expect(machine.comObjects() == objects);
}
