// Checks one setting of a range of pages against the other page exceptions, the job and the media catalogue.
//
// Each check compares two lists, such as the media and the outputs of the pages. It returns 0, a conflict, or kUnclear
// when the lists hold too much to judge. What cannot be judged is allowed.
#include <algorithm>

#include "engine/media/TKV_Media.h"
#include "engine/validation/TKV_Validation.h"
#include "ids/strings.h"

namespace {

// Conflicts are above 0, because _checkFeature reports only such codes. kUnclear lies below, so it
// ends a check like a conflict does but is allowed in the end.
enum ConflictCode : LONG {
    kUnclear = -1,
    kHeightsDifferInBookmaker = 1,
    kTypeNotForBookmaker = 2,
    kOneSidedInBookmaker = 3,
    kTransparencyInBookmaker = 4,
    kTooLargeForStapler = 5,
    kLengthsDifferInStapler = 6,
    kNotPunchable = 7,
    kOneSidedMedium = 8,
    kBookletSizeDiffers = 9,
    kTransparencySizeDiffers = 10,
    kTrimmedElsewhere = 12,
    kTrimNeedsBookmaker = 13,
    kJoggedElsewhere = 14,
    kJogNeedsStaplerOrStacker = 15,
    kMediumNotUsable = 16,
    kBackSideNeedsTwoSides = 17,
    kBackSideOfOneSidedMedium = 18,
    kLengthsDifferInBinder = 19,
    kTooLargeForBinder = 20,
    kTooLargeToPunch = 21,
    kSideInBooklet = 22,
    kOneSidedFaceUp = 24,
};

// Several codes can share a message. One without a row here gets kOtherMessage, so a conflict has
// a message in any case.
constexpr struct {
    LONG code;
    LONG messageId;
} kMessages[] = {
    {kHeightsDifferInBookmaker, IDS_CONFLICT_BOOKMAKER_HEIGHTS},
    {kTypeNotForBookmaker, IDS_CONFLICT_BOOKMAKER_TYPE},
    {kOneSidedInBookmaker, IDS_CONFLICT_BOOKMAKER_SIDES},
    {kTransparencyInBookmaker, IDS_CONFLICT_BOOKMAKER_TRANSPARENCY},
    {kTooLargeForStapler, IDS_CONFLICT_STAPLER_SIZE},
    {kLengthsDifferInStapler, IDS_CONFLICT_STAPLED_LENGTHS},
    {kNotPunchable, IDS_CONFLICT_PUNCH_MEDIUM},
    {kOneSidedMedium, IDS_CONFLICT_BACK_SIDE},
    {kBookletSizeDiffers, IDS_CONFLICT_BOOKLET_SIZES},
    {kTransparencySizeDiffers, IDS_CONFLICT_SIDES},
    {11, IDS_CONFLICT_NOT_PRINTABLE},  // found by no check, like 23
    {kTrimmedElsewhere, IDS_CONFLICT_PAGES_TRIMMED},
    {kTrimNeedsBookmaker, IDS_CONFLICT_TRIM_OUTPUT},
    {kJoggedElsewhere, IDS_CONFLICT_PAGES_JOGGED},
    {kJogNeedsStaplerOrStacker, IDS_CONFLICT_JOG_OUTPUT},
    {kMediumNotUsable, IDS_CONFLICT_NOT_PRINTABLE},
    {kBackSideNeedsTwoSides, IDS_CONFLICT_BACK_SIDE},
    {kBackSideOfOneSidedMedium, IDS_CONFLICT_SIDES},
    {kLengthsDifferInBinder, IDS_CONFLICT_BINDER_SIZE},
    {kTooLargeForBinder, IDS_CONFLICT_BINDER_SIZE},
    {kTooLargeToPunch, IDS_CONFLICT_PUNCH_SIZE},
    {kSideInBooklet, IDS_CONFLICT_SIDES},
    {23, IDS_CONFLICT_PUNCH_SETTINGS},
    {kOneSidedFaceUp, IDS_CONFLICT_FACE_UP},
};
constexpr LONG kOtherMessage = IDS_CONFLICT_SIDES;

constexpr LONG kUnfoldableType = 6;  // a medium's type in the catalogue

// Made for a single check and holding only references. The public methods take a proposed setting
// and compare it with what the collector finds for the other features of the pages; the private
// ones judge two lists and do not know which side is proposed.
class PagesCheck {
  public:
    PagesCheck(const TKV_Validation& rules, const TKV_Media& catalogue, const JobFeatures& job,
               const ExceptionCollector& pages)
        : _rules(rules), _catalogue(catalogue), _job(job), _pages(pages) {}

    // A setting that is proposed for the pages.
    LONG checkMedium(WideView medium) const;
    LONG checkInsert(DWORD featureId, WideView medium, DWORD value) const;
    LONG checkOutput(DWORD destination) const;
    LONG checkPlex(DWORD plex) const;
    LONG checkSide(DWORD side) const;
    LONG checkPunch(WideView medium, DWORD punch) const;
    LONG checkFinishingOption(DWORD featureId, DWORD value) const;

    // Public because _checkMediumWithSides calls it directly with sides that it has already worked
    // out.
    LONG checkMediaAgainstPlex(const SettingValues& plexValues, const MediumNames& media) const;

  private:
    // What else goes together.
    LONG checkMediaAgainstDestination(const MediumNames& media, const SettingValues& destinations) const;
    LONG checkPlexAgainstDestination(const SettingValues& plexValues, const SettingValues& destinations) const;
    LONG checkFinishingAgainstPlex(const FinishingItems& items, const SettingValues& plexValues) const;
    LONG checkFinishingAgainstDestination(const FinishingItems& items, const SettingValues& destinations) const;
    LONG checkFinishingAgainstMedia(const FinishingItems& items, const MediumNames& media) const;

    const TKV_Validation& _rules;
    const TKV_Media& _catalogue;
    const JobFeatures& _job;
    const ExceptionCollector& _pages;
};

// What can be set on pages.

LONG PagesCheck::checkMedium(WideView medium) const {
    if (!_rules.isMediumUsable(medium)) return kMediumNotUsable;
    const SettingValues destinations = _pages.collectDestinations();
    // Pages that go to different outputs cannot be judged as one.
    if (destinations.size() > 1) return kUnclear;

    PageSpan subset;
    MediumNames subsetMedia = _pages.collectRangeMedia(subset);
    // If the subset has exactly these pages, the proposed medium replaces all that it has.
    // Otherwise it joins the others: for pages 3..4 in a subset on 1..8 it has to go together with
    // the media of 1..8, and without a subset with the job's medium.
    if (subset.isOn(_pages.pages())) subsetMedia.clear();
    _pages.addMediumName(medium, subsetMedia);
    if (const LONG conflict = checkMediaAgainstDestination(subsetMedia, destinations)) return conflict;
    // Sides and finishing concern only the pages under test, so here the proposed medium stands
    // alone.
    if (const LONG conflict = checkMediaAgainstPlex(_pages.collectPlexValues(false), {medium})) return conflict;
    return checkFinishingAgainstMedia(_pages.collectFinishingItems(PageFeature::medium), {medium});
}

LONG PagesCheck::checkInsert(DWORD featureId, WideView medium, DWORD value) const {
    const SettingValues destinations = _pages.collectDestinations();
    if (destinations.size() > 1) return kUnclear;
    // Passing the insert's feature keeps the job's punch out of the items, so the insert's medium
    // is not judged by the holes of the pages.
    if (const LONG conflict = checkFinishingAgainstMedia(_pages.collectFinishingItems(featureId), {medium}))
        return conflict;

    // A value of 0 names no output. The insert then goes where the first insert of its kind on
    // exactly these pages goes, or, if there is none, to the job's destination.
    DWORD destination = _job.destinationOf(value == 0 ? kUnset : value);
    if (const auto same = _pages.collectSameRangeExceptions(featureId); !same.empty() && value == 0)
        destination = _pages.destinationOf(*same.front());
    // Another kind of insert leaves the list empty, and the comparison at the end finds nothing to
    // object to.
    SettingValues plexValues;
    if (featureId == PageFeature::insertBefore) plexValues = {ExceptionCollector::kBeforeMarker};
    if (featureId == PageFeature::insertAfter) plexValues = {ExceptionCollector::kAfterMarker};

    // An insert that leaves the printer with the pages has to go together with all of their media.
    MediumNames media;
    // Equal only if the pages have a single destination and the insert shares it. Going elsewhere,
    // the insert is judged by its own medium alone.
    if (destinations == SettingValues{destination}) {
        PageSpan subset;
        media = _pages.collectRangeMedia(subset);
    }
    _pages.addMediumName(medium, media);
    if (const LONG conflict = checkMediaAgainstDestination(media, {destination})) return conflict;
    return checkPlexAgainstDestination(plexValues, {destination});
}

// With one destination the lists can be compared even if the pages have several media or sides.
// The first conflict found is returned, so media come before sides and sides before finishing.
LONG PagesCheck::checkOutput(DWORD destination) const {
    if (const LONG conflict = checkMediaAgainstDestination(_pages.collectExceptionMedia(), {destination}))
        return conflict;
    if (const LONG conflict = checkPlexAgainstDestination(_pages.collectPlexValues(true), {destination}))
        return conflict;
    return checkFinishingAgainstDestination(_pages.collectFinishingItems(PageFeature::output), {destination});
}

// Compares the proposed sides with the media of the pages, then with their outputs, then with the
// sheet side set on them.
LONG PagesCheck::checkPlex(DWORD plex) const {
    if (const LONG conflict = checkMediaAgainstPlex({plex}, _pages.collectExceptionMedia())) return conflict;
    if (const LONG conflict = checkPlexAgainstDestination({plex}, _pages.collectDestinations())) return conflict;
    return checkFinishingAgainstPlex(_pages.collectFinishingItems(PageFeature::plex), {plex});
}

// The item carries the pages under test like a collected one, so the same comparisons serve for
// it.
LONG PagesCheck::checkSide(DWORD side) const {
    const FinishingItems items{{PageFeature::side, side, _pages.pages()}};
    if (const LONG conflict = checkFinishingAgainstPlex(items, _pages.collectPlexValues(false))) return conflict;
    return checkFinishingAgainstMedia(items, _pages.collectExceptionMedia());
}

// Without a medium of its own the punch is tested on the media of the surrounding subset, or on
// the job's if there is none.
LONG PagesCheck::checkPunch(WideView medium, DWORD punch) const {
    PageSpan subset;
    const MediumNames media = medium.empty() ? _pages.collectRangeMedia(subset) : MediumNames{medium};
    return checkFinishingAgainstMedia({{PageFeature::punch, punch, _pages.pages()}}, media);
}

LONG PagesCheck::checkFinishingOption(DWORD featureId, DWORD value) const {
    const FinishingItems items{{featureId, value, _pages.pages()}};
    // The comparison reports a wrong output for pages that are trimmed or jogged. Here the option
    // is what the user proposes, so the code is turned into the one that says which output the
    // option needs.
    switch (checkFinishingAgainstDestination(items, _pages.collectDestinations())) {
        case kTrimmedElsewhere:
            return kTrimNeedsBookmaker;
        case kJoggedElsewhere:
            return kJogNeedsStaplerOrStacker;
    }
    return 0;
}

// What goes together.

LONG PagesCheck::checkMediaAgainstDestination(const MediumNames& media, const SettingValues& destinations) const {
    // With several on both sides it is not known which medium goes to which output. If one side
    // has a single value, each pair is real and can be tested.
    if (media.size() > 1 && destinations.size() > 1) return kUnclear;
    std::vector<LONG> indexes;
    for (WideView medium : media)
        indexes.push_back(_catalogue.findMedium(medium));

    const auto check = [&](LONG medium, DWORD destination) -> LONG {
        // Each medium is held against the whole list, itself included, which does no harm since it
        // equals itself.
        const auto lengthDiffers = [&](LONG other) {
            return _rules.mediaDiffer(medium, other, MediaMeasure::longEdge);
        };
        const auto heightDiffers = [&](LONG other) {
            float width, height, otherHeight;
            _catalogue.getMediumDimensions(medium, width, height);
            _catalogue.getMediumDimensions(other, width, otherHeight);
            // Only the heights count; the second call overwrites the width. A medium that the
            // catalogue lacks is not taken as different.
            return other >= 0 && height != otherHeight;
        };
        // Stops the build when an output is added at the end. Without a case of its own it would
        // come out as kUnclear and so be allowed with any medium.
        static_assert(Destination::last == Destination::wireCombBinder, "which media can the new output take?");
        switch (destination) {
            case Destination::top:
            case Destination::stacker:
            case Destination::postprocessor:
                return 0;
            // What rules the medium out by itself is tested before its length is compared with the
            // others, so a sheet that is too large gets that message.
            case Destination::stapler:
                if (_rules.checkMediumCondition(medium, Condition::tooLargeToStaple) == 1) return kTooLargeForStapler;
                return std::ranges::any_of(indexes, lengthDiffers) ? kLengthsDifferInStapler : 0;
            // The heights must agree across the list, then the medium's own type and sides are
            // tested.
            case Destination::bookmaker:
                if (std::ranges::any_of(indexes, heightDiffers)) return kHeightsDifferInBookmaker;
                if (_catalogue.getMediumTypeIndex(medium) == kUnfoldableType) return kTypeNotForBookmaker;
                return _rules.isOneSided(medium) ? kOneSidedInBookmaker : 0;
            case Destination::wireCombBinder:
                if (_rules.checkMediumCondition(medium, Condition::notBindable) == 1) return kTooLargeForBinder;
                return std::ranges::any_of(indexes, lengthDiffers) ? kLengthsDifferInBinder : 0;
        }
        // Reached for a destination without a case above, such as a value that is no output at
        // all.
        return kUnclear;
    };
    for (LONG medium : indexes) {
        // A medium that the catalogue lacks ends the check as unclear, so the media behind it are
        // not looked at. A conflict of one before it has been returned already.
        if (medium < 0) return kUnclear;
        for (DWORD destination : destinations)
            if (const LONG conflict = check(medium, destination)) return conflict;
    }
    return 0;
}

// Here only the bookmaker refuses sides. For other outputs the loop merely makes sure that the
// values are known ones.
LONG PagesCheck::checkPlexAgainstDestination(const SettingValues& plexValues, const SettingValues& destinations) const {
    if (plexValues.size() > 1 && destinations.size() > 1) return kUnclear;
    for (DWORD destination : destinations)
        for (DWORD plex : plexValues) {
            const bool transparency = Sides::AreTransparencies(plex);
            const bool insert = plex == ExceptionCollector::kBeforeMarker || plex == ExceptionCollector::kAfterMarker;
            if (destination == Destination::bookmaker && plex == Sides::oneSided) return kOneSidedInBookmaker;
            if (destination == Destination::bookmaker && transparency) return kTransparencyInBookmaker;
            // Markers for inserts lie outside the range of the sides and have to be let through by
            // name. Any other value outside makes the comparison unclear.
            if ((plex < Sides::oneSided || plex > Sides::booklet) && !insert) return kUnclear;
        }
    return 0;
}

LONG PagesCheck::checkMediaAgainstPlex(const SettingValues& plexValues, const MediumNames& media) const {
    if (plexValues.size() > 1 && media.size() > 1) return kUnclear;
    // Booklets and interleaves are measured against the job's medium, not against the other media
    // in the list.
    const LONG jobMedium = _catalogue.findMedium(_job.mediumName);
    for (WideView name : media) {
        const LONG medium = _catalogue.findMedium(name);
        if (medium < 0) return kUnclear;
        const bool sizeDiffers = _rules.mediaDiffer(medium, jobMedium, MediaMeasure::storedSize);
        for (DWORD plex : plexValues) {
            switch (plex) {
                case Sides::oneSided:
                    // Some media can be one-sided only in a way that leaves them face up, so even
                    // one-sided printing needs a test.
                    if (_rules.checkMediumCondition(medium, Condition::oneSidedFaceUp) == 1) return kOneSidedFaceUp;
                    break;
                case Sides::longEdge:
                case Sides::shortEdge:
                    if (_rules.isOneSided(medium)) return kOneSidedMedium;
                    break;
                case Sides::blankInterleaves:
                case Sides::printedInterleaves:
                    if (sizeDiffers) return kTransparencySizeDiffers;
                    break;
                case Sides::booklet:
                    // A booklet is printed on both sides, so a one-sided medium is refused before
                    // the size is compared.
                    if (_rules.isOneSided(medium)) return kOneSidedMedium;
                    if (sizeDiffers) return kBookletSizeDiffers;
                    break;
                // An insert says nothing about the sides of the pages, so its marker fits any
                // medium.
                case ExceptionCollector::kBeforeMarker:
                case ExceptionCollector::kAfterMarker:
                    break;
                default:
                    return kUnclear;
            }
        }
    }
    return 0;
}

LONG PagesCheck::checkFinishingAgainstPlex(const FinishingItems& items, const SettingValues& plexValues) const {
    for (DWORD plex : plexValues)
        for (const FinishingItem& item : items) {
            // Only a sheet side that is really chosen matters; 0 and values past the back are
            // passed over.
            if (item.featureId != PageFeature::side || item.value == 0 || item.value > SheetSide::back) continue;
            // A booklet refuses front and back alike, so it comes before the test for the back,
            // which needs long-edge or short-edge printing.
            if (plex == Sides::booklet) return kSideInBooklet;
            if (item.value == SheetSide::back && plex != Sides::longEdge && plex != Sides::shortEdge)
                return kBackSideNeedsTwoSides;
        }
    return 0;
}

LONG PagesCheck::checkFinishingAgainstDestination(const FinishingItems& items,
                                                  const SettingValues& destinations) const {
    for (DWORD destination : destinations)
        for (const FinishingItem& item : items) {
            // Only what is set on exactly these pages counts. With 3..4 under test, a trim on 1..8
            // is passed over, and so is an item of the job, whose pages are 0..0.
            if (!item.pages.isOn(_pages.pages())) continue;
            const bool trimmed = item.featureId == PageFeature::trim && item.value == Trim::on;
            const bool jogged = item.featureId == PageFeature::jog && item.value == Jog::alternate;
            // Trimming needs the bookmaker, jogging the stapler or the stacker. Other values of
            // the two fit any output.
            if (trimmed && destination != Destination::bookmaker) return kTrimmedElsewhere;
            if (jogged && destination != Destination::stapler && destination != Destination::stacker)
                return kJoggedElsewhere;
        }
    return 0;
}

LONG PagesCheck::checkFinishingAgainstMedia(const FinishingItems& items, const MediumNames& media) const {
    for (WideView name : media) {
        const LONG medium = _catalogue.findMedium(name);
        for (const FinishingItem& item : items) {
            // The back of a sheet can be asked for only on a medium that takes print on both
            // sides.
            if (item.featureId == PageFeature::side && item.value == SheetSide::back && _rules.isOneSided(medium))
                return kBackSideOfOneSidedMedium;
            // If the job does not punch, the punch of an exception has no effect and is not
            // tested; 0 asks for no holes.
            if (item.featureId != PageFeature::punch || item.value == 0 || _job.punch == 0) continue;
            if (_catalogue.getMediumPunchable(medium) == 0) return kNotPunchable;
            if (!_rules.fitsFinisher(medium, TKV_Validation::kLongestToPunch)) return kTooLargeToPunch;
        }
    }
    return 0;
}

}  // namespace

// The validator's side.

LONG TKV_Validation::conflictMessageId(LONG code) {
    // The search compares the code of each row and yields a pointer, as the table is a plain
    // array. Reaching its end means that the code has no row.
    const auto* row = std::ranges::find(kMessages, code, [](const auto& message) { return message.code; });
    return row == std::end(kMessages) ? kOtherMessage : row->messageId;
}

// Builds an index for this call only, from the list that the caller proposes. It does not load the
// job's features, so _job must be up to date before the call.
LONG TKV_Validation::checkExceptionFeature(LONG first, LONG last, const std::vector<ExceptionRecord>& exceptions,
                                           DWORD featureId, WideView medium, DWORD value) const {
    const ExceptionIndex index(exceptions);
    return _checkFeature({index, _job, {first, last}, _strictSubsetMedia}, featureId, medium, value);
}

// Counts the spans before the first one with a conflict: if the third of five conflicts, the
// result is 2, and if none does, it is 5. One index serves them all, so media found for a subset
// are used again for the next span.
size_t TKV_Validation::countAllowedSpans(std::span<const PageSpan> spans,
                                         const std::vector<ExceptionRecord>& exceptions, DWORD featureId,
                                         WideView medium, DWORD value) const {
    const ExceptionIndex index(exceptions);
    const auto conflicts = [&](const PageSpan& pages) {
        return _checkFeature({index, _job, pages, _strictSubsetMedia}, featureId, medium, value) != 0;
    };
    return std::ranges::find_if(spans, conflicts) - spans.begin();
}

LONG TKV_Validation::_checkFeature(const ExceptionCollector& pages, DWORD featureId, WideView medium,
                                   DWORD value) const {
    const DWORD jobPlex = getGroupValue(SettingGroup::plex, true);
    // With transparencies as the job's sides any exception is refused, even one whose feature has
    // no check below.
    if (Sides::AreTransparencies(jobPlex)) return IDS_CONFLICT_TRANSPARENCY_PAGES;

    const PagesCheck check(*this, _catalogue(), _job, pages);
    const LONG code = [&]() -> LONG {
        switch (featureId) {
            case PageFeature::medium:
                return check.checkMedium(medium);
            case PageFeature::insertBefore:
            case PageFeature::insertAfter:
            case PageFeature::otherInsert:
                return check.checkInsert(featureId, medium, value);
            case PageFeature::output:
                // Here and for the sides, kUnset is replaced by the job's value, so that the check
                // judges what will really be printed.
                return check.checkOutput(_job.destinationOf(value));
            case PageFeature::plex:
                return check.checkPlex(_job.plexOf(value));
            case PageFeature::side:
                return check.checkSide(value);
            case PageFeature::punch:
                return check.checkPunch(medium, value);
            case PageFeature::trim:
                // Leaving pages untrimmed or unjogged suits any output, so only the active value
                // is checked.
                return value == Trim::on ? check.checkFinishingOption(featureId, value) : 0;
            case PageFeature::jog:
                return value == Jog::alternate ? check.checkFinishingOption(featureId, value) : 0;
            case PageFeature::mediumOrNone:
                // Only a value of 0 asks for the medium to be usable.
                return value == 0 && !isMediumUsable(medium) ? kMediumNotUsable : 0;
        }
        return 0;
    }();
    // Where an unclear result becomes an allowed one: kUnclear is below 0 and leaves as 0.
    return code > 0 ? conflictMessageId(code) : 0;
}

// Serves _conflictsOf for a medium record that also sets sides. The caller passes the sides of one
// part, so nothing is collected again, and the collector only completes the check.
LONG TKV_Validation::_checkMediumWithSides(const ExceptionCollector& pages, WideView medium, DWORD sides) const {
    const LONG code = PagesCheck(*this, _catalogue(), _job, pages).checkMediaAgainstPlex({sides}, {medium});
    return code > 0 ? conflictMessageId(code) : 0;
}
