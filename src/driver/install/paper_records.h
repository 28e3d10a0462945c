// The papers of a printer as the render module knows them: records in printer data.
#pragma once

#include <string>
#include <vector>

#include "config/configuration.h"
#include "config/store/printer_data_store.h"

// Printer data "Margin": what the printer cannot print on, for all papers that share it.
struct MarginRecord {
    struct SizeRange {  // 0.1 mm
        WORD minimumWidth, maximumWidth, minimumLength, maximumLength;
    };
    struct DotMargins {
        SHORT left, top, right, bottom;
        bool operator==(const DotMargins&) const = default;
    };

    WORD anotherFollows;
    BYTE papers[32];  // a bit for each paper code below 256, the highest bit first; that of 0 says that the sizes count
    SizeRange sizes;
    WORD orientation;  // DMORIENT_..., or kBothOrientations
    WORD resolution;   // dots per inch
    DotMargins margins;
};
static_assert(sizeof(MarginRecord) == 54);
constexpr WORD kBothOrientations = 3;

std::vector<MarginRecord> MakeMarginRecords(const PrinterConfiguration& configuration);

// Printer data "PaperSizes": papers whose code says nothing of their size.
std::vector<PaperSizeEntry> MakePaperSizes(const PrinterConfiguration& configuration);

// Printer data "StdPapers": what the printer calls the papers that Windows knows. Empty unless it is driven in PCL.
struct StdPaperEntry {
    WORD paperId;
    WORD printerCode;
};
static_assert(sizeof(StdPaperEntry) == 4);
std::vector<StdPaperEntry> MakeStdPapers(const PrinterConfiguration& configuration);

// Printer data "PaperNames": for each paper that the printer knows by name, its code (two bytes) and the name with its
// NUL.
std::string MakePaperNames(const PrinterConfiguration& configuration);
