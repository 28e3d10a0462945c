// The watermark of the pages. Settings describe it themselves, or name an overlay file that was made from a watermark
// of the user's list. A ticket always describes it, and carries its font or its image.
#include "config/config_language.h"
#include "config/config_watermarks.h"
#include "drawing/color_text.h"
#include "driver/devmode/watermark_list.h"
#include "printticket/devmode/microns.h"
#include "printticket/devmode/watermark_mappers.h"
#include "printticket/features/handlers.h"
#include "printticket/features/watermark_parts.h"

namespace {

constexpr QName kWatermark = "PageWatermark"_psk;
constexpr QName kText = "Text"_psk, kImage = "Image"_qim;

// The Print Schema knows the transparency of texts only. Images refer to the same parameter.
constexpr QName kImageTransparency = "Transparency"_qim;

constexpr QName kLayering = "Layering"_psk;
constexpr OptionRow kLayers[] = {{"Overlay"_psk, true}, {"Underlay"_psk, false}};

constexpr QName kUsage = "Usage"_qim;
constexpr OptionRow kUsages[] = {
    {"AllPages"_qim, WatermarkPages::all, IDS_PT_ALL_PAGES},
    {"FirstPageOnly"_qim, WatermarkPages::first, IDS_PT_FIRST_PAGE_ONLY},
    {"AllExceptFirstPage"_qim, WatermarkPages::allButFirst},
};

// Where the driver blends the watermark into the page, and not the printer.
bool HasTransparency(const PTDocument& document) {
    return ConfigIsXpsPipeline(document.configuration()) || ConfigIsImageOutput(document.configuration());
}

// What the settings say

bool HasFlag(const DevmodeHolder& holder, DWORD flags) { return (holder.devmode.priv.ulWMType & flags) != 0; }
WideView FileOf(const DevmodeHolder& holder) { return FieldText(holder.devmode.priv.wcWMFileName); }

bool HasWatermark(const DevmodeHolder& holder) {
    return HasFlag(holder, WatermarkFlag::text | WatermarkFlag::image | WatermarkFlag::overlayFile);
}

bool DevmodeHasTextWatermark(const DevmodeHolder& holder) {
    if (HasFlag(holder, WatermarkFlag::text)) return true;
    return HasFlag(holder, WatermarkFlag::overlayFile) && ConfigIsTextWatermark(holder.configuration(), FileOf(holder));
}

bool DevmodeHasImageWatermark(const DevmodeHolder& holder) {
    if (HasFlag(holder, WatermarkFlag::image)) return true;
    return HasFlag(holder, WatermarkFlag::overlayFile) &&
           ConfigIsImageWatermark(holder.configuration(), FileOf(holder));
}

bool DevmodeIsWatermarkOutline(const DevmodeHolder& holder) {
    if (HasFlag(holder, WatermarkFlag::text)) return HasFlag(holder, WatermarkFlag::outline);
    return ConfigIsWatermarkOutline(holder.configuration(), FileOf(holder));
}

bool DevmodeIsWatermarkBold(const DevmodeHolder& holder) {
    if (HasFlag(holder, WatermarkFlag::text)) return holder.devmode.priv.extension.WMBold != 0;
    return ConfigIsWatermarkBold(holder.configuration(), FileOf(holder));
}

bool DevmodeIsWatermarkItalic(const DevmodeHolder& holder) {
    if (HasFlag(holder, WatermarkFlag::text)) return holder.devmode.priv.extension.WMItalic != 0;
    return ConfigIsWatermarkItalic(holder.configuration(), FileOf(holder));
}

LONG DevmodeGetWatermarkAngle(const DevmodeHolder& holder) {
    if (HasFlag(holder, WatermarkFlag::text | WatermarkFlag::image)) return holder.devmode.priv.extension.WMAngle / 10;
    return ConfigGetWatermarkAngle(holder.configuration(), FileOf(holder));
}

TextWatermarkValues TextValuesOf(const DevmodeHolder& holder) {
    const PrinterConfiguration& configuration = holder.configuration();
    const DevmodeExtension& own = holder.devmode.priv.extension;
    const bool isOwn = HasFlag(holder, WatermarkFlag::text);
    return {
        .text = isOwn ? WideText(FieldText(own.WMString)) : ConfigGetWatermarkText(configuration, FileOf(holder)),
        .font = isOwn ? WideText(FieldText(own.WMFace)) : ConfigGetWatermarkFace(configuration, FileOf(holder)),
        .outline = DevmodeIsWatermarkOutline(holder),
        .bold = DevmodeIsWatermarkBold(holder),
        .italic = DevmodeIsWatermarkItalic(holder),
        .size = isOwn ? LONG{own.WMPtSize} : Saturated<LONG>(ConfigGetWatermarkSize(configuration, FileOf(holder))),
        .angle = DevmodeGetWatermarkAngle(holder),
        .color = DevmodeFormatWatermarkColor(holder),
        .rightToLeft = DevmodeIsWatermarkRtl(holder),
    };
}

WideText ImageFileOf(const DevmodeHolder& holder) {
    if (HasFlag(holder, WatermarkFlag::image)) return WideText(FileOf(holder));
    return ConfigGetWatermarkImageName(holder.configuration(), FileOf(holder));
}

// Settings that name an overlay file have no scale of their own. Without that of the list, nobody could tell from the
// ticket which watermark is meant.
SIZE ImageScaleOf(const DevmodeHolder& holder) {
    const std::vector<WatermarkRecord>& list = holder.configuration().watermarks;
    const WatermarkRecord* const listed = EntryAt(list, WatermarkFindRecord(list, holder.devmode.priv));
    if (listed) return {Saturated<LONG>(listed->WMScaleX), Saturated<LONG>(listed->WMScaleY)};
    const PackedSize& own = holder.devmode.priv.extension.szWMScale;
    return {own.cx, own.cy};
}

// It has neither a scale nor offsets then.
bool FillsPage(const DevmodeHolder& holder) {
    return DevmodeGetWatermarkPlacement(holder) == WatermarkPlacement::scaledToPage;
}

// Writing

void WriteTextOption(PTDocument& document, const SchemaElement& feature, const DevmodeHolder* holder) {
    const WatermarkParameters parameters(document);
    const SchemaElement option = document.WriteOption(feature, kText, IDS_PT_WATERMARK_KIND_TEXT);
    parameters.refer(option, Mark::text);
    const SchemaElement font = parameters.refer(option, Mark::font);
    parameters.refer(option, {Mark::outline, Mark::bold, Mark::italic, Mark::size, Mark::angle, Mark::color});
    if (HasTransparency(document)) parameters.refer(option, Mark::transparency);
    parameters.refer(option, Mark::rightToLeft);

    const WideText fontFile = holder ? DevmodeGetWatermarkFontFile(*holder) : WideText();
    if (!fontFile.empty()) EmbedWatermarkFile(font, fontFile);
}

void WriteImageOption(PTDocument& document, const SchemaElement& feature, const DevmodeHolder* holder) {
    const WatermarkParameters parameters(document);
    const SchemaElement option = document.WriteOption(feature, kImage, IDS_PT_WATERMARK_KIND_IMAGE);
    const SchemaElement file = parameters.refer(option, Mark::file);
    if (holder) EmbedWatermarkFile(file, ImageFileOf(*holder));
    if (!holder || !FillsPage(*holder)) parameters.refer(option, {Mark::scaleWidth, Mark::scaleHeight});
    if (HasTransparency(document)) option.AddScoredParameter(kImageTransparency, parameters.nameOf(Mark::transparency));
}

// Edges and corners only where the driver places the watermark itself.
bool IsOffered(const PTDocument& document, LONG placement) {
    using namespace WatermarkPlacement;
    return HasTransparency(document) || placement == center || placement == tiled || placement == scaledToPage;
}

void WritePlacement(PTDocument& document, const SchemaElement& watermark, const DevmodeHolder* holder) {
    const SchemaElement feature = document.WriteSubFeature(watermark, kPlacement, IDS_PT_PLACEMENT);
    for (const OptionRow& row : kPlacements) {
        if (holder ? row.value != DevmodeGetWatermarkPlacement(*holder) : !IsOffered(document, row.value)) continue;
        const SchemaElement option = document.WriteOption(feature, row.name, row.text);
        if (row.value != WatermarkPlacement::scaledToPage)
            WatermarkParameters(document).refer(option, {Mark::offsetWidth, Mark::offsetHeight});
    }
}

void DefineParameters(PTDocument& document) {
    using namespace Mark;
    const WatermarkParameters parameters(document);
    parameters.define({text, font, outline, bold, italic, size, angle, color, rightToLeft});
    parameters.define({file, scaleWidth, scaleHeight});
    if (HasTransparency(document)) parameters.define({transparency});
    parameters.define({offsetWidth, offsetHeight});
}

void WritePageWatermarkParameters(PTDocument& document, const DevmodeHolder* holder) {
    if (!holder) return DefineParameters(document);

    const WatermarkParameters parameters(document);
    const PrivateDevmode& settings = holder->devmode.priv;
    if (DevmodeHasTextWatermark(*holder)) {
        parameters.write(TextValuesOf(*holder));
    } else if (DevmodeHasImageWatermark(*holder)) {
        parameters.write(Mark::file, ImageFileOf(*holder));
        if (!FillsPage(*holder)) {
            const SIZE scale = ImageScaleOf(*holder);
            parameters.write(Mark::scaleWidth, scale.cx);
            parameters.write(Mark::scaleHeight, scale.cy);
        }
    }
    if (HasTransparency(document)) parameters.write(Mark::transparency, settings.extension.sWMTransparency);
    if (!FillsPage(*holder)) {
        parameters.write(Mark::offsetWidth, DotsToMicrons(*holder, settings.ptlWMPosition.x));
        parameters.write(Mark::offsetHeight, DotsToMicrons(*holder, settings.ptlWMPosition.y));
    }
}

// Reading. Each step returns false when the ticket lacks something, and keeps what it has stored until then.

[[nodiscard]] bool ReadImage(PTDocument& document, const SchemaElement& option, DevmodeHolder& holder) {
    constexpr LONG kFullSize = 100;
    const WatermarkParameters parameters(document);
    PrivateDevmode& settings = holder.devmode.priv;
    const auto path = parameters.readText(option, Mark::file);
    if (!path) return false;
    const WideText stored = WatermarkPathInSettings(WideText(*path).c_str());
    if (stored.empty() && !path->empty()) return false;  // too long for the settings
    SetFieldText(settings.wcWMFileName, stored);
    settings.extension.szWMScale.cx = parameters.readNumber(option, Mark::scaleWidth).value_or(kFullSize);
    settings.extension.szWMScale.cy = parameters.readNumber(option, Mark::scaleHeight).value_or(kFullSize);
    return true;
}

[[nodiscard]] bool ReadText(PTDocument& document, const SchemaElement& option, DevmodeHolder& holder) {
    const WatermarkParameters parameters(document);
    const auto text = parameters.readText(option, Mark::text);
    if (!text) return false;
    DevmodeSetWatermarkText(holder, *text);
    const auto font = parameters.readText(option, Mark::font);
    if (!font) return false;
    DevmodeSetWatermarkFont(holder, *font);
    const auto size = parameters.readNumber(option, Mark::size);
    if (!size) return false;
    DevmodeSetWatermarkFontSize(holder, *size);
    const auto angle = parameters.readNumber(option, Mark::angle);
    if (!angle) return false;
    DevmodeSetWatermarkAngle(holder, *angle);

    const auto outline = parameters.readNumber(option, Mark::outline);
    const auto bold = parameters.readNumber(option, Mark::bold);
    const auto italic = parameters.readNumber(option, Mark::italic);
    const auto color = parameters.readText(option, Mark::color);
    if (!outline || !bold || !italic || !color) return false;
    DevmodeExtension& settings = holder.devmode.priv.extension;
    DevmodeSetWatermarkOutline(holder, *outline != 0);
    settings.WMBold = *bold != 0;
    settings.WMItalic = *italic != 0;
    settings.WMColor = PtParseArgbColor(*color);
    return true;
}

// The settings describe the ticket's watermark themselves, whatever they had before, unless the user's list has it.
void AdoptWatermark(DevmodeHolder& holder, WatermarkType type) {
    DWORD& flags = holder.devmode.priv.ulWMType;
    if (type == WatermarkText)
        flags = (flags & (WatermarkFlag::overPage | WatermarkFlag::outline)) | WatermarkFlag::text;
    else
        flags = (flags & WatermarkFlag::overPage) | WatermarkFlag::image;
    DevmodeMatchWatermark(holder, type);

    // A ticket has no character set and no blanks at the ends. Without them nobody could tell later that the watermark
    // is the one of the list.
    if (type != WatermarkText || !ConfigIsXpsPipeline(holder.configuration())) return;
    if (const WatermarkRecord* const listed = DevmodeFindTextWatermark(holder)) {
        DevmodeSetWatermarkText(holder, FieldText(listed->WMString));
        holder.devmode.priv.extension.WMCharSet = listed->WMCharSet;
    }
}

[[nodiscard]] bool ReadPlacement(PTDocument& document, const SchemaElement& watermark, WatermarkType type,
                                 DevmodeHolder& holder) {
    const SelectedOption selected = watermark.FindSelectedOption(kPlacement);
    std::optional<LONG> placement = document.ValueOf(selected.name, kPlacements);
    if (!placement) return false;
    if (type == WatermarkText && placement == WatermarkPlacement::scaledToPage) placement = WatermarkPlacement::center;
    DevmodeSetWatermarkPlacement(holder, static_cast<WORD>(*placement));

    POINT& position = holder.devmode.priv.ptlWMPosition;
    position = {};
    if (FillsPage(holder)) return true;
    const WatermarkParameters parameters(document);
    const auto x = parameters.readNumber(selected.option, Mark::offsetWidth);
    const auto y = parameters.readNumber(selected.option, Mark::offsetHeight);
    if (!x || !y) return false;
    position = {MicronsToDots(holder, *x), MicronsToDots(holder, *y)};
    return true;
}

// Another printer's own way of layering is ignored.
[[nodiscard]] bool ReadLayering(PTDocument& document, const SchemaElement& watermark, DevmodeHolder& holder) {
    const QName layer = watermark.FindSelectedOption(kLayering).name;
    const auto isOverPage = document.ValueOf(layer, kLayers);
    if (!isOverPage) return layer && layer.uri != uri::printSchemaKeywords;
    DevmodeSetWatermarkOverlay(holder, *isOverPage != 0);
    return true;
}

[[nodiscard]] bool ReadWatermark(PTDocument& document, DevmodeHolder& holder) {
    const auto [feature, option, name] = document.root().FindSelectedOption(kWatermark);
    if (name != kText && name != kImage) return false;
    const WatermarkType type = name == kText ? WatermarkText : WatermarkImage;
    const auto readKind = type == WatermarkText ? ReadText : ReadImage;
    if (!readKind(document, option, holder)) return false;
    if (HasTransparency(document)) {
        const QName property = type == WatermarkText ? Mark::transparency.property : kImageTransparency;
        if (const auto percent = option.GetReferencedIntegerParameter(property))
            DevmodeSetWatermarkTransparency(holder, *percent);
    }
    AdoptWatermark(holder, type);

    if (!ReadPlacement(document, feature, type, holder)) return false;
    if (!ReadLayering(document, feature, holder)) return false;
    const auto usage = document.ValueOf(feature.FindSelectedOption(kUsage).name, kUsages);
    if (!usage) return false;
    DevmodeSetWatermarkUsage(holder, static_cast<SHORT>(*usage));
    return true;
}

}  // namespace

void WritePageWatermark(PTDocument& document, const DevmodeHolder* holder) {
    if (holder && !HasWatermark(*holder)) return;
    const SchemaElement feature = document.WriteFeature(kWatermark);
    if (!holder || DevmodeHasTextWatermark(*holder)) WriteTextOption(document, feature, holder);
    if (!holder || DevmodeHasImageWatermark(*holder)) WriteImageOption(document, feature, holder);
    WritePlacement(document, feature, holder);
    document.WriteOptions(document.WriteSubFeature(feature, kLayering), kLayers,
                          holder && HasFlag(*holder, WatermarkFlag::overPage));
    document.WriteOptions(document.WriteSubFeature(feature, kUsage, IDS_PT_WATERMARK_PAGES), kUsages,
                          holder ? DevmodeGetWatermarkUsage(*holder) : kNoValue);
    WritePageWatermarkParameters(document, holder);
}

// The feature has no option for "none": a ticket without a complete watermark is one that wants none.
void ReadPageWatermark(PTDocument& document, DevmodeHolder& holder) {
    if (!ReadWatermark(document, holder)) DevmodeClearWatermark(holder);
}
