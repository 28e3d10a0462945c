/*
 * Reads and writes the devmode that the spooler holds for a printer, and copies the configured
 * spool folder into that printer's registry key.
 */
#include "driver/devmode/stored_default.h"

#include <algorithm>

#include "config/config_language.h"
#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "driver/devmode/devmode_default.h"
#include "pal/windows_version.h"

namespace {

bool HasSpoolDirectorySetting() { return IsWindowsXpOrLater(); }

}  // namespace

std::optional<DriverDevmode> ReadStoredDefault(HANDLE printer) {
    const auto information = GetPrinterInfo2(printer);
    const DEVMODEW* const devmode = information ? information->pDevMode : nullptr;
    if (!devmode) return std::nullopt;
    DriverDevmode stored = {};
    // A stored record shorter than DriverDevmode leaves the rest zero; a longer one is cut, so the
    // sizes it states cannot overrun the buffer.
    std::memcpy(&stored, devmode, std::min<size_t>(devmode->dmSize + devmode->dmDriverExtra, sizeof stored));
    return stored;
}

void DevmodeWritePrinterDefault(HANDLE printer, DriverDevmode& settings) {
    const auto information = GetPrinterInfo2(printer);
    if (!information) return;
    // Level 2 sets many properties together, so the others go back as they were just read.
    information->pDevMode = &settings.pub;
    SetPrinterInfo2(printer, *information);
}

bool SetPrinterGlobalDevmode(HANDLE printer, DriverDevmode& settings) {
    // Level 8 carries nothing but the devmode pointer, so no other property has to be read first.
    PRINTER_INFO_8W information = {&settings.pub};
    return SetPrinterW(printer, 8, reinterpret_cast<BYTE*>(&information), 0);
}

void SetPrinterSpoolDirectory(const PrinterConfiguration& configuration, WideView printerName) {
    if (!ConfigIsImageOutput(configuration) || ConfigIsXpsPipeline(configuration) || !HasSpoolDirectorySetting())
        return;
    constexpr DWORD kLongestPath = MAX_PATH * sizeof(WCHAR);
    const StoredValue folder =
        PrinterDataReadShared(configuration.printer, TEXT("DefaultSpoolDirectory"), kLongestPath);
    const WideText name = CleanPrinterName(printerName);
    // An empty name would leave the path at the Printers key itself instead of one printer's key.
    if (!folder || name.empty()) return;
    const WideText path = TEXT("SYSTEM\\CurrentControlSet\\Control\\Print\\Printers\\") + name;
    RegistryKey key;
    if (RegOpenKeyExW(HKEY_LOCAL_MACHINE, path.c_str(), 0, KEY_SET_VALUE, key.out())) return;
    const WideText text = folder.text();
    // The size is in bytes and includes the closing null: ten characters give (10 + 1) * 2 = 22.
    RegSetValueExW(key.get(), TEXT("SpoolDirectory"), 0, REG_SZ, reinterpret_cast<const BYTE*>(text.c_str()),
                   static_cast<DWORD>((text.size() + 1) * sizeof(WCHAR)));
}
