// Hands the page exceptions of the job over to the comment writer: those of the page collection, which the settings
// controller keeps, or without any the ticket's own.
#include "engine/TKV_ImageShift.h"
#include "engine/TKV_JobTicket.h"
#include "engine/TKV_JobTicketItems.h"
#include "engine/TKV_Media.h"

namespace {

constexpr DWORD kShortEdge = 3;  // of the sides codes

// The pages on which chapters start: "3 7..9 ". Those that the printer has no room for are left out.
class ChapterStarts {
  public:
    void add(LONG first, LONG last) {
        constexpr size_t kCapacity = 1024;
        const std::string pages =
            std::to_string(first) + (first == last ? std::string() : ".." + std::to_string(last)) + " ";
        if (_pages.size() + pages.size() < kCapacity) _pages += pages;
    }
    bool empty() const { return _pages.empty(); }
    const std::string& pages() const { return _pages; }

  private:
    std::string _pages;
};

ExceptionTextRecord ExceptionOn(LONG first, LONG last) {
    ExceptionTextRecord exception;
    exception.firstPage = first;
    exception.lastPage = last;
    return exception;
}

// The same fields in the writer's form. What finishes a subset counts only for one.
ExceptionTextRecord ToWriter(const ExceptionRecord& record) {
    ExceptionTextRecord exception = ExceptionOn(record.firstPage, record.lastPage);
    exception.featureId = record.featureId;
    exception.value = record.value;
    exception.useBodyMedia = record.useBodyMedia;
    exception.punch = record.punch;
    exception.text.setText(record.text);
    exception.extra = record.extra;
    exception.extraFlags = record.extraFlags;
    exception.plex = record.plex;
    exception.rotate = record.rotate;
    exception.shiftSet = record.shiftSet;
    exception.shift = record.shift;
    exception.side = record.side;
    exception.chapterStart = record.chapterStart;
    exception.subset = record.subset;
    if (record.subset) exception.finishing = record.finishing;
    exception.pageCopies = record.pageCopies;
    return exception;
}

void WritePageRanges(TicketCommentWriter& writer, const TKV_PageCollection& pages) {
    ChapterStarts chapters;
    for (LONG range = 0; range < pages.getRangeCount(); ++range) {
        LONG first, last;
        pages.getRangeBounds(range, first, last);
        if (first < 1 || last < 1) continue;

        ExceptionTextRecord exception = ExceptionOn(first, last);
        const WideView medium = pages.getRangeText(range, 0);
        exception.text.setText(medium);
        exception.useBodyMedia = medium.empty();
        for (LONG index = 0; index < pages.getRangeItemCount(range); ++index) {
            RangeItem item;
            pages.getRangeItem(range, index, item.id, item.value);
            ApplyRangeItem(exception, item);
        }
        if (exception.chapterStart) chapters.add(first, last);
        JobWriterAddPageException(writer, exception);
    }
    JobWriterSetChapters(writer, !chapters.empty(), chapters.pages());
}

// How far the image moves on the sheet, on which a medium lies in its own way: front X and Y, back X and Y.
std::array<float, 4> ShiftOnSheet(const ShiftSetting& setting, const JobSettingsRecord& job, DWORD width,
                                  DWORD height) {
    auto [frontX, frontY, backX, backY] = setting.offsets;
    if (setting.pairingFlag) {
        backX = job.mirrorAxis == 1 ? -frontX : frontX;
        backY = job.mirrorAxis == 1 ? frontY : -frontY;
    }
    ImageShiftRecord placement;
    const auto place = [&](ImageShiftSide& side, float x, float y) {
        ImageShiftSetPlacementMode(side, setting.modeWord == 1);
        ImageShiftSetShortEdge(side, job.sidesCode == kShortEdge);
        ImageShiftSetPageSize(side, static_cast<LONG>(width), static_cast<LONG>(height));
        ImageShiftSetEdgeA(side, x);
        ImageShiftSetEdgeC(side, x);
        ImageShiftSetEdgeB(side, y);
        ImageShiftSetEdgeD(side, y);
    };
    place(placement.front, frontX, frontY);
    place(placement.back, backX, backY);

    const auto offset = [](double slot) { return static_cast<float>(slot) + 0.0f; };  // -0 would be printed as such
    return {offset(placement.front.slots[2]), offset(placement.front.slots[3]), offset(placement.back.slots[2]),
            offset(placement.back.slots[3])};
}

void WriteShiftRanges(TicketCommentWriter& writer, const TKV_PageCollection& pages, const JobSettingsRecord& job,
                      const TKV_Media* media) {
    for (LONG range = 0; range < pages.getShiftRangeCount(); ++range) {
        LONG first, last;
        pages.getShiftRangeBounds(range, first, last);
        if (first < 1 || last < 1) continue;

        for (LONG index = 0; index < pages.getShiftItemCount(range); ++index) {
            DWORD value;
            ShiftSetting setting;
            pages.getShiftItem(range, index, value, setting);
            if (setting.offsets == std::array<float, 4>{}) continue;

            const WideView medium = pages.getExceptionText(first, last);
            DWORD width = 612, height = 792;  // points
            if (media)
                media->getMediumSizePoints(media->findMedium(medium.empty() ? job.bodyMedia : medium), width, height);
            ExceptionTextRecord exception = ExceptionOn(first, last);
            exception.featureId = setting.featureId;
            exception.shiftSet = true;
            exception.shift = ShiftOnSheet(setting, job, width, height);
            JobWriterAddPageException(writer, exception);
        }
    }
}

}  // namespace

void TKV_JobTicket::writePageExceptions() {
    TicketCommentWriter& writer = *_writer;
    ChapterStarts chapters;
    for (const ExceptionRecord& record : _exceptions)
        if (record.chapterStart) chapters.add(record.firstPage, record.lastPage);
    JobWriterSetChapters(writer, !chapters.empty() && _settings.chapters,
                         _settings.chaptersText.empty() ? std::string_view() : chapters.pages());

    const bool hasRanges = _pages && _pages->getRangeCount() > 0;
    const bool hasShifts = _pages && _pages->getShiftRangeCount() > 0;
    if (hasRanges) WritePageRanges(writer, *_pages);
    if (hasShifts) WriteShiftRanges(writer, *_pages, _settings, _media);
    if (hasRanges || hasShifts) return;
    JobWriterResizePageExceptions(writer, getExceptionCount());
    for (LONG index = 0; index < getExceptionCount(); ++index)
        JobWriterSetPageException(writer, index, ToWriter(_exceptions[index]));
}
