// The way out that the message of a conflict names: whoever takes it gets what was refused before.
#include "testing/steps.h"
#include "ui/print_shop.h"

using namespace platform;

namespace {

using Words = std::vector<std::string_view>;

// Drives the preferences dialog through a table of conflicts and checks that the remedy in each
// message works. A row gives the steps that set up the conflict, the steps that are refused, and
// the way out. Each row runs in a shop of its own and takes the refused steps twice: first they
// must bring up the message, and after the way out they must pass without one. Steps are flat
// lists of words, which parseSteps divides into actions with their arguments.
struct WayOut {
    const char* message;  // some words of it
    Words before;
    Words refused;
    Words way;
};

// Puts pages 3 and 4 into the list and selects them all, so that the panel steps after it apply to
// both. It has to be defined above kWaysOut, whose initialisation reads it through onPages.
const Words kPages = {"open", "Page exceptions", "type", "New ranges", "3..4", "click", "Add", "check", "All pages"};

// Takes its own copy of the steps and puts the common ones in front, so a row spells out only what
// is particular to it.
Words onPages(Words steps) {
    steps.insert(steps.begin(), kPages.begin(), kPages.end());
    return steps;
}

// The refused steps run once after "before" and again after "way", so both must end where the
// refused steps can begin, unless these open a page themselves. That is why the last row's way
// returns to Page exceptions: its refused click on Bookmaker needs that page. Two rows may share a
// message when the order of the choices differs, as with booklets, where either the finisher or
// the booklet can come second.
const WayOut kWaysOut[] = {
    {"Only the stapler can staple",
     {"open", "Finishing", "click", "Stapler", "click", "Front"},
     {"click", "Top tray"},
     {"click", "Not stapled"}},
    {"Only the bookmaker can saddle-stitch",
     {"click", "Two-sided, long edge", "open", "Finishing", "click", "Bookmaker", "click", "Saddle stitch"},
     {"click", "Top tray"},
     {"click", "Not stapled"}},
    {"Only the bookmaker can trim",
     {"click", "Two-sided, long edge", "open", "Finishing", "click", "Bookmaker", "check", "Trim"},
     {"click", "Top tray"},
     {"uncheck", "Trim"}},
    {"stack with an offset",
     {"open", "Finishing", "click", "Stacker", "check", "Offset stacking"},
     {"click", "Top tray"},
     {"uncheck", "Offset stacking"}},
    {"Only the bookmaker makes booklets",
     {},
     {"open", "Job", "click", "Booklet"},
     {"open", "Finishing", "click", "Bookmaker"}},
    {"Only the bookmaker makes booklets",
     {"open", "Finishing", "click", "Bookmaker", "open", "Job", "click", "Booklet"},
     {"open", "Finishing", "click", "Top tray"},
     {"open", "Job", "click", "One-sided"}},
    {"Transparencies cannot go to the bookmaker",
     {"open", "Finishing", "click", "Bookmaker"},
     {"open", "Job", "click", "Transparencies, blank interleaves"},
     {"open", "Finishing", "click", "Top tray"}},
    {"too large for the stapler",
     {"open", "Finishing", "click", "Stapler", "click", "Front"},
     {"open", "Job", "choose", "Body", "Tabloid"},
     {"open", "Finishing", "click", "Not stapled", "click", "Top tray"}},
    {"Separator sheets need collated copies",
     {"uncheck", "Collate"},
     {"check", "Separator sheets"},
     {"check", "Collate"}},
    {"Printing on the back needs",
     {"click", "Front cover", "click", "Both sides"},
     {"choose", "Front cover", "Labels"},
     {"click", "Front side"}},
    {"cannot be delivered face up",
     {"open", "Finishing", "click", "Face up"},
     {"open", "Job", "choose", "Body", "Labels"},
     {"open", "Finishing", "click", "Face down"}},
    {"cannot be punched",
     {"open", "Finishing", "check", "Punch holes"},
     {"open", "Job", "choose", "Body", "Cover"},
     {"open", "Finishing", "uncheck", "Punch holes"}},

    // With page exceptions
    {"Printing on the back needs",
     onPages({"choose", "Medium", "Labels", "click", "Apply to pages"}),
     {"open", "Job", "click", "Two-sided, long edge"},
     {"open", "Page exceptions", "click", "Layout", "click", "One-sided", "click", "Apply to pages", "answer", "OK"}},
    {"A job on transparencies cannot",
     onPages({"choose", "Medium", "Blue", "click", "Apply to pages"}),
     {"open", "Job", "click", "Transparencies, blank interleaves"},
     {"open", "Page exceptions", "click", "Summary", "click", "Delete all"}},
    {"do not go together with some page exceptions",
     onPages({"choose", "Medium", "Tabloid", "click", "Apply to pages"}),
     {"open", "Job", "click", "Transparencies, blank interleaves"},
     {"open", "Page exceptions", "click", "Summary", "click", "Delete all"}},
    {"must be equally long",
     onPages({"choose", "Medium", "Tabloid", "click", "Apply to pages", "click", "Finishing"}),
     {"open", "Finishing", "click", "Stapler"},
     {"open", "Page exceptions", "check", "Finish these pages separately", "click", "Top tray", "click",
      "Apply to pages", "answer", "OK"}},
    {"must all have the same height",
     onPages({"choose", "Medium", "Blue", "click", "Apply to pages", "open", "Job", "click", "Two-sided, long edge",
              "open", "Finishing", "click", "Bookmaker", "open", "Job", "click", "Booklet"}),
     {"open", "Job", "choose", "Body", "A4"},
     {"open", "Page exceptions", "click", "Summary", "click", "Delete all"}},
    {"too large for the stapler",
     onPages({"click", "Finishing", "check", "Finish these pages separately", "click", "Stapler", "click", "Front",
              "click", "Apply to pages", "answer", "OK"}),
     {"click", "Other media", "choose", "Medium", "Tabloid", "click", "Apply to pages"},
     {"click", "Finishing", "check", "Finish these pages separately", "click", "Not stapled", "click", "Top tray",
      "click", "Apply to pages", "answer", "OK"}},
    {"only pages that are printed on both sides",
     onPages({"click", "Finishing", "check", "Finish these pages separately"}),
     {"click", "Bookmaker"},
     {"open", "Job", "click", "Two-sided, long edge", "open", "Page exceptions"}},
};

// The parameter is an index into kWaysOut and also ends up in the test's name, so a row inserted
// in the middle renumbers those after it.
struct NamedWayOut : testing::TestWithParam<size_t> {};

}  // namespace

TEST_P(NamedWayOut, LeadsOut) {
    const WayOut& row = kWaysOut[GetParam()];
    PrintShop shop;
    // Rows start on the Job page, which is why some begin with a click such as "Two-sided, long
    // edge" and open no page first.
    User& user = shop.preferences("Job");
    const auto takeAll = [&](const Words& words) {
        for (const Step& step : parseSteps(words))
            take(user, step);
    };
    takeAll(row.before);
    takeAll(row.refused);
    // The text of the message is checked as it is dismissed; it has to be gone before the way out
    // can be taken. A wrong text is reported, but the row still goes on to try the way out.
    EXPECT_TRUE(says(user.dismiss(), row.message));
    takeAll(row.way);
    takeAll(row.refused);
    // The message is dismissed here only if the expectation fails, since the streamed part is not
    // evaluated otherwise; the failure then shows what was refused again.
    EXPECT_FALSE(user.isInterrupted()) << user.dismiss();
}

// Range leaves out its end, so the last index is the size less one. Both bounds must have the same
// type, hence size_t{0}.
INSTANTIATE_TEST_SUITE_P(Every, NamedWayOut, testing::Range(size_t{0}, std::size(kWaysOut)));
