// Page exceptions come one by one, as the user or the page collection has cut them. The printer gets fewer and longer
// ones.
#include <algorithm>

#include "engine/comment/comment_lines.h"

namespace {

// Everything but the pages and what the exception is about.
bool EqualExceptionAttributes(ExceptionTextRecord left, const ExceptionTextRecord& right) {
    left.featureId = right.featureId;
    left.value = right.value;
    left.firstPage = right.firstPage;
    left.lastPage = right.lastPage;
    left.useBodyMedia = right.useBodyMedia;
    left.text = right.text;
    return left == right;
}

bool Continues(const ExceptionTextRecord& range, const ExceptionTextRecord& next) {
    return next.firstPage == PageAfter(range) && next.text == range.text && EqualExceptionAttributes(range, next);
}

// A media exception that names no medium says nothing about media.
void RetagBodyMediaExceptions(std::vector<ExceptionTextRecord>& exceptions) {
    for (ExceptionTextRecord& range : exceptions)
        if (range.featureId == kPagesOnOwnMedia && range.useBodyMedia && range.text.empty())
            range.featureId = kPagesOnBodyMedia;
}

// Joins a media exception with the equal ones that follow on its pages. Exceptions of other kinds that stand between
// them come after it, unless one of them ends within the next media exception: there the run ends.
std::vector<ExceptionTextRecord> MergeMediaExceptionRuns(const std::vector<ExceptionTextRecord>& exceptions) {
    std::vector<ExceptionTextRecord> merged;
    for (auto next = exceptions.begin(); next != exceptions.end();) {
        ExceptionTextRecord range = *next++;
        std::vector<ExceptionTextRecord> between;
        if (range.featureId == kPagesOnOwnMedia) {
            LONG mark = range.firstPage;  // the last page of the ranges between
            for (; next != exceptions.end(); ++next) {
                if (mark != range.firstPage && next->lastPage > mark) break;
                const bool isMedia = next->featureId == kPagesOnOwnMedia;
                if (!isMedia && next->firstPage != next->lastPage) mark = std::max(mark, next->lastPage);
                if (!isMedia && next->firstPage == PageAfter(range))
                    between.push_back(*next);
                else if (isMedia && Continues(range, *next))
                    range.lastPage = next->lastPage;
                else
                    break;
            }
        }
        merged.push_back(range);
        merged.insert(merged.end(), between.begin(), between.end());
    }
    return merged;
}

// The pages on media of their own. The sheets of such a range take the sides of the plex exceptions on its pages: from
// its start those of the first one, and from the start of each other one on those.
std::vector<ExceptionTextRecord> SplitMediaExceptionsAtPlex(const std::vector<ExceptionTextRecord>& exceptions) {
    std::vector<ExceptionTextRecord> ranges;
    for (auto media = exceptions.begin(); media != exceptions.end(); ++media) {
        if (media->featureId != kPagesOnOwnMedia) continue;

        std::vector<const ExceptionTextRecord*> changes;
        for (auto later = media + 1; later != exceptions.end(); ++later) {
            const bool isOnPages = later->firstPage <= media->lastPage && later->lastPage >= media->firstPage;
            const bool isSheet = later->featureId == kPagesOnBodyMedia || later->featureId == kInsertBefore ||
                                 later->featureId == kInsertAfter;
            if (isOnPages && !isSheet && later->plex.set) changes.push_back(&*later);
        }
        std::ranges::stable_sort(changes, {}, &ExceptionTextRecord::firstPage);

        ExceptionTextRecord range = *media;
        for (const ExceptionTextRecord* change : changes) {
            if (change->plex.value == range.plex.value) continue;
            if (range.plex.set && change->firstPage > range.firstPage) {
                ranges.push_back(range);
                ranges.back().lastPage = change->firstPage - 1;
                range.firstPage = change->firstPage;
            }
            range.plex = change->plex;
        }
        ranges.push_back(range);
    }
    return ranges;
}

std::vector<ExceptionTextRecord> MergePageExceptions(const std::vector<ExceptionTextRecord>& ranges) {
    std::vector<ExceptionTextRecord> merged;
    for (const ExceptionTextRecord& range : ranges) {
        if (!merged.empty() && Continues(merged.back(), range))
            merged.back().lastPage = range.lastPage;
        else
            merged.push_back(range);
    }
    return merged;
}

}  // namespace

void PreparePageExceptions(CommentBlock& block) {
    std::vector<ExceptionTextRecord> exceptions = block.job.pageExceptions;
    RetagBodyMediaExceptions(exceptions);
    block.pageExceptions = MergeMediaExceptionRuns(exceptions);
    block.mediaRanges = MergePageExceptions(SplitMediaExceptionsAtPlex(block.pageExceptions));
}
