/*
 * Edits page exceptions one slot at a time. Opening fills the lists, unpacks the settings into the
 * dialog's state and shows the first slot; choosing a slot loads the controls from that state, and
 * storing writes them back to it. The chosen kind and the printer's pipeline together give a form,
 * which decides what controls are visible, loaded and stored. Lists have to be filled before a
 * slot is shown, because values are selected by their item data, and the controls are shown or
 * greyed last, because that depends on what is selected.
 */
#include "legacy/paper/exception_styles.h"

#include "config/config_language.h"
#include "config/config_media.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/devmode/page_numbers.h"
#include "ids/extra_settings.h"
#include "ids/header_footer_page.h"
#include "ids/ticket_texts.h"
#include "legacy/common/fields.h"
#include "legacy/common/paper_lists.h"
#include "legacy/overlays/overlay_list.h"
#include "legacy/paper/exception_packer.h"
#include "ui/framework/controls/control_utilities.h"
#include "ui/pages/watermarks/watermark_page.h"

namespace {

constexpr BYTE kHalfTransparent = 128;  // as StyleWMAlpha

// The data is the index into the styles and blocks of the copy.
constexpr ComboRow ExceptionSlotTable[] = {
    {kAlways, IDS_STYLE_SLOT_1, 0},
    {kAlways, IDS_STYLE_SLOT_2, 1},
    {kAlways, IDS_STYLE_SLOT_3, 2},
};

constexpr ComboRow ExceptionStyleTypeTable[] = {
    {kAlways, IDS_STYLE_NONE, ExceptionNone},
    {kAlways, IDS_PT_EXCEPTION_MEDIA, ExceptionMedia},
    {kAlways, IDS_PT_EXCEPTION_BLANK_BEFORE, ExceptionSheetBefore},
    {kAlways, IDS_PT_EXCEPTION_BLANK_AFTER, ExceptionSheetAfter},
    {kAlways, IDS_PT_EXCEPTION_OVERLAY, ExceptionOverlay},
    {kAlways, IDS_STYLE_WATERMARK, ExceptionWatermark},
};

// Marks rows that a raster overlay does not get. FillUsages passes it as the filter for the other
// forms.
constexpr DWORD kNoRasterOverlay = 1;
constexpr ComboRow ExceptionUsageTable[] = {
    {kAlways, IDS_PT_SPECIFIED_PAGES, ExceptionListedPages},
    {kAlways, IDS_PT_ODD_PAGES, ExceptionOddPages},
    {kAlways, IDS_PT_EVEN_PAGES, ExceptionEvenPages},
    {kNoRasterOverlay, IDS_PT_NOT_SPECIFIED_PAGES, ExceptionOtherPages},
};

constexpr ComboRow OverlayLayerTable[] = {
    {kAlways, IDS_STYLE_LAYER_UNDER, kRasterOverlayUnder},
    {kAlways, IDS_STYLE_LAYER_OVER, 0},
};

// What a style consists of besides its pages. An overlay is a file on the XPS pipeline; for raster output it is the
// job's own, and only its layer is chosen.
namespace Form {
// Single bits, so that a field can belong to several forms. None is 0 and therefore matches no
// field.
enum : DWORD { none = 0, media = 1, sheet = 2, rasterOverlay = 4, overlayFile = 8, watermark = 16 };
}

// Decides only what is visible. A new control also needs its line in ShowDefaults,
// ExceptionStyleShowSlot and StoreFields. The check boxes carry their own text, hence the label 0.
constexpr struct Field {
    DWORD forms;  // that have it
    int label;
    int control;
} kFields[] = {
    {Form::media | Form::sheet, IDC_STYLE_SIZE_LABEL, IDC_STYLE_SIZE},
    {Form::media | Form::sheet, IDC_STYLE_TRAY_LABEL, IDC_STYLE_TRAY},
    {Form::media | Form::sheet, IDC_STYLE_TYPE_LABEL, IDC_STYLE_TYPE},
    {Form::rasterOverlay, IDC_STYLE_LAYER_LABEL, IDC_STYLE_LAYER},
    {Form::overlayFile, IDC_OVERLAY_LIST_LABEL, IDC_OVERLAY_LIST},
    {Form::watermark, IDC_STYLE_WATERMARK_LABEL, IDC_STYLE_WATERMARK},
    {Form::watermark | Form::overlayFile, 0, IDC_STYLE_UNDER},
    {Form::watermark, 0, IDC_STYLE_OPAQUE},
};

DWORD SelectedForm(Dialog dialog) {
    switch (dialog.comboBox(IDC_STYLE_KIND).selectedData()) {
        case ExceptionMedia:
            return Form::media;
        case ExceptionSheetBefore:
        case ExceptionSheetAfter:
            return Form::sheet;
        case ExceptionOverlay:
            // The same kind has different controls on the two pipelines, so code that handles a
            // style switches on the form and not on the kind.
            return ConfigIsXpsPipeline(dialog.config()) ? Form::overlayFile : Form::rasterOverlay;
        case ExceptionWatermark:
            return Form::watermark;
        default:
            return Form::none;
    }
}

// The selected exception, in the copy that the dialog works on.
struct EditedSlot {
    BYTE number;
    ExceptionStyle& style;
    ExceptionBlock& block;
};
// The references lead into the dialog's state, so writing through them changes the copy itself.
// Showing code must only read them.
EditedSlot SelectedSlot(Dialog dialog) {
    auto& exceptions = dialog.state<PageExceptions>();
    const auto number = static_cast<BYTE>(dialog.comboBox(IDC_STYLE_SLOT).selectedData());
    return {number, exceptions.styles.at(number), exceptions.blocks.at(number)};
}

bool ListsPages(Dialog dialog) { return HasPageList(dialog.comboBox(IDC_STYLE_USAGE).selectedData()); }

// Showing

// For the selected kind and usage.
void ExceptionStyleShowControls(Dialog dialog) {
    const DWORD form = SelectedForm(dialog);
    EnableField(dialog, IDC_STYLE_USAGE_LABEL, IDC_STYLE_USAGE, form != Form::none);
    // The page list is open only for a usage that lists pages, and never without a kind.
    EnableField(dialog, IDC_STYLE_PAGES_LABEL, IDC_STYLE_PAGES, form != Form::none && ListsPages(dialog));
    for (const Field& field : kFields) {
        dialog.show({field.label, field.control}, (field.forms & form) != 0);
        // Enables each field again, whatever the last kind left behind. The exceptions below must
        // come after this loop, or it would undo them.
        EnableField(dialog, field.label, field.control, true);
    }

    // Other media for a page keeps the page's own size, so the size is visible but greyed, and an
    // icon takes the place of an explanation.
    const bool hasPagePaper = form == Form::media;
    // Only forms with a tray can have a fixed one: for a watermark, 16 & 3 is 0, whatever the
    // printer.
    const bool isTrayFixed = (form & (Form::media | Form::sheet)) && ConfigHasNoTraySwitch(dialog.config());
    EnableField(dialog, IDC_STYLE_SIZE_LABEL, IDC_STYLE_SIZE, !hasPagePaper);
    EnableField(dialog, IDC_STYLE_TRAY_LABEL, IDC_STYLE_TRAY, !isTrayFixed);
    dialog[IDC_STYLE_NO_SIZE].offer(hasPagePaper);
    dialog[IDC_STYLE_NO_TRAY].offer(isTrayFixed);
    PageRedrawIfEnabled(dialog.sheet(), Slot::extraSettings, IDC_STYLE_NO_SIZE);
}

// Refilling drops the selection, so the caller hands over the value to select again.
void FillUsages(Dialog dialog, LONG selected) {
    const DWORD filter = SelectedForm(dialog) == Form::rasterOverlay ? 0 : kNoRasterOverlay;
    UiFillComboFromTable(dialog, IDC_STYLE_USAGE, ExceptionUsageTable, filter);
    dialog.comboBox(IDC_STYLE_USAGE).selectData(selected);
}

// For the selected kind. Usage and pages stay.
void ShowDefaults(Dialog dialog) {
    const PrinterConfiguration& configuration = dialog.config();
    // An empty slot starts with listed pages and an empty list.
    if (SelectedForm(dialog) == Form::none) {
        dialog.comboBox(IDC_STYLE_USAGE).selectData(ExceptionListedPages);
        dialog[IDC_STYLE_PAGES].setText({});
    }
    // From here on the controls of all forms are set, hidden ones too, so a newly chosen kind does
    // not show values left by another exception.
    dialog.comboBox(IDC_STYLE_SIZE).selectData(kPagePaper);
    SelectTray(dialog, IDC_STYLE_TRAY, ConfigGetInputBinDefaultOption(configuration));
    dialog.comboBox(IDC_STYLE_TYPE).selectData(ConfigGetMediaTypeDefaultOption(configuration));
    // For raster output the layer lies in the job's overlay mode, so the default comes from the
    // settings and not from the style.
    const bool isUnder = HasExceptionOverlayUnder(dialog.devmode().priv);
    dialog.comboBox(IDC_STYLE_LAYER).selectData(isUnder ? kRasterOverlayUnder : 0);
    dialog.listBox(IDC_OVERLAY_LIST).select(0);
    dialog.listBox(IDC_STYLE_WATERMARK).select(0);
    dialog[IDC_STYLE_UNDER].check(false);
    dialog[IDC_STYLE_OPAQUE].check(false);
}

void SelectOverlay(Dialog dialog, WideView fileName) {
    OverlaySelectByFileName(dialog.sheet(), Slot::extraSettings, IDC_OVERLAY_LIST, fileName);
    const ItemList list = dialog.listBox(IDC_OVERLAY_LIST);
    // A file that the sheet no longer has falls back to the first entry. Store then writes that
    // entry's name.
    if (list.selection() == ItemList::kNone) list.select(0);
}

void ExceptionStyleShowSlot(Dialog dialog) {
    const auto [number, style, block] = SelectedSlot(dialog);
    // The kind comes first: the usages, the defaults and the form are all worked out from this
    // combo box.
    dialog.comboBox(IDC_STYLE_KIND).selectData(style.StyleType);
    FillUsages(dialog, style.StyleUsage);
    dialog[IDC_STYLE_PAGES].setText(FormatPageNumbers(block));
    // Comes after the usage and pages, because for an empty slot it resets both, and before the
    // switch, which puts the exception's own values over the defaults.
    ShowDefaults(dialog);
    switch (SelectedForm(dialog)) {
        case Form::sheet:
            SelectStandardPaper(dialog, IDC_STYLE_SIZE, style.sheet.StylePaperSize);
            // An inserted sheet has everything that other media has, and its own size besides.
            // Both kinds keep tray and media type in the sheet member.
            [[fallthrough]];
        case Form::media:
            SelectTrayByBinId(dialog, IDC_STYLE_TRAY, style.sheet.StyleBin);
            SelectMediaType(dialog, IDC_STYLE_TYPE, style.sheet.StyleMediaIndex);
            break;
        case Form::rasterOverlay:
            // The mask leaves one of the two values that the layer table knows: the flag or 0.
            dialog.comboBox(IDC_STYLE_LAYER).selectData(style.overlay.StyleOverlayUnder & kRasterOverlayUnder);
            break;
        case Form::overlayFile:
            SelectOverlay(dialog, style.overlay.StyleOverlayFile.text());
            dialog[IDC_STYLE_UNDER].check(style.overlay.StyleOverlayUnder);
            break;
        case Form::watermark:
            dialog.listBox(IDC_STYLE_WATERMARK).selectData(style.watermark.recordNumber);
            // The box asks for under, while the watermark's field says over, so it is turned round
            // here and again when storing.
            dialog[IDC_STYLE_UNDER].check(!style.watermark.StyleWMOver);
            // Each alpha other than kOpaque shows as unchecked, and Store then writes 128.
            dialog[IDC_STYLE_OPAQUE].check(style.watermark.StyleWMAlpha == kOpaque);
            break;
    }
}

// Coming back to the kind that the exception has brings back all of it.
void OnKindChosen(Dialog dialog) {
    const auto [number, style, block] = SelectedSlot(dialog);
    // StoreSlot writes the slot's number into its block, so a match on both means that the copy
    // holds this kind for this slot. Otherwise the chosen usage and the typed pages stay, and the
    // rest goes to defaults.
    if (block.BlockStyleIndex == number && style.StyleType == dialog.comboBox(IDC_STYLE_KIND).selectedData()) {
        ExceptionStyleShowSlot(dialog);
    } else {
        FillUsages(dialog, dialog.comboBox(IDC_STYLE_USAGE).selectedData());
        ShowDefaults(dialog);
    }
}

// Storing

void StoreFields(Dialog dialog, ExceptionStyle& style) {
    const bool isUnder = dialog[IDC_STYLE_UNDER].isChecked();
    switch (SelectedForm(dialog)) {
        case Form::sheet:
            style.sheet.StylePaperSize = SelectedStandardPaperId(dialog, IDC_STYLE_SIZE);
            [[fallthrough]];
        case Form::media:
            // Without trays or media types the fields keep what they have, which is 0 after a
            // change of kind.
            if (HasTrays(dialog.config())) style.sheet.StyleBin = SelectedBinId(dialog, IDC_STYLE_TRAY);
            if (HasMediaTypes(dialog.config()))
                style.sheet.StyleMediaIndex = SelectedMediaTypeValue(dialog, IDC_STYLE_TYPE);
            break;
        case Form::rasterOverlay:
            style.overlay.StyleOverlayUnder = static_cast<BYTE>(dialog.comboBox(IDC_STYLE_LAYER).selectedData());
            break;
        case Form::overlayFile: {
            // Null when nothing is selected; the style then gets an empty file name.
            const OverlayFileEntry* const overlay =
                OverlayGetSelectedEntry(dialog.sheet(), Slot::extraSettings, IDC_OVERLAY_LIST);
            style.overlay.StyleOverlayFile.set(overlay ? FieldText(overlay->wcFileName) : WideView());
            style.overlay.StyleOverlayUnder = isUnder;
            break;
        }
        case Form::watermark:
            // Packing uses this number as the index into the sheet's watermarks.
            style.watermark.recordNumber = dialog.listBox(IDC_STYLE_WATERMARK).selectedData();
            style.watermark.StyleWMOver = !isUnder;
            style.watermark.StyleWMAlpha = dialog[IDC_STYLE_OPAQUE].isChecked() ? kOpaque : kHalfTransparent;
            break;
    }
}

void StorePages(ExceptionBlock& block, WideView text) {
    const std::vector<WORD> pages = TakePageNumbers(text);
    block.BlockPageCount = static_cast<BYTE>(pages.size());
    std::ranges::copy(pages, block.BlockPage);
}

void StoreSlot(Dialog dialog) {
    const auto [number, style, block] = SelectedSlot(dialog);
    const auto type = static_cast<BYTE>(dialog.comboBox(IDC_STYLE_KIND).selectedData());
    // This also clears the length, which marks the style as one that the settings did not have.
    // For an unchanged kind the length and all fields without a control survive.
    if (type != style.StyleType) std::memset(&style, 0, sizeof style);  // the types share their bytes
    style.StyleType = type;
    style.StyleUsage = static_cast<BYTE>(dialog.comboBox(IDC_STYLE_USAGE).selectedData());
    StoreFields(dialog, style);
    // Holds the slot for now; packing numbers the styles anew.
    block.BlockStyleIndex = number;
    // A usage without a list gets an empty text, so pages stored earlier are not kept.
    StorePages(block, ListsPages(dialog) ? dialog[IDC_STYLE_PAGES].text() : WideText());
}

}  // namespace

void InitExceptionStyles(Dialog dialog) {
    SheetContext& sheet = dialog.sheet();
    dialog.setOwnTexts({IDC_STYLE_GROUP, IDC_STYLE_STORE, IDC_STYLE_UNDER, IDC_STYLE_OPAQUE});
    dialog.setOwnLabels({IDC_STYLE_KIND_LABEL, IDC_STYLE_USAGE_LABEL, IDC_STYLE_PAGES_LABEL, IDC_STYLE_LAYER_LABEL,
                         IDC_STYLE_WATERMARK_LABEL, IDC_OVERLAY_LIST_LABEL});
    // Without permission the slots can still be looked through, since their combo box stays
    // enabled.
    dialog.enable({IDC_STYLE_KIND, IDC_STYLE_STORE}, !sheet.noPermission);
    UiFillComboFromTable(dialog, IDC_STYLE_SLOT, ExceptionSlotTable);
    UiFillComboFromTable(dialog, IDC_STYLE_KIND, ExceptionStyleTypeTable);
    FillSheetPapers(dialog, IDC_STYLE_SIZE, IDC_STYLE_SIZE_LABEL);
    PageFillInputTrayCombo(dialog, IDC_STYLE_TRAY, IDC_STYLE_TRAY_LABEL);
    PageFillMediaTypeCombo(dialog, IDC_STYLE_TYPE, IDC_STYLE_TYPE_LABEL);
    UiFillComboFromTable(dialog, IDC_STYLE_LAYER, OverlayLayerTable);
    WatermarkFillList(dialog, IDC_STYLE_WATERMARK, ListedWatermarks::withOverlay);
    OverlayFillList(sheet, Slot::extraSettings);

    // Must be in place before the first slot is shown, which reads it.
    dialog.state<PageExceptions>() =
        DevmodeUnpackExceptionInfo(sheet.devmode->priv, SheetWatermarks(sheet), ConfigIsXpsPipeline(*sheet.config));
    dialog.comboBox(IDC_STYLE_SLOT).select(0);
    // Selecting from code sends no CBN_SELCHANGE, so the slot is shown by hand.
    ExceptionStyleShowSlot(dialog);
    ExceptionStyleShowControls(dialog);
}

void HideExceptionStyles(Dialog dialog) {
    dialog.offer({IDC_STYLE_GROUP, IDC_STYLE_SLOT, IDC_STYLE_STORE, IDC_STYLE_KIND_LABEL, IDC_STYLE_KIND,
                  IDC_STYLE_USAGE_LABEL, IDC_STYLE_USAGE, IDC_STYLE_PAGES_LABEL, IDC_STYLE_PAGES},
                 false);
    // Goes through the same table as showing, so a new row is hidden here as well.
    for (const Field& field : kFields)
        dialog.offer({field.label, field.control}, false);
}

void OnExceptionStyleCommand(Dialog dialog, WPARAM command) {
    switch (command) {
        case MAKEWPARAM(IDC_STYLE_SLOT, CBN_SELCHANGE):
            ExceptionStyleShowSlot(dialog);
            break;
        case MAKEWPARAM(IDC_STYLE_KIND, CBN_SELCHANGE):
            OnKindChosen(dialog);
            break;
        case MAKEWPARAM(IDC_STYLE_USAGE, CBN_SELCHANGE):
            // The typed pages are gone after this, also when the user returns to listed pages.
            if (!ListsPages(dialog)) dialog[IDC_STYLE_PAGES].setText({});
            break;
        case MAKEWPARAM(IDC_STYLE_STORE, BN_CLICKED):
            StoreSlot(dialog);
            break;
        default:
            // Returns before the update below, so commands of other controls do not touch the
            // editor.
            return;
    }
    ExceptionStyleShowControls(dialog);
}

void StoreExceptionStyles(Dialog dialog) {
    // Needs the same watermark list as at the start, because the copy refers to its entries by
    // number.
    DevmodePackExceptionInfo(dialog.config(), dialog.state<PageExceptions>(), SheetWatermarks(dialog.sheet()),
                             dialog.devmode().priv);
}
