// The document's life and its nodes. Namespaces are in dom_namespaces.cpp.
#include "printticket/schema/PsDomDocument.h"

#include <cstdio>

#include "xml/xmlCharacters.h"

namespace {

constexpr WCHAR kDeclaration[] = TEXT("version=\"1.0\"  encoding=\"UTF-8\"");
// Serves as the substitute and also as the upper limit in MakeXmlText, since the two code units
// above it are not allowed in XML.
constexpr WCHAR kReplacementCharacter = 0xFFFD;

template <typename Interface>
ComReference<Interface> As(const ComReference<IXMLDOMNode>& node, REFIID id) {
    void* object = nullptr;
    // Comments and text nodes do not offer the element interface, so the null returned here is how
    // loops over children recognise what to skip.
    if (!node || FAILED(node->QueryInterface(id, &object))) return nullptr;
    return ComReference<Interface>(static_cast<Interface*>(object));
}

// The DOM takes any text and would save it as a document that no parser reads. Texts of a DEVMODE may hold anything.
ComText MakeXmlText(WideView given) {
    const auto isLead = [](WCHAR unit) { return unit >= 0xD800 && unit <= 0xDBFF; };
    const auto isTrail = [](WCHAR unit) { return unit >= 0xDC00 && unit <= 0xDFFF; };

    // Each bad unit is replaced by exactly one other, so the copy keeps its length and an index
    // into the given text also fits the copy.
    ComText copy = MakeComText(given);
    for (size_t i = 0; i < given.size(); ++i) {
        const WCHAR unit = given[i];
        if (unit >= ' ' && unit < 0xD800) continue;
        if (isLead(unit) && i + 1 < given.size() && isTrail(given[i + 1])) {
            // Steps over the second half of a valid pair, which would look like a stray trail unit
            // on its own in the next round.
            ++i;
        } else if (!Is(xmlSpace, unit) && (unit < 0xE000 || unit > kReplacementCharacter)) {
            // Reached by control characters other than white space, by halves of pairs that stand
            // alone and by 0xFFFE and 0xFFFF. A lone 0xD83D becomes 0xFFFD, while a tab stays.
            copy.get()[i] = kReplacementCharacter;
        }
    }
    return copy;
}

// An empty parent or a failed call gives a count of 0, so loops need no test of their own. The
// index must stay below the count, because the operator uses the list unchecked.
struct ChildNodes {
    explicit ChildNodes(const DomElement& parent) {
        if (parent) parent.get()->get_childNodes(Receive(list));
        if (!list || FAILED(list->get_length(&count))) count = 0;
    }

    ComReference<IXMLDOMNode> operator[](LONG index) const {
        ComReference<IXMLDOMNode> node;
        list->get_item(index, Receive(node));
        return node;
    }

    ComReference<IXMLDOMNodeList> list;
    LONG count = 0;
};

}  // namespace

// A manager that could not be created is not reported here; Attach finds it missing and returns
// E_FAIL.
PsDomDocument::PsDomDocument()
    : _namespaces(CreateComObject<IMXNamespaceManager>(CLSID_MXNamespaceManager60, IID_IMXNamespaceManager)) {}

HRESULT PsDomDocument::Attach(IXMLDOMDocument2* document) {
    if (!document) return E_INVALIDARG;
    if (!_namespaces) return E_FAIL;

    _document = AddReference(document);
    // A document without a root has to pass, as NewDomDocument attaches one before the root is
    // made. After a real failure the pointer is dropped, so that later calls see no document.
    if (const HRESULT result = ReadDocumentElement(); FAILED(result)) {
        _document.reset();
        return result;
    }
    DeclareStandardNamespaces();
    return S_OK;
}

HRESULT PsDomDocument::NewDomDocument(bool withDeclaration) {
    const auto document = CreateComObject<IXMLDOMDocument2>(CLSID_DOMDocument60, IID_IXMLDOMDocument2);
    if (!document) return E_FAIL;
    // Loading must be finished when load returns, because LoadDocumentFromFile reads the root
    // right after it.
    document->put_async(VARIANT_FALSE);
    document->put_validateOnParse(VARIANT_FALSE);
    document->put_resolveExternals(VARIANT_FALSE);

    if (withDeclaration) {
        ComReference<IXMLDOMProcessingInstruction> declaration;
        HRESULT result = document->createProcessingInstruction(MakeComText(TEXT("xml")).get(),
                                                               MakeComText(kDeclaration).get(), Receive(declaration));
        // Appended before there is a root, since an XML declaration has to stand at the very
        // start.
        if (SUCCEEDED(result)) result = document->appendChild(declaration.get(), nullptr);
        if (FAILED(result)) return result;
    }
    return Attach(document.get());
}

// Texts handed out by Keep are not cleared here, so views of them outlast the DOM. The namespace
// manager does go, and without it Attach returns E_FAIL.
void PsDomDocument::Release() {
    ForgetRootChildren();
    _namespaces.reset();
    _root = {};
    _document.reset();
}

HRESULT PsDomDocument::SaveDocumentToFile(WideView path) const {
    return _document ? _document->save(TextVariant(MakeComText(path))) : E_INVALIDARG;
}

bool PsDomDocument::LoadDocumentFromFile(WideView path) {
    if (!_document) return false;
    VARIANT_BOOL loaded = VARIANT_FALSE;
    _document->load(TextVariant(MakeComText(path)), &loaded);
    _declared.clear();  // the new root has prefixes of its own
    // Done even if loading failed, because the DOM has dropped its earlier content by then and
    // _root must not go on pointing to it.
    const HRESULT result = ReadDocumentElement();
    return loaded != VARIANT_FALSE && SUCCEEDED(result);
}

HRESULT PsDomDocument::ReadDocumentElement() {
    ForgetRootChildren();
    ComReference<IXMLDOMElement> root;
    const HRESULT result = _document->get_documentElement(Receive(root));
    _root = {std::move(root), true};
    return result;
}

WideView PsDomDocument::Keep(WideView text) {
    const auto known = _keptViews.find(text);
    // Stores each distinct text once. The set holds views into the strings of _kept, so that
    // container must not move its strings when it grows.
    return known != _keptViews.end() ? *known : *_keptViews.insert(_kept.emplace_back(text)).first;
}

// Writing

ComReference<IXMLDOMNode> PsDomDocument::CreateNode(DOMNodeType type, WideView qualifiedName, WideView uri) {
    ComReference<IXMLDOMNode> node;
    _document->createNode(NumberVariant(type), MakeComText(qualifiedName).get(), MakeComText(uri).get(), Receive(node));
    return node;
}

DomElement PsDomDocument::AppendElement(IXMLDOMNode& parent, WideView qualifiedName, WideView uri, bool rootScope) {
    auto element = As<IXMLDOMElement>(CreateNode(NODE_ELEMENT, qualifiedName, uri), IID_IXMLDOMElement);
    if (!element || FAILED(parent.appendChild(element.get(), nullptr))) return {};
    return {std::move(element), rootScope};
}

const DomElement& PsDomDocument::CreateDocumentElement(QName name) {
    if (!_document || _root) return _root;
    if (const auto qualified = MakeQualifiedName(_root, name))
        _root = AppendElement(*_document, *qualified, name.uri, true);
    // Prefixes declared while there was no root had no element to stand on; they are written now.
    for (const Binding& binding : _declared)
        BindOnRoot(binding.prefix, binding.uri);
    return _root;
}

DomElement PsDomDocument::CreateQualifiedElement(const DomElement& parent, QName name) {
    const auto qualified = parent ? MakeQualifiedName(parent, name) : std::nullopt;
    // The index of root children needs no notice of a new one: it is appended at the end, where
    // IndexRootChildren goes on reading.
    return qualified ? AppendElement(*parent.get(), *qualified, name.uri, parent._rootScope) : DomElement();
}

bool PsDomDocument::CreateQualifiedNode(const DomElement& element, QName attribute, WideView value) {
    if (!element) return false;
    // Attributes of the two print schema namespaces are written without a prefix, as in name,
    // while one of another namespace gets the prefix bound to it. If none is bound, it goes out
    // bare as well.
    const bool bare = attribute.uri.empty() || attribute.uri == ("name"_psf).uri || attribute.uri == ("name"_psk).uri;
    const WideView prefix = bare ? WideView() : LookupNamespacePrefix(element, attribute.uri).value_or(WideView());
    if (prefix.empty()) return SetAttribute(element, attribute.local, attribute.uri, value);
    return SetAttribute(element, WideText(prefix).append(TEXT(":")).append(attribute.local), attribute.uri, value);
}

bool PsDomDocument::SetAttribute(const DomElement& element, WideView qualifiedName, WideView uri, WideView value) {
    const auto attribute = As<IXMLDOMAttribute>(CreateNode(NODE_ATTRIBUTE, qualifiedName, uri), IID_IXMLDOMAttribute);
    if (!attribute || FAILED(attribute->put_value(TextVariant(MakeXmlText(value))))) return false;
    ComReference<IXMLDOMAttribute> replaced;
    // An attribute of the same name is replaced, so setting a value twice leaves the second.
    return SUCCEEDED(element.get()->setAttributeNode(attribute.get(), Receive(replaced)));
}

void PsDomDocument::SetNodeText(const DomElement& element, WideView text) {
    // Replaces whatever the element contains, child elements included, so it is meant for leaves
    // such as Value.
    if (element) element.get()->put_text(MakeXmlText(text).get());
}

bool PsDomDocument::RemoveChildNode(const DomElement& parent, const DomElement& child) {
    if (!parent || !child) return false;
    ComReference<IXMLDOMNode> removed;
    if (FAILED(parent.get()->removeChild(child.get(), Receive(removed)))) return false;

    // The DOM may hand out another object for the same element, which cannot be recognised among those that were read.
    if (std::erase_if(_rootChildren, [&](const RootChild& each) { return each.element.get() == child.get(); })) {
        // The count is a position among the nodes, and those behind the removed one move up. With
        // 5 nodes read and one of them removed, the next unread node is at 4.
        --_indexedNodes;
    } else {
        // Also reached when the child was not below the root or had not been indexed yet.
        // Forgetting too much costs another reading and no wrong result.
        ForgetRootChildren();
    }
    return true;
}

// Reading

DomElement PsDomDocument::AsElement(const ComReference<IXMLDOMNode>& node) {
    // An element found in the tree may carry namespace declarations of its own, so it is not
    // marked as having the scope of the root.
    return {As<IXMLDOMElement>(node, IID_IXMLDOMElement), false};
}

DomElement PsDomDocument::FindChildElement(const DomElement& parent, QName name) {
    return FindChildElementWithQName(parent, name, {}, {});
}

DomElement PsDomDocument::FindChildElementWithQName(const DomElement& parent, QName name, WideView attribute,
                                                    QName value) {
    // The index serves searches by attribute below the root. Another object for the same root
    // fails the comparison and takes the slower walk below.
    if (parent && parent.get() == _root.get() && !attribute.empty()) {
        IndexRootChildren(attribute);
        const auto found = std::ranges::find_if(
            _rootChildren, [&](const RootChild& child) { return child.value == value && child.name == name; });
        return found == _rootChildren.end() ? DomElement() : found->element;
    }

    const ChildNodes children(parent);
    for (LONG i = 0; i < children.count; ++i) {
        DomElement child = AsElement(children[i]);
        if (!child || GetElementName(child) != name) continue;
        if (attribute.empty() || GetAttributeQName(child, attribute) == value) return child;
    }
    return {};
}

// Reads those that have been added since the last time.
void PsDomDocument::IndexRootChildren(WideView attribute) {
    // The index holds the values of one attribute, so a search by another one starts it afresh.
    if (attribute != _indexedAttribute) {
        ForgetRootChildren();
        _indexedAttribute = attribute;
    }
    const ChildNodes children(_root);
    for (; _indexedNodes < children.count; ++_indexedNodes) {
        const DomElement child = AsElement(children[_indexedNodes]);
        if (!child) continue;
        // Read once and not again, so a child of the root must have its name before the next
        // search; AddNamed sets it right after making the element. A child without the attribute
        // gets an empty QName, which FindNamed does not search for.
        _rootChildren.push_back({child, GetElementName(child), GetAttributeQName(child, attribute).value_or(QName())});
    }
}

void PsDomDocument::ForgetRootChildren() {
    _rootChildren.clear();
    _indexedNodes = 0;
}

std::optional<QName> PsDomDocument::GetAttributeQName(const DomElement& element, WideView attribute) {
    ComReference<IXMLDOMNamedNodeMap> attributes;
    ComReference<IXMLDOMNode> node;
    ComText value;
    if (element) element.get()->get_attributes(Receive(attributes));
    if (attributes) attributes->getNamedItem(MakeComText(attribute).get(), Receive(node));
    if (!node) return std::nullopt;
    node->get_text(Receive(value));

    const WideView text = Trimmed(ViewOf(value));
    const auto uri = ResolveQNamePrefix(element, text);
    // Without a colon, find gives npos, and adding 1 wraps to 0, so the whole text is the local
    // part. In psk:PagePoster the colon is at 3 and the name starts at 4.
    return uri ? QName{*uri, Keep(text.substr(text.find(':') + 1))} : QName();
}

WideView PsDomDocument::GetAttributeLocalName(const DomElement& element, WideView attribute) {
    return GetAttributeQName(element, attribute).value_or(QName()).local;
}

std::optional<WideView> PsDomDocument::GetNodeText(const DomElement& element) {
    ComText text;
    if (!element || FAILED(element.get()->get_text(Receive(text)))) return std::nullopt;
    // The text from the DOM is freed on return, so the view has to point to the kept copy.
    return Keep(ViewOf(text));
}

QName PsDomDocument::GetElementName(const DomElement& element) {
    if (!element) return {};
    ComText uri, local;
    element.get()->get_namespaceURI(Receive(uri));
    element.get()->get_baseName(Receive(local));
    return {Keep(ViewOf(uri)), Keep(ViewOf(local))};
}

// Counts comments and other nodes too, so an index below this count may yield an empty element
// from GetChildElementAt.
LONG PsDomDocument::CountChildNodes(const DomElement& parent) { return ChildNodes(parent).count; }

DomElement PsDomDocument::GetChildElementAt(const DomElement& parent, LONG index) {
    const ChildNodes children(parent);
    if (index < 0 || index >= children.count) return {};
    const ComReference<IXMLDOMNode> node = children[index];
    if (!node) std::fputs("unable to get pCurNode\n", stdout);
    return AsElement(node);
}

QName PsDomDocument::GetChildElementName(const DomElement& parent, LONG index) {
    return GetElementName(GetChildElementAt(parent, index));
}
