#include "kernel/objects.h"

#include <mutex>
#include <shared_mutex>
#include <unordered_map>

namespace platform {
namespace {

struct Table {
    std::shared_mutex lock;
    std::unordered_map<HANDLE, std::shared_ptr<Object>> open;
    uint64_t last = 0;
};

// Never destroyed: handles may be closed by destructors that run when the process ends.
Table& table() {
    static Table& instance = *new Table;
    return instance;
}

}  // namespace

HANDLE openHandle(std::shared_ptr<Object> object) {
    Table& handles = table();
    std::unique_lock guard(handles.lock);
    handles.last += 4;
    HANDLE handle = reinterpret_cast<HANDLE>(handles.last);
    handles.open.emplace(handle, std::move(object));
    return handle;
}

std::shared_ptr<Object> closeHandle(HANDLE handle) {
    Table& handles = table();
    std::unique_lock guard(handles.lock);
    auto entry = handles.open.extract(handle);
    return entry ? std::move(entry.mapped()) : nullptr;
}

std::shared_ptr<Object> objectOf(HANDLE handle) {
    Table& handles = table();
    std::shared_lock guard(handles.lock);
    auto entry = handles.open.find(handle);
    return entry == handles.open.end() ? nullptr : entry->second;
}

}  // namespace platform
