// List boxes with a single selection, and drop-down lists. Neither notifies what the program does to it.
#include <algorithm>
#include <map>

#include "text/buffers.h"
#include "text/case.h"
#include "windows/controls/controls.h"
#include "windows/messages.h"

namespace platform {
namespace {

// A combo box passes these on to its list.
const std::map<UINT, UINT> kListMessageOf = {{CB_ADDSTRING, LB_ADDSTRING},
                                             {CB_INSERTSTRING, LB_INSERTSTRING},
                                             {CB_DELETESTRING, LB_DELETESTRING},
                                             {CB_RESETCONTENT, LB_RESETCONTENT},
                                             {CB_GETCOUNT, LB_GETCOUNT},
                                             {CB_GETCURSEL, LB_GETCURSEL},
                                             {CB_SETCURSEL, LB_SETCURSEL},
                                             {CB_GETLBTEXT, LB_GETTEXT},
                                             {CB_GETLBTEXTLEN, LB_GETTEXTLEN},
                                             {CB_GETITEMDATA, LB_GETITEMDATA},
                                             {CB_SETITEMDATA, LB_SETITEMDATA},
                                             {CB_FINDSTRING, LB_FINDSTRING},
                                             {CB_FINDSTRINGEXACT, LB_FINDSTRINGEXACT}};

int countOf(const ListState& list) { return static_cast<int>(list.items.size()); }

bool holds(const ListState& list, int index) { return index >= 0 && index < countOf(list); }

// An index of -1 appends, and so does one equal to the count; anything beyond is an error.
LRESULT insert(ListState& list, int index, std::u16string_view text) {
    if (index == -1) index = countOf(list);
    if (index < 0 || index > countOf(list)) return LB_ERR;
    list.items.insert(list.items.begin() + index, {std::u16string(text)});
    // Keeps the same item selected: with item 2 selected, an insertion at 2 moves the selection to
    // 3. No selection, -1, is below every valid index and stays.
    if (list.selection >= index) ++list.selection;
    return index;
}

// The place before the first item that sorts after the text, so equal names keep the order in
// which they were added: b goes to 3 in a, b, b, d. The search is linear and also gives an answer
// when LB_INSERTSTRING has broken the order.
int sortedPlace(const ListState& list, std::u16string_view text) {
    const auto isLater = [&](const ListState::Item& item) { return NameOrder()(text, item.text); };
    return static_cast<int>(std::ranges::find_if(list.items, isLater) - list.items.begin());
}

// The caller has checked the index. The result is the number of items left.
LRESULT remove(ListState& list, int index) {
    list.items.erase(list.items.begin() + index);
    // Once this has set -1, the next line can't match, so the selection isn't moved twice. With
    // item 3 selected, removing item 1 leaves 2 selected.
    if (list.selection == index) list.selection = -1;
    if (list.selection > index) --list.selection;
    // The number of the last item is limited here by the old top item: with the top at 4 and four
    // items left it becomes 3, and with none left 0. This needs a top item that isn't negative,
    // which holds because LB_SETTOPINDEX takes existing items only.
    list.topItem = std::clamp(countOf(list) - 1, 0, list.topItem);
    return countOf(list);
}

// In any case, from the item after the given one all the way round.
LRESULT find(const ListState& list, int after, std::u16string_view text, bool whole) {
    // The given item is looked at last: after item 2 of four the order is 3, 0, 1, 2. An index
    // without an item, such as -1, starts at 0.
    const int first = holds(list, after) ? after + 1 : 0;
    // Empty text would match the start of every item; it finds nothing instead.
    for (int step = 0; step < countOf(list) && !text.empty(); ++step) {
        const int index = (first + step) % countOf(list);
        const std::u16string_view item = list.items[index].text;
        if (sameName(whole ? item : item.substr(0, text.size()), text)) return index;
    }
    return LB_ERR;
}

// Those that name an item.
LRESULT itemMessage(ListState& list, UINT message, int index, LPARAM lParam) {
    // This one check covers every message below, including the removal, which doesn't check for
    // itself.
    if (!holds(list, index)) return LB_ERR;
    ListState::Item& item = list.items[index];
    switch (message) {
        case LB_DELETESTRING:
            return remove(list, index);
        case LB_GETTEXT:
            // The message tells no buffer size, so the capacity is the text with its terminator;
            // the caller must have made room for that.
            return copyText(item.text, pointerIn<WCHAR>(lParam), item.text.size() + 1);
        case LB_GETTEXTLEN:
            return static_cast<LRESULT>(item.text.size());
        case LB_GETITEMDATA:
            return item.data;
        case LB_SETITEMDATA:
            item.data = lParam;
            return TRUE;
        case LB_SETTOPINDEX:
            list.topItem = index;
            return LB_OKAY;
        // Whatever else arrives here is taken for LB_SETCURSEL, so a message that listMessage
        // newly sends this way needs its own case.
        default:  // LB_SETCURSEL
            list.selection = index;
            return index;
    }
}

// The part that list boxes and combo boxes share. An empty result means the message isn't one of a
// list, and leaves it to the caller to pass it on.
std::optional<LRESULT> listMessage(ListState& list, bool sorted, UINT message, int index, LPARAM lParam) {
    switch (message) {
        case LB_ADDSTRING:
            return insert(list, sorted ? sortedPlace(list, textIn(lParam)) : -1, textIn(lParam));
        case LB_INSERTSTRING:
            return insert(list, index, textIn(lParam));
        case LB_RESETCONTENT:
            // The tab stops outlive the items; the selection and the top item go back to their
            // initial values.
            list = {.items = {}, .tabStops = list.tabStops};
            return LB_OKAY;
        case LB_GETCOUNT:
            return countOf(list);
        case LB_GETCURSEL:
            return list.selection;
        case LB_GETTOPINDEX:
            return list.topItem;
        case LB_FINDSTRING:
        case LB_FINDSTRINGEXACT:
            return find(list, index, textIn(lParam), message == LB_FINDSTRINGEXACT);
        case LB_SETCURSEL:
            // An index of -1 clears the selection and then still returns LB_ERR, through the range
            // check in itemMessage. Other indexes without an item leave the selection as it was.
            if (index == -1) list.selection = -1;
            [[fallthrough]];
        case LB_DELETESTRING:
        case LB_GETTEXT:
        case LB_GETTEXTLEN:
        case LB_GETITEMDATA:
        case LB_SETITEMDATA:
        case LB_SETTOPINDEX:
            return itemMessage(list, message, index, lParam);
        default:
            return std::nullopt;
    }
}

// Keeps a combo box's text equal to that of its selected item, or empty. It relies on the
// selection being -1 or the index of an existing item, which insert and remove maintain.
void showSelection(Window& combo) {
    combo.text = combo.list.selection < 0 ? u"" : combo.list.items[combo.list.selection].text;
}

void moveSelection(Window& control, WPARAM key) {
    const int last = countOf(control.list) - 1;
    const int selection = control.list.selection;
    // Other keys leave this as it is, and so nothing is notified, as with Up on the first item.
    // Without a selection Down goes from -1 to 0. In an empty list Up and Home want item 0, which
    // clickItem refuses.
    int wanted = selection;
    if (key == VK_UP) wanted = std::max(selection - 1, 0);
    if (key == VK_DOWN) wanted = std::min(selection + 1, last);
    if (key == VK_HOME) wanted = 0;
    if (key == VK_END) wanted = last;
    if (wanted != selection) clickItem(control, wanted);
}

}  // namespace

// Also a click on the selected item is notified.
void clickItem(Window& control, int index) {
    if (!holds(control.list, index)) return;
    control.list.selection = index;
    if (control.is(WindowClass::comboBox)) {
        // The text is updated before the parent is told, so a handler that reads it gets the new
        // item.
        showSelection(control);
        notifyParent(control, CBN_SELCHANGE);
    } else if (control.has(LBS_NOTIFY)) {
        notifyParent(control, LBN_SELCHANGE);
    }
}

void doubleClickItem(Window& list) {
    if (list.has(LBS_NOTIFY)) notifyParent(list, LBN_DBLCLK);
}

LRESULT listBoxMessage(Window& list, UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case LB_SETTABSTOPS:
            if (!list.has(LBS_USETABSTOPS)) return FALSE;
            // Copies wParam numbers from the caller's array, so the array needn't last; a count of
            // 0 leaves no tab stops.
            list.list.tabStops.assign(pointerIn<const INT>(lParam), pointerIn<const INT>(lParam) + wParam);
            return TRUE;
        case WM_KEYDOWN:
            moveSelection(list, wParam);
            return 0;
        case WM_SETFOCUS:
        case WM_KILLFOCUS:
            notifyParent(list, message == WM_SETFOCUS ? LBN_SETFOCUS : LBN_KILLFOCUS);
            return 0;
    }
    const auto answer = listMessage(list.list, list.has(LBS_SORT), message, static_cast<int>(wParam), lParam);
    return answer ? *answer : DefWindowProcW(list.handle, message, wParam, lParam);
}

LRESULT comboBoxMessage(Window& combo, UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_SETTEXT:
            // The text follows the selection, so it can't be set on its own.
            return CB_ERR;
        case WM_KEYDOWN:
            moveSelection(combo, wParam);
            return 0;
        case WM_SETFOCUS:
        case WM_KILLFOCUS:
            notifyParent(combo, message == WM_SETFOCUS ? CBN_SETFOCUS : CBN_KILLFOCUS);
            return 0;
        case CB_SETCURSEL:  // unlike a list box, it is left without a selection when there is no such item
            // This has to come before the message is passed on: itemMessage sets the selection
            // again if the item exists and otherwise leaves this -1.
            combo.list.selection = -1;
            break;
    }
    const auto twin = kListMessageOf.find(message);
    if (twin == kListMessageOf.end()) return DefWindowProcW(combo.handle, message, wParam, lParam);
    const auto answer = listMessage(combo.list, combo.has(CBS_SORT), twin->second, static_cast<int>(wParam), lParam);
    // Done after every passed message, since a deletion or a reset may have taken the selected
    // item away.
    showSelection(combo);
    // There is an answer for each message in kListMessageOf, because listMessage handles all of
    // them; a new entry there needs a case in it too. LB_ERR and CB_ERR are both -1, so results
    // need no translation.
    return *answer;
}

}  // namespace platform
