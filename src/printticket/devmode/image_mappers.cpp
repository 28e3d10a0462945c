/*
 * Translates colour, colour correction, mirroring, negative pages and font substitution between
 * ticket options and the holder's settings. For colour correction the ticket names an option by
 * its number; the number goes into the private settings, and the commands for the printer are then
 * listed anew from them. Preset and object options share this path, so each change to the choices
 * must be followed by a new listing.
 */
#include "printticket/devmode/image_mappers.h"

#include "config/config_color.h"
#include "config/config_fonts.h"
#include "config/config_language.h"
#include "driver/devmode/devmode_color_correction.h"

namespace {

// Other output has no commands in its stream: the render module corrects the colours.
void ListCorrectionCommands(DevmodeHolder& holder) {
    const PrinterConfiguration& configuration = holder.configuration();
    if (ConfigIsApplicationPostScriptOutput(configuration) || ConfigIsApplicationPclOutput(configuration) ||
        ConfigIsApplicationPcl6Output(configuration))
        DevmodeSetColorCorrectionCommands(holder.devmode.priv, configuration);
}

// The automatic correction, and a "custom" one whose choices the description lists. Unless they are taken over, the job
// is sent with the commands of the correction that was chosen before.
bool ChoosesForObjects(const PrinterConfiguration& configuration, LONG preset) {
    return ModelIsAutoSelectColorCorrection(configuration.model, preset) ||
           ConfigGetColorCorrectionPresetCount(configuration, preset) > 0;
}

// The pointer to member picks the array of one kind of objects and n the entry in it. For n = 2,
// the option "TextColorCorrectionOption_3" stores 3 in the second text entry. When there is no
// such entry, or the option has another name or namespace, nothing changes.
void SetObjectOption(DevmodeHolder& holder, SHORT (DevmodeExtension::*kind)[kMostCorrectionFeatures], WideView prefix,
                     LONG n, const TicketOption& option) {
    SHORT* const field = EntryAt(holder.devmode.priv.extension.*kind, n);
    const std::optional<LONG> number = ColorCorrectionOptionNumber(holder, prefix, option);
    if (!field || !number) return;
    *field = static_cast<SHORT>(*number);
    // The commands depend on the stored choices, so they are made again after every change.
    ListCorrectionCommands(holder);
}

}  // namespace

// The wish counts only when the printer offers the choice. Otherwise the field becomes colour for
// a printer that is forced to it, and 0 for the rest, whatever the ticket asked.
void DevmodeSetColor(DevmodeHolder& holder, bool color) {
    const PrinterConfiguration& configuration = holder.configuration();
    SHORT& field = holder.devmode.pub.dmColor;
    if (ConfigHasColorOption(configuration))
        field = color ? DMCOLOR_COLOR : DMCOLOR_MONOCHROME;
    else
        field = ConfigHasForceColorOutput(configuration) ? DMCOLOR_COLOR : 0;
    DevmodeChooseColorOption(holder.devmode, configuration);
}

bool DevmodeIcmIsOff(const DevmodeHolder& holder) {
    const DEVMODEW& settings = holder.devmode.pub;
    // The method means something only when its bit in dmFields is set. DMICMMETHOD_NONE is 1, so a
    // method of 0 counts as off too.
    return !(settings.dmFields & DM_ICMMETHOD) || settings.dmICMMethod <= DMICMMETHOD_NONE;
}

bool DevmodeIsMirrorImage(const DevmodeHolder& holder) {
    const PrinterConfiguration& configuration = holder.configuration();
    // Unlike the negative flag below, this one also holds for image output.
    return (holder.devmode.priv.ulLanguageFeatures & LanguageFeature::mirror) &&
           (ConfigIsXpsPipeline(configuration) || ConfigIsImageOutput(configuration) ||
            ConfigIsApplicationPostScriptOutput(configuration));
}

bool DevmodeIsNegativeImage(const DevmodeHolder& holder) {
    const PrinterConfiguration& configuration = holder.configuration();
    return (holder.devmode.priv.ulLanguageFeatures & LanguageFeature::negative) &&
           (ConfigIsXpsPipeline(configuration) || ConfigIsApplicationPostScriptOutput(configuration));
}

// Stores the flag for any output language, so DevmodeIsMirrorImage may still answer false
// afterwards. The negative flag behaves alike.
void DevmodeSetMirrorImage(DevmodeHolder& holder, bool mirrored) {
    SetFlag(holder.devmode.priv.ulLanguageFeatures, LanguageFeature::mirror, mirrored);
}

void DevmodeSetNegativeImage(DevmodeHolder& holder, bool negative) {
    SetFlag(holder.devmode.priv.ulLanguageFeatures, LanguageFeature::negative, negative);
}

void DevmodeSetDeviceFontSubstitution(DevmodeHolder& holder, bool substitute) {
    // The field holds a number of fonts, not a yes or no: all of the printer's device fonts, or 0.
    holder.devmode.priv.ulNumResFonts = substitute ? ConfigGetDeviceFontCount(holder.configuration()) : 0;
}

std::optional<LONG> ColorCorrectionOptionNumber(const DevmodeHolder& holder, WideView prefix,
                                                const TicketOption& option) {
    // Namespace and prefix must both fit before the rest is read as a number:
    // "ColorCorrectionPreset_2" gives 2.
    if (option.namespaceUri != ConfigGetPrivateNamespace(holder.configuration()) || !option.name.starts_with(prefix))
        return std::nullopt;
    return ParseInteger(option.name.substr(prefix.size()));
}

void DevmodeSetColorCorrectionPreset(DevmodeHolder& holder, const TicketOption& option) {
    const PrinterConfiguration& configuration = holder.configuration();
    const std::optional<LONG> preset = ColorCorrectionOptionNumber(holder, correctionPrefix::preset, option);
    // With three options, the numbers 0 to 2 are accepted.
    if (!preset || *preset < 0 || *preset >= ConfigGetColorCorrectionOptionCount(configuration)) return;

    auto& [pub, priv] = holder.devmode;
    // The commands of the former correction must not go with the new one. Those of the printer's default stay.
    if (*preset != priv.extension.sColorCorrection) DevmodeClearColorCorrectionCommands(priv);
    priv.extension.sColorCorrection = static_cast<SHORT>(*preset);
    // A manual correction keeps the object choices as they are and only lists their commands. An
    // automatic or custom one replaces the choices first. An ICC correction gets no commands, and
    // a preset of none of these kinds leaves just its number.
    if (ModelIsManualColorCorrection(configuration.model, *preset)) {
        ListCorrectionCommands(holder);
    } else if (ChoosesForObjects(configuration, *preset)) {
        // Has to come before the listing, which would otherwise work from the former choices.
        DevmodeApplyColorCorrectionPreset(priv.extension, configuration);
        ListCorrectionCommands(holder);
    } else if (ModelIsIccColorCorrection(configuration.model, *preset)) {
        // Without this bit the method below would be ignored, as in DevmodeIcmIsOff.
        pub.dmFields |= DM_ICMMETHOD;
        pub.dmICMMethod = DMICMMETHOD_SYSTEM;
    }
}

// This function and the next three differ only in the array and the prefix, which must belong
// together: the prefix keeps an option of one kind of objects out of the choices of another.
void DevmodeSetTextColorCorrectionOption(DevmodeHolder& holder, LONG n, const TicketOption& option) {
    SetObjectOption(holder, &DevmodeExtension::sTextFeature, correctionPrefix::text, n, option);
}

void DevmodeSetImageColorCorrectionOption(DevmodeHolder& holder, LONG n, const TicketOption& option) {
    SetObjectOption(holder, &DevmodeExtension::sImageFeature, correctionPrefix::image, n, option);
}

void DevmodeSetGraphicsColorCorrectionOption(DevmodeHolder& holder, LONG n, const TicketOption& option) {
    SetObjectOption(holder, &DevmodeExtension::sGraphicsFeature, correctionPrefix::graphics, n, option);
}

void DevmodeSetGeneralColorCorrectionOption(DevmodeHolder& holder, LONG n, const TicketOption& option) {
    SetObjectOption(holder, &DevmodeExtension::sGeneralFeature, correctionPrefix::general, n, option);
}
