// Features and their options: papers, trays, media, colour, finishing.
#include <algorithm>

#include "config/model/bin_ids.h"
#include "config/model/paper_table.h"
#include "config/updf/updf_keywords.h"
#include "config/updf/updf_parse.h"

using enum UpdfNamespace;

namespace {

bool HasKeyword(const OptionRecord& option, WideView keyword) { return ViewOf(option.keyword) == keyword; }

// Papers. Their ids are DEVMODE paper codes: those of the paper table, 256 for the user's own size, 512 and more for
// papers that the printer has a number for, and 511 downwards for all others, in the order in which the description
// lists them. Stored DEVMODEs hold these ids: in a description that is in use, a paper without a number is added after
// the others and never taken out, or the papers behind it change their names.

bool IsCustom(const OptionRecord& option) { return HasKeyword(option, TEXT("custom")); }

void TakeUnnamedPaperId(UpdfParse& in) {
    constexpr LONG kFirst = 511, kLast = 257;
    if (in.unnamedPapers <= kFirst - kLast)
        in.option->paper.paperId = static_cast<SHORT>(kFirst - in.unnamedPapers++);
    else
        in.option.reset();  // no id is left
}

void ReadPaperSize(OptionRecord& option) {
    auto& paper = option.paper;
    paper.paperId = PaperTableFindBySelfDescribingName(option.keyword);
    paper.pclCode = -1;
    if (paper.paperId != DMPAPER_USER) {
        const PaperTableRow& row = PaperTable[paper.paperId];
        paper.width = row.width * 10;
        paper.height = row.height * 10;
        paper.metric = row.metric;
        paper.envelope = row.envelope;
    } else {
        const KeywordSize size = ParseSizeKeyword(ViewOf(option.keyword));
        paper.width = size.width;
        paper.height = size.height;
        paper.metric = size.metric;
    }
}

void ReadPclCode(OptionRecord& option, WideView outputLanguage) {
    constexpr struct {
        WideView outputLanguage;
        SHORT PaperTableRow::*code;
    } kCodes[] = {
        {TEXT("application/vnd.hp-PCL6"), &PaperTableRow::pclXlCode},
        {TEXT("image/vnd.hp-PCL6"), &PaperTableRow::pclXlCode},
        {TEXT("application/vnd.hp-PCL"), &PaperTableRow::pcl5Code},
        {TEXT("image/vnd.hp-PCL5"), &PaperTableRow::pcl5Code},
    };
    for (const auto& row : kCodes) {
        if (row.outputLanguage == outputLanguage) option.paper.pclCode = PaperTable[option.paper.paperId].*row.code;
    }
}

void BeginPaper(UpdfParse& in) {
    OptionRecord& option = *in.option;
    const WCHAR* margins = in.value(TEXT("HardwareMargins"));
    const WCHAR* landscape = in.value(TEXT("HardwareMarginsLandscape"));
    option.paper.margins = ParseMarginsKeyword(ViewOf(margins));
    option.paper.landscapeMargins = landscape ? ParseMarginsKeyword(landscape) : option.paper.margins;
    ReadPaperSize(option);
    if (option.paper.paperId != DMPAPER_USER) ReadPclCode(option, ViewOf(in.model.outputLanguage));
}

// The printer's own number, when its parameter is one, also tells unknown papers apart.
void EndPaper(UpdfParse& in) {
    OptionRecord& option = *in.option;
    WideView parameter = ViewOf(option.parameterValue);
    const auto code = static_cast<SHORT>(TakeNumber(parameter).value_or(-1));
    if (code >= 0 && parameter.empty()) option.paper.pclCode = code;

    if (option.paper.paperId != DMPAPER_USER || IsCustom(option)) return;
    if (option.parameterValue && option.paper.pclCode != -1)
        option.paper.paperId = static_cast<SHORT>(option.paper.pclCode + 512);
    else
        TakeUnnamedPaperId(in);
}

void BeginDerivedPaper(UpdfParse& in) {
    OptionRecord& option = *in.option;
    option.paper.customSizeRecord = true;
    option.paper.defaultMediaSize = in.text(TEXT("DefaultMediaSize"));
    ReadPaperSize(option);
    if (option.paper.paperId == DMPAPER_USER) TakeUnnamedPaperId(in);
}

// Trays. Their ids are DEVMODE bin codes.

void BeginTray(UpdfParse& in) {
    auto& tray = in.option->tray;
    const KeywordSize minimum = ParseSizeKeyword(ViewOf(in.value(TEXT("CustomSizeMinimumSize"))));
    const KeywordSize maximum = ParseSizeKeyword(ViewOf(in.value(TEXT("CustomSizeMaximumSize"))));
    tray = {0, minimum.width, minimum.height, maximum.width, maximum.height};
}

WORD BinId(const OptionRecord& option, size_t position) {
    if (option.customCommand) return static_cast<WORD>(255 - position);
    if (option.parameterValue) return static_cast<WORD>(256 + ParseUnsigned(option.parameterValue));
    constexpr struct {
        WideView keyword;
        WORD binId;
    } kBins[] = {
        {TEXT("auto-select"), DMBIN_AUTO},  {TEXT("device-setting"), kTrayByMedium},
        {TEXT("top"), DMBIN_UPPER},         {TEXT("middle"), DMBIN_MIDDLE},
        {TEXT("bottom"), DMBIN_LOWER},      {TEXT("large-capacity"), DMBIN_LARGECAPACITY},
        {TEXT("envelope"), DMBIN_ENVELOPE}, {TEXT("manual"), DMBIN_MANUAL},
    };
    for (const auto& row : kBins) {
        if (HasKeyword(option, row.keyword)) return row.binId;
    }
    return DMBIN_AUTO;
}

void EndTray(UpdfParse& in) { in.option->tray.binId = BinId(*in.option, in.feature->options.size()); }

// Memory and resolution

void ReadMemory(UpdfParse& in) {
    in.option->memory.size = ParseMemoryKeyword(ViewOf(in.option->keyword));
    in.option->memory.available = ParseMemoryKeyword(ViewOf(in.value(TEXT("AvailableMemory"))));
}

void ReadResolution(UpdfParse& in) {
    const DotsPerInch dpi = ParseResolutionKeyword(ViewOf(in.option->keyword));
    in.option->resolution = {dpi.horizontal, dpi.vertical, std::min(dpi.horizontal, dpi.vertical)};
}

void ReadWindowsResolution(UpdfParse& in) {
    auto& resolution = in.option->resolution;
    resolution.windows = in.integer(TEXT("value"));
    if (resolution.windows == 0) resolution.windows = std::min(resolution.horizontal, resolution.vertical);
}

// Values that the user types in. Such an option has no keyword and no text of its own.

void BeginVariable(OptionRecord& option) {
    option.variable = true;
    option.keyword = option.stringId = nullptr;
}

void ReadRange(UpdfParse& in) {
    BeginVariable(*in.option);
    in.option->range.minimum = in.integer(TEXT("Minimum"));
    in.option->range.step = in.integer(TEXT("Step"));
    in.option->range.maximum = in.integer(TEXT("Maximum"));
}

void ReadTextRange(UpdfParse& in) {
    BeginVariable(*in.option);
    in.option->range.maximumLength = in.integer(TEXT("MaximumLength"));
}

// What options send to the printer

void ReadParameter(UpdfParse& in) {
    if (in.option->parameterId) return;
    in.option->parameterId = in.text(TEXT("ID"));
    in.option->parameterValue = in.text(TEXT("Value"));
}

// A value that the user types in stands in the feature's first option and takes the feature's commands.
void ReadPjlCommand(UpdfParse& in) {
    std::vector<OptionRecord>& options = in.feature->options;
    if (!options.empty() && options.front().variable)
        in.append(options.front().pjlCommands, TEXT("value"));
    else if (in.option)
        in.append(in.option->pjlCommands, TEXT("value"));
}

// Colour correction

void ReadColorCorrectionSetting(UpdfParse& in) {
    if (HasKeyword(*in.option, TEXT("custom")) || HasKeyword(*in.option, TEXT("auto-select")))
        in.option->presets.push_back({in.text(TEXT("ObjectFeatureID")), in.text(TEXT("ObjectFeatureSetting"))});
}

void ReadColorCorrectionCommand(UpdfParse& in) {
    const WCHAR* type = in.value(TEXT("type"));
    const WCHAR* value = in.value(TEXT("value"));
    if (!type || !value) return;

    std::vector<BYTE>& commands = in.model.colorCorrectionCommands;
    auto& range = in.option->command;
    if (range.offset == 0 && range.length == 0) range.offset = static_cast<DWORD>(commands.size());
    const WideView qualifiedType = type;
    if (qualifiedType.substr(qualifiedType.find(':') + 1) != TEXT("string")) return;
    const std::string bytes = ParseCommand(value);
    commands.insert(commands.end(), bytes.begin(), bytes.end());
    range.length += static_cast<DWORD>(bytes.size());
}

// Features of which a printer has several, one after the other

void CountFeature(const UpdfParse& in, FeatureRun& run) {
    if (run.count++ == 0) run.first = static_cast<LONG>(in.model.features.size());
}

void EndObjectColorCorrection(UpdfParse& in) {
    constexpr struct {
        WideView object;
        LONG DescriptionModel::*count;
    } kObjects[] = {
        {TEXT("Text"), &DescriptionModel::textObjects},
        {TEXT("Image"), &DescriptionModel::imageObjects},
        {TEXT("Graphics"), &DescriptionModel::graphicsObjects},
        {TEXT("General"), &DescriptionModel::generalObjects},
    };
    for (const auto& row : kObjects) {
        if (row.object == ViewOf(in.feature->object)) ++(in.model.*row.count);
    }
    CountFeature(in, in.model.objectColorCorrections);
}

void ReadManualDuplex(UpdfParse& in) {
    auto& duplex = in.feature->manualDuplex;
    in.readFlag(duplex.backRotate, TEXT("BackRotate"));
    in.readFlag(duplex.backReverseOrder, TEXT("BackReverseOrder"));
    in.readFlag(duplex.bothReverseOrder, TEXT("BothReverseOrder"));
    duplex.backSource = in.text(TEXT("ManualBackSource"));
}

// The tables

using Handler = UpdfElement::Handler;

constexpr UpdfElement Feature(UpdfNamespace vocabulary, WideView name, Handler begin = nullptr, Handler end = nullptr) {
    return {vocabulary, name, begin, end, UpdfRecord::none, UpdfRecord::feature};
}
constexpr UpdfElement Option(UpdfNamespace vocabulary, WideView name, Handler begin = nullptr, Handler end = nullptr) {
    return {vocabulary, name, begin, end, UpdfRecord::feature, UpdfRecord::option};
}
constexpr UpdfElement InFeature(UpdfNamespace vocabulary, WideView name, Handler begin) {
    return {vocabulary, name, begin, nullptr, UpdfRecord::feature};
}
constexpr UpdfElement InOption(UpdfNamespace vocabulary, WideView name, Handler begin) {
    return {vocabulary, name, begin, nullptr, UpdfRecord::option};
}

constexpr UpdfElement kCopiesElements[] = {
    {updf, TEXT("VariableValue"), [](UpdfParse& in) { in.model.maximumCopies = in.integer(TEXT("Maximum")); }},
};
constexpr UpdfSection kCopies(kCopiesElements);

constexpr UpdfElement kElements[] = {
    {.vocabulary = updf, .name = TEXT("Copies"), .content = &kCopies},

    // The device
    Feature(updf, TEXT("RAM")),
    Option(updf, TEXT("RAMRecord"), ReadMemory),
    Feature(updf, TEXT("PrinterResolution")),
    Option(updf, TEXT("PrinterResolutionRecord"), ReadResolution),
    InOption(qim, TEXT("WindowsResolution"), ReadWindowsResolution),
    Feature(updf, TEXT("Color")),
    Option(updf, TEXT("ColorRecord")),
    InOption(updf, TEXT("RGBColor"), [](UpdfParse& in) { ++in.option->rgbColorCount; }),

    // Media
    Feature(updf, TEXT("MediaSize")),
    Option(updf, TEXT("MediaSizeRecord"), BeginPaper, EndPaper),
    Option(updf, TEXT("CustomMediaSizeRecord"), BeginDerivedPaper),
    Option(qim, TEXT("CustomMediaSizeRecord"), BeginDerivedPaper),
    Feature(updf, TEXT("MediaInputTrayCheck")),
    Option(updf, TEXT("MediaInputTrayCheckRecord"), BeginTray, EndTray),
    Feature(updf, TEXT("MediaType")),
    Option(updf, TEXT("MediaTypeRecord")),
    Feature(updf, TEXT("MediaColor")),
    Option(updf, TEXT("MediaColorRecord")),
    Feature(updf, TEXT("MediaFrontCoating")),
    Option(updf, TEXT("MediaFrontCoatingRecord")),
    Feature(updf, TEXT("MediaBackCoating")),
    Option(updf, TEXT("MediaBackCoatingRecord")),
    Feature(updf, TEXT("MediaWeightMetric")),
    Option(updf, TEXT("MediaWeightMetricRecord")),
    Feature(updf, TEXT("MediaPageRotation")),
    Option(updf, TEXT("MediaPageRotationRecord")),
    Feature(updf, TEXT("OutputBin")),
    Option(updf, TEXT("OutputBinRecord")),

    // Sheets and pages
    Feature(updf, TEXT("Sides")),
    Option(updf, TEXT("SidesRecord")),
    Feature(updf, TEXT("Collation")),
    Option(updf, TEXT("CollationRecord")),
    Feature(updf, TEXT("OrientationRequested")),
    Option(updf, TEXT("OrientationRequestedRecord")),
    Feature(updf, TEXT("PageOrderReceived")),
    Option(updf, TEXT("PageOrderReceivedRecord")),
    Feature(updf, TEXT("NumberUp")),
    Option(updf, TEXT("NumberUpRecord")),
    Feature(updf, TEXT("NumberUpBorder")),
    Option(updf, TEXT("NumberUpBorderRecord")),
    Feature(updf, TEXT("PresentationDirectionNumberUp")),
    Option(updf, TEXT("PresentationDirectionNumberUpRecord")),
    Feature(updf, TEXT("ScalingType")),
    Option(updf, TEXT("ScalingTypeRecord")),
    Feature(updf, TEXT("ScalingPercentage")),
    Feature(qim, TEXT("DeviceCollation"),
            [](UpdfParse& in) { in.feature->pjlVariable = in.text(TEXT("PJLVariable")); }),
    Option(qim, TEXT("DeviceCollationRecord")),
    Feature(qim, TEXT("ManualDuplex"), ReadManualDuplex),
    Option(qim, TEXT("ManualDuplexRecord")),
    {qim, TEXT("MaxSignaturePages"), [](UpdfParse& in) { in.model.maximumSignaturePages = in.integer(TEXT("value")); }},

    // Finishing
    Feature(updf, TEXT("FinishingBaling")),
    Option(updf, TEXT("FinishingBalingRecord")),
    Feature(updf, TEXT("FinishingBinding")),
    Option(updf, TEXT("FinishingBindingRecord")),
    Feature(updf, TEXT("FinishingBooklet")),
    Option(updf, TEXT("FinishingBookletRecord")),
    Feature(updf, TEXT("FinishingBookletBinding")),
    Option(updf, TEXT("FinishingBookletBindingRecord")),
    Feature(updf, TEXT("FinishingCover")),
    Option(updf, TEXT("FinishingCoverRecord")),
    Feature(updf, TEXT("FinishingFolding")),
    Option(updf, TEXT("FinishingFoldingRecord")),
    Feature(updf, TEXT("FinishingJogging")),
    Option(updf, TEXT("FinishingJoggingRecord")),
    Feature(updf, TEXT("FinishingPunching")),
    Option(updf, TEXT("FinishingPunchingRecord")),
    Feature(updf, TEXT("FinishingStapling")),
    Option(updf, TEXT("FinishingStaplingRecord")),
    Feature(updf, TEXT("FinishingStitching")),
    Option(updf, TEXT("FinishingStitchingRecord")),
    Feature(updf, TEXT("FinishingTrimming")),
    Option(updf, TEXT("FinishingTrimmingRecord")),
    Feature(updf, TEXT("FinishingDetailPosition")),
    Option(updf, TEXT("FinishingDetailPositionRecord")),
    Feature(updf, TEXT("FinishingDetailReferenceEdge")),
    Option(updf, TEXT("FinishingDetailReferenceEdgeRecord")),
    Feature(updf, TEXT("FinishingDetailType")),
    Option(updf, TEXT("FinishingDetailTypeRecord")),
    Feature(updf, TEXT("FinishingDetailCount")),
    Option(updf, TEXT("FinishingDetailCountRecord")),
    Feature(updf, TEXT("FinishingDetailAngle")),
    Option(updf, TEXT("FinishingDetailAngleRecord")),

    // Colour correction, for the whole page and for the kinds of objects on it
    Feature(qim, TEXT("ColorCorrection")),
    Option(qim, TEXT("ColorCorrectionRecord")),
    InOption(qim, TEXT("ColorCorrectionSetting"), ReadColorCorrectionSetting),
    Feature(
        qim, TEXT("ObjectColorCorrection"), [](UpdfParse& in) { in.feature->object = in.text(TEXT("Object")); },
        EndObjectColorCorrection),
    Option(qim, TEXT("ObjectColorCorrectionRecord")),
    InOption(qim, TEXT("ColorCorrectionCommand"), ReadColorCorrectionCommand),
    Feature(qim, TEXT("PhotoPrintingIntent")),
    Option(qim, TEXT("PhotoPrintingIntentRecord")),
    Feature(qim, TEXT("RenderingIntent")),
    Option(qim, TEXT("RenderingIntentRecord")),

    // What only this printer has
    Feature(updf, TEXT("GenericFeature"), nullptr, [](UpdfParse& in) { CountFeature(in, in.model.genericFeatures); }),
    Option(updf, TEXT("GenericFeatureRecord")),
    Option(updf, TEXT("VariableValue"), ReadRange),
    Option(updf, TEXT("VariableStringValue"), ReadTextRange),

    // Names in print tickets, and what is sent to the printer and to the render module
    InFeature(qim, TEXT("PrintTicketFeatureName"),
              [](UpdfParse& in) { in.feature->printTicketFeatureName = in.text(TEXT("name")); }),
    InOption(qim, TEXT("PrintTicketOptionName"),
             [](UpdfParse& in) { in.option->printTicketOptionName = in.text(TEXT("name")); }),
    InOption(updf, TEXT("Parameter"), ReadParameter),
    InFeature(qim, TEXT("PJLCommand"), ReadPjlCommand),
    InOption(qim, TEXT("ZQMData"), [](UpdfParse& in) { in.append(in.option->zqmData, TEXT("value")); }),
    InOption(qim, TEXT("CustomCommand"), [](UpdfParse& in) { in.option->customCommand = in.text(TEXT("value")); }),
};

}  // namespace

constinit const UpdfSection UpdfParse::featureElements(kElements);
