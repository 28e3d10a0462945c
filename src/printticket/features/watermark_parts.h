// What the watermark of the pages has in common with those of page exceptions: the same values, each a scored property
// of an option that refers to a parameter.
//
//     WatermarkParameters parameters(document);
//     parameters.refer(option, {Mark::size, Mark::angle});  // in both kinds of document
//     parameters.define({Mark::size, Mark::angle});         // in capabilities
//     parameters.write(Mark::size, 72);                     // in a ticket
#pragma once

#include <variant>

#include "driver/devmode/devmode_modes.h"
#include "ids/ticket_texts.h"
#include "printticket/document/PTDocument.h"

struct WatermarkPart {
    QName property;      // the pages' parameter is in the same namespace
    WideView parameter;  // the end of its name
    DWORD text;
    std::variant<IntegerLimits, StringLimits> limits;

    constexpr WatermarkPart with(StringLimits other) const { return {property, parameter, text, other}; }
};

namespace Mark {
inline constexpr IntegerLimits kFlag = {0, 0, 1, 1, TEXT("boolean")};
inline constexpr IntegerLimits kPoints = {72, 4, 1000, 1, TEXT("points")};
inline constexpr IntegerLimits kDegrees = {45, 0, 359, 1, TEXT("degrees")};
inline constexpr IntegerLimits kScale = {100, 1, 10000, 1, TEXT("percent")};
inline constexpr IntegerLimits kPercent = {50, 0, 100, 1, TEXT("percent")};
inline constexpr IntegerLimits kOffset = {0, -1000000, 1000000, 1, TEXT("microns")};
inline constexpr StringLimits kText = {TEXT("Confidential"), 1, 63};
inline constexpr StringLimits kFace = {TEXT("Times New Roman"), 1, 31};
inline constexpr StringLimits kColor = {{}, 9, 9, TEXT("sRGB")};  // the default depends on the printer
inline constexpr StringLimits kPath = {};

// clang-format off
inline constexpr WatermarkPart
    text         = {"Text"_psk,         TEXT("TextText"),              IDS_PT_WATERMARK_TEXT,       kText},
    font         = {"Font"_qim,         TEXT("TextFont"),              IDS_PT_WATERMARK_FONT,       kFace},
    outline      = {"Outline"_qim,      TEXT("TextOutline"),           IDS_PT_WATERMARK_OUTLINE,    kFlag},
    bold         = {"Bold"_qim,         TEXT("TextBold"),              IDS_PT_WATERMARK_BOLD,       kFlag},
    italic       = {"Italic"_qim,       TEXT("TextItalic"),            IDS_PT_WATERMARK_ITALIC,     kFlag},
    size         = {"FontSize"_psk,     TEXT("TextFontSize"),          IDS_PT_WATERMARK_FONT_SIZE,  kPoints},
    angle        = {"Angle"_psk,        TEXT("TextAngle"),             IDS_PT_WATERMARK_ANGLE,      kDegrees},
    color        = {"FontColor"_psk,    TEXT("TextColor"),             IDS_PT_WATERMARK_COLOR,      kColor},
    rightToLeft  = {"RightToLeft"_qim,  TEXT("TextRightToLeft"),       0,                           kFlag},
    file         = {"File"_qim,         TEXT("ImageFile"),             IDS_PT_WATERMARK_IMAGE_FILE, kPath},
    scaleWidth   = {"ScaleWidth"_qim,   TEXT("ImageScaleWidth"),       0,                           kScale},
    scaleHeight  = {"ScaleHeight"_qim,  TEXT("ImageScaleHeight"),      0,                           kScale},
    transparency = {"Transparency"_psk, TEXT("Transparency"),          0,                           kPercent},
    offsetWidth  = {"OffsetWidth"_qim,  TEXT("PlacementOffsetWidth"),  IDS_PT_WATERMARK_OFFSET_X,   kOffset},
    offsetHeight = {"OffsetHeight"_qim, TEXT("PlacementOffsetHeight"), IDS_PT_WATERMARK_OFFSET_Y,   kOffset};
// clang-format on
}  // namespace Mark

inline constexpr QName kPlacement = "Placement"_qim;
inline constexpr OptionRow kPlacements[] = {
    {"Center"_qim, WatermarkPlacement::center, IDS_PT_PLACEMENT_CENTER},
    {"Tiled"_qim, WatermarkPlacement::tiled, IDS_PT_PLACEMENT_TILED},
    {"Top"_qim, WatermarkPlacement::top, IDS_PT_PLACEMENT_TOP},
    {"TopRight"_qim, WatermarkPlacement::topRight, IDS_PT_PLACEMENT_TOP_RIGHT},
    {"Right"_qim, WatermarkPlacement::right, IDS_PT_PLACEMENT_RIGHT},
    {"BottomRight"_qim, WatermarkPlacement::bottomRight, IDS_PT_PLACEMENT_BOTTOM_RIGHT},
    {"Bottom"_qim, WatermarkPlacement::bottom, IDS_PT_PLACEMENT_BOTTOM},
    {"BottomLeft"_qim, WatermarkPlacement::bottomLeft, IDS_PT_PLACEMENT_BOTTOM_LEFT},
    {"Left"_qim, WatermarkPlacement::left, IDS_PT_PLACEMENT_LEFT},
    {"TopLeft"_qim, WatermarkPlacement::topLeft, IDS_PT_PLACEMENT_TOP_LEFT},
    {"ScaleToPage"_qim, WatermarkPlacement::scaledToPage, IDS_PT_PLACEMENT_SCALE_TO_PAGE},
};

// What a ticket says of a text watermark.
struct TextWatermarkValues {
    WideText text, font;
    bool outline, bold, italic;
    LONG size;   // points
    LONG angle;  // degrees
    WideText color;
    bool rightToLeft;
};

// Of the pages' watermark, or of that of the page exception n, which has all its names in the driver's namespace.
class WatermarkParameters {
  public:
    explicit WatermarkParameters(PTDocument& document, LONG n = 0) : _document(document), _exception(n) {}

    using Parts = std::initializer_list<WatermarkPart>;
    SchemaElement refer(const SchemaElement& option, const WatermarkPart& part) const;  // returns the property
    void refer(const SchemaElement& option, Parts parts) const;
    void define(Parts parts) const;

    void write(const WatermarkPart& part, LONG value) const;
    void write(const WatermarkPart& part, WideView value) const;
    void write(const TextWatermarkValues& values) const;

    std::optional<LONG> readNumber(const SchemaElement& option, const WatermarkPart& part) const;
    std::optional<WideView> readText(const SchemaElement& option, const WatermarkPart& part) const;

    QName nameOf(const WatermarkPart& part) const;

  private:
    QName propertyOf(const WatermarkPart& part) const;

    PTDocument& _document;
    LONG _exception;
};

// Puts the font or the image into the property that refers to its name.
void EmbedWatermarkFile(const SchemaElement& property, WideView path);
