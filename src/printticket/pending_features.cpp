// Features that print tickets don't carry yet. Whoever builds one takes it out of here.
#include "printticket/features/handlers.h"

// Paper, tray and resolution
void WritePageMediaSize(PTDocument&, const DevmodeHolder*) {}
void ReadPageMediaSize(PTDocument&, DevmodeHolder&) {}
void WritePageMediaType(PTDocument&, const DevmodeHolder*) {}
void ReadPageMediaType(PTDocument&, DevmodeHolder&) {}
void WritePageMediaColor(PTDocument&, const DevmodeHolder*) {}
void ReadPageMediaColor(PTDocument&, DevmodeHolder&) {}
void WritePageInputBin(PTDocument&, const DevmodeHolder*) {}
void ReadInputBin(PTDocument&, DevmodeHolder&) {}
void WritePageResolution(PTDocument&, const DevmodeHolder*) {}
void ReadPageResolution(PTDocument&, DevmodeHolder&) {}

// Sides, order and layout
void WriteDocumentDuplex(PTDocument&, const DevmodeHolder*) {}
void ReadDuplex(PTDocument&, DevmodeHolder&) {}
void WriteDocumentOutputBin(PTDocument&, const DevmodeHolder*) {}
void ReadOutputBin(PTDocument&, DevmodeHolder&) {}
void WriteJobPageOrder(PTDocument&, const DevmodeHolder*) {}
void ReadJobPageOrder(PTDocument&, DevmodeHolder&) {}
void WritePageOrientation(PTDocument&, const DevmodeHolder*) {}
void ReadPageOrientation(PTDocument&, DevmodeHolder&) {}
void WritePageRotate180(PTDocument&, const DevmodeHolder*) {}
void ReadPageRotate180(PTDocument&, DevmodeHolder&) {}
void WriteDocumentCollate(PTDocument&, const DevmodeHolder*) {}
void ReadCollate(PTDocument&, DevmodeHolder&) {}
void WriteDocumentNUp(PTDocument&, const DevmodeHolder*) {}
void ReadNUp(PTDocument&, DevmodeHolder&) {}
void WritePagePoster(PTDocument&, const DevmodeHolder*) {}
void ReadPagePoster(PTDocument&, DevmodeHolder&) {}
void ReadJobCommentParameter(PTDocument&, DevmodeHolder&) {}
void ReadCopies(PTDocument&, DevmodeHolder&) {}

// Colour and images
void WritePageOutputColor(PTDocument&, const DevmodeHolder*) {}
void ReadPageOutputColor(PTDocument&, DevmodeHolder&) {}
void WritePageICMRenderingIntent(PTDocument&, const DevmodeHolder*) {}
void ReadPageICMRenderingIntent(PTDocument&, DevmodeHolder&) {}
void WritePageTrueTypeFontMode(PTDocument&, const DevmodeHolder*) {}
void ReadPageTrueTypeFontMode(PTDocument&, DevmodeHolder&) {}
void WritePageBorderless(PTDocument&, const DevmodeHolder*) {}
void ReadPageBorderless(PTDocument&, DevmodeHolder&) {}
void WritePageMirrorImage(PTDocument&, const DevmodeHolder*) {}
void ReadPageMirrorImage(PTDocument&, DevmodeHolder&) {}
void WritePageNegativeImage(PTDocument&, const DevmodeHolder*) {}
void ReadPageNegativeImage(PTDocument&, DevmodeHolder&) {}
void WritePageBlackText(PTDocument&, const DevmodeHolder*) {}
void ReadPageBlackText(PTDocument&, DevmodeHolder&) {}
void WritePageColorManagement(PTDocument&, const DevmodeHolder*) {}
void ReadPageColorManagement(PTDocument&, DevmodeHolder&) {}
void WritePagePhotoPrintingIntent(PTDocument&, const DevmodeHolder*) {}
void ReadPagePhotoPrintingIntent(PTDocument&, DevmodeHolder&) {}
void WriteJobDigitalSignatureProcessing(PTDocument&, const DevmodeHolder*) {}
void ReadJobDigitalSignatureProcessing(PTDocument&, DevmodeHolder&) {}

// Watermark
void WritePageWatermark(PTDocument&, const DevmodeHolder*) {}
void ReadPageWatermark(PTDocument&, DevmodeHolder&) {}

// Fonts and scaling
void WritePageDeviceFontSubstitution(PTDocument&, const DevmodeHolder*) {}
void ReadPageDeviceFontSubstitution(PTDocument&, DevmodeHolder&) {}
void WritePageScaling(PTDocument&, const DevmodeHolder*) {}
void ReadPageScaling(PTDocument&, DevmodeHolder&) {}
void WriteDocumentScaling(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentScaling(PTDocument&, DevmodeHolder&) {}

// Covers and finishing
void WriteDocumentCoverFront(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentCoverFront(PTDocument&, DevmodeHolder&) {}
void WriteDocumentCoverBack(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentCoverBack(PTDocument&, DevmodeHolder&) {}
void WriteDocumentBinding(PTDocument&, const DevmodeHolder*) {}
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
void WriteExceptionCapabilities(PTDocument&, LONG) {}

// PostScript, and the XPS document writer
void WriteDocumentPSFormat(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentPSFormat(PTDocument&, DevmodeHolder&) {}
void WriteDocumentPSControlD(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentPSControlD(PTDocument&, DevmodeHolder&) {}
void WriteDocumentPSErrorPage(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentPSErrorPage(PTDocument&, DevmodeHolder&) {}
void WriteDocumentPSImageCompression(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentPSImageCompression(PTDocument&, DevmodeHolder&) {}
void WriteDocumentPSHalftone(PTDocument&, const DevmodeHolder*) {}
void ReadDocumentPSHalftone(PTDocument&, DevmodeHolder&) {}
void WriteJobInterleaving(PTDocument&, const DevmodeHolder*) {}
void ReadJobInterleaving(PTDocument&, DevmodeHolder&) {}
void ReadDocumentPSContrast(PTDocument&, DevmodeHolder&) {}
void ReadDocumentPSBrightness(PTDocument&, DevmodeHolder&) {}
