#include "legacy/trace.h"

#include "pal/owners.h"
#include "pal/pal.h"
#include "pal/text.h"

namespace {

constexpr const char* kDefaultFolder = "C:\\TEMP\\";

std::string OutputFolder() {
    WCHAR folder[131] = {};
    DWORD size = sizeof folder - sizeof(WCHAR);  // what comes back need not be terminated
    RegistryKey key;
    if (RegOpenKeyExW(HKEY_LOCAL_MACHINE, TEXT("SOFTWARE\\Quillane Imaging"), 0, KEY_QUERY_VALUE, key.out()) ||
        RegQueryValueExW(key.get(), TEXT("OutputDir"), nullptr, nullptr, reinterpret_cast<BYTE*>(folder), &size))
        return kDefaultFolder;
    return ToAnsi(folder);
}

const char* GeneralTrace() {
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

const TraceName kDocumentPropertiesModes[] = {
    {8, "DM_IN_BUFFER"}, {4, "DM_IN_PROMPT"}, {2, "DM_OUT_BUFFER"}, {1, "DM_OUT_DEFAULT"}, {0, nullptr},
};

#define CAPABILITY(name) \
    { name, #name }
const TraceName kDeviceCapabilities[] = {
    CAPABILITY(DC_FIELDS),
    CAPABILITY(DC_PAPERS),
    CAPABILITY(DC_PAPERSIZE),
    CAPABILITY(DC_MINEXTENT),
    CAPABILITY(DC_MAXEXTENT),
    CAPABILITY(DC_BINS),
    CAPABILITY(DC_DUPLEX),
    CAPABILITY(DC_SIZE),
    CAPABILITY(DC_EXTRA),
    CAPABILITY(DC_VERSION),
    CAPABILITY(DC_DRIVER),
    CAPABILITY(DC_BINNAMES),
    CAPABILITY(DC_ENUMRESOLUTIONS),
    CAPABILITY(DC_FILEDEPENDENCIES),
    CAPABILITY(DC_TRUETYPE),
    CAPABILITY(DC_PAPERNAMES),
    CAPABILITY(DC_ORIENTATION),
    CAPABILITY(DC_COPIES),
    CAPABILITY(DC_BINADJUST),
    CAPABILITY(DC_EMF_COMPLIANT),
    CAPABILITY(DC_DATATYPE_PRODUCED),
    CAPABILITY(DC_COLLATE),
    CAPABILITY(DC_MANUFACTURER),
    CAPABILITY(DC_MODEL),
    CAPABILITY(DC_PERSONALITY),
    CAPABILITY(DC_PRINTRATE),
    CAPABILITY(DC_PRINTRATEUNIT),
    CAPABILITY(DC_PRINTERMEM),
    CAPABILITY(DC_MEDIAREADY),
    CAPABILITY(DC_STAPLE),
    CAPABILITY(DC_PRINTRATEPPM),
    CAPABILITY(DC_COLORDEVICE),
    CAPABILITY(DC_NUP),
    {0, nullptr},
};
#undef CAPABILITY

std::string TraceCodeName(DWORD code, const TraceName* table) {
    for (; table->code; ++table)
        if (table->code == code) return table->name;
    return std::to_string(static_cast<LONG>(code)) + " **Unknown**";
}
