/*
 * Checks the Windows spooler calls against a simulated computer. A test sets up a Machine,
 * installs printers on it and drives them through the ordinary winspool functions. OpenedPrinter
 * holds a handle for a scope; information, driverOf and formsOf hand it to answerOf, which asks
 * for the size, fetches the block and returns it as an Answered. Several results are also read
 * back through the Machine's registry, files and printer data. The Machine is declared first in
 * each test, so handles opened after it are closed before it is destroyed.
 */
#include <gtest/gtest.h>
#include <winsplp.h>
#include <winspool.h>

#include <thread>

#include "testing/machine.h"

using namespace platform;

namespace {

// Owns one printer handle. A refused open does not end the test: the reason stays in error, with 0
// for success, so tests for failures can build one and just look at that number.
class OpenedPrinter {
  public:
    explicit OpenedPrinter(const char16_t* name = u"Press 7", DWORD access = PRINTER_ALL_ACCESS) {
        PRINTER_DEFAULTSW defaults = {nullptr, nullptr, access};
        // The error has to be fetched right after the failing call, before another call can
        // replace it.
        error = OpenPrinterW(const_cast<LPWSTR>(name), &_printer, &defaults) ? 0 : GetLastError();
    }
    ~OpenedPrinter() {
        if (_printer) ClosePrinter(_printer);
    }
    // A copy would close the same handle a second time.
    OpenedPrinter(const OpenedPrinter&) = delete;
    OpenedPrinter& operator=(const OpenedPrinter&) = delete;
    // Lets a temporary be passed straight to a call that wants a handle; it is closed at the end
    // of the full expression.
    operator HANDLE() const { return _printer; }

    DWORD error;

  private:
    HANDLE _printer = nullptr;
};

// The API declares many input strings as writable, so the const has to be cast away. What comes
// from here is usually a literal and must not be written to.
LPWSTR text(const char16_t* value) { return const_cast<LPWSTR>(value); }

// What a call answers to a caller who asks for the size first: the records, with what they point to.
template <typename Record>
struct Answered {
    // Strings of a record point into this same block. Moving the vector keeps its storage and with
    // it those pointers; in a copy they would still point into the block it was copied from.
    std::vector<BYTE> block;
    // Stays 1 for calls that return a single record and so have no count to write.
    DWORD count = 1;
    const Record* operator->() const { return reinterpret_cast<const Record*>(block.data()); }
    const Record& operator[](size_t index) const { return reinterpret_cast<const Record*>(block.data())[index]; }
};

// Asks three times: with no buffer to learn the size, with one byte too few, which must be
// refused, and with exactly the size that was named. A call that names too much or too little
// therefore fails here, in whichever test uses it. The answer must be at least one byte long, or
// size - 1 would wrap round, and it must not change size between the calls.
template <typename Record, typename Ask>
Answered<Record> answerOf(Ask ask) {
    Answered<Record> answer;
    DWORD needed = 0;
    EXPECT_FALSE(ask(nullptr, 0, &needed, &answer.count));
    EXPECT_EQ(GetLastError(), ERROR_INSUFFICIENT_BUFFER);
    // Each call writes needed again, so the first answer is kept for comparison.
    const DWORD size = needed;
    answer.block.resize(size);
    EXPECT_FALSE(ask(answer.block.data(), size - 1, &needed, &answer.count));
    EXPECT_TRUE(ask(answer.block.data(), size, &needed, &answer.count));
    EXPECT_EQ(needed, size);
    return answer;
}

Answered<PRINTER_INFO_2W> information(HANDLE printer) {
    return answerOf<PRINTER_INFO_2W>([=](LPBYTE block, DWORD size, LPDWORD needed, LPDWORD) {
        return GetPrinterW(printer, 2, block, size, needed);
    });
}

// The null environment stands for that of the caller. Level 3 is the one that names the data,
// configuration, help and dependent files.
Answered<DRIVER_INFO_3W> driverOf(HANDLE printer) {
    return answerOf<DRIVER_INFO_3W>([=](LPBYTE block, DWORD size, LPDWORD needed, LPDWORD) {
        return GetPrinterDriverW(printer, nullptr, 3, block, size, needed);
    });
}

Answered<FORM_INFO_1W> formsOf(HANDLE printer) {
    return answerOf<FORM_INFO_1W>([=](LPBYTE block, DWORD size, LPDWORD needed, LPDWORD returned) {
        return EnumFormsW(printer, 1, block, size, needed, returned);
    });
}

// Returns 0 or the error of the call. Sizes are in thousandths of a millimetre, so {420000,
// 594000} is a sheet of 420 by 594 mm, and the imageable area is made to cover the whole sheet.
DWORD addForm(HANDLE printer, const char16_t* name, SIZEL size, DWORD flags = FORM_USER) {
    FORM_INFO_1W form = {flags, text(name), size, {0, 0, size.cx, size.cy}};
    return AddFormW(printer, 1, LPBYTE(&form)) ? 0 : GetLastError();
}

// Ends in the name that a printer gets when it is installed without one.
constexpr char kPrinterKey[] = "HKLM\\SYSTEM\\CurrentControlSet\\Control\\Print\\Printers\\Press 7";

}  // namespace

TEST(Spooler, TellsOfAPrinterAndItsDriver) {
    Machine machine;
    machine.install({.shareName = "press7",
                     .port = "FILE:",
                     .driver = "QIR Press",
                     .files = {{"PRESS.INI", "[PrinterDriver]\n"}, {"cfg.xml", "<x/>"}, {"enUS.dll", ""}}});
    const OpenedPrinter printer;
    const auto press = information(printer);
    EXPECT_EQ(press->pServerName, nullptr);
    EXPECT_EQ(utf8(press->pPrinterName), "Press 7");
    EXPECT_EQ(utf8(press->pShareName), "press7");
    EXPECT_EQ(utf8(press->pPortName), "FILE:");
    EXPECT_EQ(utf8(press->pDriverName), "QIR Press");
    // The shared flag goes with the share name given above.
    EXPECT_EQ(press->Attributes, PRINTER_ATTRIBUTE_LOCAL | PRINTER_ATTRIBUTE_SHARED);
    // There is no device mode until one is set.
    EXPECT_EQ(press->pDevMode, nullptr);
    // The registry is read in the notation of a .reg file, where a string keeps its quotes.
    EXPECT_EQ(machine.registry(kPrinterKey, "Printer Driver"), "\"QIR Press\"");

    const auto driver = driverOf(printer);
    const std::string folder = "C:\\Windows\\System32\\spool\\drivers\\x64\\3\\";
    // The driver names this file in capitals although it was installed as cfg.xml; the next check
    // shows that both spellings reach the same file.
    EXPECT_EQ(utf8(driver->pDataFile), folder + "CFG.XML");
    EXPECT_EQ(machine.read(folder + "CFG.XML"), "<x/>");
    EXPECT_EQ(driver->pHelpFile, nullptr);
    // The dependent files are one run of strings, each closed by a zero. A view made from the
    // pointer stops at the first zero, so the second name starts one character behind it.
    const std::u16string_view first = driver->pDependentFiles, second = first.data() + first.size() + 1;
    EXPECT_EQ(utf8(first), folder + "PRESS.INI");
    EXPECT_EQ(utf8(second), folder + "enUS.dll");
    // A further zero behind the last name ends the list; without it a reader would run on past the
    // block.
    EXPECT_EQ(second.data()[second.size() + 1], u'\0');
}

TEST(Spooler, FindsPrintersByNameAndServer) {
    Machine machine;
    // Room for the 15 characters a computer name may have, and the terminator.
    WCHAR computer[16];
    DWORD size = 16;
    ASSERT_TRUE(GetComputerNameW(computer, &size));
    const std::u16string own = std::u16string(u"\\\\") + computer + u"\\press 7";
    // The first printer is local, with the default port; the second is a connection whose full
    // name includes its server. The differing ports tell below which of the two was found.
    machine.install({}).install({.name = "\\\\SRV1\\Press 7", .port = "there"});

    EXPECT_EQ(utf8(information(OpenedPrinter(u"PRESS 7"))->pPortName), "LPT1:");
    EXPECT_EQ(utf8(information(OpenedPrinter(own.c_str()))->pPortName), "LPT1:");
    // The name comes back as it was asked for, with the server and the small p, and not as it was
    // installed.
    EXPECT_EQ(information(OpenedPrinter(own.c_str()))->pPrinterName, own);
    const auto connection = information(OpenedPrinter(u"\\\\srv1\\Press 7"));
    EXPECT_EQ(utf8(connection->pPortName), "there");
    // The server, too, is spelled as in the opening call, although it was installed as SRV1.
    EXPECT_EQ(utf8(connection->pServerName), "\\\\srv1");
    // Another printer, a name with a suffix behind a comma, another server, a server without a
    // printer, and no name at all.
    for (const char16_t* name : {u"Press 8", u"Press 7,LocalOnly", u"\\\\SRV2\\Press 7", u"\\\\SRV1", u""})
        EXPECT_EQ(OpenedPrinter(name).error, ERROR_INVALID_PRINTER_NAME) << utf8(name);
    // The temporaries above have closed their handles, and the refused names have left none open.
    EXPECT_EQ(machine.openPrinters(), 0);
}

TEST(Spooler, LetsUsersChangeOnlyWhatTheyMay) {
    Machine machine;
    machine.install({.readOnly = true, .data = {{"Memory", 128}}});
    EXPECT_EQ(OpenedPrinter(u"Press 7", PRINTER_ALL_ACCESS).error, ERROR_ACCESS_DENIED);
    EXPECT_EQ(OpenedPrinter(u"Press 7", PRINTER_ACCESS_ADMINISTER).error, ERROR_ACCESS_DENIED);
    // Using the printer is the right that remains, and it is enough for reading data and
    // information.
    const OpenedPrinter printer(u"Press 7", PRINTER_ACCESS_USE);
    ASSERT_EQ(printer.error, 0u);

    BYTE value[4] = {};
    DWORD needed = 0;
    EXPECT_EQ(GetPrinterDataW(printer, text(u"Memory"), nullptr, value, 4, &needed), 0u);
    EXPECT_EQ(SetPrinterDataW(printer, text(u"Memory"), REG_DWORD, value, 4), ERROR_ACCESS_DENIED);
    EXPECT_EQ(SetPrinterDataExW(printer, u"DsDriver", u"printMemory", REG_DWORD, value, 4), ERROR_ACCESS_DENIED);
    EXPECT_EQ(DeletePrinterDataW(printer, text(u"Memory")), ERROR_ACCESS_DENIED);
    EXPECT_EQ(addForm(printer, u"Poster", {420000, 594000}), ERROR_ACCESS_DENIED);
    // Even writing back what was just read is refused: the right counts, not whether something
    // would change.
    auto unchanged = information(printer);
    EXPECT_FALSE(SetPrinterW(printer, 2, unchanged.block.data(), 0));
    EXPECT_EQ(GetLastError(), ERROR_ACCESS_DENIED);

    // The spooler may do everything, for as long as a thread of its own does not act for its client.
    EXPECT_EQ(RevertToPrinterSelf(), nullptr);
    const HANDLE client = machine.token("anna");
    ASSERT_TRUE(SetThreadToken(nullptr, client));
    // The returned token is the way back: it has to be kept and handed to
    // ImpersonatePrinterClient. Between the two calls the same open succeeds that is refused
    // before and after.
    const HANDLE token = RevertToPrinterSelf();
    EXPECT_EQ(OpenedPrinter().error, 0u);
    EXPECT_TRUE(ImpersonatePrinterClient(token));
    EXPECT_EQ(OpenedPrinter().error, ERROR_ACCESS_DENIED);
    RevertToSelf();
    CloseHandle(client);
}

TEST(Spooler, KeepsPrinterDataAsItCame) {
    Machine machine;
    machine.install({.data = {{"UVM", "Software\\Press"}, {"InstallableOptions", {"Disk=1"}}}});
    // A list of strings is shown with a line end behind each entry.
    EXPECT_EQ(machine.printerData("Press 7", "InstallableOptions"), "Disk=1\n");
    const OpenedPrinter printer;
    BYTE stored[] = {0xC0, 0x01, 0x34, 0x08, 0x9A};
    ASSERT_EQ(SetPrinterDataW(printer, text(u"PaperSizes"), REG_BINARY, stored, 5), 0u);
    // Printer and value names are both found whatever their case.
    EXPECT_EQ(machine.printerData("press 7", "PAPERSIZES"), "c0 01 34 08 9a");

    BYTE data[64];
    // Sizes are in bytes and include terminators. "Software\Press" has 14 characters, with its
    // zero 15, so 30 bytes; the list with "Disk=1" has 6 characters, a zero for the entry and one
    // for the list, so 16 bytes. A short or absent buffer is answered with ERROR_MORE_DATA, not
    // with ERROR_INSUFFICIENT_BUFFER as for the records above.
    const struct {
        const char16_t* name;
        LPBYTE buffer;
        DWORD size, status, needed;
    } cases[] = {
        {u"PaperSizes", data, 64, 0, 5},
        {u"PaperSizes", data, 4, ERROR_MORE_DATA, 5},
        {u"PaperSizes", nullptr, 0, ERROR_MORE_DATA, 5},
        {u"UVM", nullptr, 0, ERROR_MORE_DATA, 30},
        {u"InstallableOptions", data, 64, 0, 16},
        {u"Nothing", nullptr, 0, ERROR_FILE_NOT_FOUND, 0},
        {u"Nothing", data, 64, ERROR_FILE_NOT_FOUND, 0},
    };
    for (const auto& [name, buffer, size, status, expected] : cases) {
        // Starts at a number that no case expects, so that the 0 for a missing value is known to
        // have been written.
        DWORD needed = 99;
        EXPECT_EQ(GetPrinterDataW(printer, text(name), nullptr, buffer, size, &needed), status) << utf8(name) << size;
        EXPECT_EQ(needed, expected) << utf8(name) << size;
    }

    // The Ex calls name a key, which becomes a subkey below that of the printer.
    ASSERT_EQ(SetPrinterDataExW(printer, u"DsDriver", u"printMemory", REG_BINARY, stored, 1), 0u);
    EXPECT_EQ(machine.registry(std::string(kPrinterKey) + "\\DsDriver", "printMemory"), "hex:c0");
    EXPECT_EQ(DeletePrinterDataExW(printer, u"DsDriver", u"printMemory"), 0u);
    EXPECT_EQ(DeletePrinterDataExW(printer, u"DsDriver", u"printMemory"), ERROR_FILE_NOT_FOUND);
    EXPECT_EQ(DeletePrinterDataW(printer, text(u"UVM")), 0u);
    EXPECT_EQ(machine.printerData("Press 7", "UVM"), "");
}

TEST(Spooler, StoresADeviceModeByItsOwnSize) {
    Machine machine;
    machine.install({});
    const OpenedPrinter printer;
    // A device mode is the public part followed by dmDriverExtra bytes of the driver's own. The
    // bytes behind lie outside the declared size and are no part of what is stored.
    struct {
        DEVMODEW common;
        BYTE own[20], behind[8];
    } settings = {};
    settings.common.dmSize = sizeof settings.common;
    settings.common.dmDriverExtra = sizeof settings.own;
    // Marks the last byte that belongs to the device mode, so a copy that stops early is noticed.
    settings.own[19] = 7;
    auto press = information(printer);
    auto* change = reinterpret_cast<PRINTER_INFO_2W*>(press.block.data());
    change->pDevMode = &settings.common;
    change->pComment = text(u"Hall 2");
    ASSERT_TRUE(SetPrinterW(printer, 2, press.block.data(), 0));

    change->pDevMode = nullptr;  // leaves the stored one
    ASSERT_TRUE(SetPrinterW(printer, 2, press.block.data(), 0));
    const auto stored = information(printer);
    EXPECT_EQ(utf8(stored->pComment), "Hall 2");
    ASSERT_NE(stored->pDevMode, nullptr);
    // 220 bytes of DEVMODEW and 20 of the driver make 240.
    EXPECT_EQ(std::memcmp(stored->pDevMode, &settings, 240), 0);
    // Each byte is two digits, with a comma between neighbours: 240 * 2 + 239 = 240 * 3 - 1
    // characters behind the prefix.
    EXPECT_EQ(machine.registry(kPrinterKey, "Default DevMode").size(), std::string("hex:").size() + 240 * 3 - 1);

    change->pDriverName = text(u"Unknown");
    EXPECT_FALSE(SetPrinterW(printer, 2, press.block.data(), 0));
    EXPECT_EQ(GetLastError(), ERROR_UNKNOWN_PRINTER_DRIVER);
    // The unknown driver is still in the record, so this also shows that the name is checked
    // before the driver.
    change->pPrinterName = text(u"Press 8");
    EXPECT_FALSE(SetPrinterW(printer, 2, press.block.data(), 0));
    EXPECT_EQ(GetLastError(), ERROR_INVALID_PRINTER_NAME);
}

TEST(Spooler, OffersTheUsualFormsAndThoseThatWereAdded) {
    Machine machine;
    machine.install({});
    const OpenedPrinter printer;
    EXPECT_EQ(addForm(printer, u"Poster", {420000, 594000}), 0u);
    EXPECT_EQ(addForm(printer, u"Booklet cover", {320000, 450000}, FORM_PRINTER), 0u);
    EXPECT_EQ(addForm(printer, u"A banner of our own", {1, 1}), 0u);
    // Names are compared without regard to case, with added forms as well as with the built-in
    // ones.
    EXPECT_EQ(addForm(printer, u"poster", {1, 1}), ERROR_FILE_EXISTS);
    EXPECT_EQ(addForm(printer, u"a4", {210000, 297000}), ERROR_FILE_EXISTS);
    // A device mode has 32 characters for the form name, and one of them is the terminator.
    EXPECT_EQ(addForm(printer, u"A name of thirty-two characters.", {1, 1}), ERROR_INVALID_FORM_NAME);
    EXPECT_EQ(addForm(printer, u"Nothing", {0, 0}), ERROR_INVALID_FORM_SIZE);
    EXPECT_TRUE(DeleteFormW(printer, text(u"A BANNER OF OUR OWN")));
    EXPECT_FALSE(DeleteFormW(printer, text(u"A banner of our own")));
    // Built-in forms cannot be deleted.
    EXPECT_FALSE(DeleteFormW(printer, text(u"Letter")));

    const auto forms = formsOf(printer);
    // 118 built-in forms and the two that are left of the three added ones.
    ASSERT_EQ(forms.count, 120u);
    // The order matters: the built-in form at index i is paper i + 1, so added forms may only
    // follow behind them.
    EXPECT_EQ(utf8(forms[8].pName), "A4");  // paper 9 of a device mode
    EXPECT_EQ(forms[8].Flags, FORM_BUILTIN);
    EXPECT_EQ(forms[8].Size.cy, 297000);
    EXPECT_EQ(utf8(forms[118].pName), "Poster");
    EXPECT_EQ(forms[118].Flags, FORM_USER);
    EXPECT_EQ(forms[118].Size.cx, 420000);
    EXPECT_EQ(forms[118].ImageableArea.bottom, 594000);
    EXPECT_EQ(utf8(forms[119].pName), "Booklet cover");
    EXPECT_EQ(forms[119].Flags, FORM_PRINTER);
}

TEST(Spooler, AddsPrintProcessorsWhoseFileIsInPlace) {
    Machine machine;
    // Joins the names in the order of the enumeration, so the checks below cover order and number
    // at once.
    const auto names = [] {
        const auto processors =
            answerOf<PRINTPROCESSOR_INFO_1W>([](LPBYTE block, DWORD size, LPDWORD needed, LPDWORD returned) {
                return EnumPrintProcessorsW(nullptr, nullptr, 1, block, size, needed, returned);
            });
        std::string list;
        for (DWORD i = 0; i < processors.count; ++i)
            list += utf8(processors[i].pName) + ";";
        return list;
    };
    // The file is not in the folder of the print processors yet, and the failed call must leave
    // the list as it was.
    EXPECT_FALSE(AddPrintProcessorW(nullptr, nullptr, text(u"qirprint.dll"), text(u"qirprint")));
    EXPECT_EQ(names(), "winprint;");
    machine.write("C:\\Windows\\System32\\spool\\prtprocs\\x64\\qirprint.dll", "");
    EXPECT_TRUE(AddPrintProcessorW(nullptr, nullptr, text(u"QIRPRINT.DLL"), text(u"qirprint")));
    EXPECT_EQ(names(), "winprint;qirprint;");
}

TEST(Spooler, FailsWhenItIsToldToOrThePrinterIsGone) {
    Machine machine;
    machine.install({}).install({.name = "Press 8"});
    const OpenedPrinter printer, other(u"Press 8");
    BYTE value = 1;
    // The last argument narrows the failure to one value of one printer; another value, and the
    // same value of another printer, are still stored.
    machine.fail("SetPrinterDataW", ERROR_DISK_FULL, "Press 7\\Settings");
    EXPECT_EQ(SetPrinterDataW(printer, text(u"Settings"), REG_BINARY, &value, 1), ERROR_DISK_FULL);
    EXPECT_EQ(SetPrinterDataW(printer, text(u"Memory"), REG_BINARY, &value, 1), 0u);
    EXPECT_EQ(SetPrinterDataW(other, text(u"Settings"), REG_BINARY, &value, 1), 0u);

    // The handle outlives its printer: it stays open, but calls through it now fail.
    machine.uninstall("Press 7");
    DWORD needed = 0;
    // Reports the deletion even to a caller who only asks for the size.
    EXPECT_FALSE(GetPrinterW(printer, 2, nullptr, 0, &needed));
    EXPECT_EQ(GetLastError(), ERROR_PRINTER_DELETED);
    EXPECT_EQ(SetPrinterDataW(printer, text(u"Memory"), REG_BINARY, &value, 1), ERROR_PRINTER_DELETED);
    EXPECT_EQ(machine.registry(kPrinterKey, "Port"), "");
    EXPECT_FALSE(CloseHandle(printer));  // printers have a closing call of their own
    EXPECT_FALSE(ClosePrinter(INVALID_HANDLE_VALUE));
    EXPECT_EQ(GetLastError(), ERROR_INVALID_HANDLE);
}

TEST(Spooler, ShowsEveryThreadAWholePrinter) {
    Machine machine;
    machine.install({});
    // Reads the record, checks that both fields agree and writes both anew in one call. Since they
    // are only changed together, a difference means that a thread saw a half-written printer.
    const auto move = [](HANDLE printer, const char16_t* place) {
        auto press = information(printer);
        EXPECT_EQ(utf8(press->pLocation), utf8(press->pComment));
        auto* change = reinterpret_cast<PRINTER_INFO_2W*>(press.block.data());
        change->pComment = change->pLocation = text(place);
        EXPECT_TRUE(SetPrinterW(printer, 2, press.block.data(), 0));
    };
    // The places are equally long. Otherwise another thread could change the size between the
    // calls of answerOf, and its checks would fail without any fault in the record.
    move(OpenedPrinter(), u"Hall 0");  // from here on all answers have one size
    std::vector<std::thread> threads;
    for (const char16_t* place : {u"Hall 1", u"Hall 2", u"Hall 3", u"Hall 4"})
        threads.emplace_back([&move, place] {
            const OpenedPrinter printer;
            for (int round = 0; round < 50; ++round)
                move(printer, place);
        });
    for (std::thread& thread : threads)
        thread.join();
}

TEST(Spooler, InstallsTheSamplePrinters) {
    Machine machine;
    machine.install(samplePrinter("QIR-900"));
    const auto driver = driverOf(OpenedPrinter(u"QIR-900"));
    EXPECT_GT(GetFileVersionInfoSizeW(driver->pDriverPath, nullptr), 0u);
    // Read as a plain string, the list of dependent files yields its first name only.
    for (const WCHAR* file : {driver->pDataFile, driver->pConfigFile, driver->pDependentFiles})
        EXPECT_GT(machine.read(utf8(file)).size(), 0u) << utf8(file);
}
