#include "driver/devmode/stored_default.h"

#include <algorithm>

#include "config/config_language.h"
#include "config/description_file.h"
#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "driver/devmode/devmode_default.h"
#include "driver/devmode/devmode_validate.h"
#include "pal/module_version.h"
#include "pal/windows_version.h"

namespace {

// One for each output language.
constexpr const WCHAR* kXpsCores[] = {TEXT("qirxpsps.dll"), TEXT("qirxpspcl5.dll"), TEXT("qirxpspclxl.dll"),
                                      TEXT("qirxpsimage.dll")};

bool HasSpoolDirectorySetting() { return IsWindowsXpOrLater(); }

}  // namespace

DriverDevmode DevmodeReadPrinterDefault(const PrinterConfiguration& configuration, bool validate) {
    const auto printer = GetPrinterInfo2(configuration.printer);
    if (const DEVMODEW* const devmode = printer ? printer->pDevMode : nullptr) {
        DriverDevmode stored = {};
        std::memcpy(&stored, devmode, std::min<size_t>(devmode->dmSize + devmode->dmDriverExtra, sizeof stored));
        if (!validate ||
            (DevmodeValidatePublic(configuration, stored.pub) && DevmodeValidatePrivate(configuration, stored.priv)))
            return stored;
    }
    return DevmodeBuildDefault(configuration, ViewOf(printer ? printer->pPrinterName : nullptr),
                               PresetSettings::administrators);
}

void DevmodeWritePrinterDefault(HANDLE printer, DriverDevmode& settings) {
    const auto information = GetPrinterInfo2(printer);
    if (!information) return;
    information->pDevMode = &settings.pub;
    SetPrinterInfo2(printer, *information);
}

bool SetPrinterGlobalDevmode(HANDLE printer, DriverDevmode& settings) {
    PRINTER_INFO_8W information = {&settings.pub};
    return SetPrinterW(printer, 8, reinterpret_cast<BYTE*>(&information), 0);
}

WideText FindRenderModulePath(const PrinterConfiguration& configuration) {
    if (ConfigIsXpsPipeline(configuration))
        for (const WCHAR* name : kXpsCores)
            if (WideText path = FindDriverFile(configuration.printer, TEXT("XPSCoreName"), name); !path.empty())
                return path;
    const auto driver = GetDriverInfo3(configuration.printer);
    return WideText(ViewOf(driver ? driver->pDriverPath : nullptr));
}

WORD GetRenderModuleVersion(const PrinterConfiguration& configuration) {
    return ReadModuleVersionInfo(FindRenderModulePath(configuration)).version;
}

DWORD PrinterDataReadBasePdfSize(HANDLE printer) {
    if (const StoredValue size = PrinterDataReadShared(printer, stored::binaryDescriptionSize, sizeof(DWORD)))
        return size.number();
    return std::max<LONG>(GetDescriptionFileSize(printer), 0);
}

void SetPrinterSpoolDirectory(const PrinterConfiguration& configuration, WideView printerName) {
    if (!ConfigIsImageOutput(configuration) || ConfigIsXpsPipeline(configuration) || !HasSpoolDirectorySetting())
        return;
    constexpr DWORD kLongestPath = MAX_PATH * sizeof(WCHAR);
    const StoredValue folder =
        PrinterDataReadShared(configuration.printer, TEXT("DefaultSpoolDirectory"), kLongestPath);
    const WideText name = CleanPrinterName(printerName);
    if (!folder || name.empty()) return;
    const WideText path = TEXT("SYSTEM\\CurrentControlSet\\Control\\Print\\Printers\\") + name;
    RegistryKey key;
    if (RegOpenKeyExW(HKEY_LOCAL_MACHINE, path.c_str(), 0, KEY_SET_VALUE, key.out())) return;
    const WideText text = folder.text();
    RegSetValueExW(key.get(), TEXT("SpoolDirectory"), 0, REG_SZ, reinterpret_cast<const BYTE*>(text.c_str()),
                   static_cast<DWORD>((text.size() + 1) * sizeof(WCHAR)));
}
