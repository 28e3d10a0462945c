// Between print tickets and settings: what only PostScript jobs have. In other output languages the same flags mean
// other things: there the setters change nothing, and the tests answer as for a job without any of the flags.
#pragma once

#include "printticket/devmode/DevmodeHolder.h"

DWORD PostScriptFlagsOf(const DevmodeHolder& holder);  // LanguageFeature
void SetPostScriptFlags(DevmodeHolder& holder, DWORD mask, DWORD flags);

// A choice among the states that some flags can have together.
template <DWORD mask, DWORD flags>
struct PostScriptChoice {
    static bool isSelected(const DevmodeHolder& holder) { return (PostScriptFlagsOf(holder) & mask) == flags; }
    static void select(DevmodeHolder& holder) { SetPostScriptFlags(holder, mask, flags); }
};

// Format. Settings may have the flags of several formats; a setter leaves one.

template <DWORD flag>
struct PostScriptFormat : PostScriptChoice<LanguageFeature::kFormats, flag> {
    static bool isAmongThem(const DevmodeHolder& holder) { return (PostScriptFlagsOf(holder) & flag) != 0; }
};
inline constexpr auto& DevmodeIsPSFormatNormal = PostScriptFormat<0>::isSelected;
inline constexpr auto& DevmodeIsPSFormatEps = PostScriptFormat<LanguageFeature::encapsulated>::isAmongThem;
inline constexpr auto& DevmodeIsPSFormatDsc = PostScriptFormat<LanguageFeature::structured>::isAmongThem;
inline constexpr auto& DevmodeIsPSFormatTbcp = PostScriptFormat<LanguageFeature::taggedBinary>::isAmongThem;
inline constexpr auto& DevmodeSetPSFormatNormal = PostScriptFormat<0>::select;
inline constexpr auto& DevmodeSetPSFormatEps = PostScriptFormat<LanguageFeature::encapsulated>::select;
inline constexpr auto& DevmodeSetPSFormatDsc = PostScriptFormat<LanguageFeature::structured>::select;
inline constexpr auto& DevmodeSetPSFormatTbcp = PostScriptFormat<LanguageFeature::taggedBinary>::select;

// Ctrl-D around the job

template <DWORD flags>
using ControlD = PostScriptChoice<LanguageFeature::kControlD, flags>;
inline bool DevmodeHasPSControlD(const DevmodeHolder& holder) { return !ControlD<0>::isSelected(holder); }
inline constexpr auto& DevmodeIsPSControlDBefore = ControlD<LanguageFeature::controlDBefore>::isSelected;
inline constexpr auto& DevmodeIsPSControlDAfter = ControlD<LanguageFeature::controlDAfter>::isSelected;
inline constexpr auto& DevmodeIsPSControlDBeforeAndAfter = ControlD<LanguageFeature::kControlD>::isSelected;
inline constexpr auto& DevmodeSetPSControlDNone = ControlD<0>::select;
inline constexpr auto& DevmodeSetPSControlDBefore = ControlD<LanguageFeature::controlDBefore>::select;
inline constexpr auto& DevmodeSetPSControlDAfter = ControlD<LanguageFeature::controlDAfter>::select;
inline constexpr auto& DevmodeSetPSControlDBeforeAndAfter = ControlD<LanguageFeature::kControlD>::select;

// What is on unless a flag switches it off

template <DWORD offFlag>
using SwitchedOn = PostScriptChoice<offFlag, 0>;
template <DWORD offFlag>
using SwitchedOff = PostScriptChoice<offFlag, offFlag>;
inline constexpr auto& DevmodeIsPSErrorPageOn = SwitchedOn<LanguageFeature::noErrorPage>::isSelected;
inline constexpr auto& DevmodeSetPSErrorPageOn = SwitchedOn<LanguageFeature::noErrorPage>::select;
inline constexpr auto& DevmodeSetPSErrorPageOff = SwitchedOff<LanguageFeature::noErrorPage>::select;
inline constexpr auto& DevmodeIsPSImageCompressionOn = SwitchedOn<LanguageFeature::noImageCompression>::isSelected;
inline constexpr auto& DevmodeSetPSImageCompressionOn = SwitchedOn<LanguageFeature::noImageCompression>::select;
inline constexpr auto& DevmodeSetPSImageCompressionOff = SwitchedOff<LanguageFeature::noImageCompression>::select;

// Halftone, contrast and brightness. A value out of range changes nothing.

constexpr LONG kMaxHalftoneFrequency = 6000;  // tenths of a line per inch, from 1
constexpr LONG kMaxHalftoneAngle = 3600;      // tenths of a degree, from 0
constexpr LONG kMaxToneChange = 50;           // of contrast and brightness, either way

void DevmodeSetPSHalftonePrinter(DevmodeHolder& holder);
void DevmodeSetPSHalftoneUser(DevmodeHolder& holder, LONG frequency, LONG angle);
void DevmodeSetPSContrast(DevmodeHolder& holder, LONG contrast);
void DevmodeSetPSBrightness(DevmodeHolder& holder, LONG brightness);
