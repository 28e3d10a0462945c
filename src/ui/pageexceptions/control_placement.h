// Places a control by others, as UiPlaceControlRelative does. Distances are pixels. What is placed is also shown.
#pragma once

#include "ui/framework/controls/control_utilities.h"

// From the left edge of one control and the top of another.
void UiPlaceControlBelowRight(Dialog dialog, int id, int horizontalId, int verticalId, LONG dx, LONG dy);

// Side by side from the anchor's left edge, dy below it.
void UiPlaceControlRow(Dialog dialog, std::initializer_list<int> ids, int anchorId, LONG gap, LONG dy);

// From dy below the first control to the right edge of the second and the lower edge of the third.
void UiStretchControlBetween(Dialog dialog, int id, int aboveId, int rightId, int bottomId, LONG dy);

// At the middle of one control and level with another.
void UiCenterControlUnder(Dialog dialog, int id, int middleId, int lineId, LONG dx);
void UiCenterControlPair(Dialog dialog, int leftId, int rightId, int middleId, int lineId);
