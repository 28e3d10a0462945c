// The media catalogue.
#include "controller/TKV_Controller.h"

namespace {

// The validator knows the job's media by their places in the catalogue, which are others in every catalogue.
void SelectMediaByName(TKV_Service& service, const JobSettingsRecord& job) {
    // Each pair ties a validator group to the name in the job's record. Whatever findMedium
    // returns is handed on as it is, also for a name that is empty or not in the catalogue.
    const std::pair<LONG, WideView> media[] = {
        {SettingGroup::bodyMedium, job.bodyMedia},
        {SettingGroup::secondMedium, job.secondMedia},
        {SettingGroup::frontCoverMedium, job.frontCoverMedia},
        {SettingGroup::backCoverMedium, job.backCoverMedia},
        {SettingGroup::errorPageMedium, job.errorPageMedia},
        {SettingGroup::separatorMedium, job.separatorMedia},
    };
    for (const auto& [group, name] : media)
        service.setValidatorSelection(group, service.findMedium(name));
}

// The catalogue's medium of this name, otherwise its first whose name begins so.
std::optional<WideView> MediumLike(TKV_Service& service, WideView name) {
    // A longer name is only remembered while the search goes on, as the exact one may come later:
    // with "A4 Plain" at 0 and "A4" at 1, a search for "A4" returns "A4". Every name begins with
    // an empty one, so an empty name finds the first medium unless some medium's own name is
    // empty.
    std::optional<WideView> longer;
    for (LONG index = 0; index < service.getMediaCount(); ++index) {
        const WideView other = service.getMediumName(index);
        if (other == name) return other;
        if (!longer && other.starts_with(name)) longer = other;
    }
    return longer;
}

}  // namespace

// The catalogue.

bool TKV_Controller::loadMediaCatalogue(WideView path, bool reloadSizes) {
    if (!_printsJob) _tell(&TKV_Service::keepCatalogueMedia);  // a job's media are in its file
    if (!_service || !_service->loadCatalogue(path, reloadSizes)) return false;
    // The names have to be settled before the validator is told of them, otherwise it would keep
    // the places of media that the job no longer names.
    _keepMediaInCatalogue();
    SelectMediaByName(*_service, _job());
    _catalogueChanged = true;
    // The settings count as changed too, since the job may have been given other medium names.
    _settingsChanged = true;
    return true;
}

// A job whose body medium the catalogue lacks would get no ticket at all. Body and interleaves get what the job page
// stores for them when it opens.
void TKV_Controller::_keepMediaInCatalogue() {
    // This comes before the count and the search, so that both see the media it adds.
    if (_printsJob) _service->addUserMediaToCatalogue();
    // From here on there is a medium 0 to fall back on. An empty catalogue leaves the job's names
    // alone.
    if (getMediaCount() <= 0) return;
    _changeJob([this](JobSettingsRecord& job) {
        // The fallback is evaluated even when a medium is found, which the check above makes
        // possible.
        job.bodyMedia = MediumLike(*_service, job.bodyMedia).value_or(_service->getMediumName(0));
        // Empty stands for no second medium and has to stay so: MediumLike would turn it into the
        // first medium. A name that is not found becomes empty.
        if (!job.secondMedia.empty()) job.secondMedia = MediumLike(*_service, job.secondMedia).value_or(WideView());
    });
}

WideText TKV_Controller::getCataloguePath() const { return _text(&TKV_Service::getCataloguePath); }

void TKV_Controller::setRememberedCatalogueFolder(WideView folder, bool pcl) {
    _tell(&TKV_Service::setRememberedCatalogueFile, folder, pcl);
}

std::optional<WideText> TKV_Controller::getRememberedCataloguePath() const {
    WideText path;
    if (!_service || !_service->readRememberedCataloguePath(path, kPathCapacity)) return std::nullopt;
    return path;
}

WideText TKV_Controller::getUserDefinedMediaPath() const { return _text(&TKV_Service::getRememberedCatalogueFolder); }

// Its media.

WideText TKV_Controller::getMediaName(LONG index) const { return _text(&TKV_Service::getMediumName, index); }

WideText TKV_Controller::getMediaColor(LONG index) const {
    return _service ? _text(&TKV_Service::getMediumColour, index) : TEXT("white");
}

WideText TKV_Controller::getMediaType(LONG index) const {
    return _service ? _text(&TKV_Service::getMediumType, index) : TEXT("Plain");
}

DWORD TKV_Controller::getMediaWeight(LONG index) const { return _service ? _service->getMediumWeight(index) : 75; }

DWORD TKV_Controller::getMediaSides(LONG index) const {
    return _service ? _service->getMediumSides(index) : DWORD{MediaSides::one};
}

SheetSize<float> TKV_Controller::getMediaSizeInches(LONG index) const {
    SheetSize<float> size = kLetterInches;
    if (_service) _service->getMediumDimensions(index, size.width, size.height);
    return size;
}

SheetSize<DWORD> TKV_Controller::getMediaSizePoints(LONG index) const {
    // Letter paper in points, 72 to the inch: 8.5 * 72 = 612 and 11 * 72 = 792. It is the answer
    // when there is no engine.
    SheetSize<DWORD> size{612, 792};
    if (_service) _service->getMediumSizePoints(index, size.width, size.height);
    return size;
}

MediaSizeTexts TKV_Controller::getMediaSizeText(LONG index) const {
    WideView width = TEXT("8.5"), height = TEXT("11");
    bool millimetres = true;
    if (_service) _service->getMediumSizeText(index, width, height, millimetres);
    return {WideText(width), WideText(height), millimetres};
}
