// From a tree to a text. A name whose prefix is not bound to its namespace where it stands gets a declaration.
#include "xml/node.h"

namespace platform::xml {
namespace {

class Serializer {
  public:
    std::u16string text;

    void write(const Node& node) {
        switch (node.type) {
            case NODE_DOCUMENT:
                for (const NodeReference& child : node.children) {
                    write(*child);
                    text += u"\r\n";
                }
                break;
            case NODE_ELEMENT:
                writeElement(node);
                break;
            case NODE_ATTRIBUTE:
                writeAttribute(node.name, node.value);
                break;
            case NODE_TEXT:
                writeEscaped(node.value, false);
                break;
            case NODE_COMMENT:
                text += u"<!--" + node.value + u"-->";
                break;
            case NODE_PROCESSING_INSTRUCTION:
                text += u"<?" + node.name + u" " + node.value + u"?>";
                break;
        }
    }

  private:
    struct Binding {
        std::u16string_view prefix;
        std::u16string_view uri;
    };

    void writeElement(const Node& element) {
        const size_t outerBindings = _bindings.size();
        text += u'<';
        text += element.name;
        for (const NodeReference& attribute : element.attributes) {
            text += u' ';
            write(*attribute);
            if (const auto prefix = attribute->declaredPrefix()) _bindings.push_back({*prefix, attribute->value});
        }
        declareIfNeeded(element);
        for (const NodeReference& attribute : element.attributes) {
            if (!attribute->prefix().empty() && !attribute->declaredPrefix()) declareIfNeeded(*attribute);
        }

        if (element.children.empty()) {
            text += u"/>";
        } else {
            text += u'>';
            for (const NodeReference& child : element.children)
                write(*child);
            text.append(u"</").append(element.name).append(u">");
        }
        _bindings.resize(outerBindings);
    }

    void declareIfNeeded(const Node& node) {
        const std::u16string_view prefix = node.prefix();
        if (uriOf(prefix) == node.uri) return;
        _bindings.push_back({prefix, node.uri});
        text += u' ';
        writeAttribute(prefix.empty() ? u"xmlns" : u"xmlns:" + std::u16string(prefix), node.uri);
    }

    std::u16string_view uriOf(std::u16string_view prefix) const {
        for (auto binding = _bindings.rbegin(); binding != _bindings.rend(); ++binding) {
            if (binding->prefix == prefix) return binding->uri;
        }
        return {};
    }

    void writeAttribute(std::u16string_view name, std::u16string_view value) {
        text.append(name).append(u"=\"");
        writeEscaped(value, true);
        text += u'"';
    }

    // Also the white space that a parser would change.
    void writeEscaped(std::u16string_view value, bool inAttribute) {
        for (const char16_t unit : value) {
            if (unit == '&')
                text += u"&amp;";
            else if (unit == '<')
                text += u"&lt;";
            else if (unit == '>')
                text += u"&gt;";
            else if (unit == '\r')
                text += u"&#13;";
            else if (inAttribute && unit == '"')
                text += u"&quot;";
            else if (inAttribute && unit == '\n')
                text += u"&#10;";
            else if (inAttribute && unit == '\t')
                text += u"&#9;";
            else
                text += unit;
        }
    }

    std::vector<Binding> _bindings = {{u"xml", kXmlNamespace}};
};

}  // namespace

std::u16string serialize(const Node& node) {
    Serializer serializer;
    serializer.write(node);
    return std::move(serializer.text);
}

}  // namespace platform::xml
