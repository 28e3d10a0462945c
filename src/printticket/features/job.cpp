// What a ticket says of the job outside the table of features: its language, comments, copies, and PostScript's
// contrast and brightness.
#include "config/config_language.h"
#include "ids/ticket_texts.h"
#include "pal/decimal_text.h"
#include "printticket/devmode/postscript_mappers.h"
#include "printticket/features/SimpleFeature.h"
#include "printticket/features/handlers.h"

namespace {

constexpr IntegerLimits kImageAdjustment = {0, -kMaxToneChange, kMaxToneChange, 1, {}, Mandatory::unconditional};

// Empty for a language that has no name in tickets.
QName DeviceLanguageOf(const PrinterConfiguration& configuration) {
    if (ConfigIsApplicationPostScriptOutput(configuration)) return "PostScript"_psk;
    if (ConfigIsApplicationPclOutput(configuration))
        return ConfigIsColorCapable(configuration) ? "PCL5c"_psk : "PCL5e"_psk;
    if (ConfigIsApplicationPcl6Output(configuration)) return "PCL-XL"_psk;
    if (ConfigIsImageOutput(configuration)) return "image"_qim;
    if (ConfigIsApplicationXpsOutput(configuration)) return "XPS"_psk;
    return {};
}

void WriteImageAdjustment(PTDocument& document, QName name, DWORD text, LONG value) {
    if (!ConfigIsApplicationPostScriptOutput(document.configuration())) return;
    document.WriteParameter({name, text, kImageAdjustment}, value);
}

}  // namespace

void WriteJobDeviceLanguage(PTDocument& document) {
    const SchemaElement feature = document.WriteFeature("JobDeviceLanguage"_psk);
    const QName language = DeviceLanguageOf(document.configuration());
    if (!language) return;

    const SchemaElement option = document.WriteOption(feature, language);
    const LONG level = ConfigGetPdlMinorLevel(document.configuration());
    if (level > 0) option.AddScoredProperty("LanguageLevel"_psk).SetStringValue(DecimalText(level));
}

// The name of the saved job ticket travels as the job's comment, which the print system keeps for every driver.
void WriteJobComment(PTDocument& document, const DevmodeHolder* holder) {
    constexpr StringParameter kComment = {"JobComment"_psk, 0, {.defaultText = {}, .maximumLength = 255}};
    const WideView location = holder ? FieldText(holder->devmode.priv.extension.zuTicketLocation) : WideView();
    if (holder && location.empty()) return;
    document.WriteParameter(kComment, location);
}

// Unlike a feature, it always comes from the DEVMODE.
void WriteDocumentComment(PTDocument& document, const DevmodeHolder* holder) {
    constexpr QName kComment = "DocumentComment"_qim;
    const SchemaElement root = document.root();
    root.RemoveProperty(kComment);
    if (!holder || holder->jobComment.empty()) return;
    root.AddProperty(kComment).SetStringValue(holder->jobComment);
}

void WriteDocumentCopiesAllPages(PTDocument& document, const DevmodeHolder* holder) {
    constexpr QName kCopies = "DocumentCopiesAllPages"_psk;
    if (!HasField(holder, DM_COPIES)) return;
    const LONG most = CopiesLimit(document.configuration());
    const IntegerLimits limits = {1, 1, most, 1, TEXT("copies"), Mandatory::unconditional};
    document.WriteParameter({kCopies, IDS_PT_COPIES, limits}, holder ? holder->devmode.pub.dmCopies : kNoValue);
}

void WriteDocumentPSContrast(PTDocument& document, const DevmodeHolder* holder) {
    WriteImageAdjustment(document, "DocumentPSContrast"_qim, IDS_PT_PS_CONTRAST,
                         holder ? holder->devmode.priv.sContrast : kNoValue);
}

void WriteDocumentPSBrightness(PTDocument& document, const DevmodeHolder* holder) {
    WriteImageAdjustment(document, "DocumentPSBrightness"_qim, IDS_PT_PS_BRIGHTNESS,
                         holder ? holder->devmode.priv.sBrightness : kNoValue);
}
