#include "ui/framework/sheet_watermarks.h"

#include "config/config_language.h"
#include "config/config_watermarks.h"
#include "drawing/gdi.h"
#include "driver/devmode/stored_default.h"
#include "driver/devmode/watermark_output.h"
#include "ui/framework/sheet_choices.h"

namespace {

constexpr SHORT kAltEscapeTransparency = -1;

template <size_t size>
void SetAnsiText(char (&field)[size], WideView text) {
    field[ToAnsi(text).copy(field, size - 1)] = '\0';
}

void DescribeText(OverlayJobRequest& request, const WatermarkRecord& record, const SheetContext& sheet) {
    SetAnsiText(request.cText, FieldText(record.WMString));
    SetAnsiText(request.cFaceName, FieldText(record.WMFace));
    request.ulCharSet = record.WMCharSet;
    request.ulOutline = record.WMOutline;
    request.ulPointSize = record.WMSize;
    request.ulBold = record.WMBold;
    request.ulItalic = record.WMItalic;
    request.ulRtl = record.WMRTL;
    const bool isRaster = ConfigIsPlainImageOutput(*sheet.config);
    request.ulColor = isRaster ? record.WMColor : GreyOf(record.WMColor);
    request.ulAltEscape = !isRaster && sheet.devmode->priv.extension.sWMTransparency == kAltEscapeTransparency;
}

// For the monochrome file.
OverlayJobRequest RequestFor(const WatermarkRecord& record, const SheetContext& sheet) {
    OverlayJobRequest request;
    SetAnsiText(request.cPrinterName, FieldText(sheet.printerName));
    SetAnsiText(request.cOutputFile, FieldText(record.WMFileName));
    request.ulType = record.WMType;
    request.ulResolution = record.WMResolution;
    request.lAngle = record.WMAngle;
    if (record.WMType == WatermarkText) {
        DescribeText(request, record, sheet);
    } else {
        SetAnsiText(request.cImageFile, ConfigGetWatermarkImageFileName(record));
        request.ulScaleX = record.WMScaleX;
        request.ulScaleY = record.WMScaleY;
    }
    return request;
}

// Those that the system's code page lacks, before the job sees them. The XPS pipeline gets the text itself.
bool LosesCharacters(const WatermarkRecord& record, const PrinterConfiguration& configuration) {
    const WideView text = FieldText(record.WMString);
    return WatermarkNeedsOverlay(record, configuration) && FromAnsi(ToAnsi(text)) != text;
}

void MakeColorFile(const WatermarkRecord& record, const SheetContext& sheet) {
    OverlayJobRequest request = RequestFor(record, sheet);
    SetAnsiText(request.cOutputFile, FieldText(record.WMColorFile));
    request.ulColor = record.WMColor;
    MakeOverlayJob(request);
}

}  // namespace

// The job is printed with the printer's default settings, so the overlay has their resolution.
OverlayResult CreateWatermarkFile(const SheetContext& sheet, WatermarkRecord& record, bool trial) {
    record.WMResolution = static_cast<SHORT>(DevmodeReadPrinterDefault(*sheet.config).priv.ulResolution);
    WatermarkNameFiles(record, *sheet.config, trial);

    OverlayJobRequest request = RequestFor(record, sheet);
    MakeOverlayJob(request);
    record.WMWidth = request.lWidth;
    record.WMHeight = request.lHeight;
    if (record.WMType == WatermarkText)
        record.WMChanged = request.ulTextChanged || LosesCharacters(record, *sheet.config);
    if (*record.WMColorFile && FieldText(record.WMColorFile) != FieldText(record.WMFileName))
        MakeColorFile(record, sheet);
    return request.lResult;
}

void ApplyWatermarkToDevmode(SheetContext& sheet, WatermarkRecord& record) {
    if (WatermarkNeedsOverlay(record, *sheet.config) && !*record.WMFileName) {
        sheet.devmode->priv.extension.sWMTransparency = record.WMTransparency;  // it chooses the job's escape
        CreateWatermarkFile(sheet, record, false);
        record.WMChanged = 0;
    }
    WriteWatermark(*sheet.devmode, record, *sheet.config, SheetGetResolution(sheet));
}
