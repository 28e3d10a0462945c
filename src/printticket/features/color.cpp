// Colour or grey, who manages the colours and to what end, and what the description offers for photos and signatures.
#include "config/config_color.h"
#include "config/config_language.h"
#include "ids/keywords.h"
#include "ids/strings.h"
#include "ids/ticket_texts.h"
#include "printticket/devmode/image_mappers.h"
#include "printticket/features/DescribedFeature.h"
#include "printticket/features/handlers.h"

namespace {

constexpr QName kOutputColor = "PageOutputColor"_psk;
constexpr QName kColor = "Color"_psk, kGrayscale = "Grayscale"_psk, kMonochrome = "Monochrome"_psk;

// A value of one of the two fields for colour management, which is written where the description has its counterpart.
struct IcmOption {
    QName name;
    DWORD value;
    DWORD text;
    bool (*isDescribed)(const DescriptionModel& model);
};
struct IcmFeature {
    QName name;
    DWORD text;
    DWORD DEVMODEW::*field;
    DWORD flag;  // in dmFields
    IcmOption options[4];

    void write(PTDocument& document, DWORD selected) const {
        const SchemaElement feature = document.WriteFeature(name, text);
        for (const IcmOption& option : options)
            if ((document.IsCapabilities() || option.value == selected) &&
                option.isDescribed(document.configuration().model))
                document.WriteOption(feature, option.name, option.text);
    }

    void select(QName selected, DEVMODEW& settings) const {
        const auto option = std::ranges::find(options, selected, &IcmOption::name);
        if (option == std::end(options)) return;
        settings.*field = option->value;
        settings.dmFields |= flag;
    }
};

constexpr IcmFeature kRenderingIntent = {
    "PageICMRenderingIntent"_psk,
    IDS_PT_RENDERING_INTENT,
    &DEVMODEW::dmICMIntent,
    DM_ICMINTENT,
    {
        {"RelativeColorimetric"_psk, DMICM_COLORIMETRIC, IDS_KEY_PROOF, ModelHasRelativeColorimetricIntent},
        {"AbsoluteColorimetric"_psk, DMICM_ABS_COLORIMETRIC, IDS_KEY_MATCH, ModelHasAbsoluteColorimetricIntent},
        {"BusinessGraphics"_psk, DMICM_SATURATE, IDS_KEY_GRAPHIC, ModelHasSaturationIntent},
        {"Photo"_psk, DMICM_CONTRAST, IDS_KEY_PICTURE, ModelHasPerceptualIntent},
    },
};

constexpr IcmFeature kColorManagement = {
    "PageColorManagement"_psk,
    IDS_PT_COLOR_CORRECTION,
    &DEVMODEW::dmICMMethod,
    DM_ICMMETHOD,
    {
        {"Driver"_psk, DMICMMETHOD_DRIVER, IDS_KEY_AUTO, ModelHasAutoOrManualColorCorrection},
        {"Device"_psk, DMICMMETHOD_DEVICE, IDS_KEY_USEPRN, ModelHasDeviceColorCorrection},
        {"System"_psk, DMICMMETHOD_SYSTEM, IDS_KEY_ICC, ModelHasIccColorCorrection},
        {"None"_psk, DMICMMETHOD_NONE, IDS_KEY_NONE, [](const DescriptionModel&) { return true; }},
    },
};

constexpr DescribedFeature kPhotoIntent = {
    .name = "PagePhotoPrintingIntent"_psk,
    .text = IDS_PT_PHOTO_INTENT,
    .described = features::photoIntent,
    .onlyOption = "None"_psk,
    .field = &DevmodeExtension::sPhotoIntent,
    .find = ConfigFindPhotoIntentByPtName,
};

constexpr DescribedFeature kSignatures = {
    .name = "JobDigitalSignatureProcessing"_psk,
    .text = IDS_PT_DIGITAL_SIGNATURES,
    .described = features::signatureProcessing,
    .onlyOption = "PrintInvalidSignaturesWithErrorReport"_psk,
    .field = &DevmodeExtension::sDigitalSignature,
    .find = ConfigFindSignatureProcessingByPtName,
};

}  // namespace

// Without a choice, every ticket has what the printer does: colour where the description forces it, else black.
void WritePageOutputColor(PTDocument& document, const DevmodeHolder* holder) {
    const bool hasChoice = ConfigHasColorOption(document.configuration());
    const auto isChosen = [&](SHORT color) {
        if (!hasChoice || !holder) return hasChoice;
        return (holder->devmode.pub.dmFields & DM_COLOR) && holder->devmode.pub.dmColor == color;
    };
    const SchemaElement feature = document.WriteFeature(kOutputColor, IDS_PT_OUTPUT_COLOR);
    const bool isForced = !hasChoice && ConfigHasForceColorOutput(document.configuration());
    if (isForced || isChosen(DMCOLOR_COLOR)) document.WriteOption(feature, kColor, IDS_OPTION_COLOR);
    if (isChosen(DMCOLOR_MONOCHROME)) document.WriteOption(feature, kGrayscale, IDS_OPTION_MONOCHROME);
    if (!hasChoice) document.WriteOption(feature, kMonochrome);
}

void ReadPageOutputColor(PTDocument& document, DevmodeHolder& holder) {
    const QName option = document.GetSelectedOption(kOutputColor);
    if (option == kColor || option == kGrayscale || option == kMonochrome) DevmodeSetColor(holder, option == kColor);
}

void WritePageICMRenderingIntent(PTDocument& document, const DevmodeHolder* holder) {
    if (ConfigGetRenderingIntentOptionCount(document.configuration()) == 0) return;
    kRenderingIntent.write(document, holder ? holder->devmode.pub.dmICMIntent : kNoValue);
}

void ReadPageICMRenderingIntent(PTDocument& document, DevmodeHolder& holder) {
    const QName intent = document.GetSelectedOption(kRenderingIntent.name);
    // The Print Schema has another word for what the driver calls a photo.
    kRenderingIntent.select(intent == "Photographs"_psk ? "Photo"_psk : intent, holder.devmode.pub);
}

void WritePageColorManagement(PTDocument& document, const DevmodeHolder* holder) {
    const bool isOn = holder && !DevmodeIcmIsOff(*holder);
    kColorManagement.write(document, isOn ? holder->devmode.pub.dmICMMethod : DMICMMETHOD_NONE);
}

void ReadPageColorManagement(PTDocument& document, DevmodeHolder& holder) {
    kColorManagement.select(document.GetSelectedOption(kColorManagement.name), holder.devmode.pub);
}

void WritePagePhotoPrintingIntent(PTDocument& document, const DevmodeHolder* holder) {
    kPhotoIntent.write(document, holder);
}

void ReadPagePhotoPrintingIntent(PTDocument& document, DevmodeHolder& holder) { kPhotoIntent.read(document, holder); }

void WriteJobDigitalSignatureProcessing(PTDocument& document, const DevmodeHolder* holder) {
    kSignatures.write(document, holder);
}

void ReadJobDigitalSignatureProcessing(PTDocument& document, DevmodeHolder& holder) {
    kSignatures.read(document, holder);
}
