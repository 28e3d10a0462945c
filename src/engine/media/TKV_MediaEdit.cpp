// Searches in the media catalogue and its changes, which stay in memory.
#include <algorithm>
#include <cfloat>
#include <cmath>
#include <utility>

#include "engine/media/TKV_CharCheck.h"
#include "engine/media/TKV_Media.h"
#include "pal/containers.h"
#include "pal/lengths.h"

namespace {

using MediumList = std::vector<CatalogueMediumEntry>;

// The catalogue comes first, then what is set aside.
template <typename Key, typename Field>
const CatalogueMediumEntry* FindInBoth(const MediumList& catalogue, const MediumList& setAside, Key key, Field field) {
    for (const MediumList* media : {&catalogue, &setAside}) {
        const auto found = std::ranges::find(*media, key, field);
        if (found != media->end()) return &*found;
    }
    return nullptr;
}

}  // namespace

LONG TKV_Media::findMedium(WideView name) const { return IndexOf(_catalogue, name, &CatalogueMediumEntry::name); }

// The medium whose paper comes next in size; among equal ones the next in weight.
LONG TKV_Media::findNearestMedium(const CatalogueMediumEntry& entry) const {
    LONG nearest = 0;
    std::pair best(DBL_MAX, DBL_MAX);
    for (LONG index = 0; index < getMediaCount(); ++index) {
        const CatalogueMediumEntry& medium = _catalogue[index];
        if (!_hasSize(medium.sizeNumber)) continue;
        const double dx = std::trunc(_millimetres(medium, medium.width) - _millimetres(entry, entry.width));
        const double dy = std::trunc(_millimetres(medium, medium.height) - _millimetres(entry, entry.height));
        const std::pair distance(std::hypot(dx, dy), std::abs(double(medium.weight) - entry.weight));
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

// Editing.

bool TKV_Media::storeMedium(bool add, WideView name, LONG sizeNumber, const MediumProperties& properties) {
    _status = 0;
    CatalogueMediumEntry medium;
    medium.name = name;
    medium.colour = properties.colour;
    medium.type = properties.type;
    if (!CheckMediaNameChars(medium.name) || !CheckMediaNameChars(medium.colour) || !CheckMediaNameChars(medium.type))
        return _fail(kBadName);

    CatalogueListEntry size;
    medium.sizeNumber = _hasSize(sizeNumber) ? sizeNumber : _medium(_current).sizeNumber;
    if (!getSizeEntry(medium.sizeNumber, size)) return _fail(kNoSuchMedium);
    medium.width = size.width;
    medium.height = size.height;

    medium.weight = properties.weight;
    medium.colourIndex = _indexOfName(_colours, medium.colour);
    medium.typeIndex = _indexOfName(_types, medium.type);
    medium.sides = std::min<DWORD>(properties.sides, 2);
    medium.precollated = properties.precollated;
    medium.punchable = properties.punchable;

    const LONG index = findMedium(medium.name);
    if (add) {
        if (index >= 0) return _fail(kNotFoundOrTaken);
        _catalogue.push_back(medium);
    } else {
        if (index < 0) return _fail(kNoSuchMedium);
        _catalogue[index] = medium;
    }
    return true;
}

bool TKV_Media::addMediumBySize(WideView name, float width, float height, const MediumProperties& properties) {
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

    const CatalogueMediumEntry old = _catalogue[index];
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
    if (take[kName]) _catalogue[index].name = source.name;
    return true;
}

bool TKV_Media::deleteMedium(LONG index) {
    _status = 0;
    if (!_has(index)) return _fail(kNotFoundOrTaken);
    _catalogue.erase(_catalogue.begin() + index);
    return true;
}

// Each brings its size along: the size list may have lost that too. Points are the one unit that a record has for sure.
void TKV_Media::addMissingMedia(const std::vector<MediaRecord>& media) {
    constexpr DWORD kInches = 0;
    for (const MediaRecord& medium : media) {
        if (findMedium(medium.name) >= 0) continue;
        const float width = static_cast<float>(medium.widthPoints), height = static_cast<float>(medium.heightPoints);
        addSizeFromValues(width / kPointsPerInch, height / kPointsPerInch, width, height, kInches, {});
        addMedium(medium.name, getSizeCount() - 1,
                  {.colour = medium.colour,
                   .weight = medium.weight,
                   .type = medium.type,
                   .sides = medium.sides,
                   .precollated = medium.precollated,
                   .punchable = medium.punchable});
    }
}

void TKV_Media::setMediumPunchable(LONG index, DWORD punchable) {
    _status = 0;
    if (_has(index)) _catalogue[index].punchable = punchable;
}

void TKV_Media::setMediumPrecollated(LONG index, DWORD precollated) {
    _status = 0;
    if (_has(index)) _catalogue[index].precollated = precollated;
}

bool TKV_Media::moveMedium(LONG index, int direction) {
    _status = 0;
    if (!_has(index)) return _fail(kNotFoundOrTaken);
    const LONG other = direction == 1 ? index - 1 : index + 1;
    if (_has(other)) std::swap(_catalogue[index], _catalogue[other]);
    return true;
}

// Set-aside media.

void TKV_Media::setAsideMediaBySides(DWORD sides) {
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
        const auto place = std::ranges::find_if(
            _catalogue, [&](const CatalogueMediumEntry& other) { return other.position > medium->position; });
        _catalogue.insert(place, *medium);
        medium = _setAside.erase(medium);
    }
}

LONG TKV_Media::findSetAsideMedium(WideView name) const {
    return IndexOf(_setAside, name, &CatalogueMediumEntry::name);
}

bool TKV_Media::getSetAsideMedium(LONG index, CatalogueMediumEntry& entry) const {
    if (index < 0 || index >= static_cast<LONG>(_setAside.size())) return false;
    entry = _setAside[index];
    return true;
}

LONG TKV_Media::getMediumPositionByName(WideView name) const {
    const auto* medium = FindInBoth(_catalogue, _setAside, name, &CatalogueMediumEntry::name);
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
