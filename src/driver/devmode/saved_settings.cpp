#include "driver/devmode/saved_settings.h"

#include "config/config_texts.h"
#include "config/render_module.h"
#include "config/settings_lists.h"
#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "config/store/settings_file.h"
#include "driver/devmode/settings_devmode.h"
#include "ids/strings.h"

namespace {

constexpr const WCHAR* kName = TEXT("SettingsName");

constexpr struct {
    SavedSettings kind;
    DWORD nameId;
} kDefaults[] = {
    {SavedSettings::current, IDS_SETTINGS_CURRENT},
    {SavedSettings::printerDefault, IDS_SETTINGS_PRINTER_DEFAULT},
    {SavedSettings::administratorDefault, IDS_SETTINGS_ADMINISTRATOR},
    {SavedSettings::builtInDefault, IDS_SETTINGS_BUILT_IN},
};

WideView DescriptionOf(const DriverDevmode& settings) {
    return FileNameOf(FieldText(settings.priv.extension.tcCfgFileName));
}

// Empty when there is none.
WideText FolderOf(const PrinterConfiguration& configuration, SavedSettings kind) {
    switch (kind) {
        case SavedSettings::userFile:
        case SavedSettings::userIni:
            return GetUserPrinterFolder(configuration.printer);
        case SavedSettings::driverFile: {
            const WideText module = FindRenderModulePath(configuration);
            return module.substr(0, module.find_last_of('\\') + 1);
        }
        case SavedSettings::temporaryFile:
        case SavedSettings::temporaryIni:
            return TEXT("C:\\TEMP");
        default:
            return {};
    }
}

}  // namespace

std::vector<SavedSettingsEntry> SettingsBuildSavedList(const PrinterConfiguration& configuration,
                                                       const DriverDevmode& settings) {
    std::vector<SavedSettingsEntry> list;
    const auto addFiles = [&](SavedSettings kind) {
        for (SavedSettingsEntry& file : SettingsScanSavedFiles(configuration, settings, kind))
            list.push_back(std::move(file));
    };
    for (const SavedSettings kind : {SavedSettings::temporaryIni, SavedSettings::temporaryFile,
                                     SavedSettings::driverFile, SavedSettings::userFile})
        addFiles(kind);
    for (const auto& entry : kDefaults)
        list.push_back({entry.kind, {}, ConfigLoadString(configuration, entry.nameId)});
    addFiles(SavedSettings::userIni);
    return list;
}

std::vector<SavedSettingsEntry> SettingsScanSavedFiles(const PrinterConfiguration& configuration,
                                                       const DriverDevmode& settings, SavedSettings kind) {
    std::vector<SavedSettingsEntry> entries;
    WideText folder = FolderOf(configuration, kind);
    if (folder.empty()) return entries;
    if (!folder.ends_with('\\')) folder += '\\';
    const bool isIni = kind == SavedSettings::userIni || kind == SavedSettings::temporaryIni;
    const WideText pattern = folder + TEXT("*.") + (isIni ? TEXT("INI") : ConfigGetSettingsFileExt(configuration));

    WIN32_FIND_DATAW file;
    const FindHandle search(FindFirstFileW(pattern.c_str(), &file));
    for (BOOL found = search ? TRUE : FALSE; found; found = FindNextFileW(search.get(), &file)) {
        const WideText path = folder + file.cFileName;
        const SettingsSection information(path, kSettingsInfo);
        const WideText name = information.text(kName);
        if (name.empty() || name == ConfigGetDefaultSettingsName(configuration)) continue;  // the printer's own file
        const WideView description = DescriptionOf(settings);
        if (information.text(stored::description, description) == description) entries.push_back({kind, path, name});
    }
    return entries;
}

bool SettingsWriteFile(const WideText& path, WideView name, const PrinterConfiguration& configuration,
                       const DriverDevmode& settings, std::span<const WatermarkRecord> watermarks,
                       WideView fontSubstitutions) {
    const auto& unread = configuration.unread;
    if (unread.equipment || unread.userSizes || unread.watermarks) return false;
    if (!SettingsWriteInfo(path, name, settings)) return false;
    if (!SettingsWritePrinterSettings(path, configuration, settings)) return false;
    if (!SettingsWriteInstallableOptionsSection(path, configuration)) return false;
    if (!SettingsWriteCustomSizeSection(path, configuration)) return false;
    if (!SettingsWriteWatermarkSection(path, watermarks)) return false;
    return SettingsWriteFontSubstitutionSection(path, fontSubstitutions);
}

bool SettingsWriteInfo(const WideText& path, WideView name, const DriverDevmode& settings) {
    SettingsValues information;
    information.write(kName, name);
    information.write(stored::description, DescriptionOf(settings));
    return SettingsSection(path, kSettingsInfo).store(information);
}
