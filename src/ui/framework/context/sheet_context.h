// One open property sheet of the driver: its printer, the settings that it edits, and what the user may do there.
#pragma once

#include <memory>

#include "config/configuration.h"
#include "driver/devmode/devmode.h"
#include "driver/devmode/saved_settings.h"
#include "pal/screen_fonts.h"

// What a sheet knows of each page that it can have.
struct PageSlot {
    HWND hwnd = nullptr;   // null while the page does not exist
    bool changed = false;  // what the user did there is not applied yet
};

struct SheetContext {
    WCHAR printerName[260] = {};  // stands first: other programs get its address with WM_DEVMODECHANGE
    HANDLE hPrinter = nullptr;    // borrowed
    SharedConfiguration config;

    DriverDevmode* devmode = nullptr;           // edited in place
    std::unique_ptr<DriverDevmode> ownDevmode;  // the same of a device sheet, whose caller has none

    std::vector<WatermarkRecord> watermarks = {{}};  // the last one is empty: in it, the next new one is made
    WideText fontSubstitutions;                      // as printer data has them
    ScreenFontList screenFonts;
    std::vector<SavedSettingsEntry> savedSettings;  // listed when a page first shows them
    PageSlot slots[24];

    bool isDeviceSheet = false;  // the printer's properties; otherwise the settings of documents

    bool accessGranted = false;        // the user may change the printer
    bool accessDenied = false;         // not the opposite: of a device sheet only this one is known
    bool printerDataReadOnly = false;  // some things can't be stored, also where the user may change their settings
    bool noPermission = false;         // the caller forbids to save settings
};

// The context may work with a newer configuration than the one that it gets, after it has registered the driver's paper
// sizes. Null when memory is short.
SheetContext* SheetCreateContext(const SharedConfiguration& configuration, DriverDevmode& settings);
void SheetDestroyContext(SheetContext* context);

struct SheetContextDestroyer {
    void operator()(SheetContext* context) const { SheetDestroyContext(context); }
};
using OwnedSheetContext = std::unique_ptr<SheetContext, SheetContextDestroyer>;

// Adds the sheet's pages. The context stays in the sheet's UserData from now on. 1, or 0 when the service refused a
// page.
LONG SheetAddPages(OwnedSheetContext context, PROPSHEETUI_INFO& sheet);
