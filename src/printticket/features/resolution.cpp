// The resolution of the pages.
#include "config/config_media.h"
#include "driver/devmode/devmode_fields.h"
#include "printticket/devmode/media_mappers.h"
#include "printticket/features/handlers.h"

namespace {

constexpr QName kResolution = "PageResolution"_psk;
constexpr QName kHorizontal = "ResolutionX"_psk, kVertical = "ResolutionY"_psk;

// A field contradicts only if its bit in dmFields is set. For 600 by 600 dots, settings with just
// DM_PRINTQUALITY and 600 agree, whatever dmYResolution holds; with 300 they do not.
bool HasPublicFieldsOf(const DEVMODEW& settings, PrintQuality dots) {
    return (!(settings.dmFields & DM_PRINTQUALITY) || settings.dmPrintQuality == dots.horizontal) &&
           (!(settings.dmFields & DM_YRESOLUTION) || settings.dmYResolution == dots.vertical);
}

// Applications change the public fields alone: where those contradict the private ones, they decide. -1 for none.
LONG ChosenResolution(const DevmodeHolder& holder) {
    const PrinterConfiguration& configuration = holder.configuration();
    const auto& [pub, priv] = holder.devmode;
    // The private choice is an index into the printer's list of resolutions.
    const LONG own = priv.extension.sResolution;
    // The private index stands if ulResolution and the valid public fields both agree with it. The
    // two numbers may differ in sign type, and std::cmp_equal compares them by value, without a
    // conversion that could make a negative one large.
    if (std::cmp_equal(ConfigGetResolutionWindowsValue(configuration, own), priv.ulResolution) &&
        HasPublicFieldsOf(pub, {configuration, own}))
        return own;
    // Otherwise the first resolution with the public dots is taken.
    for (LONG option = 0; option < ConfigGetResolutionOptionCount(configuration); ++option)
        if (PrintQuality(pub) == PrintQuality(configuration, option)) return option;
    // Equals no index, so the ticket then has the feature but no option in it.
    return -1;
}

}  // namespace

// Capabilities offer square resolutions only.
void WritePageResolution(PTDocument& document, const DevmodeHolder* holder) {
    const PrinterConfiguration& configuration = document.configuration();
    const LONG count = ConfigGetResolutionOptionCount(configuration);
    if (count == 0) return;
    const SchemaElement feature = document.WriteFeature(kResolution, ConfigGetResolutionFeatureLabel(configuration));
    const LONG chosen = holder ? ChosenResolution(*holder) : kNoValue;
    for (LONG index = 0; index < count; ++index) {
        const PrintQuality dots(configuration, index);
        // A ticket gets the chosen resolution even if it is not square. In capabilities, 600 by
        // 1200 would be passed over and 600 by 600 kept.
        if (holder ? index != chosen : dots.horizontal != dots.vertical) continue;
        const SchemaElement option = document.WriteOption(
            feature, {ConfigGetPrivateNamespace(configuration), ModelGetResolutionPtName(configuration.model, index)},
            ConfigGetResolutionOptionDisplayName(configuration, index),
            !ConfigIsResolutionOptionDisabled(configuration, index));
        // The dots go along with the name, so that a reader that does not know the name can still
        // find the resolution.
        option.AddScoredProperty(kHorizontal).SetIntegerValue(dots.horizontal);
        option.AddScoredProperty(kVertical).SetIntegerValue(dots.vertical);
    }
}

// An option of another printer, or one without a name, is known by its dots.
void ReadPageResolution(PTDocument& document, DevmodeHolder& holder) {
    const SelectedOption selected = document.root().FindSelectedOption(kResolution);
    // The name is tried first, as it tells apart options with equal dots. If the setter does not
    // accept it, the dots decide.
    if (selected.name && DevmodeSetResolutionByName(holder, selected.name)) return;
    const auto horizontal = selected.option.GetScoredPropertyInteger(kHorizontal);
    const auto vertical = selected.option.GetScoredPropertyInteger(kVertical);
    // One direction alone is not enough, and the settings then keep their resolution.
    if (horizontal && vertical) DevmodeSetResolutionByDpi(holder, *horizontal, *vertical);
}
