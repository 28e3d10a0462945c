// The binary description file that the render module reads. When a printer is installed, the driver appends the metrics
// of its fonts, and keeps the size of the file without them as the printer's value "BasePdfSize".
//
// The printer's description proper, which names everything else, is never written to.
#pragma once

#include "config/configuration.h"
#include "pal/owners.h"

WideText GetDescriptionFilePath(HANDLE printer);               // empty when there is none
FileHandle OpenDescriptionFile(HANDLE printer, DWORD access);  // also one that is marked as read-only
LONG GetDescriptionFileSize(HANDLE printer);                   // -1 when it cannot be opened
DWORD PrinterDataReadBasePdfSize(HANDLE printer);              // without what the driver appended to it

DWORD WriteDescriptionHalftoneBlocks(HANDLE printer, const PrinterConfiguration& configuration,
                                     DWORD offset);  // returns how much
void WriteDescriptionFontMetrics(HANDLE printer, const PrinterConfiguration& configuration, DWORD offset);

// After the file's size was stored: appends what is missing, or stores what the size is without it.
void ReconcileBasePdfSize(HANDLE printer, const PrinterConfiguration& configuration, DWORD storedSize);

// Brings shorter copies for other versions of the driver up to date.
void SyncDescriptionFileCopies(HANDLE printer);
