// Sheets that the printer adds to the job from other media: covers, inserts, and pages printed on slip sheets.
#include "engine/comment/comment_lines.h"

namespace {

// Punching the job would spoil this sheet.
std::string_view PunchRemark(const TicketCommentWriter& job, bool sheetMayBePunched) {
    // WriteInsertsLines also uses the empty result to decide on spacing, so a change to the blanks
    // here affects its page number.
    return job.punchValue != 0 && !sheetMayBePunched ? " punch(none) " : "";
}

// Makes a new destination stop the build, because the switch below would silently send its inserts
// to top.
static_assert(Destination::last == Destination::wireCombBinder, "can inserts go to the new output?");
std::string_view OutputOfInsert(const TicketCommentWriter& job, const ExceptionTextRecord& insert) {
    // The insert's own value counts only from top to stacker. With any other value, bookmaker for
    // instance, the destination of the job decides: at the stapler that insert gets "
    // output(stapler) ".
    const bool hasOwn = insert.value >= Destination::top && insert.value <= Destination::stacker;
    switch (hasOwn ? insert.value : DWORD{job.outputDestination}) {
        case Destination::stapler:
            return " output(stapler) ";
        case Destination::stacker:
            return " output(stacker) ";
        // At these destinations the entry carries no output word at all.
        case Destination::bookmaker:
        case Destination::postprocessor:
        case Destination::wireCombBinder:
            return "";
    }
    return " output(top) ";
}

// Three sources in order of rank: the plex of the range, then its extra setting, then the sides of
// the job.
std::string_view SidesOfSlip(const TicketCommentWriter& job, const ExceptionTextRecord& range,
                             const WriterMediaEntry& medium) {
    constexpr std::string_view kSimplex = "simplex", kDuplex = "duplex";
    const OptionPair& sides = range.plex.set ? range.plex : range.extra;
    // With neither setting given, a two-sided job on a medium with one printable side still yields
    // simplex.
    if (sides.value == kUnset) return job.sidesMode == Sides::oneSided || medium.sides == 1 ? kSimplex : kDuplex;
    // An explicit plex is taken as it stands, without asking how many sides the medium has; the
    // extra setting below does yield to a one-sided medium.
    if (range.plex.set) return sides.value == Sides::longEdge || sides.value == Sides::shortEdge ? kDuplex : kSimplex;
    return sides.value == Sides::oneSided || medium.sides == 1 ? kSimplex : kDuplex;
}

}  // namespace

// Pages 3 to 3 give " 3", pages 3 to 7 give " 3..7", and an open end gives " 3..lastpage". The
// leading blank separates the range from the word before it.
std::string FormatPageRange(int64_t first, int64_t last) {
    if (first == last) return Join(" ", first);
    return last == kLastPageOfDocument ? Join(" ", first, "..lastpage") : Join(" ", first, "..", last);
}

void WriteCoversLine(CommentBlock& block) {
    constexpr std::string_view kPrintedSides[] = {"", "simplex frontside", "duplex backside", "duplex"};
    constexpr std::string_view kKeyword = "%QVXCovers: ";
    const TicketCommentWriter& job = block.job;
    std::string_view start = kKeyword;
    const auto write = [&](std::string_view media, DWORD sides, bool punch, std::string_view place) {
        // Values 1 to 3 are written here. WriteInsertsLines handles covers whose sides equal
        // kWriterInsertedCover.
        if (sides == 0 || sides >= std::size(kPrintedSides)) return;
        AppendCommentLine(
            block, Join(start, "(", KnownMedia(job, media), ")", PunchRemark(job, punch), place, kPrintedSides[sides]));
        // Changed only once a line has been written, so a back cover without a front cover still
        // gets the keyword.
        start = "%%+ ";
    };
    if (job.frontCoverOn) write(job.frontCoverMedia, job.frontCoverSides, job.punchFlags.frontCover, " front ");
    if (job.backCoverOn) write(job.backCoverMedia, job.backCoverSides, job.punchFlags.backCover, " back ");
    // The unchanged start shows that neither cover produced a line, and the printer is then told
    // so with the body medium and "none".
    if (start == kKeyword) AppendCommentLine(block, Join(kKeyword, "(", job.bodyMedia, ") none"));
}

void WriteInsertsLines(CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    std::string_view start = "%QVXInserts: ";
    const auto write = [&](std::string_view media, std::string_view punch, std::string_view output,
                           std::string_view pages) {
        AppendCommentLine(block, Join(start, "(", media, ")", punch, output, pages));
        start = "%%+ ";
    };

    // An inserted front cover goes first, as page 0, ahead of the inserts from the page
    // exceptions; an inserted back cover closes the list.
    if (job.frontCoverOn && job.frontCoverSides == kWriterInsertedCover) {
        const std::string_view punch = PunchRemark(job, job.punchFlags.frontCover);
        // The punch remark ends in a blank, so the page brings its own only when there is no
        // remark.
        write(KnownMedia(job, job.frontCoverMedia), punch, "", punch.empty() ? " 0" : "0");
    }
    for (const ExceptionTextRecord& insert : block.pageExceptions) {
        const bool before = insert.featureId == PageFeature::insertBefore;
        if (!before && insert.featureId != PageFeature::insertAfter) continue;
        // An insert needs either the body medium or a name; one with neither is passed over.
        if (!insert.useBodyMedia && insert.text.empty()) continue;
        // The printer counts the page after which the sheet comes.
        const auto page = [before](LONG page) { return before && page >= 1 ? page - 1 : page; };
        // Sheets before pages 5 to 7 are written as " 4..6", and a sheet before page 1 as " 0".
        // The shift leaves 0 and negative numbers alone, and sheets after a page keep their
        // numbers.
        write(insert.useBodyMedia ? job.bodyMedia : KnownMedia(job, insert.text.text()), PunchRemark(job, insert.punch),
              OutputOfInsert(job, insert), FormatPageRange(page(insert.firstPage), page(insert.lastPage)));
    }
    if (job.backCoverOn && job.backCoverSides == kWriterInsertedCover)
        write(KnownMedia(job, job.backCoverMedia), PunchRemark(job, job.punchFlags.backCover), "", "lastpage");
}

void WriteSlipLines(CommentBlock& block) {
    const TicketCommentWriter& job = block.job;
    // A job with interleaved transparencies gets no slip lines.
    if (HasInterleaves(job)) return;
    std::string_view start = "%QVXSlip:";
    // Takes the merged exceptions, not the page exceptions that the inserts use, so they must have
    // been filled beforehand.
    for (const ExceptionTextRecord& range : block.mergedExceptions) {
        if (!range.useBodyMedia && range.text.empty()) continue;
        const std::string_view media = range.useBodyMedia ? job.bodyMedia : KnownMedia(job, range.text.text());
        const WriterMediaEntry* entry = FindWriterMedia(job, media);
        // KnownMedia may hand back a body medium that is not in the list. Without its entry the
        // sides cannot be chosen, so the range is dropped, and the next one written still gets the
        // right start.
        if (!entry) continue;
        AppendCommentLine(block,
                          Join(start, " (", media, ") ", PunchRemark(job, range.punch), SidesOfSlip(job, range, *entry),
                               FormatPageRange(range.firstPage, range.lastPage)));
        start = "%%+ ";
    }
}
