/*
 * Converts the configuration's paper sizes to 0.1 mm, for one paper or as limits over a list of
 * papers. A lookup by paper code resolves to an index in the whole list, or falls back to the
 * locale's usual paper from the built-in table. The limits start from the range of custom sizes,
 * and each paper in the chosen list can widen them.
 */
#include "config/paper_dimensions.h"

#include <algorithm>

#include "config/config_papers.h"
#include "config/model/paper_table.h"
#include "pal/lengths.h"

namespace {

constexpr LONG kNoMinimum = 0x7FFFFFFF;

// Left unconverted, the marker stays the largest LONG, so that the first paper's size replaces it
// in the std::min of GetPaperExtents.
LONG MinimumInTenths(LONG length) { return length == kNoMinimum ? length : InTenths(length); }

PaperDimensions UsualPaper() {
    const PaperTableRow& paper = PaperTable[LocaleGetDefaultPaperSize()];
    return {static_cast<WORD>(paper.width), static_cast<WORD>(paper.height), paper.metric};
}

}  // namespace

PaperDimensions GetPaperDimensions(const PrinterConfiguration& configuration, SHORT paperSize) {
    // Codes from 118 up to and including DMPAPER_USER (256) are not looked up: 117 and 257 are,
    // while 118 and 256 measure like the usual paper.
    const bool hasSize = paperSize > 0 && (paperSize < 118 || paperSize > DMPAPER_USER);
    const LONG paper = hasSize ? ConfigFindPaperIndexById(configuration, paperSize) : -1;
    return paper < 0 ? UsualPaper() : GetPaperDimensionsAt(configuration, paper);
}

PaperDimensions GetPaperDimensionsAt(const PrinterConfiguration& configuration, LONG paper) {
    return {static_cast<WORD>(InTenths(ConfigGetPaperWidthAt(configuration, paper))),
            static_cast<WORD>(InTenths(ConfigGetPaperHeightAt(configuration, paper))),
            ConfigIsPaperMetricAt(configuration, paper)};
}

PaperExtents GetPaperExtents(const PrinterConfiguration& configuration, PaperList papers) {
    const bool all = papers == PaperList::all;
    // The count and both accessors must come from the same list, since an index is valid only in
    // its own.
    const auto count = all ? ConfigGetPaperCount : ConfigGetStandardPaperCount;
    const auto width = all ? ConfigGetPaperWidthAt : ConfigGetStandardPaperWidth;
    const auto height = all ? ConfigGetPaperHeightAt : ConfigGetStandardPaperHeight;

    PaperExtent smallest = {MinimumInTenths(ConfigGetMinCustomPaperWidth(configuration)),
                            MinimumInTenths(ConfigGetMinCustomPaperHeight(configuration))};
    PaperExtent largest = {InTenths(ConfigGetMaxCustomPaperWidth(configuration)),
                           InTenths(ConfigGetMaxCustomPaperHeight(configuration))};
    for (LONG paper = 0, end = count(configuration); paper < end; ++paper) {
        const PaperExtent extent = {InTenths(width(configuration, paper)), InTenths(height(configuration, paper))};
        // Without this skip the 0 x 0 paper would pull the smallest extent down to 0.
        if (papers == PaperList::measured && !extent.width) continue;
        smallest = {std::min(smallest.width, extent.width), std::min(smallest.length, extent.length)};
        largest = {std::max(largest.width, extent.width), std::max(largest.length, extent.length)};
    }
    return {smallest, largest};
}

PaperExtent GetMinPaperExtent(const PrinterConfiguration& configuration) {
    return GetPaperExtents(configuration, PaperList::measured).smallest;
}

PaperExtent GetMaxPaperExtent(const PrinterConfiguration& configuration) {
    return GetPaperExtents(configuration, PaperList::measured).largest;
}
