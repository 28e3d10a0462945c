#include "ids/about.h"

#include "ui/pages/about/branded_about.h"
#include "ui/print_shop.h"
#include "ui/test_sheet.h"

using namespace platform;

namespace {

// A sample printer in whose file one text is replaced.
void change(Machine& machine, const char* file, std::string_view text, std::string_view replacement) {
    const std::string path = samplePrinter("QIR-900").folder + "\\" + file;
    std::string content = machine.read(path);
    machine.write(path, content.replace(content.find(text), text.size(), replacement));
}

User& openBrandedAbout(TestSheet& sheet) {
    const Dialog page = sheet.open().pageWindow();
    return sheet.user.run([=] { ShowBrandedAbout(page); }).in("About");
}

}  // namespace

TEST(About, NamesThePrinterAndBothModules) {
    PrintShop shop;
    User& user = shop.properties().click("About").in("About");
    EXPECT_EQ(user.text(IDC_ABOUT_LINE_FIRST), "Cut-sheet press, 110 pages per minute");
    EXPECT_EQ(user.text(IDC_ABOUT_LINE_FIRST + 5), "Quillane Printer Driver");
    EXPECT_TRUE(user.text(IDC_ABOUT_LINE_FIRST + 10).starts_with("Version "));
    EXPECT_FALSE(user.visible(IDC_ABOUT_LINE_FIRST + 12));
    EXPECT_EQ(user.press("Close").page(), "Fonts");
}

TEST(About, ShowsThirteenStatementsAndStaysInItsFrame) {
    PrintShop shop;
    std::string statements;
    for (int count = 0; count < 13; ++count)
        statements += "<updf:About AboutStatement=\"ABOUT_MAKER\"/>";
    change(shop.machine, "CFG.XML", "<updf:PrintCapabilities>", statements + "<updf:PrintCapabilities>");
    User& user = shop.properties().click("About").in("About");
    constexpr int kGap = IDC_ABOUT_LINE_FIRST + 13;
    EXPECT_TRUE(user.text(kGap + 1).starts_with("Printer description "));
    EXPECT_EQ(user.layoutFaults({kGap, kGap + 2, kGap + 6}), "");
}

TEST(BrandedAbout, ShowsAndHidesTheCredits) {
    const InstalledDriver driver(withTestPages(samplePrinter("QIR-900")));
    TestSheet sheet({.table = kOnePlainPage}, "QIR-900");
    User& user = openBrandedAbout(sheet);
    EXPECT_FALSE(user.visible(IDC_BRAND_CREDITS));
    const std::string credits = user.click("Credits").text(IDC_BRAND_CREDITS);
    EXPECT_TRUE(credits.starts_with("Quillane Printer Driver") && credits.ends_with("a job needs."));
    EXPECT_FALSE(user.click("Credits").visible(IDC_BRAND_CREDITS));
}

TEST(BrandedAbout, HasNoCreditsUnderAnotherFirmsName) {
    InstalledDriver driver(withTestPages(samplePrinter("QIR-900")));
    change(driver.machine, "QIR-900.INI", "Quillane Imaging", "MorviEU");
    TestSheet sheet({.table = kOnePlainPage}, "QIR-900");
    User& user = openBrandedAbout(sheet);
    EXPECT_FALSE(user.visible(IDC_BRAND_CREDITS_LINK));
    const RECT link = Dialog(user.window())[IDC_BRAND_CREDITS_LINK].bounds();
    SendMessageW(user.window(), WM_LBUTTONDOWN, 0, MAKELPARAM(link.left + 1, link.top + 1));
    EXPECT_FALSE(user.visible(IDC_BRAND_CREDITS));
}
