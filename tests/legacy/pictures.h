// What a page or a dialog has painted in the place of a control.
#pragma once

#include <cstdio>

#include "pictures/picture.h"
#include "testing/user.h"

// From top to bottom, left of its middle, as "RRGGBB " for each run of a colour.
inline std::string colorsDown(const platform::User& user, int controlId) {
    HWND control = GetDlgItem(user.window(), controlId);
    if (!control) control = GetDlgItem(user.pageWindow(), controlId);
    RECT window = {}, area = {};
    GetWindowRect(user.window(), &window);
    GetWindowRect(control, &area);
    const platform::Image picture = platform::pictureOf(user.window());
    const int x = area.left + (area.right - area.left) / 3 - window.left;
    std::string runs;
    for (int y = area.top; y < area.bottom; ++y) {
        const COLORREF color = picture.colourAt(x, y - window.top);
        char run[8];
        std::snprintf(run, sizeof run, "%02X%02X%02X ", GetRValue(color), GetGValue(color), GetBValue(color));
        if (!runs.ends_with(run)) runs += run;
    }
    return runs;
}
