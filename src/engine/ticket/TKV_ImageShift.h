// Places the offsets of an image on the sheet: which of a side's four slots an offset takes, and with which sign,
// depends on the side, the way the paper runs and its size.
#pragma once

#include <array>

#include "pal/win32.h"

struct ImageShiftSide {
    bool front;
    bool fixedSign;  // offsets keep their sign: widths of blanked borders have no direction
    bool placementMode = true;
    bool shortEdge = false;
    bool swapQuadrants = false;
    LONG pageWidth = 612;  // points
    LONG pageHeight = 792;
    std::array<double, 4> slots{};
};

struct ImageShiftRecord {
    explicit ImageShiftRecord(bool fixedSign = false) : front{true, fixedSign}, back{false, fixedSign} {}

    ImageShiftSide front;
    ImageShiftSide back;
    bool sameOnBack = false;
};

int ImageShiftQuadrant(const ImageShiftSide& side);

// To be called in this order: a change of mode, edge or page size moves the offsets that are already there.
void ImageShiftClearOffsets(ImageShiftRecord& record);
void ImageShiftSetPlacementMode(ImageShiftSide& side, bool mode);
void ImageShiftSetShortEdge(ImageShiftSide& side, bool shortEdge);
void ImageShiftSetPageSize(ImageShiftSide& side, LONG width, LONG height);
void ImageShiftSetEdgeA(ImageShiftSide& side, double x);
void ImageShiftSetEdgeC(ImageShiftSide& side, double x);
void ImageShiftSetEdgeB(ImageShiftSide& side, double y);
void ImageShiftSetEdgeD(ImageShiftSide& side, double y);
