/*
 * Collects what the render module needs at the start of a job, for a sheet and at the end, from
 * the devmode and the printer's configuration. The entries are appended to a JobBuffer, and Finish
 * turns its offset into the result and the size for the caller. With plain image output the three
 * steps share the raster block; otherwise the start describes colour commands, papers, duplex and
 * language features, and the end has the closing PJL. JobBuildRasterRenderParameters uses the
 * printer handle without checking it, so the other three builders do that before they call it.
 */
#include "joboutput/render_parameters.h"

#include <algorithm>
#include <initializer_list>

#include "config/config_color.h"
#include "config/config_language.h"
#include "config/config_media.h"
#include "config/config_papers.h"
#include "config/settings_lists.h"
#include "config/store/printer_access.h"
#include "driver/devmode/devmode_fields.h"
#include "joboutput/job_buffer.h"
#include "joboutput/job_text.h"
#include "pal/base64.h"

namespace {

// Counted in bytes of the ANSI name, without a terminator. A name of 300 bytes keeps its first
// 259.
constexpr size_t kLongestModelName = 259;

// Both values that Win32 uses for "no handle" count as no printer.
bool HasPrinter(const PrinterConfiguration& configuration) {
    return configuration.printer && configuration.printer != INVALID_HANDLE_VALUE;
}

// The size goes to 0 so that a failure leaves no number behind that looks like a size to try again
// with.
RenderBlock Fail(DWORD& size) {
    size = 0;
    return RenderBlock::failed;
}

// The offset runs on past the capacity when the entries don't fit, so one number serves as the
// size used and as the size to ask for. With a capacity of 100, an offset of 140 gives tooLarge
// and size 140, while an offset of exactly 100 still counts as written.
RenderBlock Finish(const JobBuffer& block, DWORD& size) {
    size = static_cast<DWORD>(block.offset);
    return block.offset <= block.capacity ? RenderBlock::written : RenderBlock::tooLarge;
}

// "1968,1968,1181,1574"
std::string ListOf(std::initializer_list<LONG> numbers) {
    std::string list;
    // The list is empty only before the first number, as to_string gives at least one digit. So no
    // comma leads or trails.
    for (const LONG number : numbers)
        list += (list.empty() ? "" : ",") + std::to_string(number);
    return list;
}

// Any other value of dmDuplex, a 0 included, counts as one-sided. dmFields isn't consulted.
bool IsTwoSided(const DriverDevmode& settings) {
    return settings.pub.dmDuplex == DMDUP_VERTICAL || settings.pub.dmDuplex == DMDUP_HORIZONTAL;
}

// The render module takes "duplexManual" as an order to turn the sheets without the printer's help.
void AppendManualDuplex(JobBuffer& block, bool isManual, const PrinterConfiguration& configuration) {
    // Written as 0 or 1 in either case; the two keys for the order follow only when the sheets are
    // turned by hand.
    JobAppendKeyNumber(block, "duplexManual", isManual);
    if (!isManual) return;
    // Reversing both sides includes the back. Front and back are then 1 and 1; with just the
    // setting for the back they are 0 and 1, and with neither 0 and 0.
    const bool bothReversed = ConfigGetManualDuplexBothReverseOrder(configuration);
    JobAppendKeyNumber(block, "duplexManualFrontReverse", bothReversed);
    JobAppendKeyNumber(block, "duplexManualBackReverse",
                       bothReversed || ConfigGetManualDuplexBackReverseOrder(configuration));
}

// The raster block.

// Of the texts that the description has for an option, the render module gets the first.
std::string FirstOf(const std::string& renderData) { return renderData.c_str(); }

// Correction is a type with static functions count and zqmData, which lets one loop serve the four
// kinds of object. Place n of the options holds the choice for feature n.
template <typename Correction>
void AppendObjectCorrections(JobBuffer& block, const SHORT (&options)[kMostCorrectionFeatures],
                             const PrinterConfiguration& configuration) {
    // The settings have room for kMostCorrectionFeatures options. Without the limit, a description
    // with more features would make the loop read past the array.
    const LONG count = std::min(Correction::count(configuration), kMostCorrectionFeatures);
    for (LONG n = 0; n < count; ++n)
        JobAppendRaw(block, FirstOf(Correction::zqmData(configuration, n, options[n])));
}

void AppendRasterColor(JobBuffer& block, const DevmodeExtension& chosen, const PrinterConfiguration& configuration) {
    JobAppendRaw(block, FirstOf(ConfigGetColorZqmData(configuration, chosen.sColorIndex)));
    AppendObjectCorrections<TextCorrection>(block, chosen.sTextFeature, configuration);
    AppendObjectCorrections<ImageCorrection>(block, chosen.sImageFeature, configuration);
    AppendObjectCorrections<GraphicsCorrection>(block, chosen.sGraphicsFeature, configuration);
    AppendObjectCorrections<GeneralCorrection>(block, chosen.sGeneralFeature, configuration);

    // Every choice but none gives TRUE. The user's own file therefore yields two entries, "cmm"
    // and then "profile".
    JobAppendKeyValue(block, "cmm", chosen.sProfile == ProfileChoice::none ? "FALSE" : "TRUE");
    // The devmode holds just the kind of choice. The file itself is looked up through the printer
    // handle, as is the halftone below.
    if (chosen.sProfile == ProfileChoice::usersFile)
        JobAppendKeyValue(block, "profile", ToAnsi(SettingsReadProfile(configuration.printer)));
    if (chosen.sScreen == ScreenChoice::usersFile)
        JobAppendKeyValue(block, "halftone", ToAnsi(SettingsReadScreen(configuration.printer)));
}

void AppendRasterDuplex(JobBuffer& block, const DriverDevmode& settings, const PrinterConfiguration& configuration) {
    // Written for one-sided jobs too, unlike in AppendLanguageDuplex, which adds this key only to
    // a manual duplex.
    JobAppendKeyNumber(block, "duplexBackRotate", ConfigGetManualDuplexBackRotate(configuration));
    // Set for the printers that have no manual duplex, as the render module has always been told.
    const bool isManual = !ConfigHasManualDuplex(configuration) && IsTwoSided(settings);
    AppendManualDuplex(block, isManual, configuration);
    // The tray for the back sides comes from the settings here, whereas the language block takes
    // it from the configuration. Zero or less means that the key is left out.
    if (isManual && settings.priv.sManDuplexBackBin > 0)
        JobAppendKeyNumber(block, "duplexManualBackTray", settings.priv.sManDuplexBackBin);
}

// A choice of -1, -2 ... stands for one of the texts that the user has typed. It takes the place of "%s".
std::string GenericFeatureEntry(const DevmodeExtension& chosen, LONG n, const PrinterConfiguration& configuration) {
    // From 0 up, the choice is the index of an option in the description.
    const LONG choice = chosen.sGenericFeature[n];
    if (choice >= 0) return FirstOf(ConfigGetGenericFeatureOptionZqmData(configuration, n, choice));

    const std::string_view typed = GenericFeatureText(chosen, n);
    // With nothing typed the whole entry is empty, so no literal "%s" reaches the render module in
    // its place.
    if (typed.empty()) return {};
    std::string entry = FirstOf(ConfigGetGenericFeatureZqmData(configuration, n));
    // A plain replacement of the first "%s", not a printf call, so percent signs in the typed text
    // have no effect: "name=%s" and "A%d" give "name=A%d". A description without "%s" goes out
    // unchanged, and the typed text is dropped.
    if (const size_t place = entry.find("%s"); place != entry.npos) entry.replace(place, 2, typed);
    return entry;
}

void AppendGenericFeatures(JobBuffer& block, const DevmodeExtension& chosen,
                           const PrinterConfiguration& configuration) {
    const LONG count = GenericFeaturesInSettings(configuration);
    // The index n also counts the features that are unavailable, because it is the place in both
    // the settings and the description. Leaving one out must not shift those after it.
    for (LONG n = 0; n < count; ++n)
        if (!ConfigIsGenericFeatureUnavailable(configuration, n))
            JobAppendRaw(block, GenericFeatureEntry(chosen, n, configuration));
}

// The block of a printer language.

// All commands of the description, and which ranges of them the user chose.
void AppendColorCorrection(JobBuffer& block, const PrivateDevmode& settings,
                           const PrinterConfiguration& configuration) {
    std::vector<BYTE> commands(ConfigGetColorCorrectionCommandsSize(configuration));
    // Without commands there is nothing that the ranges could refer to, so none of the entries
    // below is written.
    if (commands.empty()) return;
    ConfigCopyColorCorrectionCommands(configuration, commands);
    // The size of the raw bytes, not of the Base64 text: for 300 bytes the number is 300, though
    // the text has 400 characters.
    JobAppendKeyNumber(block, "colorCorrectionCommandsSize", static_cast<LONG>(commands.size()));
    // A NUL ends an entry, and the commands are arbitrary bytes. Base64 keeps their NULs out of
    // the block.
    JobAppendKeyValue(block, "colorCorrectionCommands", Base64Encode(commands));
    if (settings.sImageHdrLength > 0)
        JobAppendKeyValue(block, "correctionImage", ListOf({settings.sImageHdrOffset, settings.sImageHdrLength}));

    const auto& ranges = settings.extension.ColorCommand;
    // The count comes from the devmode and may be larger than the array, hence the limit. A
    // negative count writes no range.
    const LONG count = std::min<LONG>(settings.sGenColorCmdCount, static_cast<LONG>(std::size(ranges)));
    // The length field also carries marks in some of its bits. They are masked out, so that the
    // entry has the bare offset and length.
    for (LONG index = 0; index < count; ++index)
        JobAppendIndexedKeyValue(
            block, "correctionGeneral", index,
            ListOf({ranges[index].sColorCmdOffset, ranges[index].sColorCmdLength & ~kColorCommandMarks}));
}

// Brightness and contrast are passed on only to a printer that has the commands, and only when
// they aren't 0. With the commands, a brightness of 10 and a contrast of 0, the block gets the
// switch and "brightness", but no "contrast".
void AppendLightness(JobBuffer& block, const PrivateDevmode& settings, const PrinterConfiguration& configuration) {
    const bool hasCommands = ConfigHasPcl5LightSatCmds(configuration);
    JobAppendKeyNumber(block, "lightnessSaturationCommands", hasCommands);
    if (hasCommands && settings.sBrightness) JobAppendKeyNumber(block, "brightness", settings.sBrightness);
    if (hasCommands && settings.sContrast) JobAppendKeyNumber(block, "contrast", settings.sContrast);
}

// From 0.01 mm to 0.0001 inches.
LONG MarginOf(DWORD length) { return static_cast<LONG>(static_cast<LONG>(length) * LONGLONG{1000} / 254); }

// The index of the paper goes into each of its entries and is what ties them together.
void AppendPaper(JobBuffer& block, LONG paper, const PrinterConfiguration& configuration) {
    JobAppendIndexedKeyValue(block, "paperSize.dimensions", paper,
                             ListOf({static_cast<LONG>(ConfigGetStandardPaperWidth(configuration, paper)),
                                     static_cast<LONG>(ConfigGetStandardPaperHeight(configuration, paper))}));
    JobAppendIndexedKeyNumber(block, "paperSize.dmPaperSize", paper, ConfigGetStandardPaperId(configuration, paper));
    JobAppendIndexedKeyNumber(block, "paperSize.pdlIndex", paper, ConfigGetStandardPaperPclCode(configuration, paper));
    // A paper without a string gets no such entry; its other keys are written in any case.
    if (const std::string text = ConfigCopyStandardPaperPdlString(configuration, paper); !text.empty())
        JobAppendIndexedKeyValue(block, "paperSize.pdlString", paper, text);

    // The render module reads the two in different orders.
    const Margins portrait = ConfigGetStandardMediaSizeMargins(configuration, paper, DMORIENT_PORTRAIT);
    // Left and top margins of 500, a bottom of 300 and a right of 400 (5, 5, 3 and 4 mm) give
    // "1968,1968,1181,1574". MarginOf multiplies in 64 bits and drops the fraction: 500 * 1000 /
    // 254 is 1968.5.
    JobAppendIndexedKeyValue(
        block, "paperSize.margins", paper,
        ListOf({MarginOf(portrait.left), MarginOf(portrait.top), MarginOf(portrait.bottom), MarginOf(portrait.right)}));
    const Margins landscape = ConfigGetStandardMediaSizeMargins(configuration, paper, DMORIENT_LANDSCAPE);
    // Here the right margin comes before the bottom one. The same four lengths would read
    // "1968,1968,1574,1181".
    JobAppendIndexedKeyValue(block, "paperSize.margins.landscape", paper,
                             ListOf({MarginOf(landscape.left), MarginOf(landscape.top), MarginOf(landscape.right),
                                     MarginOf(landscape.bottom)}));
}

void AppendLanguageDuplex(JobBuffer& block, const DriverDevmode& settings, const PrinterConfiguration& configuration) {
    // The question differs from the one in AppendRasterDuplex: what counts here is whether the
    // printer supports duplex.
    const bool isManual = !ConfigSupportsDuplex(configuration) && IsTwoSided(settings);
    AppendManualDuplex(block, isManual, configuration);
    if (!isManual) return;
    JobAppendKeyNumber(block, "duplexBackRotate", ConfigGetManualDuplexBackRotate(configuration));
    JobAppendKeyNumber(block, "duplexManualBackTray", ConfigGetManualDuplexBackTray(configuration));
}

void AppendLanguageSwitches(JobBuffer& block, const PrinterConfiguration& configuration) {
    JobAppendKeyNumber(block, "displayJobName", ConfigUsesPjlJobDisplay(configuration));
    JobAppendKeyNumber(block, "deviceCollate", ConfigHasDeviceCollationFeature(configuration));
    JobAppendKeyNumber(block, "noDuplexCommands", ConfigHasNoDuplexCmds(configuration));
    JobAppendKeyNumber(block, "mono", ConfigHasNoColorOption(configuration));
    // Languages other than PCL 5 and PCL 6 get just the four switches above.
    if (ConfigIsPcl5Output(configuration)) {
        // The configuration records the exception and the key states the rule, hence the negation.
        JobAppendKeyNumber(block, "customPaperCommands", !ConfigHasPcl5NoCustomPaperCmds(configuration));
        JobAppendKeyNumber(block, "noPclOnCollate", ConfigHasNoPclOnCollate(configuration));
        JobAppendKeyNumber(block, "noCID", ConfigHasPcl5NoCidCmd(configuration));
    } else if (ConfigIsPcl6Output(configuration)) {
        JobAppendKeyNumber(block, "noPclOnCollate", ConfigHasNoPclOnCollate(configuration));
        JobAppendKeyNumber(block, "duplexOrientDepend", ConfigHasPcl6OrientDuplex(configuration));
        JobAppendKeyNumber(block, "languageLevel", ConfigGetPdlMinorLevel(configuration));
        JobAppendKeyNumber(block, "deltaRow", ConfigHasPcl6DeltaRow(configuration));
    }
}

}  // namespace

RenderBlock JobBuildRasterRenderParameters(char* buffer, DWORD& size, const DriverDevmode& settings,
                                           const PrinterConfiguration& configuration) {
    const DevmodeExtension& chosen = settings.priv.extension;
    JobBuffer block(buffer, size);
    // The zeros behind the last entry come from this call, so it has to precede the first append.
    block.clear();
    JobAppendKeyValue(block, "modelName",
                      ToAnsi(GetPrinterDriverName(configuration.printer)).substr(0, kLongestModelName));
    AppendRasterColor(block, chosen, configuration);
    // sResolution is an index into the configuration's resolutions, not a number of dots. The two
    // directions are looked up separately.
    JobAppendKeyNumber(block, "dpi.x", ConfigGetResolutionX(configuration, chosen.sResolution));
    JobAppendKeyNumber(block, "dpi.y", ConfigGetResolutionY(configuration, chosen.sResolution));
    // Contrast and brightness are written even when they are 0, unlike in AppendLightness.
    JobAppendKeyNumber(block, "contrast", settings.priv.sContrast);
    JobAppendKeyNumber(block, "brightness", settings.priv.sBrightness);
    JobAppendRaw(block, FirstOf(ConfigGetOutputBinZqmData(configuration, chosen.sOutput)));
    AppendRasterDuplex(block, settings, configuration);
    AppendGenericFeatures(block, chosen, configuration);
    return Finish(block, size);
}

RenderBlock JobBuildRenderParameters(char* buffer, DWORD& size, const WCHAR* jobName, DriverDevmode& settings,
                                     const SharedConfiguration& shared) {
    // The null test must come first, since HasPrinter dereferences the pointer. On failure the
    // buffer stays untouched.
    if (!shared || !HasPrinter(*shared)) return Fail(size);
    const PrinterConfiguration& configuration = *shared;
    if (ConfigIsPlainImageOutput(configuration))
        return JobBuildRasterRenderParameters(buffer, size, settings, configuration);

    JobBuffer block(buffer, size);
    // JobTextOf calls the writer once for the size and, if there is any text, again to fill it.
    // JobWriteTicketText takes the settings by non-const reference, which is why this builder
    // can't have them const like the others.
    JobAppendKeyValue(block, "pjl", JobTextOf([&](char* text, DWORD& room) {
                          JobWriteTicketText(text, room, jobName, settings, shared, false);
                      }));
    AppendColorCorrection(block, settings.priv, configuration);
    AppendLightness(block, settings.priv, configuration);
    // The whole table of standard papers goes out, not just the paper of this job, so the size of
    // the block grows with the table.
    for (LONG paper = 0; paper < ConfigGetStandardPaperCount(configuration); ++paper)
        AppendPaper(block, paper, configuration);
    AppendLanguageDuplex(block, settings, configuration);
    AppendLanguageSwitches(block, configuration);
    // Must come after the last entry and before Finish, which reports the offset as it then
    // stands.
    JobEndBlock(block);
    return Finish(block, size);
}

RenderBlock JobBuildSheetRenderParameters(char* buffer, DWORD& size, const DriverDevmode& settings,
                                          const PrinterConfiguration& configuration) {
    // There is no test for plain image output here: a sheet gets the raster block whatever the
    // printer takes.
    if (!HasPrinter(configuration)) return Fail(size);
    return JobBuildRasterRenderParameters(buffer, size, settings, configuration);
}

RenderBlock JobBuildEndRenderParameters(char* buffer, DWORD& size, const DriverDevmode& settings,
                                        const PrinterConfiguration& configuration) {
    if (!HasPrinter(configuration)) return Fail(size);
    if (ConfigIsPlainImageOutput(configuration))
        return JobBuildRasterRenderParameters(buffer, size, settings, configuration);

    JobBuffer block(buffer, size);
    const std::string pjl =
        JobTextOf([&](char* text, DWORD& room) { JobWriteEndPjl(text, room, settings, configuration); });
    // Without PJL the block stays empty. A terminator is put in the buffer if there is room, but
    // it isn't counted in the size, and the test for room keeps the write away from a caller who
    // is just asking for the size.
    if (!pjl.empty()) {
        JobAppendKeyValue(block, "pjl", pjl);
        JobEndBlock(block);
    } else if (block.hasRoomFor(1)) {
        *buffer = '\0';
    }
    return Finish(block, size);
}
