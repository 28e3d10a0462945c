#include "printticket/devmode/watermark_mappers.h"

#include "config/config_watermarks.h"
#include "drawing/color_text.h"
#include "driver/devmode/watermark_list.h"
#include "driver/devmode/watermark_output.h"
#include "printticket/devmode/microns.h"

namespace {

const WatermarkRecord* RecordOf(const DevmodeHolder& holder) {
    const std::vector<WatermarkRecord>& records = holder.configuration().watermarks;
    return EntryAt(records, WatermarkFindRecord(records, holder.devmode.priv));
}

SHORT KnownUsage(SHORT usage) {
    return usage == WatermarkPages::first || usage == WatermarkPages::allButFirst ? usage : SHORT{WatermarkPages::all};
}

// In all that a ticket tells: it has no character set, no colour but red, green and blue, and no blanks at the ends of
// a text.
bool LooksTheSame(const WatermarkRecord& record, const PrivateDevmode& settings) {
    const DevmodeExtension& text = settings.extension;
    const bool isOutline = (settings.ulWMType & WatermarkFlag::outline) != 0;
    return Trimmed(FieldText(record.WMString)) == Trimmed(FieldText(text.WMString)) &&
           FieldText(record.WMFace) == FieldText(text.WMFace) && (record.WMBold != 0) == (text.WMBold != 0) &&
           (record.WMItalic != 0) == (text.WMItalic != 0) && (record.WMOutline != 0) == isOutline &&
           static_cast<LONG>(record.WMSize) == text.WMPtSize && record.WMAngle == text.WMAngle &&
           PtFormatArgbColor(record.WMColor) == PtFormatArgbColor(text.WMColor);
}

bool IsSameImage(const WatermarkRecord& record, const WCHAR* file, const PrivateDevmode& settings) {
    const PackedSize& scale = settings.extension.szWMScale;
    return record.WMType == WatermarkImage && WatermarkPathInSettings(file) == FieldText(settings.wcWMFileName) &&
           static_cast<LONG>(record.WMScaleX) == scale.cx && static_cast<LONG>(record.WMScaleY) == scale.cy;
}

void TakeOverlay(DriverDevmode& settings, const WatermarkRecord& record) {
    settings.priv.ulWMType = WatermarkFlag::overlayFile;
    NameWatermarkOverlay(settings.priv, record, settings.pub.dmColor == DMCOLOR_COLOR);
}

void MatchText(DevmodeHolder& holder) {
    if (const WatermarkRecord* const record = DevmodeFindTextWatermark(holder)) TakeOverlay(holder.devmode, *record);
}

void MatchImage(DevmodeHolder& holder) {
    const PrinterConfiguration& configuration = holder.configuration();
    PrivateDevmode& settings = holder.devmode.priv;
    for (const WatermarkRecord& record : configuration.watermarks) {
        if (WatermarkNeedsOverlay(record, configuration)) {
            if (IsSameImage(record, record.WMImageName, settings)) TakeOverlay(holder.devmode, record);
        } else if (IsSameImage(record, ConfigGetWatermarkImageFileName(record), settings)) {
            settings.ulWMType = WatermarkFlag::image;
            settings.szlWMSize = WatermarkImageSize(record, settings.ulResolution);
        }
    }
}

}  // namespace

WideText DevmodeFormatWatermarkColor(const DevmodeHolder& holder) {
    const PrivateDevmode& settings = holder.devmode.priv;
    if (settings.ulWMType & WatermarkFlag::text) return PtFormatArgbColor(settings.extension.WMColor);
    return ConfigFormatWatermarkColor(holder.configuration(), FieldText(settings.wcWMFileName));
}

bool DevmodeIsWatermarkRtl(const DevmodeHolder& holder) {
    const WatermarkRecord* const record = RecordOf(holder);
    return record && record->WMRTL;
}

WideText DevmodeGetWatermarkFontFile(const DevmodeHolder& holder) {
    const WatermarkRecord* const record = RecordOf(holder);
    if (!record) return {};
    return WideText(FieldText(record->WMType == WatermarkImage ? record->WMImageBmpName : record->WMFontFile));
}

WORD WatermarkPlacementToCode(WORD stored) {
    return stored <= WatermarkPlacement::scaledToPage ? stored : WORD{WatermarkPlacement::center};
}

WORD DevmodeGetWatermarkPlacement(const DevmodeHolder& holder) {
    return WatermarkPlacementToCode(holder.devmode.priv.usWMPlacement);
}

SHORT DevmodeGetWatermarkUsage(const DevmodeHolder& holder) { return KnownUsage(holder.devmode.priv.sWMPages); }

void DevmodeSetWatermarkPlacement(DevmodeHolder& holder, WORD placement) {
    holder.devmode.priv.usWMPlacement = WatermarkPlacementToCode(placement);
}

void DevmodeSetWatermarkUsage(DevmodeHolder& holder, SHORT usage) { holder.devmode.priv.sWMPages = KnownUsage(usage); }

void DevmodeSetWatermarkText(DevmodeHolder& holder, WideView text) {
    SetFieldText(holder.devmode.priv.extension.WMString, text);
}

void DevmodeSetWatermarkFont(DevmodeHolder& holder, WideView face) {
    auto& field = holder.devmode.priv.extension.WMFace;
    if (!face.empty() && face.size() < std::size(field))
        SetFieldText(field, face);
    else
        SetFieldText(field, DefaultTextWatermark().WMFace);
}

void DevmodeSetWatermarkFontSize(DevmodeHolder& holder, LONG points) {
    if (points < 1) points = DefaultTextWatermark().WMSize;
    holder.devmode.priv.extension.WMPtSize = Saturated<SHORT>(points);
}

void DevmodeSetWatermarkAngle(DevmodeHolder& holder, LONG degrees) {
    holder.devmode.priv.extension.WMAngle =
        degrees >= 0 ? static_cast<SHORT>(degrees % 360 * 10) : DefaultTextWatermark().WMAngle;
}

void DevmodeSetWatermarkOutline(DevmodeHolder& holder, bool outline) {
    SetFlag(holder.devmode.priv.ulWMType, WatermarkFlag::outline, outline);
}

void DevmodeSetWatermarkTransparency(DevmodeHolder& holder, LONG percent) {
    holder.devmode.priv.extension.sWMTransparency =
        percent >= 0 && percent <= 100 ? static_cast<SHORT>(percent) : DefaultTextWatermark().WMTransparency;
}

void DevmodeSetWatermarkOverlay(DevmodeHolder& holder, bool overPage) {
    SetFlag(holder.devmode.priv.ulWMType, WatermarkFlag::overPage, overPage);
}

const WatermarkRecord* DevmodeFindTextWatermark(const DevmodeHolder& holder) {
    for (const WatermarkRecord& record : holder.configuration().watermarks)
        if (record.WMType == WatermarkText && LooksTheSame(record, holder.devmode.priv)) return &record;
    return nullptr;
}

void DevmodeMatchWatermark(DevmodeHolder& holder, WatermarkType type) {
    if (ConfigIsXpsPipeline(holder.configuration())) {  // its filters draw any watermark themselves
        DWORD& flags = holder.devmode.priv.ulWMType;
        flags &= WatermarkFlag::outline;
        flags |= type == WatermarkImage ? WatermarkFlag::image : WatermarkFlag::text;
    } else if (type == WatermarkImage) {
        MatchImage(holder);
    } else {
        MatchText(holder);
    }
}

void DevmodeClearWatermark(DevmodeHolder& holder) {
    ClearWatermark(holder.devmode.priv);
    holder.devmode.priv.szlWMSize = {};
}
