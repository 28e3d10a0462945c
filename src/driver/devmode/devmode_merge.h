// Settings without a dialog: what an application asks for, made to fit the printer.
#pragma once

#include "config/configuration.h"
#include "driver/devmode/devmode.h"

// Fills the output of a document-properties request. -1 when the printer's configuration cannot be built, else 1.
LONG DevmodeMerge(const DOCUMENTPROPERTYHEADER& request);
