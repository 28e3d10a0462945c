// Windows renders jobs in a service, always for XPS printers and for others with the "advanced printing features". That
// has an environment and folders of its own.
#include "driver/fail_once.h"
#include "files/path.h"
#include "ui/pages/job/job_stories.h"

using namespace platform;

namespace {

// Belongs to the user that the tests pass to setUser(); the two names have to agree.
const std::string kLocalData = "C:\\Users\\nightshift\\AppData\\Local\\";

struct Connection {
    const char* name;
    const char* share;
};

// The thread object lives until the job has been returned, so the whole job is made as a service
// would make it, while the settings before it are made as the user.
std::string jobInAService(PrintShop& shop) {
    const ServiceThread service;
    return shop.nextJob();
}

// The folder goes into the registry text as it stands, where a backslash is an escape character.
// Callers have to pass each backslash doubled.
void setTemporaryFolder(PrintShop& shop, const std::string& variable, const std::string& folder) {
    shop.machine.setRegistry("[HKCU\\Environment]\n\"" + variable + "\"=\"" + folder + "\"\n");
}

}  // namespace

TEST(JobOfAService, IsPrintedAsItsSheetWasSet) {
    for (const char* sample : {"QIR-900", "QIR-900-PCL", "QIR-900-XPS"})
        for (const auto& [name, share] : {Connection{"Press 7", ""}, {"Press 7", "Hall 2"}, {"\\\\srv\\Press 7", ""}})
            for (const bool readOnly : {false, true}) {
                SCOPED_TRACE(std::string(sample) + ", " + name + ", " + share + (readOnly ? ", read-only" : ""));
                Printer printer = samplePrinter(sample);
                printer.name = name;
                printer.shareName = share;
                printer.readOnly = readOnly;
                // A new shop for each of the 18 combinations, so that no job can find settings
                // left by another.
                PrintShop shop(printer);
                shop.machine.setUser("nightshift");
                shop.preferences("Job").choose("Body", "Pink").press("OK");
                EXPECT_TRUE(says(jobInAService(shop), "%QVXBody: (Pink) on"));

                const DriverDevmode defaults = shop.defaultSettings();
                // The second round starts from the defaults and sets the user's own defaults. Its
                // "Bond" must win over the "Pink" that was saved before.
                shop.user.openPreferences(name, {.settings = &defaults.pub, .mode = DM_USER_DEFAULT});
                shop.user.choose("Body", "Bond").press("OK");
                EXPECT_TRUE(says(jobInAService(shop), "%QVXBody: (Bond) on"));
                EXPECT_FALSE(shop.machine.has("C:\\Windows\\Quillane Imaging"));
            }
}

// Windows gives programs the short names of this folder.
TEST(JobOfAService, FindsATemporaryFolderThatTheUserHasChosen) {
    Printer printer = samplePrinter("QIR-900-XPS");
    printer.readOnly = true;
    PrintShop shop(printer);
    // Writing a file creates both folders before the variable points to them.
    shop.machine.write("C:\\Work of today\\Temporary files\\note", "");
    const std::string shortNames =
        "C:\\\\" + utf8(shortName(u"Work of today")) + "\\\\" + utf8(shortName(u"Temporary files"));
    setTemporaryFolder(shop, "TMP", shortNames);
    shop.preferences("Job").choose("Body", "Pink").press("OK");
    // The settings were saved under the short names. The service then gets the long names, once
    // with backslashes and once with slashes and one at the end, and must still arrive at the same
    // folder.
    for (const char* folder : {"C:\\\\Work of today\\\\Temporary files", "C:/Work of today/Temporary files/"}) {
        setTemporaryFolder(shop, "TMP", folder);
        EXPECT_TRUE(says(jobInAService(shop), "%QVXBody: (Pink) on")) << folder;
    }
}

TEST(JobOfAService, TellsItsUserWhatItHasNotFound) {
    PrintShop shop(samplePrinter("QIR-900-XPS"));
    shop.machine.setUser("nightshift");
    DriverDevmode settings = shop.defaultSettings();
    // Written straight into the devmode, without going through the pages.
    SetFieldText(settings.priv.extension.zuTicketLocation, u"zuticket_gone");
    RenderModule(*shop.module, shop.printer).print(settings, u"Menu");
    EXPECT_TRUE(says(shop.machine.read(kLocalData + "Temp\\palLog.txt"), "zuticket_gone"));
}

// The service's own folders would have none of the user's settings.
TEST(JobOfAService, IsPrintedAsItWasSetOrSomebodyIsToldWhenTheUsersFoldersAreNotKnown) {
    const std::string logs[] = {kLocalData + "Temp\\palLog.txt", "C:\\Windows\\Temp\\palLog.txt"};
    PrintShop shop(samplePrinter("QIR-900-XPS"));
    shop.machine.setUser("nightshift");
    shop.preferences("Job").choose("Body", "Pink").press("OK");
    for (const char* call : {"OpenThreadToken", "ExpandEnvironmentStringsForUserW"}) {
        bool hasFailed = true;
        // Lets the call fail at its first use, then its second, and so on. The flag is cleared
        // before each pass and set again when the failure happens. With three uses, passes 0 to 2
        // fail, pass 3 does not, and the loop ends.
        for (int successes = 0; std::exchange(hasFailed, false); ++successes) {
            SCOPED_TRACE(std::string(call) + " fails after " + std::to_string(successes));
            // Emptied so that a message from an earlier pass cannot count for this one.
            for (const std::string& log : logs)
                shop.machine.write(log, "");
            failOnce(call, successes, hasFailed);
            std::string job, failure;
            try {
                job = jobInAService(shop);
            } catch (const std::runtime_error& refusal) {
                failure = refusal.what();
            }
            // Must come before the logs are read, or a failure still waiting could strike outside
            // the job.
            shop.machine.failNothing();
            const std::string told = failure + shop.machine.read(logs[0]) + shop.machine.read(logs[1]);
            // Either the job has the user's setting or there is some message, as an exception or
            // in one of the logs. A job with other settings and no word about it fails.
            EXPECT_TRUE(says(job, "%QVXBody: (Pink) on") || !told.empty());
        }
        EXPECT_FALSE(shop.machine.has("C:\\Windows\\Quillane Imaging") ||
                     shop.machine.has("C:\\Users\\Quillane Imaging"));
    }
}
