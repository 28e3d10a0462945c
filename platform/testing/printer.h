// A printer to install on a Machine. Whatever a test leaves out has a sensible value.
//
//     machine.install({.files = {{"CFG.XML", description}, {"DRIVER.INI", "[PrinterDriver]\nModels=CFG.XML\n"}},
//                      .data = {{"Memory", 128}, {"InstallableOptions", {"Disk=1", "Duplex=0"}}},
//                      .device = {{"\\Printer.Configuration.DuplexUnit:Installed", true}}});
#pragma once

#include <winspool.h>

#include <filesystem>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct DriverFile {
    std::string name;
    std::string content;
    std::filesystem::path copyOf = {};  // instead of the content: a file of the real disk
};

// A value of the printer's data; a list in braces becomes a REG_MULTI_SZ.
struct PrinterValue {
    PrinterValue(std::string_view name, std::string_view text);
    PrinterValue(std::string_view name, DWORD number);
    PrinterValue(std::string_view name, std::initializer_list<const char*> texts);
    PrinterValue(std::string_view name, DWORD type, std::string_view bytes);

    std::string name;
    DWORD type;
    std::string bytes;
};

// What the printer itself says about one item when it is asked.
struct BidiAnswer {
    BidiAnswer(std::string_view path, bool yes);
    BidiAnswer(std::string_view path, INT number);
    BidiAnswer(std::string_view path, BIDI_TYPE type, std::string_view bytes);

    std::string path;  // "\Printer.Configuration.Memory:Size"
    BIDI_TYPE type;
    std::string bytes;
};

struct Printer {
    std::string name = "Press 7";  // "\\SRV1\Press 7" for a connection to a printer of another computer
    std::string shareName = "";
    std::string port = "LPT1:";
    bool readOnly = false;  // users may print, but not change the printer

    // The driver. Besides qirui.dll, qirrender.dll and the two files that are named here, all are its dependent files,
    // in this order.
    std::string driver = "Press Driver";
    std::string folder = "C:\\Windows\\System32\\spool\\drivers\\x64\\3";
    std::string dataFile = "CFG.XML";
    std::string helpFile = "";
    std::vector<DriverFile> files = {};

    std::vector<PrinterValue> data = {};
    std::vector<BidiAnswer> device = {};  // without answers the printer understands no questions
};

// The printer that a folder of samples/ describes, with the module and the resource libraries of the last build. The
// driver and the printer bear the folder's name.
Printer samplePrinter(std::string_view sample);

}  // namespace platform
