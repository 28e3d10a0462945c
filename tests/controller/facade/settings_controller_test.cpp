/*
 * Follows a controller from its creation for a printer to its end and checks which folders, data
 * files and settings it ends up with. A local printer works in a folder of the user, a shared one
 * also in a folder common to all users, and a network printer reads from its server. The fixture
 * installs a simulated printer, starts the controller for it and saves settings under chosen
 * paths. The number of copies serves as a mark: the value found after a start tells which settings
 * file was loaded. The last two tests look at the folder names and the file copy on their own.
 */
#include "controller/facade/settings_controller.h"

#include <gtest/gtest.h>

#include "config/store/printer_access.h"
#include "controller/facade/job_settings.h"
#include "controller/facade/job_ticket.h"
#include "controller/facade/media_catalogue.h"
#include "controller/facade/settings_files.h"
#include "controller/facade/working_folders.h"
#include "testing/machine.h"

using namespace platform;

namespace {

const std::string kDriver = "C:\\Windows\\System32\\spool\\drivers\\x64\\3\\";
const std::string kTemp = "C:\\Users\\operator\\AppData\\Local\\Temp\\";
const std::string kUser = "C:\\Users\\operator\\AppData\\Local\\Quillane Imaging\\QIR-900\\";
const std::string kCommon = "C:\\ProgramData\\Quillane Imaging\\QIR-900\\";

struct ControllerStart : testing::Test {
    // The controller outlives a test unless it is deleted, and the next UiCreateController would
    // then leave it in place.
    ~ControllerStart() override { UiDeleteController(); }

    // Moves the handle and the configuration to the printer just installed, so a following start
    // works for that one. Printers installed before it stay on the machine.
    void install(const std::string& name, const std::string& shareName = "", bool readOnly = false) {
        Printer sample = samplePrinter("QIR-900");
        sample.name = name;
        sample.shareName = shareName;
        sample.readOnly = readOnly;
        machine.install(sample);
        PRINTER_DEFAULTSW access = {nullptr, nullptr, PRINTER_ACCESS_USE};
        OpenPrinterW(wide(name).data(), printer.out(), &access);
        configuration.reset(ConfigCreate(printer.get(), ConfigModeSheets));
    }
    void start(bool isPcl = false) {
        // Creating does nothing while a controller exists, so the old one has to go first.
        UiDeleteController();
        UiCreateController(printer.get(), 9, isPcl);
    }
    // Needs a running controller, and leaves path as the place for later saves too.
    void save(DWORD copies, const std::string& path) {
        ASSERT_EQ(UiSetFeature(Setting::copies, copies), 0);
        UiSetPreferencePath(wide(path));
        ASSERT_EQ(UiSavePreferences(), 0);
    }
    // Ask this only of a file that exists: for a missing one GetFileAttributesW returns a value
    // with all bits set, which would read as true.
    bool isReadOnly(const std::string& path) {
        return GetFileAttributesW(wide(path).c_str()) & FILE_ATTRIBUTE_READONLY;
    }
    void protect(const std::string& path) { SetFileAttributesW(wide(path).c_str(), FILE_ATTRIBUTE_READONLY); }

    // Declared first and so destroyed last, after the configuration and the printer handle that
    // depend on it.
    Machine machine;
    PrinterHandle printer;
    DriverDevmode settings = {};
    OwnedConfiguration configuration;
};

// The folder must exist and end in a backslash. FindFirstFileW already delivers an entry, so the
// loop counts before it asks for the next; the entries for the folder itself and its parent are
// directories and fall out.
int filesIn(const std::string& folder) {
    WIN32_FIND_DATAW entry;
    const FindHandle search(FindFirstFileW(wide(folder + "*").c_str(), &entry));
    int count = 0;
    do
        count += !(entry.dwFileAttributes & FILE_ATTRIBUTE_DIRECTORY);
    while (FindNextFileW(search.get(), &entry));
    return count;
}

}  // namespace

TEST_F(ControllerStart, GivesTheUserOfALocalPrinterCopiesOfTheDataFiles) {
    install("Office");
    protect(kDriver + "Media.pcf");
    // The source is read-only and open to Users for reading only. The copies must take over
    // neither: they are writable and have the access list of the temporary folder.
    machine.setAccessList(kTemp, "operator change").setAccessList(kDriver + "Media.pcf", "Users read");
    start();
    const std::string working = kUser + "Office\\";
    EXPECT_EQ(UiGetControllerInitStatus(), 0);
    EXPECT_EQ(UiGetMediaCount(), 16);
    EXPECT_EQ(UiGetBuildString(), "1.0.0");
    EXPECT_EQ(utf8(UiGetCataloguePath()), working + "Media.cat");
    EXPECT_EQ(utf8(UiGetUserDefinedMediaPath()), working);
    EXPECT_EQ(utf8(UiGetPreferenceAlternatePath()), working + "PSSetting.dsf");
    EXPECT_EQ(filesIn(working), 4);
    EXPECT_FALSE(machine.has(kCommon));
    EXPECT_FALSE(isReadOnly(working + "Media.cat"));
    EXPECT_EQ(machine.accessList(working + "Media.cat"), "operator change");

    // For a local printer a data file that is already in the working folder is kept on the next
    // start, with its content and its read-only flag.
    machine.write(working + "Media.atr", "the user's own");
    protect(working + "Media.atr");
    save(5, working + "PSSetting.dsf");
    start();
    EXPECT_EQ(UiGetFeature(Setting::copies), 5);
    EXPECT_EQ(machine.read(working + "Media.atr"), "the user's own");
    EXPECT_TRUE(isReadOnly(working + "Media.atr"));

    // Length 2 in four bytes, then two UTF-16 units. The file belongs to PCL, so the controller
    // running for PostScript does not report it.
    machine.write(working + "PCLUserDefinedPath", std::string("2\0\0\0x\0\0\0", 8));
    EXPECT_FALSE(UiGetRememberedCataloguePath());
    start(true);
    EXPECT_TRUE(UiGetRememberedCataloguePath());
    // The 5 was saved in the PostScript settings; a PCL controller has a settings file of its own
    // and starts with the default.
    EXPECT_EQ(UiGetFeature(Setting::copies), 1);
    EXPECT_EQ(utf8(UiGetPreferenceAlternatePath()), working + "PCLSetting.dsf");
}

TEST_F(ControllerStart, HasAllUsersOfASharedPrinterWorkWithTheSameFiles) {
    install("Office", "Prod");
    start();
    const std::string working = kUser + "Prod\\", shared = kCommon + "Prod\\";
    EXPECT_EQ(utf8(UiGetCataloguePath()), shared + "Media.cat");
    EXPECT_EQ(filesIn(working), 4);
    EXPECT_EQ(filesIn(shared), 4);

    // Two marks: 5 in the common folder and 6 in the user's. The common settings are loaded, while
    // the alternate path still names the user's file.
    save(5, shared + "PSSetting.dsf");
    save(6, working + "PSSetting.dsf");
    machine.write(shared + "Media.atr", "changed for all");
    machine.write(working + "Media.cat", "old").write(working + "Media.def", "old");
    // For a shared printer the common files are copied over the user's at each start, even over a
    // read-only one.
    protect(working + "Media.atr");
    start();
    EXPECT_EQ(UiGetFeature(Setting::copies), 5);
    EXPECT_EQ(utf8(UiGetPreferenceAlternatePath()), working + "PSSetting.dsf");
    EXPECT_EQ(machine.read(working + "Media.atr"), "changed for all");
    // Compared as a truth value, so that a difference prints the file's name and not two whole
    // files.
    for (const char* name : {"Media.cat", "Media.def"})
        EXPECT_TRUE(machine.read(working + name) == machine.read(shared + name)) << name;

    // Without the common folder the controller falls back on the user's copies. The 6 shows that
    // the start before did not replace the user's settings along with the data files.
    machine.fail("SHGetSpecialFolderPathW", ERROR_ACCESS_DENIED);
    start();
    EXPECT_EQ(utf8(UiGetCataloguePath()), working + "Media.cat");
    EXPECT_EQ(UiGetFeature(Setting::copies), 6);
}

TEST_F(ControllerStart, LetsOnlyThoseReplaceSharedFilesWhoMayChangeThePrinter) {
    install("Office", "Prod");
    start();
    install("Locked", "Exam", true);
    start();
    // Both folders let users add files and change what they created. Only where the user may
    // change the printer do Users also get the right to change files of others.
    EXPECT_EQ(machine.accessList(kCommon + "Prod"), "Users change, Creator change, Users add");
    EXPECT_EQ(machine.accessList(kCommon + "Exam"), "Creator change, Users add");
}

TEST_F(ControllerStart, TakesTheFilesOfANetworkPrinterFromItsServer) {
    install("\\\\srv\\Office", "q1");
    // Backslashes in the printer's name become dashes in the user's folder, so \\srv\Office gives
    // --srv-Office, while the folder on the server goes by the share name q1.
    const std::string working = kUser + "--srv-Office\\", server = "\\\\srv\\Quillane Imaging\\QIR-900\\q1\\";
    machine.write(server + "Media.cat", machine.read(kDriver + "Media.pcf"));
    machine.write(server + "Media.def", machine.read(kDriver + "Media.def"));
    start();
    save(5, server + "PSSetting.dsf");
    start();
    EXPECT_EQ(UiGetMediaCount(), 16);
    EXPECT_EQ(UiGetFeature(Setting::copies), 5);
    EXPECT_EQ(utf8(UiGetCataloguePath()), server + "Media.cat");
    EXPECT_EQ(utf8(UiGetPreferenceAlternatePath()), working + "PSSetting.dsf");
    // The server's folder holds three files by now, the saved settings among them, yet only two
    // are in the working folder.
    EXPECT_EQ(filesIn(working), 2);
    EXPECT_FALSE(machine.has(kCommon));
}

TEST_F(ControllerStart, TakesOverWhatAUserHadInAConnectionsFormerFolder) {
    // This local printer has the same folder as the former one of the connection \\srv\Desk. The
    // chosen catalogue there may be the local printer's, so it is not taken over; tickets and
    // templates are. Hall has no local namesake, and all three files move.
    install("Desk");
    for (const char* share : {"Desk", "Hall"}) {
        const std::string former = kUser + share + "\\";
        machine.write(former + "defaults_1", "ticket").write(former + "PSUserDefinedPath", "choice");
        machine.write(former + "userTemplateList", "templates");
        install(std::string("\\\\srv\\") + share);
        machine.write("\\\\srv\\Quillane Imaging\\QIR-900\\" + std::string(share) + "\\Media.cat", "");
        start();
        const std::string working = kUser + "--srv-" + share + "\\";
        EXPECT_EQ(machine.read(working + "defaults_1"), "ticket");
        EXPECT_EQ(machine.read(working + "userTemplateList"), "templates");
        EXPECT_EQ(machine.has(working + "PSUserDefinedPath"), share == std::string("Hall")) << "of the local printer";
    }
}

TEST_F(ControllerStart, LeavesAControllerThatExistsAsItIs) {
    install("Office");
    start();
    install("Other");
    // Called directly, because start would delete the controller first.
    UiCreateController(printer.get(), 9, false);
    EXPECT_EQ(utf8(UiGetUserDefinedMediaPath()), kUser + "Office\\");
    EXPECT_FALSE(machine.has(kUser + "Other"));
}

TEST_F(ControllerStart, FailsWithoutTheSpoolersRecordsAndRemembersThat) {
    install("Office");
    for (const char* call : {"GetPrinterDriverW", "GetPrinterW"}) {
        // Earlier faults are lifted first, so each round fails in one call only.
        machine.failNothing().fail(call, ERROR_ACCESS_DENIED);
        start();
        EXPECT_FALSE(UiHasController()) << call;
    }
    // The printer's records are read before any folder is made, so a failed start leaves nothing
    // behind.
    EXPECT_FALSE(machine.has(kUser));
    machine.failNothing();
    start();
    EXPECT_TRUE(UiHasController());
    // The status keeps the earlier failure although this start went well.
    EXPECT_EQ(UiGetControllerInitStatus(), -1);
}

TEST_F(ControllerStart, CutsLongBrandingNames) {
    install("Office");
    // The company name is cut to 31 characters and the short name to 63, one less than the 64
    // given here. Both become folder names.
    machine.write(kDriver + "QIR-900.INI",
                  "[BrandingStrings]\nCompanyName=" + std::string(400, 'c') + "\nShortName=" + std::string(64, 's'));
    start();
    EXPECT_EQ(utf8(UiGetUserDefinedMediaPath()), "C:\\Users\\operator\\AppData\\Local\\" + std::string(31, 'c') + "\\" +
                                                     std::string(63, 's') + "\\Office\\");
}

TEST_F(ControllerStart, AfterAJobOfTheSheetBringsItsSettingsBack) {
    install("Office");
    start();
    // Saved with 9 and then changed to 5, so the two files hold different marks: ticket has 9,
    // tempsetting has 5.
    save(9, kTemp + "ticket");
    ASSERT_EQ(UiSetFeature(Setting::copies, 5), 0);
    UiSaveTempSettingsAndDeleteController();
    EXPECT_FALSE(UiHasController());
    EXPECT_TRUE(machine.has(kTemp + "tempsetting"));
    UiStartControllerForDocument(*configuration, settings);
    EXPECT_EQ(UiGetFeature(Setting::copies), 5);

    // Starting for a document needs the old controller gone. This writes 5 to tempsetting once
    // more, and the 9 below shows that a ticket named in the document's settings goes before it.
    // The name is looked up in the temporary folder.
    UiSaveTempSettingsAndDeleteController();
    SetFieldText(settings.priv.extension.zuTicketLocation, u"ticket");
    UiStartControllerForDocument(*configuration, settings);
    EXPECT_EQ(UiGetFeature(Setting::copies), 9);

    // The path of the last save is still set when the temporary folder cannot be found. The
    // temporary settings must then not end up in that file, which is why its content is compared
    // before and after.
    save(2, kTemp + "saved last");
    const std::string saved = machine.read(kTemp + "saved last");
    ASSERT_EQ(UiSetFeature(Setting::copies, 3), 0);
    machine.fail("GetTempPathW", ERROR_ACCESS_DENIED);
    UiSaveTempSettingsAndDeleteController();
    EXPECT_EQ(machine.read(kTemp + "saved last"), saved);
}

TEST_F(ControllerStart, AfterASaveThatFailedTakesThePrintersSettingsAndNotThoseOfAnEarlierSheet) {
    install("Office");
    start();
    // Three outcomes can be told apart: 2 are the printer's settings, 9 those left by an earlier
    // sheet, and 1 would be the default. The failed write must not let the old tempsetting pass
    // for the current one.
    save(2, kUser + "Office\\PSSetting.dsf");
    save(9, kTemp + "tempsetting");
    machine.fail("WriteFile", ERROR_DISK_FULL);
    UiSaveTempSettingsAndDeleteController();
    machine.failNothing();
    UiStartControllerForDocument(*configuration, settings);
    EXPECT_EQ(UiGetFeature(Setting::copies), 2);
}

TEST(WorkingFolders, LieBesideTheTemporaryFolderAndStayThere) {
    Machine machine;
    // Writing a file creates C:\Work\Temp, the temporary folder of the first row.
    machine.write("C:\\Work\\Temp\\file", "");
    const struct {
        const char* temporary;
        const WCHAR* printer;
        const char* working;
    } rows[] = {
        {"C:\\\\Work\\\\Temp", u"A/B", "C:\\Work\\Firm\\Press\\A-B"},
        {"C:\\\\Work", u"Which? ", "C:\\Firm\\Press\\Which"},
        {"C:\\\\", u"...", "C:\\Firm\\Press\\_"},
    };
    for (const auto& row : rows) {
        machine.setRegistry("[HKCU\\Environment]\n\"TMP\"=\"" + std::string(row.temporary) + "\"");
        EXPECT_EQ(utf8(UiMakeWorkingFolders({u"Firm", u"Press", row.printer, u"", false}).working), row.working);
        EXPECT_TRUE(machine.has(row.working));
    }
    machine.fail("GetTempPathW", ERROR_ACCESS_DENIED);
    // Without a temporary folder there is no working folder, but the common one does not depend on
    // it and is still made.
    const WorkingFolders folders = UiMakeWorkingFolders({u"Firm", u"Press", u"Office", u"Hall", true});
    EXPECT_EQ(utf8(folders.user + u"|" + folders.working + u"|" + folders.shared),
              "c:||C:\\ProgramData\\Firm\\Press\\Hall\\");
    // The upper folder keeps the access list it inherits, as it does not belong to this printer
    // alone.
    EXPECT_EQ(machine.accessList("C:\\ProgramData\\Firm"), machine.accessList("C:\\ProgramData"));
}

TEST(DataFileCopy, ThatFailsLeavesTheOldFileAndNothingElse) {
    Machine machine;
    machine.write("C:\\from\\file", "the new content").write("C:\\to\\file", "old");
    // Windows refuses to delete a read-only file, so a half-finished copy that took over this flag
    // has to be cleared away with that in mind.
    SetFileAttributesW(u"C:\\from\\file", FILE_ATTRIBUTE_READONLY);
    const auto copy = [&] {
        UiCopyDataFile(u"C:\\to\\", u"C:\\from\\", u"file", {.overwrite = true, .writable = false});
        // Lifted before the folder is searched, so that the fault can only touch the copy.
        machine.failNothing();
        EXPECT_EQ(filesIn("C:\\to\\"), 1);
        return machine.read("C:\\to\\file");
    };
    // The new content goes to a temporary file that is then moved over the target, so a failure in
    // any of the three steps leaves the old file whole.
    for (const char* call : {"GetTempFileNameW", "CopyFileW", "MoveFileExW"}) {
        machine.fail(call, ERROR_ACCESS_DENIED);
        EXPECT_EQ(copy(), "old") << call;
    }
    // Too little for the 15 characters of the new file.
    machine.leaveDiskSpace(4);
    EXPECT_EQ(copy(), "old");

    machine.fail("GetFileAttributesW", ERROR_ACCESS_DENIED, "to\\file");  // it seems not to be there
    // Without the overwrite option the existing file must survive even when the check for it
    // fails, so the final move has to refuse as well.
    UiCopyDataFile(u"C:\\to\\", u"C:\\from\\", u"file");
    EXPECT_EQ(machine.failNothing().read("C:\\to\\file"), "old");

    EXPECT_EQ(copy(), "the new content");
    // With writable off the copy keeps the read-only flag of its source.
    EXPECT_TRUE(GetFileAttributesW(u"C:\\to\\file") & FILE_ATTRIBUTE_READONLY);
}
