#include "config/config_options.h"

#include "config/model/model_options.h"
#include "config/model/model_queries.h"
#include "config/store/printer_data_store.h"

namespace {

const InstallableOptionRecord& OptionAt(const PrinterConfiguration& configuration, LONG option) {
    static const InstallableOptionRecord none;
    const InstallableOptionRecord* const record = EntryAt(configuration.model.installableOptions, option);
    return record ? *record : none;
}

// What is installed decides what the description offers, so it is read again. The options as they were saved last stay
// beside the model, to tell whether there is something to save.
template <typename... Arguments>
void Change(PrinterConfiguration& configuration, void (*change)(DescriptionModel&, Arguments...),
            Arguments... arguments) {
    auto& options = configuration.model.installableOptions;
    const auto before = options;
    change(configuration.model, arguments...);
    if (!ConfigReloadModel(configuration, ConfigGetInstallableOptionsString(configuration), configuration.mode))
        options = before;  // rather than installed without what it brings
}

void Uninstall(DescriptionModel& model, LONG option) {
    if (InstallableOptionRecord* const record = EntryAt(model.installableOptions, option)) record->installed = false;
}

// Whether the printer has that value now.
bool SaveMemory(const PrinterConfiguration& configuration, bool alsoShared) {
    const DWORD megabytes = configuration.memorySize + configuration.model.baseMemory;
    PrinterDataWriteMemory(configuration.printer, megabytes, alsoShared);
    return PrinterDataReadMemory(configuration.printer) == megabytes;
}

}  // namespace

LONG ConfigGetInstallableOptionCount(const PrinterConfiguration& configuration) {
    return static_cast<LONG>(configuration.model.installableOptions.size());
}

WideText ConfigGetInstallableOptionDisplayName(const PrinterConfiguration& configuration, LONG option) {
    return ConfigGetDisplayText(configuration, ModelGetInstallableOptionLabel(configuration.model, option));
}

bool ConfigIsInstallableOptionInstalled(const PrinterConfiguration& configuration, LONG option) {
    return OptionAt(configuration, option).installed;
}

bool ConfigIsInstallableOptionAttachable(const PrinterConfiguration& configuration, LONG option) {
    return OptionAt(configuration, option).attachable;
}

void ConfigInstallOption(PrinterConfiguration& configuration, LONG option) {
    Change(configuration, ModelInstallOption, option);
}
void ConfigUninstallOption(PrinterConfiguration& configuration, LONG option) {
    Change(configuration, Uninstall, option);
}
void ConfigInstallInputBinUnit(PrinterConfiguration& configuration, const WCHAR* bin) {
    Change(configuration, ModelInstallInputBinUnit, bin);
}
void ConfigUninstallInputBinUnit(PrinterConfiguration& configuration, const WCHAR* bin) {
    Change(configuration, ModelUninstallInputBinUnit, bin);
}
void ConfigInstallOutputBinUnit(PrinterConfiguration& configuration, const WCHAR* bin) {
    Change(configuration, ModelInstallOutputBinUnit, bin);
}
void ConfigUninstallOutputBinUnit(PrinterConfiguration& configuration, const WCHAR* bin) {
    Change(configuration, ModelUninstallOutputBinUnit, bin);
}
void ConfigInstallDuplexUnit(PrinterConfiguration& configuration) { Change(configuration, ModelInstallDuplexUnits); }
void ConfigUninstallDuplexUnit(PrinterConfiguration& configuration) {
    Change(configuration, ModelUninstallDuplexUnits);
}
void ConfigInstallHardDisk(PrinterConfiguration& configuration) { Change(configuration, ModelInstallHardDisks); }
void ConfigUninstallHardDisk(PrinterConfiguration& configuration) { Change(configuration, ModelUninstallHardDisks); }

WideText ConfigGetInstallableOptionsString(const PrinterConfiguration& configuration) {
    return ModelGetInstallableOptionsString(configuration.model);
}

bool ConfigInstallableOptionsChanged(const PrinterConfiguration& configuration) {
    return ConfigGetInstallableOptionsString(configuration) != configuration.installableOptions;
}

bool ConfigSaveInstallableOptions(PrinterConfiguration& configuration, bool alsoShared) {
    if (configuration.unread.equipment) return false;
    WideText options = ConfigGetInstallableOptionsString(configuration);
    const DWORD error = PrinterDataWrite(configuration.printer, stored::installableOptions, REG_MULTI_SZ,
                                         options.data(), options.size() * sizeof(WCHAR), alsoShared);
    if (!error) configuration.installableOptions = std::move(options);
    const bool isMemorySaved = SaveMemory(configuration, alsoShared);
    return !error && isMemorySaved;
}

LONG ConfigGetRamOptionCount(const PrinterConfiguration& configuration) {
    return ModelGetOptionCount(configuration.model, features::ram);
}

bool ConfigIsRamOptionDisabled(const PrinterConfiguration& configuration, LONG option) {
    return !ModelGetOption(configuration.model, features::ram, option).offered;
}

WideText ConfigGetRamOptionDisplayName(const PrinterConfiguration& configuration, LONG option) {
    const WideText name = ModelGetOptionDisplayNameOrEmpty(configuration.model, features::ram, option).text;
    if (!name.empty()) return name;
    WCHAR size[12];
    StringCchPrintfW(size, std::size(size), TEXT("%d"), ModelGetRamSize(configuration.model, option));
    return size;
}

LONG ConfigGetSelectedRamOption(const PrinterConfiguration& configuration) { return configuration.ramOption; }

WideText ConfigGetSelectedRamDisplayName(const PrinterConfiguration& configuration) {
    return ConfigGetRamOptionDisplayName(configuration, configuration.ramOption);
}

LONG ConfigGetSelectedRamSize(const PrinterConfiguration& configuration) {
    return ModelGetRamSize(configuration.model, configuration.ramOption);
}

void ConfigSelectRamOption(PrinterConfiguration& configuration, LONG option) {
    const bool exists = option >= 0 && option < ConfigGetRamOptionCount(configuration);
    configuration.ramOption = exists ? option : ModelGetDefaultOptionIndex(configuration.model, features::ram);
    configuration.memorySize = ModelGetRamAvailableMemory(configuration.model, configuration.ramOption);
}

// A printer reports less than what is built in, so the next larger option is the one that it has.
void ConfigSetRamSize(PrinterConfiguration& configuration, DWORD reportedSize) {
    const LONG count = ConfigGetRamOptionCount(configuration);
    LONG option = 0;
    while (option < count && static_cast<DWORD>(ModelGetRamSize(configuration.model, option)) <= reportedSize)
        ++option;
    configuration.memorySize = ModelGetRamAvailableMemory(configuration.model, option);
    SaveMemory(configuration, true);
}
