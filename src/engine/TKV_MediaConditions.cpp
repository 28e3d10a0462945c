// Conditions on media: their sides, sizes and holes.
#include <algorithm>

#include "engine/TKV_Media.h"
#include "engine/TKV_Validation.h"

namespace {

// Paper sizes to which a medium is compared, in the unit in which such media are usually kept.
constexpr struct {
    LONG kind;
    float width;
    float height;
} kSizeLimits[] = {
    {7, 297, 420},  {8, 210, 297},  {9, 11, 17}, {10, 9, 11},    {11, 225, 297},
    {14, 225, 297}, {21, 215, 305}, {22, 8, 10}, {23, 8.5f, 10}, {24, 9, 12},
};
constexpr float kLetterWidth = 8.5f, kLetterHeight = 11;  // for all other kinds

constexpr double kMillimetresPerInch = 25.4;
// The division runs in double and only its result is rounded to float: 297 millimetres become
// about 11.69 inches.
float ToInches(float millimetres) { return static_cast<float>(millimetres / kMillimetresPerInch); }

bool IsSizeKind(LONG kind) {
    // Kind 6 has no row in the table, so it is named here; it is then measured against the Letter
    // sides.
    return kind == 6 ||
           std::ranges::find(kSizeLimits, kind, [](const auto& row) { return row.kind; }) != std::end(kSizeLimits);
}

}  // namespace

void TKV_Validation::getSizeConditionLimits(LONG kind, float& width, float& height) {
    // A kind without a row ends the search at the end of the table, which must be ruled out before
    // the row is read. Kind 8 gives 210 by 297, kind 6 gives 8.5 by 11.
    const auto* row = std::ranges::find(kSizeLimits, kind, [](const auto& limits) { return limits.kind; });
    width = row == std::end(kSizeLimits) ? kLetterWidth : row->width;
    height = row == std::end(kSizeLimits) ? kLetterHeight : row->height;
}

// A medium that is longer than 14 inches keeps its sides as they are stored.
LONG TKV_Validation::getMediumEdgesInches(LONG medium, float& shortEdge, float& longEdge) const {
    const LONG size = _catalogue().getMediumSizeIndex(medium);
    float first, second;
    // Failure 2 means that the size has no dimensions, failure 1 below that both sides reach 14.33
    // inches. Either way the edges stay unset, so callers must look at the result first.
    if (_catalogue().getSizeDimensions(size, first, second) != 0) return 2;
    if (_catalogue().getSizeUnit(size) == TKV_Media::kMillimetres) {
        first = ToInches(first);
        second = ToInches(second);
    }
    if (first >= 14.33 && second >= 14.33) return 1;
    // 11 by 8.5 is turned and gives a short edge of 8.5; 17 by 11 is not, so 17 is handed back as
    // the short edge.
    const bool turned = first > second && first <= 14.0;
    shortEdge = turned ? second : first;
    longEdge = turned ? first : second;
    return 0;
}

bool TKV_Validation::fitsFinisher(LONG medium, double longest) const {
    float shortEdge, longEdge;
    // The result is tested first because the edges hold no value after a failure; such a medium
    // does not fit. 8.5 by 11 passes with a longest edge of 12, while 8.5 by 14 needs 14.
    return getMediumEdgesInches(medium, shortEdge, longEdge) == 0 && longEdge >= 8.25 && longEdge <= longest &&
           shortEdge >= 7.0 && shortEdge <= 9.25;
}

bool TKV_Validation::isOneSided(LONG medium) const { return _catalogue().getMediumSidesByIndex(medium) == 1; }

LONG TKV_Validation::checkMediumCondition(LONG value, LONG kind, LONG operation) const {
    if (IsSizeKind(kind)) {
        float width, height, wantedWidth, wantedHeight;
        _catalogue().getMediumDimensions(value, width, height);
        getSizeConditionLimits(kind, wantedWidth, wantedHeight);
        // Operations 3 and 4 want both sides strictly beyond the limits. For kind 8 a medium of
        // 297 by 420 passes operation 3, but 210 by 420 does not, since its width only equals the
        // limit.
        if (operation == 3) return width > wantedWidth && height > wantedHeight;
        if (operation == 4) return width < wantedWidth && height < wantedHeight;
        return compareValues(width, wantedWidth, operation) && compareValues(height, wantedHeight, operation);
    }

    // For the kinds that use this, an operation other than 1 or 2 is answered with 0.
    const auto equals = [operation](DWORD left, DWORD right) {
        return (operation == 1 || operation == 2) && compareValues(left, right, operation);
    };
    const auto selected = [this](LONG group) { return getGroupValue(group, true); };
    const auto isOneSidedCover = [&](LONG cover, LONG group) {
        return selected(cover) != 1 && isOneSided(_orBodyMedium(selected(group)));
    };
    switch (kind) {
        case 1:
        case 2:
            return isOneSided(value);
        case 3:
            return equals(value, 1);
        case 4:
            return equals(value, 0);
        case 15:
            return 0;
        case 20:
            return equals(_catalogue().getMediumSidesByIndex(value), 0);
        case 25: {
            float width, height;
            _catalogue().getMediumDimensions(value, width, height);
            // The limits below are inches, so metric sides are converted first. The sides are not
            // turned: 8.5 by 14 gives 0, but 14 by 8.5 gives 1 because its width is over 9.
            if (_catalogue().getSizeUnit(_catalogue().getMediumSizeIndex(value)) > 0) {
                width = ToInches(width);
                height = ToInches(height);
            }
            return !(width <= 9.0f && height <= 14.0f);
        }
        case 30:
            return value > 88;
        case 32:
        case 35:
            // The answer is negated: 1 means that the medium does not fit, which includes one
            // whose size cannot be read.
            return !fitsFinisher(value, 12.0);
        case 33:
            return _catalogue().getMediumPunchable(value) != 1;
        case 34:
            return !fitsFinisher(value, 14.0);
        case 36:
            return selected(SettingGroup::frontCoverMedium) == -1 && isOneSided(value);
        case 37:
            return selected(SettingGroup::backCoverMedium) == -1 && isOneSided(value);
        case 38:
            // One one-sided medium among body, front cover and back cover is enough. A cover
            // counts only while its own group is not set to 1.
            return value == 2 && (isOneSided(selected(SettingGroup::bodyMedium)) ||
                                  isOneSidedCover(SettingGroup::frontCover, SettingGroup::frontCoverMedium) ||
                                  isOneSidedCover(SettingGroup::backCover, SettingGroup::backCoverMedium));
        case 39:
        case 40:
        case 41:
        case 42:
        case 43:
            return selected(SettingGroup::sheetOrder) == 2 && isOneSided(value);
        case 51:
            return operation == 1 && value == 2;
    }
    // A kind without a case is answered with 1, not 0.
    return 1;
}

// Modes: 1 both sides as stored, 2 the short edges and 3 the long edges in inches, 4 the indexes themselves.
LONG TKV_Validation::compareMediaSizes(LONG first, LONG second, LONG operation, LONG mode) const {
    first = _orBodyMedium(first);
    second = _orBodyMedium(second);

    if (mode == 1) {
        float width, height, otherWidth, otherHeight;
        if (_catalogue().getSizeDimensions(_catalogue().getMediumSizeIndex(first), width, height) != 0 ||
            _catalogue().getSizeDimensions(_catalogue().getMediumSizeIndex(second), otherWidth, otherHeight) != 0)
            return -5;
        // Operation 1 needs both sides to agree, while for the others one side that meets the
        // comparison is enough.
        if (operation == 1) return width == otherWidth && height == otherHeight;
        return compareValues(width, otherWidth, operation) || compareValues(height, otherHeight, operation);
    }
    if (mode == 2 || mode == 3) {
        float edges[2], otherEdges[2];  // short and long
        LONG failure = getMediumEdgesInches(first, edges[0], edges[1]);
        if (failure == 0) failure = getMediumEdgesInches(second, otherEdges[0], otherEdges[1]);
        // Both media share these codes: -2 when both sides of a medium are too long, -1 when its
        // size has no dimensions. The second medium is not measured once the first has failed.
        if (failure != 0) return failure == 1 ? -2 : -1;
        return compareValues(edges[mode - 2], otherEdges[mode - 2], operation);
    }
    if (mode != 4) return 0;
    // From operation 3 on, a medium compared with itself is answered with 0 before compareValues
    // is asked.
    return operation >= 3 && first == second ? 0 : compareValues(first, second, operation);
}

bool TKV_Validation::isMediumUsable(WideView medium) const {
    // A negative index means that no medium was found and must be ruled out before the sides are
    // asked for. A medium with 0 sides is in the catalogue but cannot be used.
    const LONG index = _catalogue().findMedium(medium);
    return index >= 0 && _catalogue().getMediumSides(index) != 0;
}
