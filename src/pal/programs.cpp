#include "pal/programs.h"

void StartProgram(ProgramStart start) {
    STARTUPINFOW startup = {};
    startup.cb = sizeof startup;
    PROCESS_INFORMATION process;
    if (!CreateProcessW(start.program.empty() ? nullptr : start.program.c_str(), start.commandLine.data(), nullptr,
                        nullptr, FALSE, start.flags, nullptr, start.folder.empty() ? nullptr : start.folder.c_str(),
                        &startup, &process))
        return;
    if (start.waitForEnd) WaitForSingleObject(process.hProcess, INFINITE);
    CloseHandle(process.hThread);
    CloseHandle(process.hProcess);
}
