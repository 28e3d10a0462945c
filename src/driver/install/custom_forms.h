// Papers that only this printer has become forms of the spooler, so that applications can offer them.
#pragma once

#include "config/configuration.h"

void RegisterPaperForms(const PrinterConfiguration& configuration);

// Custom sizes and watermarks with which the driver INI provides new users: they become the user's own, and the sizes
// forms. Also shared: the render module finds the sizes for all users.
void RegisterCustomSizeForms(PrinterConfiguration& configuration, bool alsoShared);

// After the user has changed their own sizes: they become forms, and take the place of all custom sizes that the render
// module knows. The forms of deleted sizes stay, since all printers share them.
void RegisterUserSizes(const PrinterConfiguration& configuration);
