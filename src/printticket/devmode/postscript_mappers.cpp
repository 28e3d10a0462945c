#include "printticket/devmode/postscript_mappers.h"

#include "config/config_language.h"

namespace {

bool IsPostScript(const DevmodeHolder& holder) { return ConfigIsApplicationPostScriptOutput(holder.configuration()); }

void SetHalftone(DevmodeHolder& holder, bool isUsers, LONG frequency, LONG angle) {
    if (!IsPostScript(holder)) return;
    PrivateDevmode& settings = holder.devmode.priv;
    settings.extension.bHTUser = isUsers;
    settings.sHalftoneFrequency = static_cast<SHORT>(frequency);
    settings.sHalftoneAngle = static_cast<SHORT>(angle);
}

void SetTone(DevmodeHolder& holder, SHORT PrivateDevmode::*field, LONG change) {
    if (IsPostScript(holder) && change >= -kMaxToneChange && change <= kMaxToneChange)
        holder.devmode.priv.*field = static_cast<SHORT>(change);
}

}  // namespace

DWORD PostScriptFlagsOf(const DevmodeHolder& holder) {
    return IsPostScript(holder) ? holder.devmode.priv.ulLanguageFeatures : 0;
}

void SetPostScriptFlags(DevmodeHolder& holder, DWORD mask, DWORD flags) {
    DWORD& field = holder.devmode.priv.ulLanguageFeatures;
    if (IsPostScript(holder)) field = (field & ~mask) | flags;
}

void DevmodeSetPSHalftonePrinter(DevmodeHolder& holder) { SetHalftone(holder, false, 0, 0); }

void DevmodeSetPSHalftoneUser(DevmodeHolder& holder, LONG frequency, LONG angle) {
    if (frequency >= 1 && frequency <= kMaxHalftoneFrequency && angle >= 0 && angle <= kMaxHalftoneAngle)
        SetHalftone(holder, true, frequency, angle);
}

void DevmodeSetPSContrast(DevmodeHolder& holder, LONG contrast) {
    SetTone(holder, &PrivateDevmode::sContrast, contrast);
}

void DevmodeSetPSBrightness(DevmodeHolder& holder, LONG brightness) {
    SetTone(holder, &PrivateDevmode::sBrightness, brightness);
}
