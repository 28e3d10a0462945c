#include "legacy/color/color_page.h"

#include "config/config_color.h"
#include "config/config_language.h"
#include "driver/devmode/devmode_color_correction.h"
#include "driver/devmode/watermark_list.h"
#include "ids/adjustments.h"
#include "ids/color_page.h"
#include "ids/dialogs.h"
#include "ids/help.h"
#include "ids/legacy_controls.h"
#include "legacy/color/color_details_dialog.h"
#include "legacy/color/color_mode.h"
#include "legacy/color/color_profile_dialog.h"
#include "legacy/common/adjustments.h"
#include "legacy/common/help_icons.h"
#include "legacy/common/resolution.h"
#include "legacy/common/spare_room.h"
#include "ui/framework/controls/Painting.h"
#include "ui/framework/controls/lists.h"
#include "ui/framework/page_handlers.h"
#include "ui/framework/routing.h"
#include "ui/framework/sheet_pages.h"
#include "ui/pages/previews/preview_panel.h"

namespace {

constexpr int kHelpIcons[] = {IDC_COLOR_NO_CORRECTION};

constexpr ComboRow ImageTypeTable[] = {
    {kAlways, IDS_IMAGE_TYPE_SMALL_JPEG, ImageType::jpegHigh},
    {kAlways, IDS_IMAGE_TYPE_MEDIUM_JPEG, ImageType::usual},
    {kAlways, IDS_IMAGE_TYPE_FINE_JPEG, ImageType::jpegLow},
    {kAlways, IDS_IMAGE_TYPE_PNG, ImageType::png},
};

LONG Chosen(Dialog page, int comboId) { return page.comboBox(comboId).selectedData(); }  // -1 of an empty list

LONG ChosenCorrectionKind(Dialog page) {
    return ConfigGetColorCorrectionOptionKind(page.config(), Chosen(page, IDC_COLOR_CORRECTION));
}

// Print tickets have a value of their own for the usual compression, which has no item.
LONG ImageTypeInSettings(Dialog page) {
    const SHORT type = page.devmode().priv.extension.sImageType;
    return std::ranges::count(ImageTypeTable, type, &ComboRow::data) ? type : SHORT{ImageType::usual};
}

// Settings without an intent show the first one.
LONG IntentInSettings(Dialog page) {
    const ItemList intents = page.comboBox(IDC_COLOR_INTENT);
    const LONG intent = static_cast<LONG>(page.devmode().pub.dmICMIntent);
    return intents.findData(intent) == ItemList::kNone ? intents.itemData(0) : intent;
}

// Showing

// A single correction is worth showing only when the user can set its details.
bool HasCorrectionToChoose(const PrinterConfiguration& configuration) {
    const LONG count = ConfigGetColorCorrectionOptionCount(configuration);
    return count > 1 || (count == 1 && ConfigGetColorCorrectionOptionKind(configuration, 0) == manualCorrection);
}

int CorrectionLabel(const PrinterConfiguration& configuration) {
    const bool hasMore = ConfigHasManualColorCorrection(configuration) || ConfigHasIccColorCorrection(configuration);
    return hasMore ? IDC_COLOR_CORRECTION_LABEL : IDC_COLOR_PRESETS_LABEL;
}

// In black and white, images have contrast and brightness in the place of the correction; a printer language shows it
// disabled.
void ColorPageShowControls(Dialog page, SHORT colorValue, LONG correctionKind) {
    const PrinterConfiguration& configuration = page.config();
    const bool isColor = colorValue == DMCOLOR_COLOR;
    const bool hasAdjustments = !isColor && !ConfigIsPdlOutput(configuration);
    const bool hasCorrection = !hasAdjustments && HasCorrectionToChoose(configuration);
    const bool isIcc = correctionKind == iccCorrection;
    const bool hasIntent = hasCorrection && isIcc && ConfigGetRenderingIntentOptionCount(configuration) > 0;
    const bool hasDetails = hasCorrection && !hasIntent && ConfigHasManualColorCorrection(configuration);

    page.offer({IDC_ADJUST_GROUP, IDC_ADJUST_CONTRAST_LABEL, IDC_ADJUST_CONTRAST, IDC_ADJUST_CONTRAST_SPIN,
                IDC_ADJUST_BRIGHTNESS_LABEL, IDC_ADJUST_BRIGHTNESS, IDC_ADJUST_BRIGHTNESS_SPIN, IDC_COLOR_ADJUST_HINT},
               hasAdjustments);
    for (const int label : {IDC_COLOR_CORRECTION_LABEL, IDC_COLOR_PRESETS_LABEL})
        page[label].show(hasCorrection && label == CorrectionLabel(configuration));
    page.show({IDC_COLOR_CORRECTION_GROUP, IDC_COLOR_CORRECTION, IDC_COLOR_CORRECTION_HINT}, hasCorrection);
    page.show({IDC_COLOR_INTENT_LABEL, IDC_COLOR_INTENT}, hasIntent);
    page[IDC_COLOR_DETAILS].show(hasDetails);

    page.enable({IDC_COLOR_CORRECTION_LABEL, IDC_COLOR_PRESETS_LABEL, IDC_COLOR_CORRECTION, IDC_COLOR_INTENT_LABEL,
                 IDC_COLOR_INTENT},
                hasCorrection && isColor);
    page[IDC_COLOR_DETAILS].enable(hasDetails && isColor && !isIcc && correctionKind != deviceCorrection);
    page[IDC_COLOR_NO_CORRECTION].offer(hasCorrection && !isColor);
}

void InitCorrection(Dialog page) {
    const PrinterConfiguration& configuration = page.config();
    page.setOwnTexts({IDC_COLOR_DETAILS});
    page.setLabels({{CorrectionLabel(configuration), IDC_COLOR_CORRECTION_LABEL}});
    page.setOwnLabels({IDC_COLOR_INTENT_LABEL});
    PageFillOptionCombo(page, IDC_COLOR_CORRECTION, 0,
                        {ConfigGetColorCorrectionOptionCount, ConfigIsColorCorrectionOptionDisabled,
                         ConfigGetColorCorrectionOptionDisplayName});
    page.comboBox(IDC_COLOR_CORRECTION).selectData(page.devmode().priv.extension.sColorCorrection);

    const ItemList intents = page.comboBox(IDC_COLOR_INTENT);
    intents.clear();
    for (LONG option = 0; option < ConfigGetRenderingIntentOptionCount(configuration); ++option) {
        const WideText name = ConfigGetRenderingIntentOptionDisplayName(configuration, option);  // may be a keyword
        intents.add(ResLoadKeywordString(*configuration.resources, name),
                    static_cast<LONG>(ConfigGetRenderingIntentValue(configuration, option)));
    }
    intents.selectData(static_cast<LONG>(page.devmode().pub.dmICMIntent));
}

void InitImageType(Dialog page) {
    const auto controls = {IDC_COLOR_IMAGE_TYPE_LABEL, IDC_COLOR_IMAGE_TYPE};
    if (!ConfigIsXpsPipeline(page.config())) return page.offer(controls, false);
    page.setOwnLabels({IDC_COLOR_IMAGE_TYPE_LABEL});
    UiFillComboFromTable(page, IDC_COLOR_IMAGE_TYPE, ImageTypeTable);
    page.comboBox(IDC_COLOR_IMAGE_TYPE).selectData(ImageTypeInSettings(page));
    if (ConfigIsPlainImageOutput(page.config())) return;

    const LONG gap = page[IDC_COLOR_IMAGE_TYPE].bounds().top - page[IDC_COLOR_RESOLUTION].bounds().top;
    for (const int id : controls)
        page[id].moveBy(0, -gap);
}

void InitQuality(Dialog page) {
    constexpr DWORD kLongestAdjustment = 4;
    if (!ConfigIsPlainImageOutput(page.config()))
        return page.offer({IDC_COLOR_RESOLUTION_LABEL, IDC_COLOR_RESOLUTION, IDC_COLOR_BLACK_TEXT}, false);
    const PrivateDevmode& settings = page.devmode().priv;
    page.setOwnTexts({IDC_COLOR_BLACK_TEXT});
    PageFillResolutionCombo(page, IDC_COLOR_RESOLUTION, IDC_COLOR_RESOLUTION_LABEL);
    page.comboBox(IDC_COLOR_RESOLUTION).selectData(settings.extension.sResolution);
    page[IDC_COLOR_BLACK_TEXT].check(settings.sBlackText != 0);
    InitAdjustments(page, kLongestAdjustment);
}

void InitGroups(Dialog page) {
    page.setOwnTexts({IDC_COLOR_MODE_HINT, IDC_COLOR_CORRECTION_GROUP, IDC_COLOR_CORRECTION_HINT, IDC_COLOR_ADJUST_HINT,
                      IDC_COLOR_QUALITY_GROUP});
    if (ConfigIsPlainImageOutput(page.config()) || ConfigIsXpsPipeline(page.config())) return;
    page[IDC_COLOR_QUALITY_GROUP].offer(false);
    TakeRoomOf(page, IDC_COLOR_QUALITY_GROUP, {IDC_COLOR_CORRECTION_GROUP, IDC_ADJUST_GROUP});
}

void ColorPagePaint(Dialog page) {
    const Painting painting(page);
    PreviewDrawColorMode(page, painting.dc());
    PagePaintPreviewAndLogo(page, painting.dc());
}

// Comparing. Where there is nothing to choose, the settings keep their option.

bool IsAnother(LONG chosen, LONG inSettings) { return chosen >= 0 && chosen != inSettings; }

bool CorrectionDiffers(Dialog page) {
    const DriverDevmode& settings = page.devmode();
    return ObjectCorrectionsDiffer(settings.priv.extension, page.sheet().savedDevmode.priv.extension) ||
           IsAnother(Chosen(page, IDC_COLOR_CORRECTION), settings.priv.extension.sColorCorrection) ||
           (ChosenCorrectionKind(page) == iccCorrection &&
            IsAnother(Chosen(page, IDC_COLOR_INTENT), IntentInSettings(page)));
}

bool QualityDiffers(Dialog page) {
    const PrivateDevmode& settings = page.devmode().priv;
    return IsAnother(Chosen(page, IDC_COLOR_RESOLUTION), settings.extension.sResolution) ||
           SHORT{page[IDC_COLOR_BLACK_TEXT].isChecked()} != settings.sBlackText || AdjustmentsDiffer(page) ||
           ColorFilesDiffer(page.sheet());
}

bool ImageTypeDiffers(Dialog page) { return IsAnother(Chosen(page, IDC_COLOR_IMAGE_TYPE), ImageTypeInSettings(page)); }

bool Differs(Dialog page) {
    const PrivateDevmode& settings = page.devmode().priv;
    const bool modeDiffers = settings.ulColorMode != ColorMode::monochrome &&
                             IsAnother(ColorPageGetCheckedColorMode(page), settings.extension.sColorIndex);
    return modeDiffers || CorrectionDiffers(page) || ImageTypeDiffers(page) ||
           (ConfigIsPlainImageOutput(page.config()) && QualityDiffers(page));
}

void ColorPageCheckChanged(Dialog page) { page.setChanged(Differs(page)); }

// Storing

void StoreColorMode(Dialog page) {
    DriverDevmode& settings = page.devmode();
    const LONG option = ColorPageGetCheckedColorMode(page);
    if (settings.priv.ulColorMode == ColorMode::monochrome) {
        settings.pub.dmColor = 0;
    } else if (option >= 0) {
        settings.priv.extension.sColorIndex = static_cast<SHORT>(option);
        settings.pub.dmColor = ColorPageGetColorModeValue(page);
    }
}

// A watermark has one overlay for colour and one for black and white. One that is printed from its image has none.
void StoreWatermarkOverlay(SheetContext& sheet) {
    PrivateDevmode& settings = sheet.devmode->priv;
    if (ConfigIsXpsPipeline(*sheet.config) || (settings.ulWMType & WatermarkFlag::image)) return;
    const LONG index = WatermarkFindRecord(sheet.watermarks, settings);
    if (index < 0) return;
    const WatermarkRecord& record = sheet.watermarks[index];
    const bool isColor = sheet.devmode->pub.dmColor == DMCOLOR_COLOR || settings.ulColorMode == ColorMode::forced;
    const WCHAR* const file = isColor && !ConfigIsImageOutput(*sheet.config) ? record.WMColorFile : record.WMFileName;
    SetFieldText(settings.wcWMFileName, WatermarkPathInSettings(file));
}

void StoreCorrection(Dialog page) {
    const LONG option = Chosen(page, IDC_COLOR_CORRECTION);
    if (option < 0) return;
    const PrinterConfiguration& configuration = page.config();
    const LONG kind = ChosenCorrectionKind(page);
    auto& [pub, priv] = page.devmode();
    priv.extension.sColorCorrection = static_cast<SHORT>(option);
    pub.dmICMMethod = kind == iccCorrection ? DMICMMETHOD_SYSTEM : DMICMMETHOD_NONE;
    pub.dmICMIntent = kind == iccCorrection ? std::max<LONG>(Chosen(page, IDC_COLOR_INTENT), 0) : 0;

    DevmodeClearColorCorrectionCommands(priv);
    if (kind == presetCorrection) DevmodeApplyColorCorrectionPreset(priv.extension, configuration);
    if ((kind == presetCorrection || kind == manualCorrection) && ConfigIsPdlOutput(configuration))
        DevmodeSetColorCorrectionCommands(priv, configuration);
}

void StoreQuality(Dialog page) {
    DriverDevmode& settings = page.devmode();
    const ResolutionChange change = StoreResolution(settings, page.config(), Chosen(page, IDC_COLOR_RESOLUTION));
    change.rescaleMargins(settings.priv);
    settings.priv.sBlackText = page[IDC_COLOR_BLACK_TEXT].isChecked();
    StoreAdjustments(page);
    SheetStoreColorFiles(page.sheet());
}

// A constraint that another page has set off changes colour mode and resolution here without a notification.
void ColorPageApply(Dialog page) {
    if (!page.isChanged() && !Differs(page)) return;
    StoreColorMode(page);
    StoreWatermarkOverlay(page.sheet());
    StoreCorrection(page);
    if (ConfigIsPlainImageOutput(page.config())) StoreQuality(page);
    if (ImageTypeDiffers(page))
        page.devmode().priv.extension.sImageType = static_cast<SHORT>(Chosen(page, IDC_COLOR_IMAGE_TYPE));
    SheetApplyPage(page.sheet(), Slot::color);
}

// The user

void OnColorsChosen(Dialog page) {
    ColorPageShowControls(page, ColorPageGetColorModeValue(page), ChosenCorrectionKind(page));
    UiInvalidateControl(page, IDC_COLOR_SAMPLE);
    RedrawPreview(page);
}

void OnCommand(Dialog page, WPARAM command) {
    switch (command) {
        case MAKEWPARAM(IDC_COLOR_DETAILS, BN_CLICKED):
            return ShowColorDetails(page, Chosen(page, IDC_COLOR_CORRECTION));
        case MAKEWPARAM(IDC_COLOR_MODE_FIRST, BN_CLICKED):
        case MAKEWPARAM(IDC_COLOR_MODE_LAST, BN_CLICKED):
            return OnColorsChosen(page);
        case MAKEWPARAM(IDC_COLOR_CORRECTION, CBN_SELCHANGE):
            OnColorsChosen(page);
            return page[IDC_COLOR_CORRECTION].focus();
        default:
            return OnAdjustmentCommand(page, command);
    }
}

// Profile and screen are for specialists, who know of the double click with the right button on the logo.
bool OnMessage(Dialog page, UINT message, WPARAM, LPARAM lParam) {
    if (message != WM_RBUTTONDBLCLK || !PageHitTestLinkControl(page, lParam)) return false;
    if (ConfigIsPlainImageOutput(page.config()) && AskForColorFiles(page)) ColorPageCheckChanged(page);
    return false;
}

}  // namespace

void ColorPageInit(Dialog page) {
    HideHelpIcons(page, kHelpIcons);
    InitGroups(page);
    ColorPageInitColorModeButtons(page);
    ColorPageCheckColorMode(page, page.devmode().priv.extension.sColorIndex);
    page.enable({IDC_COLOR_MODE_GROUP, IDC_COLOR_MODE_FIRST, IDC_COLOR_MODE_LAST}, ConfigHasColorOption(page.config()));
    InitCorrection(page);
    InitImageType(page);
    InitQuality(page);  // last: filling its edits compares the whole page with the settings
    ColorPageShowControls(page, page.devmode().pub.dmColor, ChosenCorrectionKind(page));
    page[IDC_COLOR_CORRECTION].focus();
    if (page.sheet().noPermission)
        page.enable({IDC_COLOR_MODE_FIRST, IDC_COLOR_MODE_LAST, IDC_COLOR_CORRECTION, IDC_COLOR_INTENT,
                     IDC_COLOR_IMAGE_TYPE, IDC_COLOR_RESOLUTION, IDC_COLOR_BLACK_TEXT, IDC_ADJUST_CONTRAST,
                     IDC_ADJUST_CONTRAST_SPIN, IDC_ADJUST_BRIGHTNESS, IDC_ADJUST_BRIGHTNESS_SPIN},
                    false);
}

void ColorPageCommand(Dialog page, WPARAM wParam, LPARAM) {
    OnCommand(page, wParam);
    PageRedrawIfEnabled(page.sheet(), Slot::color, IDC_COLOR_NO_CORRECTION);
    ColorPageCheckChanged(page);
}

INT_PTR CALLBACK ColorPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {.slot = Slot::color,
                                            .helpTopic = IDH_COLOR_PAGE,
                                            .checksConstraints = true,
                                            .onSetActive = RedrawPreview,
                                            .onApply = ColorPageApply,
                                            .onPaint = ColorPagePaint,
                                            .onVScroll = OnAdjustmentScroll,
                                            .onMessage = OnMessage,
                                            .helpIcons = kHelpIcons};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
