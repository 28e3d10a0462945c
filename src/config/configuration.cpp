#include "config/configuration.h"

#include <new>

#include "cmn/cmnException.h"
#include "config/config_forms.h"
#include "config/config_language.h"
#include "config/model/model_queries.h"
#include "config/settings_lists.h"
#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "config/store/settings_file.h"
#include "config/store/settings_path.h"
#include "config/updf/model_load.h"

namespace {

// The description is a file among others: it may be missing, damaged, or replaced just now.
bool LoadModel(DescriptionModel& model, const WCHAR* path, const WCHAR* installableOptions, ConfigMode mode) {
    try {
        ModelLoad(model, path, installableOptions, mode);
        return true;
    } catch (const cmnException&) {
        return false;
    }
}

WideText ConfigReadInstallableOptions(HANDLE printer) {
    return PrinterDataRead(printer, stored::installableOptions).list();
}

// The driver INI file, where the options of a new printer come from, may name its memory among them.
LONG MemorySizeAmong(const WideText& installableOptions) {
    LONG size = 0;
    for (WideView entry : EntriesOf(installableOptions.c_str()))
        if (TakePrefix(entry, TEXT("Memory="))) size = ParseInteger(entry);
    return size;
}

void FindMemory(PrinterConfiguration& configuration) {
    const DescriptionModel& model = configuration.model;
    DWORD& memory = configuration.memorySize;
    memory = PrinterDataReadMemory(configuration.printer);
    if (memory) memory -= model.baseMemory;
    if (!memory) memory = ModelGetRamAvailableMemoryForSize(model, MemorySizeAmong(configuration.installableOptions));
    if (!memory) memory = ModelGetRamAvailableMemory(model, ModelGetDefaultOptionIndex(model, features::ram));
    configuration.ramOption = ModelFindRamByAvailableMemory(model, memory);
}

void ScanOverlays(PrinterConfiguration& configuration) {
    const WideView folder = FieldText(configuration.workingFolder);
    const WideView description = FieldText(configuration.descriptionPath);
    const WideView extension = FieldText(configuration.resources->capabilitiesExtension);
    configuration.overlays = configuration.xpsPipeline
                                 ? ScanXpsOverlayFiles(folder, extension, description)
                                 : ScanOverlayFiles(folder, extension, description, ConfigGetPdlType(configuration));
}

void ReadUserLists(PrinterConfiguration& configuration) {
    const WideText folder = GetUserPrinterFolder(configuration.printer);
    const WideText settingsFile = SettingsGetFilePath(configuration.printer, folder);
    SetFieldText(configuration.workingFolder, folder);
    configuration.userSizes = SettingsReadCustomSizes(configuration.printer, settingsFile);
    configuration.savedUserSizes = configuration.userSizes;
    configuration.customPapers.clear();  // forms are compared with the description's papers only
    configuration.formSizes = ReadFormCustomSizes(configuration.printer, configuration);
    ConfigBuildCustomPaperList(configuration);
    configuration.watermarks = SettingsReadWatermarkSection(settingsFile);
    ScanOverlays(configuration);
}

// Both numbers of a length are cut, not rounded: 210.05 mm is named "210.0".
void NameForPrintTickets(CustomPaperRecord& paper) {
    const DWORD width = paper.width, height = paper.height;
    if (paper.metric)
        StringCchPrintfW(paper.printSchemaName, std::size(paper.printSchemaName), TEXT("custom_%d.%dx%d.%dmm"),
                         width / 100, width % 100 / 10, height / 100, height % 100 / 10);
    else
        StringCchPrintfW(paper.printSchemaName, std::size(paper.printSchemaName), TEXT("custom_%d.%03dx%d.%03din"),
                         width / 2540, width % 2540 * 100 / 254, height / 2540, height % 2540 * 100 / 254);
}

}  // namespace

PrinterConfiguration* ConfigCreate(HANDLE printer, ConfigMode mode) try {
    auto configuration = std::make_unique<PrinterConfiguration>();
    return ConfigConstruct(*configuration, printer, mode) ? configuration.release() : nullptr;
} catch (const std::bad_alloc&) {
    return nullptr;
}

void ConfigRelease(PrinterConfiguration* configuration) { delete configuration; }

bool ConfigConstruct(PrinterConfiguration& configuration, HANDLE printer, ConfigMode mode,
                     const WCHAR* descriptionPath) {
    const bool hasPrinter = mode != ConfigModeDescriptionOnly;
    configuration = {};
    configuration.mode = mode;
    configuration.printer = printer;
    if (hasPrinter) configuration.installableOptions = ConfigReadInstallableOptions(printer);
    SetFieldText(configuration.descriptionPath,
                 descriptionPath ? WideText(descriptionPath) : ConfigFindDescriptionFile(printer));
    if (!LoadModel(configuration.model, configuration.descriptionPath,
                   hasPrinter ? configuration.installableOptions.c_str() : nullptr, mode)) {
        ConfigDestruct(configuration);
        return false;
    }
    if (!hasPrinter) return true;

    FindMemory(configuration);
    configuration.resources = std::make_unique<LocalizedResources>();
    ResInit(*configuration.resources, printer);
    configuration.xpsPipeline = !FindDriverFile(printer, nullptr, TEXT("PipelineConfig.xml")).empty();
    configuration.mxdwConfig =
        SettingsReadInt(TEXT("PrinterDriver"), TEXT("MXDWConfig"), 0, FindDriverIni(printer)) == 1;
    ReadUserLists(configuration);
    if (mode != ConfigModePrinterEvents) configuration.deviceFonts = PrinterDataReadFontInfo(printer);
    return true;
}

void ConfigDestruct(PrinterConfiguration& configuration) { configuration = {}; }

void ConfigReloadUserLists(PrinterConfiguration& configuration) {
    if (configuration.resources) ReadUserLists(configuration);
}

void ConfigSetMode(PrinterConfiguration& configuration, ConfigMode mode) {
    WideText installableOptions = ConfigReadInstallableOptions(configuration.printer);
    if (!ConfigReloadModel(configuration, installableOptions, mode)) return;
    configuration.mode = mode;
    configuration.installableOptions = std::move(installableOptions);
    configuration.deviceFonts = PrinterDataReadFontInfo(configuration.printer);
    ConfigLoadOverlayList(configuration);
}

bool ConfigReloadModel(PrinterConfiguration& configuration, const WideText& installableOptions, ConfigMode mode) {
    const WideText path = ConfigFindDescriptionFile(configuration.printer);
    DescriptionModel model;
    if (!LoadModel(model, path.c_str(), installableOptions.c_str(), mode)) return false;
    configuration.model = std::move(model);
    SetFieldText(configuration.descriptionPath, path);
    return true;
}

void ConfigBuildCustomPaperList(PrinterConfiguration& configuration) {
    const WideText namespaceUri = ConfigGetPrivateNamespace(configuration);
    configuration.customPapers.clear();
    for (const auto* sizes : {&configuration.userSizes, &configuration.formSizes})
        for (const CustomSizeEntry& size : *sizes) {
            CustomPaperRecord paper = {};
            paper.width = size.width;
            paper.height = size.length;
            paper.metric = size.metric;
            paper.paperId = static_cast<WORD>(kFirstCustomPaperId + configuration.customPapers.size());
            paper.pclCode = -1;
            SetFieldText(paper.displayName, FieldText(size.name));
            SetFieldText(paper.namespaceUri, namespaceUri);
            NameForPrintTickets(paper);
            configuration.customPapers.push_back(paper);
        }
}

void ConfigLoadOverlayList(PrinterConfiguration& configuration) {
    if (!configuration.resources) return;
    SetFieldText(configuration.workingFolder, GetUserPrinterFolder(configuration.printer));
    ScanOverlays(configuration);
}

WideText ConfigFindDescriptionFile(HANDLE printer) {
    const WideText path = FindDriverFile(printer, stored::description, kDefaultDescription);
    return path.empty() ? ConfigFindDescriptionFileFallback() : path;
}

WideText ConfigGetDescriptionPath(const PrinterConfiguration& configuration) { return configuration.descriptionPath; }

WideText ConfigGetDescriptionFileVersion(const PrinterConfiguration& configuration) {
    return WideText(ViewOf(configuration.model.fileVersion));
}

WideText ConfigGetPrivateNamespace(const PrinterConfiguration& configuration) {
    return ModelGetPrinterNamespace(configuration.model);
}

bool ConfigIsXpsPipeline(const PrinterConfiguration& configuration) { return configuration.xpsPipeline; }

DWORD ConfigGetMemorySize(const PrinterConfiguration& configuration) { return configuration.memorySize; }

WideText ConfigGetDisplayText(const PrinterConfiguration& configuration, const DisplayName& name, DWORD textId) {
    const LocalizedResources* const resources = configuration.resources.get();
    if (!resources) return name.text;
    if (name.text.empty() && textId) return ResLoadString(*resources, textId);
    return name.isKeyword ? ResLoadKeywordString(*resources, name.text) : name.text;
}
