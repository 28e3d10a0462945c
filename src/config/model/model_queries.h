// What a printer's description answers, by feature and option.
//
// Names compare exactly. Options, trays, generic features and texts are asked for by position, from 0. A feature that
// is missing, a null name and a position out of range get the question's default result: 0, false, an empty text or
// record, -1 for a position, unless another one is named here.
#pragma once

#include "config/model/description_model.h"

// The features that the driver asks for by name.
namespace features {
inline constexpr WCHAR mediaSize[] = TEXT("MediaSize");
inline constexpr WCHAR inputTray[] = TEXT("MediaInputTrayCheck");
inline constexpr WCHAR mediaType[] = TEXT("MediaType");
inline constexpr WCHAR mediaColor[] = TEXT("MediaColor");
inline constexpr WCHAR outputBin[] = TEXT("OutputBin");
inline constexpr WCHAR resolution[] = TEXT("PrinterResolution");
inline constexpr WCHAR color[] = TEXT("Color");
inline constexpr WCHAR colorCorrection[] = TEXT("ColorCorrection");
inline constexpr WCHAR renderingIntent[] = TEXT("RenderingIntent");
inline constexpr WCHAR photoIntent[] = TEXT("PagePhotoPrintingIntent");
inline constexpr WCHAR sides[] = TEXT("Sides");
inline constexpr WCHAR manualDuplex[] = TEXT("ManualDuplex");
inline constexpr WCHAR collation[] = TEXT("Collation");
inline constexpr WCHAR deviceCollation[] = TEXT("DeviceCollation");
inline constexpr WCHAR stapling[] = TEXT("FinishingStapling");
inline constexpr WCHAR punching[] = TEXT("FinishingPunching");
inline constexpr WCHAR signatureProcessing[] = TEXT("JobDigitalSignatureProcessing");
inline constexpr WCHAR ram[] = TEXT("RAM");
}  // namespace features

// Features and options

const FeatureRecord* ModelFindFeature(const DescriptionModel& model, const WCHAR* feature);
FeatureRecord* ModelFindFeature(DescriptionModel& model, const WCHAR* feature);
bool ModelIsFeatureShown(const DescriptionModel& model, const WCHAR* feature);
bool ModelHasLanguageFeature(const DescriptionModel& model, const WCHAR* id);
bool ModelHasUserInterfaceFeature(const DescriptionModel& model, const WCHAR* id);

LONG ModelGetOptionCount(const DescriptionModel& model, const WCHAR* feature);
LONG ModelGetDefaultOptionIndex(const DescriptionModel& model, const WCHAR* feature);
LONG ModelFindOptionIndex(const DescriptionModel& model, const WCHAR* feature, const WCHAR* option);
const OptionRecord* ModelFindOption(const DescriptionModel& model, const WCHAR* feature, const WCHAR* option);
void ModelDisableOption(FeatureRecord* feature, const WCHAR* option);

// An option out of range is an empty record, which is not offered either.
const OptionRecord& ModelGetOption(const FeatureRecord* feature, LONG option);
const OptionRecord& ModelGetOption(const DescriptionModel& model, const WCHAR* feature, LONG option);

// Texts

struct DisplayName {
    WideText text;
    bool isKeyword = false;  // the description gives a bare keyword, to be translated by the driver's own texts
};

WideText ModelLookupString(const DescriptionModel& model, const WCHAR* key);
WideText ModelCopyLocalizedString(const DescriptionModel& model, const WCHAR* key);  // else the key itself

DisplayName ModelGetModelDisplayName(const DescriptionModel& model);
DisplayName ModelGetInstallableOptionLabel(const DescriptionModel& model, LONG option);
DisplayName ModelGetAboutStatement(const DescriptionModel& model, LONG line);
DisplayName ModelGetDeviceIdString(const DescriptionModel& model, LONG index);
DisplayName ModelGetFeatureDisplayName(const DescriptionModel& model, const WCHAR* feature);
DisplayName ModelGetOptionDisplayName(const DescriptionModel& model, const WCHAR* feature, LONG option);
DisplayName ModelGetOptionDisplayNameOrEmpty(const DescriptionModel& model, const WCHAR* feature, LONG option);

struct FontSubstitutionPair {
    WideText systemFont;
    WideText deviceFont;
};
FontSubstitutionPair ModelGetFontSubstitutionPair(const DescriptionModel& model, LONG index);

// What an option sends to the printer: its PJL lines, each ended by "\r\n", and its data for the render module, each
// value ended by NUL.
std::string ModelGetOptionPjlCommands(const DescriptionModel& model, const WCHAR* feature, LONG option);
std::string ModelGetOptionZqmData(const DescriptionModel& model, const WCHAR* feature, LONG option);

// Names in print tickets. A name that the description gives with the prefix "psk:" is one of the Print Schema; others
// belong to the printer.
WideText ModelGetPrinterNamespace(const DescriptionModel& model);
WideText ModelGetKeywordNamespace(const DescriptionModel& model, const WCHAR* keyword);
WideText ModelStripPskPrefix(const WCHAR* keyword);

// Papers, lengths in 0.01 mm. A standard paper is one that the description doesn't derive from another; these have a
// position of their own among themselves.

const OptionRecord* ModelFindMediaSizeByName(const DescriptionModel& model, const WCHAR* name);
LONG ModelGetMediaSizeIndexByName(const DescriptionModel& model, const WCHAR* name);
const OptionRecord* ModelFindMediaSizeByKeyword(const DescriptionModel& model, const WCHAR* keyword);
const OptionRecord* ModelFindDefaultPaperOption(const DescriptionModel& model);  // the locale's, else the first one
SHORT ModelGetMediaSizePclCode(const DescriptionModel& model, LONG option);      // -1 for none
WideText ModelGetMediaSizeParameterText(const DescriptionModel& model, LONG option);  // unless it is a number
Margins ModelGetMediaSizeMargins(const DescriptionModel& model, LONG option, bool landscape);
WideText ModelGetMediaSizePtName(const DescriptionModel& model, LONG option);
WideText ModelGetMediaSizePtNamespace(const DescriptionModel& model, LONG option);

// The paper that an option stands for, when that is another one.
bool ModelMediaSizeHasDefaultSize(const DescriptionModel& model, LONG option);
SHORT ModelGetMediaSizeDefaultPaperId(const DescriptionModel& model, LONG option);

LONG ModelGetStandardMediaSizeCount(const DescriptionModel& model);
const OptionRecord* ModelGetStandardMediaSize(const DescriptionModel& model, LONG standard);
LONG ModelGetStandardMediaSizeIndexByName(const DescriptionModel& model, const WCHAR* name);
LONG ModelFindStandardMediaSizeById(const DescriptionModel& model, WORD paperId);
LONG ModelGetMediaSizeIndexOfStandard(const DescriptionModel& model, LONG standard);
LONG ModelGetStandardIndexOfMediaSize(const DescriptionModel& model, LONG option);
SHORT ModelGetStandardMediaSizeId(const DescriptionModel& model, LONG standard);
DWORD ModelGetStandardMediaSizeWidth(const DescriptionModel& model, LONG standard);
DWORD ModelGetStandardMediaSizeHeight(const DescriptionModel& model, LONG standard);
bool ModelIsStandardMediaSizeMetric(const DescriptionModel& model, LONG standard);
bool ModelIsStandardMediaSizeEnvelope(const DescriptionModel& model, LONG standard);
bool ModelIsStandardMediaSizeDisabled(const DescriptionModel& model, LONG standard);
SHORT ModelGetStandardMediaSizePclCode(const DescriptionModel& model, LONG standard);
DisplayName ModelGetStandardMediaSizeDisplayName(const DescriptionModel& model, LONG standard);
WideText ModelGetStandardMediaSizeParameterText(const DescriptionModel& model, LONG standard);
Margins ModelGetStandardMediaSizeMargins(const DescriptionModel& model, LONG standard, bool landscape);
WideText ModelGetStandardMediaSizePtName(const DescriptionModel& model, LONG standard);
WideText ModelGetStandardMediaSizePtNamespace(const DescriptionModel& model, LONG standard);

// Custom sizes, within what some tray takes. Without any limit the minimum is 0x7FFFFFFF and the maximum 0.
bool ModelSupportsCustomMediaSize(const DescriptionModel& model);
Margins ModelGetCustomMediaSizeMargins(const DescriptionModel& model, bool landscape);
LONG ModelGetMinCustomPaperWidth(const DescriptionModel& model);
LONG ModelGetMinCustomPaperHeight(const DescriptionModel& model);
LONG ModelGetMaxCustomPaperWidth(const DescriptionModel& model);
LONG ModelGetMaxCustomPaperHeight(const DescriptionModel& model);

// Trays, media, output bins, resolutions

LONG ModelFindInputBinById(const DescriptionModel& model, WORD binId);  // an offered tray, else the default one
WORD ModelGetDefaultInputBinId(const DescriptionModel& model);          // DMBIN_AUTO without trays
std::string ModelGetInputTrayCustomCommand(const DescriptionModel& model, LONG tray);
WideText ModelGetInputBinPtName(const DescriptionModel& model, LONG tray);
WideText ModelGetInputBinPtNamespace(const DescriptionModel& model, LONG tray);

WideText ModelMapMediaTypeKeyword(const WCHAR* keyword);  // its name in the Print Schema
WideText ModelMapMediaColorKeyword(const WCHAR* keyword);
WideText ModelGetMediaTypePtName(const DescriptionModel& model, LONG option);
WideText ModelGetMediaTypePtNamespace(const DescriptionModel& model, LONG option);
WideText ModelGetMediaTypeParameter(const DescriptionModel& model, LONG option);
WideText ModelGetMediaColorPtName(const DescriptionModel& model, LONG option);
WideText ModelGetMediaColorPtNamespace(const DescriptionModel& model, LONG option);

bool ModelIsKeywordUnique(const FeatureRecord& feature, const WCHAR* keyword);
WideText ModelGetOutputBinPtName(const DescriptionModel& model, LONG option);
WideText ModelGetResolutionPtName(const DescriptionModel& model, LONG option);

// Duplex and collation, between options and the values of a DEVMODE. A printer without a duplex unit may still offer to
// print both sides by hand.

bool ModelHasDeviceDuplex(const DescriptionModel& model);
bool ModelHasManualDuplex(const DescriptionModel& model);
bool ModelHasDuplexFeature(const DescriptionModel& model);
SHORT ModelSidesOptionToDmDuplex(const DescriptionModel& model, LONG option);  // DMDUP_SIMPLEX for any other option
SHORT ModelManualDuplexOptionToDmDuplex(const DescriptionModel& model, LONG option);
LONG ModelDmDuplexToSidesOption(const DescriptionModel& model, SHORT duplex);
LONG ModelDmDuplexToManualDuplexOption(const DescriptionModel& model, SHORT duplex);
WideText ModelGetSidesPtName(const DescriptionModel& model, LONG option);
WideText ModelGetSidesPtNamespace(const DescriptionModel& model, LONG option);
WideText ModelGetManualDuplexPtName(const DescriptionModel& model, LONG option);
WideText ModelGetManualDuplexPtNamespace(const DescriptionModel& model, LONG option);

LONG ModelDmCollateToCollationOption(const DescriptionModel& model, WORD collate);
LONG ModelDmCollateToDeviceCollationOption(const DescriptionModel& model, WORD collate);
std::string ModelGetCollationPjlVariable(const DescriptionModel& model);

// Colour and memory

bool ModelHasColorOption(const DescriptionModel& model);
SHORT ModelGetColorDmValue(const DescriptionModel& model, LONG option);  // DMCOLOR_COLOR without such an option

LONG ModelGetRamSize(const DescriptionModel& model, LONG option);  // megabytes
LONG ModelGetRamAvailableMemory(const DescriptionModel& model, LONG option);
LONG ModelFindRamByAvailableMemory(const DescriptionModel& model, LONG available);  // else the default option
LONG ModelGetRamAvailableMemoryForSize(const DescriptionModel& model, LONG size);   // else that of the default option

// Colour correction. A "ColorCorrection" option chooses settings for the objects on a page: for each kind ("Text",
// "Image", "Graphics", "General") the printer has features of its own, counted from 0.

enum ColorCorrectionKind : LONG { deviceCorrection = 1, iccCorrection = 2, manualCorrection = 4, presetCorrection = 8 };
LONG ModelGetColorCorrectionKind(const DescriptionModel& model, LONG option);
bool ModelHasIccColorCorrection(const DescriptionModel& model);
bool ModelHasDeviceColorCorrection(const DescriptionModel& model);
bool ModelHasManualColorCorrection(const DescriptionModel& model);
bool ModelHasAutoOrManualColorCorrection(const DescriptionModel& model);
bool ModelHasPerceptualIntent(const DescriptionModel& model);
bool ModelHasSaturationIntent(const DescriptionModel& model);
bool ModelHasAbsoluteColorimetricIntent(const DescriptionModel& model);
bool ModelHasRelativeColorimetricIntent(const DescriptionModel& model);

// Where an option's bytes lie inside the model's colour-correction commands.
struct CommandRange {
    WORD offset = 0;
    WORD length = 0;
};

const FeatureRecord* ModelGetObjectColorCorrection(const DescriptionModel& model, const WCHAR* kind, LONG n);
DisplayName ModelGetObjectColorCorrectionDisplayName(const DescriptionModel& model, const WCHAR* kind, LONG n);
DisplayName ModelGetObjectColorCorrectionOptionDisplayName(const DescriptionModel& model, const WCHAR* kind, LONG n,
                                                           LONG option);
LONG ModelGetObjectColorCorrectionOptionCount(const DescriptionModel& model, const WCHAR* kind, LONG n);
LONG ModelGetObjectColorCorrectionDefaultOption(const DescriptionModel& model, const WCHAR* kind, LONG n);
LONG ModelGetObjectColorCorrectionPresetOption(const DescriptionModel& model, LONG correction, const WCHAR* kind,
                                               LONG n);
CommandRange ModelGetObjectColorCorrectionCommandRange(const DescriptionModel& model, const WCHAR* kind, LONG n,
                                                       LONG option);
CommandRange ModelGetObjectColorCorrectionExtraCommandRange(const DescriptionModel& model, const WCHAR* kind, LONG n,
                                                            LONG option);  // no printer has any
std::string ModelGetObjectColorCorrectionZqmData(const DescriptionModel& model, const WCHAR* kind, LONG n, LONG option);
std::string ModelGetTextColorCorrectionZqmData(const DescriptionModel& model, LONG n, LONG option);
std::string ModelGetImageColorCorrectionZqmData(const DescriptionModel& model, LONG n, LONG option);
std::string ModelGetGraphicsColorCorrectionZqmData(const DescriptionModel& model, LONG n, LONG option);
std::string ModelGetGeneralColorCorrectionZqmData(const DescriptionModel& model, LONG n, LONG option);

// Generic features: those that only the description knows, counted from 0. One that takes a text has a single option.

const FeatureRecord* ModelGetGenericFeature(const DescriptionModel& model, LONG n);
LONG ModelFindGenericFeature(const DescriptionModel& model, const WCHAR* feature);
LONG ModelGetGenericFeatureDefaultOption(const DescriptionModel& model, LONG n);
bool ModelIsGenericFeatureUnavailable(const DescriptionModel& model, LONG n);
bool ModelIsGenericFeatureOptionUnavailable(const DescriptionModel& model, LONG n, LONG option);
DisplayName ModelGetGenericFeatureDisplayName(const DescriptionModel& model, LONG n);
DisplayName ModelGetGenericFeatureOptionDisplayName(const DescriptionModel& model, LONG n, LONG option);
std::string ModelGetGenericFeaturePjlCommands(const DescriptionModel& model, LONG n);  // of its first option
std::string ModelGetGenericFeatureZqmData(const DescriptionModel& model, LONG n);
std::string ModelGetGenericFeatureOptionPjlCommands(const DescriptionModel& model, LONG n, LONG option);
std::string ModelGetGenericFeatureOptionZqmData(const DescriptionModel& model, LONG n, LONG option);
WideText ModelGetGenericFeaturePtName(const DescriptionModel& model, LONG n);
WideText ModelGetGenericFeaturePtNamespace(const DescriptionModel& model, LONG n);
WideText ModelGetGenericFeatureOptionPtName(const DescriptionModel& model, LONG n, LONG option);
WideText ModelGetGenericFeatureOptionPtNamespace(const DescriptionModel& model, LONG n, LONG option);
