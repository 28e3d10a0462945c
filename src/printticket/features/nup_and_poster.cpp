// Several pages on a sheet, and one page on several sheets. Their options have no names, only a count.
#include "config/config_language.h"
#include "ids/keywords.h"
#include "ids/ticket_texts.h"
#include "pal/decimal_text.h"
#include "printticket/devmode/layout_mappers.h"
#include "printticket/devmode/microns.h"
#include "printticket/features/handlers.h"

namespace {

void WriteCounts(PTDocument& document, const SchemaElement& feature, QName property, std::span<const LONG> counts,
                 LONG selected) {
    for (const LONG count : counts) {
        if (!document.IsCapabilities() && count != selected) continue;
        document.WriteOption(feature, {}, DecimalText(count)).AddScoredProperty(property).SetIntegerValue(count);
    }
}

constexpr QName kNUp = "DocumentNUp"_psk;
constexpr QName kLevels[] = {"JobNUpAllDocumentsContiguously"_psk, kNUp};
constexpr QName kPagesPerSheet = "PagesPerSheet"_psk;

std::span<const LONG> PageCountsOf(const PrinterConfiguration& configuration) {
    static constexpr LONG kOfXpsPipeline[] = {1, 2, 4, 6, 8, 9, 12, 16, 25, 32};
    static constexpr LONG kOfImages[] = {1, 2, 4, 6, 8, 9, 12, 16, 25};
    static constexpr LONG kOfOthers[] = {1, 2, 4, 6, 8, 9, 16};
    if (ConfigIsXpsPipeline(configuration)) return kOfXpsPipeline;
    if (ConfigIsPlainImageOutput(configuration)) return kOfImages;
    return kOfOthers;
}

// A booklet has its own way to put two pages on a side.
LONG PageCountOf(const PrivateDevmode& settings) {
    return settings.sBookletPrint ? 1 : static_cast<LONG>(PagesPerSheetOf(settings));
}

constexpr QName kDirection = "PresentationDirection"_psk;
constexpr OptionRow kDirections[] = {
    {"RightBottom"_psk, PageOrder::rightBottom, IDS_PT_ORDER_RIGHT_BOTTOM},
    {"BottomRight"_psk, PageOrder::bottomRight, IDS_PT_ORDER_BOTTOM_RIGHT},
    {"LeftBottom"_psk, PageOrder::leftBottom, IDS_PT_ORDER_LEFT_BOTTOM},
    {"BottomLeft"_psk, PageOrder::bottomLeft, IDS_PT_ORDER_BOTTOM_LEFT},
    {"RightTop"_psk, PageOrder::rightTop, IDS_PT_ORDER_RIGHT_TOP},
    {"TopRight"_psk, PageOrder::topRight, IDS_PT_ORDER_TOP_RIGHT},
    {"LeftTop"_psk, PageOrder::leftTop, IDS_PT_ORDER_LEFT_TOP},
    {"TopLeft"_psk, PageOrder::topLeft, IDS_PT_ORDER_TOP_LEFT},
};

// A dashed border is a solid one with a dash length.
constexpr QName kBorder = "NUpBorders"_qim;
constexpr OptionRow kBorders[] = {
    {"Off"_qim, PageBorders::none, IDS_KEY_NO},
    {"On"_qim, PageBorders::solid, IDS_KEY_YES},
    {"Grid"_qim, PageBorders::grid},
    {"Corner"_qim, PageBorders::corners},
};

bool CanDraw(const PrinterConfiguration& configuration, LONG borders) {
    return (borders != PageBorders::grid && borders != PageBorders::corners) || ConfigIsImageOutput(configuration) ||
           ConfigIsXpsPipeline(configuration);
}

// A length that some borders have: a property of their option, which refers to a parameter.
struct BorderLength {
    QName property;
    IntegerParameter parameter;
    SHORT PrivateDevmode::*dots;
    bool (*belongsTo)(const PrinterConfiguration& configuration, LONG borders);
    void (*set)(DevmodeHolder& holder, LONG microns);
};
bool HasWidth(const PrinterConfiguration&, LONG borders) { return borders != PageBorders::none; }
bool HasCorners(const PrinterConfiguration&, LONG borders) { return borders == PageBorders::corners; }
bool HasDashes(const PrinterConfiguration& configuration, LONG borders) {
    return borders == PageBorders::dashed || (borders == PageBorders::grid && ConfigIsXpsPipeline(configuration));
}
constexpr IntegerLimits kBorderLimits = {.defaultValue = 0, .minimum = 0, .maximum = 25000, .unit = TEXT("microns")};
constexpr BorderLength kBorderLengths[] = {
    {"BorderWidth"_qim,
     {"DocumentNUpPageBorderWidth"_qim, IDS_PT_PAGE_BORDER_WIDTH, kBorderLimits},
     &PrivateDevmode::sPageBorderWidth,
     HasWidth,
     DevmodeSetNUpBorderWidth},
    {"BorderLength"_qim,
     {"DocumentNUpPageBorderLength"_qim, 0, kBorderLimits},
     &PrivateDevmode::sPageBorderLength,
     HasCorners,
     DevmodeSetNUpBorderLength},
    {"BorderDashLength"_qim,
     {"DocumentNUpPageBorderDashLength"_qim, 0, kBorderLimits},
     &PrivateDevmode::sPageBorderLength,
     HasDashes,
     DevmodeSetNUpBorderDashLength},
};

// Of the borders that an option can stand for, the ones with the most lengths.
LONG WithAllLengths(LONG option) { return option == PageBorders::solid ? LONG{PageBorders::dashed} : option; }

void WriteBorders(PTDocument& document, const SchemaElement& nUp, const DevmodeHolder* holder) {
    const PrinterConfiguration& configuration = document.configuration();
    const SchemaElement feature = document.WriteSubFeature(nUp, kBorder, IDS_PT_PAGE_BORDERS);
    for (const OptionRow& row : kBorders) {
        const LONG borders = holder ? holder->devmode.priv.sPageBorders : WithAllLengths(row.value);
        if (WithAllLengths(borders) != WithAllLengths(row.value) || !CanDraw(configuration, borders)) continue;
        const SchemaElement option = document.WriteOption(feature, row.name, row.text);
        for (const BorderLength& length : kBorderLengths)
            if (length.belongsTo(configuration, borders))
                option.AddScoredParameter(length.property, length.parameter.name);
    }
}

void WriteDocumentNUpParameters(PTDocument& document, const DevmodeHolder* holder) {
    if (!holder) {
        for (const BorderLength& length : kBorderLengths)
            document.WriteParameter(length.parameter);
        return;
    }
    const PrinterConfiguration& configuration = document.configuration();
    const PrivateDevmode& settings = holder->devmode.priv;
    if (PagesPerSheetOf(settings) < 2 || settings.sPageBorders == PageBorders::none) return;
    // Borders that the printer cannot draw still tell their width.
    const LONG borders =
        CanDraw(configuration, settings.sPageBorders) ? settings.sPageBorders : SHORT{PageBorders::solid};
    for (const BorderLength& length : kBorderLengths)
        if (length.belongsTo(configuration, borders))
            document.WriteParameter(length.parameter, DotsToMicrons(*holder, settings.*length.dots));
}

// An application may set only the number of pages for the job, or only their order.
std::optional<LONG> FindPageCount(PTDocument& document) {
    for (const QName level : kLevels) {
        const SchemaElement option = document.root().FindSelectedOption(level).option;
        if (const auto pages = option.GetScoredPropertyInteger(kPagesPerSheet)) return pages;
    }
    return std::nullopt;
}
SelectedOption FindPart(PTDocument& document, QName subFeature) {
    for (const QName level : kLevels)
        if (SelectedOption part = document.root().FindFeature(level).FindSelectedOption(subFeature)) return part;
    return {};
}

void ReadBorders(PTDocument& document, DevmodeHolder& holder) {
    const SelectedOption selected = FindPart(document, kBorder);
    const std::optional<LONG> borders = document.ValueOf(selected.name, kBorders);
    if (!borders) return;
    holder.devmode.priv.sPageBorders = static_cast<SHORT>(*borders);
    for (const BorderLength& length : kBorderLengths) {
        if (!length.belongsTo(document.configuration(), WithAllLengths(*borders))) continue;
        const std::optional<LONG> microns = selected.option.GetReferencedIntegerParameter(length.property);
        if (!microns) return;
        length.set(holder, *microns);
    }
}

constexpr QName kPoster = "PagePoster"_psk;
constexpr QName kSheetsPerPage = "SheetsPerPage"_psk;
constexpr LONG kSheetCounts[] = {1, 4, 9, 16, 25};

}  // namespace

void WriteDocumentNUp(PTDocument& document, const DevmodeHolder* holder) {
    const LONG pages = holder ? PageCountOf(holder->devmode.priv) : kNoValue;
    const SchemaElement feature = document.WriteFeature(kNUp, IDS_PT_PAGES_PER_SHEET);
    WriteCounts(document, feature, kPagesPerSheet, PageCountsOf(document.configuration()), pages);
    if (!holder || pages >= 2) {
        const SchemaElement direction = document.WriteSubFeature(feature, kDirection, IDS_PT_PAGE_ORDER);
        document.WriteOptions(direction, kDirections, holder ? DevmodeGetNUpDirection(*holder) : kNoValue);
        WriteBorders(document, feature, holder);
    }
    WriteDocumentNUpParameters(document, holder);
}

// Each step needs the one before it, and a single page has neither an order nor borders.
void ReadNUp(PTDocument& document, DevmodeHolder& holder) {
    const std::optional<LONG> pages = FindPageCount(document);
    if (!pages) return;
    DevmodeSetPagesPerSheet(holder, *pages);
    if (PagesPerSheetOf(holder.devmode.priv) < 2) return;

    const auto direction = document.ValueOf(FindPart(document, kDirection).name, kDirections);
    if (!direction) return;
    DevmodeSetNUpDirection(holder, static_cast<SHORT>(*direction));
    ReadBorders(document, holder);
}

void WritePagePoster(PTDocument& document, const DevmodeHolder* holder) {
    const LONG growth = holder ? holder->devmode.priv.sPosterGrowth : kNoValue;
    WriteCounts(document, document.WriteFeature(kPoster, IDS_PT_POSTER), kSheetsPerPage, kSheetCounts,
                growth ? growth * growth : 1);
}

void ReadPagePoster(PTDocument& document, DevmodeHolder& holder) {
    const SelectedOption poster = document.root().FindSelectedOption(kPoster);
    if (const auto sheets = poster.option.GetScoredPropertyInteger(kSheetsPerPage))
        DevmodeSetPosterSheets(holder, *sheets);
}
