// Between namespaces and the prefixes that stand for them in a document.
#include "printticket/schema/PsDomDocument.h"

namespace {

// The counter stops short of this, so generated names run from ns0000 to nsFFFE, each with four
// hex digits.
constexpr DWORD kGeneratedPrefixes = 0xFFFF;
constexpr size_t kLongestPrefix = 1000;
constexpr size_t kLongestLocalName = 10000;

// The declarations of a node and its ancestors are in force for the manager while this lives.
class NodeContext {
  public:
    // Keeps the manager only when the push succeeded. So the destructor pops exactly what was
    // pushed, and without a manager, a node or a successful push both lookups answer "none".
    NodeContext(IMXNamespaceManager* manager, IXMLDOMNode* node)
        : _manager(manager && node && SUCCEEDED(manager->pushNodeContext(node, VARIANT_TRUE)) ? manager : nullptr) {}
    ~NodeContext() {
        if (_manager) _manager->popContext();
    }
    NodeContext(const NodeContext&) = delete;
    NodeContext& operator=(const NodeContext&) = delete;

    std::optional<WideText> UriOf(const WideText& prefix) const {
        return Ask([&](WCHAR* uri, int* length) { return _manager->getURI(prefix.c_str(), nullptr, uri, length); });
    }
    std::optional<WideText> PrefixOf(const WideText& uri) const {
        return Ask([&](WCHAR* prefix, int* length) { return _manager->getPrefix(uri.c_str(), 0, prefix, length); });
    }

  private:
    // For the length, then for the text. The manager says "none" with S_FALSE or with a failure.
    template <typename Question>
    std::optional<WideText> Ask(Question question) const {
        int length = 0;
        if (!_manager || question(nullptr, &length) != S_OK) return std::nullopt;
        WideText answer(length, 0);
        // For a namespace of 30 characters the first call reports 30 and the second offers 31,
        // which counts the terminator that the string holds behind its characters.
        int room = length + 1;
        if (question(answer.data(), &room) != S_OK) return std::nullopt;
        return answer;
    }

    IMXNamespaceManager* _manager;
};

}  // namespace

void PsDomDocument::DeclareStandardNamespaces() {
    if (_standardNamespacesDeclared) return;
    _standardNamespacesDeclared = true;
    DeclareNamespace(uri::xmlSchema, TEXT("xsd"));
    DeclareNamespace(uri::xmlSchemaInstance, TEXT("xsi"));
}

void PsDomDocument::DeclareNamespace(WideView uri, WideView prefix) {
    DeclareNamespacePrefix(_document.get(), uri, prefix);
}

// Unlike DeclareNamespacePrefix, this never falls back on a generated prefix and doesn't tell the
// manager. A prefix that the root binds to another namespace leaves everything as it was.
void PsDomDocument::DeclareNamespaceAttribute(WideView uri, WideView prefix) {
    if (!_root || uri.empty() || prefix.empty() || IsTakenOnRoot(prefix, uri)) return;
    if (BindOnRoot(prefix, uri)) _declared.push_back({Keep(prefix), Keep(uri)});
}

std::optional<WideView> PsDomDocument::DeclareNamespacePrefix(IXMLDOMNode* context, WideView uri, WideView suggested) {
    if (!context || !_namespaces || uri.empty()) return std::nullopt;
    const bool usable = !suggested.empty() && IsFreePrefix(context, suggested, uri);
    const auto prefix = usable ? Keep(suggested) : GeneratePrefix(context, uri);
    if (!prefix) return std::nullopt;

    // The root comes first, so a prefix that couldn't be written there reaches neither the manager
    // nor the list. Without a root, only those two learn the binding.
    if (_root && !BindOnRoot(*prefix, uri)) return std::nullopt;
    if (FAILED(_namespaces->declarePrefix(WideText(*prefix).c_str(), WideText(uri).c_str()))) return std::nullopt;
    _declared.push_back({*prefix, Keep(uri)});
    return prefix;
}

std::optional<WideView> PsDomDocument::GeneratePrefix(IXMLDOMNode* context, WideView uri) {
    // The counter is a member and moves on even past a name that is taken, so the next search goes
    // on where this one ended: when ns0000 is in use, ns0001 is handed out and ns0002 is next.
    while (_prefixCounter < kGeneratedPrefixes) {
        WCHAR prefix[8];
        StringCchPrintfW(prefix, std::size(prefix), TEXT("ns%.4X"), _prefixCounter++);
        if (IsFreePrefix(context, prefix, uri)) return Keep(prefix);
    }
    return std::nullopt;
}

// The document node, where most prefixes are declared, doesn't see those of the root.
bool PsDomDocument::IsFreePrefix(IXMLDOMNode* context, WideView prefix, WideView uri) {
    return !UriOfPrefix(context, prefix) && !IsTakenOnRoot(prefix, uri);
}

bool PsDomDocument::IsTakenOnRoot(WideView prefix, WideView uri) {
    // A prefix that the root doesn't bind, or a document without a root, yields the uri itself
    // through value_or and so counts as not taken. So does a prefix already bound to this same
    // namespace.
    return prefix == TEXT("xmlns") || UriOfPrefix(_root.get(), prefix).value_or(uri) != uri;
}

bool PsDomDocument::BindOnRoot(WideView prefix, WideView uri) {
    ForgetRootChildren();  // a name with this prefix has meant nothing so far
    return CreateQualifiedNode(_root, {{}, WideText(TEXT("xmlns:")).append(prefix)}, uri);
}

std::optional<WideView> PsDomDocument::UriOfPrefix(IXMLDOMNode* context, WideView prefix) {
    const auto uri = NodeContext(_namespaces.get(), context).UriOf(WideText(prefix));
    return uri ? std::optional(Keep(*uri)) : std::nullopt;
}

// Where it can be, this is the prefix that we declared first: "psk" rather than a later "ns0003".
std::optional<WideView> PsDomDocument::LookupNamespacePrefix(const DomElement& context, WideView uri) {
    // An element that came with the caller's document may bind one of our prefixes to something
    // else, so outside the root's scope a candidate is first looked up at the element itself. An
    // empty context counts as the root's scope.
    const bool rootScope = context._rootScope || !context;
    for (const Binding& binding : _declared) {
        if (binding.uri != uri) continue;
        if (rootScope || UriOfPrefix(context.get(), binding.prefix) == uri) return binding.prefix;
    }
    const auto prefix = NodeContext(_namespaces.get(), context.get()).PrefixOf(WideText(uri));
    return prefix ? std::optional(Keep(*prefix)) : std::nullopt;
}

std::optional<WideText> PsDomDocument::MakeQualifiedName(const DomElement& context, QName name) {
    // Tested before a prefix is looked for, so a name refused here leaves no new declaration
    // behind.
    if (name.uri.empty() || name.local.size() > kLongestLocalName) return std::nullopt;
    auto prefix = LookupNamespacePrefix(context, name.uri);
    if (!prefix)
        prefix = DeclareNamespacePrefix(context ? static_cast<IXMLDOMNode*>(context.get()) : document(), name.uri);
    if (!prefix || prefix->size() > kLongestPrefix) return std::nullopt;

    WideText text;
    text.reserve(prefix->size() + 1 + name.local.size());
    if (!prefix->empty()) text.append(*prefix).push_back(':');
    text.append(name.local);
    return text;
}

std::optional<WideView> PsDomDocument::ResolveQNamePrefix(const DomElement& context, WideView text) {
    const size_t colon = text.find(':');
    // "psk:A4" asks for "psk" and "A4" for the empty prefix, but ":A4" has nothing before its
    // colon and resolves to none.
    if (colon == 0) return std::nullopt;
    return UriOfPrefix(context.get(), text.substr(0, colon == text.npos ? 0 : colon));
}

QName PsDomDocument::SplitQName(const DomElement& context, WideView text) {
    const auto uri = ResolveQNamePrefix(context, text);
    // Without a colon, find gives npos, and npos + 1 wraps to 0, so the whole text is the local
    // name. In "psk:A4" the colon is at 3, and the text from 4 on is "A4".
    return uri ? QName{*uri, text.substr(text.find(':') + 1)} : QName{{}, text};
}
