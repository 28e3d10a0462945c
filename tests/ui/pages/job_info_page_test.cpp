#include "ids/job_info_page.h"

#include "entry/page_table.h"
#include "ui/framework/facade/job_settings.h"
#include "ui/framework/facade/settings_controller.h"
#include "ui/pages/ticket_text.h"
#include "ui/print_shop.h"
#include "ui/test_sheet.h"

using namespace platform;

namespace {

// The driver's pages in a sheet of the test's own, whose settings controller the test can ask.
struct JobInfoPage : InstalledDriverTest {
    ~JobInfoPage() override {
        user.cancelAll();
        UiDeleteController();
    }

    static std::string textOf(DWORD setting) { return utf8(UiGetJobSettingText(setting)); }
    User& comeBack() { return user.open("Fonts").open("Job information"); }

    TestSheet sheet{kDriverPages, "QIR-900"};
    User& user = sheet
                     .open([](SheetContext& context) {
                         UiCreateController(context, PRIMARYLANGID(GetUserDefaultLangID()), false);
                     })
                     .open("Job information");
};

}  // namespace

TEST_F(JobInfoPage, EitherPrintsTheJobOrSendsItOn) {
    EXPECT_FALSE(user.enabled("Destination"));
    EXPECT_FALSE(user.check("Send to a destination").checked("Print"));
    EXPECT_EQ(textOf(Setting::ripPath), "operator");
    EXPECT_EQ(UiGetFeature(Setting::print), 0);
    user.type("Destination", "Цех 印刷");
    EXPECT_EQ(comeBack().text("Destination"), "Цех 印刷");

    user.check("Print");
    EXPECT_FALSE(comeBack().checked("Send to a destination"));
    EXPECT_EQ(UiGetFeature(Setting::print), 1);
    EXPECT_EQ(UiGetFeature(Setting::ripDestination), 0);
}

TEST_F(JobInfoPage, KeepsNamesAsFarAsTheyAreAllowed) {
    user.check("Store on the printer").paste("Job name", "C/D");
    EXPECT_EQ(textOf(Setting::store), "C");
    user.type("Job name", "Menu\\s");
    user.check("Require a printer model").type("Model", std::string(40, 'Q'));
    EXPECT_EQ(textOf(Setting::requiredPrinter), user.text("Model"));
    EXPECT_EQ(comeBack().text("Job name"), "Menus");
    EXPECT_EQ(user.text("Model"), std::string(30, 'Q'));

    user.uncheck("Store on the printer").uncheck("Require a printer model");
    EXPECT_EQ(UiGetFeature(Setting::storeOn), 0);
    EXPECT_EQ(UiGetFeature(Setting::printerRequired), 0);
}

TEST_F(JobInfoPage, InsertsATextAndAFileIntoTheTicket) {
    EXPECT_FALSE(user.enabled("At the end"));
    user.check("Insert a text").type("Text", "%Café").check("Insert a file");
    machine.write("C:\\Jobs\\lines.txt", "%More");
    user.click("Browse").chooseFile("C:\\Jobs\\lines.txt").click("At the end");
    EXPECT_EQ(comeBack().text("Text"), "%Café");

    const CustomInsertionBlock insertion = UiGetCustomInsertion();
    EXPECT_EQ(insertion.kind, InsertionKind::textAndFile);
    EXPECT_EQ(insertion.place, InsertionPlace::end);
    EXPECT_STREQ(insertion.text.c_str(), "%Caf\xE9");
    EXPECT_EQ(utf8(insertion.filePath.c_str()), "C:\\Jobs\\lines.txt");

    user.uncheck("Insert a text");
    EXPECT_EQ(UiGetCustomInsertion().kind, InsertionKind::file);
    EXPECT_TRUE(UiGetCustomInsertion().text.empty());
}

TEST_F(JobInfoPage, ShowsALoadedInsertionWithoutChangingIt) {
    UiSetCustomInsertion(InsertionKind::textAndFile, InsertionPlace::end, "%Note", u"C:\\lines.txt");
    const CustomInsertionBlock loaded = UiGetCustomInsertion();
    EXPECT_TRUE(comeBack().checked("At the end") && user.enabled("At the end"));
    EXPECT_TRUE(UiGetCustomInsertion() == loaded);
}

TEST(JobInfoStory, TheNextJobSaysWhatThePageSays) {
    PrintShop shop;
    shop.machine.write("C:\\Jobs\\lines.txt", "%From the file\r\n");
    User& user = shop.preferences("Job information");
    user.check("Store on the printer").type("Job name", "Menus").check("Require a printer model").type("Model", "Q9");
    user.check("Insert a text").type("Text", "%Typed").check("Insert a file").type("File", "C:\\Jobs\\lines.txt");
    user.click("At the end").press("OK");
    const std::string job = shop.nextJob();
    for (const char* line : {"%QVXPrintMethod: print store(Menus)", "%%DocumentPrinterRequired: (Q9)"})
        EXPECT_TRUE(says(job, line));
    const std::string end = job.substr(job.find("%QVXSpool"));
    EXPECT_TRUE(says(end, "%Typed"));
    EXPECT_TRUE(says(end, "%From the file"));

    EXPECT_EQ(shop.reopen("Job information").text("Job name"), "Menus");
    user.uncheck("Store on the printer").check("Send to a destination").type("Destination", "Bindery").press("OK");
    EXPECT_TRUE(says(shop.nextJob(), "/Rip/Bindery"));
    EXPECT_FALSE(says(shop.nextJob(), "Menus"));
}

TEST(TicketText, TakesSingleBytesForJapaneseWideForms) {
    EXPECT_EQ(UiWideToNarrowText(u"Ａ　ア。ン", true), "A \xB1\xA1\xDD");
    EXPECT_EQ(UiWideToNarrowText(u"Ａé", false), "\x21\xE9");
}
