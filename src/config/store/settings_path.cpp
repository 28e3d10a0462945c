#include "config/store/settings_path.h"

#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "config/store/resources.h"

WideText SettingsGetFilePath(HANDLE printer) { return SettingsGetFilePath(printer, GetUserPrinterFolder(printer)); }

WideText SettingsGetFilePath(HANDLE printer, const WideText& userFolder) {
    return userFolder + TEXT("\\") + PrinterDataGetSettingsFileName(printer);
}

WideText PrinterDataGetSettingsFileName(HANDLE printer) {
    if (const WideText known = PrinterDataReadShared(printer, TEXT("Settings")).text(); !known.empty()) return known;
    const WideText name = UnusedFileName(GetUserPrinterFolder(printer), ResQuerySettingsFileExt(printer));
    PrinterDataSetSettingsFileName(printer, name);
    return name;
}

DWORD PrinterDataSetSettingsFileName(HANDLE printer, WideView name) {
    return PrinterDataWriteShared(printer, TEXT("Settings"), name);
}
