#include "config/description_file.h"

#include <gtest/gtest.h>

#include "config/press.h"

using platform::Machine;
using platform::Printer;
using platform::utf8;

namespace {

const std::string kDrivers = "C:\\Windows\\System32\\spool\\drivers\\W32X86\\";

// A press whose render module reads PRESS.PDF, with the fonts of its description.
struct PressWithFile {
    Machine machine;
    PrinterHandle printer;
    PrinterConfiguration configuration;

    explicit PressWithFile(Printer model = {.dataFile = "Press.pdf"}) {
        model.folder = kDrivers + "3";
        model.files.push_back({model.dataFile, "0123456789"});
        machine.install(model);
        printer = OpenPrinterByName(TEXT("Press 7"));
        configuration.mode = ConfigModePrinterEvents;
        configuration.model.deviceFonts = {{TEXT("Press Gothic"), 0}};
        configuration.model.deviceFontMetrics = {'a', 'b', 'c', 'd'};
    }
    std::string file() const { return machine.read(kDrivers + "3\\Press.pdf"); }
};

}  // namespace

TEST(DescriptionFile, GetsTheFontsOnce) {
    PressWithFile press;
    const HANDLE printer = press.printer.get();
    SetFileAttributesW(GetDescriptionFilePath(printer).c_str(), FILE_ATTRIBUTE_READONLY);
    EXPECT_EQ(GetDescriptionFileSize(printer), 10);

    ReconcileBasePdfSize(printer, press.configuration, 3);
    EXPECT_EQ(press.file(), "012abcd789");
    EXPECT_EQ(press.machine.printerData("Press 7", "BasePdfSize"), "");
    ReconcileBasePdfSize(printer, press.configuration, 10);
    EXPECT_EQ(press.file(), "012abcd789");
    EXPECT_EQ(press.machine.printerData("Press 7", "BasePdfSize"), "6");

    press.configuration.model.outputLanguage = TEXT("image/tiff");
    ReconcileBasePdfSize(printer, press.configuration, 2);
    EXPECT_EQ(press.file(), "012abcd789");
    WriteDescriptionFontMetrics(printer, press.configuration, 12);
    EXPECT_EQ(press.file(), std::string("012abcd789\0\0abcd", 16));
}

TEST(DescriptionFile, IsNeverThePrintersDescriptionItself) {
    PressWithFile press({.dataFile = "cfg.xml"});
    EXPECT_EQ(utf8(GetDescriptionFilePath(press.printer.get())),
              "C:\\WINDOWS\\SYSTEM32\\SPOOL\\DRIVERS\\W32X86\\3\\CFG.XML");
    EXPECT_EQ(GetDescriptionFileSize(press.printer.get()), -1);
    WriteDescriptionFontMetrics(press.printer.get(), press.configuration, 0);
    EXPECT_EQ(press.machine.read(kDrivers + "3\\cfg.xml"), "0123456789");

    PressWithFile other;  // whose description has another name
    SetFieldText(other.configuration.descriptionPath, platform::wide(kDrivers + "3\\press.PDF"));
    WriteDescriptionFontMetrics(other.printer.get(), other.configuration, 0);
    EXPECT_EQ(other.file(), "0123456789");
}

TEST(DescriptionFile, MayBeNamedByTheUser) {
    PressWithFile press({.dataFile = "Press.pdf", .data = {{"UVM", "Software\\Press"}}});
    EXPECT_EQ(GetDescriptionFileSize(press.printer.get()), 10);
    press.machine.setRegistry("[HKCU\\Software\\Press]\n\"PDFName\"=\"C:\\\\Own.pdf\"");
    EXPECT_EQ(utf8(GetDescriptionFilePath(press.printer.get())), "C:\\Own.pdf");
    EXPECT_EQ(GetDescriptionFileSize(press.printer.get()), -1);
    press.machine.write("C:\\Own.pdf", "four");
    EXPECT_EQ(GetDescriptionFileSize(press.printer.get()), 4);
}

TEST(DescriptionFile, ReplacesShorterCopiesForOtherVersions) {
    PressWithFile press;
    press.machine.write(kDrivers + "2\\Press.pdf", "short");
    SyncDescriptionFileCopies(press.printer.get());
    EXPECT_EQ(press.machine.read(kDrivers + "2\\Press.pdf"), "0123456789");
    EXPECT_FALSE(press.machine.has(kDrivers + "4\\Press.pdf"));
    press.machine.write(kDrivers + "4\\Press.pdf", "longer than the other");
    SyncDescriptionFileCopies(press.printer.get());
    EXPECT_EQ(press.machine.read(kDrivers + "4\\Press.pdf"), "longer than the other");
}
