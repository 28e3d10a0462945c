/*
 * Checks where the settings of a job are kept and that no failure, user or other sheet costs
 * anyone what was saved. Where the user may change the printer, OK writes one settings file, in a
 * folder named after the share or else the printer, and new documents follow it. Where not, the
 * document gets a ticket of its own in the temporary folder, and its settings carry the ticket's
 * name. Tests set this through the sheet, then compare nextJob, which prints the document just
 * set, with jobOfAnotherDocument, which starts from the printer's defaults. Failures are armed
 * around single steps and lifted before the result is read.
 */
#include "config/store/printer_access.h"
#include "driver/fail_once.h"
#include "host/job_editor.h"
#include "ids/finishing_page.h"
#include "ids/fonts_page.h"
#include "ids/image_align_page.h"
#include "ids/job_info_page.h"
#include "ids/job_page.h"
#include "ids/summary_page.h"
#include "propertysheets/sheet.h"
#include "ui/pageexceptions/exceptions_desk.h"
#include "ui/pages/job/job_stories.h"

using namespace platform;
using namespace std::chrono;

namespace {

const std::string kTemporaryFolder = "C:\\Users\\operator\\AppData\\Local\\Temp\\";

// A sample printer under another name. The share name decides on the settings folder, and readOnly
// on whether OK writes the printer's file or a ticket.
Printer press(const std::string& name, const std::string& shareName = "", bool readOnly = false) {
    Printer printer = samplePrinter("QIR-900");
    printer.name = name;
    printer.shareName = shareName;
    printer.readOnly = readOnly;
    return printer;
}

void chooseBody(PrintShop& shop, const char* medium) { shop.preferences("Job").choose("Body", medium).press("OK"); }

std::string jobOfAnotherDocument(PrintShop& shop) {
    // The default settings carry nothing that was chosen in the sheet, so a medium that shows up
    // in this job must have come from the printer's saved settings.
    return RenderModule(*shop.module, shop.printer).print(shop.defaultSettings(), u"Flyer").start;
}

// Empty for a document that follows the printer's saved settings.
std::string ticketName(const PrintShop& shop) { return utf8(shop.settings().priv.extension.zuTicketLocation); }

constexpr const char* kNotSaved = "The job settings could not be saved.";

// OK closes the sheet all the same: nobody could leave it otherwise.
void expectOkToSayThatNothingWasSaved(PrintShop& shop) {
    EXPECT_TRUE(says(shop.user.press("OK").dismiss(), kNotSaved));
    EXPECT_FALSE(shop.user.isOpen());
}

void dismissMessages(User& user) {
    // One action can raise several messages in a row, and the sheet takes no further input until
    // the last is gone.
    while (user.isInterrupted())
        user.dismiss();
}

// The call, and the printer's share name.
struct JobSavingWithAFailingCall : testing::TestWithParam<std::tuple<std::string, std::string>> {};

}  // namespace

TEST(JobSaving, ThePrintersNextJobsHaveTheSettings) {
    // At 54 characters this is longer than the 32 that a DEVMODE has for the device name, so the
    // folder cannot be named after that field without losing the end.
    const std::string longName = "The production press on the second floor by the window";
    const struct {
        Printer printer;
        std::string folder;
    } rows[] = {{press("Press 7"), "Press 7"}, {press("Press 7", "Hall 2"), "Hall 2"}, {press(longName), longName}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.folder);
        PrintShop shop(row.printer);
        chooseBody(shop, "Bond");
        EXPECT_TRUE(shop.machine.has(kUsersFolder + row.folder + "\\PSSetting.dsf"));
        EXPECT_TRUE(shop.machine.has(kTemporaryFolder + "currentsetting"));
        // This user may change the printer, so the settings went into the printer's file and the
        // document needs no ticket.
        EXPECT_EQ(ticketName(shop), "");
        EXPECT_TRUE(says(shop.nextJob(), "%QVXBody: (Bond) on"));
        EXPECT_TRUE(says(jobOfAnotherDocument(shop), "%QVXBody: (Bond) on"));
        EXPECT_EQ(shop.preferences("Job").text(IDC_JOB_MEDIA), "Bond");
    }
}

TEST(JobSaving, AllUsersOfASharedPrinterHaveThemAndMayReplaceThem) {
    PrintShop shop(press("Press 7", "Hall 2"));
    chooseBody(shop, "Bond");
    // The medium is shared with everyone, but the number of copies belongs to this document: its
    // own job has 250, and the next user's has 1.
    shop.preferences("Job").choose("Body", "Pink").type("Copies", "250").press("OK");
    EXPECT_TRUE(says(shop.nextJob(), "numcopies(250)"));
    shop.machine.setUser("nightshift");
    for (const char* line : {"%QVXBody: (Pink) on", "numcopies(1)", "%%For: (nightshift)"})
        EXPECT_TRUE(says(jobOfAnotherDocument(shop), line)) << line;
    EXPECT_EQ(shop.preferences("Job").text(IDC_JOB_MEDIA), "Pink");
    shop.user.choose("Body", "Blue").press("OK");
    shop.machine.setUser("operator");
    EXPECT_TRUE(says(jobOfAnotherDocument(shop), "%QVXBody: (Blue) on"));

    // Jobs that are stored or sent bear their own user's name, unless another was typed.
    shop.preferences("Job information").check(IDC_INFO_STORE).check(IDC_INFO_SEND).press("OK");
    for (const std::string user : {"operator", "nightshift"}) {
        shop.machine.setUser(user);
        for (const std::string& line : {"store(" + user + ")", "/Rip/" + user + "/"})
            EXPECT_TRUE(says(jobOfAnotherDocument(shop), line)) << line;
        // Pressing OK with the proposed name must not store it as if it had been typed. Otherwise
        // the operator's name would be fixed by the first round and nightshift would find it in
        // the second.
        EXPECT_EQ(shop.preferences("Job information").text(IDC_INFO_STORE_NAME), user);
        EXPECT_EQ(shop.user.text(IDC_INFO_DESTINATION), user);
        shop.user.press("OK");
    }
    // Only the store name is typed. For the operator it stays "Menus", while the destination,
    // which nobody typed, still follows the user.
    shop.preferences("Job information").type(IDC_INFO_STORE_NAME, "Menus").press("OK");
    shop.machine.setUser("operator");
    for (const char* line : {"store(Menus)", "/Rip/operator/"})
        EXPECT_TRUE(says(jobOfAnotherDocument(shop), line)) << line;
}

TEST(JobSaving, ThoseOfANetworkPrinterLieOnItsServer) {
    PrintShop shop(press("\\\\srv\\Press 7", "Hall 2"));
    const std::string onServer = "\\\\srv\\Quillane Imaging\\QIR-900\\Hall 2\\";
    const std::string delivered = Printer().folder + "\\";
    // These files also bring the folder on the server into being. Without such a folder the
    // settings would be kept on this computer, as the next test shows.
    shop.machine.write(onServer + "Media.cat", shop.machine.read(delivered + "Media.pcf"));
    shop.machine.write(onServer + "Media.def", shop.machine.read(delivered + "Media.def"));

    // A local printer whose name equals the share name of the network printer. Both would use a
    // folder called "Hall 2", and Pink and Bond must not mix.
    shop.machine.install(press("Hall 2"));
    shop.user.openPreferences("Hall 2").choose("Body", "Pink").press("OK");
    chooseBody(shop, "Bond");
    EXPECT_TRUE(shop.machine.has(onServer + "PSSetting.dsf"));
    EXPECT_TRUE(says(shop.nextJob(), "%QVXBody: (Bond) on"));
    EXPECT_EQ(shop.user.openPreferences("Hall 2").text(IDC_JOB_MEDIA), "Pink") << "a printer of this computer";
    shop.user.press("Cancel");
    shop.machine.setUser("nightshift");
    EXPECT_EQ(shop.preferences("Job").text(IDC_JOB_MEDIA), "Bond");
}

TEST(JobSaving, ThoseOfANetworkPrinterLieHereWhileItsServerHasNoFolderForThem) {
    PrintShop shop(press("\\\\srv\\Press 7", "Hall 2"));
    chooseBody(shop, "Bond");
    EXPECT_TRUE(says(jobOfAnotherDocument(shop), "%QVXBody: (Bond) on"));
    EXPECT_EQ(shop.preferences("Job").text(IDC_JOB_MEDIA), "Bond");
    shop.user.press("OK");

    // The same share name on another server. Settings that are kept here for the first server's
    // printer must not be taken for this one's, so it opens with Letter.
    shop.machine.install(press("\\\\other\\Press 7", "Hall 2"));
    EXPECT_EQ(shop.user.openPreferences("\\\\other\\Press 7").text(IDC_JOB_MEDIA), "Letter");
    shop.user.press("Cancel");

    // A server that does not answer may have the folder.
    shop.machine.fail("GetFileAttributesW", ERROR_BAD_NETPATH, "\\\\srv");
    // The settings kept here stand in only when the server is known to have no folder. If it
    // cannot be asked, using them might hide newer ones on the server.
    EXPECT_FALSE(says(jobOfAnotherDocument(shop), "%QVXBody: (Bond) on"));
}

TEST(JobSaving, AUserWhoMayNotChangeThePrinterGetsATicket) {
    PrintShop shop(press("QIR-900", "", true));
    const auto morning = sys_days{2026y / March / 14} + 9h + 5min + 37s + 412ms;
    shop.machine.setClock(morning);
    chooseBody(shop, "Bond");
    const std::string first = ticketName(shop);
    // Month, day, hour, minute and milliseconds, then the thread. The 37 seconds are not part of
    // the name.
    EXPECT_EQ(first, "zuticket_3_14_9_5_412_" + std::to_string(GetCurrentThreadId()));
    EXPECT_TRUE(shop.machine.has(kTemporaryFolder + first));
    EXPECT_FALSE(shop.machine.has(kWorkingFolder + "PSSetting.dsf"));
    EXPECT_TRUE(says(shop.nextJob(), "%QVXBody: (Bond) on"));
    // The ticket belongs to one document. Another one has the printer's settings, which this user
    // could not change.
    EXPECT_TRUE(says(jobOfAnotherDocument(shop), "%QVXBody: (Letter) on"));

    // A job that is still in the queue keeps its own, however soon the next document is set.
    const DriverDevmode queued = shop.settings();
    EXPECT_EQ(shop.reopen("Job").text(IDC_JOB_MEDIA), "Bond");
    shop.user.choose("Body", "Pink").press("OK");
    EXPECT_TRUE(says(shop.nextJob(), "%QVXBody: (Pink) on"));
    EXPECT_TRUE(says(RenderModule(*shop.module, shop.printer).print(queued, u"Menu").start, "%QVXBody: (Bond) on"));
}

TEST(JobSaving, ADocumentLosesItsTicketWhenThePrintersSettingsAreSaved) {
    PrintShop shop;
    DriverDevmode document = shop.defaultSettings();
    // A name left over from earlier. If OK let it stand, the document would follow that ticket
    // instead of the settings just saved for the printer.
    SetFieldText(document.priv.extension.zuTicketLocation, u"zuticket_1_2_3_4_5_6");
    shop.user.openPreferences(shop.printerName(), {.settings = &document.pub}).press("OK");
    EXPECT_EQ(ticketName(shop), "");
}

TEST(JobSaving, PagesKeepTheirMediumWhenTheCatalogueInUseLacksIt) {
    const std::string usual = kUsersFolder + "Hall 2\\Media";
    PrintShop shop(press("Press 7", "Hall 2"));
    shop.preferences("Job");
    shop.machine.write("C:\\Media\\Shop.def", shop.machine.read(usual + ".def"));
    shop.machine.write("C:\\Media\\Shop.cat", CatalogueFile("Shop:Silk\nSilk:5:150:white:plain:2:0:1\n"));
    ExceptionsDesk desk{shop.user.click("Browse").chooseFile("C:\\Media\\Shop.cat").open("Page exceptions")};
    desk.chooseOnly("3..4");
    // The exception is set to Silk while the Shop catalogue is in use. Then the usual one, which
    // has no Silk, is chosen before saving, so the job has to carry the medium's size, weight and
    // colour itself.
    desk.useMedium("Silk").open("Job").click("Browse").chooseFile(usual + ".cat").press("OK");
    const auto expectSilk = [&] {
        for (const char* line : {"%QVXSlip: (Silk) simplex 3..4", "(Silk) 595 842 150 (white)"})
            EXPECT_TRUE(says(jobOfAnotherDocument(shop), line)) << line;
    };
    expectSilk();

    shop.machine.setUser("nightshift");
    // Two rounds, because the first reads what the operator saved, and the second what
    // nightshift's own save has made of it.
    for (const char* copies : {"2", "3"}) {
        shop.preferences("Job").type("Copies", copies).press("OK");
        expectSilk();
    }
}

// Windows gives a user's new documents what their printing preferences were left with.
TEST(JobSaving, ThePreferencesOfAUserWhoMayNotChangeThePrinterAreTheirOwn) {
    for (const std::string share : {"", "Hall 2"}) {
        SCOPED_TRACE(share);
        PrintShop shop(press("Press 7", share, true));
        const RenderModule renderer(*shop.module, shop.printer);
        // Opens the sheet as Windows does for a user's preferences: with the given settings and
        // DM_USER_DEFAULT, so that what OK returns stands for the user's future documents.
        const auto openPreferences = [&](const DriverDevmode& defaults) -> User& {
            return shop.user.openPreferences("Press 7", {.settings = &defaults.pub, .mode = DM_USER_DEFAULT});
        };
        openPreferences(shop.defaultSettings()).choose("Body", "Bond").type("Copies", "5").press("OK");
        DriverDevmode operators = shop.settings();
        operators.pub.dmCopies = 1;  // as applications begin

        shop.machine.setUser("nightshift");
        // The operator's Bond lies in the operator's own preferences. A document that starts from
        // the printer's defaults shows none of it.
        EXPECT_TRUE(says(jobOfAnotherDocument(shop), "%QVXBody: (Letter) on"));
        openPreferences(shop.defaultSettings()).choose("Body", "Pink").press("OK");
        const DriverDevmode nightshifts = shop.settings();

        shop.machine.setUser("operator").setClock(sys_days{2099y / December / 20} + 23h);
        const std::string oldTicket = kTemporaryFolder + "zuticket_1_1_1_1_1_1";
        // Opening the sheet clears an old ticket out of the temporary folder, even if it is then
        // cancelled. What was saved as preferences must outlast this cleaning, so the operator
        // still finds Bond afterwards.
        shop.machine.write(oldTicket, "");
        openPreferences(shop.defaultSettings()).press("Cancel");
        EXPECT_FALSE(shop.machine.has(oldTicket));
        EXPECT_EQ(openPreferences(operators).text(IDC_JOB_MEDIA), "Bond");
        shop.user.press("Cancel");
        for (const char* line : {"%QVXBody: (Bond) on", "numcopies(1)", "%%For: (operator)"})
            EXPECT_TRUE(says(renderer.print(operators, u"Menu").start, line)) << line;
        shop.machine.setUser("nightshift");
        for (const char* line : {"%QVXBody: (Pink) on", "%%For: (nightshift)"})
            EXPECT_TRUE(says(renderer.print(nightshifts, u"Menu").start, line)) << line;
    }
}

TEST(JobSaving, CancelKeepsOnlyWhatWasApplied) {
    PrintShop shop;
    shop.preferences("Job").choose("Body", "Bond").press("Apply");
    // All of this comes after Apply, some of it on another page, and Cancel has to drop it while
    // keeping Bond.
    shop.user.choose("Body", "Pink")
        .check("5 proof sets first")
        .open("Notes")
        .type("Routing", "Bindery")
        .press("Cancel");
    const std::string job = jobOfAnotherDocument(shop);
    EXPECT_TRUE(says(job, "%QVXBody: (Bond) on"));
    EXPECT_FALSE(says(job, "%QVXProofSet") || says(job, "Bindery"));

    shop.preferences("Job").type("Copies", "9").choose("Paper size", "A3").press("Cancel");
    EXPECT_EQ(shop.user.result(), CPSUI_CANCEL);
    EXPECT_TRUE(says(shop.nextJob(), "numcopies(1)"));
    EXPECT_EQ(shop.reopen("Job").text("Paper size"), "Letter");

    // After Apply, applications go on with what they find in their settings.
    shop.user.type("Copies", "12").press("Apply");
    shop.user.type("Copies", "181").choose("Paper size", "A3").click("Two-sided, long edge").press("Cancel");
    // Cancel after Apply reports CPSUI_OK, as the caller would otherwise throw away the applied 12
    // copies. The settings must then hold nothing of what followed: not 181 copies, A3 or
    // two-sided.
    EXPECT_EQ(shop.user.result(), CPSUI_OK);
    EXPECT_EQ(shop.settings().pub.dmPaperSize, DMPAPER_LETTER);
    EXPECT_TRUE(says(shop.nextJob(), "numcopies(12)  staple(none)  fold(none)  simplex"));
}

TEST(JobSaving, AJobOrAnotherSheetOnItsThreadTakesNothingFromAnOpenSheet) {
    PrintShop shop;
    shop.machine.install(press("Press 7"));
    shop.preferences("Job").choose("Body", "Bond");
    // Bond has been chosen but not applied. A job on the same thread must neither see it nor end
    // the open sheet's hold on it.
    EXPECT_TRUE(says(jobOfAnotherDocument(shop), "%QVXBody: (Letter) on"));

    const PrinterHandle otherPrinter = OpenPrinterByName(TEXT("Press 7"));
    DriverDevmode settings = shop.defaultSettings();
    DOCUMENTPROPERTYHEADER request = shop.request(DM_PROMPT, &settings);
    // The handle is declared before the block, so it outlives the other sheet, which uses it until
    // it is closed at the block's end.
    request.hPrinter = otherPrinter.get();
    {
        auto* const open = shop.module->find<decltype(DrvDocumentPropertySheets)>("DrvDocumentPropertySheets");
        const PropertySheet other(open, &request);
        ASSERT_TRUE(other.opened());
        // Applies in the first sheet while the second is open on the same thread. The change has
        // to go to the first sheet's printer.
        shop.user.check("5 proof sets first").press("Apply");
    }
    shop.user.click("Two-sided, long edge").press("OK");
    for (const char* line : {"%QVXBody: (Bond) on", "%QVXProofSet", "duplex(longedge)"})
        EXPECT_TRUE(says(shop.nextJob(), line)) << line;
    // Had the two sheets been confused, the proof sets would have been saved for Press 7.
    EXPECT_FALSE(shop.machine.has(kUsersFolder + "Press 7\\PSSetting.dsf"));
}

TEST(JobSaving, AFullOrFailingDiskCostsNoSavedSettings) {
    for (const Printer& printer : {press("Press 7"), press("Press 7", "Hall 2")}) {
        SCOPED_TRACE(printer.shareName);
        PrintShop shop(printer);
        shop.preferences("Job").choose("Body", "Bond").type(IDC_JOB_SCALING, "80").press("OK");

        // The longer text makes the new file bigger than the old one, so it cannot fit into the
        // space that the old one already has on the full disk.
        shop.preferences("Notes").type("Operator message", "A text that makes the file longer");
        shop.machine.leaveDiskSpace(0);
        expectOkToSayThatNothingWasSaved(shop);
        shop.machine.failNothing();
        EXPECT_EQ(shop.preferences("Job").text(IDC_JOB_SCALING), "80");  // from the end of the file

        // Now the disk has room but writing itself fails. The sheet opened for the check above is
        // still in use here.
        shop.machine.fail("WriteFile", ERROR_DISK_FULL, "PSSetting");
        shop.user.choose("Body", "Pink");
        expectOkToSayThatNothingWasSaved(shop);
        shop.machine.failNothing();
        EXPECT_TRUE(says(shop.nextJob(), "%QVXBody: (Bond) on"));
    }
}

TEST(JobSaving, AJobWhoseTicketFoundNoRoomRunsWithThePrintersSettings) {
    PrintShop shop(press("QIR-900", "", true));
    shop.preferences("Job").choose("Body", "Bond");
    shop.machine.leaveDiskSpace(0);
    expectOkToSayThatNothingWasSaved(shop);
    shop.machine.failNothing();
    // The document has no earlier ticket to fall back on, so it prints on the printer's Letter
    // instead of naming a ticket that was not written.
    EXPECT_TRUE(says(shop.nextJob(), "%QVXBody: (Letter) on"));
}

TEST(JobSaving, ADocumentKeepsItsTicketWhenNoNewOneCanBeWritten) {
    PrintShop shop(press("QIR-900", "", true));
    chooseBody(shop, "Bond");
    // A ticket can fail when it is created and also later, when it is filled. In both cases the
    // settings must go on naming the first one, and the job stays on Bond.
    for (const char* call : {"CreateFileW", "WriteFile"}) {
        shop.reopen("Job").choose("Body", "Pink");
        shop.machine.fail(call, ERROR_DISK_FULL, "zuticket");
        expectOkToSayThatNothingWasSaved(shop);
        shop.machine.failNothing();
        EXPECT_TRUE(says(shop.nextJob(), "%QVXBody: (Bond) on")) << call;
    }
}

// Each such call in turn, from the start of the sheet's controller to the end of OK.
TEST_P(JobSavingWithAFailingCall, CostsNoSavedSettings) {
    const auto& [call, share] = GetParam();
    PrintShop shop(press("Press 7", share));
    ExceptionsDesk desk{shop.preferences("Job").choose("Body", "Bond").open("Page exceptions")};
    desk.chooseOnly("3..4");
    desk.useMedium("Blue").press("OK");
    const std::string job = jobOfAnotherDocument(shop);

    bool hasFailed = true;
    // Each round lets one more call succeed before one fails. std::exchange reads whether the last
    // round met its failure and clears the flag for the next. If three calls are made in all,
    // rounds 0 to 2 fail one each, and round 3 fails none and ends the loop.
    for (int successes = 0; std::exchange(hasFailed, false); ++successes) {
        // Arming the failure inside this call skips the work done before it, so the count begins
        // when the sheet is already opening.
        shop.machine.during("DeletePrinterDataW", "Test", [&, call = call] { failOnce(call, successes, hasFailed); });
        dismissMessages(shop.user.openPreferences(shop.printerName()));
        dismissMessages(shop.user.press("OK"));
        shop.machine.failNothing();
        // If the very first round meets no failure, the named call is not made at all and the test
        // would pass without having tested anything.
        ASSERT_TRUE(hasFailed || successes > 0);
        // The whole job is compared, not just the body, so that a lost page exception shows as
        // well. Nothing was changed in the sheet, so a save that succeeds has to give the same job
        // too.
        ASSERT_EQ(jobOfAnotherDocument(shop), job) << "after " << successes << " that succeeded";
    }
}

// The empty share name keeps the settings in the folder of the printer's own name; "Hall 2" below
// takes the same test through the shared one.
INSTANTIATE_TEST_SUITE_P(OwnPrinter, JobSavingWithAFailingCall,
                         testing::Combine(testing::Values("GetPrinterW", "GetPrivateProfileStringW", "CreateFileW",
                                                          "ReadFile", "WriteFile"),
                                          testing::Values("")));
INSTANTIATE_TEST_SUITE_P(SharedPrinter, JobSavingWithAFailingCall,
                         testing::Combine(testing::Values("ReadFile", "WriteFile"), testing::Values("Hall 2")));

TEST(JobSaving, SettingsThatCouldNotBeReadAreNotOverwritten) {
    for (const Printer& printer : {press("Press 7"), press("Press 7", "Hall 2")}) {
        SCOPED_TRACE(printer.shareName);
        PrintShop shop(printer);
        chooseBody(shop, "Bond");
        // Another program holds the file, so the sheet opens with defaults. The file can be
        // reached again before OK, and only the sheet's memory of the failed reading keeps these
        // defaults from replacing Bond.
        shop.machine.fail("CreateFileW", ERROR_SHARING_VIOLATION, "PSSetting.dsf");
        EXPECT_EQ(shop.preferences("Job").text(IDC_JOB_MEDIA), "Letter");
        shop.machine.failNothing();
        expectOkToSayThatNothingWasSaved(shop);
        EXPECT_TRUE(says(shop.nextJob(), "%QVXBody: (Bond) on"));
    }
}

TEST(JobSaving, EverySaveThatFailsSaysSo) {
    PrintShop shop;
    // Each page needs a change of its own, since only something that is to be saved can fail: a
    // medium, a deleted substitution and then a new watermark.
    User& user = shop.preferences("Job").choose("Body", "Bond").open("Fonts").choose(IDC_FONTS_LIST, 0).click("Delete");
    user.open("Watermarks").click("New").in("New Watermark").type("Text", "DRAFT").press("Add");
    shop.machine.leaveDiskSpace(0).fail("WritePrivateProfileSectionW", ERROR_DISK_FULL);
    shop.machine.fail("SetPrinterDataW", ERROR_DISK_FULL).fail("RegSetValueExW", ERROR_DISK_FULL);
    EXPECT_TRUE(says(user.open("Summary and templates").click("Save as").chooseFile("C:\\Jobs\\Menu").dismiss(),
                     "template could not"));
    // OK reports the failures one after another: the job settings first, then the watermarks, then
    // the fonts. Only when the last is dismissed is the sheet closed.
    EXPECT_TRUE(says(user.press("OK").dismiss(), kNotSaved));
    EXPECT_TRUE(says(user.dismiss(), "watermarks could not be saved"));
    EXPECT_TRUE(says(user.dismiss(), "font substitutions could not be saved"));
    EXPECT_FALSE(user.isOpen());
}

// Two people, a shared printer that neither may change, and one that only its user prints on.
TEST(JobSaving, EachDocumentIsPrintedAsItsUserHasSetIt) {
    PrintShop shop(press("Desk"));
    shop.machine.install(press("Hall press", "Hall 2", true));
    shop.initializePrinter(wide("Hall press"));
    struct Document {
        std::string user, printer, medium, copies;
        DriverDevmode settings = {};
    } documents[] = {{"operator", "Hall press", "Bond", "250"},
                     {"nightshift", "Hall press", "Pink", "3"},
                     {"operator", "Desk", "Blue", "12"}};
    // Every logon moves the clock on by eight hours. The eighth falls on 1 January, so documents
    // set in December are also printed in the new year.
    auto now = sys_days{2026y / December / 29} + 9h + 0min;
    const auto logOn = [&](const std::string& user, minutes later) {
        shop.machine.setUser(user).setClock(now += later);
    };
    const auto print = [&](const std::string& printer, const DriverDevmode& settings) {
        return RenderModule(*shop.module, OpenPrinterByName(wide(printer)).get()).print(settings, u"Menu").start;
    };
    for (Document& document : documents) {
        logOn(document.user, 8h);
        shop.user.openPreferences(document.printer).choose("Body", document.medium).type("Copies", document.copies);
        // The settings are taken once, as an application keeps them with its document, and are not
        // refreshed before printing.
        document.settings = shop.user.press("OK").settings<DriverDevmode>();
    }
    // Each document is printed three times, both twice running and after another user's, so that
    // neither printing it once nor a change of user may use up or replace its settings.
    for (const int index : {2, 0, 1, 1, 2, 0, 0, 1, 2}) {
        const Document& document = documents[index];
        logOn(document.user, 8h);
        const std::string job = print(document.printer, document.settings);
        for (const std::string& line : {"%QVXBody: (" + document.medium + ") on", "numcopies(" + document.copies + ")",
                                        "%%For: (" + document.user + ")"})
            EXPECT_TRUE(says(job, line)) << document.printer << ": " << line;
        // What the two users set for their own documents must not become the default of the
        // printer that neither may change.
        for (const char* line : {"numcopies(1)", "%QVXBody: (Letter) on"})
            EXPECT_TRUE(says(print("Hall press", shop.defaultSettings()), line)) << line;
        EXPECT_TRUE(says(print("Desk", shop.defaultSettings()), "numcopies(1)"));
    }
}

// It would be printed without its ticket, without the last of its chapters, with images shifted the wrong way, or with
// the sides of other pages.
TEST(JobSaving, AJobForWhichThePrinterHasNoRoomCanStillBeChanged) {
    PrintShop shop;
    chooseBody(shop, "Bond");
    // Builds a template with changes on the odd pages only. The gaps keep neighbouring ranges from
    // being joined into one, so 6000 pages give 3000 exceptions. The settings are saved as a
    // ticket, copied to the jobs folder and opened like a template of the user's.
    const auto open = [&](LONG lastPage, auto change) -> User& {
        DriverDevmode settings = shop.defaultSettings();
        JobEditor editor(shop.printer, settings);
        for (LONG page = 1; page <= lastPage; page += 2)
            change(editor, PageSpan{page, page});
        editor.saveAsTicket(u"ticket");
        shop.machine.write("C:\\Jobs\\long", shop.machine.read(kTemporaryFolder + "ticket"));
        return shop.preferences("Summary and templates").click("Open...").chooseFile("C:\\Jobs\\long");
    };
    open(6000, [](JobEditor& editor, PageSpan page) { editor.useMedium(page, u"Blue"); });
    const std::string refusal = shop.user.press("OK").dismiss();
    EXPECT_TRUE(says(refusal, "no room for so many page exceptions"));
    EXPECT_TRUE(says(refusal, "an end, such as 12..500"));
    // Unlike a failed save, this refusal leaves the sheet open, so the user can still choose other
    // settings. Applying the default ones makes OK work again.
    EXPECT_EQ(shop.user.page(), "Summary and templates");
    shop.user.choose(IDC_TEMPLATE_LIST, "Default settings").click(IDC_TEMPLATE_APPLY).press("OK");
    EXPECT_TRUE(says(shop.nextJob(), "%QVXBody: (Letter) on"));

    open(600, [](JobEditor&, PageSpan page) { UiSetPageRangeFeatureSimple(page, PageFeature::chapterStart, 1); });
    EXPECT_TRUE(says(shop.user.press("OK").dismiss(), "no room for so many chapter starts"));
    shop.user.press("Cancel");

    open(900, [](JobEditor& editor, PageSpan page) {
        editor.useMedium(page, u"Tabloid");
        UiSetShiftRange({1, 900}, {.offsets{18, 36, 18, 36}});
    });
    EXPECT_TRUE(says(shop.user.press("OK").dismiss(), "no room for the image shifts"));
    shop.user.press("Cancel");

    open(1900, [](JobEditor& editor, PageSpan page) {
        // One medium for all pages is enough here and is set in the first round only; the 950
        // ranges of sides are what takes up the room.
        if (page.firstPage == 1) editor.useMedium({1, 1900}, u"Blue");
        editor.useSides(page, Sides::longEdge);
    });
    EXPECT_TRUE(says(shop.user.press("OK").dismiss(), "no room for the sides"));
    shop.user.press("Cancel");
    // The three refused templates were cancelled, and the printer still has the default settings
    // that were saved after the first.
    EXPECT_TRUE(says(shop.nextJob(), "%QVXBody: (Letter) on"));

    shop.machine.write("C:\\Jobs\\insertion", std::string(90000, '%'));
    shop.preferences("Job information").check("Insert a file").type("File", "C:\\Jobs\\insertion");
    EXPECT_TRUE(says(shop.user.press("OK").dismiss(), "such a long inserted file"));
}

TEST(JobSaving, AJobNeedsRoomForTheNamesOfColleagues) {
    constexpr char kInsertion[] = "C:\\Jobs\\insertion";
    constexpr size_t kLargestTicket = 72000;
    PrintShop shop;
    shop.machine.write(kInsertion, "%");
    shop.preferences("Job information").check("Insert a file").type("File", kInsertion).press("OK");
    constexpr size_t kForLongTitle = 80;  // and for more copies
    // The job already holds one byte of insertion, so filling the file with this many brings it to
    // about 71,919 bytes, 81 below the limit.
    const size_t room = kLargestTicket - kForLongTitle - shop.nextJob().size();

    shop.machine.write(kInsertion, std::string(room, '%'));  // enough for the operator alone
    EXPECT_TRUE(says(shop.nextJob(), "%%For: (operator)"));
    // The job fits for the operator, as just printed, but a colleague with a longer name would
    // push it over the limit. OK therefore refuses it in advance.
    EXPECT_TRUE(says(shop.preferences("Job").press("OK").dismiss(), "such a long inserted file"));
    shop.user.press("Cancel");

    // With 500 bytes more to spare OK accepts the job, and it still prints for a user whose name
    // has 120 characters.
    shop.machine.write(kInsertion, std::string(room - 500, '%'));
    shop.preferences("Job").press("OK");
    const std::string longName(120, 'n');
    shop.machine.setUser(longName);
    EXPECT_TRUE(says(shop.nextJob(), "%%For: (" + longName));
}

TEST(JobSaving, AUsersOldFileNeverReplacesTheSharedOne) {
    PrintShop shop(press("Press 7", "Hall 2"));
    chooseBody(shop, "Bond");
    shop.machine.setUser("nightshift");
    // The shared settings are now Pink, while the operator was the one who last saved Bond. Bond
    // must not come back from there.
    chooseBody(shop, "Pink");

    shop.machine.setUser("operator");
    SetFileAttributesW(wide(kUsersFolder + "Hall 2\\PSSetting.dsf").c_str(), FILE_ATTRIBUTE_READONLY);
    shop.preferences("Job").choose("Body", "Blue");
    expectOkToSayThatNothingWasSaved(shop);
    EXPECT_TRUE(says(shop.nextJob(), "%QVXBody: (Pink) on"));

    SetFileAttributesW(wide(kUsersFolder + "Hall 2\\PSSetting.dsf").c_str(), FILE_ATTRIBUTE_NORMAL);
    bool hasFailed = true;
    for (int successes = 0; std::exchange(hasFailed, false); ++successes) {
        shop.preferences("Job").choose("Body", "Blue");
        // Armed only after the sheet is open, so that the failures strike the calls that OK makes.
        // The path singles out the file below the user's own Local folder. The job may then be
        // Pink or Blue, but never the outdated Bond.
        failOnce("CreateFileW", successes, hasFailed, u"Local\\Quillane Imaging\\QIR-900\\Hall 2\\PSSetting");
        dismissMessages(shop.user.press("OK"));
        shop.machine.failNothing();
        EXPECT_FALSE(says(shop.nextJob(), "%QVXBody: (Bond) on")) << "after " << successes << " that succeeded";
    }
}

// The job page saves before the others are applied, and Enter leaves the focus in the edit.
TEST(JobSaving, WhatWasTypedLastIsSavedWhenEnterClosesTheSheet) {
    PrintShop shop;
    shop.preferences("Job").type("Copies", "12\n");
    EXPECT_TRUE(says(shop.nextJob(), "numcopies(12)"));
    shop.reopen("Notes").type("Routing", "Bindery\n");
    EXPECT_TRUE(says(shop.nextJob(), "%%Routing: (Bindery)"));
    shop.reopen("Job information").check(IDC_INFO_STORE).type(IDC_INFO_STORE_NAME, "Menus\n");
    EXPECT_TRUE(says(shop.nextJob(), "Menus"));
    shop.reopen("Finishing").check(IDC_PUNCH_ON).type(IDC_PUNCH_NUMBER, "65\n");
    EXPECT_EQ(shop.reopen("Finishing").text(IDC_PUNCH_NUMBER), "65");
    // The sheet that was reopened to check the punch is still open, so this goes on in it.
    shop.user.open("Image").check(IDC_ALIGN_ON).type(IDC_ALIGN_FRONT_X, "0.25\n");
    EXPECT_EQ(shop.reopen("Image").text(IDC_ALIGN_FRONT_X), "0.25");
}

// The message takes the focus from the page in front, which has been applied by then, and gives it back.
TEST(JobSaving, AMessageOfALaterPageDoesNotCostTheDocumentItsSettings) {
    for (const auto& [page, edit] : {std::pair{"Job", "Copies"}, {"Notes", "Routing"}}) {
        SCOPED_TRACE(page);
        PrintShop shop;
        // The deleted substitution gives the Fonts page something to save, so that its failure
        // raises the message while OK is being carried out.
        shop.preferences("Job").choose("Paper size", "A3").open("Fonts").choose(IDC_FONTS_LIST, 0).click("Delete");
        shop.machine.fail("SetPrinterDataW", ERROR_DISK_FULL).fail("RegSetValueExW", ERROR_DISK_FULL);
        // The text has to suit both edits, as a number of copies and as a routing note. Enter
        // starts OK with the focus still in the edit, which is the situation to be tested.
        shop.user.open(page).type(edit, "4\n").dismiss();
        EXPECT_EQ(shop.user.result(), CPSUI_OK);
        // The paper size was applied before the message came up, and the focus returning to the
        // page must not undo it.
        EXPECT_EQ(shop.settings().pub.dmPaperSize, DMPAPER_A3);
    }
}
