/*
 * Appends diagnostic text to files. Formatted traces are printed into a fixed stack buffer first
 * and then go to the file that their TraceFile picks, whereas TraceAppendLine passes its text on
 * unformatted and at full length. A separate lookup turns the numeric codes of spooler calls into
 * the names of their constants.
 */
#include "legacy/trace.h"

#include "pal/owners.h"
#include "pal/portable/pal.h"
#include "pal/text.h"

namespace {

constexpr const char* kDefaultFolder = "C:\\TEMP\\";

std::string OutputFolder() {
    // The spare last element stays zero, so even a value that fills all 260 offered bytes ends in
    // a terminator. A longer one makes the query fail, which selects the default folder.
    WCHAR folder[131] = {};
    DWORD size = sizeof folder - sizeof(WCHAR);  // what comes back need not be terminated
    RegistryKey key;
    if (RegOpenKeyExW(HKEY_LOCAL_MACHINE, TEXT("SOFTWARE\\Quillane Imaging"), 0, KEY_QUERY_VALUE, key.out()) ||
        RegQueryValueExW(key.get(), TEXT("OutputDir"), nullptr, nullptr, reinterpret_cast<BYTE*>(folder), &size))
        return kDefaultFolder;
    return ToAnsi(folder);
}

const char* GeneralTrace() {
    // Built at the first use and then kept, so the returned pointer stays valid and a later change
    // in the registry has no effect on this process.
    static const std::string path = [] {
        std::string folder = OutputFolder();
        if (!folder.ends_with('\\') && !folder.ends_with('/')) folder += '\\';
        return folder + "TRACE.OUT";
    }();
    return path.c_str();
}

const char* PathOf(TraceFile file) {
    switch (file) {
        case TraceFile::memory:
            return "C:\\TEMP\\MEMTRACE.CSV";
        case TraceFile::object:
            return "C:\\TEMP\\OBJTRACE.CSV";
        case TraceFile::node:
            return "C:\\TEMP\\NODETRACE.CSV";
        default:
            return GeneralTrace();
    }
}

// The file is closed each time, so that nothing is missing from it after a crash.
void Append(const char* path, std::string_view text) {
    FileHandle file;
    ULONGLONG written;
    // A failed open or write is dropped silently; the caller never learns of it.
    if (palFileOpenA(path, palFileWriteAccess | palFileOpenAlways | palFileAppend, file.out()) == ERROR_SUCCESS)
        palFileWrite(file.get(), text.data(), static_cast<DWORD>(text.size()), &written);
}

}  // namespace

void TraceAppendLine(const char* text) { Append(GeneralTrace(), text); }

void TraceFormat(TraceFile file, const char* format, const FormatArguments<char>& arguments) {
    char line[768];
    arguments.print(line, std::size(line), format);
    Append(PathOf(file), line);
}

// The # operator takes the argument as spelled, so the text is the constant's name while the code
// is its value.
#define NAMED(code) \
    { code, #code }

const TraceName kDocumentPropertiesModes[] = {
    NAMED(DM_IN_BUFFER), NAMED(DM_IN_PROMPT), NAMED(DM_OUT_BUFFER), NAMED(DM_OUT_DEFAULT), {0, nullptr},
};

const TraceName kDeviceCapabilities[] = {
    NAMED(DC_FIELDS),
    NAMED(DC_PAPERS),
    NAMED(DC_PAPERSIZE),
    NAMED(DC_MINEXTENT),
    NAMED(DC_MAXEXTENT),
    NAMED(DC_BINS),
    NAMED(DC_DUPLEX),
    NAMED(DC_SIZE),
    NAMED(DC_EXTRA),
    NAMED(DC_VERSION),
    NAMED(DC_DRIVER),
    NAMED(DC_BINNAMES),
    NAMED(DC_ENUMRESOLUTIONS),
    NAMED(DC_FILEDEPENDENCIES),
    NAMED(DC_TRUETYPE),
    NAMED(DC_PAPERNAMES),
    NAMED(DC_ORIENTATION),
    NAMED(DC_COPIES),
    NAMED(DC_BINADJUST),
    NAMED(DC_EMF_COMPLIANT),
    NAMED(DC_DATATYPE_PRODUCED),
    NAMED(DC_COLLATE),
    NAMED(DC_MANUFACTURER),
    NAMED(DC_MODEL),
    NAMED(DC_PERSONALITY),
    NAMED(DC_PRINTRATE),
    NAMED(DC_PRINTRATEUNIT),
    NAMED(DC_PRINTERMEM),
    NAMED(DC_MEDIAREADY),
    NAMED(DC_STAPLE),
    NAMED(DC_PRINTRATEPPM),
    NAMED(DC_COLORDEVICE),
    NAMED(DC_NUP),
    {0, nullptr},
};
#undef NAMED

std::string TraceCodeName(DWORD code, const TraceName* table) {
    // Codes are compared whole, not bit by bit: DM_IN_BUFFER | DM_OUT_BUFFER is 10 and gives "10
    // **Unknown**". A code of 0 is never found, because 0 ends the loop first.
    for (; table->code; ++table)
        if (table->code == code) return table->name;
    return std::to_string(static_cast<LONG>(code)) + " **Unknown**";
}
