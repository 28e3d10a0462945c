#include "config/config_fonts.h"

#include <algorithm>

#include "config/store/printer_data_store.h"

namespace {

constexpr LONG kUsualFontSize = 12;

bool ComeFromDescription(const PrinterConfiguration& configuration) {
    return configuration.mode == ConfigModePrinterEvents;
}

WideText TextOr(ModelText text, WideView missing) { return WideText(text ? ViewOf(text) : missing); }

}  // namespace

WORD ConfigGetDeviceFontCount(const PrinterConfiguration& configuration) {
    return static_cast<WORD>(ComeFromDescription(configuration) ? configuration.model.deviceFonts.size()
                                                                : configuration.deviceFonts.size());
}

DeviceFont ConfigGetDeviceFont(const PrinterConfiguration& configuration, LONG index) {
    if (ComeFromDescription(configuration)) {
        const DeviceFontRecord* const font = EntryAt(configuration.model.deviceFonts, index);
        return font ? DeviceFont{WideText(ViewOf(font->name)), font->characterSet} : DeviceFont();
    }
    const DeviceFontEntry* const font = EntryAt(configuration.deviceFonts, index);
    return font ? DeviceFont{WideText(FieldText(font->name)), font->characterSet} : DeviceFont();
}

void ConfigStoreDeviceFonts(const PrinterConfiguration& configuration) {
    std::vector<DeviceFontEntry> fonts;
    for (const DeviceFontRecord& font : configuration.model.deviceFonts) {
        DeviceFontEntry& entry = fonts.emplace_back();
        SetFieldText(entry.name, ViewOf(font.name));
        entry.characterSet = font.characterSet;
    }
    PrinterDataWriteNumFonts(configuration.printer, static_cast<DWORD>(fonts.size()), false);
    PrinterDataWriteFontInfo(configuration.printer, fonts, false);
}

DWORD ConfigGetDeviceFontMetricsSize(const PrinterConfiguration& configuration) {
    return static_cast<DWORD>(configuration.model.deviceFontMetrics.size());
}

void ConfigCopyDeviceFontMetrics(const PrinterConfiguration& configuration, std::span<BYTE> buffer) {
    const std::span metrics(configuration.model.deviceFontMetrics);
    std::ranges::copy(metrics.first(std::min(metrics.size(), buffer.size())), buffer.begin());
}

LONG ConfigGetFontSubstitutionCount(const PrinterConfiguration& configuration) {
    return configuration.model.fontSubstitutionCount;
}

FontSubstitutionPair ConfigGetFontSubstitution(const PrinterConfiguration& configuration, LONG index) {
    return ModelGetFontSubstitutionPair(configuration.model, index);
}

StoredValue ConfigReadFontSubstitutions(const PrinterConfiguration& configuration) {
    return PrinterDataReadFontSubs(configuration.printer);
}

LONG ConfigGetDefaultFontSize(const PrinterConfiguration& configuration) {
    const LONG size = configuration.model.defaultFontSize;
    return size < 1 ? kUsualFontSize : size;
}

WideText ConfigGetDefaultFixedFont(const PrinterConfiguration& configuration) {
    return TextOr(configuration.model.fixedFont, TEXT("Courier"));
}

WideText ConfigGetDefaultProportionalFont(const PrinterConfiguration& configuration) {
    return TextOr(configuration.model.proportionalFont, TEXT("Arial"));
}
