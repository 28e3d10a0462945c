// Dialog templates, as resource libraries hold them.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "windows/window.h"

namespace platform {

// Of "MS Shell Dlg", 8 points, at 96 dpi: the pixels of four dialog units across, and of eight down.
constexpr SIZE kDialogBaseUnits = {6, 13};

// In dialog units.
struct DialogPlace {
    int x = 0, y = 0, width = 0, height = 0;

    RECT pixels() const;
};

struct ControlTemplate {
    WindowClass windowClass;
    int id;
    std::u16string text;
    DialogPlace place;
    DWORD style;
    DWORD extendedStyle = 0;
    WORD iconId = 0;
};

struct DialogTemplate {
    std::u16string title;
    DialogPlace place;  // of the client area
    std::vector<ControlTemplate> controls;
    DWORD style = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME | DS_CENTER;
    DWORD extendedStyle = 0;
    HINSTANCE module = nullptr;
    int id = 0;
};

// Nothing, with the last error, when the template is missing or damaged or names an unknown class of controls.
std::optional<DialogTemplate> loadDialogTemplate(HINSTANCE module, LPCWSTR name);

// For the system's own dialogs.
ControlTemplate labelAt(DialogPlace place, std::u16string text, DWORD style = 0);
ControlTemplate editAt(DialogPlace place, int id, std::u16string text);
ControlTemplate buttonAt(DialogPlace place, int id, std::u16string text, DWORD type = BS_PUSHBUTTON);

}  // namespace platform
