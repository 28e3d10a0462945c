// Headers and footers. The printed pages do not carry them: for each sheet, the driver prints a page with nothing but
// its header and footer, and the render module lays it over the sheet.
#pragma once

#include <optional>

#include "config/configuration.h"
#include "driver/devmode/devmode.h"
#include "pal/text.h"

// As an overlay of the job, it asks for headers and footers.
constexpr WideView kHeaderFooterOverlay = TEXT("HDRFTR.HFO");

// At the start of each page of a job.
void PrintHeaderAndFooter(HANDLE printer, HDC job);

// A printer on the XPS pipeline, or one that takes images, has neither.
bool CanPrintHeaderAndFooter(const PrinterConfiguration& configuration);
bool WantsHeaderAndFooter(const PrivateDevmode& settings);

// Without a height: that depends on the device.
LOGFONTW HeaderFooterFont(const DevmodeExtension& settings);

// The sheet side that a page begins, both counted from 0; nothing for a page that goes on a side which has begun.
struct SheetStart {
    DWORD number;
    LONG pages;  // that it has room for
};
std::optional<SheetStart> SheetBegunBy(LONG page, const DriverDevmode& settings);

// What the macros in a header or footer stand for.
struct HeaderFooterFields {
    WideText userName;
    WideText documentName;
    DWORD sheet;  // from 0
};
// Takes the first section off a text, up to "|", with its macros replaced; one line of at most 255 characters.
WideText ExpandHeaderFooterFields(WideView& text, const HeaderFooterFields& fields);

// Without an output file the sheet goes to the printer.
void PrintHeaderFooterSheet(HDC job, HDC sheet, const DriverDevmode& settings, DWORD number,
                            const WideText& outputFile);

// As older render modules had it: one empty page, into a file of the overlay folder.
void PrintHeaderFooterSheetLegacy(const WCHAR* printerName, const DriverDevmode& settings);
