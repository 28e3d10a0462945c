// The media catalogue and the papers.
#include "controller/TKV_Controller.h"
#include "engine/pages/TKV_PageLists.h"
#include "ids/strings.h"

namespace {

constexpr StandardPaperRecord kStandardPapers[] = {
    {IDS_PAPER_LETTER, DMPAPER_LETTER, 2159, 2794},
    {IDS_PAPER_LEGAL, DMPAPER_LEGAL, 2159, 3556},
    {IDS_PAPER_TABLOID, DMPAPER_TABLOID, 2794, 4318},
    {IDS_PAPER_9X11, DMPAPER_9X11, 2286, 2794},
    {IDS_PAPER_A4, DMPAPER_A4, 2100, 2970},
    {IDS_PAPER_A3, DMPAPER_A3, 2970, 4200},
    {IDS_PAPER_A4_TAB, 0, 2250, 2970},
    {IDS_PAPER_A5, DMPAPER_A5, 1480, 2100},
    {IDS_PAPER_STATEMENT, DMPAPER_STATEMENT, 1397, 2159},
    {IDS_PAPER_7X8_5, 0, 1778, 2159},
    {IDS_PAPER_9X12, 0, 2286, 3048},
    {IDS_PAPER_8X10_5, 0, 2032, 2667},
    {IDS_PAPER_9X14, 0, 2286, 3556},
    {IDS_PAPER_8X10, 0, 2032, 2540},
    {IDS_PAPER_8_5X10, 0, 2159, 2540},
    {IDS_PAPER_RA3, 0, 2150, 3050},  // this name and the next are crossed; nothing shows them
    {IDS_PAPER_RA4, 0, 3050, 4300},
    {IDS_PAPER_14X17, 0, 3556, 4318},
    {IDS_PAPER_12X18, 0, 3048, 4572},
    {IDS_PAPER_14X18, 0, 3556, 4572},
    {IDS_PAPER_B4_JIS, DMPAPER_B4, 2570, 3640},
    {IDS_PAPER_B5_JIS, DMPAPER_B5, 1820, 2570},
    {IDS_PAPER_152X215, 0, 1520, 2150},
    {IDS_PAPER_148X225, 0, 1480, 2250},
    {IDS_PAPER_5X8, 0, 1270, 2032},
    {IDS_PAPER_5_25X8, 0, 1334, 2032},
    {IDS_PAPER_5X8_5, 0, 1270, 2159},
    {IDS_PAPER_5_5X9, 0, 1397, 2286},
    {IDS_PAPER_6X9, 0, 1524, 2286},
    {IDS_PAPER_7X9, 0, 1778, 2286},
};

// The validator knows the job's media by their places in the catalogue, which are others in every catalogue.
void SelectMediaByName(TKV_Service& service, const JobSettingsRecord& job) {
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
    if (!_service || !_service->loadCatalogue(path, reloadSizes)) return false;
    _keepMediaInCatalogue();
    SelectMediaByName(*_service, _job());
    _catalogueChanged = true;
    _settingsChanged = true;
    return true;
}

// A job whose body medium the catalogue lacks would get no ticket at all. Body and interleaves get what the job page
// stores for them when it opens.
void TKV_Controller::_keepMediaInCatalogue() {
    if (_printsJob) _service->addUserMediaToCatalogue();
    if (getMediaCount() <= 0) return;
    _changeJob([this](JobSettingsRecord& job) {
        job.bodyMedia = MediumLike(*_service, job.bodyMedia).value_or(_service->getMediumName(0));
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
WideText TKV_Controller::getCurrentMediumName() const { return _text(&TKV_Service::getCurrentMediumName); }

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

// Its lists of sizes and attributes.

std::optional<MediaSizeTexts> TKV_Controller::getSizeEntryTexts(LONG index) const {
    WideView width, height, name;
    bool millimetres = false;
    if (!_service || _service->getSizeTextsAndName(index, width, height, millimetres, name) != 0) return std::nullopt;
    return MediaSizeTexts{WideText(width), WideText(height), millimetres};
}

std::optional<SheetSize<WideText>> TKV_Controller::getSizeTexts(LONG index) const {
    const std::optional<MediaSizeTexts> entry = getSizeEntryTexts(index);
    if (!entry) return std::nullopt;
    return SheetSize<WideText>{entry->width, entry->height};
}

WideText TKV_Controller::_attribute(LONG (TKV_Service::*get)(LONG, WideView&) const, LONG index, WideView otherwise) {
    if (!_service) return WideText(otherwise);
    WideView text;
    const LONG status = std::invoke(get, *_service, index, text);
    if (status >= 0) return WideText(text);
    _lastStatus = status;
    return WideText(otherwise);
}

WideText TKV_Controller::getPaperColourText(LONG index) {
    return _attribute(&TKV_Service::getPaperColourText, index, TEXT("white"));
}

WideText TKV_Controller::getPaperTypeText(LONG index) {
    return _attribute(&TKV_Service::getPaperTypeText, index, TEXT("plain"));
}

WideText TKV_Controller::getPaperWeightText(LONG index) {
    return _service ? _attribute(&TKV_Service::getPaperWeightText, index, TEXT("75")) : WideText();
}

// Papers.

std::span<const StandardPaperRecord> TKV_Controller::standardPapers() { return kStandardPapers; }

StandardPaperRecord TKV_Controller::getStandardPaper(LONG index) const {
    const StandardPaperRecord* paper = EntryAt(_offeredPapers, index);
    return paper ? *paper : kStandardPapers[0];
}
