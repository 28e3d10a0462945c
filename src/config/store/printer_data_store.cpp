#include "config/store/printer_data_store.h"

#include <algorithm>
#include <cstring>

#include "pal/owners.h"

namespace {

LPWSTR Name(const WCHAR* name) { return const_cast<LPWSTR>(name); }  // the spooler's calls leave names as they are

// Asks again while the value is longer than what there is room for.
template <typename Query>
StoredValue ReadWhole(DWORD limit, Query query) {
    StoredValue value;
    DWORD needed = 0;
    do {
        value.bytes.resize(needed);
        value.status = query(value.type, value.bytes.data(), needed);
    } while (needed > value.bytes.size() && needed <= limit);
    if (needed > limit) value.status = ERROR_MORE_DATA;
    value.bytes.resize(value ? needed : 0);
    value.unreadable = !value && value.status != ERROR_FILE_NOT_FOUND && value.status != ERROR_MORE_DATA;
    return value;
}

size_t SizeWithEnd(const WideText& text) { return (text.size() + 1) * sizeof(WCHAR); }

// The current user's key for the printer; empty when the printer names none.
StoredValue UserKeyName(HANDLE printer) {
    constexpr DWORD kLongestName = 520;
    return PrinterDataReadShared(printer, TEXT("UVM"), kLongestName);
}

// Of the user for whom the thread acts: HKEY_CURRENT_USER is that of the process, in a service its own.
RegistryKey CurrentUser() {
    RegistryKey user;
    RegOpenCurrentUser(KEY_QUERY_VALUE, user.out());
    return user;
}

DWORD OpenUserKey(const WideText& keyName, RegistryKey& key) {
    return RegOpenKeyExW(CurrentUser().get(), keyName.c_str(), 0, KEY_ALL_ACCESS, key.out());
}

DWORD WriteUser(const WideText& keyName, const WCHAR* name, DWORD type, const void* data, size_t size) {
    RegistryKey key;
    if (const LONG error = RegCreateKeyExW(CurrentUser().get(), keyName.c_str(), 0, nullptr, REG_OPTION_NON_VOLATILE,
                                           KEY_ALL_ACCESS, nullptr, key.out(), nullptr))
        return error;
    return RegSetValueExW(key.get(), name, 0, type, static_cast<const BYTE*>(data), static_cast<DWORD>(size));
}

}  // namespace

DWORD StoredValue::number() const {
    DWORD number = 0;
    if (!bytes.empty()) std::memcpy(&number, bytes.data(), std::min(bytes.size(), sizeof number));
    return number;
}

WideText StoredValue::text() const {
    const WideText whole = list();
    return whole.substr(0, whole.find(WCHAR{}));
}

WideText StoredValue::list() const {
    WideText texts(bytes.size() / sizeof(WCHAR), WCHAR{});
    if (!texts.empty()) std::memcpy(texts.data(), bytes.data(), texts.size() * sizeof(WCHAR));
    if (!texts.empty() && texts.back()) texts += WCHAR{};
    return texts;
}

StoredValue PrinterDataRead(HANDLE printer, const WCHAR* name, DWORD limit) {
    const StoredValue own = PrinterDataReadUser(printer, name, limit);
    if (own) return own;
    StoredValue shared = PrinterDataReadShared(printer, name, limit);
    shared.unreadable |= own.unreadable;
    return shared;
}

StoredValue PrinterDataReadUser(HANDLE printer, const WCHAR* name, DWORD limit) {
    const StoredValue keyName = UserKeyName(printer);
    if (keyName.unreadable) return keyName;
    if (keyName.text().empty()) return {};
    RegistryKey key;
    if (const DWORD error = OpenUserKey(keyName.text(), key))
        return {.status = error, .type = 0, .bytes = {}, .unreadable = error != ERROR_FILE_NOT_FOUND};
    return ReadWhole(limit, [&](DWORD& type, BYTE* data, DWORD& size) {
        return RegQueryValueExW(key.get(), name, nullptr, &type, data, &size);
    });
}

StoredValue PrinterDataReadShared(HANDLE printer, const WCHAR* name, DWORD limit) {
    return ReadWhole(limit, [&](DWORD& type, BYTE* data, DWORD& size) {
        return GetPrinterDataW(printer, Name(name), &type, data, size, &size);
    });
}

DWORD PrinterDataWrite(HANDLE printer, const WCHAR* name, DWORD type, const void* data, size_t size, bool alsoShared) {
    const StoredValue keyName = UserKeyName(printer);
    if (keyName.unreadable) return keyName.status;  // one user's value must not replace everybody's
    if (keyName.text().empty()) return PrinterDataWriteShared(printer, name, type, data, size);
    const DWORD status = WriteUser(keyName.text(), name, type, data, size);
    if (alsoShared) PrinterDataWriteShared(printer, name, type, data, size);
    return status;
}

DWORD PrinterDataWrite(HANDLE printer, const WCHAR* name, WideView text, bool alsoShared) {
    const WideText ended(text);
    return PrinterDataWrite(printer, name, REG_SZ, ended.c_str(), SizeWithEnd(ended), alsoShared);
}

DWORD PrinterDataWriteShared(HANDLE printer, const WCHAR* name, DWORD type, const void* data, size_t size) {
    return SetPrinterDataW(printer, Name(name), type, static_cast<BYTE*>(const_cast<void*>(data)),
                           static_cast<DWORD>(size));
}

DWORD PrinterDataWriteShared(HANDLE printer, const WCHAR* name, WideView text) {
    const WideText ended(text);
    return PrinterDataWriteShared(printer, name, REG_SZ, ended.c_str(), SizeWithEnd(ended));
}

void PrinterDataDelete(HANDLE printer, const WCHAR* name) {
    const StoredValue keyName = UserKeyName(printer);
    if (keyName.unreadable) return;
    RegistryKey key;
    if (keyName.text().empty())
        DeletePrinterDataW(printer, Name(name));
    else if (OpenUserKey(keyName.text(), key) == ERROR_SUCCESS)
        RegDeleteValueW(key.get(), name);
}

StoredValue PrinterDataReadFontSubs(HANDLE printer) { return PrinterDataRead(printer, stored::fontSubstitutes); }

DWORD PrinterDataWriteFontSubs(HANDLE printer, WideView pairs, bool alsoShared) {
    return PrinterDataWrite(printer, stored::fontSubstitutes, REG_MULTI_SZ, pairs.data(), pairs.size() * sizeof(WCHAR),
                            alsoShared);
}

DWORD PrinterDataReadMemory(HANDLE printer) { return PrinterDataRead(printer, stored::memory, sizeof(DWORD)).number(); }

void PrinterDataWriteMemory(HANDLE printer, DWORD megabytes, bool alsoShared) {
    PrinterDataWrite(printer, stored::memory, REG_DWORD, &megabytes, sizeof megabytes, alsoShared);
}

DWORD PrinterDataReadNumFonts(HANDLE printer) {
    return PrinterDataRead(printer, TEXT("NumFonts"), sizeof(DWORD)).number();
}

void PrinterDataWriteNumFonts(HANDLE printer, DWORD count, bool alsoShared) {
    PrinterDataWrite(printer, TEXT("NumFonts"), REG_DWORD, &count, sizeof count, alsoShared);
}

std::vector<DeviceFontEntry> PrinterDataReadFontInfo(HANDLE printer) {
    const StoredValue value = PrinterDataRead(printer, TEXT("FontInfo"));
    std::vector<DeviceFontEntry> fonts(value.bytes.size() / sizeof(DeviceFontEntry));
    if (!fonts.empty()) std::memcpy(fonts.data(), value.bytes.data(), fonts.size() * sizeof(DeviceFontEntry));
    return fonts;
}

void PrinterDataWriteFontInfo(HANDLE printer, std::span<const DeviceFontEntry> fonts, bool alsoShared) {
    PrinterDataWrite(printer, TEXT("FontInfo"), REG_BINARY, fonts.data(), fonts.size_bytes(), alsoShared);
}
