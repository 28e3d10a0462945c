// Page exceptions of raster output and the XPS pipeline: up to three styles, each with the pages that it is for. Other
// output has a list of inserted pages in their place.
#pragma once

#include <algorithm>
#include <array>
#include <span>
#include <vector>

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

enum ExceptionType : BYTE {
    ExceptionNone = 0,
    ExceptionMedia = 1,        // printed on another medium
    ExceptionSheetBefore = 2,  // a blank sheet before the pages
    ExceptionSheetAfter = 3,
    ExceptionOverlay = 5,
    ExceptionWatermark = 6,
};

// The pages that a style is for.
enum ExceptionUsage : BYTE {
    ExceptionListedPages = 0,
    ExceptionOddPages = 1,
    ExceptionEvenPages = 2,
    ExceptionOtherPages = 3,  // all but the listed ones
};
constexpr bool HasPageList(LONG usage) { return usage != ExceptionOddPages && usage != ExceptionEvenPages; }

constexpr WORD kStyleHead = 4;             // bytes that every style has
constexpr BYTE kOpaque = 255;              // as StyleWMAlpha
constexpr BYTE kRasterOverlayUnder = 128;  // as StyleOverlayUnder outside the XPS pipeline, where no record holds it

// A style as it is worked with. In the settings the record is as long as it says: what its type lacks isn't there, and
// file names go on after these bytes.
struct ExceptionStyle {
    Packed<WORD> length;  // bytes of the record
    BYTE StyleType;       // ExceptionType
    BYTE StyleUsage;      // ExceptionUsage
    union {
        struct {
            Packed<SHORT> StyleBin;  // input-bin id
            Packed<SHORT> StyleMediaIndex;
            Packed<SHORT> StylePaperSize;    // not of ExceptionMedia; -1 for the page's own
            Packed<SHORT> StylePaperLength;  // 0.1 mm
            Packed<SHORT> StylePaperWidth;   // 0.1 mm
        } sheet;
        struct {
            BYTE StyleOverlayUnder;  // under the page
            BYTE reserved;
            PackedText<13> StyleOverlayFile;  // XPS pipeline only
        } overlay;
        struct {
            BYTE StyleWMOver;  // over the page
            BYTE StyleWMPlacement;
            Packed<LONG> StyleWMPositionX;
            Packed<LONG> StyleWMPositionY;
            Packed<LONG> StyleWMWidth;
            Packed<LONG> StyleWMLength;
            Packed<SHORT> StyleWMResolution;
            BYTE StyleWMAlpha;
            BYTE fileName[3];           // its beginning
            Packed<LONG> recordNumber;  // of the watermark in its list, -1 for none; only here, not in the settings
        } watermark;
    };
};
static_assert(sizeof(ExceptionStyle) == 32 && alignof(ExceptionStyle) == 1);

constexpr size_t kOverlayFileOffset = 6;
constexpr size_t kWatermarkFileOffset = 25;

struct ExceptionBlock {
    BYTE BlockStyleIndex;
    BYTE BlockPageCount;
    Packed<WORD> BlockPage[8];
};
static_assert(sizeof(ExceptionBlock) == 18 && alignof(ExceptionBlock) == 1);

constexpr size_t BlockLength(BYTE pageCount) { return 2 + sizeof(WORD) * pageCount; }

// The records of the settings one after another, styles first. They say themselves how long they are: whatever they
// say, nothing beyond the area is read or written.
class ExceptionCursor {
  public:
    explicit ExceptionCursor(ExceptionInfo& info) : _rest(info.records) {}

    bool holds(size_t size) const { return size <= _rest.size(); }
    bool skip(size_t size);  // false when the record ends beyond the area; nothing is left then

    // The record's first bytes. What lies beyond the area is zero, and is not written.
    template <typename Record>
    Record peek() const {
        Record record;
        std::memset(&record, 0, sizeof record);
        std::memcpy(&record, _rest.data(), std::min(sizeof record, _rest.size()));
        return record;
    }
    void poke(const void* record, size_t size) { std::memcpy(_rest.data(), record, std::min(size, _rest.size())); }

    // A file name in the record, which ends with the record when no NUL does it.
    WideText fileName(size_t offset, size_t recordLength) const;

  private:
    std::span<BYTE> _rest;
};

bool HasPageExceptions(const PrinterConfiguration& configuration);  // raster output and the XPS pipeline
bool HasExceptionOverlayUnder(const PrivateDevmode& settings);      // of raster output

// The record as it stands in the settings. Only an overlay of the XPS pipeline and a watermark have a file name.
std::vector<BYTE> PackStyle(const ExceptionStyle& style, WideView fileName, bool xpsPipeline);

struct PageExceptions {
    std::array<ExceptionStyle, 3> styles;
    std::array<ExceptionBlock, 3> blocks;  // by the number of their style
    SHORT watermarkCount;                  // styles with a watermark
};

// All empty when the settings have none.
PageExceptions DevmodeUnpackExceptionInfo(const PrivateDevmode& settings, std::span<const WatermarkRecord> watermarks,
                                          bool xpsPipeline);

// The first watermark with this overlay file or text; -1 for none.
LONG WatermarkFindByName(std::span<const WatermarkRecord> watermarks, WideView name);
