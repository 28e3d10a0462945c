/*
 * Changes a settings record in place until its fields agree with one printer's configuration.
 * DevmodeFit runs every step for a merge, while DevmodeFitChangedFields uses only the paper and
 * resolution steps and skips the paper where nothing disagrees. The steps share no state but the
 * record, so a later one sees what an earlier one has written. DevmodeApplyCustomSizeTarget stands
 * apart from both and turns a custom paper into a scaling onto another one.
 */
#include "driver/devmode/devmode_fit.h"

#include <algorithm>

#include "config/config_features.h"
#include "config/config_language.h"
#include "config/config_media.h"
#include "config/config_papers.h"
#include "config/config_watermarks.h"
#include "config/paper_dimensions.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/devmode/watermark_list.h"
#include "driver/devmode/watermark_output.h"
#include "pal/lengths.h"

namespace {

void FitPaper(DEVMODEW& pub, const PrinterConfiguration& configuration) {
    pub.dmFields |= DM_PAPERLENGTH | DM_PAPERWIDTH;
    // Codes between the last Windows paper and DMPAPER_USER, such as 200, name no paper.
    const bool isUnknown = pub.dmPaperSize > DMPAPER_LAST && pub.dmPaperSize < DMPAPER_USER;
    const bool isUnmeasured = pub.dmPaperSize == DMPAPER_USER && (!pub.dmPaperWidth || !pub.dmPaperLength);
    if (isUnknown || isUnmeasured) pub.dmPaperSize = LocaleGetDefaultPaperSize();
    // Comes after the code has been replaced, so that the new paper gets its own lengths. For all
    // codes but DMPAPER_USER the code wins over the lengths in the record.
    if (pub.dmPaperSize != DMPAPER_USER) SetPaperDimensions(pub, configuration);
    // A paper of 2970 by 2100 becomes 2100 by 2970; dmOrientation is not touched.
    if (pub.dmPaperWidth > pub.dmPaperLength) std::swap(pub.dmPaperWidth, pub.dmPaperLength);
}

// The driver's pages store a wide paper as it is, a merge holds it upright.
bool HasPaperSize(const DEVMODEW& settings, const PrinterConfiguration& configuration) {
    const PaperDimensions paper = GetPaperDimensions(configuration, settings.dmPaperSize);
    return std::minmax<LONG>({settings.dmPaperWidth, settings.dmPaperLength}) ==
           std::minmax<LONG>({paper.width, paper.length});
}

// A media type chosen in place of a bin.
void FitMedia(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    DEVMODEW& pub = settings.pub;
    // Bin 2003 stands for the media type with index 3. Lower numbers are real bins and leave the
    // media type alone.
    if (pub.dmDefaultSource < kFirstMediaTypeBin || !HasMediaTypes(configuration)) return;
    const SHORT media = ConfigMediaTypeIndexToValue(configuration, pub.dmDefaultSource - kFirstMediaTypeBin);
    settings.priv.sMediaTypeIndex = media;
    if ((pub.dmFields & DM_DEFAULTSOURCE) && (pub.dmFields & DM_MEDIATYPE)) pub.dmMediaType = media;
}

// The user may have deleted or changed the watermark since, and it has one overlay file for colour and one without.
void FitWatermark(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    PrivateDevmode& priv = settings.priv;
    if (!priv.ulWMType) return;
    // On the XPS pipeline the settings describe the watermark themselves, whoever has given it to them.
    if (ConfigIsXpsPipeline(configuration) && !(priv.ulWMType & WatermarkFlag::overlayFile)) return;
    const auto watermarks = ConfigGetWatermarks(configuration);
    const LONG index = WatermarkFindRecord(watermarks, priv);
    if (index < 0) {
        // Not finding the watermark proves nothing while the list counts as unread, so it is kept
        // then. It is also kept on printers without colour.
        if (ConfigIsColorCapable(configuration) && !configuration.unread.watermarks) priv.ulWMType = 0;
    } else if (priv.ulWMType & WatermarkFlag::overlayFile) {
        NameWatermarkOverlay(priv, watermarks[index], settings.pub.dmColor == DMCOLOR_COLOR);
        // Without a file name there is no overlay to print, so the watermark is switched off.
        if (!*priv.wcWMFileName) priv.ulWMType = 0;
    }
}

void FitColor(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    DEVMODEW& pub = settings.pub;
    if (!ConfigIsColorCapable(configuration)) {
        pub.dmFields &= ~kColorFields;
        pub.dmColor = 0;
        pub.dmICMMethod = pub.dmICMIntent = 0;
        return;
    }
    pub.dmFields |= kColorFields;
    // Whatever is not plainly monochrome counts as colour, 0 included, and a forced colour mode
    // overrides even monochrome.
    if (pub.dmColor != DMCOLOR_MONOCHROME || settings.priv.ulColorMode == ColorMode::forced)
        pub.dmColor = DMCOLOR_COLOR;
    // kColorFields has just set this flag too; it may stay only if there is a media type to go
    // with it.
    if (!pub.dmMediaType) pub.dmFields &= ~DM_MEDIATYPE;
}

bool HasResolution(const DEVMODEW& settings, const PrinterConfiguration& configuration, LONG option) {
    // On the XPS pipeline the horizontal value is the Windows value as well: an option of 1200 by
    // 600 dots with the Windows value 600 matches settings of 600 by 600.
    return settings.dmYResolution == ConfigGetResolutionWindowsValue(configuration, option) &&
           settings.dmYResolution == ConfigGetResolutionY(configuration, option) &&
           PrintQuality(settings).horizontal == PrintQuality(configuration, option).horizontal;
}

// -1 for none.
LONG FindResolution(const DEVMODEW& settings, const PrinterConfiguration& configuration) {
    for (LONG option = 0; option < ConfigGetResolutionOptionCount(configuration); ++option)
        if (settings.dmPrintQuality == ConfigGetResolutionX(configuration, option) &&
            settings.dmYResolution == ConfigGetResolutionY(configuration, option))
            return option;
    return -1;
}

// Lengths in dots keep their size on the paper.
void FitResolution(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    DEVMODEW& pub = settings.pub;
    PrivateDevmode& priv = settings.priv;
    LONG option = priv.extension.sResolution;
    // The stored option is tried first, so it stays when several options have the same dots; the
    // search would return the first of them.
    if (!HasResolution(pub, configuration, option)) option = FindResolution(pub, configuration);
    if (option < 0) {
        option = ConfigGetResolutionDefaultOption(configuration);
        PrintQuality(configuration, option).store(pub);
    }
    // Also where the option stands: settings made for another printer may have it, but measure in that one's dots.
    const LONG resolution = ConfigGetResolutionWindowsValue(configuration, option);
    if (!resolution) return;  // the description names none
    // Needs the old ulResolution, so the new one is stored afterwards. Settings made at 600 for a
    // printer at 1200 have a margin of 100 turned into 200. Fitting them again changes nothing, as
    // both resolutions are then equal.
    ResolutionChange{priv.ulResolution, static_cast<DWORD>(resolution)}.rescaleAll(priv, configuration);
    priv.extension.sResolution = option;
    priv.ulResolution = resolution;
}

void FitDuplex(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    DEVMODEW& pub = settings.pub;
    if (!ConfigSupportsDuplex(configuration)) {
        pub.dmFields &= ~DM_DUPLEX;
        pub.dmDuplex = DMDUP_SIMPLEX;
        settings.priv.sBookletPrint = 0;
        return;
    }
    // Settings that don't name duplex take the printer's default instead of whatever dmDuplex
    // holds.
    if (!(pub.dmFields & DM_DUPLEX)) {
        pub.dmFields |= DM_DUPLEX;
        pub.dmDuplex = DevmodeReadPrinterDefault(configuration).pub.dmDuplex;
    }
    // A booklet overrides the duplex and collation that were asked for.
    if (settings.priv.sBookletPrint) {
        pub.dmDuplex = DMDUP_HORIZONTAL;
        pub.dmCollate = DMCOLLATE_TRUE;
    } else if (!pub.dmDuplex) {
        // 0 is no duplex mode; it may also have come from the printer's default above.
        pub.dmDuplex = DMDUP_SIMPLEX;
    }
}

}  // namespace

void DevmodeFit(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    FitPaper(settings.pub, configuration);
    FitMedia(settings, configuration);
    // Runs after the media step, which looks at the DM_MEDIATYPE flag as it came in, and before
    // the watermark step, which picks the overlay file by the final dmColor.
    FitColor(settings, configuration);
    FitWatermark(settings, configuration);
    FitResolution(settings, configuration);
    SetCollationVariable(settings.priv, configuration);
    FitDuplex(settings, configuration);
    DevmodeFinalHook(settings, configuration);
}

void DevmodeFitChangedFields(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    DEVMODEW& pub = settings.pub;
    const bool isOfPrinter =
        !IsOwnSize(pub.dmPaperSize) && ConfigFindPaperIndexById(configuration, pub.dmPaperSize) >= 0;
    // FitPaper would turn a wide paper upright, so it is called only when the lengths really
    // differ, whichever way round they are stored.
    if (isOfPrinter && !HasPaperSize(pub, configuration)) FitPaper(pub, configuration);
    FitResolution(settings, configuration);
}

bool DevmodeApplyCustomSizeTarget(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    const SHORT target = ConfigGetCustomSizeDefaultPaperId(configuration, settings.pub.dmPaperSize);
    PrivateDevmode& priv = settings.priv;
    // A target below 1 means that the paper stands for no other. Settings that already fit the
    // page to a paper keep their choice, but a zoom is replaced. A second call therefore returns
    // false.
    if (target < 1 || Scaling::IsFit(priv.sScale) || priv.sScale == Scaling::otherFit) return false;
    const PaperDimensions paper = GetPaperDimensions(configuration, target);
    priv.sScale = Scaling::fitCentered;
    priv.sScaleTarget = target;
    priv.sTargetWidth = paper.width;
    priv.sTargetLength = paper.length;
    return true;
}
