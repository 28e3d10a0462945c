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

StoredValue ConfigReadInstallableOptions(HANDLE printer) {
    return PrinterDataRead(printer, stored::installableOptions);
}

WideText FindDescription(const DriverFiles& files, const StoredValue& name) {
    const WideText path = files.find(name.text().empty() ? kDefaultDescription : name.text());
    return path.empty() ? ConfigFindDescriptionFileFallback() : path;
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
    const StoredValue saved = PrinterDataRead(configuration.printer, stored::memory, sizeof memory);
    configuration.unread.equipment |= saved.unreadable;
    memory = saved.number();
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

void ReadWatermarks(PrinterConfiguration& configuration, const WideText& settingsFile) {
    auto watermarks = SettingsLoadWatermarks(settingsFile);
    configuration.unread.watermarks = !watermarks;
    if (watermarks) configuration.watermarks = *std::move(watermarks);
}

void ReadUserLists(PrinterConfiguration& configuration, const WideText& driverIni) {
    const WideText folder = GetUserPrinterFolder(configuration.printer);
    const WideText settingsFile = SettingsGetFilePath(configuration.printer, folder);
    SetFieldText(configuration.workingFolder, folder);
    const auto sizes = SettingsLoadCustomSizes(settingsFile, driverIni);
    configuration.unread.userSizes = !sizes;
    if (sizes) configuration.userSizes = *sizes;
    configuration.savedUserSizes = configuration.userSizes;
    configuration.customPapers.clear();  // forms are compared with the description's papers only
    const auto forms = ReadFormCustomSizes(configuration.printer, configuration);
    configuration.unread.formSizes = !forms;
    configuration.formSizes = forms.value_or(std::vector<CustomSizeEntry>());
    ConfigBuildCustomPaperList(configuration);
    ReadWatermarks(configuration, settingsFile);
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
    if (hasPrinter) {
        const StoredValue options = ConfigReadInstallableOptions(printer);
        configuration.installableOptions = options.list();
        configuration.unread.equipment = options.unreadable;
    }
    const DriverFiles files(printer);
    if (descriptionPath) {
        SetFieldText(configuration.descriptionPath, descriptionPath);
    } else {
        const StoredValue name = PrinterDataRead(printer, stored::description);
        SetFieldText(configuration.descriptionPath, FindDescription(files, name));
        configuration.unread.equipment |= name.unreadable;
    }
    if (!LoadModel(configuration.model, configuration.descriptionPath,
                   hasPrinter ? configuration.installableOptions.c_str() : nullptr, mode)) {
        ConfigDestruct(configuration);
        return false;
    }
    if (!hasPrinter) return true;

    FindMemory(configuration);
    configuration.resources = std::make_unique<LocalizedResources>();
    ResInit(*configuration.resources, files);
    configuration.xpsPipeline = !files.find(TEXT("PipelineConfig.xml")).empty();
    configuration.mxdwConfig = SettingsReadInt(TEXT("PrinterDriver"), TEXT("MXDWConfig"), 0, files.ini()) == 1;
    ReadUserLists(configuration, files.ini());
    if (mode != ConfigModePrinterEvents) configuration.deviceFonts = PrinterDataReadFontInfo(printer);
    return true;
}

void ConfigDestruct(PrinterConfiguration& configuration) { configuration = {}; }

void ConfigReloadUserLists(PrinterConfiguration& configuration) {
    if (configuration.resources) ReadUserLists(configuration, FindDriverIni(configuration.printer));
}

void ConfigReloadWatermarks(PrinterConfiguration& configuration) {
    ReadWatermarks(configuration, SettingsGetFilePath(configuration.printer, configuration.workingFolder));
}

void ConfigReloadForMode(PrinterConfiguration& configuration, ConfigMode mode) {
    const StoredValue options = ConfigReadInstallableOptions(configuration.printer);
    if (options.unreadable || !ConfigReloadModel(configuration, options.list(), mode)) return;
    configuration.mode = mode;
    configuration.installableOptions = options.list();
    configuration.deviceFonts = PrinterDataReadFontInfo(configuration.printer);
    ConfigLoadOverlayList(configuration);
}

bool ConfigReloadModel(PrinterConfiguration& configuration, const WideText& installableOptions, ConfigMode mode) {
    const StoredValue name = PrinterDataRead(configuration.printer, stored::description);
    if (name.unreadable) return false;
    const WideText path = FindDescription(DriverFiles(configuration.printer), name);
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
    return FindDescription(DriverFiles(printer), PrinterDataRead(printer, stored::description));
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

bool ConfigIsOwnFile(const PrinterConfiguration& configuration, WideView path) {
    return IsFileInFolder(path, FieldText(configuration.workingFolder));
}

WideText ConfigGetDisplayText(const PrinterConfiguration& configuration, const DisplayName& name, DWORD textId) {
    const LocalizedResources* const resources = configuration.resources.get();
    if (!resources) return name.text;
    if (name.text.empty() && textId) return ResLoadString(*resources, textId);
    return name.isKeyword ? ResLoadKeywordString(*resources, name.text) : name.text;
}
