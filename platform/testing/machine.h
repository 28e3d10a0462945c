// A simulated computer for one test, removed with it. Texts are UTF-8, paths are Windows paths.
//
//     Machine machine;
//     machine.install({.name = "Press 7"});
//     machine.fail("SetPrinterDataW", ERROR_ACCESS_DENIED);
#pragma once

#include <windows.h>

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "system/clock.h"
#include "testing/printer.h"
#include "text/utf8.h"  // utf8() and wide(), for comparing and printing texts
#include "threads/processes.h"
#include "windows/dialogs/file_dialog.h"
#include "windows/dialogs/html_help.h"
#include "windows/dialogs/message_boxes.h"
#include "windows/recorder.h"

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

    // Who may use a file or a folder: "operator change, Users read", as files/access_lists.h explains. What has no list
    // of its own has that of its folder.
    Machine& setAccessList(std::string_view path, std::string_view list);
    std::string accessList(std::string_view path) const;

    // The registry, in the text form of exported registry files: "[HKCU\\Software\\X]\n\"Count\"=dword:2". A value is
    // answered as it stands there behind the "="; empty when there is none.
    Machine& setRegistry(std::string_view keysAndValues);
    std::string registry(std::string_view key, std::string_view name) const;

    // Printers, with their drivers. A value of a printer's data is answered as a person writes it: "128", a text, the
    // texts of a list with a line for each, bytes as "c0 01". Those outside the driver's own key go by
    // "DsDriver\\name".
    Machine& install(const Printer& printer);
    Machine& installDriver(const Printer& printer);  // the driver alone; again for a newer version
    Machine& uninstall(std::string_view printer);
    std::string printerData(std::string_view printer, std::string_view name) const;

    // What nobody has closed or released yet: printer handles, COM objects, drawing objects, windows.
    int openPrinters() const;
    int comObjects() const;
    int drawingObjects() const;  // device contexts, pens, brushes, fonts, bitmaps and icons
    int windows() const;         // dialogs and controls

    // The named platform call reports this error from now on; with a subject only where its path or name contains it.
    Machine& fail(std::string_view call, DWORD error, std::string_view subject = {});
    // What somebody else does in the middle of the next such call: on the caller's thread, once.
    Machine& during(std::string_view call, std::string_view subject, std::function<void()> action);
    Machine& leaveDiskSpace(uint64_t bytes);  // what the files can still grow by before the disk is full
    Machine& failNothing();

    // Computer and user. All of it but the clock lies in the registry; these are the settings that tests want most.
    Machine& setClock(Time utc);  // it stands still then, but for Sleep: setClock(now() + 5min)
    Machine& setLanguage(LANGID language);
    Machine& setUser(std::string_view name);  // logs the user on, with folders of their own

    // Programs that were started, oldest first. None really runs: its process has ended at once.
    std::vector<StartedProgram> started() const;

    // Message boxes. Questions take the given answers in order. Any other box is left to the User; without one it gets
    // the answer of its default button.
    Machine& answer(int button);  // IDYES ...
    std::vector<ShownBox> boxes() const;

    // What else the user was shown or has heard, oldest first.
    std::vector<ShownFileDialog> fileDialogs() const;
    std::vector<HelpRequest> help() const;
    int beeps() const;

    // A window of another program, which keeps what it is sent. What is posted to it comes while a User is at work.
    HWND window(HWND parent = nullptr) const;
    std::vector<SentMessage> sentTo(HWND window) const;

    // Documents that were printed, as text, oldest first. A person finds them in the computer's folder "printed".
    std::vector<std::string> printed() const;

    // What the render module answers to an escape from now on. Without an answer the escape fails.
    Machine& answerEscape(int escape, std::string_view answer);

    // One more font family on the display, besides Arial and its like.
    Machine& addFont(std::string_view family, DWORD type, BYTE characterSet = 0);

    // Another user: a token for threads that act for them, which the caller closes, and files that only they can open.
    HANDLE token(std::string_view user) const;
    Machine& reserve(std::string_view file, std::string_view user);

  private:
    std::filesystem::path _folder;
    bool _fresh;
};

}  // namespace platform
