#include "driver/devmode/watermark_list.h"

#include <algorithm>

#include "config/store/printer_access.h"

namespace {

bool IsSameText(const WatermarkRecord& record, const PrivateDevmode& settings) {
    const DevmodeExtension& text = settings.extension;
    return FieldText(record.WMString) == FieldText(text.WMString) &&
           FieldText(record.WMFace) == FieldText(text.WMFace) && record.WMCharSet == text.WMCharSet &&
           static_cast<LONG>(record.WMSize) == text.WMPtSize && static_cast<LONG>(record.WMBold) == text.WMBold &&
           static_cast<LONG>(record.WMItalic) == text.WMItalic && record.WMAngle == text.WMAngle &&
           record.WMColor == text.WMColor &&
           record.WMOutline == DWORD{(settings.ulWMType & WatermarkFlag::outline) != 0};
}

bool IsSameImage(const WatermarkRecord& record, const PrivateDevmode& settings) {
    const WideView file = FieldText(settings.wcWMFileName);
    const PackedSize& scale = settings.extension.szWMScale;
    return !file.empty() &&
           (WatermarkPathInSettings(record.WMImageName) == file ||
            WatermarkPathInSettings(record.WMImageBmpName) == file) &&
           static_cast<LONG>(record.WMScaleX) == scale.cx && static_cast<LONG>(record.WMScaleY) == scale.cy &&
           record.WMPlacement == settings.usWMPlacement;
}

bool HasOverlay(const WatermarkRecord& record, const PrivateDevmode& settings) {
    const WideView file = FieldText(settings.wcWMFileName);
    return !file.empty() &&
           (WatermarkPathInSettings(record.WMFileName) == file || WatermarkPathInSettings(record.WMColorFile) == file);
}

}  // namespace

WatermarkRecord DefaultTextWatermark() {
    WatermarkRecord record;
    record.WMType = WatermarkText;
    SetFieldText(record.WMFace, TEXT("Times New Roman"));
    record.WMSize = 72;
    record.WMAngle = 450;
    record.WMColor = RGB(0xC0, 0xC0, 0xC0);
    record.WMTransparency = 50;
    record.WMChanged = 1;
    return record;
}

LONG WatermarkFindRecord(std::span<const WatermarkRecord> records, const PrivateDevmode& settings) {
    const auto isNamed = (settings.ulWMType & WatermarkFlag::text)    ? IsSameText
                         : (settings.ulWMType & WatermarkFlag::image) ? IsSameImage
                                                                      : HasOverlay;
    for (const WatermarkRecord& record : records) {
        if (record.WMType == WatermarkNone) break;
        if (isNamed(record, settings)) return static_cast<LONG>(&record - records.data());
    }
    return -1;
}

void WatermarkCompactList(std::vector<WatermarkRecord>& records) {
    std::erase_if(records, [](const WatermarkRecord& record) { return record.WMType == WatermarkNone; });
    records.emplace_back();
}

void WatermarkDeleteFiles(WatermarkRecord& record) {
    for (auto* file : {&record.WMFileName, &record.WMColorFile}) {
        if (**file) DeleteFileW(*file);
        std::ranges::fill(*file, WCHAR{});
    }
}

WideText WatermarkPathInSettings(const WCHAR* path) {
    constexpr size_t kRoom = std::extent_v<decltype(PrivateDevmode::wcWMFileName)> - 1;
    if (WideView(path).size() <= kRoom) return path;
    const WideText shortPath = MakeShortPath(path);
    return shortPath.size() <= kRoom ? shortPath : WideText();  // a part of it might name another file
}
