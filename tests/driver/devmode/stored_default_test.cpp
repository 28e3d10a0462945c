/*
 * Exercises the default settings stored with a printer, the search for its render module and the
 * choice of its spool folder. Settings are written through a printer handle and read through the
 * configuration, which falls back to the printer's ini text when the stored ones cannot be used.
 * The expected copy counts tell which source was used.
 */
#include "driver/devmode/stored_default.h"

#include <gtest/gtest.h>

#include "config/render_module.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/settings_printer.h"

using platform::utf8;

TEST(StoredDefault, IsBuiltAnewWhenItIsUseless) {
    const SettingsPrinter printer({.ini = "[PrinterSettings]\nCopies=3\n"});
    const PrinterConfiguration& configuration = *printer.configuration;
    EXPECT_EQ(DevmodeReadPrinterDefault(configuration).pub.dmCopies, 3);

    DriverDevmode settings = printer.defaults();
    settings.pub.dmCopies = 5;
    DevmodeWritePrinterDefault(printer.handle.get(), settings);
    EXPECT_EQ(DevmodeReadPrinterDefault(configuration).pub.dmCopies, 5);

    settings.pub.dmCopies = 7;
    // SetPrinterGlobalDevmode is called directly here to store settings whose private size does
    // not match. The reader must then answer with the 3 copies of the ini text, not with 7, and
    // must leave the stored settings as they are.
    settings.pub.dmDriverExtra = 100;  // as another driver version left it
    EXPECT_TRUE(SetPrinterGlobalDevmode(printer.handle.get(), settings));
    EXPECT_EQ(DevmodeReadPrinterDefault(configuration).pub.dmCopies, 3);
    const DriverDevmode stored = ReadStoredDefault(printer.handle.get()).value();
    EXPECT_EQ(stored.pub.dmCopies, 7);
    EXPECT_EQ(stored.priv.sMediaTypeIndex, 0);
}

TEST(StoredDefault, IsWrittenByAnAdministratorWhoMayNotChangePermissions) {
    const SettingsPrinter printer;
    WCHAR name[] = TEXT("Press 7");
    // This access right does not include the right to change the printer's permissions, so writing
    // the default must succeed without it. Reading back goes through another handle, which shows
    // that the settings were stored with the printer.
    PRINTER_DEFAULTSW access = {nullptr, nullptr, PRINTER_ACCESS_ADMINISTER};
    PrinterHandle administered;
    ASSERT_TRUE(OpenPrinterW(name, administered.out(), &access));

    DriverDevmode settings = printer.defaults();
    settings.pub.dmCopies = 5;
    DevmodeWritePrinterDefault(administered.get(), settings);
    EXPECT_EQ(DevmodeReadPrinterDefault(*printer.configuration).pub.dmCopies, 5);
}

TEST(StoredDefault, FindsTheRenderModule) {
    const SettingsPrinter printer;
    EXPECT_TRUE(utf8(FindRenderModulePath(*printer.configuration)).ends_with("qirrender.dll"));
    EXPECT_EQ(GetRenderModuleVersion(*printer.configuration), 0x0100);
    const SettingsPrinter xpsPrinter({.xpsPipeline = true, .files = {{"qirxpspcl5.dll", ""}}});
    // The file was set up under a lower-case name, and ends_with respects case, so the path
    // carries the module name in the driver's own spelling.
    EXPECT_TRUE(utf8(FindRenderModulePath(*xpsPrinter.configuration)).ends_with("QIRXPSPCL5.DLL"));
}

TEST(StoredDefault, SpoolsLargeJobsWhereTheAdministratorWants) {
    const char* const key = "HKLM\\SYSTEM\\CurrentControlSet\\Control\\Print\\Printers\\Press 7";
    for (const auto& [language, folder] :
         {std::pair{"image/tiff", "\"D:\\\\Spool\""}, {"application/postscript", ""}}) {
        const SettingsPrinter printer({.language = language, .data = {{"DefaultSpoolDirectory", "D:\\Spool"}}});
        // The server in front and the suffix behind the comma must both be dropped to reach the
        // key of Press 7. Only the image printer gets the folder; for PostScript the value stays
        // absent although the same data is set.
        SetPrinterSpoolDirectory(*printer.configuration, u"\\\\SRV1\\Press 7,LocalOnly");
        EXPECT_EQ(printer.machine.registry(key, "SpoolDirectory"), folder);
    }
}
