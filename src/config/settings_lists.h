// The lists of a settings file: installed options, the user's paper sizes, watermarks, and font substitutions. Reading
// ends at the first entry that is incomplete; what a list says of its own length is only a hint. Writers return
// false when the file cannot be written.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "config/configuration.h"

// "name=1" for each option, with a NUL after each and one at the end. Empty when the file has none.
WideText SettingsReadInstallableOptionsSection(const WideText& path);
bool SettingsWriteInstallableOptionsSection(const WideText& path, const PrinterConfiguration& configuration);

// One incomplete size discards them all.
std::vector<CustomSizeEntry> SettingsReadCustomSizeSection(const WideText& path);
bool SettingsWriteCustomSizeSection(const WideText& path, const PrinterConfiguration& configuration);

std::vector<WatermarkRecord> SettingsReadWatermarkSection(const WideText& path);
bool SettingsWriteWatermarkSection(const WideText& path, std::span<const WatermarkRecord> records);

// Pairs of a system font and the printer font that replaces it, with a NUL after each name and one at the end.
// Nothing when the file has no such list; an empty list says that no font is replaced.
std::optional<WideText> SettingsReadFontSubstitutionSection(const WideText& path);
bool SettingsWriteFontSubstitutionSection(const WideText& path, WideView pairs);

// The printer's own file in the user's folder.
std::vector<CustomSizeEntry> SettingsReadCustomSizes(HANDLE printer);  // those of the driver INI while there is no file
[[nodiscard]] bool SettingsWriteCustomSizes(HANDLE printer, const PrinterConfiguration& configuration);
std::vector<WatermarkRecord> SettingsReadWatermarks(HANDLE printer);
[[nodiscard]] bool SettingsWriteWatermarks(HANDLE printer, std::span<const WatermarkRecord> records);
WideText SettingsReadProfile(HANDLE printer);  // colour profile of raster output
void SettingsWriteProfile(HANDLE printer, WideView file);
WideText SettingsReadScreen(HANDLE printer);  // halftone screen
void SettingsWriteScreen(HANDLE printer, WideView file);

// For those who may write the list back: nothing, in place of an empty list, when the file cannot be read.
std::optional<std::vector<CustomSizeEntry>> SettingsLoadCustomSizes(const WideText& settingsFile,
                                                                    const WideText& driverIni);
std::optional<std::vector<WatermarkRecord>> SettingsLoadWatermarks(const WideText& settingsFile);
