// The dialog for the name and the dimensions of one of the user's own paper sizes.
#pragma once

#include "ui/framework/controls/dialog.h"

// The size after the last one is a new one. True when the sheet's configuration has got it.
bool AskForCustomSize(Dialog page, LONG size);
