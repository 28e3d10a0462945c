#include "driver/install/printer_events.h"

#include <algorithm>

#include "config/config_language.h"
#include "config/description_file.h"
#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "config/store/settings_path.h"
#include "driver/devmode/devmode_default.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/install/bidi_update.h"
#include "driver/install/custom_forms.h"
#include "driver/install/directory_service.h"
#include "driver/install/installation.h"
#include "driver/install/printer_default.h"
#include "driver/install/user_files.h"

namespace {

struct PrinterEvent {
    HANDLE printer;
    const WideText& printerName;
    LPARAM parameter;
};

// A newer binary description lacks what the driver appended to the one before.
void CompleteDescriptionFile(const PrinterConfiguration& configuration) {
    const DWORD stored =
        PrinterDataReadShared(configuration.printer, stored::binaryDescriptionSize, sizeof(DWORD)).number();
    const LONG size = GetDescriptionFileSize(configuration.printer);
    if (size >= 0 && static_cast<DWORD>(size) <= stored)
        ReconcileBasePdfSize(configuration.printer, configuration, stored);
}

// The binary description file of a new printer. Returns its size, -1 when there is none.
LONG PublishDescriptionFile(HANDLE printer) {
    const WideText path = GetDescriptionFilePath(printer);
    const LONG size = GetDescriptionFileSize(printer);
    const WideView name = FileNameOf(path);
    if (name.empty() || name.find(kDefaultDescription) != name.npos) return -1;
    PrinterDataWriteShared(printer, stored::binaryDescription, name);
    if (size >= 0) PrinterDataWriteShared(printer, stored::binaryDescriptionSize, REG_DWORD, &size, sizeof size);
    return size;
}

// Marks for document events, which ask before they know anything else of the printer.
void PublishOutputMark(const PrinterConfiguration& configuration) {
    constexpr DWORD kYes = 1;
    if (ConfigIsXpsPipeline(configuration))
        PrinterDataWriteShared(configuration.printer, TEXT("XPS."), REG_DWORD, &kYes, sizeof kYes);
    if (ConfigIsPlainImageOutput(configuration))
        PrinterDataWriteShared(configuration.printer, TEXT(".RAST"), REG_DWORD, &kYes, sizeof kYes);
}

// The first initialisation leaves the margins in the printer's data. Later ones keep what an administrator has changed.
bool IsNewPrinter(HANDLE printer) {
    const StoredValue margins = PrinterDataReadShared(printer, stored::margins);
    return !margins && !margins.unreadable;
}

bool SwitchAdvancedFeatures(HANDLE printer, bool on) {
    const auto information = GetPrinterInfo2(printer);
    if (!information) return false;
    if (on)
        information->Attributes &= ~PRINTER_ATTRIBUTE_RAW_ONLY;
    else
        information->Attributes |= PRINTER_ATTRIBUTE_RAW_ONLY;
    return SetPrinterInfo2(printer, *information);
}

// With its "advanced printing features" Windows records the documents and has the spooler's service render them. Once
// their user has logged off, that finds none of the user's files. Raster and XPS jobs need the service. What an
// administrator changes afterwards stays until the printer gets a driver of the other kind. Printers of earlier
// versions have no mark, and count as if theirs had been switched off.
void SettleAdvancedFeatures(HANDLE printer, bool isNew, bool needsThem) {
    constexpr const WCHAR* kMark = TEXT("AdvancedFeatures");
    const StoredValue mark = PrinterDataReadShared(printer, kMark);
    if (mark.unreadable && !isNew) return;
    const bool hasThem = isNew || mark.number() != 0;
    const bool isSettled = hasThem == needsThem || SwitchAdvancedFeatures(printer, needsThem);
    const DWORD now = isSettled ? needsThem : hasThem;
    PrinterDataWriteShared(printer, kMark, REG_DWORD, &now, sizeof now);
}

void OnPrinterInitialize(const PrinterEvent& event) {
    const bool isNew = IsNewPrinter(event.printer);
    const DWORD named = PublishDriverIni(event.printer);
    const LONG baseSize = PublishDescriptionFile(event.printer);
    RunFontInstaller(event.printer);
    const OwnedConfiguration configuration(ConfigCreate(event.printer, ConfigModePrinterEvents));
    if (!configuration) return;

    SetDefaultDriverFileNames(event.printer, ConfigIsImageOutput(*configuration), named);
    PublishDescriptionData(*configuration, true);
    if (baseSize >= 0) ReconcileBasePdfSize(event.printer, *configuration, baseSize);
    RegisterPaperForms(*configuration);
    if (SettingsEnsureFile(*configuration,
                           DevmodeBuildDefault(*configuration, event.printerName, PresetSettings::administrators)))
        RegisterCustomSizeForms(*configuration, true);
    PublishOutputMark(*configuration);
    const bool isXps = ConfigIsXpsPipeline(*configuration), isRaster = !isXps && ConfigIsImageOutput(*configuration);
    if (isRaster) RegisterPrintProcessor(event.printer);
    SettleAdvancedFeatures(event.printer, isNew, isXps || isRaster);
}

void OnPrinterDelete(const PrinterEvent& event) { DeletePrinterFilesAllUsers(event.printer); }

// A connection gives a user of this computer a printer of another one, which prepared it already.
void OnPrinterAddConnection(const PrinterEvent& event) {
    RunFontInstallerToItsEnd(event.printer);
    const OwnedConfiguration configuration(ConfigCreate(event.printer, ConfigModePrinterEvents));
    if (!configuration) return;
    if (ConfigIsNonImageOutput(*configuration)) CompleteDescriptionFile(*configuration);
    if (SettingsEnsureFile(*configuration, DevmodeReadPrinterDefault(*configuration)))
        RegisterCustomSizeForms(*configuration, false);
}

void OnPrinterDeleteConnection(const PrinterEvent& event) {
    DeletePrinterUserFiles(event.printer, SettingsGetFilePath(event.printer));
}

void OnBidiConfigurationUpdate(const PrinterEvent& event) {
    const auto* const report = reinterpret_cast<const WCHAR*>(event.parameter);
    if (!report) return;
    const OwnedConfiguration configuration(ConfigCreate(event.printer, ConfigModeSheets));
    if (!configuration || configuration->unread.equipment) return;  // the report names only what has changed
    ApplyBidiReport(*configuration, event.printerName.c_str(), report);
    PublishDsDriverOptions(*configuration, true);
}

constexpr struct {
    INT event;
    void (*handle)(const PrinterEvent&);
} kHandlers[] = {
    {PRINTER_EVENT_ADD_CONNECTION, OnPrinterAddConnection},
    {PRINTER_EVENT_DELETE_CONNECTION, OnPrinterDeleteConnection},
    {PRINTER_EVENT_INITIALIZE, OnPrinterInitialize},
    {PRINTER_EVENT_DELETE, OnPrinterDelete},
    {PRINTER_EVENT_CONFIGURATION_UPDATE, OnBidiConfigurationUpdate},
};

}  // namespace

bool HandlePrinterEvent(WideView printerName, INT event, LPARAM parameter) {
    const auto* const handler = std::ranges::find(kHandlers, event, [](const auto& row) { return row.event; });
    if (handler == std::end(kHandlers)) return true;
    const PrinterHandle printer = OpenPrinterByName(printerName);
    if (!printer) return event != PRINTER_EVENT_INITIALIZE;
    handler->handle({printer.get(), WideText(printerName), parameter});
    return true;
}

bool UpgradePrinter(WideView printerName) {
    const PrinterHandle printer = OpenPrinterByName(printerName);
    const OwnedConfiguration configuration(printer ? ConfigCreate(printer.get(), ConfigModePrinterEvents) : nullptr);
    if (!configuration) return false;
    if (configuration->unread.equipment || configuration->unread.userSizes) return false;  // both are published anew
    const DWORD named = PublishDriverIni(printer.get(), false);                            // what is built in stays
    SetDefaultDriverFileNames(printer.get(), ConfigIsImageOutput(*configuration), named);
    PublishDescriptionData(*configuration, true);
    UpdatePrinterDefault(*configuration, printerName);
    if (ConfigIsNonImageOutput(*configuration) && !ConfigIsXpsPipeline(*configuration))
        CompleteDescriptionFile(*configuration);
    return true;
}
