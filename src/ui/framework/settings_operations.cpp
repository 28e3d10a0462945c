/*
 * Replaces, loads and saves all settings of an open sheet as one record. Restoring and loading
 * write into sheet.devmode first and then call MarkPageChanged, which makes the open pages show
 * the new values and lets the user apply them. Loading also has to match the watermark named in
 * the settings with the sheet's own list, and adds it there if it is absent. Saving only reads the
 * sheet.
 */
#include "ui/framework/settings_operations.h"

#include <algorithm>
#include <tuple>

#include "config/config_texts.h"
#include "config/settings_lists.h"
#include "config/store/printer_access.h"
#include "config/store/settings_path.h"
#include "driver/devmode/devmode_default.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/devmode/settings_devmode.h"
#include "driver/devmode/watermark_list.h"
#include "driver/devmode/watermark_output.h"
#include "ids/strings.h"
#include "ui/framework/page_handlers.h"
#include "ui/framework/sheet_pages.h"
#include "ui/framework/sheet_watermarks.h"

namespace {

void MarkPageChanged(SheetContext& sheet, Slot slot) {
    SheetRefreshPages(sheet, true);
    PageSlot& page = sheet.slot(slot);
    // PSM_CHANGED makes the property sheet enable its Apply button. The flag below is set
    // separately because SheetRefreshPages marks only the pages it refreshes, and Slot::settings
    // is not among them.
    SendMessageW(GetParent(page.hwnd), PSM_CHANGED, reinterpret_cast<WPARAM>(page.hwnd), 0);
    page.changed = true;
}

// Type and text must agree for both kinds; after that, a text is compared by font and appearance,
// an image by its name, transparency and scales. Overlay file names are left out, as they may
// differ for equal watermarks. Any other type equals nothing, not even itself.
bool IsSameWatermark(const WatermarkRecord& left, const WatermarkRecord& right) {
    const auto appearance = [](const WatermarkRecord& record) {
        return std::tuple(record.WMOutline, record.WMBold, record.WMItalic, record.WMRTL, record.WMSize, record.WMAngle,
                          record.WMColor);
    };
    if (left.WMType != right.WMType || FieldText(left.WMString) != FieldText(right.WMString)) return false;
    if (left.WMType == WatermarkText)
        return FieldText(left.WMFace) == FieldText(right.WMFace) && appearance(left) == appearance(right);
    return left.WMType == WatermarkImage && FieldText(left.WMImageName) == FieldText(right.WMImageName) &&
           left.WMTransparency == right.WMTransparency && left.WMScaleX == right.WMScaleX &&
           left.WMScaleY == right.WMScaleY;
}

bool HasTrueTypeFont(const ScreenFontList& fonts, WideView name) {
    return std::ranges::any_of(
        fonts, [name](const ScreenFont& font) { return font.kind == ScreenFont::trueType && font.name == name; });
}

// The sheet's own watermark like the saved one, or a new one in the place for it. The saved one's files are of another
// computer.
WatermarkRecord& FindOrAddWatermark(SheetContext& sheet, const WatermarkRecord& saved) {
    const auto same = std::ranges::find_if(
        sheet.watermarks, [&](const WatermarkRecord& record) { return IsSameWatermark(record, saved); });
    if (same != sheet.watermarks.end()) return *same;
    // The last record is the free place, which SettingsSaveAs leaves out when it writes the list.
    // The list must therefore hold at least this one.
    WatermarkRecord& added = sheet.watermarks.back();
    added = saved;
    if (added.WMType == WatermarkText && !HasTrueTypeFont(sheet.screenFonts, FieldText(added.WMFace)))
        std::ranges::fill(added.WMFace, WCHAR{});
    // Without a file name HasFiles is false, so a watermark that needs an overlay gets new files
    // from MakeWatermarkReady when it is applied.
    std::ranges::fill(added.WMFileName, WCHAR{});
    std::ranges::fill(added.WMColorFile, WCHAR{});
    return added;
}

// The settings name an overlay file of the computer on which they were saved. The file's own list tells from which
// watermark it was made.
void TakeOverWatermark(const WideText& path, SheetContext& sheet) {
    PrivateDevmode& settings = sheet.devmode->priv;
    const std::vector<WatermarkRecord> saved = SettingsReadWatermarkSection(path);
    const LONG index = WatermarkFindRecord(saved, settings);
    // The file's list does not have the watermark either, so nothing can be made from it. The
    // settings go on without one rather than name a file that belongs to no record.
    if (index < 0) {
        settings.ulWMType = 0;
        std::ranges::fill(settings.wcWMFileName, WCHAR{});
        return;
    }
    std::ignore = ApplyWatermarkToDevmode(sheet, FindOrAddWatermark(sheet, saved[index]));
    // Comes after the apply, since FindOrAddWatermark returned a reference into this very list and
    // compacting may move records.
    WatermarkCompactList(sheet.watermarks);
}

}  // namespace

// A source other than AdministratorDefault and PrinterDefault gives the built-in default without
// presets. The whole record is replaced, so unsaved edits in it are gone.
void SettingsRestoreDefaults(SheetContext& sheet, WORD source, Slot slot) {
    const PresetSettings presets =
        source == AdministratorDefault ? PresetSettings::administrators : PresetSettings::none;
    *sheet.devmode = source == PrinterDefault ? DevmodeReadPrinterDefault(*sheet.config)
                                              : DevmodeBuildDefault(*sheet.config, sheet.printerName, presets);
    MarkPageChanged(sheet, slot);
}

bool SettingsReloadCurrent(SheetContext& sheet, Slot slot) {
    if (SettingsLoadFile(SettingsGetFilePath(sheet.hPrinter), sheet, slot)) return true;
    // Loading failed and left the record as it was, but the pages are still shown anew and marked.
    // On success SettingsLoadFile has done this already.
    MarkPageChanged(sheet, slot);
    return false;
}

bool SettingsLoadFile(const WideText& path, SheetContext& sheet, Slot slot) {
    if (!SettingsReadPrinterSettings(path, *sheet.config, *sheet.devmode)) return false;
    // A function rather than a stored index, because TakeOverWatermark can change both the list
    // and the settings between the two searches.
    const auto findWatermark = [&] { return WatermarkFindRecord(sheet.watermarks, sheet.devmode->priv); };
    if ((sheet.devmode->priv.ulWMType & WatermarkFlag::overlayFile) && findWatermark() < 0)
        TakeOverWatermark(path, sheet);
    // Settings without a watermark still hold the file name of the one before.
    if (const LONG index = findWatermark(); index >= 0 && sheet.devmode->priv.ulWMType != 0)
        std::ignore = ApplyWatermarkToDevmode(sheet, sheet.watermarks[index]);  // the watermark page tries again
    MarkPageChanged(sheet, slot);
    return true;
}

bool SettingsSaveCurrent(const SheetContext& sheet) {
    return SettingsWritePrinterSettings(SettingsGetFilePath(sheet.hPrinter), *sheet.config, *sheet.devmode);
}

bool SettingsSaveAs(WideView name, const WideText& path, const SheetContext& sheet) {
    if (sheet.fontSubstitutionsUnread) return false;
    // All but the free record at the end: of 4 records, 3 are written. An empty list would make
    // the subtraction wrap around.
    const std::span watermarks(sheet.watermarks);
    return SettingsWriteFile(path, name, *sheet.config, *sheet.devmode, watermarks.first(watermarks.size() - 1),
                             sheet.fontSubstitutions);
}

void SettingsRefreshSavedList(SheetContext& sheet) {
    // The list is rebuilt before the combo boxes are filled from it. Pages without a window are
    // passed over, as they have no combo box yet.
    sheet.savedSettings = SettingsBuildSavedList(*sheet.config, *sheet.devmode);
    for (const PageSlot& page : sheet.slots)
        if (page.hwnd) PageFillSavedSettingsCombo(sheet, page.hwnd);
}

int SettingsConfirmApply(const SheetContext& sheet, HWND page, bool ask) {
    if (std::ranges::none_of(sheet.slots, &PageSlot::changed)) return 0;
    const int answer = ask ? MessageBoxW(page, ConfigLoadString(*sheet.config, IDS_SETTINGS_APPLY_QUESTION).c_str(),
                                         ConfigLoadString(*sheet.config, IDS_SETTINGS_APPLY_TITLE).c_str(),
                                         MB_YESNOCANCEL | MB_ICONQUESTION)
                           : IDYES;
    // SendMessageW returns only after the sheet has handled the request, so the pages have had
    // their turn to apply when the caller goes on. With ask false this is reached without a
    // message box, and IDYES is returned as well.
    if (answer == IDYES) SendMessageW(GetParent(page), PSM_APPLY, 0, 0);
    return answer;
}
