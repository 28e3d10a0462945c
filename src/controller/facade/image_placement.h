// Image alignment and edge erase of the whole job. They are set in the user's unit and kept in points.
//
//     UiSetImageAlignment({.on = true, .unit = PlacementUnit::millimetres}, {2.5f, 0, -2.5f, 0});
//     const auto [frontX, frontY, backX, backY] = UiGetImageAlignment().inUnit();
//
// Without a controller both are off, in portrait mode and with the unit that the caller gives.
#pragma once

#include "controller/controller_records.h"

// A setting that is off keeps only its unit and whether the back mirrors the front.
void UiSetImageAlignment(const PlacementChoice& choice, const std::array<float, 4>& lengths);
void UiSetEdgeErase(const PlacementChoice& choice, const std::array<float, 8>& lengths);
ImageAlignment UiGetImageAlignment(PlacementUnit otherwise = PlacementUnit::inches);
EdgeErase UiGetEdgeErase(PlacementUnit otherwise = PlacementUnit::inches);

// The borders of a back side that mirrors the front.
void UiSetEdgeEraseBackValues(PlacementUnit unit, const std::array<double, 4>& lengths);

// Another unit for the same lengths.
void UiSetPlacementUnit(PlacementUnit unit, Placement which);

// Nothing in the driver calls what follows.
PlacementUnit UiGetAlignmentUnit();
PlacementUnit UiGetEdgeEraseUnit();
