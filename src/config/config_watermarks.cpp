#include "config/config_watermarks.h"

#include <algorithm>

#include "config/model/model_queries.h"
#include "config/settings_lists.h"
#include "drawing/color_text.h"
#include "pal/containers.h"

namespace {

constexpr COLORREF kRed = RGB(0xFF, 0, 0), kGray = RGB(0xC0, 0xC0, 0xC0);

// What is returned where no watermark has the file.
WatermarkRecord PlainWatermark() {
    WatermarkRecord plain;
    SetFieldText(plain.WMString, TEXT("Watermark"));
    SetFieldText(plain.WMFace, TEXT("Arial"));
    plain.WMSize = 72;
    plain.WMAngle = 450;
    return plain;
}

bool HasFile(const WatermarkRecord& record, WideView fileName) {
    return FieldText(record.WMColorFile) == fileName || FieldText(record.WMFileName) == fileName;
}

template <typename Test>
const WatermarkRecord* Find(const PrinterConfiguration& configuration, Test test) {
    return FirstWhere(configuration.watermarks, test);
}

bool IsOfType(const PrinterConfiguration& configuration, WideView fileName, WatermarkType type) {
    const WatermarkRecord* const record =
        Find(configuration, [=](const WatermarkRecord& each) { return HasFile(each, fileName); });
    return record && record->WMType == type;
}

const WatermarkRecord* FindOfType(const PrinterConfiguration& configuration, WideView fileName, WatermarkType type) {
    return Find(configuration,
                [=](const WatermarkRecord& each) { return each.WMType == type && HasFile(each, fileName); });
}

const WatermarkRecord& TextOrPlain(const PrinterConfiguration& configuration, WideView fileName) {
    static const WatermarkRecord plain = PlainWatermark();
    const WatermarkRecord* const text = FindOfType(configuration, fileName, WatermarkText);
    return text ? *text : plain;
}

}  // namespace

LONG ConfigGetWatermarkCount(const PrinterConfiguration& configuration) {
    return static_cast<LONG>(configuration.watermarks.size());
}

std::span<const WatermarkRecord> ConfigGetWatermarks(const PrinterConfiguration& configuration) {
    return configuration.watermarks;
}

// The records may be the configuration's own.
bool ConfigStoreWatermarks(PrinterConfiguration& configuration, std::span<const WatermarkRecord> records) {
    if (configuration.unread.watermarks || !SettingsWriteWatermarks(configuration.printer, records)) return false;
    configuration.watermarks = std::vector(records.begin(), records.end());
    return true;
}

bool ConfigIsTextWatermark(const PrinterConfiguration& configuration, WideView fileName) {
    return IsOfType(configuration, fileName, WatermarkText);
}

bool ConfigIsImageWatermark(const PrinterConfiguration& configuration, WideView fileName) {
    return IsOfType(configuration, fileName, WatermarkImage);
}

WideText ConfigGetWatermarkText(const PrinterConfiguration& configuration, WideView fileName) {
    return WideText(FieldText(TextOrPlain(configuration, fileName).WMString));
}

WideText ConfigGetWatermarkFace(const PrinterConfiguration& configuration, WideView fileName) {
    return WideText(FieldText(TextOrPlain(configuration, fileName).WMFace));
}

DWORD ConfigGetWatermarkSize(const PrinterConfiguration& configuration, WideView fileName) {
    return TextOrPlain(configuration, fileName).WMSize;
}

SHORT ConfigGetWatermarkAngle(const PrinterConfiguration& configuration, WideView fileName) {
    return TextOrPlain(configuration, fileName).WMAngle / 10;
}

bool ConfigIsWatermarkOutline(const PrinterConfiguration& configuration, WideView fileName) {
    return TextOrPlain(configuration, fileName).WMOutline;
}

bool ConfigIsWatermarkBold(const PrinterConfiguration& configuration, WideView fileName) {
    return TextOrPlain(configuration, fileName).WMBold;
}

bool ConfigIsWatermarkItalic(const PrinterConfiguration& configuration, WideView fileName) {
    return TextOrPlain(configuration, fileName).WMItalic;
}

WideText ConfigGetWatermarkImageName(const PrinterConfiguration& configuration, WideView fileName) {
    const WatermarkRecord* const image = FindOfType(configuration, fileName, WatermarkImage);
    return image ? WideText(FieldText(image->WMImageName)) : WideText();
}

const WCHAR* ConfigGetWatermarkImageFileName(const WatermarkRecord& image) {
    return *image.WMImageBmpName ? image.WMImageBmpName : image.WMImageName;
}

WideText ConfigFormatWatermarkColor(const PrinterConfiguration& configuration, WideView fileName) {
    const WatermarkRecord* const text = FindOfType(configuration, fileName, WatermarkText);
    return text ? PtFormatArgbColor(text->WMColor) : ConfigFormatDefaultWatermarkColor(configuration);
}

WideText ConfigFormatWatermarkColorAt(const PrinterConfiguration& configuration, LONG index) {
    const WatermarkRecord* const record = EntryAt(configuration.watermarks, index);
    return record ? PtFormatArgbColor(record->WMColor) : ConfigFormatDefaultWatermarkColor(configuration);
}

WideText ConfigFormatDefaultWatermarkColor(const PrinterConfiguration& configuration) {
    return PtFormatArgbColor(ModelHasColorOption(configuration.model) ? kRed : kGray);
}
