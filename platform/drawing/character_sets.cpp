/*
 * Looks up the character set of the font selected in a device context, and derives from it the
 * code page for 8-bit text and the layout work that its script needs. All functions share one
 * table and one lookup, which gives null only for a bad handle.
 */
#include "drawing/character_sets.h"

#include <algorithm>

#include "drawing/device_context.h"
#include "kernel/faults.h"
#include "text/codepage.h"

namespace platform {
namespace {

struct CharacterSet {
    BYTE number;
    UINT codePage;
    DWORD needs = 0;  // what its script needs of GetCharacterPlacement
};

// The first entry is also the fallback of characterSetOf, so it has to stay first.
constexpr CharacterSet kCharacterSets[] = {
    {ANSI_CHARSET, 1252},
    {SYMBOL_CHARSET, 42},
    {SHIFTJIS_CHARSET, 932},
    {HANGUL_CHARSET, 949},
    {GB2312_CHARSET, 936},
    {CHINESEBIG5_CHARSET, 950},
    {GREEK_CHARSET, 1253},
    {TURKISH_CHARSET, 1254},
    {HEBREW_CHARSET, 1255, GCP_REORDER | GCP_DIACRITIC},
    {ARABIC_CHARSET, 1256, GCP_REORDER | GCP_DIACRITIC | GCP_GLYPHSHAPE | GCP_LIGATE},
    {BALTIC_CHARSET, 1257},
    {RUSSIAN_CHARSET, 1251},
    {THAI_CHARSET, 874, GCP_DIACRITIC},
    {EASTEUROPE_CHARSET, 1250},
};

// A font that asks for the default, or for a set that does not exist, gets the computer's.
const CharacterSet* characterSetOf(HDC handle) {
    const auto context = contextOf(handle);
    if (!context) return nullptr;
    const auto found = std::ranges::find(kCharacterSets, context->font->description.lfCharSet, &CharacterSet::number);
    return found == std::end(kCharacterSets) ? kCharacterSets : found;
}

}  // namespace

std::u16string inFontOf(HDC context, LPCSTR text, int length) {
    const CharacterSet* set = characterSetOf(context);
    // A length of -1 does not mean zero-terminated text here; it gives an empty result.
    if (!set || length <= 0) return {};
    std::u16string wide(length, u'\0');
    // No character takes less than a byte, so length units are enough; two double-byte characters
    // fill 2 of 4. A missing code page gives 0 and thus an empty text, which leads to the
    // fallback.
    wide.resize(MultiByteToWideChar(set->codePage, 0, text, length, wide.data(), length));
    return wide.empty() ? fromAnsi(std::string_view(text, length)) : wide;
}

}  // namespace platform

using namespace platform;

int WINAPI GetTextCharset(HDC context) {
    const CharacterSet* set = characterSetOf(context);
    return set ? set->number : DEFAULT_CHARSET;
}

DWORD WINAPI GetFontLanguageInfo(HDC context) {
    // A planned fault and a bad handle end in the same GCP_ERROR.
    const CharacterSet* set = plannedFault("GetFontLanguageInfo") ? nullptr : characterSetOf(context);
    return set ? set->needs : GCP_ERROR;
}
