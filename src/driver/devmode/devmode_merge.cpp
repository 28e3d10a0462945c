/*
 * Answers a document-properties request by writing settings into the caller's buffer. A foreign
 * record is copied over and only its common fields are mended, so the application gets back its
 * own layout. Otherwise the output is a complete record of this driver, run through DevmodeFit.
 * DevmodeMerge checks the size of the output before either path writes to it.
 */
#include "driver/devmode/devmode_merge.h"

#include <algorithm>

#include "config/config_language.h"
#include "config/config_media.h"
#include "config/config_papers.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/devmode/devmode_fit.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/devmode/stored_default.h"
#include "pal/lengths.h"

namespace {

// Only what every printer understands is taken from a foreign record.
void FitForeignSettings(DEVMODEW& settings, const PrinterConfiguration& configuration) {
    constexpr DWORD kFields =
        DM_ORIENTATION | DM_PAPERSIZE | DM_PAPERLENGTH | DM_PAPERWIDTH | DM_COPIES | DM_DEFAULTSOURCE | DM_COLLATE;
    // The optional flags survive only where the record had them; others, such as DM_MEDIATYPE, are
    // dropped.
    settings.dmFields = kFields | (settings.dmFields & (DM_SCALE | DM_PRINTQUALITY | DM_YRESOLUTION | DM_DUPLEX));
    settings.dmCopies = std::max<SHORT>(settings.dmCopies, 1);
    if (settings.dmCollate != DMCOLLATE_TRUE) settings.dmCollate = DMCOLLATE_FALSE;
    if (settings.dmDefaultSource < 1) settings.dmDefaultSource = ConfigGetDefaultInputBinId(configuration);
    if (settings.dmOrientation != DMORIENT_LANDSCAPE) settings.dmOrientation = DMORIENT_PORTRAIT;
    if (settings.dmPaperSize < 1) settings.dmPaperSize = LocaleGetDefaultPaperSize();
    const bool hasOwnSize = settings.dmPaperSize == DMPAPER_USER && settings.dmPaperWidth && settings.dmPaperLength;
    // Must follow the mending of the paper code, from which the lengths are taken.
    if (!hasOwnSize) SetPaperDimensions(settings, configuration);
    if (!ConfigHasColorOption(configuration)) return;
    settings.dmFields |= DM_COLOR;
    if (settings.dmColor != DMCOLOR_MONOCHROME) settings.dmColor = DMCOLOR_COLOR;
}

void MergeIntoOutput(const DOCUMENTPROPERTYHEADER& request, const PrinterConfiguration& configuration) {
    DEVMODEW* const input = (request.fMode & DM_IN_BUFFER) ? request.pdmIn : nullptr;
    DEVMODEW* const output = request.pdmOut;
    DriverDevmode settings = DevmodeAcceptInput(configuration, input);
    const size_t size = input ? input->dmSize + input->dmDriverExtra : 0;
    // The output is only known to hold a DriverDevmode, so a larger foreign record is not copied
    // but answered with the driver's own settings.
    if (input && IsForeign(*input) && size <= sizeof settings) {
        if (!output) return;
        // The application may pass the same buffer as input and output, which memcpy doesn't
        // allow.
        std::memmove(output, input, size);
        // Very old programs name no fields and mean them all.
        if (output->dmFields) CopyCommonFields(settings.pub, ~DWORD{0}, *output);
        FitForeignSettings(*output, configuration);
        return;
    }
    // DM_COPY is the same bit as DM_OUT_BUFFER. Without it or DM_UPDATE, the output stays
    // untouched here.
    if (!output || !(request.fMode & (DM_UPDATE | DM_COPY))) return;
    DevmodeFit(settings, configuration);
    std::memcpy(output, &settings, sizeof settings);
}

}  // namespace

LONG DevmodeMerge(const DOCUMENTPROPERTYHEADER& request) {
    const OwnedConfiguration configuration(ConfigCreate(request.hPrinter, ConfigModeConversion));
    if (!configuration) return -1;
    // An output that is too small, as in a call with cbOut 0, is left alone, and the result is
    // still 1.
    if (request.cbOut >= sizeof(DriverDevmode)) MergeIntoOutput(request, *configuration);
    SetPrinterSpoolDirectory(*configuration, ViewOf(request.pszPrinterName));
    return 1;
}
