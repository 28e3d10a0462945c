// Texts and bitmaps for the user: those of the printer's description, and the driver's own in the user's language.
#pragma once

#include <span>

#include "config/configuration.h"

// Of the description

WideText ConfigGetModelName(const PrinterConfiguration& configuration);
inline constexpr auto& ConfigGetModelDisplayName = ConfigGetModelName;
WideText ConfigGetWindowsDriverName(const PrinterConfiguration& configuration, LONG index);
LONG ConfigGetAboutStatementCount(const PrinterConfiguration& configuration);
WideText ConfigGetAboutStatement(const PrinterConfiguration& configuration, LONG line);
WideText ConfigGetLocalizedString(const PrinterConfiguration& configuration, const WCHAR* key);  // else the key itself
WideText ConfigGetWebSiteUrl(const PrinterConfiguration& configuration);
WideText ConfigGetPreviewLabel(const PrinterConfiguration& configuration);  // what is drawn on a sample page

// Bitmaps of the description, known in ConfigModeSheets only: whole BMP files in memory, ready to be drawn. Empty for
// none, and for a damaged one.
std::span<const BYTE> ConfigGetDeviceBitmap(const PrinterConfiguration& configuration);
COLORREF ConfigGetDeviceBitmapTransparentColor(const PrinterConfiguration& configuration);
bool ConfigHasDeviceBitmapTransparency(const PrinterConfiguration& configuration);
std::span<const BYTE> ConfigGetLogoBitmap(const PrinterConfiguration& configuration);
COLORREF ConfigGetLogoBitmapTransparentColor(const PrinterConfiguration& configuration);
bool ConfigHasLogoBitmapTransparency(const PrinterConfiguration& configuration);
std::span<const BYTE> ConfigGetAboutLogoBitmap(const PrinterConfiguration& configuration);  // else the logo
COLORREF ConfigGetAboutLogoTransparentColor(const PrinterConfiguration& configuration);
bool ConfigHasAboutLogoTransparency(const PrinterConfiguration& configuration);

// Of the driver's resource libraries; empty in ConfigModeDescriptionOnly, which has none.

WideText ConfigLoadString(const PrinterConfiguration& configuration, DWORD id);
WideText ConfigLoadStringExact(const PrinterConfiguration& configuration, DWORD id);  // with the "&" of dialogs
LoadedBitmap ConfigLoadBitmap(const PrinterConfiguration& configuration, const WCHAR* name);
HMODULE ConfigGetResourceModule(const PrinterConfiguration& configuration);  // of the user's language
WideText ConfigGetHelpFilePath(const PrinterConfiguration& configuration);
WideText ConfigGetDecimalSeparator(const PrinterConfiguration& configuration);
WideText ConfigGetWatermarkFileExt(const PrinterConfiguration& configuration);
WideText ConfigGetColorWatermarkFileExt(const PrinterConfiguration& configuration);
WideText ConfigGetOverlayFileExt(const PrinterConfiguration& configuration);
WideText ConfigGetSettingsFileExt(const PrinterConfiguration& configuration);
WideText ConfigGetDefaultSettingsName(const PrinterConfiguration& configuration);
