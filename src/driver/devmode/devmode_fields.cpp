/*
 * Reads and fills printer-dependent fields of a settings record that the caller owns, and converts
 * lengths in dots from one resolution to another. Nothing is remembered between calls, so what a
 * function builds on must already stand in the record, as the paper code must before its lengths
 * are looked up. PrintQuality carries a resolution between an option of the configuration and the
 * public fields. ResolutionChange works on the private fields and leaves storing the new
 * resolution to its caller.
 */
#include "driver/devmode/devmode_fields.h"

#include <algorithm>

#include "config/config_language.h"
#include "config/config_media.h"
#include "config/paper_dimensions.h"
#include "driver/devmode/devmode_modes.h"
#include "driver/devmode/exception_info.h"

namespace {

// The value -1 gives index 0 and -2 gives 1. An ordinary option such as 3 gives -4, which is no
// place in the array; both callers stop when EntryAt finds no entry. The feature itself is not
// checked and must lie within sGenericFeature.
LONG TextIndex(const DevmodeExtension& settings, LONG feature) { return -settings.sGenericFeature[feature] - 1; }

}  // namespace

LONG GenericFeaturesInSettings(const PrinterConfiguration& configuration) {
    return std::min(ConfigGetGenericFeatureCount(configuration), kMostGenericFeatures);
}

std::string_view GenericFeatureText(const DevmodeExtension& settings, LONG feature) {
    const auto* const field = EntryAt(settings.cGenericFeature, TextIndex(settings, feature));
    return field ? FieldText(*field) : std::string_view();
}

// A character may take two bytes, and is not split.
void SetGenericFeatureText(DevmodeExtension& settings, LONG feature, WideView text) {
    auto* const field = EntryAt(settings.cGenericFeature, TextIndex(settings, feature));
    if (!field) return;
    // Counts ANSI bytes, not wide characters, and must end up below the field's size so that a
    // zero remains behind the text. In a field of 8 bytes, four characters of two bytes each are
    // one too many. The text is converted anew each round because its characters differ in length.
    // An empty text never enters the loop, so size() - 1 cannot wrap around.
    while (ToAnsi(text).size() >= std::size(*field))
        text = text.substr(0, FittingLength(text, text.size() - 1));
    // Clears what a longer former text would leave behind, and supplies the closing zero that the
    // copy doesn't write.
    std::ranges::fill(*field, '\0');
    std::ranges::copy(ToAnsi(text), *field);
}

bool HasTrays(const PrinterConfiguration& configuration) { return ConfigGetInputBinOptionCount(configuration) > 0; }
bool HasMediaTypes(const PrinterConfiguration& configuration) { return ConfigGetMediaTypeOptionCount(configuration); }

bool HasHalftones(const PrinterConfiguration& configuration) {
    return ConfigIsPcl5Output(configuration) && ConfigHasNoColorOption(configuration);
}

void SetDescriptionPath(DevmodeExtension& settings, const PrinterConfiguration& configuration) {
    const WideText path = ConfigGetDescriptionPath(configuration);
    if (!SetFieldText(settings.tcCfgFileName, path)) SetFieldText(settings.tcCfgFileName, FileNameOf(path));
}

void CopyCommonFields(const DEVMODEW& from, DWORD fields, DEVMODEW& to) {
    // Flags that are not in this table, such as DM_TTOPTION or DM_MEDIATYPE, copy nothing, even
    // when the caller passes all bits.
    constexpr struct {
        DWORD flag;
        SHORT DEVMODEW::*field;
    } kCommon[] = {
        {DM_ORIENTATION, &DEVMODEW::dmOrientation},
        {DM_PAPERSIZE, &DEVMODEW::dmPaperSize},
        {DM_PAPERLENGTH, &DEVMODEW::dmPaperLength},
        {DM_PAPERWIDTH, &DEVMODEW::dmPaperWidth},
        {DM_SCALE, &DEVMODEW::dmScale},
        {DM_COPIES, &DEVMODEW::dmCopies},
        {DM_DEFAULTSOURCE, &DEVMODEW::dmDefaultSource},
        {DM_PRINTQUALITY, &DEVMODEW::dmPrintQuality},
        {DM_YRESOLUTION, &DEVMODEW::dmYResolution},
        {DM_COLOR, &DEVMODEW::dmColor},
        {DM_DUPLEX, &DEVMODEW::dmDuplex},
        {DM_COLLATE, &DEVMODEW::dmCollate},
    };
    for (const auto& common : kCommon)
        if (fields & common.flag) to.*common.field = from.*common.field;
}

void SetPaperDimensions(DEVMODEW& settings, const PrinterConfiguration& configuration) {
    const PaperDimensions paper = GetPaperDimensions(configuration, settings.dmPaperSize);
    settings.dmPaperWidth = paper.width;
    settings.dmPaperLength = paper.length;
}

void SetCollationVariable(PrivateDevmode& settings, const PrinterConfiguration& configuration) {
    std::string variable;
    if (ConfigIsDeviceCollationAvailable(configuration)) variable = ConfigGetCollationPjlVariable(configuration);
    // Cleared even when the printer has no such variable, or the one of a former printer would
    // stay. std::string::copy adds no zero, so the last byte is kept out of its reach.
    std::memset(settings.cCollatePJL, 0, sizeof settings.cCollatePJL);
    variable.copy(settings.cCollatePJL, sizeof settings.cCollatePJL - 1);
}

void RemoveInsertedPages(PrivateDevmode& settings, const PrinterConfiguration& configuration) {
    settings.sInsertPages = ExtraSheet::none;
    settings.sInsertPaper = kPagePaper;
    settings.sInsertWidth = settings.sInsertLength = 0;
    settings.sInsertPageBin = static_cast<SHORT>(ConfigGetDefaultInputBinId(configuration));
    settings.sInsertPageMediaIndex = ConfigGetDefaultMediaTypeValue(configuration);
    if (!HasPageExceptions(configuration)) settings.extension.insertedPages[0] = 0;  // else those stand there
}

PrintQuality::PrintQuality(const DEVMODEW& settings)
    : horizontal(settings.dmPrintQuality), vertical(settings.dmYResolution) {}

PrintQuality::PrintQuality(const PrinterConfiguration& configuration, LONG option) {
    if (ConfigIsXpsPipeline(configuration)) {
        horizontal = vertical = static_cast<SHORT>(ConfigGetResolutionWindowsValue(configuration, option));
    } else {
        horizontal = ConfigGetResolutionX(configuration, option);
        vertical = ConfigGetResolutionY(configuration, option);
    }
}

void PrintQuality::store(DEVMODEW& settings) const {
    settings.dmPrintQuality = horizontal;
    settings.dmYResolution = vertical;
}

void ResolutionChange::rescaleWatermark(PrivateDevmode& settings, const PrinterConfiguration& configuration) const {
    rescale(settings.ptlWMPosition.x, settings.ptlWMPosition.y);
    // The position is in dots for every kind of watermark, but the size is rescaled only for an
    // image outside the XPS pipeline.
    if ((settings.ulWMType & WatermarkFlag::image) && !ConfigIsXpsPipeline(configuration))
        rescale(settings.szlWMSize.cx, settings.szlWMSize.cy);
}

void ResolutionChange::rescaleMargins(PrivateDevmode& settings) const {
    rescale(settings.sMarginLeft, settings.sMarginTop, settings.sMarginRight, settings.sMarginBottom);
    rescale(settings.usCenterMargin, settings.usOuterMargin, settings.lBindLong, settings.lBindShort);
}

// Call it once for each change: it doesn't record the new resolution, and a second call would
// scale again. From 600 to 300, a margin of 75 becomes 37, and going back gives 74.
void ResolutionChange::rescaleAll(PrivateDevmode& settings, const PrinterConfiguration& configuration) const {
    rescaleWatermark(settings, configuration);
    rescaleMargins(settings);
    rescale(settings.sPageBorderWidth, settings.sPageBorderLength);
}
