// The road from what was saved to what the printer gets: any settings file, settings record, job name and buffer size.
// The input is a byte of choices, a byte for the size, 14 bytes of job name, 8 bytes of damage to the record, then the
// file.
#include <algorithm>
#include <cstring>
#include <vector>

#include "config/store/printer_access.h"
#include "controller/facade/settings_controller.h"
#include "controller/facade/working_folders.h"
#include "driver/devmode/devmode_validate.h"
#include "fuzz.h"
#include "joboutput/job_text.h"
#include "joboutput/render_parameters.h"
#include "testing/machine.h"

namespace {

struct SamplePrinter {
    SamplePrinter(platform::Machine& machine, const char* sample) {
        platform::Printer model = platform::samplePrinter(sample);
        model.folder += std::string("\\") + sample;
        machine.install(model);
        handle = OpenPrinterByName(platform::wide(sample));
        configuration = OwnedConfiguration(ConfigCreate(handle.get(), ConfigModeJob));
        defaults = DevmodeReadPrinterDefault(*configuration);
    }

    PrinterHandle handle;
    SharedConfiguration configuration;
    DriverDevmode defaults;
};

// Gives the writer a buffer of just the size that it is told, and then one of the size that it asks for.
template <typename Writer>
std::string TextOf(DWORD size, Writer write) {
    std::vector<char> buffer(size);
    if (!write(buffer.data(), size)) {
        buffer = std::vector<char>(size);
        Expect(write(buffer.data(), size));
    }
    return size > 1 ? std::string(buffer.data(), size) : "";
}

}  // namespace

FUZZ(input) {
    static platform::Machine machine;
    static const SamplePrinter printers[] = {
        {machine, "QIR-900"}, {machine, "QIR-900-PCL"}, {machine, "QIR-900-Raster"}};
    const uint8_t choices = TakeByte(input);
    const SamplePrinter& printer = printers[choices % 3];
    const DWORD size = TakeByte(input) * 16;
    std::u16string name = u"J";  // a job with an empty name has no line for it
    for (int unit = 0; unit < 7; ++unit)
        name += static_cast<char16_t>(TakeByte(input) * 256 + TakeByte(input));

    auto settings = std::make_unique<DriverDevmode>(printer.defaults);
    SetFieldText(settings->priv.extension.zuTicketLocation, u"ticket");
    machine.write(platform::utf8(TemporaryFilePath(u"ticket")), input.substr(std::min<size_t>(8, input.size())));
    if (choices & 0x80) settings->priv.acceptMark = 'B';  // nothing is repaired
    for (int damage = 0; damage < 2; ++damage) {
        const size_t place = (TakeByte(input) * 256 + TakeByte(input)) % (sizeof *settings - 1);
        const BYTE bytes[] = {TakeByte(input), TakeByte(input)};
        if (place != 0) std::memcpy(reinterpret_cast<BYTE*>(settings.get()) + place, bytes, sizeof bytes);
    }
    const PrinterConfiguration& configuration = *printer.configuration;
    *settings = DevmodeAcceptInput(configuration, &settings->pub);

    const auto ticket = [&](const std::u16string& jobName, DWORD room) {
        return TextOf(room, [&](char* buffer, DWORD& left) {
            return JobWriteTicketText(buffer, left, jobName.c_str(), *settings, printer.configuration, true);
        });
    };
    const std::string text = ticket(name, 72000);
    Expect(!UiHasController() && (text.empty() || text.find('\0') == text.size() - 1));
    if ((choices & 0x70) == 0x70) {  // now and then, for it takes two starts more
        const std::string plain = ticket(u"Menu", size);
        for (const char lineEnd : {'\r', '\n'})
            Expect(text.empty() || plain.empty() ||
                   std::ranges::count(text, lineEnd) == std::ranges::count(plain, lineEnd));
    }
    for (const auto write : {JobWritePsCopies, JobWriteSheetCommand, JobWriteEndPjl})
        TextOf(size / 16, [&](char* buffer, DWORD& left) { return write(buffer, left, *settings, configuration); });
    TextOf(size, [&](char* buffer, DWORD& left) {
        return JobBuildRenderParameters(buffer, left, nullptr, *settings, printer.configuration) ==
               RenderBlock::written;
    });
}
