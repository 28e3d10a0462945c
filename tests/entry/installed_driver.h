// The driver on a computer with a sample printer, loaded and called as Windows and the render module do it.
#pragma once

#include <gtest/gtest.h>
#include <objbase.h>
#include <winddiui.h>

#include <optional>

#include "common/texts.h"
#include "entry/exports.h"
#include "spooler/impersonation.h"
#include "testing/loaded_library.h"
#include "testing/machine.h"

// CALL(DrvDeviceCapabilities)(printer, ...)
#define CALL(name) (*module->find<decltype(name)>(#name))

// Sets up the computer, installs the sample printer, loads the driver from that printer's folder
// and opens the printer, in this order. The module is declared after the machine, so it is
// unloaded while the machine still exists. The destructor's body runs before that and checks what
// the driver has left open.
struct InstalledDriver {
    explicit InstalledDriver(const platform::Printer& sample = platform::samplePrinter("QIR-900"))
        : _folder(sample.folder), _name(platform::wide(sample.name)) {
        machine.install(sample);
        // Loaded only here, because the file is on the machine only after install.
        module.emplace(_folder + "\\qirui.dll");
        PRINTER_DEFAULTSW access = {nullptr, nullptr, sample.readOnly ? PRINTER_ACCESS_USE : PRINTER_ALL_ACCESS};
        OpenPrinterW(_name.data(), &printer, &access);
    }
    ~InstalledDriver() {
        // One open printer is the handle closed below; a second would be one that the driver has
        // not closed.
        EXPECT_EQ(machine.openPrinters(), 1) << "beside the test's own";
        EXPECT_EQ(machine.comObjects(), 0);
        ClosePrinter(printer);
    }

    LPWSTR name() { return _name.data(); }

    DOCUMENTPROPERTYHEADER request(DWORD mode, DriverDevmode* output, DriverDevmode* input = nullptr) {
        return {.cbSize = sizeof(DOCUMENTPROPERTYHEADER),
                .Reserved = 0,
                .hPrinter = printer,
                .pszPrinterName = name(),
                .pdmIn = input ? &input->pub : nullptr,
                .pdmOut = output ? &output->pub : nullptr,
                .cbOut = sizeof(DriverDevmode),
                .fMode = mode};
    }

    // Takes the header by value, so that a caller can pass a changed copy of what request()
    // returns and its address holds for the call.
    LONG merge(DOCUMENTPROPERTYHEADER request) {
        return CALL(DrvDocumentPropertySheets)(nullptr, reinterpret_cast<LPARAM>(&request));
    }

    DriverDevmode defaultSettings() {
        DriverDevmode settings = {};
        EXPECT_EQ(merge(request(DM_COPY, &settings)), 1);
        return settings;
    }

    // What the spooler does for a new printer: the driver writes its fonts and papers into the printer's data.
    void initializePrinter() { initializePrinter(_name); }
    void initializePrinter(std::u16string added) {
        // The rights last until the end of the function, so the call below runs with them.
        const platform::SpoolerRights rights;
        CALL(DrvPrinterEvent)(added.data(), PRINTER_EVENT_INITIALIZE, 0, 0);
    }

    void damageDescription() { machine.write(_folder + "\\CFG.XML", "no longer a description"); }

    platform::Machine machine;
    HANDLE printer = nullptr;
    std::optional<platform::LoadedLibrary> module;

  private:
    std::string _folder;
    std::u16string _name;
};

struct InstalledDriverTest : testing::Test, InstalledDriver {};
