// The older pages, which the driver's own sheets don't show, and a sheet of them for stories.
//
//     OlderSheet sheet;  // or another: sheet(edited(samplePrinter("QIR-900-Raster"), "NoTraySwitch", "None"))
//     sheet.open("Media").type("Copies", "3").press("OK");
//     DriverDevmode expected = sheet.before;
//     expected.pub.dmCopies = 3;
//     EXPECT_EQ(differences(sheet.after(), expected), "");
#pragma once

#include <fstream>

#include "entry/installed_driver.h"
#include "ids/color_page.h"
#include "ids/custom_size_page.h"
#include "ids/device_options_page.h"
#include "ids/dialogs.h"
#include "ids/header_footer_page.h"
#include "ids/paper_page.h"
#include "ids/settings_page.h"
#include "legacy/color/color_mode.h"
#include "legacy/color/color_page.h"
#include "legacy/color/color_wizard_page.h"
#include "legacy/common/popup_help.h"
#include "legacy/device/device_options_page.h"
#include "legacy/media/custom_size_page.h"
#include "legacy/media/media_page.h"
#include "legacy/overlays/header_footer_page.h"
#include "legacy/paper/paper_page.h"
#include "legacy/settings/settings_page.h"
#include "ui/pages/about/about.h"
#include "ui/test_sheet.h"

// In the order of their slots, with the columns of PageTable and then the features.
inline constexpr PageTableEntry kOlderPageTable[] = {
    // Media and custom sizes
    {Slot::media, IDS_PAGE_MEDIA, IDD_MEDIA_PAGE, 0, MediaPageProc, MediaPageCommand, MediaPageInit,
     kMediaPageFeatures},
    {Slot::customSizes, IDS_PAGE_CUSTOM_SIZES, IDD_CUSTOM_SIZE_PAGE, 0, CustomSizePageProc, CustomSizePageCommand,
     CustomSizePageInit},

    // Paper
    {Slot::paper, IDS_PAGE_PAPER, IDD_PAPER_PAGE, 0, PaperPageProc, PaperPageCommand, PaperPageInit},

    // Colour, header and footer
    {Slot::color, IDS_PAGE_COLOR, IDD_COLOR_PAGE, 0, ColorPageProc, ColorPageCommand, ColorPageInit,
     kColorPageFeatures},
    {Slot::headerFooter, IDS_PAGE_HEADER_FOOTER, IDD_HEADER_FOOTER_PAGE, 0, HeaderFooterPageProc,
     HeaderFooterPageCommand, HeaderFooterPageInit},

    // Device options
    {Slot::deviceOptions, IDS_PAGE_DEVICE_OPTIONS, IDD_DEVICE_OPTIONS_PAGE, IDD_DEVICE_EQUIPMENT_PAGE,
     DeviceOptionsPageProc, DeviceOptionsPageOnCommand, DeviceOptionsPageInit, kDeviceOptionsPageFeatures},

    // Settings
    {Slot::settings, IDS_PAGE_SETTINGS, IDD_SETTINGS_PAGE, 0, SettingsPageProc, SettingsPageCommand, SettingsPageInit},

    // Colour wizards
    {Slot::colorWizard, IDS_PAGE_COLOR_WIZARDS, IDD_COLOR_WIZARD_PAGE, 0, ColorWizardPageProc, ColorWizardPageCommand,
     ColorWizardPageInit},
};
inline const SheetPages kOlderPages = {
    .table = kOlderPageTable, .aboutDialogProc = AboutButtonDialogProc, .popupHelp = kOlderPopupHelp};

// For layoutFaults: these are empty while there is nothing to say.
inline std::set<int> previewLinesAnd(std::set<int> others = {}) {
    for (int line = IDC_PREVIEW_LINE_FIRST; line <= IDC_PREVIEW_LINE_LAST; ++line)
        others.insert(line);
    return others;
}

// A line for each byte that differs.
inline std::string differences(const DriverDevmode& actual, const DriverDevmode& expected) {
    const auto* const is = reinterpret_cast<const BYTE*>(&actual);
    const auto* const shouldBe = reinterpret_cast<const BYTE*>(&expected);
    std::string lines;
    for (size_t at = 0; at < sizeof(DriverDevmode); ++at)
        if (is[at] != shouldBe[at])
            lines += "byte " + std::to_string(at) + " is " + std::to_string(is[at]) + ", not " +
                     std::to_string(shouldBe[at]) + "\n";
    return lines;
}

// The printer with another text wherever one of its files has the former.
inline platform::Printer edited(platform::Printer printer, std::string_view former, std::string_view text,
                                std::string_view fileName = "CFG.XML") {
    platform::DriverFile& file = *std::ranges::find(printer.files, fileName, &platform::DriverFile::name);
    if (!file.copyOf.empty()) std::getline(std::ifstream(std::exchange(file.copyOf, {})), file.content, '\0');
    size_t at = file.content.find(former);
    EXPECT_NE(at, std::string::npos) << fileName << " has no " << former;
    for (; at != std::string::npos; at = file.content.find(former, at + text.size()))
        file.content.replace(at, former.size(), text);
    return printer;
}

// At its end it cancels what is open, and expects that no window, drawing object or printer handle is left.
struct OlderSheet : InstalledDriver, TestSheet {
    explicit OlderSheet(const platform::Printer& sample = platform::samplePrinter("QIR-900"),
                        const SheetPages& pages = kOlderPages)
        : InstalledDriver(sample), TestSheet(pages, sample.name) {
        initializePrinter();
    }
    ~OlderSheet() {
        user.cancelAll();
        EXPECT_EQ(machine.windows(), 0);
        EXPECT_EQ(machine.drawingObjects(), 0);
    }

    // The sheet begins with the printer's defaults. The function may change them, or what the user may do. The first
    // page of the table is shown on the way, and so is active.
    platform::User& open(const platform::Name& page, const Preparation& prepare = {}) {
        TestSheet::open([this, prepare](SheetContext& context) {
            if (prepare) prepare(context);
            SheetKeepAsApplied(context);
            before = *context.devmode;
        });
        return user.open(page);
    }
    platform::User& openWith(const platform::Name& page, const DriverDevmode& settings) {
        return open(page, [settings](SheetContext& context) { *context.devmode = settings; });
    }

    DriverDevmode before = {};  // as the pages found the settings
    DriverDevmode after() const {
        return user.workingSettings<DriverDevmode>();
    }  // as they have them now, or left them
};
