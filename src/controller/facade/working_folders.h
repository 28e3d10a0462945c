// Where the job-ticket engine keeps its files: the media catalogue with its companions, and the settings with which a
// printer's jobs start. Every user has a folder for each printer; a shared printer has one more, for all its users.
//
//     const std::optional<PrinterFolders> folders = UiMakePrinterFolders(printer);
//     const WideText own = PrinterSettingsFilePath(*folders, isPcl).own;
//     if (UiSaveSettingsFile(own, SavedFor::allDocuments) && !folders->shared.empty())
//         UiCopyDataFile(folders->shared, folders->working, SettingsFileName(isPcl), {.overwrite = true});
#pragma once

#include <optional>

#include "driver/devmode/devmode.h"

// The folders of one printer, each with a final backslash.
struct PrinterFolders {
    WideText driverIni;  // names the data files
    WideText source;     // has them as they were delivered: the driver's folder, or the print server's shared one
    WideText working;    // the user's own
    WideText shared;     // of all users, here or on the print server; empty for a printer that is not shared
};
// Makes those that are missing. None when the driver's INI file cannot be read, the spooler does not tell about the
// printer, or nobody knows the user's folder and the printer has no shared one.
std::optional<PrinterFolders> UiMakePrinterFolders(HANDLE printer);

// The printer's settings file. The settings of PostScript printers stand apart from all others'.
struct SettingsFilePaths {
    WideText own;      // where the user's changes are saved
    WideText initial;  // what sheets and jobs start with: the same file, or its copy for all users of a shared printer
};
SettingsFilePaths PrinterSettingsFilePath(const PrinterFolders& folders, bool isPcl);
const WCHAR* SettingsFileName(bool isPcl);

// Which templates the user has saved or opened. It lies in the working folder.
inline constexpr const WCHAR* kTemplateListName = TEXT("userTemplateList");

// A file in the user's temporary folder. Empty without such a folder.
WideText TemporaryFilePath(WideView name);

// The saved ticket that a document's settings name; empty when they name none. It lies in the temporary folder. One
// with the user's own defaults for a printer lies with the user's other files for it: much that cleans up temporary
// folders would take it, and only it needs the printer's folders.
WideText SavedTicketPath(const DriverDevmode& settings, const std::optional<PrinterFolders>& folders);

// The steps of which the above is made.

struct WorkingFolderNames {
    WideText company;
    WideText product;
    WideText printer;
    WideText share;  // users of a share work in a folder of its name
    bool isShared;
    PSECURITY_DESCRIPTOR printerAccess = nullptr;
};
struct WorkingFolders {
    WideText user;       // of all the user's printers, without a final backslash
    WideText working;    // the same with one, and then the printer's name as long as no share is named
    WideText shared;     // of all users of a shared printer, with a final backslash
    bool isNew = false;  // the printer's own working folder
};
WorkingFolders UiMakeWorkingFolders(const WorkingFolderNames& names);

// Makes the folder when it is missing, and gives it the access list of the user's temporary folder.
void UiCreateOpenFolder(const WideText& folder);

// Copies a file into another folder, whose access list it gets. A copy that fails changes nothing. True when it was
// made.
struct DataFileCopy {
    WideView extension = {};  // in place of ".pcf"; none keeps the name
    bool overwrite = false;
    bool writable = true;  // also when the source is read-only
};
bool UiCopyDataFile(const WideText& destinationFolder, const WideText& sourceFolder, const WideText& name,
                    const DataFileCopy& how = {});

// The name without ".pcf" and what follows. A catalogue has that extension as it is delivered.
WideText WithoutCatalogueExtension(WideView name);

// Positions in texts, -1 for none. The last character is included; a negative one stands for the end.
inline LONG UiFirstIndexOf(WideView text, WideView part) { return static_cast<LONG>(text.find(part)); }
inline LONG UiLastIndexOf(WideView text, WideView part) { return static_cast<LONG>(text.rfind(part)); }
WideText UiCopySubstring(WideView text, LONG first, LONG last);
