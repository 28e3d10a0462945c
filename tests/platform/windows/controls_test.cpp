/*
 * Drives the controls of one dialog from two sides, by the messages and calls a program would make
 * and by the steps of a simulated user, and compares which notifications reach the dialog
 * procedure. The dialog opens while the fixture is constructed, and its notifications gather as
 * text such as "10 change", a control id and a name or code. Asking heard() also empties that
 * record, so a call whose result is dropped discards what earlier steps caused. A test that sets
 * onMessage can add its own words to the record or react in the middle of a notification.
 */
#include "platform/windows/sample_dialogs.h"
#include "windows/window.h"

using namespace platform;

namespace {

struct Controls : SampleDialogs {
    // Initialized after the base class, so the machine, the library and the user exist by then.
    // The record is empty when the test body starts.
    const HWND dialog = openControls();

    // "Plain heavy" stands before "Plain" on purpose: a search by prefix finds index 0, an exact
    // one index 1.
    void fillLists() {
        for (const WCHAR* text : {u"Plain heavy", u"Plain", u"Card"}) {
            send(IDC_MEDIA, LB_ADDSTRING, 0, text);
            send(IDC_PAPER, CB_ADDSTRING, 0, text);
        }
    }

    // Takes the title by value because pszText wants a writable pointer; the string lives until
    // the message has been handled.
    void addColumn(int index, std::u16string title) {
        LVCOLUMNW column = {};
        column.mask = LVCF_TEXT;
        column.pszText = title.data();
        send(IDC_RANGES, LVM_INSERTCOLUMNW, index, &column);
    }

    // Returns whether the second cell was taken.
    bool addRow(std::u16string pages, std::u16string medium) {
        LVITEMW item = {};
        item.mask = LVIF_TEXT;
        // An index past the end appends the row. The message returns the index it really got, 0 in
        // an empty list, and the second cell has to be set with that one.
        item.iItem = 999;
        item.pszText = pages.data();
        const LRESULT row = send(IDC_RANGES, LVM_INSERTITEMW, 0, &item);
        item.iSubItem = 1;
        item.pszText = medium.data();
        return send(IDC_RANGES, LVM_SETITEMTEXTW, row, &item);
    }
};

// Global because a window procedure gets no pointer to the test. It must hold the former procedure
// before the edit gets its next message.
WNDPROC editProcedure;

// Keeps Home from the edit and writes a text instead; other messages go on to the former
// procedure, without which the edit would neither type nor draw.
LRESULT CALLBACK steppingEdit(HWND edit, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message != WM_KEYDOWN || wParam != VK_HOME)
        return CallWindowProcW(editProcedure, edit, message, wParam, lParam);
    return SetWindowTextW(edit, u"100");
}

}  // namespace

TEST_F(Controls, OfAllThatTheProgramDoesOnlyTheTextOfALineIsNotified) {
    SetDlgItemTextW(dialog, IDC_NOTES, u"Rush");
    SetDlgItemTextW(dialog, IDC_MORE, u"Less");
    CheckDlgButton(dialog, IDC_COLLATE, BST_CHECKED);
    send(IDC_MORE, BM_SETSTATE, TRUE);
    fillLists();
    send(IDC_MEDIA, LB_SETCURSEL, 1);
    send(IDC_PAPER, CB_SETCURSEL, 1);
    send(IDC_MEDIA, LB_RESETCONTENT);
    // Silent so far, even for the text of the notes: they are a multi-line edit, which does not
    // notify when a program sets its text.
    EXPECT_EQ(heard(), "");

    SetDlgItemInt(dialog, IDC_COPIES, 5, FALSE);
    // The same number again is notified again; the new text is not compared with the old one.
    SetDlgItemInt(dialog, IDC_COPIES, 5, FALSE);
    EXPECT_EQ(heard(), "10 update, 10 change, 10 update, 10 change");
}

TEST_F(Controls, EveryKeyIsAChangeAndTheFocusIsNotified) {
    // Two keys give two pairs of notifications, and "a\nb\b" gives four: Enter and Backspace count
    // like letters.
    user.type("Copies", "12").type("Notes", "a\nb\b");
    EXPECT_EQ(heard(),
              "10 update, 10 change, 10 update, 10 change, 10 left, 12 entered, "
              "12 update, 12 change, 12 update, 12 change, 12 update, 12 change, 12 update, 12 change");
    EXPECT_EQ(user.text("Notes"), "a\r\n");
    // One Backspace removes both characters of the line break.
    EXPECT_EQ(user.append("Notes", "\b").text("Notes"), "a");
    EXPECT_EQ(user.type("Copies", "").text("Copies"), "");
}

TEST_F(Controls, TheLimitOfAnEditBindsTheUserAlone) {
    send(IDC_COPIES, EM_LIMITTEXT, 3);
    EXPECT_EQ(user.paste("Copies", "12345").text("Copies"), "123");
    // Drops the notifications of the paste, so that the next check sees just the refused key.
    heard();
    user.append("Copies", "4");
    EXPECT_EQ(heard(), "10 full");
    // A single-line edit takes a pasted text up to its first line break.
    EXPECT_EQ(user.paste("Copies", "1\r\n2").text("Copies"), "1");

    SetDlgItemTextW(dialog, IDC_COPIES, u"12345");
    WCHAR text[5];
    // Five characters of room hold four and the terminator, and the result counts without the
    // terminator. That there are more than three shows that the limit did not bind
    // SetDlgItemTextW.
    EXPECT_EQ(GetDlgItemTextW(dialog, IDC_COPIES, text, 5), 4u);
    EXPECT_EQ(utf8(text), "1234");
}

TEST_F(Controls, ATextThatIsWrittenBackPutsTheCaretInFront) {
    onMessage = [&](HWND, UINT message, WPARAM wParam, LPARAM) {
        WCHAR text[8];
        if (message != WM_COMMAND || HIWORD(wParam) != EN_CHANGE) return false;
        // Writing the text sends EN_CHANGE again, from inside this handler. The nested call finds
        // a length of 1 and stops there. The length is tested first because text[1] is not set for
        // an empty text.
        if (GetDlgItemTextW(dialog, IDC_COPIES, text, 8) == 2 && text[1] == u'x')
            SetDlgItemTextW(dialog, IDC_COPIES, u"1");
        return true;
    };
    // After "1x" the handler writes "1" and the caret stands before it, so the 2 lands in front:
    // "21".
    EXPECT_EQ(user.type("Copies", "1x2").text("Copies"), "21");
}

TEST_F(Controls, ASubclassedEditSeesTheKeysFirst) {
    editProcedure = reinterpret_cast<WNDPROC>(
        SetWindowLongPtrW(user.control("Copies"), GWLP_WNDPROC, reinterpret_cast<LONG_PTR>(steppingEdit)));
    // Home turns "7" into "100" with the caret in front, End moves behind the last zero and
    // Backspace removes it. Had the edit handled Home itself, nothing would be left of the 7.
    EXPECT_EQ(user.type("Copies", "7").key(VK_HOME).key(VK_END).key(VK_BACK).text("Copies"), "10");
}

// Leading spaces are skipped, but a plus sign is not accepted. "12x" gives 12 and still counts as
// not translated, and a number out of range gives 0. The largest unsigned number, 4294967295,
// appears as -1 because the result is compared as an int.
TEST_F(Controls, NumbersAreReadAsFarAsTheyGo) {
    const struct {
        const WCHAR* text;
        bool isSigned;
        int value;
        bool translated;
    } rows[] = {{u"  42", false, 42, true},      {u"-5", true, -5, true},
                {u"-5", false, 0, false},        {u"12x", true, 12, false},
                {u"", true, 0, false},           {u"+3", true, 0, false},
                {u"2147483648", true, 0, false}, {u"4294967295", false, -1, true},
                {u"4294967296", false, 0, false}};
    for (const auto& row : rows) {
        SetDlgItemTextW(dialog, IDC_COPIES, row.text);
        // Neither TRUE nor FALSE, so a call that leaves it unwritten fails the comparison.
        BOOL translated = 7;
        EXPECT_EQ(static_cast<int>(GetDlgItemInt(dialog, IDC_COPIES, &translated, row.isSigned)), row.value)
            << utf8(row.text);
        EXPECT_EQ(translated, row.translated) << utf8(row.text);
    }
}

TEST_F(Controls, ButtonsChangeBeforeTheyNotify) {
    // Moves the focus off the edit first; its "10 left" would otherwise be mixed into the record.
    user.focus("Collate");
    heard();
    onMessage = [&](HWND, UINT message, WPARAM wParam, LPARAM) {
        if (message != WM_COMMAND) return false;
        // The code of a click is 0, so wParam is the bare control id here.
        const auto button = platform::windowOf(GetDlgItem(dialog, wParam));
        hear(button->pushed ? "pushed" : button->checked ? "checked" : "up");
        return false;
    };
    // Pushes the button without a notification. The later click ends with "up": the button is
    // released before the command is sent.
    send(IDC_MORE, BM_SETSTATE, TRUE);
    EXPECT_TRUE(user.checked("More"));
    user.click("Collate").click("Portrait").click("Portrait").click("More");
    EXPECT_EQ(heard(), "13 clicked, checked, 14 clicked, checked, 14 clicked, checked, 20 clicked, up");
}

TEST_F(Controls, AClickClearsTheOtherRadioButtonsOfItsGroupAndTheProgramDoesNot) {
    user.check("Inches").check("Portrait").check("Landscape");
    EXPECT_TRUE(user.checked("Inches") && user.checked("Landscape") && !user.checked("Portrait"));
    // Sets this one button and leaves its neighbour checked, so two of the group are on until
    // CheckRadioButton clears the range of ids it is given.
    CheckDlgButton(dialog, IDC_PORTRAIT, BST_CHECKED);
    EXPECT_TRUE(user.checked("Landscape") && user.checked("Portrait"));
    CheckRadioButton(dialog, IDC_PORTRAIT, IDC_LANDSCAPE, IDC_PORTRAIT);
    EXPECT_TRUE(user.checked("Inches") && !user.checked("Landscape") && user.checked("Portrait"));
}

TEST_F(Controls, ListsNotifyTheUsersChoiceAndTheFocus) {
    fillLists();
    user.choose("Paper size", "Plain").choose("Paper size", "Plain").doubleClick("Media", 2).key(VK_UP).focus("OK");
    // List codes have no names in the record. For the combo box 17, 3 and 4 are focus gained and
    // lost and 1 is a choice; for the list box 18, 4 and 5 are the focus, 1 a choice and 2 a
    // double click. Choosing the same item twice notifies twice.
    EXPECT_EQ(heard(), "10 left, 17 3, 17 1, 17 1, 17 4, 18 4, 18 1, 18 2, 18 1, 18 5");
    WCHAR text[20];
    GetDlgItemTextW(dialog, IDC_PAPER, text, 20);
    EXPECT_EQ(utf8(text), "Plain");
    EXPECT_EQ(user.text("Media"), "Plain");
}

TEST_F(Controls, ListsKeepTheirOrderAndTheirSelection) {
    fillLists();
    // Starting at -1 searches from the top, by prefix and without regard to case. The exact search
    // below starts behind index 2 and wraps round to 1.
    EXPECT_EQ(send(IDC_MEDIA, LB_FINDSTRING, -1, u"PLAIN"), 0);
    EXPECT_EQ(send(IDC_MEDIA, LB_FINDSTRINGEXACT, 2, u"PLAIN"), 1);
    EXPECT_EQ(send(IDC_PAPER, CB_FINDSTRINGEXACT, -1, u"Car"), CB_ERR);
    EXPECT_EQ(send(IDC_PAPER, CB_GETITEMDATA, -1), CB_ERR);
    // The button does not know the message and answers 0, which is not the error value of a combo
    // box.
    EXPECT_EQ(send(IDC_MORE, CB_ADDSTRING, 0, u"for a button"), 0);

    send(IDC_MEDIA, LB_SETCURSEL, 1);
    send(IDC_PAPER, CB_SETCURSEL, 1);
    EXPECT_EQ(send(IDC_MEDIA, LB_SETCURSEL, 3), LB_ERR);
    EXPECT_EQ(send(IDC_PAPER, CB_SETCURSEL, 3), CB_ERR);
    EXPECT_EQ(send(IDC_PAPER, CB_GETCURSEL), CB_ERR);  // only the combo box loses it

    // The data belongs to the item and not to its index: after the insertion "Plain" is at 2,
    // still selected and still carrying -5.
    send(IDC_MEDIA, LB_SETITEMDATA, 1, -5);
    send(IDC_MEDIA, LB_INSERTSTRING, 0, u"None");
    EXPECT_EQ(user.items("Media"), (Texts{"None", "Plain heavy", "Plain", "Card"}));
    EXPECT_EQ(send(IDC_MEDIA, LB_GETITEMDATA, send(IDC_MEDIA, LB_GETCURSEL)), -5);
    send(IDC_MEDIA, LB_DELETESTRING, 0);
    EXPECT_EQ(user.text("Media"), "Plain");
    send(IDC_MEDIA, LB_DELETESTRING, 1);
    EXPECT_EQ(send(IDC_MEDIA, LB_GETCURSEL), LB_ERR);
}

TEST_F(Controls, AListViewNotifiesEveryChangeOfItsSelection) {
    onMessage = [&](HWND, UINT message, WPARAM, LPARAM lParam) {
        const auto* const change = reinterpret_cast<const NMLISTVIEW*>(lParam);
        if (message != WM_NOTIFY || change->hdr.code != LVN_ITEMCHANGED) return false;
        // The exclusive or leaves the bits that changed, so a change of the focus alone is not
        // recorded.
        if ((change->uNewState ^ change->uOldState) & LVIS_SELECTED)
            hear(((change->uNewState & LVIS_SELECTED) ? "+" : "-") + std::to_string(change->iItem));
        return true;
    };
    EXPECT_FALSE(send(IDC_RANGES, LVM_DELETECOLUMN, 0));
    addColumn(0, u"Pages");
    // The row is inserted although its second cell is refused, so it shows up below as "1..4 | ".
    EXPECT_FALSE(addRow(u"1..4", u"no column yet"));
    addColumn(1, u"Medium");
    addRow(u"5", u"Card");
    addRow(u"6..9", u"Blue");
    EXPECT_EQ(user.columns("Ranges"), (Texts{"Pages", "Medium"}));
    EXPECT_EQ(user.items("Ranges"), (Texts{"1..4 | ", "5 | Card", "6..9 | Blue"}));
    EXPECT_EQ(heard(), "");

    user.choose("Ranges", "5").choose("Ranges", 0).chooseAlso("Ranges", "6..9 | Blue");
    EXPECT_EQ(heard(), "10 left, +1, -1, +0, +2");
    EXPECT_EQ(send(IDC_RANGES, LVM_GETNEXTITEM, 0, LVNI_SELECTED), 2);
    // Row 1 is not selected and goes silently. The selected row 2 moves up to 1, which is why the
    // next deletion reports "-1".
    send(IDC_RANGES, LVM_DELETEITEM, 1);
    EXPECT_EQ(heard(), "");
    send(IDC_RANGES, LVM_DELETEITEM, 1);
    EXPECT_EQ(heard(), "-1");
    send(IDC_RANGES, LVM_DELETEALLITEMS);
    EXPECT_EQ(heard(), "-0");
}

TEST_F(Controls, ScrollBarsTellWhatWasDoneAndLeaveTheFocusAlone) {
    onMessage = [&](HWND, UINT message, WPARAM wParam, LPARAM lParam) {
        if (message != WM_VSCROLL && message != WM_HSCROLL) return false;
        hear((message == WM_VSCROLL ? "v" : "h") + std::to_string(GetDlgCtrlID(reinterpret_cast<HWND>(lParam))) + " " +
             std::to_string(LOWORD(wParam)) + "/" + std::to_string(HIWORD(wParam)));
        return true;
    };
    user.spin("Copies", 1).spin("Copies", -1);
    // The codes are line up 0, line down 1 and end of scrolling 8. There is no "10 left": the
    // arrows do not take the focus from the edit.
    EXPECT_EQ(heard(), "v11 0/0, v11 8/0, v11 1/0, v11 8/0");

    const HWND zoom = user.control("Zoom");
    SetScrollRange(zoom, SB_CTL, 25, 400, FALSE);
    user.drag("Zoom", 500);
    // Dragging to 500 stops at the end of the range, 400: tracking 5, final position 4, end 8. The
    // end carries no position.
    EXPECT_EQ(heard(), "h23 5/400, h23 4/400, h23 8/0");
    SCROLLINFO state = {sizeof state, SIF_ALL, 0, 0, 0, 0, 0};
    EXPECT_TRUE(GetScrollInfo(zoom, SB_CTL, &state));
    EXPECT_EQ(state.nTrackPos, 400);
    // The bar does not move by itself. The handler calls no SetScrollPos, so the position stays at
    // 25 although the thumb was dragged to 400.
    EXPECT_EQ(state.nPos, 25);
}
