/*
 * Installs the printers that tests describe and reads their data back. A Printer is plain data
 * until install() puts the driver's files on the machine's disk, registers the driver and then the
 * printer, writes the data values and connects the device's answers. PrinterValue and BidiAnswer
 * turn C++ values into raw bytes on construction, and asWritten() makes text of registry bytes
 * again. The records for drivers and printers merely point to their texts, so a Texts object has
 * to outlive the call that takes them.
 */
#include "testing/printer.h"

#include <algorithm>
#include <cstdio>
#include <deque>
#include <stdexcept>

#include "com/device.h"
#include "com/object.h"
#include "files/path.h"
#include "registry/registry.h"
#include "spooler/drivers.h"
#include "spooler/printers.h"
#include "testing/driver_files.h"
#include "testing/machine.h"
#include "text/case.h"
#include "text/utf16.h"

namespace platform {
namespace {

// The terminator is part of the data: "A" becomes four bytes, two for the letter and two for the
// zero.
std::string textBytes(std::string_view text) { return utf16Bytes(wide(text) + u'\0'); }

template <typename Number>
std::string numberBytes(Number number) {
    // The length is given because the bytes may hold zeros: the DWORD 128 is 80 00 00 00.
    return {reinterpret_cast<const char*>(&number), sizeof number};
}

// Keeps the texts that a record points to.
class Texts {
  public:
    LPWSTR operator()(std::u16string_view text) { return _texts.emplace_back(text).data(); }
    LPWSTR operator()(std::string_view text) { return (*this)(wide(text)); }

  private:
    // A deque leaves its elements in place when it grows. In a vector the strings would move, and
    // pointers handed out earlier to short texts would dangle.
    std::deque<std::u16string> _texts;
};

constexpr std::string_view kModule = "qirui.dll", kRenderModule = "qirrender.dll";

bool isNamedFile(const Printer& printer, std::string_view file) {
    const std::string_view named[] = {kModule, kRenderModule, printer.dataFile, printer.helpFile};
    return std::ranges::any_of(named, [file](std::string_view name) { return sameName(wide(name), wide(file)); });
}

void registerDriver(const Printer& printer) {
    const std::u16string folder = wide(printer.folder) + u'\\';
    // Files in the standard driver folder are registered by bare name, those elsewhere with their
    // full path. The folder already ends in a backslash when it is compared.
    const std::u16string prefix = sameName(folder, kDriverFolder) ? u"" : folder;
    // Each name brings its own terminator, and the one that ends the copy in Texts closes the
    // list: a.dll\0b.dll\0 and a last \0.
    std::u16string dependent;
    for (const DriverFile& file : printer.files)
        if (!isNamedFile(printer, file.name)) dependent += prefix + wide(file.name) + u'\0';

    // Has to live until addDriver() returns, since the record points into it.
    Texts texts;
    const auto path = [&](std::string_view file) { return file.empty() ? nullptr : texts(prefix + wide(file)); };
    addDriver({.cVersion = 3,
               .pName = texts(printer.driver),
               .pEnvironment = nullptr,
               .pDriverPath = path(kRenderModule),
               .pDataFile = path(printer.dataFile),
               .pConfigFile = path(kModule),
               .pHelpFile = path(printer.helpFile),
               .pDependentFiles = dependent.empty() ? nullptr : texts(dependent),
               .pMonitorName = nullptr,
               .pDefaultDataType = nullptr});
}

// Returns an error code, which install() takes as success when it is zero.
DWORD registerPrinter(const Printer& printer) {
    Texts texts;
    PRINTER_INFO_2W information = {};
    information.pPrinterName = texts(printer.name);
    information.pShareName = texts(printer.shareName);
    information.pPortName = texts(printer.port);
    information.pDriverName = texts(printer.driver);
    information.pPrintProcessor = texts(u"winprint");
    information.pDatatype = texts(u"RAW");
    information.Attributes = PRINTER_ATTRIBUTE_LOCAL | (printer.shareName.empty() ? 0 : PRINTER_ATTRIBUTE_SHARED);
    information.Priority = 1;
    return addPrinter(information, printer.readOnly ? PRINTER_ACCESS_USE : PRINTER_ALL_ACCESS);
}

// Gives the registry and connectDevice() the same key for a printer.
std::u16string keyOf(std::string_view printer) { return PrinterName(wide(printer)).key; }

constexpr std::u16string_view kDriverData = u"\\PrinterDriverData";

std::string asWritten(const registry::Value& value) {
    if (value.type == REG_DWORD) return std::to_string(value.asNumber());
    if (value.type == REG_SZ) return utf8(value.asText());
    // Empty data goes on to the loop below, which gives an empty text; here size() - 1 would wrap
    // around.
    if (value.type == REG_MULTI_SZ && !value.data.empty()) {
        std::string lines = utf8(fromUtf16Bytes(value.data));
        // Each entry keeps a line end: Disk=1\0Duplex=0\0\0 gives "Disk=1\nDuplex=0\n".
        std::ranges::replace(lines, '\0', '\n');
        return lines.substr(0, lines.size() - 1);  // without the list's own end
    }
    std::string bytes;
    // Space, two digits and the terminator; the bytes 01 and ff come out as "01 ff".
    char text[4];
    // Unsigned, because a negative char would be widened and printed as ffffffxx, which the buffer
    // would cut off.
    for (const unsigned char byte : value.data) {
        std::snprintf(text, sizeof text, "%s%02x", bytes.empty() ? "" : " ", byte);
        bytes += text;
    }
    return bytes;
}

}  // namespace

PrinterValue::PrinterValue(std::string_view valueName, std::string_view text)
    : name(valueName), type(REG_SZ), bytes(textBytes(text)) {}

PrinterValue::PrinterValue(std::string_view valueName, DWORD number)
    : name(valueName), type(REG_DWORD), bytes(numberBytes(number)) {}

PrinterValue::PrinterValue(std::string_view valueName, std::initializer_list<const char*> texts)
    : name(valueName), type(REG_MULTI_SZ) {
    for (const char* text : texts)
        bytes += textBytes(text);
    // An empty text is a lone terminator, which ends the list. Without any texts it is the whole
    // value, two bytes.
    bytes += textBytes("");
}

PrinterValue::PrinterValue(std::string_view valueName, DWORD valueType, std::string_view valueBytes)
    : name(valueName), type(valueType), bytes(valueBytes) {}

// Stored as a BOOL of four bytes, not as a bool of one.
BidiAnswer::BidiAnswer(std::string_view item, bool yes) : path(item), type(BIDI_BOOL), bytes(numberBytes(BOOL{yes})) {}

BidiAnswer::BidiAnswer(std::string_view item, INT number) : path(item), type(BIDI_INT), bytes(numberBytes(number)) {}

BidiAnswer::BidiAnswer(std::string_view item, BIDI_TYPE itemType, std::string_view itemBytes)
    : path(item), type(itemType), bytes(itemBytes) {}

Printer samplePrinter(std::string_view sample) {
    Printer printer = {.name = std::string(sample), .driver = std::string(sample)};
    for (const std::filesystem::path& folder : {samplePrinters() / sample, builtDriver()})
        for (const auto& entry : std::filesystem::directory_iterator(folder))
            printer.files.push_back({.name = entry.path().filename(), .content = "", .copyOf = entry.path()});
    // Directory iterators promise no order, and the order here becomes that of the driver's
    // dependent files.
    std::ranges::sort(printer.files, {}, &DriverFile::name);
    return printer;
}

Machine& Machine::installDriver(const Printer& printer) {
    for (const DriverFile& file : printer.files) {
        const std::string path = printer.folder + "\\" + file.name;
        // Without a file to copy, the content is written, even when it is empty.
        if (file.copyOf.empty()) {
            write(path, file.content);
            continue;
        }
        const std::filesystem::path copy = realPath(wide(path)).path;
        std::filesystem::create_directories(copy.parent_path());
        // Replaces a copy only if the source is newer. The folders come first, as copy_file()
        // makes none.
        std::filesystem::copy_file(file.copyOf, copy, std::filesystem::copy_options::update_existing);
    }
    registerDriver(printer);
    return *this;
}

// A printer without files of its own is one more on a driver that is there already.
Machine& Machine::install(const Printer& printer) {
    // A driver that is neither there nor brings files is still registered, with an empty list of
    // dependent files.
    if (!printer.files.empty() || !hasDriver(wide(printer.driver))) installDriver(printer);
    // Throws before any data is written or a device is connected, but the driver stays installed.
    if (const DWORD error = registerPrinter(printer))
        throw std::runtime_error("cannot install " + printer.name + ": error " + std::to_string(error));

    for (const PrinterValue& value : printer.data)
        registry::write(keyOf(printer.name).append(kDriverData), wide(value.name), {value.type, value.bytes});
    if (printer.device.empty()) return *this;
    std::vector<DeviceAnswer> answers;
    for (const BidiAnswer& answer : printer.device)
        answers.push_back({wide(answer.path), static_cast<DWORD>(answer.type), answer.bytes});
    connectDevice(keyOf(printer.name), std::move(answers));
    return *this;
}

Machine& Machine::uninstall(std::string_view printer) {
    if (removePrinter(wide(printer))) throw std::runtime_error("there is no printer " + std::string(printer));
    return *this;
}

std::string Machine::printerData(std::string_view printer, std::string_view name) const {
    const size_t slash = name.find('\\');
    // "Memory" is looked up below PrinterDriverData, while "Sub\Memory" means the value Memory of
    // the printer's key Sub. The first backslash divides.
    const std::u16string key =
        keyOf(printer) + (slash == name.npos ? std::u16string(kDriverData) : u'\\' + wide(name.substr(0, slash)));
    // Without a backslash npos + 1 wraps to 0, so the whole name is taken.
    const auto value = registry::read(key, wide(name.substr(slash + 1)));
    return value ? asWritten(*value) : std::string();
}

int Machine::openPrinters() const { return platform::openPrinters(); }
int Machine::comObjects() const { return comObjectsAlive(); }

}  // namespace platform
