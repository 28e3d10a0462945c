// What each setting of a job becomes in the comment block.
#include "engine/print_shop.h"
#include "engine/validation/validator_testing.h"

using platform::utf8;

namespace {

// Prepares pages 3 and 4 for finishing. The range must be set first, because it creates the entry
// with index 0 that receives the items. Callers pass the output together with the staple, jog or
// trim value.
void finishPages(PrintShop& shop, std::initializer_list<RangeItem> items) {
    shop.pages.setRangeValue(3, 4, PageFeature::subset, 0);
    for (const RangeItem& item : items)
        shop.pages.setItem(0, item.id, item.value);
}

}  // namespace

// Each row makes one choice and reads back one line of the ticket. Several rows hold values at the
// edge: a booklet size of 0 gives no line, a proof count of 0 becomes 1, and a destination behind
// the last one falls back to top.
TEST(Ticket, SaysEverySettingInThePrintersTerms) {
    PrintShopMachine machine;
    const struct {
        // Changes a copy of the shop's settings. The rows differ from the defaults only in what
        // they name here.
        void (*choose)(JobSettingsRecord& job);
        // The start of a line up to where the comparison begins. It may reach past the keyword
        // proper, as in the first row, which skips the requirements that it doesn't test.
        const char* keyword;
        // The rest of the line with its blanks. An empty text stands for a line that is missing,
        // since ticketLine answers that when it finds no such keyword.
        const char* value;
    } rows[] = {
        {[](auto& job) { job.sidesCode = 9; }, "%%Requirements:  numcopies(1)  staple(none)  fold(none)  ",
         "simplex  collate jog(none) "},
        {[](auto& job) { job.sidesCode = 6, job.bookletSize = 20; }, "%QVXBooklet: ", "5"},
        {[](auto& job) { job.sidesCode = 6, job.bookletSize = 0; }, "%QVXBooklet: ", ""},
        {[](auto& job) { job.sidesCode = 4; }, "%QVXTransparencyMode: ", "(Letter) blank (Letter)"},
        {[](auto& job) { job.sidesCode = 5, job.secondMedia = u"Pink"; },
         "%QVXTransparencyMode: ", "(Letter) printed (Pink)"},
        {[](auto& job) { job.sidesCode = 4, job.frontCoverKind = 2, job.frontCoverMedia = u"Cover"; },
         "%QVXCovers: ", "(Letter) none"},
        {[](auto& job) { job.frontCoverKind = 2, job.frontCoverMedia = u"Cover"; },
         "%QVXCovers: ", "(Cover) front simplex frontside"},
        {[](auto& job) { job.frontCoverKind = 3; }, "%QVXCovers: ", "(Letter) front duplex backside"},
        {[](auto& job) { job.errorPageKind = 3; }, "%QVXError: ", "on (Letter)"},
        {[](auto& job) { job.errorPageKind = 4, job.errorPageMedia = u"Blue"; }, "%QVXError: ", "1page (Blue)"},
        {[](auto& job) { job.separator = true; }, "%QVXSeparator: ", "(Letter)"},
        {[](auto& job) { job.firstPage = 3, job.lastPage = 9; }, "%QVXPrintRange: ", "3 9"},
        {[](auto& job) { job.rotation = 3; }, "%QVXRotation: ", "180"},
        {[](auto& job) { job.proofSet = true, job.proofSetCount = 0, job.proofSetKind = 7; },
         "%QVXProofSet: ", "1 print"},
        {[](auto& job) { job.proofSet = true, job.proofSetCount = 60, job.proofSetKind = 4; },
         "%QVXProofSet: ", "60 hold"},
        {[](auto& job) { job.destination = 6; }, "%QVXOutputMedia: ", " wirecombbinder "},
        {[](auto& job) { job.destination = Destination::last + 1; }, "%QVXOutputMedia: ", " top "},
        {[](auto& job) { job.print = false, job.ripDestination = true, job.ripPath = u"spool/a"; },
         "%QVXDestination: ", "(/Rip/spool/a/untitled)"},
        {[](auto& job) { job.ripDestination = true, job.ripPath = u"spool/a"; }, "%QVXDestination: ", ""},
        {[](auto& job) { job.store = true, job.storedJobName = u"Menu"; }, "%QVXPrintMethod: ", "print store(Menu)"},
        {[](auto& job) { job.print = false, job.store = true; }, "%QVXPrintMethod: ", "print"},
        {[](auto& job) { job.requiredPrinter = u"Press 7"; }, "%%DocumentPrinterRequired: ", "(Press 7) (QT4705)"},
        {[](auto& job) { job.chargeNumber = u"4711"; }, "%QVXChargeNumber: ", "(4711)"},
        {[](auto& job) { job.email = u"Łucja@example.com"; }, "%QVXEmail: ", "(Lucja@example.com)"},
        {[](auto& job) { job.edgeErase = true, job.edgeEraseWidths = {1, 2, 3, 4, 5, 6, 7, 8}; },
         "%QVXEngineEdgeErase: ", "1.00 2.00 3.00 4.00 5.00 6.00 7.00 8.00"},
        {[](auto& job) {
             // The values are there but the flag is off, so no line may appear.
             job.imageAlignment = false, job.alignment = {1, 2, 3, 4};
         },
         "%QVXEngineImageAlign: ", ""},
    };
    for (const auto& row : rows) {
        PrintShop shop;
        JobSettingsRecord job = shop.getJobSettings();
        row.choose(job);
        shop.setJobSettings(job);
        // ticketLine makes a new ticket on each call, so the settings must be stored before it.
        EXPECT_EQ(shop.ticketLine(row.keyword), row.value) << row.keyword;
    }
}

// The same for marks on pages. Some lines tell ranges, such as 3..4. Others tell changes, so a
// mark on pages 3 and 4 gives the new value at 3 and the normal one again at 5.
TEST(Ticket, SaysWhatIsSetOnPages) {
    PrintShopMachine machine;
    const struct {
        void (*choose)(PrintShop& shop);
        const char* keyword;
        const char* value;
    } rows[] = {
        {[](PrintShop& shop) { shop.pages.setRangeValue(3, 4, PageFeature::plex, 2); },
         "%QVXPePlex: ", " duplex(longedge) 3  simplex 5 "},
        {[](PrintShop& shop) { shop.pages.setRangeValue(3, 4, PageFeature::side, 2); },
         "%QVXPeSide: ", "forceback 3..4 "},
        {[](PrintShop& shop) { shop.pages.setRangeValue(3, 4, PageFeature::rotation, 3); },
         "%QVXPeRotate: ", " rotate(180)  3..4"},
        {[](PrintShop& shop) {
             // Neighbouring chapter starts are drawn together as 3..4, while page 7 stands alone.
             shop.pages.setRangeValue(3, 4, PageFeature::chapterStart, 1);
             shop.pages.setRangeValue(7, 7, PageFeature::chapterStart, 1);
         },
         "%QVXChapters: ", "3..4 7 "},
        {[](PrintShop& shop) {
             // setItem needs an entry to write to, and the medium provides it. The copies then
             // hold for its range and return to 1 at page 5.
             shop.usePages(3, 4, PageFeature::medium, u"Blue");
             shop.pages.setItem(0, PageFeature::pageCopies, 3);
         },
         "%QVXPePageCopies: ", "copies(3) 3 copies(1) 5 "},
        {[](PrintShop& shop) {
             // With only the front given, the back is its mirror image: x turns from 4 to -4 and y
             // stays -9.
             shop.pages.setShift(3, 4, {.offsets = {4, -9}});
         },
         "%QVXPeShift: ", " frontX(4.00) frontY(-9.00) backX(-4.00) backY(-9.00)  3..4"},
        {[](PrintShop& shop) {
             // Without the pairing the back has offsets of its own, and 1 and 2 are passed on
             // unchanged.
             shop.pages.setShift(3, 4, {.pairingFlag = false, .offsets = {4, -9, 1, 2}});
         },
         "%QVXPeShift: ", " frontX(4.00) frontY(-9.00) backX(1.00) backY(2.00)  3..4"},
        {[](PrintShop& shop) {
             // Staple value 3 reads back, and the line ends the stapling at page 5 with none.
             finishPages(shop, {{PageFeature::output, 2}, {PageFeature::staple, 3}});
         },
         "%QVXPeStaple: ", " staple(back) 3  staple(none) 5 "},
        {[](PrintShop& shop) {
             finishPages(shop, {{PageFeature::output, 3}, {PageFeature::jog, 7}});
         },
         "%QVXPeJog: ", " jog(alternate) 3  jog(none) 5 "},
        {[](PrintShop& shop) {
             finishPages(shop, {{PageFeature::output, 4}, {PageFeature::trim, 10}});
         },
         "%QVXPeTrim: ", " trim(on) 3  trim(off) 5 "},
        // A large sheet runs through the printer the other way.
        {[](PrintShop& shop) {
             // The front offsets are turned first and mirrored afterwards. From x 4 and y -9 the
             // front gets x = -9 and y = -4, and the back then changes only the sign of x, to 9.
             shop.usePages(3, 4, PageFeature::medium, u"Tabloid");
             shop.pages.setShift(3, 4, {.offsets = {4, -9}});
         },
         "%QVXPeShift: ", " frontX(-9.00) frontY(-4.00) backX(9.00) backY(-4.00)  3..4"},
        {[](PrintShop& shop) { shop.pages.setShift(3, 4, {}); }, "%QVXPeShift: ", ""},
    };
    for (const auto& row : rows) {
        // A new shop for each row, so that index 0 is the entry that the row itself has made.
        PrintShop shop;
        row.choose(shop);
        EXPECT_EQ(shop.ticketLine(row.keyword), row.value);
    }
}

// The longest name takes three times as many bytes. Cut anywhere, the job's medium would be an unknown one.
TEST(Ticket, NamesMediaInEveryScript) {
    // The character takes three bytes in UTF-8, so 30 of them make 90 bytes, and the ticket has to
    // give back all of them.
    std::string name;
    for (int count = 0; count < 30; ++count)
        name += "紙";
    PrintShopMachine machine;
    // The catalogue has this one medium, which is why index 0 is enough to find it below.
    machine.write("C:\\job\\Media.cat", CatalogueFile("Shop:" + name + "\n" + name + ":1:75:white:plain:2:0:1\n"));
    PrintShop shop;
    JobSettingsRecord job = shop.getJobSettings();
    // The name comes from the catalogue and not from the literal, so a cut made while reading the
    // catalogue would show in the ticket as well.
    job.bodyMedia = shop.getMediumName(0);
    shop.setJobSettings(job);
    EXPECT_EQ(shop.ticketLine("%QVXBody: "), "(utf8:" + name + ") on");
}

// The page collection's exceptions go before the ticket's own.
TEST(Ticket, TellsItsOwnExceptionsWhenThereAreNoOthers) {
    PrintShopMachine machine;
    PrintShop shop;
    ExceptionRecord blue = PageException(PageFeature::medium, 3, 3, u"Blue");
    // The mark alone is not enough for a chapter line: it stays empty until the job's chapters are
    // switched on below.
    blue.chapterStart = true;
    shop.addExceptionTemplate(blue);
    EXPECT_EQ(shop.ticketLine("%QVXSlip: "), "(Blue) simplex 3");
    EXPECT_EQ(shop.ticketLine("%QVXChapters: "), "");

    JobSettingsRecord job = shop.getJobSettings();
    job.chapters = true;
    job.chaptersText = "3";
    shop.setJobSettings(job);
    EXPECT_EQ(shop.ticketLine("%QVXChapters: "), "3 ");

    // One exception in the page collection is enough to push aside all that the ticket has itself.
    // Page 3 vanishes from the slip line, and the chapter line goes with it, though the job still
    // asks for chapters.
    shop.usePages(5, 6, PageFeature::medium, u"Pink");
    EXPECT_EQ(shop.ticketLine("%QVXSlip: "), "(Pink) simplex 5..6");
    EXPECT_EQ(shop.ticketLine("%QVXChapters: "), "");
}

// Stores settings twice in one ticket. In the second round an empty body or front cover medium
// means that the earlier one stays, while a flag that is now false does take effect.
TEST(Ticket, KeepsWhatNewSettingsLeaveOpen) {
    PrintShopMachine machine;
    // Works on the ticket directly, without the service, so nothing else can fill in what the
    // second settings leave out.
    TKV_JobTicket ticket(u"English");
    JobSettingsRecord job;
    job.bodyMedia = job.frontCoverMedia = job.backCoverMedia = u"Letter";
    job.frontCoverKind = job.backCoverKind = Cover::frontSide;
    job.punch = 3;
    job.bodyFlag = job.frontCoverPunch = job.backCoverPunch = true;
    ticket.setJobSettings(job);
    job.bodyMedia.clear();
    job.frontCoverMedia.clear();
    job.bodyFlag = job.frontCoverPunch = job.backCoverPunch = false;
    ticket.setJobSettings(job);

    // An assertion that ends the test, because the text read below exists only after a success.
    ASSERT_EQ(ticket.generate(), 0);
    std::string block(ticket.getTextLength(), '\0');
    ticket.copyText(block.data(), block.size());
    // Body and front cover still say Letter from the first settings, but the body flag has gone
    // from on to off.
    for (const char* line :
         {"%QVXBody: (Letter) off", "%QVXCovers: (Letter) front ", "%%+ (Letter) punch(none)  back "})
        EXPECT_NE(block.find(line), block.npos) << line << " in " << block;

    // The settings that come back are not quite those behind the block. The body medium has been
    // filled in with the earlier name, whereas the front cover medium is as empty as the caller
    // left it.
    JobSettingsRecord kept;
    ticket.getJobSettings(kept);
    EXPECT_EQ(utf8(kept.bodyMedia), "Letter");
    EXPECT_TRUE(kept.frontCoverMedia.empty());
    EXPECT_FALSE(kept.bodyFlag || kept.frontCoverPunch || kept.backCoverPunch);  // the caller's
}

// A line for each change of sides would be more than the printer takes.
TEST(Ticket, SaysLessAboutMediaWhenItWouldGrowTooLong) {
    PrintShopMachine machine;
    PrintShop shop;
    // One range of 9000 pages with a single medium. The side changes added next would break it
    // into many short lines if each of them had to be told with its medium.
    shop.usePages(1, 9000, PageFeature::medium, u"Blue");
    // Marks each tenth page from 10 to 8990 as two-sided. These are 899 pages, and each of them
    // means a change to duplex and one back to simplex.
    for (LONG page = 10; page < 9000; page += 10)
        shop.pages.overwriteMark({page, page}, {PageFeature::plex, Sides::longEdge});
    // The marks were written one by one, so the mirrors are brought up to date once, before the
    // pages are used further.
    shop.pages.rebuildMirrors();
    shop.usePages(9001, 9001, PageFeature::medium, u"Tabloid");
    // The shift covers the last Blue page and the Tabloid page. The large sheet turns its offsets,
    // so the two pages can't share a line, and page 9000 has to appear by itself with the usual
    // mirrored values.
    shop.pages.setShift(9000, 9001, {.offsets = {4, -9}});
    const std::string block = shop.ticket();
    EXPECT_NE(block.find("%QVXSlip: (Blue) simplex 1..9000\n"), block.npos);
    EXPECT_NE(block.find(" backX(-4.00) backY(-9.00)  9000\n"), block.npos) << "the image is in its place all the same";
    // The changes of sides are still told, but in a line of their own and no longer with the
    // medium.
    EXPECT_NE(block.find(" duplex(longedge) 8990  simplex 8991 "), block.npos);
}

// Follows one ticket through success and failure. A failed call drops the text or leaves a status
// that later calls answer with, so the steps depend on their order.
TEST(Ticket, HandsOutItsTextOnlyAfterASuccess) {
    PrintShopMachine machine;
    TKV_JobTicket ticket(u"English");
    char nothing = 'x';
    // Before the first generate there is nothing to copy. That is no error, and the buffer stays
    // untouched.
    EXPECT_EQ(ticket.copyText(&nothing, 1), 0);
    EXPECT_EQ(nothing, 'x');
    JobSettingsRecord job;
    job.bodyMedia = u"Letter";
    ticket.setJobSettings(job);
    // Two characters more than the ticket keeps: the title line below has 62 of the 64.
    ticket.setTitle(std::string(64, 't'));
    ASSERT_EQ(ticket.generate(), 0);
    const size_t length = ticket.getTextLength();

    // Two bytes more than the text. A capacity of length + 1 leaves room for the terminator, and
    // the last x proves that nothing is written behind it.
    std::string text(length + 2, 'x');
    EXPECT_EQ(ticket.copyText(text.data(), length + 1), 0);
    EXPECT_EQ(text.substr(length), std::string("\0x", 2));
    EXPECT_NE(text.find("(" + std::string(62, 't') + ")\r\n"), text.npos);
    // One byte short. The call doesn't cut the text but fails, and it also discards it, so the
    // ticket has to be generated again.
    EXPECT_EQ(ticket.copyText(text.data(), length - 1), TKV_JobTicket::kBufferTooSmall);
    EXPECT_EQ(ticket.getTextLength(), 0u);

    // Formats 2 and 6 are known but not made, and 7 and 0 are unknown. Format 1 comes last to show
    // that the same ticket recovers with a text of the same length.
    const struct {
        DWORD format;
        LONG result;
    } rows[] = {{2, TKV_JobTicket::kFormatNotMade},
                {6, TKV_JobTicket::kFormatNotMade},
                {7, TKV_JobTicket::kUnknownFormat},
                {0, TKV_JobTicket::kUnknownFormat},
                {1, 0}};
    for (const auto& row : rows) {
        ticket.getDefaults().settings.outputFormat = row.format;
        EXPECT_EQ(ticket.generate(), row.result);
        // A refused format leaves no text from an earlier success behind.
        EXPECT_EQ(ticket.getTextLength(), row.result == 0 ? length : 0);
    }
    ExceptionRecord none;
    EXPECT_EQ(ticket.getException(0, none), TKV_JobTicket::kBadIndex);
    // The text is there, but the failed getException has set the status, and copyText answers with
    // that instead of copying.
    EXPECT_EQ(ticket.copyText(text.data(), length), TKV_JobTicket::kBadIndex);
}
