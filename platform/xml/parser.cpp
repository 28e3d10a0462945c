// From a text to a tree, with expat. Texts of nothing but white space are dropped, as the DOM does by default.
#include <expat.h>

#include <climits>
#include <utility>

#include "text/utf8.h"
#include "xml/node.h"

namespace platform::xml {
namespace {

constexpr char kSeparator = '\x01';  // between the parts of a name; no XML text has it
constexpr int kMaximumDepth = 256;

// expat gives "base", "uri|base" or "uri|base|prefix".
NodeReference makeNamedNode(DOMNodeType type, std::string_view parts, std::string_view value = {}) {
    const size_t first = parts.find(kSeparator);
    if (first == parts.npos) return makeNode(type, wide(parts), {}, wide(value));

    const size_t second = parts.find(kSeparator, first + 1);
    std::u16string name = wide(parts.substr(first + 1, second - first - 1));
    if (second != parts.npos) name = wide(parts.substr(second + 1)) + u':' + name;
    return makeNode(type, std::move(name), wide(parts.substr(0, first)), wide(value));
}

class TreeBuilder {
  public:
    TreeBuilder(Node& document, const char* encoding)
        : _parser(XML_ParserCreateNS(encoding, kSeparator), XML_ParserFree), _open(&document) {}

    bool build(std::string_view bytes) {
        XML_Parser parser = _parser.get();
        if (!parser || bytes.size() > INT_MAX) return false;
        XML_SetUserData(parser, this);
        XML_SetReturnNSTriplet(parser, true);
        XML_SetXmlDeclHandler(parser, call<&TreeBuilder::declaration>);
        XML_SetStartDoctypeDeclHandler(parser, call<&TreeBuilder::documentType>);
        XML_SetStartNamespaceDeclHandler(parser, call<&TreeBuilder::declarePrefix>);
        XML_SetElementHandler(parser, call<&TreeBuilder::startElement>, call<&TreeBuilder::endElement>);
        XML_SetCharacterDataHandler(parser, call<&TreeBuilder::characters>);
        XML_SetCommentHandler(parser, call<&TreeBuilder::comment>);
        XML_SetProcessingInstructionHandler(parser, call<&TreeBuilder::instruction>);
        return XML_Parse(parser, bytes.data(), static_cast<int>(bytes.size()), true) == XML_STATUS_OK;
    }

  private:
    template <auto handler, typename... Arguments>
    static void call(void* builder, Arguments... arguments) {
        (static_cast<TreeBuilder*>(builder)->*handler)(arguments...);
    }

    // Without its encoding: whatever was read is saved as UTF-8.
    void declaration(const char* version, const char*, int) {
        add(makeNode(NODE_PROCESSING_INSTRUCTION, u"xml", {}, u"version=\"" + wide(version) + u"\""));
    }

    void documentType(const char*, const char*, const char*, int) { XML_StopParser(_parser.get(), false); }

    void declarePrefix(const char* prefix, const char* uri) {
        _declarations.push_back(
            makeNode(NODE_ATTRIBUTE, prefix ? u"xmlns:" + wide(prefix) : u"xmlns", {}, wide(uri ? uri : "")));
    }

    void startElement(const char* name, const char** attributes) {
        NodeReference element = makeNamedNode(NODE_ELEMENT, name);
        element->attributes = std::exchange(_declarations, {});
        for (; *attributes; attributes += 2)
            element->attributes.push_back(makeNamedNode(NODE_ATTRIBUTE, attributes[0], attributes[1]));
        for (const NodeReference& attribute : element->attributes)
            attribute->parent = element.get();

        Node* opened = element.get();
        add(std::move(element));
        _open = opened;
        if (++_depth > kMaximumDepth) XML_StopParser(_parser.get(), false);
    }

    void endElement(const char*) {
        endText();
        _open = _open->parent;
        --_depth;
    }

    void characters(const char* text, int length) { _text.append(text, length); }
    void comment(const char* text) { add(makeNode(NODE_COMMENT, {}, {}, wide(text))); }
    void instruction(const char* target, const char* data) {
        add(makeNode(NODE_PROCESSING_INSTRUCTION, wide(target), {}, wide(data)));
    }

    void add(NodeReference node) {
        endText();
        _open->append(std::move(node));
    }

    void endText() {
        if (_text.find_first_not_of(" \t\r\n") != _text.npos) _open->append(makeNode(NODE_TEXT, {}, {}, wide(_text)));
        _text.clear();
    }

    std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> _parser;
    Node* _open;
    int _depth = 0;
    std::vector<NodeReference> _declarations;  // of the element that starts next
    std::string _text;
};

}  // namespace

bool parse(Node& document, std::string_view bytes, const char* encoding) {
    return TreeBuilder(document, encoding).build(bytes);
}

}  // namespace platform::xml
