// The tree behind the DOM's interfaces. A node holds a reference to each of its children and attributes; one that is
// taken out lives on as long as somebody holds it.
#pragma once

#include <msxml6.h>

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform::xml {

constexpr std::u16string_view kWhiteSpace = u" \t\r\n";
constexpr std::u16string_view kXmlNamespace = u"http://www.w3.org/XML/1998/namespace";

struct Node;
struct NodeReleaser {
    void operator()(Node* node) const;
};
using NodeReference = std::unique_ptr<Node, NodeReleaser>;

struct Node {
    virtual IXMLDOMNode& object() = 0;
    NodeReference reference();

    std::u16string_view prefix() const;
    std::u16string_view baseName() const;
    // Of an attribute: "p" for xmlns:p, an empty prefix for xmlns, none for any other.
    std::optional<std::u16string_view> declaredPrefix() const;

    Node* attribute(std::u16string_view qualifiedName) const;
    Node* firstElement() const;

    void append(NodeReference child);
    NodeReference remove(Node& child);
    void removeChildren();
    NodeReference setAttribute(NodeReference attribute);  // returns the one that it replaces

    DOMNodeType type = NODE_DOCUMENT;
    std::u16string name;  // with its prefix; an instruction's target
    std::u16string uri;   // fixed when the node is made, whatever becomes of the prefix
    std::u16string value;
    Node* parent = nullptr;
    std::vector<NodeReference> children;
    std::vector<NodeReference> attributes;

  protected:
    ~Node();
};

// Anything but a document.
NodeReference makeNode(DOMNodeType type, std::u16string name, std::u16string uri = {}, std::u16string value = {});
Node* nodeOf(IXMLDOMNode* object);  // null for an object of somebody else

bool isName(std::u16string_view text);  // without a colon
bool isQualifiedName(std::u16string_view text);

// Fills an empty document. The bytes say their encoding themselves unless one is given. False for what is not well
// formed, has a document type or is nested too deeply.
bool parse(Node& document, std::string_view bytes, const char* encoding = nullptr);
std::u16string serialize(const Node& node);

}  // namespace platform::xml
