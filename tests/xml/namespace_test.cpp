/*
 * Checks how namespaces get their numbers and prefixes, how prefixes are resolved through nested
 * scopes, and how an attribute list is searched and copied. The table owns the numbering, and the
 * scopes are built on a table and map prefixes to URIs. Resolve turns a lookup into a short text,
 * so that the scope test can compare namespace and local name at once.
 */
#include "xml/xmlNamespace.h"

#include <gtest/gtest.h>

#include "testing/machine.h"

using platform::utf8;

namespace {

// Gives the URI and the local name, "none" for a name without a namespace, and "unknown" when the
// prefix has no mapping in scope.
std::string Resolve(const xmlNamespaceHash& scopes, LPCWSTR qualified, bool useDefault) {
    xmlName_t name;
    if (!scopes.resolve(qualified, name, useDefault, false)) return "unknown";
    return (name.getNamespace() ? utf8(name.getNamespace()->getUri()) : "none") + " " + utf8(name.getName());
}

}  // namespace

TEST(XmlNamespaceTbl, NumbersNamespacesAfterTheStandardOnes) {
    xmlNamespaceTbl table(xmlStandardNamespaces);
    const xmlNamespace* seventh = table.add(TEXT("urn:press:7"));
    const xmlNamespace* eighth = table.add(TEXT("urn:press:8"));
    EXPECT_EQ(seventh->getID(), 3u);
    EXPECT_EQ(table.add(TEXT("urn:press:7")), seventh);
    EXPECT_EQ(table.getNamespace(5), nullptr);

    WCHAR prefix[16];
    const xmlNamespace& schema = *table.find(uri::xmlSchema);
    EXPECT_EQ(utf8(xmlNamespaceTbl::makePrefix(table, schema, prefix, 16)), "xsd");
    EXPECT_EQ(utf8(xmlNamespaceTbl::makePrefix(table, *eighth, prefix, 16)), "ns0001");
    // "ns0001" needs seven characters with its terminator, so a buffer of six gives null and not a
    // shortened prefix.
    EXPECT_EQ(xmlNamespaceTbl::makePrefix(table, *eighth, prefix, 6), nullptr);

    table.reset();
    EXPECT_EQ(table.getCount(), 3u);
    // After a reset the numbers are given out anew: this URI had 4 before and now gets 3.
    EXPECT_EQ(table.add(TEXT("urn:press:8"))->getID(), 3u);
}

TEST(XmlNamespaceHash, ResolvesNamesInTheInnermostScope) {
    xmlNamespaceTbl table(xmlStandardNamespaces);
    xmlNamespaceHash scopes(table);
    EXPECT_EQ(Resolve(scopes, TEXT("xml:lang"), false), "xml lang");
    EXPECT_EQ(Resolve(scopes, TEXT("tray"), true), "none tray");

    scopes.addMap(TEXT("p"), TEXT("u1"));
    scopes.scopePush();
    scopes.addMap(TEXT("p"), TEXT("u2"));
    scopes.addMap(TEXT(""), TEXT("u3"));
    EXPECT_EQ(Resolve(scopes, TEXT("p:tray"), false), "u2 tray");
    EXPECT_EQ(Resolve(scopes, TEXT("tray"), true), "u3 tray");
    // The default namespace counts only when the caller asks for it, as with attribute names,
    // which do not inherit it.
    EXPECT_EQ(Resolve(scopes, TEXT("tray"), false), "none tray");
    EXPECT_EQ(Resolve(scopes, TEXT("q:tray"), true), "unknown");

    scopes.scopePop();
    EXPECT_EQ(Resolve(scopes, TEXT("p:tray"), false), "u1 tray");
    EXPECT_EQ(Resolve(scopes, TEXT("tray"), true), "none tray");
    // The table of scopes starts with one scope open. With the one pushed above, two pops succeed
    // and the third is refused.
    EXPECT_TRUE(scopes.scopePop());
    EXPECT_FALSE(scopes.scopePop());
}

TEST(XmlAttributes, FindByNameAndNamespaceAndKeepTheFirst) {
    xmlNamespaceTbl table(xmlStandardNamespaces);
    const xmlNamespace* ns = table.add(TEXT("u"));
    xmlAttributes attributes(1);
    WCHAR value[] = TEXT("A4");
    attributes.add(TEXT("size"), ns, value, false, true);
    attributes.add(TEXT("size"), nullptr, TEXT("A3"), true, false);
    // A second entry of the same name and namespace is kept and counted, but a search by name
    // returns the earlier one, A3.
    attributes.add(TEXT("size"), nullptr, TEXT("A5"), false, false);
    value[1] = '6';  // the list has its own copy

    EXPECT_EQ(utf8(attributes.findByName(TEXT("size"), ns)->getValue()), "A4");
    EXPECT_EQ(utf8(attributes.findByName(TEXT("size"), nullptr)->getValue()), "A3");
    EXPECT_EQ(attributes.findByName(TEXT("Size"), nullptr), nullptr);
    EXPECT_EQ(attributes.findByName(nullptr, nullptr), nullptr);

    const xmlAttributes copy(attributes, true, true);
    attributes.clear();
    EXPECT_EQ(attributes.getCount(), 0u);
    EXPECT_EQ(copy.getCount(), 3u);
    EXPECT_EQ(utf8(copy.getAt(2).getValue()), "A5");
}
