// Features in the printer's own namespace: those of raster jobs, and those that only the description knows.
#include "config/config_features.h"
#include "config/config_language.h"
#include "driver/devmode/devmode_fields.h"
#include "printticket/devmode/DevmodeHolder.h"
#include "printticket/features/handlers.h"

namespace {

constexpr QName kScreen = "DocumentScreen"_oem;
// The second column is what sScreen holds, so the same rows serve for writing the option and for
// reading it back.
constexpr OptionRow kScreens[] = {{"Default"_oem, ScreenChoice::builtIn}, {"User"_oem, ScreenChoice::usersFile}};

constexpr QName kProfile = "DocumentProfile"_oem;
// Unlike the screen, a profile can also be switched off, hence the third row. The values are those
// of sProfile.
constexpr OptionRow kProfiles[] = {
    {"Default"_oem, ProfileChoice::builtIn},
    {"None"_oem, ProfileChoice::none},
    {"User"_oem, ProfileChoice::usersFile},
};

constexpr QName kImageType = "JobImageType"_oem;
constexpr OptionRow kImageTypes[] = {
    {"JPEGHigh"_oem, ImageType::jpegHigh},
    {"JPEGMed"_oem, ImageType::jpegMedium},
    {"JPEGLow"_oem, ImageType::jpegLow},
    {"PNG"_oem, ImageType::png},
};

// Medium is the type for everything that is not one of the other three, so a number in the
// settings that stands for no known type counts as medium as well.
bool DevmodeIsJpegMediumImageType(const DevmodeHolder& holder) {
    const SHORT type = holder.devmode.priv.extension.sImageType;
    return type != ImageType::jpegHigh && type != ImageType::jpegLow && type != ImageType::png;
}

// Reduces the field to one of the four values in kImageTypes. Without this, an unknown number
// would match no row when the ticket is written.
LONG ImageTypeOf(const DevmodeHolder& holder) {
    if (DevmodeIsJpegMediumImageType(holder)) return ImageType::jpegMedium;
    return holder.devmode.priv.extension.sImageType;
}

// Generic features

bool TakesText(const PrinterConfiguration& configuration, LONG n) {
    // A single option marks a feature into which the user types a text. With none, or with two and
    // more, it is a list to choose from. Writing and reading both ask here, so they treat a
    // feature alike.
    return ConfigGetGenericFeatureOptionCount(configuration, n) == 1;
}

// Gives the name under which a feature is both written and looked up. The length limit is applied
// here, so that a long name is cut in the same way on both sides.
QName GenericFeatureName(PTDocument& document, LONG n) {
    constexpr size_t kLongestName = 127;
    const DescriptionModel& model = document.configuration().model;
    const WideText name = ModelGetGenericFeaturePtName(model, n);
    // The document keeps the texts, because the name is used after the local strings of this
    // function are gone.
    return document.Resolve({document.Keep(ModelGetGenericFeaturePtNamespace(model, n)),
                             document.Keep(name.substr(0, FittingLength(name, kLongestName)))});
}

constexpr QName kUserInput = "UserInput"_oem;

// Appends "UserInput" to the feature's local name: a feature "Stamp" has the parameter
// "StampUserInput". The feature's name has already been cut, and the suffix is added after that,
// so it stays whole.
QName UserInputParameter(PTDocument& document, LONG n) {
    return document.Resolve({{}, document.Keep(WideText(GenericFeatureName(document, n).local) + TEXT("UserInput"))});
}

// A ticket gets the text itself, and capabilities get the definition: the display name and the
// lengths allowed.
void WriteGenericFeatureParameter(PTDocument& document, LONG n, const DevmodeHolder* holder) {
    const QName name = UserInputParameter(document, n);
    if (holder) {
        document.AddStringParameterInit(name, GenericFeatureText(holder->devmode.priv.extension, n));
    } else {
        // From 0 to 11 characters; an empty text is therefore valid.
        document.AddStringParameterDef(name, ConfigGetGenericFeatureDisplayName(document.configuration(), n),
                                       {.defaultText = {}, .minimumLength = 0, .maximumLength = 11});
    }
}

// The settings hold the index of the chosen option. A ticket gets the option with that index, and
// no option when the index is outside the list.
void WriteGenericOptions(PTDocument& document, const SchemaElement& feature, LONG n, const DevmodeHolder* holder) {
    const PrinterConfiguration& configuration = document.configuration();
    for (LONG option = 0; option < ConfigGetGenericFeatureOptionCount(configuration, n); ++option) {
        if (holder && holder->devmode.priv.extension.sGenericFeature[n] != option) continue;
        // An unavailable option is not left out. It is written with its availability as the last
        // argument.
        document.WriteOption(feature,
                             {ModelGetGenericFeatureOptionPtNamespace(configuration.model, n, option),
                              ModelGetGenericFeatureOptionPtName(configuration.model, n, option)},
                             ConfigGetGenericFeatureOptionDisplayName(configuration, n, option),
                             !ConfigIsGenericFeatureOptionUnavailable(configuration, n, option));
    }
}

// Writes a feature in one of two forms: a list of options, or one nameless option that refers to a
// text parameter.
void WriteGenericFeature(PTDocument& document, LONG n, const DevmodeHolder* holder) {
    const PrinterConfiguration& configuration = document.configuration();
    const QName name = GenericFeatureName(document, n);
    if (document.FeatureExists(name)) return;  // the caller's, or one that the table of features has written

    const bool takesText = TakesText(configuration, n);
    // A feature for text offers nothing to pick from, so it is declared with Selection::none.
    const SchemaElement feature = document.WriteFeature(name, ConfigGetGenericFeatureDisplayName(configuration, n),
                                                        takesText ? Selection::none : Selection::pickOne);
    // When no feature comes back there is nothing to attach options to, and the parameter is left
    // out as well.
    if (!feature) return;
    if (!takesText) return WriteGenericOptions(document, feature, n, holder);

    // The option has neither name nor display text, since what counts is the parameter it refers
    // to. Here the availability is that of the whole feature, not of an option.
    const SchemaElement option =
        document.WriteOption(feature, {}, {}, !ConfigIsGenericFeatureUnavailable(configuration, n));
    // The reader follows this reference from kUserInput to the parameter, so both sides have to
    // resolve the same name.
    option.AddScoredParameter(document.Resolve(kUserInput), UserInputParameter(document, n));
    WriteGenericFeatureParameter(document, n, holder);
}

}  // namespace

// Applies to printers with image output only. Capabilities pass kNoValue in place of a chosen
// screen.
void WriteDocumentScreen(PTDocument& document, const DevmodeHolder* holder) {
    if (!ConfigIsImageOutput(document.configuration())) return;
    document.WriteOptions(document.WriteFeature(kScreen), kScreens,
                          holder ? holder->devmode.priv.extension.sScreen : kNoValue);
}

// A ticket without a known screen yields no value, and the field keeps what it has.
void ReadDocumentScreen(PTDocument& document, DevmodeHolder& holder) {
    const auto screen = document.ReadOption(kScreen, kScreens);
    if (screen) holder.devmode.priv.extension.sScreen = static_cast<SHORT>(*screen);
}

void WriteDocumentProfile(PTDocument& document, const DevmodeHolder* holder) {
    if (!ConfigIsImageOutput(document.configuration())) return;
    document.WriteOptions(document.WriteFeature(kProfile), kProfiles,
                          holder ? holder->devmode.priv.extension.sProfile : kNoValue);
}

// A missing or unknown option leaves the profile unchanged. "None" is a row of its own, so it does
// switch the profile off.
void ReadDocumentProfile(PTDocument& document, DevmodeHolder& holder) {
    const auto profile = document.ReadOption(kProfile, kProfiles);
    if (profile) holder.devmode.priv.extension.sProfile = static_cast<SHORT>(*profile);
}

// Goes through ImageTypeOf and not straight to the field, so that unknown numbers are written as
// medium.
void WriteJobImageType(PTDocument& document, const DevmodeHolder* holder) {
    document.WriteOptions(document.WriteFeature(kImageType), kImageTypes, holder ? ImageTypeOf(*holder) : kNoValue);
}

void ReadJobImageType(PTDocument& document, DevmodeHolder& holder) {
    const auto type = document.ReadOption(kImageType, kImageTypes);
    if (type) holder.devmode.priv.extension.sImageType = static_cast<SHORT>(*type);
}

// Names that the document already has are passed over, so a feature that is to take precedence has
// to be written before this call.
void WriteGenericFeatures(PTDocument& document, const DevmodeHolder* holder) {
    for (LONG n = 0; n < GenericFeaturesInSettings(document.configuration()); ++n)
        WriteGenericFeature(document, n, holder);
}

// Covers the same range of features as WriteGenericFeatures and finds each under the same
// shortened name.
void ReadGenericFeatures(PTDocument& document, DevmodeHolder& holder) {
    const PrinterConfiguration& configuration = document.configuration();
    DevmodeExtension& settings = holder.devmode.priv.extension;
    for (LONG n = 0; n < GenericFeaturesInSettings(configuration); ++n) {
        const SelectedOption selected = document.root().FindSelectedOption(GenericFeatureName(document, n));
        if (!TakesText(configuration, n)) {
            // Options are matched by name and stored by index, which is what WriteGenericOptions
            // compares with. A feature that the ticket lacks keeps its setting.
            if (selected.name)
                settings.sGenericFeature[n] =
                    static_cast<SHORT>(ConfigFindGenericOptionByPtName(configuration, n, selected.name));
        } else if (const auto typed = selected.option.GetReferencedStringParameter(document.Resolve(kUserInput))) {
            // Reached only when the reference leads to a text. Without one the former text stays.
            SetGenericFeatureText(settings, n, *typed);
        }
    }
}
