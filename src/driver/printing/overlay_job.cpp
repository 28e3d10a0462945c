#include "driver/printing/overlay_job.h"

#include <string>

#include "config/model/bin_ids.h"
#include "config/store/printer_access.h"
#include "config/watermark_record.h"
#include "driver/printing/overlay_page.h"
#include "pal/lengths.h"

namespace {

// The job's page is a square, as large as the render module's coordinates allow.
struct JobSetup {
    SHORT pageSide = 16384;        // 0.1 mm
    HeapBlock<DEVMODEA> settings;  // none: the printer's own
    std::string spoolFile;
};

SHORT PageSideFor(SHORT resolution) {
    constexpr LONG kMostDots = 32767;
    return static_cast<SHORT>(resolution >= 300 && resolution <= 1200 ? kMostDots * kTenthsPerInch / resolution : 6900);
}

bool IsNearerToLevel(DWORD angle) { return angle <= 450 || (angle >= 1350 && angle <= 2250) || angle >= 3150; }

void ChooseSettings(HANDLE printer, OverlayJobRequest& request, JobSetup& setup) {
    const auto ask = [&](DEVMODEA* output, DEVMODEA* input, DWORD mode) {
        return DocumentPropertiesA(nullptr, printer, request.cPrinterName, output, input, mode);
    };
    const LONG size = ask(nullptr, nullptr, 0);
    if (size < LONG{sizeof(DEVMODEA)}) return;
    const HeapBlock<DEVMODEA> wanted = MakeHeapBlock<DEVMODEA>(size);
    HeapBlock<DEVMODEA> merged = MakeHeapBlock<DEVMODEA>(size);
    if (!wanted || !merged || ask(wanted.get(), nullptr, DM_OUT_BUFFER) < 0) return;
    if (wanted->dmPrintQuality != wanted->dmYResolution) {  // letters are measured and turned in square dots
        wanted->dmPrintQuality = wanted->dmYResolution = static_cast<SHORT>(request.ulResolution);
        if (ask(wanted.get(), wanted.get(), DM_IN_BUFFER | DM_OUT_BUFFER) < 0) return;
    }

    setup.pageSide = PageSideFor(wanted->dmPrintQuality);
    wanted->dmPaperSize = DMPAPER_USER;
    wanted->dmPaperLength = wanted->dmPaperWidth = setup.pageSide;
    wanted->dmOrientation = IsNearerToLevel(request.lAngle) ? DMORIENT_LANDSCAPE : DMORIENT_PORTRAIT;
    if ((wanted->dmFields & DM_COLOR) && wanted->dmColor == DMCOLOR_MONOCHROME) wanted->dmColor = DMCOLOR_COLOR;
    wanted->dmDefaultSource = kOverlayBin;
    if (ask(merged.get(), wanted.get(), DM_IN_BUFFER | DM_OUT_BUFFER) >= 0) setup.settings = std::move(merged);
}

// A printer that prints into a file would ask the user for a name: it gets a temporary one. Empty for any other.
std::string MakeSpoolFile(HANDLE printer) {
    const auto information = ReadFromSpooler<PRINTER_INFO_2A>(
        [=](BYTE* block, DWORD size, DWORD* needed, DWORD*) { return GetPrinterA(printer, 2, block, size, needed); });
    const char* const port = information.block ? information.block->pPortName : nullptr;
    if (!port || std::string_view(port).find("FILE:") == std::string_view::npos) return {};
    const std::string folder = ToAnsi(TemporaryFolder());
    char file[MAX_PATH] = {};
    return !folder.empty() && GetTempFileNameA(folder.c_str(), "MWM", 0, file) ? file : "";
}

JobSetup SetUpJob(OverlayJobRequest& request) {
    JobSetup setup;
    HANDLE opened = nullptr;
    if (!OpenPrinterA(request.cPrinterName, &opened, nullptr)) return setup;
    const PrinterHandle printer(opened);
    ChooseSettings(printer.get(), request, setup);
    setup.spoolFile = MakeSpoolFile(printer.get());
    return setup;
}

// False when the spooler has got no page.
bool PrintOverlay(OverlayJobRequest& request, const JobSetup& setup) {
    const DeviceContext dc(CreateDCA("WINSPOOL", request.cPrinterName, nullptr, setup.settings.get()));
    if (!dc) return false;
    const DOCINFOA document = {sizeof document, "makewm", request.cOutputFile, nullptr, 0};
    const char* const spoolFile = setup.spoolFile.empty() ? nullptr : setup.spoolFile.c_str();
    const auto makePage = request.ulType == WatermarkImage ? MakeImageOverlay : MakeTextOverlay;
    const bool isDrawn = makePage(dc.get(), request, document, spoolFile);
    const bool isPageComplete = EndPage(dc.get()) > 0;
    const bool isSpooled = EndDoc(dc.get()) > 0;
    return isDrawn && isPageComplete && isSpooled;
}

// Without a resolution every length fits.
bool Fits(LONG dots, DWORD resolution, SHORT pageSide) {
    return dots >= 0 && (resolution == 0 || LONGLONG{dots} * kTenthsPerInch / resolution < pageSide);
}

}  // namespace

void MakeOverlayJob(OverlayJobRequest& request) {
    const JobSetup setup = SetUpJob(request);
    const bool printed = PrintOverlay(request, setup);
    if (!setup.spoolFile.empty()) DeleteFileA(setup.spoolFile.c_str());
    if (!printed) return;
    const bool fits = Fits(request.lWidth, request.ulResolution, setup.pageSide) &&
                      Fits(request.lHeight, request.ulResolution, setup.pageSide);
    request.lResult = fits ? OverlayMade : OverlayTooLarge;
}
