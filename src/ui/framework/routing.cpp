/*
 * Receives the window messages of all pages and modal dialogs and passes them to the handlers
 * named in a routing table. RoutePageMessage and RouteDialogMessage catch exceptions and put the
 * sheet's controller and a new FileWaits in use for the length of one message. RouteToPage and
 * RouteToDialog then choose: WM_INITDIALOG binds the window to its sheet, and after that onMessage
 * has the first word. Commands, notifications and the end of the window follow, then help, and
 * last painting, scrolling and the mouse.
 */
#include "ui/framework/routing.h"

#include <algorithm>

#include "controller/facade/settings_controller.h"
#include "pal/file_waits.h"
#include "pal/guard.h"
#include "ui/framework/help.h"
#include "ui/framework/page_handlers.h"
#include "ui/framework/sheet_pages.h"

namespace {

// False when the handler threw.
bool Succeeds(PageHandler handler, Dialog dialog) {
    return Guarded(false, [&] {
        // A missing handler counts as success.
        if (handler) handler(dialog);
        return true;
    });
}

// Returns whether a popup was shown. Windows passes other requests on to the sheet, which has popups of its own.
bool RouteHelp(Dialog dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_HELP) {
        PageOnHelp(dialog, *reinterpret_cast<const HELPINFO*>(lParam));
        return true;
    }
    return message == WM_CONTEXTMENU && PageOnContextMenu(dialog, reinterpret_cast<HWND>(wParam));
}

// Painting, scroll bars and the mouse are the same for pages and dialogs.
template <typename Routing>
void RouteCommon(const Routing& routing, Dialog dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_PAINT:
            if (routing.onPaint) routing.onPaint(dialog);
            break;
        case WM_VSCROLL:
        case WM_HSCROLL:
            if (const ScrollHandler onScroll = message == WM_VSCROLL ? routing.onVScroll : routing.onHScroll)
                onScroll(dialog, LOWORD(wParam), GetDlgCtrlID(reinterpret_cast<HWND>(lParam)));
            break;
        case WM_MOUSEMOVE:
            // This may bring back the cursor from before the hand. The help icons come after it,
            // so that over one of them the help cursor wins.
            PageOnMouseMove(dialog, lParam);
            for (const int icon : routing.helpIcons)
                PageSetHelpCursor(dialog, lParam, icon);
            break;
        case WM_LBUTTONDOWN:
            for (const int icon : routing.helpIcons)
                PageShowControlPopupHelp(dialog, lParam, icon);
            PageOnLButtonDown(dialog, lParam);
            break;
        case WM_LBUTTONUP:
            PageOnLButtonUp(dialog, lParam);
            break;
    }
}

void ApplyIfChanged(Dialog page) {
    if (page.isChanged()) SheetApplyPage(page.sheet(), page.slot());
}

// A message of this page takes the focus from the page in front, which counts that as a change. If that page has been
// applied already, the sheet would wait for it in vain and close as if it were cancelled.
bool Apply(const PageRouting& routing, Dialog page) {
    SheetContext& sheet = page.sheet();
    // The focus is in a control, whose parent is the page in front. If no slot has that window,
    // the search ends at the end of the slots and nothing more is done for it.
    const PageSlot* inFront = std::ranges::find(sheet.slots, GetParent(GetFocus()), &PageSlot::hwnd);
    const bool wasUnchanged = inFront != std::end(sheet.slots) && !inFront->changed;
    if (!Succeeds(routing.onApply ? routing.onApply : ApplyIfChanged, page)) return false;
    // wasUnchanged also proves that inFront points to a slot. Its distance from the first slot is
    // its number: the slot at index 3 is applied as Slot 3.
    if (wasUnchanged && inFront->changed) SheetApplyPage(sheet, static_cast<Slot>(inFront - sheet.slots));
    return true;
}

bool RouteNotification(const PageRouting& routing, Dialog page, UINT code) {
    if (code == PSN_SETACTIVE && routing.onSetActive) routing.onSetActive(page);
    if (code == PSN_HELP && routing.helpTopic) PageShowHelpTopic(page, *routing.helpTopic);
    // Emptied here, the record then serves all pages for the whole OK. In PSN_APPLY and WM_DESTROY
    // it takes the place of the one that RoutePageMessage makes for each message.
    if (code == PSN_KILLACTIVE) page.sheet().applying = {};  // OK begins with it, and then tells each page to apply
    if (code != PSN_APPLY) return false;
    const FileWaitsInUse waits(page.sheet().applying);

    // If mayApply throws, the page goes on to apply: only a plain false refuses.
    if (routing.mayApply && !Guarded(true, [&] { return routing.mayApply(page); })) {
        // The sheet reads this result only if the procedure returns TRUE, hence the true after it.
        // This value keeps the sheet open without changing the page, while PSNRET_INVALID below
        // brings this page to the front.
        SetWindowLongPtrW(page, DWLP_MSGRESULT, PSNRET_INVALID_NOCHANGEPAGE);
        return true;
    }
    // A page that could not store its values keeps the sheet open.
    SetWindowLongPtrW(page, DWLP_MSGRESULT, Apply(routing, page) ? PSNRET_NOERROR : PSNRET_INVALID);
    return true;
}

bool RouteToPage(const PageRouting& routing, Dialog page, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_INITDIALOG) {
        PageOnInitDialog(page, *reinterpret_cast<const PROPSHEETPAGEW*>(lParam), routing.slot);
        return false;
    }
    if (page.slot() == Slot::none) return false;  // controls notify before and after the page's time
    if (routing.onMessage && routing.onMessage(page, message, wParam, lParam)) return true;

    switch (message) {
        case WM_NOTIFY:
            return RouteNotification(routing, page, reinterpret_cast<const NMHDR*>(lParam)->code);
        case WM_COMMAND:
            if (routing.commands == Commands::shared)
                PageOnCommand(page, wParam, lParam, routing);
            else if (const PageCommandHandler onCommand = page.sheet().slot(routing.slot).onCommand)
                onCommand(page, wParam, lParam);
            // A shared command gives false even when it was handled; a page with commands of its
            // own always reports them as handled.
            return routing.commands == Commands::own;
        case WM_DESTROY: {
            const FileWaitsInUse waits(page.sheet().applying);  // OK ends with it
            // The page's handler comes first, as PageOnDestroy clears the page's state and window.
            // Succeeds holds back an exception, so that this clearing takes place in any case.
            Succeeds(routing.onDestroy, page);
            PageOnDestroy(page, routing.slot);
            return false;
        }
    }
    if (RouteHelp(page, message, wParam, lParam)) return true;
    RouteCommon(routing, page, message, wParam, lParam);
    return false;
}

// Returns whether Windows shall set the focus.
bool InitDialog(const DialogRouting& routing, Dialog dialog, LPARAM context) {
    SetWindowLongPtrW(dialog, DWLP_USER, context);
    SheetContext& sheet = dialog.sheet();
    // The last entry without a window belongs to the dialog that is just being created. One that
    // already has a window is left alone.
    if (!sheet.modalDialogs.empty() && !sheet.modalDialogs.back().hwnd) sheet.modalDialogs.back().hwnd = dialog;
    if (routing.slot != Slot::none) sheet.slot(routing.slot).hwnd = dialog;
    // A dialog whose handler threw is ended at once, with the result -1.
    if (!Succeeds(routing.onInit, dialog)) dialog.end(-1);
    // True lets Windows focus the first control. If the handler has put the focus in a control of
    // this dialog, that control's parent is the dialog, and false keeps it there.
    return GetParent(GetFocus()) != static_cast<HWND>(dialog);
}

bool RouteDialogCommand(const DialogRouting& routing, Dialog dialog, WPARAM wParam, LPARAM lParam) {
    const int id = LOWORD(wParam);
    // A cancelButton of 0 means none, and IDCANCEL then goes to onCommand like any other id.
    if (routing.cancelButton && (id == routing.cancelButton || id == IDCANCEL)) {
        dialog.end(routing.cancelResult);
        return true;
    }
    return routing.onCommand && routing.onCommand(dialog, wParam, lParam);
}

bool RouteToDialog(const DialogRouting& routing, Dialog dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_INITDIALOG) return InitDialog(routing, dialog, lParam);
    if (!dialog) return false;
    if (routing.onMessage && routing.onMessage(dialog, message, wParam, lParam)) return true;

    if (message == WM_COMMAND) return RouteDialogCommand(routing, dialog, wParam, lParam);
    // Without a slot this does nothing; with one it clears the slot's window and state.
    if (message == WM_DESTROY) PageOnDestroy(dialog, routing.slot);
    if (routing.hasHelp && RouteHelp(dialog, message, wParam, lParam)) return true;
    RouteCommon(routing, dialog, message, wParam, lParam);
    return false;
}

// Of the sheet that the window has in DWLP_USER, or is about to get.
ControllerHolder* ControllerOf(LONG_PTR sheet) {
    // Null for messages that come before WM_INITDIALOG, such as WM_SETFONT, when DWLP_USER is
    // still empty.
    return sheet ? reinterpret_cast<const SheetContext*>(sheet)->controller.get() : nullptr;
}

}  // namespace

INT_PTR RoutePageMessage(const PageRouting& routing, HWND page, UINT message, WPARAM wParam, LPARAM lParam) noexcept {
    return Guarded(false, [&] {
        const bool isNew = message == WM_INITDIALOG;
        // At WM_INITDIALOG DWLP_USER is not yet set, so the sheet is taken from the page's
        // description, the same value that PageOnInitDialog stores.
        const ControllerInUse controller(ControllerOf(isNew ? reinterpret_cast<const PROPSHEETPAGEW*>(lParam)->lParam
                                                            : GetWindowLongPtrW(page, DWLP_USER)));
        FileWaits ofMessage;
        const FileWaitsInUse waits(ofMessage);
        return RouteToPage(routing, page, message, wParam, lParam);
    });
}

INT_PTR RouteDialogMessage(const DialogRouting& routing, HWND dialog, UINT message, WPARAM wParam,
                           LPARAM lParam) noexcept {
    return Guarded(false, [&] {
        const bool isNew = message == WM_INITDIALOG;
        // A dialog gets its sheet directly as lParam, without a page description around it.
        const ControllerInUse controller(ControllerOf(isNew ? lParam : GetWindowLongPtrW(dialog, DWLP_USER)));
        FileWaits ofMessage;
        const FileWaitsInUse waits(ofMessage);
        return RouteToDialog(routing, dialog, message, wParam, lParam);
    });
}
