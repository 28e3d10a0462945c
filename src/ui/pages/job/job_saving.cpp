#include "ui/pages/job/job_saving.h"

#include <algorithm>

#include "config/config_language.h"
#include "config/store/printer_access.h"
#include "controller/facade/job_ticket.h"
#include "controller/facade/settings_controller.h"
#include "controller/facade/settings_files.h"
#include "joboutput/job_text.h"
#include "pal/file_status.h"

namespace {

// The purge of stale tickets reads their age from this name, up to the minute. What follows tells those of one minute
// apart: a name that is taken belongs to another document.
WideText NewTicketName(const WideText& folder, WideView kind) {
    SYSTEMTIME now;
    GetSystemTime(&now);
    for (;; ++now.wMilliseconds) {
        WCHAR number[64];
        StringCchPrintfW(number, std::size(number), TEXT("%d_%d_%d_%d_%d_%ld"), now.wMonth, now.wDay, now.wHour,
                         now.wMinute, now.wMilliseconds, static_cast<LONG>(GetCurrentThreadId()));
        const WideText name = WideText(kind) + number;
        if (!FileExists(folder + name)) return name;
    }
}

void NameTicket(DriverDevmode& settings, WideView name) {
    std::ranges::fill(settings.priv.extension.zuTicketLocation, WCHAR{0});
    SetFieldText(settings.priv.extension.zuTicketLocation, name);
}

// The DEVMODE keeps the ticket that it has when the new one cannot be written.
bool SaveAsTicket(SheetContext& sheet, const WideText& folder, WideView kind, SavedFor documents) {
    const WideText name = NewTicketName(folder, kind);
    if (folder.empty() || !UiSaveSettingsFile(folder + name, documents)) return false;
    NameTicket(*sheet.devmode, name);
    return true;
}

// The jobs of a shared printer start from the copy that all its users have.
bool SaveForPrinter(SheetContext& sheet, const PrinterFolders& folders) {
    const bool isPcl = !ConfigIsPostScriptOutput(*sheet.config);
    const SettingsFilePaths paths = PrinterSettingsFilePath(folders, isPcl);
    // A call that has failed at the sheet's start may have hidden the printer's file, or led to another folder.
    if (!UiHasStartedFromSettingsFile(paths.initial) && !FileIsMissing(paths.initial)) return false;
    if (!UiSaveSettingsFile(paths.own, SavedFor::allDocuments)) return false;
    if (!folders.shared.empty() &&
        !UiCopyDataFile(folders.shared, folders.working, SettingsFileName(isPcl), {.overwrite = true}))
        return false;
    NameTicket(*sheet.devmode, {});
    return true;
}

bool SaveForOwner(SheetContext& sheet) {
    const std::optional<PrinterFolders> folders = UiMakePrinterFolders(sheet.hPrinter);
    if (!folders) return false;
    switch (UiSettingsOwner(sheet.access(), *folders)) {
        case SettingsOwner::document:
            return SaveAsTicket(sheet, TemporaryFolder(), kDocumentTicket, SavedFor::oneDocument);
        case SettingsOwner::user:
            return SaveAsTicket(sheet, folders->working, kDefaultsTicket, SavedFor::allDocuments);
        case SettingsOwner::printer:
            return SaveForPrinter(sheet, *folders);
    }
    return false;
}

}  // namespace

TicketLoss TryJobSettings(const SheetContext& sheet) {
    constexpr const WCHAR* kCurrentSettings = TEXT("currentsetting");
    if (!ConfigIsPlainImageOutput(*sheet.config) && !UiCanTicketNameAllPages()) return TicketLoss::everything;
    if (!UiSaveSettingsFile(TemporaryFilePath(kCurrentSettings), SavedFor::oneDocument)) return TicketLoss::nothing;
    DriverDevmode document = *sheet.devmode;
    NameTicket(document, kCurrentSettings);
    return JobTryTicket(*sheet.config, document);
}

// Without a controller there is nothing to save, as the page has said.
bool SaveJobSettings(SheetContext& sheet) {
    return !UiHasController() || (!sheet.opening.hasMissedFile && SaveForOwner(sheet));
}
