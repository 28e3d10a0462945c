#include "config/config_papers.h"

#include "config/model/model_queries.h"
#include "config/settings_lists.h"
#include "ids/strings.h"
#include "pal/lengths.h"

namespace {

// What a paper is, whoever defines it. Left as it is, the result for a paper that there isn't.
struct Paper {
    LONG id = -1;
    DWORD width = 0, height = 0;
    bool metric = false, envelope = false, disabled = false;
    LONG pclCode = -1;
};

Paper PaperOf(const OptionRecord* option) {
    if (!option) return {};
    const auto& paper = option->paper;
    return {static_cast<WORD>(paper.paperId),
            paper.width,
            paper.height,
            paper.metric,
            paper.envelope,
            !option->offered,
            paper.pclCode};
}

LONG OptionCount(const PrinterConfiguration& configuration) {
    return ModelGetOptionCount(configuration.model, features::mediaSize);
}

const CustomPaperRecord* CustomPaperAt(const PrinterConfiguration& configuration, LONG paper) {
    return paper < 0 ? nullptr : EntryAt(configuration.customPapers, paper - OptionCount(configuration));
}

Paper PaperAt(const PrinterConfiguration& configuration, LONG paper) {
    if (const CustomPaperRecord* custom = CustomPaperAt(configuration, paper))
        return {.id = custom->paperId, .width = custom->width, .height = custom->height, .metric = custom->metric};
    if (paper < 0 || paper >= OptionCount(configuration)) return {};
    return PaperOf(&ModelGetOption(configuration.model, features::mediaSize, paper));
}

Paper StandardPaperAt(const PrinterConfiguration& configuration, LONG standard) {
    return PaperOf(ModelGetStandardMediaSize(configuration.model, standard));
}

LONG FindOption(const PrinterConfiguration& configuration, WORD paperId) {
    for (LONG option = 0; option < OptionCount(configuration); ++option)
        if (PaperAt(configuration, option).id == paperId) return option;
    return -1;
}

bool IsLandscape(SHORT orientation) { return orientation == DMORIENT_LANDSCAPE; }

const CustomSizeEntry* UserSizeAt(const PrinterConfiguration& configuration, LONG size) {
    return EntryAt(configuration.userSizes, size);
}

// The one that a new custom size starts from.
Paper LocalePaper(const PrinterConfiguration& configuration) {
    return StandardPaperAt(configuration, ConfigFindMediaSizeByPaperId(configuration, LocaleGetDefaultPaperSize()));
}

}  // namespace

LONG ConfigGetPaperCount(const PrinterConfiguration& configuration) {
    return OptionCount(configuration) + static_cast<LONG>(configuration.customPapers.size());
}

WideText ConfigGetPaperLabelAt(const PrinterConfiguration& configuration, LONG paper) {
    if (const CustomPaperRecord* custom = CustomPaperAt(configuration, paper)) return custom->displayName;
    return ConfigGetDisplayText(configuration,
                                ModelGetOptionDisplayNameOrEmpty(configuration.model, features::mediaSize, paper));
}

bool ConfigIsPaperDisabledAt(const PrinterConfiguration& configuration, LONG paper) {
    return PaperAt(configuration, paper).disabled;
}
LONG ConfigGetPaperIdAt(const PrinterConfiguration& configuration, LONG paper) {
    return PaperAt(configuration, paper).id;
}
DWORD ConfigGetPaperWidthAt(const PrinterConfiguration& configuration, LONG paper) {
    return PaperAt(configuration, paper).width;
}
DWORD ConfigGetPaperHeightAt(const PrinterConfiguration& configuration, LONG paper) {
    return PaperAt(configuration, paper).height;
}
bool ConfigIsPaperMetricAt(const PrinterConfiguration& configuration, LONG paper) {
    return PaperAt(configuration, paper).metric;
}
bool ConfigIsPaperEnvelopeAt(const PrinterConfiguration& configuration, LONG paper) {
    return PaperAt(configuration, paper).envelope;
}
LONG ConfigGetPaperPclCodeAt(const PrinterConfiguration& configuration, LONG paper) {
    return PaperAt(configuration, paper).pclCode;
}

std::string ConfigCopyPaperPdlStringAt(const PrinterConfiguration& configuration, LONG paper) {
    return ToAnsi(ModelGetMediaSizeParameterText(configuration.model, paper));
}

bool ConfigIsValidPaperIndex(const PrinterConfiguration& configuration, LONG paper) {
    return paper >= 1 && paper < ConfigGetPaperCount(configuration);
}

LONG ConfigFindPaperIndexById(const PrinterConfiguration& configuration, WORD paperId) {
    for (LONG paper = 0; paper < ConfigGetPaperCount(configuration); ++paper)
        if (PaperAt(configuration, paper).id == paperId) return paper;
    return -1;
}

WideText ConfigGetPaperDisplayName(const PrinterConfiguration& configuration, WORD paperId) {
    const LONG paper = ConfigFindPaperIndexById(configuration, paperId);
    if (const CustomPaperRecord* custom = CustomPaperAt(configuration, paper)) return custom->displayName;
    return ModelGetOptionDisplayNameOrEmpty(configuration.model, features::mediaSize, paper).text;
}

Margins ConfigGetPaperMargins(const PrinterConfiguration& configuration, WORD paperId, SHORT orientation) {
    const LONG standard = ConfigFindMediaSizeByPaperId(configuration, paperId);
    return standard >= 0 ? ConfigGetStandardMediaSizeMargins(configuration, standard, orientation)
                         : ConfigGetCustomMediaSizeMargins(configuration, orientation);
}

WORD ConfigFindPaperIdBySize(const PrinterConfiguration& configuration, DWORD width, DWORD height) {
    return configuration.customPapers.empty() ? WORD{DMPAPER_USER}
                                              : ConfigFindListedPaperIdBySize(configuration, width, height);
}

WORD ConfigFindListedPaperIdBySize(const PrinterConfiguration& configuration, DWORD width, DWORD height) {
    for (LONG index = 0; index < ConfigGetPaperCount(configuration); ++index) {
        const Paper paper = PaperAt(configuration, index);
        if (std::cmp_equal(InTenths(paper.width), width) && std::cmp_equal(InTenths(paper.height), height))
            return static_cast<WORD>(paper.id);
    }
    return DMPAPER_USER;
}

LONG ConfigGetStandardPaperCount(const PrinterConfiguration& configuration) {
    return ModelGetStandardMediaSizeCount(configuration.model);
}

WideText ConfigGetStandardPaperLabel(const PrinterConfiguration& configuration, LONG standard) {
    return ConfigGetDisplayText(configuration, ModelGetStandardMediaSizeDisplayName(configuration.model, standard));
}

bool ConfigIsStandardPaperDisabled(const PrinterConfiguration& configuration, LONG standard) {
    return StandardPaperAt(configuration, standard).disabled;
}
LONG ConfigGetStandardPaperId(const PrinterConfiguration& configuration, LONG standard) {
    return StandardPaperAt(configuration, standard).id;
}
DWORD ConfigGetStandardPaperWidth(const PrinterConfiguration& configuration, LONG standard) {
    return StandardPaperAt(configuration, standard).width;
}
DWORD ConfigGetStandardPaperHeight(const PrinterConfiguration& configuration, LONG standard) {
    return StandardPaperAt(configuration, standard).height;
}
bool ConfigIsStandardPaperMetric(const PrinterConfiguration& configuration, LONG standard) {
    return StandardPaperAt(configuration, standard).metric;
}
bool ConfigIsMediaSizeEnvelope(const PrinterConfiguration& configuration, LONG standard) {
    return StandardPaperAt(configuration, standard).envelope;
}
LONG ConfigGetStandardPaperPclCode(const PrinterConfiguration& configuration, LONG standard) {
    return StandardPaperAt(configuration, standard).pclCode;
}

std::string ConfigCopyStandardPaperPdlString(const PrinterConfiguration& configuration, LONG standard) {
    return ToAnsi(ModelGetStandardMediaSizeParameterText(configuration.model, standard));
}

Margins ConfigGetStandardMediaSizeMargins(const PrinterConfiguration& configuration, LONG standard, SHORT orientation) {
    return ModelGetStandardMediaSizeMargins(configuration.model, standard, IsLandscape(orientation));
}

LONG ConfigGetMediaSizeOptionIndex(const PrinterConfiguration& configuration, LONG standard) {
    return ModelGetMediaSizeIndexOfStandard(configuration.model, standard);
}

LONG ConfigFindMediaSizeByPaperId(const PrinterConfiguration& configuration, WORD paperId) {
    // Stored settings hold ids of custom papers that are gone; the range leaves room for them.
    const size_t customEnd = 511 + configuration.userSizes.size();
    if (paperId >= kFirstCustomPaperId && paperId < customEnd) return -1;
    const LONG standard = ModelFindStandardMediaSizeById(configuration.model, paperId);
    return standard >= 0 ? standard : ModelFindStandardMediaSizeById(configuration.model, DMPAPER_USER);
}

LONG ConfigGetMediaSizeStandardIndex(const PrinterConfiguration& configuration, LONG option) {
    return ModelGetStandardIndexOfMediaSize(configuration.model, option);
}

bool ConfigMediaSizeHasDefaultSize(const PrinterConfiguration& configuration, LONG option) {
    return ModelMediaSizeHasDefaultSize(configuration.model, option);
}

LONG ConfigGetMediaSizeDefaultPaperId(const PrinterConfiguration& configuration, LONG option) {
    return static_cast<WORD>(ModelGetMediaSizeDefaultPaperId(configuration.model, option));
}

bool ConfigIsCustomSizeWithDefault(const PrinterConfiguration& configuration, WORD paperId) {
    return ConfigMediaSizeHasDefaultSize(configuration, FindOption(configuration, paperId));
}

LONG ConfigGetCustomSizeDefaultPaperId(const PrinterConfiguration& configuration, WORD paperId) {
    return ConfigGetMediaSizeDefaultPaperId(configuration, FindOption(configuration, paperId));
}

LONG ConfigFindStandardIndexForPaperId(const PrinterConfiguration& configuration, WORD paperId) {
    const LONG option = FindOption(configuration, paperId);
    return ConfigMediaSizeHasDefaultSize(configuration, option) ? ConfigGetMediaSizeStandardIndex(configuration, option)
                                                                : -1;
}

std::string ConfigCopyMediaSizeCommandLines(const PrinterConfiguration& configuration, LONG option) {
    return ModelGetOptionPjlCommands(configuration.model, features::mediaSize, option);
}

Margins ConfigGetMediaSizeMargins(const PrinterConfiguration& configuration, LONG option, SHORT orientation) {
    if (option >= OptionCount(configuration)) return ConfigGetCustomMediaSizeMargins(configuration, orientation);
    return ModelGetMediaSizeMargins(configuration.model, option, IsLandscape(orientation));
}

WideText ConfigGetMediaSizeFeatureLabel(const PrinterConfiguration& configuration) {
    return ConfigGetDisplayText(configuration, ModelGetFeatureDisplayName(configuration.model, features::mediaSize),
                                IDS_FEATURE_PAPER_SIZE);
}

DWORD ConfigGetDefaultPaperWidth(const PrinterConfiguration& configuration) {
    const LONG option = FindOption(configuration, LocaleGetDefaultPaperSize());
    return option >= 0 ? ConfigGetPaperWidthAt(configuration, option) : 21000;
}

DWORD ConfigGetDefaultPaperHeight(const PrinterConfiguration& configuration) {
    const LONG option = FindOption(configuration, LocaleGetDefaultPaperSize());
    return option >= 0 ? ConfigGetPaperHeightAt(configuration, option) : 29700;
}

bool ConfigSupportsCustomMediaSize(const PrinterConfiguration& configuration) {
    return ModelSupportsCustomMediaSize(configuration.model);
}
Margins ConfigGetCustomMediaSizeMargins(const PrinterConfiguration& configuration, SHORT orientation) {
    return ModelGetCustomMediaSizeMargins(configuration.model, IsLandscape(orientation));
}
LONG ConfigGetMinCustomPaperWidth(const PrinterConfiguration& configuration) {
    return ModelGetMinCustomPaperWidth(configuration.model);
}
LONG ConfigGetMinCustomPaperHeight(const PrinterConfiguration& configuration) {
    return ModelGetMinCustomPaperHeight(configuration.model);
}
LONG ConfigGetMaxCustomPaperWidth(const PrinterConfiguration& configuration) {
    return ModelGetMaxCustomPaperWidth(configuration.model);
}
LONG ConfigGetMaxCustomPaperHeight(const PrinterConfiguration& configuration) {
    return ModelGetMaxCustomPaperHeight(configuration.model);
}

LONG ConfigGetUserCustomSizeCount(const PrinterConfiguration& configuration) {
    return static_cast<LONG>(configuration.userSizes.size());
}

WideText ConfigGetUserCustomSizeName(const PrinterConfiguration& configuration, LONG size) {
    const CustomSizeEntry* const entry = UserSizeAt(configuration, size);
    return entry ? WideText(FieldText(entry->name)) : WideText();
}

WideText ConfigFormatUserCustomSizeLabel(const PrinterConfiguration& configuration, LONG size) {
    const CustomSizeEntry* const entry = UserSizeAt(configuration, size);
    if (!entry || !configuration.resources) return {};
    const WideText unit =
        ResLoadString(*configuration.resources, entry->metric ? IDS_UNIT_MILLIMETRES : IDS_UNIT_INCHES);
    const WCHAR* const point = configuration.resources->decimalSeparator;
    const ShownLength width = UiSplitLength(entry->width, entry->metric);
    const ShownLength length = UiSplitLength(entry->length, entry->metric);

    WCHAR label[400];
    StringCchPrintfW(label, std::size(label),
                     entry->metric ? TEXT("%s (%d%s%d x %d%s%d %s)") : TEXT("%s (%d%s%02d x %d%s%02d %s)"), entry->name,
                     width.whole, point, width.fraction, length.whole, point, length.fraction, unit.c_str());
    return label;
}

DWORD ConfigGetUserCustomSizeWidth(const PrinterConfiguration& configuration, LONG size) {
    const CustomSizeEntry* const entry = UserSizeAt(configuration, size);
    return entry ? entry->width : LocalePaper(configuration).width;
}

DWORD ConfigGetUserCustomSizeLength(const PrinterConfiguration& configuration, LONG size) {
    const CustomSizeEntry* const entry = UserSizeAt(configuration, size);
    return entry ? entry->length : LocalePaper(configuration).height;
}

bool ConfigIsUserCustomSizeMetric(const PrinterConfiguration& configuration, LONG size) {
    const CustomSizeEntry* const entry = UserSizeAt(configuration, size);
    return entry ? entry->metric != 0 : LocaleIsMetric();
}

void ConfigSetCustomSize(PrinterConfiguration& configuration, LONG size, WideView name, DWORD width, DWORD length,
                         bool metric) {
    CustomSizeEntry entry = {.width = width, .length = length, .metric = metric, .name = {}};
    SetFieldText(entry.name, name);
    if (UserSizeAt(configuration, size))
        configuration.userSizes[size] = entry;
    else
        configuration.userSizes.push_back(entry);
    ConfigBuildCustomPaperList(configuration);
}

void ConfigDeleteUserCustomSize(PrinterConfiguration& configuration, LONG size) {
    if (!UserSizeAt(configuration, size)) return;
    configuration.userSizes.erase(configuration.userSizes.begin() + size);
    ConfigBuildCustomPaperList(configuration);
}

bool ConfigUserCustomSizesChanged(const PrinterConfiguration& configuration) {
    return configuration.userSizes != configuration.savedUserSizes;
}

bool ConfigSaveCustomSizes(PrinterConfiguration& configuration) {
    if (!SettingsWriteCustomSizes(configuration.printer, configuration)) return false;
    configuration.savedUserSizes = SettingsReadCustomSizes(configuration.printer);
    return true;
}

LONG ConfigLoadCustomSizes(PrinterConfiguration& configuration, const WideText& path) {
    configuration.userSizes = SettingsReadCustomSizeSection(path);
    return ConfigGetUserCustomSizeCount(configuration);
}
