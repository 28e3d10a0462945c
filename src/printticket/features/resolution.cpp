// The resolution of the pages.
#include "config/config_media.h"
#include "driver/devmode/devmode_fields.h"
#include "printticket/devmode/media_mappers.h"
#include "printticket/features/handlers.h"

namespace {

constexpr QName kResolution = "PageResolution"_psk;
constexpr QName kHorizontal = "ResolutionX"_psk, kVertical = "ResolutionY"_psk;

// Applications change the public fields alone. Where those contradict the private ones, no option is the right one.
bool IsChosen(const DevmodeHolder& holder, LONG option, PrintQuality dots) {
    const auto& [pub, priv] = holder.devmode;
    const LONG windowsValue = ConfigGetResolutionWindowsValue(holder.configuration(), option);
    return option == priv.extension.sResolution && std::cmp_equal(windowsValue, priv.ulResolution) &&
           (!(pub.dmFields & DM_PRINTQUALITY) || pub.dmPrintQuality == dots.horizontal) &&
           (!(pub.dmFields & DM_YRESOLUTION) || pub.dmYResolution == dots.vertical);
}

}  // namespace

// Capabilities offer square resolutions only.
void WritePageResolution(PTDocument& document, const DevmodeHolder* holder) {
    const PrinterConfiguration& configuration = document.configuration();
    const LONG count = ConfigGetResolutionOptionCount(configuration);
    if (count == 0) return;
    const SchemaElement feature = document.WriteFeature(kResolution, ConfigGetResolutionFeatureLabel(configuration));
    for (LONG index = 0; index < count; ++index) {
        const PrintQuality dots(configuration, index);
        if (holder ? !IsChosen(*holder, index, dots) : dots.horizontal != dots.vertical) continue;
        const SchemaElement option = document.WriteOption(
            feature, {ConfigGetPrivateNamespace(configuration), ModelGetResolutionPtName(configuration.model, index)},
            ConfigGetResolutionOptionDisplayName(configuration, index),
            !ConfigIsResolutionOptionDisabled(configuration, index));
        option.AddScoredProperty(kHorizontal).SetIntegerValue(dots.horizontal);
        option.AddScoredProperty(kVertical).SetIntegerValue(dots.vertical);
    }
}

// Another printer's option is known by its dots.
void ReadPageResolution(PTDocument& document, DevmodeHolder& holder) {
    const SelectedOption selected = document.root().FindSelectedOption(kResolution);
    if (!selected.name || DevmodeSetResolutionByName(holder, selected.name)) return;
    const auto horizontal = selected.option.GetScoredPropertyInteger(kHorizontal);
    const auto vertical = selected.option.GetScoredPropertyInteger(kVertical);
    if (horizontal && vertical) DevmodeSetResolutionByDpi(holder, *horizontal, *vertical);
}
