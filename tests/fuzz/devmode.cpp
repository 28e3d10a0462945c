// Settings records with any bytes changed, for every kind of output. What the checks accept needs no second repair, and
// everything that works on accepted settings stays inside them.
#include "config/config_watermarks.h"
#include "driver/devmode/devmode_fit.h"
#include "driver/devmode/devmode_merge.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/devmode/exception_info.h"
#include "driver/devmode/stored_default.h"
#include "driver/settings_printer.h"
#include "fuzz.h"

namespace {

// Built on first use and shared by all inputs, so what one input changes in its configuration is
// still there for the next.
const SettingsPrinter& Press() {
    static const SettingsPrinter press(
        {.features = {{"u:GenericFeature", "ID='Glue'", {{"Off"}, {"Cold"}, {"Hot"}}},
                      {"u:GenericFeature", "ID='Client'", {kTextOption}},
                      {"q:ObjectColorCorrection",
                       "ID='TextColor' Object='Text'",
                       {{"Plain", "", "<q:ColorCorrectionCommand type='string' value='plain'/>"},
                        {"Rich", "", "<q:ColorCorrectionCommand type='string' value='rich text'/>"}}}}});
    return press;
}

// Pieces of the input replace bytes of the record: a place, a length, and what stands there from now on.
void Damage(void* record, size_t size, std::string_view input) {
    // Three bytes say where and how much, so a piece needs at least a fourth to carry data.
    while (input.size() > 3) {
        const size_t place = (TakeByte(input) * 256 + TakeByte(input)) % size;
        // At most 31 bytes, and neither more than the input has left nor past the record's end: at
        // place size - 2 no more than 2 fit.
        const size_t length = std::min({size_t{TakeByte(input)} % 32, input.size(), size - place});
        std::memcpy(static_cast<char*>(record) + place, input.data(), length);
        input.remove_prefix(length);
    }
}

// As an application hands them in: in a block of the size that they declare.
void Merge(const DriverDevmode& settings) {
    // The declared size comes from damaged fields and may be anything from 0 to 2 * 65535. The
    // block reaches at least to dmFields, so that the two size fields, which lie before it, can be
    // read.
    const size_t size =
        std::max<size_t>(settings.pub.dmSize + settings.pub.dmDriverExtra, offsetof(DEVMODEW, dmFields));
    std::vector<BYTE> input(size);
    // Copies no more than either side holds. A block larger than the record keeps zeros at its
    // end.
    std::memcpy(input.data(), &settings, std::min(size, sizeof settings));
    const auto output = std::make_unique<DriverDevmode>();
    DOCUMENTPROPERTYHEADER request = {};
    request.hPrinter = Press().handle.get();
    request.pdmIn = reinterpret_cast<DEVMODEW*>(input.data());
    request.pdmOut = &output->pub;
    request.cbOut = sizeof *output;
    request.fMode = DM_IN_BUFFER | DM_COPY;
    // Damaged input is no reason to fail: the merge must still report success.
    Expect(DevmodeMerge(request) == 1);
}

}  // namespace

FUZZ(input) {
    // Runs once, before the first merge, and leaves the printer with a stored default.
    static const DriverDevmode defaults = [] {
        DriverDevmode settings = Press().defaults();
        DevmodeWritePrinterDefault(Press().handle.get(), settings);
        return settings;
    }();
    PrinterConfiguration& press = *Press().configuration;
    constexpr const WCHAR* kLanguages[] = {TEXT("application/postscript"), TEXT("application/vnd.hp-PCL"),
                                           TEXT("image/tiff"), TEXT("application/vnd.ms-XPS")};
    // The low two bits choose the language, 4 the XPS pipeline and 8 the merge. 13 is 8 + 4 + 1:
    // PCL, with the pipeline, merged.
    const uint8_t output = TakeByte(input);
    // The configuration is shared, so both fields are set anew for each input.
    press.model.outputLanguage = kLanguages[output % 4];
    press.xpsPipeline = output & 4;

    auto settings = std::make_unique<DriverDevmode>(defaults);
    Damage(settings.get(), sizeof *settings, input);
    if (output & 8) Merge(*settings);
    if (DevmodeValidatePublic(press, settings->pub) && DevmodeValidatePrivate(press, settings->priv)) {
        // Copied after the first checks, which may repair the record; the second round must leave
        // each byte alone.
        const DriverDevmode accepted = *settings;
        Expect(DevmodeValidatePublic(press, settings->pub) && DevmodeValidatePrivate(press, settings->priv));
        Expect(std::memcmp(settings.get(), &accepted, sizeof accepted) == 0);
        DevmodeFit(*settings, press);
    }
    // Outside the condition, so refused records are unpacked too, and their page counts must still
    // fit the array.
    const PageExceptions exceptions =
        DevmodeUnpackExceptionInfo(settings->priv, ConfigGetWatermarks(press), press.xpsPipeline);
    for (const ExceptionBlock& block : exceptions.blocks)
        Expect(block.BlockPageCount <= std::size(block.BlockPage));
}
