// Page exceptions come one by one, as the user or the page collection has cut them. The printer gets fewer and longer
// ones.
#include <algorithm>
#include <utility>

#include "engine/comment/comment_lines.h"

namespace {

using Exceptions = std::vector<ExceptionTextRecord>;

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
void RetagBodyMediaExceptions(CommentBlock& block) {
    for (ExceptionTextRecord& range : block.pageExceptions)
        if (range.featureId == PageFeature::medium && range.useBodyMedia && range.text.empty())
            range.featureId = PageFeature::bodyMedium;
}

void MovePageExceptionsToScratch(CommentBlock& block) {
    block.scratchExceptions = std::exchange(block.pageExceptions, {});
}

// Joins a media exception with the equal ones that follow on its pages. Exceptions of other kinds that stand between
// them come after it, unless one of them ends within the next media exception: there the run ends.
void MergeMediaExceptionRuns(CommentBlock& block) {
    const Exceptions exceptions = std::exchange(block.scratchExceptions, {});
    Exceptions& merged = block.pageExceptions;
    for (auto next = exceptions.begin(); next != exceptions.end();) {
        ExceptionTextRecord range = *next++;
        Exceptions between;
        if (range.featureId == PageFeature::medium) {
            LONG mark = range.firstPage;  // the last page of the ranges between
            for (; next != exceptions.end(); ++next) {
                if (mark != range.firstPage && next->lastPage > mark) break;
                const bool isMedia = next->featureId == PageFeature::medium;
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
}

// The next exception, from `start` on, that may change the plex on pages of the media; null when there is none.
const ExceptionTextRecord* FindPlexCoveringException(const Exceptions& exceptions, size_t start,
                                                     const ExceptionTextRecord& media) {
    const auto found =
        std::find_if(exceptions.begin() + start, exceptions.end(), [&](const ExceptionTextRecord& range) {
            const bool isSheet = range.featureId == PageFeature::bodyMedium ||
                                 range.featureId == PageFeature::insertBefore ||
                                 range.featureId == PageFeature::insertAfter;
            return range.plex.set && !isSheet && range.firstPage <= media.lastPage && range.lastPage >= media.firstPage;
        });
    return found == exceptions.end() ? nullptr : &*found;
}

// The pages on media of their own. The sheets of such a range take the sides of the plex exceptions on its pages: from
// its start those of the first one, and from the start of each other one on those.
void SplitMediaExceptionsAtPlex(CommentBlock& block) {
    const Exceptions& exceptions = block.pageExceptions;
    Exceptions& ranges = block.mergedExceptions;
    for (size_t i = 0; i < exceptions.size(); ++i) {
        const ExceptionTextRecord& media = exceptions[i];
        if (media.featureId != PageFeature::medium) continue;

        std::vector<const ExceptionTextRecord*> changes;
        size_t later = i + 1;
        while (const ExceptionTextRecord* change = FindPlexCoveringException(exceptions, later, media)) {
            changes.push_back(change);
            later = change - exceptions.data() + 1;
        }
        std::ranges::stable_sort(changes, {}, &ExceptionTextRecord::firstPage);

        ExceptionTextRecord range = media;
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
}

void MergePageExceptions(CommentBlock& block) {
    Exceptions merged;
    for (const ExceptionTextRecord& range : block.mergedExceptions) {
        if (!merged.empty() && Continues(merged.back(), range))
            merged.back().lastPage = range.lastPage;
        else
            merged.push_back(range);
    }
    block.mergedExceptions = std::move(merged);
}

}  // namespace

void PreparePageExceptions(CommentBlock& block) {
    RetagBodyMediaExceptions(block);
    MovePageExceptionsToScratch(block);
    MergeMediaExceptionRuns(block);
    SplitMediaExceptionsAtPlex(block);
    MergePageExceptions(block);
}
