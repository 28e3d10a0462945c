// Where the settings controller's settings go when the user confirms the sheet, so that a job's start finds them.
#pragma once

#include "controller/facade/job_ticket.h"
#include "ui/framework/context/sheet_context.h"

// Starts a job with the sheet's settings, for a trial.
TicketLoss TryJobSettings(const SheetContext& sheet);

// Into the printer's settings file, for all its jobs. A user who may not change the printer gets a ticket of their own
// instead, which the DEVMODE names: of the document, or with their defaults for all documents. False when it could not
// be done; the jobs then run with the settings that they had.
[[nodiscard]] bool SaveJobSettings(SheetContext& sheet);
