// The namespaces of a printer's tickets and capabilities, and the prefixes that the driver likes for them.
#pragma once

#include <vector>

#include "printticket/document/PTDocument.h"

struct TicketNamespace {
    WideText uri;
    WideText prefix;
};

// xsd, xsi, psf, psk, qim, the printer's and, for an XPS document writer, mxdw.
std::vector<TicketNamespace> ListTicketNamespaces(const PrinterConfiguration& configuration);

void DeclareTicketNamespaces(PTDocument& document);  // psf, psk, qim and the printer's
