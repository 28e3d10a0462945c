// Plays the render module: what a printer gets of a job, beside its pages.
#include <algorithm>
#include <cstdio>

#include "commands.h"
#include "job_editor.h"
#include "render_module.h"
#include "settings.h"

using platform::utf8;
using platform::wide;

namespace {

// Stands in for the missing end of an open range such as "9-:Blue", and is also the limit given to
// toNumber for both page numbers.
constexpr LONG kLastPage = 99999;  // of any document

// Fifty menus: booklets with a cover, blue pages in the middle and tabs before page 5.
const Arguments kMenus = {"name=Menu",     "copies=50",   "output=bookmaker", "sides=booklet",
                          "staple=saddle", "cover=Cover", "insert=5:Tabs5",   "pages=9-12:Blue"};

// The two references point to locals of printJob, so a Job must not outlive that call. The name
// and the number of sheets keep their defaults unless "name=" or "sheets=" is given.
struct Job {
    DriverDevmode& settings;
    JobEditor& editor;
    std::u16string name = u"Untitled";
    int sheets = 2;
};

// The values of a setting count from 1.
DWORD oneOf(std::string_view value, const std::vector<std::string>& names) {
    // The order of the names decides the value: the first gives 1, the second 2. Reordering a
    // caller's list changes what is set.
    return static_cast<DWORD>(indexOf("choice", value, names)) + 1;
}

// Gives the name as the media list spells it. The list is asked for without a printer, so it
// depends on state set up beforehand; printJob makes its JobEditor before any change gets here.
WideText mediumNamed(std::string_view name) {
    std::vector<std::string> media;
    for (LONG index = 0; index < UiGetMediaCount(); ++index)
        media.push_back(utf8(UiGetMediaName(index)));
    return wide(media[indexOf("medium", name, media)]);
}

// "9-12:Blue", "9-:Blue" or "9:Blue"
struct MediumOnPages {
    // For "9-12:Blue" the colon is at 4 and the dash at 1, so the pages are 9 to 12 and the medium
    // is Blue.
    explicit MediumOnPages(std::string_view text) {
        const size_t colon = text.find(':');
        if (colon == text.npos) throw WrongCall("\"" + std::string(text) + "\" is not like 9-12:Blue");
        medium = mediumNamed(text.substr(colon + 1));
        // Without a dash, find gives npos, and the smaller value is the colon. The same holds for
        // a dash in the medium's name, behind the colon, so dash == colon means a single page.
        const size_t dash = std::min(text.find('-'), colon);
        pages.firstPage = pages.lastPage = toNumber(text.substr(0, dash), kLastPage);
        if (dash == colon) return;
        // In "9-:Blue" the colon follows the dash directly, and the range stays open. In
        // "9-12:Blue" the number has 4 - 1 - 1 = 2 characters.
        pages.lastPage = dash + 1 == colon ? kLastPage : toNumber(text.substr(dash + 1, colon - dash - 1), kLastPage);
        if (pages.lastPage < pages.firstPage) throw WrongCall("\"" + std::string(text) + "\" ends before it begins");
    }

    PageSpan pages;
    std::u16string medium;
};

// What applications know of is set in their DEVMODE too.
void setSides(Host&, std::string_view value, Job& job) {
    // Booklet is the third name, hence 3. The other two are passed on as the numbers they spell.
    const bool isBooklet = oneOf(value, {"1", "2", "booklet"}) == 3;
    job.editor.set(Setting::sides, isBooklet ? DWORD{Sides::booklet} : toNumber(value, 2));
    // DEVMODE has no value for a booklet, so it is declared as two-sided along the long edge, like
    // "2".
    job.settings.pub.dmDuplex = value == "1" ? DMDUP_SIMPLEX : DMDUP_VERTICAL;
}

void setTray(Host& host, std::string_view value, Job& job) {
    // The tray goes into the public field first, and the editor then gets the same value from
    // there, so the two agree.
    job.settings.pub.dmDefaultSource = trayNamed(host, value);
    job.editor.set(Setting::paperSource, job.settings.pub.dmDefaultSource);
}

void setOutput(Host&, std::string_view value, Job& job) {
    // "bookmaker" is the fourth name and sets 4.
    job.editor.set(Setting::destination, oneOf(value, {"top", "stapler", "stacker", "bookmaker"}));
}

void setStaple(Host&, std::string_view value, Job& job) {
    job.editor.set(Setting::staple, oneOf(value, {"none", "front", "back", "both", "saddle"}));
}

void setCover(Host&, std::string_view value, Job& job) {
    job.editor.choose(Setting::frontCoverMedium, mediumNamed(value)).set(Setting::frontCover, Cover::bothSides);
}

void useMedium(Host&, std::string_view value, Job& job) {
    const MediumOnPages range(value);
    job.editor.useMedium(range.pages, range.medium);
}

void insertSheet(Host&, std::string_view value, Job& job) {
    const MediumOnPages sheet(value);
    // Only the first page counts here: "5:Tabs5" puts the sheet before page 5, and the end of a
    // range has no effect.
    job.editor.insertBefore(sheet.pages.firstPage, sheet.medium);
}

// Each name includes its equals sign, so a row matches only the whole word before it. The lambdas
// must not capture anything, or they would not convert to function pointers.
constexpr struct {
    std::string_view name;
    void (*set)(Host& host, std::string_view value, Job& job);
} kChanges[] = {
    {"name=", [](Host&, auto value, Job& job) { job.name = wide(value); }},
    {"sheets=", [](Host&, auto value, Job& job) { job.sheets = toNumber(value, 100); }},
    {"medium=", [](Host&, auto value, Job& job) { job.editor.choose(Setting::bodyMedium, mediumNamed(value)); }},
    {"punch=",
     [](Host&, auto value, Job& job) {
         // oneOf gives 1 for "2", and adding 1 makes the value equal to the number that was typed:
         // 2, 3 or 4.
         job.editor.set(Setting::punch, oneOf(value, {"2", "3", "4"}) + 1);
     }},
    {"copies=", [](Host&, auto value, Job& job) { job.editor.set(Setting::copies, toNumber(value, 99999)); }},
    {"sides=", setSides},
    {"tray=", setTray},
    {"output=", setOutput},
    {"staple=", setStaple},
    {"cover=", setCover},
    {"pages=", useMedium},
    {"insert=", insertSheet},
};

// Applies one argument by the first row whose name it begins with. Arguments are applied in the
// order given, so a later one can replace what an earlier one set.
void change(Host& host, std::string_view argument, Job& job) {
    for (const auto& row : kChanges)
        if (argument.starts_with(row.name)) return row.set(host, argument.substr(row.name.size()), job);
    throw WrongCall("\"" + std::string(argument) + "\" is no change");
}

// Each line or entry on a line of its own.
void show(const std::string& heading, std::string text) {
    std::printf("  %s:%s\n", heading.c_str(), text.empty() ? " nothing" : "");
    // Line ends of CR and LF become a single LF, and the NULs between entries of a parameter block
    // become line ends too. Otherwise printf would stop at the first NUL.
    std::erase(text, '\r');
    std::ranges::replace(text, '\0', '\n');
    for (size_t start = 0, end; start < text.size(); start = end + 1) {
        // The last line may lack a line end, so the end of the text closes it. A line end at the
        // very end adds no empty line.
        end = std::min(text.find('\n', start), text.size());
        std::printf("    %s\n", text.substr(start, end - start).c_str());
    }
}

}  // namespace

void showJob(Host& host, const DriverDevmode& settings, const WCHAR* name, int sheets) {
    // The texts are returned by value and outlive the temporary RenderModule.
    const JobTexts texts = RenderModule(host.module(), host.printer()).print(settings, name, sheets);
    show("At the start", texts.start);
    if (!texts.copies.empty()) show("For the copies", texts.copies);
    for (size_t sheet = 0; sheet < texts.sheets.size(); ++sheet)
        show("At sheet " + std::to_string(sheet + 1), texts.sheets[sheet]);
    show("At the end", texts.end);
}

void printJob(Host& host, const Arguments& arguments) {
    DriverDevmode settings = defaultSettings(host);
    JobEditor editor(host.printer(), settings);
    Job job = {settings, editor};
    for (const std::string_view argument : arguments.empty() ? kMenus : arguments)
        change(host, argument, job);
    // Comes after the last change and before the job is rendered, so that the ticket is made from
    // the finished settings.
    editor.saveAsTicket(u"driverhost ticket");

    showJob(host, settings, job.name.c_str(), job.sheets);
}

void showMedia(Host& host, const Arguments&) {
    DriverDevmode settings = defaultSettings(host);
    // Not used by name below, but made before the media are asked for, as in printJob; the UiGet
    // calls take no printer themselves.
    const JobEditor editor(host.printer(), settings);
    Columns table;
    table.add({"Medium", "Size", "g/m2", "Colour", "Type", "Printed on"});
    for (LONG index = 0; index < UiGetMediaCount(); ++index) {
        // Indexed by the number of sides that can be printed; larger values are cut to the last
        // entry.
        static constexpr const char* sides[] = {"no side (inserted)", "one side", "both sides"};
        const MediaSizeLabel size = UiGetMediaSizeText(index);
        table.add({utf8(UiGetMediaName(index)), utf8(size.text) + (size.millimetres ? " mm" : " in"),
                   utf8(UiGetMediaWeight(index)), utf8(UiGetMediaColor(index)), utf8(UiGetMediaType(index)),
                   sides[std::min<DWORD>(UiGetMediaSides(index), MediaSides::two)]});
    }
    table.print();
}
