// Settings that are saved under a name, as users of the driver's property sheets save and load them.
#include "driver/devmode/saved_settings.h"

#include <algorithm>

#include "commands.h"
#include "config/config_fonts.h"
#include "config/config_texts.h"
#include "config/config_watermarks.h"
#include "config/store/printer_access.h"
#include "config/store/settings_path.h"
#include "driver/devmode/devmode_default.h"
#include "driver/devmode/settings_devmode.h"
#include "driver/devmode/stored_default.h"
#include "settings.h"

using platform::utf8;
using platform::wide;

namespace {

using SavedList = std::vector<SavedSettingsEntry>;

// Gives the first entry of exactly this name, or the list's end. The iterator points into the
// list, which has to outlive it.
SavedList::const_iterator named(const SavedList& list, const WideText& name) {
    return std::ranges::find(list, name, &SavedSettingsEntry::name);
}

// A name that is already in the list keeps its file, which is written again; a new name gets an
// unused file name in the user's folder for this printer. An entry without a path cannot be saved
// over, since an empty path is refused below.
void save(const PrinterConfiguration& configuration, const SavedList& list, const WideText& name,
          const DriverDevmode& settings) {
    const auto taken = named(list, name);
    const WideText folder = GetUserPrinterFolder(configuration.printer);
    const WideText path = taken != list.end()
                              ? taken->path
                              : folder + TEXT("\\") + UnusedFileName(folder, ConfigGetSettingsFileExt(configuration));
    // Read before anything is written: if the substitutions are unreadable, the condition below
    // stops before SettingsWriteFile.
    const StoredValue fonts = ConfigReadFontSubstitutions(configuration);
    if (path.empty() || fonts.unreadable ||
        !SettingsWriteFile(path, name, configuration, settings, ConfigGetWatermarks(configuration), fonts.list()))
        throw Problem("the settings cannot be saved as " + utf8(name));
    std::printf("  Saved in %s\n", utf8(path).c_str());
}

// The two built defaults come from the configuration alone. The remaining kinds start from the
// printer's current defaults, and all but printerDefault then have stored settings read into them,
// from the entry's path or, if that is empty, from the printer's settings file.
DriverDevmode loaded(Host& host, const PrinterConfiguration& configuration, const SavedSettingsEntry& entry) {
    const bool isDefault = entry.kind == SavedSettings::builtInDefault;
    if (isDefault || entry.kind == SavedSettings::administratorDefault)
        return DevmodeBuildDefault(configuration, wide(host.printerName()),
                                   isDefault ? PresetSettings::none : PresetSettings::administrators);
    DriverDevmode settings = defaultSettings(host);
    if (entry.kind != SavedSettings::printerDefault)
        SettingsReadPrinterSettings(entry.path.empty() ? SettingsGetFilePath(configuration.printer) : entry.path,
                                    configuration, settings);
    return settings;
}

}  // namespace

void showSavedSettings(Host& host, const Arguments& arguments) {
    // Declared before the configuration that is created from its handle, so it is closed after
    // that one is gone.
    const PrinterHandle printer = OpenPrinterByName(wide(host.printerName()));
    const OwnedConfiguration configuration(ConfigCreate(printer.get(), ConfigModeSheets));
    if (!configuration) throw Problem("the description of " + host.printerName() + " cannot be read");
    const DriverDevmode before = defaultSettings(host);
    const SavedList list = SettingsBuildSavedList(*configuration, before);
    if (arguments.empty()) {
        Columns table;
        for (const SavedSettingsEntry& entry : list)
            table.add({utf8(entry.name), utf8(entry.path)});
        return table.print();
    }

    const WideText name = arguments.size() > 1 ? wide(arguments[1]) : WideText();
    // A name that is not empty proves there are at least two arguments, so begin() + 2 is valid.
    // Whatever follows the name is a change to the settings. "save" without a name falls through
    // to the error below.
    if (arguments[0] == "save" && !name.empty())
        return save(*configuration, list, name, changedSettings(host, {arguments.begin() + 2, arguments.end()}).answer);
    if (arguments[0] != "load" || arguments.size() != 2) throw WrongCall("settings are saved or loaded by their name");
    const auto entry = named(list, name);
    if (entry == list.end()) throw WrongCall("no settings are saved as \"" + utf8(name) + "\"");
    DriverDevmode settings = loaded(host, *configuration, *entry);
    // The defaults are read anew after this, so the table shows what the printer now has, not
    // merely what was loaded.
    DevmodeWritePrinterDefault(printer.get(), settings);
    printDifferences({"Before", "Loaded"}, {before, defaultSettings(host)});
}
