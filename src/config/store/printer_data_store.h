// Values that the driver keeps for a printer. They lie in the spooler's printer data, which all users share, unless the
// printer names a registry key of the current user's for them (its value "UVM"). What that key lacks is still read from
// printer data.
#pragma once

#include <span>
#include <vector>

#include "pal/text.h"

// Names of values that several parts of the driver use. Settings files and the driver INI use some of them, too.
namespace stored {
constexpr const WCHAR* description = TEXT("cfgConfig");                  // file name of the printer's XML description
constexpr const WCHAR* binaryDescription = TEXT("PDFName");              // of the one for the render module
constexpr const WCHAR* binaryDescriptionSize = TEXT("BasePdfSize");      // without what the driver appends to it
constexpr const WCHAR* installableOptions = TEXT("InstallableOptions");  // what is built in, a list of texts
constexpr const WCHAR* memory = TEXT("Memory");                          // megabytes
constexpr const WCHAR* margins = TEXT("Margin");                         // MarginRecord records
constexpr const WCHAR* paperSizes = TEXT("PaperSizes");                  // PaperSizeEntry records
constexpr const WCHAR* fontSubstitutes = TEXT("FontSubs");               // a list of texts
}  // namespace stored

struct StoredValue {
    DWORD status = ERROR_FILE_NOT_FOUND;
    DWORD type = 0;
    std::vector<BYTE> bytes;
    // A call failed, so the value may be there although it was not found, or differ from the shared one that was. What
    // comes of such a read is good for an answer, but must not be written back.
    bool unreadable = false;

    explicit operator bool() const { return status == ERROR_SUCCESS; }
    DWORD number() const;   // 0 when absent
    WideText text() const;  // empty when absent
    WideText list() const;  // texts with a NUL after each, also when the stored value lacks the last one
};

// A value of more bytes than the limit counts as missing.
constexpr DWORD kAnyLength = 0xFFFFFFFF;
StoredValue PrinterDataRead(HANDLE printer, const WCHAR* name, DWORD limit = kAnyLength);
// Also shared: in printer data too, where the render module and other users find it.
DWORD PrinterDataWrite(HANDLE printer, const WCHAR* name, DWORD type, const void* data, size_t size,
                       bool alsoShared = false);
DWORD PrinterDataWrite(HANDLE printer, const WCHAR* name, WideView text, bool alsoShared = false);
void PrinterDataDelete(HANDLE printer, const WCHAR* name);

// One side of the store alone.
StoredValue PrinterDataReadUser(HANDLE printer, const WCHAR* name, DWORD limit = kAnyLength);
StoredValue PrinterDataReadShared(HANDLE printer, const WCHAR* name, DWORD limit = kAnyLength);
DWORD PrinterDataWriteShared(HANDLE printer, const WCHAR* name, DWORD type, const void* data, size_t size);
DWORD PrinterDataWriteShared(HANDLE printer, const WCHAR* name, WideView text);

// A record of the printer data value "FontInfo", which the render module reads.
struct DeviceFontEntry {
    WCHAR name[64];
    DWORD characterSet;  // 0, 2 for symbols, 128 for shift-jis
};
static_assert(sizeof(DeviceFontEntry) == 132);

// Typed values, 0 or empty when absent.
StoredValue PrinterDataReadFontSubs(HANDLE printer);  // a list: system font, printer font, and so on
DWORD PrinterDataWriteFontSubs(HANDLE printer, WideView pairs, bool alsoShared);  // returns the error
DWORD PrinterDataReadMemory(HANDLE printer);                                      // megabytes
void PrinterDataWriteMemory(HANDLE printer, DWORD megabytes, bool alsoShared);
DWORD PrinterDataReadNumFonts(HANDLE printer);
void PrinterDataWriteNumFonts(HANDLE printer, DWORD count, bool alsoShared);
std::vector<DeviceFontEntry> PrinterDataReadFontInfo(HANDLE printer);
void PrinterDataWriteFontInfo(HANDLE printer, std::span<const DeviceFontEntry> fonts, bool alsoShared);

// A record of the value "PaperSizes", which the render module reads.
struct PaperSizeEntry {
    WORD paperId;
    WORD width;   // 0.1 mm
    WORD length;  // 0.1 mm

    bool operator==(const PaperSizeEntry&) const = default;
};
static_assert(sizeof(PaperSizeEntry) == 6);
