#include "driver/devmode/devmode_translate.h"

#include "config/config_forms.h"
#include "config/config_media.h"
#include "config/config_papers.h"

namespace {

// A code counts before a size, and that before a form, which may be left over from another paper. Beside a code that is
// only switched off, the size may be left over: there the form counts first, if the spooler has it.
void TranslatePaper(const PrinterConfiguration& configuration, DEVMODEW& settings) {
    constexpr DWORD kSize = DM_PAPERLENGTH | DM_PAPERWIDTH;
    const bool hasSize =
        (settings.dmFields & kSize) == kSize && settings.dmPaperWidth > 0 && settings.dmPaperLength > 0;
    const bool hasForm = (settings.dmFields & DM_FORMNAME) && *settings.dmFormName;
    const bool hasCode = (settings.dmFields & DM_PAPERSIZE) && settings.dmPaperSize;
    const auto form =
        hasForm && !hasCode ? FindFormSize(configuration.printer, FieldText(settings.dmFormName)) : std::nullopt;
    if (settings.dmPaperSize == 0 && hasSize) {
        settings.dmPaperSize = DMPAPER_USER;
        settings.dmFields |= DM_PAPERSIZE;
    } else if (form) {
        settings.dmPaperSize = ConfigFindListedPaperIdBySize(configuration, form->width, form->length);
        settings.dmPaperWidth = form->width;
        settings.dmPaperLength = form->length;
        settings.dmFields |= DM_PAPERSIZE | kSize;
    } else if (hasSize && !hasCode) {
        settings.dmPaperSize =
            ConfigFindListedPaperIdBySize(configuration, settings.dmPaperWidth, settings.dmPaperLength);
        settings.dmFields |= DM_PAPERSIZE;
    }
    if (hasForm) {
        Clear(settings.dmFormName);  // it would outlive the paper when the application chooses the next one
        settings.dmFields &= ~DM_FORMNAME;
    }
}

void TranslateSource(const PrinterLimits& printer, SHORT& source) {
    if (OneOf(source, DMBIN_AUTO, DMBIN_FORMSOURCE) && !printer.hasBin(source)) source = printer.defaultBin();
}

// The finest resolution, the default one, or the coarsest.
LONG FindResolution(const PrinterConfiguration& configuration, SHORT quality) {
    const auto dots = [&](LONG option) {
        return std::min(ConfigGetResolutionX(configuration, option), ConfigGetResolutionY(configuration, option));
    };
    LONG found = ConfigGetResolutionDefaultOption(configuration);
    if (quality == DMRES_MEDIUM) return found;
    for (LONG option = 0; option < ConfigGetResolutionOptionCount(configuration); ++option) {
        if (ConfigIsResolutionOptionDisabled(configuration, option)) continue;
        if (quality == DMRES_HIGH ? dots(option) > dots(found) : dots(option) < dots(found)) found = option;
    }
    return found;
}

// DMRES_HIGH and its like stand in dmPrintQuality in place of dots per inch.
bool IsNamedQuality(SHORT quality) { return quality >= DMRES_HIGH && quality <= DMRES_DRAFT; }

// Many applications set dmPrintQuality alone and leave the other number as it was.
void TranslateQuality(const PrinterLimits& printer, DEVMODEW& settings) {
    const SHORT quality = settings.dmPrintQuality;
    if (!(settings.dmFields & DM_PRINTQUALITY)) return;
    if (IsNamedQuality(quality))
        PrintQuality(printer.configuration, FindResolution(printer.configuration, quality)).store(settings);
    else if (!(settings.dmFields & DM_YRESOLUTION) || !printer.hasQuality(PrintQuality(settings)))
        settings.dmYResolution = quality;
    settings.dmFields |= DM_YRESOLUTION;
}

}  // namespace

void DevmodeTranslate(const PrinterLimits& printer, DEVMODEW& settings) {
    constexpr SHORT kBasicTrue = -1;
    TranslatePaper(printer.configuration, settings);
    TranslateSource(printer, settings.dmDefaultSource);
    TranslateQuality(printer, settings);
    if (settings.dmCollate == kBasicTrue) settings.dmCollate = DMCOLLATE_TRUE;
    if (settings.dmFields & DM_SCALE) settings.dmScale = kScales.nearest(settings.dmScale);
}
