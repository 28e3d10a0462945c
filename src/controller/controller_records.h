// What the settings controller and those who work with it hand to each other, besides the engine's own records.
#pragma once

#include <array>

#include "engine/pages/TKV_PageCollection.h"

// What can change behind the back of a page.
enum class Watched { settings, catalogue };

// Media and papers.

template <typename Length>
struct SheetSize {
    Length width;
    Length height;

    bool operator==(const SheetSize&) const = default;
};

inline constexpr SheetSize<float> kLetterInches{8.5f, 11.0f};

// A size as the catalogue's size list writes it.
struct MediaSizeTexts {
    WideText width;
    WideText height;
    bool millimetres = false;
};

namespace MediaSides {
enum : DWORD { none, one, two };  // printable sides; a medium without any is inserted after the fuser
}

struct StandardPaperRecord {
    UINT stringId;  // of its name
    DWORD code;     // DMPAPER_..., 0 where Windows has none
    DWORD width;    // 0.1 mm
    DWORD height;
    bool offered = true;
};

struct PpdPaperSize {
    SheetSize<float> millimetres{215.9f, 279.4f};
    SheetSize<float> inches = kLetterInches;
};

// Page exceptions.

// The id of the text that names the medium of a range. The text of an insert has the insert's own id.
inline constexpr DWORD kMediumText = 1;

struct PageRangeText {
    DWORD textId = 0;
    WideText text;
};

struct ShiftItem {
    DWORD value = 0;
    ShiftSetting setting{.featureId = 0};
};

// The two settings that place the image on the sheet: image alignment moves it, edge erase blanks its borders.

enum class Placement { alignment, edgeErase };
enum class PlacementUnit : DWORD { inches, millimetres };

struct PlacementChoice {
    bool on = false;
    PlacementUnit unit = PlacementUnit::inches;  // in which the user sees the lengths
    bool sameOnBack = false;                     // the back side mirrors the front
    DWORD mode = PlacementMode::portrait;

    bool operator==(const PlacementChoice&) const = default;
};

template <size_t count>
struct PlacementSetting : PlacementChoice {
    std::array<float, count> points{};

    // The lengths as the user sees them.
    std::array<float, count> inUnit() const {
        std::array<float, count> lengths = points;
        for (float& length : lengths)
            length *= unit == PlacementUnit::inches ? 0.013888889f : 0.35277778f;
        return lengths;
    }

    bool operator==(const PlacementSetting&) const = default;
};
using ImageAlignment = PlacementSetting<4>;  // front x and y, back x and y
using EdgeErase = PlacementSetting<8>;       // four borders of the front, four of the back
