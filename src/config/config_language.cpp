#include "config/config_language.h"

#include <climits>
#include <initializer_list>

#include "config/model/model_queries.h"

namespace {

constexpr WideView kImage = TEXT("image/");
constexpr WideView kPcl5 = TEXT("application/vnd.hp-PCL"), kPcl5Image = TEXT("image/vnd.hp-PCL5");
constexpr WideView kPcl6 = TEXT("application/vnd.hp-PCL6"), kPcl6Image = TEXT("image/vnd.hp-PCL6");
constexpr WideView kPostScript = TEXT("application/postscript"), kPostScriptImage = TEXT("image/postscript");
constexpr WideView kXps = TEXT("application/vnd.ms-XPS");

WideView OutputOf(const PrinterConfiguration& configuration) { return ViewOf(configuration.model.outputLanguage); }

bool IsOutput(const PrinterConfiguration& configuration, std::initializer_list<WideView> types) {
    return std::ranges::find(types, OutputOf(configuration)) != types.end();
}

const FeatureRecord& ManualDuplex(const PrinterConfiguration& configuration) {
    static const FeatureRecord none;
    const FeatureRecord* const feature = ModelFindFeature(configuration.model, features::manualDuplex);
    return feature ? *feature : none;
}

}  // namespace

PdlType ConfigGetPdlType(const PrinterConfiguration& configuration) {
    if (ConfigIsImageOutput(configuration)) return PdlImage;
    if (ConfigIsApplicationPclOutput(configuration)) return PdlPcl5;
    if (ConfigIsApplicationPcl6Output(configuration)) return PdlPclXl;
    if (ConfigIsApplicationPostScriptOutput(configuration)) return PdlPostScript;
    return configuration.xpsPipeline ? PdlXps : PdlOther;
}

bool ConfigIsImageOutput(const PrinterConfiguration& configuration) {
    return OutputOf(configuration).starts_with(kImage);
}
bool ConfigIsNonImageOutput(const PrinterConfiguration& configuration) { return !ConfigIsImageOutput(configuration); }
bool ConfigIsPlainImageOutput(const PrinterConfiguration& configuration) {
    return ConfigIsImageOutput(configuration) && !ConfigIsPdlOutput(configuration);
}
bool ConfigIsPdlOutput(const PrinterConfiguration& configuration) {
    return ConfigIsPcl5Output(configuration) || ConfigIsPcl6Output(configuration) ||
           ConfigIsPostScriptOutput(configuration) || ConfigIsXpsOutput(configuration);
}
bool ConfigIsPcl5Output(const PrinterConfiguration& configuration) {
    return IsOutput(configuration, {kPcl5, kPcl5Image});
}
bool ConfigIsPcl6Output(const PrinterConfiguration& configuration) {
    return IsOutput(configuration, {kPcl6, kPcl6Image});
}
bool ConfigIsPostScriptOutput(const PrinterConfiguration& configuration) {
    return IsOutput(configuration, {kPostScript, kPostScriptImage});
}
bool ConfigIsXpsOutput(const PrinterConfiguration& configuration) { return IsOutput(configuration, {kXps}); }
bool ConfigIsApplicationPclOutput(const PrinterConfiguration& configuration) {
    return IsOutput(configuration, {kPcl5});
}
bool ConfigIsApplicationPcl6Output(const PrinterConfiguration& configuration) {
    return IsOutput(configuration, {kPcl6});
}
bool ConfigIsApplicationPostScriptOutput(const PrinterConfiguration& configuration) {
    return IsOutput(configuration, {kPostScript});
}

bool HasLanguageSwitch(const PrinterConfiguration& configuration, const WCHAR* name) {
    return ModelHasLanguageFeature(configuration.model, name);
}

bool ConfigHasNoTraySwitch(const PrinterConfiguration& configuration) {
    return ModelHasUserInterfaceFeature(configuration.model, TEXT("NoTraySwitch"));
}

bool ConfigHasColorOption(const PrinterConfiguration& configuration) {
    return ModelHasColorOption(configuration.model);
}
bool ConfigHasNoColorOption(const PrinterConfiguration& configuration) { return !ConfigHasColorOption(configuration); }
bool ConfigIsColorCapable(const PrinterConfiguration& configuration) {
    return ConfigHasColorOption(configuration) || ConfigHasForceColorOutput(configuration);
}

bool ConfigHasDuplexFeature(const PrinterConfiguration& configuration) {
    return ModelHasDuplexFeature(configuration.model);
}
bool ConfigHasDeviceDuplex(const PrinterConfiguration& configuration) {
    return ModelHasDeviceDuplex(configuration.model);
}
bool ConfigHasManualDuplex(const PrinterConfiguration& configuration) {
    return ModelHasManualDuplex(configuration.model);
}
bool ConfigSupportsDuplex(const PrinterConfiguration& configuration) {
    return ConfigHasDeviceDuplex(configuration) || ConfigHasManualDuplex(configuration);
}
bool ConfigGetManualDuplexBackRotate(const PrinterConfiguration& configuration) {
    return ManualDuplex(configuration).manualDuplex.backRotate;
}
bool ConfigGetManualDuplexBackReverseOrder(const PrinterConfiguration& configuration) {
    return ManualDuplex(configuration).manualDuplex.backReverseOrder;
}
bool ConfigGetManualDuplexBothReverseOrder(const PrinterConfiguration& configuration) {
    return ManualDuplex(configuration).manualDuplex.bothReverseOrder;
}
WORD ConfigGetManualDuplexBackTray(const PrinterConfiguration& configuration) {
    const ModelText tray = ManualDuplex(configuration).manualDuplex.backSource;
    const OptionRecord* const option = ModelFindOption(configuration.model, features::inputTray, tray);
    return option ? option->tray.binId : 0;
}

bool ConfigHasDeviceCollationFeature(const PrinterConfiguration& configuration) {
    return ModelFindFeature(configuration.model, features::deviceCollation) != nullptr;
}
bool ConfigIsDeviceCollationAvailable(const PrinterConfiguration& configuration) {
    return ModelIsFeatureShown(configuration.model, features::deviceCollation);
}
std::string ConfigGetCollationCommandLines(const PrinterConfiguration& configuration, WORD collate) {
    const DescriptionModel& model = configuration.model;
    return ConfigIsDeviceCollationAvailable(configuration)
               ? ModelGetOptionPjlCommands(model, features::deviceCollation,
                                           ModelDmCollateToDeviceCollationOption(model, collate))
               : ModelGetOptionPjlCommands(model, features::collation, ModelDmCollateToCollationOption(model, collate));
}
std::string ConfigGetCollationPjlVariable(const PrinterConfiguration& configuration) {
    return ModelGetCollationPjlVariable(configuration.model);
}

bool ConfigIsEdgeToEdge(const PrinterConfiguration& configuration) { return configuration.model.edgeToEdge; }
SHORT ConfigGetEngineSpeed(const PrinterConfiguration& configuration) {
    return static_cast<SHORT>(configuration.model.engineSpeed);
}
LONG ConfigGetPdlMinorLevel(const PrinterConfiguration& configuration) {
    return ParseInteger(ViewOf(configuration.model.outputLanguageLevel));
}
LONG ConfigGetMaxCopies(const PrinterConfiguration& configuration) { return configuration.model.maximumCopies; }

LONG CopiesLimit(const PrinterConfiguration& configuration) {
    const LONG described = ConfigGetMaxCopies(configuration);
    return described != 0 ? described : SHRT_MAX;
}

LONG ConfigGetMaxSignaturePages(const PrinterConfiguration& configuration) {
    return configuration.model.maximumSignaturePages;
}
