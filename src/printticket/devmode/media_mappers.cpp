#include "printticket/devmode/media_mappers.h"

#include "config/config_media.h"
#include "config/config_papers.h"
#include "config/model/paper_table.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/devmode/devmode_rules.h"
#include "pal/saturated.h"

namespace {

WORD ToTenthsOfMillimetre(LONG microns) { return Saturated<WORD>((LONGLONG{microns} + 50) / 100); }

bool HasPaper(const PrinterConfiguration& configuration, SHORT code) {
    return code != DMPAPER_USER && ConfigFindPaperIndexById(configuration, code) >= 0;
}

// A paper of the printer's list, or DMPAPER_USER. The code of another paper would be no use: its size is lost as soon
// as the settings are fitted to the printer.
SHORT FindPaper(const PrinterConfiguration& configuration, const WCHAR* schemaName, WORD width, WORD length) {
    const SHORT named = schemaName ? PaperTableFindBySchemaName(schemaName) : SHORT{DMPAPER_USER};
    if (HasPaper(configuration, named)) return named;
    const SHORT listed = ConfigFindListedPaperIdBySize(configuration, width, length);
    if (listed != DMPAPER_USER || !schemaName) return listed;
    const SHORT similar = PaperTableFindBySize(width, length);
    return HasPaper(configuration, similar) ? similar : SHORT{DMPAPER_USER};
}

bool TakesUserSize(const PrinterConfiguration& configuration, WORD width, WORD length) {
    return ConfigSupportsCustomMediaSize(configuration) &&
           PrinterLimits(configuration, PaperList::all).hasPageSize(width, length);
}

void SetMediaType(DevmodeHolder& holder, SHORT PrivateDevmode::*field, LONG type) {
    if (IsMediaType(holder, type)) holder.devmode.priv.*field = static_cast<SHORT>(type);
}

void SetResolution(DevmodeHolder& holder, LONG option) {
    auto& [pub, priv] = holder.devmode;
    PrintQuality(holder.configuration(), option).store(pub);
    const DWORD resolution = ConfigGetResolutionWindowsValue(holder.configuration(), option);
    ResolutionChange{priv.ulResolution, resolution}.rescaleAll(priv, holder.configuration());
    priv.ulResolution = resolution;
    priv.extension.sResolution = static_cast<SHORT>(option);
}

}  // namespace

bool DevmodeHasTargetPaper(const DevmodeHolder& holder) {
    const SHORT mode = holder.devmode.priv.sScale;
    return Scaling::IsFit(mode) || Scaling::IsActualSize(mode);
}

SHORT DevmodeGetEffectivePaperId(const DevmodeHolder& holder) {
    const auto& [pub, priv] = holder.devmode;
    return DevmodeHasTargetPaper(holder) ? priv.sScaleTarget : pub.dmPaperSize;
}

LONG DevmodeGetEffectivePaperWidth(const DevmodeHolder& holder) {
    const auto& [pub, priv] = holder.devmode;
    return 10 * (DevmodeHasTargetPaper(holder) ? priv.sTargetWidth : pub.dmPaperWidth);
}

LONG DevmodeGetEffectivePaperLength(const DevmodeHolder& holder) {
    const auto& [pub, priv] = holder.devmode;
    return 10 * (DevmodeHasTargetPaper(holder) ? priv.sTargetLength : pub.dmPaperLength);
}

bool DevmodeIsUserPaperSize(const DevmodeHolder& holder) { return DevmodeGetEffectivePaperId(holder) == DMPAPER_USER; }

void DevmodeSetPaper(DevmodeHolder& holder, MediaFeatureKind kind, const WCHAR* schemaName, LONG width, LONG length) {
    const WORD storedWidth = ToTenthsOfMillimetre(width), storedLength = ToTenthsOfMillimetre(length);
    const SHORT code = FindPaper(holder.configuration(), schemaName, storedWidth, storedLength);
    if (code == DMPAPER_USER && !TakesUserSize(holder.configuration(), storedWidth, storedLength)) return;
    const auto store = [&](SHORT& codeField, SHORT& widthField, SHORT& lengthField) {
        codeField = code;
        widthField = storedWidth;
        lengthField = storedLength;
    };
    auto& [pub, priv] = holder.devmode;
    switch (kind) {
        case MediaFeatureKind::page:
            return store(pub.dmPaperSize, pub.dmPaperWidth, pub.dmPaperLength);
        case MediaFeatureKind::frontCover:
            return store(priv.sFrontPaperSize, priv.sFrontWidth, priv.sFrontLength);
        case MediaFeatureKind::backCover:
            return store(priv.sBackPaperSize, priv.sBackWidth, priv.sBackLength);
        case MediaFeatureKind::separator:
            return store(priv.sSeparatorPaper, priv.sSeparatorWidth, priv.sSeparatorLength);
        case MediaFeatureKind::exception:
            return;
    }
}

bool IsMediaType(const DevmodeHolder& holder, LONG type) {
    return type >= 1 && type <= ConfigGetMediaTypeOptionCount(holder.configuration());
}

void DevmodeSetFrontCoverMediaType(DevmodeHolder& holder, LONG type) {
    SetMediaType(holder, &PrivateDevmode::sFrontMediaIndex, type);
}

void DevmodeSetBackCoverMediaType(DevmodeHolder& holder, LONG type) {
    SetMediaType(holder, &PrivateDevmode::sBackMediaIndex, type);
}

void DevmodeSetInterleaveMediaType(DevmodeHolder& holder, LONG type) {
    SetMediaType(holder, &PrivateDevmode::sSeparatorMediaIndex, type);
}

bool DevmodeSetResolutionByName(DevmodeHolder& holder, const TicketOption& option) {
    const LONG resolution = ConfigFindResolutionByPtName(holder.configuration(), option);
    if (resolution < 0) return false;
    SetResolution(holder, resolution);
    return true;
}

bool DevmodeSetOutputBinByName(DevmodeHolder& holder, const TicketOption& option) {
    const LONG bin = ConfigFindOutputBinByPtName(holder.configuration(), option);
    if (bin < 0) return false;
    holder.devmode.priv.extension.sOutput = static_cast<SHORT>(bin);
    return true;
}

void DevmodeSetResolutionByDpi(DevmodeHolder& holder, LONG x, LONG y) {
    const LONG resolution = ConfigFindResolutionByDpi(holder.configuration(), x, y);
    if (resolution < 0) return;
    SetResolution(holder, resolution);
    if (ConfigIsXpsPipeline(holder.configuration())) return;
    // Also where the default option stands in for them; validation brings the two together again.
    holder.devmode.pub.dmPrintQuality = static_cast<SHORT>(x);
    holder.devmode.pub.dmYResolution = static_cast<SHORT>(y);
}
