#include "printticket/devmode/media_mappers.h"

#include "config/config_media.h"
#include "config/config_papers.h"
#include "config/model/paper_table.h"
#include "driver/devmode/devmode_fields.h"

namespace {

WORD ToTenthsOfMillimetre(LONG microns) { return static_cast<WORD>((LONGLONG{microns} + 50) / 100); }

SHORT FindPaper(const PrinterConfiguration& configuration, const WCHAR* schemaName, WORD width, WORD length) {
    if (!schemaName) return ConfigFindPaperIdBySize(configuration, width, length);
    const SHORT named = PaperTableFindBySchemaName(schemaName);
    return named != DMPAPER_USER ? named : PaperTableFindBySize(width, length);
}

void SetMediaType(DevmodeHolder& holder, SHORT PrivateDevmode::*field, LONG type) {
    if (IsMediaType(holder, type)) holder.devmode.priv.*field = static_cast<SHORT>(type);
}

void SetResolution(DevmodeHolder& holder, LONG option) {
    PrintQuality(holder.configuration(), option).store(holder.devmode.pub);
    holder.devmode.priv.ulResolution = ConfigGetResolutionWindowsValue(holder.configuration(), option);
    holder.devmode.priv.extension.sResolution = static_cast<SHORT>(option);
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
    const auto store = [&](SHORT& codeField, SHORT& widthField, SHORT& lengthField) {
        widthField = ToTenthsOfMillimetre(width);
        lengthField = ToTenthsOfMillimetre(length);
        codeField = FindPaper(holder.configuration(), schemaName, widthField, lengthField);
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
