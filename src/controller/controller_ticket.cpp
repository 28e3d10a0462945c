// The job ticket, and what the user inserts into it.
#include <algorithm>

#include "controller/TKV_Controller.h"
#include "pal/portable/palLog.h"

// The result counts the terminating zero, so it is the buffer size that copyTicketText needs: a
// text of 10 characters gives 11. The old text is cleared first, so after a failure, which gives
// 0, there is no stale ticket to copy.
LONG TKV_Controller::generateTicket(TicketForm form) {
    _ticketText.clear();
    const LONG length = prepareTicket(form == TicketForm::pjl ? OutputMode::pjl : OutputMode::plain);
    if (length < 1) return 0;
    _ticketText.resize(length);
    _service->copyTicketText(_ticketText.data(), _ticketText.size());
    return length + 1;
}

// Gives the text's length without a terminator. Placements and output mode are set before the
// ticket is loaded and generated, and the length is read last. A missing service and a failed
// generation both give 0, but only the failure is logged.
LONG TKV_Controller::prepareTicket(DWORD outputMode) {
    if (!_service) return 0;
    applyAlignmentPlacement();
    applyEdgeErasePlacement();
    _service->setOutputMode(outputMode);
    _service->loadTicketFromPreferences();
    _service->setTicketPjlMode(outputMode == OutputMode::pjl);
    if (const LONG error = _service->generateTicket()) {
        palLogWrite(palLogError, "TKV_Controller::prepareTicket", "Failed to write the job ticket; err: %d", error);
        return 0;
    }
    return static_cast<LONG>(_service->getTicketTextLength());
}

// An exception takes a blank and a number at least, unless it continues the one before it. Between transparencies the
// printer hears of no other media.
bool TKV_Controller::canTicketNameAllPages() const {
    // A lower bound: false means that the names cannot fit, while true does not prove that they
    // do. 50 exceptions take at least 100 characters.
    constexpr size_t kShortestName = 2;
    if (!_pageCollection) return true;
    size_t named = std::ranges::count_if(_pageCollection->getShiftRanges(), [](const ShiftRangeEntry& range) {
        return !range.settings.empty() && range.settings.front().offsets != std::array<float, 4>{};
    });
    const bool hasSlips = !Sides::AreTransparencies(_job().sidesCode);
    PageSpan medium;
    for (const PageRangeEntry& range : _pageCollection->getRanges()) {
        if (range.kind == PageFeature::subset || IsSheetInsert(range.kind)) ++named;
        if (range.kind != PageFeature::medium || range.texts.empty() || range.texts.front().text.empty()) continue;
        // Pages alone decide whether a medium continues the last one, not its name.
        if (hasSlips && !medium.endsBefore(range)) ++named;
        medium = range;
    }
    return named * kShortestName < kWriterLargestBlock;
}

LONG TKV_Controller::copyTicketText(char* buffer, size_t size) const {
    // Without a ticket the buffer stays untouched, though the result is 0 as after a copy.
    if (_ticketText.empty()) return 0;
    // The terminator needs room too: 10 characters do not fit into 10, and the caller then gets
    // zeros instead of a cut-off ticket.
    if (_ticketText.size() >= size) {
        std::fill_n(buffer, size, '\0');
        return TKV_JobTicket::kBufferTooSmall;
    }
    std::copy_n(_ticketText.c_str(), _ticketText.size() + 1, buffer);
    return 0;
}

void TKV_Controller::setJobName(const WCHAR* name) {
    if (name) _tell(&TKV_Service::setTicketTitle, EncodedForPrinter(name));
}

void TKV_Controller::setTicketPageCollection(const TKV_PageCollection* pages) {
    _tell(&TKV_Service::setTicketPageCollection, pages);
}

// The custom insertion.

void TKV_Controller::setCustomInsertion(const CustomInsertionBlock& block) {
    if (!_service) return;
    _service->setCustomInsertion(block);
    // Without an insertion its place means nothing, so both flags are cleared.
    if (block.kind == InsertionKind::none) {
        _service->setTicketInsertAtStart(false);
        _service->setTicketInsertAtEnd(false);
    } else if (block.place == InsertionPlace::start) {
        _service->setTicketInsertAtStart(true);
    } else {
        _service->setTicketInsertAtEnd(true);
    }
}

CustomInsertionBlock TKV_Controller::getCustomInsertion() const {
    return _service ? _service->getCustomInsertion() : CustomInsertionBlock();
}

void TKV_Controller::setTicketCustomInsertion(const CustomInsertionBlock& block) {
    _tell(&TKV_Service::setTicketCustomInsertion, block);
}
