#include "driver/devmode/devmode_color_correction.h"

#include <algorithm>

#include "config/config_color.h"

namespace {

struct RangeFields {
    SHORT PrivateDevmode::*offset;
    SHORT PrivateDevmode::*length;

    void set(PrivateDevmode& settings, CommandRange range) const {
        settings.*offset = range.offset;
        settings.*length = range.length;
    }
};

struct ObjectKind {
    const WCHAR* name;
    SHORT (DevmodeExtension::*options)[4];  // chosen for each feature of the kind
    WORD mark;                              // in the length of a command

    // Where an option has extra commands, they and its own have a place of their own instead of one in the list.
    RangeFields own, extra;
};
constexpr ObjectKind kKinds[] = {
    {objects::text,
     &DevmodeExtension::sTextFeature,
     0x8000,
     {&PrivateDevmode::sTextHdrOffset, &PrivateDevmode::sTextHdrLength},
     {&PrivateDevmode::sTextOffset, &PrivateDevmode::sTextLength}},
    {objects::image,
     &DevmodeExtension::sImageFeature,
     0x4000,
     {&PrivateDevmode::sImageHdrOffset, &PrivateDevmode::sImageHdrLength},
     {&PrivateDevmode::sImageOffset, &PrivateDevmode::sImageLength}},
    {objects::graphics,
     &DevmodeExtension::sGraphicsFeature,
     0x2000,
     {&PrivateDevmode::sGraphicsHdrOffset, &PrivateDevmode::sGraphicsHdrLength},
     {&PrivateDevmode::sGraphicsOffset, &PrivateDevmode::sGraphicsLength}},
    {objects::general, &DevmodeExtension::sGeneralFeature, 0, {}, {}},
};

// Calls back with the kind, the feature's position in it, and the option that the settings choose for it. A DEVMODE has
// room for four features of a kind; what a description has beyond them keeps its defaults in the printer.
template <typename Action>
void ForEachObjectFeature(DevmodeExtension& settings, const PrinterConfiguration& configuration, Action action) {
    for (const ObjectKind& kind : kKinds) {
        LONG n = 0;
        for (SHORT& option : settings.*kind.options) {
            if (!ModelGetObjectColorCorrection(configuration.model, kind.name, n)) break;
            action(kind, n++, option);
        }
    }
}

}  // namespace

void DevmodeChooseColorOption(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    const auto isAsked = [&](LONG option) {
        return ConfigGetColorDevmodeValue(configuration, option) == settings.pub.dmColor;
    };
    SHORT& chosen = settings.priv.extension.sColorIndex;
    if (isAsked(chosen)) return;
    LONG option = ConfigGetColorDefaultOption(configuration);
    if (!isAsked(option)) option = 0;
    while (option < ConfigGetColorOptionCount(configuration) && !isAsked(option))
        ++option;
    if (option < ConfigGetColorOptionCount(configuration)) chosen = static_cast<SHORT>(option);
}

void DevmodeApplyColorCorrectionPreset(DevmodeExtension& settings, const PrinterConfiguration& configuration) {
    const LONG correction = settings.sColorCorrection;
    if (correction < 0 || correction >= ConfigGetColorCorrectionOptionCount(configuration)) return;
    ForEachObjectFeature(settings, configuration, [&](const ObjectKind& kind, LONG n, SHORT& option) {
        option = static_cast<SHORT>(
            ModelGetObjectColorCorrectionPresetOption(configuration.model, correction, kind.name, n));
    });
}

void DevmodeSetColorCorrectionCommands(PrivateDevmode& settings, const PrinterConfiguration& configuration) {
    const DescriptionModel& model = configuration.model;
    ColorCommandRange* command = settings.extension.ColorCommand;
    ForEachObjectFeature(settings.extension, configuration, [&](const ObjectKind& kind, LONG n, SHORT option) {
        const CommandRange own = ModelGetObjectColorCorrectionCommandRange(model, kind.name, n, option);
        CommandRange extra;
        if (kind.mark) {
            extra = ModelGetObjectColorCorrectionExtraCommandRange(model, kind.name, n, option);
            kind.extra.set(settings, extra);
        }
        if (extra.length)
            kind.own.set(settings, own);
        else
            *command++ = {static_cast<SHORT>(own.offset), static_cast<WORD>(own.length | kind.mark)};
    });
    settings.sGenColorCmdCount = static_cast<SHORT>(command - settings.extension.ColorCommand);
}

void DevmodeClearColorCorrectionCommands(PrivateDevmode& settings) {
    for (const ObjectKind& kind : kKinds) {
        if (!kind.mark) continue;
        kind.own.set(settings, {});
        kind.extra.set(settings, {});
    }
    settings.sGenColorCmdCount = 0;
}
