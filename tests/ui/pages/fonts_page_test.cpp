/*
 * Drives the page of font substitutions through a simulated machine and checks both what it shows
 * and what the printer keeps. As a rule a test first sets up fonts, files or the stored table and
 * only then opens the page, because the list is built from them. The User then works the controls,
 * and storedTable reads back the pairs that Apply or OK has written. Failures are armed with
 * machine.fail and lifted with failNothing, so the place of these calls decides whether loading or
 * saving meets them.
 */
#include "ids/fonts_page.h"

#include <algorithm>

#include "config/store/printer_data_store.h"
#include "ui/framework/controls/dialog.h"
#include "ui/print_shop.h"

using namespace platform;

namespace {

using Items = std::vector<std::string>;
// The order matters too: tests address rows by index, so kProposed[0] must be row 0 of the list,
// and what remains after deleting it is kProposed[1] and kProposed[2].
const Items kProposed = {"Arial => Helvetica", "Courier New => Courier", "Times New Roman => Times"};
constexpr const char* kUse = "Use the printer's own fonts";
constexpr const char* kList = "Substitutions";

// With "|" for each NUL.
std::string storedTable(const PrintShop& shop) {
    // The table is a run of pairs, system font and then printer font, with a NUL after each name
    // and one more at the end. "Arial|Times||" is thus a single pair, and the end of
    // "Gill|Times|Symbol|||" is a pair whose printer font is empty.
    std::string table = utf8(PrinterDataReadFontSubs(shop.printer).list());
    std::ranges::replace(table, '\0', '|');
    return table;
}

void storeTable(const PrintShop& shop, std::string table) {
    // Callers write the closing bar of the table themselves, as in "Arial|Helvetica||", since
    // nothing is added here.
    std::ranges::replace(table, '|', '\0');
    PrinterDataWriteFontSubs(shop.printer, wide(table), false);
}

// Of the fonts that the system has on every computer, only those that the test is about.
Items listed(const User& user) {
    Items items = user.items(kList);
    // These rows would otherwise turn up in every expected list. A test that is about Symbol or
    // Courier replacing itself has to look at user.items or at the stored table instead.
    std::erase(items, "Symbol => Symbol");
    std::erase(items, "Courier => Courier");
    return items;
}

}  // namespace

TEST(FontsPage, SwitchesThePrintersFontsOffForOneDocument) {
    PrintShop shop;
    User& user = shop.preferences("Fonts");
    EXPECT_EQ(user.text(kList), kProposed[0]);
    user.uncheck(kUse);
    for (const char* control : {kList, "New", "Edit", "Delete", "Defaults"})
        EXPECT_FALSE(user.enabled(control)) << control;
    // Only the selection is gone. The rows stay in the list, as the check with listed after
    // reopening shows, and come back into use when the box is checked again.
    EXPECT_EQ(user.text(kList), "");
    user.press("Cancel");
    EXPECT_EQ(shop.settings().priv.ulNumResFonts, 4u);

    shop.reopen("Fonts").uncheck(kUse).press("OK");
    EXPECT_EQ(shop.settings().priv.ulNumResFonts, 0u);
    EXPECT_TRUE(says(shop.nextJob(), "%!PS-Adobe-3.0"));
    EXPECT_FALSE(shop.reopen("Fonts").checked(kUse));
    EXPECT_EQ(listed(user), kProposed);

    EXPECT_EQ(user.check(kUse).text(kList), kProposed[0]);
    user.press("OK");
    EXPECT_EQ(shop.settings().priv.ulNumResFonts, 4u);
}

TEST(FontsPage, KeepsWhatTheUserAddsEditsAndDeletes) {
    PrintShop shop;
    shop.machine.addFont("Gill (Narrow)", TRUETYPE_FONTTYPE);
    User& user = shop.preferences("Fonts");
    user.click("New").in("New Font Substitution").choose("System font", "Gill (Narrow)");
    EXPECT_EQ(user.items("Printer font"), (Items{"Helvetica", "Courier", "Times"}));
    // No printer font was chosen, so Add takes the first one offered: the row becomes "Gill
    // (Narrow) => Helvetica".
    user.press("Add");
    // Arial already has a row. Adding it again changes that row, and the final list has Arial only
    // once.
    user.click("New").in("New Font Substitution").choose("System font", "Arial").choose("Printer font", "Times");
    EXPECT_EQ(user.press("Add").text(kList), "Arial => Times");
    user.doubleClick(kList, "Courier New => Courier").in("Edit Font Substitution");
    EXPECT_EQ(user.text(IDC_PAIR_SYSTEM_FONT) + "|" + user.text("Printer font"), "Courier New|Courier");
    EXPECT_TRUE(user.focused("Printer font"));
    EXPECT_EQ(user.choose("Printer font", "Helvetica").press("OK").text(kList), "Courier New => Helvetica");
    user.choose(kList, "Times New Roman => Times").click("Delete");
    // The edit to Courier is cancelled before OK closes the sheet, so no trace of it may appear in
    // the table below.
    user.click("Edit").in("Edit Font Substitution").choose("Printer font", "Courier").press("Cancel").press("OK");

    // A system font with a part in brackets is stored twice, in full and as the name before the
    // bracket: "Gill (Narrow)" also gives "Gill|Helvetica". The list shows only the full name, as
    // the next check proves.
    EXPECT_EQ(storedTable(shop), "Arial|Times|Courier New|Helvetica|Gill (Narrow)|Helvetica|Gill|Helvetica||");
    EXPECT_EQ(listed(shop.properties()),
              (Items{"Arial => Times", "Courier New => Helvetica", "Gill (Narrow) => Helvetica"}));
    EXPECT_EQ(listed(user.click("Defaults")), kProposed);
    user.press("Cancel");
    EXPECT_TRUE(storedTable(shop).starts_with("Arial|Times|"));
}

TEST(FontsPage, OffersApplyOnlyWhileTheListDiffers) {
    PrintShop shop;
    User& user = shop.properties();
    EXPECT_FALSE(user.enabled("Apply") || user.enabled("Delete"));
    // Apply follows the difference from the stored list, not the fact that something was clicked:
    // Delete enables it, and Defaults brings back the same three rows and disables it. After a
    // real Apply the shortened list is the stored one, and selecting another row changes nothing.
    EXPECT_TRUE(user.choose(kList, 0).click("Delete").enabled("Apply"));
    EXPECT_FALSE(user.click("Defaults").enabled("Apply"));
    EXPECT_FALSE(user.click("Delete").press("Apply").choose(kList, 1).enabled("Apply"));
    EXPECT_TRUE(storedTable(shop).starts_with("Courier New|"));
}

TEST(FontsPage, ShowsAFontThatReplacesItselfUntilItIsDeleted) {
    PrintShop shop;
    shop.machine.addFont("Times", TRUETYPE_FONTTYPE);
    storeTable(shop, "Gill|Gill (Narrow)|Arial|Helvetica||");
    User& user = shop.properties();
    // The stored table has no pair for Times. Its row comes from a font of that name both on the
    // computer and in the printer.
    EXPECT_EQ(listed(user), (Items{"Gill => Gill (Narrow)", "Arial => Helvetica", "Times => Times"}));

    // This computer has no Gill, and the printer no Gill (Narrow).
    user.doubleClick(kList, 0).in("Edit Font Substitution").press("OK");
    user.choose(kList, "Arial => Helvetica").click("Delete").press("Apply");
    // "Times => Times" is shown but not stored, as it follows from the fonts themselves.
    EXPECT_EQ(storedTable(shop), "Gill|Gill (Narrow)||");

    user.choose(kList, "Times => Times").click("Delete").press("OK");
    // Once that row is deleted, Times is stored with an empty printer font. Without this mark the
    // row would be back the next time the page is opened.
    EXPECT_EQ(storedTable(shop), "Gill|Gill (Narrow)|Times|||");
    EXPECT_EQ(listed(shop.properties()), Items{"Gill => Gill (Narrow)"});
}

TEST(FontsPage, CannotReplaceAFontOfACharacterSetThatThePrinterLacks) {
    PrintShop shop;
    shop.machine.addFont("Mincho", TRUETYPE_FONTTYPE, SHIFTJIS_CHARSET);
    User& user = shop.properties().click("New").in("New Font Substitution");
    // With no printer font for the Japanese character set there is nothing to pair Mincho with, so
    // Add stays disabled until a system font with a counterpart is chosen.
    EXPECT_FALSE(user.choose("System font", "Mincho").enabled("Add"));
    EXPECT_TRUE(says(user.text("Printer font"), "No printer font"));
    EXPECT_TRUE(user.choose("System font", "Arial").enabled("Add"));
}

TEST(FontsPage, ProposesThePrinterFontOfTheSameName) {
    PrintShop shop;
    shop.machine.addFont("Times", TRUETYPE_FONTTYPE).addFont("Helvetica", TRUETYPE_FONTTYPE, GREEK_CHARSET);
    User& user = shop.properties();
    EXPECT_EQ(std::ranges::count(user.items(kList), "Helvetica => Helvetica"), 0) << "another character set";
    user.click("New").in("New Font Substitution").choose("System font", "Times");
    EXPECT_EQ(user.text("Printer font"), "Times");
    // Escape leaves the dialog without adding the proposed pair, so the list is still equal to the
    // stored one.
    EXPECT_FALSE(user.key(VK_ESCAPE).enabled("Apply"));
}

TEST(FontsPage, TakesItsDefaultsFromTheDriverIniWhereThatHasSome) {
    PrintShop shop;
    const std::string ini = samplePrinter("QIR-900").folder + "\\QIR-900.INI";
    // The section is appended to the driver's own INI, which keeps its other contents. NumFontSubs
    // gives the number of pairs, and each pair is numbered from 0.
    shop.machine.write(
        ini, shop.machine.read(ini) +
                 "\r\n[FontSubstitutions]\r\nFontSubSize=40\r\nNumFontSubs=2\r\n"
                 "FontSubSys0=Gill (Narrow)\r\nFontSubPrt0=Times\r\nFontSubSys1=Gill\r\nFontSubPrt1=Courier\r\n");
    EXPECT_EQ(listed(shop.properties().click("Defaults")), (Items{"Gill (Narrow) => Times", "Gill => Courier"}));
}

TEST(FontsPage, StoresTheListAsItIsForTheXpsPipeline) {
    PrintShop shop(samplePrinter("QIR-900-XPS"));
    storeTable(shop, "Courier|Courier|Arial|Helvetica|Symbol|||");
    shop.properties().choose(kList, "Arial => Helvetica").click("Delete").press("OK");
    // Here the table is written just as the list shows it: the row that replaces itself is kept,
    // and the empty pair for Symbol goes. In the other tests it is the other way round.
    EXPECT_EQ(storedTable(shop), "Courier|Courier||");
}

TEST(FontsPage, KeepsDeletedFontsDeletedWhenTheFontsCannotBeListed) {
    for (const auto& [call, subject] : {std::pair{"CreateDCW", ""}, {"GetPrinterDataW", "FontInfo"}}) {
        PrintShop shop;
        storeTable(shop, "Arial|Helvetica|Gill|Times|Symbol|||");
        shop.machine.fail(call, ERROR_NOT_ENOUGH_MEMORY, subject);
        shop.machine.fail("RegQueryValueExW", ERROR_NOT_ENOUGH_MEMORY, *subject ? subject : "nothing");
        User& user = shop.properties();
        // The failure must last until the page has loaded and end before OK, so that the page
        // saves without ever having known the fonts. The mark for Symbol has to survive that.
        shop.machine.failNothing();
        user.choose(kList, "Gill => Times").click("Delete").press("OK");
        EXPECT_EQ(storedTable(shop), "Arial|Helvetica|Symbol|||") << call;
    }
}

TEST(FontsPage, IsReadOnlyForAUserWhoMayNotChangeThePrinter) {
    Printer sample = samplePrinter("QIR-900");
    sample.readOnly = true;
    PrintShop shop(sample);
    User& user = shop.properties().doubleClick(kList, kProposed[0]);
    // A double click opens the edit dialog for other users; here nothing may come up.
    EXPECT_FALSE(user.isInterrupted());
    for (const int button : {IDC_FONTS_NEW, IDC_FONTS_EDIT, IDC_FONTS_DELETE, IDC_FONTS_DEFAULTS})
        EXPECT_FALSE(user.visible(button)) << button;
    EXPECT_TRUE(says(user.text(IDC_FONTS_HINT), "Only those who may change the printer"));
    const Dialog page = user.pageWindow();
    EXPECT_NEAR(page[IDC_FONTS_LIST].bounds().right, page[IDC_FONTS_NEW].bounds().right, 2) << "it takes their place";
}

TEST(FontsPage, LosesNoTableThatCannotBeReadOrWritten) {
    PrintShop shop;
    const std::string before = storedTable(shop);
    shop.machine.fail("GetPrinterDataW", ERROR_ACCESS_DENIED, "FontSubs");
    shop.machine.fail("RegQueryValueExW", ERROR_ACCESS_DENIED, "FontSubs");
    User& user = shop.preferences("Fonts");
    // Writing works again from here on, so only the page itself can keep a table that it failed to
    // read from being overwritten by OK.
    shop.machine.failNothing();
    EXPECT_TRUE(says(user.text(IDC_FONTS_HINT), "could not be read"));
    user.uncheck(kUse).press("OK");
    EXPECT_EQ(storedTable(shop), before);

    // The first Delete is applied and the second is left pending for the failing Apply. Afterwards
    // the list shows two rows again, which is what the printer still has.
    shop.properties().choose(kList, 0).click("Delete").press("Apply").click("Delete");
    shop.machine.fail("SetPrinterDataW", ERROR_ACCESS_DENIED).fail("RegSetValueExW", ERROR_ACCESS_DENIED);
    EXPECT_TRUE(says(user.press("Apply").dismiss(), "could not be saved"));
    EXPECT_EQ(listed(user), (Items{kProposed[1], kProposed[2]}));
}

TEST(FontsPage, StartsTheFontManagerThatCameWithTheDriver) {
    Printer sample = samplePrinter("QIR-900");
    sample.files.push_back({"Font Tool.exe", "MZ"});
    sample.data.push_back({"FontManager", "font tool"});
    PrintShop shop(sample);
    shop.properties().click("Font manager");
    ASSERT_EQ(shop.machine.started().size(), 1u);
    // The printer data say "font tool" without an extension. The program is found in the driver's
    // folder and started under its path in capitals.
    EXPECT_EQ(shop.machine.started()[0].program, utf8(ToUpperCase(wide(sample.folder + "\\Font Tool.exe"))));
    EXPECT_EQ(shop.machine.started()[0].commandLine, "FONT TOOL.EXE");
}

TEST(FontsPage, LooksForTheFontManagerInItsUsualFolderOtherwise) {
    const std::string usual = "C:\\Program Files\\Quillane\\Font Manager\\FontManager.exe";
    PrintShop shop;
    User& user = shop.properties().click("Font manager");
    EXPECT_TRUE(shop.machine.started().empty());
    shop.machine.write(usual, "MZ");
    // The file appeared while the page was open, so the search has to be made at each click and
    // not once when the page loads.
    user.click("Font manager");
    EXPECT_EQ(shop.machine.started().at(0).program, usual);
    EXPECT_FALSE(shop.machine.started().at(0).awaited);
}
