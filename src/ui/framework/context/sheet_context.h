// One open property sheet of the driver: its printer, the settings that it edits, and what the user may do there. Only
// the thread that created it uses it.
#pragma once

#include <any>
#include <list>
#include <memory>

#include "config/configuration.h"
#include "config/store/printer_access.h"
#include "drawing/screen_fonts.h"
#include "driver/devmode/devmode.h"
#include "driver/devmode/saved_settings.h"
#include "pal/file_waits.h"
#include "ui/framework/context/page_slot.h"

class ControllerHolder;

enum class MessageKind : WORD { conflict = 0, information = 1 };  // chooses the title of the message dialog

struct ModalDialog {
    HWND hwnd = nullptr;  // from its WM_INITDIALOG on
    std::any argument;    // a pointer to what its caller wants edited
    StateHolder state;    // its own
};

struct SheetContext {
    // The printer
    WCHAR printerName[260] = {};  // stands first: other programs get its address with WM_DEVMODECHANGE
    HANDLE hPrinter = nullptr;    // borrowed
    SharedConfiguration config;
    HMODULE hResources = nullptr;  // templates and icons; the configuration owns it

    // What the user may do
    bool isDeviceSheet = false;        // the printer's properties; otherwise the settings of documents
    bool accessGranted = false;        // the user may change the printer
    bool accessDenied = false;         // not the opposite: of a device sheet only this one is known
    bool printerDataReadOnly = false;  // some things can't be stored, also where the user may change their settings
    bool noPermission = false;         // the caller forbids to save settings
    bool allowEditDevmode = false;     // the driver INI unlocks the DEVMODE editor
    bool allowExtra = false;           // and the dialog of extra settings

    // The settings
    DriverDevmode* devmode = nullptr;           // the caller's, edited in place
    std::unique_ptr<DriverDevmode> ownDevmode;  // the same of a device sheet, whose caller has none
    WideText screenFile;                        // halftone screen of raster output
    WideText profileFile;                       // its colour profile; SheetStoreColorFiles stores both
    bool customSizeWithDefault = false;         // the paper only stands for a standard paper

    // The same as last applied
    DriverDevmode savedDevmode = {};
    WideText savedScreenFile;
    WideText savedProfileFile;

    // Those that the settings controller has. A sheet without a holder works with the thread's own.
    std::shared_ptr<ControllerHolder> controller;
    FileWaits opening;  // what it has missed is not known, so nothing may be saved over it
    FileWaits applying;

    // Lists to choose from
    std::vector<WatermarkRecord> watermarks = {{}};  // the last one is empty: in it, the next new one is made
    WideText fontSubstitutions;                      // as printer data has them
    bool fontSubstitutionsUnread = false;            // reading them failed: nothing may be stored over them
    ScreenFontList screenFonts;
    std::vector<OverlayFileEntry> overlays;
    std::vector<SavedSettingsEntry> savedSettings;  // listed when a page first shows them
    DWORD colorCorrectionKinds = 0;                 // ColorCorrectionKind of all options together

    // This computer
    OSVERSIONINFOW osVersion = {};
    bool useUserStore = false;  // the printer's values lie in the user's own registry
    WideText userFolder;
    WideText renderLibraryPath;
    std::string overlayLibraryPath;
    LoadedModule hCodecs;                      // the imaging library; both or neither
    FARPROC pfnConvertBitmapSource = nullptr;  // its WICConvertBitmapSource

    // Previews
    WideText previewBitmapPath;  // for a copy of a watermark's image
    SHORT captionPaperId = 0;    // the paper whose size the caption shows
    bool captionMetric = false;
    StateHolder previewCache;  // drawing objects that the painter keeps for all pages

    // The pages
    HANDLE hComPropSheet = nullptr;
    PFNCOMPROPSHEET pfnComPropSheet = nullptr;
    DLGPROC aboutDialogProc = nullptr;  // from the page table
    std::span<const DWORD> popupHelp;   // likewise
    PageSlot slots[kSlotCount];
    bool refreshing = false;  // all settings were replaced and are not applied yet
    bool helpShown = false;
    WNDPROC editProc = nullptr;  // of the edit class, for number and length edits

    // The system's own, which nobody destroys
    HCURSOR handCursor = nullptr;  // over what can be clicked
    HCURSOR helpCursor = nullptr;
    HCURSOR savedCursor = nullptr;  // the one before the hand
    HICON infoIcon = nullptr;

    // What open modal dialogs work on
    WORD messageId = 0;  // 0 shows the text
    MessageKind messageKind = MessageKind::conflict;
    WideText messageText;
    std::list<ModalDialog> modalDialogs;  // the innermost last

    PageSlot& slot(Slot number) { return slots[static_cast<size_t>(number)]; }
    const PageSlot& slot(Slot number) const { return slots[static_cast<size_t>(number)]; }
    PrinterWriteAccess access() const {
        return {.granted = !accessDenied, .printerDataWritable = !printerDataReadOnly};
    }
};

// On a user's first use of a printer it writes their settings file and registers the driver's paper sizes. The context
// then works with a newer configuration than the one that it gets, which stays valid. Null when memory is short.
SheetContext* SheetCreateContext(const SharedConfiguration& configuration, DriverDevmode& settings);
void SheetDestroyContext(SheetContext* context);

void SheetKeepAsApplied(SheetContext& sheet);  // the present settings become the saved ones

struct SheetContextDestroyer {
    void operator()(SheetContext* context) const { SheetDestroyContext(context); }
};
using OwnedSheetContext = std::unique_ptr<SheetContext, SheetContextDestroyer>;
