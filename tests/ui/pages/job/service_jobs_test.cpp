// Windows renders jobs in a service, always for XPS printers and for others with the "advanced printing features". That
// has an environment and folders of its own.
#include "files/path.h"
#include "ui/pages/job/job_stories.h"

using namespace platform;

namespace {

const std::string kLocalData = "C:\\Users\\nightshift\\AppData\\Local\\";

struct Connection {
    const char* name;
    const char* share;
};

std::string jobInAService(PrintShop& shop) {
    const ServiceThread service;
    return shop.nextJob();
}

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
                PrintShop shop(printer);
                shop.machine.setUser("nightshift");
                shop.preferences("Job").choose("Body", "Pink").press("OK");
                EXPECT_TRUE(says(jobInAService(shop), "%QVXBody: (Pink) on"));

                const DriverDevmode defaults = shop.defaultSettings();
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
    shop.machine.write("C:\\Work of today\\Temporary files\\note", "");
    const std::string shortNames =
        "C:\\\\" + utf8(shortName(u"Work of today")) + "\\\\" + utf8(shortName(u"Temporary files"));
    setTemporaryFolder(shop, "TMP", shortNames);
    shop.preferences("Job").choose("Body", "Pink").press("OK");
    for (const char* folder : {"C:\\\\Work of today\\\\Temporary files", "C:/Work of today/Temporary files/"}) {
        setTemporaryFolder(shop, "TMP", folder);
        EXPECT_TRUE(says(jobInAService(shop), "%QVXBody: (Pink) on")) << folder;
    }
}

TEST(JobOfAService, TellsItsUserWhatItHasNotFound) {
    PrintShop shop(samplePrinter("QIR-900-XPS"));
    shop.machine.setUser("nightshift");
    DriverDevmode settings = shop.defaultSettings();
    SetFieldText(settings.priv.extension.zuTicketLocation, u"zuticket_gone");
    RenderModule(*shop.module, shop.printer).print(settings, u"Menu");
    EXPECT_TRUE(says(shop.machine.read(kLocalData + "Temp\\palLog.txt"), "zuticket_gone"));
}
