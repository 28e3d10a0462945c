// The dialog procedure that all pages share, and the one of all modal dialogs. They bind the window to its sheet, give
// help, serve the mouse and let no exception out. A page states only what is its own:
//
//     INT_PTR CALLBACK JobInfoPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
//         static constexpr PageRouting routing = {
//             .slot = Slot::jobInfo, .helpTopic = HELP_JOB_INFO_PAGE, .onSetActive = JobInfoPageRefresh};
//         return RoutePageMessage(routing, page, message, wParam, lParam);
//     }
//
// Its init and command handlers stand in its row of the page table. No handler is called before WM_INITDIALOG, and none
// of a page after its WM_DESTROY.
#pragma once

#include <optional>

#include "ui/framework/controls/dialog.h"

// WM_VSCROLL or WM_HSCROLL: SB_LINEUP and so on, and the scroll bar's control id.
using ScrollHandler = void (*)(Dialog dialog, WORD code, int barId);
// Sees every message first. True ends its handling, and the dialog procedure returns TRUE.
using MessageHandler = bool (*)(Dialog dialog, UINT message, WPARAM wParam, LPARAM lParam);

enum class Commands {
    shared,  // through PageOnCommand
    own,     // straight to the page's command handler, the posted start-up command too; the page never becomes active
};

struct PageRouting {
    Slot slot = Slot::none;
    std::optional<DWORD> helpTopic = std::nullopt;
    Commands commands = Commands::shared;
    // Whether the constraints of the printer's description are checked after every change: for the older pages, which
    // set paper, trays, duplex, colour and the printer's own features, or load saved settings with all of these. What
    // the Job page sets has rules of its own in the engine.
    bool checksConstraints = false;
    PageHandler onSetActive = nullptr;
    bool (*mayApply)(Dialog page) = nullptr;  // false keeps the sheet open; the user has been told why
    PageHandler onApply = nullptr;            // ends with SheetApplyPage; without it, a changed page does only that
    PageHandler onDestroy = nullptr;
    PageHandler onPaint = nullptr;  // calls BeginPaint and EndPaint
    ScrollHandler onVScroll = nullptr;
    ScrollHandler onHScroll = nullptr;
    MessageHandler onMessage = nullptr;
    std::span<const int> helpIcons = {};  // a click on one shows its popup help
};
INT_PTR RoutePageMessage(const PageRouting& routing, HWND page, UINT message, WPARAM wParam, LPARAM lParam) noexcept;

// For a dialog that RunModalDialog opens. It ends with -1 when its init handler throws.
struct DialogRouting {
    Slot slot = Slot::none;        // only two dialogs of the older pages have one
    PageHandler onInit = nullptr;  // the first control gets the focus unless the handler has given it to another
    bool (*onCommand)(Dialog dialog, WPARAM wParam, LPARAM lParam) = nullptr;  // true when it was the dialog's
    int cancelButton = 0;  // it and Escape end the dialog with cancelResult; without one, both go to onCommand
    INT_PTR cancelResult = kDialogCancelled;
    PageHandler onPaint = nullptr;
    ScrollHandler onVScroll = nullptr;
    ScrollHandler onHScroll = nullptr;
    MessageHandler onMessage = nullptr;
    std::span<const int> helpIcons = {};
    bool hasHelp = true;
};
INT_PTR RouteDialogMessage(const DialogRouting& routing, HWND dialog, UINT message, WPARAM wParam,
                           LPARAM lParam) noexcept;
