/*
 * Matches watermark records with the settings of a job and with the records of other lists.
 * WatermarkFindRecord picks a test by the kind of watermark in the settings, text, image or
 * overlay file, and chooses among several matches by distance. WatermarkFollowSaved merges lists
 * by comparing whole records, or overlay file names where a record was edited. It expects the
 * empty last record that WatermarkCompactList puts there.
 */
#include "driver/devmode/watermark_list.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

#include "config/store/printer_access.h"
#include "pal/lengths.h"

namespace {

// WMOutline has to be 0 or 1 to match, as the settings' outline bit is reduced to that. The place
// is not compared, so several records can match; DistanceFrom then decides.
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
    // A path too long for the settings comes back empty from WatermarkPathInSettings; without this
    // test it would match settings that name no file.
    return !file.empty() &&
           (WatermarkPathInSettings(record.WMImageName) == file ||
            WatermarkPathInSettings(record.WMImageBmpName) == file) &&
           static_cast<LONG>(record.WMScaleX) == scale.cx && static_cast<LONG>(record.WMScaleY) == scale.cy &&
           record.WMPlacement == settings.usWMPlacement;
}

// NameWatermarkOverlay stores the colour file for colour jobs and the other one otherwise, so
// either name can stand in the settings.
bool HasOverlay(const WatermarkRecord& record, const PrivateDevmode& settings) {
    const WideView file = FieldText(settings.wcWMFileName);
    return !file.empty() &&
           (WatermarkPathInSettings(record.WMFileName) == file || WatermarkPathInSettings(record.WMColorFile) == file);
}

// In dots. Settings that were made for another resolution have rounded the place.
LONGLONG DistanceFrom(const WatermarkRecord& record, const PrivateDevmode& settings) {
    if (record.WMPlacement != settings.usWMPlacement) return std::numeric_limits<LONGLONG>::max();
    const POINT offset = WatermarkOffset(record, settings.ulResolution);
    // The sum of both axes: (100, -50) against (97, -52) gives 3 + 2 = 5. LONGLONG keeps the
    // differences from overflowing.
    return std::abs(LONGLONG{offset.x} - settings.ptlWMPosition.x) +
           std::abs(LONGLONG{offset.y} - settings.ptlWMPosition.y);
}

// A watermark that was edited keeps the names of its overlay files.
const WatermarkRecord* FindSame(std::span<const WatermarkRecord> records, const WatermarkRecord& wanted) {
    if (const auto equal = std::ranges::find(records, wanted); equal != records.end()) return &*equal;
    const auto edited = std::ranges::find_if(records, [&](const WatermarkRecord& record) {
        // The first test keeps records without an overlay, whose names are all empty, from
        // matching each other.
        return *wanted.WMFileName && FieldText(record.WMFileName) == FieldText(wanted.WMFileName);
    });
    return edited == records.end() ? nullptr : &*edited;
}

WatermarkRecord WithoutOverlay(WatermarkRecord record) {
    record.WMResolution = 0;
    record.WMWidth = record.WMHeight = 0;
    std::ranges::fill(record.WMFileName, WCHAR{});
    std::ranges::fill(record.WMColorFile, WCHAR{});
    record.WMChanged = 0;
    return record;
}

// Another sheet may have been the first to print it.
bool HasGotOverlay(const WatermarkRecord& record, const WatermarkRecord& saved) {
    return !*record.WMFileName && WithoutOverlay(record) == WithoutOverlay(saved);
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
    // Settings with neither flag fall through to HasOverlay, which finds nothing while
    // wcWMFileName is empty.
    const auto isNamed = (settings.ulWMType & WatermarkFlag::text)    ? IsSameText
                         : (settings.ulWMType & WatermarkFlag::image) ? IsSameImage
                                                                      : HasOverlay;
    const WatermarkRecord* nearest = nullptr;
    for (const WatermarkRecord& record : records) {
        if (record.WMType == WatermarkNone) break;
        if (!isNamed(record, settings)) continue;
        // Strictly less, so the first of equals wins. A record with another placement can still
        // win when no better one matches.
        if (!nearest || DistanceFrom(record, settings) < DistanceFrom(*nearest, settings)) nearest = &record;
    }
    return nearest ? static_cast<LONG>(nearest - records.data()) : -1;
}

POINT WatermarkOffset(const WatermarkRecord& record, DWORD resolution) {
    // Y points the other way in the settings: 150 and 50 hundredths of an inch at 600 dots per
    // inch give (900, -300).
    return {static_cast<LONG>(HundredthsToDots(record.WMPositionX, resolution)),
            static_cast<LONG>(-HundredthsToDots(record.WMPositionY, resolution))};
}

void WatermarkCompactList(std::vector<WatermarkRecord>& records) {
    std::erase_if(records, [](const WatermarkRecord& record) { return record.WMType == WatermarkNone; });
    records.emplace_back();
}

LONG WatermarkFollowSaved(std::vector<WatermarkRecord>& records, std::span<const WatermarkRecord> read,
                          std::span<const WatermarkRecord> saved, LONG inUse) {
    // Goes backwards, so that erasing does not shift the records still to be visited. With inUse
    // 3, erasing record 1 makes it 2.
    for (LONG index = static_cast<LONG>(records.size()) - 1; index >= 0; --index) {
        // A record that is not in read was added or changed in this sheet and is left alone.
        if (std::ranges::count(read, records[index]) == 0) continue;
        if (const WatermarkRecord* const now = FindSame(saved, records[index])) {
            records[index] = *now;
        } else if (index != inUse) {
            records.erase(records.begin() + index);
            if (index < inUse) --inUse;
        }
    }
    for (const WatermarkRecord& record : saved) {
        if (FindSame(read, record)) continue;
        // The record in use may have had no overlay when it was read and have one in saved. It is
        // replaced then, or the same watermark would be listed twice.
        if (inUse >= 0 && HasGotOverlay(records[inUse], record))
            records[inUse] = record;
        else
            records.insert(records.end() - 1, record);
    }
    return inUse;
}

void WatermarkDeleteFiles(WatermarkRecord& record) {
    for (auto* file : {&record.WMFileName, &record.WMColorFile}) {
        // Both names may stand for one file, see WatermarkNameFiles; the second delete then fails,
        // and its result is ignored.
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
