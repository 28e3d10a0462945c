// Whole jobs, from the media catalogue and the user's settings to what the printer reads; and the service itself.
#include "common/texts.h"
#include "engine/print_shop.h"
#include "engine/validation/validator_testing.h"

using platform::utf8;

namespace {

// Starts from the shop's present settings and stores them again, so whatever isn't named here
// keeps its value. Two tests share it, and a change here alters the block that the first of them
// spells out.
void makeMenus(PrintShop& shop) {
    JobSettingsRecord job = shop.getJobSettings();
    job.sidesCode = 6;
    // The ticket counts a booklet in fours and rounds up: 22 / 4 = 5.5 gives %QVXBooklet: 6.
    job.bookletSize = 22;
    // The bookmaker. A booklet sent to the top output would be conflict 16026.
    job.destination = 4;
    job.staple = 5;
    job.trim = true;
    job.copies = 50;
    job.frontCoverKind = 4;
    job.frontCoverMedia = u"Cover";
    job.backCoverKind = 5;
    job.backCoverMedia = u"Photo";
    job.separator = true;
    job.separatorMedia = u"Pink";
    // The first letter is outside ASCII, which makes the ticket mark the name with utf8: in its
    // %%For line.
    job.userName = u"Łucja";
    job.operatorMessage = u"Fold before noon";
    job.email = u"press@example.com";
    // Without this flag the four alignment values below would not reach the ticket. With it they
    // come out with two decimals, so 36.5f reads 36.50.
    job.imageAlignment = true;
    job.alignment = {0, -0.25f, 36.5f, 0};
    shop.setJobSettings(job);
}

}  // namespace

// Compares the whole block of an untouched shop, so a line that is added, lost or moved fails the
// test. The blanks at the ends of lines belong to the expected text, and an editor that strips
// them breaks it.
TEST(Job, AsThePrinterComes) {
    PrintShopMachine machine;
    PrintShop shop;
    EXPECT_EQ(shop.ticket(), R"(%!PS-Adobe-3.0
%%StartWTNComments
%Driver Build: 1.0.0
%QVXBody: (Letter) on
%QVXPrintMethod: print
%QVXOutputMedia:  top 
%%Requirements:  numcopies(1)  staple(none)  fold(none)  simplex  collate jog(none) 
%QVXRequirements: numcopies(1)  staple(none)  fold(none)  simplex  collate jog(none) 
%QVXCovers: (Letter) none
%QVXRotation: 0
%QVXError: off 
%QVXActOn: 
%%Title: (untitled)
%%For: (mia)
%%Emulation: postscript
%%Routing: ()
%%DocumentPrinterRequired: () (QT4705)
%%DocumentMedia: (Letter) 612 792 75 (white) (plain) 
%QVXMedia: (Letter) sides(2) 
%QVXEngineGRET: off 
%QVXSpool: on 
%QVXReqPunch: 0
%QVXReqReorderSheets: facedown
%%EndWTNComments
%%EndComments
/ZerakDriver7PgNum (Covers43281) def
)");
}

// Combines the settings of makeMenus with marks on pages and asks for the PJL form. There each
// comment line gets the prefix @PJL COMMENT, two SET lines come first and the emulation reads
// pcl5.
TEST(Job, OfBookletsWithCoversAndTabs) {
    PrintShopMachine machine;
    PrintShop shop;
    makeMenus(shop);
    shop.setTicketTitle("Menu");
    // Tabs after page 4 appear in %QVXInserts as (Tabs5) 4. The back cover in Photo joins that
    // list as an insert at lastpage, while %QVXCovers tells only the front one.
    shop.usePages(4, 4, PageFeature::insertAfter, u"Tabs5");
    shop.usePages(7, 9, PageFeature::medium, u"Blue");
    shop.pages.setRangeValue(12, 12, PageFeature::chapterStart, 1);
    // Two offsets are enough, as the back is derived from the front: x changes its sign and y
    // stays, so 4.5 and -9 give backX(-4.50) and backY(-9.00).
    shop.pages.setShift(3, 3, {.offsets = {4.5f, -9}});
    // The media lists name each medium in use once: the body medium, then the covers and the
    // separator from the settings, then what the pages bring.
    EXPECT_EQ(shop.ticket(true), R"(@PJL SET RESOLUTION=600
@PJL SET EDGETOEDGE=OFF
@PJL COMMENT %%StartWTNComments
@PJL COMMENT %Driver Build: 1.0.0
@PJL COMMENT %QVXBody: (Letter) on
@PJL COMMENT %QVXEmail: (press@example.com)
@PJL COMMENT %QVXPrintMethod: print
@PJL COMMENT %QVXOutputMedia:  bookmaker 
@PJL COMMENT %%Requirements:  numcopies(50)  staple(saddle)  fold(saddle)  duplex(on)  collate jog(none) 
@PJL COMMENT %QVXRequirements: numcopies(50)  staple(saddle)  fold(saddle)  duplex(longedge)  collate jog(none)  trim(on) 
@PJL COMMENT %QVXCovers: (Cover) front duplex
@PJL COMMENT %QVXInserts: (Tabs5) 4
@PJL COMMENT %%+ (Photo)lastpage
@PJL COMMENT %QVXBooklet: 6
@PJL COMMENT %QVXRotation: 0
@PJL COMMENT %QVXError: off 
@PJL COMMENT %QVXSeparator: (Pink)
@PJL COMMENT %QVXChapters: 12 
@PJL COMMENT %QVXChaptersAreSets: on 
@PJL COMMENT %QVXSlip: (Blue) duplex 7..9
@PJL COMMENT %QVXPeShift:  frontX(4.50) frontY(-9.00) backX(-4.50) backY(-9.00)  3
@PJL COMMENT %QVXActOn: 
@PJL COMMENT %%OperatorMessage: (Fold before noon)
@PJL COMMENT %%Title: (Menu)
@PJL COMMENT %%For: (utf8:Łucja)
@PJL COMMENT %%Emulation: pcl5
@PJL COMMENT %%Routing: ()
@PJL COMMENT %%DocumentPrinterRequired: () (QT4705)
@PJL COMMENT %%DocumentMedia: (Letter) 612 792 75 (white) (plain) 
@PJL COMMENT %%+  (Cover) 612 792 200 (white) (card) 
@PJL COMMENT %%+  (Photo) 612 792 180 () (glossy) 
@PJL COMMENT %%+  (Pink) 612 792 75 (pink) (plain) 
@PJL COMMENT %%+  (Blue) 612 792 75 (blue) (plain) 
@PJL COMMENT %%+  (Tabs5) 648 792 163 (white) (tab) 
@PJL COMMENT %QVXMedia: (Letter) sides(2) 
@PJL COMMENT %%+ (Cover) sides(2)  unpunchable 
@PJL COMMENT %%+ (Photo) postfuserinsert  unpunchable 
@PJL COMMENT %%+ (Pink) sides(2) 
@PJL COMMENT %%+ (Blue) sides(2) 
@PJL COMMENT %%+ (Tabs5) sides(1)  precollated  unpunchable 
@PJL COMMENT %QVXEngineImageAlign: 0.00 -0.25 36.50 0.00
@PJL COMMENT %QVXEngineGRET: off 
@PJL COMMENT %QVXSpool: on 
@PJL COMMENT %QVXReqPunch: 0
@PJL COMMENT %QVXReqReorderSheets: facedown
@PJL COMMENT %%EndWTNComments
@PJL COMMENT %%EndComments
)");
}

TEST(Job, WithAThousandPageExceptionsTellsThemAll) {
    PrintShopMachine machine;
    PrintShop shop;
    // Marks the odd pages up to 1999, which makes 1000 exceptions. The media alternate: 1 % 4 is 1
    // and gives Blue, 3 % 4 is 3 and gives Pink. The unmarked page between two marks keeps them
    // from becoming one range.
    for (LONG page = 1; page <= 2000; page += 2)
        shop.usePages(page, page, PageFeature::medium, page % 4 == 1 ? u"Blue" : u"Pink");
    const std::string ticket = shop.ticket();
    // The line end belongs to the search text. Without it "simplex 1" would also be found in the
    // lines for pages such as 13 and 1997.
    for (const char* line :
         {"(Blue) simplex 1\n", "(Pink) simplex 3\n", "(Blue) simplex 1997\n", "(Pink) simplex 1999\n"})
        EXPECT_EQ(occurrences(ticket, line), 1u) << line;
    // The requirement lines have two blanks before simplex, so they don't add to this count.
    EXPECT_EQ(occurrences(ticket, ") simplex "), 1000u);
}

// Saves the settings of one shop, loads them into another and compares the two tickets as a whole.
// A setting that shows in the ticket and gets lost in the file makes them differ.
TEST(Job, ComesBackWithTheSettingsFile) {
    PrintShopMachine machine;
    std::string before;
    {
        // The inner block ends the first shop before the second one begins, so the settings can't
        // pass from one to the other in memory.
        PrintShop shop;
        shop.setPreferencePath(u"C:\\job\\settings.dsf");
        makeMenus(shop);
        ExceptionRecord tabs;
        tabs.featureId = PageFeature::insertBefore;
        tabs.useBodyMedia = false;
        tabs.text = u"Tabs5";
        // The tabs go before each of these pages, but the ticket names the page that they follow,
        // so 99998 comes out as 99997.
        for (LONG page : {5, 9, 99998}) {
            tabs.firstPage = tabs.lastPage = page;
            shop.addExceptionTemplate(tabs);
        }
        shop.setCustomInsertion(
            {.enabled = true, .kind = 2, .place = 2, .text = NarrowField(255, "%QVXNote: ask Mia")});
        shop.setOutputOrder(1, 3);
        before = shop.ticket();
        EXPECT_EQ(shop.savePreferences(), 0);
    }
    // Makes sure that the less common settings really are in the first ticket. Otherwise two
    // tickets that both lack them would compare as equal.
    for (const char* line : {"(Tabs5) 99997\n", "%QVXNote: ask Mia\n", "%QVXReqReorderSheets: lastsheetfirst "})
        EXPECT_EQ(occurrences(before, line), 1u) << line;

    PrintShop shop;
    // The file that was saved through setPreferencePath is read here through the alternative path.
    shop.setPreferenceAltPath(u"C:\\job\\settings.dsf");
    EXPECT_EQ(shop.loadPreferences(), 0);
    EXPECT_EQ(shop.ticket(), before);
}

TEST(Service, RemembersTheCatalogueThatItLoads) {
    PrintShopMachine machine;
    PrintShop shop;
    // A catalogue with one medium, and a definition file of the same name beside it.
    machine.write("C:\\mine\\Own.cat", CatalogueFile("Mine:Kraft\nKraft:1:120:brown:plain:2:0:0\n"))
        .write("C:\\mine\\Own.def", CatalogueFile(kSizeLines));
    // The place for the remembered path has to be set before the load that writes to it.
    shop.setRememberedCatalogueFile(u"C:\\job\\", false);
    // The failed load comes first and must not hinder the next one. What is remembered at the end
    // is the catalogue that did load.
    EXPECT_FALSE(shop.loadCatalogue(u"C:\\nothing.cat", true));
    EXPECT_TRUE(shop.loadCatalogue(u"C:\\mine\\Own.cat", true));
    EXPECT_EQ(utf8(shop.getCataloguePath()), "C:\\mine\\Own.cat");
    WideText path;
    EXPECT_TRUE(shop.readRememberedCataloguePath(path, 1024));
    EXPECT_EQ(utf8(path), "C:\\mine\\Own.cat");

    MediaRecord medium;
    EXPECT_EQ(shop.getMediumRecord(0, medium), 0);
    EXPECT_EQ(utf8(medium.name), "Kraft");
    EXPECT_EQ(medium.reserved1, kUnset);
    EXPECT_TRUE(medium.printable && !medium.punchable);
    // With a single medium, 0 is the only valid index, so these are its nearest neighbours on both
    // sides.
    for (LONG index : {-1, 1})
        EXPECT_EQ(shop.getMediumRecord(index, medium), TKV_Service::kBadIndex);
}
