/*
 * Turns the papers of a configuration into lists for the printer's data: margins in dots, sizes in
 * 0.1 mm, the printer's codes and the printer's names. Each list is built by its own walk over the
 * papers, and no state is kept between them. The margin list takes the most work, since
 * neighbouring papers with equal margins share a record, while a paper whose margins differ
 * between portrait and landscape needs two. The order of the papers therefore affects how many
 * records there are.
 */
#include "driver/install/paper_records.h"

#include <algorithm>

#include "config/config_language.h"
#include "config/config_media.h"
#include "config/config_papers.h"
#include "pal/lengths.h"

namespace {

WORD StoredLength(DWORD length) { return static_cast<WORD>(InTenths(length)); }

MarginRecord::DotMargins InDots(const Margins& margins, LONG resolution) {
    const auto dots = [resolution](DWORD length) {
        return static_cast<SHORT>(HundredthsToDots(static_cast<LONG>(length), resolution));
    };
    return {dots(margins.left), dots(margins.top), dots(margins.right), dots(margins.bottom)};
}

// A paper that Windows doesn't know is found by its size.
MarginRecord::SizeRange SizesOf(const PrinterConfiguration& configuration, LONG standard) {
    // Only DMPAPER_USER itself has a range, from the smallest to the largest custom size. A code
    // above it has one fixed size, so minimum and maximum are equal: 210 by 297 mm gives 2100,
    // 2100, 2970, 2970.
    if (ConfigGetStandardPaperId(configuration, standard) == DMPAPER_USER)
        return {StoredLength(ConfigGetMinCustomPaperWidth(configuration)),
                StoredLength(ConfigGetMaxCustomPaperWidth(configuration)),
                StoredLength(ConfigGetMinCustomPaperHeight(configuration)),
                StoredLength(ConfigGetMaxCustomPaperHeight(configuration))};
    const WORD width = StoredLength(ConfigGetStandardPaperWidth(configuration, standard));
    const WORD length = StoredLength(ConfigGetStandardPaperHeight(configuration, standard));
    return {width, width, length, length};
}

bool HasSizes(const MarginRecord& record) { return (record.papers[0] & 0x80) != 0; }

// A code below 256 sets its own bit: 9 (A4) goes to byte 9 / 8 = 1 as 0x80 >> 1 = 0x40. Larger
// codes would lie beyond the 32 bytes, so they set the bit of code 0 and are told by their sizes.
// A record has room for one range, so the caller must not add a second such paper.
void AddPaper(MarginRecord& record, const PrinterConfiguration& configuration, LONG standard) {
    LONG id = ConfigGetStandardPaperId(configuration, standard);
    if (id >= DMPAPER_USER) {
        record.sizes = SizesOf(configuration, standard);
        id = 0;
    }
    record.papers[id / 8] |= 0x80 >> id % 8;
}

}  // namespace

std::vector<MarginRecord> MakeMarginRecords(const PrinterConfiguration& configuration) {
    const LONG resolution =
        ConfigGetResolutionWindowsValue(configuration, ConfigGetResolutionDefaultOption(configuration));
    std::vector<MarginRecord> records;
    for (LONG standard = 0; standard < ConfigGetStandardPaperCount(configuration); ++standard) {
        const auto marginsOf = [&](SHORT orientation) {
            return InDots(ConfigGetStandardMediaSizeMargins(configuration, standard, orientation), resolution);
        };
        const auto portrait = marginsOf(DMORIENT_PORTRAIT), landscape = marginsOf(DMORIENT_LANDSCAPE);
        const bool needsSizes = ConfigGetStandardPaperId(configuration, standard) >= DMPAPER_USER;
        // Only the last record is tried, so papers with equal margins stay apart when another
        // record lies between them. Two papers that both need sizes cannot share, because the
        // second range would replace the first.
        if (portrait == landscape && !records.empty() && records.back().orientation == kBothOrientations &&
            records.back().margins == portrait && !(needsSizes && HasSizes(records.back()))) {
            AddPaper(records.back(), configuration, standard);
            continue;
        }

        // The new record starts out all zero, which AddPaper relies on when it sets single bits.
        MarginRecord& record = records.emplace_back();
        AddPaper(record, configuration, standard);
        // Margins in dots mean nothing without the resolution they were converted at.
        record.resolution = static_cast<WORD>(resolution);
        record.orientation = portrait == landscape ? kBothOrientations : DMORIENT_PORTRAIT;
        record.margins = portrait;
        if (portrait == landscape) continue;
        records.push_back(record);
        // The push_back may have moved the records and left the reference above dangling, so the
        // copy is reached through back(). It keeps the papers and sizes of the portrait record.
        records.back().orientation = DMORIENT_LANDSCAPE;
        records.back().margins = landscape;
    }
    // The last record keeps its zero, which ends the list. With i + 1 on the left, an empty list
    // does not wrap around below zero.
    for (size_t i = 0; i + 1 < records.size(); ++i)
        records[i].anotherFollows = 1;
    return records;
}

std::vector<PaperSizeEntry> MakePaperSizes(const PrinterConfiguration& configuration) {
    std::vector<PaperSizeEntry> sizes;
    if (!ConfigGetStandardPaperCount(configuration)) return sizes;
    for (LONG paper = 0; paper < ConfigGetPaperCount(configuration); ++paper)
        if (const LONG id = ConfigGetPaperIdAt(configuration, paper); id > DMPAPER_USER)
            sizes.push_back({static_cast<WORD>(id), StoredLength(ConfigGetPaperWidthAt(configuration, paper)),
                             StoredLength(ConfigGetPaperHeightAt(configuration, paper))});
    return sizes;
}

std::vector<StdPaperEntry> MakeStdPapers(const PrinterConfiguration& configuration) {
    std::vector<StdPaperEntry> papers;
    if (!ConfigIsPcl5Output(configuration) && !ConfigIsPcl6Output(configuration)) return papers;
    for (LONG standard = 0; standard < ConfigGetStandardPaperCount(configuration); ++standard) {
        const LONG id = ConfigGetStandardPaperId(configuration, standard);
        const LONG code = ConfigGetStandardPaperPclCode(configuration, standard);
        // A negative printer code drops the paper, while 0 counts as a code.
        if (id < DMPAPER_USER && code >= 0) papers.push_back({static_cast<WORD>(id), static_cast<WORD>(code)});
    }
    return papers;
}

std::string MakePaperNames(const PrinterConfiguration& configuration) {
    constexpr size_t kLongest = 14;  // that the render module takes
    std::string names;
    for (LONG standard = 0; standard < ConfigGetStandardPaperCount(configuration); ++standard) {
        const WORD id = static_cast<WORD>(ConfigGetStandardPaperId(configuration, standard));
        const std::string name = ConfigCopyStandardPaperPdlString(configuration, standard);
        if (name.empty() || name.size() > kLongest) continue;  // a part of a name would name nothing, or another paper
        // Paper 9 with the name "A4" becomes the bytes 09 00 41 34 00. As there are zeros inside,
        // the length must come from the string's size and not from a search for a NUL.
        names.append(reinterpret_cast<const char*>(&id), sizeof id).append(name).push_back('\0');
    }
    return names;
}
