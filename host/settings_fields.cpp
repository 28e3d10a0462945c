/*
 * Lists the fields of a settings record in the order of their offsets and turns their values into
 * text for tables. The list is made from the driver's catalogue at the first call of
 * settingsFields() and kept from then on. Its entries point at the catalogue's own elements, so
 * these have to stay where they are.
 */
#include "settings_fields.h"

#include <algorithm>
#include <cstdio>
#include <vector>

#include "text/utf8.h"

namespace {

std::string onOneLine(std::string text) {
    // The cast matters where char is signed: the bytes of characters beyond ASCII would be
    // negative and turn into spaces too.
    for (char& character : text)
        if (static_cast<unsigned char>(character) < ' ') character = ' ';
    return text;
}

std::vector<SettingsFieldText> inOrderOfRecord() {
    std::vector<const DevmodeField*> sorted;
    for (const DevmodeField& field : DevmodeCatalogue())
        sorted.push_back(&field);
    // At the same offset the larger field comes first, so it wins over its parts. The sort is
    // stable, so among equals the catalogue's order decides which name is kept.
    std::ranges::stable_sort(sorted, [](const DevmodeField* left, const DevmodeField* right) {
        return left->offset != right->offset ? left->offset < right->offset : left->size > right->size;
    });

    std::vector<SettingsFieldText> fields;
    size_t end = 0;
    for (const DevmodeField* field : sorted) {
        // Skips what an accepted field already covers. After a field of 4 bytes at offset 40, end
        // is 44: others at 40 or 42 are dropped, one at 44 is kept.
        if (field->offset < end) continue;
        // Keeps what stands before the slash. Without a slash, find gives npos and substr takes
        // the whole name.
        fields.push_back({field->name.substr(0, field->name.find('/')), field});
        end = field->offset + field->size;
    }
    return fields;
}

}  // namespace

std::string SettingsFieldText::of(const DriverDevmode& settings) const {
    if (field->isText()) return onOneLine(platform::utf8(field->text(settings)));
    const DWORD bits = field->bits(settings);
    if (bits == 0) return {};
    if (field->kind == DevmodeField::Kind::signedNumber) return std::to_string(field->signExtended(bits));

    // Large unsigned numbers are flags and colours.
    char digits[20];
    // 32767 appears as "32767", 32768 as "0x8000".
    std::snprintf(digits, sizeof digits, bits > 0x7FFF ? "0x%X" : "%u", bits);
    return digits;
}

std::span<const SettingsFieldText> settingsFields() {
    static const std::vector<SettingsFieldText> fields = inOrderOfRecord();
    return fields;
}
