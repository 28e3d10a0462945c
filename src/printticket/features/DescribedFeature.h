// A feature whose options the printer's description names for print tickets: "psk:PhotoBest" is one of the Print
// Schema, a name without that prefix one of the printer's own. The settings keep the option's position.
#pragma once

#include "printticket/devmode/DevmodeHolder.h"
#include "printticket/document/PTDocument.h"

struct DescribedFeature {
    QName name;
    QName jobName = {};  // counts more where a ticket has both
    DWORD text;
    const WCHAR* described;
    QName onlyOption = {};  // where the description has none; without it such a printer lacks the feature
    Packed<SHORT> DevmodeExtension::*field;
    LONG (*find)(const PrinterConfiguration& configuration, const TicketOption& option);

    void write(PTDocument& document, const DevmodeHolder* holder) const;
    void read(PTDocument& document, DevmodeHolder& holder) const;
};

WideText NamedOptionGetPtNamespace(const PrinterConfiguration& configuration, const WCHAR* describedFeature,
                                   LONG option);
WideText PhotoIntentOptionGetPtNamespace(const PrinterConfiguration& configuration, LONG option);
