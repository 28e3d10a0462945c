/*
 * Checks where a printer's values are stored and how they are read back. Values normally live in
 * the printer data, but a printer whose UVM value names a registry key keeps them for each user
 * under that key. The tests write through the store and then look at the machine's registry and
 * printer data directly, to see which of the two places changed.
 */
#include "config/store/printer_data_store.h"

#include <gtest/gtest.h>
#include <strsafe.h>

#include "config/store/printer_access.h"
#include "config/store/settings_path.h"
#include "system/service.h"
#include "testing/machine.h"

using namespace platform;

namespace {

constexpr char kUserKey[] = "HKCU\\Software\\Press 7";

// A printer whose values are kept for each user.
Printer personalPrinter() { return {.data = {{"UVM", "Software\\Press 7"}, {"Memory", 128}}}; }

PrinterHandle open() { return OpenPrinterByName(TEXT("Press 7")); }

}  // namespace

TEST(PrinterDataStore, KeepsValuesInPrinterData) {
    Machine machine;
    machine.install({});
    const PrinterHandle printer = open();
    EXPECT_EQ(PrinterDataReadMemory(printer.get()), 0u);
    EXPECT_TRUE(PrinterDataReadFontSubs(printer.get()).list().empty());

    PrinterDataWriteMemory(printer.get(), 512, false);
    // The length 17 is made up of 6 units for Arial, 10 for Helvetica, each with its NUL, and the
    // literal's own terminator as the end of the list.
    PrinterDataWriteFontSubs(printer.get(), WideView(TEXT("Arial\0Helvetica\0"), 17), false);
    DeviceFontEntry font = {};
    SetFieldText(font.name, TEXT("Helvetica"));
    PrinterDataWriteFontInfo(printer.get(), {{font, font}}, false);
    EXPECT_EQ(machine.printerData("Press 7", "Memory"), "512");
    EXPECT_EQ(machine.printerData("Press 7", "FontSubs"), "Arial\nHelvetica\n");
    EXPECT_EQ(PrinterDataReadMemory(printer.get()), 512u);
    EXPECT_EQ(PrinterDataReadFontSubs(printer.get()).list().size(), 17u);
    EXPECT_EQ(PrinterDataReadFontInfo(printer.get()).size(), 2u);

    PrinterDataDelete(printer.get(), TEXT("Memory"));
    EXPECT_EQ(machine.printerData("Press 7", "Memory"), "");
}

TEST(PrinterDataStore, KeepsAUsersOwnValuesApart) {
    Machine machine;
    machine.install(personalPrinter());
    const PrinterHandle printer = open();
    // The user has no value yet, so the printer's 128 is read.
    EXPECT_EQ(PrinterDataReadMemory(printer.get()), 128u);

    PrinterDataWriteMemory(printer.get(), 256, false);
    EXPECT_EQ(machine.registry(kUserKey, "Memory"), "dword:00000100");
    EXPECT_EQ(machine.printerData("Press 7", "Memory"), "128");
    EXPECT_EQ(PrinterDataReadMemory(printer.get()), 256u);
    {
        // On a service thread, too, the user's value must win over the printer's.
        const ServiceThread service;
        EXPECT_EQ(PrinterDataReadMemory(printer.get()), 256u);
    }

    // With true as the last argument the value goes to the printer data, even though this printer
    // keeps values for each user.
    PrinterDataWriteMemory(printer.get(), 512, true);
    EXPECT_EQ(machine.printerData("Press 7", "Memory"), "512");

    machine.setRegistry("[HKCU\\Software\\Press 7]\n\"Memory\"=\"no number\"");
    EXPECT_EQ(PrinterDataReadMemory(printer.get()), 512u);  // the printer's value stands in for one that does not fit

    // Deleting removes the user's value and leaves the printer's, which would then be read again.
    PrinterDataDelete(printer.get(), TEXT("Memory"));
    EXPECT_EQ(machine.registry(kUserKey, "Memory"), "");
    EXPECT_EQ(machine.printerData("Press 7", "Memory"), "512");

    // If the user's key cannot be opened, the error is returned and the printer data is not
    // written in its place.
    machine.fail("RegCreateKeyExW", ERROR_ACCESS_DENIED);
    EXPECT_EQ(PrinterDataWrite(printer.get(), TEXT("Memory"), REG_BINARY, "", 1), DWORD{ERROR_ACCESS_DENIED});
    EXPECT_EQ(machine.printerData("Press 7", "Memory"), "512");
}

TEST(PrinterDataStore, ReadsWhatOthersStoredBadly) {
    Machine machine;
    // Sizes that do not fit are cut to whole units: 400 bytes give three font entries, and five
    // bytes give two characters plus an added NUL. The single byte 0x40 is read as 64.
    machine.install({.data = {{"FontInfo", REG_BINARY, std::string(400, 'A')},
                              {"FontSubs", REG_MULTI_SZ, std::string("A\0r\0i", 5)},
                              {"Memory", REG_BINARY, "\x40"}}});
    const PrinterHandle printer = open();
    EXPECT_EQ(PrinterDataReadFontInfo(printer.get()).size(), 3u);
    EXPECT_EQ(PrinterDataReadFontSubs(printer.get()).list(), WideText(TEXT("Ar\0"), 3));
    EXPECT_EQ(PrinterDataReadMemory(printer.get()), 64u);
}

TEST(PrinterDataStore, NamesASettingsFileForEachPrinter) {
    Machine machine;
    // Stopping the clock keeps the tick count the same here and in the store, since file names are
    // built from it.
    machine.install(samplePrinter("QIR-900")).setClock(now());
    const PrinterHandle printer = OpenPrinterByName(TEXT("QIR-900"));
    const auto fileNamed = [](DWORD number) {
        char name[16];
        StringCchPrintfA(name, 16, "%08lX.qst", number);
        return std::string(name);
    };
    const std::string folder = utf8(GetUserPrinterFolder(printer.get())) + "\\";
    const std::string next = fileNamed(GetTickCount() + 1);
    // The name for the current tick is already taken, so the store has to move on to the next
    // number.
    machine.write(folder + fileNamed(GetTickCount()), "of another printer");

    EXPECT_EQ(utf8(PrinterDataGetSettingsFileName(printer.get())), next);
    EXPECT_EQ(machine.printerData("QIR-900", "Settings"), next);
    machine.write(folder + next, "");
    EXPECT_EQ(utf8(SettingsGetFilePath(printer.get())), folder + next);
}
