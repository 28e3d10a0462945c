// How the user names things, and what becomes of a step that cannot be taken.
#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace platform {

// A number, or the text that a person sees. For a control that is its id, or:
//   - the text of a button or label. Case, "&" and a last ":" or "..." do not matter, and "Cover" will do for a label
//     that reads "Cover: none";
//   - for an edit, a list or a scroll bar, that of the last label, check box, radio button or group box before it in
//     tab order;
//   - "Front > Left" for the "Left" that lies in the group box "Front", or follows a label of that name.
struct Name {
    Name(const char* seen) : text(seen) {}
    Name(std::string_view seen) : text(seen) {}
    Name(std::string seen) : text(std::move(seen)) {}
    Name(int id) : number(id) {}

    std::string quoted() const { return number ? "#" + std::to_string(*number) : '"' + text + '"'; }

    std::string text;
    std::optional<int> number;
};

struct StepFailed : std::runtime_error {
    using runtime_error::runtime_error;
};

}  // namespace platform
