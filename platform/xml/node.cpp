#include "xml/node.h"

#include <algorithm>

namespace platform::xml {
namespace {

bool startsName(char16_t unit) {
    return (unit >= 'a' && unit <= 'z') || (unit >= 'A' && unit <= 'Z') || unit == '_' ||
           (unit >= 0xC0 && unit <= 0x1FFF && unit != 0xD7 && unit != 0xF7) || (unit >= 0x3001 && unit <= 0xD7FF);
}

bool continuesName(char16_t unit) {
    return startsName(unit) || (unit >= '0' && unit <= '9') || unit == '-' || unit == '.' || unit == 0xB7;
}

}  // namespace

bool isName(std::u16string_view text) {
    return !text.empty() && startsName(text.front()) && std::ranges::all_of(text, continuesName);
}

bool isQualifiedName(std::u16string_view text) {
    const size_t colon = text.find(':');
    if (colon == text.npos) return isName(text);
    return isName(text.substr(0, colon)) && isName(text.substr(colon + 1));
}

void NodeReleaser::operator()(Node* node) const { node->object().Release(); }

Node::~Node() {
    removeChildren();
    for (const NodeReference& attribute : attributes)
        attribute->parent = nullptr;
}

NodeReference Node::reference() {
    object().AddRef();
    return NodeReference(this);
}

std::u16string_view Node::prefix() const {
    const size_t colon = name.find(':');
    return std::u16string_view(name).substr(0, colon == name.npos ? 0 : colon);
}

std::u16string_view Node::baseName() const { return std::u16string_view(name).substr(name.find(':') + 1); }

std::optional<std::u16string_view> Node::declaredPrefix() const {
    constexpr std::u16string_view kDeclaration = u"xmlns:";
    if (name.starts_with(kDeclaration)) return std::u16string_view(name).substr(kDeclaration.size());
    if (name == u"xmlns") return u"";
    return std::nullopt;
}

Node* Node::attribute(std::u16string_view qualifiedName) const {
    const auto found = std::ranges::find(attributes, qualifiedName, &Node::name);
    return found == attributes.end() ? nullptr : found->get();
}

Node* Node::firstElement() const {
    const auto found = std::ranges::find(children, NODE_ELEMENT, &Node::type);
    return found == children.end() ? nullptr : found->get();
}

void Node::append(NodeReference child) {
    if (child->parent) child->parent->remove(*child);
    child->parent = this;
    children.push_back(std::move(child));
}

NodeReference Node::remove(Node& child) {
    const auto found = std::ranges::find(children, &child, &NodeReference::get);
    if (found == children.end()) return nullptr;
    NodeReference removed = std::move(*found);
    children.erase(found);
    removed->parent = nullptr;
    return removed;
}

void Node::removeChildren() {
    for (const NodeReference& child : children)
        child->parent = nullptr;
    children.clear();
}

NodeReference Node::setAttribute(NodeReference attribute) {
    attribute->parent = this;
    const auto found = std::ranges::find(attributes, attribute->name, &Node::name);
    if (found == attributes.end()) {
        attributes.push_back(std::move(attribute));
        return nullptr;
    }
    found->swap(attribute);
    attribute->parent = nullptr;
    return attribute;
}

}  // namespace platform::xml
