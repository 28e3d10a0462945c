#include "driver/install/bidi_update.h"

#include "driver/install/bidi_items.h"
#include "driver/install/bidi_query.h"

namespace {

constexpr WideView kYesOrNo = TEXT("<BIDI_BOOL>"), kNumber = TEXT("<BIDI_INT>");

// The report after the first occurrence of a text; nothing without it.
WideView Behind(WideView report, WideView text) {
    const size_t place = report.find(text);
    return place == report.npos ? WideView() : report.substr(place + text.size());
}

template <typename Unit, typename... Bin>
void Apply(PrinterConfiguration& configuration, const Unit& unit, WideView rest, Bin... bin) {
    const WideView value = Behind(rest, kYesOrNo);
    if (value.starts_with(TEXT("false")))
        unit.uninstall(configuration, bin...);
    else if (value.starts_with(TEXT("true")))
        unit.install(configuration, bin...);
}

}  // namespace

void ApplyBidiReport(PrinterConfiguration& configuration, const WCHAR* printerName, WideView report) {
    for (const bidi::BinUnit& unit : bidi::binUnits) {
        const WideView rest = Behind(report, unit.item);
        Apply(configuration, unit, rest, WideText(rest.substr(0, rest.find(':'))).c_str());
    }
    for (const bidi::Unit& unit : bidi::units)
        Apply(configuration, unit, Behind(report, unit.item));
    const WideView memory = Behind(Behind(report, bidi::memory), kNumber);
    if (!memory.empty()) ConfigSetRamSize(configuration, ParseUnsigned(memory) >> 10);  // from kilobytes

    if (report.find(TEXT("ReducedSchema")) != report.npos) ConfigQueryBidiOptions(printerName, configuration);
}
