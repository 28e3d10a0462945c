/*
 * Prints watermarks into overlay files and enters them in the sheet's settings.
 * ApplyWatermarkToDevmode first asks whether the files are usable, has MakeWatermarkReady print
 * them if not, and writes the record into the DEVMODE in either case. CreateWatermarkFile does the
 * printing: one job for the monochrome file and a second for colour if that has a name of its own.
 * MakeWatermarkReady works on a copy, and the new files move to the old names before the record is
 * replaced.
 */
#include "ui/framework/sheet_watermarks.h"

#include "config/config_language.h"
#include "config/config_watermarks.h"
#include "drawing/gdi.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/devmode/watermark_list.h"
#include "driver/devmode/watermark_output.h"
#include "pal/file_status.h"
#include "ui/framework/sheet_choices.h"

namespace {

// A value of WMTransparency that sets ulAltEscape for a text, though not with plain image output.
constexpr SHORT kAltEscapeTransparency = -1;

template <size_t size>
void SetAnsiText(char (&field)[size], WideView text) {
    // copy returns the number of bytes copied, which is where the terminator belongs. With a field
    // of 8 and a text of 10 bytes, 7 are copied and field[7] becomes zero.
    field[ToAnsi(text).copy(field, size - 1)] = '\0';
}

void DescribeText(OverlayJobRequest& request, const WatermarkRecord& record,
                  const PrinterConfiguration& configuration) {
    SetAnsiText(request.cText, FieldText(record.WMString));
    SetAnsiText(request.cFaceName, FieldText(record.WMFace));
    request.ulCharSet = record.WMCharSet;
    request.ulOutline = record.WMOutline;
    request.ulPointSize = record.WMSize;
    request.ulBold = record.WMBold;
    request.ulItalic = record.WMItalic;
    request.ulRtl = record.WMRTL;
    const bool isRaster = ConfigIsPlainImageOutput(configuration);
    // Grey unless the output is a plain image; MakeColorFile puts the real colour back for its own
    // file.
    request.ulColor = isRaster ? record.WMColor : GreyOf(record.WMColor);
    request.ulAltEscape = !isRaster && record.WMTransparency == kAltEscapeTransparency;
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
        DescribeText(request, record, *sheet.config);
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
    // Converts the text to the code page and back: a character that the code page lacks returns as
    // another one, so the two texts differ.
    return WatermarkNeedsOverlay(record, configuration) && FromAnsi(ToAnsi(text)) != text;
}

void MakeColorFile(const WatermarkRecord& record, const SheetContext& sheet) {
    OverlayJobRequest request = RequestFor(record, sheet);
    // Overrides two fields of the monochrome request, the output file and the colour; the rest is
    // the same for both files.
    SetAnsiText(request.cOutputFile, FieldText(record.WMColorFile));
    request.ulColor = record.WMColor;
    MakeOverlayJob(request);
}

// The render module does not say whether it could write them.
bool HasFiles(const WatermarkRecord& record) {
    // The monochrome file must have a name and exist. The colour file is only required if the
    // record names one.
    return *record.WMFileName && !FileIsMissing(record.WMFileName) &&
           !(*record.WMColorFile && FileIsMissing(record.WMColorFile));
}

// A file that there was not before keeps its own name.
bool TakePlace(WCHAR (&file)[260], const WCHAR (&former)[260]) {
    // Nothing to move when no new file is named or there is no former name to take over; both
    // count as success.
    if (!*file || !*former) return true;
    if (!MoveFileExW(file, former, MOVEFILE_REPLACE_EXISTING)) return false;
    SetFieldText(file, former);
    return true;
}

bool TakePlaces(WatermarkRecord& made, const WatermarkRecord& former) {
    // Has to be found out before the first move, which changes WMFileName. When both names mean
    // one file, a second move would find nothing left to move, so only the name is copied.
    const bool isOneFile = FieldText(made.WMFileName) == FieldText(made.WMColorFile);
    if (!TakePlace(made.WMFileName, former.WMFileName)) return false;
    if (!isOneFile) return TakePlace(made.WMColorFile, former.WMColorFile);
    SetFieldText(made.WMColorFile, made.WMFileName);
    return true;
}

}  // namespace

// The job is printed with the printer's default settings, so the overlay has their resolution.
OverlayResult CreateWatermarkFile(const SheetContext& sheet, WatermarkRecord& record, bool trial) {
    // Both steps come before RequestFor, which copies the resolution and the file name out of the
    // record.
    record.WMResolution = static_cast<SHORT>(DevmodeReadPrinterDefault(*sheet.config).priv.ulResolution);
    WatermarkNameFiles(record, *sheet.config, trial);

    OverlayJobRequest request = RequestFor(record, sheet);
    MakeOverlayJob(request);
    // The job reports back in the request, so the size is known only now. It is taken over
    // whatever the result.
    record.WMWidth = request.lWidth;
    record.WMHeight = request.lHeight;
    if (record.WMType == WatermarkText)
        record.WMChanged = request.ulTextChanged || LosesCharacters(record, *sheet.config);
    // The result of this second job is not part of the return value; HasFiles notices if the
    // colour file is absent.
    if (*record.WMColorFile && FieldText(record.WMColorFile) != FieldText(record.WMFileName))
        MakeColorFile(record, sheet);
    return request.lResult;
}

bool IsWatermarkReady(const SheetContext& sheet, const WatermarkRecord& record) {
    return !WatermarkNeedsOverlay(record, *sheet.config) || (!record.WMChanged && HasFiles(record));
}

bool MakeWatermarkReady(const SheetContext& sheet, WatermarkRecord& record) {
    WatermarkRecord made = record;
    const bool isMade = CreateWatermarkFile(sheet, made, false) != OverlayFailed && HasFiles(made);
    // CreateWatermarkFile may have set this for replaced characters. Left set, it would make
    // IsWatermarkReady print the same overlay again each time.
    made.WMChanged = 0;
    // Keeps the names of the new files. TakePlaces gives the former names to made, and deleting by
    // those would remove the old files.
    WatermarkRecord leftOver = made;
    const bool isKnown = ConfigIsOwnFile(*sheet.config, record.WMFileName);  // otherwise it came from another computer
    if (isKnown && !(isMade && TakePlaces(made, record))) {
        WatermarkDeleteFiles(leftOver);
        return false;
    }
    // Can be reached with isMade false when the former file was not this configuration's own; the
    // record then takes the new names all the same.
    record = made;
    return isMade;
}

bool ApplyWatermarkToDevmode(SheetContext& sheet, WatermarkRecord& record) {
    // Comes before WriteWatermark because MakeWatermarkReady can change the file names and size in
    // the record.
    const bool isReady = IsWatermarkReady(sheet, record) || MakeWatermarkReady(sheet, record);
    WriteWatermark(*sheet.devmode, record, *sheet.config, SheetGetResolution(sheet));
    return isReady;
}
