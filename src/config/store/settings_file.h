// INI files with settings: the printer's file in the user's folder, files in which users save settings, and the driver
// INI file. They come from anybody: expect any value, in any number and order.
#pragma once

#include <cstddef>
#include <optional>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "pal/packed.h"
#include "pal/text.h"

// The section that tells what a file's settings are called and which printers they are for.
constexpr const WCHAR* kSettingsInfo = TEXT("SettingsInfo");

enum class SettingsForm : BYTE {
    signedNumber,    // decimal
    unsignedNumber,  // decimal
    hexadecimal,     // eight digits
    text,
    ansiText,  // the field has 8-bit characters
};

// Where a value stands in a record, and how in the file. Made by SETTINGS_FIELD, which knows the form from the type.
struct SettingsField {
    WORD offset;
    WORD size;  // bytes
    SettingsForm form;

    constexpr SettingsField as(SettingsForm other) const { return {offset, size, other}; }
    bool isSet(const void* record) const;  // neither 0 nor an empty text
};

// A key, or one of a list: {TEXT("WMFace"), 2} is "WMFace2", {TEXT("BlockPage"), 0, 2} is "BlockPage0-2".
class SettingsKey {
  public:
    SettingsKey(const WCHAR* name) : _text(name) {}
    SettingsKey(const WideText& name) : _text(name) {}
    SettingsKey(const WCHAR* name, LONG index);
    SettingsKey(const WCHAR* name, LONG index, LONG part);

    const WCHAR* text() const { return _text.c_str(); }

  private:
    WideText _text;
};

// The keys of a whole section with their values, in memory. Keys are the same in any letter case.
class SettingsValues {
  public:
    bool empty() const { return _entries.empty(); }
    std::optional<WideText> find(const SettingsKey& key) const;
    WideText text(const SettingsKey& key, WideView missing = {}) const;
    LONG number(const SettingsKey& key, LONG missing = 0) const;

    // False when the key is missing; the field then keeps its value. Of a number too large for the field the low bits
    // are kept, of a text what fits.
    bool read(const SettingsKey& key, SettingsField field, void* record) const;

    // A key that is there keeps its place.
    void write(const SettingsKey& key, WideView text);
    void write(const SettingsKey& key, LONG number);
    void write(const SettingsKey& key, SettingsField field, const void* record);

  private:
    friend class SettingsSection;
    struct Entry {
        WideText key;
        WideText value;
    };

    std::vector<Entry> _entries;
    std::unordered_map<WideText, size_t> _positions;  // by the key in upper case
};

// One section of a file. A file or section that is missing has no keys; writing makes it. Windows opens the file for
// each call, so lists and records are loaded and stored whole:
//
//     if (const auto values = SettingsSection(path, TEXT("PrinterSettings")).load())
//         values->read(TEXT("Copies"), SETTINGS_FIELD(DriverDevmode, pub.dmCopies), &devmode);
class SettingsSection {
  public:
    SettingsSection(const WideText& path, const WCHAR* name) : _path(path), _name(name) {}

    std::optional<SettingsValues> load() const;  // nothing when the file cannot be read, or the path is empty
    // Replaces the section; without values it is deleted. False when the file cannot be written. It keeps the old
    // section then, unless the new one is longer than the 64 KB that Windows takes at once.
    [[nodiscard]] bool store(const SettingsValues& values) const;

    // Single keys. One that cannot be read counts as missing.
    WideText keys() const;  // their names in the order of the file, with a NUL after each
    std::optional<WideText> find(const SettingsKey& key) const;
    WideText text(const SettingsKey& key, WideView missing = {}) const;
    LONG number(const SettingsKey& key, LONG missing = 0) const;

    // False when the file cannot be written.
    bool write(const SettingsKey& key, WideView text) const;
    bool write(const SettingsKey& key, LONG number) const;

  private:
    WideText _readText(const WCHAR* key, const WCHAR* missing) const;

    WideText _path;
    WideText _name;
};

// One value of a file, for callers that need no more of it.
LONG SettingsReadInt(const WCHAR* section, const SettingsKey& key, LONG missing, const WideText& path);
DWORD SettingsReadHex(const WCHAR* section, const SettingsKey& key, DWORD missing, const WideText& path);
std::string SettingsReadAnsiText(const WCHAR* section, const SettingsKey& key, std::string_view missing,
                                 const WideText& path);
void SettingsWriteInt(const WCHAR* section, const SettingsKey& key, LONG number, const WideText& path);
inline constexpr auto SettingsWriteLong = SettingsWriteInt;
void SettingsWriteHex(const WCHAR* section, const SettingsKey& key, DWORD number, const WideText& path);
void SettingsWriteAnsiText(const WCHAR* section, const SettingsKey& key, std::string_view text, const WideText& path);

// A text of the driver INI's section "BrandingStrings". A missing one is a single blank, a longer one is cut.
WideText ReadBrandingText(const WideText& driverIni, const WCHAR* key, size_t longest = WideText::npos);

// How SETTINGS_FIELD finds the form.
template <typename Number>
requires std::is_integral_v<Number>
constexpr SettingsForm FormOf(const Number*) {
    const bool isSigned = std::is_signed_v<Number> || sizeof(Number) == 4;
    return isSigned ? SettingsForm::signedNumber : SettingsForm::unsignedNumber;
}
template <typename Number>
constexpr SettingsForm FormOf(const Packed<Number>*) {
    return FormOf(static_cast<const Number*>(nullptr));
}
template <size_t size>
constexpr SettingsForm FormOf(const WCHAR (*)[size]) {
    return SettingsForm::text;
}
template <size_t size>
constexpr SettingsForm FormOf(const PackedText<size>*) {
    return SettingsForm::text;
}
template <size_t size>
constexpr SettingsForm FormOf(const char (*)[size]) {
    return SettingsForm::ansiText;
}
template <typename Value>
constexpr SettingsField SettingsFieldAt(size_t offset) {
    return {static_cast<WORD>(offset), sizeof(Value), FormOf(static_cast<const Value*>(nullptr))};
}

#define SETTINGS_FIELD(record, member) \
    SettingsFieldAt<std::remove_reference_t<decltype((std::declval<record&>().member))>>(offsetof(record, member))
