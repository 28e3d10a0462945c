#include "driver/install/installation.h"
#include "driver/install/custom_forms.h"

#include <tuple>

#include "config/config_color.h"
#include "config/config_fonts.h"
#include "config/config_language.h"
#include "config/config_media.h"
#include "config/config_options.h"
#include "config/config_texts.h"
#include "config/settings_lists.h"
#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "config/store/settings_file.h"
#include "config/store/settings_path.h"
#include "driver/devmode/saved_settings.h"
#include "driver/devmode/settings_devmode.h"
#include "driver/install/font_substitution.h"
#include "driver/install/paper_records.h"
#include "pal/programs.h"

namespace {

// Files that come with the driver. Each output module bears the name of the description that it is for.
constexpr const WCHAR* kOutputModuleSuffix = TEXT("zqm.dll");
constexpr const WCHAR* kFontInstaller = TEXT("qirfonts.exe");
constexpr const WCHAR* kPrintProcessor = TEXT("qirprint.dll");

constexpr struct {
    DWORD flag;
    const WCHAR* value;  // in printer data, and in the driver INI
    const WCHAR* file;   // part of the name of the driver's own
} kNamedFiles[] = {
    {NamedDescription, stored::description, kDefaultDescription},
    {NamedOutputModule, TEXT("Zqm"), kOutputModuleSuffix},
    {NamedRenderLibrary, kRenderLibraryValue, kRenderLibrarySuffix},
    {NamedFontList, TEXT("FontLst"), TEXT(".FL")},
};

void PublishName(HANDLE printer, const WCHAR* value, WideView fileName) {
    PrinterDataWrite(printer, value, fileName, true);
}

// The first of the models that the driver INI lists is the printer's.
DWORD PublishModel(HANDLE printer, const SettingsSection& driver, WideView models) {
    const WideText description(models.substr(0, models.find(',')));
    PublishName(printer, stored::description, description);
    WideText outputModule = driver.text(description);
    if (outputModule.empty()) {
        const WideText own = description.substr(0, description.find('.')) + kOutputModuleSuffix;
        if (!FindDriverFile(printer, nullptr, own).empty()) outputModule = own;
    }
    if (outputModule.empty()) return NamedDescription;
    PublishName(printer, TEXT("Zqm"), outputModule);
    return NamedDescription | NamedOutputModule;
}

DWORD FlagOf(WideView key) {
    for (const auto& file : kNamedFiles)
        if (EqualIgnoringCase(key, file.value)) return file.flag;
    return 0;
}

// Of a printer that had some already, they only decide on what is new. The last entry for a unit counts.
void PublishOptions(HANDLE printer, WideText options) {
    const StoredValue known = PrinterDataReadShared(printer, stored::installableOptions);
    if (options.empty() || known.unreadable) return;
    options.insert(options.size() - 1, known.list());
    PrinterDataWriteShared(printer, stored::installableOptions, REG_MULTI_SZ, options.data(),
                           options.size() * sizeof(WCHAR));
}

// Records without any leave no value.
template <typename Records>
void PublishRecords(const PrinterConfiguration& configuration, const WCHAR* name, const Records& records,
                    bool alsoShared) {
    if (std::empty(records))
        PrinterDataDelete(configuration.printer, name);
    else
        PrinterDataWrite(configuration.printer, name, REG_BINARY, std::data(records),
                         std::size(records) * sizeof *std::data(records), alsoShared);
}

// While some sizes cannot be read, the render module keeps those that it knows.
void PublishPapers(const PrinterConfiguration& configuration, bool alsoShared) {
    const StoredValue known = PrinterDataRead(configuration.printer, stored::paperSizes);
    const bool isComplete = !configuration.unread.userSizes && !configuration.unread.formSizes;
    if (!isComplete && (known || known.unreadable)) return;
    PublishRecords(configuration, stored::paperSizes, MakePaperSizes(configuration), alsoShared);
}

void PublishFonts(const PrinterConfiguration& configuration, bool alsoShared) {
    if (!ConfigGetDeviceFontCount(configuration))
        return PrinterDataDelete(configuration.printer, stored::fontSubstitutes);
    const HANDLE printer = configuration.printer;
    const std::vector<DeviceFontEntry> formerFonts = PrinterDataReadFontInfo(printer);
    ConfigStoreDeviceFonts(configuration);
    const WideText proposed = BuildFontSubstitutionTable(configuration, alsoShared);
    const auto updated = [&](const StoredValue& table) {
        const bool isKnown = !table.bytes.empty();  // it is empty where the display's fonts could not be listed
        return isKnown ? UpdateFontSubstitutionTable(configuration, table.list(), proposed, formerFonts) : proposed;
    };
    // A user's own table is not for all.
    const StoredValue ofUser = PrinterDataReadFontSubs(printer);
    const StoredValue ofAll = PrinterDataReadShared(printer, stored::fontSubstitutes);
    if (!ofUser.unreadable) PrinterDataWriteFontSubs(printer, updated(ofUser), false);
    if (!alsoShared || ofAll.unreadable) return;
    const WideText table = updated(ofAll);
    PrinterDataWriteShared(printer, stored::fontSubstitutes, REG_MULTI_SZ, table.data(), table.size() * sizeof(WCHAR));
}

// A printer with colour but without commands for it has a single 0.
std::vector<BYTE> ColorData(const PrinterConfiguration& configuration) {
    if (!ConfigHasColorOption(configuration)) return {};
    std::vector<BYTE> commands(std::max<DWORD>(ConfigGetColorCorrectionCommandsSize(configuration), 1));
    ConfigCopyColorCorrectionCommands(configuration, commands);
    return commands;
}

std::string MediaTypeNames(const PrinterConfiguration& configuration) {
    std::string names;
    for (LONG option = 0; option < ConfigGetMediaTypeOptionCount(configuration); ++option)
        names.append(ConfigGetMediaTypeNameAnsi(configuration, option)).push_back('\0');
    return names;
}

WideText FindFontInstaller(HANDLE printer) { return FindDriverFile(printer, TEXT("FontInstaller"), kFontInstaller); }

bool IsPrintProcessorInstalled(WideView name) {
    const auto processors =
        ReadFromSpooler<PRINTPROCESSOR_INFO_1W>([](BYTE* block, DWORD size, DWORD* needed, DWORD* count) {
            return EnumPrintProcessorsW(nullptr, nullptr, 1, block, size, needed, count);
        });
    return std::ranges::any_of(processors, [name](const PRINTPROCESSOR_INFO_1W& processor) {
        return EqualIgnoringCase(ViewOf(processor.pName), name);
    });
}

}  // namespace

DWORD PublishDriverIni(HANDLE printer, bool withOptions) {
    const WideText path = FindDriverIni(printer);
    if (path.empty()) return 0;
    if (withOptions) PublishOptions(printer, SettingsReadInstallableOptionsSection(path));

    const SettingsSection driver(path, TEXT("PrinterDriver"));
    const WideText keys = driver.keys();
    DWORD named = 0;
    for (WideView rest = keys; !rest.empty();) {
        const WideText key(TakeEntry(rest));
        const WideText value = driver.text(key);
        if (value.empty()) continue;
        if (EqualIgnoringCase(key, TEXT("Models"))) {
            named |= PublishModel(printer, driver, value);
        } else {
            named |= FlagOf(key);
            PrinterDataWriteShared(printer, key.c_str(), value);
        }
    }
    return named;
}

void SetDefaultDriverFileNames(HANDLE printer, bool all, DWORD named) {
    for (const auto& file : kNamedFiles) {
        if (named & file.flag || !(all || file.flag == NamedDescription)) continue;
        const WideText path = FindDriverFile(printer, nullptr, file.file);
        if (!path.empty()) PublishName(printer, file.value, FileNameOf(path));
    }
}

void PublishDescriptionData(PrinterConfiguration& configuration, bool alsoShared) {
    ConfigSaveInstallableOptions(configuration, alsoShared);
    PublishFonts(configuration, alsoShared);

    const std::vector<MarginRecord> margins = MakeMarginRecords(configuration);
    PrinterDataWrite(configuration.printer, stored::margins, REG_BINARY, margins.data(),
                     margins.size() * sizeof(MarginRecord), alsoShared);
    PublishPapers(configuration, alsoShared);
    PublishRecords(configuration, TEXT("StdPapers"), MakeStdPapers(configuration), alsoShared);
    PublishRecords(configuration, TEXT("PaperNames"), MakePaperNames(configuration), alsoShared);
    PublishRecords(configuration, TEXT("ColorData"), ColorData(configuration), alsoShared);
    PublishRecords(configuration, TEXT("MediaTypes"), MediaTypeNames(configuration), alsoShared);
}

bool SettingsEnsureFile(const PrinterConfiguration& configuration, const DriverDevmode& settings) {
    const WideText path = SettingsGetFilePath(configuration.printer);
    const auto information = SettingsSection(path, kSettingsInfo).load();
    if (!information || !information->empty()) return false;
    if (!SettingsWriteInfo(path, ConfigGetDefaultSettingsName(configuration), settings)) return false;
    std::ignore =
        SettingsWritePrinterSettings(path, configuration, settings);  // what a file lacks comes from the defaults
    return true;
}

bool ProvideNewUser(PrinterConfiguration& configuration, const DriverDevmode& settings) {
    if (!SettingsEnsureFile(configuration, settings)) return false;
    RegisterCustomSizeForms(configuration, false);
    return true;
}

void RunFontInstaller(HANDLE printer) {
    std::string program = ToAnsi(FindFontInstaller(printer));
    if (program.empty()) return;
    if (program.find(' ') != program.npos) program = '"' + program + '"';
    WinExec(program.c_str(), SW_HIDE);
}

void RunFontInstallerToItsEnd(HANDLE printer) {
    const WideText program = FindFontInstaller(printer);
    if (program.empty()) return;
    StartProgram({.program = program, .commandLine = program, .flags = CREATE_NO_WINDOW, .waitForEnd = true});
}

void RegisterPrintProcessor(HANDLE printer) {
    WideText library(FileNameOf(FindDriverFile(printer, TEXT("PrintProcessor"), kPrintProcessor)));
    const auto information = GetPrinterInfo2(printer);
    if (library.empty() || !information) return;
    WideText name = library.substr(0, library.rfind('.'));
    if (EqualIgnoringCase(ViewOf(information->pPrintProcessor), name)) return;
    if (!IsPrintProcessorInstalled(name)) AddPrintProcessorW(nullptr, nullptr, library.data(), name.data());
    information->pPrintProcessor = name.data();
    SetPrinterInfo2(printer, *information);
}
