#include "settings_fields.h"

#include <cstdio>
#include <type_traits>
#include <utility>

#include "text/utf8.h"

namespace {

// Large unsigned numbers are flags and colours.
template <typename Number>
requires std::is_arithmetic_v<Number> std::string text(const Number& number) {
    if (!number) return {};
    const long long value = number;
    char digits[20];
    std::snprintf(digits, sizeof digits, std::is_unsigned_v<Number> && value > 0x7FFF ? "0x%llX" : "%lld", value);
    return digits;
}
template <typename Number>
std::string text(const Packed<Number>& number) {
    return text(static_cast<Number>(number));
}

std::string onOneLine(std::string text) {
    for (char& character : text)
        if (static_cast<unsigned char>(character) < ' ') character = ' ';
    return text;
}
template <size_t size>
std::string text(const WCHAR (&field)[size]) {
    return onOneLine(platform::utf8(WideText(FieldText(field))));
}
template <size_t size>
std::string text(const PackedText<size>& field) {
    return onOneLine(platform::utf8(field.text()));
}
template <size_t size>
std::string text(const char (&field)[size]) {
    return onOneLine(std::string(field, strnlen(field, size)));
}

std::string pair(const std::string& first, const std::string& second) {
    if (first.empty() && second.empty()) return {};
    return (first.empty() ? "0" : first) + " " + (second.empty() ? "0" : second);
}
std::string text(const POINT& point) { return pair(text(point.x), text(point.y)); }
std::string text(const SIZE& size) { return pair(text(size.cx), text(size.cy)); }
std::string text(const PackedSize& size) { return pair(text(size.cx), text(size.cy)); }
std::string text(const ColorCommandRange& range) {
    return pair(text(range.sColorCmdOffset), text(range.sColorCmdLength));
}

// A list ends with its last entry that is set.
template <typename Entry, size_t size>
std::string text(const Entry (&entries)[size]) {
    std::string list, separators;
    for (const Entry& entry : entries) {
        const std::string shown = text(entry);
        if (!shown.empty()) list += std::exchange(separators, "") + shown;
        separators += shown.empty() ? "0, " : ", ";
    }
    return list;
}

#define FIELD(part, name) #name, [](const DriverDevmode& settings) { return text(settings.part.name); }
#define PUBLIC(name) FIELD(pub, name)
#define PRIVATE(name) FIELD(priv, name)
#define EXTENSION(name) FIELD(priv.extension, name)
constexpr SettingsFieldText kFields[] = {
    {PUBLIC(dmDeviceName)},
    {PUBLIC(dmSpecVersion)},
    {PUBLIC(dmDriverVersion)},
    {PUBLIC(dmSize)},
    {PUBLIC(dmDriverExtra)},
    {PUBLIC(dmFields)},
    {PUBLIC(dmOrientation)},
    {PUBLIC(dmPaperSize)},
    {PUBLIC(dmPaperLength)},
    {PUBLIC(dmPaperWidth)},
    {PUBLIC(dmScale)},
    {PUBLIC(dmCopies)},
    {PUBLIC(dmDefaultSource)},
    {PUBLIC(dmPrintQuality)},
    {PUBLIC(dmColor)},
    {PUBLIC(dmDuplex)},
    {PUBLIC(dmYResolution)},
    {PUBLIC(dmTTOption)},
    {PUBLIC(dmCollate)},
    {PUBLIC(dmFormName)},
    {PUBLIC(dmLogPixels)},
    {PUBLIC(dmBitsPerPel)},
    {PUBLIC(dmPelsWidth)},
    {PUBLIC(dmPelsHeight)},
    {PUBLIC(dmDisplayFlags)},
    {PUBLIC(dmDisplayFrequency)},
    {PUBLIC(dmICMMethod)},
    {PUBLIC(dmICMIntent)},
    {PUBLIC(dmMediaType)},
    {PUBLIC(dmDitherType)},
    {PUBLIC(dmPanningWidth)},
    {PUBLIC(dmPanningHeight)},
    {PRIVATE(ulVersion)},
    {PRIVATE(ulNumResFonts)},
    {PRIVATE(ulResFontOffset)},
    {PRIVATE(wcDefaultFont)},
    {PRIVATE(wcDefaultPropFont)},
    {PRIVATE(ulDefaultFontSize)},
    {PRIVATE(ulHalftone)},
    {PRIVATE(ulHalftoneOffset)},
    {PRIVATE(ulHalftoneDim)},
    {PRIVATE(ulMemory)},
    {PRIVATE(ulResolution)},
    {PRIVATE(sRotate180)},
    {PRIVATE(sCollate)},
    {PRIVATE(sScale)},
    {PRIVATE(sScaleTarget)},
    {PRIVATE(sTargetLength)},
    {PRIVATE(sTargetWidth)},
    {PRIVATE(sBookletPrint)},
    {PRIVATE(sPageBorders)},
    {PRIVATE(PagesPerSheet)},
    {PRIVATE(lBindLong)},
    {PRIVATE(lBindShort)},
    {PRIVATE(ulWMType)},
    {PRIVATE(ptlWMPosition)},
    {PRIVATE(sWMPages)},
    {PRIVATE(sWMResolution)},
    {PRIVATE(wcWMFileName)},
    {PRIVATE(ulWMWidth)},
    {PRIVATE(ulWMLength)},
    {PRIVATE(usWMPlacement)},
    {PRIVATE(szlWMSize)},
    {PRIVATE(sFrontCover)},
    {PRIVATE(sFrontBin)},
    {PRIVATE(sFrontPaperSize)},
    {PRIVATE(sFrontLength)},
    {PRIVATE(sFrontWidth)},
    {PRIVATE(sFrontPPS)},
    {PRIVATE(sFrontDuplex)},
    {PRIVATE(sBackCover)},
    {PRIVATE(sBackBin)},
    {PRIVATE(sBackPaperSize)},
    {PRIVATE(sBackLength)},
    {PRIVATE(sBackWidth)},
    {PRIVATE(sSeparators)},
    {PRIVATE(sSeparatorBin)},
    {PRIVATE(sSeparatorPaper)},
    {PRIVATE(sSeparatorLength)},
    {PRIVATE(sSeparatorWidth)},
    {PRIVATE(sMargins)},
    {PRIVATE(cCollatePJL)},
    {PRIVATE(cJobComment)},
    {PRIVATE(cStartJobPJL)},
    {PRIVATE(cEndJobPJL)},
    {PRIVATE(ulColorMode)},
    {PRIVATE(sMediaTypeIndex)},
    {PRIVATE(sFrontMediaIndex)},
    {PRIVATE(sBackMediaIndex)},
    {PRIVATE(sSeparatorMediaIndex)},
    {PRIVATE(sLanguageLevel)},
    {PRIVATE(sMarginLeft)},
    {PRIVATE(sMarginTop)},
    {PRIVATE(sMarginRight)},
    {PRIVATE(sMarginBottom)},
    {PRIVATE(sOverlayDirOffset)},
    {PRIVATE(sNoPJL)},
    {PRIVATE(sBlackText)},
    {PRIVATE(sNumColors)},
    {PRIVATE(sBackDuplex)},
    {PRIVATE(sPageOrder)},
    {PRIVATE(sReverseOrder)},
    {PRIVATE(sBitmapFonts)},
    {PRIVATE(sContrast)},
    {PRIVATE(sBrightness)},
    {PRIVATE(sHalftoneFrequency)},
    {PRIVATE(sHalftoneAngle)},
    {PRIVATE(sMaxPageFeature)},
    {PRIVATE(ulLanguageFeatures)},
    {PRIVATE(sOverlay)},
    {PRIVATE(wcOverlayFile)},
    {PRIVATE(sTextHdrOffset)},
    {PRIVATE(sTextHdrLength)},
    {PRIVATE(sImageHdrOffset)},
    {PRIVATE(sImageHdrLength)},
    {PRIVATE(sGraphicsHdrOffset)},
    {PRIVATE(sGraphicsHdrLength)},
    {PRIVATE(sTextOffset)},
    {PRIVATE(sTextLength)},
    {PRIVATE(sImageOffset)},
    {PRIVATE(sImageLength)},
    {PRIVATE(sGraphicsOffset)},
    {PRIVATE(sGraphicsLength)},
    {PRIVATE(sDoNotReportFonts)},
    {PRIVATE(sPageBorderWidth)},
    {PRIVATE(sInsertPages)},
    {PRIVATE(sExceptionInfoOffset)},
    {PRIVATE(sInsertPageBin)},
    {PRIVATE(sInsertPageMediaIndex)},
    {PRIVATE(usCenterMargin)},
    {PRIVATE(usOuterMargin)},
    {PRIVATE(sInsertPaper)},
    {PRIVATE(sInsertLength)},
    {PRIVATE(sInsertWidth)},
    {PRIVATE(wcOverlayFile2)},
    {PRIVATE(sGenColorCmdOffset)},
    {PRIVATE(sGenColorCmdCount)},
    {PRIVATE(sPosterGrowth)},
    {PRIVATE(ulReserved0)},
    {PRIVATE(usBindingMode)},
    {PRIVATE(lBindLongBack)},
    {PRIVATE(lBindShortBack)},
    {PRIVATE(sPosterX)},
    {PRIVATE(sPosterY)},
    {PRIVATE(sPosterOrient)},
    {PRIVATE(sPageBorderLength)},
    {PRIVATE(sManDuplexBackBin)},
    {PRIVATE(sPaperPelsSize)},
    {PRIVATE(lPaperPelsX)},
    {PRIVATE(lPaperPelsY)},
    {PRIVATE(sFrameScale)},
    {PRIVATE(acceptMark)},
    {EXTENSION(tcCfgFileName)},
    {EXTENSION(zuTicketLocation)},
    {EXTENSION(sProfile)},
    {EXTENSION(sScreen)},
    {EXTENSION(ColorCommand)},
    {EXTENSION(sGenericFeature)},
    {EXTENSION(cGenericFeature)},
    {EXTENSION(sOutput)},
    {EXTENSION(metric)},
    {EXTENSION(bHTUser)},
    {EXTENSION(sColorIndex)},
    {EXTENSION(sColorCorrection)},
    {EXTENSION(sResolution)},
    {EXTENSION(sTextFeature)},
    {EXTENSION(sGraphicsFeature)},
    {EXTENSION(sImageFeature)},
    {EXTENSION(sGeneralFeature)},
    {EXTENSION(insertedPages)},
    {EXTENSION(sWMTransparency)},
    {EXTENSION(szWMScale)},
    {EXTENSION(sSeparatorSheet)},
    {EXTENSION(sPhotoIntent)},
    {EXTENSION(sDigitalSignature)},
    {EXTENSION(sStaple)},
    {EXTENSION(sHolePunch)},
    {EXTENSION(sMediaColor)},
    {EXTENSION(sInterleaving)},
    {EXTENSION(sImageType)},
    {EXTENSION(tcUvmPrinterAddress)},
    {EXTENSION(bShowAllPrinters)},
    {EXTENSION(hf_lfHeight)},
    {EXTENSION(hf_lfWeight)},
    {EXTENSION(hf_rgbColor)},
    {EXTENSION(hf_lfItalic)},
    {EXTENSION(hf_lfUnderline)},
    {EXTENSION(hf_lfStrikeOut)},
    {EXTENSION(hf_lfFaceName)},
    {EXTENSION(HeaderText)},
    {EXTENSION(FooterText)},
    {EXTENSION(WMString)},
    {EXTENSION(WMFace)},
    {EXTENSION(WMCharSet)},
    {EXTENSION(WMPtSize)},
    {EXTENSION(WMAngle)},
    {EXTENSION(WMBold)},
    {EXTENSION(WMItalic)},
    {EXTENSION(WMColor)},
    {EXTENSION(lUserMarginLeft)},
    {EXTENSION(lUserMarginTop)},
    {EXTENSION(lUserMarginRight)},
    {EXTENSION(lUserMarginBottom)},
    {EXTENSION(sUserBindShift)},
    {EXTENSION(usUserCenterMargin)},
    {EXTENSION(usUserOuterMargin)},
};

}  // namespace

std::span<const SettingsFieldText> settingsFields() { return kFields; }
