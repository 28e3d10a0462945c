/*
 * Runs a table-driven attribute parser over small documents and checks the stored numbers, the bit
 * mask and the report. Each row of the test becomes a finished stream; the reader passes the tag's
 * attributes to TrayReader, which lets the table write them into a Tray. A table parse that fails
 * does not end the reading, because the consumer answers goOn either way.
 */
#include "xml/xmlAttributesDef.h"

#include <gtest/gtest.h>

#include "arriving_stream.h"
#include "recorder.h"

namespace {

struct Tray {
    LONG id = 0;
    LONG weight = 0;
};

// A value that starts with x throws; parse has to turn that into a report and a false result.
void StoreNumber(const xmlReader&, LPCWSTR value, void* field, void*) {
    if (*value == 'x') throw std::invalid_argument("no number");
    *static_cast<LONG*>(field) = ParseInteger(value);
}

// The third value of a row is its bit in the mask: id has bit 0, weight bit 1.
constexpr xmlAttributeDef_t kRows[] = {
    {TEXT("id"), xmlAttributeDef_t::noNamespace, 0, 0, offsetof(Tray, id), StoreNumber},
    {TEXT("weight"), 1, 1, 0, offsetof(Tray, weight), StoreNumber},
    {TEXT("note"), xmlAttributeDef_t::noNamespace, 2, xmlAttributeDef_t::flagIgnored, 0, nullptr},
};
// The mask 0b01 makes id the required attribute.
constexpr xmlAttributesDef_t kTray = {3, 0b01, kRows};

// Reads the attributes of the document element.
class TrayReader : public xmlConsumer {
  public:
    Tray tray;
    DWORD seen = 0;
    bool parsed = false;

    DWORD beginElement(const xmlName_t&, const xmlDeclarations&, const xmlAttributes& attributes,
                       void* context) override {
        parsed = xmlAttributesDef_t::parse(kTray, *static_cast<xmlReader*>(context), attributes, &tray, seen, nullptr);
        return goOn;
    }
};

}  // namespace

TEST(XmlAttributesDef, StoresWhatTheTableKnowsAndRefusesTheRest) {
    struct Row {
        const char* attributes;
        bool parsed;
        DWORD seen;
        const char* report;
    };
    // The ignored note may come twice and sets no bit. A missing id still has its bit in seen, so
    // the mask alone does not prove that a value was stored.
    const Row rows[] = {
        {"id='7' s:weight='90' note='a' note='b'", true, 0b11, ""},
        {"note='a'", false, 0b01, "tray[1]: Required attribute missing; nm: id"},
        {"id='7' weight='90'", false, 0b01, "tray[1]: Unexpected attribute; nm: weight, ns: <nul>"},
        {"id='7' id='8'", false, 0b01, "tray[1]: Duplicate attribute; nm: id"},
        {"id='x'", false, 0, "tray[1]: Attribute parse failed; nm: id"},
    };
    for (const Row& row : rows) {
        cmnErrorLog log(5);
        cmnErrorLog::SetActive(&log);
        ArrivingStream stream("<tray xmlns:s='" + platform::utf8(uri::xmlSchema) + "' " + row.attributes + "/>");
        stream.finish();
        xmlNamespaceTbl namespaces(xmlStandardNamespaces);
        TrayReader reader;
        EXPECT_EQ(xmlReader(TEXT("tray"), &stream, namespaces, 0, 0, 64).parse(reader, nullptr), xmlReader::goOn);
        EXPECT_EQ(reader.parsed, row.parsed) << row.attributes;
        EXPECT_EQ(reader.seen, row.seen) << row.attributes;
        EXPECT_EQ(Texts(log), row.report);
        EXPECT_EQ(reader.tray.weight, row.seen & 0b10 ? 90 : 0);
    }
}
