// Between print tickets and settings: colour and its correction, mirrored and negative pages, fonts.
#pragma once

#include <optional>

#include "config/config_ticket_options.h"
#include "printticket/devmode/DevmodeHolder.h"

void DevmodeSetColor(DevmodeHolder& holder, bool color);  // as far as the printer lets the user choose
bool DevmodeIcmIsOff(const DevmodeHolder& holder);

// Off for output languages in which their flags mean something else.
bool DevmodeIsMirrorImage(const DevmodeHolder& holder);
bool DevmodeIsNegativeImage(const DevmodeHolder& holder);
void DevmodeSetMirrorImage(DevmodeHolder& holder, bool mirrored);
void DevmodeSetNegativeImage(DevmodeHolder& holder, bool negative);

void DevmodeSetDeviceFontSubstitution(DevmodeHolder& holder, bool substitute);

// Colour correction. Its options are in the printer's namespace and are named by a prefix and their position in the
// description: "ColorCorrectionPreset_2". An option of another name changes nothing.

namespace correctionPrefix {
inline constexpr WCHAR preset[] = TEXT("ColorCorrectionPreset_");
inline constexpr WCHAR text[] = TEXT("TextColorCorrectionOption_");
inline constexpr WCHAR image[] = TEXT("ImageColorCorrectionOption_");
inline constexpr WCHAR graphics[] = TEXT("GraphicsColorCorrectionOption_");
inline constexpr WCHAR general[] = TEXT("GeneralColorCorrectionOption_");
}  // namespace correctionPrefix

std::optional<LONG> ColorCorrectionOptionNumber(const DevmodeHolder& holder, WideView prefix,
                                                const TicketOption& option);

void DevmodeSetColorCorrectionPreset(DevmodeHolder& holder, const TicketOption& option);  // when the printer has it

// For the n-th feature of a kind of objects; settings have room for four. The caller sees to it that the feature has
// such an option.
void DevmodeSetTextColorCorrectionOption(DevmodeHolder& holder, LONG n, const TicketOption& option);
void DevmodeSetImageColorCorrectionOption(DevmodeHolder& holder, LONG n, const TicketOption& option);
void DevmodeSetGraphicsColorCorrectionOption(DevmodeHolder& holder, LONG n, const TicketOption& option);
void DevmodeSetGeneralColorCorrectionOption(DevmodeHolder& holder, LONG n, const TicketOption& option);
