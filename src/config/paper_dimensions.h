// Sizes of papers as a DEVMODE has them, in 0.1 mm.
#pragma once

#include "config/configuration.h"

struct PaperDimensions {
    WORD width;
    WORD length;
    bool metric;
};
// By paper code. An unknown paper measures like the one that the user's country uses.
PaperDimensions GetPaperDimensions(const PrinterConfiguration& configuration, SHORT paperSize);
PaperDimensions GetPaperDimensionsAt(const PrinterConfiguration& configuration, LONG paper);  // in the whole list

struct PaperExtent {
    LONG width;
    LONG length;
};
// The smallest or largest width and length that any paper has; not always of the same paper.
PaperExtent GetMinPaperExtent(const PrinterConfiguration& configuration);
PaperExtent GetMaxPaperExtent(const PrinterConfiguration& configuration);

// The same for the papers of a list. The paper that stands for user-defined sizes measures 0 x 0: settings that are
// held against these limits have always been allowed such sizes.
enum class PaperList {
    all,
    standard,
    measured,  // standard papers with a size of their own
};
struct PaperExtents {
    PaperExtent smallest;
    PaperExtent largest;
};
PaperExtents GetPaperExtents(const PrinterConfiguration& configuration, PaperList papers);
