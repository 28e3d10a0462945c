#include <windows.h>

#include <algorithm>
#include <string>

#include "kernel/faults.h"
#include "profile/ini_file.h"
#include "registry/registry.h"
#include "text/buffers.h"
#include "text/case.h"

using namespace platform;

namespace {

// Windows keeps this section of WIN.INI in the user's part of the registry.
constexpr std::u16string_view kWinIni = u"win.ini";
constexpr std::u16string_view kLocaleSection = u"intl";
constexpr std::u16string_view kLocaleKey = u"HKEY_CURRENT_USER\\Control Panel\\International";

IniText localeSettings() {
    IniText settings;
    for (const std::u16string& name : registry::valuesIn(kLocaleKey))
        settings.set(kLocaleSection, name, registry::readText(kLocaleKey, name));
    return settings;
}

std::u16string_view orEmpty(LPCWSTR text) { return text ? std::u16string_view(text) : std::u16string_view(); }

// Faults are planned for a file, or for one key of it: "Press.ini[Watermarks]Num".
DWORD faultOf(const char* call, LPCWSTR section, LPCWSTR key, LPCWSTR file) {
    std::u16string subject(file);
    subject.append(u"[").append(orEmpty(section)).append(u"]").append(orEmpty(key));
    return plannedFault(call, subject);
}

// The file's text for a reading call; an empty one, with the last error set, when it can't be read.
std::shared_ptr<const IniText> read(const char* call, LPCWSTR section, LPCWSTR key, LPCWSTR file) {
    static const auto nothing = std::make_shared<const IniText>();
    if (DWORD error = faultOf(call, section, key, file)) return failed(error, nothing);
    if (section && sameName(file, kWinIni) && sameName(section, kLocaleSection))
        return std::make_shared<const IniText>(localeSettings());
    const auto ini = readIniFile(file);
    return ini ? ini : nothing;
}

// Each text with its terminator and one more at the end, which the result doesn't count. A list that is cut ends with
// both terminators too.
DWORD deliverList(const std::vector<std::u16string>& texts, LPWSTR buffer, DWORD size) {
    if (size < 2) return copyText({}, buffer, size);
    std::u16string list;
    for (const std::u16string& text : texts)
        list += text + u'\0';
    list += u'\0';
    const bool cut = list.size() > size;
    if (cut) list.replace(size - 2, list.npos, 2, u'\0');
    list.copy(buffer, list.size());
    return static_cast<DWORD>(list.size() - (cut ? 2 : 1));
}

// Decimal or, behind "0x", hexadecimal; too large numbers keep their low 32 bits.
UINT numberIn(std::u16string_view text) {
    const bool negative = text.starts_with(u'-');
    if (negative || text.starts_with(u'+')) text.remove_prefix(1);
    const bool hexadecimal = text.starts_with(u"0x");
    if (hexadecimal) text.remove_prefix(2);
    const std::u16string_view digits = std::u16string_view(u"0123456789ABCDEF").substr(0, hexadecimal ? 16 : 10);
    UINT number = 0;
    for (char16_t unit : text) {
        const size_t digit = digits.find(upperCase(unit));
        if (digit == digits.npos) break;
        number = number * static_cast<UINT>(digits.size()) + static_cast<UINT>(digit);
    }
    return negative ? 0 - number : number;
}

BOOL change(const char* call, LPCWSTR section, LPCWSTR key, LPCWSTR file, bool create,
            const std::function<void(IniText&)>& carryOut) {
    if (!section) return failed(ERROR_FILE_NOT_FOUND, FALSE);
    DWORD error = faultOf(call, section, key, file);
    if (!error) error = changeIniFile(file, create, carryOut);
    return error ? failed(error, FALSE) : TRUE;
}

}  // namespace

UINT WINAPI GetPrivateProfileIntW(LPCWSTR section, LPCWSTR key, INT fallback, LPCWSTR file) {
    const auto value = read("GetPrivateProfileIntW", section, key, file)->value(orEmpty(section), orEmpty(key));
    return value && !value->empty() ? numberIn(*value) : static_cast<UINT>(fallback);
}

DWORD WINAPI GetPrivateProfileStringW(LPCWSTR section, LPCWSTR key, LPCWSTR fallback, LPWSTR buffer, DWORD size,
                                      LPCWSTR file) {
    const auto ini = read("GetPrivateProfileStringW", section, key, file);
    if (!section) return deliverList(ini->sections(), buffer, size);
    if (!key) {
        if (const auto keys = ini->keys(section); !keys.empty()) return deliverList(keys, buffer, size);
    } else if (const auto value = ini->value(section, key)) {
        return copyText(*value, buffer, size);
    }
    // Windows takes the blanks off the default's end, so that a blank default comes back empty.
    const std::u16string_view text = orEmpty(fallback);
    return copyText(text.substr(0, text.find_last_not_of(u' ') + 1), buffer, size);
}

DWORD WINAPI GetPrivateProfileSectionW(LPCWSTR section, LPWSTR buffer, DWORD size, LPCWSTR file) {
    const auto ini = read("GetPrivateProfileSectionW", section, nullptr, file);
    return deliverList(ini->lines(orEmpty(section)), buffer, size);
}

BOOL WINAPI WritePrivateProfileStringW(LPCWSTR section, LPCWSTR key, LPCWSTR value, LPCWSTR file) {
    return change("WritePrivateProfileStringW", section, key, file, key && value, [&](IniText& ini) {
        if (!key)
            ini.remove(section);
        else if (!value)
            ini.remove(section, key);
        else
            ini.set(section, key, value);
    });
}

BOOL WINAPI WritePrivateProfileSectionW(LPCWSTR section, LPCWSTR lines, LPCWSTR file) {
    return change("WritePrivateProfileSectionW", section, nullptr, file, lines, [&](IniText& ini) {
        if (!lines) return ini.remove(section);
        std::vector<std::u16string_view> texts;
        for (LPCWSTR line = lines; *line; line += texts.back().size() + 1)
            texts.emplace_back(line);
        ini.setLines(section, texts);
    });
}

UINT WINAPI GetProfileIntW(LPCWSTR section, LPCWSTR key, INT fallback) {
    return GetPrivateProfileIntW(section, key, fallback, kWinIni.data());
}

DWORD WINAPI GetProfileStringW(LPCWSTR section, LPCWSTR key, LPCWSTR fallback, LPWSTR buffer, DWORD size) {
    return GetPrivateProfileStringW(section, key, fallback, buffer, size, kWinIni.data());
}
