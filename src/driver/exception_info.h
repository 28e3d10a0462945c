// Page exceptions of raster output and the XPS pipeline: up to three styles, each with the pages that it is for. Other
// output has a list of inserted pages in their place.
#pragma once

#include <array>
#include <span>

#include "config/watermark_record.h"
#include "driver/devmode.h"

enum ExceptionType : BYTE {
    ExceptionNone = 0,
    ExceptionMedia = 1,        // printed on another medium
    ExceptionSheetBefore = 2,  // a blank sheet before the pages
    ExceptionSheetAfter = 3,
    ExceptionOverlay = 5,
    ExceptionWatermark = 6,
};

// A style as it is worked with. In the settings the record is as long as it says: what its type lacks isn't there, and
// file names go on behind these bytes.
struct ExceptionStyle {
    Packed<WORD> length;  // bytes of the record
    BYTE StyleType;       // ExceptionType
    BYTE StyleUsage;      // 0 the listed pages, 1 odd pages, 2 even pages, 3 all but the listed ones
    union {
        struct {
            Packed<WORD> StyleBin;  // input-bin id
            Packed<WORD> StyleMediaIndex;
            Packed<SHORT> StylePaperSize;   // not of ExceptionMedia; -1 for the page's own
            Packed<WORD> StylePaperLength;  // 0.1 mm
            Packed<WORD> StylePaperWidth;   // 0.1 mm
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
            BYTE reserved[3];           // the file name begins here
            Packed<LONG> recordNumber;  // of the watermark in its list, -1 for none; only here, not in the settings
        } watermark;
    };
};
static_assert(sizeof(ExceptionStyle) == 32 && alignof(ExceptionStyle) == 1);

struct ExceptionBlock {
    BYTE BlockStyleIndex;
    BYTE BlockPageCount;
    Packed<WORD> BlockPage[8];
};
static_assert(sizeof(ExceptionBlock) == 18 && alignof(ExceptionBlock) == 1);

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
