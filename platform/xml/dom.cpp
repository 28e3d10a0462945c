// The DOM's interfaces over the tree. A document and its nodes are used by one thread at a time.
#include <fstream>
#include <sstream>

#include "com/object.h"
#include "files/path.h"
#include "text/utf16.h"
#include "text/utf8.h"
#include "xml/node.h"

const CLSID CLSID_DOMDocument60 = {0x88D96A05, 0xF192, 0x11D4, {0xA6, 0x5F, 0x00, 0x40, 0x96, 0x32, 0x51, 0xE5}};

// The IDs of these interfaces differ only in their first 32 bits; the macro fills in the rest.
#define DOM_INTERFACE(first)                                                      \
    {                                                                             \
        first, 0x7B36, 0x11D2, { 0xB2, 0x0E, 0x00, 0xC0, 0x4F, 0x98, 0x3E, 0x60 } \
    }
const IID IID_IXMLDOMNode = DOM_INTERFACE(0x2933BF80);
const IID IID_IXMLDOMDocument = DOM_INTERFACE(0x2933BF81);
const IID IID_IXMLDOMNodeList = DOM_INTERFACE(0x2933BF82);
const IID IID_IXMLDOMNamedNodeMap = DOM_INTERFACE(0x2933BF83);
const IID IID_IXMLDOMAttribute = DOM_INTERFACE(0x2933BF85);
const IID IID_IXMLDOMElement = DOM_INTERFACE(0x2933BF86);
const IID IID_IXMLDOMProcessingInstruction = DOM_INTERFACE(0x2933BF89);
const IID IID_IXMLDOMDocument2 = DOM_INTERFACE(0x2933BF95);

namespace platform::xml {
namespace {

// Asked for this, our own objects answer with their Node, and add no reference.
const IID kNodeItself = {0x6C1F0D52, 0x93A4, 0x4B7E, {0x8D, 0x21, 0x5E, 0x0A, 0xC7, 0x44, 0x19, 0xB3}};

// The length comes from the BSTR itself, so zeros inside the text are kept, and a null BSTR reads
// as an empty text.
std::u16string_view viewOf(BSTR text) { return {text, SysStringLen(text)}; }

// The caller owns the new string and frees it. An empty text still gives a string, not null.
HRESULT handOutText(std::u16string_view text, BSTR* result) {
    if (!result) return E_INVALIDARG;
    *result = SysAllocStringLen(text.data(), static_cast<UINT>(text.size()));
    return *result ? S_OK : E_OUTOFMEMORY;
}

// S_FALSE with a null result is the DOM's way to say that there is no such thing. Many methods
// also call this first and ignore its answer, so that the result is null whichever way they fail
// later.
template <typename Result>
HRESULT handOutNothing(Result** result) {
    if (!result) return E_INVALIDARG;
    *result = nullptr;
    return S_FALSE;
}

// The caller gets a reference of its own, which it must release. The cast is unchecked: the node
// has to be of a kind that implements the interface asked for, such as an Element for
// IXMLDOMElement. A null node gives S_FALSE.
template <typename Interface>
HRESULT handOut(Node* node, Interface** result) {
    if (!node || !result) return handOutNothing(result);
    *result = static_cast<Interface*>(&node->reference().release()->object());
    return S_OK;
}

// Walks the tree depth first, so the pieces come in document order: <a>x<b>y</b>z</a> gives xyz.
// Nodes of other kinds add no text of their own.
void collectText(const Node& node, std::u16string& text) {
    if (node.type == NODE_TEXT) text += node.value;
    for (const NodeReference& child : node.children)
        collectText(*child, text);
}

bool mayHold(const Node& parent, const Node& child) {
    if (child.type == NODE_DOCUMENT || child.type == NODE_ATTRIBUTE) return false;
    if (parent.type == NODE_DOCUMENT) {
        // A document takes no text and only one element, its root; instructions and comments may
        // stand beside it.
        return child.type != NODE_TEXT && (child.type != NODE_ELEMENT || !parent.firstElement());
    }
    // Starts at the parent itself, so a node can go neither into itself nor below one of its own
    // descendants. Such a ring would have no root, and the walks over the tree would not end.
    for (const Node* ancestor = &parent; ancestor; ancestor = ancestor->parent) {
        if (ancestor == &child) return false;
    }
    return parent.type == NODE_ELEMENT;
}

// A live view: each call looks at the children as they are then. After item 0 has been removed,
// the former item 1 answers to index 0, so a loop that removes nodes must allow for that. The
// reference to the parent keeps the tree below it alive as long as the list is held.
class ChildList final : public ComObject<IXMLDOMNodeList, IID_IXMLDOMNodeList> {
  public:
    explicit ChildList(Node& parent) : _parent(parent.reference()) {}

    HRESULT get_item(LONG index, IXMLDOMNode** node) override {
        handOutNothing(node);
        if (const HRESULT failure = plannedFailure("get_item")) return failure;
        // The cast also catches negative numbers: -1 becomes the largest size_t and is out of
        // range. Such an index is no error but gives null and S_FALSE.
        const bool inRange = static_cast<size_t>(index) < _parent->children.size();
        return handOut(inRange ? _parent->children[index].get() : nullptr, node);
    }

    HRESULT get_length(LONG* length) override {
        if (!length) return E_INVALIDARG;
        *length = static_cast<LONG>(_parent->children.size());
        return S_OK;
    }

  private:
    NodeReference _parent;
};

class AttributeMap final : public ComObject<IXMLDOMNamedNodeMap, IID_IXMLDOMNamedNodeMap> {
  public:
    explicit AttributeMap(Node& element) : _element(element.reference()) {}

    HRESULT getNamedItem(BSTR qualifiedName, IXMLDOMNode** node) override {
        // An element without this attribute gives null and S_FALSE.
        return handOut(_element->attribute(viewOf(qualifiedName)), node);
    }

  private:
    NodeReference _element;
};

// What all kinds of node can do.
template <typename Interface, const IID&... ids>
class NodeObject : public ComObject<Interface, IID_IXMLDOMNode, ids...>, public Node {
  public:
    IXMLDOMNode& object() override { return *this; }

    HRESULT QueryInterface(REFIID id, void** result) override {
        // Compares the address, not the value, so only nodeOf, which passes this very constant,
        // gets the inner Node. Any other caller goes the normal way, with a counted reference.
        if (&id != &kNodeItself) return ComObject<Interface, IID_IXMLDOMNode, ids...>::QueryInterface(id, result);
        *result = static_cast<Node*>(this);
        return S_OK;
    }

    HRESULT get_childNodes(IXMLDOMNodeList** list) override {
        if (!list) return E_INVALIDARG;
        *list = new ChildList(*this);
        return S_OK;
    }

    HRESULT get_attributes(IXMLDOMNamedNodeMap** map) override {
        // Only elements have attributes; other kinds answer null and S_FALSE.
        if (!map || type != NODE_ELEMENT) return handOutNothing(map);
        *map = new AttributeMap(*this);
        return S_OK;
    }

    HRESULT removeChild(IXMLDOMNode* child, IXMLDOMNode** removed) override {
        handOutNothing(removed);
        Node* node = nodeOf(child);
        // This reference keeps the node alive once it is out of the tree. If the caller did not
        // ask for the removed node, it may end with this method.
        const NodeReference taken = node ? remove(*node) : nullptr;
        if (!taken) return E_INVALIDARG;
        handOut(taken.get(), removed);
        return S_OK;
    }

    HRESULT appendChild(IXMLDOMNode* child, IXMLDOMNode** appended) override {
        handOutNothing(appended);
        Node* node = nodeOf(child);
        if (!node) return E_INVALIDARG;
        // Tested before anything moves, so a refused child leaves both trees as they were.
        if (!mayHold(*this, *node)) return E_FAIL;
        append(node->reference());
        // The answer is ignored on purpose of the call's result: the child is in place even when
        // the caller passed null for it.
        handOut(node, appended);
        return S_OK;
    }

    HRESULT get_text(BSTR* result) override {
        // Attributes, texts and the like keep their text in value and give it back untrimmed.
        // Elements and documents have to gather it from their descendants.
        if (type != NODE_ELEMENT && type != NODE_DOCUMENT) return handOutText(value, result);
        std::u16string text;
        collectText(*this, text);
        // The end is cut first, then the start: "  a b " loses all from index 5, then the first 2
        // characters, and "a b" is left. For a text of white space alone, npos + 1 wraps to 0, so
        // this line clears it and the next finds nothing to cut.
        text.erase(text.find_last_not_of(kWhiteSpace) + 1);
        text.erase(0, text.find_first_not_of(kWhiteSpace));
        return handOutText(text, result);
    }

    HRESULT put_text(BSTR text) override {
        if (type == NODE_DOCUMENT) return E_FAIL;
        if (type != NODE_ELEMENT) {
            value = viewOf(text);
            return S_OK;
        }
        // The new text takes the place of all children, elements included. References that callers
        // still hold keep those nodes alive outside the tree.
        removeChildren();
        append(makeNode(NODE_TEXT, {}, {}, std::u16string(viewOf(text))));
        return S_OK;
    }

    HRESULT get_xml(BSTR* xml) override { return handOutText(serialize(*this), xml); }

    HRESULT get_namespaceURI(BSTR* result) override {
        // Without a namespace the result is null with S_FALSE, not an empty string.
        return uri.empty() ? handOutNothing(result) : handOutText(uri, result);
    }

    HRESULT get_baseName(BSTR* result) override {
        return name.empty() ? handOutNothing(result) : handOutText(baseName(), result);
    }
};

class CharacterData final : public NodeObject<IXMLDOMNode> {};

class Instruction final : public NodeObject<IXMLDOMProcessingInstruction, IID_IXMLDOMProcessingInstruction> {};

class Attribute final : public NodeObject<IXMLDOMAttribute, IID_IXMLDOMAttribute> {
  public:
    // Nothing is converted: a number in the VARIANT is refused, not turned into text.
    HRESULT put_value(VARIANT text) override { return text.vt == VT_BSTR ? put_text(text.bstrVal) : E_INVALIDARG; }
};

class Element final : public NodeObject<IXMLDOMElement, IID_IXMLDOMElement> {
  public:
    HRESULT setAttributeNode(IXMLDOMAttribute* attribute, IXMLDOMAttribute** replaced) override {
        handOutNothing(replaced);
        Node* node = nodeOf(attribute);
        if (!node) return E_INVALIDARG;
        // A node has one parent at most, so an attribute that is already in use elsewhere is
        // refused.
        if (node->parent) return E_FAIL;
        // Null when the element had no such attribute before; the call still returns S_OK.
        handOut(setAttribute(node->reference()).get(), replaced);
        return S_OK;
    }
};

class Document final : public NodeObject<IXMLDOMDocument2, IID_IXMLDOMDocument, IID_IXMLDOMDocument2> {
  public:
    HRESULT get_documentElement(IXMLDOMElement** root) override {
        handOutNothing(root);
        // The result has been set to null by now, so a planned failure looks to the caller like a
        // real one.
        if (const HRESULT failure = plannedFailure("get_documentElement")) return failure;
        return handOut(firstElement(), root);
    }

    HRESULT createProcessingInstruction(BSTR target, BSTR data, IXMLDOMProcessingInstruction** result) override {
        handOutNothing(result);
        if (!isName(viewOf(target))) return E_FAIL;
        // The new node's first reference lasts until the end of this statement; by then handOut
        // has given the caller its own.
        return handOut(makeNode(NODE_PROCESSING_INSTRUCTION, target, {}, std::u16string(viewOf(data))).get(), result);
    }

    HRESULT createNode(VARIANT kind, BSTR qualifiedName, BSTR namespaceUri, IXMLDOMNode** result) override {
        handOutNothing(result);
        // Only elements and attributes can be made this way. The kind must come as VT_I4; other
        // integer types are refused.
        if (kind.vt != VT_I4 || (kind.lVal != NODE_ELEMENT && kind.lVal != NODE_ATTRIBUTE)) return E_INVALIDARG;
        if (!isQualifiedName(viewOf(qualifiedName))) return E_FAIL;
        if (const HRESULT failure = plannedFailure("createNode", viewOf(qualifiedName))) return failure;

        const NodeReference node = makeNode(static_cast<DOMNodeType>(kind.lVal), std::u16string(viewOf(qualifiedName)),
                                            std::u16string(viewOf(namespaceUri)));
        // The node belongs to no tree yet. It lives by the caller's reference until appendChild or
        // setAttributeNode puts it somewhere.
        return handOut(node.get(), result);
    }

    HRESULT load(VARIANT path, VARIANT_BOOL* loaded) override {
        if (path.vt != VT_BSTR) return E_INVALIDARG;
        // A file that cannot be opened is not reported as such: it yields no bytes, and the parser
        // gets an empty text.
        std::ifstream file(realPath(viewOf(path.bstrVal)).path, std::ios::binary);
        std::ostringstream bytes;
        bytes << file.rdbuf();
        return replaceContent(bytes.view(), nullptr, loaded);
    }

    HRESULT loadXML(BSTR xml, VARIANT_BOOL* loaded) override {
        // A BSTR holds UTF-16, so the encoding is known here, while load passes null for it.
        return replaceContent(utf16Bytes(viewOf(xml)), "UTF-16LE", loaded);
    }

    HRESULT save(VARIANT path) override {
        if (path.vt != VT_BSTR) return E_INVALIDARG;
        std::ofstream file(realPath(viewOf(path.bstrVal)).path, std::ios::binary);
        // Flushed before the stream is tested, since a full disk might otherwise show only when
        // the file is closed, after S_OK has been returned.
        file << utf8(serialize(*this)) << std::flush;
        return file ? S_OK : E_FAIL;
    }

    // Nothing is ever loaded in the background, validated or fetched.
    HRESULT put_async(VARIANT_BOOL) override { return S_OK; }
    HRESULT put_validateOnParse(VARIANT_BOOL) override { return S_OK; }
    HRESULT put_resolveExternals(VARIANT_BOOL) override { return S_OK; }

  private:
    // The old content goes before parsing starts, so a failed load does not bring it back. What
    // the parser had built up to the error is removed as well, which leaves an empty document.
    // Malformed text gives S_FALSE, which SUCCEEDED() lets pass: callers have to look at loaded or
    // compare with S_OK.
    HRESULT replaceContent(std::string_view bytes, const char* encoding, VARIANT_BOOL* loaded) {
        removeChildren();
        const bool wellFormed = parse(*this, bytes, encoding);
        if (!wellFormed) removeChildren();
        if (loaded) *loaded = wellFormed ? VARIANT_TRUE : VARIANT_FALSE;
        return wellFormed ? S_OK : S_FALSE;
    }
};

// Ties the class ID to the function that creates a Document.
const ComClass documentClass(CLSID_DOMDocument60, createObject<Document>);

// Texts, comments and other kinds without an interface of their own share CharacterData.
Node* newNode(DOMNodeType type) {
    switch (type) {
        case NODE_ELEMENT:
            return new Element;
        case NODE_ATTRIBUTE:
            return new Attribute;
        case NODE_PROCESSING_INSTRUCTION:
            return new Instruction;
        default:
            return new CharacterData;
    }
}

}  // namespace

// The kind picks the C++ class and is stored as the type in one place, so the two agree. The
// unchecked cast in handOut relies on that.
NodeReference makeNode(DOMNodeType type, std::u16string name, std::u16string uri, std::u16string value) {
    NodeReference node(newNode(type));
    node->type = type;
    node->name = std::move(name);
    node->uri = std::move(uri);
    node->value = std::move(value);
    return node;
}

// Gives null for a null object and for one that does not know kNodeItself, such as another
// implementation of the interface. The pointer is borrowed: it holds only as long as someone keeps
// a reference to the object.
Node* nodeOf(IXMLDOMNode* object) {
    void* node = nullptr;
    return object && object->QueryInterface(kNodeItself, &node) == S_OK ? static_cast<Node*>(node) : nullptr;
}

}  // namespace platform::xml
