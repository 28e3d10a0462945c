#include <new>

#include "pal/format.h"
#include "pal/owners.h"
#include "pal/portable/pal.h"

template <typename Entry>
struct FoundEntry {
    FindHandle search;
    bool delivered = false;  // the search start has found the first entry already
    Entry entry;
};
struct palFindRecord : FoundEntry<WIN32_FIND_DATAW> {};
struct palFindRecordA : FoundEntry<WIN32_FIND_DATAA> {};

namespace {

template <typename Start, typename Unit, typename Record>
DWORD FindFirst(Start start, const Unit* format, const Unit* folder, const Unit* pattern, Record** result) {
    *result = nullptr;
    Unit path[MAX_PATH];
    if (FAILED(PrintText(path, MAX_PATH, format, folder, pattern))) return ERROR_FILENAME_EXCED_RANGE;
    std::unique_ptr<Record> record(new (std::nothrow) Record);
    if (!record) return ERROR_NOT_ENOUGH_MEMORY;
    record->search = FindHandle(start(path, &record->entry));
    if (!record->search) return GetLastError();
    *result = record.release();
    return ERROR_SUCCESS;
}

template <typename Next, typename Record>
auto FindNext(Next next, Record* record) -> decltype(&record->entry.cFileName[0]) {
    if (record->delivered && !next(record->search.get(), &record->entry)) return nullptr;
    record->delivered = true;
    return record->entry.cFileName;
}

}  // namespace

DWORD palFindFirst(LPCWSTR folder, LPCWSTR pattern, palFindRecord** record) {
    return FindFirst(FindFirstFileW, TEXT("%s%s"), folder, pattern ? pattern : TEXT("\\*"), record);
}
DWORD palFindFirstA(LPCSTR folder, LPCSTR pattern, palFindRecordA** record) {
    return FindFirst(FindFirstFileA, "%s%s", folder, pattern ? pattern : "\\*", record);
}

LPCWSTR palFindNext(palFindRecord* record) { return FindNext(FindNextFileW, record); }
LPCSTR palFindNextA(palFindRecordA* record) { return FindNext(FindNextFileA, record); }

void palFindClose(palFindRecord* record) { delete record; }
void palFindClose(palFindRecordA* record) { delete record; }
