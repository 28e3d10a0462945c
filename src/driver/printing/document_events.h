// What the graphics engine tells while a document is printed.
#pragma once

#include "pal/win32.h"

// Implements DrvDocumentEvent; the blocks are those of the event.
INT HandleDocumentEvent(HANDLE printer, HDC context, INT event, DWORD inputSize, void* input, DWORD outputSize,
                        void* output);
