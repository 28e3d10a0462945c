#include "files/access_lists.h"

#include <cstring>
#include <map>
#include <mutex>

#include "files/path.h"
#include "kernel/computer.h"
#include "kernel/faults.h"

namespace platform {
namespace {

struct Lists {
    std::mutex lock;
    std::map<std::filesystem::path, std::string> byFile;
};

// Never destroyed: the computer is switched off when the process ends.
Lists& lists() {
    static Lists& instance = *new Lists;
    return instance;
}

const Resident forgotten([] {}, [] { lists().byFile.clear(); });

template <typename Record>
std::string bytesOf(const Record& record) {
    return {reinterpret_cast<const char*>(&record), sizeof record};
}

std::string descriptorOf(const std::string& list) {
    constexpr BYTE kAclRevision = 2;
    SECURITY_DESCRIPTOR_RELATIVE head = {};
    head.Revision = SECURITY_DESCRIPTOR_REVISION;
    head.Control = SE_SELF_RELATIVE | SE_DACL_PRESENT;
    if (list == kEveryone) return bytesOf(head);
    head.Dacl = sizeof head;
    return bytesOf(head) + bytesOf(ACL{kAclRevision, 0, static_cast<WORD>(sizeof(ACL) + list.size()), 1, 0}) + list;
}

}  // namespace

std::string accessListOf(const std::filesystem::path& file) {
    const std::lock_guard guard(lists().lock);
    for (std::filesystem::path path = file; path.has_relative_path(); path = path.parent_path())
        if (const auto own = lists().byFile.find(path); own != lists().byFile.end()) return own->second;
    return "Users";
}

void setAccessList(const std::filesystem::path& file, std::optional<std::string> list) {
    const std::lock_guard guard(lists().lock);
    if (list)
        lists().byFile[file] = std::move(*list);
    else
        lists().byFile.erase(file);
}

void moveAccessList(const std::filesystem::path& from, const std::filesystem::path& to) {
    const std::lock_guard guard(lists().lock);
    auto own = lists().byFile.extract(from);
    lists().byFile.erase(to);
    if (own) lists().byFile[to] = std::move(own.mapped());
}

std::optional<std::string> accessListIn(PSECURITY_DESCRIPTOR descriptor) {
    if (!descriptor) return std::nullopt;
    SECURITY_DESCRIPTOR_RELATIVE head;
    std::memcpy(&head, descriptor, sizeof head);
    if (!(head.Control & SE_DACL_PRESENT)) return std::nullopt;
    const ACL* list = nullptr;
    if (!(head.Control & SE_SELF_RELATIVE))
        list = static_cast<const SECURITY_DESCRIPTOR*>(descriptor)->Dacl;
    else if (head.Dacl)
        list = reinterpret_cast<const ACL*>(static_cast<const BYTE*>(descriptor) + head.Dacl);
    if (!list) return kEveryone;
    return std::string(reinterpret_cast<const char*>(list + 1), list->AclSize - sizeof(ACL));
}

}  // namespace platform

using namespace platform;

BOOL WINAPI InitializeSecurityDescriptor(PSECURITY_DESCRIPTOR descriptor, DWORD revision) {
    if (const DWORD error = plannedFault("InitializeSecurityDescriptor")) return failed(error, FALSE);
    if (revision != SECURITY_DESCRIPTOR_REVISION) return failed(ERROR_INVALID_PARAMETER, FALSE);
    auto& empty = *static_cast<SECURITY_DESCRIPTOR*>(descriptor);
    empty = {};
    empty.Revision = SECURITY_DESCRIPTOR_REVISION;
    return TRUE;
}

BOOL WINAPI SetSecurityDescriptorDacl(PSECURITY_DESCRIPTOR descriptor, BOOL present, PACL list, BOOL) {
    auto& changed = *static_cast<SECURITY_DESCRIPTOR*>(descriptor);
    changed.Control = present ? changed.Control | SE_DACL_PRESENT : changed.Control & ~SE_DACL_PRESENT;
    changed.Dacl = present ? list : nullptr;
    return TRUE;
}

BOOL WINAPI GetFileSecurityW(LPCWSTR name, SECURITY_INFORMATION parts, PSECURITY_DESCRIPTOR descriptor, DWORD size,
                             LPDWORD needed) {
    if (const DWORD error = plannedFault("GetFileSecurityW", name)) return failed(error, FALSE);
    if (parts != DACL_SECURITY_INFORMATION) return failed(ERROR_NOT_SUPPORTED, FALSE);
    const RealPath file = realPath(name);
    if (file.error) return failed(file.error, FALSE);
    const std::string bytes = descriptorOf(accessListOf(file.path));
    *needed = static_cast<DWORD>(bytes.size());
    if (size < bytes.size()) return failed(ERROR_INSUFFICIENT_BUFFER, FALSE);
    bytes.copy(static_cast<char*>(descriptor), bytes.size());
    return TRUE;
}

BOOL WINAPI SetFileSecurityW(LPCWSTR name, SECURITY_INFORMATION parts, PSECURITY_DESCRIPTOR descriptor) {
    if (const DWORD error = plannedFault("SetFileSecurityW", name)) return failed(error, FALSE);
    if (parts != DACL_SECURITY_INFORMATION) return failed(ERROR_NOT_SUPPORTED, FALSE);
    const RealPath file = realPath(name);
    if (file.error) return failed(file.error, FALSE);
    setAccessList(file.path, accessListIn(descriptor));
    return TRUE;
}
