/*
 * Follows dialogs from their layout to their end: keys, nested dialogs, posted messages, painting,
 * the mouse and what is left afterwards. DialogBoxParamW returns when its dialog has ended, so it
 * is started through the user, whose run() comes back while the dialog is still open. The test
 * then takes further steps, and the member result gets its value once the dialog ends. What
 * happened in between is read from the fixture's record, in order.
 */
#include <thread>

#include "platform/windows/sample_dialogs.h"
#include "windows/window.h"

using namespace platform;

namespace {

using Dialogs = SampleDialogs;

std::string textOf(const RECT& area) {
    return std::to_string(area.left) + "," + std::to_string(area.top) + " " + std::to_string(area.right - area.left) +
           "x" + std::to_string(area.bottom - area.top);
}

// The window rectangle is in screen coordinates. MapWindowPoints takes the RECT as two points,
// hence the 2, and makes them relative to the client area of the dialog.
std::string placeOf(HWND dialog, int control) {
    RECT place = {};
    GetWindowRect(GetDlgItem(dialog, control), &place);
    MapWindowPoints(HWND_DESKTOP, dialog, reinterpret_cast<POINT*>(&place), 2);
    return textOf(place);
}

COLORREF pixelOf(HWND window, int x, int y) {
    const HDC context = GetDC(window);
    const COLORREF colour = GetPixel(context, x, y);
    ReleaseDC(window, context);
    return colour;
}

// The rectangle is larger than the dialog, so what is really painted depends on the clipping of
// the context. The brush is deleted because tests count the drawing objects that remain.
void fill(HDC context, COLORREF colour) {
    const RECT everything = {0, 0, 1000, 1000};
    const HBRUSH brush = CreateSolidBrush(colour);
    FillRect(context, &everything, brush);
    DeleteObject(brush);
}

}  // namespace

TEST_F(Dialogs, AreLaidOutInDialogUnits) {
    const HWND dialog = openControls();
    RECT client;
    GetClientRect(dialog, &client);
    EXPECT_EQ(textOf(client), "0,0 450x325");
    EXPECT_EQ(placeOf(dialog, IDOK), "284,291 75x23");
    EXPECT_EQ(placeOf(dialog, IDC_PAPER), "290,11 150x21");  // closed
    EXPECT_EQ(placeOf(dialog, IDC_MEDIA), "290,39 150x56");  // four whole items

    ShowWindow(GetDlgItem(dialog, IDOK), SW_HIDE);
    // The flags make the call ignore the zero size and the null window, so just the position
    // changes. It does so although the button is hidden.
    SetWindowPos(GetDlgItem(dialog, IDOK), nullptr, 5, 6, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    EXPECT_EQ(placeOf(dialog, IDOK), "5,6 75x23");
}

TEST_F(Dialogs, EndWithTheirResultAndLeaveNothing) {
    const HWND dialog = openControls();
    onMessage = [&](HWND, UINT message, WPARAM, LPARAM) {
        // The controls still exist when the dialog gets WM_DESTROY, so the 3 can still be read.
        if (message == WM_DESTROY)
            hear("destroyed with " + std::to_string(GetDlgItemInt(dialog, IDC_COPIES, nullptr, FALSE)));
        return false;
    };
    user.type("Copies", "3");
    heard();
    EXPECT_EQ(machine.windows(), 23);
    user.key(VK_RETURN);
    EXPECT_EQ(heard(), "1 clicked, 10 left, destroyed with 3");  // Enter does not leave the edit before the command
    EXPECT_EQ(result, IDOK);
    EXPECT_EQ(machine.windows(), 0);

    // From here on the handle is stale. An owner that no longer exists gives 0, while a missing
    // template or an unknown control class gives -1.
    EXPECT_EQ(GetDlgItem(dialog, IDOK), nullptr);
    EXPECT_FALSE(PostMessageW(dialog, WM_APP, 0, 0));
    EXPECT_EQ(SendDlgItemMessageW(dialog, IDC_MEDIA, LB_GETCURSEL, 0, 0), 0);
    EXPECT_EQ(showDialog(IDD_NOTE, dialog), 0);
    EXPECT_EQ(showDialog(999), -1);
    EXPECT_EQ(showDialog(IDD_UNKNOWN_CLASS), -1);
}

TEST_F(Dialogs, TakeTheKeysOfTheDialogManager) {
    const HWND dialog = openControls();
    EnableWindow(GetDlgItem(dialog, IDC_NOTES), FALSE);
    // Tab skips the disabled notes and reaches the check box, which Space then checks.
    EXPECT_TRUE(user.key(VK_TAB).key(VK_SPACE).checked("Collate"));

    EnableWindow(GetDlgItem(dialog, IDOK), FALSE);
    user.key(VK_RETURN);
    // Enter means the default button. As that one is disabled, there is a beep and no command.
    EXPECT_EQ(machine.beeps(), 1);
    SendMessageW(dialog, DM_SETDEFID, IDC_MORE, 0);
    heard();
    user.key(VK_RETURN).key(VK_ESCAPE);
    // Escape sends the command of Cancel, whatever the default button is.
    EXPECT_EQ(heard(), "20 clicked, 2 clicked");
}

TEST_F(Dialogs, OpenInsideANotificationAndMoveTheFocusThereAndBack) {
    const HWND outer = openControls();
    onMessage = [&](HWND, UINT message, WPARAM wParam, LPARAM lParam) {
        // The owner passed is the edit, yet the dialog belongs to the top-level window around it,
        // and that is the one that gets disabled.
        if (message == WM_COMMAND && HIWORD(wParam) == EN_CHANGE)
            hear("ended with " + std::to_string(showDialog(IDD_NOTE, reinterpret_cast<HWND>(lParam))));
        return false;
    };
    // The first key already opens the dialog inside its EN_CHANGE, so the 2 is not typed and the
    // edit ends with "1".
    user.type("Copies", "12").in(IDD_NOTE);
    EXPECT_EQ(heard(), "10 update, 10 change, 10 left");
    EXPECT_EQ(GetParent(user.window()), outer);
    EXPECT_FALSE(IsWindowEnabled(outer));

    EXPECT_EQ(user.dismiss(), "Covers need collated copies.");
    // The focus is back in the edit before showDialog returns to the handler.
    EXPECT_EQ(heard(), "1 clicked, 10 entered, ended with 1");
    EXPECT_EQ(user.text("Copies"), "1");
}

TEST_F(Dialogs, GetPostedMessagesWhenTheSenderHasReturned) {
    onMessage = [&](HWND dialog, UINT message, WPARAM wParam, LPARAM) {
        if (message == WM_APP) hear("posted");
        if (message != WM_COMMAND || wParam != IDC_MORE) return false;
        // The message is queued and not handled here, so "returning" is recorded before "posted".
        PostMessageW(dialog, WM_APP, 0, 0);
        hear("returning");
        return true;
    };
    openControls();
    user.click("More");
    EXPECT_EQ(heard(), "10 left, 20 clicked, returning, posted");
}

TEST_F(Dialogs, OfOtherProgramsGetAPointerOnlyWhileTheSenderWaits) {
    const HWND otherProgram = machine.window();
    // The last parameter of this message is a pointer, which need not be valid any more once a
    // posted message arrives. Posting it is refused, and the 4 is missing from what the other
    // window got.
    EXPECT_FALSE(PostMessageW(otherProgram, WM_DEVMODECHANGE, 0, 4));
    EXPECT_EQ(GetLastError(), ERROR_MESSAGE_SYNC_ONLY);
    EXPECT_TRUE(SendMessageTimeoutW(HWND_BROADCAST, WM_DEVMODECHANGE, 0, 5, SMTO_ABORTIFHUNG, 1000, nullptr));
    EXPECT_EQ(machine.sentTo(otherProgram), (std::vector{SentMessage{WM_DEVMODECHANGE, 0, 5}}));
}

TEST_F(Dialogs, WaitForTheMessageOfAnotherThread) {
    onMessage = [&](HWND dialog, UINT message, WPARAM wParam, LPARAM) {
        // The worker just posts; EndDialog is called on the thread of the dialog, with 42 as the
        // result.
        return message == WM_APP && EndDialog(dialog, wParam);
    };
    user.run([&] { result = showDialog(IDD_BUSY); });
    // The handle is captured by value before the thread starts, so the worker does not touch the
    // user.
    const std::jthread worker([dialog = user.window()] { PostMessageW(dialog, WM_APP, 42, 0); });
    user.wait();
    EXPECT_EQ(result, 42);
}

TEST_F(Dialogs, PaintOnlyWhatIsInvalid) {
    // The handler paints with this colour, and 0 turns its painting off.
    COLORREF colour = RGB(255, 0, 0);
    onMessage = [&](HWND dialog, UINT message, WPARAM, LPARAM lParam) {
        if (message == WM_DRAWITEM) fill(reinterpret_cast<DRAWITEMSTRUCT*>(lParam)->hDC, RGB(1, 2, 3));
        if (message != WM_PAINT || !colour) return false;
        PAINTSTRUCT paint;
        // BeginPaint clips to the invalid area and marks it as valid. Filling a large rectangle
        // therefore changes no pixel outside that area.
        fill(BeginPaint(dialog, &paint), colour);
        return EndPaint(dialog, &paint) != FALSE;
    };
    const HWND dialog = openControls();
    EXPECT_EQ(pixelOf(user.control(IDC_SWATCH), 1, 1), RGB(1, 2, 3));

    colour = RGB(0, 0, 255);
    const RECT corner = {0, 0, 10, 10};
    InvalidateRect(dialog, &corner, TRUE);
    // InvalidateRect merely marks the corner, and the old red stays until UpdateWindow. The right
    // and bottom edges are excluded: 9,9 turns blue and 10,10 does not.
    EXPECT_EQ(pixelOf(dialog, 9, 9), RGB(255, 0, 0));
    UpdateWindow(dialog);
    EXPECT_EQ(pixelOf(dialog, 9, 9), RGB(0, 0, 255));
    EXPECT_EQ(pixelOf(dialog, 10, 10), RGB(255, 0, 0));

    colour = 0;
    // The handler now declines, so the default handling fills the corner with the dialog's own
    // colour by the time run() returns.
    user.run([&] { InvalidateRect(dialog, &corner, TRUE); });
    EXPECT_EQ(pixelOf(dialog, 9, 9), GetSysColor(COLOR_BTNFACE));
    user.press("OK");
    EXPECT_EQ(machine.drawingObjects(), 0);
}

TEST_F(Dialogs, GetTheMouseThroughTheirLabelsAndTheWishForHelpFromTheirControls) {
    openControls();
    onMessage = [&](HWND, UINT message, WPARAM wParam, LPARAM lParam) {
        if (message == WM_LBUTTONUP)
            hear("up " + std::to_string(LOWORD(lParam)) + "," + std::to_string(HIWORD(lParam)));
        if (message == WM_RBUTTONDBLCLK) hear("right twice");
        if (message == WM_HELP) hear("help " + std::to_string(reinterpret_cast<HELPINFO*>(lParam)->iCtrlId));
        if (message == WM_CONTEXTMENU) hear("menu " + std::to_string(GetDlgCtrlID(reinterpret_cast<HWND>(wParam))));
        return false;
    };
    user.click(IDC_PREVIEW).key(VK_F1).rightClick("Collate").rightClick("Copies").rightDoubleClick(IDC_PREVIEW);
    // The label lets the click through, in coordinates of the dialog, and F1 still goes to the
    // focused edit. The edit keeps its right click for its own menu. A double click releases the
    // button twice, which gives a "menu 0" before and after "right twice"; 0 is the dialog itself.
    EXPECT_EQ(heard(), "up 42,214, help 10, menu 13, menu 0, right twice, menu 0");
}

TEST_F(Dialogs, ThatNobodyCanAnswerEndTheProcess) {
    // Without a user the call would wait for ever, so it ends the process. In the second case a
    // user has run it but leaves it unanswered.
    EXPECT_DEATH(showDialog(IDD_NOTE), "nobody answers the dialog \"Please check\"");
    EXPECT_DEATH(User().run([&] { showDialog(IDD_NOTE); }), "nobody has answered the dialog \"Please check\"");
}
