/*
 * Reads and writes sections of INI files through the Windows profile functions, either whole or
 * one key at a time. SettingsSection::load splits a section into SettingsValues, which convert
 * between the texts and the fields of a record, and store puts them back as one block. The calls
 * for single keys go to the file each time. Both ways of writing use ValueOf to protect the ends
 * of a value, and MakeRoomFor to turn the file into UTF-16 before a text that needs it is written.
 */
#include "config/store/settings_file.h"

#include <algorithm>
#include <cstring>

#include "config/store/printer_access.h"
#include "pal/file_status.h"
#include "pal/file_waits.h"
#include "pal/owners.h"

namespace {

// Stands for a missing key: no character, so that no value is taken for it.
constexpr const WCHAR* kMissing = TEXT("\uFFFF");

template <typename... Numbers>
WideText Format(const WCHAR* format, Numbers... numbers) {
    // Enough for the longest use, "%d-%d": two numbers of up to 11 characters, the hyphen and the
    // NUL make 24.
    WCHAR text[32];
    StringCchPrintfW(text, 32, format, numbers...);
    return text;
}

// The text as one line can hold it. Reading takes blanks and a pair of quotes off the ends of a value; a pair around
// the value keeps them.
WideText ValueOf(WideView text) {
    WideText value(text);
    // A line break inside a value would end its entry, and the rest would be read as another line.
    std::ranges::replace_if(
        value, [](WCHAR unit) { return unit == '\r' || unit == '\n'; }, ' ');
    const auto isTakenOff = [](WCHAR unit) { return unit <= ' ' || unit == '"' || unit == '\''; };
    // A value with quotes of its own gets a second pair, as reading takes off just one.
    if (!value.empty() && (isTakenOff(value.front()) || isTakenOff(value.back())))
        value = TEXT("\"") + value + TEXT("\"");
    return value;
}

// What Windows makes of a value when it reads a single key.
WideView Unquoted(WideView value) {
    // A lone quote is no pair and stays. Only the outer pair goes, so that what ValueOf added
    // comes off and quotes of the value itself remain.
    const bool quoted = value.size() >= 2 && value.front() == value.back() && (value[0] == '"' || value[0] == '\'');
    return quoted ? value.substr(1, value.size() - 2) : value;
}

DWORD HexadecimalIn(WideView text) {
    text = Trimmed(text);
    // A sign is allowed: "-1" gives FFFFFFFF.
    if (TakePrefix(text, TEXT("-"))) return 0 - ParseHexadecimal(text);
    TakePrefix(text, TEXT("+"));
    return ParseHexadecimal(text);
}

// Asks again while the buffer may have cut the text: one character is missing then, or two after a list.
template <typename Read>
WideText ReadWhole(size_t firstSize, Read read) {
    WideText text;
    DWORD length = 0;
    // The empty text lets the first pass in. With 512 characters of room, a cut text reports 511
    // and a cut list 510, and both lead to another try with 2048. A whole text of just that length
    // is read twice, which does no harm.
    for (size_t size = firstSize; length + 2 >= text.size(); size *= 4) {
        text.resize(size);
        length = read(text.data(), static_cast<DWORD>(size));
    }
    text.resize(length);
    return text;
}

// Windows writes INI files in the ANSI code page unless they are marked as UTF-16. A text that the code page lacks gets
// a marked file; what the file held comes along. False when the file cannot take the text.
bool MakeRoomFor(WideView text, const WideText& path) {
    // A character that the code page lacks comes back as a different one, so the round trip shows
    // whether ANSI is enough.
    if (FromAnsi(ToAnsi(text)) == text) return true;
    // Nobody else can open the file while it is converted. A missing file is made here with size 0
    // and ends up holding just the mark.
    const FileHandle file = OnceFree([&] {
        return FileHandle(CreateFileW(path.c_str(), GENERIC_READ | GENERIC_WRITE, 0, nullptr, OPEN_ALWAYS,
                                      FILE_ATTRIBUTE_NORMAL, nullptr));
    });
    const DWORD oldSize = file ? GetFileSize(file.get(), nullptr) : INVALID_FILE_SIZE;
    if (oldSize == INVALID_FILE_SIZE) return false;
    std::string bytes(oldSize, '\0');
    DWORD count;
    if (!ReadFile(file.get(), bytes.data(), oldSize, &count, nullptr) || count != oldSize) return false;
    if (bytes.starts_with("\xFF\xFE")) return true;

    // SetEndOfFile sets the length to the current position, so each change of length needs a seek
    // first.
    const auto seek = [&](DWORD position) {
        return SetFilePointer(file.get(), position, nullptr, FILE_BEGIN) == position;
    };
    // The file grows: 1000 bytes of one-byte characters become 1001 units with the mark, or 2002
    // bytes. That room is claimed before the first old byte is overwritten.
    const WideText marked = kByteOrderMark + FromAnsi(bytes);
    const DWORD size = static_cast<DWORD>(marked.size() * sizeof(WCHAR));
    if (!seek(size) || !SetEndOfFile(file.get())) return false;  // a full disk: the file stays as it is
    if (seek(0) && WriteFile(file.get(), marked.data(), size, &count, nullptr)) return true;
    if (seek(oldSize)) SetEndOfFile(file.get());
    return false;
}

std::string FittingAnsi(WideView text, size_t bytes) {
    std::string ansi = ToAnsi(text);
    // The bytes are counted anew after each character taken off. Three characters of two bytes
    // each, with room for 5 bytes, go from 6 bytes to 4, and no half character is left.
    while (ansi.size() > bytes) {  // by whole characters, which may have two bytes
        text.remove_suffix(1);
        ansi = ToAnsi(text);
    }
    return ansi;
}

LONG NumberIn(const BYTE* bytes, SettingsField field) {
    // The bytes that a shorter field does not fill stay 0. A two-byte FFFF is therefore 65535,
    // unless the field is signed: then it is widened to -1. The field must not be larger than a
    // DWORD.
    DWORD number = 0;
    std::memcpy(&number, bytes, field.size);
    const bool extend = field.form == SettingsForm::signedNumber && field.size == sizeof(SHORT);
    return extend ? static_cast<SHORT>(number) : static_cast<LONG>(number);
}

}  // namespace

bool SettingsField::isSet(const void* record) const {
    const BYTE* const start = static_cast<const BYTE*>(record) + offset;
    // The first character alone decides for a text, as bytes after its NUL may be left over. For a
    // number each byte counts.
    const size_t deciding = form == SettingsForm::text ? sizeof(WCHAR) : form == SettingsForm::ansiText ? 1 : size;
    return std::any_of(start, start + deciding, [](BYTE byte) { return byte != 0; });
}

SettingsKey::SettingsKey(const WCHAR* name, LONG index) : _text(name) { _text += Format(TEXT("%d"), index); }

SettingsKey::SettingsKey(const WCHAR* name, LONG index, LONG part) : _text(name) {
    _text += Format(TEXT("%d-%d"), index, part);
}

// A section in memory.

std::optional<WideText> SettingsValues::find(const SettingsKey& key) const {
    const auto position = _positions.find(ToUpperCase(key.text()));
    if (position == _positions.end()) return std::nullopt;
    return _entries[position->second].value;
}

WideText SettingsValues::text(const SettingsKey& key, WideView missing) const {
    return find(key).value_or(WideText(missing));
}

LONG SettingsValues::number(const SettingsKey& key, LONG missing) const {
    const auto value = find(key);
    // The replacement is for an absent key only. A value that is there goes through ParseInteger,
    // whatever it holds.
    return value ? ParseInteger(*value) : missing;
}

bool SettingsValues::read(const SettingsKey& key, SettingsField field, void* record) const {
    const auto value = find(key);
    if (!value) return false;
    BYTE* const place = static_cast<BYTE*>(record) + field.offset;
    if (field.form == SettingsForm::text || field.form == SettingsForm::ansiText) {
        // One character is kept back for the NUL: a field of 16 WCHARs has 32 bytes, of which 30
        // take text, so 15 characters fit.
        const size_t room = field.size - (field.form == SettingsForm::text ? sizeof(WCHAR) : 1);
        // Clearing the whole field supplies the NUL and removes the rest of a longer text that
        // stood there.
        std::memset(place, 0, field.size);
        if (field.form == SettingsForm::text)
            std::memcpy(place, value->data(), FittingLength(*value, room / sizeof(WCHAR)) * sizeof(WCHAR));
        else
            FittingAnsi(*value, room).copy(reinterpret_cast<char*>(place), room);
    } else {
        const DWORD number =
            field.form == SettingsForm::hexadecimal ? HexadecimalIn(*value) : static_cast<DWORD>(ParseInteger(*value));
        // Copies the low bytes: 70000 in a WORD becomes 4464.
        std::memcpy(place, &number, field.size);
    }
    return true;
}

void SettingsValues::write(const SettingsKey& key, WideView text) {
    // The size is the index that a new entry is about to get. Entries are never removed or moved,
    // so the indexes stay valid. A known key keeps its first spelling as well as its place.
    const auto [position, isNew] = _positions.try_emplace(ToUpperCase(key.text()), _entries.size());
    if (isNew) _entries.push_back({key.text(), {}});
    _entries[position->second].value = text;
}

void SettingsValues::write(const SettingsKey& key, LONG number) { write(key, Format(TEXT("%d"), number)); }

void SettingsValues::write(const SettingsKey& key, SettingsField field, const void* record) {
    const BYTE* const place = static_cast<const BYTE*>(record) + field.offset;
    // Works on a copy, since the field may be unaligned in a packed record. A text that fills its
    // field has no NUL; find then returns npos, and substr takes it all.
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
            // A DWORD field has the signed form, so FFFFFFFF is written as -1.
            return write(key, NumberIn(place, field));
    }
}

// A section of a file.

std::optional<SettingsValues> SettingsSection::load() const {
    if (_path.empty()) return std::nullopt;
    DWORD error = ERROR_SUCCESS;  // only the last error tells a file that cannot be read from an empty section
    const WideText lines = ReadWhole(16384, [&](WCHAR* buffer, DWORD size) {
        const DWORD length = OnceFree([&] {
            // An empty result does not tell failure from an empty section, and a successful call
            // need not reset the last error, so it is cleared before each try and fetched right
            // after.
            SetLastError(ERROR_SUCCESS);
            return GetPrivateProfileSectionW(_name.c_str(), buffer, size, _path.c_str());
        });
        error = GetLastError();
        return length;
    });
    // A missing file or section goes on and gives empty values. Any other error gives nothing, so
    // that a caller does not take an unreadable file for an empty one.
    if (lines.empty() && error != ERROR_SUCCESS && !IsNotFound(error)) return std::nullopt;

    SettingsValues values;
    for (const WideView line : EntriesOf(lines.c_str())) {
        // Lines without "=" are skipped. Only the first one splits, so "a=b=c" is the key "a" with
        // the value "b=c".
        const size_t sign = line.find('=');
        if (sign == line.npos) continue;
        const WideView key = Trimmed(line.substr(0, sign));
        // Of a key that occurs twice, in any letter case, the first line counts.
        const bool isFirst = values._positions.try_emplace(ToUpperCase(key), values._entries.size()).second;
        if (isFirst) values._entries.push_back({WideText(key), WideText(Unquoted(Trimmed(line.substr(sign + 1))))});
    }
    return values;
}

bool SettingsSection::store(const SettingsValues& values) const {
    // In characters: 32767.
    constexpr size_t kMostAtOnce = 65535 / sizeof(WCHAR);
    if (_path.empty()) return false;
    if (values.empty())
        return WritePrivateProfileStringW(_name.c_str(), nullptr, nullptr, _path.c_str()) || IsNotFound(GetLastError());

    WideText lines;
    auto entry = values._entries.begin();
    for (; entry != values._entries.end(); ++entry) {
        // Each entry ends with a NUL. The one that c_str() adds after the last entry closes the
        // list.
        const WideText line = entry->key + TEXT("=") + ValueOf(entry->value) + WCHAR{};
        if (lines.size() + line.size() >= kMostAtOnce) break;
        lines += line;
    }
    // Must come before the section is written, and looks only at the entries in this block. The
    // later ones are checked one by one in write.
    if (!MakeRoomFor(lines, _path)) return false;
    const auto replace = [&] { return WritePrivateProfileSectionW(_name.c_str(), lines.c_str(), _path.c_str()); };
    if (!OnceFree(replace)) return false;
    // The block has replaced the old section, so the entries that did not fit are added to it
    // singly.
    for (; entry != values._entries.end(); ++entry)
        if (!write(entry->key, entry->value)) return false;
    return true;
}

// A null key makes Windows list the names of the keys.
WideText SettingsSection::keys() const { return _path.empty() ? WideText() : _readText(nullptr, TEXT("")); }

std::optional<WideText> SettingsSection::find(const SettingsKey& key) const {
    if (_path.empty()) return std::nullopt;
    WideText value = _readText(key.text(), kMissing);
    // Without a NUL find returns npos, and the smaller of the two keeps the length as it is.
    value.resize(std::min(value.find(WCHAR{}), value.size()));
    // The marker comes back only for an absent key, so a key with an empty value still counts as
    // found.
    if (value == kMissing) return std::nullopt;
    return value;
}

WideText SettingsSection::_readText(const WCHAR* key, const WCHAR* missing) const {
    return ReadWhole(512, [&](WCHAR* buffer, DWORD size) {
        DWORD length = 0;
        OnceFree([&] {
            SetLastError(ERROR_SUCCESS);
            length = GetPrivateProfileStringW(_name.c_str(), key, missing, buffer, size, _path.c_str());
            // The length cannot show a failure, as an absent key also gives one, that of the
            // missing text. OnceFree therefore goes by the last error.
            return GetLastError() == ERROR_SUCCESS;
        });
        return length;
    });
}

WideText SettingsSection::text(const SettingsKey& key, WideView missing) const {
    return find(key).value_or(WideText(missing));
}

LONG SettingsSection::number(const SettingsKey& key, LONG missing) const {
    const auto value = find(key);
    return value ? ParseInteger(*value) : missing;
}

bool SettingsSection::write(const SettingsKey& key, WideView text) const {
    if (_path.empty() || !MakeRoomFor(text, _path)) return false;
    const WideText value = ValueOf(text);
    return OnceFree(
        [&] { return WritePrivateProfileStringW(_name.c_str(), key.text(), value.c_str(), _path.c_str()); });
}

bool SettingsSection::write(const SettingsKey& key, LONG number) const {
    return write(key, Format(TEXT("%d"), number));
}

// Single values.

LONG SettingsReadInt(const WCHAR* section, const SettingsKey& key, LONG missing, const WideText& path) {
    return SettingsSection(path, section).number(key, missing);
}

DWORD SettingsReadHex(const WCHAR* section, const SettingsKey& key, DWORD missing, const WideText& path) {
    const auto value = SettingsSection(path, section).find(key);
    return value ? HexadecimalIn(*value) : missing;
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

WideText ReadBrandingText(const WideText& driverIni, const WCHAR* key, size_t longest) {
    // The blank replaces an absent key only; one with an empty value gives an empty text.
    WideText text = SettingsSection(driverIni, TEXT("BrandingStrings")).text(key, TEXT(" "));
    text.resize(FittingLength(text, longest));
    return text;
}
