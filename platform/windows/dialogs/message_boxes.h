// Message boxes. What was shown is written down. A question takes the next planned answer; any other box is a modal
// dialog when there is a user, and else gets the answer of its default button.
#pragma once

#include <windows.h>

#include <string>
#include <vector>

namespace platform {

struct ShownBox {
    std::string caption;
    std::string text;
    UINT type;  // MB_YESNO | MB_ICONQUESTION ...
};

std::vector<ShownBox> shownBoxes();

// For the next question that nobody has answered yet.
void planAnswer(int button);

}  // namespace platform
