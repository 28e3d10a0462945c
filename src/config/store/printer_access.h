// The way to the spooler and to the user's files: printers by name, what the spooler knows of a printer and its driver,
// the files that came with the driver, and the folder in which the driver keeps a user's files.
#pragma once

#include <optional>

#include "pal/owners.h"
#include "pal/text.h"

struct PrinterTraits {
    using Handle = HANDLE;
    static Handle none() { return INVALID_HANDLE_VALUE; }
    static void close(Handle printer) { ClosePrinter(printer); }
};
using PrinterHandle = Owner<PrinterTraits>;

// Opened with the best access that the caller is granted; empty when there is none.
PrinterHandle OpenPrinterByName(WideView name);

// What a call of the spooler puts into one block: records, and after them what they point to.
template <typename Record>
struct SpoolerRecords {
    HeapBlock<Record> block;
    DWORD count = 0;
    bool failed = false;  // there may be records all the same

    const Record* begin() const { return block.get(); }
    const Record* end() const { return block.get() + count; }
};

// Calls query(block, size, &needed, &count) until the block is large enough: what it reads may grow between two calls.
// No records when the call fails.
template <typename Record, typename Query>
SpoolerRecords<Record> ReadFromSpooler(Query query) {
    SpoolerRecords<Record> records;
    DWORD size = 0, needed = 0;
    while (!query(reinterpret_cast<BYTE*>(records.block.get()), size, &needed, &records.count)) {
        if (needed <= size) return {.block = {}, .failed = true};
        size = needed;
        records.block = MakeHeapBlock<Record>(size);
        if (!records.block) return {.block = {}, .failed = true};
    }
    return records;
}

// Null when the spooler does not tell.
HeapBlock<PRINTER_INFO_2W> GetPrinterInfo2(HANDLE printer);
HeapBlock<DRIVER_INFO_3W> GetDriverInfo3(HANDLE printer);
WideText GetPrinterDriverName(HANDLE printer);

// Stores a changed record of GetPrinterInfo2. The printer's access rights stay as they are.
bool SetPrinterInfo2(HANDLE printer, PRINTER_INFO_2W information);

// Whether the user may change the printer's settings. The user's own printing preferences may be changed even where
// printer data is write-protected.
struct PrinterWriteAccess {
    bool granted;
    bool printerDataWritable;
};
PrinterWriteAccess TestPrinterDataWriteAccess(HANDLE printer, DWORD mode);  // mode: DM_ flags of the document request
bool TestPrinterDataWriteAccessByName(WideView printerName);                // with the spooler's own rights

// The XML description of a printer that names no other.
constexpr const WCHAR* kDefaultDescription = TEXT("CFG.XML");

// The driver's own files, as full paths in upper case; empty when there is no such file. The first file counts whose
// path contains the name in any letter case. The printer's value of the given name, where there is one, holds another
// name to look for.
WideText FindDriverFile(HANDLE printer, const WCHAR* valueName, WideView defaultName = {});
WideText FindDriverIni(HANDLE printer);
WideText GetUiModulePath(HANDLE printer);  // of this module, as the driver names it

// The same for callers who look for several files: the spooler is asked for the driver's record once.
class DriverFiles {
  public:
    explicit DriverFiles(HANDLE printer);

    WideText find(const WCHAR* valueName, WideView defaultName) const;
    WideText find(WideView name) const;
    WideText ini() const { return find(TEXT(".INI")); }

  private:
    HANDLE _printer;
    WideText _dataFile;
    std::vector<WideText> _files;  // in the order of the search
};

// What belongs to the user for whom the thread acts. An ordinary program asks its own environment. A service has one of
// its own, and renders the jobs of others.
std::optional<WideText> UserVariable(const WCHAR* name);  // empty: it is not set; none: it could not be read
WideText TemporaryFolder();                               // with a final backslash; empty when it is not known

// The user's folder for the printer's driver, with short names and without a final backslash. It is made when it is
// missing. Empty when the environment cannot be read.
WideText GetUserPrinterFolder(HANDLE printer);
WideText UserPrinterFolderName(HANDLE printer);  // its part below each user's application data: company\driver

// For names and paths that come from outside.
bool IsPlainFileName(WideView name);                  // not empty, and without a drive or a folder
bool IsFileInFolder(WideView path, WideView folder);  // directly in it; the folder is given with short names

// A name for a new file in the folder: eight digits from the clock and the extension.
WideText UnusedFileName(const WideText& folder, const WideText& extension);

WideText MakeShortPath(WideView path);     // the 8.3 names of those parts that exist
WideText SanitizeFileName(WideView text);  // usable as the name of one folder

// Settings and print tickets name a saved job ticket, and anybody can make those: a name that leads to another folder
// counts as empty.
WideView SavedTicketName(WideView name);
// How the names begin: of a document's ticket, and of one with a user's own defaults for a printer.
inline constexpr WideView kDocumentTicket = TEXT("zuticket_"), kDefaultsTicket = TEXT("defaults_");
constexpr bool IsSavedTicketName(WideView name) {
    return name.starts_with(kDocumentTicket) || name.starts_with(kDefaultsTicket);
}
