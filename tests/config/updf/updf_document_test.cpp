/*
 * Feeds short handwritten descriptions through ModelLoad and compares the model that comes out,
 * looking at the document as a whole rather than at single features. The tests cover which
 * documents count as a printer, how repeated elements combine, which language's texts win, what
 * each mode reads and how damage ends the reading. All but one go through the Description helper,
 * which writes the text to a machine and loads it from there; the remaining one drives the
 * reader's stack of element names by hand.
 */
#include <gtest/gtest.h>

#include "cmn/cmnException.h"
#include "config/updf/descriptions.h"
#include "config/updf/model_load.h"
#include "config/updf/updf_parse.h"

namespace {

// The primary language sits in the low ten bits and the sublanguage above them, so German is
// 0x0407 and Austrian 0x0C07. No locale in the texts below names the language of kNameless, which
// shows what happens when nothing matches.
constexpr LANGID kGerman = MAKELANGID(7, 1), kAustrian = MAKELANGID(7, 3), kNameless = MAKELANGID(0x36, 1);

// Enough to make hasPapers true, but only inside PrintCapabilities. Placed directly below the root
// it does not count.
const std::string kPapers = "<u:Features><u:MediaSize ID='MediaSize'><u:MediaSizeRecord/></u:MediaSize></u:Features>";

// Uses the public vocabulary as the default namespace, without a prefix. Elements must therefore
// be recognised by their namespace URI and not by the letter \"u\".
TEST(DescriptionDocument, PrefixesAreFree) {
    const std::string text = "<DeviceCapabilities xmlns='" + platform::utf8(uri::upd) +
                             "'><PrintCapabilities><Features><MediaSize ID='MediaSize'/></Features></PrintCapabilities>"
                             "</DeviceCapabilities>";
    EXPECT_TRUE(Description(text).hasPapers);
}

TEST(DescriptionDocument, OnlyAPrinterIsAPrinter) {
    // The cases are a root without the namespace, a root of another name around a description,
    // capabilities without features, and features outside PrintCapabilities. None of them is an
    // error: loading returns false and leaves the feature list empty.
    for (const std::string& text :
         {std::string("<DeviceCapabilities><PrintCapabilities/></DeviceCapabilities>"),
          "<Printers>" + Document("") + "</Printers>", Capabilities("<u:Header/>"), Document(kPapers)}) {
        const Description description(text);
        EXPECT_FALSE(description.hasPapers) << text;
        EXPECT_TRUE(description.model.features.empty()) << text;
    }
}

TEST(DescriptionDocument, ElementsWithoutANameAreNoneOfIt) {
    // The prefix is followed by an empty local name. The reader has to step over such an element
    // and still find the papers after it.
    EXPECT_TRUE(Description(Document("<u:></u:><u:PrintCapabilities>" + kPapers + "</u:PrintCapabilities>")).hasPapers);
}

TEST(DescriptionDocument, TheReaderKnowsWhereItIs) {
    DescriptionModel model;
    // No text is parsed here; names are pushed and popped directly, as begin and end tags would do
    // it.
    UpdfParse reader(nullptr, ConfigModeJob, model);
    const auto place = [&] {
        return platform::utf8(reader.parentElementName()) + "/" + platform::utf8(reader.currentElementName());
    };
    reader.pushElementName(TEXT("DeviceCapabilities"));
    // The root is shown as an empty name, both as the current element and, one level further down,
    // as the parent.
    EXPECT_EQ(place(), "/");
    reader.pushElementName(TEXT("PrintCapabilities"));
    EXPECT_EQ(place(), "/PrintCapabilities");
    reader.pushElementName(TEXT("Header"));
    EXPECT_EQ(place(), "PrintCapabilities/Header");
    // A pop takes effect only when its name is that of the current element, so a stray end tag
    // cannot move the reader out of Header.
    reader.popElementName(TEXT("Features"));  // an end without a begin
    EXPECT_EQ(place(), "PrintCapabilities/Header");
    reader.popElementName(TEXT("Header"));
    EXPECT_EQ(place(), "/PrintCapabilities");
}

TEST(DescriptionDocument, LaterValuesReplaceEarlierOnesAndListsGrow) {
    // The second DeviceHeader lacks two attributes of the first, and the Header lies inside an
    // unknown element, which must not hide it.
    const Description description(Document(
        "<u:DeviceHeader Manufacturer='Acme' ProductName='Press' ModelName='M1'/><u:DeviceHeader ModelName='M2'/>"
        "<u:About AboutStatement='One'/><u:About/><u:About AboutStatement='Two'/>"
        "<u:PrintCapabilities><u:Other><u:Header><u:Snmp hrDeviceDescr='Press 7'/><u:Windows Driver='Press 7 PS'/>"
        "<u:Engine EngineSpeedPPM='110'/><q:Engine EdgeToEdge='1'/><q:Engine EdgeToEdge='yes'/>"
        "</u:Header></u:Other></u:PrintCapabilities>"));
    const DescriptionModel& model = description.model;
    // The later header replaces the earlier one as a whole: Manufacturer and ProductName are not
    // carried over from it, and only M2 is left.
    EXPECT_EQ(Shown({model.manufacturer, model.productName, model.modelName}), "(none), (none), M2");
    // Statements are collected in document order, and the About without a statement adds no entry.
    EXPECT_EQ(Shown(model.aboutStatements), "One, Two");
    // The ids from the Snmp and Windows elements go into one list.
    EXPECT_EQ(Shown(model.deviceIds), "Press 7, Press 7 PS");
    EXPECT_EQ(model.engineSpeed, 110);
    EXPECT_TRUE(model.edgeToEdge);
}

TEST(DescriptionDocument, TextsAreThoseOfTheUsersLanguage) {
    // Each locale also brings a text for Other, an id that the default locale lacks. Such a text
    // must not add a string to the model.
    const auto locale = [](const std::string& identifier, const std::string& text) {
        return "<u:Locale><u:LocaleIdentifierLong " + identifier +
               "/><u:LocaleElement StringID='Tray' LocalizedString='" + text +
               "'/><u:LocaleElement StringID='Other' LocalizedString='?'/></u:Locale>";
    };
    // The default locale decides which ids exist. Lost has no LocalizedString and is dropped, so
    // Tray is the only string left.
    const std::string text = Capabilities(
        "<u:UserInterfaceStrings><u:DefaultLocale><u:LocaleIdentifierLong Language='en' Country='US'/>"
        "<u:DefaultLocaleElement StringID='Lost'/><u:DefaultLocaleElement StringID='Tray' LocalizedString='Tray'/>"
        "</u:DefaultLocale>" +
        locale("Language='fr' Country='FR'", "Bac") + locale("Language='deu' Country='DEU'", "Fach") +
        locale("Language='de' Country='AT'", "Lade") + "</u:UserInterfaceStrings>");
    // English and the unmatched language keep the default text. Language codes of two and three
    // letters are both in use here, and Austrian expects Fach from the DEU locale although a later
    // one names AT. In the last case the French locale gives no country, and its text is applied
    // even for English.
    const std::tuple<LANGID, std::string, std::string> cases[] = {
        {kEnglish, text, "Tray"},
        {kGerman, text, "Fach"},
        {kAustrian, text, "Fach"},
        {kNameless, text, "Tray"},
        {kEnglish,
         Capabilities("<u:UserInterfaceStrings><u:DefaultLocaleElement StringID='Tray' LocalizedString='Tray'/>" +
                      locale("Language='fr'", "Bac") + "</u:UserInterfaceStrings>"),
         "Bac"},  // no country
    };
    for (const auto& [language, document, shown] : cases) {
        const Description description(document, {.language = language});
        // Stops the test before strings[0] is read from an empty list, and at the same time proves
        // that Lost and Other were left out.
        ASSERT_EQ(description.model.strings.size(), 1);
        EXPECT_EQ(Shown(description.model.strings[0].text), shown) << language;
    }
}

TEST(DescriptionDocument, EachModeReadsWhatItNeeds) {
    // Holds something for every mode at once, so that a mode which reads too much shows up as well
    // as one which reads too little. The two bitmaps differ in form: the logo has padded base64
    // and an rgb- colour, the device bitmap unpadded base64 and a # colour.
    const std::string text = Capabilities(
        kPapers +
        "<u:UserInterfaces><q:WebSite URL='http://press.example'/><q:LogoBitmap "
        "transparent='rgb-FF8000'>Qk0=</q:LogoBitmap>"
        "<q:DeviceBitmap transparent='#FF8000'>Qk0</q:DeviceBitmap></u:UserInterfaces>"
        "<u:UserInterfaceStrings><u:DefaultLocaleElement StringID='A' LocalizedString='B'/></u:UserInterfaceStrings>"
        "<u:VendorExtension><q:FontSize DefaultSetting='11'/><q:DeviceFont FaceName='Times' "
        "OSCharacterSet='shift-jis'/>"
        "<q:DeviceFontMetrics>AAEC</q:DeviceFontMetrics></u:VendorExtension>");
    for (const ConfigMode mode : {ConfigModePrinterEvents, ConfigModeCapabilities, ConfigModeConversion,
                                  ConfigModeSheets, ConfigModeJob, ConfigModeDescriptionOnly}) {
        const Description description(text, {.mode = mode});
        const DescriptionModel& model = description.model;
        const bool isSheet = mode == ConfigModeSheets, isEvent = mode == ConfigModePrinterEvents;
        EXPECT_TRUE(description.hasPapers);
        EXPECT_EQ(model.webSite != nullptr, isSheet) << mode;
        // Four base64 characters of which one is padding yield two bytes.
        EXPECT_EQ(model.logo.bytes.size(), isSheet ? 2 : 0) << mode;
        // A COLORREF keeps red in its lowest byte, so FF8000 with red FF, green 80 and blue 00
        // becomes 0x000080FF.
        EXPECT_EQ(model.logo.transparent, isSheet ? std::optional<COLORREF>(0x000080FF) : std::nullopt) << mode;
        // Neither the unpadded data nor the # colour is accepted, so this stays empty in the
        // sheets mode too.
        EXPECT_TRUE(model.device.bytes.empty() && !model.device.transparent) << mode;
        // The conversion mode is the only one that goes without texts.
        EXPECT_EQ(model.strings.size(), mode == ConfigModeConversion ? 0 : 1) << mode;
        EXPECT_EQ(model.defaultFontSize, isEvent ? 11 : 0) << mode;
        EXPECT_EQ(model.deviceFonts.size(), isEvent ? 1 : 0) << mode;
        // Four base64 characters without padding yield three bytes.
        EXPECT_EQ(model.deviceFontMetrics.size(), isEvent ? 3 : 0) << mode;
    }
}

TEST(DescriptionDocument, DeviceFontsAreCountedByTheirMetrics) {
    // Lost is followed by another font before any metrics arrive, so its name is given up. A
    // comment splits the first metrics in two, and the second metrics are not valid base64.
    const Description description(
        Capabilities(
            "<u:VendorExtension><q:DeviceFont FaceName='Lost' OSCharacterSet='windows-1252'/>"
            "<q:DeviceFont FaceName='Symbol' OSCharacterSet='adobe-symbol-encoding'/>"
            "<q:DeviceFontMetrics>AAEC<!-- -->AwQF</q:DeviceFontMetrics><q:DeviceFont FaceName='NoCharacterSet'/>"
            "<q:DeviceFontMetrics>broken</q:DeviceFontMetrics></u:VendorExtension>"),
        {.mode = ConfigModePrinterEvents});
    std::vector<std::pair<std::string, DWORD>> fonts;
    for (const DeviceFontRecord& font : description.model.deviceFonts)
        fonts.emplace_back(Shown(font.name), font.characterSet);
    // Symbol is the only name to survive. The records after it carry neither a name nor a
    // character set, and the font declared without a character set does not lend them its name.
    EXPECT_EQ(fonts, (std::vector<std::pair<std::string, DWORD>>{{"Symbol", 2}, {"(none)", 0}, {"(none)", 0}}));
    // Both halves around the comment are decoded, four characters to three bytes each, while the
    // broken metrics add no bytes.
    EXPECT_EQ(description.model.deviceFontMetrics, (std::vector<BYTE>{0, 1, 2, 3, 4, 5}));
}

TEST(DescriptionDocument, FontSubstitutionsAreOneList) {
    // The entry Alone names no device font. It must leave no half pair in the list, as names are
    // told apart only by their position.
    const auto pair = [](const std::string& system, const std::string& device) {
        return "<q:FontSubstitutions><q:FontSubstitution SystemFontName='" + system + "' DeviceFontName='" + device +
               "'/><q:FontSubstitution SystemFontName='Alone'/></q:FontSubstitutions>";
    };
    const Description description(Capabilities("<u:VendorExtension>" + pair("Arial", "Helvet") +
                                               pair("Times", "Timeser") + "</u:VendorExtension>"),
                                  {.mode = ConfigModePrinterEvents});
    EXPECT_EQ(description.model.fontSubstitutionCount, 2);
    // The count is of pairs, while the list holds single names, system font first. Its length of
    // 28 is 6 + 7 + 6 + 8 characters with their nulls, and one more null that closes the list.
    EXPECT_EQ(description.model.fontSubstitutions, WideView(TEXT("Arial\0Helvet\0Times\0Timeser\0"), 28));
}

TEST(DescriptionDocument, DamagedOnesEndWithAnExceptionOrWithWhatCameBefore) {
    const std::string whole = Capabilities(kPapers + "<u:Features><u:Sides><u:SidesRecord/></u:Sides></u:Features>");
    EXPECT_THROW(Description(""), cmnException);
    // Thirty characters take away the root's end tag of 23 and the last seven of the end tag
    // before it, so the text breaks off inside a tag.
    EXPECT_THROW(Description(whole.substr(0, whole.size() - 30)), cmnException);
    // A document type is refused even though the rest is well formed.
    EXPECT_THROW(Description("<!DOCTYPE a>" + whole), cmnException);
    // An entity that XML itself does not define is an error, not a piece of text to skip.
    EXPECT_THROW(Description(Capabilities(kPapers + "<u:Header>&copy;</u:Header>")), cmnException);

    const size_t record = whole.find("<u:SidesRecord/>");
    // Unlike the cases above, an unquoted attribute value does not throw. Reading stops there,
    // what was complete is kept, and the papers are enough for loading to succeed.
    const Description description(whole.substr(0, record) + "<u:SidesRecord ID=unquoted/>" + whole.substr(record));
    EXPECT_TRUE(description.hasPapers);
    EXPECT_EQ(description.model.features.size(), 1);  // the one that was not finished is gone

    // A new machine to which no CFG.XML has been written, so the load meets a missing file.
    platform::Machine machine;
    DescriptionModel model;
    EXPECT_THROW(ModelLoad(model, TEXT("C:\\CFG.XML"), nullptr, ConfigModeSheets), cmnException);
}

}  // namespace
