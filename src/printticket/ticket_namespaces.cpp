/*
 * Pairs the namespaces of tickets with their preferred prefixes: a core list is declared in a
 * document, and a longer one built around it is handed to callers.
 */
#include "printticket/ticket_namespaces.h"

namespace {

std::vector<TicketNamespace> ListVocabularies(const PrinterConfiguration& configuration) {
    return {
        {uri::printSchemaFramework, TEXT("psf")},
        {uri::printSchemaKeywords, TEXT("psk")},
        {uri::privateTicket, TEXT("qim")},
        {ConfigGetPrivateNamespace(configuration), ConfigGetPrivateNamespacePrefix(configuration)},
    };
}

}  // namespace

std::vector<TicketNamespace> ListTicketNamespaces(const PrinterConfiguration& configuration) {
    std::vector<TicketNamespace> all = ListVocabularies(configuration);
    all.insert(all.begin(), {{uri::xmlSchema, TEXT("xsd")}, {uri::xmlSchemaInstance, TEXT("xsi")}});
    if (configuration.mxdwConfig) all.push_back({uri::xpsDocumentWriter, TEXT("mxdw")});
    return all;
}

// Leaves out xsd and xsi, which PsDomDocument declares itself, and doesn't declare mxdw even when
// the configuration has a document writer.
void DeclareTicketNamespaces(PTDocument& document) {
    for (const TicketNamespace& each : ListVocabularies(document.configuration()))
        document.DeclareNamespace(each.uri, each.prefix);
}
