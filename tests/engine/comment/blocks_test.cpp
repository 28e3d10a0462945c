// Whole comment blocks of jobs that every print shop knows.
#include "common/comment_blocks.h"
#include "common/texts.h"
#include "engine/comment/comment_testing.h"

namespace {

// Blue sheets, two copies of them, on every fifth page of a long document.
void AddBlueSheets(TicketCommentWriter& writer, LONG count) {
    // The pages are 1, 6, 11 and so on, up to 2496 for 500 sheets. No two of them are neighbours,
    // so every exception is a range of its own.
    for (LONG sheet = 0; sheet < count; ++sheet) {
        ExceptionTextRecord range = PagesOn(TEXT("Blue"), 5 * sheet + 1, 5 * sheet + 1);
        range.pageCopies = 2;
        JobWriterAddPageException(writer, range);
    }
}

}  // namespace

TEST(CommentBlock, OfAPlainJob) {
    Shop shop;
    ASSERT_EQ(JobWriterGenerate(shop.writer), 0);
    EXPECT_EQ(JobWriterGetText(shop.writer),
              blockOf({.build = "08.01.0005", .collation = "noncollate", .title = "default_title", .user = "mia"}));
    // The reported length has to agree with the text itself, without a terminator counted in.
    EXPECT_EQ(JobWriterGetTextLength(shop.writer), JobWriterGetText(shop.writer).size());
}

// Sets nearly everything a booklet needs and compares the whole block, so a changed order, space
// or line break shows up as well. Settings may appear in several lines: the copies, the staple and
// the duplex mode stand in both requirement lines.
TEST(CommentBlock, OfABookletWithCoverAndTabsInPjl) {
    Shop shop;
    TicketCommentWriter& writer = shop.writer;
    // The last flag selects PJL, which puts "@PJL COMMENT " before each line of the ticket.
    JobWriterSetOutputFlags(writer, true, false, false, false, true);
    JobWriterSetEdgeToEdge(writer, true);
    JobWriterSetTitle(writer, "Menu");
    // Cover200 is one of the media that Shop registers; its size, weight and type in the
    // %%DocumentMedia line come from there.
    JobWriterSetMediaUse(writer, WriterMedia::frontCover, "Cover200", 3);
    // Comes out as duplex(on) in %%Requirements but as duplex(longedge) in %QVXRequirements.
    JobWriterSetDuplex(writer, Sides::booklet);
    // The 22 appears in the expected block as %QVXBooklet: 6, which agrees with 22 / 4 = 5.5
    // rounded up.
    JobWriterSetBooklet(writer, true, 22);
    JobWriterSetCopies(writer, 50);
    JobWriterSetCollate(writer, true);
    JobWriterSetDestination(writer, Destination::bookmaker);
    JobWriterSetStaple(writer, 4);
    JobWriterSetTrim(writer, true);
    // The body is to be punched, which gives %QVXReqPunch: 3, while the cover and the tabs carry
    // punch(none) and are listed as unpunchable.
    JobWriterSetPunch(writer, 3, {});
    // Both tabs end up in one %QVXInserts entry, the second on a continuation line. Page 4 stays 4
    // there, but page 13 is written as 12.
    JobWriterAddPageException(writer, PagesOn(TEXT("Tab5"), 4, 4, 234));
    JobWriterAddPageException(writer, PagesOn(TEXT("Tab5"), 13, 13, 233));

    ASSERT_EQ(JobWriterGenerate(writer), 0);
    EXPECT_EQ(JobWriterGetText(writer),
              block({"@PJL SET RESOLUTION=600",
                     "@PJL SET EDGETOEDGE=ON",
                     "@PJL COMMENT %%StartWTNComments",
                     "@PJL COMMENT %Driver Build: 08.01.0005",
                     "@PJL COMMENT %QVXBody: (Letter) on",
                     "@PJL COMMENT %QVXPrintMethod: print",
                     "@PJL COMMENT %QVXOutputMedia:  bookmaker ",
                     "@PJL COMMENT %%Requirements:  numcopies(50)  staple(saddle)  fold(saddle)  duplex(on)  collate "
                     "jog(none) ",
                     "@PJL COMMENT %QVXRequirements: numcopies(50)  staple(saddle)  fold(saddle)  duplex(longedge)  "
                     "collate jog(none)  trim(on) ",
                     "@PJL COMMENT %QVXCovers: (Cover200) punch(none)  front duplex",
                     "@PJL COMMENT %QVXInserts: (Tab5) punch(none)  4",
                     "@PJL COMMENT %%+ (Tab5) punch(none)  12",
                     "@PJL COMMENT %QVXBooklet: 6",
                     "@PJL COMMENT %QVXRotation: 0",
                     "@PJL COMMENT %QVXError: on (Letter)",
                     "@PJL COMMENT %QVXActOn: ",
                     "@PJL COMMENT %%Title: (Menu)",
                     "@PJL COMMENT %%For: (mia)",
                     "@PJL COMMENT %%Emulation: pcl5",
                     "@PJL COMMENT %%Routing: ()",
                     "@PJL COMMENT %%DocumentPrinterRequired: () (QT4705)",
                     "@PJL COMMENT %%DocumentMedia: (Letter) 612 792 75 (white) (plain) ",
                     "@PJL COMMENT %%+  (Cover200) 1224 792 200 () (card) ",
                     "@PJL COMMENT %%+  (Tab5) 648 792 163 (white) (tab) ",
                     "@PJL COMMENT %QVXMedia: (Letter) sides(2) ",
                     "@PJL COMMENT %%+ (Cover200) sides(2)  unpunchable ",
                     "@PJL COMMENT %%+ (Tab5) postfuserinsert  precollated  unpunchable ",
                     "@PJL COMMENT %QVXEngineGRET: off ",
                     "@PJL COMMENT %QVXSpool: off ",
                     "@PJL COMMENT %QVXReqPunch: 3",
                     "@PJL COMMENT %QVXReqReorderSheets: facedown",
                     "@PJL COMMENT %%EndWTNComments",
                     "@PJL COMMENT %%EndComments"}));
}

// Runs in both output modes, as the PJL prefix makes each line longer. 500 exceptions must fit;
// 2000 must not.
TEST(CommentBlock, GrowsWithItsPageExceptionsUpToTheLargestSize) {
    for (const bool pjl : {false, true}) {
        Shop shop;
        TicketCommentWriter& writer = shop.writer;
        JobWriterSetOutputFlags(writer, false, false, false, false, pjl);
        AddBlueSheets(writer, 500);
        ASSERT_EQ(JobWriterGenerate(writer), 0);
        const std::string text = JobWriterGetText(writer);
        EXPECT_GT(JobWriterGetTextLength(writer), 16000u);
        // An exception for a single page is written as simplex, and each of the 500 has to be
        // there exactly once.
        EXPECT_EQ(occurrences(text, "(Blue) duplex"), 0u);
        EXPECT_EQ(occurrences(text, "(Blue) simplex"), 500u);
        EXPECT_EQ(occurrences(text, "copies(2) "), 500u);
        // In PJL mode all but two of the line breaks must be followed by the comment prefix, so a
        // continuation line without it would change the count. Without PJL the prefix must not
        // occur at all.
        EXPECT_EQ(occurrences(text, "\r\n@PJL COMMENT %"), pjl ? occurrences(text, "\r\n") - 2 : 0);

        // The exceptions are used up; the next job brings its own.
        ASSERT_EQ(JobWriterGenerate(writer), 0);
        EXPECT_EQ(occurrences(JobWriterGetText(writer), "Blue"), 0u);

        AddBlueSheets(writer, 2000);
        // A block that is too long is given up entirely: the caller gets the error and an empty
        // text, not a ticket cut off in the middle.
        EXPECT_EQ(JobWriterGenerate(writer), kWriterTextFull);
        EXPECT_EQ(JobWriterGetTextLength(writer), 0u);
    }
}

// A line break taken over from the title would let its rest start a PJL line of its own, here one
// asking for 999 copies.
TEST(CommentBlock, KeepsUserTextsOnTheirLine) {
    Shop shop;
    TicketCommentWriter& writer = shop.writer;
    JobWriterSetOutputFlags(writer, false, false, false, false, true);
    JobWriterSetTitle(writer, "Invoice\r\n@PJL SET COPIES=999");
    JobWriterSetOperatorMessage(writer, "call me\x1B%-12345X");
    ASSERT_EQ(JobWriterGenerate(writer), 0);
    const std::string& text = JobWriterGetText(writer);
    // The carriage return and the line feed each become a space, hence the two between "Invoice"
    // and "@PJL". The escape character in the message likewise turns into one space.
    EXPECT_NE(text.find("\r\n@PJL COMMENT %%Title: (Invoice  @PJL SET COPIES=999)\r\n"), std::string::npos);
    EXPECT_NE(text.find("\r\n@PJL COMMENT %%OperatorMessage: (call me %-12345X)\r\n"), std::string::npos);
}

TEST(CommentBlock, CarriesWhatThePrintShopInserts) {
    Shop shop;
    // The file doesn't end in a line break; the expected text shows that one is added, so %QVXBody
    // still starts a line.
    shop.machine.write("C:\\Jobs\\head.txt", "%%Shop: 7\r\n%%Shift: late");
    CustomInsertionBlock insertion;
    insertion.enabled = true;
    insertion.kind = 2;
    insertion.filePath = TEXT("C:\\Jobs\\head.txt");
    JobWriterSetCustomInsertion(shop.writer, insertion);
    JobWriterSetInsertionPermissions(shop.writer, true, true);
    ASSERT_EQ(JobWriterGenerate(shop.writer), 0);
    // With the place left at its default, the insertion stands directly behind the build line.
    EXPECT_NE(JobWriterGetText(shop.writer).find("08.01.0005\r\n%%Shop: 7\r\n%%Shift: late\r\n%QVXBody"),
              std::string::npos);

    struct Row {
        const char* text;
        const char* end;
    };
    // Plain "abc" is followed by an empty line, but with a leading carriage return that line is
    // missing and the return itself doesn't appear either.
    for (const Row& row : {Row{"abc", "facedown\r\nabc\r\n\r\n%%EndWTN"}, {"\rabc", "facedown\r\nabc\r\n%%EndWTN"}}) {
        // Place 1 moves the insertion to the end of the block, just before its closing line. The
        // other fields keep their values from the first part of the test.
        insertion.place = 1;
        insertion.text = row.text;
        insertion.filePath = TEXT("C:\\Jobs\\gone.txt");  // adds nothing, and is no reason to print without a ticket
        JobWriterSetCustomInsertion(shop.writer, insertion);
        ASSERT_EQ(JobWriterGenerate(shop.writer), 0);
        EXPECT_NE(JobWriterGetText(shop.writer).find(row.end), std::string::npos) << JobWriterGetText(shop.writer);
    }
}

// The file must hold the same bytes as the text in memory. If its folder doesn't exist, generating
// reports that with a code of its own instead of 0.
TEST(CommentBlock, IsCopiedToTheTicketFile) {
    Shop shop;
    JobWriterSetDumpPath(shop.writer, TEXT("C:\\ticket.txt"));
    ASSERT_EQ(JobWriterGenerate(shop.writer), 0);
    EXPECT_EQ(shop.machine.read("C:\\ticket.txt"), JobWriterGetText(shop.writer));
    JobWriterSetDumpPath(shop.writer, TEXT("C:\\no folder\\ticket.txt"));
    EXPECT_EQ(JobWriterGenerate(shop.writer), kWriterNoTicketFile);
}
