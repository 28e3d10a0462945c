#include "config/config_options.h"
#include "driver/settings_file.h"
#include "driver/settings_lists.h"

void SettingsWriteInstallableOptionsSection(const WideText& path, const PrinterConfiguration& configuration) {
    constexpr const WCHAR* kSection = TEXT("InstallableOptions");
    WritePrivateProfileSectionW(kSection, ConfigGetInstallableOptionsString(configuration).c_str(), path.c_str());
    SettingsSection(path, kSection).write(TEXT("Memory"), ConfigGetSelectedRamSize(configuration));
}
