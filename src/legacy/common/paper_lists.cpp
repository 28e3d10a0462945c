#include "legacy/common/paper_lists.h"

#include "config/config_media.h"
#include "config/config_papers.h"
#include "ids/ticket_texts.h"

void MediaPageFillPaperSizes(Dialog page, int comboId, int labelId, Papers papers) {
    constexpr FeatureOptions kAll = {ConfigGetPaperCount, ConfigIsPaperDisabledAt, ConfigGetPaperLabelAt};
    constexpr FeatureOptions kStandard = {ConfigGetStandardPaperCount, ConfigIsStandardPaperDisabled,
                                          ConfigGetStandardPaperLabel};
    if (!page) return;
    if (labelId) {
        page[labelId].offer();
        page.setOwnLabels({labelId});
    }

    const PrinterConfiguration& configuration = page.config();
    const FeatureOptions& list = papers == Papers::all ? kAll : kStandard;
    const ItemList combo = page.comboBox(comboId);
    combo.clear();
    for (LONG paper = 0; paper < list.count(configuration); ++paper) {
        if (list.isDisabled(configuration, paper)) continue;
        if (const WideText name = list.displayName(configuration, paper); !name.empty()) combo.add(name, paper);
    }
}

void InsertPagePaperEntry(Dialog page, int comboId) {
    page.comboBox(comboId).insert(0, page.plainString(IDS_PT_SAME_PAPER_AS_PAGES), kPagePaper);
}

void FillSheetPapers(Dialog page, int comboId, int labelId) {
    MediaPageFillPaperSizes(page, comboId, labelId, Papers::standard);
    InsertPagePaperEntry(page, comboId);
}

// Looked up like any other unknown id, kPagePaper would find the paper for user-defined sizes.
void SelectStandardPaper(Dialog page, int comboId, SHORT paperId) {
    if (!page) return;
    const LONG standard = paperId == kPagePaper ? kPagePaper : ConfigFindMediaSizeByPaperId(page.config(), paperId);
    page.comboBox(comboId).selectData(standard);
}

SHORT SelectedStandardPaperId(Dialog page, int comboId) {
    if (!page) return kPagePaper;
    return static_cast<SHORT>(ConfigGetStandardPaperId(page.config(), page.comboBox(comboId).selectedData()));
}

bool SelectTray(Dialog page, int comboId, LONG option) {
    return page.comboBox(comboId).selectData(PageGetTrayItemData(page, comboId, option)) != ItemList::kNone;
}

void SelectTrayByBinId(Dialog page, int comboId, SHORT binId) {
    if (page) SelectTray(page, comboId, ConfigFindInputBinByBinId(page.config(), binId));
}

SHORT SelectedBinId(Dialog page, int comboId) {
    if (!page) return DMBIN_AUTO;
    const LONG tray = PageGetSelectedTray(page, comboId);
    return static_cast<SHORT>(tray < 0 ? ConfigGetDefaultInputBinId(page.config())
                                       : ConfigGetInputBinId(page.config(), tray));
}

void SelectMediaType(Dialog page, int comboId, SHORT value) {
    if (page) page.comboBox(comboId).selectData(ConfigMediaTypeValueToIndex(page.config(), value));
}

SHORT SelectedMediaTypeValue(Dialog page, int comboId) {
    return page ? ConfigMediaTypeIndexToValue(page.config(), page.comboBox(comboId).selectedData()) : 0;
}
