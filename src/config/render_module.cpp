/*
 * Finds the module that renders for a printer and reads its version. On the XPS pipeline the first
 * core that is found wins, in the order of the list; with none found, and for other printers, the
 * path comes from the printer's driver information.
 */
#include "config/render_module.h"

#include "config/config_language.h"
#include "config/store/printer_access.h"
#include "pal/module_version.h"

namespace {

// One for each output language.
constexpr const WCHAR* kXpsCores[] = {TEXT("qirxpsps.dll"), TEXT("qirxpspcl5.dll"), TEXT("qirxpspclxl.dll"),
                                      TEXT("qirxpsimage.dll")};

}  // namespace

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
