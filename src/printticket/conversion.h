// The provider's work, each on a document that is attached and a holder that is loaded. A step that fails leaves its
// feature out, and the next one runs.
#pragma once

#include "printticket/devmode/DevmodeHolder.h"
#include "printticket/document/PTDocument.h"

// Adds what the ticket lacks.
void WritePrintTicket(PTDocument& document, const DevmodeHolder& holder);
// Changes what the ticket sets.
void ReadPrintTicket(PTDocument& document, DevmodeHolder& holder);
// Completes the ticket from the holder's settings as the ticket changes them. Its own options are not corrected, but
// what it sets at several levels stands only at the driver's own afterwards.
void ValidateTicketRoundTrip(PTDocument& document, DevmodeHolder& holder);
// Makes the document and its root when they are missing. The holder gives the paper whose imageable size is reported.
void BuildPrintCapabilities(PTDocument& document, const DevmodeHolder& holder);

// Nothing in the driver calls what follows.

// For debugging: the points at which a document can be looked at. Only one "onRequest" is saved, in C:\TEMP.
enum class DumpKind { onRequest, ticketIn, ticketOut, capabilities };
void DumpTicketXml(PTDocument& document, DumpKind kind);
