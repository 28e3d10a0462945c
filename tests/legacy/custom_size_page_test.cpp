/*
 * Drives the custom sizes page through a simulated user and checks where each size ends up: in the
 * spooler's forms, in the PaperSizes printer data, in the directory values and in the document's
 * devmode. Sizes typed in a dialog are held by the sheet until Apply or OK, and only then do the
 * stores change. Sizes are numbered from 448 in list order, so a deletion renumbers those behind
 * it and a document that uses one has to follow. The same length appears in three units: tenths of
 * a millimetre in the devmode and the records, thousandths in the forms, and inches or millimetres
 * on screen.
 */
#include "common/papers.h"
#include "config/config_papers.h"
#include "legacy/older_pages.h"

using namespace platform;

namespace {

using Texts = std::vector<std::string>;
const std::string kFoldedCard = "Folded card (148.0 x 420.0 mm)";  // from the driver INI

// Adds to the sheet the steps and readings that these tests share. The readings go to the spooler
// and the printer data, not to the page, so they show what was really stored.
struct SizesSheet : OlderSheet {
    using OlderSheet::OlderSheet;

    // Both measures are typed in inches, the unit in which the dialog for a new size starts here.
    // After Add the user is back on the page, so calls for the sheet can be chained.
    User& add(const char* sizeName, const char* inchesWide, const char* inchesHigh) {
        user.click("New").in("New Custom Size").type("Name", sizeName);
        return user.type("Paper width", inchesWide).type("Paper height", inchesHigh).press("Add");
    }

    // Flags, size and imageable area; nothing without such a form.
    std::vector<LONG> form(WideView formName) const {
        // EnumFormsW reports the number of bytes it needs when the block is too small, so the call
        // is handed over as a function that can be repeated with a larger block.
        const auto forms = ReadFromSpooler<FORM_INFO_1W>([&](BYTE* block, DWORD size, DWORD* needed, DWORD* count) {
            return EnumFormsW(printer, 1, block, size, needed, count);
        });
        for (const auto& [flags, found, size, area] : forms)
            if (found == formName)
                return {static_cast<LONG>(flags), size.cx, size.cy, area.left, area.top, area.right, area.bottom};
        return {};
    }

    std::string data(const char* value) const { return machine.printerData("QIR-900", value); }

    // Without that of the folded card, which is the last of a new printer's.
    std::string describedRecords() const {
        // The bytes c0 01 are 448 with the low byte first, the number of the first custom size. If
        // they do not occur, find gives npos and substr returns the whole text.
        const std::string records = data("PaperSizes");
        return records.substr(0, records.find("c0 01"));
    }
};

}  // namespace

TEST(CustomSizePage, ANewSizeReachesTheSpoolerTheRenderModuleAndTheNextSheet) {
    SizesSheet sheet;
    User& user = sheet.open("Custom sizes", [](SheetContext& context) { context.devmode->priv.extension.metric = 1; });
    const std::string described = sheet.describedRecords();
    sheet.add("Menu", "5.25", "12");
    EXPECT_EQ(user.text("Sizes"), "Menu (5.25 x 12.00 in)");
    // Adding a size in the dialog creates no form yet; that waits for OK.
    EXPECT_TRUE(sheet.form(u"Menu").empty());
    user.open("Media").choose("Paper size", "Menu").press("OK");

    DriverDevmode expected = sheet.before;
    // Menu is the second custom size after the folded card, hence 448 + 1. Its width of 5.25 in is
    // 133.35 mm, which rounds to 1334 tenths, and 12 in are 3048.
    expected.pub.dmPaperSize = 449;
    expected.pub.dmPaperWidth = 1334;
    expected.pub.dmPaperLength = 3048;
    expected.pub.dmMediaType = expected.priv.extension.metric = 0;
    EXPECT_EQ(differences(sheet.after(), expected), "");
    // The form keeps the exact width, 5.25 x 25400 = 133350. The imageable area leaves 4200 on
    // each side: 133350 - 4200 = 129150 and 304800 - 4200 = 300600.
    EXPECT_EQ(sheet.form(u"Menu"), (std::vector<LONG>{FORM_PRINTER, 133350, 304800, 4200, 4200, 129150, 300600}));
    EXPECT_NE(described, "");
    // Each record is three 16-bit numbers, low byte first: number, width, length. The folded card
    // is 448, 1480, 4200 and Menu is 449, 1334, 3048.
    EXPECT_EQ(sheet.data("PaperSizes"), described + "c0 01 c8 05 68 10 c1 01 36 05 e8 0b");
    EXPECT_TRUE(sheet.data("DsDriver\\printMediaSupported").starts_with("A4\nLetter\nLegal\n"));
    EXPECT_TRUE(sheet.data("DsDriver\\printMediaSupported").ends_with("\nCustom size\n\n"));
    EXPECT_EQ(sheet.open("Custom sizes").items("Sizes"), (Texts{kFoldedCard, "Menu (5.25 x 12.00 in)"}));
}

TEST(CustomSizePage, TheChosenPaperFollowsItsSize) {
    SizesSheet sheet;
    User& user = sheet.open("Custom sizes");
    sheet.add("Menu", "5", "12").open("Media").choose("Paper size", "Menu").press("Apply");

    // Changing the size that the document uses also changes the document: 6 in become 1524 in the
    // devmode and 152400 in the form.
    user.open("Custom sizes").doubleClick("Sizes", 1).in("Edit Custom Size").type("Paper width", "6").key(VK_RETURN);
    user.press("Apply");
    EXPECT_EQ(sheet.after().pub.dmPaperWidth, 1524);
    EXPECT_EQ(sheet.form(u"Menu")[1], 152400);

    // A new name leaves the number alone, so the document still points to the same size and only
    // the text in the list differs.
    user.click("Edit").in("Edit Custom Size").type("Name", "Wine list").press("OK").press("Apply");
    EXPECT_EQ(sheet.after().pub.dmPaperSize, 449);
    EXPECT_EQ(user.open("Media").text("Paper size"), "Wine list");

    // With the folded card gone, Menu moves up from 449 to 448. The document's number has to move
    // with it while the width stays 1524; f4 05 in the record is that width.
    user.open("Custom sizes").choose("Sizes", 0).click("Delete").press("Apply");
    EXPECT_EQ(sheet.after().pub.dmPaperSize, 448);
    EXPECT_EQ(sheet.after().pub.dmPaperWidth, 1524);
    EXPECT_TRUE(sheet.data("PaperSizes").ends_with("c0 01 f4 05 e8 0b"));

    // Deleting the last size disables the Delete button that was just used, so the focus passes to
    // New. The document, whose paper no longer exists, falls back to Letter.
    user.click("Delete");
    EXPECT_FALSE(user.enabled("Edit") || user.enabled("Delete"));
    EXPECT_TRUE(user.focused("New"));
    user.press("OK");
    EXPECT_EQ(sheet.after().pub.dmPaperSize, DMPAPER_LETTER);
    EXPECT_EQ(sheet.data("PaperSizes").find("c0 01"), std::string::npos);
}

TEST(CustomSizePage, TheDocumentKeepsItsPaperAlsoWithoutAMediaPage) {
    // The sheet gets a table with this single page, so following the renumbered paper cannot
    // depend on the media page being present.
    const std::span<const PageTableEntry> onlyPage(&kOlderPageTable[1], 1);
    SizesSheet sheet(samplePrinter("QIR-900"), SheetPages{.table = onlyPage});
    User& user = sheet.open("Custom sizes");
    sheet.add("Menu", "5", "12").press("OK");
    sheet.open("Custom sizes", [](SheetContext& context) { setPaper(*context.devmode, 449, 1270, 3048); });
    user.choose("Sizes", 0).click("Delete").press("Apply");
    EXPECT_EQ(sheet.after().pub.dmPaperSize, 448);
    EXPECT_EQ(sheet.after().pub.dmPaperWidth, 1270);
    user.click("Delete").press("OK");
    EXPECT_EQ(sheet.after().pub.dmPaperSize, DMPAPER_LETTER);
}

TEST(CustomSizePage, WithoutAnyPaperOfItsOwnThePrinterHasNoRecords) {
    Printer printer = samplePrinter("QIR-900");
    // Turns the listed sizes into A4. The entry that begins with a quote matches only at the start
    // of an attribute value, and its replacement has to put that quote back.
    for (const char* size :
         {"iso_a4Tab_225x297mm", "na_9x11_9x11in", "\"12x18in", "iso_sra3_320x450mm", "na_super-b_13x19in"})
        printer = edited(printer, size, size[0] == '"' ? "\"iso_a4_210x297mm" : "iso_a4_210x297mm");
    SizesSheet sheet(edited(edited(printer, "CustomMediaSizeRecord", "Unknown"), "Value=\"41\"", "Value=\"A4\""));
    User& user = sheet.open("Custom sizes");
    EXPECT_NE(sheet.data("PaperSizes"), "");
    user.click("Delete").press("OK");
    // Once the last record is gone the value itself is missing, rather than stored as empty.
    EXPECT_FALSE(PrinterDataRead(sheet.printer, stored::paperSizes));
}

TEST(CustomSizePage, RefusesUsedNamesAndSizesThatNoTrayTakes) {
    SizesSheet sheet;
    User& user = sheet.open("Custom sizes").click("New").in("New Custom Size");
    EXPECT_FALSE(user.enabled("Add"));
    for (const char* used : {"A4", "Folded card", "sra3"}) {
        EXPECT_TRUE(says(user.type("Name", used).press("Add").dismiss(), "already a paper size"));
        EXPECT_TRUE(user.focused("Name"));
    }

    // Of the 70 characters typed, 63 are kept. Both measures lie a tenth of a millimetre outside
    // the limits, 99.9 below 100 and 488.1 above 488.
    user.type("Name", std::string(70, 'x')).click("Change units").type("Paper width", "99.9");
    EXPECT_EQ(user.type("Paper height", "488.1").press("Add").dismiss(),
              "Minimum width: 3.94 in (100.00 mm)\nMaximum width: 12.99 in (330.00 mm)\n"
              "Minimum height: 5.83 in (148.00 mm)\nMaximum height: 19.21 in (488.00 mm)");
    // The focus goes to the first field that is wrong: to the width while both are, and to the
    // height once the width is 100. The limits themselves are accepted.
    EXPECT_TRUE(user.focused("Paper width"));
    user.type("Paper width", "100").press("Add").dismiss();
    EXPECT_TRUE(user.focused("Paper height"));
    user.type("Paper height", "488").press("Add");
    EXPECT_EQ(user.text("Sizes"), std::string(63, 'x') + " (100.0 x 488.0 mm)");
}

TEST(CustomSizePage, ShowsASizeInEitherUnitAndCancelChangesNothing) {
    // The smallest width is raised to 102 mm so that the clamping further down shows a value of
    // its own.
    SizesSheet sheet(edited(samplePrinter("QIR-900"), "size_100x148mm", "size_102x148mm"));
    User& user = sheet.open("Custom sizes").click("Edit").in("Edit Custom Size");
    const auto shown = [&] {
        return user.text("Paper width") + " x " + user.text("Paper height") + " " + user.text(IDC_SIZE_LENGTH_UNIT);
    };
    // One spin step is 0.1 mm, so 148.0 becomes 148.2 and 420.0 becomes 419.9. In inches these are
    // 148.2 / 25.4 = 5.83 and 419.9 / 25.4 = 16.53.
    user.spin(IDC_SIZE_WIDTH_SPIN, 2).spin(IDC_SIZE_LENGTH_SPIN, -1);
    EXPECT_EQ(shown(), "148.2 x 419.9 mm");
    user.click("Change units");
    EXPECT_EQ(shown(), "5.83 x 16.53 in");
    // Changing units also brings the values within the limits: 1 in is 25.4 mm and rises to 102.0,
    // 30 in are 762 mm and drop to 488.0.
    user.type("Paper width", "1").type("Paper height", "30").click("Change units");
    EXPECT_EQ(shown(), "102.0 x 488.0 mm");
    user.click("Change units");
    EXPECT_EQ(shown(), "4.02 x 19.21 in");

    user.click("Change units").type("Name", "\b").key(VK_RETURN);  // without a name, Enter cancels
    EXPECT_EQ(user.items("Sizes"), Texts{kFoldedCard});
    EXPECT_FALSE(user.enabled("Apply"));
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");
}

TEST(CustomSizePage, LeavesAUsersFormAndAProtectedDirectoryAlone) {
    SizesSheet sheet;
    // A form of the same name already belongs to the user. Its flag, size and area must survive
    // the adding of Menu.
    addForm(sheet.printer, TEXT("Menu"), 50000, 60000);
    sheet.open("Custom sizes", [](SheetContext& context) { context.printerDataReadOnly = true; });
    sheet.add("Menu", "5", "12").press("OK");
    EXPECT_EQ(sheet.form(TEXT("Menu")), (std::vector<LONG>{FORM_USER, 50000, 60000, 0, 0, 50000, 60000}));
    sheet.open("Custom sizes", [](SheetContext& context) { context.accessDenied = true; }).click("Delete").press("OK");
    EXPECT_EQ(sheet.data("DsDriver\\printMediaSupported"), "");
}

TEST(CustomSizePage, IsDisabledForAPrinterWithoutCustomSizes) {
    SizesSheet sheet(edited(samplePrinter("QIR-900"), "ID=\"Custom\" ClassifyingID=\"custom\"", "ID=\"Custom\""));
    User& user = sheet.open("Custom sizes");
    EXPECT_FALSE(user.enabled("Sizes") || user.enabled("New") || user.enabled("Edit") || user.enabled("Delete"));
}

TEST(CustomSizePage, ACallThatFailsCostsNoSizes) {
    SizesSheet sheet;
    User& user = sheet.open("Custom sizes");
    const std::string records = sheet.data("PaperSizes");
    const std::string described = sheet.describedRecords();
    user.click("Delete");
    // The failed write of the INI section has to leave the printer data as it was, so the old
    // records are compared after the message.
    sheet.machine.leaveDiskSpace(0).fail("WritePrivateProfileSectionW", ERROR_DISK_FULL);
    EXPECT_TRUE(says(user.press("OK").dismiss(), "could not be saved"));
    sheet.machine.failNothing();
    EXPECT_EQ(sheet.data("PaperSizes"), records);

    EXPECT_EQ(sheet.open("Custom sizes").items("Sizes"), Texts{kFoldedCard});
    sheet.add("Menu", "5", "12");
    // Here reading the old records fails while saving. The new value must still hold both sizes;
    // f6 04 is 1270, the 5 in of Menu.
    sheet.machine.fail("GetPrinterDataW", ERROR_ACCESS_DENIED, "PaperSizes");
    user.press("OK");
    sheet.machine.failNothing();
    EXPECT_EQ(sheet.data("PaperSizes"), described + "c0 01 c8 05 68 10 c1 01 f6 04 e8 0b");

    // When the stored sizes could not be read, the page offers neither New nor Delete.
    sheet.open("Custom sizes", [](SheetContext& context) { context.config->unread.userSizes = true; });
    EXPECT_FALSE(user.enabled("New") || user.enabled("Delete"));
}
