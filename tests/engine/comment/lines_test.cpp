// Single lines, by the settings that they depend on.
#include "engine/comment/comment_testing.h"

namespace {

using Writer = TicketCommentWriter;

struct LineRow {
    void (*set)(Writer& writer);
    const char* keyword;
    const char* lines;
};

void ExpectLines(std::initializer_list<LineRow> rows) {
    for (const LineRow& row : rows) {
        Shop shop;
        row.set(shop.writer);
        EXPECT_EQ(shop.lines(row.keyword), row.lines);
    }
}

}  // namespace

TEST(RequirementLines, FollowDestinationStapleAndSides) {
    ExpectLines({
        {[](Writer& writer) {
             JobWriterSetDestination(writer, Destination::stapler);
             JobWriterSetStaple(writer, 3);
             JobWriterSetJog(writer, true);
             JobWriterSetDuplex(writer, Sides::shortEdge);
             JobWriterSetCopiesRequirement(writer, false);
         },
         "%%Requirements:", "%%Requirements:   staple(both)  fold(none)  duplex(tumble)  noncollate jog(alternate) "},
        {[](Writer& writer) {  // folded without a staple; separators need sorted copies
             JobWriterSetDestination(writer, Destination::bookmaker);
             JobWriterSetSeparator(writer, true, "Blue");
             JobWriterSetCopies(writer, -1);
         },
         "%QVXRequirements:",
         "%QVXRequirements: numcopies(1)  staple(none)  fold(saddle)  simplex  collate jog(none)  trim(off) "},
        {[](Writer& writer) { JobWriterSetDuplex(writer, Sides::Code{7}); },  // unknown to the printer
         "%%Requirements:", "%%Requirements:  numcopies(1)  staple(none)  fold(none)  noncollate jog(none) "},
        {[](Writer& writer) { JobWriterSetDuplex(writer, Sides::Code{0}); }, "%QVXBody:", ""},
        {[](Writer& writer) { JobWriterSetDestination(writer, Destination::Code{Destination::last + 1}); },
         "%QVXOutputMedia:", "%QVXOutputMedia:  top "},
        {[](Writer& writer) {
             JobWriterSetDestination(writer, Destination::Code{Destination::last + 1});
             JobWriterAddPageException(writer, PagesOn(TEXT("Blue"), 5, 5, 234));
         },
         "%QVXInserts:", "%QVXInserts: (Blue) output(top)  5"},
        {[](Writer& writer) { JobWriterSetDestination(writer, JobMapOptionCode(6)); },
         "%QVXOutputMedia:", "%QVXOutputMedia:  wirecombbinder "},
        {[](Writer& writer) {
             JobWriterSetPrintMethod(writer, {true, true, "Menu"});
         },
         "%QVXPrintMethod:", "%QVXPrintMethod: print store(Menu)"},
        {[](Writer& writer) { JobWriterSetPrintMethodAndDestination(writer, {false}, "Box"); }, "%QVXPrintMethod:", ""},
        {[](Writer& writer) { JobWriterSetPrintMethodAndDestination(writer, {false}, "Box"); },
         "%QVXDestination:", "%QVXDestination: (Box/default_title)"},
        {[](Writer& writer) { JobWriterSetReorderOptions(writer, true, 3); },
         "%QVXReqReorderSheets:", "%QVXReqReorderSheets: lastsheetfirst "},
        {[](Writer& writer) { JobWriterSetReorderOptions(writer, true, 3); },
         "%QVXReqNarrowBooks:", "%QVXReqNarrowBooks: on "},
    });
}

TEST(JobLines, SayOneThingEach) {
    ExpectLines({
        {[](Writer& writer) { JobWriterSetPrintRange(writer, 120000, 0); }, "%QVXPrintRange:", "%QVXPrintRange: 99999"},
        {[](Writer& writer) { JobWriterSetPrintRange(writer, 2, 9); }, "%QVXPrintRange:", "%QVXPrintRange: 2 9"},
        {[](Writer& writer) { JobWriterSetPrintRange(writer, 0, 9); }, "%QVXPrintRange:", ""},
        {[](Writer& writer) { JobWriterSetProofSet(writer, true, 2, 4); }, "%QVXProofSet:", "%QVXProofSet: 2 hold"},
        {[](Writer& writer) { JobWriterSetProofSet(writer, true, 61, 4); }, "%QVXProofSet:", "%QVXProofSet: 1 print"},
        {[](Writer& writer) { JobWriterSetBooklet(writer, true, 5); }, "%QVXBooklet:", "%QVXBooklet: 2"},
        {[](Writer& writer) { JobWriterSetRotation(writer, 3); }, "%QVXRotation:", "%QVXRotation: 270"},
        {[](Writer& writer) { writer.emulationCode = 4; }, "%%Emulation:", "%%Emulation: pdf"},
        {[](Writer& writer) { JobWriterSetMediaUse(writer, WriterMedia::errorPage, "Gone", 1); },
         "%QVXError:", "%QVXError: onerror (Letter)"},
        {[](Writer& writer) { JobWriterSetMediaUse(writer, WriterMedia::errorPage, "Blue", 0); },
         "%QVXError:", "%QVXError: off "},
        {[](Writer& writer) { JobWriterSetSeparator(writer, true, "Blue"); },
         "%QVXSeparator:", "%QVXSeparator: (Blue)"},
        {[](Writer& writer) { JobWriterSetChapters(writer, true, "3 7..9 "); },
         "%QVXChapters:", "%QVXChapters: 3 7..9 "},
        {[](Writer& writer) { JobWriterSetChapters(writer, true, ""); }, "%QVXChapters", "%QVXChaptersAreSets: on "},
        {[](Writer& writer) {
             JobWriterSetDuplex(writer, Sides::printedInterleaves);
             JobWriterSetMediaUse(writer, WriterMedia::second, "Pink");
         },
         "%QVXTransparencyMode:", "%QVXTransparencyMode: (Letter) printed (Pink)"},
        {[](Writer& writer) { JobWriterSetPrinterRequired(writer, true, "0123456789012345678901234567890123456789"); },
         "%%DocumentPrinterRequired:", "%%DocumentPrinterRequired: (012345678901234567890123456789) (QT4705)"},
        {[](Writer& writer) {
             JobWriterSetEngineSettings(writer, {.edgeEraseOn = true, .edgeErase = {2, 0.125f}});
         },
         "%QVXEngineEdgeErase:", "%QVXEngineEdgeErase: 2.00 0.12 0.00 0.00 0.00 0.00 0.00 0.00"},
        {[](Writer& writer) {
             JobWriterEnableMicr(writer, true);
             JobWriterSetMicr(writer, true);
         },
         "%QVXMICR:", "%QVXMICR: on "},
    });
}

TEST(JobLines, NameTheLoggedOnUserUnlessHisNameIsTooLong) {
    for (const size_t length : {27, 28}) {
        Shop shop;
        const std::string name(length, 'n');
        shop.machine.setUser(name);
        JobWriterResetToDefaults(shop.writer);
        EXPECT_EQ(shop.lines("%%For:"), length < 28 ? "%%For: (" + name + ")" : "");
    }
}

TEST(PdfLines, AreWrittenInPdfModeOnly) {
    Shop shop;
    JobWriterSetEngineSettings(shop.writer, {.engineFlags = {.pdfFitToPage = true, .pdfPrintAnnotations = true}});
    JobWriterSetPdfOptions(shop.writer, {.useOpp = 1, .pageLoop = true});
    EXPECT_EQ(shop.lines("%QVXPDF"), "");
    JobWriterSetOutputFlags(shop.writer, false, false, false, true, false);
    JobWriterGenerate(shop.writer);
    EXPECT_NE(JobWriterGetText(shop.writer)
                  .find("%QVXPDFAutoCenter: off \r\n%QVXPDFBinaryOK: off \r\n%QVXPDFMediaMatchAll: off \r\n"
                        "%QVXPDFPrintAnnotations: on \r\n%QVXPDFFitToPage: on \r\n%QVXPDFUsePrintersHalftone: off \r\n"
                        "%QVXPDFUseOpp: true\r\n%QVXPDFPageLoop: on \r\n%QVXSpool"),
              std::string::npos);
}

TEST(SheetLines, NameCoversAndInserts) {
    ExpectLines({
        {[](Writer& writer) { JobWriterSetMediaUse(writer, WriterMedia::frontCover, "Blue", 1); },
         "%QVXCovers:", "%QVXCovers: (Blue) front simplex frontside"},
        {[](Writer& writer) {
             JobWriterSetMediaUse(writer, WriterMedia::frontCover, "Blue", 3);
             JobWriterSetMediaUse(writer, WriterMedia::backCover, "Gone", 2);
             JobWriterSetPunch(writer, 4, {false, true});
         },
         "%QVXCovers:", "%QVXCovers: (Blue) punch(none)  front duplex\n%%+ (Letter) back duplex backside"},
        {[](Writer& writer) {
             JobWriterSetMediaUse(writer, WriterMedia::frontCover, "Blue", 4);
             JobWriterAddPageException(writer, PagesOn(TEXT("Pink"), 5, 5, 234));
             ExceptionTextRecord everyPage = PagesOn(TEXT("Blue"), 1, kLastPageOfDocument, 234);
             everyPage.value = 3;
             JobWriterAddPageException(writer, everyPage);
             JobWriterAddPageException(writer, PagesOn(TEXT("Pink"), 1, 1, 233));
             JobWriterSetMediaUse(writer, WriterMedia::backCover, "Pink", 4);
         },
         "%QVXInserts:",
         "%QVXInserts: (Blue) 0\n%%+ (Pink) output(top)  5\n%%+ (Blue) output(stacker)  1..lastpage\n"
         "%%+ (Pink) output(top)  0\n%%+ (Pink)lastpage"},
    });
}

TEST(MediaLines, ListEachMediumOnceWhateverTheirNumber) {
    Shop shop;
    std::string expected = "%QVXMedia: (Letter) sides(2) ";
    for (int number = 10; number < 60; ++number) {
        const std::string name = "Coloured" + std::to_string(number);
        JobWriterAddMedia(shop.writer, {.name = name});
        const ExceptionTextRecord range = PagesOn(platform::wide(name).c_str(), number, number);
        JobWriterAddPageException(shop.writer, range);
        JobWriterAddPageException(shop.writer, range);
        expected += "\n%%+ (" + name + ") sides(2) ";
    }
    EXPECT_EQ(shop.lines("%QVXMedia:"), expected);
    EXPECT_EQ(shop.writer.errorCode, 0);
}

TEST(MediaLines, LeaveTheBodyMediumToTheTrayWhenTheyAreSwitchedOff) {
    Shop shop;
    JobWriterSetDocumentMediaFlag(shop.writer, false);
    JobWriterSetMediaUse(shop.writer, WriterMedia::errorPage, "", 0);
    EXPECT_EQ(shop.lines("%QVXMedia:"), "");
    JobWriterSetMediaUse(shop.writer, WriterMedia::backCover, "Blue", 1);
    EXPECT_EQ(shop.lines("%QVXMedia:"), "%QVXMedia: \n%%+ (Blue) sides(2) ");
    EXPECT_EQ(shop.lines("%%DocumentMedia:"), "");
}

TEST(MediaLines, KnowNamesInAnyScript) {
    Shop shop;
    TKV_WinEncoding<1> name;
    name.setText(TEXT("再生紙再生紙再生紙再生紙再生紙再生紙再生紙再生紙再生紙再生紙"));
    JobWriterAddMedia(shop.writer, {.name = std::string(name.text())});
    JobWriterSetMediaUse(shop.writer, WriterMedia::body, name.text());
    JobWriterSetMediaUse(shop.writer, WriterMedia::errorPage, name.text(), 2);
    EXPECT_EQ(shop.lines("%QVXMedia:"), "%QVXMedia: (" + std::string(name.text()) + ") sides(2) ");
    EXPECT_EQ(shop.writer.errorCode, 0);
}

TEST(CommentWriter, ReportsWhatKeepsAJobFromItsTicket) {
    struct Row {
        void (*set)(Writer& writer);
        int error;
    };
    const Row rows[] = {
        {[](Writer& writer) { JobWriterSetFormatSelector(writer, 2); }, 27},
        {[](Writer& writer) {
             JobWriterSetPrintMethod(writer, {false, true, ""});
         },
         29},
        {[](Writer& writer) { JobWriterSetMediaUse(writer, WriterMedia::body, "letter"); }, 30},
        {[](Writer& writer) { JobWriterSetMediaUse(writer, WriterMedia::frontCover, "", 1); }, 31},
        {[](Writer& writer) { JobWriterSetMediaUse(writer, WriterMedia::backCover, "", 1); }, 32},
        {[](Writer& writer) { JobWriterSetDuplex(writer, Sides::blankInterleaves); }, 36},
        {[](Writer& writer) { JobWriterSetMediaUse(writer, WriterMedia::errorPage, "", 2); }, 37},
        {[](Writer& writer) { JobWriterSetDriverBuild(writer, WideText(48, '8')); }, 0},
        {[](Writer& writer) { JobWriterSetDriverBuild(writer, WideText(49, '8')); }, 62},
        {[](Writer& writer) { JobWriterSetOperatorMessage(writer, std::string(511, 'm')); }, 62},
        {[](Writer& writer) { JobWriterSetChapters(writer, true, std::string(1023, '1')); }, 0},
    };
    for (const Row& row : rows) {
        Shop shop;
        row.set(shop.writer);
        EXPECT_EQ(JobWriterGenerate(shop.writer), row.error);
        EXPECT_EQ(JobWriterGetTextLength(shop.writer) == 0, row.error != 0) << row.error;
    }
}
