// One job from beginning to end: what a newcomer sees first.
#include <algorithm>
#include <cstdio>
#include <fstream>

#include "abilities.h"
#include "capabilities.h"
#include "commands.h"
#include "print_ticket.h"
#include "settings.h"
#include "sheets.h"

namespace {

// Given to unitsAfter as changes to the printer's units.
const Arguments kBookletUnits = {"+FoldUnit", "+BookletMaker"};

// A line of the story each. The bookmaker comes first: the sheet refuses a booklet without it.
const Arguments kBookletSteps[] = {
    {"open", "Finishing", "click", "Bookmaker", "click", "Saddle stitch", "check", "Trim"},
    {"open", "Job", "type", "Copies", "250", "click", "Booklet", "type", "Pages per booklet", "16"},
    {"choose", "Paper size", "Tabloid", "choose", "Body", "Tabloid"},
    {"click", "Front cover", "click", "Both sides", "choose", "Front cover", "TabloidCover"},
    {"click", "Back cover", "click", "Both sides", "choose", "Back cover", "TabloidCover"},
    {"open", "Notes", "type", "Routing", "Bindery", "press", "OK"},
};

void heading(const char* text) { std::printf("\n%s\n\n", text); }

// As the user would type it where they stand.
std::string shown(const std::filesystem::path& file) {
    // A file below the current folder is shown relative to it: /work/pictures becomes "pictures"
    // when seen from /work. Seen from /work/other it would start with "..", so the path is shown
    // as it was given.
    const std::filesystem::path relative = std::filesystem::proximate(file);
    return *relative.begin() == ".." ? file : relative;
}

// The units are changed before the papers and trays are asked for, so that the table describes the
// printer with its booklet maker.
void installPrinter(Host& host) {
    const std::vector<std::string> units = unitsAfter(host, kBookletUnits);
    const DRIVER_INFO_3W& driver = host.driverInformation();
    Columns table;
    table.add({"Printer", host.printerName()});
    table.add({"Module", textOrNone(driver.pConfigFile)});
    table.add({"Description", textOrNone(driver.pDataFile)});
    table.addList("Units", units);
    table.addList("Papers", nameCapability(host, DC_PAPERNAMES));
    table.addList("Trays", nameCapability(host, DC_BINNAMES));
    table.print();
}

// Prints and parses the whole script before a sheet opens, then plays it in one go and returns the
// settings that the sheet left behind. The script's last line presses OK itself, so takeSteps
// finds the sheet closed.
DriverDevmode setUpBooklet(Host& host, const std::filesystem::path& pictures) {
    std::vector<platform::Step> steps;
    for (const Arguments& line : kBookletSteps) {
        // A line is a flat list of words that parseSteps groups into steps. The first one gives
        // four: open Finishing, click Bookmaker, click Saddle stitch, check Trim.
        for (const platform::Step& step : platform::parseSteps(line)) {
            std::printf("  %s", step.words().c_str());
            steps.push_back(step);
        }
        std::puts("");
    }
    platform::User user;
    takeSteps(user.openPreferences(host.printerName()), steps);
    // Taken before visitPages, which opens the sheet again and leaves it through Cancel.
    const DriverDevmode settings = user.settings<DriverDevmode>();

    // Also creates the folder, into which showTour later has the ticket written.
    const std::vector<std::string> pages = visitPages(user, pictures);
    std::printf("\n  Pictures of the %zu pages are in %s/: look at Job.png and \"Summary and templates.png\".\n",
                pages.size(), shown(pictures).c_str());
    return settings;
}

void showTicket(Host& host, const DriverDevmode& settings, const std::filesystem::path& file) {
    // Tickets are made for the defaults and for the booklet, and the first serves as the measure
    // for the second.
    const std::vector<TicketChoice> usual = printTicketOf(host, defaultSettings(host)).choices;
    const PrintTicket ticket = printTicketOf(host, settings);
    Columns table;
    // Lists a choice if the default ticket has no equal one. A choice that stands in the default
    // ticket alone does not appear.
    for (const TicketChoice& choice : ticket.choices)
        if (std::ranges::find(usual, choice) == usual.end()) table.add({choice.name, choice.value});
    table.print();

    // The flush brings out errors of writing while the stream can still be tested; without it a
    // full disk could go unnoticed until the file closes. A file that cannot be opened fails the
    // same test.
    if (!(std::ofstream(file) << ticket.xml << std::flush)) throw Problem("cannot write " + file.string());
    std::printf(
        "\n  These differ from the printer's defaults; all %zu entries are in %s.\n"
        "  Sides, covers and finishing are not in it: they reach the job through the driver's settings file.\n",
        ticket.choices.size(), shown(file).c_str());
}

}  // namespace

void showTour(Host& host, const Arguments& given) {
    // A copy, because takePictureFolder removes what it recognises. Whatever is left after that is
    // an argument the tour does not know.
    Arguments arguments = given;
    std::filesystem::path pictures = takePictureFolder(arguments);
    if (!arguments.empty()) throw WrongCall("the tour takes no \"" + std::string(arguments[0]) + "\"");
    // PROJECT_FOLDER has to be a string literal, as it is joined with "/pictures" at compile time.
    // From here on the folder is never empty, so the pictures are always taken.
    if (pictures.empty()) pictures = PROJECT_FOLDER "/pictures";

    std::puts("A print shop prints 250 concert programs. This program plays Windows; qirui.dll does the rest.");
    heading("1. The printer is installed, with a booklet maker. The driver reads what it can do.");
    installPrinter(host);
    heading("2. The operator opens the printing preferences and sets up a stitched booklet with covers.");
    // The chapters depend on each other: the settings made here feed the ticket and the job, and
    // the folder for ticket.xml exists only once the pages have been visited.
    const DriverDevmode settings = setUpBooklet(host, pictures);
    heading("3. The print system asks for the settings as a print ticket.");
    showTicket(host, settings, pictures / "ticket.xml");
    heading("4. The job starts. Beside its pages, this is what the printer reads.");
    showJob(host, settings, u"Winter concert", 0);
    std::puts("\nTry a job of your own: ./run --help lists the commands and the steps.");
}
