/*
 * Builds a computer in a folder of the real disk and gives a test one object to arrange and
 * inspect it. The constructors switch it on and make the user's folders; the destructor lifts the
 * planned faults, switches it off and removes a fresh folder. In between, the methods turn UTF-8
 * texts and Windows paths into what the platform's own functions take. The object itself keeps
 * just the folder and whether it is fresh. Methods that change something return the machine, so
 * that calls can be chained.
 */
#include "testing/machine.h"

#include <strsafe.h>

#include <cstdlib>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "drawing/drawing_objects.h"
#include "drawing/printed.h"
#include "files/access_lists.h"
#include "files/open_file.h"
#include "files/path.h"
#include "kernel/computer.h"
#include "kernel/faults.h"
#include "registry/key_tree.h"
#include "registry/registry.h"
#include "system/environment.h"
#include "testing/driver_files.h"
#include "threads/token.h"
#include "windows/cursor_and_beep.h"

// The sanitizer guesses the size of a loaded module's thread-local data, wrongly for one address in some hundreds, and
// its search for leaks then crashes at the end of the program.
extern "C" [[gnu::weak]] const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

namespace platform {
namespace {

std::filesystem::path newFolder() {
    // mkdtemp() writes the name it has chosen over the X's in place, so afterwards the string is
    // the path of the new folder.
    std::string folder = (std::filesystem::temp_directory_path() / "machine.XXXXXX").string();
    if (!mkdtemp(folder.data())) throw std::runtime_error("no room for a machine at " + folder);
    return folder;
}

}  // namespace

Machine::Machine() : _folder(newFolder()), _fresh(true) {
    // makeUserFolders() looks up variables and paths on this computer, so that must be on first.
    switchOn(_folder);
    makeUserFolders();
}

Machine::Machine(const std::filesystem::path& folder) : _folder(folder), _fresh(false) {
    switchOn(_folder);
    makeUserFolders();
}

Machine::~Machine() {
    // Faults and the disk limit are not kept in this object, so they are lifted here, lest they
    // outlast it.
    failNothing();
    switchOff();
    // With an error code remove_all() reports failure instead of throwing, which a destructor must
    // not do. A folder that the caller named is kept.
    std::error_code ignored;
    if (_fresh) std::filesystem::remove_all(_folder, ignored);
}

Machine& Machine::write(std::string_view path, std::string_view bytes) {
    const std::filesystem::path real = realPath(wide(path)).path;
    std::filesystem::create_directories(real.parent_path());
    std::ofstream file(real, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Buffered bytes leave with the flush, so a file that did not open and a write that failed
    // both show here.
    if (!file.flush()) throw std::runtime_error("cannot write " + std::string(path));
    return *this;
}

std::string Machine::read(std::string_view path) const { return contentOf(realPath(wide(path)).path); }

bool Machine::has(std::string_view path) const { return realPath(wide(path)).error == 0; }

Machine& Machine::setAccessList(std::string_view path, std::string_view list) {
    platform::setAccessList(realPath(wide(path)).path, std::string(list));
    return *this;
}

std::string Machine::accessList(std::string_view path) const { return accessListOf(realPath(wide(path)).path); }

Machine& Machine::setRegistry(std::string_view keysAndValues) {
    registry::merge(wide(keysAndValues));
    return *this;
}

std::string Machine::registry(std::string_view key, std::string_view name) const {
    const auto value = registry::read(wide(key), wide(name));
    return value ? utf8(registry::describe(*value)) : std::string();
}

Machine& Machine::fail(std::string_view call, DWORD error, std::string_view subject) {
    plan({.call = std::string(call), .error = error, .subject = wide(subject)});
    return *this;
}

Machine& Machine::during(std::string_view call, std::string_view subject, std::function<void()> action) {
    // An error of 0 plans no failure, just the action.
    plan({.call = std::string(call), .error = 0, .subject = wide(subject), .meanwhile = std::move(action)});
    return *this;
}

Machine& Machine::leaveDiskSpace(uint64_t bytes) {
    limitDisk(bytes);
    return *this;
}

Machine& Machine::failNothing() {
    forgetFaults();
    unlimitDisk();
    return *this;
}

Machine& Machine::setClock(Time utc) {
    platform::setClock(utc);
    return *this;
}

Machine& Machine::setLanguage(LANGID language) {
    // Eight digits and the terminator: 0x0407 becomes "00000407", which GetUserDefaultLangID()
    // reads back as hexadecimal.
    char16_t digits[9];
    StringCchPrintfW(digits, 9, u"%08X", language);
    registry::write(u"HKCU\\Control Panel\\International", u"Locale", digits);
    return *this;
}

Machine& Machine::setUser(std::string_view name) {
    // This key is searched before HKCU\Environment, so the new name wins over one there. It must
    // be written before the folders are made, since their default paths follow from it.
    registry::write(u"HKCU\\Volatile Environment", u"USERNAME", wide(name));
    makeUserFolders();
    return *this;
}

std::vector<StartedProgram> Machine::started() const { return startedPrograms(); }

Machine& Machine::answer(int button) {
    planAnswer(button);
    return *this;
}

std::vector<ShownBox> Machine::boxes() const { return shownBoxes(); }

std::vector<ShownFileDialog> Machine::fileDialogs() const { return shownFileDialogs(); }

std::vector<HelpRequest> Machine::help() const { return helpRequests(); }

int Machine::beeps() const { return countBeeps(); }

int Machine::windows() const { return countWindows(); }

HWND Machine::window(HWND parent) const { return makeRecorder(parent); }

std::vector<SentMessage> Machine::sentTo(HWND window) const { return messagesOf(window); }

// Without the prefix this would call itself without end.
int Machine::drawingObjects() const { return platform::drawingObjects(); }

std::vector<std::string> Machine::printed() const { return printedDocuments(); }

Machine& Machine::answerEscape(int escape, std::string_view answer) {
    platform::answerEscape(escape, answer);
    return *this;
}

Machine& Machine::addFont(std::string_view family, DWORD type, BYTE characterSet) {
    platform::addFont(wide(family), type, characterSet);
    return *this;
}

HANDLE Machine::token(std::string_view user) const { return openHandle(std::make_shared<Token>(wide(user))); }

Machine& Machine::reserve(std::string_view file, std::string_view user) {
    // The file's access list stays as it is: a planned fault refuses to open the file, and spares
    // this user.
    plan({.call = "CreateFileW", .error = ERROR_ACCESS_DENIED, .subject = wide(file), .spared = wide(user)});
    return *this;
}

}  // namespace platform
