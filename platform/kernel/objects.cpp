#include "kernel/objects.h"

#include <array>
#include <atomic>
#include <mutex>
#include <shared_mutex>
#include <unordered_map>

namespace platform {
namespace {

struct Table {
    std::shared_mutex lock;
    std::unordered_map<HANDLE, std::shared_ptr<Object>> open;
};

std::atomic<uint64_t> lastHandle = 0;

// Handles are spread over many tables, so that threads seldom meet at one. The tables are never destroyed: handles may
// be closed by destructors that run when the process ends.
Table& tableOf(HANDLE handle) {
    static auto& tables = *new std::array<Table, 64>;
    return tables[reinterpret_cast<uint64_t>(handle) / 4 % tables.size()];
}

}  // namespace

HANDLE openHandle(std::shared_ptr<Object> object) {
    const HANDLE handle = reinterpret_cast<HANDLE>(lastHandle += 4);
    Table& handles = tableOf(handle);
    std::unique_lock guard(handles.lock);
    handles.open.emplace(handle, std::move(object));
    return handle;
}

std::shared_ptr<Object> closeHandle(HANDLE handle) {
    Table& handles = tableOf(handle);
    std::unique_lock guard(handles.lock);
    auto entry = handles.open.extract(handle);
    return entry ? std::move(entry.mapped()) : nullptr;
}

std::shared_ptr<Object> objectOf(HANDLE handle) {
    Table& handles = tableOf(handle);
    std::shared_lock guard(handles.lock);
    auto entry = handles.open.find(handle);
    return entry == handles.open.end() ? nullptr : entry->second;
}

}  // namespace platform
