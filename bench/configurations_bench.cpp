// Builds and asks configurations of one printer on eight threads at a time, beside one thread alone. Threads that wait
// for each other go to sleep; the system counts that, however busy the computer is.
#include <sys/resource.h>

#include <atomic>
#include <thread>
#include <vector>

#include "bench.h"
#include "config/config_papers.h"
#include "config/store/printer_access.h"
#include "testing/driver_files.h"
#include "testing/machine.h"

namespace {

constexpr int kRounds = 100;

void buildAndAsk(HANDLE printer) {
    const OwnedConfiguration configuration(ConfigCreate(printer, ConfigModeCapabilities));
    for (LONG paper = 0; paper < ConfigGetPaperCount(*configuration); ++paper)
        ConfigGetPaperLabelAt(*configuration, paper);
}

struct Result {
    double milliseconds;  // of the processor, for each configuration
    double waits;
};

Result run(int threadCount) {
    std::atomic<double> milliseconds = 0;
    std::atomic<LONG> waits = 0;
    const auto work = [&] {
        const PrinterHandle printer = OpenPrinterByName(TEXT("QIR-900"));
        rusage before, after;
        getrusage(RUSAGE_THREAD, &before);
        for (int round = 0; round < kRounds; ++round)
            buildAndAsk(printer.get());
        getrusage(RUSAGE_THREAD, &after);
        const auto timeOf = [](const rusage& usage) {
            return 1e3 * (usage.ru_utime.tv_sec + usage.ru_stime.tv_sec) +
                   1e-3 * (usage.ru_utime.tv_usec + usage.ru_stime.tv_usec);
        };
        milliseconds += timeOf(after) - timeOf(before);
        waits += static_cast<LONG>(after.ru_nvcsw - before.ru_nvcsw);
    };
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < threadCount; ++thread)
        threads.emplace_back(work);
    threads.clear();
    const double configurations = threadCount * kRounds;
    return {milliseconds / configurations, waits / configurations};
}

}  // namespace

int main() {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "configurations_bench";
    platform::Machine machine(folder);
    machine.install(platform::samplePrinter("QIR-900"));
    run(1);  // reads what stays in memory
    const Result one = run(1), eight = run(8);
    std::filesystem::remove_all(folder);
    printf("a configuration: %.2f ms on one thread, %.2f ms on each of eight, which wait %.2f times for it\n",
           one.milliseconds, eight.milliseconds, eight.waits);
}
