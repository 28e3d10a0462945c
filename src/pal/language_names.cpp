/*
 * Maps a Windows language identifier to a short name by searching a constant table. The identifier
 * is split into its primary language and sublanguage, and a row matches when the first is equal
 * and the second lies within the row's range.
 */
#include "pal/language_names.h"

#include <algorithm>
#include <iterator>

namespace {

// Ranges of one primary language must not overlap, since the first matching row wins. As they
// stand, at most one row fits an identifier, so the order of the rows does not matter.
struct LanguageNameRow {
    WORD primaryLanguage;
    // Both ends are included. Where one name serves several sublanguages the range is wide, as 1
    // to 5 for "deDE"; primary language 26 needs a row for each sublanguage instead, because its
    // names differ.
    WORD firstSubLanguage, lastSubLanguage;
    const WCHAR* name;
};

// clang-format off
constexpr LanguageNameRow LanguageNameTable[] = {
    {0, 0, 5, TEXT("NEUT")}, {1, 1, 1, TEXT("arSA")}, {1, 2, 2, TEXT("arIQ")}, {1, 3, 3, TEXT("arEG")},
    {1, 4, 4, TEXT("arLY")}, {1, 5, 5, TEXT("arDZ")}, {1, 6, 6, TEXT("arMA")}, {1, 7, 7, TEXT("arTN")},
    {1, 8, 8, TEXT("arOM")}, {1, 9, 9, TEXT("arYE")}, {1, 10, 10, TEXT("arSY")}, {1, 11, 11, TEXT("arJO")},
    {1, 12, 12, TEXT("arLB")}, {1, 13, 13, TEXT("arKW")}, {1, 14, 14, TEXT("arAE")}, {1, 15, 15, TEXT("arBH")},
    {1, 16, 16, TEXT("arQA")}, {2, 1, 1, TEXT("bgBG")}, {3, 1, 1, TEXT("caES")}, {4, 1, 1, TEXT("zhTW")},
    {4, 2, 2, TEXT("zhCN")}, {4, 3, 3, TEXT("zhHK")}, {4, 4, 4, TEXT("zhSG")}, {4, 5, 5, TEXT("zhMO")},
    {5, 1, 1, TEXT("csCZ")}, {6, 1, 1, TEXT("daDK")}, {7, 1, 5, TEXT("deDE")}, {8, 1, 1, TEXT("elGR")},
    {9, 1, 16, TEXT("enUS")}, {10, 1, 21, TEXT("esES")}, {11, 1, 1, TEXT("fiFI")}, {12, 1, 6, TEXT("frFR")},
    {13, 1, 1, TEXT("heIL")}, {14, 1, 1, TEXT("huHU")}, {15, 1, 1, TEXT("isIS")}, {16, 1, 2, TEXT("itIT")},
    {17, 1, 1, TEXT("jaJP")}, {18, 1, 1, TEXT("koKR")}, {18, 2, 2, TEXT("koJO")}, {19, 1, 2, TEXT("nlNL")},
    {20, 1, 2, TEXT("noNO")}, {21, 1, 1, TEXT("plPL")}, {22, 1, 2, TEXT("ptPT")}, {23, 1, 1, TEXT("rhCH")},
    {24, 1, 1, TEXT("roRO")}, {25, 1, 1, TEXT("ruRU")}, {26, 1, 1, TEXT("hrHR")}, {26, 2, 2, TEXT("srLA")},
    {26, 3, 3, TEXT("srCY")}, {26, 4, 4, TEXT("hrBA")}, {26, 6, 6, TEXT("srBL")}, {26, 7, 7, TEXT("srBC")},
    {27, 1, 1, TEXT("skSK")}, {28, 1, 1, TEXT("sqAL")}, {29, 1, 2, TEXT("svSE")}, {30, 1, 1, TEXT("thTH")},
    {31, 1, 1, TEXT("trTR")}, {32, 1, 1, TEXT("urPK")}, {32, 2, 2, TEXT("urIN")}, {33, 1, 1, TEXT("idID")},
    {34, 1, 1, TEXT("ukUA")}, {35, 1, 1, TEXT("beBY")}, {36, 1, 1, TEXT("slSI")}, {37, 1, 1, TEXT("etEE")},
    {38, 1, 1, TEXT("lvLV")}, {39, 1, 1, TEXT("ltLT")}, {40, 1, 1, TEXT("tgTJ")}, {41, 1, 1, TEXT("faFA")},
    {42, 1, 1, TEXT("viVN")}, {43, 1, 1, TEXT("hyAM")}, {44, 1, 1, TEXT("azLA")}, {44, 2, 2, TEXT("azCY")},
    {45, 1, 1, TEXT("euEU")}, {46, 2, 2, TEXT("lsDE")}, {47, 1, 1, TEXT("mkMK")},
};
// clang-format on

}  // namespace

WideView ResGetLanguageName(LANGID language) {
    // For example, 0x0C07 splits into primary language 7 and sublanguage 3, which the row for
    // "deDE" covers. 0x0007 has sublanguage 0 and finds nothing: only the row of primary language
    // 0 accepts that.
    const DWORD primary = PRIMARYLANGID(language), sub = SUBLANGID(language);
    const auto found = std::ranges::find_if(LanguageNameTable, [&](const LanguageNameRow& row) {
        return row.primaryLanguage == primary && row.firstSubLanguage <= sub && sub <= row.lastSubLanguage;
    });
    // The view points at a string literal, so callers may keep it without a copy.
    return found == std::end(LanguageNameTable) ? WideView() : WideView(found->name);
}
