// The published calls. A key's handle knows the key's path and what it was opened for.
#include <windows.h>

#include <algorithm>
#include <string>

#include "kernel/faults.h"
#include "kernel/objects.h"
#include "registry/registry.h"
#include "system/service.h"
#include "text/codepage.h"
#include "text/utf16.h"

using namespace platform;

namespace {

struct OpenKey final : Object {
    OpenKey(std::u16string path, DWORD access) : path(std::move(path)), access(access) {}
    const std::u16string path;
    const DWORD access;
};

std::shared_ptr<OpenKey> keyOf(HKEY handle) {
    static const auto kOfServices = std::make_shared<OpenKey>(u"HKEY_USERS\\.DEFAULT", KEY_ALL_ACCESS);
    if (handle == HKEY_CURRENT_USER && isServiceThread()) return kOfServices;
    static const std::pair<HKEY, std::shared_ptr<OpenKey>> kRoots[] = {
        {HKEY_CLASSES_ROOT, std::make_shared<OpenKey>(u"HKEY_LOCAL_MACHINE\\SOFTWARE\\Classes", KEY_ALL_ACCESS)},
        {HKEY_CURRENT_USER, std::make_shared<OpenKey>(u"HKEY_CURRENT_USER", KEY_ALL_ACCESS)},
        {HKEY_LOCAL_MACHINE, std::make_shared<OpenKey>(u"HKEY_LOCAL_MACHINE", KEY_ALL_ACCESS)},
    };
    for (const auto& [root, key] : kRoots)
        if (root == handle) return key;
    return std::dynamic_pointer_cast<OpenKey>(objectOf(HANDLE(handle)));
}

// Faults are planned for a key or for one of its values: "...\\Settings".
DWORD faultOf(const char* call, const OpenKey& key, LPCWSTR below) {
    return plannedFault(call, key.path + u'\\' + (below ? below : u""));
}

struct Opened {
    std::u16string path;
    DWORD error;
};

Opened open(const char* call, HKEY above, LPCWSTR subKey) {
    const auto key = keyOf(above);
    if (!key) return {{}, ERROR_INVALID_HANDLE};
    if (DWORD error = faultOf(call, *key, subKey)) return {{}, error};
    if (!subKey || !*subKey) return {key->path, 0};
    if (*subKey == '\\') return {{}, ERROR_BAD_PATHNAME};
    return {key->path + u'\\' + subKey, 0};
}

HKEY handOut(const std::u16string& path, DWORD access) {
    return static_cast<HKEY>(openHandle(std::make_shared<OpenKey>(path, access)));
}

struct Admitted {
    std::shared_ptr<OpenKey> key;
    DWORD error;  // 0: the call may go on
};

Admitted admit(const char* call, HKEY handle, LPCWSTR value, DWORD access) {
    auto key = keyOf(handle);
    if (!key) return {nullptr, ERROR_INVALID_HANDLE};
    DWORD error = faultOf(call, *key, value);
    if (!error && !(key->access & access)) error = ERROR_ACCESS_DENIED;
    return {std::move(key), error};
}

struct Found {
    registry::Value value;
    DWORD error;
};

Found query(HKEY handle, LPCWSTR name) {
    const auto [key, error] = admit("RegQueryValueExW", handle, name, KEY_QUERY_VALUE);
    if (error) return {{}, error};
    auto value = registry::read(key->path, name ? name : u"");
    return value ? Found{std::move(*value), 0} : Found{{}, ERROR_FILE_NOT_FOUND};
}

// Asking for the size alone succeeds; too little room is answered with the size that is needed.
LONG deliver(const registry::Value& value, LPDWORD type, LPBYTE data, LPDWORD size) {
    if (data && !size) return ERROR_INVALID_PARAMETER;
    if (type) *type = value.type;
    if (!size) return ERROR_SUCCESS;
    const DWORD room = *size;
    *size = static_cast<DWORD>(value.data.size());
    if (!data) return ERROR_SUCCESS;
    if (room < value.data.size()) return ERROR_MORE_DATA;
    value.data.copy(reinterpret_cast<char*>(data), value.data.size());
    return ERROR_SUCCESS;
}

}  // namespace

LONG WINAPI RegOpenCurrentUser(DWORD access, PHKEY result) {
    if (const DWORD error = plannedFault("RegOpenCurrentUser")) return error;
    *result = handOut(u"HKEY_CURRENT_USER", access);
    return ERROR_SUCCESS;
}

LONG WINAPI RegOpenKeyExW(HKEY key, LPCWSTR subKey, DWORD, DWORD access, PHKEY result) {
    const Opened opened = open("RegOpenKeyExW", key, subKey);
    if (opened.error) return opened.error;
    if (!registry::hasKey(opened.path)) return ERROR_FILE_NOT_FOUND;
    *result = handOut(opened.path, access);
    return ERROR_SUCCESS;
}

LONG WINAPI RegOpenKeyExA(HKEY key, LPCSTR subKey, DWORD options, DWORD access, PHKEY result) {
    return RegOpenKeyExW(key, fromAnsi(subKey ? subKey : "").c_str(), options, access, result);
}

LONG WINAPI RegCreateKeyExW(HKEY key, LPCWSTR subKey, DWORD, LPWSTR, DWORD, DWORD access, LPSECURITY_ATTRIBUTES,
                            PHKEY result, LPDWORD disposition) {
    const Opened opened = open("RegCreateKeyExW", key, subKey);
    if (opened.error) return opened.error;
    const bool created = registry::makeKey(opened.path);
    if (disposition) *disposition = created ? REG_CREATED_NEW_KEY : REG_OPENED_EXISTING_KEY;
    *result = handOut(opened.path, access);
    return ERROR_SUCCESS;
}

LONG WINAPI RegQueryValueExW(HKEY key, LPCWSTR name, LPDWORD, LPDWORD type, LPBYTE data, LPDWORD size) {
    const Found found = query(key, name);
    return found.error ? found.error : deliver(found.value, type, data, size);
}

LONG WINAPI RegQueryValueExA(HKEY key, LPCSTR name, LPDWORD, LPDWORD type, LPBYTE data, LPDWORD size) {
    Found found = query(key, fromAnsi(name ? name : "").c_str());
    if (found.error) return found.error;
    if (const DWORD kind = found.value.type; kind == REG_SZ || kind == REG_EXPAND_SZ || kind == REG_MULTI_SZ)
        found.value.data = toAnsi(fromUtf16Bytes(found.value.data));
    return deliver(found.value, type, data, size);
}

LONG WINAPI RegSetValueExW(HKEY handle, LPCWSTR name, DWORD, DWORD type, const BYTE* data, DWORD size) {
    const auto [key, error] = admit("RegSetValueExW", handle, name, KEY_SET_VALUE);
    if (error) return error;
    if (!registry::hasKey(key->path)) return ERROR_KEY_DELETED;  // writing would bring it back
    const std::string bytes(reinterpret_cast<const char*>(data), size);
    registry::write(key->path, name ? name : u"", {type, bytes});
    return ERROR_SUCCESS;
}

LONG WINAPI RegDeleteValueW(HKEY handle, LPCWSTR name) {
    const auto [key, error] = admit("RegDeleteValueW", handle, name, KEY_SET_VALUE);
    if (error) return error;
    return registry::removeValue(key->path, name ? name : u"") ? ERROR_SUCCESS : ERROR_FILE_NOT_FOUND;
}

LONG WINAPI RegCloseKey(HKEY handle) {
    const auto key = keyOf(handle);
    if (!key) return ERROR_INVALID_HANDLE;
    closeHandle(handle);  // the roots are not in the table and stay open
    return ERROR_SUCCESS;
}
