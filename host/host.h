// What the commands of driverhost share: the simulated computer with its printer, the driver's module, and tidy output.
#pragma once

#include <winspool.h>

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "testing/loaded_library.h"
#include "testing/machine.h"

using Arguments = std::vector<std::string_view>;

// Ends a command with a message for the user. A wrong call gives exit status 2, anything else 1.
struct Problem : std::runtime_error {
    using runtime_error::runtime_error;
};
struct WrongCall : Problem {
    using Problem::Problem;
};

class Host {
  public:
    // The computer in this folder, with the driver as it was built last. One that lacks this sample printer gets it.
    // Without a folder it is a new computer, which is gone afterwards.
    Host(const std::optional<std::filesystem::path>& folder, std::string_view name);
    ~Host();

    platform::Machine& machine() { return _machine; }
    const std::string& printerName() const { return _printerName; }
    HANDLE printer() const { return _printer; }

    // Something has happened to the printer: one of the PRINTER_EVENT_ numbers, with what the printer reports.
    bool tellDriver(INT event, const WCHAR* report = nullptr);

    const PRINTER_INFO_2W& printerInformation() const;  // until the next call
    const DRIVER_INFO_3W& driverInformation() const;

    // The driver's module, loaded as the spooler does it: from the file that the driver names for its user interface.
    const platform::LoadedLibrary& module();
    template <typename Function>
    Function& exported(const char* name) {
        if (Function* const function = module().find<Function>(name)) return *function;
        throw Problem("the driver has no " + std::string(name));
    }
    std::string modulePath() const;
    std::string driverFile(std::string_view name) const;  // the path of a file beside the module

  private:
    platform::Machine _machine;
    std::string _printerName;
    HANDLE _printer = nullptr;
    std::unique_ptr<platform::LoadedLibrary> _module;
    mutable std::vector<BYTE> _printerBlock, _driverBlock;
};

// DRIVER_CALL(host, DrvDeviceCapabilities)(host.printer(), ...)
#define DRIVER_CALL(host, name) (host).exported<decltype(name)>(#name)

// Rows whose cells stand below each other; the last cell of a row is as long as it likes.
class Columns {
  public:
    void add(std::vector<std::string> row) { _rows.push_back(std::move(row)); }
    void addList(std::string heading, const std::vector<std::string>& items);  // on as many rows as they need
    void print() const;

  private:
    std::vector<std::vector<std::string>> _rows;
};

inline std::string textOrNone(LPCWSTR text) { return text && *text ? platform::utf8(text) : "(none)"; }

// With commas between them.
std::string joined(const std::vector<std::string>& parts);

// Where a name that the user has given stands among the known ones. Any other is a wrong call, which lists them.
size_t indexOf(std::string_view what, std::string_view name, const std::vector<std::string>& known);
