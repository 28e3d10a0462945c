// Page exceptions: how neighbours are joined, and what the printer reads of them.
#include <algorithm>
#include <functional>

#include "engine/comment/comment_testing.h"
#include "engine/comment/finishing.h"

namespace {

using Exceptions = std::vector<ExceptionTextRecord>;

ExceptionTextRecord Subset(DWORD output, LONG first, LONG last) {
    ExceptionTextRecord range = Pages(first, last);
    range.featureId = 238;
    range.subset = true;
    range.finishing.output = {true, output};
    return range;
}

template <typename Change>
ExceptionTextRecord With(ExceptionTextRecord range, Change change) {
    change(range);
    return range;
}

struct ExceptionRow {
    const char* keyword;
    Exceptions exceptions;
    const char* lines;
};

void ExpectLines(const std::vector<ExceptionRow>& rows, void (*set)(TicketCommentWriter& writer) = nullptr) {
    for (const ExceptionRow& row : rows) {
        Shop shop;
        if (set) set(shop.writer);
        for (const ExceptionTextRecord& range : row.exceptions)
            JobWriterAddPageException(shop.writer, range);
        EXPECT_EQ(shop.lines(row.keyword), row.lines);
        EXPECT_EQ(shop.writer.errorCode, 0);
    }
}

}  // namespace

TEST(SlipLines, JoinEqualNeighboursAndSplitWhereTheSidesChange) {
    const ExceptionTextRecord punched = With(PagesOn(TEXT("Blue"), 4, 6), [](auto& range) { range.punch = true; });
    ExpectLines(
        {
            {"%QVXSlip:",
             {PagesOn(TEXT("Pink"), 3, 5), PagesOn(TEXT("Pink"), 7, 7)},
             "%QVXSlip: (Pink) simplex 3..5\n%%+  (Pink) simplex 7"},
            {"%QVXSlip:", {PagesOn(TEXT("Blue"), 1, 3), PagesOn(TEXT("Blue"), 4, 6)}, "%QVXSlip: (Blue) duplex 1..6"},
            {"%QVXSlip:",
             {PagesOn(TEXT("Blue"), 1, 3), punched},
             "%QVXSlip: (Blue) duplex 1..3\n%%+  (Blue) duplex 4..6"},
            {"%QVXSlip:",
             {PagesOn(TEXT("Blue"), 1, 3), PagesOn(TEXT("Pink"), 4, 99999)},
             "%QVXSlip: (Blue) duplex 1..3\n%%+  (Pink) simplex 4..lastpage"},
            // A range between two neighbours keeps them apart only if it ends inside the second one.
            {"%QVXSlip:",
             {PagesOn(TEXT("Blue"), 1, 3), PlexPages(2, 4, 6), PagesOn(TEXT("Blue"), 4, 6)},
             "%QVXSlip: (Blue) duplex 1..6"},
            {"%QVXSlip:",
             {PagesOn(TEXT("Blue"), 1, 10), PlexPages(2, 3, 5), PlexPages(1, 6, 8)},
             "%QVXSlip: (Blue) duplex 1..5\n%%+  (Blue) simplex 6..10"},
            // Sides of the whole document, set once: the blue pages stay where they are.
            {"%QVXSlip:",
             {With(PagesOn(TEXT("Blue"), 5, 9),
                   [](auto& range) {
                       range.plex = {true, 1};
                   }),
              PlexPages(2, 1, 20)},
             "%QVXSlip: (Blue) duplex 5..9"},
        },
        [](TicketCommentWriter& writer) { JobWriterSetDuplex(writer, Sides::longEdge); });
}

TEST(PageExceptionLines, SayWhatDiffersFromTheJob) {
    const auto side = [](DWORD side, LONG first, LONG last) {
        return With(Pages(first, last), [side](auto& range) { range.side = {true, side}; });
    };
    const auto rotated = [](DWORD angle, LONG first, LONG last) {
        return With(Pages(first, last), [angle](auto& range) { range.rotate = {true, angle}; });
    };
    const auto copied = [](DWORD copies, LONG first, LONG last) {
        return With(Pages(first, last), [copies](auto& range) { range.pageCopies = copies; });
    };
    const auto shifted = With(Pages(3, 5), [](auto& range) {
        range.shiftSet = true;
        range.shift = {1.5f, 0, -1.5f, 0};
    });
    const auto onBlue = With(PagesOn(TEXT("Blue"), 7, 8), [](auto& range) { range.plex = {true, 2}; });
    ExpectLines({
        {"%QVXPeSide:",
         {side(1, 1, 2), side(2, 5, 5), side(1, 0, 0), side(kUnset, 7, 7)},
         "%QVXPeSide: forcefront 1..2 forceback 5 "},
        {"%QVXPePlex:", {PlexPages(2, 3, 5)}, "%QVXPePlex:  duplex(longedge) 3  simplex 6 "},
        {"%QVXPePlex:",
         {PlexPages(2, 1, 2), PlexPages(3, 3, 4)},
         "%QVXPePlex:  duplex(longedge) 1  duplex(shortedge) 3  simplex 5 "},
        {"%QVXPePlex:",
         {PlexPages(2, 1, 2), PlexPages(2, 3, 4), PlexPages(kUnset, 5, 6)},
         "%QVXPePlex:  duplex(longedge) 1  simplex 5  simplex 7 "},
        // Between two ranges stand others, which say nothing about the plex or repeat it.
        {"%QVXPePlex:",
         {PlexPages(2, 1, 3), Pages(6, 6), PlexPages(3, 4, 9)},
         "%QVXPePlex:  duplex(longedge) 1  duplex(shortedge) 4  simplex 10 "},
        {"%QVXPePlex:",
         {PlexPages(2, 6, 9), onBlue, PlexPages(3, 10, 12)},
         "%QVXPePlex:  duplex(longedge) 6  duplex(shortedge) 10  simplex 13 "},
        {"%QVXPeShift:",
         {shifted, With(shifted, [](auto& range) { range.lastPage = 99999; })},
         "%QVXPeShift:  frontX(1.50) frontY(0.00) backX(-1.50) backY(0.00)  3..5\n"
         "%%+  frontX(1.50) frontY(0.00) backX(-1.50) backY(0.00)  3..lastpage"},
        {"%QVXPeRotate:",
         {rotated(2, 2, 3), rotated(2, 7, 7), rotated(1, 8, 8), rotated(3, 9, 9)},
         "%QVXPeRotate:  rotate(90)  2..3 7\n%%+  rotate(180)  9"},
        {"%QVXPePageCopies:", {copied(3, 5, 7)}, "%QVXPePageCopies: copies(3) 5 copies(1) 8 "},
        {"%QVXPePageCopies:",
         {copied(2, 1, 2), copied(2, 3, 4), copied(0, 6, 6)},
         "%QVXPePageCopies: copies(2) 1 copies(1) 5 "},
    });
}

TEST(PageExceptionLines, ContinueWhenTheyGrowLong) {
    Exceptions sides, angles, plexes;
    for (LONG page = 100; page < 118; page += 2) {
        sides.push_back(With(Pages(page, page), [](auto& range) { range.side = {true, 1}; }));
        angles.push_back(With(Pages(page, page + 1), [](auto& range) { range.rotate = {true, 4}; }));
        plexes.push_back(PlexPages(2, page, page));
    }
    ExpectLines({
        {"%QVXPeSide:", sides,
         "%QVXPeSide: forcefront 100 forcefront 102 forcefront 104 forcefront 106 forcefront 108 \n"
         "%%+ forcefront 110 forcefront 112 forcefront 114 forcefront 116 "},
        {"%QVXPeRotate:", angles,
         "%QVXPeRotate:  rotate(270)  100..101 102..103 104..105 106..107 108..109 110..111\n"
         "%%+  112..113 114..115 116..117"},
        {"%QVXPePlex:", plexes,
         "%QVXPePlex:  duplex(longedge) 100  simplex 101  duplex(longedge) 102  simplex 103  duplex(longedge) 104 \n"
         "%%+  simplex 105  duplex(longedge) 106  simplex 107  duplex(longedge) 108  simplex 109  duplex(longedge) 110 "
         "\n"
         "%%+  simplex 111  duplex(longedge) 112  simplex 113  duplex(longedge) 114  simplex 115  duplex(longedge) 116 "
         "\n"
         "%%+  simplex 117 "},
    });
}

TEST(SubsetLines, MarkWhereSubsetsBegin) {
    ExpectLines({
        {"%QVXPeSubset:", {PagesOn(TEXT("Blue"), 1, 2)}, ""},
        {"%QVXPeSubset:", {Subset(1, 5, 8)}, "%QVXPeSubset:  5 9"},
        {"%QVXPeSubset:", {Subset(1, 1, 3), Subset(1, 4, 6), Subset(1, 10, 12)}, "%QVXPeSubset:  1 4 7 10 13"},
    });
}

// Handouts that are stapled out of a job that is not, and the reverse.
TEST(SubsetLines, SwitchFinishingOnAndBack) {
    const ExceptionTextRecord stapled = With(Subset(2, 3, 5), [](auto& range) { range.finishing.staple = {true, 2}; });
    const ExceptionTextRecord firstPage = With(stapled, [](auto& range) { range.firstPage = range.lastPage = 1; });
    const auto toTopWithJog = [](TicketCommentWriter& writer) { JobWriterSetJog(writer, true); };
    ExpectLines(
        {
            {"%QVXPeOutput:", {stapled}, "%QVXPeOutput:  stapler 3  top  6"},
            {"%QVXPeStaple:", {stapled}, "%QVXPeStaple:  staple(front) 3  staple(none) 6 "},
            {"%QVXPeStaple:", {firstPage}, "%QVXPeStaple:  staple(front) 1  staple(none) 2 "},
            {"%QVXPeJog:", {stapled}, "%QVXPeJog:  jog(none) 3  jog(none) 6 "},
            {"%QVXPeTrim:", {stapled}, ""},
        },
        toTopWithJog);

    const ExceptionTextRecord stacked = With(Subset(3, 3, 5), [](auto& range) {
        range.finishing.jog = {true, 7};
        range.finishing.staple = {true, kUnset};
    });
    const auto toStapler = [](TicketCommentWriter& writer) {
        JobWriterSetDestination(writer, Destination::stapler);
        JobWriterSetStaple(writer, 3);
    };
    ExpectLines(
        {
            {"%QVXPeOutput:", {stacked, Subset(1, 6, 7)}, "%QVXPeOutput:  stacker 3  top 6  stapler  8"},
            {"%QVXPeStaple:", {stacked, Subset(1, 6, 7)}, "%QVXPeStaple:  staple(none) 3  staple(both) 8 "},
            {"%QVXPeJog:", {stacked, Subset(1, 6, 7)}, "%QVXPeJog:  jog(alternate) 3  jog(none) 6 "},
            {"%QVXPeOutput:",
             {Subset(kUnset, 3, 5), Subset(3, 9, 9)},
             "%QVXPeOutput:  stapler  3  stapler  6  stacker 9  stapler  10"},
            {"%QVXPeStaple:",
             {With(Subset(kUnset, 3, 5),
                   [](auto& range) {
                       range.finishing.staple = {true, kUnset};
                   })},
             "%QVXPeStaple:  staple(both) 3 "},
        },
        toStapler);

    // What a subset has not chosen is off on its pages, and the job's own comes back behind it.
    ExpectLines({{"%QVXPeJog:", {Subset(2, 3, 5)}, "%QVXPeJog:  jog(none) 3  jog(alternate) 6 "}},
                [](TicketCommentWriter& writer) {
                    JobWriterSetDestination(writer, Destination::stapler);
                    JobWriterSetJog(writer, true);
                });

    const ExceptionTextRecord booklet = With(Subset(4, 9, 16), [](auto& range) {
        range.finishing.staple = {true, 5};
        range.finishing.trim = {true, 10};
    });
    ExpectLines({
        {"%QVXPeStaple:", {booklet}, "%QVXPeStaple:  staple(saddle) 9  staple(none) 17 "},
        {"%QVXPeTrim:", {booklet}, "%QVXPeTrim:  trim(on) 9  trim(off) 17 "},
        {"%QVXPeFold:", {booklet}, "%QVXPeFold:  fold(saddle) 9  fold(none) 17 "},
    });
}

TEST(SubsetLines, SayOnlyWhatDiffersFromTheJob) {
    const auto unchosen = [](DWORD output) {
        return With(Subset(output, 3, 5), [](auto& range) {
            range.finishing.jog = range.finishing.staple = {false, kUnset};
        });
    };
    ExpectLines({{"%QVXPeJog:", {unchosen(1)}, ""}});

    // A job of saddle-stitched books, some of whose pages go to the stapler, which makes no saddles.
    const auto front = With(Subset(2, 3, 5), [](auto& range) { range.finishing.staple = {true, Staple::front}; });
    ExpectLines(
        {
            {"%QVXPeStaple:", {unchosen(2)}, "%QVXPeStaple:  staple(both) 3  staple(saddle) 6 "},
            {"%QVXPeStaple:", {front}, "%QVXPeStaple:  staple(front) 3  staple(saddle) 6 "},
            {"%QVXPeStaple:", {unchosen(4)}, "%QVXPeStaple:  staple(saddle) 3 "},
        },
        [](TicketCommentWriter& writer) {
            JobWriterSetDestination(writer, Destination::bookmaker);
            JobWriterSetStaple(writer, 4);
        });

    // One whose books are only folded.
    ExpectLines({{"%QVXPeFold:", {unchosen(1)}, "%QVXPeFold:  fold(none) 3 fold(saddle) 6 "}},
                [](TicketCommentWriter& writer) { JobWriterSetDestination(writer, Destination::bookmaker); });
}

// The printer keeps finishing on until it is told otherwise, so each of these is a stack of spoilt sheets when wrong.
TEST(SubsetLines, SwitchOffWhatTheNextSheetsMustNotGet) {
    // Staple, jog, fold and trim at the start / after the end, when the next subset goes to the destinations 1 to 5 and
    // when none follows. "*": no rule of its own.
    const struct {
        WORD job, subset;
        const char* resets;
    } rows[] = {
        {1, 1, "/ / / / / /"},
        {1, 2, "/SJ / /S / /SJ /SJ"},
        {1, 3, "/J / / /J /J /J"},
        {1, 4, "/SFT /FT /SFT / /SFT /SFT"},
        {1, 5, "/ / / / / /"},
        {2, 1, "/ / / / / /"},
        {2, 2, "/SJ / /S /J /SJ /"},
        {2, 3, "S/J S/ S/ S/J S/J S/"},
        {2, 4, "/SFT /FT /FT / /SFT /FT"},
        {2, 5, "S/ S/ S/ S/ S/ S/"},
        {3, 1, "/ / / / / /"},
        {3, 2, "/SJ / /S /J /J /S"},
        {3, 3, "/SJ / / /J /SJ /"},
        {3, 4, "J/SFT J/FT J/SFT J/ J/SFT J/SFT"},
        {3, 5, "J/ J/ J/ J/ J/ J/"},
        {4, 1, "SFT/ SFT/ SFT/ SFT/ * SFT/"},
        {4, 2, "FT/SJ FT/ FT/S FT/J * FT/J"},
        {4, 3, "SFT/SJ SFT/ SFT/ SFT/J * SFT/J"},
        {4, 4, "/SFT /FT /SFT / * /"},
        {5, 1, "/ / / * / /"},
        {5, 2, "/SJ / /S * /SJ /SJ"},
        {5, 3, "/J / / * /J /J"},
    };
    const auto letters = [](const std::array<DWORD, 4>& resets) {
        std::string text;
        for (const DWORD reset : resets)
            if (reset) text += std::string_view(" S    J F  T").at(reset);
        return text;
    };
    for (const auto& row : rows) {
        std::string resets;
        for (const DWORD next : {1, 2, 3, 4, 5, 0}) {
            const FinishingRule* rule = FindFinishingRule(Destination::Code{row.job}, row.subset, next);
            const bool isOwn = rule && rule->jobDestination == row.job;
            resets += (isOwn ? letters(rule->startResets) + "/" + letters(rule->endResets) : "*") + (next ? " " : "");
        }
        EXPECT_EQ(resets, row.resets) << row.job << ' ' << row.subset;
    }
}

TEST(SubsetLines, NameEverythingAgainWithoutRules) {
    const ExceptionTextRecord stapled = With(Subset(2, 1, 4), [](auto& range) { range.finishing.staple = {true, 2}; });
    ExpectLines(
        {
            {"%QVXPeOutput:", {stapled, Subset(1, 7, 8)}, "%QVXPeOutput:  stapler  1 %QVXPeOutput:  top  7 "},
            {"%QVXPeStaple:", {stapled, Subset(1, 7, 8)}, "%QVXPeStaple:  staple(front)  1   staple(none)  5  "},
            {"%QVXPeJog:", {stapled}, "%QVXPeJog:  jog(none)  1 "},
        },
        [](TicketCommentWriter& writer) {
            JobWriterSetFinishingMode(writer, false);
            JobWriterSetJog(writer, true);
        });
}

TEST(PageExceptionList, ChecksItsIndexes) {
    Shop shop;
    JobWriterResizePageExceptions(shop.writer, 2);
    EXPECT_EQ(JobWriterSetPageException(shop.writer, 1, Pages(3, 4)), 0);
    ExceptionTextRecord record;
    EXPECT_EQ(JobWriterGetPageException(shop.writer, 1, record), 0);
    EXPECT_EQ(record.lastPage, 4);
    for (const LONG index : {-1, 2}) {
        EXPECT_EQ(JobWriterSetPageException(shop.writer, index, Pages(5, 6)), kWriterNoSuchException);
        EXPECT_EQ(JobWriterGetPageException(shop.writer, index, record), kWriterNoSuchException);
    }
    EXPECT_EQ(record.lastPage, 4);
    JobWriterResizePageExceptions(shop.writer, 0);
    EXPECT_EQ(JobWriterGetPageException(shop.writer, 0, record), kWriterNoSuchException);
}
