/*
 * Checks how a printer's answers to bidirectional queries change the units and the memory of a
 * configuration. The helper installs a printer named Device with prepared answers, asks it, and
 * sums up the outcome in one line such as "Duplex Disk 40": the names of the installed units, then
 * the memory size. The tests cover answers that count or do not, calls that fail, and threads on
 * which COM is already in use.
 */
#include "driver/install/bidi_query.h"

#include <gtest/gtest.h>
#include <objbase.h>

#include "config/config_options.h"
#include "config/press.h"

using platform::BidiAnswer;
using platform::utf8;

namespace {

constexpr const char* kFeeder = "\\Printer.Layout.InputBins.Bin3:Installed";
constexpr const char* kDuplex = "\\Printer.Configuration.DuplexUnit:Installed";
constexpr const char* kDisk = "\\Printer.Configuration.HardDisk:Installed";
constexpr const char* kMemory = "\\Printer.Configuration.Memory:Size";

// Asks a press that has a duplex unit so far, and tells what it has then.
std::string unitsAfter(Press& press, std::vector<BidiAnswer> answers) {
    platform::Printer device;
    device.name = "Device";
    device.device = std::move(answers);
    press.machine.install(device);
    const OwnedConfiguration configuration = press.configure();
    // With this unit installed beforehand, a report that it is missing shows, and so does a query
    // that changes nothing: "Duplex 40".
    ConfigInstallDuplexUnit(*configuration);
    ConfigQueryBidiOptions(TEXT("Device"), *configuration);
    std::string units;
    for (LONG unit = 0; unit < ConfigGetInstallableOptionCount(*configuration); ++unit)
        if (ConfigIsInstallableOptionInstalled(*configuration, unit))
            units += utf8(configuration->model.installableOptions[unit].name) + ' ';
    return units + std::to_string(ConfigGetMemorySize(*configuration));
}

}  // namespace

TEST(BidiQuery, InstallsWhatThePrinterReports) {
    // Of two answers about one unit the later wins. The memory of 64 * 1024 + 1023 is 66559, one
    // short of 65 * 1024, and gives 100, while 1023 leaves the 40. In the last row a number for
    // the duplex unit, a Boolean for the memory and a string for the disk change nothing.
    const struct {
        std::vector<BidiAnswer> answers;
        const char* units;
    } rows[] = {
        {{}, "Duplex 40"},
        {{{kFeeder, true}, {kDuplex, false}, {kDisk, true}}, "Feeder Disk 40"},
        {{{kFeeder, true}, {kFeeder, false}}, "Duplex 40"},
        {{{"\\Printer.Layout.InputBins.Bin3", true}, {"\\Printer.Finishing.OutputBins.Bin3:Installed", true}},
         "Duplex 40"},
        {{{kMemory, 64 * 1024 + 1023}}, "Duplex 100"},
        {{{kMemory, 1023}}, "Duplex 40"},
        {{{kDuplex, 0}, {kMemory, true}, {kDisk, BIDI_STRING, "true"}, {kDisk, BIDI_BOOL, "1"}}, "Duplex 40"},
    };
    for (const auto& row : rows) {
        Press press;
        EXPECT_EQ(unitsAfter(press, row.answers), row.units);
    }
}

TEST(BidiQuery, LeavesThePressAsItIsWhenTheQuestionFails) {
    for (const char* call : {"IBidiSpl::BindDevice", "IBidiSpl::SendRecv", "IBidiRequest::GetResult",
                             "IBidiRequest::GetEnumCount", "IBidiRequest::GetOutputData", "CoCreateInstance"}) {
        Press press;
        press.machine.fail(call, ERROR_ACCESS_DENIED);
        EXPECT_EQ(unitsAfter(press, {{kDisk, true}}), "Duplex 40") << call;
        EXPECT_EQ(press.machine.comObjects(), 0) << call;
        // S_OK comes only on a thread where COM is not initialized. S_FALSE would mean that the
        // query has left a CoInitializeEx of its own without its CoUninitialize.
        EXPECT_EQ(CoInitializeEx(nullptr, COINIT_MULTITHREADED), S_OK) << "COM is still in use after " << call;
        CoUninitialize();
    }
}

TEST(BidiQuery, WorksOnThreadsThatUseComInEitherWay) {
    for (const DWORD apartment : {COINIT_MULTITHREADED, COINIT_APARTMENTTHREADED}) {
        Press press;
        // The query has to cope with the apartment that its caller has chosen, and leave it in
        // place for the CoUninitialize below.
        ASSERT_EQ(CoInitializeEx(nullptr, apartment), S_OK);
        EXPECT_EQ(unitsAfter(press, {{kDisk, true}}), "Duplex Disk 40");
        CoUninitialize();
    }
}
