/*
 * Tests the reader and writer of PPD files on a simulated disk. CListFile holds a file as lines
 * with a cursor, and CPPD finds the papers in it and adds or removes custom sizes. Changes stay in
 * memory until save(), so the tests compare the saved text with the sample plus the expected
 * insertions. Failures show up in getStatus(), not as exceptions.
 */
#include <gtest/gtest.h>

#include "legacy/ppd/CPPD.h"
#include "legacy/sample_ppd.h"
#include "testing/machine.h"
#include "text/utf8.h"

using namespace platform;

namespace {

struct Ppd : testing::Test {
    CPPD open(std::string_view text) {
        machine.write("C:\\press.ppd", text);
        return CPPD(u"C:\\press.ppd");
    }
    std::string saved(CPPD& ppd) {
        ppd.save(u"C:\\saved.ppd");
        return machine.read("C:\\saved.ppd");
    }

    Machine machine;
};

// Joins the texts and the numbers of a record into one string. Inches are points divided by 72:
// 595 gives 8.264 inches, or 209.90 mm.
std::string shown(const PpdPaperRecord& paper) {
    char numbers[200];
    std::snprintf(numbers, sizeof numbers, "%.3f %.3f|%.2f %.2f", paper.widthInches, paper.heightInches,
                  paper.widthMillimetres, paper.heightMillimetres);
    return paper.keyword + ("|" + utf8(paper.translation)) + "|" + paper.widthText + "|" + paper.heightText + "|" +
           numbers;
}

// The entry begins with a line break of its own, which matters when it is removed again: that
// break stays behind.
std::string menuEntry(const std::string& keyword) {
    return "\r\n" + keyword +
           " MySize/My Size: \"\r\n"
           "   currentscreen currenttransfer\r\n"
           "   2 dict\r\n"
           "     dup /PageSize [500 700] put\r\n"
           "     dup /ImagingBBox [0 0 500 700] put\r\n"
           "  setpagedevice settransfer setscreen \"\r\n"
           "*End\r\n";
}

}  // namespace

TEST_F(Ppd, ReadsPaperDimensions) {
    const struct {
        std::string entry;
        std::string paper;
    } rows[] = {
        {" A4/A4: \"595 842\"", "A4|A4|595|842|8.264 11.694|209.90 297.04"},
        {" Letter/US Letter:\t\"612 792\"", "Letter|US Letter|612|792|8.500 11.000|215.90 279.40"},
        {" A4/A4: \"595.28  841.89 \"", "A4|A4|595.28| 841.89 |8.268 11.693|210.00 297.00"},
        {" Card/5\" x 7\": \"360 504\"", "Card|5|360|504|5.000 7.000|127.00 177.80"},
        {" Big/Gro\xDF\x80: \"72 144\"", "Big|Gro\xC3\x9F\xC2\x80|72|144|1.000 2.000|25.40 50.80"},  // no code page
        {" Legal: \"612 1008\"", "|Legal|612|1008|8.500 14.000|215.90 355.60"},  // without a translation
        {" A4/A4: \"72 842", "A4|A4|72||1.000 0.000|25.40 0.00"},
        {" Odd/Odd: \"nan 1e99\"", "Odd|Odd|nan|1e99|0.000 0.000|0.00 0.00"},
        {" " + std::string(300, 'x') + "/Long: \"72 72\"", "||||0.000 0.000|0.00 0.00"},  // the rest is another line
        {"", "||||0.000 0.000|0.00 0.00"},
    };
    for (const auto& row : rows) {
        // The comment line that mentions the keyword must not count as a paper, so the count is 1
        // even for the malformed entries.
        CPPD ppd = open("*PPD\r\n*% *PaperDimension\r\n*PaperDimension" + row.entry + "\r\n");
        ASSERT_EQ(ppd.getPaperCount(), 1) << row.entry;
        EXPECT_EQ(shown(ppd.getPaper(0)), row.paper);
    }
}

TEST_F(Ppd, SaysWhatWentWrong) {
    EXPECT_EQ(CPPD(u"C:\\none.ppd").getStatus(), CPPD::Status::cannotOpen);
    EXPECT_EQ(CPPD(u"").getStatus(), CPPD::Status::ok);
    EXPECT_EQ(open("").getStatus(), CPPD::Status::ok);
    // A Ctrl+Z ends the text, so the paper after it is not seen.
    EXPECT_EQ(open("*PPD\n\x1A\n*PaperDimension A4/A4: \"595 842\"").getPaperCount(), 0);

    CPPD other = open(std::string("*% A comment\r\n") + kSamplePpd);
    EXPECT_EQ(other.getStatus(), CPPD::Status::notPpd);
    EXPECT_EQ(other.getPaperCount(), 0);

    CPPD ppd = open(kSamplePpd);
    for (const LONG index : {2, -1})
        EXPECT_EQ(shown(ppd.getPaper(index)), "InvalidIndexAccess|InvalidIndexAccess|0.0|0.0|0.000 0.000|0.00 0.00");
    EXPECT_EQ(ppd.getStatus(), CPPD::Status::badIndex);
    // The sample has two papers; the two accesses with a bad index raise the count to 4, while the
    // first paper remains what it was.
    EXPECT_EQ(ppd.getPaperCount(), 4);
    EXPECT_STREQ(ppd.getPaper(0).keyword, "A4");

    CListFile file(u"C:\\press.ppd");
    file.write(u"C:\\no folder\\press.ppd");
    EXPECT_EQ(file.getStatus(), CListFile::Status::cannotCreate);
    machine.leaveDiskSpace(10);
    file.write(u"C:\\copy.ppd");
    EXPECT_EQ(file.getStatus(), CListFile::Status::writeError);
    // Comes last because the failure stays in force for later reads.
    machine.fail("ReadFile", ERROR_ACCESS_DENIED);
    EXPECT_EQ(CPPD(u"C:\\press.ppd").getStatus(), CPPD::Status::readError);
}

TEST_F(Ppd, TheCursorWalksTheLines) {
    // The cursor counts one character for a line end, so 254 letters make 255. The 256 letters
    // without an end do not fit one piece and are read as 255 and 1.
    machine.write("C:\\press.ppd", "*PPD\r\n" + std::string(254, 'x') + "\r\n" + std::string(256, 'y'));
    CListFile file(u"C:\\press.ppd");
    std::string line;
    EXPECT_EQ(file.getFirst(line), 5u);
    EXPECT_EQ(file.getNext(line), 255u);
    EXPECT_EQ(file.getPrev(line), 0u) << "at the first line";
    file.getNext(line);
    file.pushPosition();
    // Removing puts the cursor on the following line and returns its length: the 255 are the first
    // piece of the y line, since the next step already finds the remaining 1.
    EXPECT_EQ(file.remove(line), 255u);
    EXPECT_EQ(file.getNext(line), 1u);
    EXPECT_EQ(file.getNext(line) + file.getNext(line) + file.remove(line), 0u);
    file.popPosition();  // its line is gone
    // The new line lands where the removed one stood, between the header and the y line, whose two
    // pieces are written as one again.
    file.insert("new\n");
    file.write(u"C:\\press.ppd");
    EXPECT_EQ(machine.read("C:\\press.ppd"), "*PPD\r\nnew\r\n" + std::string(256, 'y'));
}

TEST_F(Ppd, ACustomSizeGetsAnEntryAtTheEndOfEachGroup) {
    CPPD ppd = open(kSamplePpd);
    EXPECT_EQ(saved(ppd), kSamplePpd);
    ppd.addCustomPageSize("MySize", "My Size", 500, 700);
    EXPECT_EQ(ppd.getStatus(), CPPD::Status::ok);
    ASSERT_EQ(ppd.getPaperCount(), 3);
    // The size is written as "500  700 " and split at the first blank, so the second text keeps
    // the blanks around it.
    EXPECT_EQ(shown(ppd.getPaper(2)), "MySize|My Size|500| 700 |6.944 9.722|176.39 246.94");

    // Each group gets its entry at its end: before the first *CloseUI, before each of the two
    // comments, and at the end of the file. The sample's last line has no line end, hence the
    // break in front of the last entry.
    std::string expected = kSamplePpd;
    expected.insert(expected.find("*CloseUI"), menuEntry("*PageSize"));
    expected.insert(expected.find("*% Margins"), menuEntry("*PageRegion"));
    expected.insert(expected.find("*% Sizes"), "*ImageableArea MySize/My Size:           \"0 0 500  700 \"\r\n");
    expected += "\r\n*PaperDimension MySize/My Size:          \"500  700 \"\r\n";
    EXPECT_EQ(saved(ppd), expected);
    EXPECT_EQ(machine.read("C:\\press.ppd"), kSamplePpd);

    // Sizes are told apart by their dimensions, so another name does not help. Nor is a size
    // without a name added, and 700 by 500 is not taken for 500 by 700.
    ppd.addCustomPageSize("Again", "Again", 500, 700);
    EXPECT_EQ(ppd.getStatus(), CPPD::Status::sizeExists);
    ppd.addCustomPageSize("", "Without a name", 400, 700);
    ppd.removeCustomPageSize(700, 500);
    EXPECT_EQ(ppd.getStatus(), CPPD::Status::sizeNotFound);
    EXPECT_EQ(saved(ppd), expected);

    ppd.removeCustomPageSize(500, 700);
    EXPECT_EQ(ppd.getStatus(), CPPD::Status::ok);
    EXPECT_EQ(ppd.getPaperCount(), 2);
    // Removal does not restore the sample exactly: the breaks in front of the two menu entries and
    // of the last entry remain.
    expected = kSamplePpd;
    for (const char* next : {"*CloseUI", "*% Margins"})
        expected.insert(expected.find(next), "\r\n");
    EXPECT_EQ(saved(ppd), expected + "\r\n");
}

TEST_F(Ppd, RemovingASizeSparesAnotherOfTheSameName) {
    CPPD ppd = open(kSamplePpd);
    // Uses the keyword of an existing paper, so removal has to go by the dimensions in all four
    // groups.
    ppd.addCustomPageSize("A4", "Wide A4", 612, 842);
    ppd.removeCustomPageSize(612, 842);
    EXPECT_EQ(ppd.getStatus(), CPPD::Status::ok);
    const std::string text = saved(ppd);
    EXPECT_EQ(text.find("Wide"), text.npos);
    for (const std::string keyword : {"*PageSize", "*PageRegion", "*ImageableArea", "*PaperDimension"})
        EXPECT_NE(text.find(keyword + " A4/A4:"), text.npos) << keyword;
}

TEST_F(Ppd, SavingKeepsTheFileAsItWas) {
    const auto expectKept = [&](const std::string& text, const char* failingCall) {
        machine.write("C:\\press.ppd", text);
        if (failingCall) machine.fail(failingCall, ERROR_SHARING_VIOLATION);
        CPPD ppd(u"C:\\press.ppd");
        // The failure applies to loading alone. Saving could succeed, so the file survives just if
        // save() declines to write what was never read properly.
        machine.failNothing();
        ppd.save(u"C:\\press.ppd");
        EXPECT_EQ(machine.read("C:\\press.ppd"), text);
    };
    expectKept(kSamplePpd, "CreateFileW");
    expectKept(kSamplePpd, "ReadFile");
    expectKept("Not a PPD\r\n", nullptr);
    // Odd line ends must come back byte for byte, not be normalized.
    expectKept("*PPD\r\r\n*% Old\r*% line ends\r\n", nullptr);
}
