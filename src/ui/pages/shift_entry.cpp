#include "ui/pages/shift_entry.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "ui/framework/controls/control_utilities.h"

namespace {

constexpr double kStep = 0.01;
constexpr double kTolerance = 0.010001;  // a step, and what binary fractions may add to it

struct Limits {
    double lowest, highest;
    size_t longestText;
    WideView rangeText;
};

const Limits& LimitsOf(ShiftField field, PlacementUnit unit) {
    // clang-format off
    static constexpr Limits kShift[] = {{  -0.8,   0.8, 5, TEXT(" (-0.8 .. 0.8\")")},
                                        {-20.32, 20.32, 6, TEXT(" (-20.32 .. 20.32mm)")}};
    static constexpr Limits kErase[] = {{     0,     1, 4, TEXT(" (0 .. 1\")")},
                                        {     0,  25.4, 5, TEXT(" (0 .. 25.4mm)")}};
    // clang-format on
    return (field == ShiftField::edgeErase ? kErase : kShift)[unit == PlacementUnit::inches ? 0 : 1];
}

// As atof reads a decimal number in the C locale, whatever locale the application has set. "inf" and "nan" are none.
double NumberOf(WideView text) {
    std::string narrow;
    for (const WCHAR character : text.substr(std::min(text.size(), text.find_first_not_of(TEXT(" \t")))))
        narrow += character == ',' ? '.' : static_cast<char>(character);
    double number = 0;
    std::from_chars(narrow.data() + narrow.starts_with('+'), narrow.data() + narrow.size(), number);
    return std::isfinite(number) ? number : 0;
}

// Halves go away from zero, as in the locale's number format. There is no negative zero.
double InHundredths(double length) { return std::round(length * 100) / 100 + 0.0; }

// As much of the text as may be typed: a minus sign where lengths have one, digits, and one point or comma. These
// lengths are too small for thousands, so either can only be the decimal mark.
WideView AcceptedPart(WideView text, const Limits& limits) {
    text = text.substr(0, limits.longestText);
    const size_t mark = text.find_first_of(TEXT(".,"));
    size_t length = limits.lowest < 0 && text.starts_with('-') ? 1 : 0;
    while (length < text.size() && (IsDigit(text[length]) || length == mark))
        ++length;
    return text.substr(0, length);
}

// What is left of a refused text is its accepted part. The job's own fields read one whole that does not begin like a
// number: " 0.5".
WideView PartToKeep(WideView text, WideView accepted, ShiftField field) {
    return std::ranges::any_of(accepted, IsDigit) || field == ShiftField::pageShift ? accepted : text;
}

bool IsTolerated(double length, const Limits& limits) {
    const double lowest = limits.lowest < 0 ? limits.lowest - kTolerance : 0;
    return length >= lowest && length <= limits.highest + kTolerance;
}

void Rewrite(Dialog page, int edit, double length) {
    UiSetFloatText(page, edit, static_cast<float>(length));
    page[edit].moveCaretToEnd();
}

}  // namespace

float ReadShiftEdit(Dialog page, int edit) {
    constexpr double kLargest = 1e30;  // that a float holds, in either unit
    return static_cast<float>(std::clamp(NumberOf(page[edit].text()), -kLargest, kLargest));
}

void FilterShiftEdit(Dialog page, int edit, ShiftField field, PlacementUnit unit) {
    const Limits& limits = LimitsOf(field, unit);
    const WideText text = page[edit].text();
    const WideView accepted = AcceptedPart(text, limits);
    const bool isRefused = accepted.size() < text.size();
    if (isRefused) MessageBeep(kSimpleBeep);

    const double length = isRefused ? InHundredths(NumberOf(PartToKeep(text, accepted, field))) : NumberOf(text);
    if (!IsTolerated(length, limits))
        Rewrite(page, edit, std::clamp(length, limits.lowest, limits.highest));
    else if (isRefused)
        Rewrite(page, edit, length);
}

float StepShiftEdit(Dialog page, int edit, WORD scrollCode, ShiftField field, PlacementUnit unit) {
    const Limits& limits = LimitsOf(field, unit);
    double length = NumberOf(page[edit].text());
    if (scrollCode == SB_LINEUP) length += kStep;
    if (scrollCode == SB_LINEDOWN) length -= kStep;
    length = InHundredths(std::clamp(length, limits.lowest, limits.highest));
    Rewrite(page, edit, length);
    return static_cast<float>(length);
}

float ConvertShiftTo(PlacementUnit unit, float length) {
    return length * (unit == PlacementUnit::millimetres ? 25.4f : 0.03937008f);
}

WideView ShiftRangeText(ShiftField field, PlacementUnit unit) { return LimitsOf(field, unit).rangeText; }
