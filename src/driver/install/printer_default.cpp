/*
 * Brings the default settings stored with a printer into line with its present configuration.
 * Fresh defaults are built first and the stored record is laid over them. Then the values that the
 * driver's files decide, a paper the printer does not have and whatever cannot be repaired are
 * replaced. The steps that fit the fields and choose the colour option run last, so that they see
 * the repaired values, and the result is written back to the printer.
 */
#include "driver/install/printer_default.h"

#include <algorithm>
#include <cstring>

#include "config/config_language.h"
#include "config/config_papers.h"
#include "config/store/printer_access.h"
#include "driver/devmode/devmode_color_correction.h"
#include "driver/devmode/devmode_default.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/devmode/devmode_fit.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/devmode/stored_default.h"

namespace {

// Takes over a record of any version. What stands before dmFields says whose it is, and what it is too short for keeps
// its value.
void TakeOver(const DEVMODEW& stored, DriverDevmode& settings) {
    constexpr size_t kHead = offsetof(DEVMODEW, dmFields);
    // A record that ends before dmFormName is dropped whole and the defaults stand. This also
    // keeps the length of the copy below from wrapping around, since dmFormName lies behind
    // dmFields.
    if (stored.dmSize < offsetof(DEVMODEW, dmFormName)) return;
    const BYTE* const bytes = reinterpret_cast<const BYTE*>(&stored);
    const size_t size = size_t{stored.dmSize} + stored.dmDriverExtra;
    const DEVMODEW defaults = settings.pub;
    std::memcpy(reinterpret_cast<BYTE*>(&settings.pub) + kHead, bytes + kHead,
                std::min<size_t>(stored.dmSize, sizeof defaults) - kHead);
    // Fields that the stored record does not mark as set go back to their defaults. This has to
    // come before the marks of the defaults are added, which would hide what the record itself had
    // set.
    CopyCommonFields(defaults, ~settings.pub.dmFields, settings.pub);
    settings.pub.dmFields |= defaults.dmFields;

    // Very old records give their whole length as that of the public part.
    const size_t privatePart = stored.dmDriverExtra ? stored.dmSize : sizeof defaults;
    // With dmSize 220 and dmDriverExtra 1000 the private part starts at 220. With dmSize 1220 and
    // no extra it starts at the size of DEVMODEW, which is 220 too, and again has 1000 bytes. A
    // shorter private part leaves the rest at the defaults, and a longer one is cut off.
    if (size > privatePart)
        std::memcpy(&settings.priv, bytes + privatePart, std::min(size - privatePart, sizeof settings.priv));
}

// These are nobody's choice, and a newer description may have another name.
void TakeFromDriverFiles(const PrivateDevmode& defaults, const PrinterConfiguration& configuration,
                         PrivateDevmode& settings) {
    using namespace LanguageFeature;
    constexpr DWORD kChoices = taggedBinary * 2 - 1;  // PCL has other meanings for them
    const bool isPcl = ConfigIsApplicationPclOutput(configuration) || ConfigIsApplicationPcl6Output(configuration);
    const DWORD choices = isPcl ? 0 : kChoices;
    // Bits inside the mask keep the stored choice, the others come from the defaults. For PCL the
    // mask is 0, so nothing stored survives here.
    settings.ulLanguageFeatures = (settings.ulLanguageFeatures & choices) | (defaults.ulLanguageFeatures & ~choices);
    settings.ulReserved0 = defaults.ulReserved0;
    settings.ulResFontOffset = defaults.ulResFontOffset;
    std::ranges::copy(defaults.cCollatePJL, settings.cCollatePJL);
    settings.sMaxPageFeature = defaults.sMaxPageFeature;
    settings.sManDuplexBackBin = defaults.sManDuplexBackBin;
    SetDescriptionPath(settings.extension, configuration);
}

// A check gives up at the third repair, but a new description may call for more.
template <typename Part>
bool Repair(const PrinterConfiguration& configuration, bool (*validate)(const PrinterConfiguration&, Part&),
            Part& part) {
    constexpr int kMostCalls = 50;
    // Each call goes on from what the one before has repaired. The limit ends the loop if the part
    // never passes, and the caller then falls back to the defaults.
    for (int call = 0; call < kMostCalls; ++call)
        if (validate(configuration, part)) return true;
    return false;
}

DriverDevmode Updated(const DEVMODEW& stored, const DriverDevmode& defaults,
                      const PrinterConfiguration& configuration) {
    DriverDevmode settings = defaults;
    TakeOver(stored, settings);
    TakeFromDriverFiles(defaults.priv, configuration, settings.priv);
    const SHORT paper = settings.pub.dmPaperSize;
    // The three paper fields are replaced together, so that no width or length stays behind from a
    // paper that the printer does not have.
    if (!IsOwnSize(paper) && ConfigFindPaperIndexById(configuration, paper) < 0)
        CopyCommonFields(defaults.pub, DM_PAPERSIZE | DM_PAPERWIDTH | DM_PAPERLENGTH, settings.pub);
    // The public and the private part fall back separately, so one that is beyond repair does not
    // cost the user the other.
    if (!Repair(configuration, DevmodeValidatePublic, settings.pub)) settings.pub = defaults.pub;
    if (!Repair(configuration, DevmodeValidatePrivate, settings.priv)) settings.priv = defaults.priv;
    if (settings.priv.sGenColorCmdCount) DevmodeSetColorCorrectionCommands(settings.priv, configuration);
    DevmodeFitChangedFields(settings, configuration);
    DevmodeChooseColorOption(settings, configuration);
    return settings;
}

}  // namespace

void UpdatePrinterDefault(const PrinterConfiguration& configuration, WideView printerName) {
    const auto information = GetPrinterInfo2(configuration.printer);
    if (!information) return;
    // Needed even when there is a stored record, as it fills that record's gaps and replaces what
    // cannot be repaired.
    DriverDevmode settings = DevmodeBuildDefault(configuration, printerName, PresetSettings::administrators);
    if (information->pDevMode) settings = Updated(*information->pDevMode, settings, configuration);
    DevmodeWritePrinterDefault(configuration.printer, settings);
}
