// What users do with all settings of an open sheet at once: put them back, load them, save them. The slot is that of
// the page on which they do it; it counts as changed then. Only the older pages offer this, and no sheet shows those.
#pragma once

#include "ids/settings_page.h"
#include "ui/framework/context/sheet_context.h"

// The buttons and list entries that lead back to a default.
enum DefaultSource : WORD {
    BuiltInDefault = IDC_SETTINGS_FACTORY,
    AdministratorDefault = IDC_SETTINGS_DRIVER,  // with the settings of the driver INI and of the external file
    PrinterDefault = IDC_SETTINGS_PRINTER,       // as the spooler keeps it for all users
};
void SettingsRestoreDefaults(SheetContext& sheet, WORD source, Slot slot);
[[nodiscard]] bool SettingsReloadCurrent(SheetContext& sheet,
                                         Slot slot);  // from the printer's own file in the user's folder

// False, and nothing changed, for a file that cannot be read or was made for another printer description. A
// watermark that the sheet lacks comes along.
[[nodiscard]] bool SettingsLoadFile(const WideText& path, SheetContext& sheet, Slot slot);

// False when the file cannot be written, or a list that belongs into it could not be read.
[[nodiscard]] bool SettingsSaveCurrent(const SheetContext& sheet);  // into the printer's own file
[[nodiscard]] bool SettingsSaveAs(WideView name, const WideText& path, const SheetContext& sheet);

void SettingsRefreshSavedList(SheetContext& sheet);

// Asks whether changes shall be applied, or applies them without a question. Returns IDYES, IDNO or IDCANCEL, and 0
// when there are none.
int SettingsConfirmApply(const SheetContext& sheet, HWND page, bool ask);
