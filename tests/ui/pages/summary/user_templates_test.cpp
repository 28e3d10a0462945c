/*
 * Saves printer settings as template files through the preferences dialog, loads them again and
 * checks what comes back. The TemplateStory tests set up a PrintShop and follow a job from the
 * dialog into the settings and, in most of them, into the printed text. The UserTemplates tests
 * share one sheet and look closer: at the bytes of the template and of the file that lists the
 * templates, at the settings structure and at the message boxes. Failures are arranged through the
 * machine before the click that meets them, and are withdrawn before a step that has to succeed.
 */
#include "controller/facade/settings_files.h"
#include "ids/job_info_page.h"
#include "ids/summary_page.h"
#include "text/utf16.h"
#include "ui/pageexceptions/exceptions_desk.h"
#include "ui/pages/job/job_stories.h"
#include "ui/pages/job_sheet.h"
#include "ui/pages/summary/template_list.h"
#include "ui/print_shop.h"

using namespace platform;

namespace {

using Texts = std::vector<std::string>;

// The list shows what follows the last backslash and keeps blanks, ampersand and extension, so
// these two appear as "Manual" and "Flyer & co.dsf".
constexpr char kManual[] = "C:\\Jobs\\Manual", kFlyer[] = "C:\\Jobs\\Flyer & co.dsf";

// The summary page reads the list when it is first shown.
struct UserTemplates : JobSheetTest {
    // The notes exist before every test of this fixture, as a file that is no template and as one
    // that must not be replaced without a question.
    UserTemplates() { machine.write("C:\\Jobs\\notes.txt", "Dear printer, these are no settings."); }

    User& summary() { return user.open("Summary and templates"); }
    User& save(std::string_view path) { return summary().click("Save as").chooseFile(path); }
    // For a path that exists already: the dialog then asks first, and the save waits for the
    // answer. With a new path there is no question to answer.
    User& replace(std::string_view path) { return save(path).answer("Yes"); }
    Texts templates() {
        // The first two entries are the fixed ones, "Current settings" and "Default settings". The
        // page must be open, for with fewer than two entries the range below would be invalid.
        const Texts entries = user.items("Template");
        return {entries.begin() + 2, entries.end()};
    }

    // The name is appended without a separator, so the path has to bring its own. It is built
    // once, when the fixture is made, and tests can read or prepare the list before they open the
    // page.
    std::string listFile = utf8(UiGetUserDefinedMediaPath()) + "userTemplateList";
};

}  // namespace

TEST(TemplateStory, AJobIsKeptAndPrintedAgain) {
    PrintShop shop;
    shop.machine.write("C:\\Jobs\\notes.txt", "");
    User& user = shop.preferences("Job").type("Copies", "12");
    user.open("Finishing").click("Stapler").click("Front").check("Punch holes");
    user.open("Image").check("Edge erase (0 .. 1\")").type("Front > Top", "0.5");
    user.open("Summary and templates").click("Save as").chooseFile(kManual);
    // Kept for two comparisons: the default settings must change this summary, and the template
    // must bring back exactly the same.
    const Texts summary = user.items(IDC_SUMMARY_LIST);
    user.press("OK");
    const std::string manual = shop.nextJob();
    EXPECT_TRUE(says(manual, "numcopies(12)  staple(front)"));

    shop.reopen("Summary and templates").choose("Template", "Default settings").click("Use");
    EXPECT_NE(user.items(IDC_SUMMARY_LIST), summary);
    user.press("OK");
    EXPECT_EQ(shop.settings().pub.dmCopies, 1);
    EXPECT_TRUE(says(shop.nextJob(), "numcopies(1)  staple(none)"));
    // The first job had edge erase checked, so its absence shows that the defaults also reset what
    // a plain job does not mention.
    EXPECT_FALSE(says(shop.nextJob(), "EdgeErase"));

    shop.reopen("Summary and templates").choose("Template", "Manual").click("Use");
    EXPECT_EQ(user.items(IDC_SUMMARY_LIST), summary);
    EXPECT_TRUE(user.open("Finishing").checked("Front"));
    user.press("OK");
    EXPECT_EQ(shop.settings().pub.dmCopies, 12);
    // The whole text is compared, not just some lines, so a single setting that the template loses
    // or alters makes this fail.
    EXPECT_EQ(shop.nextJob(), manual);
}

TEST(TemplateStory, AnOpenedTemplateBringsItsCopies) {
    PrintShop shop;
    shop.machine.write("C:\\Jobs\\notes.txt", "");
    User& user =
        shop.preferences("Job").type("Copies", "12").open("Summary and templates").click("Save as").chooseFile(kManual);
    const std::string saved = shop.machine.read(kManual);
    // The sheet stays open after the save. Its later change to 5 copies belongs to the printer's
    // settings and must not reach the file, which still says 12.
    user.open("Job").type("Copies", "5").press("OK");
    EXPECT_EQ(shop.machine.read(kManual), saved) << "no later save goes into the template";

    shop.reopen("Summary and templates").click("Open").chooseFile(kManual);
    // The number has to arrive in four places: the summary, the field on the job page, the public
    // settings and the job. The first two are checked before OK.
    EXPECT_EQ(std::ranges::count(user.items(IDC_SUMMARY_LIST), "    Copies |  12"), 1);
    EXPECT_EQ(user.open("Job").text("Copies"), "12");
    user.press("OK");
    EXPECT_EQ(shop.settings().pub.dmCopies, 12);
    EXPECT_TRUE(says(shop.nextJob(), "numcopies(12)"));
}

TEST(TemplateStory, TheJobStaysTheUsersOwn) {
    PrintShop shop;
    shop.machine.write("C:\\Jobs\\notes.txt", "");
    User& user = shop.preferences("Summary and templates").click("Save as").chooseFile(kManual).press("OK");

    shop.machine.setUser("nightshift");
    shop.preferences("Summary and templates").choose("Template", "Default settings").click("Use");
    // The third row names whoever is logged on now, not the one who saved the template.
    EXPECT_EQ(user.items(IDC_SUMMARY_LIST).at(2), "User | nightshift");
    user.click("Open").chooseFile(kManual).press("OK");
    EXPECT_TRUE(says(shop.nextJob(), "%%For: (nightshift)"));

    // So is the name of a job that is stored or sent, unless another was typed.
    for (const std::string typed : {"", "Menus"}) {
        // The template has to be saved by one user and opened by another, so each round starts by
        // going back to the first.
        shop.machine.setUser("operator");
        shop.preferences("Job information").check(IDC_INFO_STORE).check(IDC_INFO_SEND);
        if (!typed.empty()) user.type(IDC_INFO_STORE_NAME, typed).type(IDC_INFO_DESTINATION, typed);
        // The file exists since the start of the test, hence the answer. Cancel drops the sheet's
        // changes but not the template, so what the next user gets comes from the file.
        user.open("Summary and templates").click("Save as").chooseFile(kManual).answer("Yes").press("Cancel");
        shop.machine.setUser("nightshift");
        shop.preferences("Summary and templates").click("Open").chooseFile(kManual).press("OK");
        // With nothing typed the job must say "store(nightshift)" and "/Rip/nightshift/", though
        // the operator saved it. With "Menus" typed, that name is kept in both places.
        const std::string name = typed.empty() ? "nightshift" : typed;
        for (const std::string& line : {"store(" + name + ")", "/Rip/" + name + "/"})
            EXPECT_TRUE(says(shop.nextJob(), line)) << line;
    }
}

// So do those of a user's own settings, which a user who may not change the printer has.
TEST(TemplateStory, ItsPageExceptionsRestrictTheJobAtOnce) {
    Printer model = samplePrinter("QIR-900");
    model.readOnly = true;
    PrintShop shop(model);
    shop.machine.write("C:\\Jobs\\notes.txt", "");
    ExceptionsDesk desk{shop.preferences("Page exceptions")};
    desk.chooseOnly("3..4");
    // Cancel keeps the exceptions out of the printer's own settings, so the template is their only
    // source below.
    desk.useMedium("Tabloid").open("Summary and templates").click("Save as").chooseFile(kManual).press("Cancel");

    shop.preferences("Summary and templates").choose("Template", "Manual").click("Use").open("Finishing");
    const auto expectRefusal = [&] { EXPECT_TRUE(says(shop.user.click("Stapler").dismiss(), "must be equally long")); };
    // Asked once before OK, when the template has just been loaded, and once after reopening, when
    // the exceptions come from the stored settings. Both times the stapler must be refused.
    expectRefusal();
    shop.user.press("OK");
    shop.reopen("Finishing");
    expectRefusal();
}

TEST(TemplateStory, OneFromAnotherCatalogueGetsAMediumOfThisOne) {
    PrintShop shop;
    shop.machine.write("C:\\Jobs\\notes.txt", "");
    User& user = shop.preferences("Job")
                     .choose("Body", "Pink")
                     .open("Summary and templates")
                     .click("Save as")
                     .chooseFile(kManual);
    // The new catalogue has no medium called "Pink", only two pink ones of 90 and 80. The template
    // must settle on Pink90 rather than keep a name that this catalogue lacks.
    user.open("Job").click("Browse").chooseFile(writeCatalogue(
        shop, "Shop:Grey\nGrey:5:80:grey:plain:2:0:1\nPink90:5:90:pink:plain:2:0:1\nPink80:5:80:pink:plain:2:0:1\n"));
    // Nothing is chosen here because the save has left "Manual" chosen in the list.
    user.open("Summary and templates").click("Use");
    EXPECT_EQ(std::ranges::count(user.items(IDC_SUMMARY_LIST), "    Body | Pink90"), 1);
    user.press("OK");
    EXPECT_TRUE(says(shop.nextJob(), "%QVXBody: (Pink90) on"));
}

TEST_F(UserTemplates, AreListedWhenSavedAndGoWithTheirFiles) {
    // The left operand opens the page, so it has to come first. Current settings can be neither
    // used nor deleted.
    EXPECT_FALSE(summary().enabled("Use") || user.enabled("Delete file"));
    save(kManual);
    // The list is UTF-16 with a byte order mark, and a carriage return ends each path, the last
    // one too.
    EXPECT_EQ(machine.read(listFile), utf16Bytes(u"\uFEFFC:\\Jobs\\Manual\r"));
    EXPECT_TRUE(machine.read(kManual).starts_with("WN64"));

    save(kFlyer);
    EXPECT_EQ(user.text(IDC_TEMPLATE_PATH), std::string("File: ") + kFlyer);
    EXPECT_TRUE(user.choose("Template", "Default settings").enabled("Use") && !user.enabled("Delete file"));
    // Saving to a listed path adds no second entry and keeps the place in the list, but makes that
    // entry the chosen one again.
    replace(kManual);
    EXPECT_EQ(templates(), (Texts{"Manual", "Flyer & co.dsf"}));
    EXPECT_EQ(user.text("Template"), "Manual");
    EXPECT_EQ(user.text(IDC_TEMPLATE_PATH), std::string("File: ") + kManual);

    user.click("Delete file");
    EXPECT_FALSE(machine.has(kManual) || user.enabled("Use") || user.enabled("Delete file"));
    EXPECT_EQ(user.text("Template"), "Current settings");
    // The button that was clicked is disabled now, so the focus has to move to a control that
    // still takes keys.
    EXPECT_TRUE(user.focused("Template"));
    EXPECT_EQ(machine.read(listFile), utf16Bytes(u"\uFEFFC:\\Jobs\\Flyer & co.dsf\r"));
    user.choose("Template", "Flyer & co.dsf").click("Delete file");
    // When the last entry goes, the list file goes too. The save that follows has to manage
    // without one.
    EXPECT_FALSE(machine.has(listFile) || machine.has(kFlyer));
    EXPECT_EQ(save(kManual).text("Template"), "Manual");
}

TEST_F(UserTemplates, ReplaceAllSettings) {
    // More than the 16-bit dmCopies can hold. The true number is kept as a feature, while the
    // public field gets 32766.
    user.type("Copies", "40000");
    addRange({2, 3}, PageFeature::medium, u"Blue");
    save(kManual);
    set(Setting::proofSet, 1);
    addRange({7, 7}, PageFeature::medium, u"Pink");

    // A copy, taken before the fields are spoiled below. The range of page 7 and the proof set
    // were added after the save, so Use must remove them again.
    DriverDevmode expected = sheet.settings();
    expected.pub.dmCopies = 32766;  // stands for more
    expected.priv.sWMPages = 1;
    expected.priv.sScale = 66;
    expected.priv.sScaleTarget = 100;
    // References into the live settings: every value written through them differs from what is
    // expected, so a field that Use leaves alone is found.
    DEVMODEW& pub = sheet.settings().pub;
    PrivateDevmode& priv = sheet.settings().priv;
    pub.dmCopies = 2;
    pub.dmDefaultSource = 257;
    priv.ulWMType = priv.ulWMWidth = priv.ulWMLength = priv.PagesPerSheet = 8;
    priv.sWMResolution = priv.sScaleTarget = priv.sScale = priv.sRotate180 = priv.sPosterOrient = 2;
    priv.usWMPlacement = priv.sMargins = priv.wcWMFileName[95] = priv.reserved408[7] = 1;
    priv.ptlWMPosition = {5, 6};
    priv.extension.WMBold = 700;
    priv.extension.WMItalic = 1;
    priv.extension.WMColor = 0x808080;

    user.click("Use");
    // Compares all bytes, and so also the fields that are not named here and array elements far
    // from the start.
    EXPECT_EQ(std::memcmp(&sheet.settings(), &expected, sizeof expected), 0);
    EXPECT_EQ(UiGetFeature(Setting::copies), 40000);
    EXPECT_EQ(UiGetFeature(Setting::proofSet), 0);
    EXPECT_EQ(UiGetPageRangeCount(), 1);

    user.choose("Template", "Default settings").click("Use");
    EXPECT_EQ(UiGetPageRangeCount(), 0);
}

TEST_F(UserTemplates, AreOpenedFromAnywhere) {
    set(Setting::routing, 0, u"Floor 2");
    save(kManual);
    // The copy is made behind the page's back, so the list does not know it. Opening it must load
    // the settings, add the entry and choose it.
    machine.write(kFlyer, machine.read(kManual));
    set(Setting::routing, 0, u"Cellar");
    user.click("Open").chooseFile(kFlyer);
    EXPECT_EQ(std::ranges::count(user.items(IDC_SUMMARY_LIST), "    Routing | Floor 2"), 1);
    EXPECT_EQ(user.text("Template"), "Flyer & co.dsf");
    EXPECT_EQ(ParseTemplateList(machine.read(listFile)).size(), 2u);

    // The length is given because the text starts with zero bytes, at which a plain literal would
    // end.
    machine.write("C:\\Jobs\\old", std::string("\0\0\0\0\1\0\2\0", 8));  // the head of a file in the older format
    EXPECT_EQ(user.click("Open").chooseFile("C:\\Jobs\\old").text("Template"), "old");
}

TEST_F(UserTemplates, AFileWithoutSettingsCostsNone) {
    save(kManual);
    set(Setting::copies, 7);
    // The number of copies is held twice, as a feature and in the public settings. Both are set to
    // 7 and must outlast every refusal below.
    sheet.settings().pub.dmCopies = 7;
    EXPECT_TRUE(says(user.click("Open").chooseFile("C:\\Jobs\\notes.txt").dismiss(), "not a template"));
    EXPECT_EQ(templates(), Texts{"Manual"});

    // A file that opens but cannot be read, or is empty, counts as no template. One that is gone
    // gets a different message.
    machine.fail("ReadFile", ERROR_ACCESS_DENIED, "Manual");
    EXPECT_TRUE(says(user.click("Use").dismiss(), "not a template"));
    machine.failNothing().write(kManual, "");
    EXPECT_TRUE(says(user.click("Use").dismiss(), "not a template"));
    DeleteFileW(wide(kManual).c_str());
    EXPECT_TRUE(says(user.click("Use").dismiss(), "cannot be read"));
    EXPECT_EQ(UiGetFeature(Setting::copies), 7);
    EXPECT_EQ(sheet.settings().pub.dmCopies, 7);
}

TEST_F(UserTemplates, ADamagedOneStillLeavesPagesToWorkWith) {
    addRange({2, 3}, PageFeature::medium, u"Blue");
    save(kManual);
    const std::string whole = machine.read(kManual);
    // Two files are cut short, near the start and near the end. Two begin like a template but go
    // on with nothing but nines or 0xFF bytes, as extreme values.
    for (const std::string& damaged : {whole.substr(0, 60), whole.substr(0, whole.size() - 90),
                                       "WN648" + std::string(900, '9'), "WN648" + std::string(900, '\xFF')}) {
        machine.write(kManual, damaged);
        // The other pages are opened because they have to show whatever the damaged file has left
        // in the settings.
        summary().click("Use").open("Finishing").open("Image");
        EXPECT_GE(sheet.settings().pub.dmCopies, 1);
        // The defaults must bring back 1 copy after any damage. "Manual" is then chosen for the
        // next round, which clicks Use at once.
        summary().choose("Template", "Default settings").click("Use").choose("Template", "Manual");
        EXPECT_EQ(UiGetFeature(Setting::copies), 1);
    }
}

TEST_F(UserTemplates, AFailedSaveIsReportedAndLosesNothing) {
    save(kManual);
    const std::string saved = machine.read(kManual), list = machine.read(listFile);
    set(Setting::operatorMessage, 0, u"A message that needs room");

    machine.leaveDiskSpace(0);
    EXPECT_TRUE(says(save(kFlyer).dismiss(), "could not be saved"));
    EXPECT_TRUE(says(replace(kManual).dismiss(), "could not be saved"));
    machine.failNothing();
    // A second way to fail, with room on the disk again. The old file must keep its contents in
    // both cases.
    SetFileAttributesW(wide(kManual).c_str(), FILE_ATTRIBUTE_READONLY);
    EXPECT_TRUE(says(replace(kManual).dismiss(), "could not be saved"));

    EXPECT_FALSE(machine.has(kFlyer));
    EXPECT_EQ(machine.read(kManual), saved);
    EXPECT_EQ(machine.read(listFile), list);
    EXPECT_EQ(templates(), Texts{"Manual"});

    // Made writable again, so that the deleted controller is the only reason left for the last
    // failure.
    SetFileAttributesW(wide(kManual).c_str(), FILE_ATTRIBUTE_NORMAL);
    UiDeleteController();
    EXPECT_TRUE(says(replace(kManual).dismiss(), "could not be saved"));
}

TEST_F(UserTemplates, ReplaceNoFileUnasked) {
    const std::string notes = machine.read("C:\\Jobs\\notes.txt");
    // "No" leads back to the file dialog, which is still open and needs a Cancel of its own.
    save("C:\\Jobs\\notes.txt").answer("No").in("Save As").press("Cancel");
    EXPECT_EQ(machine.read("C:\\Jobs\\notes.txt"), notes);
    EXPECT_EQ(templates(), Texts());
}

// As on a share where only a colleague may delete it.
TEST_F(UserTemplates, SayWhenOnlyTheListHasLostOne) {
    save(kManual);
    machine.fail("DeleteFileW", ERROR_ACCESS_DENIED, "Manual");
    EXPECT_TRUE(says(user.click("Delete file").dismiss(), "could not be deleted"));
    EXPECT_TRUE(machine.has(kManual));
    // The entry is gone although the file is still there: the list is changed even when the
    // deletion fails.
    EXPECT_EQ(templates(), Texts());
}

TEST_F(UserTemplates, AListThatCannotBeWrittenKeepsWhatItHad) {
    save(kManual);
    const std::string list = machine.read(listFile);
    // Each call fails for the list file alone, so the template itself is written and chosen. The
    // call's name also serves as its file name, as in C:\Jobs\WriteFile.
    for (const std::string call : {"CreateFileW", "SetEndOfFile", "WriteFile"}) {
        machine.fail(call, ERROR_DISK_FULL, "userTemplateList");
        EXPECT_TRUE(says(save("C:\\Jobs\\" + call).dismiss(), "list of templates could not be saved"));
        EXPECT_EQ(user.text("Template"), call);
        machine.failNothing();
        EXPECT_EQ(machine.read(listFile), list) << call;
    }
}

TEST_F(UserTemplates, AListThatCouldNotBeReadIsNotWrittenOver) {
    const std::string list = utf16Bytes(u"\uFEFFC:\\Jobs\\Old\r");
    // The failure lasts just while the page reads the list. Later writes could succeed, yet must
    // be refused, since they would lose the entry "Old" that the page never saw.
    machine.write(listFile, list).fail("CreateFileW", ERROR_SHARING_VIOLATION, "userTemplateList");
    summary();
    machine.failNothing();
    save(kManual).dismiss();
    EXPECT_EQ(user.text("Template"), "Manual");
    EXPECT_TRUE(says(user.click("Delete file").dismiss(), "list of templates could not be saved"));
    EXPECT_EQ(machine.read(listFile), list);
}

TEST_F(UserTemplates, ADamagedListGivesWhatItHas) {
    const std::u16string tooLong(600, u'x');
    // The byte order mark is swapped, a path is empty, one has no folder, one comes twice, one has
    // 600 characters and the last lacks its carriage return and ends in half a character. All but
    // the last are listed, with the long one cut to 511.
    machine.write(listFile,
                  utf16Bytes(u"\uFFFEC:\\a\\one\r\r\\two\rC:\\a\\one\r" + tooLong + u"\rC:\\unfinished") + "!");
    summary();
    EXPECT_EQ(templates(), (Texts{"one", "", "\\two", "one", std::string(511, 'x')}));
    EXPECT_EQ(user.choose("Template", 2).text(IDC_TEMPLATE_PATH), "File: C:\\a\\one");
    // Index 3 is the empty path, after the two fixed entries and the first "one". It cannot be
    // used, but it can be removed, which leaves four of five.
    user.choose("Template", 3).click("Use").dismiss();
    user.click("Delete file");
    EXPECT_EQ(templates().size(), 4u);
}
