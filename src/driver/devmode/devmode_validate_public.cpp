#include "config/config_language.h"
#include "config/config_media.h"
#include "config/model/bin_ids.h"
#include "config/render_module.h"
#include "config/store/printer_access.h"
#include "driver/devmode/devmode_color_correction.h"
#include "driver/devmode/devmode_default.h"
#include "driver/devmode/devmode_translate.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/devmode/stored_default.h"
#include "pal/lengths.h"

namespace {

bool HasDriverShape(DEVMODEW& settings) {
    if (!*settings.dmDeviceName || settings.dmSpecVersion != DM_SPECVERSION || !HasDriverSize(settings)) return false;
    settings.dmSize = sizeof(DEVMODEW);
    settings.dmDriverExtra = sizeof(PrivateDevmode);
    return settings.dmFields;
}

// What every job needs and an application may leave out comes from the printer's default.
void FillIn(const PrinterConfiguration& configuration, DEVMODEW& settings) {
    constexpr DWORD kNeeded = DM_ORIENTATION | DM_PAPERSIZE | DM_COPIES | DM_DEFAULTSOURCE | DM_COLLATE;
    const bool hasColor = ConfigHasColorOption(configuration);
    if (!hasColor && (settings.dmFields & DM_COLOR)) {
        settings.dmFields &= ~DM_COLOR;
        settings.dmColor = 0;
    }
    const DWORD missing = (hasColor ? kNeeded | DM_COLOR : kNeeded) & ~settings.dmFields;
    if (!missing) return;
    const std::optional<DriverDevmode> stored = ReadStoredDefault(configuration.printer);
    const DEVMODEW defaults =
        stored ? stored->pub : DevmodeBuildDefault(configuration, {}, PresetSettings::administrators).pub;
    CopyCommonFields(defaults, missing, settings);
    settings.dmFields |= missing;
}

// A bin, or one of the media types that bins can stand for.
bool HasSource(const PrinterLimits& printer, SHORT source) {
    if (source < kFirstMediaTypeBin) return source == kOverlayBin || printer.hasBin(source);
    return source - kFirstMediaTypeBin < ConfigGetMediaTypeOptionCount(printer.configuration);
}

PrintQuality DefaultQuality(const PrinterLimits& printer) {
    return {printer.configuration, ConfigGetResolutionDefaultOption(printer.configuration)};
}

// Up to the last published value, or one of a driver's own.
bool IsKnown(DWORD value, DWORD last) { return value <= last || value >= 256; }

SHORT DefaultColor(const PrinterLimits& printer) {
    return ConfigHasColorOption(printer.configuration) ? DMCOLOR_COLOR : 0;
}

bool HasPageSize(const DEVMODEW& found) { return found.dmDefaultSource != kOverlayBin; }
bool HasNoScale(const DEVMODEW& found) { return !(found.dmFields & DM_SCALE); }

constexpr DevmodeRule<DEVMODEW> kRules[] = {
    {RULE(s.dmDriverVersion, s.dmDriverVersion = GetRenderModuleVersion(printer.configuration))},
    {RULE(OneOf(s.dmOrientation, 1, 2), s.dmOrientation = DMORIENT_PORTRAIT)},
    {RULE(IsPaperCode(s.dmPaperSize), s.dmPaperSize = LocaleGetDefaultPaperSize())},
    {RULE(printer.hasPageSize(s.dmPaperWidth, s.dmPaperLength), SetPaperDimensions(s, printer.configuration)),
     HasPageSize},
    {RULE(s.dmScale == 100, s.dmScale = 100), HasNoScale},
    {RULE(s.dmCopies >= 1, s.dmCopies = 1)},
    {RULE(HasSource(printer, s.dmDefaultSource), s.dmDefaultSource = printer.defaultBin())},
    {RULE(printer.hasQuality(PrintQuality(s)), DefaultQuality(printer).store(s))},
    {RULE(ConfigHasColorOption(printer.configuration) ? OneOf(s.dmColor, 1, 2) : s.dmColor == 0,
          s.dmColor = DefaultColor(printer))},
    {RULE(Within(s.dmDuplex, 1, 3), s.dmDuplex = DMDUP_SIMPLEX)},
    {RULE(Within(s.dmTTOption, 1, 4), s.dmTTOption = DMTT_DOWNLOAD)},
    {RULE(OneOf(s.dmCollate, 0, 1), s.dmCollate = DMCOLLATE_FALSE)},
    {RULE(!*s.dmFormName, Clear(s.dmFormName))},
    {RULE(s.dmLogPixels == 0, s.dmLogPixels = 0)},
    {RULE(s.dmBitsPerPel == 0, s.dmBitsPerPel = 0)},
    {RULE(s.dmPelsWidth == 0, s.dmPelsWidth = 0)},
    {RULE(s.dmPelsHeight == 0, s.dmPelsHeight = 0)},
    {RULE(s.dmDisplayFlags == 0, s.dmDisplayFlags = 0)},
    {RULE(s.dmDisplayFrequency == 0, s.dmDisplayFrequency = 0)},
    {RULE(IsKnown(s.dmICMMethod, 4), s.dmICMMethod = (s.dmFields & DM_ICMMETHOD) != 0)},
    {RULE(IsKnown(s.dmICMIntent, 4), s.dmICMIntent = (s.dmFields & DM_ICMINTENT) != 0)},
    {RULE(IsKnown(s.dmMediaType, 3), s.dmMediaType = (s.dmFields & DM_MEDIATYPE) != 0)},
    {RULE(s.dmDitherType == 0, s.dmDitherType = 0)},
    {RULE(s.dmReserved1 == 0, s.dmReserved1 = 0)},
    {RULE(s.dmReserved2 == 0, s.dmReserved2 = 0)},
    {RULE(s.dmPanningWidth == 0, s.dmPanningWidth = 0)},
    {RULE(s.dmPanningHeight == 0, s.dmPanningHeight = 0)},
};

}  // namespace

bool DevmodeValidatePublic(const PrinterConfiguration& configuration, DEVMODEW& settings) {
    if (!HasDriverShape(settings)) return false;
    const PrinterLimits printer(configuration, PaperList::all);
    DevmodeTranslate(printer, settings);
    FillIn(configuration, settings);
    return Repairs().apply(kRules, printer, settings);
}

bool DevmodeValidatePublic(HANDLE printer, DEVMODEW& settings) {
    const OwnedConfiguration configuration(ConfigCreate(printer, ConfigModeCapabilities));
    return configuration && DevmodeValidatePublic(*configuration, settings);
}

DriverDevmode DevmodeReadPrinterDefault(const PrinterConfiguration& configuration) {
    std::optional<DriverDevmode> stored = ReadStoredDefault(configuration.printer);
    if (stored && DevmodeValidatePublic(configuration, stored->pub) &&
        DevmodeValidatePrivate(configuration, stored->priv))
        return *stored;
    const auto printer = GetPrinterInfo2(configuration.printer);
    return DevmodeBuildDefault(configuration, ViewOf(printer ? printer->pPrinterName : nullptr),
                               PresetSettings::administrators);
}
