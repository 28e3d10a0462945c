#include "legacy/media/media_settings.h"

#include <algorithm>
#include <limits>

#include "config/config_language.h"
#include "config/config_media.h"
#include "config/config_papers.h"
#include "config/model/bin_ids.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/printing/header_footer.h"
#include "ids/legacy_controls.h"
#include "ids/media_page.h"
#include "legacy/common/paper_lists.h"
#include "legacy/media/media_controls.h"
#include "ui/framework/controls/number_edits.h"

namespace {

// sBookletPrint is this, or the pages of a signature.
constexpr SHORT kOneSignature = 1;
constexpr LONG SignatureShown(SHORT booklet) { return booklet == kOneSignature ? 0 : booklet; }

LONG Chosen(Dialog page, int comboId) { return page.comboBox(comboId).selectedData(); }
SHORT ChosenPaperId(Dialog page) {
    return static_cast<SHORT>(ConfigGetPaperIdAt(page.config(), Chosen(page, IDC_MEDIA_PAPER)));
}

SHORT WithinLimits(Dialog page, NumberField field, LONG number) {
    const NumberLimits limits = UiGetNumberLimits(page.config(), field);
    const LONG atMost = std::min<LONG>({number, limits.maximum, std::numeric_limits<SHORT>::max()});
    return static_cast<SHORT>(std::max(atMost, limits.minimum));
}

// Showing

void ShowPaper(Dialog page) {
    const LONG paper = ConfigFindPaperIndexById(page.config(), page.devmode().pub.dmPaperSize);
    page.comboBox(IDC_MEDIA_PAPER).selectData(paper < 0 ? UsualPaperIndex(page.config()) : paper);
}

void ShowSource(Dialog page) {
    const PrinterConfiguration& configuration = page.config();
    const SHORT source = page.devmode().pub.dmDefaultSource;
    if (source < kFirstMediaTypeBin) {
        SelectTrayByBinId(page, IDC_MEDIA_TRAY, source);
        SelectMediaType(page, IDC_MEDIA_TYPE, page.devmode().priv.sMediaTypeIndex);
        return;
    }
    for (const LONG tray :
         {ConfigFindInputBinByBinId(configuration, DMBIN_AUTO), ConfigFindInputBinByBinId(configuration, kAnyTray),
          ConfigGetInputBinDefaultOption(configuration)})
        if (SelectTray(page, IDC_MEDIA_TRAY, tray)) break;
    SelectMediaType(page, IDC_MEDIA_TYPE, static_cast<SHORT>(source - kFirstMediaTypeBin + 1));
}

void ShowDuplex(Dialog page) {
    if (!ConfigHasDuplexFeature(page.config())) return;
    DEVMODEW& settings = page.devmode().pub;
    const bool isPossible = ConfigSupportsDuplex(page.config());
    SetFlag(settings.dmFields, DM_DUPLEX, isPossible);
    MediaPageSelectDuplexValue(page, isPossible ? settings.dmDuplex : DMDUP_SIMPLEX);
    if (!isPossible) page[IDC_MEDIA_NO_DUPLEX].offer();
}

struct Layout {
    LONG pagesPerSheet = 1;
    LONG pageOrder = 0;
    bool borders = false;
    LONG signature = 0;
    bool rightBinding = false;
};

Layout LayoutOf(const PrivateDevmode& settings) {
    if (IsPoster(settings)) return {};
    if (settings.sBookletPrint)
        return {.pagesPerSheet = kBookletLayout,
                .signature = InWholeSheets(settings.sBookletPrint),
                .rightBinding = settings.sPageOrder != 0};
    return {static_cast<LONG>(settings.PagesPerSheet), settings.sPageOrder, settings.sPageBorders != 0};
}

// The list may lack what the settings have: a booklet, when the duplex unit is gone.
void ShowLayout(Dialog page, const Layout& layout) {
    page.comboBox(IDC_MEDIA_PAGES_PER_SHEET).selectData(layout.pagesPerSheet);
    MediaPageLayoutControls(page.sheet(), Chosen(page, IDC_MEDIA_PAGES_PER_SHEET), Chosen(page, IDC_MEDIA_ORIENTATION));
    page.comboBox(IDC_MEDIA_PAGE_ORDER).selectData(layout.pageOrder);
    page[IDC_MEDIA_PAGE_BORDERS].check(layout.borders);
    page[IDC_MEDIA_RIGHT_BINDING].check(layout.rightBinding);
}

// Comparing

bool ShowsLayout(Dialog page, const PrivateDevmode& settings) {
    const LONG pages = Chosen(page, IDC_MEDIA_PAGES_PER_SHEET);
    if ((pages == kBookletLayout) != (settings.sBookletPrint != 0)) return false;
    if (pages == kBookletLayout)
        return page[IDC_MEDIA_RIGHT_BINDING].isChecked() == settings.sPageOrder &&
               page[IDC_MEDIA_SIGNATURE].number() == SignatureShown(settings.sBookletPrint);
    if (pages != static_cast<LONG>(settings.PagesPerSheet)) return false;
    return pages < 2 || (Chosen(page, IDC_MEDIA_PAGE_ORDER) == settings.sPageOrder &&
                         page[IDC_MEDIA_PAGE_BORDERS].isChecked() == settings.sPageBorders);
}

bool ShowsDuplex(Dialog page, SHORT duplex) {
    if (ConfigSupportsDuplex(page.config())) return duplex == MediaPageGetDuplexValue(page);
    return duplex == 0 || duplex == DMDUP_SIMPLEX;
}

bool HasOutputBins(Dialog page) { return ConfigGetOutputBinOptionCount(page.config()) > 0; }

bool ShowsSettings(Dialog page) {
    const auto& [pub, priv] = page.devmode();
    const bool alike[] = {
        ChosenPaperId(page) == pub.dmPaperSize,
        page[IDC_MEDIA_COPIES].number() == pub.dmCopies,
        page[IDC_MEDIA_COLLATE].isChecked() == pub.dmCollate,
        page[IDC_MEDIA_COLLATE].isChecked() == priv.sCollate,
        page[IDC_MEDIA_REVERSE_ORDER].isChecked() == (priv.sReverseOrder == OutputOrder::reverse),
        Chosen(page, IDC_MEDIA_ORIENTATION) == pub.dmOrientation,
        page[IDC_MEDIA_ROTATE].isChecked() == priv.sRotate180,
        ShowsLayout(page, priv),
        ShowsDuplex(page, pub.dmDuplex),
        !HasOutputBins(page) || Chosen(page, IDC_MEDIA_OUTPUT_BIN) == priv.extension.sOutput,
        !HasTrays(page.config()) || SelectedBinId(page, IDC_MEDIA_TRAY) == pub.dmDefaultSource,
        !HasMediaTypes(page.config()) || SelectedMediaTypeValue(page, IDC_MEDIA_TYPE) == priv.sMediaTypeIndex,
    };
    return std::ranges::all_of(alike, std::identity());
}

// Storing

// A booklet takes neither header and footer nor different overlays for odd and even pages.
void LimitOverlaysForBooklet(PrivateDevmode& settings) {
    constexpr SHORT kOtherOddEvenOver = 15;  // no page chooses these two, but a record may have them
    constexpr SHORT kOtherOddEvenUnder = 16;
    const SHORT mode = settings.sOverlay;
    if (mode == OverlayMode::none || mode == OverlayMode::create) return;
    if (FieldText(settings.wcOverlayFile) == kHeaderFooterOverlay) {
        settings.sOverlay = OverlayMode::none;
        std::ranges::fill(settings.wcOverlayFile, WCHAR{});
    } else if (FieldText(settings.wcOverlayFile2) == kHeaderFooterOverlay) {
        settings.sOverlay = OverlayMode::over;
        std::ranges::fill(settings.wcOverlayFile2, WCHAR{});
    } else if (mode == OverlayMode::oddEvenOver || mode == kOtherOddEvenOver) {
        settings.sOverlay = OverlayMode::over;
    } else if (mode == OverlayMode::oddEvenUnder || mode == kOtherOddEvenUnder) {
        settings.sOverlay = OverlayMode::under;
    }
}

void RemoveSeparatorsAndInserts(PrivateDevmode& settings, const PrinterConfiguration& configuration) {
    settings.sSeparators = ExtraSheet::none;
    settings.sSeparatorPaper = kPagePaper;
    settings.sSeparatorLength = 0;
    settings.sSeparatorWidth = 0;
    settings.sSeparatorBin = static_cast<SHORT>(ConfigGetDefaultInputBinId(configuration));
    settings.sSeparatorMediaIndex = ConfigGetDefaultMediaTypeValue(configuration);
    RemoveInsertedPages(settings, configuration);
}

void StoreBooklet(Dialog page) {
    auto& [pub, priv] = page.devmode();
    const LONG typed = page[IDC_MEDIA_SIGNATURE].number();
    const LONG signature = std::max<LONG>(InWholeSheets(typed), kPagesPerFoldedSheet);
    priv.sBookletPrint = typed ? WithinLimits(page, NumberField::signaturePages, signature) : kOneSignature;
    priv.sPageOrder = page[IDC_MEDIA_RIGHT_BINDING].isChecked();
    priv.sPageBorders = PageBorders::none;
    pub.dmDuplex = DMDUP_HORIZONTAL;
    pub.dmCollate = priv.sCollate = DMCOLLATE_TRUE;
    priv.lBindShort = priv.lBindLong = 0;
    priv.sBackCover = ExtraSheet::none;
    if (priv.sMargins == MarginMode::user) priv.sMargins = MarginMode::printer;
    if (priv.sScale == Scaling::fit || Scaling::IsActualSize(priv.sScale)) priv.sScale = Scaling::fitCentered;
    LimitOverlaysForBooklet(priv);
    RemoveSeparatorsAndInserts(priv, page.config());

    page[IDC_MEDIA_SIGNATURE].setNumber(SignatureShown(priv.sBookletPrint));
    page[IDC_MEDIA_COLLATE].check();
    MediaPageSelectDuplexValue(page, DMDUP_HORIZONTAL);
}

void StoreLayout(Dialog page) {
    PrivateDevmode& settings = page.devmode().priv;
    const LONG pages = Chosen(page, IDC_MEDIA_PAGES_PER_SHEET);
    settings.PagesPerSheet = static_cast<DWORD>(pages);
    if (pages > 1) settings.sPosterGrowth = 0;
    if (pages == kBookletLayout) return StoreBooklet(page);
    settings.sBookletPrint = 0;
    settings.sPageBorders = page[IDC_MEDIA_PAGE_BORDERS].isChecked();
    settings.sPageOrder = static_cast<SHORT>(Chosen(page, IDC_MEDIA_PAGE_ORDER));
}

// The binding margin follows the edge that is bound.
void StoreDuplex(Dialog page) {
    auto& [pub, priv] = page.devmode();
    if (!ConfigHasDuplexFeature(page.config()) || priv.sBookletPrint) return;
    pub.dmDuplex = ConfigSupportsDuplex(page.config()) ? MediaPageGetDuplexValue(page) : DMDUP_SIMPLEX;
    if (pub.dmDuplex == DMDUP_VERTICAL && priv.lBindShort) priv.lBindLong = std::exchange(priv.lBindShort, 0);
    if (pub.dmDuplex == DMDUP_HORIZONTAL && priv.lBindLong) priv.lBindShort = std::exchange(priv.lBindLong, 0);
}

SHORT ChosenOutputOrder(Dialog page) {
    const PrinterConfiguration& configuration = page.config();
    const SHORT duplex = page.devmode().pub.dmDuplex;
    const bool isTwoSided = duplex == DMDUP_VERTICAL || duplex == DMDUP_HORIZONTAL;
    if (!isTwoSided || !ConfigHasManualDuplex(configuration) || !ConfigIsNonImageOutput(configuration))
        return page[IDC_MEDIA_REVERSE_ORDER].isChecked() ? OutputOrder::reverse : OutputOrder::normal;
    if (ConfigGetManualDuplexBothReverseOrder(configuration)) return OutputOrder::manualDuplexBothReversed;
    if (ConfigGetManualDuplexBackReverseOrder(configuration)) return OutputOrder::manualDuplexBacksReversed;
    return OutputOrder::manualDuplex;
}

}  // namespace

void MediaPageShowSettings(Dialog page) {
    const auto& [pub, priv] = page.devmode();
    const Layout layout = LayoutOf(priv);
    ShowPaper(page);
    ShowSource(page);
    page.comboBox(IDC_MEDIA_OUTPUT_BIN).selectData(priv.extension.sOutput);
    page[IDC_MEDIA_COLLATE].check(pub.dmCollate || priv.sCollate);
    page[IDC_MEDIA_REVERSE_ORDER].check(priv.sReverseOrder == OutputOrder::reverse);
    page.comboBox(IDC_MEDIA_ORIENTATION).selectData(pub.dmOrientation);
    page[IDC_MEDIA_ROTATE].check(priv.sRotate180 != 0);
    ShowDuplex(page);
    ShowLayout(page, layout);

    // The edits come last: their notifications have all choices checked against the printer's constraints.
    page[IDC_MEDIA_COPIES].setNumber(pub.dmCopies);
    page[IDC_MEDIA_SIGNATURE].setNumber(layout.signature);
}

void MediaPageCheckChanged(Dialog page) {
    if (page) page.setChanged(!ShowsSettings(page));
}

void MediaPageStoreSettings(Dialog page) {
    auto& [pub, priv] = page.devmode();
    StorePaper(page.sheet(), ChosenPaperId(page));
    pub.dmCopies = WithinLimits(page, NumberField::copies, page[IDC_MEDIA_COPIES].number());
    pub.dmCollate = priv.sCollate = page[IDC_MEDIA_COLLATE].isChecked();
    if (HasTrays(page.config())) pub.dmDefaultSource = SelectedBinId(page, IDC_MEDIA_TRAY);
    if (HasMediaTypes(page.config())) {
        priv.sMediaTypeIndex = SelectedMediaTypeValue(page, IDC_MEDIA_TYPE);
        pub.dmMediaType = ConfigGetMediaTypeDmValue(page.config(), priv.sMediaTypeIndex - 1);
    }
    pub.dmOrientation = static_cast<SHORT>(Chosen(page, IDC_MEDIA_ORIENTATION));
    priv.sRotate180 = page[IDC_MEDIA_ROTATE].isChecked();
    StoreLayout(page);
    StoreDuplex(page);
    priv.sReverseOrder = ChosenOutputOrder(page);
    if (HasOutputBins(page)) priv.extension.sOutput = static_cast<SHORT>(Chosen(page, IDC_MEDIA_OUTPUT_BIN));
}

void StorePaper(const SheetContext& sheet, SHORT paperId) {
    DEVMODEW& settings = sheet.devmode->pub;
    if (paperId == DMPAPER_USER && settings.dmPaperSize == DMPAPER_USER) return;
    settings.dmPaperSize = paperId;
    SetPaperDimensions(settings, *sheet.config);
}
