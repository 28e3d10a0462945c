#include "config/store/settings_file.h"

#include <algorithm>
#include <cstring>

#include "pal/owners.h"

namespace {

// Stands for a missing key: no character, so that no value is taken for it.
constexpr const WCHAR* kMissing = TEXT("\uFFFF");

template <typename... Numbers>
WideText Format(const WCHAR* format, Numbers... numbers) {
    WCHAR text[32];
    StringCchPrintfW(text, 32, format, numbers...);
    return text;
}

// The text as one line can hold it. Reading takes blanks and a pair of quotes off the ends of a value; a pair around
// the value keeps them.
WideText ValueOf(WideView text) {
    WideText value(text);
    std::ranges::replace_if(
        value, [](WCHAR unit) { return unit == '\r' || unit == '\n'; }, ' ');
    const auto isTakenOff = [](WCHAR unit) { return unit <= ' ' || unit == '"' || unit == '\''; };
    if (!value.empty() && (isTakenOff(value.front()) || isTakenOff(value.back())))
        value = TEXT("\"") + value + TEXT("\"");
    return value;
}

// Windows writes INI files in the ANSI code page unless they are marked as UTF-16. A text that the code page lacks gets
// a marked file; what the file held comes along.
void MakeRoomForUnicode(const WideText& path) {
    constexpr std::string_view kMark = "\xFF\xFE";
    const FileHandle file(CreateFileW(path.c_str(), GENERIC_READ | GENERIC_WRITE, 0, nullptr, OPEN_ALWAYS,
                                      FILE_ATTRIBUTE_NORMAL, nullptr));
    if (!file) return;
    std::string bytes(GetFileSize(file.get(), nullptr), '\0');
    DWORD count;
    if (!ReadFile(file.get(), bytes.data(), static_cast<DWORD>(bytes.size()), &count, nullptr)) return;
    if (bytes.starts_with(kMark)) return;

    const WideText text = FromAnsi(bytes);
    const DWORD size = static_cast<DWORD>(kMark.size() + text.size() * sizeof(WCHAR));
    SetFilePointer(file.get(), size, nullptr, FILE_BEGIN);
    if (!SetEndOfFile(file.get())) return;  // a full disk: the file stays as it is
    SetFilePointer(file.get(), 0, nullptr, FILE_BEGIN);
    WriteFile(file.get(), kMark.data(), static_cast<DWORD>(kMark.size()), &count, nullptr);
    WriteFile(file.get(), text.data(), static_cast<DWORD>(text.size() * sizeof(WCHAR)), &count, nullptr);
}

std::string FittingAnsi(WideView text, size_t bytes) {
    std::string ansi = ToAnsi(text);
    while (ansi.size() > bytes) {  // by whole characters, which may have two bytes
        text.remove_suffix(1);
        ansi = ToAnsi(text);
    }
    return ansi;
}

LONG NumberIn(const BYTE* bytes, SettingsField field) {
    DWORD number = 0;
    std::memcpy(&number, bytes, field.size);
    const bool extend = field.form == SettingsForm::signedNumber && field.size == sizeof(SHORT);
    return extend ? static_cast<SHORT>(number) : static_cast<LONG>(number);
}

}  // namespace

bool SettingsField::isSet(const void* record) const {
    const BYTE* const start = static_cast<const BYTE*>(record) + offset;
    const size_t deciding = form == SettingsForm::text ? sizeof(WCHAR) : form == SettingsForm::ansiText ? 1 : size;
    return std::any_of(start, start + deciding, [](BYTE byte) { return byte != 0; });
}

SettingsKey::SettingsKey(const WCHAR* name, LONG index) : _text(name) { _text += Format(TEXT("%d"), index); }

SettingsKey::SettingsKey(const WCHAR* name, LONG index, LONG part) : _text(name) {
    _text += Format(TEXT("%d-%d"), index, part);
}

WideText SettingsSection::keys() const { return _path.empty() ? WideText() : readWhole(nullptr, TEXT("")); }

std::optional<WideText> SettingsSection::find(const SettingsKey& key) const {
    if (_path.empty()) return std::nullopt;
    WideText value = readWhole(key.text(), kMissing);
    value.resize(std::min(value.find(WCHAR{}), value.size()));
    if (value == kMissing) return std::nullopt;
    return value;
}

// Asks again while the buffer may have cut the text: one character is missing then, or two after a list of keys.
WideText SettingsSection::readWhole(const WCHAR* key, const WCHAR* missing) const {
    WideText text;
    DWORD length = 0;
    for (size_t size = 512; length + 2 >= text.size(); size *= 2) {
        text.resize(size);
        length =
            GetPrivateProfileStringW(_name.c_str(), key, missing, text.data(), static_cast<DWORD>(size), _path.c_str());
    }
    text.resize(length);
    return text;
}

WideText SettingsSection::text(const SettingsKey& key, WideView missing) const {
    return find(key).value_or(WideText(missing));
}

LONG SettingsSection::number(const SettingsKey& key, LONG missing) const {
    const auto value = find(key);
    return value ? ParseInteger(*value) : missing;
}

bool SettingsSection::read(const SettingsKey& key, SettingsField field, void* record) const {
    const auto value = find(key);
    if (!value) return false;
    BYTE* const place = static_cast<BYTE*>(record) + field.offset;
    if (field.form == SettingsForm::text || field.form == SettingsForm::ansiText) {
        const size_t room = field.size - (field.form == SettingsForm::text ? sizeof(WCHAR) : 1);
        std::memset(place, 0, field.size);
        if (field.form == SettingsForm::text)
            std::memcpy(place, value->data(), FittingLength(*value, room / sizeof(WCHAR)) * sizeof(WCHAR));
        else
            FittingAnsi(*value, room).copy(reinterpret_cast<char*>(place), room);
    } else {
        const DWORD number = field.form == SettingsForm::hexadecimal ? ParseHexadecimal(*value)
                                                                     : static_cast<DWORD>(ParseInteger(*value));
        std::memcpy(place, &number, field.size);
    }
    return true;
}

bool SettingsSection::write(const SettingsKey& key, WideView text) const {
    if (_path.empty()) return false;
    if (FromAnsi(ToAnsi(text)) != text) MakeRoomForUnicode(_path);
    return WritePrivateProfileStringW(_name.c_str(), key.text(), ValueOf(text).c_str(), _path.c_str());
}

bool SettingsSection::write(const SettingsKey& key, LONG number) const {
    return write(key, Format(TEXT("%d"), number));
}

bool SettingsSection::write(const SettingsKey& key, SettingsField field, const void* record) const {
    const BYTE* const place = static_cast<const BYTE*>(record) + field.offset;
    const auto textIn = [&]<typename Unit>(Unit) {
        std::basic_string<Unit> text(field.size / sizeof(Unit), Unit{});
        std::memcpy(text.data(), place, field.size);
        return text.substr(0, text.find(Unit{}));
    };
    switch (field.form) {
        case SettingsForm::text:
            return write(key, textIn(WCHAR{}));
        case SettingsForm::ansiText:
            return write(key, FromAnsi(textIn(char{})));
        case SettingsForm::hexadecimal:
            return write(key, Format(TEXT("%08lX"), NumberIn(place, field)));
        default:
            return write(key, NumberIn(place, field));
    }
}

void SettingsSection::clear() const {
    if (!_path.empty()) WritePrivateProfileStringW(_name.c_str(), nullptr, nullptr, _path.c_str());
}

LONG SettingsReadInt(const WCHAR* section, const SettingsKey& key, LONG missing, const WideText& path) {
    return SettingsSection(path, section).number(key, missing);
}

DWORD SettingsReadHex(const WCHAR* section, const SettingsKey& key, DWORD missing, const WideText& path) {
    const auto value = SettingsSection(path, section).find(key);
    return value ? ParseHexadecimal(*value) : missing;
}

std::string SettingsReadAnsiText(const WCHAR* section, const SettingsKey& key, std::string_view missing,
                                 const WideText& path) {
    return ToAnsi(SettingsSection(path, section).text(key, FromAnsi(missing)));
}

void SettingsWriteInt(const WCHAR* section, const SettingsKey& key, LONG number, const WideText& path) {
    SettingsSection(path, section).write(key, number);
}

void SettingsWriteHex(const WCHAR* section, const SettingsKey& key, DWORD number, const WideText& path) {
    SettingsSection(path, section).write(key, Format(TEXT("%08lX"), number));
}

void SettingsWriteAnsiText(const WCHAR* section, const SettingsKey& key, std::string_view text, const WideText& path) {
    SettingsSection(path, section).write(key, FromAnsi(text));
}

WideText ReadBrandingText(const WideText& driverIni, const WCHAR* key) {
    return SettingsSection(driverIni, TEXT("BrandingStrings")).text(key, TEXT(" "));
}
