#include "config/store/printer_data_store.h"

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
    return value;
}

size_t SizeWithEnd(const WideText& text) { return (text.size() + 1) * sizeof(WCHAR); }

// The current user's key for the printer; empty when the printer names none.
WideText UserKeyName(HANDLE printer) {
    constexpr DWORD kLongestName = 520;
    return PrinterDataReadShared(printer, TEXT("UVM"), kLongestName).text();
}

RegistryKey OpenUserKey(HANDLE printer) {
    RegistryKey key;
    if (const WideText name = UserKeyName(printer); !name.empty())
        RegOpenKeyExW(HKEY_CURRENT_USER, name.c_str(), 0, KEY_ALL_ACCESS, key.out());
    return key;
}

DWORD WriteUser(const WideText& keyName, const WCHAR* name, DWORD type, const void* data, size_t size) {
    RegistryKey key;
    if (const LONG error = RegCreateKeyExW(HKEY_CURRENT_USER, keyName.c_str(), 0, nullptr, REG_OPTION_NON_VOLATILE,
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
    StoredValue value = PrinterDataReadUser(printer, name, limit);
    return value ? value : PrinterDataReadShared(printer, name, limit);
}

StoredValue PrinterDataReadUser(HANDLE printer, const WCHAR* name, DWORD limit) {
    const RegistryKey key = OpenUserKey(printer);
    if (!key) return {};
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
    const WideText keyName = UserKeyName(printer);
    if (keyName.empty()) return PrinterDataWriteShared(printer, name, type, data, size);
    const DWORD status = WriteUser(keyName, name, type, data, size);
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
    if (UserKeyName(printer).empty())
        DeletePrinterDataW(printer, Name(name));
    else if (const RegistryKey key = OpenUserKey(printer))
        RegDeleteValueW(key.get(), name);
}

WideText PrinterDataReadFontSubs(HANDLE printer) { return PrinterDataRead(printer, stored::fontSubstitutes).list(); }

void PrinterDataWriteFontSubs(HANDLE printer, WideView pairs, bool alsoShared) {
    PrinterDataWrite(printer, stored::fontSubstitutes, REG_MULTI_SZ, pairs.data(), pairs.size() * sizeof(WCHAR),
                     alsoShared);
}

DWORD PrinterDataReadMemory(HANDLE printer) { return PrinterDataRead(printer, TEXT("Memory"), sizeof(DWORD)).number(); }

void PrinterDataWriteMemory(HANDLE printer, DWORD megabytes, bool alsoShared) {
    PrinterDataWrite(printer, TEXT("Memory"), REG_DWORD, &megabytes, sizeof megabytes, alsoShared);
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
