#include "config/configuration.h"

#include <gtest/gtest.h>

#include <chrono>
#include <future>

#include "common/papers.h"
#include "config/config_language.h"
#include "config/config_options.h"
#include "config/config_papers.h"
#include "config/press.h"
#include "config/settings_lists.h"
#include "config/store/settings_path.h"

using platform::utf8;

namespace {

const std::string kSizesOfTheUser =
    "[CustomSizes]\r\nNumCustomSizes=2\r\n"
    "CustomName0=Postcard\r\nCustomWidth0=10000\r\nCustomLength0=15005\r\nCustomMetric0=1\r\n"
    "CustomName1=Photo\r\nCustomWidth1=10160\r\nCustomLength1=15240\r\nCustomMetric1=0\r\n";

std::string settingsFile(const Press& press) { return utf8(SettingsGetFilePath(press.printer.get())); }

}  // namespace

TEST(Configuration, HoldsWhatItsModeNeeds) {
    DeviceFontEntry font = {};
    SetFieldText(font.name, TEXT("Press Gothic"));
    const std::string fonts(reinterpret_cast<const char*>(&font), sizeof font);
    const Press press({{"FontInfo", REG_BINARY, fonts}});

    const OwnedConfiguration sheets = press.configure(ConfigModeSheets);
    ASSERT_TRUE(sheets);
    EXPECT_EQ(utf8(ConfigGetDescriptionFileVersion(*sheets)), "7.1");
    EXPECT_EQ(sheets->deviceFonts.size(), 1u);
    EXPECT_TRUE(press.configure(ConfigModePrinterEvents)->deviceFonts.empty());

    // The description alone needs no printer.
    const WideText path = ConfigGetDescriptionPath(*sheets);
    PrinterConfiguration summary;
    ASSERT_TRUE(ConfigConstruct(summary, nullptr, ConfigModeDescriptionOnly, path.c_str()));
    EXPECT_FALSE(summary.resources);
    EXPECT_EQ(utf8(ConfigGetPaperLabelAt(summary, 1)), "QIR_STR_A4");
    EXPECT_EQ(utf8(ConfigGetPaperLabelAt(*sheets, 1)), "A4");
    ConfigReloadUserLists(summary);
    EXPECT_TRUE(summary.customPapers.empty());
}

TEST(Configuration, IsNotThereWithoutAReadableDescription) {
    const struct {
        const char* description;
        bool readable;
    } rows[] = {{"", false},    {"no XML", false},           {"<u:DeviceCapabilities", false},
                {"<a/>", true}, {"<!DOCTYPE x><x/>", false}, {"<a><b></a>", false}};
    for (const auto& row : rows) {
        const Press press({}, row.description);
        EXPECT_EQ(press.configure() != nullptr, row.readable) << row.description;
    }
    Press press;
    PrinterConfiguration configuration;
    EXPECT_FALSE(ConfigConstruct(configuration, press.printer.get(), ConfigModeCapabilities, TEXT("C:\\none.xml")));
    ConfigReloadUserLists(configuration);
    EXPECT_EQ(ConfigGetPaperCount(configuration), 0);
    EXPECT_EQ(ConfigGetPaperIdAt(configuration, 0), -1);

    press.machine.fail("CreateFileW", ERROR_ACCESS_DENIED, "CFG.XML");
    EXPECT_FALSE(press.configure());
}

TEST(Configuration, KnowsTheWayOfJobsByTheFilesOfTheDriver) {
    const std::vector<platform::DriverFile> ofPipeline = {{"PipelineConfig.xml", ""},
                                                          {"PRESS.INI", "[PrinterDriver]\r\nMXDWConfig=1\r\n"}};
    for (const bool isPipeline : {false, true}) {
        const Press press({}, pressDescription("application/vnd.ms-XPS"),
                          isPipeline ? ofPipeline : std::vector<platform::DriverFile>());
        const OwnedConfiguration configuration = press.configure();
        EXPECT_EQ(ConfigGetPdlType(*configuration), isPipeline ? PdlXps : PdlOther);
        EXPECT_EQ(configuration->mxdwConfig, isPipeline);
    }
}

TEST(Configuration, FindsTheMemoryOfThePrinter) {
    using platform::PrinterValue;
    struct {
        std::vector<PrinterValue> data;
        DWORD memory;
        const char* option;
    } const rows[] = {
        {{}, 40, "64"},
        {{{"InstallableOptions", {"Memory=128", "Memory=256", "MemoryCard=128"}}}, 220, "256 MB module"},
        {{{"InstallableOptions", {"Memory=512"}}}, 40, "64"},
        {{{"Memory", 100}, {"InstallableOptions", {"Memory=256"}}}, 100, "128"},
        {{{"InstallableOptions", REG_BINARY, std::string("M\0e\0m\0o\0r\0y\0=\0001\0002\0008\0", 20)}}, 100, "128"},
    };
    for (const auto& row : rows) {
        const Press press(row.data);
        const OwnedConfiguration configuration = press.configure();
        EXPECT_EQ(ConfigGetMemorySize(*configuration), row.memory);
        EXPECT_EQ(utf8(ConfigGetSelectedRamDisplayName(*configuration)), row.option);
    }
}

TEST(Configuration, MakesPapersOfTheUsersSizesAndTheSpoolersForms) {
    Press press;
    press.machine.write(settingsFile(press), kSizesOfTheUser);
    addForm(press.printer.get(), TEXT("Menu"), 200000, 300000);
    const OwnedConfiguration configuration = press.configure();
    ASSERT_EQ(configuration->customPapers.size(), 3u);

    const CustomPaperRecord& postcard = configuration->customPapers[0];
    EXPECT_EQ(postcard.paperId, 448);
    EXPECT_EQ(utf8(postcard.displayName), "Postcard");
    EXPECT_EQ(utf8(postcard.printSchemaName), "custom_100.0x150.0mm");
    EXPECT_EQ(utf8(postcard.namespaceUri), utf8(uri::defaultPrinterTicket));
    EXPECT_EQ(utf8(configuration->customPapers[1].printSchemaName), "custom_4.000x6.000in");
    EXPECT_EQ(configuration->customPapers[2].paperId, 450);

    // Another program changes the user's settings.
    press.machine.write(settingsFile(press),
                        "[Watermarks]\r\nNumWatermarks=1\r\nWMType0=2\r\nWMString0=Logo\r\nWMImageName0=logo.bmp\r\n");
    ConfigReloadUserLists(*configuration);
    EXPECT_EQ(configuration->watermarks.size(), 1u);
    ASSERT_EQ(configuration->customPapers.size(), 1u);
    EXPECT_EQ(configuration->customPapers[0].paperId, 448);

    EXPECT_TRUE(DeleteFormW(press.printer.get(), const_cast<WCHAR*>(TEXT("Menu"))));
    ConfigReloadUserLists(*configuration);
    EXPECT_TRUE(configuration->customPapers.empty());
}

TEST(Configuration, KeepsItsDescriptionWhenAnotherCannotBeRead) {
    Press press;
    const OwnedConfiguration configuration = press.configure();
    const std::string path = utf8(ConfigGetDescriptionPath(*configuration));

    press.machine.fail("CreateFileW", ERROR_SHARING_VIOLATION, "CFG.XML");  // the driver is being replaced
    ConfigSetMode(*configuration, ConfigModeConversion);
    ConfigInstallOption(*configuration, 0);
    EXPECT_EQ(configuration->mode, ConfigModeCapabilities);
    EXPECT_EQ(utf8(ConfigGetPaperLabelAt(*configuration, 2)), "US Letter");
    EXPECT_FALSE(ConfigIsInstallableOptionInstalled(*configuration, 0));
    EXPECT_EQ(utf8(ConfigGetDescriptionPath(*configuration)), path);

    press.machine.failNothing();
    ConfigSetMode(*configuration, ConfigModeConversion);
    EXPECT_EQ(configuration->mode, ConfigModeConversion);
    EXPECT_EQ(utf8(ConfigGetPaperLabelAt(*configuration, 2)), "");  // this mode needs no texts
}

// Print shops run many jobs at a time.
TEST(Configuration, IsBuiltByManyThreadsAtATime) {
    const Press press;
    const auto work = [&press](int thread) {
        for (int round = 0; round < 10; ++round) {
            const OwnedConfiguration own = press.configure(static_cast<ConfigMode>(1 + thread % 5));
            const bool hasFeeder = (thread + round) % 2;
            if (hasFeeder) ConfigInstallOption(*own, 0);
            ConfigSetCustomSize(*own, 0, TEXT("Strip"), 10000 + thread, 50000 + round, true);
            if (ConfigIsPaperDisabledAt(*own, 3) == hasFeeder) return false;
            if (ConfigFindPaperIdBySize(*own, 1000 + (thread + 5) / 10, 5000 + (round + 5) / 10) != 448) return false;
        }
        return true;
    };
    std::vector<std::future<bool>> threads;
    for (int thread = 0; thread < 8; ++thread)
        threads.push_back(std::async(std::launch::async, work, thread));
    for (auto& thread : threads)
        EXPECT_TRUE(thread.get());
}

// One thread is stopped in the middle of its work, while seven others do all of theirs.
TEST(Configuration, WaitsForNoOtherThread) {
    Press press;
    for (const auto& [call, subject] : {std::pair{"ReadFile", "CFG.XML"}, {"GetPrinterDataW", "Memory"}}) {
        std::vector<std::future<LONG>> others;
        press.machine.during(call, subject, [&, call = call] {
            for (int thread = 0; thread < 7; ++thread)
                others.push_back(
                    std::async(std::launch::async, [&press] { return ConfigGetPaperCount(*press.configure()); }));
            for (auto& other : others)
                EXPECT_EQ(other.wait_for(std::chrono::seconds(30)), std::future_status::ready) << call;
        });
        EXPECT_TRUE(press.configure());
        ASSERT_EQ(others.size(), 7u);
        for (auto& other : others)
            EXPECT_EQ(other.get(), 6);
    }
}
