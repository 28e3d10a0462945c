#include <span>

#include "config/config_color.h"
#include "config/config_features.h"
#include "config/config_fonts.h"
#include "config/config_language.h"
#include "config/config_media.h"
#include "config/model/bin_ids.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/devmode/devmode_rules.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/devmode/exception_info.h"

namespace {

// Peers find the parts of the extension by these offsets, and settings belong to one printer description.
bool HasDriverShape(const PrinterConfiguration& configuration, PrivateDevmode& settings) {
    constexpr SHORT kExceptionInfo = offsetof(DevmodeExtension, exceptionInfo);
    const SHORT offset = settings.sExceptionInfoOffset;
    if (settings.ulVersion != kPrivateVersion ||
        settings.sOverlayDirOffset != offsetof(DevmodeExtension, zuTicketLocation) ||
        settings.sGenColorCmdOffset != offsetof(DevmodeExtension, ColorCommand) ||
        !(OneOf(offset, 0, kExceptionInfo) || (offset == -kExceptionInfo && !HasPageExceptions(configuration))))
        return false;

    DevmodeExtension& extension = settings.extension;
    const WideText path = ConfigGetDescriptionPath(configuration);
    if (!IsTerminated(extension.tcCfgFileName) || FileNameOf(extension.tcCfgFileName) != FileNameOf(path)) return false;
    if (extension.tcCfgFileName != path) SetDescriptionPath(extension, configuration);
    return IsTerminated(extension.zuTicketLocation);
}

// Which settings matter depends on others, as they were found.
using Found = const PrivateDevmode&;

bool IsScale(LONG scale) {
    using namespace Scaling;
    return OneOf(scale, none, zoom, zoomCentered, fit, fitCentered, actualSize, actualSizeCentered, otherWithPaper6,
                 otherWithPaper128, otherFit, otherWithoutTarget);
}
bool IsZoom(const PrinterLimits& printer, LONG percent) {
    const ScaleRange zooms = ZoomRange(ConfigIsImageOutput(printer.configuration));
    return Within(percent, zooms.smallest, zooms.largest);
}
bool HasZoom(Found found) { return Scaling::IsZoom(found.sScale); }
bool HasTargetPaper(Found found) {
    return IsScale(found.sScale) && !HasZoom(found) && !OneOf(found.sScale, Scaling::none, Scaling::otherWithoutTarget);
}

bool HasSeveralPages(Found found) { return PagesPerSheetOf(found) >= 2; }

bool IsOutputOrder(SHORT order) {
    using namespace OutputOrder;
    return OneOf(order, normal, reverse, manualDuplex, manualDuplexBacksReversed, manualDuplexBothReversed) ||
           OneOf(order, 2, 4, 64, 272, 304, 8320);  // only the render module knows these
}

bool IsWatermarkType(DWORD type) {
    using namespace WatermarkFlag;
    return type == 0 || OneOf(type & ~overPage, image, text, text | outline, overlayFile) ||
           OneOf(type, overlayFile | other100, overlayFile | overPage | other200,
                 overlayFile | overPage | other100 | other200);
}
bool HasWatermark(Found found) { return found.ulWMType && IsWatermarkType(found.ulWMType); }
bool HasOverlayMark(Found found) { return HasWatermark(found) && (found.ulWMType & WatermarkFlag::overlayFile); }
bool HasImageMark(Found found) { return HasWatermark(found) && (found.ulWMType & WatermarkFlag::image); }
bool HasTextMark(Found found) { return HasWatermark(found) && (found.ulWMType & WatermarkFlag::text); }

bool IsExtraSheet(SHORT choice) { return OneOf(choice, ExtraSheet::blank, ExtraSheet::printed); }
bool IsSheetChoice(SHORT choice) { return choice == ExtraSheet::none || IsExtraSheet(choice); }
bool HasFrontCover(Found found) { return IsExtraSheet(found.sFrontCover); }
bool HasBackCover(Found found) { return IsExtraSheet(found.sBackCover); }
bool HasSeparators(Found found) { return IsExtraSheet(found.sSeparators); }
bool HasUserMargins(Found found) { return MarginModeOf(found) == MarginMode::user; }
bool HasOverlay(Found found) { return Within(found.sOverlay, OverlayMode::create, OverlayMode::last); }
bool HasInserts(Found found) { return Within(found.sInsertPages, 1, 5); }
bool HasPoster(Found found) { return Within(found.sPosterX, 1, 5) && Within(found.sPosterY, 1, 5); }

bool IsSheetBin(SHORT bin) { return Within(bin, 1, 15) || bin >= 256; }
bool IsOutputBin(const PrinterLimits& printer, SHORT option) {
    const LONG count = ConfigGetOutputBinOptionCount(printer.configuration);
    return count ? option < count : option == 0;
}
LONG AtLeast0(LONG option) { return std::max<LONG>(option, 0); }

constexpr DevmodeRule<PrivateDevmode> kRules[] = {
    // Fonts
    {RULE(s.ulResFontOffset <= printer.descriptionSize(), s.ulNumResFonts = s.ulResFontOffset = 0)},
    {RULE(OneOf(s.sBitmapFonts, FontDownload::outlines, FontDownload::bitmaps),
          s.sBitmapFonts = FontDownload::outlines)},
    {RULE(OneOf(s.sDoNotReportFonts, 0, 1), s.sDoNotReportFonts = 0)},
    {RULE(s.ulNumResFonts == 0 || s.ulNumResFonts == ConfigGetDeviceFontCount(printer.configuration),
          s.ulNumResFonts = ConfigGetDeviceFontCount(printer.configuration))},

    // Halftones
    {RULE(s.ulHalftone == 0 || (s.ulHalftone <= 4 && HasHalftones(printer.configuration)), s.ulHalftone = 0)},
    {RULE(s.ulHalftoneOffset == 0 ||
              (s.ulHalftoneOffset <= printer.descriptionSize() && HasHalftones(printer.configuration)),
          s.ulHalftone = s.ulHalftoneOffset = 0)},
    {RULE(s.ulHalftoneDim == 0 || (OneOf(s.ulHalftoneDim, 8, 16, 32) && HasHalftones(printer.configuration)),
          s.ulHalftone = s.ulHalftoneDim = 0)},
    {RULE(s.ulMemory == 0, s.ulMemory = 0)},

    // Page and scale
    {RULE(Within(s.sRotate180, 0, 2), s.sRotate180 = 0)},
    {RULE(OneOf(s.sCollate, 0, 1), s.sCollate = 0)},
    {RULE(IsScale(s.sScale), s.sScale = Scaling::none)},
    {RULE(IsZoom(printer, s.sScaleTarget), s.sScale = Scaling::none), HasZoom},
    {RULE(printer.hasPaper(s.sScaleTarget, s.sTargetWidth, s.sTargetLength), s.sScale = Scaling::none), HasTargetPaper},
    {RULE(s.sBookletPrint >= 0, s.sBookletPrint = 0)},
    {RULE(OneOf(PagesPerSheetOf(s), 1, 2, 4, 6, 8, 9, 12, 16, 25, 32), s.PagesPerSheet = 1)},
    {RULE(Within(s.sPageBorders, 0, PageBorders::last), s.sPageBorders = PageBorders::none), HasSeveralPages},
    {RULE(PageOrder::IsValid(s.sPageOrder), s.sPageOrder = PageOrder::rightBottom), HasSeveralPages},
    {RULE(s.sPageBorderWidth >= 0, s.sPageBorderWidth = 0), HasSeveralPages},
    {RULE(s.sPageBorderLength >= 0, s.sPageBorderLength = 0), HasSeveralPages},

    // Watermark
    {RULE(IsWatermarkType(s.ulWMType), s.ulWMType = 0)},
    {RULE(Within(s.sWMPages, 0, WatermarkPages::last), s.sWMPages = WatermarkPages::all), HasWatermark},
    {RULE(s.sWMResolution >= 1, s.ulWMType = 0), HasOverlayMark},
    {RULE(IsTerminated(s.wcWMFileName), Clear(s.wcWMFileName); s.ulWMType = 0), HasOverlayMark},
    {RULE(s.ulWMWidth, s.ulWMType = 0), HasOverlayMark},
    {RULE(s.ulWMLength, s.ulWMType = 0), HasOverlayMark},
    {RULE(IsTerminated(s.wcWMFileName), Clear(s.wcWMFileName); s.ulWMType = 0), HasImageMark},
    {RULE(IsTerminated(s.extension.WMString), Clear(s.extension.WMString); s.ulWMType = 0), HasTextMark},
    {RULE(IsTerminated(s.extension.WMFace), Clear(s.extension.WMFace); s.ulWMType = 0), HasTextMark},
    {RULE(s.extension.WMPtSize != 0, s.ulWMType = 0), HasTextMark},
    {RULE(s.extension.WMAngle < 3600, s.ulWMType = 0), HasTextMark},
    {RULE(s.extension.WMColor <= 0xFFFFFF, s.ulWMType = 0), HasTextMark},
    {RULE(OneOf(s.extension.WMBold, 0, 1), s.ulWMType = 0), HasTextMark},
    {RULE(OneOf(s.extension.WMItalic, 0, 1), s.ulWMType = 0), HasTextMark},
    {RULE(s.usWMPlacement <= WatermarkPlacement::scaledToPage, s.usWMPlacement = WatermarkPlacement::center),
     HasWatermark},

    // Covers
    {RULE(IsSheetChoice(s.sFrontCover), s.sFrontCover = ExtraSheet::none)},
    {RULE(printer.hasBin(s.sFrontBin), s.sFrontBin = printer.defaultBin()), HasFrontCover},
    {RULE(printer.hasPaper(s.sFrontPaperSize, s.sFrontWidth, s.sFrontLength), s.sFrontCover = ExtraSheet::none),
     HasFrontCover},
    {RULE(OneOf(s.sFrontPPS, 1, 2, 4, 6, 8, 9, 16), s.sFrontPPS = 1), HasFrontCover},
    {RULE(OneOf(s.sFrontDuplex, 0, 1), s.sFrontDuplex = 1), HasFrontCover},
    {RULE(printer.hasMedia(s.sFrontMediaIndex), s.sFrontCover = ExtraSheet::none), HasFrontCover},
    {RULE(IsSheetChoice(s.sBackCover), s.sBackCover = ExtraSheet::none)},
    {RULE(printer.hasBin(s.sBackBin), s.sBackBin = printer.defaultBin()), HasBackCover},
    {RULE(printer.hasPaper(s.sBackPaperSize, s.sBackWidth, s.sBackLength), s.sBackCover = ExtraSheet::none),
     HasBackCover},
    {RULE(OneOf(s.sBackDuplex, 0, 1), s.sBackDuplex = 1), HasBackCover},
    {RULE(printer.hasMedia(s.sBackMediaIndex), s.sBackCover = ExtraSheet::none), HasBackCover},

    // Separators
    {RULE(IsSheetChoice(s.sSeparators), s.sSeparators = ExtraSheet::none)},
    {RULE(IsSheetBin(s.sSeparatorBin), s.sSeparatorBin = kAnyTray), HasSeparators},
    {RULE(printer.hasPaper(s.sSeparatorPaper, s.sSeparatorWidth, s.sSeparatorLength), s.sSeparators = ExtraSheet::none),
     HasSeparators},
    {RULE(printer.hasMedia(s.sSeparatorMediaIndex), s.sSeparators = ExtraSheet::none), HasSeparators},

    // Margins and job texts
    {RULE(MarginModeOf(s) <= MarginMode::user, s.sMargins = MarginMode::printer)},
    {RULE(printer.hasMargins(s), s.sMargins = s.sMarginLeft = s.sMarginTop = s.sMarginRight = s.sMarginBottom = 0),
     HasUserMargins},
    {RULE(IsTerminated(s.cCollatePJL), Clear(s.cCollatePJL))},
    {RULE(IsTerminated(s.cJobComment), Clear(s.cJobComment))},
    {RULE(IsTerminated(s.cStartJobPJL), Clear(s.cStartJobPJL))},
    {RULE(IsTerminated(s.cEndJobPJL), Clear(s.cEndJobPJL))},
    {RULE(OneOf(s.sNoPJL, 0, 1), s.sNoPJL = 0)},

    // Colour and output
    {RULE(OneOf(s.ulColorMode, ColorMode::monochrome, ColorMode::optional, ColorMode::forced),
          s.ulColorMode = ColorMode::monochrome)},
    {RULE(printer.hasMedia(s.sMediaTypeIndex),
          s.sMediaTypeIndex = ConfigGetDefaultMediaTypeValue(printer.configuration))},
    {RULE(OneOf(s.sBlackText, 0, 1), s.sBlackText = 0)},
    {RULE(OneOf(s.sNumColors, 0, 2, 256), s.sNumColors = 0)},
    {RULE(IsOutputOrder(s.sReverseOrder), s.sReverseOrder = OutputOrder::normal)},
    {RULE(Within(s.sContrast, -100, 100), s.sContrast = 0)},
    {RULE(Within(s.sBrightness, -100, 100), s.sBrightness = 0)},
    {RULE(Within(s.sHalftoneFrequency, 0, 6000), s.sHalftoneFrequency = 0)},
    {RULE(Within(s.sHalftoneAngle, 0, 3600), s.sHalftoneAngle = 0)},
    {RULE(s.sMaxPageFeature >= 0, s.sMaxPageFeature = 0)},

    // Overlays
    {RULE(Within(s.sOverlay, 0, OverlayMode::last), s.sOverlay = OverlayMode::none)},
    {RULE(IsTerminated(s.wcOverlayFile), Clear(s.wcOverlayFile); s.sOverlay = OverlayMode::none), HasOverlay},
    {RULE(IsTerminated(s.wcOverlayFile2), Clear(s.wcOverlayFile2); s.sOverlay = OverlayMode::none), HasOverlay},

    // Colour-correction commands
    {RULE(printer.hasColorCommands(s.sTextHdrOffset, s.sTextHdrLength), s.sTextHdrOffset = s.sTextHdrLength = 0)},
    {RULE(printer.hasColorCommands(s.sImageHdrOffset, s.sImageHdrLength), s.sImageHdrOffset = s.sImageHdrLength = 0)},
    {RULE(printer.hasColorCommands(s.sGraphicsHdrOffset, s.sGraphicsHdrLength),
          s.sGraphicsHdrOffset = s.sGraphicsHdrLength = 0)},
    {RULE(printer.hasColorCommands(s.sTextOffset, s.sTextLength), s.sTextOffset = s.sTextLength = 0)},
    {RULE(printer.hasColorCommands(s.sImageOffset, s.sImageLength), s.sImageOffset = s.sImageLength = 0)},
    {RULE(printer.hasColorCommands(s.sGraphicsOffset, s.sGraphicsLength), s.sGraphicsOffset = s.sGraphicsLength = 0)},
    {RULE(Within(s.sGenColorCmdCount, 0, printer.colorCommandCount()), s.sGenColorCmdCount = 0)},

    // Inserts
    {RULE(Within(s.sInsertPages, 0, 5), s.sInsertPages = 0)},
    {RULE(IsSheetBin(s.sInsertPageBin), s.sInsertPageBin = kAnyTray), HasInserts},
    {RULE(printer.hasPaper(s.sInsertPaper, s.sInsertWidth, s.sInsertLength), s.sInsertPages = 0), HasInserts},
    {RULE(printer.hasMedia(s.sInsertPageMediaIndex), s.sInsertPages = 0), HasInserts},

    // Poster and binding
    {RULE(s.sPosterGrowth != 1 && Within(s.sPosterGrowth, 0, kLargestPosterGrowth), s.sPosterGrowth = 0)},
    {RULE(Within(s.sPosterX, 0, 5), s.sPosterX = 0)},
    {RULE(Within(s.sPosterY, 0, 5), s.sPosterY = 0)},
    {RULE(OneOf(s.sPosterOrient, 1, 2), s.sPosterOrient = 1), HasPoster},
    {RULE(s.usBindingMode <= 7 || s.usBindingMode == 256, s.usBindingMode = 0)},

    {RULE(s.extension.sProfile >= 0, s.extension.sProfile = 0)},
    {RULE(s.extension.sScreen >= 0, s.extension.sScreen = 0)},
};

constexpr DevmodeRule<DevmodeExtension> kOptionRules[] = {
    {RULE(IsOutputBin(printer, s.sOutput),
          s.sOutput = AtLeast0(ConfigGetOutputBinDefaultOption(printer.configuration)))},
    {RULE(OneOf(s.metric, 0, 1), s.metric = 0)},
    {RULE(OneOf(s.bHTUser, 0, 1), s.bHTUser = 0)},
    {RULE(Within(s.sColorCorrection, 0, AtLeast0(ConfigGetColorCorrectionOptionCount(printer.configuration) - 1)),
          s.sColorCorrection = AtLeast0(ConfigGetColorCorrectionDefaultOption(printer.configuration)))},
    {RULE(Within(s.sResolution, 0, ConfigGetResolutionOptionCount(printer.configuration)),
          s.sResolution = ConfigGetResolutionDefaultOption(printer.configuration))},
};

constexpr DevmodeRule<DevmodeExtension> kMarkRules[] = {
    {RULE(Within(s.sWMTransparency, 0, 100), s.sWMTransparency = 50)},
    {RULE(Within(s.szWMScale.cx, 0, 10000), s.szWMScale.cx = 100)},
    {RULE(Within(s.szWMScale.cy, 0, 10000), s.szWMScale.cy = s.szWMScale.cx)},
};

constexpr DevmodeRule<DevmodeExtension> kAddressRules[] = {
    {RULE(s.tcUvmPrinterAddress.isTerminated(), s.tcUvmPrinterAddress.set({}))},
};

bool CheckColorCommands(const PrinterLimits& printer, DevmodeExtension& settings, Repairs& repairs) {
    for (ColorCommandRange& command : settings.ColorCommand) {
        if (printer.hasColorCommands(command.sColorCmdOffset, command.sColorCmdLength & ~kColorCommandMarks)) continue;
        command = {};
        if (!repairs.count()) return false;
    }
    return true;
}

bool CheckGenericFeatures(const PrinterConfiguration& configuration, DevmodeExtension& settings, Repairs& repairs) {
    const LONG count = GenericFeaturesInSettings(configuration);
    for (LONG n = 0; n < count; ++n) {
        SHORT& option = settings.sGenericFeature[n];
        const LONG options = ConfigGetGenericFeatureOptionCount(configuration, n);
        const bool isText = options == 1;
        if (isText ? Within(option, -8, -1) : Within(option, 0, options)) continue;
        option = isText ? -1 : 0;
        if (!repairs.count()) return false;
    }
    for (auto& text : settings.cGenericFeature) {
        char& last = text[std::size(text) - 1];
        if (!last) continue;
        last = 0;
        if (!repairs.count()) return false;
    }
    return true;
}

// Returns the number of repairs.
int ClampColorCorrectionSlots(const PrinterConfiguration& configuration, const WCHAR* kind, SHORT (&slots)[4]) {
    const DescriptionModel& model = configuration.model;
    int repairs = 0;
    for (LONG n = 0; n < 4 && repairs < 3; ++n) {
        const bool exists = ModelGetObjectColorCorrection(model, kind, n);
        if (Within(slots[n], 0, exists ? ModelGetObjectColorCorrectionOptionCount(model, kind, n) : 0)) continue;
        slots[n] = exists ? ModelGetObjectColorCorrectionDefaultOption(model, kind, n) : 0;
        ++repairs;
    }
    return repairs;
}

bool CheckColorCorrection(const PrinterConfiguration& configuration, DevmodeExtension& settings, Repairs& repairs) {
    const std::pair<const WCHAR*, SHORT(&)[4]> kinds[] = {{objects::text, settings.sTextFeature},
                                                          {objects::image, settings.sImageFeature},
                                                          {objects::graphics, settings.sGraphicsFeature},
                                                          {objects::general, settings.sGeneralFeature}};
    for (const auto& [kind, slots] : kinds)
        if (!repairs.count(ClampColorCorrectionSlots(configuration, kind, slots))) return false;
    return true;
}

bool CheckPageExceptions(ExceptionInfo& info, Repairs& repairs) {
    const auto drop = [&] {
        info.bStyleCount = info.bBlockCount = 0;
        return repairs.count();
    };
    if ((info.bStyleCount > 3 || info.bBlockCount > 3) && !drop()) return false;

    ExceptionCursor cursor(info);
    for (BYTE i = 0; i < info.bStyleCount; ++i) {
        ExceptionStyle style = cursor.peek<ExceptionStyle>();
        if (!cursor.holds(kStyleHead)) return drop();
        if (style.StyleType > ExceptionWatermark) {
            style.StyleType = ExceptionNone;
            cursor.poke(&style, kStyleHead);
            if (!repairs.count()) return false;
        }
        if (!cursor.skip(style.length)) return drop();
    }
    for (BYTE i = 0; i < info.bBlockCount; ++i) {
        ExceptionBlock block = cursor.peek<ExceptionBlock>();
        if (!cursor.holds(BlockLength(block.BlockPageCount))) return drop();
        if (block.BlockStyleIndex > 3) {
            block.BlockStyleIndex = i;
            cursor.poke(&block, BlockLength(0));
            if (!repairs.count()) return false;
        }
        cursor.skip(BlockLength(block.BlockPageCount));
    }
    return true;
}

bool CheckInsertedPages(SHORT (&pages)[9], Repairs& repairs) {
    if (pages[8] == 0) return true;
    pages[8] = 0;
    return repairs.count();
}

bool HasHeaderAndFooter(const DevmodeExtension& settings) {
    return IsTerminated(settings.hf_lfFaceName) && IsTerminated(settings.HeaderText) &&
           IsTerminated(settings.FooterText) && Within(settings.hf_lfHeight, 4, 72);
}

}  // namespace

bool DevmodeValidatePrivate(const PrinterConfiguration& configuration, PrivateDevmode& settings) {
    if (!HasDriverShape(configuration, settings)) return false;
    if (settings.acceptMark == 'B') return true;

    const PrinterLimits printer(configuration, PaperList::standard);
    DevmodeExtension& extension = settings.extension;
    Repairs repairs;
    if (!repairs.apply(kRules, printer, settings)) return false;
    if (!CheckColorCommands(printer, extension, repairs)) return false;
    if (!CheckGenericFeatures(configuration, extension, repairs)) return false;
    if (!repairs.apply(kOptionRules, printer, extension)) return false;
    if (!CheckColorCorrection(configuration, extension, repairs)) return false;
    const bool pagesAreUsable = HasPageExceptions(configuration) ? CheckPageExceptions(extension.exceptionInfo, repairs)
                                                                 : CheckInsertedPages(extension.insertedPages, repairs);
    if (!pagesAreUsable) return false;
    if (!repairs.apply(kMarkRules, printer, extension)) return false;
    if (!HasHeaderAndFooter(extension)) return false;
    return repairs.apply(kAddressRules, printer, extension);
}

bool DevmodeValidatePrivate(HANDLE printer, PrivateDevmode& settings) {
    const OwnedConfiguration configuration(ConfigCreate(printer, ConfigModeCapabilities));
    return configuration && DevmodeValidatePrivate(*configuration, settings);
}
