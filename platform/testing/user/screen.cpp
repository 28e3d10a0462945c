/*
 * Finds controls by the names that a person would use, and puts a window into words. Names are
 * compared in a simplified form, and a field takes its name from what stands before it. A look-up
 * goes through the wanted kinds in order and, for each, through the dialogs in front; see() and
 * reach() add their conditions to it. When one of these fails, the message ends with a description
 * of the whole window, built from the same texts that the look-up compares.
 */
#include "testing/user/screen.h"

#include <commctrl.h>

#include <algorithm>

#include "drawing/icons.h"
#include "drawing/text_layout.h"
#include "propertysheets/sheet_window.h"
#include "text/case.h"
#include "text/utf8.h"
#include "windows/controls/controls.h"

namespace platform {
namespace {

constexpr std::string_view kWithin = " > ";
constexpr size_t kMostItemsListed = 40;

constexpr std::pair<Kinds, const char*> kKindNames[] = {
    {kPushButtons, "button"}, {kCheckBoxes, "check box"}, {kRadioButtons, "radio button"}, {kEdits, "edit"},
    {kListBoxes, "list"},     {kComboBoxes, "combo box"}, {kListViews, "list view"},       {kScrollBars, "scroll bar"},
    {kLabels, "label"},       {kGroupBoxes, "group box"}};

// "edit", or "list, combo box or list view".
std::string nameOfKinds(unsigned kinds) {
    std::string names;
    for (const auto& [kind, name] : kKindNames) {
        if (!(kinds & kind)) continue;
        // The kind is removed before the separator is chosen, so what is left tells whether more
        // follow. For the three list kinds this gives "list", then ", combo box", then " or list
        // view".
        kinds &= ~kind;
        names += std::string(names.empty() ? "" : kinds ? ", " : " or ") + name;
    }
    return names;
}

unsigned allOf(Screen::Preference kinds) {
    unsigned all = 0;
    for (const Kinds some : kinds)
        all |= some;
    return all;
}

std::u16string comparable(std::string_view name) {
    std::u16string text = wide(name);
    // "Print to: " becomes "PRINT TO". If nothing but these characters is there, the search
    // returns npos, adding 1 makes it 0, and the whole text goes.
    text.erase(text.find_last_not_of(u" :.\u2026") + 1);
    return upperCase(text);
}

// The last of these kinds before the control that shows a text.
const Window* labelBefore(const Window& control, Kinds kinds) {
    const Window* label = nullptr;
    // The children are in tab order, so the walk stops at the control itself and the last match is
    // the nearest one before it. Hidden and empty labels are skipped.
    for (const auto& other : control.parent->children) {
        if (other.get() == &control) break;
        if ((kindOf(*other) & kinds) && other->has(WS_VISIBLE) && !other->text.empty()) label = other.get();
    }
    return label;
}

bool liesIn(const Window& control, const Window& box) {
    const RECT &inner = control.rectangle, &outer = box.rectangle;
    // Only the upper left corner of the control counts, so one that sticks out of its box still
    // belongs to it. The right and bottom edges lie outside: in a box from 10 to 100, a control at
    // 10 is in and one at 100 is not.
    return inner.left >= outer.left && inner.top >= outer.top && inner.left < outer.right && inner.top < outer.bottom;
}

// The group boxes around a control, and the label that heads it. That of a field is the one before its own.
std::vector<std::string> headingsOf(const Window& control) {
    std::vector<std::string> headings;
    for (const auto& box : control.parent->children)
        if (isGroupBox(*box) && box->has(WS_VISIBLE) && box.get() != &control && liesIn(control, *box))
            headings.push_back(shownText(*box));
    const Window* label = labelBefore(control, kLabels);
    // With the labels "Front" and "Left" before an edit, the first search finds "Left", which is
    // the edit's own name, and the second finds "Front".
    if (label && (kindOf(control) & (kFields | kScrollBars))) label = labelBefore(*label, kLabels);
    if (label) headings.push_back(shownText(*label));
    return headings;
}

bool answersTo(const Window& control, std::string_view name) {
    // The whole name is tried first, so a text that itself contains " > " can still be matched.
    if (isCalled(nameOf(control), name)) return true;
    const size_t split = name.find(kWithin);
    // For "Front > Left" the control must answer to "Left" and have a heading called "Front".
    // Longer names repeat this for the part after the first " > ", always with headings of the
    // same control, so nested boxes may be named in a chain.
    if (split == name.npos || !answersTo(control, name.substr(split + kWithin.size()))) return false;
    return std::ranges::any_of(headingsOf(control),
                               [&](const std::string& heading) { return isCalled(heading, name.substr(0, split)); });
}

std::string listed(const std::vector<std::string>& texts) {
    std::string list;
    for (size_t index = 0; index < std::min(texts.size(), kMostItemsListed); ++index)
        list += (index ? ", " : "") + Name(texts[index]).quoted();
    // A list of 41 items shows 40 and then " ...", which keeps the messages readable.
    return texts.empty() ? "nothing" : list + (texts.size() > kMostItemsListed ? " ..." : "");
}

std::string lineOf(const Window& control) {
    std::string line = nameOfKinds(kindOf(control)) + " " + Name(nameOf(control)).quoted();
    // Ids of 0 and below, such as the -1 usual for statics, do not tell controls apart and are
    // left out.
    if (control.id > 0) line += " " + Name(control.id).quoted();
    // Lists are fields too, so they get both their selection here and their items below.
    if (kindOf(control) & kFields) line += " = " + Name(shownText(control)).quoted();
    if (kindOf(control) & kLists) line += " of " + listed(shownItems(control));
    if (control.icon) line += ", icon " + std::to_string(iconId(control.icon));
    if (control.checked || control.pushed) line += ", checked";
    if (control.has(WS_DISABLED)) line += ", disabled";
    return line;
}

bool isSelected(const Window& list, int index) {
    // A list view marks each row by itself and may have several selected; the other lists have a
    // single index.
    return list.is(WindowClass::listView) ? list.table.rows[index].state & LVIS_SELECTED : list.list.selection == index;
}

}  // namespace

Kinds kindOf(const Window& control) {
    // These three share the button class with push buttons, so they must be tested before the
    // table of classes, which would call them all push buttons. A window of no listed class gives
    // 0, which callers take as not a control.
    if (isCheckBox(control)) return kCheckBoxes;
    if (isRadioButton(control)) return kRadioButtons;
    if (isGroupBox(control)) return kGroupBoxes;
    constexpr std::pair<WindowClass, Kinds> kKindOfClass[] = {
        {WindowClass::button, kPushButtons},  {WindowClass::staticControl, kLabels},
        {WindowClass::edit, kEdits},          {WindowClass::listBox, kListBoxes},
        {WindowClass::comboBox, kComboBoxes}, {WindowClass::listView, kListViews},
        {WindowClass::scrollBar, kScrollBars}};
    for (const auto& [windowClass, kind] : kKindOfClass)
        if (control.is(windowClass)) return kind;
    return {};
}

std::string nameOf(const Window& control) {
    // What a field shows is its content, which changes, so its name has to come from a visible
    // text before it. Without one the name is empty.
    if (!(kindOf(control) & (kFields | kScrollBars))) return shownText(control);
    const Window* const label = labelBefore(control, kLabels | kCheckBoxes | kRadioButtons | kGroupBoxes);
    return label ? shownText(*label) : "";
}

std::vector<std::string> shownItems(const Window& list) {
    std::vector<std::string> items;
    for (const ListState::Item& item : list.list.items)
        items.push_back(utf8(item.text));
    for (const TableState::Row& row : list.table.rows) {
        std::u16string line;
        // The columns set the length of a line, not the cells. With three columns, a row of "A"
        // and "B" becomes "A | B | ".
        for (size_t column = 0; column < list.table.columns.size(); ++column)
            line.append(column ? u" | " : u"").append(column < row.cells.size() ? row.cells[column] : u"");
        items.push_back(utf8(line));
    }
    return items;
}

std::string shownText(const Window& control) {
    if (kindOf(control) & kLists) {
        const std::vector<std::string> items = shownItems(control);
        std::string selected;
        for (int index = 0; index < std::ssize(items); ++index)
            if (isSelected(control, index)) selected += (selected.empty() ? "" : "\n") + items[index];
        return selected;
    }
    // In these controls "&" marks the access key and is not seen. Edits and statics with
    // SS_NOPREFIX show it as it is.
    const bool hasPrefixes =
        control.is(WindowClass::button) || (kindOf(control) == kLabels && !control.has(SS_NOPREFIX));
    return utf8(hasPrefixes ? withoutPrefixes(control.text) : control.text);
}

bool isCalled(std::string_view text, std::string_view name) {
    const std::u16string wanted = comparable(name);
    // A name made up only of ignored characters, such as "...", has to equal the text exactly, or
    // it would match too much. An empty name matches nothing.
    if (wanted.empty()) return !name.empty() && text == name;
    // The colon and space are part of the prefix, so "Cover" finds "Cover: none" but not "Covers:
    // none".
    return comparable(text) == wanted || comparable(text).starts_with(wanted + u": ");
}

// The list of dialogs starts with _front.get(), so _front must stay declared before _dialogs. The
// order of the list decides which dialog wins when both have a control of the wanted name.
Screen::Screen(Control front, bool sheetFirst) : _front(std::move(front)), _dialogs{_front.get()} {
    if (const Window* const page = visiblePage(*_front))
        _dialogs.insert(sheetFirst ? _dialogs.end() : _dialogs.begin(), page);
}

std::vector<Screen::Control> Screen::visibleControls() const {
    std::vector<Control> controls;
    for (const Window* dialog : _dialogs)
        for (const Control& control : dialog->children)
            if (kindOf(*control) && control->has(WS_VISIBLE)) controls.push_back(control);
    return controls;
}

Screen::Control Screen::lookFor(const Name& name, Preference kinds) const {
    const auto isMeant = [&](const Window& control) {
        // An id is compared without regard to visibility, so that see() can say that the control
        // is hidden. A text finds only visible controls.
        return name.number ? control.id == *name.number : control.has(WS_VISIBLE) && answersTo(control, name.text);
    };
    for (const Kinds some : kinds) {
        for (const Window* dialog : _dialogs) {
            std::vector<Control> found;
            for (const Control& control : dialog->children)
                if ((kindOf(*control) & some) && isMeant(*control)) found.push_back(control);
            // Only matches of one kind group in one dialog count as ambiguous. A button and a
            // label with the same text do not clash if the kinds are asked for one after the
            // other: the earlier one is returned.
            if (found.size() > 1)
                fail(name.quoted() + " is the name of several controls: say \"group > name\", or the id");
            if (!found.empty()) return found.front();
        }
    }
    return nullptr;
}

Screen::Control Screen::see(const Name& name, Preference kinds) const {
    const Control control = lookFor(name, kinds);
    if (!control) fail("there is no " + nameOfKinds(allOf(kinds)) + " " + name.quoted());
    if (!control->has(WS_VISIBLE)) fail(name.quoted() + " is hidden");
    return control;
}

Screen::Control Screen::reach(const Name& name, Preference kinds) const {
    const Control control = see(name, kinds);
    // A label is let through even when disabled.
    if (!control->enabled() && kindOf(*control) != kLabels) fail(name.quoted() + " is disabled");
    return control;
}

int Screen::item(const Window& list, const Name& item) const {
    const std::vector<std::string> items = shownItems(list);
    // A number is an index from 0. One out of range is not tried as text, but fails below.
    if (item.number && *item.number >= 0 && *item.number < std::ssize(items)) return *item.number;
    const auto isMeant = [&](const std::string& text) {
        // Item texts must match exactly, case included. For a list view the first cell will do:
        // "Tray 1" finds "Tray 1 | A4". Of equal items the first is taken.
        return text == item.text || (list.is(WindowClass::listView) && text.starts_with(item.text + " | "));
    };
    const auto found = item.number ? items.end() : std::ranges::find_if(items, isMeant);
    if (found == items.end())
        throw StepFailed(Name(nameOf(list)).quoted() + " has no item " + item.quoted() + "; it has " + listed(items));
    return static_cast<int>(found - items.begin());
}

std::string Screen::describe() const {
    std::string text = Name(shownText(*_front)).quoted();
    // Only a sheet has tabs; for a plain dialog the line ends after the title.
    if (const auto tabs = isSheet(*_front) ? windowOf(GetDlgItem(_front->handle, kSheetTabs)) : nullptr) {
        const std::vector<std::string> pages = shownItems(*tabs);
        text += ", page " + Name(pages.at(tabs->list.selection)).quoted() + " of " + listed(pages);
    }
    for (const Control& control : visibleControls())
        text += "\n  " + lineOf(*control);
    return text + "\n";
}

// Every failure here calls describe(), so nothing that describe() uses may call fail(), or the two
// would call each other without end.
void Screen::fail(const std::string& reason) const { throw StepFailed(reason + "\nIn front is " + describe()); }

}  // namespace platform
