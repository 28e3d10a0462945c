#include "drawing/fixed_angles.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr LONG kOne = 10000;
constexpr LONG kEighthTurn = 450, kQuarterTurn = 900, kHalfTurn = 1800, kFullTurn = 3600;

// By whole degrees. The sine has one entry more, to interpolate towards.
constexpr SHORT SineTable[92] = {
    0,    175,  349,  523,  698,  872,  1045, 1219, 1392, 1564, 1736, 1908, 2079, 2250, 2419,  2588, 2756, 2924, 3090,
    3256, 3420, 3584, 3746, 3907, 4067, 4226, 4384, 4540, 4695, 4848, 5000, 5150, 5299, 5446,  5592, 5736, 5878, 6018,
    6157, 6293, 6428, 6561, 6691, 6820, 6947, 7071, 7193, 7314, 7431, 7547, 7660, 7771, 7880,  7986, 8090, 8192, 8290,
    8387, 8480, 8572, 8660, 8746, 8829, 8910, 8988, 9063, 9135, 9205, 9272, 9336, 9397, 9455,  9511, 9563, 9613, 9659,
    9703, 9744, 9781, 9816, 9848, 9877, 9903, 9925, 9945, 9962, 9976, 9986, 9994, 9998, 10000, 10000};
constexpr SHORT TangentTable[46] = {0,    175,  349,  524,  699,  875,  1051, 1228, 1405, 1584, 1763, 1944,
                                    2126, 2309, 2493, 2679, 2867, 3057, 3249, 3443, 3640, 3839, 4040, 4245,
                                    4452, 4663, 4877, 5095, 5317, 5543, 5774, 6009, 6249, 6494, 6745, 7002,
                                    7265, 7536, 7813, 8098, 8391, 8693, 9004, 9325, 9657, 10000};

LONG Sine(LONG angle) {
    angle = (angle % kFullTurn + kFullTurn) % kFullTurn;
    const bool negative = angle >= kHalfTurn;
    if (negative) angle -= kHalfTurn;
    if (angle >= kQuarterTurn) angle = kHalfTurn - angle;

    const LONG lower = SineTable[angle / 10], upper = SineTable[angle / 10 + 1];
    const LONG value = lower + (upper - lower) * (angle % 10) / 10;
    return negative ? -value : value;
}

// Of a ratio from 0 to kOne, to the nearest tenth of a degree.
LONG ArcTangent(LONG ratio) {
    LONG degrees = 0;
    while (degrees < kEighthTurn / 10 - 1 && ratio > TangentTable[degrees + 1])
        ++degrees;
    const LONG lower = TangentTable[degrees], step = TangentTable[degrees + 1] - lower;
    return degrees * 10 + ((ratio - lower) * 10 + (step + 1) / 2) / step;
}

}  // namespace

LONG FixedSin(SHORT angle) { return Sine(angle); }
LONG FixedCos(SHORT angle) { return Sine(angle + kQuarterTurn); }

SHORT FixedAtan2(SHORT x, SHORT y) {
    const LONG across = std::abs(x), up = std::abs(y);
    if (across == 0 && up == 0) return 0;
    LONG angle = up > across ? kQuarterTurn - ArcTangent(across * kOne / up) : ArcTangent(up * kOne / across);
    if (x < 0) angle = kHalfTurn - angle;
    if (y < 0) angle = kFullTurn - angle;
    return static_cast<SHORT>(angle);
}

POINT PolarToPoint(SHORT radius, SHORT angle) {
    const auto part = [&](LONG factor) { return static_cast<SHORT>((factor * radius + kOne / 2) / kOne); };
    return {part(FixedCos(angle)), part(FixedSin(angle))};
}

POINT RotatePoint(POINT point, SHORT angle) {
    const LONGLONG sine = FixedSin(angle), cosine = FixedCos(angle);
    return {static_cast<LONG>((point.x * cosine - point.y * sine) / kOne),
            static_cast<LONG>((point.x * sine + point.y * cosine) / kOne)};
}

SIZE RotatedExtent(SIZE size, SHORT angle) {
    const POINT a = RotatePoint({0, size.cy}, angle);
    const POINT b = RotatePoint({size.cx, size.cy}, angle);
    const POINT c = RotatePoint({size.cx, 0}, angle);
    const auto [left, right] = std::minmax<LONG>({0, a.x, b.x, c.x});
    const auto [bottom, top] = std::minmax<LONG>({0, a.y, b.y, c.y});
    return {right - left, top - bottom};
}
