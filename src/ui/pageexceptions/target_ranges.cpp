/*
 * Turns the editor's choice of pages into spans, tests values on them, and writes with a way back.
 * The test groups the spans by medium, because UiCountAllowedSpans takes one medium at a time, and
 * then has setExceptionValue report the earliest conflict without storing. WriteToTargets copies
 * the exceptions, writes, tests the result, and puts the copy back on a conflict. Picked
 * neighbours are joined by TargetRanges, while the test takes them as they were picked.
 */
#include "ui/pageexceptions/target_ranges.h"

#include <algorithm>
#include <map>

#include "ids/exceptions_page.h"
#include "ids/strings.h"
#include "ui/framework/message_dialog.h"
#include "ui/pages/summary/exception_texts.h"

namespace {

// Picked pages one by one.
std::vector<PageSpan> TargetSpans(const pageSetController& pageSets) {
    std::vector<PageSpan> spans;
    switch (TargetModeOf(pageSets)) {
        case TargetMode::allRanges:
            for (LONG entry = 0; entry < pageSets.getRangeListCount(); ++entry)
                spans.push_back(pageSets.getRangeListBounds(entry));
            break;
        case TargetMode::allPages:
            spans.push_back(pageSets.getPageSetBounds(pageSets.getShownPageSetIndex()));
            break;
        case TargetMode::pickedPages:
            for (LONG span = 0; span < pageSets.getPickedCount(); ++span)
                spans.push_back(pageSets.getPickedSpan(span));
            break;
    }
    return spans;
}

using Bounds = std::pair<LONG, LONG>;
// Pairs compare by first page, then by last page, so maps with this key run in page order.
Bounds BoundsOf(const PageSpan& pages) { return {pages.firstPage, pages.lastPage}; }

using SpansByMedium = std::map<WideText, std::vector<PageSpan>>;

// The spans by what getEngineRangeMediaText says of each, with one pass through the engine's ranges for all.
SpansByMedium ByMedium(const pageSetController& pageSets, std::span<const PageSpan> spans) {
    // Not const, because operator[] below adds an empty text for bounds that are not in the map.
    // Such spans form one group.
    std::map<Bounds, WideText> media = pageSets.getEngineRangeMedia();
    SpansByMedium byMedium;
    for (const PageSpan& pages : spans)
        byMedium[media[BoundsOf(pages)]].push_back(pages);
    return byMedium;
}

// Only those of their pages that have a medium of their own.
SpansByMedium OnOwnMedia(const pageSetController& pageSets, std::span<const PageSpan> spans) {
    const std::map<Bounds, WideText> media = pageSets.getEngineRangeMedia();
    SpansByMedium byMedium;
    for (const PageSpan& pages : spans) {
        // For pages 10-20 and media on 5-12 and 15-30, this finds 15-30, and the step back reaches
        // 5-12. The loop then yields 10-12 and 15-20. One step is enough as long as the engine's
        // ranges do not overlap.
        auto range = media.upper_bound({pages.firstPage, pages.firstPage});
        if (range != media.begin()) --range;  // which may reach into these pages
        for (; range != media.end() && range->first.first <= pages.lastPage; ++range) {
            const auto [first, last] = range->first;
            // The range from the step back may end too early, as 5-8 would for pages 10-20. It
            // adds nothing then.
            if (last >= pages.firstPage)
                byMedium[range->second].push_back({std::max(first, pages.firstPage), std::min(last, pages.lastPage)});
        }
    }
    return byMedium;
}

}  // namespace

TargetMode TargetModeOf(const pageSetController& pageSets) {
    // Asked first, so all ranges win if both boxes are checked.
    if (pageSets.isAllRangesChecked()) return TargetMode::allRanges;
    return pageSets.isAllPagesChecked() ? TargetMode::allPages : TargetMode::pickedPages;
}

std::vector<PageSpan> TargetRanges(const pageSetController& pageSets) {
    const bool joins = TargetModeOf(pageSets) == TargetMode::pickedPages;
    std::vector<PageSpan> ranges;
    for (const PageSpan& pages : TargetSpans(pageSets)) {
        // Picks of 3, 4, 5 and 8 become 3-5 and 8-8. In the other modes neighbours stay apart,
        // because each is a range of its own.
        if (joins && !ranges.empty() && ranges.back().endsBefore(pages))
            ranges.back().lastPage = pages.lastPage;
        else
            ranges.push_back(pages);
    }
    return ranges;
}

LONG TestOnTargets(pageSetController& pageSets, DWORD featureId, DWORD value) {
    if (!pageSets.isConflictChecking()) return 0;
    const std::vector<PageSpan> targets = TargetSpans(pageSets);
    const bool isOfMedia = featureId == PageFeature::medium;
    std::map<Bounds, WideText> refused;  // the first of each medium
    for (const auto& [medium, spans] : isOfMedia ? OnOwnMedia(pageSets, targets) : ByMedium(pageSets, targets)) {
        const size_t allowed = UiCountAllowedSpans(spans, featureId, medium, value);
        // The number allowed is also the index of the first span refused: with 1 of 3 allowed, it
        // is spans[1].
        if (allowed < spans.size()) refused[BoundsOf(spans[allowed])] = medium;
    }
    if (refused.empty()) return 0;
    // The earliest pages, whatever the order of the media: if one medium is refused on page 9 and
    // another on 5-6, 5-6 is reported.
    const auto& [pages, medium] = *refused.begin();
    return pageSets.setExceptionValue({pages.first, pages.second}, featureId, medium, value, Store::no);
}

bool WriteToTargets(pageSetController& pageSets, const std::function<void()>& write,
                    std::span<const RangeItem> values) {
    // Has to be taken before write(), as it is the only way back.
    const TKV_PageCollection before = UiCopyPageExceptions();
    write();
    for (const RangeItem& item : values) {
        // The test shows the conflict itself, and the first one ends the loop, so the user gets
        // one message.
        if (TestOnTargets(pageSets, item.id, item.value) == 0) continue;
        UiPutBackPageExceptions(before);
        return false;
    }
    UiLoadValidatorExceptions();
    return true;
}

// A language whose text has no "%", or begins with it, does without the confirmation.
void ConfirmApplied(Dialog page, DWORD subjectStringId, WideView details) {
    WideText message = page.string(IDS_EXC_APPLIED);
    const size_t end = message.rfind('%');
    if (end == 0 || end == WideText::npos) return;
    // Drops everything from the last "%" on: "Applied.%s" becomes "Applied.", and the subject and
    // details follow below it.
    message.resize(end);
    message += kEmptyLine + page.plainString(IDS_PAGE_EXCEPTIONS) + TEXT(": ") + page.plainString(subjectStringId);
    message += TEXT(" - ") + WideText(details);
    UiShowMessageText(page, message, MessageKind::information);
}
