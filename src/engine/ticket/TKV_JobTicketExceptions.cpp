// Tells the comment writer what is different on single pages.
#include "engine/media/TKV_Media.h"
#include "engine/ticket/TKV_ImageShift.h"
#include "engine/ticket/TKV_JobTicket.h"
#include "engine/ticket/TKV_JobTicketItems.h"
#include "engine/ticket/TKV_SheetRuns.h"

namespace {

// The pages on which chapters start: "3 7..9 ". Those that the printer has no room for are left out.
class ChapterStarts {
  public:
    // Adds one entry with a trailing blank: 3 to 3 becomes "3 ", 7 to 9 becomes "7..9 ".
    void add(LONG first, LONG last) {
        constexpr size_t kCapacity = 1024;
        const std::string pages =
            std::to_string(first) + (first == last ? std::string() : ".." + std::to_string(last)) + " ";
        // The list stays below 1024 characters and an entry goes in whole or not at all. At 1020
        // characters "7..9 " would make 1025 and is dropped, whereas a later "7 " makes 1022 and
        // still goes in. One dropped entry is enough to clear _areAllIn for good.
        if (_pages.size() + pages.size() < kCapacity)
            _pages += pages;
        else
            _areAllIn = false;
    }
    bool empty() const { return _pages.empty(); }
    const std::string& pages() const { return _pages; }
    bool areAllIn() const { return _areAllIn; }

  private:
    std::string _pages;
    bool _areAllIn = true;
};

// The same in the writer's form. What finishes a subset counts only for one, and the remarks of settings files would
// keep equal neighbours from becoming one exception.
ExceptionTextRecord ToWriter(const ExceptionRecord& record) {
    ExceptionTextRecord exception;
    // The finishing of a fresh record is saved here because the assignment below overwrites all
    // the shared settings. For a record that is no subset it is put back.
    const FinishingPairs ofJob = exception.finishing;
    static_cast<ExceptionSettings&>(exception) = record;
    if (!record.subset) exception.finishing = ofJob;
    exception.reserved = 0;
    exception.text.setText(record.text);
    return exception;
}

}  // namespace

// Chapters of the ticket's own exceptions. Those of the page collection take their place.
void TKV_JobTicket::writeChapters() {
    ChapterStarts chapters;
    for (const ExceptionRecord& record : _exceptions)
        if (record.chapterStart) chapters.add(record.firstPage, record.lastPage);
    // Chapters need both the job's switch and at least one starting page. Of chaptersText only its
    // being empty or not matters; the pages passed are the collected ones. This runs before the
    // page exceptions, so writePageRangeExceptions can replace the result, while a collection with
    // nothing but shift ranges leaves it standing.
    JobWriterSetChapters(*_writer, !chapters.empty() && _settings.chapters,
                         _settings.chaptersText.empty() ? std::string_view() : chapters.pages());
    _hasAllChapters = chapters.areAllIn();
}

// Chooses the source of the exceptions. The collection can supply page ranges, shift ranges or
// both, and the ticket's own list is used only when it has neither.
LONG TKV_JobTicket::writePageExceptions() {
    const bool hasRanges = _pages && _pages->getRangeCount() > 0;
    const bool hasShifts = _pages && _pages->getShiftRangeCount() > 0;
    LONG result = 0;
    if (hasRanges) result = writePageRangeExceptions();
    if (hasShifts) result = writeShiftRangeExceptions();
    if (hasRanges || hasShifts) return result;

    // The writer's list gets its size first, because the loop sets each entry by its index.
    JobWriterResizePageExceptions(*_writer, getExceptionCount());
    // Stops at the first entry that the writer refuses and returns that error.
    for (LONG index = 0; index < getExceptionCount() && result == 0; ++index)
        result = JobWriterSetPageException(*_writer, index, ToWriter(_exceptions[index]));
    return result;
}

// Starts an exception with nothing but its pages set, so that no setting of an earlier range
// carries over.
ExceptionTextRecord TKV_JobTicket::resetExceptionText(LONG first, LONG last) {
    ExceptionTextRecord exception;
    exception.firstPage = first;
    exception.lastPage = last;
    return exception;
}

// Turns each page range into one exception, or into several where its sheets change between one
// and two sides. Chapter starts are collected along the way and passed on together at the end.
LONG TKV_JobTicket::writePageRangeExceptions() {
    LONG result = 0;
    ChapterStarts chapters;
    const SheetRuns sheets(*_pages);
    for (LONG range = 0; range < _pages->getRangeCount(); ++range) {
        LONG first, last;
        _pages->getRangeBounds(range, first, last);
        // Pages count from 1, so a range with a lower bound or end is passed over without an
        // error.
        if (first < 1 || last < 1) continue;

        ExceptionTextRecord exception = resetExceptionText(first, last);
        const WideView medium = _pages->getRangeText(range, 0);
        exception.text.setText(medium);
        // A range without a medium name is printed on the job's body medium.
        exception.useBodyMedia = medium.empty();
        // Items build on each other in one record. Most of them overwrite featureId, so the last
        // such item decides it, and with it whether the range can be cut below.
        for (LONG index = 0; index < _pages->getRangeItemCount(range); ++index) {
            RangeItem item;
            _pages->getRangeItem(range, index, item.id, item.value);
            ApplyRangeItem(exception, item);
        }
        if (exception.chapterStart) chapters.add(first, last);
        std::vector<ExceptionTextRecord> parts{exception};
        // WriteTicketComments clears _cuts.media when the text was too long; the range then goes
        // out as the single exception already in parts.
        if (_cuts.media && exception.featureId == PageFeature::medium && !medium.empty()) {
            parts = cutBetweenOneAndTwoSides(exception, medium, sheets.on({first, last}));
            // One part can count as a cut as well: if its plex was changed, leaving that out also
            // shortens the text. front() needs at least one run from sheets.on.
            if (parts.size() > 1 || parts.front().plex != exception.plex) _neededCuts.media = true;
        }
        for (const ExceptionTextRecord& part : parts)
            result = JobWriterAddPageException(*_writer, part);
    }
    // Called even without chapters, so that those which writeChapters took from the ticket's own
    // exceptions do not remain.
    JobWriterSetChapters(*_writer, !chapters.empty(), chapters.pages());
    _hasAllChapters = chapters.areAllIn();
    return result;
}

// The printer is told of each medium whether its sheets are printed on both sides. Where the pages differ in that from
// the job, the exception says so.
std::vector<ExceptionTextRecord> TKV_JobTicket::cutBetweenOneAndTwoSides(const ExceptionTextRecord& exception,
                                                                         WideView medium,
                                                                         const std::vector<SheetRun>& runs) const {
    const LONG known = _media ? _media->findMedium(medium) : -1;
    const bool isOneSided = known >= 0 && _media->getMediumSides(known) == 1;
    // What a page does if nothing is set on it: two sides in every job that is not one-sided,
    // unless the catalogue lists the medium as one-sided.
    const bool jobHasTwo = _settings.sidesCode != Sides::oneSided && !isOneSided;
    std::vector<ExceptionTextRecord> parts;
    bool hadTwo = false;
    for (const SheetRun& run : runs) {
        const bool hasTwo =
            run.sides == kUnset ? jobHasTwo : run.sides == Sides::longEdge || run.sides == Sides::shortEdge;
        // A new part starts only when the number of sides changes. In a two-sided job, runs 1-2
        // unset, 3-4 one-sided and 5-6 unset give three parts, of which only 3-4 gets a plex. Long
        // edge on 1-4 and short edge on 5-8 are both two-sided and stay one part.
        if (parts.empty() || hasTwo != hadTwo) {
            parts.push_back(exception);
            parts.back().firstPage = run.firstPage;
            // run.sides cannot be kUnset here, because an unset run takes jobHasTwo and so never
            // differs from it.
            if (hasTwo != jobHasTwo) parts.back().plex = {true, run.sides};
        }
        parts.back().lastPage = run.lastPage;
        hadTwo = hasTwo;
    }
    return parts;
}

LONG TKV_JobTicket::writeShiftRangeExceptions() {
    LONG result = 0;
    const SheetRuns sheets(*_pages);
    for (LONG range = 0; range < _pages->getShiftRangeCount(); ++range) {
        LONG first, last;
        _pages->getShiftRangeBounds(range, first, last);
        if (first < 1 || last < 1) continue;

        for (LONG index = 0; index < _pages->getShiftItemCount(range); ++index) {
            DWORD value;
            ShiftSetting setting;
            _pages->getShiftItem(range, index, value, setting);
            // Four zero offsets move nothing and need no exception.
            if (setting.offsets == std::array<float, 4>{}) continue;

            // The shift is placed sheet by sheet even when cuts are switched off, since only this
            // shows whether cuts are needed and lets hasAllShifts answer.
            std::vector<ExceptionTextRecord> parts = placeShift(setting, sheets.on({first, last}));
            if (parts.size() > 1) _neededCuts.shifts = true;
            if (parts.size() > 1 && !_cuts.shifts)
                parts = placeShift(setting, {{{first, last}, _pages->getExceptionText(first, last)}});
            for (const ExceptionTextRecord& part : parts)
                result = JobWriterAddPageException(*_writer, part);
        }
    }
    return result;
}

std::vector<ExceptionTextRecord> TKV_JobTicket::placeShift(const ShiftSetting& setting,
                                                           const std::vector<SheetRun>& runs) const {
    std::vector<ExceptionTextRecord> parts;
    for (const SheetRun& run : runs) {
        const std::array<float, 4> shift = readImageShiftOffsets(applyImageShift(setting, run));
        // Runs are joined by their resulting shift, not by their medium. If 1-2 and 3-4 come to
        // the same shift and 5-6 to another, the parts are 1-4 and 5-6.
        if (parts.empty() || parts.back().shift != shift) {
            ExceptionTextRecord& part = parts.emplace_back(resetExceptionText(run.firstPage, run.lastPage));
            part.featureId = setting.featureId;
            part.shiftSet = true;
            part.shift = shift;
        }
        parts.back().lastPage = run.lastPage;
    }
    return parts;
}

// Places the image on the sheet, on which each medium lies in its own way.
ImageShiftRecord TKV_JobTicket::applyImageShift(const ShiftSetting& setting, const SheetRun& sheets) const {
    // A run without a medium or sides of its own takes those of the job.
    const WideView medium = sheets.medium.empty() ? WideView(_settings.bodyMedia) : sheets.medium;
    const DWORD sides = sheets.sides == kUnset ? _settings.sidesCode : sheets.sides;
    // Letter size, 8.5 by 11 inches at 72 points each, which holds when no catalogue is set.
    DWORD width = 612, height = 792;  // points
    if (_media) _media->getMediumSizePoints(_media->findMedium(medium), width, height);
    const auto place = [&](ImageShiftSide& side, float x, float y) {
        ImageShiftSetPlacementMode(side, setting.placementMode == PlacementMode::portrait);
        ImageShiftSetShortEdge(side, sides == Sides::shortEdge);
        ImageShiftSetPageSize(side, static_cast<LONG>(width), static_cast<LONG>(height));
        ImageShiftSetEdgeA(side, x);
        ImageShiftSetEdgeC(side, x);
        ImageShiftSetEdgeB(side, y);
        ImageShiftSetEdgeD(side, y);
    };
    auto [frontX, frontY, backX, backY] = setting.offsets;
    // With pairing the back offsets of the setting are ignored and derived from the front. Front
    // 10 and 5 give back -10 and 5 when the mirror axis is x, otherwise 10 and -5.
    if (setting.pairingFlag) {
        backX = frontX;
        backY = frontY;
        mirrorBackShift(backX, backY);
    }
    ImageShiftRecord placement;
    placement.sameOnBack = setting.pairingFlag;
    place(placement.front, frontX, frontY);
    place(placement.back, backX, backY);
    return placement;
}

void TKV_JobTicket::mirrorBackShift(float& x, float& y) const {
    // Any axis other than x mirrors y.
    float& mirrored = _settings.mirrorAxis == MirrorAxis::x ? x : y;
    mirrored = -mirrored;
}

// Front X and Y, back X and Y.
std::array<float, 4> TKV_JobTicket::readImageShiftOffsets(const ImageShiftRecord& placement) {
    // Mirroring an offset of 0 can give -0; adding 0.0f makes it +0 and changes no other number.
    const auto offset = [](double slot) { return static_cast<float>(slot) + 0.0f; };  // -0 would be printed as such
    return {offset(placement.front.slots[2]), offset(placement.front.slots[3]), offset(placement.back.slots[2]),
            offset(placement.back.slots[3])};
}
