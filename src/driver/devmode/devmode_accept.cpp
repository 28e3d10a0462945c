// The way in for settings of applications.
#include "driver/devmode/devmode_color_correction.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/devmode/devmode_fit.h"
#include "driver/devmode/devmode_validate.h"

namespace {

// The printer's default with what a foreign record names.
DriverDevmode AcceptForeign(const PrinterConfiguration& configuration, const DEVMODEW& asked) {
    constexpr DWORD kSize = DM_PAPERLENGTH | DM_PAPERWIDTH;
    const DriverDevmode defaults = DevmodeReadPrinterDefault(configuration);
    DriverDevmode settings = defaults;
    CopyCommonFields(asked, asked.dmFields, settings.pub);
    const bool namesPaper = (asked.dmFields & DM_PAPERSIZE) && asked.dmPaperSize;
    if (!namesPaper && (asked.dmFields & kSize) == kSize) settings.pub.dmPaperSize = DMPAPER_USER;
    if (!DevmodeValidatePublic(configuration, settings.pub)) return defaults;
    DevmodeFit(settings, configuration);
    return settings;
}

}  // namespace

DriverDevmode DevmodeAcceptInput(const PrinterConfiguration& configuration, DEVMODEW* input) {
    if (input && IsForeign(*input)) return AcceptForeign(configuration, *input);
    const bool hasPublic = input && DevmodeValidatePublic(configuration, *input);
    DriverDevmode* const record = hasPublic ? reinterpret_cast<DriverDevmode*>(input) : nullptr;
    const bool isWhole = record && DevmodeValidatePrivate(configuration, record->priv);
    DriverDevmode settings = isWhole ? *record : DevmodeReadPrinterDefault(configuration);
    if (record) settings.pub = record->pub;
    DevmodeChooseColorOption(settings, configuration);
    return settings;
}
