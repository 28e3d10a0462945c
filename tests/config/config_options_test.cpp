/*
 * Installs and removes the units of a press and follows what that does to papers, trays, duplex
 * and memory, and what is saved about it. Changes act on the configuration at once, while the list
 * of units reaches the printer's data when it is saved. A configuration made after that reads the
 * saved state, which the tests use to see that it has arrived.
 */
#include "config/config_options.h"

#include <gtest/gtest.h>

#include "config/config_language.h"
#include "config/config_papers.h"
#include "config/model/model_queries.h"
#include "config/press.h"

using platform::utf8;

namespace {

// The positions of the units in the press's description. The digits of installed() come in the
// same order.
enum Unit : LONG { feeder, duplex, disk, server };

// One digit for each unit, 1 when it is installed: "0110" means the duplex unit and the disk.
std::string installed(const PrinterConfiguration& configuration) {
    std::string units;
    for (LONG unit = 0; unit < ConfigGetInstallableOptionCount(configuration); ++unit)
        units += ConfigIsInstallableOptionInstalled(configuration, unit) ? '1' : '0';
    return units;
}

bool offersTray(const PrinterConfiguration& configuration, LONG tray) {
    return ModelGetOption(configuration.model, features::inputTray, tray).offered;
}

}  // namespace

TEST(ConfigOptions, ComeAndGoWithAllThatTheyBring) {
    const Press press;
    const OwnedConfiguration configuration = press.configure();
    // The index can be kept throughout the test, since units disable and enable papers but do not
    // move them.
    const LONG a3 = ConfigFindPaperIndexById(*configuration, 8);
    EXPECT_TRUE(ConfigIsPaperDisabledAt(*configuration, a3));
    EXPECT_FALSE(offersTray(*configuration, 2));

    // The feeder brings both A3 and the tray at index 2; without it neither can be used.
    ConfigInstallOption(*configuration, feeder);
    EXPECT_FALSE(ConfigIsPaperDisabledAt(*configuration, a3));
    EXPECT_TRUE(offersTray(*configuration, 2));
    ConfigUninstallOption(*configuration, feeder);
    EXPECT_TRUE(ConfigIsPaperDisabledAt(*configuration, a3));

    EXPECT_TRUE(ConfigHasManualDuplex(*configuration));
    ConfigInstallOption(*configuration, server);  // with the units that it needs
    EXPECT_EQ(installed(*configuration), "0111");
    EXPECT_TRUE(ConfigHasDeviceDuplex(*configuration));
    EXPECT_FALSE(ConfigHasManualDuplex(*configuration));
    // Units that came along with the server stay when it goes: "0111" becomes "0110", not "0000".
    ConfigUninstallOption(*configuration, server);
    EXPECT_EQ(installed(*configuration), "0110");

    // -1 and 4 lie on either side of the four units. Installing or removing them has no effect,
    // which the unchanged "0110" shows at the end.
    for (const LONG nothing : {-1, 4}) {
        ConfigInstallOption(*configuration, nothing);
        ConfigUninstallOption(*configuration, nothing);
        EXPECT_FALSE(ConfigIsInstallableOptionInstalled(*configuration, nothing));
        EXPECT_FALSE(ConfigIsInstallableOptionAttachable(*configuration, nothing));
        EXPECT_EQ(utf8(ConfigGetInstallableOptionDisplayName(*configuration, nothing)), "");
    }
    EXPECT_EQ(installed(*configuration), "0110");
}

TEST(ConfigOptions, FollowWhatThePrinterReports) {
    const Press press;
    const OwnedConfiguration configuration = press.configure();
    // The printer names a tray, not a unit: Bin3 belongs to the feeder, so the first digit becomes
    // 1.
    ConfigInstallInputBinUnit(*configuration, TEXT("Bin3"));
    ConfigInstallInputBinUnit(*configuration, TEXT("Bin4"));  // there is none
    ConfigInstallDuplexUnit(*configuration);
    ConfigInstallHardDisk(*configuration);
    EXPECT_EQ(installed(*configuration), "1110");
    ConfigUninstallInputBinUnit(*configuration, TEXT("Bin3"));
    ConfigUninstallDuplexUnit(*configuration);
    ConfigUninstallHardDisk(*configuration);
    EXPECT_EQ(installed(*configuration), "0000");
}

TEST(ConfigOptions, HaveNamesForTheUser) {
    const Press press;
    const OwnedConfiguration configuration = press.configure();
    EXPECT_EQ(utf8(ConfigGetInstallableOptionDisplayName(*configuration, feeder)), "Sheet feeder");
    EXPECT_EQ(utf8(ConfigGetInstallableOptionDisplayName(*configuration, duplex)), "Duplex unit");
    // The disk has no name to show, so an existing unit can give an empty text just like one that
    // does not exist.
    EXPECT_EQ(utf8(ConfigGetInstallableOptionDisplayName(*configuration, disk)), "");
}

TEST(ConfigOptions, AreSavedWhenTheyHaveChanged) {
    Press press;
    const OwnedConfiguration configuration = press.configure();
    EXPECT_TRUE(ConfigInstallableOptionsChanged(*configuration));  // none were ever saved
    ConfigSaveInstallableOptions(*configuration, false);
    EXPECT_FALSE(ConfigInstallableOptionsChanged(*configuration));
    // Units that are not installed are written as well, so "nothing installed" differs from "never
    // saved".
    EXPECT_EQ(press.data("InstallableOptions"), "Feeder=0\nDuplex=0\nDisk=0\nServer=0\n");
    EXPECT_EQ(press.data("Memory"), "40");

    ConfigInstallOption(*configuration, disk);
    EXPECT_TRUE(ConfigInstallableOptionsChanged(*configuration));
    // A failed write must not count as saved, or the change would be lost without another attempt.
    press.machine.fail("SetPrinterDataW", ERROR_ACCESS_DENIED);
    ConfigSaveInstallableOptions(*configuration, false);
    EXPECT_TRUE(ConfigInstallableOptionsChanged(*configuration));  // still

    press.machine.failNothing();
    // The same call is enough to try again; the disk is still installed in this configuration.
    ConfigSaveInstallableOptions(*configuration, false);
    EXPECT_FALSE(ConfigInstallableOptionsChanged(*configuration));
    // A new configuration, so the disk can only have come from the printer's data.
    EXPECT_EQ(installed(*press.configure()), "0010");
}

TEST(ConfigOptions, OfUsersWithTheirOwnValuesAreSharedOnRequest) {
    // With this value the printer's data is left alone by an ordinary save; the flag true writes
    // it all the same. In the test above, without the value, false was enough.
    const Press press({platform::PrinterValue("UVM", "Software\\Press")});
    const OwnedConfiguration configuration = press.configure();
    ConfigSaveInstallableOptions(*configuration, false);
    EXPECT_EQ(press.data("InstallableOptions"), "");
    ConfigSaveInstallableOptions(*configuration, true);
    EXPECT_EQ(press.data("InstallableOptions"), "Feeder=0\nDuplex=0\nDisk=0\nServer=0\n");
    EXPECT_EQ(press.data("Memory"), "40");
}

TEST(ConfigOptions, ChooseTheMemory) {
    const Press press;
    const OwnedConfiguration configuration = press.configure();
    ASSERT_EQ(ConfigGetRamOptionCount(*configuration), 3);
    EXPECT_FALSE(ConfigIsRamOptionDisabled(*configuration, 0));
    EXPECT_TRUE(ConfigIsRamOptionDisabled(*configuration, 1));

    ConfigSelectRamOption(*configuration, 2);
    // What is available is less than the size of the module: the option of 256 leaves 220. The two
    // functions answer for one each.
    EXPECT_EQ(ConfigGetMemorySize(*configuration), 220u);
    EXPECT_EQ(ConfigGetSelectedRamSize(*configuration), 256);
    // Outside the three options the choice goes back to the first one, with its 40, instead of
    // staying at the option chosen before.
    for (const LONG nothing : {-1, 3}) {
        ConfigSelectRamOption(*configuration, nothing);
        EXPECT_EQ(ConfigGetSelectedRamOption(*configuration), 0);
        EXPECT_EQ(ConfigGetMemorySize(*configuration), 40u);
    }

    // Printers report less than the size of their module.
    for (const auto& [reported, available] : {std::pair{100u, "100"}, {128u, "220"}, {256u, "0"}}) {
        // Written to the printer's data at once, without a save. A report of 128 is taken for the
        // module of 256 and stores its 220; a report of 256 itself does not match that module and
        // stores 0.
        ConfigSetRamSize(*configuration, reported);
        EXPECT_EQ(press.data("Memory"), available) << reported;
    }
}
