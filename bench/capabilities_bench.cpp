// The questions of an application that opens its print dialog on the sample press. The driver reads the printer's
// description for each of them; expat parses it as often, and no more.
#include "bench.h"
#include "config/store/printer_access.h"
#include "driver/printing/device_capabilities.h"
#include "testing/driver_files.h"
#include "testing/machine.h"

namespace {

constexpr int kRounds = 100;
constexpr char kSample[] = "QIR-900";

// Lists are asked for twice: for their length and for their entries.
constexpr WORD kLists[] = {DC_PAPERS,   DC_PAPERSIZE,       DC_PAPERNAMES, DC_BINS,
                           DC_BINNAMES, DC_ENUMRESOLUTIONS, DC_MEDIATYPES, DC_MEDIATYPENAMES};
constexpr WORD kNumbers[] = {DC_FIELDS,    DC_DUPLEX,   DC_COPIES,  DC_ORIENTATION, DC_MINEXTENT, DC_COLORDEVICE,
                             DC_MAXEXTENT, DC_TRUETYPE, DC_COLLATE, DC_DRIVER,      DC_STAPLE,    DC_PRINTERMEM};
constexpr int kReadings =
    2 * std::size(kLists) + std::size(kNumbers) - 2;  // two answers are the same for every printer

}  // namespace

int main() {
    platform::Machine machine;
    machine.install(platform::samplePrinter(kSample));
    const PrinterHandle printer = OpenPrinterByName(TEXT("QIR-900"));
    const std::filesystem::path description = platform::samplePrinters() / kSample / "CFG.XML";
    std::vector<BYTE> entries(1 << 20);

    Milliseconds round, expat;
    for (int count = 0; count < kRounds; ++count) {
        round.measure([&] {
            for (const WORD list : kLists)
                for (void* output : {static_cast<void*>(nullptr), static_cast<void*>(entries.data())})
                    GetDeviceCapability(printer.get(), TEXT("QIR-900"), list, output);
            for (const WORD number : kNumbers)
                GetDeviceCapability(printer.get(), TEXT("QIR-900"), number, nullptr);
        });
        expat.measure([&] {
            for (int reading = 0; reading < kReadings; ++reading) {
                XML_Parser parser = XML_ParserCreateNS(nullptr, '|');
                ParseFile(parser, description);
                XML_ParserFree(parser);
            }
        });
    }
    printf("%zu capabilities of the sample press: %.2f ms; expat parses its description %d times in %.2f ms\n",
           std::size(kLists) + std::size(kNumbers), round.best, kReadings, expat.best);
}
