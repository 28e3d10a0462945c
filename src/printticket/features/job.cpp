// What a ticket says of the job outside the table of features: its language, comments, copies, and PostScript's
// contrast and brightness.
#include "config/config_language.h"
#include "config/store/printer_access.h"
#include "ids/ticket_texts.h"
#include "pal/decimal_text.h"
#include "printticket/devmode/postscript_mappers.h"
#include "printticket/features/SimpleFeature.h"
#include "printticket/features/handlers.h"

namespace {

constexpr QName kSavedTicket = "JobSavedTicket"_qim;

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

// Unlike a feature, it always comes from the DEVMODE.
void ReplaceProperty(PTDocument& document, QName name, WideView text) {
    const SchemaElement root = document.root();
    root.RemoveProperty(name);
    if (text.empty()) return;
    root.AddProperty(name).SetStringValue(text);
}

void WriteImageAdjustment(PTDocument& document, QName name, DWORD text, LONG value) {
    if (!ConfigIsApplicationPostScriptOutput(document.configuration())) return;
    document.WriteParameter({name, text, kImageAdjustment}, value);
}

}  // namespace

// In place of that of another printer, for which the ticket was made.
void WriteJobDeviceLanguage(PTDocument& document) {
    constexpr QName kLanguage = "JobDeviceLanguage"_psk;
    document.root().RemoveFeature(kLanguage);
    const SchemaElement feature = document.WriteFeature(kLanguage);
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

// Applications write comments of their own. A second place keeps the name, else the job would lose its finishing.
void WriteSavedTicketName(PTDocument& document, const DevmodeHolder* holder) {
    const WideView name = holder ? FieldText(holder->devmode.priv.extension.zuTicketLocation) : WideView();
    ReplaceProperty(document, kSavedTicket, IsSavedTicketName(name) ? name : WideView());
}

// An application's own comment is kept too, so that it comes back, but not in place of such a name.
void ReadJobCommentParameter(PTDocument& document, DevmodeHolder& holder) {
    auto& field = holder.devmode.priv.extension.zuTicketLocation;
    const auto comment = document.GetStringParameterInit("JobComment"_psk);
    const WideView saved = PtFindRootProperty(document, kSavedTicket).GetValueText().value_or(QName()).local;
    const WideView name = comment && IsSavedTicketName(*comment) ? *comment : saved;
    if (IsSavedTicketName(name)) {
        SetFieldText(field, name);
    } else if (comment && !IsSavedTicketName(FieldText(field))) {
        SetFieldText(field, *comment);
    }
}

void WriteDocumentComment(PTDocument& document, const DevmodeHolder* holder) {
    ReplaceProperty(document, "DocumentComment"_qim, holder ? WideView(holder->jobComment) : WideView());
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
