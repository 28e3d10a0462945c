#include "testing/steps.h"

#include <algorithm>
#include <charconv>

#include "propertysheets/sheet_window.h"
#include "testing/user/screen.h"

namespace platform {
namespace {

using Words = std::vector<std::string>;

struct NamedNumber {
    std::string_view name;
    int number;
};

constexpr NamedNumber kKeys[] = {
    {"enter", VK_RETURN},  {"esc", VK_ESCAPE},     {"tab", VK_TAB},       {"space", VK_SPACE},    {"up", VK_UP},
    {"down", VK_DOWN},     {"left", VK_LEFT},      {"right", VK_RIGHT},   {"home", VK_HOME},      {"end", VK_END},
    {"page-up", VK_PRIOR}, {"page-down", VK_NEXT}, {"delete", VK_DELETE}, {"backspace", VK_BACK}, {"f1", VK_F1}};

constexpr NamedNumber kScrollCodes[] = {{"back", SB_LINEUP},      {"forward", SB_LINEDOWN},
                                        {"page-back", SB_PAGEUP}, {"page-forward", SB_PAGEDOWN},
                                        {"start", SB_TOP},        {"end", SB_BOTTOM}};

template <size_t count>
int numberNamed(const NamedNumber (&table)[count], const std::string& name) {
    std::string known;
    for (const NamedNumber& row : table) {
        if (row.name == name) return row.number;
        known.append(" ").append(row.name);
    }
    throw StepFailed('"' + name + "\" is none of:" + known);
}

std::optional<int> parseNumber(std::string_view word) {
    int number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    return error == std::errc() && end == word.data() + word.size() ? std::optional(number) : std::nullopt;
}

int number(const std::string& word) {
    if (const auto value = parseNumber(word)) return *value;
    throw StepFailed('"' + word + "\" is no number");
}

Name name(const std::string& word) {
    const auto id = word.starts_with('#') ? parseNumber(word.substr(1)) : std::nullopt;
    return id ? Name(*id) : Name(word);
}

template <User& (User::*step)(const Name&)>
void on(User& user, const Words& words) {
    (user.*step)(name(words[0]));
}

template <User& (User::*step)(const Name&, std::string_view)>
void withText(User& user, const Words& words) {
    (user.*step)(name(words[0]), words[1]);
}

template <User& (User::*step)(const Name&, const Name&)>
void withItem(User& user, const Words& words) {
    (user.*step)(name(words[0]), name(words[1]));
}

template <User& (User::*step)(const Name&, int)>
void withNumber(User& user, const Words& words) {
    (user.*step)(name(words[0]), number(words[1]));
}

void scroll(User& user, const Words& words) { user.scroll(name(words[0]), numberNamed(kScrollCodes, words[1])); }
void pressKey(User& user, const Words& words) { user.key(numberNamed(kKeys, words[0])); }
void chooseFile(User& user, const Words& words) { user.chooseFile(words[0]); }
void takePicture(User& user, const Words& words) { user.picture(words[0]); }

struct Verb {
    std::string_view name;
    std::string_view arguments;
    unsigned kinds;  // the controls on which anyStep uses it
    void (*take)(User&, const Words&);
    std::string_view purpose;

    size_t argumentCount() const { return 1 + std::ranges::count(arguments, ' '); }
};

constexpr Verb kVerbs[] = {
    {"open", "PAGE", 0, on<&User::open>, "go to a page"},
    {"click", "BUTTON", kButtons | kLabels, on<&User::click>, "click a button, a box or a label"},
    {"press", "BUTTON", 0, on<&User::press>, "press OK, Cancel, Apply or Help"},
    {"check", "BOX", 0, on<&User::check>, "check a box or a radio button"},
    {"uncheck", "BOX", 0, on<&User::uncheck>, "clear a check box"},
    {"type", "EDIT TEXT", kEdits, withText<&User::type>, "type over what is there"},
    {"append", "EDIT TEXT", kEdits, withText<&User::append>, "type after what is there"},
    {"paste", "EDIT TEXT", kEdits, withText<&User::paste>, "paste over what is there"},
    {"choose", "LIST ITEM", kLists, withItem<&User::choose>, "choose an item or a row"},
    {"choose-also", "LIST ITEM", kListViews, withItem<&User::chooseAlso>, "choose one more row"},
    {"double-click", "LIST ITEM", kListBoxes, withItem<&User::doubleClick>, "double-click an item"},
    {"spin", "BAR NUMBER", kScrollBars, withNumber<&User::spin>, "step a value up, or with a minus down"},
    {"scroll", "BAR WHERE", kScrollBars, scroll, "back, forward, page-back, page-forward, start or end"},
    {"drag", "BAR NUMBER", 0, withNumber<&User::drag>, "drag the thumb of a scroll bar"},
    {"focus", "CONTROL", kFields, on<&User::focus>, "move the focus"},
    {"key", "KEY", 0, pressKey, "press enter, esc, tab, up, page-down, f1 ..."},
    {"right-click", "CONTROL", kButtons | kLists, on<&User::rightClick>, "ask for help on a control"},
    {"right-double-click", "LABEL", kLabels, on<&User::rightDoubleClick>, "double-click with the right button"},
    {"in", "DIALOG", 0, on<&User::in>, "go on in the dialog that has opened"},
    {"answer", "BUTTON", 0, on<&User::answer>, "answer the message that has come"},
    {"file", "PATH", 0, chooseFile, "name the file that is asked for"},
    {"picture", "FILE", 0, takePicture, "save a picture of the window in front as PNG"},
};

const Verb& verbNamed(std::string_view word) {
    const auto verb = std::ranges::find(kVerbs, word, &Verb::name);
    if (verb != std::end(kVerbs)) return *verb;
    throw StepFailed("there is no step \"" + std::string(word) + "\". These there are:\n" + describeSteps());
}

void requireArguments(const Verb& verb, size_t given) {
    if (given < verb.argumentCount()) throw StepFailed(std::string(verb.name).append(" needs ").append(verb.arguments));
}

size_t itemCount(const Window& list) { return list.list.items.size() + list.table.rows.size(); }

// Those that have an id of their own, and something to be done with them.
std::vector<Screen::Control> usableControls(const Screen& screen) {
    const std::vector<Screen::Control> visible = screen.visibleControls();
    std::vector<Screen::Control> usable;
    for (const Screen::Control& control : visible) {
        const Kinds kind = kindOf(*control);
        const auto isNamesake = [&](const auto& other) { return other->id == control->id; };
        const bool isIdle = kind == kGroupBoxes || (kind == kEdits && control->has(ES_READONLY)) ||
                            ((kind & kLists) && itemCount(*control) == 0);
        const bool isNamed =
            isSheet(*control->parent) || std::ranges::count_if(control->parent->children, isNamesake) == 1;
        if (control->enabled() && !isIdle && isNamed && control->id > 0) usable.push_back(control);
    }
    return usable;
}

Step anyStepOn(const Window& control, const std::function<size_t(size_t)>& pick, std::string_view text) {
    const std::string id = Name(control.id).quoted();
    if (isSheet(*control.parent)) return {"press", {id}};
    std::vector<const Verb*> verbs;
    for (const Verb& verb : kVerbs)
        if (verb.kinds & kindOf(control)) verbs.push_back(&verb);
    const Verb& verb = *verbs[pick(verbs.size())];
    Step step = {std::string(verb.name), {id}};
    if (verb.arguments.ends_with("TEXT")) step.arguments.emplace_back(text);
    if (verb.arguments.ends_with("ITEM")) step.arguments.push_back("#" + std::to_string(pick(itemCount(control))));
    if (verb.arguments.ends_with("NUMBER")) step.arguments.emplace_back(pick(2) ? "1" : "-1");
    if (verb.arguments.ends_with("WHERE"))
        step.arguments.emplace_back(kScrollCodes[pick(std::size(kScrollCodes))].name);
    return step;
}

}  // namespace

std::string Step::words() const {
    std::string line = verb;
    for (const std::string& argument : arguments) {
        line += " '";
        for (const char character : argument)
            line += character == '\'' ? "'\\''" : std::string(1, character);
        line += '\'';
    }
    return line;
}

std::vector<Step> parseSteps(const std::vector<std::string_view>& words) {
    std::vector<Step> steps;
    for (auto next = words.begin(); next != words.end();) {
        const Verb& verb = verbNamed(*next++);
        requireArguments(verb, words.end() - next);
        steps.push_back({std::string(verb.name), {next, next + verb.argumentCount()}});
        next += verb.argumentCount();
    }
    return steps;
}

void take(User& user, const Step& step) {
    const Verb& verb = verbNamed(step.verb);
    requireArguments(verb, step.arguments.size());
    verb.take(user, step.arguments);
}

std::string describeSteps() {
    constexpr size_t kPurposeColumn = 30;
    std::string lines;
    for (const Verb& verb : kVerbs) {
        std::string line = std::string("  ").append(verb.name).append(" ").append(verb.arguments);
        line.resize(kPurposeColumn, ' ');
        lines += line.append(verb.purpose) + "\n";
    }
    return lines;
}

Step anyStep(const User& user, const std::function<size_t(size_t)>& pick, std::string_view text) {
    if (!user.isOpen()) throw StepFailed("no sheet and no dialog is open");
    const auto front = windowOf(user.window());
    if (user.isInterrupted()) return {"in", {Name(front->dialog.templateId).quoted()}};

    const std::vector<Screen::Control> controls = usableControls(Screen(front));
    const size_t pages = isSheet(*front) ? user.pages().size() : 0;
    const size_t choice = pick(controls.size() + pages + 1);
    if (choice < controls.size()) return anyStepOn(*controls[choice], pick, text);
    if (choice < controls.size() + pages) return {"open", {"#" + std::to_string(choice - controls.size())}};
    return {"key", {std::string(kKeys[pick(std::size(kKeys))].name)}};
}

}  // namespace platform
