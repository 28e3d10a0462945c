// The diagnostic log: a text file for each thread that opened one. Without it every write returns at once. The driver
// at work opens one only while it makes a job's ticket.
#pragma once

#include "pal/format.h"

enum palLogKind : DWORD {
    palLogError = 1,
    palLogWarning = 2,
    palLogNote = 3,
    palLogEnter = 4,  // entries that follow are indented one level more
    palLogLeave = 5,
    palLogRenderError = 6,
    palLogContinuation = 7,  // belongs to the entry before: no time, no where-text
    palLogEngineError = 16,
    palLogEngineWarning = 17,
    palLogEngineNote = 18,
    palLogEngineEnter = 19,
    palLogEngineLeave = 20,
};

// A format of null ends the entry after the where-text. Writing never fails and leaves the last error alone.
void palLogWriteV(DWORD kind, LPCSTR where, LPCSTR format, const FormatArguments<CHAR>& arguments);
template <typename... Arguments>
void palLogWrite(DWORD kind, LPCSTR where, LPCSTR format, const Arguments&... arguments) {
    palLogWriteV(kind, where, format, std::tie(arguments...));
}

// Only for logs whose source mask shares a bit with this one (0: all logs).
void palLogWriteSourceV(DWORD kind, DWORD sourceMask, LPCSTR where, LPCSTR format,
                        const FormatArguments<CHAR>& arguments);
template <typename... Arguments>
void palLogWriteSource(DWORD kind, DWORD sourceMask, LPCSTR where, LPCSTR format, const Arguments&... arguments) {
    palLogWriteSourceV(kind, sourceMask, where, format, std::tie(arguments...));
}

// The bytes in hexadecimal, with their characters beside them when withText is set. Title and label may be null.
void palLogHexDump(LPCSTR title, DWORD size, LPCSTR label, const void* data, bool withText);

// Once for the process, before the first log is opened, and after the last one is closed.
DWORD palLogInitialize();
DWORD palLogTerminate();

// Opens a log for the calling thread; the same thread closes it. The registry value "OutputDir" overrules the folder.
// Everything may be null: "C:\Temp", "palLog.txt", no job name. Null when memory is short.
struct palLogContext;
palLogContext* palLogOpen(LPCSTR folder, LPCSTR file, LPCSTR jobName);
palLogContext* palLogOpenW(LPCWSTR folder, LPCWSTR file, LPCSTR jobName);
void palLogClose(palLogContext* log);

// Deletes the file; the next entry starts a new one.
void palLogReset(palLogContext* log);
DWORD palLogErrorCount(const palLogContext* log);  // error entries since it was opened or reset
palLogContext* palLogSetJobName(palLogContext* log, LPCSTR jobName);

// Hands over each entry whose kind has its bit (kind - 1) in the mask, under the log's lock.
using palLogCallback = void (*)(DWORD kind, DWORD length, LPCSTR entry);
palLogCallback palLogSetCallback(palLogContext* log, DWORD kindMask, palLogCallback callback);

struct palLogName {
    DWORD id;
    LPCSTR text;
};
LPCSTR palLogLookupName(const palLogName* names, DWORD count, DWORD id);  // "<unknown>" when there is none
