/*
 * Checks the papers a user can choose: those of the description, sizes of the user's own and forms
 * from the spooler. They share one list of indexes and one range of ids, so adding or deleting a
 * size can move others. Own sizes are added to a finished configuration, but forms must be in the
 * spooler before it is made, as that is when they are read. Forms are measured in 0.001 mm, the
 * configuration in 0.01 mm, and searches by size in 0.1 mm.
 */
#include "config/config_papers.h"

#include <gtest/gtest.h>

#include "common/papers.h"
#include "config/press.h"

using platform::utf8;

namespace {

// The Windows numbers of both papers. The press has A3, but not A5.
constexpr WORD kA3 = 8, kA5 = 11;

// Used as indexes. The user's sizes follow the six papers of the description, so the first has
// index 6.
enum Paper : LONG { a4Trimmed, a4, letter, a3, banner, custom, firstOwn };  // the press's papers, in their order

std::string shown(const Margins& margins) {
    return std::to_string(margins.left) + " " + std::to_string(margins.top) + " " + std::to_string(margins.right) +
           " " + std::to_string(margins.bottom);
}

// The current count is the index just past the last size, so this appends. Width and length are in
// 0.01 mm even when `metric` is false, which changes the unit of the label but not that of the
// numbers.
void addSize(PrinterConfiguration& configuration, const WCHAR* name, DWORD width, DWORD length, bool metric = true) {
    ConfigSetCustomSize(configuration, ConfigGetUserCustomSizeCount(configuration), name, width, length, metric);
}

}  // namespace

TEST(ConfigPapers, AreThoseOfTheDescriptionAndTheUsersOwn) {
    const Press press;
    const OwnedConfiguration configuration = press.configure();
    addSize(*configuration, TEXT("Poster"), 42000, 59400);
    // Six from the description and the poster. Without this the index firstOwn would mean nothing
    // below.
    ASSERT_EQ(ConfigGetPaperCount(*configuration), 7);

    // The user's sizes have ids from 448 on. The custom paper is listed with no size of its own,
    // and an index outside the list has the id -1 and does not count as disabled.
    const struct {
        LONG paper, id;
        DWORD width, height;
        const char* label;
        bool disabled;
    } rows[] = {
        {a4Trimmed, 511, 20000, 29000, "", true},
        {a4, DMPAPER_A4, 21000, 29700, "A4", false},
        {letter, DMPAPER_LETTER, 21590, 27940, "US Letter", false},
        {a3, kA3, 29700, 42000, "Spread", true},
        {banner, 512 + 35, 21004, 90000, "Shelf banner", false},
        {custom, DMPAPER_USER, 0, 0, "Own size", false},
        {firstOwn, 448, 42000, 59400, "Poster", false},
        {firstOwn + 1, -1, 0, 0, "", false},
        {-1, -1, 0, 0, "", false},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.paper);
        EXPECT_EQ(ConfigGetPaperIdAt(*configuration, row.paper), row.id);
        EXPECT_EQ(ConfigGetPaperWidthAt(*configuration, row.paper), row.width);
        EXPECT_EQ(ConfigGetPaperHeightAt(*configuration, row.paper), row.height);
        EXPECT_EQ(utf8(ConfigGetPaperLabelAt(*configuration, row.paper)), row.label);
        EXPECT_EQ(ConfigIsPaperDisabledAt(*configuration, row.paper), row.disabled);
        // An id has to lead back to its index. The two rows without a paper have -1, which is no
        // id to search for.
        if (row.id >= 0) {
            EXPECT_EQ(ConfigFindPaperIndexById(*configuration, row.id), row.paper);
        }
    }
    // This would be the user's second size, and there is just one.
    EXPECT_EQ(ConfigFindPaperIndexById(*configuration, 449), -1);
    EXPECT_EQ(utf8(ConfigGetPaperDisplayName(*configuration, 448)), "Poster");
    // The name is not the label: for A4 it is the keyword from the description, while the label
    // above reads "A4".
    EXPECT_EQ(utf8(ConfigGetPaperDisplayName(*configuration, DMPAPER_A4)), "QIR_STR_A4");
    EXPECT_EQ(utf8(ConfigGetMediaSizeFeatureLabel(*configuration)), "Paper size");
}

TEST(ConfigPapers, OfOneKindStandForAStandardPaper) {
    const Press press;
    const OwnedConfiguration configuration = press.configure();
    // One less than the six papers of the description, as the trimmed A4 stands for A4 and is not
    // counted. Standard index 0 is therefore paper index 1.
    EXPECT_EQ(ConfigGetStandardPaperCount(*configuration), 5);
    EXPECT_EQ(ConfigGetStandardPaperId(*configuration, 0), DMPAPER_A4);
    EXPECT_EQ(ConfigGetMediaSizeOptionIndex(*configuration, 0), a4);
    EXPECT_EQ(utf8(ConfigGetStandardPaperLabel(*configuration, 0)), "A4");
    for (const LONG nothing : {-1, 5}) {
        EXPECT_EQ(ConfigGetStandardPaperId(*configuration, nothing), -1);
        EXPECT_EQ(ConfigGetStandardPaperPclCode(*configuration, nothing), -1);
        EXPECT_FALSE(ConfigIsStandardPaperDisabled(*configuration, nothing));
    }

    EXPECT_TRUE(ConfigIsCustomSizeWithDefault(*configuration, 511));
    EXPECT_EQ(ConfigGetCustomSizeDefaultPaperId(*configuration, 511), DMPAPER_A4);
    EXPECT_EQ(ConfigFindStandardIndexForPaperId(*configuration, 511), 0);
    // A4 is itself a standard paper and still gives 0 and -1: these functions answer for papers
    // that stand for another one. A5, which the press lacks, gets the same answers.
    for (const WORD paper : {WORD{DMPAPER_A4}, kA5}) {
        EXPECT_FALSE(ConfigIsCustomSizeWithDefault(*configuration, paper));
        EXPECT_EQ(ConfigGetCustomSizeDefaultPaperId(*configuration, paper), 0);
        EXPECT_EQ(ConfigFindStandardIndexForPaperId(*configuration, paper), -1);
    }
}

TEST(ConfigPapers, HaveMarginsForEachOrientation) {
    const Press press;
    const OwnedConfiguration configuration = press.configure();
    constexpr const char* kOwnSize = "900 900 900 900";
    // Margins read left, top, right, bottom. Landscape moves each one place on, so the left margin
    // is portrait's top: 420 430 440 450 becomes 430 440 450 420. Papers without margins of their
    // own get 900, that is 9 mm, on each side.
    const struct {
        WORD paper;
        SHORT orientation;
        const char* margins;
    } rows[] = {
        {DMPAPER_A4, DMORIENT_PORTRAIT, "420 430 440 450"},
        {DMPAPER_A4, DMORIENT_LANDSCAPE, "430 440 450 420"},
        {kA5, DMORIENT_PORTRAIT, kOwnSize},  // a paper that the press doesn't know
        {448, DMORIENT_PORTRAIT, kOwnSize},
        {500, DMORIENT_PORTRAIT, kOwnSize},
    };
    for (const auto& row : rows)
        EXPECT_EQ(shown(ConfigGetPaperMargins(*configuration, row.paper, row.orientation)), row.margins) << row.paper;
    EXPECT_EQ(shown(ConfigGetMediaSizeMargins(*configuration, a4, DMORIENT_PORTRAIT)), "420 430 440 450");
    EXPECT_EQ(shown(ConfigGetMediaSizeMargins(*configuration, firstOwn, DMORIENT_PORTRAIT)), kOwnSize);
    EXPECT_EQ(ConfigFindMediaSizeByPaperId(*configuration, kA5), 4);
    EXPECT_EQ(ConfigFindMediaSizeByPaperId(*configuration, 500), -1);

    // The ids that are left for the user's sizes now reach past that of the banner.
    for (int size = 0; size < 40; ++size)
        addSize(*configuration, TEXT("Card"), 8500, 5500);
    EXPECT_EQ(shown(ConfigGetPaperMargins(*configuration, 512 + 35, DMORIENT_PORTRAIT)), "0 0 0 0");
    EXPECT_EQ(ConfigFindMediaSizeByPaperId(*configuration, 520), -1);
}

TEST(ConfigPapers, AreFoundBySizeOnceThereIsACustomPaper) {
    const Press press;
    const OwnedConfiguration configuration = press.configure();
    // Even the exact size of A4 is not recognized as long as the user has no size of his own.
    EXPECT_EQ(ConfigFindPaperIdBySize(*configuration, 2100, 2970), DMPAPER_USER);
    addSize(*configuration, TEXT("Poster"), 42005, 59404);
    EXPECT_EQ(ConfigFindPaperIdBySize(*configuration, 2100, 2970), DMPAPER_A4);
    // The banner is 21004 wide, which is 2100 once it is rounded to 0.1 mm.
    EXPECT_EQ(ConfigFindPaperIdBySize(*configuration, 2100, 9000), 512 + 35);
    // The poster's 42005 is rounded up to 4201 and its 59404 down to 5940. After rounding the
    // match is exact, so 4200 finds nothing below.
    EXPECT_EQ(ConfigFindPaperIdBySize(*configuration, 4201, 5940), 448);
    EXPECT_EQ(ConfigFindPaperIdBySize(*configuration, 4200, 5940), DMPAPER_USER);
}

TEST(ConfigPapers, OfTheUserCanBeEditedAndSaved) {
    const Press press;
    // Has to come before configure(), which takes over the forms.
    addForm(press.printer.get(), TEXT("Menu"), 200000, 300000);
    const OwnedConfiguration configuration = press.configure();
    // The id of the form, asked anew each time because it comes after those of the user's sizes
    // and changes with their number.
    const auto menu = [&] { return ConfigFindPaperIdBySize(*configuration, 2000, 3000); };
    addSize(*configuration, TEXT("Postcard"), 10000, 15000);
    addSize(*configuration, TEXT("Photo"), 10160, 15240, false);
    // Index 7 is past the end, so the flyer is appended at index 2 and leaves no gap.
    ConfigSetCustomSize(*configuration, 7, TEXT("Flyer"), 10000, 21000, true);
    EXPECT_EQ(ConfigGetUserCustomSizeCount(*configuration), 3);
    // The three sizes have 448 to 450.
    EXPECT_EQ(menu(), 451);

    EXPECT_TRUE(ConfigUserCustomSizesChanged(*configuration));
    EXPECT_TRUE(ConfigSaveCustomSizes(*configuration));
    EXPECT_FALSE(ConfigUserCustomSizesChanged(*configuration));

    // What counts is the difference from the saved sizes, not that something was edited: with the
    // old name back, nothing has changed.
    ConfigSetCustomSize(*configuration, 0, TEXT("P"), 10000, 15000, true);
    EXPECT_TRUE(ConfigUserCustomSizesChanged(*configuration));
    ConfigSetCustomSize(*configuration, 0, TEXT("Postcard"), 10000, 15000, true);
    EXPECT_FALSE(ConfigUserCustomSizesChanged(*configuration));

    // Both indexes lie outside the three sizes and delete nothing, so the form keeps its id.
    ConfigDeleteUserCustomSize(*configuration, 3);
    ConfigDeleteUserCustomSize(*configuration, -1);
    EXPECT_EQ(menu(), 451);
    // The sizes behind it move up: Photo is now at index 0, and the form goes from 451 to 450.
    ConfigDeleteUserCustomSize(*configuration, 0);
    EXPECT_EQ(menu(), 450);
    EXPECT_EQ(utf8(ConfigGetUserCustomSizeName(*configuration, 0)), "Photo");

    // The deletion was not saved, so a new configuration still has three sizes, with the flyer at
    // index 2.
    const OwnedConfiguration next = press.configure();
    EXPECT_EQ(utf8(ConfigGetUserCustomSizeName(*next, 2)), "Flyer");
    // A file that does not exist counts as one without sizes.
    EXPECT_EQ(ConfigLoadCustomSizes(*next, TEXT("C:\\none.ini")), 0);
}

TEST(ConfigPapers, OfTheUserAreLabelledInHisUnits) {
    Press press;
    // A comma for decimals and the metric system. The comma applies to inches as well.
    press.machine.setRegistry("[HKCU\\Control Panel\\International]\n\"sDecimal\"=\",\"\n\"iMeasure\"=\"0\"");
    const OwnedConfiguration configuration = press.configure();
    addSize(*configuration, TEXT("Poster"), 42000, 59400);
    addSize(*configuration, TEXT("Legal"), 21590, 35560, false);
    // Each size is shown in its own unit, millimeters with one decimal and inches with two: 21590
    // / 2540 = 8.50.
    EXPECT_EQ(utf8(ConfigFormatUserCustomSizeLabel(*configuration, 0)), "Poster (420,0 x 594,0 mm)");
    EXPECT_EQ(utf8(ConfigFormatUserCustomSizeLabel(*configuration, 1)), "Legal (8,50 x 14,00 in)");

    // A new one starts as the paper of the user's country.
    EXPECT_EQ(utf8(ConfigFormatUserCustomSizeLabel(*configuration, 2)), "");
    // There is no size at index 2 yet, so its label is empty, but its width and length already
    // have usable values, those of A4.
    EXPECT_EQ(ConfigGetUserCustomSizeWidth(*configuration, 2), 21000u);
    EXPECT_EQ(ConfigGetUserCustomSizeLength(*configuration, 2), 29700u);
    EXPECT_TRUE(ConfigIsUserCustomSizeMetric(*configuration, 2));
    EXPECT_EQ(ConfigGetDefaultPaperHeight(*configuration), 29700u);
    EXPECT_EQ(ConfigGetDefaultPaperHeight(PrinterConfiguration()), 29700u);
}

TEST(ConfigForms, ServeAsPapersWhenThePrinterTakesThem) {
    Press press;
    addForm(press.printer.get(), TEXT("Menu"), 200000, 300000);
    addForm(press.printer.get(), TEXT("Like A4"), 210000, 297000);
    addForm(press.printer.get(), TEXT("Stamp"), 50000, 50000);
    addForm(press.printer.get(), TEXT("Endless"), 900000, 0x7FFFFFFF);
    addForm(press.printer.get(), TEXT("Of a driver"), 150000, 250000, FORM_PRINTER);
    addForm(press.printer.get(), TEXT("Programme"), 148004, 320005);

    const OwnedConfiguration configuration = press.configure();
    // Two of the six forms are left. "Like A4" repeats a paper that the press has, and "Of a
    // driver" is not a form of the user's; the very small and the very large one are not taken
    // either.
    ASSERT_EQ(configuration->formSizes.size(), 2u);
    EXPECT_EQ(utf8(configuration->formSizes[0].name), "Menu");
    // Rounded from 0.001 mm to 0.01 mm: 148004 becomes 14800, and 320005 becomes 32001.
    EXPECT_EQ(configuration->formSizes[1].width, 14800u);
    EXPECT_EQ(configuration->formSizes[1].length, 32001u);

    // 448: 200.0 x 300.0, 449: 148.0 x 320.0
    const std::string published = "c0 01 d0 07 b8 0b c1 01 c8 05 80 0c";
    EXPECT_EQ(press.data("PaperSizes"), published);
    // Making another configuration publishes again. The forms already listed must neither be added
    // twice nor get new ids.
    press.configure();
    EXPECT_EQ(press.data("PaperSizes"), published);
}

TEST(ConfigForms, ArePublishedWithTheRightsOfTheUser) {
    Press press;
    addForm(press.printer.get(), TEXT("Menu"), 200000, 300000);
    HANDLE weak;
    // Using a printer does not include the right to change its data, yet the papers have to be
    // published for a job opened this way.
    PRINTER_DEFAULTSW access = {nullptr, nullptr, PRINTER_ACCESS_USE};
    ASSERT_TRUE(OpenPrinterW(const_cast<WCHAR*>(TEXT("Press 7")), &weak, &access));
    const PrinterHandle handle(weak);
    // The configuration is gone again at the end of this statement; what it has published stays
    // with the printer.
    EXPECT_TRUE(OwnedConfiguration(ConfigCreate(weak, ConfigModeJob)));
    EXPECT_EQ(press.data("PaperSizes"), "c0 01 d0 07 b8 0b");

    // What is there must not be overwritten when it cannot be read.
    press.machine.fail("GetPrinterDataW", ERROR_INVALID_HANDLE, "PaperSizes");
    // Just the reading of this one value fails. Menu is still in the spooler, but it does not
    // become a paper without the published list.
    EXPECT_TRUE(press.configure()->formSizes.empty());
}
