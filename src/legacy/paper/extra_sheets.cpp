/*
 * Fills, enables, reads and compares the four dependent lists that an ExtraSheets constant
 * describes, reaching the settings through its member pointers, so one body of code serves several
 * kinds of sheets. The dialog's controls hold the user's choice until store() copies it into the
 * private devmode. The choice list governs the rest: enable() reads it and resets or disables the
 * paper, tray and media type accordingly. It therefore has to run after the lists are filled or
 * the choice changes, and before store(), which takes the selections as it finds them.
 */
#include "legacy/paper/extra_sheets.h"

#include "config/config_language.h"
#include "config/config_media.h"
#include "config/paper_dimensions.h"
#include "driver/devmode/devmode_fields.h"
#include "legacy/common/fields.h"
#include "legacy/common/paper_lists.h"

namespace {

// A list that does not count is disabled without an explanation. One that counts but is locked is
// disabled too, and its icon appears. A lockIcon of 0 means that the list has none.
void EnableList(Dialog dialog, const ExtraSheets::List& list, bool counts, bool locked) {
    EnableField(dialog, list.label, list.combo, counts && !locked);
    if (list.lockIcon) dialog[list.lockIcon].offer(counts && locked);
}

}  // namespace

void ExtraSheets::fillLists(Dialog dialog) const {
    FillSheetPapers(dialog, paper.combo, paper.label);
    PageFillInputTrayCombo(dialog, tray.combo, tray.label, commandTrays);
    PageFillMediaTypeCombo(dialog, mediaType.combo, mediaType.label);
}

void ExtraSheets::init(Dialog dialog, DWORD choiceFilter) const {
    dialog.setOwnTexts({choice.label});
    UiFillComboFromTable(dialog, choice.combo, choices, choiceFilter);
    fillLists(dialog);

    const PrivateDevmode& settings = dialog.devmode().priv;
    dialog.comboBox(choice.combo).selectData(settings.*choice.field);
    SelectStandardPaper(dialog, paper.combo, settings.*paper.field);
    SelectTrayByBinId(dialog, tray.combo, settings.*tray.field);
    SelectMediaType(dialog, mediaType.combo, settings.*mediaType.field);
}

void ExtraSheets::refill(Dialog dialog) const {
    const ItemList papers = dialog.comboBox(paper.combo);
    const ItemList types = dialog.comboBox(mediaType.combo);
    // The selections are read before fillLists() rebuilds the lists they come from. Reading them
    // later would give whatever the refilled lists select.
    const LONG formerPaper = papers.selectedData();
    const LONG formerTray = PageGetSelectedTray(dialog, tray.combo);
    const LONG formerType = types.selectedData();
    fillLists(dialog);

    const PrinterConfiguration& configuration = dialog.config();
    papers.selectData(formerPaper);
    if (!SelectTray(dialog, tray.combo, formerTray))
        SelectTray(dialog, tray.combo, ConfigGetInputBinDefaultOption(configuration));
    if (types.selectData(formerType) == ItemList::kNone)
        types.selectData(ConfigGetMediaTypeDefaultOption(configuration));
}

void ExtraSheets::enable(Dialog dialog, bool locked) const {
    const PrinterConfiguration& configuration = dialog.config();
    // Selecting "none" before the choice is read lets the rest of the method treat locked sheets
    // like sheets the user has turned off.
    if (locked) dialog.comboBox(choice.combo).selectData(ExtraSheet::none);
    const LONG chosen = dialog.comboBox(choice.combo).selectedData();
    const bool hasSheets = chosen != ExtraSheet::none;

    if (!hasSheets || hasPagePaper(chosen)) dialog.comboBox(paper.combo).selectData(kPagePaper);
    if (!hasSheets) {
        SelectTray(dialog, tray.combo, ConfigGetInputBinDefaultOption(configuration));
        dialog.comboBox(mediaType.combo).selectData(ConfigGetMediaTypeDefaultOption(configuration));
    }

    EnableList(dialog, choice, true, locked);
    // A choice that takes the page's paper counts but leaves nothing to choose, so it locks the
    // paper list. Without sheets the list is only disabled, even if hasPagePaper() were true.
    EnableList(dialog, paper, hasSheets, hasPagePaper(chosen));
    EnableList(dialog, tray, hasSheets, ConfigHasNoTraySwitch(configuration));
    EnableList(dialog, mediaType, hasSheets, false);
}

void ExtraSheets::store(Dialog dialog, PrivateDevmode& settings) const {
    const PrinterConfiguration& configuration = dialog.config();
    settings.*choice.field = static_cast<SHORT>(dialog.comboBox(choice.combo).selectedData());
    settings.*paper.field = SelectedStandardPaperId(dialog, paper.combo);
    // The size is looked up from the paper field just written, so that the paper, width and length
    // agree.
    const PaperDimensions size = GetPaperDimensions(configuration, settings.*paper.field);
    settings.*width = static_cast<SHORT>(size.width);
    settings.*length = static_cast<SHORT>(size.length);
    // Where the printer has no trays or media types, the fields keep their former values.
    if (HasTrays(configuration)) settings.*tray.field = SelectedBinId(dialog, tray.combo);
    if (HasMediaTypes(configuration)) settings.*mediaType.field = SelectedMediaTypeValue(dialog, mediaType.combo);
}

void ExtraSheets::store(Dialog dialog) const { store(dialog, dialog.devmode().priv); }

bool ExtraSheets::differ(Dialog dialog) const {
    // The selections are stored into a copy, so comparing leaves the sheet's settings untouched.
    PrivateDevmode shown = dialog.devmode().priv;
    store(dialog, shown);
    return differ(dialog.config(), shown, dialog.devmode().priv);
}

bool ExtraSheets::differ(const PrinterConfiguration& configuration, const PrivateDevmode& one,
                         const PrivateDevmode& other) const {
    const auto differs = [&](const List& list) { return one.*list.field != other.*list.field; };
    if (differs(choice)) return true;
    // The choices are equal here, so both are "none", and leftover papers, trays or types are no
    // difference.
    if (one.*choice.field == ExtraSheet::none) return false;
    return differs(paper) || (HasTrays(configuration) && differs(tray)) ||
           (HasMediaTypes(configuration) && differs(mediaType));
}
