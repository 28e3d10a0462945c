/*
 * Checks how numbers and lengths are read from an edit field, shown in it and stepped by keys or a
 * spin control. Lengths are held in hundredths of a millimetre and appear as millimetres with one
 * decimal or inches with two. The fixture installs a printer, makes the comma the decimal sign and
 * opens a sheet for A3 paper; the tables of cases then work on the same edit field, one row after
 * another. The zoom limits need no page and are asked from a printer's configuration directly.
 */
#include "ui/framework/controls/number_edits.h"

#include "config/config_papers.h"
#include "ui/test_sheet.h"

using namespace platform;

namespace {

struct NumberEdits : testing::Test {
    NumberEdits() {
        machine.install(withTestPages(samplePrinter("QIR-900")));
        machine.setRegistry("[HKCU\\Control Panel\\International]\n\"sDecimal\"=\",\"");
        page = sheet.open([](SheetContext& context) { context.devmode->pub.dmPaperSize = DMPAPER_A3; }).pageWindow();
    }

    // The text is read back after the key, so a value left alone and one written anew look the
    // same unless their spelling differs, as "01" and "1" do.
    std::string afterKey(const char* typed, int key) {
        return user.paste(IDC_TEST_EDIT, typed).key(key).text(IDC_TEST_EDIT);
    }

    Machine machine;
    TestSheet sheet{{.table = kOnePlainPage}, "QIR-900"};
    User& user = sheet.user;
    Dialog page;
};

constexpr bool mm = true, inch = false;

}  // namespace

TEST_F(NumberEdits, ReadAnyTextAsALength) {
    const struct {
        const char* text;
        bool metric;
        LONG length;
    } rows[] = {
        {"8,50", inch, 21590}, {"210,5", mm, 21050}, {"210,59", mm, 21050}, {"-0,05", inch, -127},
        {" +12 x", mm, 1200},  {"12x", mm, 0},       {"12.5", mm, 1250},    {",x5", inch, 127},
        {"1, 5", inch, 2540},  {"-", mm, 0},         {"--1", mm, 0},        {"99999999999999999999", inch, 0x7FFFFFFF},
    };
    for (const auto& row : rows) {
        user.paste(IDC_TEST_EDIT, row.text);
        EXPECT_EQ(UiGetLengthEditValue(page, IDC_TEST_EDIT, row.metric), row.length) << row.text;
    }
    // A zero must lose its sign, or a field could show "-0,0".
    EXPECT_FALSE(UiParseLengthText(TEXT("-0.0"), TEXT("."), mm).negative);
    EXPECT_EQ(UiGetLengthEditValue(nullptr, IDC_TEST_EDIT, mm), -2);
}

// Decimals that do not fit are cut off, not rounded: 2159 is 21.59 mm and shows as 21,5. The sign
// has to survive a whole part of zero, as in -127, which is -0.05 inch.
TEST_F(NumberEdits, ShowLengthsInEitherUnit) {
    const struct {
        LONG length;
        bool metric;
        const char* text;
    } rows[] = {{21590, inch, "8,50"}, {2159, mm, "21,5"},     {-127, inch, "-0,05"},
                {-50, mm, "-0,5"},     {-2667, inch, "-1,05"}, {0, inch, "0,00"}};
    for (const auto& row : rows) {
        UiSetLengthEditValue(page, IDC_TEST_EDIT, row.length, row.metric);
        EXPECT_EQ(user.text(IDC_TEST_EDIT), row.text);
    }
}

// The arrows move by one step and the page keys by ten: signature pages go from 4 to 8 or to 44,
// as their step is 4. Results are held within the limits, even from 2147483647, where adding one
// would overflow. An angle that falls below zero lands on 359, not on 355 as modulo would give for
// 5 - 10. Home leads to a value of the field's own, 100 for zoom, which is not its minimum of 25.
TEST_F(NumberEdits, StepWholeNumbersWithKeys) {
    using enum NumberField;
    const struct {
        NumberField field;
        const char* typed;
        int key;
        const char* shown;
    } rows[] = {
        {copies, "1", VK_DOWN, "1"},           {copies, "1", VK_END, "9999"},
        {copies, "2147483647", VK_UP, "9999"}, {copies, "junk", VK_UP, "1"},
        {copies, "07", VK_LEFT, "07"},         {copies, "01", VK_DOWN, "01"},  // a value that stays is not written
        {angle, "5", VK_NEXT, "359"},                                          // only an angle goes round
        {adjustment, "5", VK_NEXT, "-5"},      {copies, "5", VK_NEXT, "1"},
        {signaturePages, "4", VK_UP, "8"},     {signaturePages, "4", VK_PRIOR, "44"},
        {zoom, "30", VK_NEXT, "25"},           {zoom, "30", VK_HOME, "100"},
        {darkness, "95", VK_PRIOR, "100"},     {angle, "0", VK_HOME, "45"},
    };
    for (const auto& row : rows) {
        UiMakeNumberEdit(page, IDC_TEST_EDIT, row.field);
        EXPECT_EQ(afterKey(row.typed, row.key), row.shown) << row.typed;
    }
}

TEST_F(NumberEdits, KeepTheirKeysFromTheEdit) {
    UiMakeNumberEdit(page, IDC_TEST_EDIT, NumberField::angle);
    afterKey("45", VK_HOME);
    // Home leaves 45 as it is, since that is the angle's home value. Had the edit also acted on
    // the key, the caret would be at the start and Backspace would delete nothing.
    EXPECT_EQ(user.key(VK_BACK).text(IDC_TEST_EDIT), "4") << "the caret has stayed at the end";
}

TEST(NumberLimits, OfZoomAreWiderForImages) {
    for (const auto& [language, least, most] :
         {std::tuple("application/postscript", 25, 400), {"image/tiff", 20, 500}}) {
        const SettingsPrinter press({.language = language});
        const NumberLimits zoom = UiGetNumberLimits(*press.configuration, NumberField::zoom);
        EXPECT_EQ(std::pair(zoom.minimum, zoom.maximum), std::pair(least, most));
        // The image scale shares the lower limit of the zoom, so both change with the printer's
        // language.
        EXPECT_EQ(UiGetNumberLimits(*press.configuration, NumberField::imageScale).minimum, least);
    }
}

TEST_F(NumberEdits, StepLengthsWithKeys) {
    using enum LengthField;
    const struct {
        LengthField field;
        bool metric;
        const char* typed;
        int key;
        const char* shown;
    } rows[] = {
        {position, mm, "0", VK_DOWN, "-0,1"},        {position, inch, "1", VK_PRIOR, "2,00"},
        {position, inch, "-9,5", VK_NEXT, "-10,00"}, {bindingShift, mm, "1", VK_END, "100,0"},
        {topMargin, mm, "50", VK_HOME, "4,2"},       {halftoneFrequency, inch, "1", VK_HOME, "60,0"},
        {halftoneAngle, inch, "45", VK_UP, "45,1"},
    };
    for (const auto& row : rows) {
        // The unit comes from the sheet's settings, so it is set before the edit is made for its
        // field.
        sheet.settings().priv.extension.metric = row.metric;
        UiMakeLengthEdit(page, IDC_TEST_EDIT, row.field);
        EXPECT_EQ(afterKey(row.typed, row.key), row.shown) << row.typed;
    }

    sheet.settings().priv.extension.metric = mm;
    sheet.settings().pub.dmOrientation = DMORIENT_LANDSCAPE;
    UiMakeLengthEdit(page, IDC_TEST_EDIT, topMargin);
    // The same margin field went to 4,2 in portrait; the least top margin depends on the
    // orientation.
    EXPECT_EQ(afterKey("1", VK_HOME), "6,0");
    UiMakeLengthEdit(page, IDC_TEST_EDIT, paperWidth);
    afterKey("1", VK_HOME);
    // The minimum is brought up to the next tenth of a millimetre, since the field shows one
    // decimal: 9525 would become 9530. Cutting it off would show a width below the limit.
    EXPECT_EQ(UiGetLengthEditValue(page, IDC_TEST_EDIT, mm),
              ConfigGetMinCustomPaperWidth(page.config()) / 10 * 10 + 10);
}

TEST_F(NumberEdits, SpinWithinTheirRange) {
    const auto number = [&](const char* typed, WORD code) {
        UiSpinIntEdit(user.paste(IDC_TEST_EDIT, typed).pageWindow(), code, IDC_TEST_EDIT, -5, 20);
        return user.text(IDC_TEST_EDIT);
    };
    EXPECT_EQ(number("0", SB_LINEDOWN), "-1");
    EXPECT_EQ(number("20", SB_LINEUP), "20");
    // The end of a scroll moves nothing but still pulls a typed value into the range.
    EXPECT_EQ(number("-70", SB_ENDSCROLL), "-5");

    // 9.95 mm are 0.3917 inch, 29.95 mm are 1.1791: the limits are shown rounded inwards.
    const auto inches = [&](const char* typed, WORD code) {
        // A step is 0.1 inch. From 1,1 it would reach 1.20, beyond the limit, so 1,17 is shown;
        // 1.18 inch would be 2997 and exceed 2995. Likewise 0.39 inch would be 990, below 995, so
        // the lower end is 0,40.
        UiSpinLengthEdit(user.paste(IDC_TEST_EDIT, typed).pageWindow(), code, IDC_TEST_EDIT, 995, 2995, inch);
        return user.text(IDC_TEST_EDIT);
    };
    EXPECT_EQ(inches("1", SB_LINEUP), "1,10");
    EXPECT_EQ(inches("1,1", SB_LINEUP), "1,17");
    EXPECT_EQ(inches("0,4", SB_LINEDOWN), "0,40");
}
