// Options that the printer's description names for print tickets: "psk:PhotoBest" is one of the Print Schema, a name
// without that prefix one of the printer's own.
#pragma once

#include "printticket/document/PTDocument.h"

WideText NamedOptionGetPtNamespace(const PrinterConfiguration& configuration, const WCHAR* describedFeature,
                                   LONG option);
WideText PhotoIntentOptionGetPtNamespace(const PrinterConfiguration& configuration, LONG option);

// Into the ticket's feature, the options of the description's: all in capabilities, in a ticket the selected one.
void WriteNamedOptions(PTDocument& document, const SchemaElement& feature, const WCHAR* describedFeature,
                       LONG selected);
