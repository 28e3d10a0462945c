#include "ui/pages/fonts/font_pair_dialog.h"

#include <algorithm>

#include "ids/fonts_page.h"
#include "ids/page_texts.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/framework/routing.h"

namespace {

ItemList SystemFonts(Dialog dialog) { return dialog.comboBox(IDC_PAIR_SYSTEM_FONTS); }
ItemList PrinterFonts(Dialog dialog) { return dialog.comboBox(IDC_PAIR_PRINTER_FONTS); }

void FontSubstitutionFillPrinterFonts(Dialog dialog, const WideText& systemFont) {
    PrinterFonts(dialog).clear();
    for (const WideText& name : PrinterFontsFor(systemFont, dialog.config(), dialog.sheet().screenFonts))
        PrinterFonts(dialog).add(name);
}

void OnSystemFontChosen(Dialog dialog) {
    const WideText systemFont = SystemFonts(dialog).selectedText();
    const ItemList printerFonts = PrinterFonts(dialog);
    FontSubstitutionFillPrinterFonts(dialog, systemFont);
    const bool canBeReplaced = !systemFont.empty() && printerFonts.count() > 0;
    if (!canBeReplaced) printerFonts.add(dialog.plainString(IDS_PAIR_NONE_FITS));
    printerFonts.select(std::max(printerFonts.findText(systemFont), 0));
    dialog.enable({IDC_PAIR_PRINTER_FONTS, IDC_PAIR_OK}, canBeReplaced);
    dialog.setDefaultButton(canBeReplaced ? IDC_PAIR_OK : IDC_PAIR_CANCEL);
}

void InitForNewPair(Dialog dialog) {
    dialog.setTitle(IDS_PAIR_NEW_TITLE);
    dialog.setText(IDC_PAIR_OK, IDS_BUTTON_ADD);
    dialog.offer({IDC_PAIR_SYSTEM_FONT_LABEL, IDC_PAIR_SYSTEM_FONT}, false);
    for (const ScreenFont& font : dialog.sheet().screenFonts)
        SystemFonts(dialog).add(font.name);
    SystemFonts(dialog).select(0);
    OnSystemFontChosen(dialog);
    PrinterFonts(dialog).select(0);
}

void InitForEditing(Dialog dialog, const FontPair& pair) {
    dialog.setTitle(IDS_PAIR_EDIT_TITLE);
    dialog.setText(IDC_PAIR_OK, IDS_BUTTON_OK);
    dialog.offer({IDC_PAIR_SYSTEM_FONTS_LABEL, IDC_PAIR_SYSTEM_FONTS}, false);
    dialog[IDC_PAIR_SYSTEM_FONT].setText(pair.systemFont);

    // The present font is always there to choose, so that OK alone changes nothing.
    const ItemList printerFonts = PrinterFonts(dialog);
    FontSubstitutionFillPrinterFonts(dialog, pair.systemFont);
    const int present = printerFonts.findText(pair.printerFont);
    printerFonts.select(present == ItemList::kNone ? printerFonts.add(pair.printerFont) : present);
    printerFonts.focus();
}

void FontSubstitutionEntryDialogInit(Dialog dialog) {
    dialog.setLabels({{IDC_PAIR_SYSTEM_FONTS_LABEL, IDS_PAIR_SYSTEM_FONT},
                      {IDC_PAIR_SYSTEM_FONT_LABEL, IDS_PAIR_SYSTEM_FONT},
                      {IDC_PAIR_PRINTER_FONTS_LABEL, IDS_PAIR_PRINTER_FONT}});
    dialog.setTexts({{IDC_PAIR_REPLACED_BY, IDS_PAIR_REPLACED_BY}, {IDC_PAIR_CANCEL, IDS_BUTTON_CANCEL}});
    const FontPair& pair = dialog.argument<FontPair>();
    if (pair.systemFont.empty())
        InitForNewPair(dialog);
    else
        InitForEditing(dialog, pair);
    UiCenterWindowInParent(dialog, kCentered, DialogTop::usual);
}

void OnOk(Dialog dialog) {
    FontPair& pair = dialog.argument<FontPair>();
    if (pair.systemFont.empty()) pair.systemFont = SystemFonts(dialog).selectedText();
    pair.printerFont = PrinterFonts(dialog).selectedText();
    dialog.end(kDialogAccepted);
}

bool FontSubstitutionEntryDialogCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    switch (LOWORD(wParam)) {
        case IDC_PAIR_SYSTEM_FONTS:
            if (HIWORD(wParam) == CBN_SELCHANGE) OnSystemFontChosen(dialog);
            return true;
        case IDC_PAIR_SYSTEM_FONT:
            PrinterFonts(dialog).focus();
            return true;
        case IDC_PAIR_OK:
            OnOk(dialog);
            return true;
    }
    return false;
}

INT_PTR CALLBACK FontSubstitutionEntryDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr DialogRouting routing = {.onInit = FontSubstitutionEntryDialogInit,
                                              .onCommand = FontSubstitutionEntryDialogCommand,
                                              .cancelButton = IDC_PAIR_CANCEL};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}

}  // namespace

std::optional<FontPair> AskForFontPair(Dialog page, FontPair pair) {
    if (RunModalDialog(page, IDD_FONT_PAIR, FontSubstitutionEntryDialogProc, &pair) != kDialogAccepted)
        return std::nullopt;
    return pair;
}
