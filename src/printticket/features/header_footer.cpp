// The header and the footer of the sheets, and their font.
#include "driver/printing/header_footer.h"

#include "config/config_language.h"
#include "drawing/color_text.h"
#include "ids/ticket_texts.h"
#include "printticket/devmode/DevmodeHolder.h"
#include "printticket/features/handlers.h"

namespace {

constexpr WideView kNoText = TEXT("||");  // nothing at the left, in the middle or at the right
// The shortest text is the two bars alone. 31 characters leave room for the terminating null in a
// field of 32.
constexpr StringLimits kTextLimits = {kNoText, 2, 31};

// The header and the footer differ in these names and in the field, so WriteLine and ReadLine can
// serve both.
struct Line {
    QName feature;
    QName property;
    StringParameter parameter;
    // The type fixes the length: a field with other than 32 characters cannot be named here.
    WCHAR (DevmodeExtension::*text)[32];
};
// Names with _oem go to WriteFeature, WriteOption and WriteParameter as they are, but have to pass
// through Resolve before a search or a comparison.
constexpr Line kHeader = {"DocumentHeader"_oem,
                          "HeaderData"_oem,
                          {"DocumentHeaderData"_oem, IDS_PT_HEADER, kTextLimits},
                          &DevmodeExtension::HeaderText};
constexpr Line kFooter = {"DocumentFooter"_oem,
                          "FooterData"_oem,
                          {"DocumentFooterData"_oem, IDS_PT_FOOTER, kTextLimits},
                          &DevmodeExtension::FooterText};

constexpr auto kUnconditional = Mandatory::unconditional;
// A yes or no travels as the integer 1 or 0, with 0 as the default.
constexpr IntegerLimits kSwitch = {0, 0, 1, 1, TEXT("boolean"), kUnconditional};

constexpr StringParameter kFontName = {
    "DocumentHeaderFooterFontName"_oem, 0, {TEXT("Arial"), 1, 32, TEXT("characters"), kUnconditional}};
// ReadDocumentHeaderFooterFont tests against these same limits, so a change here also changes
// which sizes it accepts.
constexpr IntegerParameter kFontSize = {
    "DocumentHeaderFooterFontSize"_oem, 0, {15, 4, 72, 1, TEXT("points"), kUnconditional}};
constexpr IntegerParameter kFontWeight = {
    "DocumentHeaderFooterFontWeight"_oem, 0, {400, 100, 900, 100, {}, kUnconditional}};
// The length is fixed at nine characters: the hash sign and two hexadecimal digits each for alpha,
// red, green and blue. The default is opaque black.
constexpr StringParameter kFontColor = {
    "DocumentHeaderFooterFontColor"_oem, 0, {TEXT("#FF000000"), 9, 9, TEXT("sRGB"), kUnconditional}};

// The writer and the reader both run through these rows, so a further style needs a row and a BYTE
// field, but no new code.
constexpr struct {
    QName name;
    BYTE DevmodeExtension::*field;
} kFontStyles[] = {
    {"DocumentHeaderFooterFontItalic"_oem, &DevmodeExtension::hf_lfItalic},
    {"DocumentHeaderFooterFontStrikeout"_oem, &DevmodeExtension::hf_lfStrikeOut},
    {"DocumentHeaderFooterFontUnderline"_oem, &DevmodeExtension::hf_lfUnderline},
};

WideView TextOf(const DevmodeHolder& holder, const Line& line) {
    return FieldText(holder.devmode.priv.extension.*line.text);
}

// Two things have to come together: a text other than "||", and the overlay for headers and
// footers in one of the two overlay places. A text without that overlay is written as "Off".
bool IsPrinted(const DevmodeHolder& holder, const Line& line) {
    const PrivateDevmode& settings = holder.devmode.priv;
    return TextOf(holder, line) != kNoText && (FieldText(settings.wcOverlayFile) == kHeaderFooterOverlay ||
                                               FieldText(settings.wcOverlayFile2) == kHeaderFooterOverlay);
}
bool DevmodeHasHeader(const DevmodeHolder& holder) { return IsPrinted(holder, kHeader); }
bool DevmodeHasFooter(const DevmodeHolder& holder) { return IsPrinted(holder, kFooter); }

// Without settings both options are written, along with the definition of the text. With settings
// it is one of them: "On" with its text, or "Off" without a parameter.
void WriteLine(PTDocument& document, const Line& line, const DevmodeHolder* holder, bool printed) {
    if (!CanPrintHeaderAndFooter(document.configuration())) return;
    const SchemaElement feature = document.WriteFeature(line.feature);
    if (!holder || !printed) document.WriteOption(feature, "Off"_oem);
    if (holder && !printed) return;

    const SchemaElement on = document.WriteOption(feature, "On"_oem);
    on.AddScoredParameter(document.Resolve(line.property), document.Resolve(line.parameter.name));
    document.WriteParameter(line.parameter, holder ? TextOf(*holder, line) : WideView());
}

// "Off" stores the two bars. A ticket without the feature or with some other option leaves the
// field as it is, and so does "On" without a text.
void ReadLine(PTDocument& document, const Line& line, DevmodeHolder& holder) {
    auto& field = holder.devmode.priv.extension.*line.text;
    const QName option = document.GetSelectedOption(document.Resolve(line.feature));
    if (option == document.Resolve("Off"_oem)) {
        SetFieldText(field, kNoText);
    } else if (option == document.Resolve("On"_oem)) {
        const auto text = document.GetStringParameterInit(document.Resolve(line.parameter.name));
        if (text) SetFieldText(field, *text);
    }
}

// A ticket keeps the value that it has.
template <typename Limits, typename Value>
void WriteFontParameter(PTDocument& document, const Parameter<Limits>& parameter, const Value& value) {
    // Capabilities skip this search, since they define a parameter and have no value that could be
    // kept.
    if (!document.IsCapabilities() && document.root().FindParameterInit(document.Resolve(parameter.name))) return;
    document.WriteParameter(parameter, value);
}

}  // namespace

void WriteDocumentHeader(PTDocument& document, const DevmodeHolder* holder) {
    // The test for null has to come first, because DevmodeHasHeader needs a reference. Null then
    // counts as not printed, which WriteLine handles by itself.
    WriteLine(document, kHeader, holder, holder && DevmodeHasHeader(*holder));
}
void WriteDocumentFooter(PTDocument& document, const DevmodeHolder* holder) {
    WriteLine(document, kFooter, holder, holder && DevmodeHasFooter(*holder));
}
void ReadDocumentHeader(PTDocument& document, DevmodeHolder& holder) { ReadLine(document, kHeader, holder); }
void ReadDocumentFooter(PTDocument& document, DevmodeHolder& holder) { ReadLine(document, kFooter, holder); }

void WriteDocumentHeaderFooterFont(PTDocument& document, const DevmodeHolder* holder) {
    if (!CanPrintHeaderAndFooter(document.configuration())) return;
    // A default extension takes the place of missing settings, so the lines below need no test for
    // null.
    const DevmodeExtension font = holder ? holder->devmode.priv.extension : DevmodeExtension{};
    WriteFontParameter(document, kFontName, FieldText(font.hf_lfFaceName));
    WriteFontParameter(document, kFontSize, font.hf_lfHeight);
    WriteFontParameter(document, kFontWeight, font.hf_lfWeight);
    // The comparison with 0 turns any other byte into 1, so that 255 too stays within the limits
    // of kSwitch.
    for (const auto& style : kFontStyles)
        WriteFontParameter(document, IntegerParameter{style.name, 0, kSwitch}, font.*style.field != 0);
    WriteFontParameter(document, kFontColor, PtFormatArgbColor(font.hf_rgbColor));
}

void ReadDocumentHeaderFooterFont(PTDocument& document, DevmodeHolder& holder) {
    // Both helpers give an empty optional for a parameter that the ticket lacks, and the field
    // then keeps its value.
    const auto text = [&](QName name) { return document.GetStringParameterInit(document.Resolve(name)); };
    const auto number = [&](QName name) { return document.GetIntegerParameterInit(document.Resolve(name)); };
    DevmodeExtension& font = holder.devmode.priv.extension;

    if (const auto name = text(kFontName.name)) SetFieldText(font.hf_lfFaceName, *name);
    // With any other size the next validation would throw all private settings away.
    const auto size = number(kFontSize.name);
    // An empty optional compares as less than any number, so a missing size fails the first test
    // and is never read. 3 and 73 are refused, 4 and 72 are taken.
    if (size >= kFontSize.limits.minimum && size <= kFontSize.limits.maximum) font.hf_lfHeight = *size;
    if (const auto weight = number(kFontWeight.name)) font.hf_lfWeight = *weight;
    for (const auto& style : kFontStyles) {
        if (const auto on = number(style.name)) font.*style.field = static_cast<BYTE>(*on);
    }
    // Turns the kind of text that the writer makes with PtFormatArgbColor back into a colour
    // value.
    if (const auto color = text(kFontColor.name)) font.hf_rgbColor = PtParseArgbColor(*color);
}
