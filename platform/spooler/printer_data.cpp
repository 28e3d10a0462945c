// Values that a driver keeps with its printer. They answer with their status, and the bytes come and go as they are.
#include <winspool.h>

#include <cstring>

#include "registry/registry.h"
#include "spooler/printers.h"

namespace platform {
namespace {

constexpr const WCHAR* kDriverData = u"PrinterDriverData";

// Each key of values is a subkey of the printer's own, such as "...\Printers\Press
// 7\PrinterDriverData".
std::u16string keyOf(const PrinterHandle& printer, const WCHAR* key) { return printer.name.key + u"\\" + key; }

// Does the work of both calls that set a value. They pass their own names so that a fault can be
// planned for one of them alone. What admitted leaves as the last error becomes the returned
// status.
DWORD writeValue(std::string_view call, HANDLE handle, const WCHAR* key, const WCHAR* name, DWORD type,
                 const BYTE* data, DWORD size) {
    const auto printer = admitted(handle, call, name, PRINTER_ACCESS_ADMINISTER);
    if (!printer) return GetLastError();
    // Null data is fine with a size of 0 and stores an empty value.
    if (!key || !name || (!data && size > 0)) return ERROR_INVALID_PARAMETER;
    registry::write(keyOf(*printer, key), name, {type, {reinterpret_cast<const char*>(data), size}});
    return 0;
}

DWORD removeValue(std::string_view call, HANDLE handle, const WCHAR* key, const WCHAR* name) {
    const auto printer = admitted(handle, call, name, PRINTER_ACCESS_ADMINISTER);
    if (!printer) return GetLastError();
    if (!key || !name) return ERROR_INVALID_PARAMETER;
    return registry::removeValue(keyOf(*printer, key), name) ? 0 : ERROR_FILE_NOT_FOUND;
}

}  // namespace
}  // namespace platform

using namespace platform;

// Asks for no particular access, so any open handle of an existing printer will do.
DWORD WINAPI GetPrinterDataW(HANDLE handle, LPWSTR name, LPDWORD type, LPBYTE data, DWORD size, LPDWORD needed) {
    // Cleared first, so that a call that fails before it finds the value reports 0 bytes.
    if (needed) *needed = 0;
    const auto printer = admitted(handle, "GetPrinterDataW", name);
    if (!printer) return GetLastError();
    if (!name || !needed) return ERROR_INVALID_PARAMETER;
    const auto value = registry::read(keyOf(*printer, kDriverData), name);
    if (!value) return ERROR_FILE_NOT_FOUND;
    // Type and size are reported before the room is checked, so a caller can ask for them with a
    // null buffer. For a value of 12 bytes and a buffer of 8, the answer is ERROR_MORE_DATA with
    // 12 needed, and nothing is copied.
    if (type) *type = value->type;
    *needed = static_cast<DWORD>(value->data.size());
    if (!data || size < *needed) return ERROR_MORE_DATA;
    std::memcpy(data, value->data.data(), value->data.size());
    return 0;
}

DWORD WINAPI SetPrinterDataW(HANDLE handle, LPWSTR name, DWORD type, LPBYTE data, DWORD size) {
    return writeValue("SetPrinterDataW", handle, kDriverData, name, type, data, size);
}

DWORD WINAPI SetPrinterDataExW(HANDLE handle, LPCWSTR key, LPCWSTR name, DWORD type, LPBYTE data, DWORD size) {
    return writeValue("SetPrinterDataExW", handle, key, name, type, data, size);
}

DWORD WINAPI DeletePrinterDataW(HANDLE handle, LPWSTR name) {
    return removeValue("DeletePrinterDataW", handle, kDriverData, name);
}

DWORD WINAPI DeletePrinterDataExW(HANDLE handle, LPCWSTR key, LPCWSTR name) {
    return removeValue("DeletePrinterDataExW", handle, key, name);
}
