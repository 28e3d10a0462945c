/*
 * Checks how a printer is opened by name, how its records and driver files are found, and how
 * write access is determined. The tests install printers on a simulated machine, open them by name
 * and pass the handle to the functions under test. Failures are switched on at the machine and are
 * expected to come back as empty paths or refused access.
 */
#include "config/store/printer_access.h"

#include <gtest/gtest.h>
#include <winddiui.h>

#include "config/store/printer_data_store.h"
#include "testing/machine.h"

using namespace platform;

namespace {

const char* const kDriverFolder = "C:\\DRV\\";

// The printer's driver has these files beside its own.
Printer printerWith(std::vector<DriverFile> files) { return {.folder = "C:\\drv", .files = std::move(files)}; }

// Two printers can share a name on different computers, so the port is what tells which one was
// opened. A printer that cannot be opened gives "none".
std::string portOf(const WideText& name) {
    const PrinterHandle printer = OpenPrinterByName(name);
    return printer ? utf8(GetPrinterInfo2(printer.get())->pPortName) : "none";
}

}  // namespace

TEST(SpoolerRecords, AreReadWholeWhenTheyGrowMeanwhile) {
    DWORD forms = 1;
    // A buffer sized by the first answer, two records, is too small at the next call, which
    // reports three. The reader therefore has to repeat until a call succeeds, not just ask twice.
    const auto records = ReadFromSpooler<FORM_INFO_1W>([&](BYTE*, DWORD size, DWORD* needed, DWORD* count) {
        if (forms < 3) ++forms;  // somebody adds one before each of the first two calls
        *needed = forms * sizeof(FORM_INFO_1W);
        *count = size >= *needed ? forms : 0;
        return *count != 0;
    });
    EXPECT_EQ(records.count, 3u);
}

TEST(OpenPrinterByName, FindsAPrinterOfThisComputerUnderItsFullName) {
    Machine machine;
    machine.install({}).install({.name = "\\\\SRV1\\Press 7", .port = "there"});
    // Room for the 15 characters of the longest NetBIOS computer name and its terminator.
    WCHAR name[16];
    DWORD size = 16;
    ASSERT_TRUE(GetComputerNameW(name, &size));
    const WideText computer = name;
    EXPECT_EQ(portOf(TEXT("\\\\") + computer + TEXT("\\Press 7,LocalOnly")), "LPT1:");
    EXPECT_EQ(portOf(TEXT("\\\\SRV1\\Press 7,DrvConvert")), "there");
    EXPECT_EQ(portOf(TEXT("Press 8")), "none");
    // Counts handles still open after the lookups, including the one that failed.
    EXPECT_EQ(machine.openPrinters(), 0);
}

TEST(WriteAccess, IsTriedOut) {
    constexpr DWORD kPreferences = DM_USER_DEFAULT | DM_COPY | DM_PROMPT | DM_MODIFY;
    Machine machine;
    machine.install({}).install({.name = "Locked", .readOnly = true});
    const PrinterHandle free = OpenPrinterByName(TEXT("Press 7")), locked = OpenPrinterByName(TEXT("Locked"));
    ASSERT_TRUE(locked);

    PrinterWriteAccess access = TestPrinterDataWriteAccess(free.get(), DM_PROMPT);
    EXPECT_TRUE(access.granted && access.printerDataWritable);
    // The trial value must not stay behind in the printer's data.
    EXPECT_EQ(machine.printerData("Press 7", "Test"), "");

    access = TestPrinterDataWriteAccess(locked.get(), DM_PROMPT | DM_COPY | DM_MODIFY);
    EXPECT_FALSE(access.granted || access.printerDataWritable);
    // The locked printer differs from the call before only by DM_USER_DEFAULT: a user's own
    // defaults can be changed although the printer data cannot.
    access = TestPrinterDataWriteAccess(locked.get(), kPreferences);
    EXPECT_TRUE(access.granted && !access.printerDataWritable);

    EXPECT_TRUE(TestPrinterDataWriteAccessByName(TEXT("Press 7")));
    EXPECT_FALSE(TestPrinterDataWriteAccessByName(TEXT("Locked")));
    EXPECT_FALSE(TestPrinterDataWriteAccessByName(TEXT("None")));
}

TEST(FindDriverFile, SearchesTheDriversFilesForANameOrThePrintersOwnNameForIt) {
    Machine machine;
    Printer press = printerWith({{"Old_Cfg.xml", ""}, {"Press.ini", ""}, {"FontInst.exe", ""}, {"Other.exe", ""}});
    press.data = {{"FontManager", "other"}, {"Empty", ""}};
    press.helpFile = "Press.hlp";
    machine.install(press);
    const PrinterHandle printer = OpenPrinterByName(TEXT("Press 7"));
    const struct {
        const WCHAR* valueName;
        const WCHAR* defaultName;
        std::string found;
    } rows[] = {
        {nullptr, TEXT(".INI"), "PRESS.INI"},
        {TEXT("FontInstaller"), TEXT("fontinst.exe"), "FONTINST.EXE"},
        {TEXT("FontManager"), TEXT("fontinst.exe"), "OTHER.EXE"},
        {TEXT("FontManager"), TEXT(""), "OTHER.EXE"},
        {TEXT("Empty"), TEXT(".hlp"), "PRESS.HLP"},
        {nullptr, TEXT("cfg.xml"), "CFG.XML"},  // the data file before any other
        {nullptr, TEXT(".xml"), "OLD_CFG.XML"},
        {nullptr, TEXT("qirui"), "QIRUI.DLL"},
        {nullptr, TEXT("none"), ""},
        {nullptr, TEXT(""), ""},
    };
    // A non-empty value in the printer data decides the name, so FontManager leads to OTHER.EXE
    // even with an empty default. A missing or empty value falls back to the default name.
    // Matching ignores case and accepts part of a name, and paths come back in upper case.
    for (const auto& row : rows)
        EXPECT_EQ(utf8(FindDriverFile(printer.get(), row.valueName, row.defaultName)),
                  row.found.empty() ? "" : kDriverFolder + row.found)
            << utf8(row.defaultName);
    EXPECT_EQ(utf8(GetUiModulePath(printer.get())), "C:\\drv\\qirui.dll");

    // Without the driver's record there is no folder to search, so both functions return an empty
    // path.
    machine.fail("GetPrinterDriverW", ERROR_ACCESS_DENIED);
    EXPECT_TRUE(FindDriverIni(printer.get()).empty());
    EXPECT_TRUE(GetUiModulePath(printer.get()).empty());
}

TEST(UserPrinterFolder, IsMadeForTheUserAndTheDriver) {
    Machine machine;
    machine.setUser("Ada").install({.driver = "Press A/B: 7."});
    const PrinterHandle printer = OpenPrinterByName(TEXT("Press 7"));
    // The slash becomes a hyphen, the colon a blank beside the one already there, and the final
    // dot is dropped, which leaves a valid folder name.
    EXPECT_EQ(utf8(UserPrinterFolderName(printer.get())), "Quillane Imaging Inc\\Press A-B  7");
    const std::string folder = utf8(GetUserPrinterFolder(printer.get()));
    // Writing through the returned path and reading through the expected one proves that they are
    // the same folder.
    machine.write(folder + "\\note", "found");
    EXPECT_EQ(machine.read("C:\\Users\\Ada\\AppData\\Local\\Quillane Imaging Inc\\Press A-B  7\\note"), "found")
        << folder;
}

TEST(SavedTicketName, StaysInItsFolder) {
    for (const WCHAR* name : {TEXT("zuticket_3_14_9_5_412_2280"), TEXT("any text"), TEXT("")})
        EXPECT_EQ(SavedTicketName(name), name);
    // A separator or a drive colon could lead out of the folder, so the whole name is refused and
    // not just shortened.
    for (const WCHAR* name : {TEXT("..\\ticket"), TEXT("../ticket"), TEXT("C:ticket"), TEXT("\\\\SRV1\\x\\ticket")})
        EXPECT_EQ(SavedTicketName(name), TEXT("")) << utf8(name);
}
