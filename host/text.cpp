/*
 * Prints texts of the driver by number, English beside German. Numbers come from the arguments, or
 * from a short sample list when there are none. Each is looked up in the library of the language
 * first and then in the one that has them all, so a gap in the German column is filled from there.
 */
#include <charconv>

#include "commands.h"
#include "ids/strings.h"

using platform::LoadedLibrary;

namespace {

// A text of a language, or of the library that has them all when the language lacks it.
std::string textIn(const LoadedLibrary& language, const LoadedLibrary& all, UINT id) {
    WCHAR text[512];
    // The order of the two is the fallback. LoadStringW returns 0 for a text that is missing or
    // empty; a text longer than 511 characters is cut to fit.
    for (const LoadedLibrary* library : {&language, &all})
        if (LoadStringW(library->handle(), id, text, 512)) return platform::utf8(text);
    return "(none)";
}

// String ids have 16 bits, so 65535 passes and 65536 does not. A minus sign is refused as well, as
// from_chars takes none for an unsigned number.
UINT number(std::string_view text) {
    UINT value = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), value);
    if (error != std::errc() || end != text.end() || value > 0xFFFF)
        throw WrongCall("a text has a number from 0 to 65535, not \"" + std::string(text) + "\"");
    return value;
}

}  // namespace

void showTexts(Host& host, const Arguments& arguments) {
    std::vector<UINT> ids;
    // All arguments are checked before a library is loaded, so one bad number prints no part of a
    // table.
    for (std::string_view argument : arguments)
        ids.push_back(number(argument));
    if (ids.empty())
        ids = {IDS_FEATURE_PAPER_SIZE, IDS_FEATURE_PAPER_TYPE, IDS_OPTION_SIMPLEX, IDS_OPTION_LONG_EDGE,
               IDS_OPTION_COLOR,       IDS_OPTION_MONOCHROME,  IDS_PAPER_LETTER};

    const LoadedLibrary english(host.driverFile("enUS.dll"));
    const LoadedLibrary german(host.driverFile("deDE.dll"));
    const LoadedLibrary all(host.driverFile("qirtexts.dll"));
    Columns table;
    table.add({"", "English", "German (English where it has no text)"});
    for (UINT id : ids)
        table.add({std::to_string(id), textIn(english, all, id), textIn(german, all, id)});
    table.print();
}
