// How the job as a whole is finished, and where it goes.
#include "engine/comment/comment_lines.h"

namespace {

struct SidesWords {
    std::string_view printer;
    std::string_view document;  // for any reader of document comments
};
constexpr SidesWords kSimplex{" simplex ", " simplex "};
constexpr SidesWords kLongEdge{" duplex(longedge) ", " duplex(on) "};
constexpr SidesWords kShortEdge{" duplex(shortedge) ", " duplex(tumble) "};
constexpr SidesWords kSides[] = {kSimplex, kLongEdge, kShortEdge, kSimplex, kSimplex, kLongEdge};  // by WriterSides

const SidesWords& Sides(const TicketCommentWriter& job) { return kSides[static_cast<size_t>(job.sidesMode)]; }
bool MakesBooks(const TicketCommentWriter& job) { return job.outputDestination == WriterDestination::bookmaker; }

}  // namespace

bool HasInterleaves(const TicketCommentWriter& job) {
    return job.sidesMode == WriterSides::blankInterleaves || job.sidesMode == WriterSides::printedInterleaves;
}

std::string_view StapleText(const TicketCommentWriter& job) {
    constexpr std::string_view kStapled[] = {" staple(none) ", " staple(front) ", " staple(back) ", " staple(both) "};
    if (MakesBooks(job) && job.staplePosition != 0) return " staple(saddle) ";
    const bool isStapled =
        job.outputDestination == WriterDestination::stapler && job.staplePosition < std::size(kStapled);
    return kStapled[isStapled ? job.staplePosition : 0];
}

std::string_view FoldText(const TicketCommentWriter& job) {
    return MakesBooks(job) && job.staplePosition != 0 ? "fold(saddle) " : "fold(none) ";
}

std::string_view TrimText(const TicketCommentWriter& job) {
    return MakesBooks(job) && job.trim ? " trim(on) " : " trim(off) ";
}

std::string_view JogText(const TicketCommentWriter& job) { return job.jog ? " jog(alternate) " : " jog(none) "; }

std::string_view SidesText(const TicketCommentWriter& job) { return Sides(job).printer; }

std::string_view OutputText(WriterDestination destination) {
    constexpr std::string_view kOutputs[] = {" top ",       " stapler ",       " stacker ",
                                             " bookmaker ", " postprocessor ", " wirecombbinder "};
    return kOutputs[static_cast<size_t>(destination)];
}

void WriteRequirements(CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    const std::string copies =
        job.copiesRequirement ? Join("numcopies(", job.copies < 0 ? 1 : job.copies, ") ") : std::string();
    // Bookmakers fold even what they do not staple.
    const std::string binding = Join(copies, StapleText(job), MakesBooks(job) ? " fold(saddle) " : " fold(none) ");
    const std::string stacking =
        Join(job.collate || job.separator || HasInterleaves(job) ? " collate" : " noncollate", JogText(job));

    AppendCommentLine(block, Join("%%Requirements:  ", binding, Sides(job).document, stacking));
    AppendCommentLine(block, Join("%QVXRequirements: ", binding, Sides(job).printer, stacking,
                                  MakesBooks(job) ? TrimText(job) : std::string_view()));
}

void WriteOutputMediaLine(CommentBlock& block) {
    AppendCommentLine(block, Join("%QVXOutputMedia: ", OutputText(block.job.outputDestination)));
}

void WritePrintMethodLine(CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    if (job.print || !job.storeName.empty())
        AppendCommentLine(block, Join("%QVXPrintMethod:", job.print ? " print" : "",
                                      job.storeName.empty() ? std::string() : Join(" store(", job.storeName, ")")));
    else if (job.destinationText.empty())
        block.errorCode = kWriterNothingToDo;
}

void WriteDestinationLine(CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    if (!job.destinationText.empty())
        AppendCommentLine(block,
                          Join("%QVXDestination: (", job.destinationText, "/", std::string_view(job.title), ")"));
}

void WriteReqPunchLine(CommentBlock& block) { AppendCommentLine(block, Join("%QVXReqPunch: ", block.job.punchValue)); }

void WriteReorderSheetsLine(CommentBlock& block) {
    const DWORD order = block.job.reorderSheets;
    AppendCommentLine(
        block, Join("%QVXReqReorderSheets:", order == 2 ? " faceup" : (order == 3 ? " lastsheetfirst " : " facedown")));
}

void WriteNarrowBooksLine(CommentBlock& block) {
    if (block.job.narrowBooks) AppendCommentLine(block, "%QVXReqNarrowBooks: on ");
}
