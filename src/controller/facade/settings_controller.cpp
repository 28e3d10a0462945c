#include "controller/facade/settings_controller.h"

#include <new>

#include "config/config_language.h"
#include "config/store/printer_access.h"
#include "config/store/settings_file.h"
#include "controller/facade/current_controller.h"
#include "controller/facade/page_exceptions.h"
#include "controller/facade/settings_files.h"
#include "controller/facade/working_folders.h"
#include "pal/file_status.h"

namespace {

constexpr const WCHAR* kCatalogueCopy = TEXT(".cat");

// The engine's data files, by the names that the driver INI gives.
struct DataFiles {
    explicit DataFiles(const WideText& driverIni)
        : sizes(ReadBrandingText(driverIni, TEXT("Definition"), MAX_PATH - 1)),
          catalogue(ReadBrandingText(driverIni, TEXT("Catalog"), MAX_PATH - 1)),
          constraints(ReadBrandingText(driverIni, TEXT("DataFile"), MAX_PATH - 1)),
          attributes(ReadBrandingText(driverIni, TEXT("Attribute"), MAX_PATH - 1)),
          ppd(ReadBrandingText(driverIni, TEXT("PPDFile"), MAX_PATH - 1)) {}

    // The catalogue that users may edit.
    WideText catalogueCopy() const {
        const WideText stem = WithoutCatalogueExtension(catalogue);
        return stem == catalogue ? catalogue : stem + kCatalogueCopy;
    }

    WideText sizes, catalogue, constraints, attributes, ppd;
};

// Copies that are there stay: users edit them.
void ProvideDataFiles(const WideText& folder, const WideText& source, const DataFiles& files) {
    for (const WideText& name : {files.sizes, files.constraints, files.ppd, files.attributes})
        UiCopyDataFile(folder, source, name);
    UiCopyDataFile(folder, source, files.catalogue, {.extension = kCatalogueCopy});
}

// Returns the folder whose files the engine works with: all users of a shared printer have the same media.
WideText PrepareDataFiles(const PrinterFolders& folders, const DataFiles& files) {
    ProvideDataFiles(folders.working, folders.source, files);
    if (folders.shared.empty()) return folders.working;
    if (folders.shared != folders.source) ProvideDataFiles(folders.shared, folders.source, files);
    for (const WideText& name : {files.sizes, files.attributes, files.catalogueCopy()})
        UiCopyDataFile(folders.working, folders.shared, name, {.overwrite = true});
    return folders.shared;
}

// When the engine misses a settings file it deletes old saved tickets, and one of them may be the next to be loaded.
void LoadInitialSettings(TKV_Controller& controller, const SettingsFilePaths& paths) {
    controller.setInitialSettingsPath(paths.initial);
    controller.setPreferenceAlternatePath(paths.initial);
    if (!FileIsMissing(paths.initial)) controller.loadDefaultSettings();
    controller.setPreferenceAlternatePath(paths.own);
}

void StartController(const PrinterFolders& folders, DWORD primaryLanguage, bool isPcl) {
    const DataFiles files(folders.driverIni);
    const WideText data = PrepareDataFiles(folders, files);

    std::unique_ptr<TKV_Controller> controller(new (std::nothrow) TKV_Controller);
    if (!controller) return;
    controller->setBuildString(ReadBrandingText(folders.driverIni, TEXT("Build"), 31));
    controller->setCataloguePaths(data + files.catalogueCopy(), data + files.sizes, data + files.sizes,
                                  data + files.ppd);
    controller->startEngine();
    controller->setLanguageId(primaryLanguage);
    LoadInitialSettings(*controller, PrinterSettingsFilePath(folders, isPcl));
    controller->setRememberedCatalogueFolder(folders.working, isPcl);
    ExchangeController(std::move(controller));
}

}  // namespace

ControllerHolder::~ControllerHolder() { delete _controller; }

ControllerInUse::ControllerInUse(ControllerHolder* holder) : _former(ControllerPlace()) {
    if (holder) ControllerPlace() = &holder->_controller;
}
ControllerInUse::~ControllerInUse() { ControllerPlace() = _former; }

void UiCreateController(HANDLE printer, DWORD primaryLanguage, bool isPcl) {
    if (UiHasController()) return;
    const std::optional<PrinterFolders> folders = UiMakePrinterFolders(printer);
    if (!folders) return NoteFailedControllerStart();
    StartController(*folders, primaryLanguage, isPcl);
}

SettingsOwner UiSettingsOwner(PrinterWriteAccess access, const PrinterFolders& folders) {
    if (!access.granted) return SettingsOwner::document;
    return access.printerDataWritable || folders.shared.empty() ? SettingsOwner::printer : SettingsOwner::user;
}

void UiStartControllerForSheet(const PrinterConfiguration& configuration, const DriverDevmode& settings,
                               PrinterWriteAccess access) {
    const std::optional<PrinterFolders> folders = UiMakePrinterFolders(configuration.printer);
    if (!folders) return NoteFailedControllerStart();
    StartController(*folders, PRIMARYLANGID(GetUserDefaultLangID()), !ConfigIsPostScriptOutput(configuration));

    const WideText ticket = SavedTicketPath(settings, folders);
    if (UiSettingsOwner(access, *folders) != SettingsOwner::printer && UiIsSettingsFile(ticket))
        return UiLoadSettingsFile(ticket, {});

    UiRestorePageExceptions();  // the next job gets them, so the user has to see them, and OK has to keep them
    if (ticket.empty()) UiPurgeStaleTicketFiles(ParseUnsigned(ReadBrandingText(folders->driverIni, TEXT("timeout"))));
}

void UiDeleteController() { ExchangeController(nullptr); }

bool UiHasController() { return CurrentController() != nullptr; }

// Nothing in the driver calls what follows.
LONG UiGetControllerInitStatus() { return ControllerStartStatus(); }
WideText TemporarySettingsPath() { return TemporaryFilePath(TEXT("tempsetting")); }
void UiSaveTempSettingsAndDeleteController() {
    // Without a path of its own the save would go into the file that was saved last.
    if (const WideText path = TemporarySettingsPath(); !path.empty()) {
        UiSetPreferencePath(path);
        // The printer's settings serve the sheet better than half a file.
        if (UiSavePreferences() != 0) DeleteFileW(path.c_str());
    }
    UiDeleteController();
}
void UiStartControllerForDocument(const PrinterConfiguration& configuration, const DriverDevmode& settings) {
    const HANDLE printer = configuration.printer;
    UiCreateController(printer, PRIMARYLANGID(GetUserDefaultLangID()), !ConfigIsPostScriptOutput(configuration));
    const std::optional<PrinterFolders> folders = UiMakePrinterFolders(printer);
    UiLoadSettingsFile(SavedTicketPath(settings, folders), TemporarySettingsPath());
}
