#include "config/config_forms.h"

#include <algorithm>
#include <cstring>

#include "config/config_papers.h"
#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "pal/lengths.h"

namespace {

SpoolerRecords<FORM_INFO_1W> ReadForms(HANDLE printer) {
    return ReadFromSpooler<FORM_INFO_1W>([printer](BYTE* block, DWORD size, DWORD* needed, DWORD* count) {
        return EnumFormsW(printer, 1, block, size, needed, count);
    });
}

// From 0.001 mm to 0.01 mm.
DWORD InHundredths(LONG length) { return static_cast<DWORD>((int64_t{length} + 5) / 10); }

bool IsPaper(const PrinterConfiguration& configuration, const CustomSizeEntry& size) {
    for (LONG paper = 0; paper < ConfigGetPaperCount(configuration); ++paper)
        if (ConfigGetPaperWidthAt(configuration, paper) == size.width &&
            ConfigGetPaperHeightAt(configuration, paper) == size.length)
            return true;
    return false;
}

bool FitsPrinter(const PrinterConfiguration& configuration, const CustomSizeEntry& size) {
    const auto isWithin = [](DWORD length, LONG minimum, LONG maximum) {
        return static_cast<LONG>(length) >= minimum && static_cast<LONG>(length) <= maximum;
    };
    return isWithin(size.width, ConfigGetMinCustomPaperWidth(configuration),
                    ConfigGetMaxCustomPaperWidth(configuration)) &&
           isWithin(size.length, ConfigGetMinCustomPaperHeight(configuration),
                    ConfigGetMaxCustomPaperHeight(configuration));
}

// The users' rights on the handle may not reach as far as their rights on the printer.
void WritePaperSizes(HANDLE printer, const std::vector<PaperSizeEntry>& papers) {
    const DWORD size = static_cast<DWORD>(papers.size() * sizeof(PaperSizeEntry));
    if (PrinterDataWrite(printer, stored::paperSizes, REG_BINARY, papers.data(), size) != ERROR_ACCESS_DENIED) return;
    const HeapBlock<PRINTER_INFO_2W> information = GetPrinterInfo2(printer);
    if (!information) return;
    if (const PrinterHandle reopened = OpenPrinterByName(ViewOf(information->pPrinterName)))
        PrinterDataWrite(reopened.get(), stored::paperSizes, REG_BINARY, papers.data(), size);
}

// The render module knows papers by what was ever published, so records stay when their form or size is gone.
bool PublishPaperSizes(HANDLE printer, const std::vector<CustomSizeEntry>& sizes, WORD firstId) {
    const StoredValue stored = PrinterDataRead(printer, stored::paperSizes);
    if (stored.unreadable) return false;
    std::vector<PaperSizeEntry> papers(stored.bytes.size() / sizeof(PaperSizeEntry));
    if (!papers.empty()) std::memcpy(papers.data(), stored.bytes.data(), papers.size() * sizeof(PaperSizeEntry));

    const size_t known = papers.size();
    for (const CustomSizeEntry& size : sizes) {
        const PaperSizeEntry paper = {firstId++, static_cast<WORD>(size.width / 10),
                                      static_cast<WORD>(size.length / 10)};
        if (std::ranges::find(papers, paper) == papers.end()) papers.push_back(paper);
    }
    if (papers.size() > known) WritePaperSizes(printer, papers);
    return true;
}

}  // namespace

std::optional<std::vector<CustomSizeEntry>> ReadFormCustomSizes(HANDLE printer,
                                                                const PrinterConfiguration& configuration) {
    const SpoolerRecords<FORM_INFO_1W> forms = ReadForms(printer);
    if (forms.failed || configuration.unread.userSizes) return std::nullopt;
    const bool isMetric = LocaleIsMetric();
    std::vector<CustomSizeEntry> sizes;
    for (const FORM_INFO_1W& form : forms) {
        if (form.Flags != FORM_USER) continue;
        CustomSizeEntry size = {
            .width = InHundredths(form.Size.cx), .length = InHundredths(form.Size.cy), .metric = isMetric, .name = {}};
        SetFieldText(size.name, ViewOf(form.pName));
        if (FitsPrinter(configuration, size) && !IsPaper(configuration, size)) sizes.push_back(size);
    }
    if (sizes.empty()) return sizes;
    const WORD firstId = static_cast<WORD>(kFirstCustomPaperId + ConfigGetUserCustomSizeCount(configuration));
    if (!PublishPaperSizes(printer, sizes, firstId)) return std::nullopt;
    return sizes;
}

std::optional<PaperDimensions> FindFormSize(HANDLE printer, WideView name) {
    const auto inTenths = [](LONG length) { return static_cast<WORD>(InTenths(InHundredths(length))); };
    for (const FORM_INFO_1W& form : ReadForms(printer))
        if (EqualIgnoringCase(ViewOf(form.pName), name))
            return PaperDimensions{inTenths(form.Size.cx), inTenths(form.Size.cy), LocaleIsMetric()};
    return std::nullopt;
}

std::optional<std::vector<WideText>> ReadUserFormNames(HANDLE printer) {
    const SpoolerRecords<FORM_INFO_1W> forms = ReadForms(printer);
    if (forms.failed) return std::nullopt;
    std::vector<WideText> names;
    for (const FORM_INFO_1W& form : forms)
        if (form.Flags == FORM_USER) names.emplace_back(ViewOf(form.pName));
    return names;
}
