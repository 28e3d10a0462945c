/*
 * Runs the controls for inserted pages: which sheets go in, at which page numbers, and before or
 * after those pages. The common lists are left to an ExtraSheets constant, while the page numbers
 * and the placement are handled here. Initialising, and each new choice, ends in
 * EnableInsertedPages(), which may itself reset the choice to none, so later steps read the choice
 * from the list again. Storing either writes the sheets, the placement and the numbers together or
 * removes the inserted pages altogether.
 */
#include "legacy/paper/inserted_pages.h"

#include <algorithm>

#include "config/config_language.h"
#include "config/config_media.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/devmode/page_numbers.h"
#include "ids/extra_settings.h"
#include "ids/legacy_controls.h"
#include "legacy/common/fields.h"
#include "legacy/media/media_controls.h"
#include "legacy/paper/extra_sheets.h"
#include "ui/framework/sheet_choices.h"

namespace {

// sInsertPages
namespace Inserts {
// These values are stored in sInsertPages, so their order must not change. The first has to stay
// 0, which ExtraSheets takes for "none".
enum : SHORT { none, blank, copy, copyDuplex, printed, printedDuplex };
// Copies go on the paper of the page they repeat. This replaces the default test in ExtraSheets,
// which asks for a different enumeration's value.
constexpr bool HasPagePaper(LONG choice) { return choice == copy || choice == copyDuplex; }
constexpr bool HasFixedPlacement(LONG choice) { return choice == printed || choice == printedDuplex; }
}  // namespace Inserts

constexpr ComboRow InsertPagesChoiceTable[] = {
    {kAlways, IDS_INSERTS_NONE, Inserts::none},       {kAlways, IDS_INSERTS_BLANK, Inserts::blank},
    {kAlways, IDS_INSERTS_COPY, Inserts::copy},       {kWithDuplex, IDS_INSERTS_COPY_DUPLEX, Inserts::copyDuplex},
    {kAlways, IDS_INSERTS_PRINTED, Inserts::printed}, {kWithDuplex, IDS_INSERTS_PRINTED_DUPLEX, Inserts::printedDuplex},
};

constexpr ExtraSheets kInsertedSheets = {
    .choice = {IDC_INSERTS_GROUP, IDC_EXTRA_INSERTS, &PrivateDevmode::sInsertPages, IDC_INSERTS_NO_INSERTS},
    .paper = {IDC_INSERTS_SIZE_LABEL, IDC_INSERTS_SIZE, &PrivateDevmode::sInsertPaper, IDC_INSERTS_NO_SIZE},
    .tray = {IDC_INSERTS_TRAY_LABEL, IDC_INSERTS_TRAY, &PrivateDevmode::sInsertPageBin, IDC_INSERTS_NO_TRAY},
    .mediaType = {IDC_INSERTS_TYPE_LABEL, IDC_INSERTS_TYPE, &PrivateDevmode::sInsertPageMediaIndex},
    .width = &PrivateDevmode::sInsertWidth,
    .length = &PrivateDevmode::sInsertLength,
    .choices = InsertPagesChoiceTable,
    .hasPagePaper = Inserts::HasPagePaper,
};

// The placement is the sign of sExceptionInfoOffset, which tells the render module where the page numbers are.
constexpr LONG kBefore = 1, kAfter = -1;
// The distance in bytes from the start of DevmodeExtension to the list of page numbers. It is
// multiplied by kBefore or kAfter, so it must not be 0, or the sign would be lost, and it must fit
// a SHORT.
constexpr LONG kPageNumbersOffset = offsetof(DevmodeExtension, insertedPages);
constexpr ComboRow InsertPlacementTable[] = {
    {kAlways, IDS_INSERTS_BEFORE, kBefore},
    {kAlways, IDS_INSERTS_AFTER, kAfter},
};

LONG Chosen(Dialog dialog) { return dialog.comboBox(IDC_EXTRA_INSERTS).selectedData(); }

void EnableInsertedPages(Dialog dialog) {
    const SheetContext& sheet = dialog.sheet();
    // Booklets and posters take no inserted pages: locking sets the choice to none, which disables
    // the fields below as well.
    kInsertedSheets.enable(dialog, SheetIsBookletOn(sheet) || IsPoster(sheet.devmode->priv));

    const bool hasInserts = Chosen(dialog) != Inserts::none;
    const bool isFixed = Inserts::HasFixedPlacement(Chosen(dialog));
    EnableField(dialog, IDC_INSERTS_PAGES_LABEL, IDC_INSERTS_PAGES, hasInserts);
    EnableField(dialog, IDC_INSERTS_PLACEMENT_LABEL, IDC_INSERTS_PLACEMENT, hasInserts && !isFixed);
    // The icon explains only a placement fixed by the choice. Without inserts the list is disabled
    // with no icon.
    dialog[IDC_INSERTS_NO_PLACEMENT].offer(isFixed);
}

WideText PageNumbersText(const DevmodeExtension& settings) {
    const SHORT* const first = settings.insertedPages;
    // A 0 ends the stored list. With 3, 7, 0 the text is made of 3 and 7, and whatever follows the
    // 0 is ignored. When there is no 0, the search stops after kMostPageNumbers entries.
    return FormatPageNumbers(std::vector<WORD>(first, std::find(first, first + kMostPageNumbers, 0)));
}

void StorePageNumbers(DevmodeExtension& settings, WideView text) {
    const std::vector<WORD> pages = TakePageNumbers(text);
    std::ranges::copy(pages, settings.insertedPages);
    if (pages.size() < kMostPageNumbers || text.empty()) settings.insertedPages[pages.size()] = 0;
}

}  // namespace

void InitInsertedPages(Dialog dialog) {
    const PrivateDevmode& settings = dialog.devmode().priv;
    dialog.setOwnLabels({IDC_INSERTS_PAGES_LABEL, IDC_INSERTS_PLACEMENT_LABEL});
    // Without the duplex bit the two duplex choices are left out of the list.
    kInsertedSheets.init(dialog, ConfigHasDuplexFeature(dialog.config()) ? kWithDuplex : 0);
    UiFillComboFromTable(dialog, IDC_INSERTS_PLACEMENT, InsertPlacementTable);
    // Only the sign counts here. An offset of 0, where nothing was stored, shows as "after".
    dialog.comboBox(IDC_INSERTS_PLACEMENT).selectData(settings.sExceptionInfoOffset > 0 ? kBefore : kAfter);
    EnableInsertedPages(dialog);
    // The choice is read again because EnableInsertedPages() may just have set it to none. In that
    // case the stored numbers are not shown.
    if (Chosen(dialog) != Inserts::none) dialog[IDC_INSERTS_PAGES].setText(PageNumbersText(settings.extension));
}

void HideInsertedPages(Dialog dialog) {
    dialog.offer({IDC_INSERTS_GROUP, IDC_EXTRA_INSERTS, IDC_INSERTS_PAGES_LABEL, IDC_INSERTS_PAGES,
                  IDC_INSERTS_PLACEMENT_LABEL, IDC_INSERTS_PLACEMENT, IDC_INSERTS_SIZE_LABEL, IDC_INSERTS_SIZE,
                  IDC_INSERTS_TRAY_LABEL, IDC_INSERTS_TRAY, IDC_INSERTS_TYPE_LABEL, IDC_INSERTS_TYPE},
                 false);
}

void OnInsertedPagesChosen(Dialog dialog) {
    // Printed sheets have a fixed place, before the page. It is selected here because
    // EnableInsertedPages() only disables the list and would leave "after" standing.
    if (Inserts::HasFixedPlacement(Chosen(dialog))) dialog.comboBox(IDC_INSERTS_PLACEMENT).selectData(kBefore);
    EnableInsertedPages(dialog);
}

void StoreInsertedPages(Dialog dialog) {
    PrivateDevmode& settings = dialog.devmode().priv;
    const WideText pages = dialog[IDC_INSERTS_PAGES].text();
    // Sheets without page numbers have no place to go, so an empty edit counts as no inserts,
    // whatever the choice says.
    if (pages.empty() || Chosen(dialog) == Inserts::none) {
        RemoveInsertedPages(settings, dialog.config());
        return;
    }
    kInsertedSheets.store(dialog);
    const LONG placement = dialog.comboBox(IDC_INSERTS_PLACEMENT).selectedData();
    // With an offset of n, "before" stores n and "after" stores -n. InitInsertedPages() reads the
    // sign back.
    settings.sExceptionInfoOffset = static_cast<SHORT>(kPageNumbersOffset * placement);
    StorePageNumbers(settings.extension, pages);
}
