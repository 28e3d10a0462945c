// For code that runs inside the spooler on behalf of a client.
#pragma once

#include <order_of_headers.h>
#include <windef.h>

extern "C" {
// Lets the thread act as the spooler itself. The token goes back through ImpersonatePrinterClient, which takes it over;
// null when the thread was not acting for a client.
HANDLE WINAPI RevertToPrinterSelf();
BOOL WINAPI ImpersonatePrinterClient(HANDLE token);
}
