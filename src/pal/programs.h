// Starting other programs.
#pragma once

#include "pal/text.h"

struct ProgramStart {
    WideText program = {};  // empty: the command line names it
    WideText commandLine = {};
    WideText folder = {};  // empty: the current one
    DWORD flags = 0;       // as CreateProcess takes them
    bool waitForEnd = false;
};
// It inherits no handles. One that cannot be started is ignored.
void StartProgram(ProgramStart start);
