// The items under which a printer reports what is built into it, and what the driver does about each.
#pragma once

#include "config/config_options.h"

namespace bidi {

constexpr WideView memory = TEXT("\\Printer.Configuration.Memory:Size");  // kilobytes

struct Unit {
    WideView item;
    void (*install)(PrinterConfiguration& configuration);
    void (*uninstall)(PrinterConfiguration& configuration);
};
constexpr Unit units[] = {
    {TEXT("\\Printer.Configuration.DuplexUnit:Installed"), ConfigInstallDuplexUnit, ConfigUninstallDuplexUnit},
    {TEXT("\\Printer.Configuration.HardDisk:Installed"), ConfigInstallHardDisk, ConfigUninstallHardDisk},
};

// These go on with the name of a bin, a colon, and what is said of it.
struct BinUnit {
    WideView item;
    void (*install)(PrinterConfiguration& configuration, const WCHAR* bin);
    void (*uninstall)(PrinterConfiguration& configuration, const WCHAR* bin);
};
constexpr BinUnit binUnits[] = {
    {TEXT("\\Printer.Layout.InputBins."), ConfigInstallInputBinUnit, ConfigUninstallInputBinUnit},
    {TEXT("\\Printer.Finishing.OutputBins."), ConfigInstallOutputBinUnit, ConfigUninstallOutputBinUnit},
};

}  // namespace bidi
