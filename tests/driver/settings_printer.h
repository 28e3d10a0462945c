// A colour press for tests of settings, with whatever else a test wants it to have.
//
//     const SettingsPrinter printer({.language = "image/tiff", .ini = "[PrinterSettings]\nCopies=3\n"});
//     DriverDevmode settings = printer.defaults();
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "config/configuration.h"
#include "config/store/printer_access.h"
#include "driver/devmode/devmode_default.h"
#include "testing/machine.h"
#include "xml/namespaces.h"

// One record of a feature. Its attributes are pasted into the opening tag behind the ID, and its
// content goes between the tags as raw markup, so both must be well-formed XML already.
struct DescribedOption {
    std::string id;
    std::string attributes = "";
    std::string content = "";
    std::string record = "";  // the element, where it isn't named after the feature
};
inline const DescribedOption kTextOption = {"", "", "", "u:VariableStringValue"};  // the user types it

// Every feature is shown and every option offered.
struct FeatureMarkup {
    // The prefix has to be u or q, the two that describe() declares on the root element.
    std::string name;  // "q:ColorCorrection" of the driver's own vocabulary
    // Goes unchanged into both the definition and the reference, so the ID that links the two
    // can't differ between them.
    std::string attributes;
    std::vector<DescribedOption> options;

    // Builds the definition of the feature. Color begins as <u:Color ID='Color'
    // DefaultSetting='Full'>, then comes <u:ColorRecord ID='Gray' > with one RGBColor inside, then
    // the Full record with three.
    std::string text() const {
        std::string text = "<" + name + " " + attributes + ">";
        for (const DescribedOption& option : options) {
            // Option Gray of u:Color has no record name, so its element becomes u:ColorRecord;
            // kTextOption brings u:VariableStringValue instead.
            const std::string record = option.record.empty() ? name + "Record" : option.record;
            text += "<" + record + " ID='" + option.id + "' " + option.attributes + ">" + option.content + "</" +
                    record + ">";
        }
        return text + "</" + name + ">";
    }
    // Builds the counterpart to text() for the BaseUnit section: the same IDs in the same order,
    // but without the attributes and content of the options.
    std::string reference() const {
        std::string text = "<u:FeatureReference " + attributes + ">";
        for (const DescribedOption& option : options)
            text += "<u:FeatureRecordReference ID='" + option.id + "'/>";
        return text + "</u:FeatureReference>";
    }
};

// Returns a fresh list on each call, which describe() may then thin out. The default isn't always
// the first option: Color starts at Full, MediaType at Heavy and OutputBin at Stacker.
inline std::vector<FeatureMarkup> pressFeatures() {
    return {
        {"u:PrinterResolution",
         "ID='PrinterResolution' DefaultSetting='R600'",
         {{"R600", "ClassifyingID='Resolution_600x600'"},
          {"R1200x600", "ClassifyingID='Resolution_1200x600'"},
          {"R1200", "ClassifyingID='Resolution_1200x1200'"}}},
        {"u:Color",
         "ID='Color' DefaultSetting='Full'",
         {{"Gray", "", "<u:RGBColor/>"}, {"Full", "", "<u:RGBColor/><u:RGBColor/><u:RGBColor/>"}}},
        {"u:MediaSize",
         "ID='MediaSize' DefaultSetting='Letter'",
         {{"Letter", "ClassifyingID='na_letter_8.5x11in'"},
          {"A4", "ClassifyingID='iso_a4_210x297mm'"},
          {"A5", "ClassifyingID='iso_a5_148x210mm'"},
          {"Slip", "ClassifyingID='press_slip_100x200mm'"}}},
        {"u:MediaType",
         "ID='MediaType' DefaultSetting='Heavy'",
         {{"Plain"}, {"Heavy"}, {"Gloss"}, {"Tabs"}, {"Label"}}},
        {"u:MediaInputTrayCheck",
         "ID='MediaInputTrayCheck' DefaultSetting='Automatic'",
         {{"Automatic", "ClassifyingID='device-setting'"},
          {"Tray1", "ClassifyingID='top'"},
          {"Inserter", "", "<q:CustomCommand value='(inserter) tray'/>"}}},
        {"u:OutputBin", "ID='OutputBin' DefaultSetting='Stacker'", {{"Tray"}, {"Stacker"}}},
        {"u:Sides",
         "ID='Sides' DefaultSetting='One'",
         {{"One", "ClassifyingID='OneSided'"},
          {"Long", "ClassifyingID='TwoSidedLongEdge'"},
          {"Short", "ClassifyingID='TwoSidedShortEdge'"}}},
    };
}

// Every member has a default, so a test names just what differs. Designated initializers must
// follow the order of declaration here, so moving a member can break the tests that name several.
struct SettingsPrinterTraits {
    std::string language = "application/postscript";
    std::string switches = "";                 // LanguageFeature elements
    std::vector<FeatureMarkup> features = {};  // in place of the press's own of the same name, or more
    // Full names with their prefix, such as "u:Sides". They remove the press's own features only;
    // one listed in features stays even if it is named here.
    std::vector<std::string> without = {};
    std::string ini = "";
    std::string dataFile = "CFG.XML";  // another one is a binary description, one of the files
    bool xpsPipeline = false;
    std::vector<platform::PrinterValue> data = {};
    std::vector<platform::DriverFile> files = {};
    std::string sections = "";  // of the description, behind the others
};

// The order of the members matters: they are destroyed from last to first, so the configuration
// goes before the printer handle, and both go while the machine still exists.
class SettingsPrinter {
  public:
    platform::Machine machine;
    PrinterHandle handle;
    OwnedConfiguration configuration;

    // Changes a copy of the sample printer, installs it, and only then opens it by name and reads
    // its configuration. What belongs to the model has to be set before install().
    explicit SettingsPrinter(const SettingsPrinterTraits& traits = {}, ConfigMode mode = ConfigModeCapabilities) {
        platform::Printer model = platform::samplePrinter("QIR-900");
        model.name = "Press 7";
        model.dataFile = traits.dataFile;
        // Written even if dataFile names another description; that one then has to come with
        // traits.files.
        fileOf(model, "CFG.XML") = {"CFG.XML", describe(traits)};
        fileOf(model, "QIR-900.INI") = {"QIR-900.INI", traits.ini};
        model.files.insert(model.files.end(), traits.files.begin(), traits.files.end());
        if (traits.xpsPipeline) model.files.push_back({"PipelineConfig.xml", ""});
        model.data = traits.data;
        machine.install(model);
        // Must be the name given to the model above; defaults() passes the same one.
        handle = OpenPrinterByName(TEXT("Press 7"));
        configuration.reset(ConfigCreate(handle.get(), mode));
    }

    DriverDevmode defaults(PresetSettings presets = PresetSettings::none) const {
        return DevmodeBuildDefault(*configuration, TEXT("Press 7"), presets);
    }

  private:
    // The name must already be among the printer's files, as the search result is dereferenced
    // without a test for the end.
    static platform::DriverFile& fileOf(platform::Printer& printer, std::string_view name) {
        return *std::ranges::find(printer.files, name, &platform::DriverFile::name);
    }

    static std::string describe(const SettingsPrinterTraits& traits) {
        std::vector<FeatureMarkup> features = pressFeatures();
        // Compares whole names: a feature from the traits called "u:Color" drops the press's own
        // u:Color, so the description doesn't hold both.
        std::erase_if(features, [&](const FeatureMarkup& feature) {
            return std::ranges::count(traits.features, feature.name, &FeatureMarkup::name) ||
                   std::ranges::count(traits.without, feature.name);
        });
        // Added after the removal, so replacements stand behind the remaining features of the
        // press and not in the old place.
        features.insert(features.end(), traits.features.begin(), traits.features.end());
        std::string texts, references;
        // One pass fills both strings, which keeps definitions and references in the same order
        // and complete on both sides.
        for (const FeatureMarkup& feature : features) {
            texts += feature.text();
            references += feature.reference();
        }
        return "<u:DeviceCapabilities xmlns:u='" + platform::utf8(uri::upd) + "' xmlns:q='" +
               platform::utf8(uri::privateUpd) + "'><u:PrintCapabilities><u:Header><u:Engine EngineSpeedPPM='100'/>" +
               "<u:PageDescriptionLanguage PDLMajorLevel='" + traits.language + "' PDLMinorLevel='3'/>" +
               traits.switches + "</u:Header><u:Features>" + texts + "</u:Features><u:BaseUnit>" + references +
               "</u:BaseUnit>" + traits.sections + "</u:PrintCapabilities></u:DeviceCapabilities>";
    }
};
