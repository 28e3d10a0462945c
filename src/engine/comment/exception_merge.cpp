// Page exceptions come one by one, as the user or the page collection has cut them. The printer gets fewer and longer
// ones.
#include <algorithm>
#include <iterator>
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

bool IsOnOwnMedium(const ExceptionTextRecord& range) { return range.featureId == PageFeature::medium; }

bool MayChangePlex(const ExceptionTextRecord& range) {
    const bool isSheet = range.featureId == PageFeature::bodyMedium || IsSheetInsert(range.featureId);
    return range.plex.set && !isSheet;
}

using InPageOrder = std::vector<const ExceptionTextRecord*>;

InPageOrder Select(const Exceptions& exceptions, bool (*which)(const ExceptionTextRecord&)) {
    InPageOrder selected;
    for (const ExceptionTextRecord& range : exceptions)
        if (which(range)) selected.push_back(&range);
    std::ranges::stable_sort(selected, {}, &ExceptionTextRecord::firstPage);
    return selected;
}

// The next of these, from `start` on, that has pages of the media and stands behind it in the list; else the end.
auto FindPlexCoveringException(const InPageOrder& plexes, InPageOrder::const_iterator start,
                               const ExceptionTextRecord& media) {
    return std::find_if(start, plexes.end(), [&](const ExceptionTextRecord* plex) {
        return plex > &media && plex->firstPage <= media.lastPage && plex->lastPage >= media.firstPage;
    });
}

// The sheets of a range on a medium of its own take the sides of the plex exceptions on its pages: from its start those
// of the first one, and from the start of each other one on those.
Exceptions SplitAtPlex(const ExceptionTextRecord& media, const InPageOrder& plexes) {
    Exceptions ranges;
    ExceptionTextRecord range = media;
    for (auto found = FindPlexCoveringException(plexes, plexes.begin(), media); found != plexes.end();
         found = FindPlexCoveringException(plexes, found + 1, media)) {
        const ExceptionTextRecord& change = **found;
        if (change.plex.value == range.plex.value) continue;
        if (range.plex.set && change.firstPage > range.firstPage) {
            ranges.push_back(range);
            ranges.back().lastPage = change.firstPage - 1;
            range.firstPage = change.firstPage;
        }
        range.plex = change.plex;
    }
    ranges.push_back(range);
    return ranges;
}

// Goes through the pages once: a job may have tens of thousands of both kinds.
void SplitMediaExceptionsAtPlex(CommentBlock& block) {
    const Exceptions& exceptions = block.pageExceptions;
    std::vector<Exceptions> split(exceptions.size());
    const InPageOrder plexes = Select(exceptions, MayChangePlex);
    auto next = plexes.begin();
    InPageOrder reached;  // those that do not end before the medium
    for (const ExceptionTextRecord* media : Select(exceptions, IsOnOwnMedium)) {
        while (next != plexes.end() && (*next)->firstPage <= media->lastPage)
            reached.push_back(*next++);
        std::erase_if(reached, [&](const ExceptionTextRecord* plex) { return plex->lastPage < media->firstPage; });
        split[media - exceptions.data()] = SplitAtPlex(*media, reached);
    }
    for (Exceptions& ranges : split)
        std::ranges::move(ranges, std::back_inserter(block.mergedExceptions));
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
