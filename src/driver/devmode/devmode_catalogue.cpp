#include "driver/devmode/devmode_catalogue.h"

#include <type_traits>
#include <utility>
#include <vector>

namespace {

using Kind = DevmodeField::Kind;
using Listed = DevmodeField::Listed;
using Fields = std::vector<DevmodeField>;

template <typename Type>
constexpr std::optional<Kind> kKindOf = std::nullopt;  // it has members
template <std::integral Number>
constexpr std::optional<Kind> kKindOf<Number> = std::is_signed_v<Number> ? Kind::signedNumber : Kind::unsignedNumber;
template <typename Number>
constexpr std::optional<Kind> kKindOf<Packed<Number>> = kKindOf<Number>;
template <size_t size>
constexpr std::optional<Kind> kKindOf<char[size]> = Kind::ansiText;
template <size_t size>
constexpr std::optional<Kind> kKindOf<WCHAR[size]> = Kind::wideText;
template <size_t size>
constexpr std::optional<Kind> kKindOf<PackedText<size>> = Kind::wideText;

template <typename Type>
void Add(Fields& fields, const std::string& name, size_t offset, Listed listed) {
#define ADD_MEMBER(member) \
    Add<decltype(Type::member)>(fields, name + "." #member, offset + offsetof(Type, member), listed)
    if constexpr (kKindOf<Type>.has_value()) {
        fields.push_back({name, offset, sizeof(Type), *kKindOf<Type>, listed});
    } else if constexpr (std::is_array_v<Type>) {
        using Entry = std::remove_extent_t<Type>;
        for (size_t index = 0; index < std::extent_v<Type>; ++index)
            Add<Entry>(fields, name + "[" + std::to_string(index) + "]", offset + index * sizeof(Entry), listed);
    } else if constexpr (std::is_same_v<Type, ColorCommandRange>) {
        ADD_MEMBER(sColorCmdOffset);
        ADD_MEMBER(sColorCmdLength);
    } else if constexpr (std::is_same_v<Type, POINT>) {
        ADD_MEMBER(x);
        ADD_MEMBER(y);
    } else {
        ADD_MEMBER(cx);
        ADD_MEMBER(cy);
    }
#undef ADD_MEMBER
}

#define AT(path) offsetof(DriverDevmode, path), Add<decltype(std::declval<DriverDevmode>().path)>
#define PUBLIC(name) #name, AT(pub.name)
#define PRIVATE(name) #name, AT(priv.name)
#define EXTENSION(name) #name, AT(priv.extension.name)
constexpr struct {
    const char* name;
    size_t offset;
    void (*add)(Fields& fields, const std::string& name, size_t offset, Listed listed);
    Listed listed = Listed::always;
} kMembers[] = {
    {PUBLIC(dmDeviceName)},
    {PUBLIC(dmSpecVersion)},
    {PUBLIC(dmDriverVersion)},
    {PUBLIC(dmSize)},
    {PUBLIC(dmDriverExtra)},
    {PUBLIC(dmFields)},
    {PUBLIC(dmOrientation)},
    {PUBLIC(dmPaperSize)},
    {PUBLIC(dmPaperWidth)},
    {PUBLIC(dmPaperLength)},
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
    {"dmDisplayFlags/dmNup", AT(pub.dmDisplayFlags)},
    {PUBLIC(dmDisplayFrequency)},
    {PUBLIC(dmICMMethod)},
    {PUBLIC(dmICMIntent)},
    {PUBLIC(dmMediaType)},
    {PUBLIC(dmDitherType)},
    {PUBLIC(dmReserved1)},
    {PUBLIC(dmReserved2)},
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
    {"sScaleTarget/Zoom", AT(priv.sScaleTarget)},
    {PRIVATE(sTargetWidth)},
    {PRIVATE(sTargetLength)},
    {PRIVATE(sBookletPrint)},
    {PRIVATE(sPageBorders)},
    {PRIVATE(PagesPerSheet)},
    {PRIVATE(lBindLong)},
    {PRIVATE(lBindShort)},
    {PRIVATE(ulWMType)},
    {PRIVATE(ptlWMPosition)},
    {PRIVATE(sWMPages)},
    {PRIVATE(sWMResolution)},
    {"wcWMFileName/wcWMOverlayName", AT(priv.wcWMFileName)},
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
    {PRIVATE(sExceptionInfoOffset), Listed::withExceptions},
    {"sInsertPageOffset", AT(priv.sExceptionInfoOffset), Listed::withoutExceptions},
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
    {EXTENSION(sColorCorrection)},
    {EXTENSION(sResolution)},
    {EXTENSION(sTextFeature)},
    {EXTENSION(sImageFeature)},
    {EXTENSION(sGraphicsFeature)},
    {EXTENSION(sGeneralFeature)},
    {"bStyleCount", AT(priv.extension.exceptionInfo.bStyleCount), Listed::withExceptions},
    {"bBlockCount", AT(priv.extension.exceptionInfo.bBlockCount), Listed::withExceptions},
    {"sInsertPages", AT(priv.extension.insertedPages), Listed::withoutExceptions},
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
    {EXTENSION(hf_lfFaceName)},
    {EXTENSION(hf_lfHeight)},
    {EXTENSION(hf_lfWeight)},
    {EXTENSION(hf_lfItalic)},
    {EXTENSION(hf_lfStrikeOut)},
    {EXTENSION(hf_lfUnderline)},
    {EXTENSION(hf_rgbColor)},
    {EXTENSION(HeaderText)},
    {EXTENSION(FooterText)},
    {PRIVATE(acceptMark), Listed::never},
    {EXTENSION(sColorIndex), Listed::never},
    {EXTENSION(WMString), Listed::never},
    {EXTENSION(WMFace), Listed::never},
    {EXTENSION(WMCharSet), Listed::never},
    {EXTENSION(WMPtSize), Listed::never},
    {EXTENSION(WMAngle), Listed::never},
    {EXTENSION(WMBold), Listed::never},
    {EXTENSION(WMItalic), Listed::never},
    {EXTENSION(WMColor), Listed::never},
    {EXTENSION(lUserMarginLeft), Listed::never},
    {EXTENSION(lUserMarginTop), Listed::never},
    {EXTENSION(lUserMarginRight), Listed::never},
    {EXTENSION(lUserMarginBottom), Listed::never},
    {EXTENSION(sUserBindShift), Listed::never},
    {EXTENSION(usUserCenterMargin), Listed::never},
    {EXTENSION(usUserOuterMargin), Listed::never},
};

const char* BytesOf(const DriverDevmode& settings) { return reinterpret_cast<const char*>(&settings); }
char* BytesOf(DriverDevmode& settings) { return reinterpret_cast<char*>(&settings); }

}  // namespace

std::span<const DevmodeField> DevmodeCatalogue() {
    static const Fields catalogue = [] {
        Fields fields;
        for (const auto& member : kMembers)
            member.add(fields, member.name, member.offset, member.listed);
        return fields;
    }();
    return catalogue;
}

DWORD DevmodeField::bits(const DriverDevmode& settings) const {
    DWORD bits = 0;
    std::memcpy(&bits, BytesOf(settings) + offset, size);
    return bits;
}

void DevmodeField::setBits(DriverDevmode& settings, DWORD bits) const {
    std::memcpy(BytesOf(settings) + offset, &bits, size);
}

LONG DevmodeField::signExtended(DWORD bits) const {
    return size == sizeof(SHORT) ? static_cast<SHORT>(bits) : static_cast<LONG>(bits);
}

WideText DevmodeField::text(const DriverDevmode& settings) const {
    const std::string_view bytes(BytesOf(settings) + offset, size);
    if (kind == Kind::ansiText) return FromAnsi(bytes.substr(0, bytes.find('\0')));
    std::vector<WCHAR> aligned(size / sizeof(WCHAR));
    std::memcpy(aligned.data(), bytes.data(), size);
    return WideText(BoundedText(aligned.data(), aligned.size()));
}

void DevmodeField::setText(DriverDevmode& settings, WideView text) const {
    char* const field = BytesOf(settings) + offset;
    if (kind == Kind::wideText) {
        const WideText fitting(text.substr(0, FittingLength(text, size / sizeof(WCHAR) - 1)));
        std::memcpy(field, fitting.c_str(), (fitting.size() + 1) * sizeof(WCHAR));
        return;
    }
    while (ToAnsi(text).size() >= size)  // by characters, which may take two bytes
        text.remove_suffix(1);
    const std::string fitting = ToAnsi(text);
    std::memcpy(field, fitting.c_str(), fitting.size() + 1);
}
