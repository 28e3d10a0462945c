// What becomes of the printer's settings in the driver.
#include "settings.h"

#include <winddiui.h>

#include <algorithm>
#include <charconv>
#include <fstream>

#include "capabilities.h"
#include "commands.h"
#include "settings_fields.h"

namespace {

// Without a dialog, as applications do it. The input may be null.
DriverDevmode askForSettings(Host& host, DriverDevmode* input) {
    // A local copy that can be written to, since pszPrinterName is no pointer to const. It has to
    // live until the driver has returned.
    std::u16string name = platform::wide(host.printerName());
    DriverDevmode output = {};
    // cbOut covers the private part behind the public one, so the driver has room for its whole
    // record. DM_IN_BUFFER is set only together with an input; without one, DM_COPY alone yields
    // the defaults.
    DOCUMENTPROPERTYHEADER request = {.cbSize = sizeof request,
                                      .Reserved = 0,
                                      .hPrinter = host.printer(),
                                      .pszPrinterName = name.data(),
                                      .pdmIn = input ? &input->pub : nullptr,
                                      .pdmOut = &output.pub,
                                      .cbOut = sizeof output,
                                      .fMode = input ? DM_COPY | DM_IN_BUFFER : DM_COPY};
    // The null first argument is what keeps a dialog from appearing: the driver then works from
    // the header in the second. Zero and negative results both count as failure.
    if (DRIVER_CALL(host, DrvDocumentPropertySheets)(nullptr, reinterpret_cast<LPARAM>(&request)) <= 0)
        throw Problem("the driver gives no settings");
    return output;
}

// Narrow enough to stand beside others.
std::string cell(const std::string& text) {
    // Counted in bytes of UTF-8, not in characters. Empty text stands for a field that is 0, which
    // is why it is shown as "0".
    constexpr size_t kWidest = 32;
    if (text.size() <= kWidest) return text.empty() ? "0" : text;
    // Leaves room for the three dots. If a two-byte character fills bytes 28 and 29, end moves
    // from 29 to 28, the character goes as a whole, and the cell has 31 bytes.
    size_t end = kWidest - 3;
    while ((text[end] & 0xC0) == 0x80)  // within a character
        --end;
    return text.substr(0, end) + "...";
}

// Each name includes its "=", so the rest of the argument is the value. The upper bounds keep the
// numbers within the field: 32767 is the most a SHORT holds, and sides takes 1 for simplex or 2
// for duplex along the long edge.
constexpr struct {
    std::string_view name;
    void (*set)(Host& host, std::string_view value, DEVMODEW& settings);
} kChanges[] = {
    {"copies=", [](Host&, auto value, auto& settings) { settings.dmCopies = toNumber(value, 32767); }},
    {"sides=", [](Host&, auto value, auto& settings) { settings.dmDuplex = toNumber(value, 2); }},
    {"paper=", [](Host& host, auto value, auto& settings) { settings.dmPaperSize = paperNamed(host, value); }},
    {"tray=", [](Host& host, auto value, auto& settings) { settings.dmDefaultSource = trayNamed(host, value); }},
};

// The first row whose name begins the argument decides: "paper=A3" reaches paperNamed with "A3".
// The settings stay as they were when the setter or the search throws.
void change(Host& host, std::string_view argument, DEVMODEW& settings) {
    for (const auto& row : kChanges)
        if (argument.starts_with(row.name)) return row.set(host, argument.substr(row.name.size()), settings);
    throw WrongCall("\"" + std::string(argument) + "\" is no change");
}

// The record comes by value because the driver gets a pointer through which it could write. The
// table therefore shows the copy taken before the call.
void convert(Host& host, const char* what, DriverDevmode given) {
    const DriverDevmode before = given;
    DriverDevmode converted = {};
    std::u16string name = platform::wide(host.printerName());
    // Tells the driver how much room there is, public and private part together. The driver may
    // write to it. The mode 0 in the call is CDM_CONVERT.
    LONG size = sizeof converted;
    if (!DRIVER_CALL(host, DrvConvertDevMode)(name.data(), &given.pub, &converted.pub, &size, 0))
        throw Problem("the driver cannot convert the settings: error " + std::to_string(GetLastError()));
    printDifferences({what, "Converted"}, {before, converted});
}

}  // namespace

// The whole text has to be a number. "5x" leaves end before the x, an empty text or a number too
// large for an int sets error, and 0 fails the range; each ends in WrongCall.
int toNumber(std::string_view text, int most) {
    int value = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), value);
    if (error != std::errc() || end != text.end() || value < 1 || value > most)
        throw WrongCall("\"" + std::string(text) + "\" is no number from 1 to " + std::to_string(most));
    return value;
}

// The driver gives names and ids as two lists in the same order, so the place of a name in the
// first finds its id in the second. Both have to be asked with the printer in the same state.
// trayNamed works the same way.
SHORT paperNamed(Host& host, std::string_view name) {
    const size_t index = indexOf("paper", name, nameCapability(host, DC_PAPERNAMES));
    return listCapability<SHORT>(host, DC_PAPERS)[index];
}

SHORT trayNamed(Host& host, std::string_view name) {
    const size_t index = indexOf("tray", name, nameCapability(host, DC_BINNAMES));
    return listCapability<SHORT>(host, DC_BINS)[index];
}

DriverDevmode defaultSettings(Host& host) { return askForSettings(host, nullptr); }

// Starts from the driver's defaults, so fields that no change names keep valid values. Changes
// apply from left to right: after "copies=2" and "copies=5" the record asks for 5.
ChangedSettings changedSettings(Host& host, const Arguments& changes) {
    DriverDevmode wanted = defaultSettings(host);
    for (std::string_view argument : changes)
        change(host, argument, wanted.pub);
    const DriverDevmode asked = wanted;  // the driver may repair what it gets
    return {asked, askForSettings(host, &wanted)};
}

// The heading needs one entry for each record, in the same order; the empty one put in front
// stands above the field names.
void printDifferences(std::vector<std::string> heading, const std::vector<DriverDevmode>& records) {
    Columns table;
    heading.insert(heading.begin(), "");
    table.add(heading);
    for (const SettingsFieldText& field : settingsFields()) {
        std::vector<std::string> row = {field.name};
        bool differs = false;
        for (const DriverDevmode& record : records) {
            row.push_back(cell(field.of(record)));
            // row[0] is the name and row[1] the first record's cell, so every record is compared
            // with the first. The first is compared with itself and changes nothing. What counts
            // is the cell as shown, after shortening.
            differs |= row.back() != row[1];
        }
        if (differs) table.add(row);
    }
    table.print();
}

void showSettings(Host& host, const Arguments&) {
    const DriverDevmode settings = defaultSettings(host);
    Columns table;
    // An empty text means 0 or nothing set. Leaving those rows out is what the closing line tells
    // the reader.
    for (const SettingsFieldText& field : settingsFields())
        if (const std::string text = field.of(settings); !text.empty()) table.add({field.name, text});
    table.print();
    std::puts("\n  All other fields are 0 or empty.");
}

void changeSettings(Host& host, const Arguments& arguments) {
    // Without arguments a sample set of changes is used. The defaults are asked for again below,
    // as changedSettings returns just the request and the answer.
    const auto [asked, answer] =
        changedSettings(host, arguments.empty() ? Arguments{"sides=2", "paper=A3", "copies=5"} : arguments);
    printDifferences({"Default", "Asked for", "Driver's answer"}, {defaultSettings(host), asked, answer});
}

// With a file its record is converted and nothing else happens. Without one, two made-up records
// show how the driver deals with a short record and with a damaged one.
void convertSettings(Host& host, const Arguments& arguments) {
    if (arguments.size() > 1) throw WrongCall("one file at a time");
    DriverDevmode given = {};
    if (!arguments.empty()) {
        std::ifstream file(std::string(arguments[0]), std::ios::binary);
        // A file shorter than the record leaves the rest 0, and bytes beyond the record are not
        // read. The count is 0 for an empty file as well as for one that cannot be opened.
        file.read(reinterpret_cast<char*>(&given), sizeof given);
        if (file.gcount() == 0) throw Problem("there are no settings to read in " + std::string(arguments[0]));
        return convert(host, "Given", given);
    }
    // dmDriverExtra stays 0 from the initialisation, so the record also claims to have no private
    // part.
    given.pub.dmSize = 156;  // as far as the first Windows versions knew settings
    given.pub.dmPaperSize = DMPAPER_LETTER;
    given.pub.dmOrientation = DMORIENT_LANDSCAPE;
    convert(host, "An old program's", given);

    given = defaultSettings(host);
    given.pub.dmCopies = 3;
    // Damages 12 bytes of the private part, from sScale on; the public part stays as the driver
    // gave it, apart from the copies. A signed number that lies within these bytes reads as -1.
    std::memset(&given.priv.sScale, 0xFF, 12);
    std::puts("");
    convert(host, "Damaged", given);
}
