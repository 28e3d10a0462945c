// Searches in the media catalogue and its changes, which stay in memory.
#include <algorithm>

#include "engine/media/TKV_CharCheck.h"
#include "engine/media/TKV_Media.h"
#include "pal/containers.h"
#include "pal/lengths.h"

LONG TKV_Media::findMedium(WideView name) const { return IndexOf(_catalogue, name, &CatalogueMediumEntry::name); }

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

// Each brings its size along: the size list may have lost that too. Points are the one unit that a record has for sure;
// a damaged file may have any number of them.
void TKV_Media::addMissingMedia(const std::vector<MediaRecord>& media) {
    constexpr DWORD kInches = 0;
    const auto length = [](DWORD points) { return static_cast<float>(std::min<DWORD>(points, 1000000)); };
    for (const MediaRecord& medium : media) {
        if (findMedium(medium.name) >= 0) continue;
        const float width = length(medium.widthPoints), height = length(medium.heightPoints);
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
