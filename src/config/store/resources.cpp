/*
 * Loads the text library of the user's language and the default library behind it, and looks up
 * texts in them by number. ResInit loads both before it fills the extensions and the default
 * settings name, since these are texts from the libraries themselves. A lookup goes from
 * ResLoadString through ResLoadStringExact to StringIn, which asks one library at a time, so a
 * record gives texts only after ResInit.
 */
#include "config/store/resources.h"

#include "config/store/printer_access.h"
#include "ids/strings.h"
#include "pal/language_names.h"
#include "pal/module.h"

namespace {

constexpr LANGID kEnglish = MAKELANGID(LANG_ENGLISH, SUBLANG_ENGLISH_US);

LoadedModule LoadDriverLibrary(const DriverFiles& files, const WCHAR* valueName, const WideText& defaultName) {
    const WideText path = files.find(valueName, defaultName);
    if (path.empty()) return {};
    const ActivationScope scope;
    return LoadedModule(LoadLibraryW(path.c_str()));
}

LoadedModule LoadLanguageLibrary(const DriverFiles& files, LANGID language) {
    // A language without a name has no library: going on would search for a file called just
    // ".DLL".
    const WideText name(ResGetLanguageName(language));
    return name.empty() ? LoadedModule() : LoadDriverLibrary(files, name.c_str(), name + TEXT(".DLL"));
}

WideText StringIn(const LoadedModule& library, DWORD id) {
    WideText text;
    int length = 0;
    // LoadStringW cuts a long text without an error, so a full buffer means another try at twice
    // the size. A text of 300 characters gives 255 at size 256, then 300 at 512, where the loop
    // ends. Without a library the text stays empty.
    for (int size = 256; library && length + 1 >= static_cast<int>(text.size()); size *= 2) {
        text.resize(size);
        length = LoadStringW(library.get(), id, text.data(), size);
    }
    text.resize(length);
    return text;
}

}  // namespace

LoadedModule LoadLanguageResourceLibrary(const DriverFiles& files, LANGID& language) {
    language = GetUserDefaultLangID();
    if (LoadedModule library = LoadLanguageLibrary(files, language)) return library;
    // From here on the caller sees English, even if that library is missing as well and the result
    // is empty.
    language = kEnglish;
    return LoadLanguageLibrary(files, language);
}

void ResInit(LocalizedResources& resources, HANDLE printer) { ResInit(resources, DriverFiles(printer)); }

void ResInit(LocalizedResources& resources, const DriverFiles& files) {
    resources = {};
    LANGID language = 0;
    resources.languageLibrary = LoadLanguageResourceLibrary(files, language);
    resources.primaryLanguage = PRIMARYLANGID(language);
    resources.subLanguage = SUBLANGID(language);

    // The language is the one settled on above, so after a fallback the help file is the English
    // one, too.
    const WideText name(ResGetLanguageName(language));
    const WideText helpName = name + TEXT("help");
    SetFieldText(resources.helpFile, files.find(helpName.c_str(), name + TEXT(".CHM")));
    GetProfileStringW(TEXT("intl"), TEXT("sDecimal"), TEXT("."), resources.decimalSeparator,
                      static_cast<DWORD>(std::size(resources.decimalSeparator)));
    resources.defaultLibrary = LoadDriverLibrary(files, TEXT("DefResources"), TEXT("QIRTEXTS.DLL"));

    // These need both libraries in place.
    SetFieldText(resources.watermarkExtension, ResLoadString(resources, IDS_EXTENSION_WATERMARK));
    SetFieldText(resources.colorWatermarkExtension, ResLoadString(resources, IDS_EXTENSION_COLOR_WATERMARK));
    SetFieldText(resources.capabilitiesExtension, ResLoadString(resources, IDS_EXTENSION_OVERLAY));
    SetFieldText(resources.settingsExtension, ResLoadString(resources, IDS_EXTENSION_SETTINGS));
    SetFieldText(resources.defaultSettingsName, ResLoadString(resources, IDS_SETTINGS_DEFAULT_NAME));
}

WideText ResLoadString(const LocalizedResources& resources, DWORD id) {
    WideText text = ResLoadStringExact(resources, id);
    // Only the first "&" goes: "&Save" becomes "Save", and "A && B" becomes "A & B".
    if (const size_t mark = text.find('&'); mark != text.npos) text.erase(mark, 1);
    return text;
}

WideText ResLoadStringExact(const LocalizedResources& resources, DWORD id) {
    const WideText text = StringIn(resources.languageLibrary, id);
    return text.empty() ? StringIn(resources.defaultLibrary, id) : text;
}

WideText ResLoadKeywordString(const LocalizedResources& resources, WideView keyword) {
    // An unknown keyword and a known one whose text is in neither library end the same way, as the
    // keyword itself.
    const LONG id = ResFindKeywordStringId(keyword);
    const WideText text = id < 1 ? WideText() : ResLoadString(resources, id);
    return text.empty() ? WideText(keyword) : text;
}

WideText ResQuerySettingsFileExt(HANDLE printer) {
    LocalizedResources resources;
    ResInit(resources, printer);
    return resources.settingsExtension;
}

WideText ResQueryDefaultSettingsName(HANDLE printer) {
    LocalizedResources resources;
    ResInit(resources, printer);
    return resources.defaultSettingsName;
}
