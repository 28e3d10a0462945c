/*
 * Opens sheet contexts on a simulated printer and checks what they gather from its configuration,
 * its stored data and the user's own store. Most tests open a sheet more than once with the same
 * configuration and settings, changing the store or making a system call fail in between. What
 * matters most is the difference between a value that is absent and one that could not be read,
 * since storing or saving afterwards must not destroy the latter.
 */
#include "ui/framework/context/sheet_context.h"

#include <gtest/gtest.h>

#include "config/config_papers.h"
#include "config/config_watermarks.h"
#include "config/settings_lists.h"
#include "config/store/printer_access.h"
#include "driver/devmode/watermark_list.h"
#include "driver/settings_printer.h"
#include "pal/file_status.h"
#include "ui/framework/settings_operations.h"
#include "ui/framework/sheet_pages.h"

using namespace platform;

namespace {

struct Press : SettingsPrinter {
    // The settings are declared first and so are made before the configuration is moved out of the
    // base. From then on only the given member holds it.
    explicit Press(const SettingsPrinterTraits& traits = {})
        : SettingsPrinter(traits, ConfigModeSheets), settings(defaults()), given(std::move(configuration)) {}

    OwnedSheetContext open() { return OwnedSheetContext(SheetCreateContext(given, settings)); }

    DriverDevmode settings;
    SharedConfiguration given;
};

}  // namespace

TEST(SheetContext, OfAPlainPrinterHasOnlyTheSpareWatermarkAndNoSwitches) {
    Press press;
    const OwnedSheetContext sheet = press.open();
    ASSERT_EQ(sheet->watermarks.size(), 1u);
    EXPECT_EQ(sheet->watermarks[0].WMType, WatermarkNone);
    EXPECT_FALSE(sheet->useUserStore || sheet->allowExtra || sheet->allowEditDevmode);
    EXPECT_EQ(sheet->overlayLibraryPath, "");
    // The conversion function is there exactly when the codec module was loaded.
    EXPECT_EQ(static_cast<bool>(sheet->hCodecs), sheet->pfnConvertBitmapSource != nullptr);
    EXPECT_TRUE(sheet->hResources);
    EXPECT_EQ(std::ranges::count(sheet->screenFonts, TEXT("Arial"), &ScreenFont::name), 1);
}

TEST(SheetContext, KnowsWhatThePrinterAndItsUserHaveStored) {
    // AllowEditDEVMODE=2 counts as switched on, just as a 1 does.
    Press press({.ini = "[PrinterDriver]\nAllowExtra=1\nAllowEditDEVMODE=2\n",
                 .data = {{"UVM", "Software\\Press"}, {"FontSubs", {"Arial", "Helvetica"}}, {"OverlayZqm", "form.dll"}},
                 .files = {{"form.dll", ""}, {"pressrlib.dll", ""}}});
    // The first sheet of a new user can get a configuration of its own, as a later test shows.
    // This opening is over before the watermark is stored through the given one.
    press.open();
    const WatermarkRecord draft = DefaultTextWatermark();
    EXPECT_TRUE(ConfigStoreWatermarks(*press.given, {&draft, 1}));
    SettingsWriteScreen(press.handle.get(), TEXT("fine"));
    SettingsWriteProfile(press.handle.get(), TEXT("coated"));
    press.settings.pub.dmCopies = 7;

    const OwnedSheetContext sheet = press.open();
    EXPECT_TRUE(sheet->useUserStore && sheet->allowExtra && sheet->allowEditDevmode);
    // The stored watermark and, after it, the spare one that even a plain printer has.
    ASSERT_EQ(sheet->watermarks.size(), 2u);
    EXPECT_EQ(sheet->watermarks[0].WMType, WatermarkText);
    // The list keeps its zeros: 6 characters for Arial, 10 for Helvetica and one more zero to end
    // it make 17.
    EXPECT_EQ(sheet->fontSubstitutions, WideText(TEXT("Arial\0Helvetica\0"), 17));
    EXPECT_TRUE(sheet->overlayLibraryPath.ends_with("\\FORM.DLL"));
    EXPECT_TRUE(sheet->renderLibraryPath.ends_with(TEXT("\\PRESSRLIB.DLL")));
    EXPECT_TRUE(sheet->previewBitmapPath.starts_with(sheet->userFolder + TEXT("\\")));
    EXPECT_EQ(utf8(sheet->savedScreenFile) + " " + utf8(sheet->savedProfileFile), "fine coated");
    // The copies were changed before the sheet was opened, as the context takes its saved settings
    // at that moment.
    EXPECT_EQ(sheet->savedDevmode.pub.dmCopies, 7);
}

TEST(SheetContext, TellsFontSubstitutionsThatCouldNotBeReadFromNone) {
    Press press;
    PrinterDataDelete(press.handle.get(), stored::fontSubstitutes);
    EXPECT_FALSE(press.open()->fontSubstitutionsUnread);

    press.machine.fail("GetPrinterDataW", ERROR_NOT_ENOUGH_MEMORY, "FontSubs");
    const OwnedSheetContext sheet = press.open();
    // The failure ends before the save, so the refusal can only come from what the context
    // remembers. Saving would otherwise write a file without the substitutions.
    press.machine.failNothing();
    EXPECT_TRUE(sheet->fontSubstitutionsUnread);
    EXPECT_FALSE(SettingsSaveAs(TEXT("Mine"), TEXT("C:\\Saved.qst"), *sheet));
    EXPECT_TRUE(FileIsMissing(TEXT("C:\\Saved.qst")));
}

TEST(SheetContext, StoresAColourFileThatWasTakenAwayButNoneThatItCouldNotRead) {
    Press press;
    const HANDLE printer = press.handle.get();
    press.open();
    SettingsWriteScreen(printer, TEXT("fine"));
    SettingsWriteProfile(printer, TEXT("coated"));
    const auto storedBy = [&](const SheetContext& sheet) {
        // The failure has to end first, or the stored names could not be read back for comparison.
        press.machine.failNothing();
        SheetStoreColorFiles(sheet);
        return utf8(SettingsReadScreen(printer)) + "," + utf8(SettingsReadProfile(printer));
    };

    press.machine.fail("GetPrivateProfileStringW", ERROR_SHARING_VIOLATION);
    const OwnedSheetContext unlucky = press.open();
    ASSERT_TRUE(unlucky->screenFile.empty() && unlucky->profileFile.empty());
    // The names are empty in the context only because reading failed, so the stored ones have to
    // stay.
    EXPECT_EQ(storedBy(*unlucky), "fine,coated");

    const OwnedSheetContext sheet = press.open();
    // This time the names had been read, so empty ones mean that the user took them away, and both
    // entries are cleared.
    sheet->screenFile.clear();
    sheet->profileFile.clear();
    EXPECT_EQ(storedBy(*sheet), ",");
}

TEST(SheetContext, OfANewUserHasTheDriversSizesAndLeavesTheCallersConfigurationAlive) {
    Press press({.ini = "[CustomSizes]\nNumCustomSizes=1\nCustomName0=Card\nCustomWidth0=14800\nCustomLength0=42000\n"
                        "CustomMetric0=1\n"});
    OwnedSheetContext first = press.open();
    EXPECT_NE(first->config, press.given);
    EXPECT_EQ(utf8(ConfigGetUserCustomSizeName(*first->config, 0)), "Card");
    // Releases the configuration made for the first sheet; the caller's must still list its
    // papers.
    first.reset();
    EXPECT_GT(ConfigGetPaperCount(*press.given), 0);

    // At the second opening the user is no longer new, and the sheet shares the caller's
    // configuration.
    EXPECT_EQ(press.open()->config, press.given);
}

TEST(SheetContext, HasAnotherCursorWhereThereIsNoHand) {
    Press press;
    // 32649 is the resource number of IDC_HAND, so only the hand cursor fails to load.
    press.machine.fail("LoadCursorW", ERROR_RESOURCE_NAME_NOT_FOUND, "32649");
    EXPECT_EQ(press.open()->handCursor, LoadCursorW(nullptr, IDC_SIZEWE));
}
