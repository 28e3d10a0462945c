/*
 * Reads and writes the lists in a printer's settings file: custom sizes, watermarks, font
 * substitutions and installable options, besides two single values. The first three are stored as
 * numbered keys with a count beside them, so writers number from 0 and readers loop up to the
 * count. Functions that take a printer handle look up the path of its file first. The two Load
 * functions return nothing when the section can't be loaded, which their Read counterparts turn
 * into an empty list.
 */
#include "config/settings_lists.h"

#include <algorithm>

#include "config/config_options.h"
#include "config/store/printer_access.h"
#include "config/store/printer_data_store.h"
#include "config/store/settings_file.h"
#include "config/store/settings_path.h"
#include "pal/file_status.h"

namespace {

constexpr const WCHAR* kCustomSizes = TEXT("CustomSizes");
constexpr const WCHAR* kWatermarks = TEXT("Watermarks");
constexpr const WCHAR* kFontSubstitutions = TEXT("FontSubstitutions");

// Put into fields before a read, so that a missing key can be told from a stored 0.
constexpr DWORD kNoNumber = static_cast<DWORD>(-1);

// Matters for writing only; reading goes by the watermark's type alone.
enum class Written {
    always,
    forItsType,
    whenSet,  // for its type, and not 0 or empty
};

// One row serves both directions: ReadWatermark and SettingsWriteWatermarkSection walk the same
// table, so a key added here is both read and written.
struct WatermarkKey {
    const WCHAR* name;
    SettingsField field;
    WatermarkType type = WatermarkNone;  // of watermarks that have it; none for all of them
    Written written = Written::forItsType;

    bool isOf(const WatermarkRecord& record) const { return type == WatermarkNone || type == record.WMType; }
};

// The key's name in the file is the member's own name, so renaming a member changes the file
// format. The field comes last in the expansion, which lets a row append .as() to it.
#define FIELD(member) TEXT(#member), SETTINGS_FIELD(WatermarkRecord, member)
constexpr WatermarkKey kWatermarkKeys[] = {
    {FIELD(WMType)},
    {FIELD(WMString)},
    {FIELD(WMAngle), WatermarkText, Written::always},
    {FIELD(WMRTL), WatermarkText, Written::whenSet},
    {FIELD(WMCharSet), WatermarkText},
    {FIELD(WMFace), WatermarkText},
    {FIELD(WMBold), WatermarkText},
    {FIELD(WMItalic), WatermarkText},
    {FIELD(WMSize), WatermarkText},
    {FIELD(WMColor).as(SettingsForm::hexadecimal), WatermarkText},
    {FIELD(WMOutline), WatermarkText},
    {FIELD(WMFontFile), WatermarkText, Written::whenSet},
    {FIELD(WMImageName), WatermarkImage},
    {FIELD(WMImageBmpName), WatermarkImage},
    {FIELD(WMBmp), WatermarkImage},
    {FIELD(WMScaleX), WatermarkImage},
    {FIELD(WMScaleY), WatermarkImage},
    {FIELD(WMTransparency)},
    {FIELD(WMPlacement)},
    {FIELD(WMPositionX)},
    {FIELD(WMPositionY)},
    {FIELD(WMFileName), WatermarkNone, Written::whenSet},
    {FIELD(WMColorFile), WatermarkNone, Written::whenSet},
    {FIELD(WMResolution), WatermarkNone, Written::whenSet},
    {FIELD(WMWidth), WatermarkNone, Written::whenSet},
    {FIELD(WMHeight), WatermarkNone, Written::whenSet},
};
#undef FIELD

// Each watermark needs its string, and an image also needs its image name. For text, a field that
// still holds the mark set by ReadWatermark was not in the file, so the entry is incomplete.
bool IsComplete(const WatermarkRecord& record) {
    if (!*record.WMString) return false;
    if (record.WMType == WatermarkImage) return *record.WMImageName;
    if (record.WMType != WatermarkText) return true;
    return *record.WMFace && record.WMAngle != -1 && record.WMBold != kNoNumber && record.WMItalic != kNoNumber &&
           record.WMSize != kNoNumber && record.WMColor != kNoNumber && record.WMOutline != kNoNumber;
}

// Nothing when the entry is missing or lacks something that a watermark must have.
std::optional<WatermarkRecord> ReadWatermark(const SettingsValues& section, LONG index) {
    WatermarkRecord record;
    // The type is read ahead of the other keys because it decides both the defaults below and
    // which rows of the table apply. An entry without a type counts as text.
    record.WMType = section.number({TEXT("WMType"), index}, WatermarkText);
    record.WMTransparency = 50;
    if (record.WMType == WatermarkText) {
        // The character set gets no mark for "missing", so its presence is checked here rather
        // than in IsComplete.
        if (!section.find({TEXT("WMCharSet"), index})) return std::nullopt;
        record.WMAngle = -1;
        record.WMBold = record.WMItalic = record.WMSize = record.WMColor = record.WMOutline = kNoNumber;
    } else if (record.WMType == WatermarkImage) {
        // Images may lack their scales, unlike the marked fields of text.
        record.WMScaleX = record.WMScaleY = 100;
    }
    for (const WatermarkKey& key : kWatermarkKeys)
        if (key.isOf(record)) section.read({key.name, index}, key.field, &record);
    if (!IsComplete(record)) return std::nullopt;

    // Overlay files of unknown size are made again.
    const bool hasFiles = *record.WMFileName || *record.WMColorFile;
    // The names and numbers are kept or dropped together: with a resolution of 600 and a width but
    // no height, all five fields are cleared. The watermark itself stays.
    if (hasFiles && !(record.WMResolution && record.WMWidth && record.WMHeight)) {
        std::ranges::fill(record.WMFileName, WCHAR{});
        std::ranges::fill(record.WMColorFile, WCHAR{});
        record.WMResolution = 0;
        record.WMWidth = record.WMHeight = 0;
    }
    return record;
}

// All or nothing: if the second of three entries lacks its width, the result is empty, not the
// first entry alone. A count of 0 or less gives an empty list too.
std::vector<CustomSizeEntry> SizesIn(const SettingsValues& section) {
    std::vector<CustomSizeEntry> sizes;
    for (LONG index = 0, count = section.number(TEXT("NumCustomSizes")); index < count; ++index) {
        CustomSizeEntry size = {kNoNumber, kNoNumber, kNoNumber, {}};
        section.read({TEXT("CustomName"), index}, SETTINGS_FIELD(CustomSizeEntry, name), &size);
        section.read({TEXT("CustomWidth"), index}, SETTINGS_FIELD(CustomSizeEntry, width), &size);
        section.read({TEXT("CustomLength"), index}, SETTINGS_FIELD(CustomSizeEntry, length), &size);
        section.read({TEXT("CustomMetric"), index}, SETTINGS_FIELD(CustomSizeEntry, metric), &size);
        if (!*size.name || size.width == kNoNumber || size.length == kNoNumber || size.metric == kNoNumber) return {};
        sizes.push_back(size);
    }
    return sizes;
}

// The path is looked up anew at each access to one of the single values.
SettingsSection MiscSettings(HANDLE printer) { return {SettingsGetFilePath(printer), TEXT("MiscSettings")}; }

}  // namespace

WideText SettingsReadInstallableOptionsSection(const WideText& path) {
    WideText list(16384, WCHAR{});
    // One character less than the buffer holds is offered, so the last one stays null.
    const DWORD length = GetPrivateProfileSectionW(stored::installableOptions, list.data(),
                                                   static_cast<DWORD>(list.size() - 1), path.c_str());
    // The returned length counts the null after each entry but not the closing one. "A=1" and
    // "B=2" give 8, and the ninth character kept is the closing null. A missing or empty section
    // gives an empty text.
    list.resize(length < 2 ? 0 : length + 1);
    return list;
}

bool SettingsWriteInstallableOptionsSection(const WideText& path, const PrinterConfiguration& configuration) {
    SettingsValues section;
    const WideText options = ConfigGetInstallableOptionsString(configuration);
    for (const WideView option : EntriesOf(options.c_str())) {
        // Splits at the last equals sign, so the option's name may contain one itself: "A=B=1"
        // becomes the key "A=B" with the value "1".
        const size_t sign = option.rfind('=');
        section.write(WideText(option.substr(0, sign)), option.substr(sign + 1));
    }
    section.write(stored::memory, ConfigGetSelectedRamSize(configuration));
    return SettingsSection(path, stored::installableOptions).store(section);
}

std::vector<CustomSizeEntry> SettingsReadCustomSizeSection(const WideText& path) {
    return SizesIn(SettingsSection(path, kCustomSizes).load().value_or(SettingsValues()));
}

bool SettingsWriteCustomSizeSection(const WideText& path, const PrinterConfiguration& configuration) {
    SettingsValues section;
    section.write(TEXT("NumCustomSizes"), static_cast<LONG>(configuration.userSizes.size()));
    LONG index = 0;
    for (const CustomSizeEntry& size : configuration.userSizes) {
        section.write({TEXT("CustomName"), index}, FieldText(size.name));
        section.write({TEXT("CustomWidth"), index}, size.width);
        section.write({TEXT("CustomLength"), index}, size.length);
        // Stored as a truth value, whatever non-zero number the entry holds.
        section.write({TEXT("CustomMetric"), index}, size.metric != 0);
        ++index;
    }
    return SettingsSection(path, kCustomSizes).store(section);
}

std::vector<WatermarkRecord> SettingsReadWatermarkSection(const WideText& path) {
    return SettingsLoadWatermarks(path).value_or(std::vector<WatermarkRecord>());
}

// Pass the whole list, not just changed records: the count and the numbering are made from it
// alone.
bool SettingsWriteWatermarkSection(const WideText& path, std::span<const WatermarkRecord> records) {
    SettingsValues section;
    section.write(TEXT("NumWatermarks"), static_cast<LONG>(records.size()));
    LONG index = 0;
    for (const WatermarkRecord& record : records) {
        for (const WatermarkKey& key : kWatermarkKeys) {
            const bool isSet = key.written != Written::whenSet || key.field.isSet(&record);
            // An image watermark thus gets a WMAngle, though reading skips it there, while a text
            // watermark gets no WMRTL when that is 0.
            if (key.written == Written::always || (key.isOf(record) && isSet))
                section.write({key.name, index}, key.field, &record);
        }
        ++index;
    }
    return SettingsSection(path, kWatermarks).store(section);
}

// Rebuilds the block of names that SettingsWriteFontSubstitutionSection was given: system and
// printer names in turn, each ending in a null, with exactly the stored size in characters.
// Returns nothing when the size or count is missing or a system name is empty.
std::optional<WideText> SettingsReadFontSubstitutionSection(const WideText& path) {
    const SettingsValues section = SettingsSection(path, kFontSubstitutions).load().value_or(SettingsValues());
    // The default of -1 tells a missing number from a stored 0. Numbers that don't fit a SHORT can
    // turn negative and are refused as well: 40000 becomes -25536.
    const SHORT size = static_cast<SHORT>(section.number(TEXT("FontSubSize"), -1));
    const SHORT count = static_cast<SHORT>(section.number(TEXT("NumFontSubs"), -1));
    if (size < 0 || count < 0) return std::nullopt;

    WideText pairs;
    const auto takeOver = [&](const SettingsKey& key) {  // as far as it fits
        // Leaves space for the name's null: with a size of 10 and 6 characters used, 3 remain. The
        // minimum keeps the unsigned subtraction from wrapping once the block is full.
        const size_t room = size - std::min<size_t>(pairs.size() + 1, size);
        WideText name = section.text(key);
        name.resize(FittingLength(name, room));
        pairs.append(name).push_back(WCHAR{});
        return !name.empty();
    };
    for (LONG index = 0; index < count; ++index) {
        // Only the system name must not be empty; an empty printer name is accepted and still adds
        // its null, which keeps the pairs in step.
        if (!takeOver({TEXT("FontSubSys"), index})) return std::nullopt;
        takeOver({TEXT("FontSubPrt"), index});
    }
    // Restores the closing null, or cuts nulls added beyond the size. For "A" and "B" the stored
    // size is 5: the loop yields 4 characters and this adds the fifth.
    pairs.resize(size);
    return pairs;
}

bool SettingsWriteFontSubstitutionSection(const WideText& path, WideView pairs) {
    const SettingsSection file(path, kFontSubstitutions);
    // A later read then finds no size and returns nothing, rather than an empty text.
    if (pairs.empty()) return file.store({});
    SettingsValues section;
    // Must come before the loop, because TakeEntry shortens the view as it goes.
    section.write(TEXT("FontSubSize"), static_cast<LONG>(pairs.size()));
    LONG count = 0;
    // Each round takes two entries, the system name here and its printer name in the body. The
    // empty entry at the closing null ends the loop.
    for (WideView name = TakeEntry(pairs); !name.empty(); name = TakeEntry(pairs)) {
        section.write({TEXT("FontSubSys"), count}, name);
        section.write({TEXT("FontSubPrt"), count}, TakeEntry(pairs));
        ++count;
    }
    section.write(TEXT("NumFontSubs"), count);
    return file.store(section);
}

std::vector<CustomSizeEntry> SettingsReadCustomSizes(HANDLE printer) {
    return SettingsLoadCustomSizes(SettingsGetFilePath(printer), FindDriverIni(printer))
        .value_or(std::vector<CustomSizeEntry>());
}

bool SettingsWriteCustomSizes(HANDLE printer, const PrinterConfiguration& configuration) {
    // The list in memory was not read from the file, so writing it would replace the sizes stored
    // there.
    if (configuration.unread.userSizes) return false;
    return SettingsWriteCustomSizeSection(SettingsGetFilePath(printer), configuration);
}

std::vector<WatermarkRecord> SettingsReadWatermarks(HANDLE printer) {
    return SettingsReadWatermarkSection(SettingsGetFilePath(printer));
}

bool SettingsWriteWatermarks(HANDLE printer, std::span<const WatermarkRecord> records) {
    return SettingsWriteWatermarkSection(SettingsGetFilePath(printer), records);
}

WideText SettingsReadProfile(HANDLE printer) { return MiscSettings(printer).text(TEXT("Profile")); }
void SettingsWriteProfile(HANDLE printer, WideView file) { MiscSettings(printer).write(TEXT("Profile"), file); }
WideText SettingsReadScreen(HANDLE printer) { return MiscSettings(printer).text(TEXT("Screen")); }
void SettingsWriteScreen(HANDLE printer, WideView file) { MiscSettings(printer).write(TEXT("Screen"), file); }

std::optional<std::vector<CustomSizeEntry>> SettingsLoadCustomSizes(const WideText& settingsFile,
                                                                    const WideText& driverIni) {
    // The driver's own list serves only until the user has a settings file. Once that exists, its
    // section counts, even if it holds no sizes.
    const bool isNewUser = !settingsFile.empty() && FileIsMissing(settingsFile);
    const auto section =
        SettingsSection(isNewUser && !driverIni.empty() ? driverIni : settingsFile, kCustomSizes).load();
    if (!section) return std::nullopt;
    return SizesIn(*section);
}

std::optional<std::vector<WatermarkRecord>> SettingsLoadWatermarks(const WideText& settingsFile) {
    const auto section = SettingsSection(settingsFile, kWatermarks).load();
    if (!section) return std::nullopt;
    std::vector<WatermarkRecord> records;
    for (LONG index = 0, count = section->number(TEXT("NumWatermarks")); index < count; ++index) {
        const auto record = ReadWatermark(*section, index);
        // Entries before the incomplete one are kept, unlike with custom sizes, and later ones are
        // not looked at: if the second of three is incomplete, only the first is returned.
        if (!record) break;
        records.push_back(*record);
    }
    return records;
}
