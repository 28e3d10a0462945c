/*
 * Runs the radio buttons for the colour mode on a page and paints a small sample of the chosen
 * mode. Option n of the configuration belongs to the control IDC_COLOR_MODE_FIRST + n, so the ids
 * must be consecutive. The buttons themselves hold the choice: the preview reads it from them, and
 * they should be checked before it is drawn. Without a page the functions do nothing or report no
 * choice.
 */
#include "legacy/color/color_mode.h"

#include "config/config_color.h"
#include "drawing/gdi.h"
#include "drawing/geometry.h"
#include "ids/color_page.h"
#include "ids/legacy_controls.h"

namespace {

constexpr LONG kButtons = IDC_COLOR_MODE_LAST - IDC_COLOR_MODE_FIRST + 1;

Control Button(Dialog page, LONG option) { return page[IDC_COLOR_MODE_FIRST + option]; }
// With fewer options than buttons there is nothing to choose. Options beyond the last button are
// not offered.
bool HasChoice(Dialog page) { return ConfigGetColorOptionCount(page.config()) >= kButtons; }

void DrawBand(HDC dc, const RECT& band, COLORREF color) {
    // Pen and brush have the same colour, so that the band shows no outline.
    const OwnedPen pen(CreatePen(PS_SOLID, 1, color));
    const OwnedBrush brush(CreateSolidBrush(color));
    if (!pen || !brush) return;
    // Declared after the pen and the brush and thus destroyed before them: GDI objects must not be
    // deleted while they are selected.
    const SelectedObject selectedPen(dc, pen.get()), selectedBrush(dc, brush.get());
    DrawRectangle(dc, band);
}

}  // namespace

void ColorPageInitColorModeButtons(Dialog page) {
    if (!page) return;
    page.setOwnTexts({IDC_COLOR_MODE_GROUP});
    if (!HasChoice(page)) return page.setOwnTexts({IDC_COLOR_MODE_FIRST, IDC_COLOR_MODE_LAST});
    for (LONG option = 0; option < kButtons; ++option) {
        Button(page, option).setText(ConfigGetColorOptionDisplayName(page.config(), option));
        Button(page, option).enable(!ConfigIsColorOptionDisabled(page.config(), option));
    }
}

void ColorPageCheckColorMode(Dialog page, LONG option) {
    if (!page) return;
    // An option without a button, such as -1, is replaced by the configuration's default.
    if (option < 0 || option >= kButtons) option = ConfigGetColorDefaultOption(page.config());
    // A printer without a choice gets the last button, whatever the option.
    const int checked = HasChoice(page) ? IDC_COLOR_MODE_FIRST + option : IDC_COLOR_MODE_LAST;
    CheckRadioButton(page, IDC_COLOR_MODE_FIRST, IDC_COLOR_MODE_LAST, checked);
}

LONG ColorPageGetCheckedColorMode(Dialog page) {
    if (!page) return -1;
    for (LONG option = 0; option < std::min(kButtons, ConfigGetColorOptionCount(page.config())); ++option)
        if (Button(page, option).isChecked()) return option;
    return -1;
}

SHORT ColorPageGetColorModeValue(Dialog page) {
    const LONG option = ColorPageGetCheckedColorMode(page);
    // 0 is neither DMCOLOR_COLOR nor DMCOLOR_MONOCHROME; the preview draws it in grey.
    return option < 0 ? SHORT{0} : ConfigGetColorDevmodeValue(page.config(), option);
}

void PreviewDrawColorMode(Dialog page, HDC dc) {
    constexpr COLORREF kColors[] = {RGB(0xFF, 0, 0), RGB(0, 0x80, 0), RGB(0, 0, 0xFF)};
    constexpr COLORREF kGreys[] = {RGB(0xC0, 0xC0, 0xC0), RGB(0x80, 0x80, 0x80), RGB(0x40, 0x40, 0x40)};
    if (!page) return;
    const SavedDcState saved(dc);
    SetBkMode(dc, TRANSPARENT);
    SelectObject(dc, GetStockObject(WHITE_BRUSH));
    SelectObject(dc, GetStockObject(BLACK_PEN));
    const RECT frame = page[IDC_COLOR_SAMPLE].bounds();
    DrawRectangle(dc, frame);

    const RECT inside = Shrunk(frame, 1);
    // For a frame from 10 to 100 the inner edges are 40 and 70. The outer ones lie one unit
    // inside, so the bands leave the frame's line visible.
    const LONG third = frame.top + HeightOf(frame) / 3;
    const LONG edges[] = {inside.top, third, third + (frame.bottom - third) / 2, inside.bottom};
    // The reference can bind to either array because both have the same length.
    const auto& colors = ColorPageGetColorModeValue(page) == DMCOLOR_COLOR ? kColors : kGreys;
    for (size_t band = 0; band < std::size(colors); ++band)
        DrawBand(dc, {inside.left, edges[band], inside.right, edges[band + 1]}, colors[band]);
}
