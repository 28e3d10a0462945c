// The provider's only contact with the system's XML objects: a document, its namespaces, and elements by name.
//
// A step that fails gives an empty element, and every step on an empty element does nothing and finds nothing. So a
// conversion goes as far as it can without testing results on its way.
#pragma once

#include <deque>
#include <optional>
#include <unordered_set>
#include <vector>

#include "pal/com.h"
#include "printticket/schema/QName.h"

// A counted reference to an element, or none.
class DomElement {
  public:
    DomElement() = default;
    DomElement(const DomElement& other) : _element(AddReference(other.get())), _rootScope(other._rootScope) {}
    DomElement(DomElement&&) = default;
    DomElement& operator=(DomElement other) {
        _element = std::move(other._element);
        _rootScope = other._rootScope;
        return *this;
    }

    IXMLDOMElement* get() const { return _element.get(); }
    explicit operator bool() const { return _element != nullptr; }

  private:
    friend class PsDomDocument;
    DomElement(ComReference<IXMLDOMElement> element, bool rootScope)
        : _element(std::move(element)), _rootScope(rootScope) {}

    ComReference<IXMLDOMElement> _element;
    bool _rootScope = false;  // its prefixes are the root's: true of the root, and of what we put below it
};

class PsDomDocument {
  public:
    PsDomDocument();
    PsDomDocument(const PsDomDocument&) = delete;
    PsDomDocument& operator=(const PsDomDocument&) = delete;

    // The caller's document, or a new one without a root. Both declare xsd and xsi.
    [[nodiscard]] HRESULT Attach(IXMLDOMDocument2* document);
    [[nodiscard]] HRESULT NewDomDocument(bool withDeclaration);
    void Release();
    [[nodiscard]] HRESULT SaveDocumentToFile(WideView path) const;
    [[nodiscard]] bool LoadDocumentFromFile(WideView path);

    IXMLDOMDocument2* document() const { return _document.get(); }
    const DomElement& documentElement() const { return _root; }

    // A copy of the text that lives as long as this object, for names that are made at run time.
    WideView Keep(WideView text);

    // Namespaces. A prefix that the root binds to another namespace is never bound anew.

    void DeclareNamespace(WideView uri, WideView prefix);
    void DeclareNamespaceAttribute(WideView uri, WideView prefix);  // on the root only
    // The suggested prefix when it is free, else the next free one of ns0000, ns0001 ...
    std::optional<WideView> DeclareNamespacePrefix(IXMLDOMNode* context, WideView uri, WideView suggested = {});
    std::optional<WideView> LookupNamespacePrefix(const DomElement& context, WideView uri);
    // "prefix:local", declaring a prefix when the namespace has none yet.
    std::optional<WideText> MakeQualifiedName(const DomElement& context, QName name);
    // The namespace of a text's prefix; none when that isn't declared. No prefix means the default namespace.
    std::optional<WideView> ResolveQNamePrefix(const DomElement& context, WideView text);
    // A text whose prefix isn't declared, such as "C:\Marks\a.png", stays whole.
    WideView GetQNameLocalPart(const DomElement& context, WideView text) { return SplitQName(context, text).local; }
    QName SplitQName(const DomElement& context, WideView text);  // both; it borrows the text

    // Writing. Characters that XML cannot hold become U+FFFD.

    const DomElement& CreateDocumentElement(QName name);
    DomElement CreateQualifiedElement(const DomElement& parent, QName name);
    // An attribute. Those of the Print Schema's own namespaces have no prefix.
    bool CreateQualifiedNode(const DomElement& element, QName attribute, WideView value);
    void SetNodeText(const DomElement& element, WideView text);
    bool RemoveChildNode(const DomElement& parent, const DomElement& child);

    // Reading

    DomElement FindChildElement(const DomElement& parent, QName name);
    // The first one whose attribute names the value.
    DomElement FindChildElementWithQName(const DomElement& parent, QName name, WideView attribute, QName value);
    // None without such an attribute; an empty name when its prefix isn't declared.
    std::optional<QName> GetAttributeQName(const DomElement& element, WideView attribute);
    WideView GetAttributeLocalName(const DomElement& element, WideView attribute);
    std::optional<WideView> GetNodeText(const DomElement& element);
    QName GetElementName(const DomElement& element);
    LONG CountChildNodes(const DomElement& parent);  // comments and texts too
    DomElement GetChildElementAt(const DomElement& parent, LONG index);
    QName GetChildElementName(const DomElement& parent, LONG index);

    // Nothing in the driver calls what follows.

    static void FeatureLabelHook(WideView) {}  // with the name of what is written next: a place for a breakpoint

  private:
    struct Binding {
        WideView prefix;
        WideView uri;
    };
    struct RootChild {
        DomElement element;
        QName name;
        QName value;  // of _indexedAttribute
    };

    HRESULT ReadDocumentElement();
    void DeclareStandardNamespaces();
    std::optional<WideView> UriOfPrefix(IXMLDOMNode* context, WideView prefix);
    bool IsTakenOnRoot(WideView prefix, WideView uri);
    bool IsFreePrefix(IXMLDOMNode* context, WideView prefix, WideView uri);
    std::optional<WideView> GeneratePrefix(IXMLDOMNode* context, WideView uri);
    bool BindOnRoot(WideView prefix, WideView uri);
    ComReference<IXMLDOMNode> CreateNode(DOMNodeType type, WideView qualifiedName, WideView uri);
    DomElement AppendElement(IXMLDOMNode& parent, WideView qualifiedName, WideView uri, bool rootScope);
    bool SetAttribute(const DomElement& element, WideView qualifiedName, WideView uri, WideView value);
    static DomElement AsElement(const ComReference<IXMLDOMNode>& node);
    void IndexRootChildren(WideView attribute);
    void ForgetRootChildren();

    ComReference<IXMLDOMDocument2> _document;
    DomElement _root;
    ComReference<IMXNamespaceManager> _namespaces;
    DWORD _prefixCounter = 0;
    bool _standardNamespacesDeclared = false;

    std::deque<WideText> _kept;
    std::unordered_set<WideView> _keptViews;
    std::vector<Binding> _declared;  // by this object, oldest first

    // A conversion searches the root a hundred times; its children's names are read once.
    std::vector<RootChild> _rootChildren;
    LONG _indexedNodes = 0;
    WideText _indexedAttribute;
};
