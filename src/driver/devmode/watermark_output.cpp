/*
 * Turns a watermark record into the watermark fields of the settings, and text settings back into
 * a record. WriteWatermark stores place and transparency, then goes one of three ways: overlay
 * file, text or image. WatermarkNeedsOverlay makes the first choice, and where it says yes the
 * record has to have its file names already. The other functions name, measure and delete the
 * files behind a record.
 */
#include "driver/devmode/watermark_output.h"

#include <cstring>

#include "config/config_language.h"
#include "config/config_watermarks.h"
#include "config/store/printer_access.h"
#include "drawing/geometry.h"
#include "driver/devmode/watermark_list.h"
#include "pal/lengths.h"

namespace {

// The product is formed in 64 bits, as 30000 * 100000 would overflow a LONG. The quotient is cut:
// 333 * 50 / 100 gives 166.
LONG Scaled(LONG length, LONG factor, LONG divisor) { return static_cast<LONG>(LONGLONG{length} * factor / divisor); }

void WriteOverlay(DriverDevmode& settings, const WatermarkRecord& record) {
    settings.priv.ulWMType = WatermarkFlag::overlayFile | WatermarkFlag::overPage;
    NameWatermarkOverlay(settings.priv, record, IsColorJob(settings));
}

void WriteText(PrivateDevmode& settings, const WatermarkRecord& record) {
    DevmodeExtension& text = settings.extension;
    // The assignment drops the flags of an earlier watermark, so the outline has to be added after
    // it.
    settings.ulWMType = WatermarkFlag::text | WatermarkFlag::overPage;
    if (record.WMOutline) settings.ulWMType |= WatermarkFlag::outline;
    SetFieldText(text.WMString, FieldText(record.WMString));
    SetFieldText(text.WMFace, FieldText(record.WMFace));
    text.WMCharSet = record.WMCharSet;
    text.WMPtSize = static_cast<SHORT>(record.WMSize);
    text.WMBold = record.WMBold;
    text.WMItalic = record.WMItalic;
    text.WMAngle = record.WMAngle;
    text.WMColor = record.WMColor;
}

void WriteImage(PrivateDevmode& settings, const WatermarkRecord& record, bool xpsPipeline, DWORD resolution) {
    settings.ulWMType = WatermarkFlag::image | WatermarkFlag::overPage;
    const WCHAR* const file = xpsPipeline ? record.WMImageName : ConfigGetWatermarkImageFileName(record);
    SetFieldText(settings.wcWMFileName, WatermarkPathInSettings(file));
    if (!xpsPipeline) settings.szlWMSize = WatermarkImageSize(record, resolution);
}

}  // namespace

// In the XPS pipeline text and images go into the settings directly. Elsewhere text needs an
// overlay, and with plain image output every other type does too.
bool WatermarkNeedsOverlay(const WatermarkRecord& record, const PrinterConfiguration& configuration) {
    return !ConfigIsXpsPipeline(configuration) &&
           (record.WMType == WatermarkText || ConfigIsPlainImageOutput(configuration));
}

void WatermarkNameFiles(WatermarkRecord& record, const PrinterConfiguration& configuration, bool trial) {
    const LocalizedResources& texts = *configuration.resources;
    const WideText folder = configuration.workingFolder;
    const WideText name = UnusedFileName(folder, texts.watermarkExtension);
    const bool hasColorFile = *record.WMColorFile;  // documents may name it, also when the printer has lost its colour
    SetFieldText(record.WMFileName, MakeShortPath(folder + TEXT("\\") + name));

    WideText colorFile;
    // In these two cases one file serves both names. Otherwise the colour file shares the name up
    // to the first dot and differs in its extension; a trial leaves colorFile empty.
    if (ConfigIsPlainImageOutput(configuration) || ConfigIsXpsPipeline(configuration))
        colorFile = record.WMFileName;
    else if (!trial &&
             (hasColorFile || ConfigHasColorOption(configuration) || ConfigHasForceColorOutput(configuration)))
        colorFile = folder + TEXT("\\") + name.substr(0, name.find('.') + 1) + texts.colorWatermarkExtension;
    SetFieldText(record.WMColorFile, MakeShortPath(colorFile));
}

void WriteWatermark(DriverDevmode& settings, const WatermarkRecord& record, const PrinterConfiguration& configuration,
                    DWORD resolution) {
    PrivateDevmode& watermark = settings.priv;
    watermark.usWMPlacement = record.WMPlacement;
    // MoveToPlaceInSettings and WatermarkFindRecord calculate with ulResolution, so they get the
    // same place back only if resolution equals it.
    watermark.ptlWMPosition = WatermarkOffset(record, resolution);
    watermark.extension.sWMTransparency = record.WMTransparency;
    if (WatermarkNeedsOverlay(record, configuration)) return WriteOverlay(settings, record);
    if (record.WMType == WatermarkText)
        WriteText(watermark, record);
    else
        WriteImage(watermark, record, ConfigIsXpsPipeline(configuration), resolution);
    watermark.extension.szWMScale.cx = record.WMScaleX;
    watermark.extension.szWMScale.cy = record.WMScaleY;
}

WatermarkRecord ReadTextWatermark(const PrivateDevmode& settings) {
    const DevmodeExtension& text = settings.extension;
    WatermarkRecord record = {.WMType = WatermarkText,
                              .WMTransparency = text.sWMTransparency,
                              .WMAngle = text.WMAngle,
                              .WMCharSet = text.WMCharSet,
                              .WMBold = static_cast<DWORD>(text.WMBold),
                              .WMItalic = static_cast<DWORD>(text.WMItalic),
                              .WMSize = static_cast<DWORD>(text.WMPtSize),
                              .WMOutline = (settings.ulWMType & WatermarkFlag::outline) != 0,
                              .WMColor = text.WMColor};
    SetFieldText(record.WMString, FieldText(text.WMString));
    SetFieldText(record.WMFace, FieldText(text.WMFace));
    MoveToPlaceInSettings(record, settings);
    return record;
}

// Undoes WatermarkOffset, the sign of y included: (900, -300) at 600 dots per inch gives back 150
// and 50.
void MoveToPlaceInSettings(WatermarkRecord& record, const PrivateDevmode& settings) {
    const auto lengthOf = [&](LONG dots) { return Proportion(dots, kHundredthsPerInch, settings.ulResolution); };
    record.WMPlacement = settings.usWMPlacement;
    record.WMPositionX = lengthOf(settings.ptlWMPosition.x);
    record.WMPositionY = -lengthOf(settings.ptlWMPosition.y);
}

// One that was made before the printer had colour is grey in colour jobs too.
void NameWatermarkOverlay(PrivateDevmode& settings, const WatermarkRecord& record, bool forColor) {
    const bool isInColor = forColor && *record.WMColorFile;
    SetFieldText(settings.wcWMFileName, WatermarkPathInSettings(isInColor ? record.WMColorFile : record.WMFileName));
    settings.ulWMWidth = record.WMWidth;
    settings.ulWMLength = record.WMHeight;
    settings.sWMResolution = record.WMResolution;
}

// A bitmap of 300 by 200 at a scale of 50 gives 150 by 100; with WMResolution 150 and resolution
// 600 that becomes 600 by 400 dots.
SIZE WatermarkImageSize(const WatermarkRecord& record, DWORD resolution) {
    SIZE size = ReadFileToHeap(ConfigGetWatermarkImageFileName(record));
    size = {Scaled(size.cx, record.WMScaleX, 100), Scaled(size.cy, record.WMScaleY, 100)};
    // Without a resolution of its own, one pixel counts as one dot; the test also keeps zero out
    // of the division.
    if (record.WMResolution <= 0) return size;
    return {Scaled(size.cx, resolution, record.WMResolution), Scaled(size.cy, resolution, record.WMResolution)};
}

// With type 0, WatermarkFindRecord tests by overlay file, so the name has to be emptied too, or
// the old record could still be found. String, face, transparency and scale stay.
void ClearWatermark(PrivateDevmode& settings) {
    settings.ulWMType = 0;
    settings.sWMPages = WatermarkPages::all;
    std::ranges::fill(settings.wcWMFileName, WCHAR{});
    settings.ulWMWidth = 0;
    settings.ulWMLength = 0;
    settings.usWMPlacement = WatermarkPlacement::center;
    settings.ptlWMPosition = {};
    settings.extension.WMColor = 0;
    settings.extension.WMBold = 0;
    settings.extension.WMItalic = 0;
}

bool IsColorJob(const DriverDevmode& settings) {
    const DWORD mode = settings.priv.ulColorMode;
    // Forced colour counts whatever dmColor says; with optional colour dmColor decides, and in
    // other modes the job is not in colour.
    return mode == ColorMode::forced || (mode == ColorMode::optional && settings.pub.dmColor == DMCOLOR_COLOR);
}

// Records other than text keep their files where ConfigIsNonImageOutput holds. In the XPS pipeline
// just the font file of a text goes, and only when ConfigIsOwnFile accepts it.
void WatermarkRemoveFiles(WatermarkRecord& record, const PrinterConfiguration& configuration) {
    const bool isText = record.WMType == WatermarkText;
    if (!ConfigIsXpsPipeline(configuration)) {
        if (isText || !ConfigIsNonImageOutput(configuration)) WatermarkDeleteFiles(record);
    } else if (isText && ConfigIsOwnFile(configuration, record.WMFontFile)) {
        DeleteFileW(record.WMFontFile);
    }
}

// Reads no more than the first 26 bytes of a bitmap file, into a local structure, and returns the
// width and height found there. A size of 0 by 0 stands for failure.
SIZE ReadFileToHeap(const WideText& path) {
    struct {
        Packed<WORD> mark;  // "BM"
        BYTE fileHeader[12];
        Packed<DWORD> headerSize;
        Packed<LONG> width, height;
    } start;
    // 2 + 12 + 4 + 8 bytes: padding would shift the members away from their places in the file.
    static_assert(sizeof start == 26);
    const FileHandle file(CreateFileW(path.c_str(), GENERIC_READ, FILE_SHARE_READ, nullptr, OPEN_EXISTING,
                                      FILE_ATTRIBUTE_NORMAL, nullptr));
    DWORD count = 0;
    if (!file || !ReadFile(file.get(), &start, sizeof start, &count, nullptr)) return {};
    // ReadFile succeeds on a shorter file too, so the count has to be tested. 0x4D42 is BM with
    // the low byte first.
    if (count < sizeof start || start.mark != 0x4D42) return {};
    return {start.width, start.height};
}
