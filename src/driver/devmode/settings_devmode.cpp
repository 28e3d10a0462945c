#include "driver/devmode/settings_devmode.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "config/store/printer_data_store.h"
#include "config/store/settings_file.h"
#include "driver/devmode/exception_info.h"
#include "driver/devmode/settings_exceptions.h"

namespace {

constexpr const WCHAR* kPrinterSettings = TEXT("PrinterSettings");

using enum SettingsForm;

// When the file has a key. Printed output is all but raster output and the XPS pipeline, which have page exceptions.
enum class Condition : BYTE {
    always,
    textWatermark,
    watermarkFile,
    printed,
    writtenForRaster,  // and for the XPS pipeline; read for every output
};
using enum Condition;

enum class Special : BYTE { none, emptyWhenMissing, signOnly };
using enum Special;

struct SettingsRow {
    const WCHAR* key;
    SettingsField field;
    Condition condition = always;
    Special special = none;
    BYTE count = 0;               // of a list, which has a number after each key
    bool pairedWithNext = false;  // two lists whose entries alternate, in the record and in the file
};
constexpr SettingsRow List(const WCHAR* key, SettingsField first, BYTE count, Condition condition = always) {
    return {key, first, condition, none, count};
}
constexpr SettingsRow PairedList(const WCHAR* key, SettingsField first, BYTE count) {
    return {key, first, always, none, count, true};
}
#define KEY(name, member) TEXT(#name), SETTINGS_FIELD(DriverDevmode, member)

constexpr SettingsRow kRows[] = {
    {KEY(Orientation, pub.dmOrientation)},
    {KEY(PaperSize, pub.dmPaperSize)},
    {KEY(Copies, pub.dmCopies)},
    {KEY(DefaultSource, pub.dmDefaultSource)},
    {KEY(PrintQuality, pub.dmPrintQuality)},
    {KEY(Color, pub.dmColor)},
    {KEY(Duplex, pub.dmDuplex)},
    {KEY(YResolution, pub.dmYResolution)},
    {KEY(Collate, pub.dmCollate)},
    {KEY(ICMMethod, pub.dmICMMethod)},
    {KEY(ICMIntent, pub.dmICMIntent)},
    {KEY(MediaType, pub.dmMediaType)},
    {KEY(NumResFonts, priv.ulNumResFonts)},
    {KEY(DefaultFont, priv.wcDefaultFont)},
    {KEY(DefaultPropFont, priv.wcDefaultPropFont)},
    {KEY(DefaultFontSize, priv.ulDefaultFontSize)},
    {KEY(Halftone, priv.ulHalftone)},
    {KEY(HalftoneDim, priv.ulHalftoneDim)},
    {KEY(Resolution, priv.ulResolution)},
    {KEY(Rotate180, priv.sRotate180)},
    {KEY(Collate, priv.sCollate)},
    {KEY(Scale, priv.sScale)},
    {KEY(ScaleTarget, priv.sScaleTarget)},
    {KEY(TargetLength, priv.sTargetLength)},
    {KEY(TargetWidth, priv.sTargetWidth)},
    {KEY(BookletPrint, priv.sBookletPrint)},
    {KEY(PageBorders, priv.sPageBorders)},
    {KEY(PagesPerSheet, priv.PagesPerSheet)},
    {KEY(BindLong, priv.lBindLong)},
    {KEY(BindShort, priv.lBindShort)},
    {KEY(WMType, priv.ulWMType).as(hexadecimal), always, emptyWhenMissing},
    {KEY(WMPages, priv.sWMPages)},
    {KEY(WMString, priv.extension.WMString), textWatermark},
    {KEY(WMFace, priv.extension.WMFace), textWatermark},
    {KEY(WMCharSet, priv.extension.WMCharSet), textWatermark},
    {KEY(WMPtSize, priv.extension.WMPtSize), textWatermark},
    {KEY(WMBold, priv.extension.WMBold), textWatermark},
    {KEY(WMItalic, priv.extension.WMItalic), textWatermark},
    {KEY(WMAngle, priv.extension.WMAngle), textWatermark},
    {KEY(WMColor, priv.extension.WMColor).as(hexadecimal), textWatermark},
    {KEY(WMFileName, priv.wcWMFileName), watermarkFile},
    {KEY(WMPlacement, priv.usWMPlacement), writtenForRaster},
    {KEY(FrontCover, priv.sFrontCover)},
    {KEY(FrontBin, priv.sFrontBin)},
    {KEY(FrontPaperSize, priv.sFrontPaperSize)},
    {KEY(FrontLength, priv.sFrontLength)},
    {KEY(FrontWidth, priv.sFrontWidth)},
    {KEY(FrontPPS, priv.sFrontPPS)},
    {KEY(FrontDuplex, priv.sFrontDuplex)},
    {KEY(BackCover, priv.sBackCover)},
    {KEY(BackBin, priv.sBackBin)},
    {KEY(BackPaperSize, priv.sBackPaperSize)},
    {KEY(BackLength, priv.sBackLength)},
    {KEY(BackWidth, priv.sBackWidth)},
    {KEY(Separators, priv.sSeparators)},
    {KEY(SeparatorBin, priv.sSeparatorBin)},
    {KEY(SeparatorPaper, priv.sSeparatorPaper)},
    {KEY(SeparatorLength, priv.sSeparatorLength)},
    {KEY(SeparatorWidth, priv.sSeparatorWidth)},
    {KEY(Margins, priv.sMargins).as(signedNumber)},
    {KEY(ColorMode, priv.ulColorMode)},
    {KEY(MediaTypeIndex, priv.sMediaTypeIndex)},
    {KEY(FrontMediaIndex, priv.sFrontMediaIndex)},
    {KEY(BackMediaIndex, priv.sBackMediaIndex)},
    {KEY(SeparatorMediaIndex, priv.sSeparatorMediaIndex)},
    {KEY(LanguageLevel, priv.sLanguageLevel)},
    {KEY(MarginLeft, priv.sMarginLeft)},
    {KEY(MarginTop, priv.sMarginTop)},
    {KEY(MarginRight, priv.sMarginRight)},
    {KEY(MarginBottom, priv.sMarginBottom)},
    {KEY(BlackText, priv.sBlackText)},
    {KEY(BackDuplex, priv.sBackDuplex)},
    {KEY(PageOrder, priv.sPageOrder)},
    {KEY(ReverseOrder, priv.sReverseOrder)},
    {KEY(BitmapFonts, priv.sBitmapFonts)},
    {KEY(Contrast, priv.sContrast)},
    {KEY(Brightness, priv.sBrightness)},
    {KEY(HalftoneFrequency, priv.sHalftoneFrequency)},
    {KEY(HalftoneAngle, priv.sHalftoneAngle)},
    {KEY(MaxPageFeature, priv.sMaxPageFeature)},
    {KEY(LanguageFeatures, priv.ulLanguageFeatures).as(hexadecimal)},
    {KEY(Overlay, priv.sOverlay)},
    {KEY(OverlayFile, priv.wcOverlayFile)},
    {KEY(TextHdrOffset, priv.sTextHdrOffset)},
    {KEY(TextHdrLength, priv.sTextHdrLength)},
    {KEY(ImageHdrOffset, priv.sImageHdrOffset)},
    {KEY(ImageHdrLength, priv.sImageHdrLength)},
    {KEY(GraphicsHdrOffset, priv.sGraphicsHdrOffset)},
    {KEY(GraphicsHdrLength, priv.sGraphicsHdrLength)},
    {KEY(TextOffset, priv.sTextOffset)},
    {KEY(TextLength, priv.sTextLength)},
    {KEY(ImageOffset, priv.sImageOffset)},
    {KEY(ImageLength, priv.sImageLength)},
    {KEY(GraphicsOffset, priv.sGraphicsOffset)},
    {KEY(GraphicsLength, priv.sGraphicsLength)},
    {KEY(PageBorderWidth, priv.sPageBorderWidth)},
    {KEY(InsertPages, priv.sInsertPages), printed},
    {KEY(InsertPageOffset, priv.sExceptionInfoOffset), printed, signOnly},
    {KEY(InsertPageBin, priv.sInsertPageBin), printed},
    {KEY(InsertPageMediaIndex, priv.sInsertPageMediaIndex), printed},
    {KEY(InsertPaper, priv.sInsertPaper), printed},
    {KEY(InsertLength, priv.sInsertLength), printed},
    {KEY(InsertWidth, priv.sInsertWidth), printed},
    {KEY(CenterMargin, priv.usCenterMargin)},
    {KEY(OuterMargin, priv.usOuterMargin)},
    {KEY(OverlayFile2, priv.wcOverlayFile2)},
    {KEY(GenColorCmdCount, priv.sGenColorCmdCount)},
    {KEY(Poster, priv.sPosterGrowth), writtenForRaster},
    {KEY(BindingMode, priv.usBindingMode)},
    {KEY(BindLongBack, priv.lBindLongBack)},
    {KEY(BindShortBack, priv.lBindShortBack)},
    {KEY(PosterX, priv.sPosterX)},
    {KEY(PosterY, priv.sPosterY)},
    {KEY(PosterOrient, priv.sPosterOrient)},
    {KEY(PageBorderLength, priv.sPageBorderLength)},
    {KEY(Profile, priv.extension.sProfile)},
    {KEY(Screen, priv.extension.sScreen)},
    PairedList(KEY(ColorCommandOffset, priv.extension.ColorCommand[0].sColorCmdOffset), 16),
    List(KEY(ColorCommandLength, priv.extension.ColorCommand[0].sColorCmdLength).as(signedNumber), 16),
    List(KEY(GenericFeature, priv.extension.sGenericFeature[0]), kMostGenericFeatures),
    List(KEY(VariableGenericFeature, priv.extension.cGenericFeature[0]), 8),
    {KEY(Output, priv.extension.sOutput)},
    {KEY(Metric, priv.extension.metric)},
    {KEY(HTUser, priv.extension.bHTUser)},
    {KEY(ResolutionIndex, priv.extension.sResolution)},
    {KEY(ColorIndex, priv.extension.sColorIndex)},
    {KEY(ColorCorrection, priv.extension.sColorCorrection)},
    List(KEY(TextFeature, priv.extension.sTextFeature[0]), kMostCorrectionFeatures),
    List(KEY(ImageFeature, priv.extension.sImageFeature[0]), kMostCorrectionFeatures),
    List(KEY(GraphicsFeature, priv.extension.sGraphicsFeature[0]), kMostCorrectionFeatures),
    List(KEY(GeneralFeature, priv.extension.sGeneralFeature[0]), kMostCorrectionFeatures),
};

constexpr SettingsRow kRowsBehindExceptions[] = {
    List(KEY(InsertPages, priv.extension.insertedPages[0]), 8, printed),
    {KEY(WMTransparency, priv.extension.sWMTransparency)},
    {KEY(WMScaleX, priv.extension.szWMScale.cx)},
    {KEY(WMScaleY, priv.extension.szWMScale.cy)},
    {KEY(SeparatorSheet, priv.extension.sSeparatorSheet)},
    {KEY(PhotoIntent, priv.extension.sPhotoIntent)},
    {KEY(DigitalSignatureProcessing, priv.extension.sDigitalSignature)},
    {KEY(Staple, priv.extension.sStaple)},
    {KEY(HolePunch, priv.extension.sHolePunch)},
    {KEY(MediaColor, priv.extension.sMediaColor)},
    {KEY(Interleaving, priv.extension.sInterleaving)},
    {KEY(ImageType, priv.extension.sImageType)},
    {KEY(UvmPrinterAddress, priv.extension.tcUvmPrinterAddress), always, emptyWhenMissing},
    {KEY(ShowAllPrinters, priv.extension.bShowAllPrinters)},
    {KEY(HeaderText, priv.extension.HeaderText)},
    {KEY(FooterText, priv.extension.FooterText)},
    {KEY(HeaderFooterFont, priv.extension.hf_lfFaceName)},
    {KEY(HeaderFooterFontHeight, priv.extension.hf_lfHeight)},
    {KEY(HeaderFooterFontWeight, priv.extension.hf_lfWeight)},
    {KEY(HeaderFooterFontColor, priv.extension.hf_rgbColor)},
    {KEY(HeaderFooterFontItalic, priv.extension.hf_lfItalic)},
    {KEY(HeaderFooterFontStrikeout, priv.extension.hf_lfStrikeOut)},
    {KEY(HeaderFooterUnderline, priv.extension.hf_lfUnderline)},
};
#undef KEY

constexpr bool HasEachFieldOnce() {
    std::array<WORD, std::size(kRows) + std::size(kRowsBehindExceptions)> offsets = {};
    const auto offsetOf = [](const SettingsRow& row) { return row.field.offset; };
    const auto behind = std::ranges::transform(kRows, offsets.begin(), offsetOf).out;
    std::ranges::transform(kRowsBehindExceptions, behind, offsetOf);
    std::ranges::sort(offsets);
    return std::ranges::adjacent_find(offsets) == offsets.end();
}
static_assert(HasEachFieldOnce(), "a row that names the field of another one loses its own at every save");

// Calls back with each key in the order of the file.
template <size_t size, typename Action>
void ForEachKey(const SettingsRow (&rows)[size], Action action) {
    for (const SettingsRow* row = rows; row < std::end(rows);) {
        if (!row->count) {
            action(*row, row->key, row->field);
            ++row;
            continue;
        }
        const size_t lists = row->pairedWithNext ? 2 : 1;
        for (LONG index = 0; index < row->count; ++index)
            for (size_t list = 0; list < lists; ++list) {
                SettingsField field = row[list].field;
                field.offset += static_cast<WORD>(index * lists * field.size);
                action(row[list], {row[list].key, index}, field);
            }
        row += lists;
    }
}

enum class Way { reading, writing };

bool Applies(Condition condition, const PrivateDevmode& settings, bool hasPageExceptions, Way way) {
    const bool isText = (settings.ulWMType & WatermarkFlag::text) != 0;
    const bool isFile = settings.ulWMType & (WatermarkFlag::image | WatermarkFlag::overlayFile);
    switch (condition) {
        case textWatermark:
            return isText;
        case watermarkFile:
            return !isText && (isFile || way == Way::reading);
        case printed:
            return !hasPageExceptions;
        case writtenForRaster:
            return hasPageExceptions || way == Way::reading;
        default:
            return true;
    }
}

template <size_t size>
void ReadRows(const SettingsValues& section, const SettingsRow (&rows)[size], bool hasPageExceptions,
              DriverDevmode& settings) {
    ForEachKey(rows, [&](const SettingsRow& row, const SettingsKey& key, SettingsField field) {
        if (!Applies(row.condition, settings.priv, hasPageExceptions, Way::reading)) return;
        if (row.special == signOnly) {
            SHORT& offset = settings.priv.sExceptionInfoOffset;
            offset = static_cast<SHORT>(section.number(key, 1) < 0 ? -std::abs(offset) : std::abs(offset));
        } else if (!section.read(key, field, &settings) && row.special == emptyWhenMissing) {
            std::memset(reinterpret_cast<BYTE*>(&settings) + field.offset, 0, field.size);
        }
    });
}

template <size_t size>
void WriteRows(SettingsValues& section, const SettingsRow (&rows)[size], bool hasPageExceptions,
               const DriverDevmode& settings) {
    ForEachKey(rows, [&](const SettingsRow& row, const SettingsKey& key, SettingsField field) {
        if (!Applies(row.condition, settings.priv, hasPageExceptions, Way::writing)) return;
        if (row.special == signOnly)
            section.write(key, settings.priv.sExceptionInfoOffset < 0 ? -1 : 1);
        else
            section.write(key, field, &settings);
    });
}

}  // namespace

bool SettingsReadPrinterSettings(const WideText& path, const PrinterConfiguration& configuration,
                                 DriverDevmode& settings) {
    const WideView description = FileNameOf(FieldText(settings.priv.extension.tcCfgFileName));
    const auto information = SettingsSection(path, kSettingsInfo).load();
    if (!information || information->text(stored::description, description) != description) return false;
    const auto section = SettingsSection(path, kPrinterSettings).load();
    if (!section) return false;

    const bool hasPageExceptions = HasPageExceptions(configuration);
    ReadRows(*section, kRows, hasPageExceptions, settings);
    if (hasPageExceptions)
        ReadPageExceptions(*section, ConfigIsXpsPipeline(configuration), settings.priv.extension.exceptionInfo);
    ReadRows(*section, kRowsBehindExceptions, hasPageExceptions, settings);
    return true;
}

bool SettingsWritePrinterSettings(const WideText& path, const PrinterConfiguration& configuration,
                                  const DriverDevmode& settings) {
    const bool hasPageExceptions = HasPageExceptions(configuration);
    SettingsValues section;
    WriteRows(section, kRows, hasPageExceptions, settings);
    if (hasPageExceptions)
        WritePageExceptions(section, ConfigIsXpsPipeline(configuration), settings.priv.extension.exceptionInfo);
    WriteRows(section, kRowsBehindExceptions, hasPageExceptions, settings);
    return SettingsSection(path, kPrinterSettings).store(section);
}
