// What TKV_Media offers and nothing in the driver calls.
#include <algorithm>
#include <cfloat>
#include <climits>
#include <cmath>
#include <utility>

#include "engine/media/TKV_CharCheck.h"
#include "engine/media/TKV_Media.h"
#include "pal/containers.h"
#include "pal/lengths.h"

namespace {

// Sizes in points to which millimetre sizes are rounded. The first whose window of two points holds a value takes it.
constexpr LONG kStandardSizes[] = {576, 594, 595, 609,  612,  638,  648,  720,  729,  756, 792,
                                   842, 864, 865, 1008, 1032, 1044, 1191, 1219, 1224, 1296};

using MediumList = std::vector<CatalogueMediumEntry>;

// The catalogue comes first, then what is set aside.
template <typename Key, typename Field>
const CatalogueMediumEntry* FindInBoth(const MediumList& catalogue, const MediumList& setAside, Key key, Field field) {
    // Addresses are listed so that neither list is copied; the result points into the list itself
    // and holds until that list changes. The field serves as the projection, so one search works
    // by name or by position.
    for (const MediumList* media : {&catalogue, &setAside}) {
        const auto found = std::ranges::find(*media, key, field);
        if (found != media->end()) return &*found;
    }
    return nullptr;
}

// Relies on the list numbers being consecutive between these two ends.
bool IsAttributeList(int list) { return list >= TKV_Media::kPaperWeights && list <= TKV_Media::kPaperColours; }

}  // namespace

WideText TKV_Media::makeDefinitionPath(WideView path) {
    constexpr size_t kLongestExtension = 4;  // with its point
    // Only the first point counts, and an extension has at most three characters after it: "a.job"
    // gives "a.DEF", but in "a.b.txt" six characters remain from the point on, so the result is
    // "a.b.txt.DEF". Without a point nothing remains and the whole path is kept.
    const size_t point = std::min(path.find('.'), path.size());
    const bool hasExtension = path.size() - point <= kLongestExtension;
    return WideText(hasExtension ? path.substr(0, point) : path) + TEXT(".DEF");
}

bool TKV_Media::selectMedium(LONG index) {
    _status = 0;
    // -1 is no medium's index, yet it passes and is stored. A failure keeps the earlier selection.
    if (index != -1 && !_has(index)) return _fail(kNotFoundOrTaken);
    _current = index;
    return true;
}

bool TKV_Media::selectMediumByName(WideView name) {
    const LONG index = findMedium(name);
    // A miss must not reach selectMedium, which would accept -1.
    return index >= 0 ? selectMedium(index) : _fail(kNotFoundOrTaken);
}

// The medium whose paper comes next in size; among equal ones the next in weight.
LONG TKV_Media::findNearestMedium(const CatalogueMediumEntry& entry) const {
    LONG nearest = 0;
    std::pair best(DBL_MAX, DBL_MAX);
    for (LONG index = 0; index < getMediaCount(); ++index) {
        const CatalogueMediumEntry& medium = _catalogue[index];
        if (!_hasSize(medium.sizeNumber)) continue;
        // Both sizes are brought to millimetres, and trunc drops what is less than one: 8.5 by 11
        // inches against 210 by 297 mm differs by 5.9 and -17.6, counted as 5 and -17.
        const double dx = std::trunc(_millimetres(medium, medium.width) - _millimetres(entry, entry.width));
        const double dy = std::trunc(_millimetres(medium, medium.height) - _millimetres(entry, entry.height));
        const std::pair distance(std::hypot(dx, dy), std::abs(double(medium.weight) - entry.weight));
        // Pairs compare the size first and look at the weight only when two sizes are equally far.
        // The strict comparison keeps the earlier of two equal media; without any candidate the
        // result stays 0.
        if (distance < best) {
            best = distance;
            nearest = index;
        }
    }
    return nearest;
}

float TKV_Media::_millimetres(const CatalogueMediumEntry& medium, float value) const {
    return getSizeUnit(medium.sizeNumber) == kMillimetres ? value : value * 25.4f;
}

bool TKV_Media::addMediumBySize(WideView name, float width, float height, const MediumProperties& properties) {
    // What comes back is the size's number, not its place in the list; -1 means that none has
    // exactly these dimensions.
    const LONG size = findSizeByDimensions(width, height);
    return size >= 0 ? addMedium(name, size, properties) : _fail(kNoSuchMedium);
}

bool TKV_Media::updateMediumBySize(WideView name, float width, float height, const MediumProperties& properties) {
    const LONG size = findSizeByDimensions(width, height);
    return size >= 0 ? updateMedium(name, size, properties) : _fail(kNoSuchMedium);
}

bool TKV_Media::renameMedium(WideView oldName, const CatalogueMediumEntry& source,
                             const std::array<bool, kRenameFields>& take) {
    const LONG index = findMedium(oldName);
    if (index < 0 || (take[kName] && !CheckMediaNameChars(source.name))) return _fail(kNoSuchMedium);

    // A copy, so that the name and values handed to the update cannot change while it writes the
    // entry.
    const CatalogueMediumEntry old = _catalogue[index];
    // The last two fields have no flag in take and come from the source each time.
    const MediumProperties properties{
        .colour = take[kColour] ? source.colour : old.colour,
        .weight = take[kWeight] ? source.weight : old.weight,
        .type = take[kType] ? source.type : old.type,
        .sides = take[kSides] ? source.sides : old.sides,
        .precollated = source.precollated,
        .punchable = source.punchable,
    };
    if (!updateMediumBySize(old.name, take[kWidth] ? source.width : old.width,
                            take[kHeight] ? source.height : old.height, properties))
        return _fail(kNoSuchMedium);
    // The name goes last, since the update above is given the old one to find the medium.
    if (take[kName]) _catalogue[index].name = source.name;
    return true;
}

bool TKV_Media::deleteMedium(LONG index) {
    _status = 0;
    if (!_has(index)) return _fail(kNotFoundOrTaken);
    // Media behind this one move down by one, so indices that callers hold for them no longer fit.
    _catalogue.erase(_catalogue.begin() + index);
    return true;
}

void TKV_Media::setMediumPunchable(LONG index, DWORD punchable) {
    _status = 0;
    // An index that is not there is ignored, and _status is 0 then too.
    if (_has(index)) _catalogue[index].punchable = punchable;
}

void TKV_Media::setMediumPrecollated(LONG index, DWORD precollated) {
    _status = 0;
    if (_has(index)) _catalogue[index].precollated = precollated;
}

bool TKV_Media::moveMedium(LONG index, int direction) {
    _status = 0;
    if (!_has(index)) return _fail(kNotFoundOrTaken);
    // 1 moves towards the front, any other value towards the end. At either end there is no
    // neighbour: nothing moves and the call still succeeds.
    const LONG other = direction == 1 ? index - 1 : index + 1;
    if (_has(other)) std::swap(_catalogue[index], _catalogue[other]);
    return true;
}

void TKV_Media::setAsideMediaBySides(DWORD sides) {
    // The stable partition keeps the order within both groups: of sides 1, 2, 1 with 1 set aside,
    // the 2 stays and the other two are appended in turn. They are copied to _setAside before the
    // catalogue drops them.
    const auto moved = std::stable_partition(_catalogue.begin(), _catalogue.end(),
                                             [=](const CatalogueMediumEntry& medium) { return medium.sides != sides; });
    _setAside.insert(_setAside.end(), moved, _catalogue.end());
    _catalogue.erase(moved, _catalogue.end());
}

void TKV_Media::restoreMediaBySides(DWORD sides) {
    for (auto medium = _setAside.begin(); medium != _setAside.end();) {
        if (medium->sides != sides) {
            ++medium;
            continue;
        }
        // The place is before the first medium with a higher position, which fits only while the
        // catalogue is in position order: 2 goes between 1 and 4. The medium is copied there
        // before its original is erased, and erase yields the next one to look at.
        const auto place = std::ranges::find_if(
            _catalogue, [&](const CatalogueMediumEntry& other) { return other.position > medium->position; });
        _catalogue.insert(place, *medium);
        medium = _setAside.erase(medium);
    }
}

LONG TKV_Media::findSetAsideMedium(WideView name) const {
    // The index counts in _setAside, as getSetAsideMedium expects, not in the catalogue.
    return IndexOf(_setAside, name, &CatalogueMediumEntry::name);
}

bool TKV_Media::getSetAsideMedium(LONG index, CatalogueMediumEntry& entry) const {
    if (index < 0 || index >= static_cast<LONG>(_setAside.size())) return false;
    entry = _setAside[index];
    return true;
}

LONG TKV_Media::getMediumPositionByName(WideView name) const {
    const auto* medium = FindInBoth(_catalogue, _setAside, name, &CatalogueMediumEntry::name);
    // This is the stored position, which a medium keeps while it is set aside, unlike its index.
    return medium ? medium->position : -1;
}

WideView TKV_Media::getMediumNameByPosition(LONG position) const {
    const auto* medium = FindInBoth(_catalogue, _setAside, position, &CatalogueMediumEntry::position);
    return medium ? WideView(medium->name) : WideView();
}

bool TKV_Media::getMediumEntryByPosition(LONG position, CatalogueMediumEntry& entry) const {
    const auto* medium = FindInBoth(_catalogue, _setAside, position, &CatalogueMediumEntry::position);
    if (medium) entry = *medium;
    return medium != nullptr;
}

bool TKV_Media::getSizeEntryInfo(LONG index, CatalogueListEntry& entry) {
    _status = 0;
    return getSizeEntry(index, entry) || _fail(kNotFoundOrTaken);
}

bool TKV_Media::getSizeValues(LONG index, double& width, double& height, double& widthPoints, double& heightPoints,
                              DWORD& unit) {
    CatalogueListEntry size;
    // On failure the caller's variables keep their values.
    if (!getSizeEntryInfo(index, size)) return false;
    width = size.width;
    height = size.height;
    widthPoints = size.widthPoints;
    heightPoints = size.heightPoints;
    unit = size.unit;
    return true;
}

LONG TKV_Media::findSizeByDimensions(float width, float height) const {
    // Floats are compared exactly and in this order: 297 by 210 does not find 210 by 297. The unit
    // plays no part.
    const auto found = std::ranges::find_if(
        _sizes, [=](const CatalogueListEntry& size) { return size.width == width && size.height == height; });
    return found == _sizes.end() ? -1 : found->number;
}

bool TKV_Media::addSize(float width, float height, DWORD unit, WideView name) {
    const auto points = [&](float value) {
        return unit == kMillimetres ? millimetresToPointsExact(value) : inchesToPointsExact(value);
    };
    // Kept in a variable because the view passed on below refers to it until the call returns.
    const WideText unnamed =
        TEXT("(") + _sizeText(width, height) + TEXT(")") + (unit == kMillimetres ? TEXT("MM") : TEXT("IN"));
    return addSizeFromValues(width, height, points(width), points(height), unit,
                             name.empty() ? WideView(unnamed) : name);
}

bool TKV_Media::deleteSize(LONG index) {
    _status = 0;
    if (!_hasSize(index)) return _fail(kNotFoundOrTaken);
    const LONG number = _sizes[index].number;
    _sizes.erase(_sizes.begin() + index);
    // Closes the gap in the numbers: with 2 gone from 1, 2, 3, 4, the old 3 and 4 become 2 and 3.
    for (CatalogueListEntry& size : _sizes)
        if (size.number > number) --size.number;
    // The numbers held by the media are now out of step, so each is looked up again by dimensions.
    // A medium whose dimensions no remaining size has gets -1.
    for (CatalogueMediumEntry& medium : _catalogue)
        medium.sizeNumber = findSizeByDimensions(medium.width, medium.height);
    return true;
}

bool TKV_Media::renumberSizeIndices(LONG number) {
    _status = 0;
    // Only numbers above the given one drop: for 3, a 5 becomes 4 and a 3 stays.
    for (CatalogueMediumEntry& medium : _catalogue)
        if (medium.sizeNumber > number) --medium.sizeNumber;
    return true;
}

const TKV_Media::TextList& TKV_Media::getAttributeList(int list) const {
    // List numbers are one above their place in the array. An unknown number gets the colours
    // instead of failing, so _attributeText reads from those too.
    return _attributes[IsAttributeList(list) ? list - 1 : kPaperColours - 1];
}

LONG TKV_Media::_attributeText(int list, LONG index, WideView& text) const {
    const TextList& texts = getAttributeList(list);
    // 0 is success here and -1 a miss, which leaves the caller's text alone.
    if (index < 0 || index >= static_cast<LONG>(texts.size())) return -1;
    text = texts[index];
    return 0;
}

bool TKV_Media::addAttributeText(int list, WideView text) {
    _status = 0;
    if (!IsAttributeList(list)) return false;
    // Longer texts lose what follows the 255th character. Equal texts are not looked for, so one
    // may stand twice.
    _attributes[list - 1].emplace_back(text.substr(0, 255));
    return true;
}

bool TKV_Media::removeAttributeText(int list, WideView text) {
    _status = 0;
    if (!IsAttributeList(list)) return false;
    TextList& texts = _attributes[list - 1];
    const auto found = std::ranges::find(texts, text);
    if (found == texts.end()) return false;
    // Only the first equal text goes; a second one stays.
    texts.erase(found);
    return true;
}

float TKV_Media::millimetresToPointsExact(float millimetres) const {
    const float points = static_cast<float>(millimetres / kMillimetresPerInch) * kPointsPerInch;
    return _snap ? snapToStandardSize(points) : points;
}

float TKV_Media::snapToStandardSize(float points) {
    const LONG whole = static_cast<LONG>(points);
    // Outside the table's range the value keeps its fraction.
    if (whole <= kStandardSizes[0] || whole >= *std::rbegin(kStandardSizes)) return points;
    // Windows overlap, and the order of the table decides: 595 lies within 592 to 596 and becomes
    // 594, while 597 is past that window and becomes 595.
    const auto found =
        std::ranges::find_if(kStandardSizes, [=](LONG size) { return whole >= size - 2 && whole <= size + 2; });
    // A value in no window still loses its fraction: 700.8 becomes 700.
    return static_cast<float>(found == std::end(kStandardSizes) ? whole : *found);
}

void TKV_Media::parseDecimals(WideView text, float& first, float& second) {
    size_t count = 0;
    // The count tells where the first number ended, and the second is read from there.
    first = parseDecimal(text, &count);
    second = parseDecimal(text.substr(count));
}
