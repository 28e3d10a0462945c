// Where Windows renders the jobs of a printer.
#pragma once

#include <windows.h>

namespace platform {

// With the "advanced printing features", which are on unless a driver or an administrator has switched them off,
// Windows records a document and lets the spooler's service render it later. It cannot do so for a printer that has a
// print processor of its own.
bool isRenderedByService(HANDLE printer);

}  // namespace platform
