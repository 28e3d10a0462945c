// The small icons that stand beside a control while it cannot be used. A click on one tells why.
#pragma once

#include "ui/framework/controls/control_utilities.h"

// For a page's init handler, with the ids of its routing's helpIcons. Control::offer shows one.
inline void HideHelpIcons(Dialog page, std::span<const int> icons) {
    for (const int icon : icons)
        UiHideIconControl(page, icon, page.sheet().infoIcon);
}
