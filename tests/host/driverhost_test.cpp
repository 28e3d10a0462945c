/*
 * Runs the driverhost program through a shell and checks its exit status and the text it prints,
 * and here and there the files it leaves. Each test has a temporary folder as working folder and,
 * unless it says otherwise, one named computer. The runs of a test therefore build on each other
 * and their order matters, while tests do not meet. Status 0 means done, 1 that a proper call
 * could not be carried out, and 2 that the call itself was wrong.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <memory>

#include "common/texts.h"

namespace {

struct Outcome {
    int status;
    std::string output;  // with the messages
};

// driverhost in a folder and on a computer of its own, which are gone after the test.
class Driverhost : public testing::Test {
  protected:
    Driverhost() {
        // mkdtemp writes the name it has chosen over the six X, so it needs a string of its own
        // that can be changed.
        std::string name = testing::TempDir() + "driverhost.XXXXXX";
        _folder = mkdtemp(name.data());
    }
    ~Driverhost() override { std::filesystem::remove_all(_folder); }

    // The arguments reach the shell as they are, so a test quotes words with spaces itself and may
    // redirect the output. Messages are joined to the output last and follow such a redirection.
    // An empty computer leaves out the option.
    Outcome run(const std::string& arguments, const std::string& computer = "--machine machine") const {
        const std::string command =
            "cd '" + _folder.string() + "' && '" DRIVERHOST "' " + computer + " " + arguments + " 2>&1";
        FILE* output = popen(command.c_str(), "r");
        Outcome outcome;
        // An int keeps EOF apart from a byte 0xFF. Reading up to the end also lets the program
        // finish before pclose waits for it.
        for (int byte; (byte = std::fgetc(output)) != EOF;)
            outcome.output += static_cast<char>(byte);
        // pclose gives the wait status, which holds the exit code in its higher bits: on Linux 512
        // means exit code 2.
        outcome.status = WEXITSTATUS(pclose(output));
        return outcome;
    }

    std::filesystem::path _folder;
};

testing::AssertionResult has(const Outcome& outcome, std::string_view text) { return says(outcome.output, text); }

}  // namespace

TEST_F(Driverhost, TellsTheStoryOfABookletOnAFewScreens) {
    const Outcome tour = run("tour pictures=shown", "");
    EXPECT_EQ(tour.status, 0) << tour.output;
    // Counts line ends, so the tour has to stay below 100 lines.
    EXPECT_LT(std::ranges::count(tour.output, '\n'), 100);
    for (const char* line : {"Booklet maker\n", "are in shown/:", "psk:DocumentCopiesAllPages  250\n",
                             "numcopies(250)  staple(saddle)", "%QVXCovers: (TabloidCover) front duplex\n"})
        EXPECT_TRUE(has(tour, line));
    EXPECT_FALSE(has(tour, "psk:PageOrientation")) << "it is the default";
    for (const char* file : {"Job.png", "Summary and templates.png", "ticket.xml"})
        EXPECT_GT(std::filesystem::file_size(_folder / "shown" / file), 1000u) << file;

    // The first round meets a new computer and the second the one that the first has left. Both
    // must print what the tour without a named computer printed, so nothing that a tour leaves
    // behind may show in the next.
    for (int time = 0; time < 2; ++time)
        EXPECT_EQ(run("tour pictures=shown").output, tour.output) << "on a computer that stays";
}

TEST_F(Driverhost, DoesSomethingForEachExampleOfTheReadme) {
    // Taken before the examples run, to be compared with the abilities after them.
    const std::string abilities = run("abilities").output;
    constexpr std::string_view kExample = "    ./run ";
    std::ifstream readme(README);
    for (std::string line; std::getline(readme, line);) {
        // Only lines with four spaces, "./run" and one space count as examples; a further space
        // after it rules the line out. What follows the first ten characters is run, so shell
        // quotes in the readme work as written there.
        if (!line.starts_with(kExample) || line[kExample.size()] == ' ') continue;
        // All examples run on the same computer in the readme's order, so one may use what an
        // earlier one has left.
        const Outcome example = run(line.substr(kExample.size()));
        EXPECT_EQ(example.status, 0) << line << '\n' << example.output;
    }
    // At least one example has to change the units and one has to draw this picture. These checks
    // also fail if the readme could not be opened and the loop never ran.
    EXPECT_NE(run("abilities").output, abilities);
    EXPECT_TRUE(std::filesystem::exists(_folder / "finishing.png"));
}

TEST_F(Driverhost, ShowsThePrinterWithoutBeingToldMore) {
    const std::pair<const char*, const char*> rows[] = {
        {"printer", "C:\\Windows\\System32\\spool\\drivers\\x64\\3\\qirui.dll"},
        {"version", "Quillane Printer Driver"},
        {"text", "Papierformat"},
        {"capabilities", "Tabloid, 12 x 18 in"},
        {"settings", "dmCopies"},
        {"change", "Driver's answer"},
        {"convert", "Damaged"},
        {"media", "TabloidCover  11 x 17 in"},
        {"print", "%QVXSlip: (Blue) duplex 9..12"},
    };
    for (const auto& [command, text] : rows) {
        const Outcome shown = run(command);
        EXPECT_EQ(shown.status, 0) << command;
        EXPECT_TRUE(has(shown, text));
    }
}

TEST_F(Driverhost, ShowsTextsInEnglishWhereGermanHasNone) {
    // 1751 has a text in both languages, 8101 shows the English one in both columns, and 4000 has
    // none at all.
    const Outcome texts = run("text 1751 8101 4000");
    EXPECT_TRUE(has(texts, "1751  Paper &size  Papierformat\n"));
    EXPECT_TRUE(has(texts, "8101  Letter       Letter\n"));
    EXPECT_TRUE(has(texts, "4000  (none)       (none)\n"));
}

TEST_F(Driverhost, ShowsWhatThePrinterCanDoWithTheUnitsItHas) {
    // Taking the unit away lasts as well, so the run with + below has to bring Tray 5 back.
    const Outcome without = run("abilities -PaperDeck");
    EXPECT_TRUE(has(without, "Hard disk              installed (-HardDisk)\n"));
    EXPECT_TRUE(has(without, "Letter                 8.5 x 11 in\n"));
    EXPECT_FALSE(has(without, "Tray 5"));
    EXPECT_TRUE(has(run("abilities +PaperDeck"), "Tray 5"));
    EXPECT_TRUE(has(run("abilities"), "Tray 5"));  // it is there to stay
}

TEST_F(Driverhost, ShowsWhatTheDriverMakesOfSettings) {
    // The columns are the settings before, those asked for and the driver's answer. Only the
    // paper's name is asked for, so the width stays 2159 in the second column, and the driver puts
    // in 3200, which is 320 mm in tenths of a millimetre.
    const Outcome change = run("change copies=5 'paper=SRA3' sides=2");
    EXPECT_TRUE(has(change, "dmCopies       1        5          5\n"));
    EXPECT_TRUE(has(change, "dmPaperWidth   2159     2159       3200\n"));

    // The stream is a temporary and closes at the end of the statement, so the file is complete
    // before the next run reads it.
    std::ofstream(_folder / "settings") << std::string(5000, 'x');
    const Outcome converted = run("convert settings");
    EXPECT_EQ(converted.status, 0);
    // Each x is the byte 0x78, and two of them read as a 16-bit number give 0x7878, which is
    // 30840. The conversion has to replace such nonsense by 1 copy.
    EXPECT_TRUE(has(converted, "dmCopies                          30840                             1\n"));
}

TEST_F(Driverhost, SavesSettingsUnderANameAndLoadsThem) {
    EXPECT_EQ(run("saved save Brochure sides=2 copies=5").status, 0);
    EXPECT_TRUE(has(run("saved"), "Brochure                  C:\\Users\\"));
    // Saving has not touched the current settings, so loading goes from 1 copy to 5. That stays,
    // and the factory settings then lead from 5 back to 1.
    EXPECT_TRUE(has(run("saved load Brochure"), "dmCopies  1       5\n"));
    EXPECT_TRUE(has(run("saved load 'Factory settings'"), "dmCopies  5       1\n"));
}

TEST_F(Driverhost, TellsTheDriverWhatHappensToThePrinter) {
    const Outcome installed = run("event");
    EXPECT_TRUE(has(installed, "Printer data  cfgConfig           CFG.XML\n"));
    EXPECT_TRUE(has(installed, "Form          Folded card         148 x 420 mm\n"));
    // The report goes to the driver as one text, in single quotes because of its backslash and
    // angle brackets. It turns HardDisk from 1 to 0 in the stored options.
    EXPECT_TRUE(has(run("event report '\\Printer.Configuration.HardDisk:Installed<BIDI_BOOL>false'"),
                    "HardDisk=1 DuplexUnit=1 PaperDeck=1 StackerUnit=0 ...  HardDisk=0 "));
    EXPECT_TRUE(has(run("event upgrade"), "Default settings    (none)  4088 bytes\n"));
    EXPECT_TRUE(has(run("event disconnect"), "User's file "));
    EXPECT_EQ(run("event delete").status, 0);
    // HardDisk was reported as missing above, so the 1 shows that the deleted printer's options
    // are gone too.
    EXPECT_TRUE(has(run("event"), "InstallableOptions  HardDisk=1"));  // a new printer
}

TEST_F(Driverhost, PrintsAJobWithTheChangesThatAreNamedOnEachPrinter) {
    // Fits the unit whose tray the next job names; it stays for the rest of the test.
    run("abilities +CoverInserter");
    // 40000 is more than a signed 16-bit number holds: read as one it would come out as -25536.
    const Outcome postScript = run("print name=Flyer copies=40000 'tray=Cover inserter' pages=3-:Pink sheets=1");
    EXPECT_TRUE(has(postScript, "    %%Title: (Flyer)\n"));
    EXPECT_TRUE(has(postScript, "numcopies(40000)"));
    EXPECT_TRUE(has(postScript, "(Pink)"));
    EXPECT_TRUE(
        has(postScript, "  At sheet 1:\n    << /InsertSheet true >> setpagedevice\n  At the end:\n    @PJL EOJ\n"));
    EXPECT_TRUE(has(run("print punch=3"), "numcopies(1)"));  // nothing stays of the job before
    EXPECT_TRUE(has(run("--printer QIR-900-PCL print punch=3"), "    @PJL COMMENT %QVXReqPunch: 3\n"));
    EXPECT_TRUE(has(run("--printer QIR-900-Raster print"), "  At sheet 2:\n    modelName=QIR-900-Raster\n"));

    // A job with a conflict is refused as a whole: the status is 1 and not even the start of the
    // job is shown.
    const Outcome conflict = run("print staple=saddle");
    EXPECT_EQ(conflict.status, 1);
    EXPECT_FALSE(has(conflict, "At the start"));
}

TEST_F(Driverhost, UsesTheSheetsAsAPersonWould) {
    const std::filesystem::path pictures = _folder / "pages";
    // These steps are used twice, first on the preferences and then on the properties.
    const std::string deleteArial = " open Fonts choose Substitutions 'Arial => Helvetica' click Delete";
    const Outcome visit = run("preferences 'pictures=" + pictures.string() + "'" + deleteArial);
    EXPECT_EQ(visit.status, 0) << visit.output;
    EXPECT_TRUE(has(visit, "%!PS-Adobe-3.0"));
    EXPECT_TRUE(std::filesystem::exists(pictures / "Fonts.png"));

    // The first visit has deleted the entry for good, so choosing it again must fail. This is
    // status 1, since the steps are well formed, while the unknown step below is a wrong call with
    // status 2.
    const Outcome again = run("properties" + deleteArial);
    EXPECT_EQ(again.status, 1);
    EXPECT_TRUE(has(again, "Courier New => Courier"));  // what there is instead
    EXPECT_EQ(run("preferences dance").status, 2);
}

TEST_F(Driverhost, MakesTheOverlayOfAWatermark) {
    const Outcome visit = run("preferences open Watermarks click New in 'New Watermark' type Text DRAFT press Add");
    EXPECT_EQ(visit.status, 0) << visit.output;
    const auto isOverlay = [](const std::filesystem::directory_entry& file) {
        return file.path().extension() == ".wmb";
    };
    // The search goes through the whole folder, as the computer keeps its files somewhere below
    // it. Exactly one overlay may be there, so a second one left over would fail too.
    EXPECT_EQ(std::ranges::count_if(std::filesystem::recursive_directory_iterator(_folder), isOverlay), 1);
}

TEST_F(Driverhost, ShowsTheJobThatTheStepsHaveSet) {
    const Outcome visit = run("preferences type Copies 25 choose Body Bond open Notes type Routing Bindery");
    for (const char* line : {"numcopies(25)", "%QVXBody: (Bond) on", "%%Routing: (Bindery)"})
        EXPECT_TRUE(has(visit, line));
    EXPECT_TRUE(has(run("preferences click Booklet"), "Only the bookmaker makes booklets."));
}

TEST_F(Driverhost, ExplainsWrongCalls) {
    const std::pair<const char*, const char*> rows[] = {
        {"--machine '' printer", "--machine needs a name"},
        {"tour now", "takes no \"now\""},
        {"preferences pictures=", "needs the name of a folder"},
        {"nonsense", "no command \"nonsense\""},
        {"printer x", "takes no arguments"},
        {"text x", "not \"x\""},
        {"abilities PaperDeck", "with + or"},
        {"abilities +Sail", "no unit \"Sail\""},
        {"event report", "needs one text"},
        {"event upgrade now", "takes no text"},
        {"print pages=5", "not like"},
        {"print output=bin", "only top, stapler"},
        {"change paper=A0", "no paper \"A0\", only A4, A4 Tab, Letter,"},
        {"print tray=Roll", "no tray \"Roll\", only Use printer settings,"},
        {"print cover=Silk", "no medium \"Silk\", only Letter, Blue,"},
        {"--printer QIR-1 print", "no printer"},
    };
    // Each text is only a part of the message. All these calls must end with 2, whatever the
    // command.
    for (const auto& [arguments, message] : rows) {
        const Outcome wrong = run(arguments);
        EXPECT_EQ(wrong.status, 2) << arguments;
        EXPECT_TRUE(has(wrong, message));
    }
    // Writes to /dev/full fail as on a full disk. The call is right but its output is lost, hence
    // 1 and not 2.
    EXPECT_EQ(run("printer > /dev/full").status, 1);
    // The unit exists and the call is well formed, but it cannot be installed alone, so this is 1
    // as well.
    const Outcome impossible = run("abilities +StackerUnit");
    EXPECT_EQ(impossible.status, 1);
    EXPECT_TRUE(has(impossible, "High-capacity stacker needs another unit first"));
}

TEST_F(Driverhost, ReadsThePrintTicketThatItWrote) {
    const Outcome ticket = run("printticket copies=5");
    EXPECT_TRUE(has(ticket,
                    "\n  <psf:ParameterInit name=\"psk:DocumentCopiesAllPages\">\n"
                    "    <psf:Value xsi:type=\"xsd:integer\">5</psf:Value>\n  </psf:ParameterInit>\n"));
    const std::string file = _folder / "ticket.xml";
    // The output is stored whole, messages included, so the command may print nothing but the
    // ticket or the file would no longer be one.
    std::ofstream(file) << ticket.output;
    EXPECT_TRUE(has(run("printticket read '" + file + "'"), " 1        5\n"));

    // The first is not well-formed XML. The second is, but its root has no namespace. Both must be
    // turned down as unreadable, not as wrong calls.
    for (const char* other : {"<unfinished", "<PrintTicket/>"}) {
        std::ofstream(file) << other;
        EXPECT_EQ(run("printticket read '" + file + "'").status, 1) << other;
    }
    EXPECT_TRUE(has(run("printticket capabilities"), "\n  <psf:ParameterDef name=\"psk:JobComment\">\n"));
}
