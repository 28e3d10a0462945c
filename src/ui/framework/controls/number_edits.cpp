#include "ui/framework/controls/number_edits.h"

#include <algorithm>
#include <limits>

#include "config/config_language.h"
#include "config/config_papers.h"
#include "config/config_texts.h"
#include "driver/devmode/devmode_modes.h"
#include "pal/guard.h"
#include "ui/framework/controls/lists.h"

namespace {

// Steps and typed numbers may leave the range of a LONG, so values are worked out in 64 bits.
LONG Saturated(LONGLONG value) {
    constexpr LONGLONG kLargest = std::numeric_limits<LONG>::max();
    return static_cast<LONG>(std::clamp(value, -kLargest, kLargest));
}

// A description may give a maximum below the minimum, which std::clamp does not allow.
LONG Within(LONGLONG value, LONG minimum, LONG maximum) {
    return value < minimum ? minimum : static_cast<LONG>(std::min<LONGLONG>(value, maximum));
}

LONGLONG Scrolled(LONGLONG value, WORD scrollCode, LONG step) {
    if (scrollCode == SB_LINEUP) return value + step;
    return scrollCode == SB_LINEDOWN ? value - step : value;
}

// None for a key that is not one of the six.
std::optional<LONGLONG> AfterKey(WPARAM key, LONGLONG value, LONG step, const NumberLimits& limits) {
    switch (key) {
        case VK_UP:
            return value + step;
        case VK_DOWN:
            return value - step;
        case VK_PRIOR:
            return value + 10 * step;
        case VK_NEXT:
            return value - 10 * step;
        case VK_HOME:
            return limits.home;
        case VK_END:
            return limits.maximum;
        default:
            return std::nullopt;
    }
}

// Subclassing. An edit keeps its field in its user data.

void Subclass(Dialog dialog, int id, BYTE field, WNDPROC procedure) {
    const HWND edit = dialog[id].window();
    if (!dialog || !edit) return;
    SetWindowLongPtrW(edit, GWLP_USERDATA, field);
    const LONG_PTR former = SetWindowLongPtrW(edit, GWLP_WNDPROC, reinterpret_cast<LONG_PTR>(procedure));
    if (!dialog.sheet().editProc) dialog.sheet().editProc = reinterpret_cast<WNDPROC>(former);
}

template <typename Field>
Field FieldOf(const Control& edit) {
    return static_cast<Field>(GetWindowLongPtrW(edit.window(), GWLP_USERDATA));
}

using KeyHandler = bool (*)(Dialog dialog, int id, WPARAM key);  // true when the key is used up

LRESULT RouteEditMessage(KeyHandler onKey, HWND edit, UINT message, WPARAM wParam, LPARAM lParam) {
    return Guarded<LRESULT>(0, [&]() -> LRESULT {
        const Dialog dialog = GetParent(edit);
        if (!dialog || !dialog.sheet().editProc) return 0;
        if (message == WM_KEYDOWN && onKey(dialog, GetDlgCtrlID(edit), wParam)) return 0;
        return CallWindowProcW(dialog.sheet().editProc, edit, message, wParam, lParam);
    });
}

// Whole numbers

LONG NumberStep(const Control& edit) {
    return FieldOf<NumberField>(edit) == NumberField::signaturePages ? kPagesPerFoldedSheet : 1;
}

bool OnNumberKey(Dialog dialog, int id, WPARAM key) {
    const Control edit = dialog[id];
    const auto field = FieldOf<NumberField>(edit);
    const NumberLimits limits = UiGetNumberLimits(dialog.config(), field);
    const LONG current = edit.number();
    const std::optional<LONGLONG> stepped = AfterKey(key, current, NumberStep(edit), limits);
    if (!stepped) return false;
    const bool wrapsAround = field == NumberField::angle && *stepped < 0 && current > 0;
    const LONG value = wrapsAround ? limits.maximum : Within(*stepped, limits.minimum, limits.maximum);
    if (value != current) edit.setNumber(value);
    return true;
}

// Lengths

LONG LengthStep(bool metric) { return metric ? 10 : 254; }

// A limit is rounded into its range, so that the inches shown are valid too.
LengthRounding RoundingWithin(LONGLONG length, LONG minimum, LONG maximum) {
    if (length < minimum) return LengthRounding::up;
    return length >= maximum ? LengthRounding::down : LengthRounding::nearest;
}

bool OnLengthKey(Dialog dialog, int id, WPARAM key) {
    const auto field = FieldOf<LengthField>(dialog[id]);
    const bool isHalftone = field == LengthField::halftoneFrequency || field == LengthField::halftoneAngle;
    const bool metric = isHalftone || IsMetric(dialog);
    const NumberLimits limits = UiGetLengthLimits(dialog.sheet(), field, metric);
    const LONG current = UiGetLengthEditValue(dialog, id, metric);
    const std::optional<LONGLONG> stepped = AfterKey(key, current, LengthStep(metric), limits);
    if (!stepped) return false;
    const LONG length = Within(*stepped, limits.minimum, limits.maximum);
    if (length != current)
        UiSetLengthEditValue(dialog, id, length, metric, RoundingWithin(*stepped, limits.minimum, limits.maximum));
    return true;
}

bool EndsNumber(WideView rest) { return rest.empty() || WideView(TEXT(" \t\r\n")).find(rest[0]) != rest.npos; }

// No length here is long enough for thousands: a point and a comma are decimal marks in every language.
bool IsDecimalMark(WCHAR character, WideView separator) {
    return character == '.' || character == ',' || separator.starts_with(character);
}

// A character that is no digit takes a place and counts as 0.
LONG ParseFraction(WideView text, LONG firstPlace) {
    LONG fraction = 0;
    for (LONG place = firstPlace; place > 0 && !EndsNumber(text); place /= 10) {
        if (IsDigit(text[0])) fraction += place * static_cast<LONG>(DigitValue(text[0]));
        text.remove_prefix(1);
    }
    return fraction;
}

}  // namespace

NumberLimits UiGetNumberLimits(const PrinterConfiguration& configuration, NumberField field) {
    const bool isImage = ConfigIsImageOutput(configuration);
    const LONG leastZoom = isImage ? 20 : 25;
    const LONG longestSignature = ConfigGetMaxSignaturePages(configuration);
    // clang-format off
    switch (field) {
        case NumberField::copies:         return {1, 1, CopiesLimit(configuration)};
        case NumberField::zoom:           return {leastZoom, 100, isImage ? 500 : 400};
        case NumberField::imageScale:     return {leastZoom, 100, 1000};
        case NumberField::fontSize:       return {2, 72, 400};
        case NumberField::angle:          return {0, 45, 359};
        case NumberField::darkness:       return {0, 25, 100};
        case NumberField::signaturePages: return {0, 0, longestSignature ? longestSignature : 100};
        case NumberField::adjustment:     return {-50, 0, 50};
        case NumberField::borderWidth:    return {0, 0, 1000};
    }
    // clang-format on
    return {};
}

void UiMakeNumberEdit(Dialog dialog, int id, NumberField field) {
    Subclass(dialog, id, static_cast<BYTE>(field), PageNumberEditProc);
}

LRESULT CALLBACK PageNumberEditProc(HWND edit, UINT message, WPARAM wParam, LPARAM lParam) {
    return RouteEditMessage(OnNumberKey, edit, message, wParam, lParam);
}

void UiSpinIntEdit(Dialog dialog, WORD scrollCode, int id, LONG minimum, LONG maximum) {
    const Control edit = dialog[id];
    edit.setNumber(Within(Scrolled(edit.number(), scrollCode, NumberStep(edit)), minimum, maximum));
}

NumberLimits UiGetLengthLimits(const SheetContext& sheet, LengthField field, bool metric) {
    const PrinterConfiguration& configuration = *sheet.config;
    const LONG widestMargin = metric ? 10000 : 10160;
    const LONG farthest = metric ? 25000 : 25400;
    const auto paper = [step = LONGLONG{LengthStep(metric)}](LONG minimum, LONG maximum) {
        return NumberLimits{minimum, Saturated((minimum / step + 1) * step), maximum};
    };
    const auto margin = [&](LONG unprintable) { return NumberLimits{0, unprintable, widestMargin}; };
    // clang-format off
    switch (field) {
        case LengthField::bindingShift:      return {-widestMargin, 0, widestMargin};
        case LengthField::position:          return {-farthest, 0, farthest};
        case LengthField::halftoneFrequency: return {0, 6000, 60000};
        case LengthField::halftoneAngle:     return {0, 4500, 36000};
        case LengthField::bookletMargin:     return margin(0);
        case LengthField::leftMargin:        return margin(SheetGetUnprintableMargins(sheet).left);
        case LengthField::rightMargin:       return margin(SheetGetUnprintableMargins(sheet).right);
        case LengthField::topMargin:         return margin(SheetGetUnprintableMargins(sheet).top);
        case LengthField::bottomMargin:      return margin(SheetGetUnprintableMargins(sheet).bottom);
        case LengthField::paperWidth:
            return paper(ConfigGetMinCustomPaperWidth(configuration), ConfigGetMaxCustomPaperWidth(configuration));
        case LengthField::paperHeight:
            return paper(ConfigGetMinCustomPaperHeight(configuration), ConfigGetMaxCustomPaperHeight(configuration));
    }
    // clang-format on
    return {};
}

void UiMakeLengthEdit(Dialog dialog, int id, LengthField field) {
    Subclass(dialog, id, static_cast<BYTE>(field), PageLengthEditProc);
}

LRESULT CALLBACK PageLengthEditProc(HWND edit, UINT message, WPARAM wParam, LPARAM lParam) {
    return RouteEditMessage(OnLengthKey, edit, message, wParam, lParam);
}

void UiSpinLengthEdit(Dialog dialog, WORD scrollCode, int id, LONG minimum, LONG maximum, bool metric) {
    const LONGLONG length = Scrolled(UiGetLengthEditValue(dialog, id, metric), scrollCode, LengthStep(metric));
    UiSetLengthEditValue(dialog, id, Within(length, minimum, maximum), metric,
                         RoundingWithin(length, minimum, maximum));
}

LONG UiGetLengthEditValue(Dialog dialog, int id, bool metric) {
    if (!dialog) return kNoWindow;
    const TypedLength typed = UiParseLengthText(dialog[id].text(), ConfigGetDecimalSeparator(dialog.config()), metric);
    const LONGLONG hundredths = LONGLONG{typed.whole} * 100 + typed.fraction * (metric ? 10 : 1);
    const LONG length = Saturated(metric ? hundredths : hundredths * 254 / 10);
    return typed.negative ? -length : length;
}

void UiSetLengthEditValue(Dialog dialog, int id, LONG length, bool metric, LengthRounding rounding) {
    if (!dialog) return;
    const ShownLength shown = UiSplitLength(length, metric, rounding);
    const bool isMinusZero = shown.fraction < 0;
    WCHAR text[32];
    StringCchPrintfW(text, std::size(text), metric ? TEXT("%s%ld%s%ld") : TEXT("%s%ld%s%02ld"),
                     isMinusZero ? TEXT("-") : TEXT(""), shown.whole,
                     ConfigGetDecimalSeparator(dialog.config()).c_str(),
                     isMinusZero ? -shown.fraction : shown.fraction);
    dialog[id].setText(text);
}

TypedLength UiParseLengthText(WideView text, WideView separator, bool metric) {
    text.remove_prefix(std::min(text.find_first_not_of(TEXT(" \t")), text.size()));
    const bool hasMinus = TakePrefix(text, TEXT("-"));
    if (!hasMinus) TakePrefix(text, TEXT("+"));

    TypedLength length;
    for (; !text.empty() && IsDigit(text[0]); text.remove_prefix(1))
        length.whole = Saturated(LONGLONG{length.whole} * 10 + DigitValue(text[0]));
    if (!text.empty() && IsDecimalMark(text[0], separator))
        length.fraction = ParseFraction(text.substr(1), metric ? 1 : 10);
    else if (!EndsNumber(text))
        return {};
    length.negative = hasMinus && (length.whole || length.fraction);
    return length;
}
