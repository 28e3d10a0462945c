// How the system opens the sheets of a printer.
#include <winddiui.h>

#include <optional>

#include "propertysheets/sheet.h"
#include "testing/loaded_library.h"
#include "testing/user.h"
#include "testing/user/screen.h"

namespace platform {

// One request for a sheet and what came of it. User shares it with the step that runs the sheet,
// so it lasts until both let go. The input is what the driver is given and the output what it
// writes; both stay empty for a device sheet. The first four members are enough for reopen() to
// repeat the request.
struct OpenedSheet {
    std::string printer;
    bool isDeviceSheet;
    DWORD mode;
    PFNPROPSHEETUI function;
    std::vector<std::byte> input = {}, output = {};
    std::optional<LONG> result = {};  // nothing while it is open
};

namespace {

// The printer with the rights that the user has, and the sheet function of its driver.
class PrinterDriver {
  public:
    explicit PrinterDriver(const OpenedSheet& sheet) : _name(wide(sheet.printer)), _function(sheet.function) {
        PRINTER_DEFAULTSW everything = {nullptr, nullptr, PRINTER_ALL_ACCESS};
        HANDLE printer = nullptr;
        // Full access is tried first. If it is refused, the second call without defaults takes
        // whatever rights the user has, and only when both fail does the step fail.
        if (!OpenPrinterW(_name.data(), &printer, &everything) && !OpenPrinterW(_name.data(), &printer, nullptr))
            throw StepFailed("there is no printer \"" + sheet.printer + '"');
        _printer.reset(printer);
        // A function from the caller stands in for the driver's own, so no library is looked up or
        // loaded.
        if (_function) return;
        const char* const name = sheet.isDeviceSheet ? "DrvDevicePropertySheets" : "DrvDocumentPropertySheets";
        _library.emplace(libraryPath());
        // Both exports have the same signature, so the type of one serves for either name.
        if (*_library) _function = _library->find<decltype(DrvDevicePropertySheets)>(name);
        if (!_function) throw StepFailed("the driver of \"" + sheet.printer + "\" has no " + name);
    }

    LONG showDeviceSheet() {
        DEVICEPROPERTYHEADER request = {sizeof request, 0, _printer.get(), _name.data()};
        return show(&request, u" Properties");
    }

    // As an application does it: the size, the defaults unless the document has settings, and then the sheet.
    LONG showDocumentSheet(OpenedSheet& sheet) {
        DOCUMENTPROPERTYHEADER request = {sizeof request, 0, _printer.get(), _name.data(), nullptr, nullptr, 0, 0};
        // Without a sheet to fill and without an output buffer, the driver only returns the bytes
        // that its settings take.
        const LONG size = _function(nullptr, reinterpret_cast<LPARAM>(&request));
        // The settings begin with a DEVMODEW and private data may follow, so a smaller size, or a
        // negative one for an error, is of no use.
        if (size < LONG{sizeof(DEVMODEW)}) throw StepFailed("the driver does not tell the size of its settings");
        // The request will point into this buffer, so it must have its final size before its
        // address is taken.
        sheet.output.resize(size);
        request.cbOut = size;
        request.pdmOut = reinterpret_cast<DEVMODEW*>(sheet.output.data());
        if (sheet.input.empty()) {
            request.fMode = DM_OUT_BUFFER;
            if (_function(nullptr, reinterpret_cast<LPARAM>(&request)) <= 0)
                throw StepFailed("the driver gives no default settings");
            // The defaults become the input as well, so that after Cancel settingsAfter() has
            // something to return.
            sheet.input = sheet.output;
        }
        request.pdmIn = reinterpret_cast<DEVMODEW*>(sheet.input.data());
        request.fMode = DM_IN_BUFFER | DM_IN_PROMPT | DM_OUT_BUFFER | sheet.mode;
        return show(&request, u" Printing Preferences");
    }

  private:
    std::string libraryPath() const {
        DWORD size = 0;
        // The call with an empty buffer is meant to fail: it only sets the size. If it fails for
        // another reason the size stays 0, and the second call fails too and is reported.
        GetPrinterDriverW(_printer.get(), nullptr, 3, nullptr, 0, &size);
        std::vector<BYTE> driver(size);
        if (!GetPrinterDriverW(_printer.get(), nullptr, 3, driver.data(), size, &size))
            throw StepFailed("the spooler does not name the driver of \"" + utf8(_name) + '"');
        // The strings lie in the same buffer as the structure, so the path has to be converted
        // before the vector goes.
        return utf8(reinterpret_cast<const DRIVER_INFO_3W*>(driver.data())->pConfigFile);
    }

    LONG show(void* request, const WCHAR* titleEnd) {
        PropertySheet sheet(_function, request);
        if (!sheet.opened()) throw StepFailed("the driver refuses to open its sheet");
        if (!sheet.show(_name + titleEnd)) throw StepFailed("the sheet has no pages, or one without a usable template");
        return static_cast<LONG>(sheet.result());
    }

    std::u16string _name;
    PFNPROPSHEETUI _function;
    std::unique_ptr<void, decltype(&ClosePrinter)> _printer = {nullptr, ClosePrinter};
    // Empty if the caller gave the function. It is a member because _function points into it, and
    // so has to outlast the sheet that show() creates.
    std::optional<LoadedLibrary> _library;
};

// Keeps a caller from reading past the end: 200 bytes of settings fail a request for 220. The
// pointer leads into the vector and is good only as long as that is neither changed nor freed.
const void* atLeast(size_t size, const std::vector<std::byte>& settings) {
    if (settings.size() < size)
        throw StepFailed("the settings have " + std::to_string(settings.size()) + " bytes, not " +
                         std::to_string(size));
    return settings.data();
}

// Cancel means that the settings from before the sheet still hold, whatever the driver has written
// to the output. Every other result yields the output.
const std::vector<std::byte>& settingsAfter(const OpenedSheet& sheet) {
    return sheet.result == CPSUI_CANCEL ? sheet.input : sheet.output;
}

}  // namespace

User& User::openPreferences(std::string_view printer, const SheetOptions& options) {
    OpenedSheet sheet = {std::string(printer), false, options.mode, options.function};
    // The driver's private data follows the public part directly, so a dmSize of 220 and a
    // dmDriverExtra of 100 make a copy of 320 bytes. Null settings leave the input empty, and
    // showDocumentSheet() then asks for the defaults.
    if (const auto* const bytes = reinterpret_cast<const std::byte*>(options.settings))
        sheet.input.assign(bytes, bytes + options.settings->dmSize + options.settings->dmDriverExtra);
    return openSheet(std::move(sheet));
}

User& User::openProperties(std::string_view printer, PFNPROPSHEETUI function) {
    return openSheet({std::string(printer), true, 0, function});
}

User& User::reopen() {
    const OpenedSheet& last = closedSheet();
    // The reference leads into _sheet, which openSheet() replaces. This is sound because the new
    // description is a full copy, made before the call.
    return openSheet({last.printer, last.isDeviceSheet, last.mode, last.function, settingsAfter(last)});
}

User& User::openSheet(OpenedSheet description) {
    if (isOpen()) Screen(front()).fail("something is still open");
    _sheet = std::make_shared<OpenedSheet>(std::move(description));
    // The step has its own pointer to the description, so it can write there after this call has
    // returned. The result is set only when the show method returns; if that throws, it stays
    // empty and closedSheet() refuses.
    return run([sheet = _sheet] {
        PrinterDriver driver(*sheet);
        sheet->result = sheet->isDeviceSheet ? driver.showDeviceSheet() : driver.showDocumentSheet(*sheet);
    });
}

const OpenedSheet& User::closedSheet() const {
    if (isOpen()) Screen(front()).fail("the sheet is still open");
    if (!_sheet || !_sheet->result) throw StepFailed("no sheet was open");
    return *_sheet;
}

LONG User::result() const { return *closedSheet().result; }

const void* User::finalSettings(size_t size) const { return atLeast(size, settingsAfter(closedSheet())); }

// Unlike finalSettings(), this works while the sheet is still open and pays no heed to Cancel: it
// is the plain buffer that the driver writes to.
const void* User::outputSettings(size_t size) const {
    if (!_sheet) throw StepFailed("no sheet was open");
    return atLeast(size, _sheet->output);
}

}  // namespace platform
