// The writer and the reader of every feature. document/handler.h says what each of them has to do.
#pragma once

#include "printticket/document/handler.h"

// Paper, tray and resolution
FeatureWriter WritePageMediaSize;
// A writer takes a pointer to the settings, a reader a reference that it changes. With null the
// paper writer lists the papers of the printer instead of the chosen one. This reader leaves the
// settings alone when the ticket selects no paper.
FeatureReader ReadPageMediaSize;
FeatureWriter WritePageMediaType;
FeatureReader ReadPageMediaType;
FeatureWriter WritePageMediaColor;
// Stores the index that WritePageMediaColor compares with its loop counter.
FeatureReader ReadPageMediaColor;
FeatureWriter WritePageInputBin;
// Takes the tray from a feature of the job, of the document or of the page, although the writer
// uses the page's name alone.
FeatureReader ReadInputBin;
FeatureWriter WritePageResolution;
FeatureReader ReadPageResolution;

// Sides, order and layout
FeatureWriter WriteDocumentDuplex;
FeatureReader ReadDuplex;
FeatureWriter WriteDocumentOutputBin;
FeatureReader ReadOutputBin;
FeatureWriter WriteJobPageOrder;
FeatureReader ReadJobPageOrder;
FeatureWriter WritePageOrientation;
FeatureReader ReadPageOrientation;
FeatureWriter WritePageRotate180;
FeatureReader ReadPageRotate180;
FeatureWriter WriteDocumentCollate;
FeatureReader ReadCollate;
FeatureWriter WriteDocumentNUp;
FeatureReader ReadNUp;
FeatureWriter WritePagePoster;
FeatureReader ReadPagePoster;

// Colour and images
FeatureWriter WritePageOutputColor;
FeatureReader ReadPageOutputColor;
FeatureWriter WritePageICMRenderingIntent;
FeatureReader ReadPageICMRenderingIntent;
FeatureWriter WritePageTrueTypeFontMode;
FeatureReader ReadPageTrueTypeFontMode;
FeatureWriter WritePageBorderless;
FeatureReader ReadPageBorderless;
FeatureWriter WritePageMirrorImage;
FeatureReader ReadPageMirrorImage;
FeatureWriter WritePageNegativeImage;
FeatureReader ReadPageNegativeImage;
FeatureWriter WritePageBlackText;
FeatureReader ReadPageBlackText;
FeatureWriter WritePageColorManagement;
FeatureReader ReadPageColorManagement;
FeatureWriter WritePagePhotoPrintingIntent;
FeatureReader ReadPagePhotoPrintingIntent;
FeatureWriter WriteJobDigitalSignatureProcessing;
FeatureReader ReadJobDigitalSignatureProcessing;

// Watermark
FeatureWriter WritePageWatermark;
FeatureReader ReadPageWatermark;

// Fonts and scaling
FeatureWriter WritePageDeviceFontSubstitution;
FeatureReader ReadPageDeviceFontSubstitution;
FeatureWriter WritePageScaling;
FeatureReader ReadPageScaling;
FeatureWriter WriteDocumentScaling;
FeatureReader ReadDocumentScaling;

// Covers and finishing
FeatureWriter WriteDocumentCoverFront;
FeatureReader ReadDocumentCoverFront;
FeatureWriter WriteDocumentCoverBack;
FeatureReader ReadDocumentCoverBack;
FeatureWriter WriteDocumentBinding;
// Knows the job's feature as well as the document's. A booklet also sets the pages per sheet and
// the page borders, so the place of this reader among the others matters for those settings.
FeatureReader ReadBinding;
FeatureWriter WriteDocumentStaple;
FeatureReader ReadStaple;
FeatureWriter WriteDocumentHolePunch;
FeatureReader ReadHolePunch;

// Overlays and sheets between the pages
FeatureWriter WriteDocumentOverlay;
FeatureReader ReadDocumentOverlay;
FeatureWriter WriteDocumentInterleaves;
FeatureReader ReadDocumentInterleaves;
FeatureWriter WriteDocumentSeparatorSheet;
FeatureReader ReadDocumentSeparatorSheet;

// Page exceptions
FeatureWriter WriteDocumentExceptions;
FeatureReader ReadDocumentExceptions;
// Not a FeatureWriter, as it gets a number in place of the settings.
void WriteExceptionCapabilities(PTDocument& document, LONG count);

// PostScript, and the XPS document writer
FeatureWriter WriteDocumentPSFormat;
FeatureReader ReadDocumentPSFormat;
FeatureWriter WriteDocumentPSControlD;
FeatureReader ReadDocumentPSControlD;
FeatureWriter WriteDocumentPSErrorPage;
FeatureReader ReadDocumentPSErrorPage;
FeatureWriter WriteDocumentPSImageCompression;
FeatureReader ReadDocumentPSImageCompression;
FeatureWriter WriteDocumentPSHalftone;
FeatureReader ReadDocumentPSHalftone;
// Writes nothing unless applications' output for this printer is PostScript. The brightness
// follows the same rule.
FeatureWriter WriteDocumentPSContrast;
FeatureReader ReadDocumentPSContrast;
FeatureWriter WriteDocumentPSBrightness;
FeatureReader ReadDocumentPSBrightness;
FeatureWriter WriteJobInterleaving;
FeatureReader ReadJobInterleaving;

// The printer's own features
FeatureWriter WriteDocumentScreen;
FeatureReader ReadDocumentScreen;
FeatureWriter WriteDocumentProfile;
FeatureReader ReadDocumentProfile;
FeatureWriter WriteDocumentColorCorrection;
FeatureReader ReadDocumentColorCorrection;
FeatureWriter WriteJobImageType;
FeatureReader ReadJobImageType;
FeatureWriter WriteDocumentHeader;
FeatureReader ReadDocumentHeader;
FeatureWriter WriteDocumentFooter;
FeatureReader ReadDocumentFooter;
FeatureWriter WriteDocumentHeaderFooterFont;
// The header and the footer share this one font. A part that the ticket lacks keeps its value in
// the settings.
FeatureReader ReadDocumentHeaderFooterFont;
FeatureWriter WriteGenericFeatures;
FeatureReader ReadGenericFeatures;

// Facts and parameters of the whole job
FeatureWriter WriteJobComment;
// Reads what WriteJobComment and WriteSavedTicketName have left. The name of a saved ticket wins,
// first from the comment, then from the second place. Another comment is stored only while the
// settings hold no such name.
FeatureReader ReadJobCommentParameter;
// Removes the property when the settings hold no name of a saved ticket, so that one from an
// earlier ticket does not stay behind.
FeatureWriter WriteSavedTicketName;
// Comes from the comment in the holder, not from the DEVMODE.
FeatureWriter WriteDocumentComment;
// Settings without DM_COPIES give no parameter.
FeatureWriter WriteDocumentCopiesAllPages;
FeatureReader ReadCopies;
// Needs no settings, as the language follows from the printer's configuration. The feature is made
// anew each time, and stays without an option if the language has no name.
void WriteJobDeviceLanguage(PTDocument& document);

// What the job would send to the printer, for whoever takes the ticket. The driver never reads it back.
FeatureWriter WriteDocumentStartZqmData;
// For the command lists from here to the end of the PJL, null settings or an empty list mean that
// the property is removed and not written again.
FeatureWriter WriteDocumentSheetZqmData;
FeatureWriter WriteDocumentEndZqmData;
FeatureWriter WriteDocumentStartColorCorrectionCommands;
FeatureWriter WriteDocumentPageColorCorrectionCommands;
FeatureWriter WriteDocumentTextColorCorrectionCommands;
FeatureWriter WriteDocumentImageColorCorrectionCommands;
FeatureWriter WriteDocumentGraphicsColorCorrectionCommands;
FeatureWriter WriteDocumentStartPjl;
FeatureWriter WriteDocumentEndPjl;
// A single text and not a list, so it has no numbered entries.
FeatureWriter WriteJobUvmPrinterAddress;
