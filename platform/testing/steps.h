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

// Any step that can be taken now, while something is open. pick(n) chooses a number below n; the text is for an edit.
Step anyStep(const User& user, const std::function<size_t(size_t)>& pick, std::string_view text);

}  // namespace platform
