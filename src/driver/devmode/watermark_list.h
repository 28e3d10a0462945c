// Work on watermarks and their lists. A list ends at its first empty record, or with its last one.
#pragma once

#include <span>
#include <vector>

#include "config/watermark_record.h"
#include "driver/devmode/devmode.h"

WatermarkRecord DefaultTextWatermark();

// The record that the settings' watermark comes from; -1 when the list has none.
LONG WatermarkFindRecord(std::span<const WatermarkRecord> records, const PrivateDevmode& settings);

// Takes the empty records out and puts one at the end, in which the next new watermark is edited.
void WatermarkCompactList(std::vector<WatermarkRecord>& records);

// Deletes the overlay files that were made from the watermark.
void WatermarkDeleteFiles(WatermarkRecord& record);

// How wcWMFileName holds a path: one that is too long stands there with short names.
WideText WatermarkPathInSettings(const WCHAR* path);
