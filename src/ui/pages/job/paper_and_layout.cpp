/*
 * Fills and reads the controls for paper, tray, pages per sheet, scaling and rotation, with the
 * DEVMODE as the place where they meet. InitPaperAndLayout and ListPapersAndTrays build the lists;
 * RefreshPaperAndLayout then copies the job's settings into the DEVMODE and shows the result, so
 * the lists must be filled by then. The handlers go the other way: they write the DEVMODE, and
 * those for tray, edge to edge, centring, scaling and rotation also save a setting with the job.
 * The selected paper is recognised by its size, not by its id.
 */
#include "ui/pages/job/paper_and_layout.h"

#include "config/config_language.h"
#include "config/config_papers.h"
#include "config/model/bin_ids.h"
#include "config/paper_dimensions.h"
#include "controller/facade/job_settings.h"
#include "controller/facade/job_ticket.h"
#include "controller/facade/settings_controller.h"
#include "ids/job_page.h"
#include "pal/decimal_text.h"
#include "ui/framework/controls/lists.h"
#include "ui/framework/controls/number_edits.h"
#include "ui/framework/message_dialog.h"

namespace {

constexpr LONG kPagesPerSheet[] = {1, 2, 4, 6, 9, 16};
constexpr LONG kSmallestScaling = 25, kFullSize = 100, kLargestScaling = 400;  // percent

bool IsPostScript(Dialog page) { return ConfigIsPostScriptOutput(page.config()); }

// Paper. An item's data is its place in the printer's whole list of papers.

// In 0.1 mm
struct PaperSize {
    SHORT width = 0, length = 0;
    bool operator==(const PaperSize&) const = default;
};
struct DocumentsOwnPaper {
    PaperSize size;  // 0 x 0 unless the printer has no paper of the document's size
};

PaperSize SizeInSettings(Dialog page) { return {page.devmode().pub.dmPaperWidth, page.devmode().pub.dmPaperLength}; }

PaperSize SizeOfPaper(Dialog page, LONG paper) {
    // GetPaperDimensionsAt is not asked about the user-defined paper: its size is whatever
    // ListDocumentsOwnPaper has put into the page's state.
    if (ConfigGetPaperIdAt(page.config(), paper) == DMPAPER_USER) return page.state<DocumentsOwnPaper>().size;
    const PaperDimensions size = GetPaperDimensionsAt(page.config(), paper);
    return {static_cast<SHORT>(size.width), static_cast<SHORT>(size.length)};
}

bool HasDocumentsSize(Dialog page, int item) {
    const LONG paper = page.comboBox(IDC_JOB_PAPER).itemData(item);
    // A negative place is no paper. That test must come first, as SizeOfPaper takes the value as
    // an index.
    return paper >= 0 && SizeOfPaper(page, paper) == SizeInSettings(page);
}

int FindDocumentsPaper(Dialog page) {
    for (int item = 0; item < page.comboBox(IDC_JOB_PAPER).count(); ++item)
        if (HasDocumentsSize(page, item)) return item;
    return ItemList::kNone;
}

// Papers are found by their size, and two may have the same: the one that is selected stays.
void ShowPaper(Dialog page) {
    const ItemList papers = page.comboBox(IDC_JOB_PAPER);
    // Looking for the first match right away would turn the user's choice of the second of two
    // equal papers into the first. If nothing matches, ItemList::kNone goes to select().
    if (!HasDocumentsSize(page, papers.selection())) papers.select(FindDocumentsPaper(page));
}

// The paper for user-defined sizes has none itself: it is there for a document that brings one.
void ListDocumentsOwnPaper(Dialog page) {
    const LONG paper = ConfigFindPaperIndexById(page.config(), DMPAPER_USER);
    const PaperSize size = SizeInSettings(page);
    const bool isMeasured = page.devmode().pub.dmPaperSize == DMPAPER_USER && size.width && size.length;
    // The item is added only for a document that names DMPAPER_USER and gives both sides, and only
    // if no listed paper has that size already: a user-defined 2100 x 2970 shows as the A4 of the
    // list, if there is one.
    if (paper < 0 || !isMeasured || FindDocumentsPaper(page) != ItemList::kNone) return;
    page.state<DocumentsOwnPaper>().size = size;
    page.comboBox(IDC_JOB_PAPER).add(ConfigGetPaperLabelAt(page.config(), paper), paper);
}

void ListPapers(Dialog page) {
    const PrinterConfiguration& printer = page.config();
    const ItemList papers = page.comboBox(IDC_JOB_PAPER);
    papers.clear();
    for (LONG standard = 0; standard < ConfigGetStandardPaperCount(printer); ++standard)
        if (ConfigGetStandardPaperId(printer, standard) != DMPAPER_USER)
            papers.add(ConfigGetStandardPaperLabel(printer, standard),
                       ConfigGetMediaSizeOptionIndex(printer, standard));
    for (LONG size = 0; size < ConfigGetUserCustomSizeCount(printer); ++size)
        papers.add(ConfigGetUserCustomSizeName(printer, size),
                   ConfigFindPaperIndexById(printer, static_cast<WORD>(kFirstCustomPaperId + size)));
    // This comes last because it looks through the items above for one of the document's size.
    ListDocumentsOwnPaper(page);
}

void MainJobPageApplyPaperSize(Dialog page) {
    const LONG paper = page.comboBox(IDC_JOB_PAPER).selectedData();
    if (paper < 0) return;
    const PaperSize size = SizeOfPaper(page, paper);
    auto& [pub, priv] = page.devmode();
    pub.dmPaperSize = static_cast<SHORT>(ConfigGetPaperIdAt(page.config(), paper));
    priv.sTargetWidth = pub.dmPaperWidth = size.width;
    priv.sTargetLength = pub.dmPaperLength = size.length;
}

void StoreTray(Dialog page) {
    const ItemList trays = page.comboBox(IDC_JOB_TRAY);
    // The first item means that the medium decides on the tray. Its item data is not read:
    // kTrayByMedium is stored instead, and UiSetMediaComments gets true only in this case.
    const bool isByMedium = trays.selection() < 1;
    const SHORT source = isByMedium ? kTrayByMedium : static_cast<SHORT>(trays.selectedData());
    UiSetMediaComments(isByMedium);
    page.devmode().pub.dmDefaultSource = source;
    UiSetFeatureWithMessage(page, Setting::paperSource, source);
}

// Layout

void SetEdgeToEdge(PrivateDevmode& settings, bool on) {
    settings.sMargins = on ? MarginMode::edgeToEdge : MarginMode::printer;
}

// Two fields describe the rotation and have to change together.
void SetRotation(PrivateDevmode& settings, bool rotated) {
    settings.sRotate180 = rotated;
    settings.sPosterOrient = rotated ? PosterOrientation::rotated : PosterOrientation::upright;
}

void SetScaling(PrivateDevmode& settings, LONG percent, bool centered) {
    // At 100 percent the mode is zoomCentered whether or not centring is on, while 150 percent
    // without centring gives zoom. The mode alone therefore does not tell whether the box was
    // checked.
    settings.sScale = centered || percent == kFullSize ? Scaling::zoomCentered : Scaling::zoom;
    settings.sScaleTarget = static_cast<SHORT>(percent);
}

void StorePagesPerSheet(Dialog page) {
    const LONG pages = page.comboBox(IDC_JOB_PAGES_PER_SHEET).selectedData();
    if (pages > 0) page.devmode().priv.PagesPerSheet = pages;
    SetRotation(page.devmode().priv, page[IDC_JOB_ROTATE].isChecked());
}

void MainJobPageStoreScaling(Dialog page) {
    const Control edit = page[IDC_JOB_SCALING];
    // The upper limit can apply at every keystroke, as more digits do not make a number smaller:
    // 500 becomes 400 at once. A number below 25 is stored for now and stays in the DEVMODE until
    // FinishScaling raises it.
    if (edit.number() > kLargestScaling) edit.retype(kLargestScaling);
    SetScaling(page.devmode().priv, edit.number(), page[IDC_JOB_CENTER].isChecked());
}

}  // namespace

// The lower limit waits until the user has finished: "150" begins with "1".
void FinishScaling(Dialog page) {
    const Control edit = page[IDC_JOB_SCALING];
    if (edit.number() < kSmallestScaling) edit.retype(kSmallestScaling);
    MainJobPageStoreScaling(page);
    // The job's settings get the percentage only here, so a half-typed number reaches the DEVMODE
    // but not them.
    UiSetFeatureWithMessage(page, Setting::scalePercent, edit.number());
}

// Without a controller there is nothing to take, and the DEVMODE stays as the application gave it.
void TakeOverJobSettings(Dialog page) {
    if (!UiHasController()) return;
    auto& [pub, priv] = page.devmode();
    SetRotation(priv, UiGetFeature(Setting::rotate180) != 0);
    SetScaling(priv, UiGetFeature(Setting::scalePercent), UiGetFeature(Setting::centerScaledPage) == 1);
    pub.dmDefaultSource = static_cast<SHORT>(UiGetFeature(Setting::paperSource));
    // With PostScript output the page has no box for this: InitPaperAndLayout hides it, and the
    // margin mode in the DEVMODE is left alone.
    if (!IsPostScript(page)) SetEdgeToEdge(priv, UiGetFeature(Setting::edgeToEdge) == 1);
}

void ListPapersAndTrays(Dialog page) {
    ListPapers(page);
    PageFillInputTrayCombo(page, IDC_JOB_TRAY, 0);
}

void InitPaperAndLayout(Dialog page) {
    page.setOwnTexts({IDC_JOB_PAPER_GROUP});
    page.setTexts({{IDC_JOB_EDGE_TO_EDGE, IDS_JOB_EDGE_TO_EDGE},
                   {IDC_JOB_POSTSCRIPT, IDS_JOB_POSTSCRIPT},
                   {IDC_JOB_LAYOUT_GROUP, IDS_JOB_LAYOUT},
                   {IDC_JOB_CENTER, IDS_JOB_CENTER},
                   {IDC_JOB_ROTATE, IDS_JOB_ROTATE}});
    page.setLabels({{IDC_JOB_PAPER_LABEL, IDS_JOB_PAPER},
                    {IDC_JOB_TRAY_LABEL, IDS_JOB_TRAY},
                    {IDC_JOB_PAGES_PER_SHEET_LABEL, IDS_JOB_PAGES_PER_SHEET}});
    WCHAR range[32];
    StringCchPrintfW(range, std::size(range), TEXT(" (%ld .. %ld%%):"), kSmallestScaling, kLargestScaling);
    page[IDC_JOB_SCALING_LABEL].setText(page.string(IDS_JOB_SCALING) + range);

    page[IDC_JOB_TRAY].show();
    page[IDC_JOB_POSTSCRIPT].show(IsPostScript(page));
    page[IDC_JOB_EDGE_TO_EDGE].show(!IsPostScript(page));

    const ItemList layouts = page.comboBox(IDC_JOB_PAGES_PER_SHEET);
    layouts.clear();
    for (const LONG pages : kPagesPerSheet)
        layouts.add(DecimalText(pages), pages);
    layouts.select(0);
    // A start value: RefreshPaperAndLayout replaces it with the job's percentage when there is a
    // controller.
    SetScaling(page.devmode().priv, kFullSize, true);
}

void RefreshPaperAndLayout(Dialog page) {
    // This has to come before the controls are set, because most of them show what is now in the
    // DEVMODE.
    TakeOverJobSettings(page);
    const auto& [pub, priv] = page.devmode();
    ShowPaperAndPagesPerSheet(page);
    page.comboBox(IDC_JOB_TRAY).selectData(pub.dmDefaultSource);
    page[IDC_JOB_EDGE_TO_EDGE].check(MarginModeOf(priv) == MarginMode::edgeToEdge);
    page[IDC_JOB_SCALING].setNumber(priv.sScaleTarget);
    // Taken from the job's settings, since at 100 percent the DEVMODE says zoomCentered either
    // way.
    page[IDC_JOB_CENTER].check(UiGetFeature(Setting::centerScaledPage) == 1);
    page[IDC_JOB_ROTATE].check(priv.sRotate180 != 0);
    if (IsPostScript(page)) UiSetMediaComments(pub.dmDefaultSource != kAnyTray);
}

void ShowPaperAndPagesPerSheet(Dialog page) {
    ShowPaper(page);
    const ItemList layouts = page.comboBox(IDC_JOB_PAGES_PER_SHEET);
    const int item = layouts.findData(static_cast<LONG>(PagesPerSheetOf(page.devmode().priv)));
    // A number of pages without an item, such as 8, leaves the selection as it was.
    if (item != ItemList::kNone) layouts.select(item);
}

void OnPaperAndLayoutClick(Dialog page, int id) {
    const bool isChecked = page[id].isChecked();
    switch (id) {
        case IDC_JOB_EDGE_TO_EDGE:
            SetEdgeToEdge(page.devmode().priv, isChecked);
            UiSetFeatureWithMessage(page, Setting::edgeToEdge, isChecked);
            break;
        case IDC_JOB_CENTER:
            MainJobPageStoreScaling(page);
            UiSetFeatureWithMessage(page, Setting::centerScaledPage, isChecked);
            break;
        case IDC_JOB_ROTATE:
            SetRotation(page.devmode().priv, isChecked);
            UiSetFeatureWithMessage(page, Setting::rotate180, isChecked);
            UiSetFeatureWithMessage(page, Setting::mirrorAxis, isChecked ? MirrorAxis::ofRotatedJob : MirrorAxis::x);
            break;
    }
}

void OnPaperAndLayoutNotification(Dialog page, int id, WORD code) {
    if (id == IDC_JOB_PAPER) MainJobPageApplyPaperSize(page);
    if (id == IDC_JOB_TRAY) StoreTray(page);
    if (id == IDC_JOB_PAGES_PER_SHEET) StorePagesPerSheet(page);
    if (id == IDC_JOB_SCALING && code == EN_CHANGE) MainJobPageStoreScaling(page);
    if (id == IDC_JOB_SCALING && code == EN_KILLFOCUS) FinishScaling(page);
}

void OnScalingSpin(Dialog page, WORD code) {
    UiSpinIntEdit(page, code, IDC_JOB_SCALING, kSmallestScaling, kLargestScaling);
    // The edit need not have the focus while its arrows are used, so EN_KILLFOCUS cannot be relied
    // on to store the number.
    FinishScaling(page);
}
