// The papers of a printer: those of its description, and after them the user's own sizes and the spooler's forms.
//
// A paper is asked for by one of four numbers: its position in the whole list ("paper"), its position among the
// description's papers ("option"), the same without those that only stand for another paper ("standard"), or its id,
// the paper code of a DEVMODE. Orientation is that of a DEVMODE. Lengths are in 0.01 mm unless said otherwise.
#pragma once

#include "config/configuration.h"

// The whole list

LONG ConfigGetPaperCount(const PrinterConfiguration& configuration);
WideText ConfigGetPaperLabelAt(const PrinterConfiguration& configuration, LONG paper);
bool ConfigIsPaperDisabledAt(const PrinterConfiguration& configuration, LONG paper);
LONG ConfigGetPaperIdAt(const PrinterConfiguration& configuration, LONG paper);  // -1 for none
DWORD ConfigGetPaperWidthAt(const PrinterConfiguration& configuration, LONG paper);
DWORD ConfigGetPaperHeightAt(const PrinterConfiguration& configuration, LONG paper);
bool ConfigIsPaperMetricAt(const PrinterConfiguration& configuration, LONG paper);
bool ConfigIsPaperEnvelopeAt(const PrinterConfiguration& configuration, LONG paper);
LONG ConfigGetPaperPclCodeAt(const PrinterConfiguration& configuration, LONG paper);  // -1 for none
std::string ConfigCopyPaperPdlStringAt(const PrinterConfiguration& configuration, LONG paper);
bool ConfigIsValidPaperIndex(const PrinterConfiguration& configuration, LONG paper);  // the first paper doesn't count

// By id

LONG ConfigFindPaperIndexById(const PrinterConfiguration& configuration, WORD paperId);  // -1 for none
WideText ConfigGetPaperDisplayName(const PrinterConfiguration& configuration, WORD paperId);
Margins ConfigGetPaperMargins(const PrinterConfiguration& configuration, WORD paperId, SHORT orientation);
// Width and height in 0.1 mm. DMPAPER_USER for an unknown size.
WORD ConfigFindListedPaperIdBySize(const PrinterConfiguration& configuration, DWORD width, DWORD height);

// Standard papers

LONG ConfigGetStandardPaperCount(const PrinterConfiguration& configuration);
WideText ConfigGetStandardPaperLabel(const PrinterConfiguration& configuration, LONG standard);
bool ConfigIsStandardPaperDisabled(const PrinterConfiguration& configuration, LONG standard);
LONG ConfigGetStandardPaperId(const PrinterConfiguration& configuration, LONG standard);  // -1 for none
DWORD ConfigGetStandardPaperWidth(const PrinterConfiguration& configuration, LONG standard);
DWORD ConfigGetStandardPaperHeight(const PrinterConfiguration& configuration, LONG standard);
bool ConfigIsStandardPaperMetric(const PrinterConfiguration& configuration, LONG standard);
bool ConfigIsMediaSizeEnvelope(const PrinterConfiguration& configuration, LONG standard);
LONG ConfigGetStandardPaperPclCode(const PrinterConfiguration& configuration, LONG standard);  // -1 for none
std::string ConfigCopyStandardPaperPdlString(const PrinterConfiguration& configuration, LONG standard);
Margins ConfigGetStandardMediaSizeMargins(const PrinterConfiguration& configuration, LONG standard, SHORT orientation);
LONG ConfigGetMediaSizeOptionIndex(const PrinterConfiguration& configuration, LONG standard);  // -1 for none
// -1 for a custom paper; an id that the description doesn't know finds its paper for user-defined sizes.
LONG ConfigFindMediaSizeByPaperId(const PrinterConfiguration& configuration, WORD paperId);

// Papers of the description, some of which stand for a standard paper

LONG ConfigGetMediaSizeStandardIndex(const PrinterConfiguration& configuration, LONG option);  // -1 for none
bool ConfigMediaSizeHasDefaultSize(const PrinterConfiguration& configuration, LONG option);
LONG ConfigGetMediaSizeDefaultPaperId(const PrinterConfiguration& configuration, LONG option);  // 0 for none
bool ConfigIsCustomSizeWithDefault(const PrinterConfiguration& configuration, WORD paperId);
LONG ConfigGetCustomSizeDefaultPaperId(const PrinterConfiguration& configuration, WORD paperId);  // 0 for none
LONG ConfigFindStandardIndexForPaperId(const PrinterConfiguration& configuration, WORD paperId);  // -1 for none
std::string ConfigCopyMediaSizeCommandLines(const PrinterConfiguration& configuration, LONG option);
// An option after the last one has the margins of custom sizes.
Margins ConfigGetMediaSizeMargins(const PrinterConfiguration& configuration, LONG option, SHORT orientation);
WideText ConfigGetMediaSizeFeatureLabel(const PrinterConfiguration& configuration);
// Of the paper that the user's country uses.
DWORD ConfigGetDefaultPaperWidth(const PrinterConfiguration& configuration);
DWORD ConfigGetDefaultPaperHeight(const PrinterConfiguration& configuration);

// Sizes that the description doesn't name. Without any limit the minimum is 0x7FFFFFFF and the maximum 0.

bool ConfigSupportsCustomMediaSize(const PrinterConfiguration& configuration);
Margins ConfigGetCustomMediaSizeMargins(const PrinterConfiguration& configuration, SHORT orientation);
LONG ConfigGetMinCustomPaperWidth(const PrinterConfiguration& configuration);
LONG ConfigGetMinCustomPaperHeight(const PrinterConfiguration& configuration);
LONG ConfigGetMaxCustomPaperWidth(const PrinterConfiguration& configuration);
LONG ConfigGetMaxCustomPaperHeight(const PrinterConfiguration& configuration);

// The user's own sizes. One out of range measures like the default paper.

LONG ConfigGetUserCustomSizeCount(const PrinterConfiguration& configuration);
WideText ConfigGetUserCustomSizeName(const PrinterConfiguration& configuration, LONG size);
WideText ConfigFormatUserCustomSizeLabel(const PrinterConfiguration& configuration,
                                         LONG size);  // "Poster (420.0 x ..."
DWORD ConfigGetUserCustomSizeWidth(const PrinterConfiguration& configuration, LONG size);
DWORD ConfigGetUserCustomSizeLength(const PrinterConfiguration& configuration, LONG size);
bool ConfigIsUserCustomSizeMetric(const PrinterConfiguration& configuration, LONG size);

// Out of range: one more size, and nothing. Custom papers after the change get another id.
void ConfigSetCustomSize(PrinterConfiguration& configuration, LONG size, WideView name, DWORD width, DWORD length,
                         bool metric);
void ConfigDeleteUserCustomSize(PrinterConfiguration& configuration, LONG size);

bool ConfigUserCustomSizesChanged(const PrinterConfiguration& configuration);   // since they were read or saved
[[nodiscard]] bool ConfigSaveCustomSizes(PrinterConfiguration& configuration);  // false: not saved
// From a settings file, in place of the user's. The custom papers stay as they are.
LONG ConfigLoadCustomSizes(PrinterConfiguration& configuration, const WideText& path);

// Not called by the driver: like ConfigFindListedPaperIdBySize, but DMPAPER_USER for any size without custom papers.
WORD ConfigFindPaperIdBySize(const PrinterConfiguration& configuration, DWORD width, DWORD height);
