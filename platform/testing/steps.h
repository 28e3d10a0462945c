// The user's steps as words: from a command line, or picked by a fuzzer.
//
//     for (const Step& step : parseSteps({"open", "Finishing", "click", "Stapler", "type", "#1070", "12"}))
//         take(user, step);
//
// "#" and a number stands for the id of a control or a dialog, or the index of a page or an item.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "testing/user.h"

namespace platform {

struct Step {
    std::string verb;
    std::vector<std::string> arguments = {};

    std::string words() const;  // as a shell would take them
};

// Throws StepFailed for an unknown verb or missing arguments, before any step is taken.
std::vector<Step> parseSteps(const std::vector<std::string_view>& words);
void take(User& user, const Step& step);

// All verbs with their arguments and purposes, a line for each.
std::string describeSteps();

// What anyStep leaves to its caller.
struct Choices {
    std::function<size_t(size_t)> pick;    // a number below the given one
    std::function<std::string(int)> text;  // for the edit with this id
    std::function<std::string()> path;     // for a dialog that asks for a file
};

// Any step that can be taken now, while something is open. Most change a value, and the more controls a page has, the
// longer it is left in front. With the id of a control, the step is on one of those after it in tab order.
Step anyStep(const User& user, const Choices& choices, int afterControl = 0);

// How a step names this control: as a person sees it, or by its id where that would be ambiguous.
std::string wordFor(const User& user, int control);

}  // namespace platform
