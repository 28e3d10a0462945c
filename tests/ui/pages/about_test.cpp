/*
 * Checks two dialogs: the one behind the About button of the property sheet, and the branded one
 * that ShowBrandedAbout opens over a page. Tests that need another text, firm or picture edit the
 * printer's files with change() first and open the sheet afterwards, so that the dialog is built
 * from the edited files. What is only painted is judged by its pixels and by the bounds of the
 * controls.
 */
#include "ids/about.h"

#include "legacy/pictures.h"
#include "ui/pages/about/branded_about.h"
#include "ui/print_shop.h"
#include "ui/test_sheet.h"

using namespace platform;

namespace {

// A sample printer in whose file one text is replaced.
void change(Machine& machine, const char* file, std::string_view text, std::string_view replacement) {
    const std::string path = samplePrinter("QIR-900").folder + "\\" + file;
    std::string content = machine.read(path);
    // Replaces the first occurrence only. The text has to be in the file: if find() returns npos,
    // replace() throws std::out_of_range and the test fails instead of running on an unchanged
    // file.
    machine.write(path, content.replace(content.find(text), text.size(), replacement));
}

User& openBrandedAbout(TestSheet& sheet) {
    const Dialog page = sheet.open().pageWindow();
    return sheet.user.run([=] { ShowBrandedAbout(page); }).in("About");
}

// The tests use these bounds as client coordinates, comparing them with GetClientRect and putting
// them into mouse messages.
RECT boundsOf(const User& user, int id) { return Dialog(user.window())[id].bounds(); }

}  // namespace

TEST(About, NamesThePrinterAndBothModules) {
    PrintShop shop;
    User& user = shop.properties().click("About").in("About");
    const char* const beginnings[] = {
        "Cut-sheet press", "Made by", "", "Printer description 1.0", "",          "Quillane Printer Driver",
        "Version 1",       "©",       "", "Quillane Render Module",  "Version 1", "©"};
    // The ids of the lines are consecutive. After twelve beginnings the counter stands on the
    // first id that has to be hidden. An empty beginning marks a gap and matches whatever text is
    // there.
    int line = IDC_ABOUT_LINE_FIRST;
    for (const char* beginning : beginnings)
        EXPECT_TRUE(user.text(line++).starts_with(beginning)) << beginning;
    EXPECT_FALSE(user.visible(line));

    for (const int picture : {IDC_LOGO, IDC_ABOUT_DEVICE}) {
        EXPECT_EQ(boundsOf(user, picture).top, boundsOf(user, line + 1).top);
        EXPECT_FALSE(says(colorsDown(user, picture), "FF00FF")) << "the transparent colour";
    }
    EXPECT_TRUE(says(colorsDown(user, IDC_LOGO), "FFFFFF"));
    EXPECT_TRUE(says(colorsDown(user, IDC_ABOUT_DEVICE), "C8C8C8"));
    EXPECT_EQ(user.press("Close").page(), "Fonts");
}

TEST(About, ShowsThirteenStatementsAndStaysInItsFrame) {
    PrintShop shop;
    std::string statements;
    for (int count = 0; count < 13; ++count)
        statements += "<updf:About AboutStatement=\"ABOUT_MAKER\"/>";
    change(shop.machine, "CFG.XML", "<updf:PrintCapabilities>", statements + "<updf:PrintCapabilities>");
    User& user = shop.properties().click("About").in("About");
    // The statements fill the first thirteen lines, so this is the gap after them. The printer
    // description follows at kGap + 1, and the other two gaps come at kGap + 2 and, after three
    // lines on the driver, kGap + 6.
    constexpr int kGap = IDC_ABOUT_LINE_FIRST + 13;
    EXPECT_TRUE(user.text(kGap + 1).starts_with("Printer description "));
    EXPECT_EQ(user.layoutFaults({kGap, kGap + 2, kGap + 6}), "");
}

TEST(About, CentersTheLogoOfAPrinterWithoutAPicture) {
    PrintShop shop;
    // Turning the start tag and the end tag into comment marks hides the whole element and leaves
    // the XML well formed.
    change(shop.machine, "CFG.XML", "<qim:DeviceBitmap", "<!--");
    change(shop.machine, "CFG.XML", "</qim:DeviceBitmap>", "-->");
    User& user = shop.properties().click("About").in("About");
    RECT dialog;
    GetClientRect(user.window(), &dialog);
    EXPECT_NEAR(boundsOf(user, IDC_LOGO).left, dialog.right - boundsOf(user, IDC_LOGO).right, 2);
    EXPECT_NEAR(dialog.bottom - boundsOf(user, IDC_ABOUT_CLOSE).bottom, 11, 2) << "the margin";
}

TEST(BrandedAbout, PaintsTheVersionsInTheColorsOfTheFirm) {
    // The first and the last firm differ only in case and still get different colours, so the name
    // has to be matched exactly.
    const std::pair<const char*, const char*> backgrounds[] = {
        {"Morvi", "CCCCCC"}, {"MorviEU", "CCCACA"}, {"MORVI", "FFFFFF"}};
    for (const auto& [firm, background] : backgrounds) {
        InstalledDriver driver(withTestPages(samplePrinter("QIR-900")));
        change(driver.machine, "QIR-900.INI", "Quillane Imaging", firm);
        TestSheet sheet({.table = kOnePlainPage}, "QIR-900");
        EXPECT_TRUE(colorsDown(openBrandedAbout(sheet), IDC_BRAND_VERSION).starts_with(background)) << firm;
    }
}

// The line is only painted, so its length has to tell "PCL driver" from "PostScript driver".
TEST(BrandedAbout, NamesThePrintersLanguage) {
    const auto lengthOfVersionLine = [](const char* printer) {
        const InstalledDriver driver(withTestPages(samplePrinter(printer)));
        TestSheet sheet({.table = kOnePlainPage}, printer);
        const HWND dialog = openBrandedAbout(sheet).window();
        RECT frame, line;
        GetWindowRect(dialog, &frame);
        GetWindowRect(GetDlgItem(dialog, IDC_BRAND_VERSION), &line);
        const Image picture = pictureOf(dialog);
        const int middle = (line.top + line.bottom) / 2 - frame.top;
        // Walks left from the right edge of the line until a pixel is not white, which is the end
        // of the painted text. A line without text gives 0. The picture starts at the corner of
        // the window, so screen coordinates are reduced by those of the frame.
        int end = line.right;
        while (end > line.left && picture.colourAt(end - frame.left, middle) == RGB(0xFF, 0xFF, 0xFF))
            --end;
        return end - line.left;
    };
    // The PCL line has to be at least 21 pixels shorter, so that small differences in drawing
    // cannot decide the test.
    EXPECT_LT(lengthOfVersionLine("QIR-900-PCL") + 20, lengthOfVersionLine("QIR-900"));
}

TEST(BrandedAbout, ShowsAndHidesTheCredits) {
    const InstalledDriver driver(withTestPages(samplePrinter("QIR-900")));
    TestSheet sheet({.table = kOnePlainPage}, "QIR-900");
    User& user = openBrandedAbout(sheet);
    EXPECT_FALSE(user.visible(IDC_BRAND_CREDITS));
    const std::string credits = user.click("Credits").text(IDC_BRAND_CREDITS);
    EXPECT_TRUE(credits.starts_with("Quillane Printer Driver") && credits.ends_with("a job needs."));
    EXPECT_EQ(boundsOf(user, IDC_BRAND_CLOSE).top - boundsOf(user, IDC_BRAND_CREDITS).bottom, 39);
    EXPECT_FALSE(user.click("Credits").visible(IDC_BRAND_CREDITS));

    HCURSOR cursor = nullptr;
    // GetCursor answers for the thread that calls it, so it is asked inside run() and not by the
    // test itself.
    user.pointAt("Credits").run([&] { cursor = GetCursor(); });
    EXPECT_EQ(cursor, sheet.context().handCursor);
    user.run([&, dialog = user.window()] {
        SendMessageW(dialog, WM_MOUSEMOVE, 0, MAKELPARAM(1, 1));
        cursor = GetCursor();
    });
    EXPECT_NE(cursor, sheet.context().handCursor);
    EXPECT_NE(user.press("Close").title(), "About");
}

TEST(BrandedAbout, HasNoCreditsUnderAnotherFirmsName) {
    InstalledDriver driver(withTestPages(samplePrinter("QIR-900")));
    change(driver.machine, "QIR-900.INI", "Quillane Imaging", "MorviEU");
    TestSheet sheet({.table = kOnePlainPage}, "QIR-900");
    User& user = openBrandedAbout(sheet);
    EXPECT_FALSE(user.visible(IDC_BRAND_CREDITS_LINK));
    const RECT link = boundsOf(user, IDC_BRAND_CREDITS_LINK);
    // A hidden control keeps its bounds, so the click lands one pixel inside the place of the
    // link. The dialog gets the message itself and must not open the credits.
    SendMessageW(user.window(), WM_LBUTTONDOWN, 0, MAKELPARAM(link.left + 1, link.top + 1));
    EXPECT_FALSE(user.visible(IDC_BRAND_CREDITS));
}
