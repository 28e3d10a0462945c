// A simulated computer for one test, removed with it. Texts are UTF-8, paths are Windows paths.
//
//     Machine machine;
//     machine.install({.name = "Press 7"});
//     machine.fail("SetPrinterDataW", ERROR_ACCESS_DENIED);
#pragma once

#include <windows.h>

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "text/utf8.h"  // utf8() and wide(), for comparing and printing texts
#include "threads/processes.h"
#include "windows/message_boxes.h"
#include "windows/window.h"

namespace platform {

class Machine {
  public:
    Machine();                                              // fresh and empty
    explicit Machine(const std::filesystem::path& folder);  // one that stays: opened, or made there
    ~Machine();
    Machine(const Machine&) = delete;
    Machine& operator=(const Machine&) = delete;

    // Files. write() makes the folders that are missing.
    Machine& write(std::string_view path, std::string_view bytes);
    std::string read(std::string_view path) const;  // empty when there is no such file
    bool has(std::string_view path) const;

    // The registry, in the text form of exported registry files: "[HKCU\\Software\\X]\n\"Count\"=dword:2". A value is
    // answered as it stands there behind the "="; empty when there is none.
    Machine& setRegistry(std::string_view keysAndValues);
    std::string registry(std::string_view key, std::string_view name) const;

    // The named platform call reports this error from now on; with a subject only where its path or name contains it.
    Machine& fail(std::string_view call, DWORD error, std::string_view subject = {});
    Machine& leaveDiskSpace(uint64_t bytes);  // what the files can still grow by before the disk is full
    Machine& failNothing();

    // Programs that were started, oldest first. None really runs: its process has ended at once.
    std::vector<StartedProgram> started() const;

    // Message boxes. Questions take the given answers in order; one without an answer gets its default button's.
    Machine& answer(int button);  // IDYES ...
    std::vector<ShownBox> boxes() const;

    // A window that keeps what it is sent.
    HWND window(HWND parent = nullptr) const;
    std::vector<SentMessage> sentTo(HWND window) const;

    // A token of another user, for threads that act for him. The caller closes it.
    HANDLE token(std::string_view user) const;

  private:
    std::filesystem::path _folder;
    bool _fresh;
};

}  // namespace platform
