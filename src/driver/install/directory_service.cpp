#include "driver/install/directory_service.h"

#include "config/config_features.h"
#include "config/config_language.h"
#include "config/config_media.h"
#include "config/config_options.h"
#include "config/config_papers.h"
#include "config/config_texts.h"

namespace {

constexpr const WCHAR* kKey = TEXT("DsDriver");
constexpr size_t kLongestPaperName = 260;

void Publish(HANDLE printer, const WCHAR* name, DWORD type, const void* data, size_t size) {
    SetPrinterDataExW(printer, kKey, name, type, static_cast<BYTE*>(const_cast<void*>(data)), static_cast<DWORD>(size));
}

void PublishYes(HANDLE printer, const WCHAR* name, bool yes) {
    const BYTE value = yes;
    Publish(printer, name, REG_BINARY, &value, sizeof value);
}

void PublishList(HANDLE printer, const WCHAR* name, WideView list) {
    Publish(printer, name, REG_MULTI_SZ, list.data(), list.size() * sizeof(WCHAR));
}

// An empty entry would end the list.
void AppendEntry(WideText& list, WideView text, size_t longest) {
    if (!text.empty()) list.append(text.substr(0, FittingLength(text, longest))).push_back(WCHAR{});
}

// A list of texts, as long as the directory takes it. The last one may be cut.
WideText BinNames(const PrinterConfiguration& configuration) {
    constexpr size_t kLongest = 512;
    WideText names;
    for (LONG bin = 0; bin < ConfigGetInputBinOptionCount(configuration) && names.size() + 2 < kLongest; ++bin) {
        const WideText name = ConfigGetInputBinOptionDisplayName(configuration, bin);
        const size_t length = FittingLength(name, kLongest - names.size() - 2);
        if (length) names.append(name, 0, length).push_back(WCHAR{});
    }
    return names + WCHAR{};
}

}  // namespace

bool PublishDsDriverOptions(PrinterConfiguration& configuration, bool alsoShared) {
    const bool isSaved = ConfigSaveInstallableOptions(configuration, alsoShared);

    const HANDLE printer = configuration.printer;
    PublishYes(printer, TEXT("printDuplexSupported"), ConfigSupportsDuplex(configuration));
    PublishYes(printer, TEXT("printStaplingSupported"), ConfigGetStaplingOptionCount(configuration) > 0);
    PublishList(printer, TEXT("printBinNames"), BinNames(configuration));
    if (const DWORD kilobytes = ConfigGetMemorySize(configuration) * 1024)
        Publish(printer, TEXT("printMemory"), REG_DWORD, &kilobytes, sizeof kilobytes);
    else
        DeletePrinterDataExW(printer, kKey, TEXT("printMemory"));
    return isSaved;
}

void PublishSupportedPapers(const PrinterConfiguration& configuration) {
    WideText names;
    for (LONG standard = 0; standard < ConfigGetStandardPaperCount(configuration); ++standard)
        AppendEntry(names, ConfigGetStandardPaperLabel(configuration, standard), kLongestPaperName);
    AppendEntry(names, ConfigLoadString(configuration, IDS_PAPER_CUSTOM), 64);
    PublishList(configuration.printer, TEXT("printMediaSupported"), names.append(2, WCHAR{}));
}

void PublishReadyPaper(HANDLE printer, WideView name) {
    WideText names;
    AppendEntry(names, name, kLongestPaperName);
    PublishList(printer, TEXT("printMediaReady"), names + WCHAR{});
}
