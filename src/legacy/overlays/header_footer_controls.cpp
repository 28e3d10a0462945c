/*
 * Fills and reads the six field lists and the font controls of header and footer, working straight
 * on the page's devmode. A line's text is taken apart by TextToCombos, one part for each of its
 * three lists, and CombosToText builds it anew when one of these lists changes. The font dialog
 * works in pixels of the screen while the settings keep points, so sizes are converted on the way
 * in and out. InitHeaderFooterControls has to run first, since it fills the lists that later
 * commands read. The two comparisons at the end look only at settings, not at controls.
 */
#include "legacy/overlays/header_footer_controls.h"

#include <algorithm>
#include <array>
#include <tuple>

#include "config/config_language.h"
#include "drawing/geometry.h"
#include "driver/printing/header_footer.h"
#include "ids/header_footer_page.h"
#include "pal/lengths.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/controls/lists.h"
#include "ui/pages/previews/page_samples.h"

namespace {

// The colour swatch, IDC_HEADER_FONT_COLOR, is not among these; EnableHeaderFooterControls offers
// or withdraws it separately.
constexpr std::initializer_list<int> HeaderFooterControlList = {
    IDC_HEADER_GROUP,       IDC_HEADER_FONT,         IDC_HEADER_FONT_NAME,    IDC_HEADER_LABEL,
    IDC_HEADER_LEFT_LABEL,  IDC_HEADER_LEFT,         IDC_HEADER_CENTER_LABEL, IDC_HEADER_CENTER,
    IDC_HEADER_RIGHT_LABEL, IDC_HEADER_RIGHT,        IDC_FOOTER_LABEL,        IDC_FOOTER_LEFT_LABEL,
    IDC_FOOTER_LEFT,        IDC_FOOTER_CENTER_LABEL, IDC_FOOTER_CENTER,       IDC_FOOTER_RIGHT_LABEL,
    IDC_FOOTER_RIGHT};

// The texts. "^D||^P" has the date at the left, nothing in the centre, and the page number at the right.

// In the order of their items, after the first.
constexpr WideView kFieldLetters = TEXT("DTUPN");
// The last number of a row is its place, and the place less one is the index in kFieldLetters:
// item 4, the page, has the letter at index 3, 'P'. A new field needs a row here and a letter
// there at matching places.
constexpr ComboRow HeaderFooterFieldTable[] = {
    {kAlways, IDS_FIELD_NONE, 0}, {kAlways, IDS_FIELD_DATE, 1}, {kAlways, IDS_FIELD_TIME, 2},
    {kAlways, IDS_FIELD_USER, 3}, {kAlways, IDS_FIELD_PAGE, 4}, {kAlways, IDS_FIELD_DOCUMENT, 5},
};

// The lists stand from left to right, as their parts do in the text, and the member pointer lets
// the same code serve both header and footer.
constexpr struct Line {
    std::array<int, 3> combos;
    decltype(&DevmodeExtension::HeaderText) text;
} kLines[] = {
    {{IDC_HEADER_LEFT, IDC_HEADER_CENTER, IDC_HEADER_RIGHT}, &DevmodeExtension::HeaderText},
    {{IDC_FOOTER_LEFT, IDC_FOOTER_CENTER, IDC_FOOTER_RIGHT}, &DevmodeExtension::FooterText},
};

// Takes a field and its "|" off the text, and returns its item. A print ticket may have left any words there, which no
// item stands for.
int TakeField(WideView& text) {
    // An empty part is nothing but its "|". "^D||^P" gives 1 and leaves "|^P", then 0 and "^P",
    // then 4 and an empty text.
    if (TakePrefix(text, TEXT("|"))) return 0;
    const size_t letter = text.size() > 1 ? kFieldLetters.find(text[1]) : WideView::npos;
    // The minimum keeps this within a text of one character or none, for which the result is 0.
    text.remove_prefix(std::min<size_t>(text.size(), 2));
    TakePrefix(text, TEXT("|"));
    return letter == WideView::npos ? 0 : static_cast<int>(letter) + 1;
}

// TakeField shortens the view at each call, so the lists must be visited from left to right.
// Nothing is written back here: words that no item stands for show as the first item but stay in
// the settings.
void TextToCombos(Dialog page, const Line& line) {
    WideView text = FieldText(page.devmode().priv.extension.*line.text);
    for (const int combo : line.combos) {
        UiFillComboFromTable(page, combo, HeaderFooterFieldTable);
        page.comboBox(combo).select(TakeField(text));
    }
}

void CombosToText(Dialog page, const Line& line) {
    WideText text;
    for (const int combo : line.combos) {
        // Item 0 adds no letter, but the "|" after the first two lists is still written, so three
        // empty lists give "||".
        if (const int item = page.comboBox(combo).selection(); item > 0) text += {'^', kFieldLetters[item - 1]};
        if (combo != line.combos.back()) text += '|';
    }
    auto& field = page.devmode().priv.extension.*line.text;
    std::ranges::fill(field, WCHAR{});  // what stands after the text is compared too
    SetFieldText(field, text);
}

// As far as the field reaches.
template <size_t size>
std::array<WideView, 3> FirstThreeTexts(const WCHAR (&field)[size]) {
    std::array<WideView, 3> texts;
    size_t start = 0;
    for (WideView& text : texts) {
        text = BoundedText(field + start, size - start);
        // Steps over the text and its null: after the 6 characters of "^D||^P" the next text
        // starts at 7. A text that fills the field puts start at size, which leaves a length of 0
        // for the others.
        start = std::min(start + text.size() + 1, size);
    }
    return texts;
}

// The font

void ShowFont(Dialog page) {
    const DevmodeExtension& settings = page.devmode().priv.extension;
    const WideText face(FieldText(settings.hf_lfFaceName));
    WCHAR text[64];
    StringCchPrintfW(text, std::size(text), TEXT("%s, %d"), face.c_str(), LONG{settings.hf_lfHeight});
    page[IDC_HEADER_FONT_NAME].setText(text);
    // The swatch is drawn by its owner, so a new colour shows only after it is drawn again.
    InvalidateRect(page[IDC_HEADER_FONT_COLOR].window(), nullptr, TRUE);
}

// Halves are rounded up.
LONG Converted(LONG size, LONG toUnits, LONG fromUnits) { return (Proportion(size, 2 * toUnits, fromUnits) + 1) / 2; }

void StoreFont(DevmodeExtension& settings, const LOGFONTW& font, LONG pixelsPerInch) {
    SetFieldText(settings.hf_lfFaceName, FieldText(font.lfFaceName));
    // A negative lfHeight is a character height in pixels, so the sign is turned first: -12 at 96
    // pixels per inch gives 12 * 72 / 96 = 9 points.
    settings.hf_lfHeight = Converted(-font.lfHeight, kPointsPerInch, pixelsPerInch);
    settings.hf_lfWeight = font.lfWeight;
    settings.hf_lfItalic = font.lfItalic;
    settings.hf_lfUnderline = font.lfUnderline;
    settings.hf_lfStrikeOut = font.lfStrikeOut;
}

void AskForFont(Dialog page) {
    const DeviceContext display(CreateDCW(TEXT("DISPLAY"), nullptr, nullptr, nullptr));
    if (!display) return;
    const LONG pixelsPerInch = GetDeviceCaps(display.get(), LOGPIXELSX);
    DevmodeExtension& settings = page.devmode().priv.extension;
    LOGFONTW font = HeaderFooterFont(settings);
    // The way back from StoreFont: 9 points at 96 pixels per inch give -12. The minus stays
    // outside Converted, whose added one rounds correctly only for positive sizes.
    font.lfHeight = -Converted(settings.hf_lfHeight, pixelsPerInch, kPointsPerInch);
    CHOOSEFONTW request = {};
    request.lStructSize = sizeof request;
    request.hwndOwner = page;
    request.lpLogFont = &font;
    request.Flags = CF_SCREENFONTS | CF_INITTOLOGFONTSTRUCT | CF_EFFECTS | CF_LIMITSIZE | CF_NOSCRIPTSEL;
    request.rgbColors = settings.hf_rgbColor;
    // In points, and heeded because of CF_LIMITSIZE.
    request.nSizeMin = 4;
    request.nSizeMax = 72;
    // False on cancel too. The dialog has worked on font and request only, so the settings are
    // still as they were.
    if (!ChooseFontW(&request)) return;
    StoreFont(settings, font, pixelsPerInch);
    settings.hf_rgbColor = request.rgbColors;
    ShowFont(page);
}

}  // namespace

void InitHeaderFooterControls(Dialog page) {
    if (!CanPrintHeaderAndFooter(page.config())) return page.offer(HeaderFooterControlList, false);
    page.setOwnTexts({IDC_HEADER_GROUP, IDC_HEADER_LABEL, IDC_FOOTER_LABEL, IDC_HEADER_FONT});
    page.setOwnLabels({IDC_HEADER_LEFT_LABEL, IDC_HEADER_CENTER_LABEL, IDC_HEADER_RIGHT_LABEL, IDC_FOOTER_LEFT_LABEL,
                       IDC_FOOTER_CENTER_LABEL, IDC_FOOTER_RIGHT_LABEL});
    for (const Line& line : kLines)
        TextToCombos(page, line);
    ShowFont(page);
}

// The printer's configuration can overrule the caller's wish. The font's name and the swatch are
// withdrawn while not in use, not merely disabled.
void EnableHeaderFooterControls(Dialog page, bool enabled) {
    const bool isInUse = enabled && CanPrintHeaderAndFooter(page.config());
    page.enable(HeaderFooterControlList, isInUse);
    page.offer({IDC_HEADER_FONT_NAME, IDC_HEADER_FONT_COLOR}, isInUse);
}

// Only a choice rewrites a text: passing through its lists must not cost the words of a print ticket.
void OnHeaderFooterCommand(Dialog page, WPARAM command) {
    if (command == MAKEWPARAM(IDC_HEADER_FONT, BN_CLICKED)) return AskForFont(page);
    // The list that sent the command decides which text is rebuilt; the other line keeps its own,
    // whatever words it holds.
    for (const Line& line : kLines)
        if (HIWORD(command) == CBN_SELCHANGE && std::ranges::count(line.combos, LOWORD(command)))
            CombosToText(page, line);
}

void HeaderFooterPageDrawItem(Dialog page, const DRAWITEMSTRUCT& item) {
    constexpr RECT kSwatch = {0, 0, 25, 14};
    if (item.CtlID == IDC_HEADER_FONT_COLOR)
        PreviewFillRect(page, item.hDC, kSwatch, page.devmode().priv.extension.hf_rgbColor);
}

// CombosToText clears the rest of the field, so after a choice the second and third text are empty
// and count as a change if the saved ones were not.
bool HeaderFooterTextChanged(const DevmodeExtension& settings, const DevmodeExtension& saved) {
    return std::ranges::any_of(kLines, [&](const Line& line) {
        return FirstThreeTexts(settings.*line.text) != FirstThreeTexts(saved.*line.text);
    });
}

// The colour counts as part of the font here, though LOGFONTW has no place for it and AskForFont
// stores it separately.
bool HeaderFooterFontChanged(const DevmodeExtension& settings, const DevmodeExtension& saved) {
    const auto fontOf = [](const DevmodeExtension& of) {
        return std::tuple(FieldText(of.hf_lfFaceName), LONG{of.hf_lfHeight}, LONG{of.hf_lfWeight}, of.hf_lfItalic,
                          of.hf_lfUnderline, of.hf_lfStrikeOut, DWORD{of.hf_rgbColor});
    };
    return fontOf(settings) != fontOf(saved);
}
