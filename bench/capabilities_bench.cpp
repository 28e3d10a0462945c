// The questions of an application that opens its print dialog on the sample press. The driver reads the printer's
// description for each of them; expat parses it as often, and no more. It also reads the user's lists for each, which
// should make the dialog no more than five times slower when they are long.
#include "bench.h"
#include "config/settings_lists.h"
#include "config/store/printer_access.h"
#include "driver/devmode/watermark_list.h"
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

double TimeOfDialog(HANDLE printer) {
    std::vector<BYTE> entries(1 << 20);
    Milliseconds round;
    for (int count = 0; count < kRounds; ++count)
        round.measure([&] {
            for (const WORD list : kLists)
                for (void* output : {static_cast<void*>(nullptr), static_cast<void*>(entries.data())})
                    GetDeviceCapability(printer, TEXT("QIR-900"), list, output);
            for (const WORD number : kNumbers)
                GetDeviceCapability(printer, TEXT("QIR-900"), number, nullptr);
        });
    return round.best;
}

// False unless the driver finds them all again.
bool SaveUserLists(HANDLE printer, size_t watermarks, size_t sizes) {
    WatermarkRecord draft = DefaultTextWatermark();
    SetFieldText(draft.WMString, TEXT("DRAFT"));
    if (!SettingsWriteWatermarks(printer, std::vector(watermarks, draft))) return false;
    PrinterConfiguration lists;
    for (DWORD size = 0; size < sizes; ++size) {
        lists.userSizes.push_back({15000 + 10 * size, 25000, 1, {}});
        SetFieldText(lists.userSizes.back().name, platform::wide("Size " + std::to_string(size)));
    }
    if (!SettingsWriteCustomSizes(printer, lists)) return false;
    return SettingsReadWatermarks(printer).size() == watermarks && SettingsReadCustomSizes(printer).size() == sizes;
}

}  // namespace

int main() {
    platform::Machine machine;
    machine.install(platform::samplePrinter(kSample));
    const PrinterHandle printer = OpenPrinterByName(TEXT("QIR-900"));
    const std::filesystem::path description = platform::samplePrinters() / kSample / "CFG.XML";

    Milliseconds expat;
    for (int count = 0; count < kRounds; ++count)
        expat.measure([&] {
            for (int reading = 0; reading < kReadings; ++reading) {
                XML_Parser parser = XML_ParserCreateNS(nullptr, '|');
                ParseFile(parser, description);
                XML_ParserFree(parser);
            }
        });
    const double plain = TimeOfDialog(printer.get());
    printf("%zu capabilities of the sample press: %.2f ms; expat parses its description %d times in %.2f ms\n",
           std::size(kLists) + std::size(kNumbers), plain, kReadings, expat.best);

    for (const auto& [watermarks, sizes] : {std::pair{20, 0}, {0, 200}}) {
        if (!SaveUserLists(printer.get(), watermarks, sizes)) return 1;
        const double time = TimeOfDialog(printer.get());
        printf("  with %2d watermarks and %3d custom sizes: %.2f ms, %.1f times as long\n", watermarks, sizes, time,
               time / plain);
    }
}
