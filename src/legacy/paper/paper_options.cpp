/*
 * Fills a modal dialog from the sheet's settings and writes the controls back once OK is clicked
 * and the margins are accepted. Until then the lists act on each other directly: the chosen
 * resolution decides which halftones are listed, and the chosen poster decides whether separators
 * can be had. A table with a predicate for each row lays out the output group for the printer, and
 * the same predicates decide what is stored. Storing has a fixed order, because a refused margin
 * must stop the rest and the halftone's details are looked up from the resolution stored just
 * before.
 */
#include "legacy/paper/paper_options.h"

#include "config/config_language.h"
#include "ids/dialogs.h"
#include "ids/legacy_controls.h"
#include "ids/paper_page.h"
#include "ids/ticket_texts.h"
#include "legacy/common/fields.h"
#include "legacy/common/help_icons.h"
#include "legacy/common/resolution.h"
#include "legacy/paper/margins.h"
#include "ui/framework/routing.h"
#include "ui/framework/sheet_choices.h"

namespace {

constexpr int kHelpIcons[] = {IDC_OPTIONS_NO_SEPARATORS,     IDC_OPTIONS_NO_SEPARATOR_SIZE,
                              IDC_OPTIONS_NO_SEPARATOR_TRAY, IDC_OPTIONS_NO_POSTER,
                              IDC_OPTIONS_NO_USER_MARGINS,   IDC_OPTIONS_NO_USER_MARGINS_IN_BOOKLET,
                              IDC_OPTIONS_NO_SHIFT,          IDC_OPTIONS_NO_BOOKLET_MARGINS};

constexpr ComboRow SeparatorChoiceTable[] = {
    {kAlways, IDS_PT_NO_INTERLEAVES, ExtraSheet::none},
    {kAlways, IDS_PT_BLANK_INTERLEAVES, ExtraSheet::blank},
    {kAlways, IDS_PT_DUPLICATE_INTERLEAVES, ExtraSheet::printed},
};

// The numbers are the render module's.
constexpr DWORD kResolutionHasCell = 0x80000000;
// StoreHalftone tests for this value too: this choice alone needs the resolution's halftone
// dimension and offset in the settings as well.
constexpr LONG kHalftoneOfResolution = 2;
constexpr ComboRow HalftoneChoiceTable[] = {
    {kAlways, IDS_HALFTONE_PRINTER, 0},
    {kAlways, IDS_HALFTONE_PATTERN_1, 4},
    {kAlways, IDS_HALFTONE_PATTERN_2, 1},
    {kAlways, IDS_HALFTONE_PATTERN_3, 3},
    {kResolutionHasCell, IDS_HALFTONE_OWN_CELL, kHalftoneOfResolution},
};

// Sheets along each side of the poster.
constexpr LONG kNoPoster = 0;
constexpr ComboRow PosterChoiceTable[] = {
    {kAlways, IDS_POSTER_NONE, kNoPoster},
    {kAlways, IDS_POSTER_2, 2},
    {kAlways, IDS_POSTER_3, 3},
    {kAlways, IDS_POSTER_4, 4},
    {kAlways, IDS_POSTER_5, 5},
};

// What the output group offers for a printer. Other printers have mirror and negative in their PostScript options, or
// other meanings for these bits.

bool OffersPoster(const PrinterConfiguration& configuration) {
    return ConfigIsImageOutput(configuration) || ConfigIsXpsPipeline(configuration);
}
bool OffersNegative(const PrinterConfiguration& configuration) { return ConfigIsXpsOutput(configuration); }
// An image printer in the XPS pipeline whose output is not XPS gets the poster list but no mirror
// box; an image printer outside that pipeline gets both.
bool OffersMirror(const PrinterConfiguration& configuration) {
    return ConfigIsXpsOutput(configuration) ||
           (ConfigIsImageOutput(configuration) && !ConfigIsXpsPipeline(configuration));
}

// One row of the output group, listed from top to bottom. A label or icon of 0 means that the row
// has none. StoreOutput and Store test the same predicates, so a new row needs its own test there
// too, or a hidden control would be written to the settings.
constexpr struct OutputRow {
    bool (*isOffered)(const PrinterConfiguration&);
    int field;
    int label = 0;
    int icon = 0;
} kOutputRows[] = {
    {OffersResolution, IDC_OPTIONS_RESOLUTION, IDC_OPTIONS_RESOLUTION_LABEL},
    {HasHalftones, IDC_OPTIONS_HALFTONE, IDC_OPTIONS_HALFTONE_LABEL},
    {OffersPoster, IDC_OPTIONS_POSTER, IDC_OPTIONS_POSTER_LABEL, IDC_OPTIONS_NO_POSTER},
    {OffersBlackText, IDC_OPTIONS_BLACK_TEXT},
    {OffersMirror, IDC_OPTIONS_MIRROR},
    {OffersNegative, IDC_OPTIONS_NEGATIVE},
};

// The template has them all in the first row. They are spaced like the separators' lists beside them.
void ArrangeOutputRows(Dialog dialog) {
    // Measured between two controls of the dialog as it was laid out, so the rows keep in step
    // with the lists beside them.
    const LONG spacing = dialog[IDC_OPTIONS_SEPARATOR_SIZE].bounds().top - dialog[IDC_OPTIONS_SEPARATORS].bounds().top;
    LONG down = 0;
    for (const OutputRow& row : kOutputRows) {
        const bool offered = row.isOffered(dialog.config());
        for (const int id : {row.field, row.label, row.icon}) {
            // The move is relative to where the control stands, so this function may run just once
            // for a dialog.
            dialog[id].moveBy(0, down);
            if (!offered) dialog[id].offer(false);
        }
        // This has to come after InitPoster, which sets the enabled state of the poster list by
        // its own rule.
        if (dialog.sheet().noPermission) dialog[row.field].enable(false);
        // A row that is not offered takes no space. Without resolution and halftone, for example,
        // the poster list is still at 0 and fills the first row, and the next offered row goes one
        // spacing below it.
        if (offered) down += spacing;
    }
}

// Rebuilds the list for the resolution now chosen in the dialog, not the stored one, as the last
// row is there only if that resolution has a halftone cell. The resolution list must therefore be
// filled and selected before the call.
void FillHalftones(Dialog dialog, LONG selected) {
    const LONG resolution = dialog.comboBox(IDC_OPTIONS_RESOLUTION).selectedData();
    const bool hasCell = ConfigGetResolutionHalftoneDim(dialog.config(), resolution) != 0;
    UiFillComboFromTable(dialog, IDC_OPTIONS_HALFTONE, HalftoneChoiceTable, hasCell ? kResolutionHasCell : 0);
    dialog.comboBox(IDC_OPTIONS_HALFTONE).selectData(selected);
}

// Separators count here as the settings have them, not as the list shows them.
void InitPoster(Dialog dialog) {
    const SheetContext& sheet = dialog.sheet();
    const bool locked = SheetIsBookletOn(sheet) || SheetHasCoversOrInserts(sheet) || SheetIsNupOn(sheet);
    // A stored poster that does not count is shown as none. With a growth of 3 and several pages
    // on a sheet, the list shows 0, and OK then stores that 0 if the printer offers posters.
    const bool counts = OffersPoster(dialog.config()) && !locked;
    UiFillComboFromTable(dialog, IDC_OPTIONS_POSTER, PosterChoiceTable);
    dialog.comboBox(IDC_OPTIONS_POSTER).selectData(counts ? sheet.devmode->priv.sPosterGrowth : kNoPoster);
    EnableField(dialog, IDC_OPTIONS_POSTER_LABEL, IDC_OPTIONS_POSTER, !locked);
    dialog[IDC_OPTIONS_NO_POSTER].offer(locked);
}

void MoreOptionsEnableSeparators(Dialog dialog) {
    // Taken from the list rather than the settings, so that a poster chosen a moment ago rules out
    // the separators before OK is clicked.
    const bool isPoster = dialog.comboBox(IDC_OPTIONS_POSTER).selectedData() != kNoPoster;
    kSeparators.enable(dialog, isPoster || SheetIsBookletOn(dialog.sheet()));
}

void InitOutput(Dialog dialog) {
    const PrivateDevmode& settings = dialog.devmode().priv;
    dialog.setOwnTexts({IDC_OPTIONS_OUTPUT_GROUP, IDC_OPTIONS_BLACK_TEXT, IDC_OPTIONS_MIRROR, IDC_OPTIONS_NEGATIVE});
    dialog.setOwnLabels({IDC_OPTIONS_HALFTONE_LABEL, IDC_OPTIONS_POSTER_LABEL});
    // The resolution comes first because FillHalftones reads its selection.
    PageFillResolutionCombo(dialog, IDC_OPTIONS_RESOLUTION, IDC_OPTIONS_RESOLUTION_LABEL);
    dialog.comboBox(IDC_OPTIONS_RESOLUTION).selectData(settings.extension.sResolution);
    FillHalftones(dialog, static_cast<LONG>(settings.ulHalftone));
    InitPoster(dialog);
    dialog[IDC_OPTIONS_BLACK_TEXT].check(settings.sBlackText);
    dialog[IDC_OPTIONS_MIRROR].check((settings.ulLanguageFeatures & LanguageFeature::mirror) != 0);
    dialog[IDC_OPTIONS_NEGATIVE].check((settings.ulLanguageFeatures & LanguageFeature::negative) != 0);
    ArrangeOutputRows(dialog);
}

void StoreHalftone(Dialog dialog) {
    PrivateDevmode& settings = dialog.devmode().priv;
    const LONG halftone = dialog.comboBox(IDC_OPTIONS_HALFTONE).selectedData();
    // The stored resolution, so StoreResolution must have run before; otherwise the dimension and
    // offset below would belong to the previous one.
    const LONG resolution = settings.extension.sResolution;
    const bool usesCell = halftone == kHalftoneOfResolution;
    settings.ulHalftone = halftone;
    // Any other halftone clears both values. Choosing pattern 1, for instance, stores 4 with a
    // dimension and offset of 0, and nothing is left over from an earlier resolution.
    settings.ulHalftoneDim = usesCell ? ConfigGetResolutionHalftoneDim(dialog.config(), resolution) : 0;
    settings.ulHalftoneOffset = usesCell ? ConfigGetResolutionHalftoneOffset(dialog.config(), resolution) : 0;
}

// All but the resolution.
void StoreOutput(Dialog dialog) {
    const PrinterConfiguration& configuration = dialog.config();
    PrivateDevmode& settings = dialog.devmode().priv;
    // What the printer is not offered stays as it was. This matters most for mirror and negative,
    // whose bits may have been set in the PostScript options and would be cleared here by an
    // unchecked hidden box.
    if (HasHalftones(configuration)) StoreHalftone(dialog);
    if (OffersPoster(configuration))
        settings.sPosterGrowth = static_cast<SHORT>(dialog.comboBox(IDC_OPTIONS_POSTER).selectedData());
    if (OffersBlackText(configuration)) settings.sBlackText = dialog[IDC_OPTIONS_BLACK_TEXT].isChecked();
    if (OffersMirror(configuration))
        SetFlag(settings.ulLanguageFeatures, LanguageFeature::mirror, dialog[IDC_OPTIONS_MIRROR].isChecked());
    if (OffersNegative(configuration))
        SetFlag(settings.ulLanguageFeatures, LanguageFeature::negative, dialog[IDC_OPTIONS_NEGATIVE].isChecked());
}

// False when a margin is refused. The resolution is then not stored either, so that the user can still cancel.
[[nodiscard]] bool Store(Dialog dialog) {
    const PrinterConfiguration& configuration = dialog.config();
    DriverDevmode& settings = dialog.devmode();
    // Here -1 stands for a printer without a resolution list; the margins are then checked with
    // the resolution already in the settings.
    const LONG option = OffersResolution(configuration) ? dialog.comboBox(IDC_OPTIONS_RESOLUTION).selectedData() : -1;
    const DWORD resolution =
        option < 0 ? settings.priv.ulResolution : ConfigGetResolutionWindowsValue(configuration, option);
    // The new resolution is handed over because the settings still hold the old one at this point.
    if (!StoreMargins(dialog, resolution)) return false;
    // Goes before StoreOutput, whose halftone part reads the resolution back from the settings.
    StoreResolution(settings, configuration, option);
    kSeparators.store(dialog);
    StoreOutput(dialog);
    return true;
}

void MoreOptionsDlgInit(Dialog dialog) {
    // Goes first, since the later steps bring back the icons that apply.
    HideHelpIcons(dialog, kHelpIcons);
    dialog.setTitle(IDS_OPTIONS_TITLE);
    dialog.setTexts({{IDC_OPTIONS_OK, IDS_OK}, {IDC_CANCEL, IDS_CANCEL}});
    InitOutput(dialog);
    kSeparators.init(dialog);
    // Needs the poster list from InitOutput and the separators' own lists, so it follows both.
    MoreOptionsEnableSeparators(dialog);
    InitMargins(dialog);
    dialog.centerOnSheet();
}

bool MoreOptionsDlgCommand(Dialog dialog, WPARAM wParam, LPARAM) {
    switch (wParam) {
        case MAKEWPARAM(IDC_OPTIONS_OK, BN_CLICKED):
            // A refused margin leaves the dialog open with the user's entries still in the
            // controls.
            if (!Store(dialog)) break;
            dialog.end(TRUE);
            return true;
        case MAKEWPARAM(IDC_OPTIONS_RESOLUTION, CBN_SELCHANGE):
            // The halftone chosen so far is read before the list is rebuilt and then selected
            // again.
            FillHalftones(dialog, dialog.comboBox(IDC_OPTIONS_HALFTONE).selectedData());
            break;
        case MAKEWPARAM(IDC_OPTIONS_SEPARATORS, CBN_SELCHANGE):
        case MAKEWPARAM(IDC_OPTIONS_POSTER, CBN_SELCHANGE):
            MoreOptionsEnableSeparators(dialog);
            break;
        default:
            OnMarginCommand(dialog, wParam);
    }
    // Reached after each command handled here except an OK that has closed the dialog.
    for (const int icon : {IDC_OPTIONS_NO_SEPARATORS, IDC_OPTIONS_NO_SEPARATOR_SIZE, IDC_OPTIONS_NO_SEPARATOR_TRAY,
                           IDC_OPTIONS_NO_POSTER})
        PageRedrawIfEnabled(dialog.sheet(), Slot::paperOptions, icon);
    return false;
}

}  // namespace

// Plain images have theirs on the colour page.
bool OffersResolution(const PrinterConfiguration& configuration) { return !ConfigIsPlainImageOutput(configuration); }

bool OffersBlackText(const PrinterConfiguration& configuration) {
    return ConfigIsNonImageOutput(configuration) && !ConfigIsXpsPipeline(configuration);
}

// Ties each separator control to its member of the settings, so that the code of ExtraSheets can
// serve separators and covers alike. The media type is the one field without a help icon. The
// extern declaration in the header gives this constant external linkage; without it, a constexpr
// object would be local to this file.
constexpr ExtraSheets kSeparators = {
    .choice = {IDC_OPTIONS_SEPARATOR_GROUP, IDC_OPTIONS_SEPARATORS, &PrivateDevmode::sSeparators,
               IDC_OPTIONS_NO_SEPARATORS},
    .paper = {IDC_OPTIONS_SEPARATOR_SIZE_LABEL, IDC_OPTIONS_SEPARATOR_SIZE, &PrivateDevmode::sSeparatorPaper,
              IDC_OPTIONS_NO_SEPARATOR_SIZE},
    .tray = {IDC_OPTIONS_SEPARATOR_TRAY_LABEL, IDC_OPTIONS_SEPARATOR_TRAY, &PrivateDevmode::sSeparatorBin,
             IDC_OPTIONS_NO_SEPARATOR_TRAY},
    .mediaType = {IDC_OPTIONS_SEPARATOR_TYPE_LABEL, IDC_OPTIONS_SEPARATOR_TYPE, &PrivateDevmode::sSeparatorMediaIndex},
    .width = &PrivateDevmode::sSeparatorWidth,
    .length = &PrivateDevmode::sSeparatorLength,
    .choices = SeparatorChoiceTable,
};

INT_PTR CALLBACK MoreOptionsDlgProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
    // Cancel ends the dialog with FALSE and OK with TRUE. OnMoreOptions does not look at the
    // result and refreshes the page after either.
    static constexpr DialogRouting routing = {.slot = Slot::paperOptions,
                                              .onInit = MoreOptionsDlgInit,
                                              .onCommand = MoreOptionsDlgCommand,
                                              .cancelButton = IDC_CANCEL,
                                              .cancelResult = FALSE,
                                              .onVScroll = MoreOptionsDlgOnVScroll,
                                              .helpIcons = kHelpIcons};
    return RouteDialogMessage(routing, dialog, message, wParam, lParam);
}
