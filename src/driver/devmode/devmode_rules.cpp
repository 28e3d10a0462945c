#include "driver/devmode/devmode_rules.h"

#include "config/config_color.h"
#include "config/config_media.h"
#include "config/description_file.h"
#include "pal/lengths.h"

namespace {

bool DevmodeFindColorCorrectionPair(const PrinterConfiguration& configuration, WORD offset, WORD length) {
    if (!length) return true;
    const DescriptionModel& model = configuration.model;
    const auto begins = [=](CommandRange range) { return range.length && range.offset == offset; };
    for (const WCHAR* kind : {objects::text, objects::image, objects::graphics, objects::general})
        for (LONG n = 0; ModelGetObjectColorCorrection(model, kind, n); ++n)
            for (LONG option = 0; option < ModelGetObjectColorCorrectionOptionCount(model, kind, n); ++option)
                if (begins(ModelGetObjectColorCorrectionCommandRange(model, kind, n, option)) ||
                    (kind != objects::general &&
                     begins(ModelGetObjectColorCorrectionExtraCommandRange(model, kind, n, option))))
                    return true;
    return false;
}

}  // namespace

bool PrinterLimits::hasPageSize(SHORT width, SHORT length) const {
    const LONG smallest = std::min(_papers.smallest.width, _papers.smallest.length);
    const LONG largest = std::max(_papers.largest.width, _papers.largest.length);
    return Within(width, smallest, largest) && Within(length, smallest, largest);
}

bool PrinterLimits::hasPaper(SHORT code, SHORT width, SHORT length) const {
    return code == kPagePaper || (IsPaperCode(code) && Within(width, _papers.smallest.width, _papers.largest.width) &&
                                  Within(length, _papers.smallest.length, _papers.largest.length));
}

bool PrinterLimits::hasMargins(const PrivateDevmode& settings) const {
    // Up to the middle of the largest paper.
    const auto holds = [&](LONG margin, LONG paper) {
        return margin >= 0 &&
               margin <= (LONGLONG{paper / 2} * settings.ulResolution + kTenthsPerInch / 2) / kTenthsPerInch;
    };
    return holds(settings.sMarginLeft, _papers.largest.width) && holds(settings.sMarginRight, _papers.largest.width) &&
           holds(settings.sMarginTop, _papers.largest.length) && holds(settings.sMarginBottom, _papers.largest.length);
}

bool PrinterLimits::hasBin(SHORT bin) const {
    for (LONG tray = 0; tray < ConfigGetInputBinOptionCount(configuration); ++tray)
        if (static_cast<SHORT>(ConfigGetInputBinId(configuration, tray)) == bin) return true;
    return bin == defaultBin();  // which a printer without trays has too
}

SHORT PrinterLimits::defaultBin() const { return ConfigGetDefaultInputBinId(configuration); }

bool PrinterLimits::hasMedia(SHORT media) const {
    const LONG count = ConfigGetMediaTypeOptionCount(configuration);
    return count ? Within(media, 1, count) : media == 0;
}

bool PrinterLimits::hasQuality(const PrintQuality& quality) const {
    for (LONG option = 0; option < ConfigGetResolutionOptionCount(configuration); ++option)
        if (PrintQuality(configuration, option) == quality) return true;
    return false;
}

DWORD PrinterLimits::descriptionSize() const { return GetDescriptionFileSize(configuration.printer); }

bool PrinterLimits::hasColorCommands(LONG offset, LONG length) const {
    const LONG size = ConfigGetColorCorrectionCommandsSize(configuration);
    return offset >= 0 && length >= 0 && offset + length <= size &&
           DevmodeFindColorCorrectionPair(configuration, offset, length);
}

LONG PrinterLimits::colorCommandCount() const {
    const LONG features =
        ConfigGetTextColorCorrectionCount(configuration) + ConfigGetImageColorCorrectionCount(configuration) +
        ConfigGetGraphicsColorCorrectionCount(configuration) + ConfigGetGeneralColorCorrectionCount(configuration);
    return std::min<LONG>(features, std::size(DevmodeExtension().ColorCommand));
}
