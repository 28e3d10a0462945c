// The dialogs in which the user names a file to open or to save. They are modal dialogs like any other, with the edit
// "File name". What the program asked of them is written down. They take it along to the folder of the file.
#pragma once

#include <windows.h>

#include <string>
#include <vector>

namespace platform {

struct ShownFileDialog {
    bool saves;
    std::vector<std::string> filter;  // name, pattern, name, pattern ...
    std::string initialFolder;
    DWORD flags;
};

std::vector<ShownFileDialog> shownFileDialogs();

}  // namespace platform
