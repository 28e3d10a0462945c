// Work on watermarks and their lists. A list ends at its first empty record, or with its last one.
#pragma once

#include <span>
#include <vector>

#include "config/watermark_record.h"
#include "driver/devmode/devmode.h"

WatermarkRecord DefaultTextWatermark();

// The record that the settings' watermark comes from; -1 when the list has none. Of several that look the same, the one
// that lies nearest.
LONG WatermarkFindRecord(std::span<const WatermarkRecord> records, const PrivateDevmode& settings);

// Where ptlWMPosition has the watermark, in dots.
POINT WatermarkOffset(const WatermarkRecord& record, DWORD resolution);

// Takes the empty records out and puts one at the end, in which the next new watermark is edited.
void WatermarkCompactList(std::vector<WatermarkRecord>& records);

// Two property sheets may be open at once. Brings the records of one up to date with those that the other has saved
// since; `read` is the saved list from which they came. What was changed or deleted in them stays so, and the one in
// use stays in any case. Returns its new index.
LONG WatermarkFollowSaved(std::vector<WatermarkRecord>& records, std::span<const WatermarkRecord> read,
                          std::span<const WatermarkRecord> saved, LONG inUse);

// Deletes the overlay files that were made from the watermark.
void WatermarkDeleteFiles(WatermarkRecord& record);

// How wcWMFileName holds a path: one that is too long stands there with short names.
WideText WatermarkPathInSettings(const WCHAR* path);
