// A holder with the default settings of a test printer.
#pragma once

#include "driver/settings_printer.h"
#include "printticket/devmode/DevmodeHolder.h"

// Belongs where it was built: pub and priv are references into its own holder, so they show what
// Load or a mapper changes without being fetched again.
struct LoadedHolder {
    // Members are initialized in the order of their declaration, so printer must stay before
    // configuration, and configuration before holder. The configuration is moved out of the
    // printer; tests reach it through this struct.
    explicit LoadedHolder(const SettingsPrinterTraits& traits = {})
        : printer(traits), configuration(std::move(printer.configuration)), holder(configuration) {
        holder.Load(nullptr);
    }

    SettingsPrinter printer;
    SharedConfiguration configuration;
    DevmodeHolder holder;
    DEVMODEW& pub = holder.devmode.pub;
    PrivateDevmode& priv = holder.devmode.priv;
};

// The name goes unescaped into a quoted attribute, so it must not contain an apostrophe.
inline std::string languageSwitch(const std::string& name) {
    return "<q:LanguageFeature ClassifyingID='" + name + "'/>";
}

// Five corrections of the page, and one feature each for text and images. "Auto" chooses the second option of both.
inline std::vector<FeatureMarkup> correctionFeatures() {
    // Line ends are passed as backslash escapes; the lists built from these commands show them as
    // real line ends.
    const auto command = [](const std::string& value) {
        return "<q:ColorCorrectionCommand type='string' value='" + value + "'/>";
    };
    const std::string secondOptions =
        "<q:ColorCorrectionSetting ObjectFeatureID='TextTone' ObjectFeatureSetting='Sharp'/>"
        "<q:ColorCorrectionSetting ObjectFeatureID='ImageTone' ObjectFeatureSetting='Vivid'/>";
    return {
        {"q:ColorCorrection",
         "ID='ColorCorrection' DefaultSetting='Device'",
         {{"Device", "ClassifyingID='device-setting'"},
          {"Auto", "ClassifyingID='auto-select'", secondOptions},
          {"Manual", "ClassifyingID='manual'"},
          {"Icc", "ClassifyingID='icc'"},
          {"Custom", "ClassifyingID='custom'", secondOptions}}},
        {"q:ObjectColorCorrection",
         "ID='TextTone' Object='Text' DefaultSetting='Soft'",
         {{"Soft", "", command("soft\\r\\ntext\\n")}, {"Sharp", "", command("sharp")}}},
        {"q:ObjectColorCorrection",
         "ID='ImageTone' Object='Image' DefaultSetting='Flat'",
         {{"Flat", "", command("flat")}, {"Vivid", "", command("vivid")}}},
    };
}
