// What differs from page to page: forced sides, plex, image shift, rotation, copies.
#include "engine/comment/comment_lines.h"
#include "engine/comment/family_lines.h"

namespace {

// Pages count from 1. A range that starts at 0 or runs backwards has none, while 5 to 5 is a
// single page.
bool HasPages(const ExceptionTextRecord& range) { return range.firstPage >= 1 && range.firstPage <= range.lastPage; }

// An exception may set its plex to kUnset, which asks for the job's own sides. The view can point
// into the block, so it must not outlive it.
std::string_view PlexText(const CommentBlock& block, DWORD plex) {
    switch (plex) {
        case Sides::longEdge:
            return " duplex(longedge) ";
        case Sides::shortEdge:
            return " duplex(shortedge) ";
        case kUnset:
            return block.sidesText;
        default:
            return " simplex ";
    }
}

// A medium has its sides for the slip lines only. Those of its pages are exceptions of their own.
bool ChangesPlex(const ExceptionTextRecord& range) { return range.plex.set && range.featureId != PageFeature::medium; }

// Adjoining ranges with the same plex. Where they end, the job's own sides return, unless another plex follows at once.
struct PlexRun {
    // Wider than a page number, so that the page after the largest one does not overflow.
    int64_t pageAfter;
    bool returnsToJob;
    size_t next;  // where the search for the next plex goes on
};

// Example: duplex on 3 to 5 and simplex on 6 meet at page 6, so the job's sides do not return
// between them. With the simplex page at 9 there is a gap, and the job's sides return at 6. The
// search stops at the first range beyond a gap, so it counts on the list being in page order.
PlexRun FollowPlex(const std::vector<ExceptionTextRecord>& exceptions, size_t first) {
    int64_t pageAfter = PageAfter(exceptions[first]);
    size_t next = first + 1;
    for (; next < exceptions.size(); ++next) {
        const ExceptionTextRecord& range = exceptions[next];
        // A range that begins inside the run is passed over; it neither extends the run nor ends
        // it.
        if (!ChangesPlex(range) || range.firstPage < pageAfter) continue;
        if (range.firstPage > pageAfter) break;
        // Equal plex extends the run. An adjoining kUnset range ends it with a return to the job,
        // and next then points at that range itself.
        if (range.plex.value == exceptions[first].plex.value)
            pageAfter = PageAfter(range);
        else if (range.plex.value == kUnset)
            break;
        else
            return {pageAfter, false, first + 1};
    }
    return {pageAfter, true, next};
}

FamilyLines ForcedSides(const CommentBlock& block) {
    FamilyLines family("%QVXPeSide: ", FamilyLines::wholeLine);
    for (const ExceptionTextRecord& range : block.pageExceptions) {
        if (!range.side.set || (range.side.value != 1 && range.side.value != 2) || !HasPages(range)) continue;
        std::string entry = range.side.value == SheetSide::front ? "forcefront " : "forceback ";
        // Pages 3 to 5 get "3.." here and the 5 from the call below; a single page gets its number
        // from that call alone.
        if (range.firstPage != range.lastPage) entry += Join(range.firstPage, "..");
        AppendFamilyEntry(family, AppendPageNumber(entry, range.lastPage));
    }
    return family;
}

FamilyLines Plexes(const CommentBlock& block) {
    const std::vector<ExceptionTextRecord>& exceptions = block.pageExceptions;
    FamilyLines family("%QVXPePlex: ", FamilyLines::entriesAfterTheFirst);
    // The step comes from FollowPlex, whose next lies at least one past i, so the loop ends.
    for (size_t i = 0; i < exceptions.size();) {
        if (!ChangesPlex(exceptions[i])) {
            ++i;
            continue;
        }
        // A kUnset range right after a run asks for the job's sides on the page where that run has
        // just restored them, so the same entry can come up twice.
        AppendNewFamilyEntry(family,
                             AppendPageNumber(PlexText(block, exceptions[i].plex.value), exceptions[i].firstPage));
        const PlexRun run = FollowPlex(exceptions, i);
        if (run.returnsToJob) AppendFamilyEntry(family, AppendPageNumber(block.sidesText, run.pageAfter));
        i = run.next;
    }
    return family;
}

FamilyLines PageCopies(const CommentBlock& block) {
    const std::vector<ExceptionTextRecord>& exceptions = block.pageExceptions;
    FamilyLines family("%QVXPePageCopies: ", FamilyLines::wholeLine);
    for (size_t i = 0; i < exceptions.size(); ++i) {
        const ExceptionTextRecord& first = exceptions[i];
        // A count too large for a LONG turns negative and is dropped along with 0 and 1.
        const LONG copies = static_cast<LONG>(first.pageCopies);
        if (copies < 2) continue;
        // Moves i to the last adjoining range with the same count, while first still refers to the
        // one where the run began. Three copies on 2 to 4 and on 5 to 6 give copies(3) at page 2
        // and copies(1) at page 7.
        while (i + 1 < exceptions.size() && exceptions[i + 1].firstPage == PageAfter(exceptions[i]) &&
               exceptions[i + 1].pageCopies == first.pageCopies)
            ++i;
        AppendFamilyEntry(family, AppendPageNumber(Join("copies(", copies, ") "), first.firstPage));
        AppendFamilyEntry(family, AppendPageNumber("copies(1) ", PageAfter(exceptions[i])));
    }
    return family;
}

}  // namespace

void WritePeSide(CommentBlock& block) { WriteFamily(block, ForcedSides(block)); }

void WritePePlex(CommentBlock& block) { WriteFamily(block, Plexes(block)); }

void WritePePageCopies(CommentBlock& block) { WriteFamily(block, PageCopies(block)); }

// Each shifted range has a line of its own with all four offsets. The keyword stands on the first
// line; the others continue it with "%%+ ".
void WritePeShift(CommentBlock& block) {
    std::string_view start = "%QVXPeShift: ";
    for (const ExceptionTextRecord& range : block.pageExceptions) {
        if (!range.shiftSet) continue;
        const auto& [frontX, frontY, backX, backY] = range.shift;
        AppendCommentLine(block, Join(start, " frontX(", Hundredths(frontX), ") frontY(", Hundredths(frontY),
                                      ") backX(", Hundredths(backX), ") backY(", Hundredths(backY), ") ",
                                      FormatPageRange(range.firstPage, range.lastPage)));
        start = "%%+ ";
    }
}

// The pages of one angle stand together after its word.
void WritePeRotate(CommentBlock& block) {
    std::string line;
    std::string_view start = "%QVXPeRotate: ";
    // No accepted angle is 0, so the first range opens a line with its rotate word.
    DWORD angle = 0;
    for (const ExceptionTextRecord& range : block.pageExceptions) {
        if (!range.rotate.set || range.rotate.value < Rotation::by90 || range.rotate.value > Rotation::by270 ||
            !HasPages(range))
            continue;
        const std::string pages = FormatPageRange(range.firstPage, range.lastPage);
        const bool sameAngle = range.rotate.value == angle;
        // The length is tested before the pages are added, so a line may pass 80 characters by one
        // range. The next range of that angle then starts a continuation line.
        if (sameAngle && line.size() < 80) {
            line += pages;
            continue;
        }
        if (!line.empty()) AppendCommentLine(block, line);
        angle = range.rotate.value;
        // A continued angle does not repeat its word. The codes count quarter turns from 1, so 2
        // gives rotate(90) and 4 gives rotate(270).
        line = sameAngle ? Join(start, pages) : Join(start, " rotate(", (angle - 1) * 90, ") ", pages);
        start = "%%+ ";
    }
    // The last line is still pending after the loop. It is empty when no range qualified, and then
    // the keyword is not written either.
    if (!line.empty()) AppendCommentLine(block, line);
}
