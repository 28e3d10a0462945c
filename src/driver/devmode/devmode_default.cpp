#include "driver/devmode/devmode_default.h"

#include "config/config_color.h"
#include "config/config_features.h"
#include "config/config_fonts.h"
#include "config/config_language.h"
#include "config/config_media.h"
#include "config/description_file.h"
#include "config/paper_dimensions.h"
#include "config/render_module.h"
#include "config/store/printer_access.h"
#include "config/store/settings_file.h"
#include "driver/devmode/devmode_color_correction.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/devmode/settings_devmode.h"
#include "pal/file_status.h"
#include "pal/lengths.h"

namespace {

// What the render module must know of the output language. A flag is set for the printers of a language whose
// description has the switch, or has it not.
struct LanguageFlag {
    DWORD flag;
    LanguageSwitch& language;
    LanguageSwitch& feature;
    bool present = true;
};
constexpr LanguageSwitch& kPcl5 = ConfigIsApplicationPclOutput;
constexpr LanguageSwitch& kPcl6 = ConfigIsApplicationPcl6Output;
constexpr LanguageSwitch& kPostScript = ConfigIsApplicationPostScriptOutput;
constexpr LanguageSwitch& kImage = ConfigIsImageOutput;
bool Any(const PrinterConfiguration&) { return true; }

constexpr LanguageFlag kLanguageFlags[] = {
    {0x1, kPcl5, ConfigHasPcl5NoCustomPaperCmds, false},
    {0x1, kPcl6, ConfigHasPcl6NoFontScaling, false},
    {0x1, kImage, ConfigHasImageGrayConvert},
    {0x2, kPcl6, ConfigHasPcl6OrientDuplex},
    {0x4, kPcl6, ConfigHasPcl6Jpeg},
    {0x8, kPcl5, ConfigHasPcl5GlobalColorCmds},
    {0x8, kPcl6, ConfigHasPcl6DeltaRow},
    {0x10, kPcl5, ConfigHasPcl5NoCidCmd},
    {0x10, kPcl6, ConfigHasPcl6PageColorCmds},
    {0x80, kPcl5, Any},
    {0x80, kPcl6, ConfigHasPcl6Rop10Wm, false},
    {0x100, kPcl6, ConfigHasPcl6Rop10Wm},
    {0x200, kPcl5, ConfigHasNoCopyCmds},
    {0x200, kPcl6, ConfigHasNoCopyCmds},
    {0x400, kPostScript, ConfigHasPsLongEdgeFeed},
    {0x4000, kPcl5, ConfigHasPcl5AdjustIwTopLeft},
    {0x8000, kPcl5, ConfigHasPcl5AdjustIwBottomRight},
    {0x80000, Any, HasMediaTypes},
    {0x100000, Any, ConfigHasNoDuplexCmds},
    {0x200000, kPostScript, ConfigHasPsOrientDuplex},
    {0x8000000, kPcl5, ConfigHasNoPclOnCollate},
    {0x8000000, kPcl6, ConfigHasNoPclOnCollate},
    {0x40000000, Any, ConfigHasNoEuro},
    {0x80000000, kPostScript, Any},
};
constexpr LanguageFlag kFurtherLanguageFlags[] = {
    {0x4000000, kPcl6, ConfigHasPcl6CollatedPageCopies},
    {0x8000000, kPostScript, ConfigHasPsCollate1},
};

DWORD FlagsOf(const PrinterConfiguration& configuration, std::span<const LanguageFlag> rows) {
    DWORD flags = 0;
    for (const LanguageFlag& row : rows)
        if (row.language(configuration) && row.feature(configuration) == row.present) flags |= row.flag;
    return flags;
}

// What does not depend on the printer, or has a value only when the user chooses one.
DriverDevmode PlainSettings() {
    DriverDevmode settings = {};
    DEVMODEW& pub = settings.pub;
    SetFieldText(pub.dmDeviceName, TEXT("Quillane Imaging"));
    pub.dmSpecVersion = DM_SPECVERSION;
    pub.dmDriverVersion = 0x0C3C;  // while the render module does not say its own
    pub.dmSize = sizeof(DEVMODEW);
    pub.dmDriverExtra = sizeof(PrivateDevmode);
    pub.dmFields = kBasicFields;
    pub.dmOrientation = DMORIENT_PORTRAIT;
    pub.dmScale = 100;
    pub.dmCopies = 1;
    pub.dmDuplex = DMDUP_SIMPLEX;
    pub.dmTTOption = DMTT_DOWNLOAD;

    PrivateDevmode& priv = settings.priv;
    priv.ulVersion = kPrivateVersion;
    priv.PagesPerSheet = 1;
    priv.sFrontPaperSize = priv.sBackPaperSize = priv.sSeparatorPaper = priv.sInsertPaper = -1;
    priv.sFrontPPS = 1;
    priv.sFrontDuplex = priv.sBackDuplex = 1;
    priv.sPosterX = priv.sPosterY = 1;
    priv.sPosterOrient = PosterOrientation::upright;
    priv.sFrameScale = 100;
    priv.reserved1770 = kReserved1770;
    priv.sOverlayDirOffset = offsetof(DevmodeExtension, zuTicketLocation);
    priv.sGenColorCmdOffset = offsetof(DevmodeExtension, ColorCommand);
    priv.sExceptionInfoOffset = offsetof(DevmodeExtension, exceptionInfo);

    DevmodeExtension& extension = priv.extension;
    extension.sWMTransparency = 50;
    extension.hf_lfHeight = 15;
    extension.hf_lfWeight = 400;
    SetFieldText(extension.hf_lfFaceName, TEXT("Arial"));
    SetFieldText(extension.HeaderText, TEXT("||"));
    SetFieldText(extension.FooterText, TEXT("||"));
    return settings;
}

void SetPaperAndMedia(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    settings.pub.dmPaperSize = LocaleGetDefaultPaperSize();
    SetPaperDimensions(settings.pub, configuration);
    settings.priv.extension.metric = LocaleIsMetric();

    PrivateDevmode& priv = settings.priv;
    settings.pub.dmDefaultSource = priv.sFrontBin = priv.sBackBin = priv.sSeparatorBin = priv.sInsertPageBin =
        ConfigGetDefaultInputBinId(configuration);
    for (LONG tray = 0; tray < ConfigGetInputBinOptionCount(configuration); ++tray)
        if (const std::string command = ConfigGetInputTrayCustomCommand(configuration, tray); !command.empty())
            priv.sMaxPageFeature = std::max(priv.sMaxPageFeature, static_cast<SHORT>(command.size() + 1));
    priv.sMediaTypeIndex = priv.sFrontMediaIndex = priv.sBackMediaIndex = priv.sSeparatorMediaIndex =
        priv.sInsertPageMediaIndex = ConfigGetDefaultMediaTypeValue(configuration);
    priv.extension.sOutput = std::max<LONG>(ConfigGetOutputBinDefaultOption(configuration), 0);

    if (ConfigSupportsDuplex(configuration)) settings.pub.dmFields |= DM_DUPLEX;
    priv.sManDuplexBackBin = ConfigGetManualDuplexBackTray(configuration);
}

void SetResolution(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    const LONG option = ConfigGetResolutionDefaultOption(configuration);
    settings.priv.extension.sResolution = option;
    settings.priv.ulResolution = ConfigGetResolutionWindowsValue(configuration, option);
    PrintQuality(configuration, option).store(settings.pub);
}

void SetLanguage(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    PrivateDevmode& priv = settings.priv;
    priv.ulLanguageFeatures = FlagsOf(configuration, kLanguageFlags);
    priv.ulReserved0 = FlagsOf(configuration, kFurtherLanguageFlags);
    priv.sLanguageLevel = ConfigGetPdlMinorLevel(configuration);

    const bool isPostScript = ConfigIsApplicationPostScriptOutput(configuration);
    if (isPostScript) settings.pub.dmFields |= DM_SCALE;
    priv.sDoNotReportFonts = !isPostScript;
    if (isPostScript && ConfigHasNoColorOption(configuration)) priv.sNumColors = 2;
}

// The driver appends to the binary description: halftone cells for each resolution, and after them the fonts.
void SetHalftoneAndFonts(PrivateDevmode& settings, const PrinterConfiguration& configuration) {
    const DWORD description = PrinterDataReadBasePdfSize(configuration.printer);
    const LONG resolution = settings.extension.sResolution;
    if (HasHalftones(configuration)) settings.ulHalftoneDim = ConfigGetResolutionHalftoneDim(configuration, resolution);
    if (settings.ulHalftoneDim) {
        settings.ulHalftone = 2;
        settings.ulHalftoneOffset = description + ConfigGetResolutionHalftoneOffset(configuration, resolution);
    }
    settings.ulResFontOffset = description + ConfigGetHalftoneDataSize(configuration);
    settings.ulNumResFonts = ConfigGetDeviceFontCount(configuration);
    settings.ulDefaultFontSize = ConfigGetDefaultFontSize(configuration);
    SetFieldText(settings.wcDefaultFont, ConfigGetDefaultFixedFont(configuration));
    SetFieldText(settings.wcDefaultPropFont, ConfigGetDefaultProportionalFont(configuration));
}

void SetColor(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    const bool hasColor = ConfigHasColorOption(configuration);
    const DWORD withoutOption = ConfigHasForceColorOutput(configuration) ? ColorMode::forced : ColorMode::monochrome;
    settings.priv.ulColorMode = hasColor ? DWORD{ColorMode::optional} : withoutOption;
    if (!hasColor) return;

    DEVMODEW& pub = settings.pub;
    DevmodeExtension& extension = settings.priv.extension;
    extension.sColorIndex = ConfigGetColorDefaultOption(configuration);
    pub.dmColor = ConfigGetColorDevmodeValue(configuration, extension.sColorIndex);
    extension.sColorCorrection = std::max<LONG>(ConfigGetColorCorrectionDefaultOption(configuration), 0);
    DevmodeApplyColorCorrectionPreset(extension, configuration);
    if (ConfigIsPlainImageOutput(configuration)) {
        pub.dmFields |= DM_COLOR;
        return;
    }
    DevmodeSetColorCorrectionCommands(settings.priv, configuration);
    pub.dmFields |= kColorFields;
    const bool isIcc = ModelIsIccColorCorrection(configuration.model, extension.sColorCorrection);
    pub.dmICMMethod = isIcc ? DMICMMETHOD_SYSTEM : DMICMMETHOD_NONE;
    pub.dmMediaType = HasMediaTypes(configuration);
}

// The job output and the print-ticket provider put their own text at the marked lines.
void SetJobTexts(PrivateDevmode& settings, const PrinterConfiguration& configuration) {
    settings.sNoPJL = ConfigHasPsNoPjl(configuration);
    std::string start;
    if (!settings.sNoPJL)
        start = ConfigUsesPjlJobDisplay(configuration) ? "@PJL JOB DISPLAY=\"!JOBNAME\"\r\n"
                                                       : "@PJL JOB NAME=\"!JOBNAME\"\r\n";
    start += kStartJobMarker;
    start.copy(settings.cStartJobPJL, sizeof settings.cStartJobPJL - 1);
    kEndJobMarker.copy(settings.cEndJobPJL, sizeof settings.cEndJobPJL - 1);
    SetCollationVariable(settings, configuration);
}

// A feature with a single option takes a text; the number counts these features.
void SetGenericFeatures(DevmodeExtension& settings, const PrinterConfiguration& configuration) {
    SHORT texts = 0;
    const LONG count = GenericFeaturesInSettings(configuration);
    for (LONG n = 0; n < count; ++n)
        settings.sGenericFeature[n] = ConfigGetGenericFeatureOptionCount(configuration, n) == 1
                                          ? --texts
                                          : ConfigGetGenericFeatureDefaultOption(configuration, n);
}

void ReplaceFirst(WideText& text, WideView part, WideView replacement) {
    if (const size_t place = text.find(part); place != text.npos) text.replace(place, part.size(), replacement);
}

// The administrator's settings for this user, or for the group to which a file of groups assigns the user.
WideText FindExternalSettings(const SettingsSection& driver) {
    constexpr WideView kUser = TEXT("$USERNAME$"), kGroup = TEXT("$GROUPNAME$");
    WCHAR user[MAX_PATH + 1] = {};
    DWORD size = std::size(user);
    GetUserNameW(user, &size);

    WideText path = driver.text(TEXT("ExternalSettings"));
    if (path.find(kGroup) != path.npos)
        if (const WideText groups = driver.text(TEXT("Groups")); FileExists(groups))
            ReplaceFirst(path, kGroup, SettingsSection(groups, TEXT("UserGroups")).text(user));
    ReplaceFirst(path, kUser, user);
    return path;
}

void ReadPresets(DriverDevmode& settings, const PrinterConfiguration& configuration) {
    const WideText driverIni = FindDriverIni(configuration.printer);
    if (driverIni.empty()) return;
    SettingsReadPrinterSettings(driverIni, configuration, settings);
    const WideText external = FindExternalSettings(SettingsSection(driverIni, TEXT("PrinterDriver")));
    if (FileExists(external)) SettingsReadPrinterSettings(external, configuration, settings);
    DevmodeChooseColorOption(settings, configuration);
}

}  // namespace

DriverDevmode DevmodeBuildDefault(const PrinterConfiguration& configuration, WideView printerName,
                                  PresetSettings presets) {
    DriverDevmode settings = PlainSettings();
    if (!printerName.empty()) {
        std::ranges::fill(settings.pub.dmDeviceName, WCHAR{});  // applications compare whole records
        SetFieldText(settings.pub.dmDeviceName, CleanPrinterName(printerName));
    }
    if (const WORD version = GetRenderModuleVersion(configuration)) settings.pub.dmDriverVersion = version;
    SetDescriptionPath(settings.priv.extension, configuration);
    SetPaperAndMedia(settings, configuration);
    SetResolution(settings, configuration);
    SetLanguage(settings, configuration);
    SetHalftoneAndFonts(settings.priv, configuration);
    SetColor(settings, configuration);
    SetJobTexts(settings.priv, configuration);
    SetGenericFeatures(settings.priv.extension, configuration);
    if (presets == PresetSettings::administrators) ReadPresets(settings, configuration);
    return settings;
}

WideText CleanPrinterName(WideView name) {
    name = FileNameOf(name);
    for (const WideView suffix : {WideView(TEXT(",Local")), WideView(TEXT(",DrvConvert")), WideView(TEXT(",DEVMODE"))})
        name = name.substr(0, name.find(suffix));
    return WideText(name);
}
