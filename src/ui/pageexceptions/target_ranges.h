// What the panels of the page-exception editor have in common: the pages that a choice is for, its check, and the
// message that confirms it.
//
//     if (LONG conflict = TestOnTargets(pageSets, PageFeature::plex, Sides::longEdge)) return conflict;
//     ...
//     const auto write = [&] { UiSetLayoutOnSpans(TargetRanges(pageSets), layout); };
//     if (WriteToTargets(pageSets, write, layout)) ConfirmApplied(page, IDS_LAYOUT, TEXT("Sides: Two-sided"));
#pragma once

#include <functional>

#include "ui/pageexceptions/pageSetController.h"

enum class TargetMode {
    allRanges,    // every range of the list
    allPages,     // the range that is shown
    pickedPages,  // what is picked in that
};
TargetMode TargetModeOf(const pageSetController& pageSets);

// By their first pages. Picked pages that follow each other are one range; without any there is none.
std::vector<PageSpan> TargetRanges(const pageSetController& pageSets);

// Checks a value on all target pages, each on the medium that it has; for PageFeature::medium, whether it may have
// that. Shows the first conflict and returns it; 0 for none, and while conflicts are not checked.
LONG TestOnTargets(pageSetController& pageSets, DWORD featureId, DWORD value);

// The pages may have been picked after the choice was checked. So these values are checked again where they stand now.
// After a conflict, which is shown, all pages are as before, and the result is false.
[[nodiscard]] bool WriteToTargets(pageSetController& pageSets, const std::function<void()>& write,
                                  std::span<const RangeItem> values);

// "Applied to the pages.", an empty line, and "Page exceptions: <subject> - <details>".
void ConfirmApplied(Dialog page, DWORD subjectStringId, WideView details);
