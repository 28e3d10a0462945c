/*
 * Keeps a vector of template paths and the page's combo box in step: behind two fixed entries,
 * entry n of the box stands for path n - 2. UserTemplatesInit fills both from the list file,
 * opening and saving append a new path to both, and deleting takes it out of both; StoreList then
 * writes the changed vector back. Applying a template runs in a fixed order: check the file,
 * reset, load, refresh the summary. Code that changes the selection itself calls
 * UserTemplateOnSelection afterwards, which sets the buttons and the path shown.
 */
#include "ui/pages/summary/user_templates.h"

#include <algorithm>

#include "config/model/bin_ids.h"
#include "controller/facade/job_settings.h"
#include "controller/facade/settings_files.h"
#include "driver/devmode/devmode_modes.h"
#include "driver/devmode/watermark_output.h"
#include "ids/page_texts.h"
#include "ids/summary_page.h"
#include "ids/watermark_controls.h"
#include "pal/file_status.h"
#include "ui/framework/controls/lists.h"
#include "ui/framework/file_dialogs.h"
#include "ui/framework/message_dialog.h"
#include "ui/pages/summary/summary_rows.h"
#include "ui/pages/summary/template_list.h"

namespace {

constexpr DWORD kLongestChosenPath = 1023;

// Entries of the combo box
enum : int { kCurrentSettings, kDefaultSettings, kFirstTemplate };
constexpr ComboRow kFixedEntries[] = {{kAlways, IDS_TEMPLATE_CURRENT, 0}, {kAlways, IDS_TEMPLATE_DEFAULTS, 0}};

struct UserTemplates {
    std::vector<WideText> paths;
    bool isListRead = false;  // a list that could not be read is not written over
};

std::vector<WideText>& PathsOf(Dialog page) { return page.state<UserTemplates>().paths; }
ItemList ComboOf(Dialog page) { return page.comboBox(IDC_TEMPLATE_LIST); }

// The list

std::optional<WideText> SelectedPath(Dialog page) {
    // The fixed entries 0 and 1 give -2 and -1 and so no path; entry 2 gives index 0, the first
    // path.
    const int index = ComboOf(page).selection() - kFirstTemplate;
    if (index < 0 || index >= std::ssize(PathsOf(page))) return std::nullopt;
    return PathsOf(page)[index];
}

void UserTemplateShowPath(Dialog page, const std::optional<WideText>& path) {
    page[IDC_TEMPLATE_PATH].setText(path ? page.plainString(IDS_FILE) + TEXT(": ") + *path : TEXT("  "));
}

void UserTemplateAppend(Dialog page, const WideText& path) {
    PathsOf(page).push_back(path);
    // A path whose only backslash is its first character is listed whole. The entry has to land at
    // the end of the box, as the path does in the vector, or entries and paths would no longer
    // match.
    ComboOf(page).add(path.rfind('\\') == 0 ? WideView(path) : FileNameOf(path));
}

void StoreList(Dialog page) {
    // After a failed read nothing is written and each change brings the message. The vector and
    // the box keep the change all the same.
    if (!page.state<UserTemplates>().isListRead || !WriteUserTemplateList(PathsOf(page)))
        UiShowMessage(page, IDS_TEMPLATE_LIST_NOT_SAVED);
}

// Selects it, and lists it first when it is new.
void UserTemplateRemember(Dialog page, const WideText& path) {
    // For a new path, index is the old size, which is where UserTemplateAppend then puts it: with
    // three paths listed it is 3, and entry 5 gets selected.
    const auto index = std::ranges::find(PathsOf(page), path) - PathsOf(page).begin();
    if (index == std::ssize(PathsOf(page))) {
        UserTemplateAppend(page, path);
        StoreList(page);
    }
    ComboOf(page).select(kFirstTemplate + static_cast<int>(index));
    // A combo box sends no CBN_SELCHANGE for a selection made by code.
    UserTemplateOnSelection(page);
}

// The settings

void ResetWatermark(PrivateDevmode& settings) {
    ClearWatermark(settings);
    settings.sWMPages = WatermarkPages::first;
    settings.sWMResolution = 0;
    std::ranges::fill(settings.reserved408, 0);
}

// Of the controller, and what the pages keep in the DEVMODE.
void ResetSettings(SheetContext& sheet) {
    DriverDevmode& settings = *sheet.devmode;
    UiResetJobSettings();
    settings.pub.dmCopies = 1;
    settings.pub.dmDefaultSource = kTrayByMedium;
    settings.priv.sScaleTarget = 100;
    settings.priv.sScale = Scaling::zoomCentered;
    settings.priv.sRotate180 = 0;
    settings.priv.sPosterOrient = PosterOrientation::upright;
    settings.priv.PagesPerSheet = 1;
    settings.priv.sMargins = MarginMode::printer;
    ResetWatermark(settings.priv);
    // The watermark page would apply the choice that it still shows. Its first entry is "(No watermark)".
    if (const Dialog page = PageInSlot(sheet, Slot::watermarks)) page.listBox(IDC_WATERMARK_LIST).select(0);
}

// Neither the defaults nor a colleague's template change whose job this is.
void ShowReplacedSettings(Dialog page) {
    UiGiveJobToUser();
    SettingsSummaryList(page);
}

// A load cannot fail, and the reset before it would cost all settings: so the file is looked at first.
[[nodiscard]] bool UserTemplateApply(Dialog page, const WideText& path) {
    if (!UiIsSettingsFile(path)) return false;
    ResetSettings(page.sheet());
    UiLoadSettingsFile(path, {});
    // The reset has put one copy into the DEVMODE, so the loaded number is fetched from the
    // controller. Zero or less becomes 1.
    page.devmode().pub.dmCopies = DevmodeCopies(std::max<LONG>(UiGetFeature(Setting::copies), 1));
    ShowReplacedSettings(page);
    return true;
}

}  // namespace

void UserTemplatesInit(Dialog page) {
    const std::optional<std::vector<WideText>> listed = ReadUserTemplateList();
    // A missing file counts as an empty list that was read, so it may be written later. Only a
    // failed read leaves isListRead false.
    page.state<UserTemplates>() = {.paths = {}, .isListRead = listed.has_value()};
    // The fixed entries must go in first, because the paths are appended behind them.
    UiFillComboFromTable(page, IDC_TEMPLATE_LIST, kFixedEntries);
    for (const WideText& path : listed.value_or(std::vector<WideText>()))
        UserTemplateAppend(page, path);
    ComboOf(page).select(kCurrentSettings);
    UserTemplateOnSelection(page);
}

void UserTemplateOnSelection(Dialog page) {
    const int entry = ComboOf(page).selection();
    // Entry 0 disables both buttons, entry 1 can be applied but not deleted, and from entry 2 on
    // both work.
    page[IDC_TEMPLATE_APPLY].enable(entry >= kDefaultSettings);
    page[IDC_TEMPLATE_DELETE].enable(entry >= kFirstTemplate);
    UserTemplateShowPath(page, SelectedPath(page));
}

void UserTemplateApplySelection(Dialog page) {
    if (const std::optional<WideText> path = SelectedPath(page)) {
        if (!UserTemplateApply(page, *path)) UiShowMessage(page, IDS_TEMPLATE_NOT_OPENED);
    } else if (ComboOf(page).selection() == kDefaultSettings) {
        ResetSettings(page.sheet());
        ShowReplacedSettings(page);
    }
}

void UserTemplateOpen(Dialog page) {
    const std::optional<WideText> path = AskForFileToOpen(page, kLongestChosenPath);
    if (!path) return;
    if (!UserTemplateApply(page, *path)) return UiShowMessage(page, IDS_TEMPLATE_NOT_OPENED);
    // Reached only after the file was applied, so a refused file does not enter the list.
    UserTemplateRemember(page, *path);
}

void UserTemplateSave(Dialog page) {
    const std::optional<WideText> path = AskForFileToSave(page, kLongestChosenPath);
    if (!path) return;
    if (!UiSaveSettingsFile(*path, SavedFor::oneDocument)) return UiShowMessage(page, IDS_TEMPLATE_NOT_SAVED);
    UserTemplateRemember(page, *path);
}

void UserTemplateDelete(Dialog page) {
    const std::optional<WideText> path = SelectedPath(page);
    if (!path) return;
    const ItemList combo = ComboOf(page);
    const int entry = combo.selection();
    // A file that was missing already counts as deleted. The entry leaves the list even when the
    // file stays, and the message about that waits until list and box agree again.
    const bool isGone = DeleteFileW(path->c_str()) || FileIsMissing(*path);
    // SelectedPath gave a path, so entry is in range here: entry 4 erases path 2.
    PathsOf(page).erase(PathsOf(page).begin() + (entry - kFirstTemplate));
    StoreList(page);

    combo.remove(entry);
    combo.select(kCurrentSettings);
    combo.focus();  // the keyboard would be dead on a disabled button
    UserTemplateOnSelection(page);
    if (!isGone) UiShowMessage(page, IDS_TEMPLATE_NOT_DELETED);
}
