/*
 * Sets up the simulated computer with an opened sample printer, gives access to its driver, and
 * lays out text in columns. The constructor installs the driver and, if the printer cannot be
 * opened yet, the printer too; the handle then serves the spooler queries. Their answers name the
 * driver's module, which is loaded on the first call into it and kept until the Host goes. The
 * rest is formatting and name lookup that the commands share.
 */
#include "host.h"

#include <winddiui.h>

#include <algorithm>
#include <cstdio>
#include <utility>

using namespace platform;

namespace {

// The samples' drivers have files of the same names, so all but the first get a folder of their own.
Printer sampleNamed(std::string_view name) {
    // The lookup also guards the next line: an unknown name ends in a WrongCall before a sample is
    // asked for.
    const bool isFirst = indexOf("printer", name, {"QIR-900", "QIR-900-PCL", "QIR-900-Raster", "QIR-900-XPS"}) == 0;
    Printer sample = samplePrinter(name);
    if (!isFirst) sample.folder += "\\" + sample.name;
    return sample;
}

HANDLE opened(std::string_view name) {
    HANDLE printer = nullptr;
    return OpenPrinterW(wide(name).data(), &printer, nullptr) ? printer : nullptr;
}

// The two steps of every spooler query: how many bytes, then the bytes.
template <typename Query>
void fill(std::vector<BYTE>& block, const char* what, Query query) {
    DWORD needed = 0;
    // This call is expected to fail for lack of room, so its result is ignored and only the size
    // counts.
    query(nullptr, 0, &needed);
    block.resize(needed);
    if (!query(block.data(), needed, &needed))
        throw Problem("the spooler does not tell about the " + std::string(what) + ": error " +
                      std::to_string(GetLastError()));
}

// Characters that follow the first byte of their own are no columns.
size_t width(std::string_view text) {
    // In UTF-8 the following bytes have the form 10xxxxxx. An "ü" is 0xC3 0xBC; 0xBC & 0xC0 is
    // 0x80, so only the first byte counts and the width is 1.
    return std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; });
}

}  // namespace

Host::Host(const std::optional<std::filesystem::path>& folder, std::string_view name)
    : _machine(folder ? Machine(*folder) : Machine()), _printerName(name) {
    const Printer sample = sampleNamed(name);
    _machine.installDriver(sample);
    _printer = opened(_printerName);
    // A printer that is already there keeps its settings and is not initialized again; only a
    // newly installed one gets the event below.
    if (_printer) return;
    _machine.install(sample);
    _printer = opened(_printerName);
    if (!_printer) throw Problem("the printer " + _printerName + " cannot be opened");
    if (!tellDriver(PRINTER_EVENT_INITIALIZE)) throw Problem("the driver refuses the printer " + _printerName);
}

Host::~Host() {
    // Unloads the module while the printer is still open. Left to the destruction of the members,
    // it would happen after the handle is closed.
    _module.reset();
    ClosePrinter(_printer);
}

bool Host::tellDriver(INT event, const WCHAR* report) {
    return DRIVER_CALL(*this, DrvPrinterEvent)(wide(_printerName).data(), event, 0, reinterpret_cast<LPARAM>(report));
}

const PRINTER_INFO_2W& Host::printerInformation() const {
    fill(_printerBlock, "printer",
         [&](BYTE* block, DWORD size, DWORD* needed) { return GetPrinterW(_printer, 2, block, size, needed); });
    // The structure and the texts that it points to lie in the block, which the next call fills
    // anew. The driver's information has a block of its own, so asking for one leaves the other
    // intact.
    return *reinterpret_cast<PRINTER_INFO_2W*>(_printerBlock.data());
}

const DRIVER_INFO_3W& Host::driverInformation() const {
    fill(_driverBlock, "driver", [&](BYTE* block, DWORD size, DWORD* needed) {
        return GetPrinterDriverW(_printer, nullptr, 3, block, size, needed);
    });
    return *reinterpret_cast<DRIVER_INFO_3W*>(_driverBlock.data());
}

std::string Host::modulePath() const { return textOrNone(driverInformation().pConfigFile); }

std::string Host::driverFile(std::string_view name) const {
    const std::string module = modulePath();
    // Keeps the path up to and including the last backslash. Without one, rfind gives npos, npos +
    // 1 is 0, and the bare name is returned.
    return module.substr(0, module.rfind('\\') + 1).append(name);
}

const LoadedLibrary& Host::module() {
    if (!_module) _module = std::make_unique<LoadedLibrary>(modulePath());
    if (!*_module) throw Problem(modulePath() + " cannot be loaded: error " + std::to_string(GetLastError()));
    return *_module;
}

void Columns::addList(std::string heading, const std::vector<std::string>& items) {
    constexpr size_t kWidest = 80;
    std::string line;
    for (const std::string& item : items) {
        if (!line.empty()) line += ", ";
        // The line already holds its comma and space here. With 75 columns in it, an item of 6
        // would make 81, so the line becomes a row and the item starts the next. The heading is
        // emptied at the same time and stands on the first row only.
        if (width(line + item) > kWidest) add({std::exchange(heading, ""), std::exchange(line, "")});
        line += item;
    }
    add({heading, line});
}

void Columns::print() const {
    std::vector<size_t> widths;
    for (const auto& row : _rows)
        for (size_t column = 0; column + 1 < row.size(); ++column) {
            // Columns are met from left to right, so one new entry at a time is enough. The last
            // cell of a row is not measured and cannot widen a column.
            if (column == widths.size()) widths.push_back(0);
            widths[column] = std::max(widths[column], width(row[column]));
        }
    for (const auto& row : _rows) {
        std::string line = " ";
        for (size_t column = 0; column < row.size(); ++column) {
            line += ' ' + row[column];
            // In a column 7 wide, a cell of 5 gets 7 - 5 + 1 = 3 spaces, and the next cell brings
            // one more. The widest cell is thus two spaces away from its neighbour.
            if (column + 1 < row.size()) line.append(widths[column] - width(row[column]) + 1, ' ');
        }
        std::puts(line.erase(line.find_last_not_of(' ') + 1).c_str());
    }
}

std::string joined(const std::vector<std::string>& parts) {
    std::string line;
    for (const std::string& part : parts)
        line += (line.empty() ? "" : ", ") + part;
    return line.empty() ? "(none)" : line;
}

size_t indexOf(std::string_view what, std::string_view name, const std::vector<std::string>& known) {
    const auto found = std::ranges::find(known, name);
    if (found != known.end()) return found - known.begin();
    throw WrongCall("there is no " + std::string(what) + " \"" + std::string(name) + "\", only " + joined(known));
}
