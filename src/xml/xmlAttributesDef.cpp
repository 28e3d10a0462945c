/*
 * Fills a record from XML attributes by means of a table. Each attribute is matched to a row by
 * namespace and name, and the row's handler gets the address of its field in the record. The bits
 * in seen reveal duplicates and, after the last attribute, required ones that are missing. The
 * first failure ends the parse, so the record may then be partly filled.
 */
#include "xml/xmlAttributesDef.h"

#include <algorithm>
#include <bit>
#include <span>

namespace {

constexpr LPCSTR kWhere = "xmlAttributesDef_t::parse";

bool Matches(const xmlAttributeDef_t& row, const xmlAttribute_t& attribute) {
    const xmlNamespace* ns = attribute.getNamespace();
    return row.namespaceId == (ns ? ns->getID() : xmlAttributeDef_t::noNamespace) &&
           SameText(row.name, attribute.getName());
}

bool Store(const xmlAttributeDef_t& row, const xmlReader& reader, const xmlAttribute_t& attribute, void* record,
           void* context) {
    try {
        row.handler(reader, attribute.getValue(), static_cast<BYTE*>(record) + row.fieldOffset, context);
        return true;
    } catch (const cmnException&) {
        // Fails without a second report. One thrown by the report below is not caught here but in
        // parse.
        return false;
    } catch (const std::exception&) {
        return reader.report(kWhere, "%ls[%u]: Attribute parse failed; nm: %ls", attribute.getName());
    }
}

bool ParseAll(const xmlAttributesDef_t& definition, const xmlReader& reader, const xmlAttributes& attributes,
              void* record, DWORD& seen, void* context) {
    const std::span rows(definition.rows, definition.count);
    for (DWORD index = 0; index < attributes.getCount(); ++index) {
        const xmlAttribute_t& attribute = attributes.getAt(index);
        const auto row = std::ranges::find_if(rows, [&](const auto& each) { return Matches(each, attribute); });
        if (row == rows.end()) {
            const xmlNamespace* ns = attribute.getNamespace();
            return reader.report(kWhere, "%ls[%u]: Unexpected attribute; nm: %ls, ns: %ls", attribute.getName(),
                                 ns ? ns->getUri() : TEXT("<nul>"));
        }
        // Comes before the duplicate check and sets no bit, so a row that is ignored must not be
        // required as well.
        if (row->flags & xmlAttributeDef_t::flagIgnored) continue;
        if (seen >> row->bit & 1)
            return reader.report(kWhere, "%ls[%u]: Duplicate attribute; nm: %ls", attribute.getName());
        if (!Store(*row, reader, attribute, record, context)) return false;
        // Set only after the handler succeeded. A row's bit must be below 32.
        seen |= 1u << row->bit;
    }
    // With required 0110 and seen 0010, missing is 0100 and first is 2, so the row with bit 2 is
    // named.
    const DWORD missing = definition.required & ~seen;
    if (missing == 0) return true;
    // From here seen tells the caller what is missing, no longer what was found.
    seen = missing;
    const DWORD first = std::countr_zero(missing);
    const auto row = std::ranges::find(rows, first, &xmlAttributeDef_t::bit);
    return reader.report(kWhere, "%ls[%u]: Required attribute missing; nm: %ls",
                         row == rows.end() ? TEXT("") : row->name);
}

}  // namespace

bool xmlAttributesDef_t::parse(const xmlAttributesDef_t& definition, const xmlReader& reader,
                               const xmlAttributes& attributes, void* record, DWORD& seen, void* context) {
    seen = 0;
    try {
        return ParseAll(definition, reader, attributes, record, seen, context);
    } catch (const cmnException&) {  // a report, where no error log is active
        return false;
    }
}
