/*
 * Builds the factory settings and guards the setters that change them. Construction and reset both
 * go through setDefaults, which takes the job's part from getDefaultJobSettings. The sheet order
 * and the PDF flag for last sheet first are two fields that the setters keep in step. The last
 * group of methods saves, measures and copies out the file as a block of bytes, in that order,
 * linked by the recorded size.
 */
#include "engine/preferences/TKV_Preference.h"

#include <algorithm>

#include "engine/base/TKV_JobSettings.h"
#include "engine/base/TKV_SharedFile.h"
#include "engine/media/TKV_Media.h"

namespace {

// The unit in which the user's language measures paper: 1 millimetres, 0 inches.
DWORD DefaultUnit() {
    constexpr WORD kMetric[] = {LANG_DANISH,   LANG_GERMAN, LANG_SPANISH,   LANG_FRENCH,     LANG_ITALIAN,
                                LANG_JAPANESE, LANG_DUTCH,  LANG_NORWEGIAN, LANG_PORTUGUESE, LANG_ALBANIAN};
    // PRIMARYLANGID drops the regional part, so Swiss German counts as German. No language is
    // listed twice, so the count is 0 or 1; a language outside the list gets inches.
    return std::ranges::count(kMetric, PRIMARYLANGID(GetUserDefaultLangID())) != 0;
}

}  // namespace

TKV_Preference::TKV_Preference(WideView savePath, WideView languageName) {
    _savePath = savePath;
    // Must be set before setDefaults, which chooses the body's paper by this name. The load path
    // stays empty, so load does nothing until setAltPath.
    _languageName = languageName;
    setDefaults();
}

void TKV_Preference::resetDefaults() {
    _status = 0;
    setDefaults();
}

// Paths, catalogue, output mode and the record of unreadable files survive.
void TKV_Preference::setDefaults() {
    _templates.clear();
    _userMedia.clear();
    _options = {.alignmentUnit = DefaultUnit(), .edgeEraseUnit = DefaultUnit()};
    _customInsertion = {};
    _jobSettings = getDefaultJobSettings();
    _pdf = {};
    _narrowBooks = 0;
    _sheetOrder = 1;
}

JobSettingsRecord TKV_Preference::getDefaultJobSettings() const {
    JobSettingsRecord job;
    // The mode last given to setOutputMode, so a reset does not undo it.
    job.mode = _outputMode;
    job.proofSetKind = 0;
    job.collate = true;
    job.bodyMedia = _media || _languageName == TEXT("English") ? TEXT("Letter") : TEXT("A4");
    job.print = true;
    job.jobOption230 = 106;
    job.pdfAutoCenter = false;
    job.pdfFitToPage = false;
    job.pdfPrintAnnotations = false;
    job.pdfPrinterHalftone = false;
    return job;
}

void TKV_Preference::setPath(WideView path, size_t length) {
    if (length >= 1 && length <= _savePath.capacity()) _savePath = path;
}

void TKV_Preference::setAltPath(WideView path, size_t length) {
    if (length >= 1 && length <= _loadPath.capacity()) _loadPath = path;
}

void TKV_Preference::setJobSettings(const JobSettingsRecord& record) {
    _jobSettings = KeepingBodyMedium(record, _jobSettings);
}

// Sets both copies; setJobSettings changes only the one in the job, and a later reset returns to
// this one.
void TKV_Preference::setOutputMode(DWORD mode) { _outputMode = _jobSettings.mode = mode; }

void TKV_Preference::setPdfOption(DWORD option) {
    if (option != 1) _pdf.option = option;
}

// 2 counts as 0, like everything else but 1.
void TKV_Preference::setNarrowBooks(DWORD value) { _narrowBooks = value == 1; }

// The flag in the PDF settings of an older file would bring its order back with every load.
void TKV_Preference::setSheetOrder(DWORD order) {
    // 0 and 4 both become 1.
    _sheetOrder = order >= 1 && order <= kLastSheetFirst ? order : 1;
    if (_sheetOrder != kLastSheetFirst) _pdf.lastSheetFirst = false;
}

// Nothing in the driver calls what follows.

LONG TKV_Preference::getExceptionTemplate(LONG index, ExceptionRecord& record) {
    const bool found = index >= 0 && index < getExceptionTemplateCount();
    if (found) record = _templates[index];
    _status = found ? 0 : kBadIndex;
    return _status;
}

void TKV_Preference::getUserMedium(LONG index, MediaRecord& record) const {
    if (index >= 0 && index < getUserMediaCount()) record = _userMedia[index];
}

void TKV_Preference::getOutputOrder(DWORD& narrowBooks, DWORD& sheetOrder) const {
    narrowBooks = _narrowBooks;
    sheetOrder = _sheetOrder;
}

void TKV_Preference::setOutputOrder(DWORD narrowBooks, DWORD sheetOrder) {
    setNarrowBooks(narrowBooks);
    setSheetOrder(sheetOrder);
}

void TKV_Preference::setLastSheetFirst(bool lastSheetFirst) {
    _pdf.lastSheetFirst = lastSheetFirst;
    if (lastSheetFirst) _sheetOrder = kLastSheetFirst;
}

DWORD TKV_Preference::saveWithSize() {
    save();
    // save writes to the save path but the size comes from the load path, so the number describes
    // the saved file only when both name the same one.
    _recordedSize = _status == 0 ? getAltFileSize() : 0;
    return _recordedSize;
}

DWORD TKV_Preference::getAltFileSize() const {
    const FileHandle file = OpenSharedFile(_loadPath);
    const DWORD size = file ? GetFileSize(file.get(), nullptr) : 0;
    return size == INVALID_FILE_SIZE ? 0 : size;
}

void TKV_Preference::readSavedFile(void* bytes, DWORD size) const {
    std::string content;
    const FileHandle file = OpenSharedFile(_loadPath);
    // Both the recorded size and the present content must match, so the caller's buffer receives
    // exactly size bytes or stays untouched. No zero is added.
    if (size != _recordedSize || !file || !ReadAll(file, content) || content.size() != size) return;
    content.copy(static_cast<char*>(bytes), size);
}
