#include "testing/machine.h"

#include <cstdlib>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "files/open_file.h"
#include "files/path.h"
#include "kernel/computer.h"
#include "kernel/faults.h"
#include "system/environment.h"

namespace platform {
namespace {

std::filesystem::path newFolder() {
    std::string folder = (std::filesystem::temp_directory_path() / "machine.XXXXXX").string();
    if (!mkdtemp(folder.data())) throw std::runtime_error("no room for a machine at " + folder);
    return folder;
}

}  // namespace

Machine::Machine() : _folder(newFolder()), _fresh(true) { switchOn(_folder), makeUserFolders(); }

Machine::Machine(const std::filesystem::path& folder) : _folder(folder), _fresh(false) {
    switchOn(_folder), makeUserFolders();
}

Machine::~Machine() {
    failNothing();
    switchOff();
    std::error_code ignored;
    if (_fresh) std::filesystem::remove_all(_folder, ignored);
}

Machine& Machine::write(std::string_view path, std::string_view bytes) {
    const std::filesystem::path real = realPath(wide(path)).path;
    std::filesystem::create_directories(real.parent_path());
    std::ofstream file(real, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    if (!file.flush()) throw std::runtime_error("cannot write " + std::string(path));
    return *this;
}

std::string Machine::read(std::string_view path) const {
    std::ifstream file(realPath(wide(path)).path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

bool Machine::has(std::string_view path) const { return realPath(wide(path)).error == 0; }

Machine& Machine::fail(std::string_view call, DWORD error, std::string_view subject) {
    plan({.call = std::string(call), .error = error, .subject = wide(subject)});
    return *this;
}

Machine& Machine::during(std::string_view call, std::string_view subject, std::function<void()> action) {
    plan({.call = std::string(call), .error = 0, .subject = wide(subject), .times = 1, .meanwhile = std::move(action)});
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

}  // namespace platform
