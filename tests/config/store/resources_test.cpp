/*
 * Checks which language's texts, help file and separators a user gets. Each test sets up the
 * driver's files, then sets the user's language and loads the resources, since the language is
 * chosen during that load. Texts missing in the chosen language fall back to English, and without
 * libraries the lookups return empty texts or the keyword itself.
 */
#include "config/store/resources.h"

#include <gtest/gtest.h>

#include "config/store/printer_access.h"
#include "testing/machine.h"

using namespace platform;

namespace {

// The German here is the Austrian variant, so the files named deDE have to serve other kinds of
// German as well.
constexpr LANGID kGerman = MAKELANGID(7, 3), kFrench = MAKELANGID(12, 1), kNameless = MAKELANGID(0x36, 1);

// The texts that a user of the language sees.
LocalizedResources resourcesFor(Machine& machine, LANGID language) {
    machine.setLanguage(language);
    LocalizedResources resources;
    // The handle is a temporary and is closed at the end of this statement, so the loaded
    // resources have to manage without it.
    ResInit(resources, OpenPrinterByName(TEXT("QIR-900")).get());
    return resources;
}

std::string text(const LocalizedResources& resources, DWORD id) { return utf8(ResLoadString(resources, id)); }

}  // namespace

TEST(Resources, SpeakTheUsersLanguageAndEnglishWhereTheyHaveNoText) {
    Machine machine;
    Printer press = samplePrinter("QIR-900");
    press.files.push_back({"deDE.CHM", "help"});
    press.data.push_back({"enUShelp", "press.chm"});
    press.files.push_back({"Press.CHM", "help"});
    machine.install(press).setRegistry("[HKCU\\Control Panel\\International]\n\"sDecimal\"=\"dot.\"");

    const LocalizedResources german = resourcesFor(machine, kGerman);
    EXPECT_EQ(text(german, 1751), "Papierformat");
    EXPECT_EQ(text(german, 8101), "Letter");
    // The German library lacks this text. The plain lookup also removes the ampersand that marks
    // the access key, while the exact one keeps it.
    EXPECT_EQ(text(german, 1830), "Name of the settings:");
    EXPECT_EQ(utf8(ResLoadStringExact(german, 1830)), "&Name of the settings:");
    EXPECT_EQ(text(german, 65000), "");
    EXPECT_EQ(utf8(FileNameOf(german.helpFile)), "DEDE.CHM");
    // The stored separator "dot." has four characters, of which the first three are kept.
    EXPECT_EQ(utf8(german.decimalSeparator), "dot");
    EXPECT_EQ(utf8(german.settingsExtension), "qst");
    EXPECT_EQ(utf8(german.defaultSettingsName), "Standardeinstellungen");

    for (LANGID language : {kFrench, kNameless}) {
        const LocalizedResources english = resourcesFor(machine, language);
        EXPECT_EQ(text(english, 1751), "Paper size");
        EXPECT_EQ(english.primaryLanguage, 9u);
        // The help file comes from the value enUShelp in the printer data, as no file is named
        // after the language.
        EXPECT_EQ(utf8(FileNameOf(english.helpFile)), "PRESS.CHM");
    }
}

TEST(Resources, ManageWithoutLibraries) {
    Machine machine;
    Printer press = samplePrinter("QIR-900");
    // Without the English library the texts come from elsewhere in the driver, and languageLibrary
    // stays empty.
    std::erase_if(press.files, [](const DriverFile& file) { return file.name == "enUS.dll"; });
    machine.install(press);
    const LocalizedResources byDefault = resourcesFor(machine, kFrench);
    EXPECT_FALSE(byDefault.languageLibrary);
    EXPECT_EQ(text(byDefault, 1751), "Paper size");

    // Now no library can be loaded at all, so texts are empty but a keyword still shows as itself.
    machine.fail("LoadLibraryW", ERROR_FILE_NOT_FOUND);
    const LocalizedResources none = resourcesFor(machine, kGerman);
    EXPECT_EQ(text(none, 1751), "");
    EXPECT_EQ(utf8(none.settingsExtension), "");
    EXPECT_EQ(utf8(ResLoadKeywordString(none, TEXT("QIR_STR_A4"))), "QIR_STR_A4");
}

TEST(Resources, TranslateTheKeywordsOfDescriptions) {
    Machine machine;
    machine.install(samplePrinter("QIR-900"));
    const LocalizedResources resources = resourcesFor(machine, kFrench);
    const struct {
        const WCHAR* keyword;
        const char* text;
    } rows[] = {
        {TEXT("QIR_STR_YES"), "Yes"},
        {TEXT("QIR_STR_TRAY_12"), "Tray 12"},
        {TEXT("QIR_STR_8_5x10"), "8.5 x 10 in"},
        {TEXT("QIR_STR_yes"), "QIR_STR_yes"},
        {TEXT("Heavy stock"), "Heavy stock"},
        {TEXT(""), ""},
    };
    // Keywords are compared with case, so QIR_STR_yes is no keyword. Whatever is not recognized
    // comes back unchanged, which lets a description contain plain text.
    for (const auto& row : rows)
        EXPECT_EQ(utf8(ResLoadKeywordString(resources, row.keyword)), row.text);
}
