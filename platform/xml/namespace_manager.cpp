// Which prefix stands for which namespace: what was declared to the manager itself, and over that the declarations of
// the nodes that are pushed.
#include <algorithm>
#include <utility>

#include "com/object.h"
#include "xml/node.h"

const CLSID CLSID_MXNamespaceManager60 = {0x88D96A11, 0xF192, 0x11D4, {0xA6, 0x5F, 0x00, 0x40, 0x96, 0x32, 0x51, 0xE5}};
const IID IID_IMXNamespaceManager = {0xC90352F6, 0x643C, 0x4FBC, {0xBB, 0x23, 0xE9, 0x96, 0xEB, 0x2D, 0x51, 0xFD}};

namespace platform::xml {
namespace {

constexpr auto kBufferTooSmall = static_cast<HRESULT>(0xC00CE226);

HRESULT handOut(std::u16string_view text, WCHAR* buffer, int* length) {
    const int room = std::exchange(*length, static_cast<int>(text.size()));
    if (!buffer) return S_OK;
    if (room <= *length) return kBufferTooSmall;
    *std::ranges::copy(text, buffer).out = 0;
    return S_OK;
}

class NamespaceManager final : public ComObject<IMXNamespaceManager, IID_IMXNamespaceManager> {
  public:
    HRESULT pushNodeContext(IXMLDOMNode* object, VARIANT_BOOL withAncestors) override {
        Node* node = nodeOf(object);
        if (!node) return E_INVALIDARG;
        _contexts.push_back({node->reference(), withAncestors != VARIANT_FALSE});
        return S_OK;
    }

    HRESULT popContext() override {
        if (_contexts.empty()) return E_FAIL;
        _contexts.pop_back();
        return S_OK;
    }

    HRESULT declarePrefix(const WCHAR* prefix, const WCHAR* uri) override {
        if (!prefix || !uri) return E_INVALIDARG;
        const std::u16string_view name = prefix;
        if (name == u"xml" || name == u"xmlns" || (!name.empty() && !isName(name))) return E_INVALIDARG;
        _declared.push_back({prefix, uri});
        return S_OK;
    }

    // Prefixes count from the nearest declaration outwards, without those that a nearer one hides.
    HRESULT getPrefix(const WCHAR* uri, LONG index, WCHAR* buffer, int* length) override {
        if (!uri || !length) return E_INVALIDARG;
        const std::u16string_view wanted = uri;
        const auto found = find([&](const Binding& binding) {
            // In force when the prefix leads to this very declaration.
            return binding.uri == wanted && uriOf(binding.prefix)->data() == binding.uri.data() && index-- == 0;
        });
        return found ? handOut(found->prefix, buffer, length) : E_FAIL;
    }

    HRESULT getURI(const WCHAR* prefix, IXMLDOMNode* context, WCHAR* buffer, int* length) override {
        if (!prefix || !length) return E_INVALIDARG;
        if (context && FAILED(pushNodeContext(context, VARIANT_TRUE))) return E_INVALIDARG;
        const auto uri = uriOf(prefix);
        if (context) popContext();
        return uri ? handOut(*uri, buffer, length) : S_FALSE;
    }

  private:
    struct Binding {
        std::u16string_view prefix;
        std::u16string_view uri;
    };
    struct Declaration {
        std::u16string prefix;
        std::u16string uri;
    };
    struct Context {
        NodeReference node;
        bool withAncestors;
    };

    // The nearest binding that passes the test.
    template <typename Test>
    std::optional<Binding> find(Test test) const {
        for (auto context = _contexts.rbegin(); context != _contexts.rend(); ++context) {
            for (const Node* node = context->node.get(); node; node = context->withAncestors ? node->parent : nullptr) {
                for (const NodeReference& attribute : node->attributes) {
                    const auto prefix = attribute->declaredPrefix();
                    if (prefix && test(Binding{*prefix, attribute->value})) return Binding{*prefix, attribute->value};
                }
            }
        }
        for (auto declared = _declared.rbegin(); declared != _declared.rend(); ++declared) {
            if (const Binding binding = {declared->prefix, declared->uri}; test(binding)) return binding;
        }
        return std::nullopt;
    }

    std::optional<std::u16string_view> uriOf(std::u16string_view prefix) const {
        const auto found = find([&](const Binding& binding) { return binding.prefix == prefix; });
        return found ? std::optional(found->uri) : std::nullopt;
    }

    std::vector<Declaration> _declared = {{u"xml", std::u16string(kXmlNamespace)}, {u"", u""}};
    std::vector<Context> _contexts;
};

const ComClass managerClass(CLSID_MXNamespaceManager60, createObject<NamespaceManager>);

}  // namespace
}  // namespace platform::xml
