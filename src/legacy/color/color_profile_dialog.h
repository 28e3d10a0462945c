// The colour profile and the halftone screen of a printer that takes plain images. Each is built in or a file of the
// user's. The settings say which; the names of the files belong to the printer, and SheetStoreColorFiles stores them.
#pragma once

#include "ui/framework/controls/dialog.h"

bool AskForColorFiles(Dialog page);  // false when the user cancels: nothing has changed then

bool ColorFilesDiffer(const SheetContext& sheet);  // from those that were last applied
