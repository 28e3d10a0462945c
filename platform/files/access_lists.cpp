/*
 * Keeps access lists as text in one map under one lock, and answers from it whether the thread's
 * user may do something with a file. A file's list is found by climbing from its path to the
 * nearest folder that has one. The Windows security calls carry the same text in binary: the
 * characters stand behind an ACL header, and that behind a descriptor. A program can thus fetch a
 * list, split it into entries, merge in others and store the result. These ACLs hold no real ACEs,
 * so they have to be read back with the functions here.
 */
#include "files/access_lists.h"

#include <aclapi.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <map>
#include <mutex>
#include <span>
#include <vector>

#include "files/path.h"
#include "kernel/computer.h"
#include "kernel/faults.h"
#include "system/environment.h"
#include "text/utf8.h"
#include "threads/token.h"

namespace platform {
namespace {

// The lock guards the map, which holds just the files that were given a list; the rest inherit.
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

// Those of files in their order: each includes the ones before it.
constexpr struct Right {
    std::string_view word;
    DWORD bits;
} kRights[] = {{"read", 0x1200A9}, {"add", 0x1200AF}, {"change", 0x1301BF}, {"print", 0x20008}, {"manage", 0xF000C}};

// Answers a pointer into the table, so that two rights can be compared by their positions.
const Right* rightOf(std::string_view word) { return std::ranges::find(kRights, word, &Right::word); }

struct Entry {
    std::string user;
    std::string right;

    std::string text() const { return user + ' ' + right; }
    bool covers(const std::string& name) const { return user == "Users" || user == "Creator" || user == name; }
};

// The last blank of an entry parts user from right, so names may contain blanks: "night shift
// read" gives "night shift" and "read".
std::vector<Entry> entriesOf(std::string_view list) {
    std::vector<Entry> entries;
    while (!list.empty()) {
        const std::string_view entry = list.substr(0, list.find(','));
        const size_t blank = entry.rfind(' ');
        entries.push_back({std::string(entry.substr(0, blank)), std::string(entry.substr(blank + 1))});
        // Skips the entry and the ", " behind it. In "operator change, Users read" that is 15 + 2
        // characters; the last entry has no separator, so the minimum stops at the end.
        list.remove_prefix(std::min(entry.size() + 2, list.size()));
    }
    return entries;
}

// The reverse of entriesOf. No entries give an empty text, which grants nothing to anybody, unlike
// kEveryone.
std::string listOf(const std::vector<Entry>& entries) {
    std::string list;
    for (const Entry& entry : entries)
        list += (list.empty() ? "" : ", ") + entry.text();
    return list;
}

// The user of the thread's token comes first; without a token it is USERNAME, or an empty name if
// that is unset.
std::string currentUser() {
    const auto token = currentToken();
    return utf8(token ? token->user : environmentVariable(u"USERNAME").value_or(u""));
}

// Takes the record's memory as it is, zero bytes included, so it suits plain structures without
// owned data.
template <typename Record>
std::string bytesOf(const Record& record) {
    return {reinterpret_cast<const char*>(&record), sizeof record};
}

// The size counts header and text: "Users read" gives 8 + 10 = 18. It is a 16-bit field, so both
// together must stay below 64 KB.
std::string aclOf(const std::string& list) {
    constexpr BYTE kAclRevision = 2;
    return bytesOf(ACL{kAclRevision, 0, static_cast<WORD>(sizeof(ACL) + list.size()), 1, 0}) + list;
}

// The text has no terminator; its length comes from AclSize.
std::string textOf(const ACL* list) {
    if (!list) return kEveryone;
    return {reinterpret_cast<const char*>(list + 1), list->AclSize - sizeof(ACL)};
}

}  // namespace

// The nearest list wins as a whole; lists of outer folders are not merged into it. The climb works
// on the path alone, so the file need not exist. The lock is not recursive: don't call this while
// holding it.
std::string accessListOf(const std::filesystem::path& file) {
    const std::lock_guard guard(lists().lock);
    for (std::filesystem::path path = file; path.has_relative_path(); path = path.parent_path())
        if (const auto own = lists().byFile.find(path); own != lists().byFile.end()) return own->second;
    return "Users change";
}

// Without a list the file's own one is dropped, and it inherits again. An empty text, however, is
// stored as a list.
void setAccessList(const std::filesystem::path& file, std::optional<std::string> list) {
    const std::lock_guard guard(lists().lock);
    if (list)
        lists().byFile[file] = std::move(*list);
    else
        lists().byFile.erase(file);
}

// A source without its own list leaves the target without one too, so it inherits from its new
// folder. The list is taken out before the target's is erased; otherwise a move onto the same path
// would lose it.
void moveAccessList(const std::filesystem::path& from, const std::filesystem::path& to) {
    const std::lock_guard guard(lists().lock);
    auto own = lists().byFile.extract(from);
    lists().byFile.erase(to);
    if (own) lists().byFile[to] = std::move(own.mapped());
}

// One sufficient entry is enough, in whatever place it stands. With "operator change, Users read",
// the operator may "add", since "change" stands later in kRights; other users may not, since
// "read" stands earlier.
bool mayUse(const std::filesystem::path& file, std::string_view right) {
    const std::string list = accessListOf(file), user = currentUser();
    return list == kEveryone || std::ranges::any_of(entriesOf(list), [&](const Entry& entry) {
               return entry.covers(user) && rightOf(entry.right) >= rightOf(right);
           });
}

// Gives the file its own copy of the inherited list with the user in place of "Creator": "Creator
// change, Users read" becomes "operator change, Users read". Without such an entry nothing is
// stored, and the file keeps following its folder.
void noteCreator(const std::filesystem::path& file) {
    std::vector<Entry> entries = entriesOf(accessListOf(file));
    const auto creator = std::ranges::find(entries, "Creator", &Entry::user);
    if (creator == entries.end()) return;
    creator->user = currentUser();
    setAccessList(file, listOf(entries));
}

std::string descriptorOf(const std::string& list) {
    SECURITY_DESCRIPTOR_RELATIVE head = {};
    head.Revision = SECURITY_DESCRIPTOR_REVISION;
    head.Control = SE_SELF_RELATIVE | SE_DACL_PRESENT;
    // The list is marked present but its offset stays 0, which reads back as a null list.
    if (list == kEveryone) return bytesOf(head);
    head.Dacl = sizeof head;
    return bytesOf(head) + aclOf(list);
}

// No value means that the descriptor says nothing of a list; a list that is present but null gives
// kEveryone instead.
std::optional<std::string> accessListIn(PSECURITY_DESCRIPTOR descriptor) {
    BOOL isPresent, isDefault;
    PACL list;
    if (!descriptor || !GetSecurityDescriptorDacl(descriptor, &isPresent, &list, &isDefault) || !isPresent)
        return std::nullopt;
    return textOf(list);
}

}  // namespace platform

using namespace platform;

// Leaves a descriptor in the absolute form, with pointers rather than offsets, and with no list
// present.
BOOL WINAPI InitializeSecurityDescriptor(PSECURITY_DESCRIPTOR descriptor, DWORD revision) {
    if (const DWORD error = plannedFault("InitializeSecurityDescriptor")) return failed(error, FALSE);
    if (revision != SECURITY_DESCRIPTOR_REVISION) return failed(ERROR_INVALID_PARAMETER, FALSE);
    auto& empty = *static_cast<SECURITY_DESCRIPTOR*>(descriptor);
    empty = {};
    empty.Revision = SECURITY_DESCRIPTOR_REVISION;
    return TRUE;
}

// Stores the pointer, not a copy, so the list must live as long as the descriptor is used.
BOOL WINAPI SetSecurityDescriptorDacl(PSECURITY_DESCRIPTOR descriptor, BOOL present, PACL list, BOOL) {
    auto& changed = *static_cast<SECURITY_DESCRIPTOR*>(descriptor);
    changed.Control = present ? changed.Control | SE_DACL_PRESENT : changed.Control & ~SE_DACL_PRESENT;
    changed.Dacl = present ? list : nullptr;
    return TRUE;
}

BOOL WINAPI GetSecurityDescriptorDacl(PSECURITY_DESCRIPTOR descriptor, LPBOOL present, PACL* list, LPBOOL defaulted) {
    SECURITY_DESCRIPTOR_RELATIVE head;
    // Both forms begin with the same revision and control fields, so the control bits can be read
    // before the form is known. The list handed out lies inside a self-relative block and must not
    // be freed by itself.
    std::memcpy(&head, descriptor, sizeof head);
    *present = (head.Control & SE_DACL_PRESENT) != 0;
    *defaulted = FALSE;
    if (!(head.Control & SE_SELF_RELATIVE))
        *list = static_cast<const SECURITY_DESCRIPTOR*>(descriptor)->Dacl;
    else
        *list = head.Dacl ? reinterpret_cast<PACL>(static_cast<BYTE*>(descriptor) + head.Dacl) : nullptr;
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
    // The needed size is already stored, so a caller can ask with size 0 first and then bring a
    // buffer.
    if (size < bytes.size()) return failed(ERROR_INSUFFICIENT_BUFFER, FALSE);
    bytes.copy(static_cast<char*>(descriptor), bytes.size());
    return TRUE;
}

BOOL WINAPI SetFileSecurityW(LPCWSTR name, SECURITY_INFORMATION parts, PSECURITY_DESCRIPTOR descriptor) {
    if (const DWORD error = plannedFault("SetFileSecurityW", name)) return failed(error, FALSE);
    if (parts != DACL_SECURITY_INFORMATION) return failed(ERROR_NOT_SUPPORTED, FALSE);
    const RealPath file = realPath(name);
    if (file.error) return failed(file.error, FALSE);
    // The list in force until now decides whether it may be replaced.
    if (!mayUse(file.path, "change")) return failed(ERROR_ACCESS_DENIED, FALSE);
    platform::setAccessList(file.path, accessListIn(descriptor));
    return TRUE;
}

// Entries and names share one allocation, which a single LocalFree releases. The extra byte keeps
// the request above zero for an empty list.
DWORD WINAPI GetExplicitEntriesFromAclW(PACL list, ULONG* count, PEXPLICIT_ACCESS_W* entries) {
    if (const DWORD error = plannedFault("GetExplicitEntriesFromAclW")) return error;
    const std::vector<Entry> found = entriesOf(textOf(list));
    std::u16string names;
    for (const Entry& entry : found)
        names += wide(entry.user) + u'\0';

    // The names stand behind the entries in one block.
    const size_t size = found.size() * sizeof(EXPLICIT_ACCESS_W);
    *entries = static_cast<PEXPLICIT_ACCESS_W>(std::calloc(size + names.size() * sizeof(WCHAR) + 1, 1));
    LPWSTR name = reinterpret_cast<LPWSTR>(*entries + found.size());
    names.copy(name, names.size());
    for (const Entry& entry : found) {
        EXPLICIT_ACCESS_W& explicitAccess = (*entries)[&entry - found.data()];
        explicitAccess.grfAccessPermissions = rightOf(entry.right)->bits;
        explicitAccess.grfAccessMode = GRANT_ACCESS;
        explicitAccess.Trustee.ptstrName = name;
        // Steps over the name and its terminator, in the order in which the names were joined
        // above.
        name += wide(entry.user).size() + 1;
    }
    *count = static_cast<ULONG>(found.size());
    return ERROR_SUCCESS;
}

DWORD WINAPI SetEntriesInAclW(ULONG count, PEXPLICIT_ACCESS_W entries, PACL oldList, PACL* newList) {
    if (const DWORD error = plannedFault("SetEntriesInAclW")) return error;
    std::vector<Entry> merged;
    for (const EXPLICIT_ACCESS_W& entry : std::span(entries, count))
        merged.push_back(
            {utf8(entry.Trustee.ptstrName), (entry.grfAccessPermissions & GENERIC_ALL) ? "change" : "read"});
    // A null list must not go through textOf: its "Everyone" has no blank and would become an
    // entry with that word as both user and right.
    for (const Entry& entry : oldList ? entriesOf(textOf(oldList)) : std::vector<Entry>())
        merged.push_back(entry);
    const std::string bytes = aclOf(listOf(merged));
    *newList = static_cast<PACL>(std::memcpy(std::malloc(bytes.size()), bytes.data(), bytes.size()));
    return ERROR_SUCCESS;
}

// Matches the malloc and calloc of the calls above; null is allowed, and a null answer means
// success.
HLOCAL WINAPI LocalFree(HLOCAL block) {
    std::free(block);
    return nullptr;
}
