/*
 * Turns a flat list of words into actions on a User. kVerbs ties each verb to its placeholders, a
 * handler and a line of help, and the other functions work from that table. parseSteps cuts the
 * list into Steps by the number of placeholders; take looks the verb up again and calls its
 * handler. Handlers index their words without a check, so requireArguments has to come first. The
 * verbs about failing calls and disk space leave the User alone and set up faults instead.
 */
#include "testing/steps.h"

#include <algorithm>
#include <charconv>

#include "files/open_file.h"
#include "kernel/faults.h"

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

// Looks for an exact match and collects the names it passes, so that a failure can list the whole
// table. Keys and scroll codes need separate tables because a word may occur in both: "end" is
// VK_END as a key but SB_BOTTOM for a scroll bar.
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
    // Both tests are needed: from_chars also succeeds on "12px", with end at the "p". An empty
    // word, a leading plus or a value beyond int is an error, while "-3" is accepted.
    return error == std::errc() && end == word.data() + word.size() ? std::optional(number) : std::nullopt;
}

int number(const std::string& word) {
    if (const auto value = parseNumber(word)) return *value;
    throw StepFailed('"' + word + "\" is no number");
}

Name name(const std::string& word) {
    // "#12" becomes the number 12. "#" or "#1a" does not parse and stays a text, with its "#".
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

void reopen(User& user, const Words&) { user.reopen(); }

// The system's side

void planFailure(const std::string& call, int ordinal) {
    // The plans are chained: for ordinal 2 the first carries ERROR_SUCCESS, and its meanwhile
    // makes the next plan with ordinal 1, which carries ERROR_ACCESS_DENIED and whose own
    // meanwhile does nothing. An ordinal of 0 or below acts like 1. The lambda captures by copy
    // because call is a reference that may be gone by the time it runs.
    plan({.call = call, .error = ordinal > 1 ? ERROR_SUCCESS : ERROR_ACCESS_DENIED, .subject = {}, .meanwhile = [=] {
              if (ordinal > 1) planFailure(call, ordinal - 1);
          }});
}

void fail(User&, const Words& words) { plan({.call = words[0], .error = ERROR_ACCESS_DENIED, .subject = {}}); }
void failOnce(User&, const Words& words) { planFailure(words[0], number(words[1])); }
void fillDisk(User&, const Words& words) { limitDisk(number(words[0])); }

void recover(User&, const Words&) {
    forgetFaults();
    unlimitDisk();
}

struct Verb {
    std::string_view name;
    std::string_view arguments;
    void (*take)(User&, const Words&);
    std::string_view purpose;

    // Counts the placeholders by the blanks between them: "LIST ITEM" has one blank, which makes
    // 2. A placeholder must therefore be a single word with exactly one blank before the next, or
    // parseSteps would take the wrong number of words.
    size_t argumentCount() const { return arguments.empty() ? 0 : 1 + std::ranges::count(arguments, ' '); }
};

constexpr Verb kVerbs[] = {
    {"open", "PAGE", on<&User::open>, "go to a page"},
    {"click", "BUTTON", on<&User::click>, "click a button, a box or a label"},
    {"press", "BUTTON", on<&User::press>, "press OK, Cancel, Apply or Help"},
    {"check", "BOX", on<&User::check>, "check a box or a radio button"},
    {"uncheck", "BOX", on<&User::uncheck>, "clear a check box"},
    {"type", "EDIT TEXT", withText<&User::type>, "type over what is there"},
    {"append", "EDIT TEXT", withText<&User::append>, "type after what is there"},
    {"paste", "EDIT TEXT", withText<&User::paste>, "paste over what is there"},
    {"switch-order", "EDIT", on<&User::switchReadingOrder>, "switch between left-to-right and right-to-left"},
    {"choose", "LIST ITEM", withItem<&User::choose>, "choose an item or a row"},
    {"choose-also", "LIST ITEM", withItem<&User::chooseAlso>, "choose one more row"},
    {"double-click", "LIST ITEM", withItem<&User::doubleClick>, "double-click an item"},
    {"spin", "BAR NUMBER", withNumber<&User::spin>, "step a value up, or with a minus down"},
    {"scroll", "BAR WHERE", scroll, "back, forward, page-back, page-forward, start or end"},
    {"drag", "BAR NUMBER", withNumber<&User::drag>, "drag the thumb of a scroll bar"},
    {"focus", "CONTROL", on<&User::focus>, "move the focus"},
    {"key", "KEY", pressKey, "press enter, esc, tab, up, page-down, f1 ..."},
    {"right-click", "CONTROL", on<&User::rightClick>, "ask for help on a control"},
    {"right-double-click", "LABEL", on<&User::rightDoubleClick>, "double-click with the right button"},
    {"in", "DIALOG", on<&User::in>, "go on in the dialog that has opened"},
    {"answer", "BUTTON", on<&User::answer>, "answer the message that has come"},
    {"file", "PATH", chooseFile, "name the file that is asked for"},
    {"picture", "FILE", takePicture, "save a picture of the window in front as PNG"},
    {"reopen", "", reopen, "open the sheet again, for the same document"},
    {"fail", "CALL", fail, "let a call of the system fail from now on: WriteFile ..."},
    {"fail-once", "CALL NUMBER", failOnce, "let it fail the next time (1), or the time after that (2) ..."},
    {"fill-disk", "NUMBER", fillDisk, "leave only so many bytes free"},
    {"recover", "", recover, "let nothing fail any more"},
};

const Verb& verbNamed(std::string_view word) {
    const auto verb = std::ranges::find(kVerbs, word, &Verb::name);
    if (verb != std::end(kVerbs)) return *verb;
    throw StepFailed("there is no step \"" + std::string(word) + "\". These there are:\n" + describeSteps());
}

// Refuses too few words but not too many, because parseSteps passes the count of all that are
// left, and those may belong to later steps.
void requireArguments(const Verb& verb, size_t given) {
    if (given < verb.argumentCount()) throw StepFailed(std::string(verb.name).append(" needs ").append(verb.arguments));
}

}  // namespace

std::string Step::words() const {
    std::string line = verb;
    for (const std::string& argument : arguments) {
        line += " '";
        // A quote cannot stand inside single quotes in a POSIX shell, so it closes them, adds an
        // escaped quote and opens them again: it's becomes 'it'\''s'.
        for (const char character : argument)
            line += character == '\'' ? "'\\''" : std::string(1, character);
        line += '\'';
    }
    return line;
}

std::vector<Step> parseSteps(const std::vector<std::string_view>& words) {
    std::vector<Step> steps;
    for (auto next = words.begin(); next != words.end();) {
        // From the words type, Name, Bob, click, OK the first round takes type with two arguments
        // and the second takes click with one. An argument is not looked up as a verb, so it may
        // be spelled like one.
        const Verb& verb = verbNamed(*next++);
        requireArguments(verb, words.end() - next);
        steps.push_back({std::string(verb.name), {next, next + verb.argumentCount()}});
        next += verb.argumentCount();
    }
    return steps;
}

void take(User& user, const Step& step) {
    const Verb& verb = verbNamed(step.verb);
    // Checked again because a Step can also be filled in without parseSteps. Surplus arguments are
    // ignored.
    requireArguments(verb, step.arguments.size());
    verb.take(user, step.arguments);
}

std::string describeSteps() {
    constexpr size_t kPurposeColumn = 30;
    std::string lines;
    for (const Verb& verb : kVerbs) {
        std::string line = std::string("  ").append(verb.name).append(" ").append(verb.arguments);
        // Pads or cuts to 30 characters, so a verb with its placeholders must stay shorter than
        // that, or it would run into the purpose.
        line.resize(kPurposeColumn, ' ');
        lines += line.append(verb.purpose) + "\n";
    }
    return lines;
}

}  // namespace platform
