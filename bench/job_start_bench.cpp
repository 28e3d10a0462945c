// How long the render module waits for the text of a job, from the driver's module itself: a plain job and jobs with
// many page exceptions, beside one configuration of the printer, which every job needs.
#include "bench.h"
#include "config/store/printer_access.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/install/printer_events.h"
#include "host/job_editor.h"
#include "host/render_module.h"
#include "testing/machine.h"

namespace {

constexpr int kRounds = 200;

}  // namespace

int main() {
    platform::Machine machine;
    const platform::Printer sample = platform::samplePrinter("QIR-900");
    machine.install(sample);
    HandlePrinterEvent(TEXT("QIR-900"), PRINTER_EVENT_INITIALIZE, 0);
    const platform::LoadedLibrary module(sample.folder + "\\qirui.dll");
    const PrinterHandle printer = OpenPrinterByName(TEXT("QIR-900"));
    const auto configure = [&] { return OwnedConfiguration(ConfigCreate(printer.get(), ConfigModeJob)); };
    const RenderModule renderer(module, printer.get(), 72000);

    DriverDevmode settings = DevmodeReadPrinterDefault(*configure());
    JobEditor(printer.get(), settings).saveForPrinter();
    const double configuration = BestTime(kRounds, configure);
    std::printf("%-34s %7.3f ms\n", "a configuration", configuration);

    for (const LONG exceptions : {0, 100, 500, 1000}) {
        {
            JobEditor editor(printer.get(), settings);
            for (LONG number = 1; number <= exceptions; ++number)
                editor.useMedium({2 * number, 2 * number}, number % 2 ? u"Blue" : u"Pink");
            editor.saveForPrinter();
        }
        size_t length = 0;
        const double job = BestTime(kRounds, [&] { length = renderer.print(settings, u"Menu").start.size(); });
        std::printf("a job with %4d page exceptions    %7.3f ms  %4.1f configurations  %6zu bytes\n", exceptions, job,
                    job / configuration, length);
    }
}
