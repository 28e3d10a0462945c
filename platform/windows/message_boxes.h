// Message boxes. Nobody sits in front of the screen: what was shown is written down, and the answers come from a list.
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
