#include "driver/printing/device_capabilities.h"

#include <array>
#include <span>

#include "config/config_features.h"
#include "config/config_language.h"
#include "config/config_media.h"
#include "config/config_papers.h"
#include "config/config_texts.h"
#include "config/paper_dimensions.h"
#include "config/render_module.h"
#include "driver/devmode/devmode.h"
#include "driver/devmode/devmode_fields.h"
#include "driver/devmode/stored_default.h"
#include "ids/strings.h"
#include "pal/lengths.h"

namespace {

struct Question {
    const PrinterConfiguration& printer;
    WideView deviceName;
    void* output;
};

// A list of answers, one after the other. Without an output they are only counted.
class Entries {
  public:
    explicit Entries(void* output) : _place(static_cast<BYTE*>(output)) {}

    template <typename Entry>
    void add(const Entry& entry) {
        ++_count;
        if (!_place) return;
        std::memcpy(_place, &entry, sizeof entry);
        _place += sizeof entry;
    }
    template <size_t size>
    void addText(WideView text) {
        std::array<WCHAR, size> slot = {};
        CopyText(slot.data(), size, text);
        add(slot);
    }
    DWORD count() const { return _count; }

  private:
    BYTE* _place;
    DWORD _count = 0;
};

template <typename Queries, typename Add>
DWORD ListOffered(const Question& question, Add add) {
    Entries entries(question.output);
    for (LONG option = 0; option < Queries::optionCount(question.printer); ++option)
        if (!Queries::isOptionDisabled(question.printer, option)) add(entries, question.printer, option);
    return entries.count();
}

DWORD ListBins(const Question& question) {
    return ListOffered<InputBinQueries>(
        question, [](Entries& bins, auto& printer, LONG tray) { bins.add(ConfigGetInputBinId(printer, tray)); });
}
DWORD ListBinNames(const Question& question) {
    return ListOffered<InputBinQueries>(question, [](Entries& names, auto& printer, LONG tray) {
        names.addText<24>(ConfigGetInputBinOptionDisplayName(printer, tray));
    });
}
DWORD ListMediaTypes(const Question& question) {
    return ListOffered<MediaTypeQueries>(question, [](Entries& types, auto& printer, LONG option) {
        types.add(static_cast<DWORD>(ConfigMediaTypeIndexToValue(printer, option)));
    });
}
DWORD ListMediaTypeNames(const Question& question) {
    return ListOffered<MediaTypeQueries>(question, [](Entries& names, auto& printer, LONG option) {
        names.addText<64>(ConfigGetMediaTypeOptionDisplayName(printer, option));
    });
}

// Last comes a size that the user may type, where the printer takes any.
constexpr LONG kUserSize = -1;
template <typename Add>
DWORD ListPapers(const Question& question, Add add) {
    const PrinterConfiguration& printer = question.printer;
    Entries entries(question.output);
    for (LONG paper = 0; paper < ConfigGetPaperCount(printer); ++paper)
        if (!ConfigIsPaperDisabledAt(printer, paper) && ConfigGetPaperIdAt(printer, paper) != DMPAPER_USER)
            add(entries, printer, paper);
    if (ConfigSupportsCustomMediaSize(printer)) add(entries, printer, kUserSize);
    return entries.count();
}

DWORD ListPaperCodes(const Question& question) {
    return ListPapers(question, [](Entries& codes, auto& printer, LONG paper) {
        codes.add(static_cast<WORD>(paper == kUserSize ? DMPAPER_USER : ConfigGetPaperIdAt(printer, paper)));
    });
}
DWORD ListPaperSizes(const Question& question) {
    return ListPapers(question, [](Entries& sizes, auto& printer, LONG paper) {
        const PaperDimensions size =
            paper == kUserSize ? GetPaperDimensions(printer, DMPAPER_USER) : GetPaperDimensionsAt(printer, paper);
        sizes.add(POINT{size.width, size.length});
    });
}
DWORD ListPaperNames(const Question& question) {
    return ListPapers(question, [](Entries& names, auto& printer, LONG paper) {
        names.addText<64>(paper == kUserSize ? ConfigLoadString(printer, IDS_PAPER_CUSTOM)
                                             : ConfigGetPaperLabelAt(printer, paper));
    });
}

DWORD NamePaperReady(const Question& question) {
    Entries names(question.output);
    const bool isA4 = LocaleGetDefaultPaperSize() == DMPAPER_A4;
    names.addText<64>(ConfigLoadString(question.printer, isA4 ? IDS_PAPER_A4 : IDS_PAPER_LETTER));
    return names.count();
}

DWORD ListResolutions(const Question& question) {
    const PrinterConfiguration& printer = question.printer;
    Entries resolutions(question.output);
    for (LONG option = 0; option < ConfigGetResolutionOptionCount(printer); ++option) {
        const POINT dots = {ConfigGetResolutionX(printer, option), ConfigGetResolutionY(printer, option)};
        if (dots.x == dots.y || !ConfigIsXpsPipeline(printer)) resolutions.add(dots);
    }
    return resolutions.count();
}

DWORD ListPagesPerSheet(const Question& question) {
    const bool isXps = ConfigIsXpsPipeline(question.printer);
    const bool isImage = ConfigIsImageOutput(question.printer);
    Entries values(question.output);
    for (DWORD pages : {1, 2, 4, 6, 8, 9, 12, 16, 25, 32})
        if (pages <= 9 || pages == 16 || isXps || (isImage && pages != 32)) values.add(pages);
    return values.count();
}

const WCHAR* PersonalityOf(const PrinterConfiguration& printer) {
    if (ConfigIsApplicationPcl6Output(printer)) return TEXT("PCLXL");
    if (ConfigIsApplicationPclOutput(printer)) return ConfigIsColorCapable(printer) ? TEXT("PCL5c") : TEXT("PCL5e");
    if (ConfigIsApplicationPostScriptOutput(printer)) return TEXT("PostScript");
    return ConfigIsApplicationXpsOutput(printer) ? TEXT("XPS") : nullptr;
}
DWORD NamePersonality(const Question& question) {
    Entries names(question.output);
    if (const WCHAR* const name = PersonalityOf(question.printer)) names.addText<32>(name);
    return names.count();
}

DWORD GetFields(const Question& question) {
    DWORD fields = kBasicFields;
    if (ConfigSupportsDuplex(question.printer)) fields |= DM_DUPLEX;
    if (ConfigIsColorCapable(question.printer)) fields |= kColorFields;
    if (ConfigIsApplicationPostScriptOutput(question.printer)) fields |= DM_SCALE;
    return fields;
}

DWORD Pack(PaperExtent extent) { return MAKELONG(extent.width, extent.length); }

// The spooler asks for the version before it spools a job.
DWORD GetSpecVersion(const Question& question) {
    SetPrinterSpoolDirectory(question.printer, question.deviceName);
    return DM_SPECVERSION;
}

// Answers that hold for every printer, also one whose description cannot be read.
constexpr struct {
    WORD capability;
    DWORD answer;
} kFixedAnswers[] = {
    {DC_SIZE, sizeof(DEVMODEW)},
    {DC_EXTRA, sizeof(PrivateDevmode)},
    {DC_FILEDEPENDENCIES, 0},
    {DC_ORIENTATION, 90},
    {DC_COLLATE, 1},
    {DC_PRINTRATEUNIT, PRINTRATEUNIT_PPM},
};

constexpr struct {
    WORD capability;
    DWORD (*answer)(const Question& question);
} kAnswers[] = {
    {DC_FIELDS, GetFields},
    {DC_PAPERS, ListPaperCodes},
    {DC_PAPERSIZE, ListPaperSizes},
    {DC_MINEXTENT, [](const Question& question) { return Pack(GetMinPaperExtent(question.printer)); }},
    {DC_MAXEXTENT, [](const Question& question) { return Pack(GetMaxPaperExtent(question.printer)); }},
    {DC_BINS, ListBins},
    {DC_DUPLEX, [](const Question& question) -> DWORD { return ConfigSupportsDuplex(question.printer); }},
    {DC_VERSION, GetSpecVersion},
    {DC_DRIVER, [](const Question& question) -> DWORD { return GetRenderModuleVersion(question.printer); }},
    {DC_BINNAMES, ListBinNames},
    {DC_ENUMRESOLUTIONS, ListResolutions},
    {DC_TRUETYPE,
     [](const Question& question) -> DWORD {
         return ConfigIsImageOutput(question.printer) ? DCTT_BITMAP : DCTT_BITMAP | DCTT_DOWNLOAD;
     }},
    {DC_PAPERNAMES, ListPaperNames},
    {DC_COPIES, [](const Question& question) -> DWORD { return CopiesLimit(question.printer); }},
    {DC_PERSONALITY, NamePersonality},
    {DC_PRINTRATE, [](const Question& question) -> DWORD { return ConfigGetEngineSpeed(question.printer); }},
    {DC_PRINTRATEPPM, [](const Question& question) -> DWORD { return ConfigGetEngineSpeed(question.printer); }},
    {DC_PRINTERMEM, [](const Question& question) { return ConfigGetMemorySize(question.printer) * 1024; }},
    {DC_MEDIAREADY, NamePaperReady},
    {DC_STAPLE, [](const Question& question) -> DWORD { return ConfigGetStaplingOptionCount(question.printer) > 0; }},
    {DC_COLORDEVICE, [](const Question& question) -> DWORD { return ConfigHasColorOption(question.printer); }},
    {DC_NUP, ListPagesPerSheet},
    {DC_MEDIATYPENAMES, ListMediaTypeNames},
    {DC_MEDIATYPES, ListMediaTypes},
};

}  // namespace

DWORD GetDeviceCapability(HANDLE printer, WideView deviceName, WORD capability, void* output) {
    for (const auto& row : kFixedAnswers)
        if (row.capability == capability) return row.answer;
    const OwnedConfiguration configuration(ConfigCreate(printer, ConfigModeCapabilities));
    if (!configuration) return GDI_ERROR;
    for (const auto& row : kAnswers)
        if (row.capability == capability) return row.answer({*configuration, deviceName, output});
    return 0;
}
