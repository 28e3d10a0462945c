#include "ui/pages/job/job_saving.h"

#include <algorithm>

#include "config/config_language.h"
#include "config/store/printer_access.h"
#include "pal/file_status.h"
#include "ui/framework/facade/settings_files.h"
#include "ui/framework/facade/working_folders.h"

namespace {

// Without a path of its own the save would go into the file that was saved last.
bool SaveAs(const WideText& path, LONG (*save)() = UiSavePreferences) {
    if (path.empty()) return false;
    UiSetPreferencePath(path);
    return save() == 0;
}

// The purge of stale tickets reads their age from this name.
WideText NewTicketName() {
    SYSTEMTIME now;
    GetSystemTime(&now);
    WCHAR name[64];
    StringCchPrintfW(name, std::size(name), TEXT("zuticket_%d_%d_%d_%d_%d_%ld"), now.wMonth, now.wDay, now.wHour,
                     now.wMinute, now.wMilliseconds, static_cast<LONG>(GetCurrentThreadId()));
    return name;
}

void NameTicket(DriverDevmode& settings, WideView name) {
    std::ranges::fill(settings.priv.extension.zuTicketLocation, WCHAR{0});
    SetFieldText(settings.priv.extension.zuTicketLocation, name);
}

// A document keeps the ticket that it has when the new one cannot be written.
void SaveAsTicket(SheetContext& sheet, const WideText& formerName) {
    WideText name = NewTicketName();
    const WideText path = TemporaryFilePath(name);
    const bool isSaved = SaveAs(path) && UiIsSettingsFile(path);
    if (!isSaved && !formerName.empty()) name = formerName;
    NameTicket(*sheet.devmode, name);
    NameTicket(sheet.savedDevmode, name);
}

// The jobs of a shared printer start from the copy that all its users have. The user's old file goes first: a save that
// cannot open it reports nothing, and it would be copied over what others have saved since.
void SaveForAllUsers(const PrinterFolders& folders, bool isPcl) {
    const SettingsFilePaths paths = PrinterSettingsFilePath(folders, isPcl);
    DeleteFileW(paths.own.c_str());
    if (FileIsMissing(paths.own) && SaveAs(paths.own, UiSavePreferencesForAllDocuments))
        UiCopyDataFile(folders.shared, folders.working, SettingsFileName(isPcl), {.overwrite = true});
}

// A call that has failed at the sheet's start may have hidden the printer's file, or led to another folder.
void SaveForPrinter(const SheetContext& sheet) {
    const std::optional<PrinterFolders> folders = UiMakePrinterFolders(sheet.hPrinter);
    if (!folders) return;
    const bool isPcl = !ConfigIsPostScriptOutput(*sheet.config);
    const SettingsFilePaths paths = PrinterSettingsFilePath(*folders, isPcl);
    if (!UiHasStartedFromSettingsFile(paths.initial) && !FileIsMissing(paths.initial)) return;
    if (folders->shared.empty())
        SaveAs(paths.own, UiSavePreferencesForAllDocuments);
    else
        SaveForAllUsers(*folders, isPcl);
}

}  // namespace

void SaveJobSettings(SheetContext& sheet) {
    const WideText formerTicket(FieldText(sheet.devmode->priv.extension.zuTicketLocation));
    NameTicket(*sheet.devmode, {});
    if (sheet.accessDenied)
        SaveAsTicket(sheet, formerTicket);
    else if (!sheet.printerDataReadOnly)
        SaveForPrinter(sheet);
    SaveAs(TemporaryFilePath(TEXT("currentsetting")));
}
