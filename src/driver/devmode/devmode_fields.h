// Fields of the settings that depend on the printer and are filled alike wherever settings are made or mended.
#pragma once

#include <algorithm>

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// What dmFields has for every printer, and what colour adds.
constexpr DWORD kBasicFields = DM_ORIENTATION | DM_PAPERSIZE | DM_PAPERLENGTH | DM_PAPERWIDTH | DM_COPIES |
                               DM_DEFAULTSOURCE | DM_PRINTQUALITY | DM_YRESOLUTION | DM_TTOPTION | DM_COLLATE;
constexpr DWORD kColorFields = DM_COLOR | DM_ICMMETHOD | DM_ICMINTENT | DM_MEDIATYPE;

// Applications that were written before there were private parts count the driver's as public.
constexpr bool HasDriverSize(const DEVMODEW& settings) {
    return settings.dmSize + settings.dmDriverExtra == sizeof(DriverDevmode) &&
           (settings.dmSize == sizeof(DEVMODEW) || settings.dmDriverExtra == 0);
}

// A record of another driver, or an application's own: the driver's private part isn't behind it.
constexpr bool IsForeign(const DEVMODEW& settings) {
    constexpr size_t kShortest = offsetof(DEVMODEW, dmFormName);  // what is shorter tells nothing
    return settings.dmSize >= kShortest && !HasDriverSize(settings);
}

// Takes over the named ones of the fields that every printer understands. dmFields stays as it is.
void CopyCommonFields(const DEVMODEW& from, DWORD fields, DEVMODEW& to);

// The papers that Windows knows, and the driver's own.
constexpr bool IsPaperCode(SHORT code) { return (code >= 1 && code <= DMPAPER_LAST) || code >= DMPAPER_USER; }

// A user's own sizes and forms. Another user may have others under these numbers, so the settings' lengths count.
constexpr bool IsOwnSize(SHORT code) { return code == DMPAPER_USER || code >= kFirstCustomPaperId; }

// In percent: dmScale, and sScaleTarget of a zoom, which goes further on raster printers.
struct ScaleRange {
    SHORT smallest;
    SHORT largest;

    // The nearest scale to what another program asks for; 100 where that is none.
    constexpr SHORT nearest(LONG percent) const {
        return percent <= 0 ? SHORT{100} : static_cast<SHORT>(std::clamp<LONG>(percent, smallest, largest));
    }
};
constexpr ScaleRange kScales = {25, 400};
constexpr ScaleRange ZoomRange(bool isRaster) { return isRaster ? ScaleRange{20, 500} : kScales; }

// Bins from here on stand for media types: 2000 for the first one.
constexpr SHORT kFirstMediaTypeBin = 2000;

LONG GenericFeaturesInSettings(const PrinterConfiguration& configuration);  // as many as sGenericFeature has room for

// What the user has typed for a feature that takes a text. Its value in the settings is not an option then: -1 stands
// for the first of the texts, -2 for the second.
std::string_view GenericFeatureText(const DevmodeExtension& settings, LONG feature);
void SetGenericFeatureText(DevmodeExtension& settings, LONG feature, WideView text);  // cut to fit

bool HasTrays(const PrinterConfiguration& configuration);
bool HasMediaTypes(const PrinterConfiguration& configuration);
bool HasHalftones(const PrinterConfiguration& configuration);  // of its own: monochrome printers driven in PCL 5

// The whole path where it fits; users of the field need at least the file's name.
void SetDescriptionPath(DevmodeExtension& settings, const PrinterConfiguration& configuration);
void SetPaperDimensions(DEVMODEW& settings, const PrinterConfiguration& configuration);  // those of its paper code
void SetCollationVariable(PrivateDevmode& settings, const PrinterConfiguration& configuration);
void RemoveInsertedPages(PrivateDevmode& settings, const PrinterConfiguration& configuration);

// dmPrintQuality and dmYResolution for a resolution option. The XPS pipeline knows square resolutions only.
struct PrintQuality {
    SHORT horizontal;
    SHORT vertical;

    explicit PrintQuality(const DEVMODEW& settings);
    PrintQuality(const PrinterConfiguration& configuration, LONG option);
    void store(DEVMODEW& settings) const;
    bool operator==(const PrintQuality&) const = default;
};

// Lengths in dots keep their size on the paper when the resolution changes. Fractions are dropped. Where the former
// resolution is not known, which is 0, they stay as they are.
struct ResolutionChange {
    DWORD from;
    DWORD to;

    template <typename... Dots>
    void rescale(Dots&... lengths) const {
        if (from) ((lengths = static_cast<Dots>(LONGLONG{lengths} * to / from)), ...);
    }
    void rescaleWatermark(PrivateDevmode& settings, const PrinterConfiguration& configuration) const;
    void rescaleMargins(PrivateDevmode& settings) const;  // with those of booklets, and the shift for binding
    void rescaleAll(PrivateDevmode& settings, const PrinterConfiguration& configuration) const;
};
