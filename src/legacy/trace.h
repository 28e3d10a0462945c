// Traces for whoever looks for a fault in the driver: lines that are appended to plain files. No shipped code writes
// any. Formats give the line ends themselves; a line longer than 767 characters is cut.
#pragma once

#include <string>

#include "driver/devmode/devmode.h"
#include "pal/format.h"

// TRACE.OUT, in the folder that the registry names ("OutputDir" of the driver's machine key), else in C:\TEMP.
void TraceAppendLine(const char* text);

enum class TraceFile { general, memory, object, node };  // the others are C:\TEMP\MEMTRACE.CSV and so on
void TraceFormat(TraceFile file, const char* format, const FormatArguments<char>& arguments);

template <typename... Arguments>
void TraceWrite(WORD, const char* format, const Arguments&... arguments) {
    TraceFormat(TraceFile::general, format, std::tie(arguments...));
}
template <typename... Arguments>
void TraceMemoryWrite(const char* format, const Arguments&... arguments) {
    TraceFormat(TraceFile::memory, format, std::tie(arguments...));
}
template <typename... Arguments>
void TraceObjectWrite(const char* format, const Arguments&... arguments) {
    TraceFormat(TraceFile::object, format, std::tie(arguments...));
}
template <typename... Arguments>
void TraceNodeWrite(const char* format, const Arguments&... arguments) {
    TraceFormat(TraceFile::node, format, std::tie(arguments...));
}

// Names for the numbers in calls of the spooler. A table ends with the code 0.
struct TraceName {
    DWORD code;
    const char* name;
};
extern const TraceName kDocumentPropertiesModes[];
extern const TraceName kDeviceCapabilities[];
std::string TraceCodeName(DWORD code, const TraceName* table);

// Where traces of flags, of whole settings records and of memory, objects and nodes begin. They are empty: whoever
// needs one fills it in for his own build.
inline void TraceDumpFlagNames(DWORD, const TraceName*) {}
inline void TraceDumpDevmode(const DriverDevmode*, WORD, bool) {}
inline void* TraceMemoryTaken(const char*, void* block, size_t, int) { return block; }
inline void TraceMemoryGivenBack(const char*, void*, size_t, int) {}
inline void TraceObjectMade(const char*, void*, size_t, int) {}
inline void TraceObjectGone(const char*, void*, size_t, int) {}
inline void TraceNodeMade(const char*, void*, size_t, int) {}
inline void TraceNodeGone(const char*, void*, size_t, int) {}
inline void TraceCloseAll() {}
