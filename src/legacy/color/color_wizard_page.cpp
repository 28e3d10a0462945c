#include "legacy/color/color_wizard_page.h"

#include "config/store/settings_file.h"
#include "ids/color_page.h"
#include "ids/help.h"
#include "pal/programs.h"
#include "ui/framework/controls/Painting.h"
#include "ui/framework/routing.h"
#include "ui/pages/previews/fitted_bitmaps.h"

namespace {

constexpr int kPictures[] = {IDC_WIZARD_PICTURE_FIRST, IDC_WIZARD_PICTURE_FIRST + 1, IDC_WIZARD_PICTURE_FIRST + 2,
                             IDC_WIZARD_PICTURE_FIRST + 3, IDC_WIZARD_PICTURE_FIRST + 4};
constexpr int kWizards = std::size(kPictures);

// Read anew each time. The file counts its sections from 1.
WideText WizardValue(int wizard, const WCHAR* key) {
    const SettingsKey section(TEXT("Wizard"), wizard + 1);
    return SettingsSection(TEXT("C:\\TEMP\\COLORSET.INI"), section.text()).text(key);
}

void ColorWizardPagePaint(Dialog page) {
    const Painting painting(page);
    for (int wizard = 0; wizard < kWizards; ++wizard)
        if (const WideText file = WizardValue(wizard, TEXT("BMP")); !file.empty())
            PreviewDrawBitmapFile(page, painting.dc(), kPictures[wizard], file);
}

}  // namespace

void ColorWizardPageInit(Dialog page) {
    page.setOwnTexts({IDC_WIZARD_GROUP, IDC_WIZARD_HINT});
    for (int wizard = 0; wizard < kWizards; ++wizard) {
        const Control button = page[IDC_WIZARD_FIRST + wizard];
        const WideText name = WizardValue(wizard, TEXT("Name"));
        button.setText(name);
        button.show(!name.empty());
        button.enable(!name.empty() && !page.sheet().noPermission);
    }
}

// The sheet stands still until the wizard has ended.
void ColorWizardPageCommand(Dialog, WPARAM wParam, LPARAM) {
    const int wizard = LOWORD(wParam) - IDC_WIZARD_FIRST;
    if (wizard < 0 || wizard >= kWizards) return;
    if (const WideText command = WizardValue(wizard, TEXT("Command")); !command.empty())
        StartProgram({.commandLine = command, .flags = DETACHED_PROCESS, .waitForEnd = true});
}

INT_PTR CALLBACK ColorWizardPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam) {
    static constexpr PageRouting routing = {.slot = Slot::colorWizard,
                                            .helpTopic = HELP_COLOR_WIZARD_PAGE,
                                            .onPaint = ColorWizardPagePaint,
                                            .helpIcons = kPictures};
    return RoutePageMessage(routing, page, message, wParam, lParam);
}
