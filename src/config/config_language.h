// The language that a printer is driven in, and the plain facts of its description: switches, colour, duplex,
// collation.
#pragma once

#include <algorithm>

#include "config/configuration.h"

// As overlay files and the job output name the languages.
enum PdlType : DWORD {
    PdlOther = 0,
    PdlPcl5 = 1,
    PdlPclXl = 2,
    PdlPostScript = 4,
    PdlImage = 0x4000,
    PdlXps = 0x8000,
};
PdlType ConfigGetPdlType(const PrinterConfiguration& configuration);

// A printer that takes images may take them inside another language: "image/vnd.hp-PCL5" is PCL 5 output and image
// output at once, and PdlImage.
bool ConfigIsImageOutput(const PrinterConfiguration& configuration);
bool ConfigIsNonImageOutput(const PrinterConfiguration& configuration);
bool ConfigIsPlainImageOutput(const PrinterConfiguration& configuration);
bool ConfigIsPdlOutput(const PrinterConfiguration& configuration);
bool ConfigIsPcl5Output(const PrinterConfiguration& configuration);
bool ConfigIsPcl6Output(const PrinterConfiguration& configuration);
bool ConfigIsPostScriptOutput(const PrinterConfiguration& configuration);
bool ConfigIsXpsOutput(const PrinterConfiguration& configuration);

// The languages alone, without images inside.
bool ConfigIsApplicationPclOutput(const PrinterConfiguration& configuration);
bool ConfigIsApplicationPcl6Output(const PrinterConfiguration& configuration);
bool ConfigIsApplicationPostScriptOutput(const PrinterConfiguration& configuration);
inline constexpr auto& ConfigIsApplicationXpsOutput = ConfigIsXpsOutput;

// Switches of the output language, each there when the description lists it.
template <size_t size>
struct SwitchName {
    WCHAR text[size];
    constexpr SwitchName(const WCHAR (&name)[size]) { std::copy_n(name, size, text); }
};
bool HasLanguageSwitch(const PrinterConfiguration& configuration, const WCHAR* name);
template <SwitchName name>
bool HasLanguageSwitch(const PrinterConfiguration& configuration) {
    return HasLanguageSwitch(configuration, name.text);
}
using LanguageSwitch = bool(const PrinterConfiguration&);

inline constexpr LanguageSwitch& ConfigHasForceColorOutput = HasLanguageSwitch<TEXT("ForceColorOutput")>;
inline constexpr LanguageSwitch& ConfigHasImageGrayConvert = HasLanguageSwitch<TEXT("IMAGE-GrayConvert")>;
inline constexpr LanguageSwitch& ConfigHasNoDuplexCmds = HasLanguageSwitch<TEXT("NoDuplexCmds")>;
inline constexpr LanguageSwitch& ConfigHasNoCopyCmds = HasLanguageSwitch<TEXT("NoCopyCmds")>;
inline constexpr LanguageSwitch& ConfigHasNoPclOnCollate = HasLanguageSwitch<TEXT("NoPclOnCollate")>;
inline constexpr LanguageSwitch& ConfigHasNoEuro = HasLanguageSwitch<TEXT("NoEuro")>;
inline constexpr LanguageSwitch& ConfigHasPcl5LightSatCmds = HasLanguageSwitch<TEXT("PCL5-LightSatCmds")>;
inline constexpr LanguageSwitch& ConfigHasPcl5NoCustomPaperCmds = HasLanguageSwitch<TEXT("PCL5-NoCustomPaperCmds")>;
inline constexpr LanguageSwitch& ConfigHasPcl5NoCidCmd = HasLanguageSwitch<TEXT("PCL5-NoCidCmd")>;
inline constexpr LanguageSwitch& ConfigHasPcl5GlobalColorCmds = HasLanguageSwitch<TEXT("PCL5-GlobalColorCmds")>;
inline constexpr LanguageSwitch& ConfigHasPcl5AdjustIwTopLeft = HasLanguageSwitch<TEXT("PCL5-AdjustIWTopLeft")>;
inline constexpr LanguageSwitch& ConfigHasPcl5AdjustIwBottomRight = HasLanguageSwitch<TEXT("PCL5-AdjustIWBottomRight")>;
inline constexpr LanguageSwitch& ConfigHasPcl6OrientDuplex = HasLanguageSwitch<TEXT("PCL6-OrientDuplex")>;
inline constexpr LanguageSwitch& ConfigHasPcl6Jpeg = HasLanguageSwitch<TEXT("PCL6-Jpeg")>;
inline constexpr LanguageSwitch& ConfigHasPcl6DeltaRow = HasLanguageSwitch<TEXT("PCL6-DeltaRow")>;
inline constexpr LanguageSwitch& ConfigHasPcl6PageColorCmds = HasLanguageSwitch<TEXT("PCL6-PageColorCmds")>;
inline constexpr LanguageSwitch& ConfigHasPcl6Rop10Wm = HasLanguageSwitch<TEXT("PCL6-Rop10Wm")>;
inline constexpr LanguageSwitch& ConfigHasPcl6CollatedPageCopies = HasLanguageSwitch<TEXT("PCL6-CollatedPageCopies")>;
inline constexpr LanguageSwitch& ConfigHasPcl6NoFontScaling = HasLanguageSwitch<TEXT("PCL6-NoFontScaling")>;
inline constexpr LanguageSwitch& ConfigHasPsNoPjl = HasLanguageSwitch<TEXT("PS-NoPJL")>;
inline constexpr LanguageSwitch& ConfigHasPsOrientDuplex = HasLanguageSwitch<TEXT("PS-OrientDuplex")>;
inline constexpr LanguageSwitch& ConfigHasPsLongEdgeFeed = HasLanguageSwitch<TEXT("PS-LongEdgeFeed")>;
inline constexpr LanguageSwitch& ConfigHasPsCollate1 = HasLanguageSwitch<TEXT("PS-Collate1")>;
inline constexpr LanguageSwitch& ConfigHasPsPjlQty = HasLanguageSwitch<TEXT("PS-PjlQty")>;
inline constexpr LanguageSwitch& ConfigHasPsAltCopiesCmd = HasLanguageSwitch<TEXT("PS-AltCopiesCmd")>;

// A switch of the property sheets, known in ConfigModeSheets only.
bool ConfigHasNoTraySwitch(const PrinterConfiguration& configuration);

// No printer of this driver differs in these.
constexpr bool ConfigListsMediaTypesAsBins(const PrinterConfiguration&) { return false; }
constexpr bool ConfigUsesPjlJobDisplay(const PrinterConfiguration&) { return true; }
constexpr bool ConfigHasLanguageFeatureBit28(const PrinterConfiguration&) { return false; }

// Colour

bool ConfigHasColorOption(const PrinterConfiguration& configuration);  // the user can choose it
bool ConfigHasNoColorOption(const PrinterConfiguration& configuration);
bool ConfigIsColorCapable(const PrinterConfiguration& configuration);

// Duplex, by the device or by hand

bool ConfigHasDuplexFeature(const PrinterConfiguration& configuration);
bool ConfigHasDeviceDuplex(const PrinterConfiguration& configuration);
bool ConfigHasManualDuplex(const PrinterConfiguration& configuration);  // never with device duplex
bool ConfigSupportsDuplex(const PrinterConfiguration& configuration);
bool ConfigGetManualDuplexBackRotate(const PrinterConfiguration& configuration);
bool ConfigGetManualDuplexBackReverseOrder(const PrinterConfiguration& configuration);
bool ConfigGetManualDuplexBothReverseOrder(const PrinterConfiguration& configuration);
WORD ConfigGetManualDuplexBackTray(const PrinterConfiguration& configuration);  // its bin id, 0 for none

// Collation, with the collate value of a DEVMODE

bool ConfigHasDeviceCollationFeature(const PrinterConfiguration& configuration);
bool ConfigIsDeviceCollationAvailable(const PrinterConfiguration& configuration);
std::string ConfigGetCollationCommandLines(const PrinterConfiguration& configuration, WORD collate);
std::string ConfigGetCollationPjlVariable(const PrinterConfiguration& configuration);
inline constexpr auto& ConfigCopyCollationCommandLines = ConfigGetCollationCommandLines;
inline constexpr auto& ConfigCopyCollationPjlVariable = ConfigGetCollationPjlVariable;

// The engine and the job; 0 where the description says nothing.

bool ConfigIsEdgeToEdge(const PrinterConfiguration& configuration);
SHORT ConfigGetEngineSpeed(const PrinterConfiguration& configuration);  // pages per minute
LONG ConfigGetPdlMinorLevel(const PrinterConfiguration& configuration);
LONG ConfigGetMaxCopies(const PrinterConfiguration& configuration);  // 0 when the description names no limit
LONG CopiesLimit(const PrinterConfiguration& configuration);         // the same, or else the most that dmCopies holds
LONG ConfigGetMaxSignaturePages(const PrinterConfiguration& configuration);
