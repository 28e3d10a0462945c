/*
 * Runs TakePageRanges over a table of texts, without any window. Each row is widened, read, and
 * its spans written back as "first-last " for comparison, together with the error and the text
 * left unread. Reading stops at the first fault, so a row expects one error at most.
 */
#include "ui/pageexceptions/range_text.h"

#include <gtest/gtest.h>

#include "ids/exceptions_page.h"

namespace {

constexpr DWORD kNumber = IDS_EXC_BAD_PAGE_NUMBER;
constexpr DWORD kPoints = IDS_EXC_BAD_RANGE;

struct Case {
    std::string text;
    std::string ranges;
    DWORD error = 0;
    // Has to stay behind text and error, since its default reads both. A faulty row expects its
    // whole text unread unless it says otherwise: in "1..5, 8 0 12" two ranges are taken first,
    // and " 0 12" is left with the blank before the fault.
    std::string unread = error ? text : "";
};

// clang-format off
const Case kCases[] = {
    {"",                  ""},
    {" , ",               ""},
    {"1..5, 8 12..",      "1-5 8-8 12-99999 "},
    {",,10  ,200, ",      "10-10 200-200 "},     // a separator without a number before it ends nothing
    {"..7",               "1-7 "},
    {"3 ..7",             "3-3 1-7 "},
    {"7..",               "7-99999 "},
    {"7.",                "7-99999 "},
    {"7..\r\n2",          "7-99999 2-2 "},
    {"5..0",              "5-5 "},
    {"..0",               "1-1 "},
    {"5..007",            "5-7 "},               // only a first page may not begin with 0
    {"99999 1..99999",    "99999-99999 1-99999 "},
    {"3-5 -2 7-",         "3-5 1-2 7-99999 "},
    {"9..3 4 4",          "9-3 4-4 4-4 "},       // the list refuses these

    {"0",                 "", kNumber},
    {"05",                "", kNumber},
    {"0..4",              "", kNumber},
    {"100000",            "", kNumber},
    {"1..100000",         "", kNumber},
    {"4294967297",        "", kNumber},          // 1 in 32 bits
    {std::string(600, '9'), "", kNumber},

    {".",                 "", kPoints},
    {"..",                "", kPoints},
    {".5",                "", kPoints},
    {"5.3",               "", kPoints},
    {"7. ",               "", kPoints},
    {"7.\r\n",            "", kPoints},
    {"5...",              "", kPoints},
    {"5...7",             "", kPoints},
    {"5.. 9",             "", kPoints},
    {"5..,",              "", kPoints},
    {"1..15..20",         "", kPoints},
    {"1..5.",             "", kPoints},
    {"5x6",               "", kPoints},
    {"3--5",              "", kPoints},
    {"3-.5",              "", kPoints},
    {"\xEF\xBC\x95",      "", kPoints},          // a wide 5

    {"1..5, 8 0 12",      "1-5 8-8 ", kNumber, " 0 12"},
    {"2,4.6,8",           "2-2 ",     kPoints, ",4.6,8"},
};
// clang-format on

TEST(RangeText, IsReadUpToItsFirstFault) {
    for (const Case& row : kCases) {
        // The quotes make blanks at the ends visible in a failure.
        SCOPED_TRACE('"' + row.text + '"');
        const WideText typed = FromUtf8(row.text);
        // The call moves this view past what it has read, while typed keeps the characters and has
        // to outlive it.
        WideView unread = typed;
        const ParsedRanges parsed = TakePageRanges(unread);
        std::string ranges;
        // Spans come in the order typed, neither sorted nor checked against each other, so 9-3 and
        // a second 4-4 pass through.
        for (const PageSpan& pages : parsed.ranges)
            ranges += std::to_string(pages.firstPage) + "-" + std::to_string(pages.lastPage) + " ";
        EXPECT_EQ(ranges, row.ranges);
        EXPECT_EQ(parsed.errors, row.error ? std::vector{row.error} : std::vector<DWORD>());
        EXPECT_EQ(ToUtf8(unread), row.unread);
    }
}

}  // namespace
