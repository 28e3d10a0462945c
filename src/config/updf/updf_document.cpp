// The frame of a description, and the sections that describe the device, its texts and its fonts.
#include "config/updf/updf_keywords.h"
#include "config/updf/updf_parse.h"
#include "pal/language_names.h"

using enum UpdfNamespace;

namespace {

constexpr DWORD In(ConfigMode mode) { return 1u << mode; }

// Header

constexpr UpdfElement kHeaderElements[] = {
    {updf, TEXT("Snmp"), [](UpdfParse& in) { in.append(in.model.deviceIds, TEXT("hrDeviceDescr")); }},
    {updf, TEXT("Windows"), [](UpdfParse& in) { in.append(in.model.deviceIds, TEXT("Driver")); }},
    {updf, TEXT("Engine"), [](UpdfParse& in) { in.model.engineSpeed = in.integer(TEXT("EngineSpeedPPM")); }},
    {qim, TEXT("Engine"), [](UpdfParse& in) { in.readFlag(in.model.edgeToEdge, TEXT("EdgeToEdge")); }},
    {updf, TEXT("PageDescriptionLanguage"),
     [](UpdfParse& in) {
         in.model.outputLanguage = in.text(TEXT("PDLMajorLevel"));
         in.model.outputLanguageLevel = in.text(TEXT("PDLMinorLevel"));
     }},
    {qim, TEXT("LanguageFeature"), [](UpdfParse& in) { in.append(in.model.languageFeatures, TEXT("ClassifyingID")); }},
    {qim, TEXT("PrintTicketInfo"),
     [](UpdfParse& in) {
         in.model.printerNamespacePrefix = in.text(TEXT("PreferredPrefix"));
         in.model.printerNamespaceUri = in.text(TEXT("URI"));
     }},
};

// User interfaces. The bitmaps themselves are text in their elements.

void ReadTransparency(UpdfParse& in, DescriptionBitmap& bitmap) {
    const WCHAR* color = in.value(TEXT("transparent"));
    if (const auto transparent = color ? ParseColorKeyword(color) : std::nullopt) bitmap.transparent = transparent;
}

constexpr UpdfElement kUserInterfaceElements[] = {
    {qim, TEXT("UserInterfaceFeature"),
     [](UpdfParse& in) { in.append(in.model.userInterfaceFeatures, TEXT("ClassifyingID")); }},
    {qim, TEXT("WebSite"), [](UpdfParse& in) { in.model.webSite = in.text(TEXT("URL")); }},
    {qim, TEXT("LogoBitmap"), [](UpdfParse& in) { ReadTransparency(in, in.model.logo); }},
    {qim, TEXT("AboutLogoBitmap"), [](UpdfParse& in) { ReadTransparency(in, in.model.aboutLogo); }},
    {qim, TEXT("DeviceBitmap"), [](UpdfParse& in) { ReadTransparency(in, in.model.device); }},
};

// User-interface strings: all of them in the default locale, then some again in other ones.

void ReadDefaultString(UpdfParse& in) {
    const WCHAR* key = in.value(TEXT("StringID"));
    const WCHAR* text = in.value(TEXT("LocalizedString"));
    if (key && text) in.model.strings.push_back({in.keep(key), in.keep(text)});
}

void ReadLocale(UpdfParse& in) {
    const WCHAR* language = in.value(TEXT("Language"));
    const WCHAR* country = in.value(TEXT("Country"));
    if (!language || !country) return;
    const WideView user = ResGetLanguageName(GetUserDefaultLangID());
    if (user.empty() || WideView(language).substr(0, 2) != user.substr(0, 2) ||
        WideView(country).substr(0, 2) != user.substr(2))
        in.skipsLocale = true;
}

void ReadString(UpdfParse& in) {
    if (in.skipsLocale) return;
    std::vector<UiStringRecord>& strings = in.model.strings;
    for (; in.indexedStrings < strings.size(); ++in.indexedStrings)
        in.stringsByKey.add(strings[in.indexedStrings].key, in.indexedStrings);
    if (const DWORD* place = in.stringsByKey.find(in.value(TEXT("StringID"))))
        strings[*place].text = in.text(TEXT("LocalizedString"));
}

void EndLocale(UpdfParse& in) { in.skipsLocale = false; }

constexpr UpdfElement kStringElements[] = {
    {updf, TEXT("DefaultLocale"), nullptr, EndLocale}, {updf, TEXT("DefaultLocaleElement"), ReadDefaultString},
    {updf, TEXT("Locale"), nullptr, EndLocale},        {updf, TEXT("LocaleIdentifierLong"), ReadLocale},
    {updf, TEXT("LocaleElement"), ReadString},
};

// Vendor extension: fonts. Their metrics are text in elements of their own.

void ReadFontSubstitution(UpdfParse& in) {
    const WCHAR* systemFont = in.value(TEXT("SystemFontName"));
    const WCHAR* deviceFont = in.value(TEXT("DeviceFontName"));
    if (!systemFont || !deviceFont) return;
    WideText& list = in.model.fontSubstitutions;
    if (!list.empty()) list.pop_back();  // the end of the list
    for (const WCHAR* font : {systemFont, deviceFont})
        list.append(font).push_back(0);
    list.push_back(0);
    ++in.model.fontSubstitutionCount;
}

void ReadDeviceFont(UpdfParse& in) {
    const WCHAR* characterSet = in.value(TEXT("OSCharacterSet"));
    in.deviceFont = {};
    if (!characterSet) return;
    in.deviceFont.name = in.text(TEXT("FaceName"));
    constexpr struct {
        WideView keyword;
        DWORD number;  // as Windows counts character sets
    } kCharacterSets[] = {
        {TEXT("windows-1252"), 0},
        {TEXT("adobe-symbol-encoding"), 2},
        {TEXT("shift-jis"), 128},
    };
    for (const auto& row : kCharacterSets) {
        if (row.keyword == characterSet) in.deviceFont.characterSet = row.number;
    }
}

constexpr UpdfElement kFontElements[] = {
    {qim, TEXT("FixedFont"), [](UpdfParse& in) { in.model.fixedFont = in.text(TEXT("DefaultSetting")); }},
    {qim, TEXT("ProportionalFont"), [](UpdfParse& in) { in.model.proportionalFont = in.text(TEXT("DefaultSetting")); }},
    {qim, TEXT("FontSize"), [](UpdfParse& in) { in.model.defaultFontSize = in.integer(TEXT("DefaultSetting")); }},
    {qim, TEXT("FontSubstitution"), ReadFontSubstitution},
    {qim, TEXT("DeviceFont"), ReadDeviceFont},
};

// The document

constexpr UpdfElement Section(WideView name, const UpdfSection& content, DWORD modes = ~0u) {
    return {.vocabulary = updf, .name = name, .content = &content, .modes = modes};
}

constexpr UpdfSection kHeader(kHeaderElements);
constexpr UpdfSection kUserInterfaces(kUserInterfaceElements);
constexpr UpdfSection kStrings(kStringElements);
constexpr UpdfSection kFonts(kFontElements);

constexpr UpdfElement kCapabilityElements[] = {
    Section(TEXT("Header"), kHeader),
    Section(TEXT("Features"), UpdfParse::featureElements),
    Section(TEXT("BaseUnit"), UpdfParse::unitElements),
    {.vocabulary = updf,
     .name = TEXT("InstallableOption"),
     .begin = UpdfParse::beginInstallableOption,
     .opens = UpdfRecord::unit,
     .content = &UpdfParse::unitElements},
    Section(TEXT("UserInterfaces"), kUserInterfaces, In(ConfigModeSheets)),
    Section(TEXT("UserInterfaceStrings"), kStrings, ~In(ConfigModeConversion)),
    Section(TEXT("VendorExtension"), kFonts, In(ConfigModePrinterEvents)),
};
constexpr UpdfSection kCapabilities(kCapabilityElements);

constexpr UpdfElement kDeviceElements[] = {
    {updf, TEXT("FileInfo"), [](UpdfParse& in) { in.model.fileVersion = in.text(TEXT("FileVersion")); }},
    {updf, TEXT("DeviceHeader"),
     [](UpdfParse& in) {
         in.model.manufacturer = in.text(TEXT("Manufacturer"));
         in.model.productName = in.text(TEXT("ProductName"));
         in.model.modelName = in.text(TEXT("ModelName"));
     }},
    {updf, TEXT("About"), [](UpdfParse& in) { in.append(in.model.aboutStatements, TEXT("AboutStatement")); }},
    Section(TEXT("PrintCapabilities"), kCapabilities),
};
constexpr UpdfSection kDevice(kDeviceElements);

constexpr UpdfElement kDocumentElements[] = {Section(TEXT("DeviceCapabilities"), kDevice)};

}  // namespace

constinit const UpdfSection UpdfParse::document(kDocumentElements);
