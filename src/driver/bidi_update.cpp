#include "driver/bidi_update.h"

#include "config/bidi_query.h"
#include "config/config_options.h"

namespace {

constexpr WideView kYesOrNo = TEXT("<BIDI_BOOL>"), kNumber = TEXT("<BIDI_INT>");

struct BinUnits {
    WideView item;  // the bin's name follows
    void (*install)(PrinterConfiguration& configuration, const WCHAR* bin);
    void (*uninstall)(PrinterConfiguration& configuration, const WCHAR* bin);
};
constexpr BinUnits kBinUnits[] = {
    {TEXT("\\Printer.Layout.InputBins."), ConfigInstallInputBinUnit, ConfigUninstallInputBinUnit},
    {TEXT("\\Printer.Finishing.OutputBins."), ConfigInstallOutputBinUnit, ConfigUninstallOutputBinUnit},
};

struct Units {
    WideView item;
    void (*install)(PrinterConfiguration& configuration);
    void (*uninstall)(PrinterConfiguration& configuration);
};
constexpr Units kUnits[] = {
    {TEXT("\\Printer.Configuration.DuplexUnit:Installed"), ConfigInstallDuplexUnit, ConfigUninstallDuplexUnit},
    {TEXT("\\Printer.Configuration.HardDisk:Installed"), ConfigInstallHardDisk, ConfigUninstallHardDisk},
};

// The report from behind the first occurrence of a text; nothing without it.
WideView Behind(WideView report, WideView text) {
    const size_t place = report.find(text);
    return place == report.npos ? WideView() : report.substr(place + text.size());
}

template <typename Row, typename... Bin>
void Apply(PrinterConfiguration& configuration, const Row& row, WideView rest, Bin... bin) {
    const WideView value = Behind(rest, kYesOrNo);
    if (value.starts_with(TEXT("false")))
        row.uninstall(configuration, bin...);
    else if (value.starts_with(TEXT("true")))
        row.install(configuration, bin...);
}

}  // namespace

void ApplyBidiReport(PrinterConfiguration& configuration, const WCHAR* printerName, WideView report) {
    for (const BinUnits& units : kBinUnits) {
        const WideView rest = Behind(report, units.item);
        Apply(configuration, units, rest, WideText(rest.substr(0, rest.find(':'))).c_str());
    }
    for (const Units& units : kUnits)
        Apply(configuration, units, Behind(report, units.item));
    const WideView memory = Behind(Behind(report, TEXT("\\Printer.Configuration.Memory:Size")), kNumber);
    if (!memory.empty()) ConfigSetRamSize(configuration, ParseUnsigned(memory) >> 10);  // from kilobytes

    if (report.find(TEXT("ReducedSchema")) != report.npos) ConfigQueryBidiOptions(printerName, configuration);
}
