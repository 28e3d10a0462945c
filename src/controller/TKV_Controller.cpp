// The controller's start, and the return to default settings.
#include "controller/TKV_Controller.h"

#include <new>
#include <utility>

#include "engine/base/TKV_SharedFile.h"

namespace {

// The file holds four characters with the length of the path, then the path. Empty when it names none.
WideText ReadRememberedPath(WideView file, size_t capacity) {
    constexpr size_t kLengthSize = 4;
    std::string bytes;
    if (file.empty() || !ReadAll(OpenSharedFile(file), bytes) || bytes.size() < kLengthSize) return {};
    const LONG length = ParseInteger(FromAnsi(bytes.substr(0, kLengthSize)));
    // Leaves room for a terminator: with a capacity of 1024 the greatest length is 1023.
    if (length < 1 || static_cast<size_t>(length) >= capacity) return {};

    WideText path(length, WCHAR{});
    // Copies no more than the file holds after its first four bytes. A path cut short leaves zeros
    // at its end, where c_str stops.
    bytes.copy(reinterpret_cast<char*>(path.data()), path.size() * sizeof(WCHAR), kLengthSize);
    return path.c_str();
}

}  // namespace

void TKV_Controller::setCataloguePaths(WideView catalogue, WideView definition, WideView auxDefinition, WideView ppd) {
    _cataloguePath = catalogue;
    _definitionPath = definition;
    _auxDefinitionPath = auxDefinition;
    _ppdPath = ppd;

    // Nobody names such a file: the remembered catalogue comes back with the settings (loadSettingsFile).
    constexpr WideView kDefinitionEnding = TEXT("def");
    const WideText remembered = ReadRememberedPath(_rememberedCatalogueFile, kPathCapacity);
    // The length check keeps the subtraction below from wrapping. A remembered file that cannot be
    // opened leaves the given paths in force.
    if (remembered.size() < kDefinitionEnding.size() || !OpenSharedFile(remembered)) return;
    _cataloguePath = remembered;
    // Replaces the last three characters whatever they are: "media.xyz" gives "media.def".
    _definitionPath = remembered.substr(0, remembered.size() - kDefinitionEnding.size()).append(kDefinitionEnding);
}

void TKV_Controller::startEngine() {
    _pristine = true;
    _catalogueChanged = false;
    _settingsChanged = false;
    _languageId = 0;
    _resetPlacement();
    // An earlier error keeps the engine as it is, though the flags above are reset.
    if (_lastStatus != 0) return;

    // The service goes first, since its ticket borrows the page collection.
    _service.reset();
    _pageCollection.reset();
    _validatorExceptionsDue = false;
    try {
        _service = std::make_unique<TKV_Service>(_languageName, _definitionPath, _cataloguePath);
    } catch (const std::bad_alloc&) {
        _lastStatus = kNoEngine;
        return;
    }
    // The engine stays even with an error status; only its preparation, and with it the page
    // collection, is left out.
    _lastStatus = _service->getMediaStatus();
    if (_lastStatus == 0) _lastStatus = _service->getValidatorStatus();
    if (_lastStatus == 0) _prepareEngine();
}

void TKV_Controller::_prepareEngine() {
    _service->setMediaOption(1);
    _service->setTicketPdfMode(false);
    _service->setTicketDriverBuild(_buildText);
    _service->setWriterFinishingMode(true);
    // Must exist before the ticket borrows it and before resetJobSettings clears the page ranges.
    _pageCollection = std::make_unique<TKV_PageCollection>();
    setTicketPageCollection(_pageCollection.get());
    resetJobSettings();
}

void TKV_Controller::resetJobSettings() {
    if (!_service) return;
    _service->resetPreferences();
    clearValidatorMediaUses();

    setTicketCustomInsertion({});
    setCustomInsertion({});

    _changeJob([this](JobSettingsRecord& job) {
        job.bodyMedia = _service->getCurrentMediumName();
        job.errorPageKind = ErrorPage::always;
        job.errorPageMedia.clear();
        job.secondMedia.clear();
        job.frontCoverMedia.clear();
        job.backCoverMedia.clear();
    });
    _selectSettingsInValidator();

    clearPageRanges();
    _defaultsLoaded = true;
    // A successful start passes here too, so the first testAndClearSettingsReplaced after it
    // returns true.
    _settingsReplaced = true;
}

const JobSettingsRecord& TKV_Controller::_job() const {
    // Static, so that the reference outlives the call when there is no engine.
    static const JobSettingsRecord defaults;
    return _service ? _service->getJobSettings() : defaults;
}

DWORD TKV_Controller::getLanguageDefaultMode() const {
    // startEngine sets the language to 0, which gives 4, so setLanguageId has to follow it.
    return _languageId == LANG_ENGLISH || _languageId == LANG_JAPANESE ? 3 : 4;
}

bool TKV_Controller::testAndClearChanged(Watched what) {
    // The conditional yields the member itself, so only the flag that is asked for is cleared.
    return std::exchange(what == Watched::catalogue ? _catalogueChanged : _settingsChanged, false);
}

bool TKV_Controller::testAndClearSettingsReplaced() { return std::exchange(_settingsReplaced, false); }
