// What a person sees of the window in front: its controls, their names, and what they show.
#pragma once

#include <initializer_list>

#include "testing/user/name.h"
#include "windows/window.h"

namespace platform {

// What a control is good for, as bits.
enum Kinds : unsigned {
    kPushButtons = 1 << 0,
    kCheckBoxes = 1 << 1,
    kRadioButtons = 1 << 2,
    kEdits = 1 << 3,
    kListBoxes = 1 << 4,
    kComboBoxes = 1 << 5,
    kListViews = 1 << 6,
    kScrollBars = 1 << 7,
    kLabels = 1 << 8,  // any static: pictures and frames too
    kGroupBoxes = 1 << 9,

    kButtons = kPushButtons | kCheckBoxes | kRadioButtons,
    kLists = kListBoxes | kComboBoxes | kListViews,
    kFields = kEdits | kLists,
};

constexpr Kinds operator|(Kinds a, Kinds b) { return Kinds(+a | +b); }

Kinds kindOf(const Window& control);

std::string nameOf(const Window& control);     // its text, or that of its label
std::string shownText(const Window& control);  // of a list: its selected items
std::vector<std::string> shownItems(const Window& list);
bool isCalled(std::string_view text, std::string_view name);

class Screen {
  public:
    using Control = std::shared_ptr<Window>;
    using Preference = std::initializer_list<Kinds>;  // a name means the first of these kinds that has it

    // Of a sheet, the visible page comes before the sheet's own buttons, unless those are wanted first.
    explicit Screen(Control front, bool sheetFirst = false);

    std::vector<Control> visibleControls() const;

    Control lookFor(const Name& name, Preference kinds) const;  // null when there is none; by its id also a hidden one
    Control see(const Name& name, Preference kinds) const;      // fails unless it is visible
    Control reach(const Name& name, Preference kinds) const;    // and enabled
    int item(const Window& list, const Name& item) const;

    std::string describe() const;
    [[noreturn]] void fail(const std::string& reason) const;

  private:
    Control _front;
    std::vector<const Window*> _dialogs;
};

}  // namespace platform
