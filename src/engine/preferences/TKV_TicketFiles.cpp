// Two small services of the preference store: ticket files that nobody needs any more, and the file that remembers the
// last catalogue.
#include <algorithm>
#include <chrono>
#include <tuple>

#include "config/store/printer_access.h"
#include "engine/base/TKV_SharedFile.h"
#include "engine/preferences/TKV_Preference.h"
#include "engine/preferences/TKV_PreferenceFields.h"

namespace {

using std::chrono::minutes;

// A document that names a ticket may be printed days after its settings were chosen, and again after that.
constexpr std::chrono::days kShortestLife{7};

using TicketTime = TKV_Preference::TicketTime;

TicketTime TimeOf(const SYSTEMTIME& time) { return {time.wMonth, time.wDay, time.wHour, time.wMinute}; }

// Negative for a time that does not exist.
minutes SinceEpoch(int year, const TicketTime& time) {
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(time.month),
                                           std::chrono::day(time.day)};
    if (!date.ok()) return minutes(-1);
    return std::chrono::sys_days(date).time_since_epoch() + std::chrono::hours(time.hour) + minutes(time.minute);
}

// The name has no year. A ticket up to a day ahead is new: the clock has been set back since. Any later one is of the
// year before.
minutes AgeOf(const TicketTime& ticket, int year, const TicketTime& now) {
    for (const int saved : {year + 1, year}) {
        const minutes age = SinceEpoch(year, now) - SinceEpoch(saved, ticket);
        const bool exists = SinceEpoch(saved, ticket) >= minutes(0);
        if (exists && age >= -std::chrono::days(1)) return std::max(age, minutes(0));
    }
    return SinceEpoch(year, now) - SinceEpoch(year - 1, ticket);
}

// The fields are compared one by one, as they stand in the name: on request the minute, otherwise hour, day and month.
bool IsStale(const TicketTime& ticket, DWORD longestAge, int year, const TicketTime& now) {
    if (AgeOf(ticket, year, now) < kShortestLife) return false;
    if (longestAge >= 1 && longestAge <= 60) {
        const DWORD threshold = now.minute > longestAge ? now.minute - longestAge : 0;
        if (ticket.minute <= threshold) return true;
    }
    return ticket.hour < now.hour || ticket.day < now.day || ticket.month < now.month;
}

}  // namespace

TKV_Preference::TicketTime TKV_Preference::parseTicketTime(WideView name) {
    constexpr size_t kLongestField = 3;
    const size_t start = name.find('_');
    if (start == name.npos) {
        SYSTEMTIME now;
        GetSystemTime(&now);
        return TimeOf(now);
    }
    name.remove_prefix(start + 1);
    const auto nextField = [&] {
        const WideView field = name.substr(0, std::min(name.find('_'), kLongestField));
        name.remove_prefix(field.size());
        if (name.starts_with('_')) name.remove_prefix(1);
        return ParseUnsigned(field);
    };
    TicketTime time;
    for (DWORD* field : {&time.month, &time.day, &time.hour, &time.minute})
        *field = nextField();
    return time;
}

void TKV_Preference::deleteStaleTicketFiles(DWORD longestAge) {
    const WideText folder = TemporaryFolder();
    if (folder.empty()) return;

    SYSTEMTIME time;
    GetSystemTime(&time);
    const TicketTime now = TimeOf(time);

    WIN32_FIND_DATAW entry;
    const FindHandle search(FindFirstFileW((folder + TEXT("*")).c_str(), &entry));
    if (!search) return;
    do {
        const WideView name = FieldText(entry.cFileName);
        const bool isTicket =
            !(entry.dwFileAttributes & FILE_ATTRIBUTE_DIRECTORY) && nameContains(name, kDocumentTicket);
        if (isTicket && IsStale(parseTicketTime(name), longestAge, time.wYear, now))
            DeleteFileW((folder + WideText(name)).c_str());
    } while (FindNextFileW(search.get(), &entry));
}

void TKV_Preference::setRememberedCatalogueFile(WideView folder, bool pcl) {
    const WideText file = WideText(folder) + (pcl ? TEXT("PCLUserDefinedPath") : TEXT("PSUserDefinedPath"));
    _rememberedFile.clear();
    if (folder.size() >= _rememberedFolder.capacity()) return;
    _rememberedFolder = folder;
    if (file.size() < _rememberedFile.capacity()) _rememberedFile = file;
}

// The path's length in characters, then the path, both with its terminator.
void TKV_Preference::writeRememberedCataloguePath(WideView path) const {
    constexpr size_t kLongestPath = 510;  // of a longer one only the length is kept
    if (_rememberedFile.empty()) return;
    if (path.empty()) {
        DeleteFileW(WideText(_rememberedFile).c_str());
        return;
    }
    const FileHandle file = CreateSharedFile(_rememberedFile);
    if (!file) return;
    FieldWriter content;
    if (path.size() <= kLongestPath)
        content.writeWideText(path);
    else
        content.writeNumber(static_cast<LONG>(path.size() + 1));
    std::ignore = WriteAll(file, content.bytes());
}

bool TKV_Preference::readRememberedCataloguePath(WideText& path, size_t capacity) const {
    constexpr size_t kLengthSize = 4;
    constexpr size_t kTooLong = 1024;
    if (_rememberedFile.empty()) return false;
    const FileHandle file = OpenSharedFile(_rememberedFile);
    std::string bytes;
    if (!file || !ReadAll(file, bytes) || bytes.size() < kLengthSize) return false;
    const size_t size = bytes.size() - kLengthSize;
    if (size >= kTooLong || size >= capacity) return false;

    path.assign(size / sizeof(WCHAR), WCHAR{});
    bytes.copy(reinterpret_cast<char*>(path.data()), path.size() * sizeof(WCHAR), kLengthSize);
    path.resize(std::min(path.find(WCHAR{}), path.size()));
    return true;
}
