// The name of a feature, an option or a parameter: a namespace and a name within it. Prefixes belong to a document's
// text only, and never take part in a comparison.
//
//     if (option == "Landscape"_psk) ...
#pragma once

#include <algorithm>

#include "config/config_ticket_options.h"
#include "xml/namespaces.h"

// Borrows its texts. A name that a document hands out is valid as long as that document.
struct QName {
    WideView uri;
    WideView local;

    explicit constexpr operator bool() const { return !uri.empty() && !local.empty(); }
    constexpr bool operator==(const QName& other) const { return local == other.local && uri == other.uri; }
    constexpr operator TicketOption() const { return {uri, local}; }
};

template <size_t size>
struct NameLiteral {
    WCHAR text[size];
    consteval NameLiteral(const char (&ascii)[size]) { std::copy_n(ascii, size, text); }
    constexpr QName in(WideView uri) const { return {uri, {text, size - 1}}; }
};

template <NameLiteral name>
constexpr QName operator""_xsd() {
    return name.in(uri::xmlSchema);
}
template <NameLiteral name>
constexpr QName operator""_xsi() {
    return name.in(uri::xmlSchemaInstance);
}
template <NameLiteral name>
constexpr QName operator""_psf() {
    return name.in(uri::printSchemaFramework);
}
template <NameLiteral name>
constexpr QName operator""_psk() {
    return name.in(uri::printSchemaKeywords);
}
template <NameLiteral name>
constexpr QName operator""_qim() {
    return name.in(uri::privateTicket);
}
template <NameLiteral name>
constexpr QName operator""_mxdw() {
    return name.in(uri::xpsDocumentWriter);
}
// Of the printer's own namespace, which only its description knows: PTDocument::Resolve puts that in.
template <NameLiteral name>
constexpr QName operator""_oem() {
    return name.in({});
}
