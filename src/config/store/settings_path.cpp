/*
 * Builds the path of a printer's settings file from the user's folder and a file name in shared
 * printer data, so users have files of their own under one name. The first call that finds no
 * usable name picks an unused one and stores it for later calls.
 */
#include "config/store/settings_path.h"

#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "config/store/resources.h"

WideText SettingsGetFilePath(HANDLE printer) { return SettingsGetFilePath(printer, GetUserPrinterFolder(printer)); }

WideText SettingsGetFilePath(HANDLE printer, const WideText& userFolder) {
    if (userFolder.empty() || userFolder.ends_with('\\')) return {};  // it lacks the driver's name
    const WideText name = PrinterDataGetSettingsFileName(printer);
    return name.empty() ? name : userFolder + TEXT("\\") + name;
}

WideText PrinterDataGetSettingsFileName(HANDLE printer) {
    const StoredValue known = PrinterDataReadShared(printer, TEXT("Settings"));
    // The name may exist although the read failed; a new one would replace it for all users.
    if (known.unreadable) return {};
    if (IsPlainFileName(known.text())) return known.text();
    const WideText name = UnusedFileName(GetUserPrinterFolder(printer), ResQuerySettingsFileExt(printer));
    PrinterDataSetSettingsFileName(printer, name);
    return name;
}

DWORD PrinterDataSetSettingsFileName(HANDLE printer, WideView name) {
    return PrinterDataWriteShared(printer, TEXT("Settings"), name);
}
