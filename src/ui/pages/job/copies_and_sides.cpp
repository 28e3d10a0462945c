/*
 * Keeps the controls for copies, sets, print mode and booklet size in step with the settings
 * controller, and the copies with the DEVMODE as well. What the user clicks, types or spins goes
 * through UiSetFeatureWithMessage, whose result 0 means that the setting was taken. The handlers
 * for sets and print mode then show again what the controller has, so that a refused change
 * vanishes from the page. Init must run before Refresh, which moves the buttons that Init sets up.
 * Collation, separators and print mode also decide which media fields can be chosen, so their
 * handlers call into those.
 */
#include "ui/pages/job/copies_and_sides.h"

#include <algorithm>

#include "controller/facade/job_settings.h"
#include "controller/facade/settings_controller.h"
#include "driver/devmode/devmode_modes.h"
#include "ids/icons.h"
#include "ids/job_page.h"
#include "ids/page_texts.h"
#include "ids/strings.h"
#include "pal/decimal_text.h"
#include "ui/framework/controls/SettingButtons.h"
#include "ui/framework/controls/number_edits.h"
#include "ui/framework/message_dialog.h"
#include "ui/pages/job/media_fields.h"

namespace {

constexpr LONG kMostCopies = 99999;
constexpr LONG kMostBookletPages = 4000;

// In the order of Sides.
// clang-format off
constexpr IconChoice kPrintModes[] = {
    {IDC_JOB_SIMPLEX,             IDS_SIMPLEX,             IDI_SIMPLEX_ON,             IDI_SIMPLEX_OFF},
    {IDC_JOB_DUPLEX,              IDS_DUPLEX,              IDI_DUPLEX_ON,              IDI_DUPLEX_OFF},
    {IDC_JOB_TUMBLE,              IDS_TUMBLE,              IDI_TUMBLE_ON,              IDI_TUMBLE_OFF},
    {IDC_JOB_BLANK_INTERLEAVES,   IDS_BLANK_INTERLEAVES,   IDI_BLANK_INTERLEAVES_ON,   IDI_BLANK_INTERLEAVES_OFF},
    {IDC_JOB_PRINTED_INTERLEAVES, IDS_PRINTED_INTERLEAVES, IDI_PRINTED_INTERLEAVES_ON, IDI_PRINTED_INTERLEAVES_OFF},
    {IDC_JOB_BOOKLET,             IDS_BOOKLET,             IDI_BOOKLET_ON,             IDI_BOOKLET_OFF},
};
// clang-format on

struct PrintModeState {
    SettingButtons buttons;
};

SettingButtons& PrintModes(Dialog page) { return page.state<PrintModeState>().buttons; }

// Copies

// No lower limit applies while the user types: a job of 0 copies is printed once.
void StoreCopies(Dialog page) {
    const Control edit = page[IDC_JOB_COPIES];
    // Typing 123456 leaves 99999 in the edit. The number is read again below, so that what is
    // stored is what the user sees.
    if (edit.number() > kMostCopies) edit.retype(kMostCopies);
    const LONG copies = std::max<LONG>(edit.number(), 0);
    // dmCopies is a SHORT and ends at 32767, so it cannot hold 50000 copies. The controller gets
    // the full number, from which ShowCopies restores it.
    page.devmode().pub.dmCopies = DevmodeCopies(copies);
    UiSetFeatureWithMessage(page, Setting::copies, copies);
}

// The application's number counts, unless it only stands for a larger one.
void ShowCopies(Dialog page) {
    const SHORT inDevmode = page.devmode().pub.dmCopies;
    const bool standsForMore = inDevmode == kTooManyCopies && UiHasController();
    page[IDC_JOB_COPIES].setNumber(standsForMore ? UiGetFeature(Setting::copies) : inDevmode);
    // Showing also stores: the controller would otherwise keep its old number when the application
    // has put another in the DEVMODE.
    StoreCopies(page);
}

// Sets

// A booklet is always collated. Settings from elsewhere that say otherwise can be put right.
void MainJobPageEnableCollate(Dialog page) {
    const bool isCollated = UiGetFeature(Setting::collate) == 1;
    const bool isBooklet = UiGetFeature(Setting::sides) == Sides::booklet;
    page[IDC_JOB_COLLATE].check(isCollated);
    // The box is locked only while it is ticked. A booklet that arrives uncollated leaves it open,
    // and it locks once the user has ticked it.
    page[IDC_JOB_COLLATE].enable(!(isBooklet && isCollated));
}

// Also after a click, so that a box whose change was refused goes back.
void ShowSets(Dialog page) {
    MainJobPageEnableCollate(page);
    page[IDC_JOB_SEPARATORS].check(UiGetFeature(Setting::separator) == 1);
    page[IDC_JOB_PROOF_SET].check(UiGetFeature(Setting::proofSet) == 1);
}

// Separator sheets lie between collated sets, and go with them.
void OnCollate(Dialog page) {
    const bool collate = page[IDC_JOB_COLLATE].isChecked();
    // Separators stand in the way of uncollated sets. They are turned off first and the same
    // change is tried again; the other order would be refused once more.
    if (UiSetFeatureWithMessage(page, Setting::collate, collate) == IDS_CONFLICT_SEPARATORS_UNCOLLATED) {
        UiSetFeatureWithMessage(page, Setting::separator, false);
        UiSetFeatureWithMessage(page, Setting::collate, collate);
        // The separator field may be the one on show, and it is no longer offered without
        // separators.
        MainJobPageShowBodyField(page);
    }
    ShowSets(page);
}

void OnSeparators(Dialog page) {
    const bool isCollated = page[IDC_JOB_COLLATE].isChecked();
    if (!isCollated) UiShowMessageText(page, page.string(IDS_CONFLICT_SEPARATORS_UNCOLLATED));
    // Without collation this stores false, whatever the box says, and ShowSets then clears the
    // tick.
    UiSetFeatureWithMessage(page, Setting::separator, isCollated && page[IDC_JOB_SEPARATORS].isChecked());
    ShowSets(page);
    // Enables the separator field or disables it. If it was on show and has lost its separators,
    // the body's field takes its place.
    OfferMediaFields(page);
}

void OnProofSet(Dialog page) {
    UiSetFeatureWithMessage(page, Setting::proofSet, page[IDC_JOB_PROOF_SET].isChecked());
    ShowSets(page);
}

// Booklets

LONG BookletPagesOf(LONG number) { return std::clamp<LONG>(number, 1, kMostBookletPages); }

// Counts from the edit and not from the controller, so the sheets follow the typing even before
// the pages are stored.
void MainJobPageShowSheetCount(Dialog page) {
    const LONG sheets = BookletSheetsOf(page[IDC_JOB_BOOKLET_PAGES].number());
    page[IDC_JOB_BOOKLET_SHEETS].setText(page.string(IDS_JOB_BOOKLET_SHEETS) + TEXT(" ") + DecimalText(sheets));
}

// Brings a size from the settings into the range from 1 to 4000 for display, without storing it.
// The edit reports its new text with EN_CHANGE, which the page ignores while it is busy.
void ShowBookletPages(Dialog page) {
    page[IDC_JOB_BOOKLET_PAGES].setNumber(BookletPagesOf(UiGetFeature(Setting::bookletSize)));
    MainJobPageShowSheetCount(page);
}

void StoreBookletPages(Dialog page) {
    const Control edit = page[IDC_JOB_BOOKLET_PAGES];
    const LONG pages = BookletPagesOf(edit.number());
    // A typed 5000 becomes 4000 and a 0 becomes 1. A number within the range is left as the user
    // typed it.
    if (pages != edit.number()) edit.retype(pages);
    MainJobPageShowSheetCount(page);
    if (UiSetFeatureWithMessage(page, Setting::bookletSize, pages) != 0) ShowBookletPages(page);
}

// The print mode

void ShowPrintMode(Dialog page) {
    PrintModes(page).showValue(UiGetFeature(Setting::sides));
    // Goes by the mode that the buttons now show, so a refused change to a booklet does not open
    // these controls.
    page.enable(
        {IDC_JOB_BOOKLET_PAGES_LABEL, IDC_JOB_BOOKLET_PAGES, IDC_JOB_BOOKLET_PAGES_SPIN, IDC_JOB_BOOKLET_SHEETS},
        PrintModes(page).value() == Sides::booklet);
    ShowBookletPages(page);
    ShowSets(page);
}

// Stores a clicked mode with what follows from it. After a refusal none of that is done, and
// ShowPrintMode goes back to the stored mode.
void OnPrintMode(Dialog page, DWORD mode) {
    if (UiSetFeatureWithMessage(page, Setting::sides, mode) == 0) {
        if (mode == Sides::booklet) UiSetFeatureWithMessage(page, Setting::collate, true);
        // The buttons still show the mode that is being left, as ShowPrintMode moves them last.
        // From blank interleaves to duplex, the second test therefore finds transparencies and
        // shows the body's field, since the interleaves' field is no longer offered.
        if (Sides::AreTransparencies(mode))
            MainJobPageShowInterleafField(page);
        else if (Sides::AreTransparencies(PrintModes(page).value()))
            MainJobPageShowBodyField(page);
    }
    ShowPrintMode(page);
}

}  // namespace

// Rounds up, as a sheet that is partly used still counts. With 4 pages to a folded sheet, 5 pages
// give (5 + 3) / 4 = 2 sheets. Numbers below 1 count as one page, so the result is never 0.
LONG BookletSheetsOf(LONG pages) { return (BookletPagesOf(pages) + kPagesPerFoldedSheet - 1) / kPagesPerFoldedSheet; }

void InitCopiesAndSides(Dialog page) {
    page.setOwnTexts({IDC_JOB_COPIES_GROUP, IDC_JOB_PRINT_MODE_GROUP});
    page.setLabels({{IDC_JOB_COPIES_LABEL, IDS_COPIES}, {IDC_JOB_BOOKLET_PAGES_LABEL, IDS_JOB_BOOKLET_PAGES}});
    page.setTexts({{IDC_JOB_COLLATE, IDS_COLLATE},
                   {IDC_JOB_SEPARATORS, IDS_SEPARATOR_SHEETS},
                   {IDC_JOB_PROOF_SET, IDS_PROOF_SET}});
    PrintModes(page).init(page, IDC_JOB_PRINT_MODE_LABEL, IDS_PRINT_MODE, kPrintModes);
}

void RefreshCopiesAndSides(Dialog page) {
    ShowCopies(page);
    ShowPrintMode(page);
}

void OnCopiesAndSidesClick(Dialog page, int id) {
    if (id == IDC_JOB_COLLATE) OnCollate(page);
    if (id == IDC_JOB_SEPARATORS) OnSeparators(page);
    if (id == IDC_JOB_PROOF_SET) OnProofSet(page);
    if (const std::optional<DWORD> mode = PrintModes(page).valueOf(id)) OnPrintMode(page, *mode);
}

void OnCopiesAndSidesNotification(Dialog page, int id, WORD code) {
    if (id == IDC_JOB_COPIES) StoreCopies(page);
    if (id == IDC_JOB_BOOKLET_PAGES && code == EN_CHANGE) StoreBookletPages(page);
}

void OnCopiesAndSidesSpin(Dialog page, WORD code, int barId) {
    if (barId == IDC_JOB_COPIES_SPIN) {
        // Spinning starts at 1, though 0 may be typed.
        UiSpinIntEdit(page, code, IDC_JOB_COPIES, 1, kMostCopies);
        // Has to be called here: the page is busy during a spin and drops the edit's own
        // notification.
        StoreCopies(page);
    }
    if (barId == IDC_JOB_BOOKLET_PAGES_SPIN) {
        UiSpinIntEdit(page, code, IDC_JOB_BOOKLET_PAGES, 1, kMostBookletPages);
        StoreBookletPages(page);
    }
}
