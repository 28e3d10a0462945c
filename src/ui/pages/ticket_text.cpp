#include "ui/pages/ticket_text.h"

#include <algorithm>

#include "engine/base/TKV_WinEncoding.h"

namespace {

constexpr struct CharacterRange {
    WCHAR first, last;
} kNameCharacters[] = {
    {0x0020, 0x00FF},  // Latin-1
    {0x0370, 0x04FF},  // Greek, Cyrillic
    {0x2000, 0x206F},  // punctuation
    {0x20AC, 0x20AC},  // euro
    {0x2100, 0x23FF},  // signs, arrows, mathematics
    {0x2460, 0x257F},  // circled numbers, box drawing
    {0x25A0, 0x26FF},  // shapes, symbols
    {0x3000, 0x30FF},  // CJK punctuation, kana
    {0x3200, 0x33FF},  // enclosed and squared CJK
    {0x4E00, 0x9FA5},  // ideographs
    {0xFF00, 0xFFEF},  // wide and narrow forms
};

constexpr UINT kShiftJis = 932;
constexpr WCHAR kWideSpace = 0x3000, kWideExclamationMark = 0xFF01, kWideTilde = 0xFF5E;

// In the order of their single bytes.
constexpr BYTE kFirstKatakana = 0xA1;
constexpr WideView kKatakana = TEXT(
    "。「」、・ヲァィゥェォャュョッーアイウエオカキクケコサシスセソタチツテトナニヌネノハヒフヘホマミムメモヤユヨラリル"
    "レロワン゛゜");
static_assert(kFirstKatakana + kKatakana.size() == 0xE0);

WCHAR SingleByteForm(WCHAR character) {
    if (character == kWideSpace) return ' ';
    if (character >= kWideExclamationMark && character <= kWideTilde) return character - kWideExclamationMark + '!';
    const size_t katakana = kKatakana.find(character);
    return katakana == kKatakana.npos ? character : static_cast<WCHAR>(kFirstKatakana + katakana);
}

}  // namespace

bool IsAllowedInfoChar(WCHAR character) {
    if (character == '/' || character == '\\') return false;
    return std::ranges::any_of(kNameCharacters, [character](const CharacterRange& range) {
        return character >= range.first && character <= range.last;
    });
}

bool CutAtRefusedCharacter(const Control& edit, bool (*isAllowed)(WCHAR)) {
    const WideText text = edit.text();
    const size_t length = std::ranges::find_if_not(text, isAllowed) - text.begin();
    if (length == text.size()) return false;
    edit.setText(text.substr(0, length));
    edit.moveCaretToEnd();
    return true;
}

// A line has 511 bytes. That of the destination also holds its keyword, "/Rip/" and the job's title.
bool CutToTicketLine(const Control& edit) {
    const auto fits = [](WideView name) { return EncodedForPrinter(name).size() <= 423; };
    WideText text = edit.text();
    if (fits(text)) return false;
    while (!fits(text))
        text.pop_back();
    edit.setText(text);
    edit.moveCaretToEnd();
    return true;
}

std::string UiWideToNarrowText(WideView text) {
    const bool japanese = GetACP() == kShiftJis;
    std::string bytes;
    for (const WCHAR character : text)
        bytes += static_cast<char>(japanese ? SingleByteForm(character) : character);
    return bytes;
}

WideText WidenBytes(std::string_view bytes) {
    WideText text;
    for (const char byte : bytes)
        text += static_cast<WCHAR>(static_cast<BYTE>(byte));
    return text;
}
