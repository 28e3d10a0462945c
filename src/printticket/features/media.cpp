/*
 * Writes and reads the size, type, colour and tray of the paper, for the pages and for other
 * sheets such as covers, separators and exceptions. ChosenFor brings the settings of each kind of
 * sheet into one form, from which the shared option writers work. Without settings they list what
 * the printer offers, with settings they write the choice. Readers go the other way: they look up
 * the ticket's names in the configuration, and sizes pass through StorePaper. Lengths are 0.01 mm
 * inside the writers and microns in the ticket.
 */
#include "printticket/features/media.h"

#include "config/config_media.h"
#include "config/config_papers.h"
#include "config/paper_dimensions.h"
#include "ids/ticket_texts.h"
#include "printticket/devmode/exception_mappers.h"
#include "printticket/devmode/microns.h"
#include "printticket/features/SimpleFeature.h"
#include "printticket/features/handlers.h"

namespace {

// The pages use names of the Print Schema, while the sheets beside them have names from another
// namespace for the same things. The two must not be mixed up in a search.
constexpr QName kPageSize = "PageMediaSize"_psk, kSheetSize = "MediaSize"_qim;
constexpr QName kPageType = "PageMediaType"_psk, kSheetType = "MediaType"_qim;
constexpr QName kPageTray = "PageInputBin"_psk, kSheetTray = "InputBin"_qim;
constexpr QName kPageColor = "PageMediaColor"_psk;

// Stands for a sheet that takes the paper of the pages. It is offered for sheets beside the pages
// only.
constexpr QName kLikePages = "UsePageMediaSize"_qim;
constexpr QName kCustomSize = "CustomMediaSize"_psk;

struct SizeNames {
    QName width, height;
};
// The same local names in two namespaces: WritePaper chooses by kind, and ReadSheetPaper looks for
// the second pair.
constexpr SizeNames kPageSizeProperties = {"MediaSizeWidth"_psk, "MediaSizeHeight"_psk};
constexpr SizeNames kSheetSizeProperties = {"MediaSizeWidth"_qim, "MediaSizeHeight"_qim};
// Names of the parameters to which the custom size refers, in place of numbers in the option
// itself.
constexpr SizeNames kCustomSizeParameters = {"PageMediaSizeMediaSizeWidth"_psk, "PageMediaSizeMediaSizeHeight"_psk};

// What the settings choose for a kind of sheet.
struct Chosen {
    SHORT paper = 0;
    // Both stay 0 when the settings give no size, which hasSize reports.
    LONG width = 0, length = 0;  // 0.01 mm
    SHORT type = 0;
    SHORT bin = 0;

    bool hasSize() const { return width != 0 && length != 0; }
};

// Without settings everything is 0, and callers have to test the holder themselves before they use
// the result. n counts only for an exception, where it picks the slot.
Chosen ChosenFor(MediaFeatureKind kind, const DevmodeHolder* holder, LONG n) {
    if (!holder) return {};
    const auto& [pub, priv] = holder->devmode;
    // These fields hold tenths of a millimetre. A4 has a width of 2100 there, which becomes 21000
    // in units of 0.01 mm. The product is computed as an int, so a large WORD does not overflow.
    const auto inTenths = [](SHORT paper, WORD width, WORD length, SHORT type, SHORT bin) {
        return Chosen{paper, width * 10, length * 10, type, bin};
    };
    switch (kind) {
        case MediaFeatureKind::page:
            // The effective size of the pages already is in 0.01 mm, so it does not go through
            // inTenths. The tray comes from the public part of the DEVMODE, the type from the
            // private one.
            return {DevmodeGetEffectivePaperId(*holder), DevmodeGetEffectivePaperWidth(*holder),
                    DevmodeGetEffectivePaperLength(*holder), priv.sMediaTypeIndex, pub.dmDefaultSource};
        case MediaFeatureKind::frontCover:
            return inTenths(priv.sFrontPaperSize, priv.sFrontWidth, priv.sFrontLength, priv.sFrontMediaIndex,
                            priv.sFrontBin);
        case MediaFeatureKind::backCover:
            return inTenths(priv.sBackPaperSize, priv.sBackWidth, priv.sBackLength, priv.sBackMediaIndex,
                            priv.sBackBin);
        case MediaFeatureKind::separator:
            return inTenths(priv.sSeparatorPaper, priv.sSeparatorWidth, priv.sSeparatorLength,
                            priv.sSeparatorMediaIndex, priv.sSeparatorBin);
        case MediaFeatureKind::exception:
            // Leaves the switch for the code below, which reads the sheet of exception n.
            break;
    }
    const auto& sheet = ExceptionStyleSlot(*holder, n).sheet;
    return inTenths(sheet.StylePaperSize, sheet.StylePaperWidth, sheet.StylePaperLength, sheet.StyleMediaIndex,
                    sheet.StyleBin);
}

// Papers

const CustomPaperRecord* CustomPaperAt(const PrinterConfiguration& configuration, LONG paper) {
    // The list of papers has those of the description first and the custom ones after them. With
    // 20 in the description, paper 22 is custom entry 2. Paper 5 gives -15, which is no entry, and
    // callers then ask the description.
    return EntryAt(configuration.customPapers, paper - ModelGetOptionCount(configuration.model, features::mediaSize));
}

WideText PaperListGetPtNamespace(const PrinterConfiguration& configuration, LONG paper) {
    const CustomPaperRecord* const custom = CustomPaperAt(configuration, paper);
    return custom ? custom->namespaceUri : ModelGetMediaSizePtNamespace(configuration.model, paper);
}

WideText PaperListGetPtName(const PrinterConfiguration& configuration, LONG paper) {
    const CustomPaperRecord* const custom = CustomPaperAt(configuration, paper);
    return custom ? custom->printSchemaName : ModelGetMediaSizePtName(configuration.model, paper);
}

// How the printer's language selects the paper: by a text of the description, else by its PCL code.
void WriteSelectionValue(const PrinterConfiguration& configuration, const SchemaElement& option, LONG paper) {
    // The text goes first even if there is a code as well. With no text and a negative code the
    // option gets no selection value.
    constexpr QName kSelection = "SelectionValue"_qim;
    const WideText text = ModelGetMediaSizeParameterText(configuration.model, paper);
    const LONG code = ConfigGetPaperPclCodeAt(configuration, paper);
    if (!text.empty())
        option.AddProperty(kSelection).SetStringValue(text);
    else if (code >= 0)
        option.AddProperty(kSelection).SetIntegerValue(code);
}

// The size is passed in apart from the paper's index, because the paper for user-defined sizes has
// none of its own and takes that of the sheet.
void WritePaper(PTDocument& document, const SchemaElement& feature, MediaFeatureKind kind, LONG paper, LONGLONG width,
                LONGLONG height) {
    const PrinterConfiguration& configuration = document.configuration();
    const SchemaElement option = document.WriteOption(
        feature, {PaperListGetPtNamespace(configuration, paper), PaperListGetPtName(configuration, paper)},
        ConfigGetPaperLabelAt(configuration, paper), !ConfigIsPaperDisabledAt(configuration, paper));

    const SizeNames& names = kind == MediaFeatureKind::page ? kPageSizeProperties : kSheetSizeProperties;
    // Converts to the unit of the ticket: 21000, the width of A4, becomes 210000 microns.
    option.AddScoredProperty(names.width).SetIntegerValue(HundredthsToMicrons(width));
    option.AddScoredProperty(names.height).SetIntegerValue(HundredthsToMicrons(height));
    WriteSelectionValue(configuration, option, paper);
}

// For papers that have a size of their own in the configuration.
void WritePaper(PTDocument& document, const SchemaElement& feature, MediaFeatureKind kind, LONG paper) {
    WritePaper(document, feature, kind, paper, ConfigGetPaperWidthAt(document.configuration(), paper),
               ConfigGetPaperHeightAt(document.configuration(), paper));
}

IntegerLimits LengthLimits(LONGLONG usual, LONGLONG shortest, LONGLONG longest) {
    return {HundredthsToMicrons(usual), HundredthsToMicrons(shortest), HundredthsToMicrons(longest), 1,
            TEXT("microns")};
}

void DefineCustomSize(PTDocument& document) {
    const PrinterConfiguration& configuration = document.configuration();
    const LONG usualWidth = ConfigGetDefaultPaperWidth(configuration);
    const LONG usualHeight = ConfigGetDefaultPaperHeight(configuration);
    // Not const, because the range is replaced below if it turns out to be unusable.
    IntegerLimits width = LengthLimits(usualWidth, ConfigGetMinCustomPaperWidth(configuration),
                                       ConfigGetMaxCustomPaperWidth(configuration));
    IntegerLimits height = LengthLimits(usualHeight, ConfigGetMinCustomPaperHeight(configuration),
                                        ConfigGetMaxCustomPaperHeight(configuration));
    // A minimum above the maximum is the sign that there is no range. One such direction is enough
    // to replace both, so that width and height come from the same source.
    if (width.minimum > width.maximum || height.minimum > height.maximum) {
        // No tray has limits, but the printer takes at least what lies between its smallest and its largest paper.
        const auto [smallest, largest] = GetPaperExtents(configuration, PaperList::measured);
        // The extents are in tenths of a millimetre and LengthLimits wants hundredths, hence the
        // factor 10. The usual size is in hundredths already.
        width = LengthLimits(usualWidth, smallest.width * 10, largest.width * 10);
        height = LengthLimits(usualHeight, smallest.length * 10, largest.length * 10);
    }
    document.WriteParameter(IntegerParameter{kCustomSizeParameters.width, IDS_PT_CUSTOM_WIDTH, width});
    document.WriteParameter(IntegerParameter{kCustomSizeParameters.height, IDS_PT_CUSTOM_HEIGHT, height});
}

// Capabilities get the definitions with their limits, a ticket gets the two values alone. The
// names have to be those to which WritePageMediaSize lets the option refer.
void WritePageMediaSizeParameters(PTDocument& document, const DevmodeHolder* holder) {
    if (!holder) return DefineCustomSize(document);
    document.AddIntegerParameterInit(kCustomSizeParameters.width,
                                     HundredthsToMicrons(DevmodeGetEffectivePaperWidth(*holder)));
    document.AddIntegerParameterInit(kCustomSizeParameters.height,
                                     HundredthsToMicrons(DevmodeGetEffectivePaperLength(*holder)));
}

// Namespace and local name both have to match, since the same local name may stand in two
// namespaces. The first match counts, and -1 means that there is none.
LONG FindPaperByName(const PrinterConfiguration& configuration, QName option) {
    for (LONG paper = 0; paper < ConfigGetPaperCount(configuration); ++paper)
        if (PaperListGetPtNamespace(configuration, paper) == option.uri &&
            PaperListGetPtName(configuration, paper) == option.local)
            return paper;
    return -1;
}

// A ticket may name a paper of the printer without its size. False, and no change, when nothing tells the size.
bool StorePaper(DevmodeHolder& holder, MediaFeatureKind kind, QName option, std::optional<LONG> width,
                std::optional<LONG> height) {
    const PrinterConfiguration& configuration = holder.configuration();
    // One missing length is enough to drop the other: with a width of 210000 and no height, both
    // are taken from the paper of that name. Zero and negative lengths count as missing.
    if (width.value_or(0) <= 0 || height.value_or(0) <= 0) {
        const LONG named = FindPaperByName(configuration, option);
        width = HundredthsToMicrons(ConfigGetPaperWidthAt(configuration, named));
        height = HundredthsToMicrons(ConfigGetPaperHeightAt(configuration, named));
        // Comes before the settings are touched, so a refused paper leaves them as they were.
        if (!*width || !*height) return false;
    }
    // The custom size has the namespace of the Print Schema but names no particular paper. It and
    // names from other namespaces are passed on as null, with only the size to go by.
    const bool isSchemaName = option.uri == uri::printSchemaKeywords && option != kCustomSize;
    // A copy that ends with a null, as c_str needs one. It has to live until DevmodeSetPaper
    // returns.
    const WideText name(option.local);
    DevmodeSetPaper(holder, kind, isSchemaName ? name.c_str() : nullptr, *width, *height);
    return true;
}

// Types and trays

void WriteMediaType(PTDocument& document, const SchemaElement& feature, LONG type) {
    const PrinterConfiguration& configuration = document.configuration();
    const DescriptionModel& model = configuration.model;
    const SchemaElement option =
        document.WriteOption(feature, {ModelGetMediaTypePtNamespace(model, type), ModelGetMediaTypePtName(model, type)},
                             ConfigGetMediaTypeOptionDisplayName(configuration, type),
                             !ConfigIsMediaTypeOptionDisabled(configuration, type));
    option.AddProperty("SelectionString"_qim).SetStringValue(ModelGetMediaTypeParameter(model, type));
}

void WriteInputBin(PTDocument& document, const SchemaElement& feature, LONG tray) {
    const PrinterConfiguration& configuration = document.configuration();
    const DescriptionModel& model = configuration.model;
    const SchemaElement option = document.WriteOption(
        feature, {ModelGetInputBinPtNamespace(model, tray), ModelGetInputBinPtName(model, tray)},
        ConfigGetInputBinOptionDisplayName(configuration, tray), !ConfigIsInputBinOptionDisabled(configuration, tray));
    const SHORT code = ConfigGetInputBinPdlCode(configuration, tray);
    // A negative code means that there is none to write.
    if (code >= 0) option.AddProperty("SelectionIndex"_qim).SetIntegerValue(code);
}

}  // namespace

// Returns true only if a paper from the list was written for given settings. WritePageMediaSize
// then knows that no custom size is needed. Without settings the result is false, so that the
// custom size can still be offered beside the listed papers.
bool WriteMediaSizeOptions(PTDocument& document, const SchemaElement& feature, MediaFeatureKind kind,
                           const DevmodeHolder* holder, LONG n) {
    const PrinterConfiguration& configuration = document.configuration();
    const Chosen chosen = ChosenFor(kind, holder, n);
    const bool isPage = kind == MediaFeatureKind::page;
    const bool isLikePages = !isPage && chosen.paper == kPagePaper;
    // Capabilities offer this choice for sheets beside the pages, while a ticket has it only if it
    // was chosen.
    if (isLikePages || (!isPage && !holder))
        document.WriteDisplayName(feature.AddOption(kLikePages), IDS_PT_SAME_PAPER_AS_PAGES);
    // The sheet has no size of its own then, so no paper may follow.
    if (isLikePages) return false;

    // The description's paper for user-defined sizes has no size: only a sheet's own size can be written with it.
    const LONG userSize = ConfigFindPaperIndexById(configuration, DMPAPER_USER);
    if (!holder) {
        for (LONG paper = 0; paper < ConfigGetPaperCount(configuration); ++paper)
            if (paper != userSize) WritePaper(document, feature, kind, paper);
        return false;
    }
    // The settings hold the id of a paper, while the configuration is asked by index. A negative
    // index means that the printer does not list it.
    const LONG paper = ConfigFindPaperIndexById(configuration, chosen.paper);
    const bool isListed = paper >= 0 && paper != userSize;
    if (isListed)
        WritePaper(document, feature, kind, paper);
    else if (!isPage && userSize >= 0 && chosen.hasSize())
        WritePaper(document, feature, kind, userSize, chosen.width, chosen.length);
    return isListed;
}

void WriteMediaTypeOptions(PTDocument& document, const SchemaElement& feature, MediaFeatureKind kind,
                           const DevmodeHolder* holder, LONG n) {
    // Settings hold a value that has to be turned into an index first. Without settings the result
    // is not used, as the loop then writes every type.
    const LONG chosen = ConfigMediaTypeValueToIndex(document.configuration(), ChosenFor(kind, holder, n).type);
    for (LONG type = 0; type < ConfigGetMediaTypeOptionCount(document.configuration()); ++type)
        if (!holder || type == chosen) WriteMediaType(document, feature, type);
}

void WriteInputBinOptions(PTDocument& document, const SchemaElement& feature, MediaFeatureKind kind,
                          const DevmodeHolder* holder, LONG n) {
    const WORD chosen = ChosenFor(kind, holder, n).bin;
    for (LONG tray = 0; tray < ConfigGetInputBinOptionCount(document.configuration()); ++tray) {
        if (!holder)
            WriteInputBin(document, feature, tray);
        else if (ConfigGetInputBinId(document.configuration(), tray) == chosen)
            return WriteInputBin(document, feature, tray);
    }
}

// Sheets beside the pages

void SheetMedium::writeSize(PTDocument& document, const SchemaElement& sheet, const DevmodeHolder* holder,
                            LONG n) const {
    // The result is of no use here, since a sheet has no custom size option: its own size goes
    // into the paper for user-defined sizes.
    WriteMediaSizeOptions(document, document.WriteSubFeature(sheet, kSheetSize, sizeText), kind, holder, n);
}

// Separate from writeSize, so that a caller can write the size without the type and the tray.
void SheetMedium::writeTypeAndTray(PTDocument& document, const SchemaElement& sheet, const DevmodeHolder* holder,
                                   LONG n) const {
    WriteMediaTypeOptions(document, document.WriteSubFeature(sheet, kSheetType, typeText), kind, holder, n);
    WriteInputBinOptions(document, document.WriteSubFeature(sheet, kSheetTray, trayText), kind, holder, n);
}

// Tells four cases apart: no paper in the ticket, the paper of the pages, a size that was stored,
// and a name for which no size was found. Only the third changes the settings, so the caller has
// to act on the others.
SheetPaper ReadSheetPaper(const SchemaElement& sheet, MediaFeatureKind kind, DevmodeHolder& holder) {
    const SelectedOption paper = sheet.FindSelectedOption(kSheetSize);
    if (!paper) return SheetPaper::unnamed;
    if (paper.name == kLikePages) return SheetPaper::likePages;
    const auto width = paper.option.GetScoredPropertyInteger(kSheetSizeProperties.width);
    const auto height = paper.option.GetScoredPropertyInteger(kSheetSizeProperties.height);
    return StorePaper(holder, kind, paper.name, width, height) ? SheetPaper::ownSize : SheetPaper::sizeMissing;
}

// Empty if the ticket does not name a type, so that the caller can tell this from the result of a
// search. The value is returned and not stored, as the field depends on the kind of sheet.
std::optional<SHORT> ReadSheetMediaType(const PTDocument& document, const SchemaElement& sheet) {
    const QName type = sheet.FindSelectedOption(kSheetType).name;
    if (!type) return std::nullopt;
    return ConfigFindMediaTypeByPtName(document.configuration(), type);
}

// Works as ReadSheetMediaType does, for the tray.
std::optional<SHORT> ReadSheetInputBin(const PTDocument& document, const SchemaElement& sheet) {
    const QName tray = sheet.FindSelectedOption(kSheetTray).name;
    if (!tray) return std::nullopt;
    return static_cast<SHORT>(ConfigFindInputBinByPtName(document.configuration(), tray));
}

// The pages

void WritePageMediaSize(PTDocument& document, const DevmodeHolder* holder) {
    const PrinterConfiguration& configuration = document.configuration();
    if (!HasField(holder, DM_PAPERSIZE) && !DevmodeHasTargetPaper(*holder)) return;
    // Tested before WriteFeature, so that a printer without papers gets no empty feature.
    if (ConfigGetPaperCount(configuration) == 0) return;
    const SchemaElement feature = document.WriteFeature(kPageSize, ConfigGetMediaSizeFeatureLabel(configuration));
    const bool isListed = WriteMediaSizeOptions(document, feature, MediaFeatureKind::page, holder);
    // Without settings the test for a size does not apply, and the custom size depends on the
    // printer's support alone.
    const bool hasSize = !holder || ChosenFor(MediaFeatureKind::page, holder, 0).hasSize();
    if (isListed || !hasSize || !ConfigSupportsCustomMediaSize(configuration)) return;
    const SchemaElement custom = document.WriteOption(feature, kCustomSize);
    // The option refers to the two parameters that the last call writes. Without that call the
    // references would lead nowhere.
    custom.AddScoredParameter(kPageSizeProperties.width, kCustomSizeParameters.width);
    custom.AddScoredParameter(kPageSizeProperties.height, kCustomSizeParameters.height);
    WritePageMediaSizeParameters(document, holder);
}

void ReadPageMediaSize(PTDocument& document, DevmodeHolder& holder) {
    const SelectedOption paper = document.root().FindSelectedOption(kPageSize);
    if (!paper) return;
    // A listed paper has its size in the option, a custom size refers to parameters. The option is
    // asked first, and a 0 found there is kept, for StorePaper to treat as missing.
    const auto length = [&](QName property) {
        const auto given = paper.option.GetScoredPropertyInteger(property);
        return given ? given : paper.option.GetReferencedIntegerParameter(property);
    };
    StorePaper(holder, MediaFeatureKind::page, paper.name, length(kPageSizeProperties.width),
               length(kPageSizeProperties.height));
}

void WritePageMediaType(PTDocument& document, const DevmodeHolder* holder) {
    const PrinterConfiguration& configuration = document.configuration();
    if (ConfigGetMediaTypeOptionCount(configuration) == 0) return;
    const SchemaElement feature = document.WriteFeature(kPageType, ConfigGetMediaTypeFeatureLabel(configuration));
    WriteMediaTypeOptions(document, feature, MediaFeatureKind::page, holder);
}

void ReadPageMediaType(PTDocument& document, DevmodeHolder& holder) {
    // An empty name means that the ticket selects no type, and the field keeps its value.
    if (const QName type = document.GetSelectedOption(kPageType))
        holder.devmode.priv.sMediaTypeIndex = ConfigFindMediaTypeByPtName(document.configuration(), type);
}

void WritePageMediaColor(PTDocument& document, const DevmodeHolder* holder) {
    const PrinterConfiguration& configuration = document.configuration();
    const DescriptionModel& model = configuration.model;
    const LONG count = MediaColorQueries::optionCount(configuration);
    if (count == 0) return;
    const SchemaElement feature = document.WriteFeature(kPageColor, ConfigGetMediaColorFeatureLabel(configuration));
    for (LONG color = 0; color < count; ++color) {
        // With settings, only the colour whose index they hold is written. An index outside the
        // list gives a feature without an option.
        if (holder && color != holder->devmode.priv.extension.sMediaColor) continue;
        document.WriteOption(feature,
                             {ModelGetMediaColorPtNamespace(model, color), ModelGetMediaColorPtName(model, color)},
                             ConfigGetMediaColorOptionLabel(configuration, color),
                             !MediaColorQueries::isOptionDisabled(configuration, color));
    }
}

void ReadPageMediaColor(PTDocument& document, DevmodeHolder& holder) {
    if (const QName color = document.GetSelectedOption(kPageColor)) {
        holder.devmode.priv.extension.sMediaColor =
            static_cast<SHORT>(ConfigFindMediaColorByPtName(document.configuration(), color));
    }
}

void WritePageInputBin(PTDocument& document, const DevmodeHolder* holder) {
    const PrinterConfiguration& configuration = document.configuration();
    // A tray is written only if the settings have DM_DEFAULTSOURCE set and the printer has trays
    // to choose from.
    if (!HasField(holder, DM_DEFAULTSOURCE) || ConfigGetInputBinOptionCount(configuration) == 0) return;
    const SchemaElement feature = document.WriteFeature(kPageTray, ConfigGetInputBinFeatureLabel(configuration));
    WriteInputBinOptions(document, feature, MediaFeatureKind::page, holder);
}

void ReadInputBin(PTDocument& document, DevmodeHolder& holder) {
    // The tray may be given for the job, the document or the page. Whichever is found, it goes
    // into the one public field.
    if (const QName tray = document.GetSelectedOption({"JobInputBin"_psk, "DocumentInputBin"_psk, kPageTray}))
        holder.devmode.pub.dmDefaultSource = ConfigFindInputBinByPtName(document.configuration(), tray);
}
