#include "engine/media/TKV_CharCheck.h"

#include <algorithm>

namespace {

struct Range {
    WCHAR first, last;
    bool inMediaNames;
};
constexpr Range kAccepted[] = {
    {0x0020, 0x005B, false},  // Latin-1 whole, but for the backslash
    {0x005D, 0x00FF, false}, {'*', '*', true},       {',', '.', true},       {'0', '9', true}, {'A', 'Z', true},
    {'_', '_', true},        {'a', 'z', true},       {0x00C0, 0x00D6, true},  // Latin-1 letters and the division sign
    {0x00D8, 0x00FF, true},  {0x0370, 0x04FF, true},                          // Greek, Cyrillic
    {0x2000, 0x206F, true},                                                   // general punctuation
    {0x20AC, 0x20AC, true},                                                   // euro sign
    {0x2100, 0x23FF, true},   // letter-like symbols to miscellaneous technical
    {0x2460, 0x257F, true},   // enclosed alphanumerics, box drawing
    {0x25A0, 0x26FF, true},   // geometric shapes, miscellaneous symbols
    {0x3000, 0x3000, false},  // ideographic space
    {0x3001, 0x30FF, true},   // CJK punctuation, hiragana, katakana
    {0x3200, 0x33FF, true},   // enclosed CJK, CJK compatibility
    {0x4E00, 0x9FA5, true},   // CJK unified ideographs
    {0xF900, 0xFAFF, true},   // CJK compatibility ideographs
    {0xFF00, 0xFFEF, true},   // half-width and full-width forms
};

WideView::iterator FindRefused(WideView text, bool mediaName) {
    return std::ranges::find_if_not(text, [=](WCHAR unit) {
        return std::ranges::any_of(kAccepted, [=](const Range& range) {
            return unit >= range.first && unit <= range.last && (range.inMediaNames || !mediaName);
        });
    });
}

bool CheckBuffer(WCHAR* text, int length, bool cut, bool mediaName) {
    if (!text || length < 1) return true;
    const WideView checked(text, length);
    const auto refused = FindRefused(checked, mediaName);
    if (refused == checked.end()) return true;
    if (cut) text[refused - checked.begin()] = 0;
    return false;
}

}  // namespace

bool CheckMediaNameChars(WideView text) { return FindRefused(text, true) == text.end(); }
bool CheckTicketTextChars(WideView text) { return FindRefused(text, false) == text.end(); }

bool CheckMediaNameChars(WCHAR* text, int length, bool cut) { return CheckBuffer(text, length, cut, true); }
bool CheckTicketTextChars(WCHAR* text, int length, bool cut) { return CheckBuffer(text, length, cut, false); }
