// Conditions on media: their sides, sizes and holes.
#include <algorithm>

#include "engine/media/TKV_Media.h"
#include "engine/validation/TKV_Validation.h"
#include "pal/lengths.h"

namespace {

// Paper sizes to which a medium is compared, in the unit in which such media are usually kept.
constexpr struct {
    LONG kind;
    float width;
    float height;
} kSizeLimits[] = {
    {Condition::sizeA3, 297, 420},  {Condition::sizeA4, 210, 297},    {Condition::sizeTabloid, 11, 17},
    {Condition::size9x11, 9, 11},   {Condition::sizeA4Tab, 225, 297}, {Condition::sizeA4TabToo, 225, 297},
    {Condition::sizeRA4, 215, 305}, {Condition::size8x10, 8, 10},     {Condition::size8_5x10, 8.5f, 10},
    {Condition::size9x12, 9, 12},
};
constexpr float kLetterWidth = 8.5f, kLetterHeight = 11;  // for all other kinds

float ToInches(float millimetres) { return static_cast<float>(millimetres / kMillimetresPerInch); }

bool IsSizeKind(LONG kind) {
    return kind == Condition::sizeLetter ||
           std::ranges::find(kSizeLimits, kind, [](const auto& row) { return row.kind; }) != std::end(kSizeLimits);
}

}  // namespace

void TKV_Validation::getSizeConditionLimits(LONG kind, float& width, float& height) {
    const auto* row = std::ranges::find(kSizeLimits, kind, [](const auto& limits) { return limits.kind; });
    width = row == std::end(kSizeLimits) ? kLetterWidth : row->width;
    height = row == std::end(kSizeLimits) ? kLetterHeight : row->height;
}

// A medium that is longer than 14 inches keeps its sides as they are stored.
TKV_Validation::EdgesResult TKV_Validation::getMediumEdgesInches(LONG medium, float& shortEdge, float& longEdge) const {
    const LONG size = _catalogue().getMediumSizeIndex(medium);
    float first, second;
    if (_catalogue().getSizeDimensions(size, first, second) != 0) return kNoSize;
    if (_catalogue().getSizeUnit(size) == TKV_Media::kMillimetres) {
        first = ToInches(first);
        second = ToInches(second);
    }
    if (first >= 14.33 && second >= 14.33) return kOversized;
    const bool turned = first > second && first <= 14.0;
    shortEdge = turned ? second : first;
    longEdge = turned ? first : second;
    return kEdgesKnown;
}

bool TKV_Validation::fitsFinisher(LONG medium, double longest) const {
    float shortEdge, longEdge;
    return getMediumEdgesInches(medium, shortEdge, longEdge) == kEdgesKnown && longEdge >= 8.25 &&
           longEdge <= longest && shortEdge >= 7.0 && shortEdge <= 9.25;
}

bool TKV_Validation::isOneSided(LONG medium) const { return _catalogue().getMediumSidesByIndex(medium) == 1; }

bool TKV_Validation::_hasSize(LONG medium, LONG kind, LONG operation) const {
    float width, height, wantedWidth, wantedHeight;
    _catalogue().getMediumDimensions(medium, width, height);
    getSizeConditionLimits(kind, wantedWidth, wantedHeight);
    if (operation == Relation::greater) return width > wantedWidth && height > wantedHeight;
    if (operation == Relation::less) return width < wantedWidth && height < wantedHeight;
    return compareValues(width, wantedWidth, operation) && compareValues(height, wantedHeight, operation);
}

bool TKV_Validation::_isTooLargeToStaple(LONG medium) const {
    float width, height;
    _catalogue().getMediumDimensions(medium, width, height);
    if (_catalogue().getSizeUnit(_catalogue().getMediumSizeIndex(medium)) > 0) {
        width = ToInches(width);
        height = ToInches(height);
    }
    return !(width <= 9.0f && height <= 14.0f);
}

LONG TKV_Validation::checkMediumCondition(LONG value, LONG kind, LONG operation) const {
    if (IsSizeKind(kind)) return _hasSize(value, kind, operation);

    const auto equals = [operation](DWORD left, DWORD right) {
        return (operation == Relation::equal || operation == Relation::different) &&
               compareValues(left, right, operation);
    };
    const auto selected = [this](LONG group) { return getGroupValue(group, true); };
    const auto isOneSidedCover = [&](LONG cover, LONG group) {
        return selected(cover) != Cover::none && isOneSided(_orBodyMedium(selected(group)));
    };
    if (kind >= Condition::firstOneSidedFaceUp && kind <= Condition::oneSidedFaceUp)
        return selected(SettingGroup::sheetOrder) == SheetOrder::faceUp && isOneSided(value);
    switch (kind) {
        case Condition::oneSided:
        case Condition::oneSidedToo:
            return isOneSided(value);
        case Condition::valueIsOne:
            return equals(value, 1);
        case Condition::valueIsZero:
            return equals(value, 0);
        case Condition::values:
            return 0;
        case Condition::notPrintable:
            return equals(_catalogue().getMediumSidesByIndex(value), 0);
        case Condition::tooLargeToStaple:
            return _isTooLargeToStaple(value);
        case Condition::bookletTooThick:
            return value > LONG{kUsualBookletSize};
        case Condition::notBindable:
        case Condition::notBindableToo:
            return !fitsFinisher(value, kLongestToBind);
        case Condition::notPunchable:
            return _catalogue().getMediumPunchable(value) != 1;
        case Condition::sizeNotPunchable:
            return !fitsFinisher(value, kLongestToPunch);
        case Condition::oneSidedAsFrontCover:
            return selected(SettingGroup::frontCoverMedium) == -1 && isOneSided(value);
        case Condition::oneSidedAsBackCover:
            return selected(SettingGroup::backCoverMedium) == -1 && isOneSided(value);
        case Condition::faceUpWithOneSidedMedia:
            return value == SheetOrder::faceUp &&
                   (isOneSided(selected(SettingGroup::bodyMedium)) ||
                    isOneSidedCover(SettingGroup::frontCover, SettingGroup::frontCoverMedium) ||
                    isOneSidedCover(SettingGroup::backCover, SettingGroup::backCoverMedium));
        case Condition::valueIsTwo:
            return operation == Relation::equal && value == 2;
    }
    return 1;
}

LONG TKV_Validation::compareMediaSizes(LONG first, LONG second, LONG operation, MediaMeasure measure) const {
    constexpr LONG kNoEdges = -1, kEdgesTooLong = -2, kNoStoredSize = -5;
    first = _orBodyMedium(first);
    second = _orBodyMedium(second);

    switch (measure) {
        case MediaMeasure::storedSize: {
            float width, height, otherWidth, otherHeight;
            if (_catalogue().getSizeDimensions(_catalogue().getMediumSizeIndex(first), width, height) != 0 ||
                _catalogue().getSizeDimensions(_catalogue().getMediumSizeIndex(second), otherWidth, otherHeight) != 0)
                return kNoStoredSize;
            if (operation == Relation::equal) return width == otherWidth && height == otherHeight;
            return compareValues(width, otherWidth, operation) || compareValues(height, otherHeight, operation);
        }
        case MediaMeasure::shortEdge:
        case MediaMeasure::longEdge: {
            float shortEdge, longEdge, otherShortEdge, otherLongEdge;
            EdgesResult edges = getMediumEdgesInches(first, shortEdge, longEdge);
            if (edges == kEdgesKnown) edges = getMediumEdgesInches(second, otherShortEdge, otherLongEdge);
            if (edges != kEdgesKnown) return edges == kOversized ? kEdgesTooLong : kNoEdges;
            if (measure == MediaMeasure::shortEdge) return compareValues(shortEdge, otherShortEdge, operation);
            return compareValues(longEdge, otherLongEdge, operation);
        }
        case MediaMeasure::index:
            return operation >= Relation::greater && first == second ? 0 : compareValues(first, second, operation);
    }
    return 0;
}

bool TKV_Validation::isMediumUsable(WideView medium) const {
    CatalogueMediumEntry entry;
    return getMediumEntryByName(medium, entry) == kEntryFound && entry.sides != 0;
}

TKV_Validation::EntryResult TKV_Validation::getMediumEntryByName(WideView medium, CatalogueMediumEntry& entry) const {
    const LONG index = _catalogue().findMedium(medium);
    if (index < 0) return kNotInCatalogue;
    return _catalogue().getMediumEntry(index, entry) ? kEntryFound : kEntryUnreadable;
}
