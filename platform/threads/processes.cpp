#include "threads/processes.h"

#include <windows.h>

#include <memory>
#include <mutex>

#include "files/path.h"
#include "kernel/computer.h"
#include "kernel/faults.h"
#include "kernel/objects.h"
#include "text/codepage.h"
#include "text/utf8.h"
#include "threads/waitable.h"

namespace platform {
namespace {

std::mutex lock;
std::vector<StartedProgram> started;

const Resident forgetting([] {}, [] { started.clear(); });

struct Process : Waitable {
    explicit Process(size_t place) : index(place) {}

    bool wait(DWORD) override {
        std::lock_guard guard(lock);
        started.at(index).awaited = true;
        return true;
    }

    const size_t index;  // in the list
};

bool isFile(const std::u16string& path) {
    const RealPath real = realPath(path);
    return real.error == 0 && std::filesystem::is_regular_file(real.path);
}

std::u16string withExtension(std::u16string_view program) {
    const std::u16string_view file = program.substr(program.find_last_of(u"\\/") + 1);
    return std::u16string(program) + (file.find(u'.') == file.npos ? u".exe" : u"");
}

// The program that a command line starts. Without quotation marks Windows tries what stands before each blank in turn:
// "C:\Print Tools\a.exe" starts C:\Print.exe when there is one.
std::u16string programOf(std::u16string_view commandLine) {
    if (commandLine.starts_with(u'"')) {
        const std::u16string program = withExtension(commandLine.substr(1, commandLine.find(u'"', 1) - 1));
        return isFile(program) ? program : u"";
    }
    for (size_t end = 0; end != commandLine.npos;) {
        end = commandLine.find(u' ', end + 1);
        const std::u16string program = withExtension(commandLine.substr(0, end));
        if (isFile(program)) return program;
    }
    return {};
}

// Null with the last error when there is no such program.
std::shared_ptr<Process> start(const char* call, std::u16string program, std::u16string_view commandLine, bool hidden) {
    if (const DWORD error = plannedFault(call, commandLine)) return failed(error, nullptr);
    if (program.empty()) program = programOf(commandLine);
    if (!isFile(program)) return failed(ERROR_FILE_NOT_FOUND, nullptr);
    std::lock_guard guard(lock);
    started.push_back({.program = utf8(fullPath(program)), .commandLine = utf8(commandLine), .hidden = hidden});
    return std::make_shared<Process>(started.size() - 1);
}

}  // namespace

std::vector<StartedProgram> startedPrograms() {
    std::lock_guard guard(lock);
    return started;
}

}  // namespace platform

using namespace platform;

BOOL WINAPI CreateProcessW(LPCWSTR application, LPWSTR commandLine, LPSECURITY_ATTRIBUTES, LPSECURITY_ATTRIBUTES, BOOL,
                           DWORD flags, LPVOID, LPCWSTR, LPSTARTUPINFOW, LPPROCESS_INFORMATION information) {
    const std::u16string program = application ? application : u"";
    const auto process =
        start("CreateProcessW", program, commandLine ? commandLine : program, (flags & CREATE_NO_WINDOW) != 0);
    if (!process) return FALSE;
    *information = {openHandle(process), openHandle(std::make_shared<KernelObject>()), 1, 1};
    return TRUE;
}

UINT WINAPI WinExec(LPCSTR commandLine, UINT show) {
    constexpr UINT kStarted = 33;
    return start("WinExec", {}, fromAnsi(commandLine), show == SW_HIDE) ? kStarted : GetLastError();
}
