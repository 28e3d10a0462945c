// Device values for the system's XPS document converter, which cannot read the driver's private settings.
#include <algorithm>
#include <span>

#include "config/config_papers.h"
#include "config/paper_dimensions.h"
#include "driver/devmode/devmode_validate.h"
#include "entry/exports.h"
#include "pal/guard.h"

namespace {

// Borrows both objects, so they have to outlive the call that fills in the answers.
struct Page {
    const PrinterConfiguration& printer;
    const DriverDevmode& settings;
};

// The caller sets the property's type beforehand. A type other than a 32-bit integer is refused
// and the value stays untouched.
bool AnswerNumber(PrintPropertyValue& value, LONG number) {
    if (value.ePropertyType != kPropertyTypeInt32) return false;
    value.value.propertyInt32 = number;
    return true;
}

// In micrometres, from the top left corner of the sheet.
struct ImageableArea {
    // These four values are copied byte for byte into the caller's buffer, so their order, type
    // and number must not change.
    DWORD left, top, right, bottom;
};

// Paper sizes count tenths of a millimetre, as in a DEVMODE, and margins hundredths, hence the
// factors 100 and 10. A width of 2100 with a right margin of 500 gives 210000 - 5000 = 205000.
ImageableArea ImageableAreaOf(const Page& page) {
    const DEVMODEW& settings = page.settings.pub;
    PaperDimensions paper = GetPaperDimensions(page.printer, settings.dmPaperSize);
    // A user-defined size has its measurements in the settings themselves, so they replace those
    // looked up by paper number.
    if (settings.dmPaperSize == DMPAPER_USER) {
        paper.width = settings.dmPaperWidth;
        paper.length = settings.dmPaperLength;
    }
    const Margins margins = ConfigGetPaperMargins(page.printer, settings.dmPaperSize, settings.dmOrientation);
    return {.left = margins.left * 10,
            .top = margins.top * 10,
            .right = paper.width * 100 - margins.right * 10,
            .bottom = paper.length * 100 - margins.bottom * 10};
}

bool AnswerImageableArea(PrintPropertyValue& value, const Page& page) {
    const auto& buffer = value.value.propertyBlob;
    // The size must match exactly: a larger buffer is refused just like a smaller one.
    if (value.ePropertyType != kPropertyTypeBuffer || !buffer.pBuf || buffer.cbBuf != sizeof(ImageableArea))
        return false;
    const ImageableArea area = ImageableAreaOf(page);
    std::memcpy(buffer.pBuf, &area, sizeof area);
    return true;
}

// An answer is refused where the property has no room for it.
struct Answer {
    WideView name;
    bool (*give)(PrintPropertyValue& value, const Page& page);
};
constexpr Answer kAnswers[] = {
    {TEXT("MxdcImageableArea"), AnswerImageableArea},
    {TEXT("MxdcImageCompressionType"),
     [](auto& value, auto& page) { return AnswerNumber(value, page.settings.priv.extension.sImageType); }},
    {TEXT("MxdcDotsPerInch"),
     [](auto& value, auto& page) { return AnswerNumber(value, page.settings.priv.ulResolution); }},
    {TEXT("MxdcLandscapeRotation"), [](auto& value, auto&) { return AnswerNumber(value, 90); }},
};

// Answers in order, up to a property without a name or a refused answer. False when there was no answer at all.
bool AnswerAll(std::span<PrintNamedProperty> properties, const Page& page) {
    bool answered = false;
    for (PrintNamedProperty& property : properties) {
        if (!property.propertyName) break;
        const auto known = std::ranges::find(kAnswers, WideView(property.propertyName), &Answer::name);
        // An unknown name is skipped, but a refusal ends the loop and keeps earlier answers. With
        // an unknown name, an answered one and a refused one, the result is still true.
        if (known == std::end(kAnswers)) continue;
        if (!known->give(property.propertyValue, page)) break;
        answered = true;
    }
    return answered;
}

// The converter's settings themselves stay as they are.
DriverDevmode UsableSettings(const PrinterConfiguration& printer, const DEVMODEW& given) {
    DriverDevmode settings;
    // Reads past the public DEVMODEW into the private part, which relies on the caller having
    // checked the size against DriverDevmode.
    std::memcpy(&settings, &given, sizeof settings);
    // If either part fails, the printer's defaults replace both, so public and private settings
    // never come from different sources.
    const bool valid = DevmodeValidatePublic(printer, settings.pub) && DevmodeValidatePrivate(printer, settings.priv);
    return valid ? settings : DevmodeReadPrinterDefault(printer);
}

}  // namespace

HRESULT WINAPI MxdcGetPDEVAdjustment(HANDLE printer, DWORD size, const DEVMODEW* settings, DWORD, void*,
                                     PrintPropertiesCollection* properties) {
    if (!properties || !properties->propertiesCollection || !settings || size < sizeof(DriverDevmode)) return E_NOTIMPL;
    return Guarded(E_NOTIMPL, [&] {
        const OwnedConfiguration configuration(ConfigCreate(printer, ConfigModeConversion));
        if (!configuration) return E_NOTIMPL;
        // The configuration and these settings are locals because Page only refers to them until
        // AnswerAll returns.
        const DriverDevmode usable = UsableSettings(*configuration, *settings);
        const std::span all(properties->propertiesCollection, properties->numberOfProperties);
        return AnswerAll(all, {*configuration, usable}) ? S_OK : E_NOTIMPL;
    });
}
