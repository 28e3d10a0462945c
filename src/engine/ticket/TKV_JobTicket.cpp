/*
 * Keeps what one print job needs for its comment block and hands the finished text to the caller.
 * The setters fill _settings, _exceptions and a few switches; generate checks the output format
 * and lets WriteTicketComments pass them all to _writer, which then holds the text. getTextLength
 * and copyText read that text, but only while _result is 0. Since copyText and getException write
 * _result too, a failure there also hides the text.
 */
#include "engine/ticket/TKV_JobTicket.h"

#include <algorithm>

#include "engine/base/TKV_JobSettings.h"
#include "engine/pages/TKV_PageLists.h"
#include "engine/preferences/TKV_Preference.h"

namespace {

// Sheets that have a medium of their own, with the choice whether they are punched.
constexpr struct {
    WideField JobSettingsRecord::*medium;
    bool JobSettingsRecord::*punch;
} kSheets[] = {
    {&JobSettingsRecord::frontCoverMedia, &JobSettingsRecord::frontCoverPunch},
    {&JobSettingsRecord::backCoverMedia, &JobSettingsRecord::backCoverPunch},
    {&JobSettingsRecord::errorPageMedia, &JobSettingsRecord::errorPagePunch},
    {&JobSettingsRecord::separatorMedia, &JobSettingsRecord::separatorPunch},
};

}  // namespace

TKV_JobTicket::TKV_JobTicket(WideView languageName) { ResetTicketDefaults(languageName); }

void TKV_JobTicket::ResetTicketDefaults(WideView languageName) {
    _defaults = {};
    _defaults.settings.mode = 1;
    MediaRecord& medium = _defaults.media.emplace_back();
    medium.name = languageName == TEXT("English") ? TEXT("Letter") : TEXT("A4");
    medium.colour = TEXT("white");
    medium.type = TEXT("plain");
    medium.sides = 2;
    medium.reserved1 = kUnset;
}

LONG TKV_JobTicket::generate() {
    // The format comes from _defaults, which getDefaults hands out for changing, and not from the
    // job's own _settings.
    const DWORD format = _defaults.settings.outputFormat;
    if (format != 1) {
        // Formats 2 to 6 give kFormatNotMade; 0 or 7 gives kUnknownFormat. The writer is not
        // touched, but the nonzero _result keeps its earlier text from being read.
        _result = format >= 2 && format <= 6 ? kFormatNotMade : kUnknownFormat;
        return _result;
    }
    _result = WriteTicketComments();
    return _result;
}

size_t TKV_JobTicket::getTextLength() const { return _result == 0 && _writer ? JobWriterGetTextLength(*_writer) : 0; }

LONG TKV_JobTicket::copyText(char* buffer, size_t size) {
    if (_result != 0 || !_writer) return _result;
    const std::string& text = JobWriterGetText(*_writer);
    // A text of exactly size characters is accepted and leaves no room for a terminator.
    if (text.size() > size) {
        _result = kBufferTooSmall;
        return _result;
    }
    // Everything behind the text is zeroed, so 5 characters in a buffer of 8 are followed by three
    // zeros.
    std::fill(std::ranges::copy(text, buffer).out, buffer + size, '\0');
    return 0;
}

void TKV_JobTicket::setJobSettings(const JobSettingsRecord& settings) {
    // Copied because the next line overwrites _settings, while the loop still needs the former
    // punch choices.
    const JobSettingsRecord before = _settings;
    _settings = KeepingBodyMedium(settings, before);
    // The test looks at the incoming record, since that tells whether the caller gave the sheet a
    // medium.
    for (const auto& sheet : kSheets)
        if ((settings.*sheet.medium).empty()) _settings.*sheet.punch = before.*sheet.punch;
}

void TKV_JobTicket::loadJobSettingsFromPreference() {
    if (_preference) _settings = _preference->getJobSettings();
}

void TKV_JobTicket::addException(const ExceptionRecord& exception, bool forward) {
    _exceptions.push_back(exception);
    if (forward && _preference) _preference->addExceptionTemplate(exception);
}

void TKV_JobTicket::setPdfSettings(const PdfSettingsBlock& settings) {
    _pdf = settings;
    // Before the first generation there is no writer. The block then waits in _pdf until
    // WriteTicketComments passes it on.
    if (_writer) writePdfOptions();
}

void TKV_JobTicket::setTitle(std::string_view title) {
    // Only a null pointer keeps the old title; an empty string with a valid pointer replaces it.
    if (!title.data()) return;          // a job without a name keeps "untitled"
    constexpr size_t kLongestCut = 62;  // a title that fits may have one more
    // With a capacity of 64, a title of 63 characters stays whole and one of 64 is cut to 62.
    _title = title.size() < _title.capacity() ? title : title.substr(0, kLongestCut);
}

void TKV_JobTicket::setMediaComments(bool on) {
    _mediaComments = on;
    if (_preference) _preference->setMediaComments(on);
}

void TKV_JobTicket::setWriterFinishingMode(bool byRules) {
    if (_writer) JobWriterSetFinishingMode(*_writer, byRules);
}

// Nothing in the driver calls what follows.

void TKV_JobTicket::getJobSettings(JobSettingsRecord& settings) const {
    // Saved first, because the body flag and the punch choices of the caller are put back after
    // the copy.
    const JobSettingsRecord before = settings;
    settings = _settings;
    settings.bodyFlag = before.bodyFlag;
    for (const auto& sheet : kSheets)
        settings.*sheet.punch = before.*sheet.punch;
}

LONG TKV_JobTicket::getException(LONG index, ExceptionRecord& exception) {
    const ExceptionRecord* found = EntryAt(_exceptions, index);
    // With a bad index the caller's record stays as it was.
    if (found) exception = *found;
    _result = found ? 0 : kBadIndex;
    return _result;
}

void TKV_JobTicket::setWriterOutputMode(DWORD mode) {
    if (!_writer) return;
    _defaults.settings.mode = mode;
    // This holds until the next generation, which sets the flags anew from _pdfMode, _pjlMode and
    // the mode in _settings.
    setOutputFlags(mode);
}

void TKV_JobTicket::setWriterMicrEnabled(bool enabled) {
    if (_writer) JobWriterEnableMicr(*_writer, enabled);
}
