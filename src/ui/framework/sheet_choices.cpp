/*
 * Lets one page react to choices on another that are not yet stored in the settings. Most queries
 * hand SheetGetChoice a slot, a control and the value from the DEVMODE to fall back on. The radio
 * button queries instead call a function that the page has put into its slot's features, and
 * return a fixed value if there is no window or no such function.
 */
#include "ui/framework/sheet_choices.h"

#include "config/config_language.h"
#include "config/config_media.h"
#include "ids/legacy_controls.h"

namespace {

SHORT CheckedValue(const PageSlot& page, SHORT none) {
    return page.hwnd && page.features.checkedValue ? page.features.checkedValue(page.hwnd) : none;
}

}  // namespace

bool SheetIsBookletOn(const SheetContext& sheet) {
    // The settings keep the booklet in a field of its own, the media page as entry 99 of its list.
    // This maps the field to the list's value; 1 merely stands for something other than 99.
    // Without the duplex feature the stored field does not count.
    const bool inSettings = ConfigHasDuplexFeature(*sheet.config) && sheet.devmode->priv.sBookletPrint;
    return SheetGetChoice(sheet, Slot::media, IDC_MEDIA_PAGES_PER_SHEET, inSettings ? kBookletLayout : 1) ==
           kBookletLayout;
}

bool SheetIsNupOn(const SheetContext& sheet) {
    const LONG inSettings = static_cast<LONG>(sheet.devmode->priv.PagesPerSheet);
    // An active media page with the booklet entry also passes, because 99 is at least 2. From the
    // settings, only PagesPerSheet decides.
    return SheetGetChoice(sheet, Slot::media, IDC_MEDIA_PAGES_PER_SHEET, inSettings) >= 2;
}

bool SheetHasCoversOrInserts(const SheetContext& sheet) {
    const PrivateDevmode& settings = sheet.devmode->priv;
    return SheetGetChoice(sheet, Slot::paper, IDC_PAPER_FRONT_COVER, settings.sFrontCover) != 0 ||
           SheetGetChoice(sheet, Slot::paper, IDC_PAPER_BACK_COVER, settings.sBackCover) != 0 ||
           SheetGetChoice(sheet, Slot::paperOptions, IDC_OPTIONS_SEPARATORS, settings.sSeparators) != 0 ||
           SheetGetChoice(sheet, Slot::extraSettings, IDC_EXTRA_INSERTS, settings.sInsertPages) != 0;
}

// Only for plain images does the colour page offer resolutions.
DWORD SheetGetResolution(const SheetContext& sheet) {
    const PageSlot& page = sheet.slot(Slot::color);
    if (!page.active || !ConfigIsPlainImageOutput(*sheet.config)) return sheet.devmode->priv.ulResolution;
    // The list's data is the configuration's own value; the lookup turns it into the kind that
    // ulResolution holds.
    return ConfigLookupResolutionWindowsValue(*sheet.config, UiGetComboSelectedData(page.hwnd, IDC_COLOR_RESOLUTION));
}

LONG SheetGetCheckedOption(const SheetContext& sheet, Slot slot) {
    const PageSlot& page = sheet.slot(slot);
    return page.hwnd && page.features.checkedButton ? page.features.checkedButton(page.hwnd) : -1;
}

SHORT SheetGetCheckedDuplex(const SheetContext& sheet) { return CheckedValue(sheet.slot(Slot::media), DMDUP_SIMPLEX); }
SHORT SheetGetCheckedColor(const SheetContext& sheet) { return CheckedValue(sheet.slot(Slot::color), 0); }
