// Preferences files from before the current format. They are read and never written.
#include <algorithm>

#include "engine/base/TKV_Pages.h"
#include "engine/base/TKV_SharedFile.h"
#include "engine/preferences/TKV_Preference.h"
#include "engine/preferences/TKV_PreferenceSections.h"
#include "pal/file_status.h"

namespace {

// What the format word says about a file.
constexpr DWORD kWithPdfSettings = 0x20001;  // from here on, also today's numbers of the page-exception features
constexpr DWORD kWithOutputOrder = 0x30000;

constexpr DWORD kTemplateMark = 0xFACEF00D;  // before a template that tells its own format

struct OldValue {
    DWORD before, now;
};
constexpr OldValue kFeatures[] = {
    {0, PageFeature::bodyMedium},  {1, PageFeature::medium},   {2, PageFeature::medium},
    {3, PageFeature::medium},      {4, PageFeature::medium},   {5, PageFeature::insertBefore},
    {6, PageFeature::insertAfter}, {7, PageFeature::rotation}, {8, PageFeature::imageShift},
    {9, PageFeature::plex},        {10, PageFeature::side},    {11, PageFeature::chapterStart},
    {12, PageFeature::subset},     {13, PageFeature::punch},
};
constexpr OldValue kFolds[] = {{1, Fold::none}, {2, Fold::saddle}};
constexpr OldValue kJogs[] = {{1, Jog::none}, {2, Jog::alternate}};
constexpr OldValue kTrims[] = {{1, Trim::on}, {2, Trim::off}};
constexpr OldValue kPlexes[] = {
    {1, Sides::oneSided}, {2, Sides::longEdge}, {3, Sides::longEdge}, {4, Sides::shortEdge}, {5, Sides::longEdge}};

template <size_t size>
LONG MapOldValue(const OldValue (&table)[size], DWORD& value) {
    const auto found = std::ranges::find(table, value, &OldValue::before);
    if (found == std::end(table)) return TKV_Preference::kUnknownOldValue;
    value = found->now;
    return 0;
}
template <size_t size>
LONG MapOldValue(const OldValue (&table)[size], OptionPair& pair) {
    return pair.set ? MapOldValue(table, pair.value) : 0;
}

void ReadTemplate(FieldReader<true>& file, ExceptionRecord& record) {
    DWORD format = 0;
    file(record.featureId);
    if (record.featureId == kTemplateMark) file(format, record.featureId);
    ExceptionFields(file, record);
    if (format >= 1) file(record.pageCopies);
    if (format >= 2) file(record.reserved);
}

// 0 for what is no preferences file at all.
DWORD ReadFormat(FieldReader<true>& file) {
    DWORD skipped = 0, format = 0;
    file(skipped, format);
    return format <= kWithOutputOrder ? format : 0;
}

}  // namespace

bool TKV_Preference::isPreferencesFile(WideView path) {
    std::string bytes;
    if (!ReadAll(OpenSharedFile(path), bytes)) return false;
    FieldReader<false> current(bytes);
    FieldReader<true> legacy(bytes);
    DWORD version;
    return readHeader(current, version) == 0 || ReadFormat(legacy) != 0;
}

void TKV_Preference::loadLegacy() {
    const FileHandle handle = OpenSharedFile(_loadPath);
    std::string bytes;
    const bool read = handle && ReadAll(handle, bytes);
    _noteRead(read || FileIsMissing(_loadPath));
    if (!read) return;

    FieldReader<true> file(bytes);
    const DWORD format = ReadFormat(file);
    if (format == 0) return;

    readLegacyJobSettings(file, format);
    readLegacyUserMedia(file);
    CustomInsertionFields(file, _customInsertion);
    readLegacyTemplates(file);
    if (format < kWithPdfSettings) convertOldTemplates();

    DWORD extraLength = 0;
    file(extraLength);
    const std::string_view extra = file.raw(extraLength);
    if (!extra.empty()) _extraData = extra;
}

void TKV_Preference::readLegacyJobSettings(FieldReader<true>& file, DWORD format) {
    DWORD declaredLength = 0;
    file(declaredLength);
    JobSettingsFields(file, _jobSettings);
    _narrowBooks = 0;
    _sheetOrder = kLastSheetFirst;
    if (format == kWithOutputOrder) file(_narrowBooks, _sheetOrder);
    if (format < kWithPdfSettings) return;
    PdfFields(file, _pdf);
    if (_pdf.lastSheetFirst) _sheetOrder = kLastSheetFirst;
}

void TKV_Preference::readLegacyTemplates(FieldReader<true>& file) {
    DWORD count = 0;
    file(count);
    file.entries(count, _templates, [&](ExceptionRecord& record) { ReadTemplate(file, record); });
}

LONG TKV_Preference::convertOldTemplates() {
    LONG result = 0;
    for (ExceptionRecord& record : _templates) {
        const LONG converted = convertOldTemplate(record);
        if (result == 0) result = converted;
    }
    return result;
}

LONG TKV_Preference::convertOldTemplate(ExceptionRecord& record) {
    FinishingPairs& finishing = record.finishing;
    const LONG results[] = {MapOldValue(kFolds, finishing.fold), MapOldValue(kJogs, finishing.jog),
                            MapOldValue(kFeatures, record.featureId), MapOldValue(kTrims, finishing.trim),
                            MapOldValue(kPlexes, record.plex)};
    return *std::ranges::max_element(results);
}
