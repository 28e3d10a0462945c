// Preferences files from before the current format. They are read and never written.
#include <algorithm>

#include "engine/TKV_Preference.h"
#include "engine/TKV_PreferenceSections.h"
#include "engine/TKV_SharedFile.h"

namespace {

// What the format word says about a file.
constexpr DWORD kWithPdfSettings = 0x20001;  // from here on, also today's numbers of the page-exception features
constexpr DWORD kWithOutputOrder = 0x30000;

constexpr DWORD kTemplateMark = 0xFACEF00D;  // before a template that tells its own format

struct OldValue {
    DWORD before, now;
};
constexpr OldValue kFeatures[] = {{0, 231}, {1, 232}, {2, 232}, {3, 232},  {4, 232},  {5, 233},  {6, 234},
                                  {7, 301}, {8, 302}, {9, 235}, {10, 236}, {11, 300}, {12, 238}, {13, 237}};
constexpr OldValue kFolds[] = {{1, 8}, {2, 9}};
constexpr OldValue kJogs[] = {{1, 6}, {2, 7}};
constexpr OldValue kTrims[] = {{1, 10}, {2, 11}};
constexpr OldValue kPlexes[] = {{1, 1}, {2, 2}, {3, 2}, {4, 3}, {5, 2}};

// False when the value has no other number today.
template <size_t size>
bool MapOldValue(const OldValue (&table)[size], DWORD& value) {
    const auto found = std::ranges::find(table, value, &OldValue::before);
    if (found == std::end(table)) return false;
    value = found->now;
    return true;
}

// Older files numbered the page-exception features from 0 on and their values in another way.
void ConvertOldTemplate(ExceptionRecord& record) {
    if (!MapOldValue(kFeatures, record.featureId)) return;
    if (record.finishing.fold.set) MapOldValue(kFolds, record.finishing.fold.value);
    if (record.finishing.jog.set) MapOldValue(kJogs, record.finishing.jog.value);
    if (record.finishing.trim.set) MapOldValue(kTrims, record.finishing.trim.value);
    if (record.plex.set) MapOldValue(kPlexes, record.plex.value);
}

void ReadTemplate(FieldReader<true>& file, ExceptionRecord& record) {
    DWORD format = 0;
    file(record.featureId);
    if (record.featureId == kTemplateMark) file(format, record.featureId);
    ExceptionFields(file, record);
    if (format >= 1) file(record.pageCopies);
    if (format >= 2) file(record.reserved);
}

}  // namespace

void TKV_Preference::loadLegacy() {
    const FileHandle handle = OpenSharedFile(_loadPath);
    std::string bytes;
    if (!handle || !ReadAll(handle, bytes)) return;

    FieldReader<true> file(bytes);
    DWORD skipped = 0, format = 0, count = 0;
    file(skipped, format);
    if (format == 0 || format > kWithOutputOrder) return;  // no preferences file at all

    file(skipped);
    JobSettingsFields(file, _jobSettings);
    _narrowBooks = 0;
    _sheetOrder = kLastSheetFirst;
    if (format == kWithOutputOrder) file(_narrowBooks, _sheetOrder);
    if (format >= kWithPdfSettings) {
        PdfFields(file, _pdf);
        if (_pdf.lastSheetFirst) _sheetOrder = kLastSheetFirst;
    }

    CatalogueSnapshot catalogue;
    CatalogueFields(file, catalogue);
    _takeCatalogue(catalogue);
    CustomInsertionFields(file, _customInsertion);

    file(count);
    file.entries(count, _templates, [&](ExceptionRecord& record) {
        ReadTemplate(file, record);
        if (format < kWithPdfSettings) ConvertOldTemplate(record);
    });

    DWORD extraLength = 0;
    file(extraLength);
    const std::string_view extra = file.raw(extraLength);
    if (!extra.empty()) _extraData = extra;
}
