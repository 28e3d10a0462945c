#include "config/model/paper_table.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr bool mm = true, in = false;
constexpr bool env = true;

constexpr int kTolerance = 5;  // 0.1 mm

SHORT Find(auto matches) {
    const auto row = std::ranges::find_if(PaperTable, matches);
    return row == PaperTable.end() ? DMPAPER_USER : row->code;
}

SHORT FindByName(const WCHAR* name, WideView PaperTableRow::*column) {
    const WideView wanted = ViewOf(name);
    return wanted.empty() ? DMPAPER_USER : Find([&](const PaperTableRow& row) { return row.*column == wanted; });
}

}  // namespace

// Some codes carry papers of production printers instead of those that Windows numbers so; 28 and 29 are larger than
// their names say. Stored settings and the render module hold these codes and sizes.
// clang-format off
constexpr std::array<PaperTableRow, 120> PaperTable = {{
    // code, name in print tickets, name in descriptions, width and height, PCL 5, PCL XL, unit, envelope
    {  0, {},                                       {},                                     0,    0,   -1, -1, in},
    {  1, TEXT("NorthAmericaLetter"),               TEXT("na_letter_8.5x11in"),          2159, 2794,    2,  0, in},
    {  2, TEXT("ISOA4TAB"),                         TEXT("iso_a4Tab_225x297mm"),         2250, 2970,  302,  2, mm},
    {  3, TEXT("NorthAmericaTabloid"),              TEXT("na_Tabloid_11x17in"),          2794, 4318,    6,  4, in},
    {  4, {},                                       {},                                  4318, 2794,   -1, -1, in},
    {  5, TEXT("NorthAmericaLegal"),                TEXT("na_legal_8.5x14in"),           2159, 3556,    3,  1, in},
    {  6, TEXT("NorthAmericaStatement"),            TEXT("na_invoice_5.5x8.5in"),        1397, 2159, 2008, -1, in},
    {  7, TEXT("NorthAmericaExecutive"),            TEXT("na_executive_7.25x10.5in"),    1842, 2667,    1,  3, in},
    {  8, TEXT("ISOA3"),                            TEXT("iso_a3_297x420mm"),            2970, 4200,   27,  5, mm},
    {  9, TEXT("ISOA4"),                            TEXT("iso_a4_210x297mm"),            2100, 2970,   26,  2, mm},
    { 10, TEXT("7x8_5"),                            TEXT("7x8_5"),                       1778, 2159,  303,  2, mm},
    { 11, TEXT("ISOA5"),                            TEXT("iso_a5_148x210mm"),            1480, 2100,   25, 16, mm},
    { 12, TEXT("JISB4"),                            TEXT("jis_b4_257x364mm"),            2570, 3640,   46, 10, mm},
    { 13, TEXT("JISB5"),                            TEXT("jis_b5_182x257mm"),            1820, 2570,   45, 11, mm},
    { 14, TEXT("8x10_5"),                           TEXT("8x10_5in"),                    2032, 2667,  306, -1, in},
    { 15, TEXT("RA4"),                              TEXT("215x305mm"),                   2150, 3050,  313, -1, mm},
    { 16, TEXT("RA3"),                              TEXT("305x430mm"),                   3050, 4300,  314, -1, mm},
    { 17, TEXT("NorthAmerica11x17"),                TEXT("na_ledger_11x17in"),           2794, 4318,    6,  4, in},
    { 18, TEXT("NorthAmericaNote"),                 {},                                  2159, 2794,    2,  0, in},
    { 19, TEXT("NorthAmerica9x12"),                 TEXT("na_9x12_9x12in"),              2286, 3048,  305, -1, in},
    { 20, TEXT("14x17"),                            TEXT("14x17in"),                     3556, 4318,  310, -1, in},
    { 21, TEXT("12x18"),                            TEXT("12x18in"),                     3048, 4572,  312, -1, in},
    { 22, TEXT("14x18"),                            TEXT("14x18in"),                     3556, 4572,   -1, -1, in},
    { 23, TEXT("152x215"),                          TEXT("152x215mm"),                   1520, 2150,  322, -1, mm},
    { 24, TEXT("5x8"),                              TEXT("5x8in"),                       1270, 2032,  315, -1, in},
    { 25, TEXT("5_25x8"),                           TEXT("5_25x8in"),                    1334, 2032,  317, -1, in},
    { 26, TEXT("5x8_5"),                            TEXT("5x8_5in"),                     1270, 2159,  316, -1, in},
    { 27, TEXT("5_5x9"),                            TEXT("5_5x9in"),                     1397, 2286,  318, -1, in},
    { 28, TEXT("6x9"),                              TEXT("6x9in"),                       1620, 2290,  319, -1, in},
    { 29, TEXT("7x9"),                              TEXT("7x9in"),                       3240, 4580,  320, -1, in},
    { 30, TEXT("9x14"),                             TEXT("9x14in"),                      2286, 3556,  307, -1, in},
    { 31, TEXT("8x10"),                             TEXT("8x10in"),                      2032, 2540,    7, -1, in},
    { 32, TEXT("8_5x10"),                           TEXT("8_5x10in"),                    2159, 2540,  309, -1, in},
    { 33, TEXT("ISOB4Envelope"),                    TEXT("iso_b4env_250x353mm"),         2500, 3530,   -1, -1, mm, env},
    { 34, TEXT("ISOB5Envelope"),                    TEXT("iso_b5_176x250mm"),            1760, 2500,  100, 12, mm, env},
    { 35, {},                                       {},                                  1760, 1250,   -1, -1, mm, env},
    { 36, TEXT("OtherMetricItalianEnvelope"),       TEXT("om_italian_110x230mm"),        1100, 2300,   -1, -1, mm, env},
    { 37, TEXT("NorthAmericaMonarchEnvelope"),      TEXT("na_monarch_3.875x7.5in"),       984, 1905,   80,  7, in, env},
    { 38, TEXT("NorthAmericaPersonalEnvelope"),     TEXT("na_personal_3.625x6.5in"),      921, 1651,   -1, -1, in, env},
    { 39, {},                                       {},                                  3778, 2794,   -1, -1, in},
    { 40, TEXT("NorthAmericaGermanStandardFanfold"),TEXT("na_fanfold-eur_8.5x12in"),     2159, 3048,   -1, -1, in},
    { 41, TEXT("NorthAmericaGermanLegalFanfold"),   TEXT("na_foolscap_8.5x13in"),        2159, 3302, 2007, -1, in},
    { 42, TEXT("ISOB4"),                            TEXT("iso_b4_250x353mm"),            2500, 3530,   -1, -1, mm},
    { 43, TEXT("JapanHagakiPostcard"),              TEXT("jpn_hagaki_100x148mm"),        1000, 1480,   71, 14, mm},
    { 44, TEXT("NorthAmerica9x11"),                 TEXT("na_9x11_9x11in"),              2286, 2794,   -1, -1, in},
    { 45, TEXT("NorthAmerica10x11"),                TEXT("na_10x11_10x11in"),            2540, 2794,   -1, -1, in},
    { 46, {},                                       {},                                  3810, 2794,   -1, -1, in},
    { 47, TEXT("OtherMetricInviteEnvelope"),        TEXT("om_invite_220x220mm"),         2200, 2200,   -1, -1, mm, env},
    { 48, {},                                       {},                                     0,    0,   -1, -1, in},
    { 49, {},                                       {},                                     0,    0,   -1, -1, in},
    { 50, TEXT("NorthAmericaLetterExtra"),          TEXT("na_letter-extra_9.5x12in"),    2413, 3048,   -1, -1, in},
    { 51, TEXT("NorthAmericaLegalExtra"),           TEXT("na_legal-extra_9.5x15in"),     2413, 3810,   -1, -1, in},
    { 52, TEXT("NorthAmericaTabloidExtra"),         TEXT("na_tabloid-extra_12.00x18in"), 3048, 4572,   -1, -1, in},
    { 53, TEXT("ISOA4Extra"),                       TEXT("iso_a4-extra_235.5x322.3mm"),  2355, 3223,   -1, -1, mm},
    { 54, {},                                       {},                                  2159, 2794,    2,  0, in},
    { 55, {},                                       {},                                  2100, 2970,   26,  2, mm},
    { 56, {},                                       {},                                  2413, 3048,   -1, -1, in},
    { 57, TEXT("NorthAmericaSuperA"),               TEXT("om_super-a_227x356mm"),        2270, 3560,   -1, -1, mm},
    { 58, TEXT("NorthAmericaSuperB"),               TEXT("om_super-b_305x487mm"),        3050, 4870,   -1, -1, mm},
    { 59, TEXT("NorthAmericaLetterPlus"),           TEXT("na_letter-plus_8.5x12.69in"),  2159, 3223,   -1, -1, in},
    { 60, TEXT("OtherMetricA4Plus"),                TEXT("om_folio_210x330mm"),          2100, 3300,   -1, -1, mm},
    { 61, {},                                       {},                                  1480, 2100,   25, 16, mm},
    { 62, {},                                       {},                                  1820, 2570,   45, 11, mm},
    { 63, TEXT("ISOA3Extra"),                       TEXT("iso_a3-extra_322x445mm"),      3220, 4450,   -1, -1, mm},
    { 64, TEXT("ISOA5Extra"),                       TEXT("iso_a5-extra_174x235mm"),      1740, 2350,   -1, -1, mm},
    { 65, TEXT("ISOB5Extra"),                       TEXT("iso_b5-extra_201x276mm"),      2010, 2760,   -1, -1, mm},
    { 66, TEXT("ISOA2"),                            TEXT("iso_a2_420x594mm"),            4200, 5940,   -1, -1, mm},
    { 67, {},                                       {},                                  2970, 4200,   27,  5, mm},
    { 68, {},                                       {},                                  3220, 4450,   -1, -1, mm},
    { 69, TEXT("JapanDoubleHagakiPostcard"),        {},                                  2000, 1480,   72, 15, mm},
    { 70, TEXT("ISOA6"),                            TEXT("iso_a6_105x148mm"),            1050, 1480, 2001, 17, mm},
    { 71, TEXT("JapanKaku2Envelope"),               TEXT("jpn_kaku2_240x332mm"),         2400, 3320,   -1, -1, mm, env},
    { 72, TEXT("JapanKaku3Envelope"),               TEXT("jpn_kaku3_216x277mm"),         2160, 2770,   -1, -1, mm, env},
    { 73, TEXT("JapanChou3Envelope"),               TEXT("jpn_chou3_120x235mm"),         1200, 2350,   -1, -1, mm, env},
    { 74, TEXT("JapanChou4Envelope"),               TEXT("jpn_chou4_90x205mm"),           900, 2050,   -1, -1, mm, env},
    { 75, TEXT("NorthAmericaLetterRotated"),        {},                                  2794, 2159,   -1, -1, in},
    { 76, TEXT("ISOA3Rotated"),                     {},                                  4200, 2970,   -1, -1, mm},
    { 77, TEXT("ISOA4Rotated"),                     {},                                  2970, 2100,   -1, -1, mm},
    { 78, TEXT("ISOA5Rotated"),                     {},                                  2100, 1480,   -1, -1, mm},
    { 79, TEXT("JISB4Rotated"),                     {},                                  3640, 2570,   -1, -1, mm},
    { 80, TEXT("JISB5Rotated"),                     {},                                  2570, 1820,   -1, -1, mm},
    { 81, TEXT("JapanHagakiPostcardRotated"),       {},                                  1480, 1000,   -1, -1, mm},
    { 82, {},                                       TEXT("jpn_oufuku_148x200mm"),        1480, 2000,   72, 15, mm},
    { 83, TEXT("ISOA6Rotated"),                     {},                                  1480, 1050,   -1, -1, mm},
    { 84, TEXT("JapanKaku2EnvelopeRotated"),        {},                                  3320, 2400,   -1, -1, mm, env},
    { 85, TEXT("JapanKaku3EnvelopeRotated"),        {},                                  2770, 2160,   -1, -1, mm, env},
    { 86, TEXT("JapanChou3EnvelopeRotated"),        {},                                  2350, 1200,   -1, -1, mm, env},
    { 87, TEXT("JapanChou4EnvelopeRotated"),        {},                                  2050,  900,   -1, -1, mm, env},
    { 88, TEXT("JISB6"),                            TEXT("jis_b6_128x182mm"),            1280, 1820,   -1, 18, mm},
    { 89, TEXT("JISB6Rotated"),                     {},                                  1820, 1280,   -1, -1, mm},
    { 90, {},                                       {},                                  3048, 2794,   -1, -1, in},
    { 91, TEXT("JapanYou4Envelope"),                TEXT("jpn_you4_105x235mm"),          1050, 2350,   -1, -1, mm, env},
    { 92, TEXT("JapanYou4EnvelopeRotated"),         {},                                  2350, 1050,   -1, -1, mm, env},
    { 93, TEXT("PRC16K"),                           TEXT("prc_16k_146x215mm"),           1460, 2150,   -1, -1, mm},
    { 94, TEXT("PRC32K"),                           TEXT("prc_32k_97x151mm"),             970, 1510,   -1, -1, mm},
    { 95, TEXT("PRC32KBig"),                        {},                                   970, 1510,   -1, -1, mm},
    { 96, TEXT("PRC1Envelope"),                     TEXT("prc_1_102x165mm"),             1020, 1650,   -1, -1, mm, env},
    { 97, TEXT("PRC2Envelope"),                     TEXT("prc_2_102x176mm"),             1020, 1760,   -1, -1, mm, env},
    { 98, TEXT("PRC3Envelope"),                     TEXT("prc_3_125x176mm"),             1250, 1760,   -1, -1, mm, env},
    { 99, TEXT("PRC4Envelope"),                     TEXT("prc_4_110x208mm"),             1100, 2080,   -1, -1, mm, env},
    {100, TEXT("PRC5Envelope"),                     TEXT("prc_5_110x220mm"),             1100, 2200,   -1, -1, mm, env},
    {101, TEXT("PRC6Envelope"),                     TEXT("prc_6_120x320mm"),             1200, 2300,   -1, -1, mm, env},
    {102, TEXT("PRC7Envelope"),                     TEXT("prc_7_160x230mm"),             1600, 2300,   -1, -1, mm, env},
    {103, TEXT("PRC8Envelope"),                     TEXT("prc_8_120x309mm"),             1200, 3090,   -1, -1, mm, env},
    {104, TEXT("PRC9Envelope"),                     TEXT("prc_9_229x324mm"),             2290, 3240,   -1, -1, mm, env},
    {105, TEXT("PRC10Envelope"),                    TEXT("prc_10_324x458mm"),            3240, 4580,   -1, -1, mm, env},
    {106, TEXT("PRC16KRotated"),                    {},                                  2150, 1460,   -1, -1, mm},
    {107, TEXT("PRC32KRotated"),                    {},                                  1510,  970,   -1, -1, mm},
    {108, TEXT("PRC32KBigRotated"),                 {},                                  1510,  970,   -1, -1, mm},
    {109, TEXT("PRC1EnvelopeRotated"),              {},                                  1650, 1020,   -1, -1, mm, env},
    {110, TEXT("PRC2EnvelopeRotated"),              {},                                  1760, 1020,   -1, -1, mm, env},
    {111, TEXT("PRC3EnvelopeRotated"),              {},                                  1760, 1250,   -1, -1, mm, env},
    {112, TEXT("PRC4EnvelopeRotated"),              {},                                  2080, 1100,   -1, -1, mm, env},
    {113, TEXT("PRC5EnvelopeRotated"),              {},                                  2200, 1100,   -1, -1, mm, env},
    {114, TEXT("PRC6EnvelopeRotated"),              {},                                  2300, 1200,   -1, -1, mm, env},
    {115, TEXT("PRC7EnvelopeRotated"),              {},                                  2300, 1600,   -1, -1, mm, env},
    {116, TEXT("PRC8EnvelopeRotated"),              {},                                  3090, 1200,   -1, -1, mm, env},
    {117, TEXT("PRC9EnvelopeRotated"),              {},                                  3240, 2290,   -1, -1, mm, env},
    {118, TEXT("PRC10EnvelopeRotated"),             {},                                  4580, 3240,   -1, -1, mm, env},
    {119, {},                                       {},                                     0,    0,   -1, -1, in},
}};
// clang-format on
static_assert(std::ranges::all_of(PaperTable,
                                  [code = 0](const PaperTableRow& row) mutable { return row.code == code++; }));

SHORT PaperTableFindBySize(SHORT width, SHORT height) {
    return Find([=](const PaperTableRow& row) {
        return std::abs(row.width - width) <= kTolerance && std::abs(row.height - height) <= kTolerance;
    });
}

SHORT PaperTableFindBySelfDescribingName(const WCHAR* name) {
    return FindByName(name, &PaperTableRow::selfDescribingName);
}

SHORT PaperTableFindBySchemaName(const WCHAR* name) { return FindByName(name, &PaperTableRow::schemaName); }
