// driverhost: plays the parts of Windows that use the printer driver, on a simulated computer.
#include <cstdio>
#include <optional>

#include "commands.h"
#include "testing/steps.h"

namespace {

// The arguments text is more than help: run refuses arguments for a command where it is empty. A
// command that begins to take some must therefore describe them here, or it will not get them.
constexpr struct Command {
    const char* name;
    const char* arguments;
    const char* purpose;
    void (*run)(Host& host, const Arguments& arguments);
} kCommands[] = {
    {"tour", "[pictures=FOLDER]", "A booklet job from the printer's installation to what the printer reads", showTour},
    {"printer", "", "The installed printer and the files of its driver", showPrinter},
    {"event", "[install | upgrade | connect | disconnect | report TEXT | delete]",
     "What the driver has written for the printer, and what it writes when something happens to it", showEvents},
    {"abilities", "[+UNIT | -UNIT ...]", "What the printer has and can do, with a unit more or less", showAbilities},
    {"version", "", "The driver's module and its version", showVersion},
    {"text", "[ID ...]", "Texts of the driver in English and German", showTexts},
    {"capabilities", "", "What the printer can do, as print dialogs ask it", showCapabilities},
    {"settings", "", "The printer's default settings", showSettings},
    {"change", "[copies=N] [sides=1|2] [paper=NAME] [tray=NAME]",
     "A change of the settings, and what the driver makes of it", changeSettings},
    {"convert", "[FILE]", "Settings of another driver and damaged ones, made fit for the printer", convertSettings},
    {"saved", "[save NAME [CHANGE ...] | load NAME]",
     "Settings that are saved under a name, and the defaults beside them", showSavedSettings},
    {"media", "", "The media that a job can have", showMedia},
    {"print",
     "[name=TEXT] [sheets=N] [copies=N] [sides=1|2|booklet] [tray=NAME] [medium=MEDIUM] [cover=MEDIUM]\n"
     "        [output=top|stapler|stacker|bookmaker] [staple=front|back|both|saddle] [punch=2|3|4]\n"
     "        [pages=FIRST-[LAST]:MEDIUM ...] [insert=PAGE:MEDIUM ...]",
     "What the printer gets at the start of a job, at each sheet and at the end", printJob},
    {"printticket", "[CHANGE ... | capabilities | read FILE]",
     "Settings as a print ticket, the print capabilities, and the settings that a ticket gives", showPrintTicket},
    {"preferences", "[pictures=FOLDER] [STEP ...]",
     "The printing preferences after a user's steps and OK: their pages, and the job that follows", usePreferences},
    {"properties", "[pictures=FOLDER] [STEP ...]", "The printer's properties after a user's steps and OK",
     useProperties},
};

void printHelp() {
    std::puts(
        "Plays the parts of Windows that use the printer driver, on a simulated computer.\n"
        "\n"
        "driverhost [--machine FOLDER] [--printer QIR-900 | QIR-900-PCL | QIR-900-Raster | QIR-900-XPS] [COMMAND]\n");
    // The space after the name is printed only when arguments follow, so that commands without any
    // leave no blank at the end of their line.
    for (const Command& command : kCommands)
        std::printf("  %s%s%s\n      %s\n", command.name, *command.arguments ? " " : "", command.arguments,
                    command.purpose);
    std::printf("\nSteps name things as a person sees them:\n\n%s", platform::describeSteps().c_str());
    std::puts(
        "\n"
        "The computer is an ordinary folder, the project's \"machine\" unless another is named: c/ is its drive C:,\n"
        "registry.reg its registry. It is made when it is missing and stays as the commands leave it; delete it to "
        "start\n"
        "afresh. The tour, which is also what runs without a command, takes a new computer unless one is named.");
}

const Command& commandNamed(std::string_view name) {
    // Names must match exactly, in full and in case; abbreviations are not known.
    for (const Command& command : kCommands)
        if (command.name == name) return command;
    throw WrongCall("there is no command \"" + std::string(name) + "\"");
}

// The value of an option that stands first, which is taken off the arguments.
std::optional<std::string_view> takeOption(Arguments& arguments, std::string_view option) {
    // Looks at the first argument alone, so the options have to stand before the command. Whatever
    // follows the command's name belongs to the command, even if it looks like an option.
    if (arguments.empty() || arguments[0] != option) return {};
    if (arguments.size() < 2 || arguments[1].empty()) throw WrongCall(std::string(option) + " needs a name");
    const std::string_view value = arguments[1];
    // The value survives this because it is a view of the program's argument text; only the views
    // in the list are removed.
    arguments.erase(arguments.begin(), arguments.begin() + 2);
    return value;
}

void run(Arguments arguments) {
    std::optional<std::filesystem::path> folder;
    std::string_view printer = "QIR-900";
    // Takes options in either order until neither stands first. From "--machine m --printer
    // QIR-900-PCL media" the first round takes the folder, the second the printer, and the third
    // stops at "media". An option that is given twice counts with its last value.
    for (;;) {
        if (const auto machine = takeOption(arguments, "--machine"))
            folder = *machine;
        else if (const auto name = takeOption(arguments, "--printer"))
            printer = *name;
        else
            break;
    }
    // From here on there is at least one argument, which the uses of arguments[0] below rely on.
    if (arguments.empty()) arguments = {"tour"};
    // Help returns before a Host exists, so asking for it neither creates a computer nor installs
    // a driver.
    if (arguments[0] == "--help" || arguments[0] == "-h" || arguments[0] == "help") return printHelp();
    const Command& command = commandNamed(arguments[0]);
    arguments.erase(arguments.begin());
    // This check and the search for the command come before the Host, so that a mistyped call
    // leaves the computer's folder as it is. What a command itself finds wrong with its arguments
    // comes up only after the printer has been set up.
    if (!arguments.empty() && !*command.arguments) throw WrongCall(std::string(command.name) + " takes no arguments");

    // The tour tells the same story every time, and its booklet should not stay for the next job.
    if (!folder && command.run != showTour) folder = PROJECT_FOLDER "/machine";
    // The folder is still empty here only for a tour without --machine, and the Host then makes a
    // computer that does not stay. The Host outlives the command, so the printer's handle and the
    // loaded module remain usable throughout it.
    Host host(folder, printer);
    command.run(host, arguments);
}

}  // namespace

int main(int count, char** values) {
    try {
        // Leaves out the first value, which is the program's own name.
        run({values + 1, values + count});
        // Output is buffered, so a full disk or a closed pipe may show only when it is flushed.
        // Without this check the program could report success although text was lost.
        if (std::fflush(stdout) != 0) throw Problem("the output could not be written");
        return 0;
    } catch (const WrongCall& problem) {
        // The order of the handlers matters. WrongCall and filesystem_error both derive from
        // std::exception, so the general handler would catch them if it stood first, and a wrong
        // call would end with status 1 instead of 2.
        std::fprintf(stderr, "driverhost: %s. See driverhost --help.\n", problem.what());
        return 2;
    } catch (const std::filesystem::filesystem_error& problem) {
        // Builds the message from the path and the system's own text for the error, which is
        // shorter than what() with its mention of the failed operation.
        std::fprintf(stderr, "driverhost: %s: %s\n", problem.path1().c_str(), problem.code().message().c_str());
        return 1;
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "driverhost: %s\n", problem.what());
        return 1;
    }
}
