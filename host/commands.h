// The commands of driverhost. The table in main.cpp says what each is for.
#pragma once

#include "host.h"

// These share the signature of the command table's function pointer, so a command with another one
// does not fit into the table. The arguments arrive without the command's own name, and their
// views point into the program's argument texts.
void showTour(Host&, const Arguments&);
void showPrinter(Host&, const Arguments&);
void showEvents(Host&, const Arguments&);
void showAbilities(Host&, const Arguments&);
void showVersion(Host&, const Arguments&);
void showTexts(Host&, const Arguments&);
void showCapabilities(Host&, const Arguments&);
void showSettings(Host&, const Arguments&);
void changeSettings(Host&, const Arguments&);
void convertSettings(Host&, const Arguments&);
void showSavedSettings(Host&, const Arguments&);
void showMedia(Host&, const Arguments&);
void printJob(Host&, const Arguments&);
void showPrintTicket(Host&, const Arguments&);
void usePreferences(Host&, const Arguments&);
void useProperties(Host&, const Arguments&);
