// What only PostScript jobs have, and the one switch of the XPS document writer.
#include "config/config_language.h"
#include "ids/ticket_texts.h"
#include "printticket/devmode/postscript_mappers.h"
#include "printticket/features/SimpleFeature.h"
#include "printticket/features/handlers.h"

namespace {

// Options that stand for flags. Where the settings have the flags of several options, the ticket has the first.
struct FlagOption {
    // Both the writer and the reader use this name, so a row is the one place where an option and
    // its flags are paired.
    QName name;
    DWORD text;
    // Tests the settings when a ticket is written. It is a plain function pointer, so that the
    // tables can be constants.
    bool (*isSelected)(const DevmodeHolder& holder);
    // The reverse of isSelected: brings the settings to this option when a ticket that names it is
    // read.
    void (*select)(DevmodeHolder& holder);
};
// A feature whose options are rows of FlagOption. The span does not own its rows, so the table
// behind it has to live as long as the feature; the tables below are constants of the namespace
// and do.
struct FlagFeature {
    QName name;
    DWORD text;
    std::span<const FlagOption> options;

    // No holder means that capabilities are written, and these get a row for each option. With a
    // holder, a row is written when its test accepts the settings.
    void write(PTDocument& document, const DevmodeHolder* holder) const {
        // Leaves before the feature is begun, so other jobs do not even get an empty one.
        if (!document.isPostScript()) return;
        const SchemaElement feature = document.WriteFeature(name, text);
        for (const FlagOption& option : options)
            if (!holder || option.isSelected(*holder)) document.WriteOption(feature, option.name, option.text);
    }

    // Looks the ticket's option up in the same table that write goes through. A name that is in no
    // row ends the search at options.end() and leaves the settings as they were.
    void read(PTDocument& document, DevmodeHolder& holder) const {
        const auto option = std::ranges::find(options, document.GetSelectedOption(name), &FlagOption::name);
        if (option != options.end()) option->select(holder);
    }
};

// Turns a test into its opposite at compile time. The test is a template argument and not a
// captured value, because a row can hold only a plain function pointer.
template <bool (*test)(const DevmodeHolder&)>
bool Not(const DevmodeHolder& holder) {
    return !test(holder);
}

constexpr FlagOption kFormats[] = {
    {"Normal"_qim, IDS_PT_PS_NORMAL, DevmodeIsPSFormatNormal, DevmodeSetPSFormatNormal},
    {"EncapsulatedPostScript"_qim, IDS_PT_PS_ENCAPSULATED, DevmodeIsPSFormatEps, DevmodeSetPSFormatEps},
    {"DocumentStructuringConventions"_qim, IDS_PT_PS_STRUCTURED, DevmodeIsPSFormatDsc, DevmodeSetPSFormatDsc},
    {"TaggedBinaryControlProtocol"_qim, IDS_PT_PS_TAGGED_BINARY, DevmodeIsPSFormatTbcp, DevmodeSetPSFormatTbcp},
};
constexpr FlagFeature kFormat = {"DocumentPSFormat"_qim, IDS_PT_PS_FORMAT, kFormats};

// "None" has no test of its own: it applies when DevmodeHasPSControlD denies that there is any.
// The last row has 0 where the others have the id of a text.
constexpr FlagOption kControlDPlaces[] = {
    {"None"_qim, IDS_PT_PS_NONE, Not<DevmodeHasPSControlD>, DevmodeSetPSControlDNone},
    {"Before"_qim, IDS_PT_PS_CONTROL_D_BEFORE, DevmodeIsPSControlDBefore, DevmodeSetPSControlDBefore},
    {"After"_qim, IDS_PT_PS_CONTROL_D_AFTER, DevmodeIsPSControlDAfter, DevmodeSetPSControlDAfter},
    {"BeforeAndAfter"_qim, 0, DevmodeIsPSControlDBeforeAndAfter, DevmodeSetPSControlDBeforeAndAfter},
};
constexpr FlagFeature kControlD = {"DocumentPSControlD"_qim, IDS_PT_PS_CONTROL_D, kControlDPlaces};

// The two tests are opposites, so any settings fit exactly one row and a ticket gets one option.
constexpr FlagOption kErrorPages[] = {
    {"None"_qim, IDS_PT_PS_NONE, Not<DevmodeIsPSErrorPageOn>, DevmodeSetPSErrorPageOff},
    {"PrintErrorPage"_qim, IDS_PT_ON, DevmodeIsPSErrorPageOn, DevmodeSetPSErrorPageOn},
};
constexpr FlagFeature kErrorPage = {"DocumentPSErrorPage"_qim, IDS_PT_PS_ERROR_PAGE, kErrorPages};

// Built like the error page's table: one test and its negation, so that one of the rows fits
// whatever the settings hold.
constexpr FlagOption kCompressions[] = {
    {"None"_qim, IDS_PT_PS_NONE, Not<DevmodeIsPSImageCompressionOn>, DevmodeSetPSImageCompressionOff},
    {"CompressImages"_qim, IDS_PT_ON, DevmodeIsPSImageCompressionOn, DevmodeSetPSImageCompressionOn},
};
constexpr FlagFeature kCompression = {"DocumentPSImageCompression"_qim, IDS_PT_PS_IMAGE_COMPRESSION, kCompressions};

// Halftoning is written by hand below and not as a FlagFeature, because its "User" option refers
// to two parameters, for which a FlagOption has no place.
constexpr QName kHalftone = "DocumentPSHalftone"_qim;
constexpr QName kPrinterScreen = "Printer"_qim, kUserScreen = "User"_qim;
// Counted in tenths, so the default of 600 is 60 lines per inch. A value passes between settings
// and ticket without conversion.
constexpr IntegerParameter kFrequency = {
    "DocumentPSHalftoneFrequency"_qim,
    IDS_PT_PS_HALFTONE_FREQUENCY,
    {.defaultValue = 600, .minimum = 0, .maximum = kMaxHalftoneFrequency, .unit = TEXT("tenths of line per inch")}};
// Also in tenths: the default of 450 is 45 degrees.
constexpr IntegerParameter kAngle = {
    "DocumentPSHalftoneAngle"_qim,
    IDS_PT_PS_HALFTONE_ANGLE,
    {.defaultValue = 450, .minimum = 0, .maximum = kMaxHalftoneAngle, .unit = TEXT("tenths of degree")}};

// With a holder the parameters carry the values of the settings; without one they get kNoValue, as
// there is no value to tell.
void WriteDocumentPSHalftoneParameters(PTDocument& document, const DevmodeHolder* holder) {
    document.WriteParameter(kFrequency, holder ? holder->devmode.priv.sHalftoneFrequency : kNoValue);
    document.WriteParameter(kAngle, holder ? holder->devmode.priv.sHalftoneAngle : kNoValue);
}

// Any number but 0 counts as interleaved, while SetInterleaved stores just 0 or 1.
bool IsInterleaved(const DevmodeHolder& holder) { return holder.devmode.priv.extension.sInterleaving != 0; }
void SetInterleaved(DevmodeHolder& holder, bool interleaved) {
    holder.devmode.priv.extension.sInterleaving = interleaved;
}
constexpr OptionRow kInterleavings[] = {{"OFF"_mxdw, false}, {"ON"_mxdw, true}};
constexpr SimpleFeature kInterleaving = {"JobInterleaving"_mxdw, 0, kInterleavings,
                                         SwitchMappers<IsInterleaved, SetInterleaved>};

}  // namespace

void WriteDocumentPSFormat(PTDocument& document, const DevmodeHolder* holder) { kFormat.write(document, holder); }
void ReadDocumentPSFormat(PTDocument& document, DevmodeHolder& holder) { kFormat.read(document, holder); }

void WriteDocumentPSControlD(PTDocument& document, const DevmodeHolder* holder) { kControlD.write(document, holder); }
void ReadDocumentPSControlD(PTDocument& document, DevmodeHolder& holder) { kControlD.read(document, holder); }

void WriteDocumentPSErrorPage(PTDocument& document, const DevmodeHolder* holder) { kErrorPage.write(document, holder); }
void ReadDocumentPSErrorPage(PTDocument& document, DevmodeHolder& holder) { kErrorPage.read(document, holder); }

void WriteDocumentPSImageCompression(PTDocument& document, const DevmodeHolder* holder) {
    kCompression.write(document, holder);
}
void ReadDocumentPSImageCompression(PTDocument& document, DevmodeHolder& holder) {
    kCompression.read(document, holder);
}

// Three cases. Capabilities get both options and the parameters; a ticket for the printer's own
// screen gets "Printer" and nothing more; a ticket for the user's screen gets "User" with its two
// parameters.
void WriteDocumentPSHalftone(PTDocument& document, const DevmodeHolder* holder) {
    if (!document.isPostScript()) return;
    // False for capabilities too, which is why the returns and conditions below ask for the holder
    // once more.
    const bool isUsers = holder && holder->devmode.priv.extension.bHTUser;
    const SchemaElement feature = document.WriteFeature(kHalftone, IDS_PT_PS_HALFTONE);
    if (!isUsers) document.WriteOption(feature, kPrinterScreen, IDS_PT_PS_HALFTONE_PRINTER);
    // A ticket with the printer's screen ends here. Capabilities go on to the second option.
    if (holder && !isUsers) return;
    const SchemaElement option = document.WriteOption(feature, kUserScreen, IDS_PT_PS_HALFTONE_USER);
    // The option holds references by name only. The numbers follow in the parameters written last,
    // under the same names.
    option.AddScoredParameter("HalftoneFrequency"_qim, kFrequency.name);
    option.AddScoredParameter("HalftoneAngle"_qim, kAngle.name);
    WriteDocumentPSHalftoneParameters(document, holder);
}

// "Printer" needs nothing else, while "User" takes effect only with both of its numbers. Another
// option, or none, changes nothing.
void ReadDocumentPSHalftone(PTDocument& document, DevmodeHolder& holder) {
    const QName option = document.GetSelectedOption(kHalftone);
    if (option == kPrinterScreen) DevmodeSetPSHalftonePrinter(holder);
    if (option != kUserScreen) return;
    // The parameters are looked up by their own fixed names, not through the references in the
    // option.
    const std::optional<LONG> frequency = document.GetIntegerParameterInit(kFrequency.name);
    const std::optional<LONG> angle = document.GetIntegerParameterInit(kAngle.name);
    // A frequency without an angle, or the reverse, is dropped, so that a half-told screen does
    // not mix with the values already in the settings.
    if (frequency && angle) DevmodeSetPSHalftoneUser(holder, *frequency, *angle);
}

// Contrast is a parameter that belongs to no feature here, so no option is asked for first.
// Without it the settings keep their contrast.
void ReadDocumentPSContrast(PTDocument& document, DevmodeHolder& holder) {
    if (const auto contrast = document.GetIntegerParameterInit("DocumentPSContrast"_qim))
        DevmodeSetPSContrast(holder, *contrast);
}

// Works as for the contrast: the parameter alone decides, and its absence leaves the settings
// alone.
void ReadDocumentPSBrightness(PTDocument& document, DevmodeHolder& holder) {
    if (const auto brightness = document.GetIntegerParameterInit("DocumentPSBrightness"_qim))
        DevmodeSetPSBrightness(holder, *brightness);
}

// The feature is written for the configuration of the XPS document writer only; other printers do
// not show it.
void WriteJobInterleaving(PTDocument& document, const DevmodeHolder* holder) {
    if (document.configuration().mxdwConfig) kInterleaving.write(document, holder);
}
void ReadJobInterleaving(PTDocument& document, DevmodeHolder& holder) { kInterleaving.read(document, holder); }
