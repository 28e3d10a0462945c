// The current format of the preferences files.
#include <algorithm>

#include "engine/base/TKV_SharedFile.h"
#include "engine/media/TKV_Media.h"
#include "engine/preferences/TKV_Preference.h"
#include "engine/preferences/TKV_PreferenceSections.h"
#include "pal/file_status.h"

namespace {

constexpr std::string_view kMagic = "WN64";
// Must stay a single digit: readHeader takes one character, so a version 10 would shift every
// field after it by one byte.
constexpr DWORD kFormatVersion = 8;

// Adds up the lengths of all texts in a section.
struct TextLengths {
    static constexpr bool isLegacy = false;

    // Has the writer's call operator, so the same field list can be run over it to measure instead
    // of write.
    template <typename... Fields>
    void operator()(const Fields&... fields) {
        (_add(fields), ...);
    }
    size_t units = 0;

  private:
    // For a WideField this overload is preferred to the template below, which ignores every other
    // type.
    void _add(const WideField& text) { units += text.length(); }
    template <typename Field>
    void _add(const Field&) {}
};

CatalogueSnapshot SnapshotOf(const TKV_Media& catalogue) {
    CatalogueSnapshot snapshot;
    snapshot.title = catalogue.getCatalogueTitle();
    snapshot.currentMedium = catalogue.getCurrentMediumName();
    for (LONG index = 0; index < catalogue.getMediaCount(); ++index)
        snapshot.media.push_back(catalogue.getMediumRecord(index));
    return snapshot;
}

}  // namespace

// Builds the whole content in memory and only then creates the file. The sections carry no marks
// of their own, so their order here must be the order in which load reads them.
void TKV_Preference::save() {
    _status = 0;
    if (_savePath.empty()) return;
    // Asked of the save path, though the marks are set by loads of the load path; it matters when
    // both name the same file.
    if (wasUnreadable(_savePath)) {
        _status = kIncompleteFile;
        return;
    }
    FieldWriter content;
    writeHeader(content, kFormatVersion);
    writeJobSettings(content);
    writeOutputOrder(content);
    writePdfSettings(content);
    writeUserMedia(content);
    writeCustomInsertion(content);
    writeExceptionTemplates(content);
    writeTrailer(content);

    if (!WriteAll(CreateSharedFile(_savePath), content.bytes())) _status = kIncompleteFile;
}

void TKV_Preference::load(WideView secondPath) {
    _status = 0;
    if (_loadPath.empty()) return;
    if (FileIsMissing(_loadPath)) {
        // A missing file holds nothing that a save could destroy, so an earlier mark is lifted.
        _noteRead(true);
        deleteStaleTicketFiles(0);
        return;
    }
    FileHandle file = OpenSharedFile(_loadPath);
    // Noted before the second path is tried: reading the substitute does not permit a save over
    // the file that could not be opened.
    _noteRead(static_cast<bool>(file));
    // The second path serves only a file that is there but does not open; a missing one has
    // returned above.
    if (!file && !secondPath.empty()) file = OpenSharedFile(secondPath);
    if (!file) return;
    std::string bytes;
    if (!ReadAll(file, bytes)) {
        _noteRead(false);
        _status = kIncompleteFile;
        return;
    }

    FieldReader<false> content(bytes);
    DWORD version;
    // No setting has been changed at this point, so the legacy reader starts from the same state.
    if (readHeader(content, version) != 0) return loadLegacy();
    readJobSettings(content);
    readOutputOrder(content);
    readPdfSettings(content);
    readUserMedia(content);
    readCustomInsertion(content);
    readExceptionTemplates(content);
    readTrailer(content);
}

// Upper case on both sides makes spellings that differ only in case the same file.
bool TKV_Preference::wasUnreadable(WideView path) const { return _unreadPaths.contains(ToUpperCase(path)); }

void TKV_Preference::_noteRead(bool read) {
    if (read)
        _unreadPaths.erase(ToUpperCase(_loadPath));
    else
        _unreadPaths.insert(ToUpperCase(_loadPath));
}

// Sections. What the format does not hold stays as it is in memory.

void TKV_Preference::writeHeader(FieldWriter& file, DWORD version) {
    file.raw(kMagic);
    file.raw(std::to_string(version));
}

LONG TKV_Preference::readHeader(FieldReader<false>& file, DWORD& version) {
    // A file shorter than the magic yields an empty view and so counts as the other format too.
    if (file.raw(kMagic.size()) != kMagic) return kOtherFormat;
    const std::string_view digit = file.raw(1);
    // '8' gives 8; a file that ends after the magic gives 0.
    version = digit.empty() ? 0 : digit[0] - '0';
    return 0;
}

// Nobody relies on the declared length.
DWORD TKV_Preference::jobSettingsLength(const JobSettingsRecord& record) {
    constexpr size_t kWithoutTexts = 166;
    TextLengths texts;
    JobSettingsFields(texts, record);
    // Texts of 6 and 2 units make 166 + 8 = 174.
    return static_cast<DWORD>(kWithoutTexts + texts.units);
}

void TKV_Preference::writeJobSettings(FieldWriter& file) const {
    file(jobSettingsLength(_jobSettings));
    JobSettingsFields(file, _jobSettings);
    OptionCheckFields(file, _options);
}

void TKV_Preference::readJobSettings(FieldReader<false>& file) {
    DWORD declaredLength = 0;
    // The length is not used, but has to be consumed, or all fields after it would be read from
    // the wrong place.
    file(declaredLength);
    JobSettingsFields(file, _jobSettings);
    OptionCheckFields(file, _options);
}

void TKV_Preference::writeOutputOrder(FieldWriter& file) const { file(_narrowBooks, _sheetOrder); }
void TKV_Preference::readOutputOrder(FieldReader<false>& file) { file(_narrowBooks, _sheetOrder); }

void TKV_Preference::writePdfSettings(FieldWriter& file) const { PdfFields(file, _pdf); }

void TKV_Preference::readPdfSettings(FieldReader<false>& file) {
    PdfFields(file, _pdf);
    // Overrides the order that readOutputOrder has just read, so this section must be read after
    // that one.
    if (_pdf.lastSheetFirst) _sheetOrder = kLastSheetFirst;
}

// Page exceptions may use media of a colleague's catalogue, which this one lacks. The body's medium comes from the
// catalogue in use: where that lacks it, the user's own is out of reach, and the whole job keeps its media.
void TKV_Preference::writeUserMedia(FieldWriter& file) const {
    CatalogueSnapshot catalogue;
    // Without a catalogue the snapshot stays empty; the body's medium then counts as lacking, and
    // all media of the job are looked up among the user's.
    if (_media) catalogue = SnapshotOf(*_media);
    const JobSettingsRecord& job = _jobSettings;
    // The views point into the job and the templates, which do not change during the call. As a
    // set it holds a name once, however many templates use it.
    std::set<WideView> missing;
    if (std::ranges::find(catalogue.media, job.bodyMedia, &MediaRecord::name) == catalogue.media.end())
        missing = {job.bodyMedia,      job.secondMedia,    job.frontCoverMedia,
                   job.backCoverMedia, job.errorPageMedia, job.separatorMedia};
    for (const ExceptionRecord& exception : _templates)
        missing.insert(exception.text);
    // What the catalogue has under the same name goes into the file as the catalogue describes it;
    // the user's copy is not added.
    for (const MediaRecord& medium : catalogue.media)
        missing.erase(medium.name);
    // With "Blue" and "Tab" missing and user media Blue, Red, Blue, only the first Blue is added:
    // erase returns 1 once and then 0. Tab, found nowhere, is left out of the file.
    for (const MediaRecord& medium : _userMedia)
        if (missing.erase(medium.name)) catalogue.media.push_back(medium);
    CatalogueFields(file, catalogue);
}

void TKV_Preference::keepCatalogueMedia() {
    if (!_media) return;
    const std::vector<MediaRecord> media = SnapshotOf(*_media).media;
    // Put in front because writeUserMedia takes the first record of a name, so the catalogue used
    // last wins over older ones.
    _userMedia.insert(_userMedia.begin(), media.begin(), media.end());
}

void TKV_Preference::readUserMedia(FieldReader<false>& file) { _readCatalogue(file); }
void TKV_Preference::readLegacyUserMedia(FieldReader<true>& file) { _readCatalogue(file); }

template <typename File>
void TKV_Preference::_readCatalogue(File& file) {
    CatalogueSnapshot catalogue;
    CatalogueFields(file, catalogue);
    // Replaces the whole list, including media that keepCatalogueMedia had added.
    _userMedia = std::move(catalogue.media);
    // An empty title keeps the name before. The new one also counts in getDefaultJobSettings,
    // which compares it with "English".
    if (!catalogue.title.empty()) _languageName = catalogue.title;
    if (!catalogue.currentMedium.empty()) _catalogueMedium = catalogue.currentMedium;
}

void TKV_Preference::writeCustomInsertion(FieldWriter& file) const { CustomInsertionFields(file, _customInsertion); }

void TKV_Preference::readCustomInsertion(FieldReader<false>& file) {
    // A text with 0 units leaves its field as it is, so without clearing, the previous insertion's
    // text or path could remain.
    _customInsertion.text.clear();
    _customInsertion.filePath.clear();
    CustomInsertionFields(file, _customInsertion);
}

void TKV_Preference::writeExceptionTemplates(FieldWriter& file) const { TemplateFields(file, _templates); }
void TKV_Preference::readExceptionTemplates(FieldReader<false>& file) { TemplateFields(file, _templates); }

// Holds fields of both the options and the job, so it changes _jobSettings a second time when
// read.
void TKV_Preference::writeTrailer(FieldWriter& file) const { TrailerFields(file, _options, _jobSettings); }

void TKV_Preference::readTrailer(FieldReader<false>& file) {
    TrailerFields(file, _options, _jobSettings);
    // 25 and 400 are still accepted; 24, 401 or 0 become 100.
    if (_options.scalePercent < 25 || _options.scalePercent > 400) _options.scalePercent = 100;
}
