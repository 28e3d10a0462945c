/*
 * Builds tickets as plain text and reads tickets back into a tree that tests can query. The small
 * builders return fragments, which ticketText puts into a root that declares the prefixes of
 * namespacesWith. The Ticket constructor parses a text with libxml2, and Reader copies it into
 * nested Elements, replacing the document's prefixes with those of the same map; the libxml2
 * document can then go. The queries share find, which walks that tree by path and returns pointers
 * into it, so these last no longer than the Ticket.
 */
#include "printticket/ticket.h"

#include <gtest/gtest.h>
#include <libxml/parser.h>

#include <map>
#include <memory>

#include "text/utf8.h"
#include "xml/namespaces.h"

namespace {

using Element = Ticket::Element;
using Namespaces = std::map<std::string, std::string>;  // by prefix

constexpr char kAbsent[] = "(absent)";

// Used for writing and for reading, so that a name from a builder comes back unchanged. The map is
// sorted by prefix, which also fixes the order of the declarations in ticketText.
Namespaces namespacesWith(std::string_view printerNamespace) {
    using platform::utf8;
    return {{"xsd", utf8(uri::xmlSchema)},
            {"xsi", utf8(uri::xmlSchemaInstance)},
            {"psf", utf8(uri::printSchemaFramework)},
            {"psk", utf8(uri::printSchemaKeywords)},
            {"qim", utf8(uri::privateTicket)},
            {"mxdw", utf8(uri::xpsDocumentWriter)},
            {"oem", std::string(printerNamespace)}};
}

// Name and content are pasted in unescaped: a caller has to escape "<" and "&" itself, and a name
// must not contain an apostrophe. An empty name leaves out the attribute.
std::string element(const std::string& kind, std::string_view name, std::string_view content) {
    const std::string attribute = name.empty() ? "" : " name='" + std::string(name) + "'";
    return "<psf:" + kind + attribute + ">" + std::string(content) + "</psf:" + kind + ">";
}

std::string typedValue(const std::string& type, std::string_view text) {
    return "<psf:Value xsi:type='xsd:" + type + "'>" + std::string(text) + "</psf:Value>";
}

const xmlChar* xml(const char* text) { return reinterpret_cast<const xmlChar*>(text); }
std::string textOf(const xmlChar* text) { return text ? reinterpret_cast<const char*>(text) : ""; }
// Takes over a string that libxml2 allocated: the copy is made before the owner frees it. Null, as
// for a missing attribute, gives an empty string.
std::string take(xmlChar* text) {
    const std::unique_ptr<xmlChar, xmlFreeFunc> owned(text, xmlFree);
    return textOf(text);
}

struct Reader {
    Namespaces known;

    // With our prefix for its namespace, or as "{uri}name".
    std::string resolve(xmlNode* node, std::string text) const {
        // For a text of blanks only, find_last_not_of returns npos, and npos + 1 is 0, so
        // everything is erased.
        text.erase(text.find_last_not_of(' ') + 1);
        text.erase(0, text.find_first_not_of(' '));
        if (text.empty()) return text;
        // Without a colon the prefix is empty, and substr(colon + 1) starts at 0, which is the
        // whole text.
        const size_t colon = text.find(':');
        const std::string prefix = colon == text.npos ? "" : text.substr(0, colon);
        // Searches from this node upwards, so a declaration on an inner element hides the root's.
        // A null prefix asks for the default namespace.
        const xmlNs* bound = xmlSearchNs(node->doc, node, prefix.empty() ? nullptr : xml(prefix.c_str()));
        if (!bound) {
            ADD_FAILURE() << "the name " << text << " has no namespace";
            return text;
        }
        // Compares the namespace and not the prefix: "ns0003:Width" becomes "psk:Width" if ns0003
        // is bound to the keywords.
        for (const auto& [ours, uri] : known) {
            if (uri == textOf(bound->href)) return ours + ":" + text.substr(colon + 1);
        }
        return "{" + textOf(bound->href) + "}" + text.substr(colon + 1);
    }

    // The type is itself a qualified name and is resolved first, so any prefix for XML Schema will
    // do. Only xsd:QName content is resolved; other text stays as it is, with its blanks and
    // colons.
    std::string readValue(xmlNode* node) const {
        const std::string type = resolve(node, take(xmlGetNsProp(node, xml("type"), xml(known.at("xsi").c_str()))));
        const std::string text = take(xmlNodeGetContent(node));
        return type == "xsd:QName" ? resolve(node, text) : text;
    }

    Element read(xmlNode* node) const {
        Element result;
        result.kind = textOf(node->name);
        result.name = resolve(node, take(xmlGetNoNsProp(node, xml("name"))));
        result.constrained = resolve(node, take(xmlGetNoNsProp(node, xml("constrained"))));
        // Set after resolving, since "?" has no namespace and would count as a failure there.
        if (result.name.empty()) result.name = "?";
        // Goes over elements only, so blanks and comments between them don't matter. A Value
        // becomes the value of its parent instead of a child.
        for (xmlNode* child = xmlFirstElementChild(node); child; child = xmlNextElementSibling(child)) {
            EXPECT_EQ(child->ns ? textOf(child->ns->href) : "", known.at("psf")) << "of " << child->name;
            if (textOf(child->name) != "Value") {
                result.children.push_back(read(child));
                continue;
            }
            result.hasValue = true;
            result.value = readValue(child);
        }
        return result;
    }
};

// References, display names and "pick one" join the head in document order; other children go into
// the brackets. An option "psk:Portrait", constrained by psk:None and with the display name
// "Portrait", gives "psk:Portrait+'Portrait'". A constraint other than psk:None gives "!".
std::string outlineOf(const Element& element) {
    std::string head = element.name, children;
    if (!element.constrained.empty()) head += element.constrained == "psk:None" ? "+" : "!";
    if (element.hasValue) head += "=" + element.value;
    for (const Element& child : element.children) {
        if (child.kind == "ParameterRef")
            head += "->" + child.name;
        else if (child.name == "psk:DisplayName")
            head += "'" + child.value + "'";
        else if (child.name == "psf:SelectionType" && child.value == "psk:PickOne")
            head += "*";
        else
            children += (children.empty() ? "" : " ") + outlineOf(child);
    }
    return children.empty() ? head : head + "(" + children + ")";
}

}  // namespace

// inOption goes inside the option, subFeatures beside it.
std::string feature(std::string_view name, std::string_view option, std::string_view inOption,
                    std::string_view subFeatures) {
    return element("Feature", name, element("Option", option, inOption) + std::string(subFeatures));
}

std::string scored(std::string_view property, long long value) {
    return element("ScoredProperty", property, typedValue("integer", std::to_string(value)));
}

// The property holds a reference in place of a value; the parameter has to be added to the ticket
// separately.
std::string reference(std::string_view property, std::string_view parameter) {
    return element("ScoredProperty", property, element("ParameterRef", parameter, {}));
}

std::string parameter(std::string_view name, long long value) {
    return element("ParameterInit", name, typedValue("integer", std::to_string(value)));
}

std::string parameter(std::string_view name, std::string_view text) {
    return element("ParameterInit", name, typedValue("string", text));
}

std::string ticketText(std::string_view parts, std::string_view printerNamespace) {
    std::string text = "<psf:PrintTicket version='1'";
    for (const auto& [prefix, uri] : namespacesWith(printerNamespace))
        text += " xmlns:" + prefix + "='" + uri + "'";
    return text + ">" + std::string(parts) + "</psf:PrintTicket>";
}

Ticket::Ticket(std::string text, std::string_view printerNamespace) : _text(std::move(text)) {
    // The context is kept because it alone tells of undeclared prefixes: libxml2 still returns a
    // document then, but clears nsWellFormed. From here on only _text may be used, as the argument
    // was moved from.
    const std::unique_ptr<xmlParserCtxt, decltype(&xmlFreeParserCtxt)> parser(xmlNewParserCtxt(), xmlFreeParserCtxt);
    const std::unique_ptr<xmlDoc, decltype(&xmlFreeDoc)> document(
        xmlCtxtReadMemory(parser.get(), _text.data(), static_cast<int>(_text.size()), nullptr, "UTF-8", XML_PARSE_HUGE),
        xmlFreeDoc);
    if (!document || !parser->nsWellFormed) {
        ADD_FAILURE() << "not well formed:\n" << _text;
        // The root stays empty, so later queries find nothing and the test goes on to report them
        // as well.
        return;
    }
    _root = Reader{namespacesWith(printerNamespace)}.read(xmlDocGetRootElement(document.get()));
}

// Goes down one level per name and keeps each match, so duplicates can be counted. An empty path
// gives the root.
std::vector<const Element*> Ticket::find(std::string_view path) const {
    std::vector<const Element*> found = {&_root};
    while (!path.empty()) {
        // A foreign name "{uri}name" may have slashes in its URI, so the search starts at the
        // closing brace. In "psk:DocumentNUp/qim:NUpBorders" the slash is at 15, and 16 characters
        // are removed below.
        const size_t end = path.find('/', path.starts_with('{') ? path.find('}') : 0);
        std::vector<const Element*> children;
        for (const Element* parent : found) {
            for (const Element& child : parent->children) {
                if (child.name == path.substr(0, end)) children.push_back(&child);
            }
        }
        found = children;
        path.remove_prefix(end == path.npos ? path.size() : end + 1);
    }
    return found;
}

int Ticket::count(std::string_view path) const { return static_cast<int>(find(path).size()); }

std::string Ticket::options(std::string_view path) const {
    const auto found = find(path);
    if (found.empty()) return kAbsent;
    std::string list;
    for (const Element& child : found.front()->children) {
        if (child.kind == "Option") list += (list.empty() ? "" : " ") + child.name;
    }
    return list;
}

// An element without a Value counts as absent, too; an empty Value gives an empty string.
std::string Ticket::value(std::string_view path) const {
    const auto found = find(path);
    return found.empty() || !found.front()->hasValue ? kAbsent : found.front()->value;
}

// Joins the children of each element that matches, whatever their kind.
std::vector<std::string> Ticket::names(std::string_view path) const {
    std::vector<std::string> list;
    for (const Element* parent : find(path)) {
        for (const Element& child : parent->children)
            list.push_back(child.name);
    }
    return list;
}

std::string Ticket::outline(std::string_view path) const {
    const auto found = find(path);
    return found.empty() ? kAbsent : outlineOf(*found.front());
}
