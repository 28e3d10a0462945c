// What the user has set reaches the printer. Each job is set and saved with this program's settings controller, and
// started by the driver's module, which has only the file.
#include <barrier>
#include <cstring>
#include <deque>
#include <thread>

#include "common/comment_blocks.h"
#include "config/store/printer_access.h"
#include "driver/fail_once.h"
#include "entry/installed_driver.h"
#include "host/job_editor.h"
#include "host/render_module.h"

using namespace platform;
using namespace std::chrono_literals;

namespace {

// The folder of the user operator. Named tickets are saved here as well as the log.
const std::string kTemp = "C:\\Users\\operator\\AppData\\Local\\Temp\\";
const std::string kLog = kTemp + "palLog.txt";

// One of the sample printers on a computer of its own, and the settings of a job for it.
struct Press : InstalledDriver {
    explicit Press(const Printer& sample = samplePrinter("QIR-900")) : InstalledDriver(sample) { initializePrinter(); }

    JobEditor edit() { return JobEditor(printer, settings); }
    JobTexts print(const WCHAR* name = u"Menu") { return RenderModule(*module, printer).print(settings, name, 1); }
    std::string ticket(const WCHAR* name = u"Menu") { return print(name).start; }

    // Asked from the driver after the base has loaded it, but before the constructor's body
    // initialises the printer. An editor works on this record, so what edit() changes in it is
    // what print() sends.
    DriverDevmode settings = defaultSettings();
};

Printer sample(std::string_view model, std::string name, std::string shareName = "") {
    Printer printer = samplePrinter(model);
    // A folder for each model keeps the files of several drivers on one machine apart.
    printer.folder += "\\" + std::string(model);
    printer.name = std::move(name);
    printer.shareName = std::move(shareName);
    return printer;
}

void chooseBooklets(JobEditor&& editor) {
    editor.set(Setting::copies, 50)
        .set(Setting::destination, Destination::bookmaker)
        .set(Setting::sides, Sides::booklet)
        .set(Setting::staple, Staple::saddle)
        .choose(Setting::frontCoverMedium, u"Cover")
        .set(Setting::frontCover, Cover::bothSides)
        .insertBefore(5, u"Tabs5")
        .saveForPrinter();
}

}  // namespace

TEST(PrintedJob, OfAPostScriptPrinterForWhichNothingWasSet) {
    Press press;
    const JobTexts job = press.print();
    EXPECT_EQ(job.start, blockOf({.build = "1.0.0", .collation = "collate", .title = "Menu", .user = "operator"}));
    EXPECT_EQ(job.sheets, std::vector<std::string>{""});
    EXPECT_EQ(job.end, "@PJL EOJ\r\n");

    // Saving the settings unchanged and turning Windows to German, 0x407, must leave the ticket as
    // it was: its words are for the printer.
    press.edit().saveForPrinter();
    press.machine.setLanguage(0x407);
    EXPECT_EQ(press.ticket(), job.start);
    EXPECT_TRUE(says(press.ticket(nullptr), "%%Title: (untitled)\r\n"));
}

TEST(PrintedJob, OfBookletsWithCoverAndTabsOnAPclPrinter) {
    Press press(samplePrinter("QIR-900-PCL"));
    chooseBooklets(press.edit());
    const JobTexts job = press.print();
    const std::initializer_list<std::string> comments = {
        "%%StartWTNComments",
        "%Driver Build: 1.0.0",
        "%QVXBody: (Letter) on",
        "%QVXPrintMethod: print",
        "%QVXOutputMedia:  bookmaker ",
        "%%Requirements:  numcopies(50)  staple(saddle)  fold(saddle)  duplex(on)  collate jog(none) ",
        "%QVXRequirements: numcopies(50)  staple(saddle)  fold(saddle)  duplex(longedge)  collate jog(none)  "
        "trim(off) ",
        "%QVXCovers: (Cover) front duplex",
        "%QVXInserts: (Tabs5) 4",
        "%QVXBooklet: 22",
        "%QVXRotation: 0",
        "%QVXError: on (Letter)",
        "%QVXActOn: ",
        "%%Title: (Menu)",
        "%%For: (operator)",
        "%%Emulation: pcl5",
        "%%Routing: ()",
        "%%DocumentPrinterRequired: () (QT4705)",
        "%%DocumentMedia: (Letter) 612 792 75 (white) (plain) ",
        "%%+  (Cover) 612 792 200 (white) (card) ",
        "%%+  (Tabs5) 648 792 163 (white) (tab) ",
        "%QVXMedia: (Letter) sides(2) ",
        "%%+ (Cover) sides(2)  unpunchable ",
        "%%+ (Tabs5) sides(1)  precollated  unpunchable ",
        "%QVXEngineGRET: off ",
        "%QVXSpool: on ",
        "%QVXReqPunch: 0",
        "%QVXReqReorderSheets: facedown",
        "%%EndWTNComments",
        "%%EndComments",
    };
    // Only the first two lines are commands to the printer. Each line of the ticket follows behind
    // @PJL COMMENT, since a PCL job has no PostScript comments to hold it.
    EXPECT_EQ(job.start,
              block({"@PJL SET RESOLUTION=600", "@PJL SET EDGETOEDGE=OFF"}) + block(comments, "@PJL COMMENT "));
    EXPECT_EQ(job.copies, "");
    EXPECT_EQ(job.end, "@PJL EOJ\r\n");
}

TEST(PrintedJob, OfARasterPrinterHasParametersInPlaceOfATicket) {
    Press press(samplePrinter("QIR-900-Raster"));
    press.settings.priv.sBrightness = 15;
    JobTexts job = press.print();
    EXPECT_EQ(job.sheets, std::vector{job.start});
    EXPECT_EQ(job.end, job.start);
    // The parameters are divided by null characters, which are made visible here. This comes after
    // the comparisons above, as it changes job.start.
    std::ranges::replace(job.start, '\0', '|');
    EXPECT_EQ(job.start,
              "modelName=QIR-900-Raster|color=cmyk|text=k|photo=0|chart=0|white=0|cmm=TRUE|dpi.x=600|dpi.y=600|"
              "contrast=0|brightness=15|out=0|duplexBackRotate=1|duplexManual=0|offset=0|toner=0");

    // As an application asks for it, which knows nothing of the printer's options.
    press.settings.pub.dmColor = DMCOLOR_MONOCHROME;
    std::strcpy(press.settings.priv.extension.cGenericFeature[0], "4711");
    job = press.print();
    EXPECT_TRUE(says(job.start, "color=k"));
    EXPECT_TRUE(says(job.start, "account=4711"));
}

TEST(PrintedJob, KeepsMediumSidesShiftAndPunchOfTheSamePages) {
    Press press;
    {
        JobEditor editor = press.edit();
        editor.set(Setting::punch, 3).useMedium({1, 1}, u"Bond");
        // Page 1 gets its own punch of 0 in the range that Bond has made, which gives punch(none)
        // there, while the job keeps its punch of 3.
        UiSetPageRangeItem(UiFindPageRangeWithItem({1, 1}, PageFeature::medium), PageFeature::punch, 0);
        // The shift is mirrored on the back: 18 becomes frontX(18.00) and backX(-18.00), while -9
        // stays the same for both sides.
        editor.useSides({3, 4}, Sides::longEdge).useMedium({3, 4}, u"Blue").shift({3, 4}, 18, -9);
        // A range to page 99999 is printed as one to the last page.
        editor.useMedium({7, 99999}, u"Pink").saveForPrinter();
    }
    const std::string ticket = press.ticket();
    EXPECT_TRUE(says(ticket, block({
                                 "%QVXSlip: (Bond)  punch(none) simplex 1",
                                 "%%+  (Blue) duplex 3..4",
                                 "%%+  (Pink) simplex 7..lastpage",
                                 "%QVXPePlex:  duplex(longedge) 3  simplex 5 ",
                                 "%QVXPeShift:  frontX(18.00) frontY(-9.00) backX(-18.00) backY(-9.00)  3..4",
                             })));
    EXPECT_TRUE(says(ticket, "%QVXReqPunch: 3\r\n"));
}

TEST(PrintedJob, HasTheApplicationsCopiesUnlessTheyStandForMore) {
    Press press;
    // A SHORT can't hold 40000 copies, so the application's 32766 stands for the saved number if
    // that is larger. With 1 saved, 32766 is meant as it is, and a plain 3 wins over whatever was
    // saved.
    const struct {
        DWORD saved;
        SHORT asked;
        const char* printed;
    } rows[] = {{1, 3, "numcopies(3)"},
                {5, 3, "numcopies(3)"},
                {40000, 3, "numcopies(3)"},
                {40000, 32766, "numcopies(40000)"},
                {1, 32766, "numcopies(32766)"}};
    for (const auto& row : rows) {
        press.edit().set(Setting::copies, row.saved).saveAsTicket(u"ticket");
        // Comes after the save, so that the record has the application's number whatever the
        // editor has put there.
        press.settings.pub.dmCopies = row.asked;
        EXPECT_TRUE(says(press.ticket(), row.printed));
    }
}

TEST(PrintedJob, NamesItsMediumOnlyWhileNoTrayIsChosen) {
    Press press;
    press.settings.pub.dmDefaultSource = 258;  // what was saved counts
    EXPECT_TRUE(says(press.ticket(), "%%DocumentMedia: (Letter)"));
    // Once a tray is saved, the tray decides on the paper and the ticket no longer names the
    // medium.
    press.edit().set(Setting::paperSource, 257).saveForPrinter();
    EXPECT_FALSE(says(press.ticket(), "%%DocumentMedia: (Letter)"));
}

TEST(PrintedJob, OfAPclPrinterGoesFromEdgeToEdgeWhenItsSettingsSaySo) {
    Press press(samplePrinter("QIR-900-PCL"));
    EXPECT_TRUE(says(press.ticket(), "@PJL SET EDGETOEDGE=OFF\r\n"));
    // Set in the record only and not saved, and yet it counts.
    press.settings.priv.sMargins = MarginMode::edgeToEdge;
    EXPECT_TRUE(says(press.ticket(), "@PJL SET EDGETOEDGE=ON\r\n"));
}

TEST(PrintedJob, FindsTheSettingsOfAPrinterOfAnyName) {
    // Among them are names that cannot serve as file names as they stand: with slash, colon and
    // question mark, of dots only, or very long. Settings saved under them must be found again by
    // the module.
    const std::pair<std::string, std::string> rows[] = {
        {"Press", ""},
        {"Press", "Hall 2"},
        {"The new press on the second floor next to the folding machine for proofs only", ""},
        {"A3/A4: which?", ""},
        {"Press", "..."},
    };
    for (const auto& [name, shareName] : rows) {
        Press press(sample("QIR-900", name, shareName));
        press.edit().useMedium({2, 2}, u"Blue").saveForPrinter();
        EXPECT_TRUE(says(press.ticket(), "(Blue) 612 792 75 (blue)")) << name << shareName;
    }
}

TEST(PrintedJob, OfASharedPrinterHasTheSettingsThatAnyOfItsUsersSavedLast) {
    Press press(sample("QIR-900", "Press", "Hall 2"));
    press.edit().set(Setting::punch, 3).saveForPrinter();
    // The other user's punch of 4 replaces the 3, and the first user prints with it.
    press.machine.setUser("mia");
    press.edit().set(Setting::punch, 4).useMedium({2, 2}, u"Blue").saveForPrinter();
    press.machine.setUser("operator");
    EXPECT_TRUE(says(press.ticket(), "%QVXReqPunch: 4"));
    EXPECT_TRUE(says(press.ticket(), "(Blue)"));
}

TEST(PrintedJob, HasItsSavedTicketDaysLaterAndAfterOtherJobsAndSheets) {
    Press press;
    const auto morning = std::chrono::sys_days(std::chrono::year(2024) / 3 / 14) + 9h + 5min;
    press.machine.setClock(morning);
    // Copied before the save, so it names no ticket.
    DriverDevmode other = press.settings;
    press.edit().set(Setting::punch, 3).saveAsTicket(u"zuticket_3_14_9_5_412_2280");
    press.machine.setClock(morning + 6 * 24h);
    {
        const JobEditor sheet = press.edit();
        // The six-day-old ticket must outlast both a new sheet and this purge.
        UiPurgeStaleTicketFiles(60);
    }

    const RenderModule renderer(*press.module, press.printer);
    EXPECT_TRUE(says(renderer.print(other, u"Without a ticket").start, "%QVXReqPunch: 0"));
    // With a lost ticket the job gets the printer's settings, where the punch of 3 was not saved.
    SetFieldText(other.priv.extension.zuTicketLocation, u"zuticket_gone");
    EXPECT_TRUE(says(renderer.print(other, u"With a lost ticket").start, "%QVXReqPunch: 0"));
    EXPECT_TRUE(says(press.ticket(), "%QVXReqPunch: 3"));
}

TEST(PrintedJob, TakesNothingFromThePrintersSettingsWhenItHasATicket) {
    Press press;
    const std::string plain = press.ticket();
    press.edit().saveAsTicket(u"ticket");
    // The booklets are saved with a record of their own, so that press.settings still names the
    // ticket when the printer's settings change.
    DriverDevmode other = press.settings;
    chooseBooklets(JobEditor(press.printer, other));
    EXPECT_EQ(press.ticket(), plain);
}

TEST(PrintedJob, HasThePrintersSettingsWhenItsTicketIsGoneOrLiesElsewhere) {
    Press press;
    press.edit().set(Setting::punch, 3).saveAsTicket(u"ticket");
    // A readable ticket outside the folder of tickets. If a name below led to it, the job would
    // differ from the printer's settings.
    press.machine.write("C:\\secret", press.machine.read(kTemp + "ticket"));
    // Blue paper and a shift, which the ticket lacks, set the printer's settings apart from it.
    press.edit().useMedium({2, 2}, u"Blue").shift({2, 2}, 18, 0).saveForPrinter();
    SetFieldText(press.settings.priv.extension.zuTicketLocation, u"");
    const std::string ofPrinter = press.ticket();
    for (const WCHAR* name : {u"A job comment?", u"zuticket_gone", u"..", u"..\\..\\..\\..\\..\\secret",
                              u"../../../../../secret", u"C:\\secret", u"C:secret"}) {
        SetFieldText(press.settings.priv.extension.zuTicketLocation, name);
        EXPECT_EQ(press.ticket(), ofPrinter) << utf8(name);
    }
    const std::string log = press.machine.read(kLog);
    EXPECT_TRUE(says(log, "gone or cannot be read: " + kTemp + "zuticket_gone"));
    EXPECT_FALSE(says(log, "A job comment?"));
}

TEST(PrintedJob, HasItsTicketUnlessTheLogSaysWhyNot) {
    Press press;
    press.edit().set(Setting::punch, 3).saveAsTicket(u"zuticket_3_14_9_5_412_2280");
    const std::string whole = press.ticket();
    bool hasFailed = true;
    // Each round lets one more GetPrinterW succeed before one fails: the first call in round 0,
    // the second in round 1. The loop ends after a round in which no call was left to fail, and
    // starts because hasFailed is true at first.
    for (int successes = 0; std::exchange(hasFailed, false); ++successes) {
        press.machine.write(kLog, "");
        failOnce("GetPrinterW", successes, hasFailed);
        const std::string job = press.ticket();
        press.machine.failNothing();
        EXPECT_TRUE(job == whole || job.empty()) << successes;
        // A whole ticket and an empty log go together; a missing one must have left a line.
        EXPECT_EQ(job == whole, press.machine.read(kLog).empty()) << successes;
    }
}

TEST(PrintedJob, WhoseSettingsCannotBeReadHasTheirFileNamedInTheLog) {
    Press press;
    press.edit().set(Setting::punch, 3).saveForPrinter();
    const std::string ofPrinter = utf8(PrinterSettingsFilePath(*UiMakePrinterFolders(press.printer), false).own);
    const std::string driverIni = utf8(FindDriverIni(press.printer));
    // Prints with the failure that was set before, lifts it and looks for the file's name in a log
    // that was emptied first.
    const auto expectNamed = [&](const std::string& file) {
        press.machine.write(kLog, "");
        press.ticket();
        press.machine.failNothing();
        EXPECT_TRUE(says(press.machine.read(kLog), file));
    };
    for (const std::string& file : {ofPrinter, driverIni})
        for (const DWORD error : {ERROR_ACCESS_DENIED, ERROR_SHARING_VIOLATION, ERROR_BAD_NETPATH}) {
            SCOPED_TRACE(file + ", error " + std::to_string(error));
            press.machine.fail("CreateFileW", error, file);
            expectNamed(file);
        }
    press.machine.write(ofPrinter, "no settings");
    expectNamed(ofPrinter);

    press.edit().saveAsTicket(u"zuticket_3_14_9_5_412_2280");
    bool hasFailed = false;
    // Lets the first opening of the ticket succeed and the second fail. hasFailed then proves that
    // there was a second.
    failOnce("CreateFileW", 1, hasFailed, u"zuticket");
    expectNamed("zuticket_3_14_9_5_412_2280");
    EXPECT_TRUE(hasFailed);

    // Last, as the file is gone for good.
    DeleteFileW(wide(driverIni).c_str());
    expectNamed(driverIni);
}

TEST(PrintedJob, HasNoLineThatItsNameHasStarted) {
    for (const char* model : {"QIR-900", "QIR-900-PCL"}) {
        Press press(samplePrinter(model));
        // Carriage return, line feed and escape each become a space. Otherwise the second line of
        // the name would be a PJL command of its own.
        EXPECT_TRUE(says(press.ticket(u"a\r\n@PJL RESET\n\x1B%-1"), "%%Title: (a  @PJL RESET  %-1)\r\n"));
        // A name beyond Latin characters is marked utf8: and written in that encoding.
        EXPECT_TRUE(says(press.ticket(u"\u4E2D\n"), "%%Title: (utf8:\xE4\xB8\xAD )\r\n"));
        EXPECT_TRUE(says(press.ticket(std::u16string(5000, 'x').c_str()), "(" + std::string(62, 'x') + ")\r\n"));
    }
}

TEST(PrintedJob, HasAWholeTicketWhateverItsSettingsFileHolds) {
    Press press;
    chooseBooklets(press.edit());
    const std::string path = utf8(PrinterSettingsFilePath(*UiMakePrinterFolders(press.printer), false).own);
    const std::string whole = press.machine.read(path);
    // Empty, foreign, cut in half or filled with 3000 equal bytes: the ticket must still reach its
    // last line.
    for (const std::string& content : {std::string(), std::string("no settings"), whole.substr(0, whole.size() / 2),
                                       "WN648" + std::string(3000, '9'), "WN648" + std::string(3000, '\xFF')}) {
        press.machine.write(path, content);
        EXPECT_TRUE(says(press.ticket(), "%%EndWTNComments")) << content.size();
    }
}

TEST(PrintedJob, WhoseTicketIsTooLongHasNoneAndTheLogSaysWhy) {
    Press press;
    {
        JobEditor editor = press.edit();
        UiSetCustomInsertion(InsertionKind::file, InsertionPlace::start, "", u"C:\\insertion");
        editor.saveForPrinter();
    }
    constexpr size_t kLongest = 71999;
    // The file doesn't exist yet, so this ticket is without it. What is left to 71999, less the
    // line end that follows the insertion, is the longest file that fits.
    const size_t room = kLongest - press.ticket().size() - std::strlen("\r\n");
    EXPECT_TRUE(says(press.machine.read(kLog), "The file to be inserted cannot be read: C:\\insertion"));
    press.machine.write("C:\\insertion", std::string(room, '%'));
    EXPECT_EQ(press.ticket().size(), kLongest);
    EXPECT_FALSE(says(press.machine.read(kLog), "without its ticket"));

    // One character more would give 72000, and the whole ticket is left out, not cut.
    press.machine.write("C:\\insertion", std::string(room + 1, '%'));
    EXPECT_EQ(press.ticket().size(), 0u);
    EXPECT_TRUE(says(press.machine.read(kLog), "Failed to write the job ticket; err: 62"));
    EXPECT_TRUE(says(press.machine.read(kLog), "A job for QIR-900 is printed without its ticket"));
}

// Its settings were saved before the sheet refused them.
TEST(PrintedJob, WithTooManyImageShiftsKeepsItsTicketAndTheLogSaysSo) {
    Press press;
    {
        JobEditor editor = press.edit();
        // Every second page gets other paper, which makes 450 ranges, and the shift below covers
        // all 900 pages.
        for (LONG page = 2; page <= 900; page += 2)
            editor.useMedium({page, page}, u"Tabloid");
        UiSetShiftRange({1, 900}, {.offsets{18, 36, 18, 36}});
        editor.saveForPrinter();
    }
    // The ticket is printed all the same, and the log tells what had no room.
    EXPECT_TRUE(says(press.ticket(), "  1..900"));
    EXPECT_TRUE(says(press.machine.read(kLog), "no room for all chapters, image shifts or sides of a job for QIR-900"));
}

TEST(PrintedJob, IsNotSpoiltByAnotherPrinterThatIsNotInstalledProperly) {
    Press press;
    press.edit().set(Setting::copies, 7).useMedium({2, 2}, u"Blue").saveForPrinter();
    const std::string expected = press.ticket();
    for (const std::string lost : {"QIR-900-PCL.INI", "Media.pcf"}) {
        Printer broken = sample("QIR-900-PCL", "Without " + lost);
        broken.driver = broken.name;
        // Folders that end in 15 and 9, the lengths of the two names, so that the second
        // installation has its files apart from the first.
        broken.folder += std::to_string(lost.size());
        std::erase_if(broken.files, [&](const DriverFile& file) { return file.name == lost; });
        press.machine.install(broken);
        press.initializePrinter(wide(broken.name));
        const PrinterHandle printer = OpenPrinterByName(wide(broken.name));
        const JobTexts job = RenderModule(*press.module, printer.get()).print({}, u"Menu");
        // Without the INI file there is no ticket; without Media.pcf there still is one.
        EXPECT_EQ(job.start.empty(), lost.ends_with(".INI"));
        // The same module serves both printers, and nothing of the broken one may show in the
        // other's ticket.
        EXPECT_EQ(press.ticket(), expected) << lost;
    }
    EXPECT_TRUE(says(press.machine.read(kLog), "INI file was not found"));
}

TEST(JobsAtOnce, OfEightPrintersEachGetTheirOwnText) {
    Press press;
    struct Queue {
        PrinterHandle printer;
        DriverDevmode settings;
        std::u16string name;
        std::string alone = {};
    };
    std::deque<Queue> queues;
    for (DWORD number = 2; number < 10; ++number) {
        const std::string name = "Press " + std::to_string(number);
        // The numbers 2 to 9 give four PostScript, two PCL and two raster presses; 3, 6 and 9 are
        // shared.
        const char* const models[] = {"QIR-900", "QIR-900-PCL", "QIR-900", "QIR-900-Raster"};
        press.machine.install(sample(models[number % 4], name, number % 3 ? "" : "Share of " + name));
        press.initializePrinter(wide(name));
        Queue& queue = queues.emplace_back(Queue{OpenPrinterByName(wide(name)), DriverDevmode(), wide(name)});
        // Blue stands on a different page for each printer, so a ticket that got mixed up would
        // show.
        const auto page = static_cast<LONG>(number);
        JobEditor(queue.printer.get(), queue.settings).useMedium({page, page}, u"Blue").saveForPrinter();
        queue.alone = RenderModule(*press.module, queue.printer.get()).print({}, queue.name.c_str()).start;
        EXPECT_TRUE(
            says(queue.alone, number % 4 == 3 ? "dpi.x" : "%QVXSlip: (Blue) simplex " + std::to_string(number)));
    }

    // Must equal the number of queues: each thread waits here before each of its four jobs until
    // all eight have come.
    std::barrier together(8);
    // Declared after the queues and the barrier, so that it is destroyed first and joins the
    // threads while they still exist.
    std::vector<std::jthread> threads;
    for (const Queue& queue : queues)
        threads.emplace_back([&] {
            const RenderModule renderer(*press.module, queue.printer.get());
            for (int job = 0; job < 4; ++job) {
                together.arrive_and_wait();
                EXPECT_EQ(renderer.print({}, queue.name.c_str(), 2).start, queue.alone);
            }
        });
}

TEST(JobsAtOnce, OfANewPrinterAllFindItsCatalogueWhole) {
    Press press(sample("QIR-900", "Press", "Hall 2"));
    std::string tickets[8];
    std::barrier together(8);
    std::vector<std::jthread> threads;
    for (std::string& ticket : tickets)
        threads.emplace_back([&] {
            // All ask at once for a printer's first job, when nothing has yet been printed or
            // saved.
            together.arrive_and_wait();
            ticket = press.ticket();
        });
    // Joins the threads; before this their tickets must not be read.
    threads.clear();
    const std::string alone = press.ticket();
    for (const std::string& ticket : tickets)
        EXPECT_EQ(ticket, alone);
}
