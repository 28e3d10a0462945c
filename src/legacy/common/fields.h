// A control with its label.
#pragma once

#include "ui/framework/controls/dialog.h"

// On a read-only sheet only the label shows that the field counts.
inline void EnableField(Dialog dialog, int label, int control, bool usable) {
    dialog[label].enable(usable);
    dialog[control].enable(usable && !dialog.sheet().noPermission);
}
