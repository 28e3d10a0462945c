#include "driver/install/custom_forms.h"

#include <algorithm>
#include <cstring>
#include <tuple>

#include "config/config_forms.h"
#include "config/config_papers.h"
#include "config/config_watermarks.h"
#include "config/settings_lists.h"
#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "driver/install/paper_records.h"
#include "pal/lengths.h"

namespace {

// The printer's own forms. One that a user has defined under the same name stays: all printers share the forms.
class PrinterForms {
  public:
    explicit PrinterForms(HANDLE printer) : _printer(printer), _userForms(ReadUserFormNames(printer)) {}

    // Lengths in 0.01 mm; forms have them in 0.001 mm.
    void replace(WideText name, DWORD width, DWORD length, const Margins& margins) const {
        const auto isSame = [&](const WideText& form) { return EqualIgnoringCase(form, name); };
        const bool mayBeUsers = !_userForms || std::ranges::any_of(*_userForms, isSame);
        const auto fine = [](DWORD hundredths) { return static_cast<LONG>(hundredths * 10); };
        FORM_INFO_1W form = {.Flags = FORM_PRINTER,
                             .pName = name.data(),
                             .Size = {fine(width), fine(length)},
                             .ImageableArea = {fine(margins.left), fine(margins.top), fine(width - margins.right),
                                               fine(length - margins.bottom)}};
        if (!mayBeUsers) DeleteFormW(_printer, name.data());
        AddFormW(_printer, 1, reinterpret_cast<BYTE*>(&form));  // refused while a form has the name
    }

  private:
    HANDLE _printer;
    std::optional<std::vector<WideText>> _userForms;
};

void RegisterUserSizeForms(const PrinterConfiguration& configuration) {
    const PrinterForms forms(configuration.printer);
    const Margins margins = ConfigGetCustomMediaSizeMargins(configuration, DMORIENT_PORTRAIT);
    for (const CustomSizeEntry& size : configuration.userSizes)
        forms.replace(WideText(FieldText(size.name)), size.width, size.length, margins);
}

// Printer data begins with a record for each such paper of the description. One that it lacks stays zero.
std::vector<PaperSizeEntry> DescribedPaperSizes(const PrinterConfiguration& configuration) {
    std::vector<PaperSizeEntry> described = MakePaperSizes(configuration);
    described.resize(described.size() - std::min(described.size(), configuration.customPapers.size()));
    StoredValue known = PrinterDataRead(configuration.printer, stored::paperSizes);
    if (known.unreadable || described.empty()) return described;
    known.bytes.resize(described.size() * sizeof(PaperSizeEntry));
    std::memcpy(described.data(), known.bytes.data(), known.bytes.size());
    return described;
}

// After the papers that the render module knows already.
void AppendCustomSizes(const PrinterConfiguration& configuration, bool alsoShared) {
    const StoredValue known = PrinterDataRead(configuration.printer, stored::paperSizes);
    if (known.unreadable) return;
    std::vector<BYTE> records = known.bytes;
    WORD paperId = kFirstCustomPaperId;
    for (const CustomSizeEntry& size : configuration.userSizes) {
        const PaperSizeEntry entry = {paperId++, static_cast<WORD>(size.width / 10),
                                      static_cast<WORD>(size.length / 10)};
        const BYTE* const bytes = reinterpret_cast<const BYTE*>(&entry);
        records.insert(records.end(), bytes, bytes + sizeof entry);
    }
    PrinterDataWrite(configuration.printer, stored::paperSizes, REG_BINARY, records.data(), records.size(), alsoShared);
}

void TakeOverCustomSizes(PrinterConfiguration& configuration, const WideText& driverIni, bool alsoShared) {
    if (!ConfigLoadCustomSizes(configuration, driverIni)) return;
    std::ignore = SettingsWriteCustomSizes(configuration.printer, configuration);
    RegisterUserSizeForms(configuration);
    AppendCustomSizes(configuration, alsoShared);
}

void TakeOverWatermarks(PrinterConfiguration& configuration, const WideText& driverIni) {
    std::vector<WatermarkRecord> watermarks = SettingsReadWatermarkSection(driverIni);
    if (watermarks.empty()) return;
    if (ConfigIsXpsPipeline(configuration))  // without overlay files, its watermarks are known by their text
        for (WatermarkRecord& watermark : watermarks) {
            SetFieldText(watermark.WMFileName, FieldText(watermark.WMString));
            watermark.WMResolution = 1;
            watermark.WMWidth = watermark.WMHeight = 1;
        }
    std::ignore = ConfigStoreWatermarks(configuration, watermarks);
}

}  // namespace

void RegisterPaperForms(const PrinterConfiguration& configuration) {
    const PrinterForms forms(configuration.printer);
    for (LONG paper = 0; paper < ConfigGetPaperCount(configuration); ++paper)
        if (const LONG id = ConfigGetPaperIdAt(configuration, paper); id > DMPAPER_USER)
            forms.replace(ConfigGetPaperLabelAt(configuration, paper), ConfigGetPaperWidthAt(configuration, paper),
                          ConfigGetPaperHeightAt(configuration, paper),
                          ConfigGetPaperMargins(configuration, static_cast<WORD>(id), DMORIENT_PORTRAIT));
}

void RegisterCustomSizeForms(PrinterConfiguration& configuration, bool alsoShared) {
    const WideText driverIni = FindDriverIni(configuration.printer);
    if (driverIni.empty()) return;
    TakeOverCustomSizes(configuration, driverIni, alsoShared);
    TakeOverWatermarks(configuration, driverIni);
}

void RegisterUserSizes(const PrinterConfiguration& configuration) {
    RegisterUserSizeForms(configuration);
    std::vector<PaperSizeEntry> papers = DescribedPaperSizes(configuration);
    WORD paperId = kFirstCustomPaperId;
    for (const CustomSizeEntry& size : configuration.userSizes)
        papers.push_back(
            {paperId++, static_cast<WORD>(InTenths(size.width)), static_cast<WORD>(InTenths(size.length))});
    if (papers.empty()) return PrinterDataDelete(configuration.printer, stored::paperSizes);
    PrinterDataWrite(configuration.printer, stored::paperSizes, REG_BINARY, papers.data(),
                     papers.size() * sizeof(PaperSizeEntry));
}
