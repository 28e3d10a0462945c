// The way in for settings of applications.
#include "driver/devmode/devmode_color_correction.h"
#include "driver/devmode/devmode_fit.h"
#include "driver/devmode/devmode_translate.h"
#include "driver/devmode/devmode_validate.h"

namespace {

// The fields that a foreign record sets for itself. Some say something only together.
constexpr DWORD kPaper = DM_PAPERSIZE | DM_PAPERLENGTH | DM_PAPERWIDTH;
constexpr DWORD kQuality = DM_PRINTQUALITY | DM_YRESOLUTION;
constexpr DWORD kForeignFields[] = {
    DM_ORIENTATION, kPaper, DM_SCALE, DM_COPIES, DM_DEFAULTSOURCE, kQuality, DM_COLOR, DM_DUPLEX, DM_COLLATE,
};

// What the record asks for, in the printer's terms. It may end before the last public fields.
DEVMODEW ReadForeign(const PrinterConfiguration& configuration, const DEVMODEW& given) {
    DEVMODEW asked = {};
    std::memcpy(&asked, &given, std::min<size_t>(given.dmSize, sizeof asked));
    if (!(asked.dmFields & DM_PAPERSIZE)) asked.dmPaperSize = 0;
    DevmodeTranslate({configuration, PaperList::all}, asked);
    const bool hasCode = (asked.dmFields & DM_PAPERSIZE) && asked.dmPaperSize != DMPAPER_USER;
    if (hasCode) SetPaperDimensions(asked, configuration);
    return asked;
}

// The printer's default with what a foreign record names. A value that the printer doesn't know changes nothing.
DriverDevmode AcceptForeign(const PrinterConfiguration& configuration, const DEVMODEW& given) {
    const DEVMODEW asked = ReadForeign(configuration, given);
    DriverDevmode settings = DevmodeReadPrinterDefault(configuration);
    DevmodeValidatePublic(configuration, settings.pub);  // an administrator's may need it
    for (const DWORD fields : kForeignFields) {
        DEVMODEW changed = settings.pub;
        CopyCommonFields(asked, asked.dmFields & fields, changed);
        DEVMODEW checked = changed;
        const bool isKnown =
            DevmodeValidatePublic(configuration, checked) && std::memcmp(&checked, &changed, sizeof checked) == 0;
        if (isKnown) settings.pub = changed;
    }
    DevmodeFit(settings, configuration);
    return settings;
}

DriverDevmode AcceptOwn(const PrinterConfiguration& configuration, DEVMODEW* input) {
    if (!input || !DevmodeValidatePublic(configuration, *input)) return DevmodeReadPrinterDefault(configuration);
    DriverDevmode& record = *reinterpret_cast<DriverDevmode*>(input);
    const bool isWhole = DevmodeValidatePrivate(configuration, record.priv);
    DriverDevmode settings = isWhole ? record : DevmodeReadPrinterDefault(configuration);
    settings.pub = record.pub;
    DevmodeFitChangedFields(settings, configuration);
    return settings;
}

}  // namespace

DriverDevmode DevmodeAcceptInput(const PrinterConfiguration& configuration, DEVMODEW* input) {
    const bool isForeign = input && IsForeign(*input);
    DriverDevmode settings = isForeign ? AcceptForeign(configuration, *input) : AcceptOwn(configuration, input);
    DevmodeChooseColorOption(settings, configuration);
    return settings;
}
