// The names of page exceptions, for their writers and their readers. Features and parameters end with the number of
// their exception.
#pragma once

#include "driver/devmode/exception_info.h"
#include "printticket/features/watermark_parts.h"

namespace ExceptionNames {

struct Kind {
    QName feature;
    ExceptionType type;
    DWORD text = 0;
};
inline constexpr Kind kKinds[] = {
    {"DocumentMediaException"_qim, ExceptionMedia, IDS_PT_EXCEPTION_MEDIA},
    {"DocumentBlankSheetException"_qim, ExceptionSheetBefore},
    {"DocumentWatermarkException"_qim, ExceptionWatermark},
    {"DocumentOverlayException"_qim, ExceptionOverlay, IDS_PT_EXCEPTION_OVERLAY},
};

// The pages that an exception is for
inline constexpr QName kUsage = "ExceptionUsage"_qim;
inline constexpr QName kPages = "Pages"_qim;
inline constexpr OptionRow kUsages[] = {
    {"SpecifiedPages"_qim, ExceptionListedPages, IDS_PT_SPECIFIED_PAGES},
    {"NotSpecifiedPages"_qim, ExceptionOtherPages, IDS_PT_NOT_SPECIFIED_PAGES},
    {"OddPages"_qim, ExceptionOddPages, IDS_PT_ODD_PAGES},
    {"EvenPages"_qim, ExceptionEvenPages, IDS_PT_EVEN_PAGES},
};

// Blank sheets
inline constexpr OptionRow kSheetPlaces[] = {
    {"BeforeExceptionPages"_qim, ExceptionSheetBefore, IDS_PT_EXCEPTION_BLANK_BEFORE},
    {"AfterExceptionPages"_qim, ExceptionSheetAfter, IDS_PT_EXCEPTION_BLANK_AFTER},
};

// Watermarks. None is scaled to the page, and their layers are by whether they lie over it.
inline constexpr QName kTextOption = "Text"_qim, kImageOption = "Image"_qim;
inline constexpr auto kWatermarkPlacements = std::span(kPlacements).first<std::size(kPlacements) - 1>();
inline constexpr OptionRow kWatermarkLayers[] = {{"Overlay"_qim, true}, {"Underlay"_qim, false}};

}  // namespace ExceptionNames
