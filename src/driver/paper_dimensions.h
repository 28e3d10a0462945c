// Sizes of papers as a DEVMODE has them, in 0.1 mm.
#pragma once

#include "config/configuration.h"

struct PaperDimensions {
    SHORT width;
    SHORT length;
    bool metric;
};
// By paper code. An unknown paper measures like the one that the user's country uses.
PaperDimensions GetPaperDimensions(const PrinterConfiguration& configuration, SHORT paperSize);

// The smallest or largest width and length that any paper has; not always of the same paper.
struct PaperExtent {
    LONG width;
    LONG length;
};
PaperExtent GetMinPaperExtent(const PrinterConfiguration& configuration);
PaperExtent GetMaxPaperExtent(const PrinterConfiguration& configuration);
