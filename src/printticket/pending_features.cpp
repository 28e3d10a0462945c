// Features that print tickets don't carry yet. Whoever builds one takes it out of here.
#include "printticket/features/handlers.h"

// Paper, tray and resolution
void WritePageMediaSize(PTDocument&, const DevmodeHolder*) {}
// Leaves the DEVMODE as it was: the holder comes by reference, but the empty body writes nothing
// into it, so a media size in the ticket has no effect here.
void ReadPageMediaSize(PTDocument&, DevmodeHolder&) {}
void WritePageMediaType(PTDocument&, const DevmodeHolder*) {}
void ReadPageMediaType(PTDocument&, DevmodeHolder&) {}
void WritePageMediaColor(PTDocument&, const DevmodeHolder*) {}
void ReadPageMediaColor(PTDocument&, DevmodeHolder&) {}
void WritePageInputBin(PTDocument&, const DevmodeHolder*) {}
// The partner of WritePageInputBin, though its name lacks the Page. Both definitions have to go
// when real ones are built, since a second definition of either would stop the link.
void ReadInputBin(PTDocument&, DevmodeHolder&) {}
void WritePageResolution(PTDocument&, const DevmodeHolder*) {}
void ReadPageResolution(PTDocument&, DevmodeHolder&) {}

// Watermark
void WritePageWatermark(PTDocument&, const DevmodeHolder*) {}
void ReadPageWatermark(PTDocument&, DevmodeHolder&) {}

// Covers and finishing
void WriteDocumentCoverFront(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentCoverFront(PTDocument&, DevmodeHolder&) {}
void WriteDocumentCoverBack(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentCoverBack(PTDocument&, DevmodeHolder&) {}
void WriteDocumentBinding(PTDocument&, const DevmodeHolder*) {}
// Pairs with WriteDocumentBinding. The readers of staples and hole punches drop the Document from
// their names too, so a search for one name finds half of the pair.
void ReadBinding(PTDocument&, DevmodeHolder&) {}
void WriteDocumentStaple(PTDocument&, const DevmodeHolder*) {}
void ReadStaple(PTDocument&, DevmodeHolder&) {}
void WriteDocumentHolePunch(PTDocument&, const DevmodeHolder*) {}
void ReadHolePunch(PTDocument&, DevmodeHolder&) {}

// Overlays and sheets between the pages
void WriteDocumentOverlay(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentOverlay(PTDocument&, DevmodeHolder&) {}
void WriteDocumentInterleaves(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentInterleaves(PTDocument&, DevmodeHolder&) {}
void WriteDocumentSeparatorSheet(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentSeparatorSheet(PTDocument&, DevmodeHolder&) {}

// Page exceptions
void WriteDocumentExceptions(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentExceptions(PTDocument&, DevmodeHolder&) {}
// The number has no name because nothing reads it: whatever the caller passes, the document gains
// no node.
void WriteExceptionCapabilities(PTDocument&, LONG) {}
