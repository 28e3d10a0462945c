// Trigonometry in integers, for turned watermark text. Angles are tenths of a degree, counter-clockwise with y growing
// upwards, and taken modulo a full turn. The sizes of stored overlays came from exactly this rounding.
#pragma once

#include "pal/win32.h"

// Multiplied by 10000.
LONG FixedSin(SHORT angle);
LONG FixedCos(SHORT angle);

SHORT FixedAtan2(SHORT x, SHORT y);  // 0 to 3600: just below the x axis it is 3600

POINT PolarToPoint(SHORT radius, SHORT angle);  // adds a half, then truncates toward zero
POINT RotatePoint(POINT point, SHORT angle);    // about the origin; truncates toward zero
SIZE RotatedExtent(SIZE size, SHORT angle);     // of the upright box around a turned one
