// A step that somebody else picks. Things go by the names that a person sees, unless those would be ambiguous.
#include <algorithm>

#include "propertysheets/sheet_window.h"
#include "testing/steps.h"
#include "testing/user/screen.h"

namespace platform {
namespace {

using Controls = std::vector<Screen::Control>;

enum class Argument { none, text, item, steps, place, position };

// clang-format off
constexpr struct Action {
    const char* verb;
    unsigned kinds;
    Argument argument;
    // The number of lots among the actions that suit a control. A scroll bar has 6 + 2 + 1 = 9, so
    // six draws in nine are a spin.
    size_t weight;
} kActions[] = {
    {"click",              kButtons | kLabels, Argument::none,     24},
    {"type",               kEdits,             Argument::text,     12},
    {"paste",              kEdits,             Argument::text,      8},
    {"append",             kEdits,             Argument::text,      2},
    {"switch-order",       kEdits,             Argument::none,      1},
    {"choose",             kLists,             Argument::item,     16},
    {"choose-also",        kListViews,         Argument::item,      6},
    {"double-click",       kListBoxes,         Argument::item,      2},
    {"spin",               kScrollBars,        Argument::steps,     6},
    {"scroll",             kScrollBars,        Argument::place,     2},
    {"drag",               kScrollBars,        Argument::position,  1},
    {"focus",              kFields,            Argument::none,      2},
    {"right-click",        kButtons | kLists,  Argument::none,      1},
    {"right-double-click", kLabels,            Argument::none,     12},
};
// clang-format on

constexpr size_t kLongestTyped = 24;  // each key may have a preview drawn anew

// Tab is listed twice, so it has two chances in sixteen.
constexpr const char* kKeys[] = {"enter", "esc",  "tab", "tab",     "space",     "up",     "down",      "left",
                                 "right", "home", "end", "page-up", "page-down", "delete", "backspace", "f1"};
constexpr const char* kPlaces[] = {"back", "forward", "page-back", "page-forward", "start", "end"};

template <typename List>
auto anyOf(const List& list, const Choices& choices) {
    // The list must not be empty, as there is no number below 0 to pick.
    return list[choices.pick(std::size(list))];
}

// True once in so many times.
bool onceIn(size_t times, const Choices& choices) { return choices.pick(times) == times - 1; }

std::string numbered(size_t number) { return "#" + std::to_string(number); }

bool isUsable(const Window& control) {
    const Kinds kind = kindOf(control);
    // Leaves out what offers nothing to do: group boxes, for which kActions has no entry,
    // read-only edits and empty lists.
    const bool isIdle = kind == kGroupBoxes || (kind == kEdits && control.has(ES_READONLY)) ||
                        ((kind & kLists) && control.list.items.empty() && control.table.rows.empty());
    const auto hasSameId = [&](const Screen::Control& other) { return other->id == control.id; };
    // The step may have to name the control by its id, so the id must be positive and unique among
    // its siblings.
    return control.enabled() && !isIdle && control.id > 0 &&
           std::ranges::count_if(control.parent->children, hasSameId) == 1;
}

bool isPlainName(const std::string& name) {
    // A leading "#" would be read as a number.
    return isCalled(name, name) && !name.starts_with('#') && name.find('\n') == name.npos;
}

// A field has the name of its label, and may share it with buttons.
std::string wordAmong(const Window& control, const Controls& visible) {
    const std::string name = nameOf(control);
    const auto isRival = [&](const Screen::Control& other) {
        const bool isLabel = kindOf(*other) & (kLabels | kGroupBoxes);
        // Labels and group boxes are no rivals, or a field would lose its name to the very label
        // that gives it.
        return other.get() != &control && !isLabel && isCalled(nameOf(*other), name);
    };
    const bool goesByName = !(kindOf(control) & (kLabels | kScrollBars));  // a bar's label may be the value it changes
    // Of two visible buttons called Reset, the one with id 1010 becomes "#1010"; a button with a
    // name of its own keeps it.
    return goesByName && isPlainName(name) && std::ranges::none_of(visible, isRival) ? name : numbered(control.id);
}

std::string anyItem(const Window& list, const Choices& choices) {
    const std::vector<std::string> items = shownItems(list);
    // There has to be an item; isUsable() has turned away empty lists.
    const size_t index = choices.pick(items.size());
    // In a list of A4, A5 and A4, index 1 gives "A5", but index 2 gives "#2", as its text would
    // fit two items.
    const bool isClear = isPlainName(items[index]) && std::ranges::count(items, items[index]) == 1;
    return isClear ? items[index] : numbered(index);
}

const Action& anyAction(Kinds kind, const Choices& choices) {
    std::vector<const Action*> lots;
    for (const Action& action : kActions)
        if (action.kinds & kind) lots.insert(lots.end(), action.weight, &action);
    return *anyOf(lots, choices);
}

Step anyStepOn(const Window& control, const std::string& word, const Choices& choices) {
    const Action& action = anyAction(kindOf(control), choices);
    switch (action.argument) {
        case Argument::text: {
            const std::string text = choices.text(control.id);
            // Counted in UTF-8 bytes. From 25 on the verb is paste, even if append was drawn, and
            // the text then replaces what is there.
            return {text.size() > kLongestTyped ? "paste" : action.verb, {word, text}};
        }
        case Argument::item:
            return {action.verb, {word, anyItem(control, choices)}};
        case Argument::steps:
            return {action.verb, {word, anyOf(std::array{"1", "-1", "3", "-3"}, choices)}};
        case Argument::place:
            return {action.verb, {word, anyOf(kPlaces, choices)}};
        case Argument::position:
            // From 0 to 199, whatever the range of the bar.
            return {action.verb, {word, std::to_string(choices.pick(200))}};
        default:
            return {action.verb, {word}};
    }
}

Step notice(const Window& dialog) {
    const std::string title = shownText(dialog);
    // An untitled dialog, or one whose title could be misread, goes by the number of its template.
    return {"in", {isPlainName(title) ? title : numbered(dialog.dialog.templateId)}};
}

bool asksForFile(const Window& dialog, const Controls& visible) {
    const auto isName = [](const Screen::Control& control) { return isCalled(shownText(*control), "File name"); };
    // Both must hold: no template id, and a visible control called "File name".
    return dialog.dialog.templateId == 0 && std::ranges::any_of(visible, isName);
}

// Takes its own copy of the candidates to thin out, while names are checked against everything
// visible.
Step anyStepAmong(Controls controls, const Controls& visible, const Choices& choices) {
    // One draw in 32 is among labels alone, the others leave them out. Otherwise a page full of
    // labels would crowd out its fields.
    const bool wantsLabel = onceIn(32, choices);
    std::erase_if(controls, [&](const Screen::Control& control) {
        // The sheet's own controls are not drawn here; anyStep() reaches them through "open" and
        // pressAnyButton().
        return isSheet(*control->parent) || (kindOf(*control) == kLabels) != wantsLabel || !isUsable(*control);
    });
    // Nothing suitable is left, for instance after the last control in tab order, but Tab can
    // still be pressed.
    if (controls.empty()) return {"key", {"tab"}};
    const Screen::Control control = anyOf(controls, choices);
    return anyStepOn(*control, wordAmong(*control, visible), choices);
}

Step pressAnyButton(const Window& sheet, const Choices& choices) {
    Controls buttons = sheet.children;
    // Children without a kind and disabled ones drop out; at least one must remain for the draw.
    std::erase_if(buttons, [](const Screen::Control& child) { return !kindOf(*child) || !child->enabled(); });
    return {"press", {shownText(*anyOf(buttons, choices))}};
}

}  // namespace

Step anyStep(const User& user, const Choices& choices, int afterControl) {
    if (!user.isOpen()) throw StepFailed("no sheet and no dialog is open");
    const auto front = windowOf(user.window());
    // Until the dialog is noticed every other step would fail, so this comes before all choices.
    if (user.isInterrupted()) return notice(*front);

    const Controls visible = Screen(front).visibleControls();
    // An id of 0 means no such limit, and an id that is not visible is ignored, so the choices
    // below apply.
    if (const auto mark = std::ranges::find(visible, afterControl, &Window::id); afterControl && mark != visible.end())
        return anyStepAmong({mark + 1, visible.end()}, visible, choices);
    // One time in eight the file dialog is cancelled, otherwise it gets a path.
    if (asksForFile(*front, visible))
        return onceIn(8, choices) ? Step{"press", {"Cancel"}} : Step{"file", {choices.path()}};

    if (const Window* const page = visiblePage(*front)) {
        // A page with 6 children is left once in 6 steps, one with 30 once in 14.
        if (onceIn(4 + page->children.size() / 3, choices)) return {"open", {anyOf(user.pages(), choices)}};
        // Rare, as a button of the sheet may close it and end the run of steps.
        if (onceIn(48, choices)) return pressAnyButton(*front, choices);
    }
    if (onceIn(20, choices)) return {"key", {anyOf(kKeys, choices)}};
    return anyStepAmong(visible, visible, choices);
}

std::string wordFor(const User& user, int control) {
    // Compares with the visible controls of the front window, as anyStep() does, so both give a
    // control the same name.
    return wordAmong(*windowOf(user.control(control)), Screen(windowOf(user.window())).visibleControls());
}

}  // namespace platform
