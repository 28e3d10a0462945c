#include "engine/ticket/TKV_ImageShift.h"

namespace {

constexpr LONG kLargestSmallPage = 1008;  // points

// By small page, short edge and placement mode: how far the back and the front side are turned, in quarters.
struct Quadrants {
    int back, front;
};
constexpr Quadrants kQuadrants[2][2][2] = {
    {{{2, 0}, {3, 1}}, {{0, 0}, {1, 1}}},
    {{{3, 3}, {0, 0}}, {{1, 3}, {2, 0}}},
};

// The edges in the order of the slots that they take on a side that is not turned.
enum Edge { kEdgeA, kEdgeB, kEdgeC, kEdgeD };

void SetEdge(ImageShiftSide& side, Edge edge, double offset) {
    const int quadrant = ImageShiftQuadrant(side);
    const bool horizontal = edge == kEdgeA || edge == kEdgeC;
    const bool reversed = horizontal ? quadrant == 1 || quadrant == 2 : quadrant >= 2;
    side.slots[(edge + quadrant) % 4] = reversed && !side.fixedSign ? -offset : offset;
}

void ReapplySlots(ImageShiftSide& side) {
    const auto slots = side.slots;
    ImageShiftSetEdgeA(side, slots[0]);
    ImageShiftSetEdgeC(side, slots[1]);
    ImageShiftSetEdgeB(side, slots[3]);
    ImageShiftSetEdgeD(side, slots[2]);
}

}  // namespace

int ImageShiftQuadrant(const ImageShiftSide& side) {
    const bool isSmall = side.pageWidth <= kLargestSmallPage && side.pageHeight <= kLargestSmallPage;
    const Quadrants& row = kQuadrants[isSmall][side.shortEdge][side.placementMode];
    const int quadrant = side.front ? row.front : row.back;
    return side.swapQuadrants && quadrant % 2 == 1 ? 4 - quadrant : quadrant;
}

void ImageShiftClearOffsets(ImageShiftRecord& record) {
    record.front.slots = {};
    record.back.slots = {};
}

void ImageShiftSetPlacementMode(ImageShiftSide& side, bool mode) {
    side.placementMode = mode;
    ReapplySlots(side);
}

void ImageShiftSetShortEdge(ImageShiftSide& side, bool shortEdge) {
    side.shortEdge = shortEdge;
    ReapplySlots(side);
}

void ImageShiftSetPageSize(ImageShiftSide& side, LONG width, LONG height) {
    side.pageWidth = width;
    side.pageHeight = height;
    ReapplySlots(side);
}

void ImageShiftSetEdgeA(ImageShiftSide& side, double x) { SetEdge(side, kEdgeA, x); }
void ImageShiftSetEdgeB(ImageShiftSide& side, double y) { SetEdge(side, kEdgeB, y); }
void ImageShiftSetEdgeC(ImageShiftSide& side, double x) { SetEdge(side, kEdgeC, x); }
void ImageShiftSetEdgeD(ImageShiftSide& side, double y) { SetEdge(side, kEdgeD, y); }
