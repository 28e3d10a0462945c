// A developer's dialog that lists the fields of the sheet's DEVMODE and writes any value into them, unchecked.
#pragma once

#include "ui/framework/controls/dialog.h"

// True when it ended with OK, and so has rewritten the DEVMODE.
bool EditDevmode(Dialog page);
