// Where the settings controller's settings go when the user confirms the sheet, so that a job's start finds them.
#pragma once

#include "ui/framework/context/sheet_context.h"

// Into the printer's settings file, for all its jobs. A user who may not change the printer gets a ticket of their own
// in the temporary folder instead, which the document's DEVMODE names. Nobody is told of a save that fails: the job
// then runs with the settings that the printer had.
void SaveJobSettings(SheetContext& sheet);
