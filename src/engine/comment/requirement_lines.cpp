// How the job as a whole is finished, and where it goes.
#include "engine/comment/comment_lines.h"

namespace {

// Both words are empty for an unknown sides code, and WriteRequirements tests for that.
struct SidesWords {
    std::string_view printer;
    std::string_view document;  // for any reader of document comments
};
constexpr SidesWords kSimplex{" simplex ", " simplex "};
constexpr SidesWords kLongEdge{" duplex(longedge) ", " duplex(on) "};
constexpr SidesWords kShortEdge{" duplex(shortedge) ", " duplex(tumble) "};
// Indexed by the code less Sides::oneSided, so the order must follow the enumeration. Several
// codes share the words of simplex or of the long edge.
constexpr SidesWords kSides[] = {kSimplex, kLongEdge, kShortEdge, kSimplex, kSimplex, kLongEdge};  // by Sides

// None for a number that the printer does not know.
SidesWords WordsOf(Sides::Code sides) { return Sides::IsKnown(sides) ? kSides[sides - Sides::oneSided] : SidesWords(); }

bool MakesBooks(const TicketCommentWriter& job) { return job.outputDestination == Destination::bookmaker; }

// The destination decides what the staple value means. A value of 2 gives " staple(back) " at the
// stapler, " staple(saddle) " at the bookmaker and " staple(none) " anywhere else; at the stapler
// a value past the table, such as 4, also falls back to none.
std::string_view StapleOf(const TicketCommentWriter& job) {
    constexpr std::string_view kStapled[] = {" staple(none) ", " staple(front) ", " staple(back) ", " staple(both) "};
    if (MakesBooks(job) && job.stapleValue != 0) return " staple(saddle) ";
    const bool isStapled = job.outputDestination == Destination::stapler && job.stapleValue < std::size(kStapled);
    return kStapled[isStapled ? job.stapleValue : 0];
}

// An empty text selects the word for "none", which lets callers switch a finishing off by passing
// "".
void SetText(NarrowField& field, std::string_view text, std::string_view none) { field = text.empty() ? none : text; }

}  // namespace

void SetStapleText(CommentBlock& block, std::string_view text) { SetText(block.stapleText, text, " staple(none) "); }
void SetFoldText(CommentBlock& block, std::string_view text) { SetText(block.foldText, text, " fold(none) "); }
void SetTrimText(CommentBlock& block, std::string_view text) { SetText(block.trimText, text, " trim(off) "); }
void SetOutputText(CommentBlock& block, std::string_view text) { SetText(block.outputText, text, " top "); }
void SetSidesText(CommentBlock& block, std::string_view text) { SetText(block.sidesText, text, " simplex "); }
void SetJogText(CommentBlock& block, std::string_view text) { SetText(block.jogText, text, " jog(none) "); }

// BuildSubsets reads this destination in rule mode for subsets that name no output, so it has to
// be set before them.
void SetFinishingDestination(CommentBlock& block, Destination::Code destination) {
    block.finishingDestination = destination;
}

bool HasInterleaves(const TicketCommentWriter& job) { return Sides::AreTransparencies(job.sidesMode); }

// Besides writing two lines, this leaves the staple, fold, trim, sides and jog words in the block.
// The entries for page subsets fall back on the staple, trim and jog words, so this must run
// before WritePeSubset.
void WriteRequirements(CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    const SidesWords sides = WordsOf(job.sidesMode);
    SetFinishingDestination(block, job.outputDestination);
    SetStapleText(block, StapleOf(job));
    // Bookmakers fold even what they do not staple.
    SetFoldText(block, MakesBooks(job) ? "fold(saddle) " : "fold(none) ");
    // The empty text makes SetTrimText store " trim(off) ".
    SetTrimText(block, MakesBooks(job) && job.trimFlags ? " trim(on) " : "");
    // For an unknown sides code the stored text stays as it was, and both lines go without a word
    // for sides.
    if (!sides.printer.empty()) SetSidesText(block, sides.printer);
    SetJogText(block, job.jogFlags ? " jog(alternate) " : " jog(none) ");

    // A negative count is written as one copy. Without the requirement flag the word is left out
    // altogether.
    const std::string copies =
        job.copiesRequirement ? Join("numcopies(", job.copies < 0 ? 1 : job.copies, ") ") : std::string();
    const std::string binding = Join(copies, block.stapleText, " ", block.foldText);
    // Separators and interleaves imply collated output even when the collate flag is off.
    const std::string stacking =
        Join(job.collateFlags || job.separatorFlags || HasInterleaves(job) ? " collate" : " noncollate", block.jogText);
    // Spacing aside, three copies of a plain one-sided job give "numcopies(3) staple(none)
    // fold(none) simplex noncollate jog(none)" after both keywords. The lines differ in their
    // words for two-sided printing, and the trim word goes to the printer alone, and only for
    // books.
    AppendCommentLine(block, Join("%%Requirements:  ", binding, sides.document, stacking));
    AppendCommentLine(block, Join("%QVXRequirements: ", binding, sides.printer, stacking,
                                  MakesBooks(job) ? std::string_view(block.trimText) : std::string_view()));
}

void WriteOutputMediaLine(CommentBlock& block) {
    constexpr std::string_view kOutputs[] = {" top ",       " stapler ",       " stacker ",
                                             " bookmaker ", " postprocessor ", " wirecombbinder "};
    // Stops the build when an output is added without a word, which would otherwise be announced
    // as top.
    static_assert(std::size(kOutputs) == Destination::last, "a new output needs its word for the printer");
    // The subtraction is held unsigned, so a code below top becomes a huge number and the single
    // comparison with the table size catches it as well as a code that is too high. Both are
    // written as top.
    const size_t output = block.job.outputDestination - Destination::top;
    SetOutputText(block, kOutputs[output < std::size(kOutputs) ? output : 0]);
    AppendCommentLine(block, Join("%QVXOutputMedia: ", block.outputText));
}

void WritePrintMethodLine(CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    // Storing needs a name as well as the flag; with an empty name the job does not count as
    // stored.
    const bool isStored = job.storeFlag && !job.storeName.empty();
    // Printing and storing may be asked for together and then share one line, as in " print
    // store(name)". A job with neither is an error, unless a destination text gives it something
    // to do.
    if (job.printFlag || isStored)
        AppendCommentLine(block, Join("%QVXPrintMethod:", job.printFlag ? " print" : "",
                                      isStored ? Join(" store(", job.storeName, ")") : std::string()));
    else if (job.destinationText.empty())
        block.errorCode = kWriterNothingToDo;
}

void WriteDestinationLine(CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    if (!job.destinationText.empty())
        AppendCommentLine(block, Join("%QVXDestination: (", job.destinationText, "/", job.title, ")"));
}

void WriteReqPunchLine(CommentBlock& block) { AppendCommentLine(block, Join("%QVXReqPunch: ", block.job.punchValue)); }

void WriteReorderSheetsLine(CommentBlock& block) {
    // Face down is the default and covers any order not tested below.
    std::string_view order = " facedown";
    if (block.job.reorderSheets == SheetOrder::faceUp) order = " faceup";
    if (block.job.reorderSheets == SheetOrder::lastSheetFirst) order = " lastsheetfirst ";
    AppendCommentLine(block, Join("%QVXReqReorderSheets:", order));
}

void WriteNarrowBooksLine(CommentBlock& block) {
    if (block.job.narrowBooks) AppendCommentLine(block, "%QVXReqNarrowBooks: on ");
}
