#include "pal/portable/palLog.h"

#include <algorithm>
#include <atomic>
#include <cctype>
#include <cstring>
#include <new>
#include <optional>
#include <string>
#include <string_view>

#include "pal/owners.h"
#include "pal/portable/pal.h"
#include "pal/text.h"

struct LockTraits {
    using Handle = palLock*;
    static Handle none() { return nullptr; }
    static void close(Handle lock) { palLockDelete(lock); }
};

struct palLogContext {
    std::string path;
    std::optional<std::string> jobName;
    bool jobNameWritten = false;
    SYSTEMTIME opened = {};  // local time
    int depth = 0;
    bool afterLeave = false;
    DWORD errors = 0;
    DWORD entries = 0;        // 0: the next entry starts with the job header
    DWORD sourceMask = 0;     // the sources that it takes besides those without a mask
    DWORD callbackKinds = 0;  // bit (kind - 1)
    palLogCallback callback = nullptr;
    Owner<LockTraits> lock;
};

namespace {

std::atomic<DWORD> logIndex = TLS_OUT_OF_INDEXES;  // each thread's log; without an index no thread has one
std::atomic<bool> initialized = false;

palLogContext* ThreadLog() { return static_cast<palLogContext*>(palTlsGet(logIndex)); }

class HeldLock {
  public:
    explicit HeldLock(const palLogContext& log) : _lock(log.lock.get()), _held(palLockEnter(_lock) == ERROR_SUCCESS) {}
    ~HeldLock() {
        if (_held) palLockLeave(_lock);
    }
    HeldLock(const HeldLock&) = delete;
    HeldLock& operator=(const HeldLock&) = delete;
    explicit operator bool() const { return _held; }

  private:
    palLock* _lock;
    bool _held;
};

struct KindRow {
    DWORD kind = 0;
    std::string_view tag = "";
    bool isError = false;
    int depthBefore = 0;  // applied before the entry is written
    int depthAfter = 0;   // applied to the entries that follow
};

constexpr KindRow kKinds[] = {
    {.kind = palLogError, .tag = ">>>ERROR>>>", .isError = true},
    {.kind = palLogWarning, .tag = ">>>WARNING>>>"},
    {.kind = palLogEnter, .tag = "->", .depthAfter = 1},
    {.kind = palLogLeave, .tag = "<-", .depthBefore = -1},
    {.kind = palLogRenderError, .tag = "DRV: >>>ERROR>>>", .isError = true},
    {.kind = palLogContinuation, .tag = " "},
    {.kind = palLogEngineError, .tag = "ZQM: >>>ERROR>>>", .isError = true},
    {.kind = palLogEngineWarning, .tag = "ZQM: >>>WARNING>>>"},
    {.kind = palLogEngineNote, .tag = "ZQM: "},
    {.kind = palLogEngineEnter, .tag = "ZQM: ->", .depthAfter = 1},
    {.kind = palLogEngineLeave, .tag = "ZQM: <-", .depthBefore = -1},
};

// Every other kind has neither a tag nor an effect.
KindRow RowOf(DWORD kind) {
    const auto* row = std::ranges::find(kKinds, kind, &KindRow::kind);
    return row == std::end(kKinds) ? KindRow{} : *row;
}

// A text under composition. What does not fit is cut, but a line end at its end always has room.
class Composition {
  public:
    void add(std::string_view text) {
        _length += text.copy(_text + _length, _room());
        _text[_length] = 0;
    }
    void add(CHAR character, size_t count = 1) {
        for (; count > 0; --count)
            add(std::string_view(&character, 1));
    }
    void addV(LPCSTR format, const FormatArguments<CHAR>& arguments) {
        arguments.print(_text + _length, _room() + 1, format);
        _length += std::strlen(_text + _length);
    }
    template <typename... Arguments>
    void addFormat(LPCSTR format, const Arguments&... arguments) {
        addV(format, std::tie(arguments...));
    }
    void endLine() {
        if (_length > 0 && _text[_length - 1] == '\n') return;
        std::memcpy(_text + _length, kLineEnd, sizeof kLineEnd);
        _length += sizeof kLineEnd - 1;
    }

    LPCSTR text() const { return _text; }
    DWORD length() const { return static_cast<DWORD>(_length); }

  private:
    static constexpr CHAR kLineEnd[] = "\r\n";
    size_t _room() const { return sizeof _text - sizeof kLineEnd - _length; }

    CHAR _text[2048] = "";
    size_t _length = 0;
};

void AddJobHeader(Composition& entry, palLogContext& log) {
    static constexpr LPCSTR kDays[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    static constexpr LPCSTR kMonths[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                         "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    if (log.entries == 0) {
        const SYSTEMTIME& time = log.opened;
        entry.addFormat("----------------------------------\r\nJOB ENTER: %s %s %2u %02u:%02u:%02u %u\r\n",
                        kDays[time.wDayOfWeek % 7], kMonths[(time.wMonth + 11) % 12], time.wDay, time.wHour,
                        time.wMinute, time.wSecond, time.wYear);
    }
    if (log.jobName && !log.jobNameWritten) {
        entry.addFormat("JOB NAME: %s\r\n", log.jobName->c_str());
        log.jobNameWritten = true;
    }
}

// The zone's hours and minutes are applied each for itself, without a carry.
void AddTimeStamp(Composition& entry) {
    SYSTEMTIME utc;
    GetSystemTime(&utc);
    TIME_ZONE_INFORMATION zone = {};
    const int daylight = GetTimeZoneInformation(&zone) == TIME_ZONE_ID_DAYLIGHT ? 1 : 0;
    const int hours = (utc.wHour + 24 - zone.Bias / 60 + daylight) % 24;
    const int minutes = (utc.wMinute + 60 - zone.Bias % 60) % 60;
    entry.addFormat("%02d.%02d.%02d:%03d ", hours, minutes, utc.wSecond, utc.wMilliseconds);
}

void Compose(Composition& entry, palLogContext& log, DWORD kind, LPCSTR where, LPCSTR format,
             const FormatArguments<CHAR>& arguments) {
    const KindRow row = RowOf(kind);
    const bool continuation = kind == palLogContinuation;
    AddJobHeader(entry, log);
    if (continuation) {
        entry.add("             ");  // as wide as a time stamp
    } else {
        AddTimeStamp(entry);
        log.depth += row.depthBefore;
        log.afterLeave = row.depthBefore != 0;
    }
    const int level = log.depth + (continuation && log.afterLeave ? 1 : 0);
    entry.add(' ', std::clamp(level * 2, 0, 32));
    entry.add(row.tag);
    log.errors += row.isError;
    log.depth += row.depthAfter;

    if (where && !continuation) entry.add(where);
    if (format && !continuation) entry.add(": ");
    if (format) entry.addV(format, arguments);
    entry.endLine();
}

// Opened and closed for each entry, so that the log is complete on disk however the process ends.
void AppendToFile(const palLogContext& log, const Composition& entry) {
    FileHandle file;
    if (palFileOpenA(log.path.c_str(), palFileWriteAccess | palFileOpenAlways | palFileAppend, file.out())) return;
    ULONGLONG written;
    palFileWrite(file.get(), entry.text(), entry.length(), &written);
}

// The driver's own setting, else the caller's folder, else C:\Temp.
std::string LogFolder(LPCSTR folder) {
    CHAR setting[MAX_PATH + 1] = "";
    DWORD size = MAX_PATH;  // what comes back need not be terminated
    DWORD type = REG_NONE;
    RegistryKey key;
    if (RegOpenKeyExA(HKEY_LOCAL_MACHINE, "SOFTWARE\\Quillane Imaging", 0, KEY_QUERY_VALUE, key.out()) ==
            ERROR_SUCCESS &&
        RegQueryValueExA(key.get(), "OutputDir", nullptr, &type, reinterpret_cast<BYTE*>(setting), &size) ==
            ERROR_SUCCESS &&
        type == REG_SZ) {
        setting[size] = 0;
        return setting;
    }
    return folder ? folder : "C:\\Temp";
}

std::string LogPath(LPCSTR folder, LPCSTR file) {
    std::string path = LogFolder(folder);
    if (path.empty() || (path.back() != '\\' && path.back() != '/')) path += "//";
    return path + (file ? file : "palLog.txt");
}

void KeepJobName(palLogContext& log, LPCSTR jobName) {
    log.jobNameWritten = false;
    log.jobName.reset();
    if (!jobName) return;
    try {
        log.jobName = jobName;
    } catch (const std::bad_alloc&) {
        // The log does without it.
    }
}

}  // namespace

DWORD palLogInitialize() {
    if (initialized.exchange(true)) return ERROR_SUCCESS;
    DWORD index = TLS_OUT_OF_INDEXES;
    const DWORD error = palTlsAlloc(&index);
    logIndex = index;
    return error;
}

DWORD palLogTerminate() {
    if (!initialized.exchange(false)) return ERROR_SUCCESS;
    return palTlsFree(logIndex.exchange(TLS_OUT_OF_INDEXES));
}

palLogContext* palLogOpen(LPCSTR folder, LPCSTR file, LPCSTR jobName) try {
    auto log = std::make_unique<palLogContext>();
    log->path = LogPath(folder, file);
    KeepJobName(*log, jobName);
    GetLocalTime(&log->opened);
    if (palLockCreate(log->lock.out())) return nullptr;
    palTlsSet(logIndex, log.get());
    return log.release();
} catch (const std::bad_alloc&) {
    return nullptr;
}

palLogContext* palLogOpenW(LPCWSTR folder, LPCWSTR file, LPCSTR jobName) try {
    const std::string folderName = ToAnsi(ViewOf(folder)), fileName = ToAnsi(ViewOf(file));
    return palLogOpen(folder ? folderName.c_str() : nullptr, file ? fileName.c_str() : nullptr, jobName);
} catch (const std::bad_alloc&) {
    return nullptr;
}

void palLogClose(palLogContext* log) {
    if (!log) return;
    {
        HeldLock lock(*log);
        if (ThreadLog() == log) palTlsSet(logIndex, nullptr);
    }
    delete log;
}

void palLogReset(palLogContext* log) {
    if (!log) return;
    HeldLock lock(*log);
    palFileDeleteA(log->path.c_str());
    log->errors = log->entries = 0;
}

DWORD palLogErrorCount(const palLogContext* log) { return log->errors; }

palLogContext* palLogSetJobName(palLogContext* log, LPCSTR jobName) {
    KeepJobName(*log, jobName);
    return log;
}

palLogCallback palLogSetCallback(palLogContext* log, DWORD kindMask, palLogCallback callback) {
    log->callbackKinds = kindMask;
    log->callback = callback;
    return callback;
}

void palLogWriteSourceV(DWORD kind, DWORD sourceMask, LPCSTR where, LPCSTR format,
                        const FormatArguments<CHAR>& arguments) {
    palLogContext* log = ThreadLog();
    if (!log || (sourceMask != 0 && (sourceMask & log->sourceMask) == 0)) return;
    const DWORD lastError = GetLastError();  // the writer may be about to report it
    if (HeldLock lock(*log); lock) {
        Composition entry;
        Compose(entry, *log, kind, where, format, arguments);
        ++log->entries;
        AppendToFile(*log, entry);
        if (log->callback && kind >= 1 && kind <= 32 && (log->callbackKinds >> (kind - 1) & 1))
            log->callback(kind, entry.length(), entry.text());
    }
    SetLastError(lastError);
}

void palLogWriteV(DWORD kind, LPCSTR where, LPCSTR format, const FormatArguments<CHAR>& arguments) {
    palLogWriteSourceV(kind, 0, where, format, arguments);
}

void palLogHexDump(LPCSTR title, DWORD size, LPCSTR label, const void* data, bool withText) {
    if (title && label)
        palLogWrite(palLogContinuation, nullptr, "%s: %u, %s:", title, size, label);
    else if (label)
        palLogWrite(palLogContinuation, nullptr, "%s:", label);

    const auto* bytes = static_cast<const BYTE*>(data);
    const DWORD rowLength = withText ? 32 : 64;
    for (DWORD offset = 0; offset < size; offset += rowLength) {
        const std::basic_string_view<BYTE> held(bytes + offset, std::min(rowLength, size - offset));
        Composition row;
        row.addFormat("  %04X ", offset);
        for (const BYTE byte : held)
            row.addFormat(" %02X", byte);
        if (withText) {
            row.add(' ', (rowLength - held.size()) * 3 + 2);
            for (const BYTE byte : held)
                row.add(std::isprint(byte) ? static_cast<CHAR>(byte) : ' ');
        }
        palLogWrite(palLogContinuation, nullptr, "%s", row.text());
    }
}

LPCSTR palLogLookupName(const palLogName* names, DWORD count, DWORD id) {
    const auto* found = std::find_if(names, names + count, [id](const palLogName& name) { return name.id == id; });
    return found == names + count ? "<unknown>" : found->text;
}
