// What happens to the printer, as the spooler tells the driver, and what the driver then writes down.
#include <winddiui.h>

#include <algorithm>
#include <cstdio>
#include <map>

#include "commands.h"
#include "config/store/printer_access.h"
#include "registry/registry.h"

using platform::utf8;
using platform::wide;

namespace {

// All that the driver keeps for the printer: what kind of thing, its name, and its value for people.
using Kept = std::map<std::pair<std::string, std::string>, std::string>;

// Long lists of numbers are known by their beginning.
std::string onOneLine(std::string value) {
    constexpr size_t kLongest = 50;
    std::ranges::replace(value, '\n', ' ');
    // The cut falls on the last space at or before position 50, so that no number is split. A
    // value of 60 characters with spaces at 47 and 52 keeps its first 47 and gets " ...".
    return value.size() <= kLongest ? value : value.substr(0, value.rfind(' ', kLongest)) + " ...";
}

void addValues(Host& host, const char* kind, const std::string& key, const std::string& prefix, Kept& kept) {
    const std::string printers = "HKLM\\SYSTEM\\CurrentControlSet\\Control\\Print\\Printers\\";
    // The registry gives only the names of the values. Their contents come from printerData, which
    // wants the prefix in front of the name.
    for (const std::u16string& value : platform::registry::valuesIn(wide(printers + host.printerName() + "\\" + key)))
        kept[{kind, utf8(value)}] = onOneLine(host.machine().printerData(host.printerName(), prefix + utf8(value)));
}

void addForms(Host& host, Kept& kept) {
    DWORD size = 0, count = 0;
    // The first call has no room for an answer and is made for the size alone. The second one
    // fills the block and sets the count; if that stays 0, the loop below does not run.
    EnumFormsW(host.printer(), 1, nullptr, 0, &size, &count);
    std::vector<BYTE> block(size);
    EnumFormsW(host.printer(), 1, block.data(), size, &size, &count);
    for (const auto* form = reinterpret_cast<const FORM_INFO_1W*>(block.data()); count--; ++form) {
        // Built-in forms and those that users have added are left out. Sizes come in thousandths
        // of a millimetre, so 215900 by 279400 becomes "215.9 x 279.4 mm".
        if (form->Flags != FORM_PRINTER) continue;
        char measures[40];
        std::snprintf(measures, sizeof measures, "%.5g x %.5g mm", form->Size.cx / 1000.0, form->Size.cy / 1000.0);
        kept[{"Form", utf8(form->pName)}] = measures;
    }
}

void addFiles(Host& host, Kept& kept) {
    WIN32_FIND_DATAW file;
    const FindHandle search(FindFirstFileW((GetUserPrinterFolder(host.printer()) + TEXT("\\*.*")).c_str(), &file));
    // The search already delivers the first file, so that one is handled before the next is asked
    // for. If the search finds nothing, no rows are added.
    for (BOOL found = search ? TRUE : FALSE; found; found = FindNextFileW(search.get(), &file))
        if (!(file.dwFileAttributes & FILE_ATTRIBUTE_DIRECTORY))
            kept[{"User's file", utf8(file.cFileName)}] = std::to_string(file.nFileSizeLow) + " bytes";
}

Kept everythingKept(Host& host) {
    Kept kept;
    addValues(host, "Printer data", "PrinterDriverData", "", kept);
    addValues(host, "Directory", "DsDriver", "DsDriver\\", kept);
    addForms(host, kept);
    addFiles(host, kept);
    // A printer can be without default settings, and then the row is missing. The size counts the
    // public part and the driver's private part behind it.
    if (const DEVMODEW* const settings = host.printerInformation().pDevMode)
        kept[{"Default settings", ""}] = std::to_string(settings->dmSize + settings->dmDriverExtra) + " bytes";
    return kept;
}

void printChanges(const Kept& before, const Kept& after) {
    const auto in = [](const Kept& kept, const auto& key) {
        const auto found = kept.find(key);
        return found == kept.end() ? "(none)" : found->second;
    };
    if (before == after) return void(std::puts("  Nothing has changed."));
    // insert leaves keys that are already there alone, so this becomes the union of both sides.
    // Its values are not shown; they are looked up in each side again, and a value that is new has
    // "(none)" under Before.
    Kept all = before;
    all.insert(after.begin(), after.end());
    Columns table;
    table.add({"", "", "Before", "After"});
    for (const auto& [key, value] : all)
        if (in(before, key) != in(after, key)) table.add({key.first, key.second, in(before, key), in(after, key)});
    table.print();
}

// Makes a function of its own for each event number, so that plain events fit the table's function
// pointer without a wrapper written by hand.
template <INT event>
bool tellOf(Host& host, const Arguments&) {
    return host.tellDriver(event);
}

bool upgrade(Host& host, const Arguments&) {
    std::u16string name = wide(host.printerName());
    // The structure points into the local name, which therefore has to live until the driver
    // returns. No folder of an old driver is given.
    DRIVER_UPGRADE_INFO_1 information = {name.data(), nullptr};
    return DRIVER_CALL(host, DrvUpgradePrinter)(1, reinterpret_cast<BYTE*>(&information));
}

bool report(Host& host, const Arguments& texts) {
    // texts[0] exists because showEvents compares the number of texts with the table first. The
    // wide text lives until the call is over.
    return host.tellDriver(PRINTER_EVENT_CONFIGURATION_UPDATE, wide(texts[0]).c_str());
}

constexpr struct Event {
    std::string_view name;
    size_t texts;  // that come with it
    bool (*tellDriver)(Host& host, const Arguments& texts);
} kEvents[] = {
    {"install", 0, tellOf<PRINTER_EVENT_INITIALIZE>},
    {"upgrade", 0, upgrade},
    {"connect", 0, tellOf<PRINTER_EVENT_ADD_CONNECTION>},
    {"disconnect", 0, tellOf<PRINTER_EVENT_DELETE_CONNECTION>},
    {"report", 1, report},
    {"delete", 0, tellOf<PRINTER_EVENT_DELETE>},
};

const Event& eventNamed(std::string_view name) {
    for (const Event& event : kEvents)
        if (event.name == name) return event;
    throw WrongCall("nothing called \"" + std::string(name) + "\" happens to a printer");
}

}  // namespace

void showEvents(Host& host, const Arguments& arguments) {
    // Taken before anything else, since it serves as the whole listing when no event is named and
    // as the "before" side when one is. The event's name and its texts are checked before the
    // driver is told, so a wrong call causes no event.
    const Kept before = everythingKept(host);
    if (!arguments.empty()) {
        const Event& event = eventNamed(arguments[0]);
        const Arguments texts(arguments.begin() + 1, arguments.end());
        if (texts.size() != event.texts)
            throw WrongCall(std::string(event.name) + (event.texts ? " needs one text" : " takes no text"));
        if (!event.tellDriver(host, texts)) throw Problem("the driver refuses the printer");
        printChanges(before, everythingKept(host));
        // Uninstalling comes last because the second look at what is kept still needs the
        // printer's entries and its open handle.
        if (event.name == "delete") host.machine().uninstall(host.printerName());
        return;
    }
    Columns table;
    for (const auto& [key, value] : before)
        table.add({key.first, key.second, value});
    table.print();
}
