#include "legacy/media/media_controls.h"

#include "config/config_language.h"
#include "config/config_media.h"
#include "config/config_papers.h"
#include "ids/legacy_controls.h"
#include "ids/ticket_texts.h"
#include "pal/lengths.h"

namespace {

constexpr LONG kDuplexButtons = IDC_MEDIA_DUPLEX_LAST - IDC_MEDIA_DUPLEX_FIRST + 1;

LONG DuplexOptionsShown(const PrinterConfiguration& configuration) {
    return ConfigHasDuplexFeature(configuration) ? std::min(ConfigCountDuplexOptions(configuration), kDuplexButtons)
                                                 : 0;
}

bool HasButton(LONG option) { return option >= 0 && option < kDuplexButtons; }

// clang-format off
constexpr DWORD kSideBySide = 1, kOneAboveOther = 2, kGrid = 16;
constexpr ComboRow PageOrderTable[] = {
    {kGrid,          IDS_PT_ORDER_RIGHT_BOTTOM, PageOrder::rightBottom},
    {kGrid,          IDS_PT_ORDER_RIGHT_TOP,    PageOrder::rightTop},
    {kGrid,          IDS_PT_ORDER_LEFT_BOTTOM,  PageOrder::leftBottom},
    {kGrid,          IDS_PT_ORDER_LEFT_TOP,     PageOrder::leftTop},
    {kGrid,          IDS_PT_ORDER_BOTTOM_RIGHT, PageOrder::bottomRight},
    {kGrid,          IDS_PT_ORDER_TOP_RIGHT,    PageOrder::topRight},
    {kGrid,          IDS_PT_ORDER_BOTTOM_LEFT,  PageOrder::bottomLeft},
    {kGrid,          IDS_PT_ORDER_TOP_LEFT,     PageOrder::topLeft},
    {kSideBySide,    IDS_TWO_UP_LEFT_FIRST,     0},
    {kSideBySide,    IDS_TWO_UP_RIGHT_FIRST,    1},
    {kOneAboveOther, IDS_TWO_UP_TOP_FIRST,      0},
    {kOneAboveOther, IDS_TWO_UP_BOTTOM_FIRST,   1},
};
// clang-format on

}  // namespace

LONG UsualPaperIndex(const PrinterConfiguration& configuration) {
    return ConfigFindPaperIndexById(configuration, LocaleGetDefaultPaperSize());
}

void MediaPageSelectPaper(Dialog page, LONG paper) {
    const ItemList papers = page.comboBox(IDC_MEDIA_PAPER);
    if (page && papers.selectData(paper) == ItemList::kNone) papers.selectData(UsualPaperIndex(page.config()));
}

void MediaPageFillOutputBins(Dialog page, int comboId, int labelId) {
    PageFillOptionCombo(
        page, comboId, labelId,
        {ConfigGetOutputBinOptionCount, ConfigIsOutputBinOptionDisabled, ConfigGetOutputBinOptionDisplayName});
}

void MediaPageInitDuplexButtons(Dialog page) {
    if (!page) return;
    const PrinterConfiguration& configuration = page.config();
    const bool hasFeature = ConfigHasDuplexFeature(configuration);
    page[IDC_MEDIA_DUPLEX_GROUP].offer(hasFeature);
    page.setText(IDC_MEDIA_DUPLEX_GROUP,
                 ConfigHasManualDuplex(configuration) ? IDS_FEATURE_MANUAL_DUPLEX : IDS_FEATURE_DUPLEX);

    int choices = 0;
    for (LONG option = 0; option < kDuplexButtons; ++option) {
        const Control button = page[IDC_MEDIA_DUPLEX_FIRST + option];
        const bool exists = option < DuplexOptionsShown(configuration);
        const bool isChoice = exists && !ConfigIsDuplexOptionUnavailable(configuration, option);
        if (exists) button.setText(ConfigGetDuplexOptionDisplayName(configuration, option));
        button.show(exists);
        button.enable(isChoice);
        choices += isChoice;
    }
    page[IDC_MEDIA_NO_DUPLEX].offer(hasFeature && choices < 2);
}

void MediaPageCheckDuplex(Dialog page, LONG option) {
    if (!page) return;
    if (!HasButton(option)) option = ConfigDuplexValueToIndex(page.config(), DMDUP_SIMPLEX);
    if (!HasButton(option)) option = 0;
    CheckRadioButton(page, IDC_MEDIA_DUPLEX_FIRST, IDC_MEDIA_DUPLEX_LAST, IDC_MEDIA_DUPLEX_FIRST + option);
}

void MediaPageSelectDuplexValue(Dialog page, SHORT value) {
    if (page) MediaPageCheckDuplex(page, ConfigDuplexValueToIndex(page.config(), value));
}

LONG MediaPageGetCheckedDuplex(Dialog page) {
    if (!page) return -1;
    for (LONG option = 0; option < DuplexOptionsShown(page.config()); ++option)
        if (page[IDC_MEDIA_DUPLEX_FIRST + option].isChecked()) return option;
    return -1;
}

SHORT MediaPageGetDuplexValue(Dialog page) {
    const LONG option = MediaPageGetCheckedDuplex(page);
    return option < 0 ? DMDUP_SIMPLEX : ConfigDuplexIndexToValue(page.config(), option);
}

void MediaPageFillPagesPerSheet(const SheetContext& sheet) {
    const Dialog page = PageInSlot(sheet, Slot::media);
    if (!page) return;
    DWORD printer = 0;
    SetFlag(printer, kWithDuplex, ConfigSupportsDuplex(*sheet.config));
    SetFlag(printer, kWithImages, ConfigIsImageOutput(*sheet.config));
    SetFlag(printer, kWithPipeline, ConfigIsXpsPipeline(*sheet.config));
    UiFillComboFromTable(page, IDC_MEDIA_PAGES_PER_SHEET, PagesPerSheetTable, printer);
    MediaPageEnablePagesPerSheet(page);
}

void MediaPageEnablePagesPerSheet(Dialog page) {
    if (!page) return;
    const bool isPoster = IsPoster(page.devmode().priv);
    page.enable({IDC_MEDIA_PAGES_PER_SHEET_LABEL, IDC_MEDIA_PAGES_PER_SHEET}, !isPoster);
    page[IDC_MEDIA_NO_NUP].offer(isPoster);
}

void MediaPageLayoutControls(const SheetContext& sheet, LONG pagesPerSheet, LONG orientation) {
    const Dialog page = PageInSlot(sheet, Slot::media);
    if (!page) return;
    const bool isBooklet = pagesPerSheet == kBookletLayout;
    const bool isSeveral = !isBooklet && pagesPerSheet != 1 && !IsPoster(sheet.devmode->priv);
    page.offer({IDC_MEDIA_SIGNATURE_LABEL, IDC_MEDIA_SIGNATURE, IDC_MEDIA_SIGNATURE_SPIN, IDC_MEDIA_SIGNATURE_HINT,
                IDC_MEDIA_RIGHT_BINDING},
               isBooklet);
    page.show({IDC_MEDIA_PAGE_ORDER_LABEL, IDC_MEDIA_PAGE_ORDER, IDC_MEDIA_PAGE_BORDERS}, !isBooklet);
    page.enable({IDC_MEDIA_PAGE_ORDER_LABEL, IDC_MEDIA_PAGE_ORDER, IDC_MEDIA_PAGE_BORDERS}, isSeveral);
    if (isBooklet) return;

    const bool isTwoUp = isSeveral && pagesPerSheet == 2;
    const DWORD labelId = isTwoUp ? IDS_TWO_UP_ORDER : IDS_PT_PAGE_ORDER;
    const DWORD twoUp = orientation == DMORIENT_PORTRAIT ? kSideBySide : kOneAboveOther;
    page.setLabels({{IDC_MEDIA_PAGE_ORDER_LABEL, labelId}});
    UiFillComboFromTable(page, IDC_MEDIA_PAGE_ORDER, PageOrderTable, isTwoUp ? twoUp : kGrid);
}
