/*
 * Checks what the driver does when Windows tells it that a printer is installed, connected,
 * updated or deleted, and when a newer driver takes over. The tests set up a simulated machine,
 * send an event or call UpgradePrinter, and read back printer data, forms, settings files and the
 * stored default DEVMODE. The FailedRead tests do such work while calls fail, and expect what was
 * stored to stay as it was. The helper tell() addresses "Press 7", so a test that uses it with a
 * printer needs one of this name.
 */
#include "driver/install/printer_events.h"

#include <gtest/gtest.h>
#include <winddiui.h>
#include <regex>
#include <tuple>

#include "common/papers.h"
#include "config/config_options.h"
#include "config/config_papers.h"
#include "config/config_watermarks.h"
#include "config/press.h"
#include "config/settings_lists.h"
#include "config/store/settings_path.h"
#include "driver/devmode/devmode_validate.h"
#include "driver/devmode/stored_default.h"
#include "driver/fail_once.h"
#include "driver/settings_printer.h"

using namespace platform;

namespace {

constexpr char kDriverFolder[] = "C:\\Windows\\System32\\spool\\drivers\\x64\\3\\";

// The driver INI of a hospital's press.
constexpr char kHospital[] = R"([PrinterDriver]
Models=CFG.XML,OTHER.XML
FontLst=FONTS.FLX
Site=Hall 2
Empty=
[CustomSizes]
NumCustomSizes=2
CustomName0=X-ray
CustomWidth0=21005
CustomLength0=29705
CustomMetric0=1
CustomName1=Badge
CustomWidth1=5400
CustomLength1=8600
CustomMetric1=1
[Watermarks]
NumWatermarks=1
WMString0=Patient copy
WMCharSet0=0
WMFace0=Arial
WMAngle0=450
WMBold0=0
WMItalic0=0
WMSize0=72
WMColor0=00C0C0C0
WMOutline0=0
)";

constexpr char kTexts[] =
    "<u:UserInterfaceStrings><u:DefaultLocale><u:DefaultLocaleElement StringID='SLIP' LocalizedString='Slip'/>"
    "</u:DefaultLocale></u:UserInterfaceStrings>";

// A4 has a name for the printer in PageSize, while the slip has only a text to show, by way of the
// string table. The margins of 5.0 mm come back as 5000 in the forms.
FeatureMarkup papersOfTheHospital() {
    const std::string margins = " HardwareMargins='margins_left-5.0_top-5.0_right-5.0_bottom-5.0mm'";
    return {"u:MediaSize",
            "ID='MediaSize' DefaultSetting='A4'",
            {{"A4", "ClassifyingID='iso_a4_210x297mm'" + margins, "<u:Parameter ID='PageSize' Value='A4'/>"},
             {"Slip", "ClassifyingID='press_slip_100x200mm' StringID='SLIP'" + margins},
             {"Custom", "ClassifyingID='custom'" + margins}}};
}

// The report travels as the event's LPARAM. Only tests of PRINTER_EVENT_CONFIGURATION_UPDATE pass
// one; for the other events it is null.
bool tell(INT event, const WCHAR* report = nullptr) {
    return HandlePrinterEvent(TEXT("Press 7"), event, reinterpret_cast<LPARAM>(report));
}

// Size and printable area, in 0.001 mm.
std::string form(HANDLE printer, std::u16string_view name) {
    // EnumFormsW puts an array of structures at the front of the block and the names they point to
    // further behind, so the block has to live as long as the names are compared.
    std::vector<BYTE> block(65536);
    DWORD size, count;
    EnumFormsW(printer, 1, block.data(), static_cast<DWORD>(block.size()), &size, &count);
    for (const auto* form = reinterpret_cast<FORM_INFO_1W*>(block.data()); count--; ++form) {
        if (form->pName != name) continue;
        // The owner is part of the text, because a form that the user has made must not give way
        // to one of the driver's under the same name.
        std::string text = form->Flags == FORM_PRINTER ? "printer's:" : "user's:";
        const RECTL& area = form->ImageableArea;
        for (LONG number : {form->Size.cx, form->Size.cy, area.left, area.top, area.right, area.bottom})
            text += " " + std::to_string(number);
        return text;
    }
    return "none";
}

const std::vector<const char*> kReadingCalls = {
    "GetPrinterDataW",        "RegOpenKeyExW", "RegQueryValueExW",   "GetPrinterW",
    "GetPrinterDriverW",      "EnumFormsW",    "GetFileAttributesW", "GetPrivateProfileSectionW",
    "GetEnvironmentVariableW"};

// Does the work again and again, and each time another of the calls by which the driver reads fails, once.
void withEachReadFailing(const std::function<void()>& work, const std::function<void()>& check,
                         const std::vector<const char*>& calls = kReadingCalls) {
    for (const char* call : calls) {
        // True at first so that the loop starts; from then on it tells whether the planned fault
        // was reached.
        bool hasFailed = true;
        // If the work makes a call three times, rounds 0, 1 and 2 each fail another of them. In
        // round 3 the fault is not reached, hasFailed stays false and the loop ends. A failed
        // expectation ends it too, and keeps the remaining calls from being tried.
        for (int before = 0; std::exchange(hasFailed, false) && !testing::Test::HasFailure(); ++before) {
            SCOPED_TRACE(call + (" after " + std::to_string(before)));
            failOnce(call, before, hasFailed);
            work();
            // Without this, check() could itself run into a fault that is still planned, and a
            // leftover plan would go on referring to the hasFailed of this call.
            forgetFaults();
            check();
        }
    }
}

// A small press whose user and administrator have changed everything that they can.
struct UsedPress : Press {
    static constexpr char kUserKey[] = "HKCU\\Software\\Press";
    std::string file;

    // The order matters: initializing takes over the sizes and watermarks of the INI, and only
    // then is there an entry 0 to rename, since at(0) throws on an empty list. The INI says
    // Disk=0, so the disk installed here is a difference that a return to the built-in values
    // would lose.
    explicit UsedPress(bool perUser)
        : Press({}, pressDescription(), {{"PRESS.INI", kHospital + std::string("[InstallableOptions]\nDisk=0\n")}}) {
        // Written before the first event, so that the initialization and all changes below already
        // find the user's key named in the printer's shared data.
        if (perUser) PrinterDataWriteShared(printer.get(), TEXT("UVM"), TEXT("Software\\Press"));
        tell(PRINTER_EVENT_INITIALIZE);
        const OwnedConfiguration configuration = configure(ConfigModeSheets);
        ConfigInstallHardDisk(*configuration);
        // Flips between options 0 and 1, so that the memory differs from the preselected one,
        // whichever that is.
        ConfigSelectRamOption(*configuration, 1 - ConfigGetSelectedRamOption(*configuration));
        ConfigSaveInstallableOptions(*configuration, false);
        SetFieldText(configuration->userSizes.at(0).name, TEXT("Mine"));
        EXPECT_TRUE(ConfigSaveCustomSizes(*configuration));
        SetFieldText(configuration->watermarks.at(0).WMString, TEXT("Mine"));
        EXPECT_TRUE(ConfigStoreWatermarks(*configuration, configuration->watermarks));
        file = utf8(SettingsGetFilePath(printer.get()));
    }

    // Looks at the printer's data and at the user's key, so that a value is seen in either place,
    // and one that moves from one to the other counts as a change.
    std::string stored(std::initializer_list<const char*> values) const {
        std::string all = machine.read(file);
        for (const char* name : values)
            all += data(name) + "\n" + machine.registry(kUserKey, name) + "\n";
        return all;
    }
};

void expectUpdatesToLoseNothing(const UsedPress& press) {
    const auto work = [] {
        tell(PRINTER_EVENT_CONFIGURATION_UPDATE, TEXT(""));
        UpgradePrinter(TEXT("Press 7"));
    };
    const auto stored = [&] { return press.stored({"InstallableOptions", "Memory", "PaperSizes"}); };
    // Runs the updates once without faults, so that the state to compare with is one that they
    // have already settled.
    work();
    // Makes sure that there is something to lose: two states without the disk would be equal as
    // well.
    ASSERT_NE(press.data("InstallableOptions").find("Disk=1"), std::string::npos);
    const std::string before = stored();
    tell(PRINTER_EVENT_INITIALIZE);
    EXPECT_EQ(stored(), before);
    withEachReadFailing(work, [&] { EXPECT_EQ(stored(), before); });
}

}  // namespace

TEST(PrinterEvents, ANewPrinterIsMadeReadyForAllUsers) {
    SettingsPrinter press({.features = {papersOfTheHospital()}, .ini = kHospital, .sections = kTexts});
    // The user has a form with the name of one of the INI's sizes. It has to keep its 60 x 90 mm,
    // although the printer data lists the INI's badge with 54 x 86 mm.
    addForm(press.handle.get(), TEXT("Badge"), 60000, 90000);
    ASSERT_TRUE(tell(PRINTER_EVENT_INITIALIZE));

    // PaperSizes holds 16-bit numbers, low byte first, with the sizes in tenths of a millimetre.
    // The X-ray's width of 21005 hundredths gives 2101 when rounded (35 08) and 2100 when cut (34
    // 08). PaperNames has A4 alone, as the slip has no PageSize: the paper number 9, the text and
    // a NUL.
    const std::pair<const char*, const char*> values[] = {
        {"cfgConfig", "CFG.XML"},
        {"Zqm", ""},
        {"FontLst", "FONTS.FLX"},
        {"Site", "Hall 2"},
        {"Models", ""},
        {"RenderLib", ""},
        {"PaperNames", "09 00 41 34 00"},
        // The slip; then the custom sizes, rounded, and once more as they were taken over from the driver INI, cut.
        {"PaperSizes", "ff 01 e8 03 d0 07 c0 01 35 08 9b 0b c1 01 1c 02 5c 03 c0 01 34 08 9a 0b c1 01 1c 02 5c 03"},
        {"StdPapers", ""},
        {"ColorData", "00"},
        {"XPS.", ""},
        {".RAST", ""},
        {"PDFName", ""},
        {"BasePdfSize", ""},
    };
    for (const auto& [name, value] : values)
        EXPECT_EQ(press.machine.printerData("Press 7", name), value) << name;
    EXPECT_TRUE(press.machine.printerData("Press 7", "MediaTypes").starts_with("50 6c 61 69 6e 00 48 65 61 76 79 00"));

    EXPECT_EQ(form(press.handle.get(), u"Slip"), "printer's: 100000 200000 5000 5000 95000 195000");
    EXPECT_EQ(form(press.handle.get(), u"X-ray"), "printer's: 210050 297050 5000 5000 205050 292050");
    EXPECT_EQ(form(press.handle.get(), u"Badge"), "user's: 60000 90000 0 0 60000 90000");

    const WideText settings = SettingsGetFilePath(press.handle.get());
    const std::string file = press.machine.read(utf8(settings));
    for (const char* line : {"SettingsName=Default settings\r\ncfgConfig=CFG.XML\r\n", "\r\nCustomName0=X-ray\r\n",
                             "\r\nWMString0=Patient copy\r\n", "\r\nPagesPerSheet=1\r\n"})
        EXPECT_NE(file.find(line), file.npos) << line;

    // What users have changed since stays when the printer is installed again.
    constexpr char kChanged[] = "[SettingsInfo]\r\nSettingsName=Mine\r\n";
    // This short text replaces the whole file, so any default that the second initialization wrote
    // again would show as an extra line.
    press.machine.write(utf8(settings), kChanged);
    ASSERT_TRUE(tell(PRINTER_EVENT_INITIALIZE));
    EXPECT_EQ(press.machine.read(utf8(settings)), kChanged);
    // The one handle is the fixture's; a higher count would mean that an event has not closed its
    // printer.
    EXPECT_EQ(press.machine.openPrinters(), 1) << "beside the test's own";
}

TEST(PrinterEvents, ARasterPrinterGetsItsOwnPrintProcessorAndFiles) {
    // The INI names no font list, render module or print processor. They are found among the
    // driver's files, and their names are stored in capitals. TIFF.DLL comes from the INI line
    // whose key is the name of the model file.
    SettingsPrinter press({.language = "image/tiff",
                           .ini = "[PrinterDriver]\nModels=CFG.XML\nCFG.XML=TIFF.DLL\n",
                           .files = {{"qirprint.dll", ""}, {"pressrlib.dll", ""}, {"press.flx", ""}}});
    // The spooler loads print processors from this folder, not from that of the driver.
    press.machine.write("C:\\Windows\\System32\\spool\\prtprocs\\x64\\qirprint.dll", "");
    ASSERT_TRUE(tell(PRINTER_EVENT_INITIALIZE));
    const std::pair<const char*, const char*> values[] = {
        {"Zqm", "TIFF.DLL"}, {"RenderLib", "PRESSRLIB.DLL"}, {"FontLst", "PRESS.FLX"}, {".RAST", "1"}, {"XPS.", ""}};
    for (const auto& [name, value] : values)
        EXPECT_EQ(press.machine.printerData("Press 7", name), value) << name;
    EXPECT_EQ(utf8(GetPrinterInfo2(press.handle.get())->pPrintProcessor), "QIRPRINT");
}

// With the "advanced printing features" the spooler's service renders the jobs, far from the user's files.
TEST(PrinterEvents, OnlyANewPrinterLosesTheAdvancedPrintingFeatures) {
    for (const char* model : {"QIR-900", "QIR-900-PCL", "QIR-900-Raster", "QIR-900-XPS"}) {
        SCOPED_TRACE(model);
        Machine machine;
        machine.install(samplePrinter(model));
        const PrinterHandle printer = OpenPrinterByName(wide(model));
        const auto initialize = [&] {
            HandlePrinterEvent(wide(model), PRINTER_EVENT_INITIALIZE, 0);
            return GetPrinterInfo2(printer.get());
        };
        const bool needsUsersFiles = model == std::string("QIR-900") || model == std::string("QIR-900-PCL");
        const auto information = initialize();
        // PRINTER_ATTRIBUTE_RAW_ONLY is the switch turned round: when it is set, the features are
        // off. The first two models lose them, and the raster and XPS models keep them.
        EXPECT_EQ((information->Attributes & PRINTER_ATTRIBUTE_RAW_ONLY) != 0, needsUsersFiles);

        information->Attributes = PRINTER_ATTRIBUTE_LOCAL;  // an administrator wants them back
        ASSERT_TRUE(SetPrinterInfo2(printer.get(), *information));
        // A value that cannot be read must not pass for one that is missing, as on a new printer;
        // otherwise a moment's failure would undo the administrator's choice.
        machine.fail("GetPrinterDataW", ERROR_ACCESS_DENIED, "Margin");
        EXPECT_EQ(initialize()->Attributes, PRINTER_ATTRIBUTE_LOCAL);
        machine.failNothing();
        EXPECT_EQ(initialize()->Attributes, PRINTER_ATTRIBUTE_LOCAL);
    }
}

TEST(PrinterEvents, ANewPrinterLosesThemAlsoWhenTheSpoolerDoesNotAnswerOnce) {
    Machine machine;
    for (const char* call : {"GetPrinterW", "SetPrinterW"}) {
        bool hasFailed = true;
        for (int successes = 0; std::exchange(hasFailed, false); ++successes) {
            // Each round installs a printer of its own, named after the call and the round,
            // because a printer is new only once.
            const std::string name = call + std::to_string(successes);
            Printer model = samplePrinter("QIR-900");
            model.name = name;
            machine.install(model);
            const PrinterHandle printer = OpenPrinterByName(wide(name));
            // Planned after the printer is installed and opened, so that the successes count the
            // calls that the event makes.
            failOnce(call, successes, hasFailed);
            HandlePrinterEvent(wide(name), PRINTER_EVENT_INITIALIZE, 0);
            forgetFaults();
            // The first event may have given up at the fault. The second has to finish the work,
            // and so must still take the printer for a new one.
            HandlePrinterEvent(wide(name), PRINTER_EVENT_INITIALIZE, 0);
            const auto information = GetPrinterInfo2(printer.get());
            EXPECT_TRUE(information->Attributes & PRINTER_ATTRIBUTE_RAW_ONLY) << name;

            information->Attributes = PRINTER_ATTRIBUTE_LOCAL;
            ASSERT_TRUE(SetPrinterInfo2(printer.get(), *information));
            // By now the printer is no longer new, and a third event has to leave the attributes
            // as the administrator has set them.
            HandlePrinterEvent(wide(name), PRINTER_EVENT_INITIALIZE, 0);
            EXPECT_EQ(GetPrinterInfo2(printer.get())->Attributes, PRINTER_ATTRIBUTE_LOCAL) << name;
        }
    }
}

// A raster driver's print processor takes no jobs that programs have rendered.
TEST(PrinterEvents, TheAdvancedPrintingFeaturesFollowTheDriver) {
    Machine machine;
    Printer model = samplePrinter("QIR-900-Raster");
    // Both drivers are on one machine, so a folder of its own keeps the files of the raster driver
    // apart from those of the other.
    model.folder += "\\Raster";
    machine.install(model).install(samplePrinter("QIR-900"));
    const PrinterHandle printer = OpenPrinterByName(TEXT("QIR-900"));
    // The first round leaves the driver as installed. Then the same printer changes to raster,
    // back, and to raster again, and the attribute has to be cleared, set and cleared with it,
    // although the printer is not new any more.
    for (const WCHAR* driver : {TEXT("QIR-900"), TEXT("QIR-900-Raster"), TEXT("QIR-900"), TEXT("QIR-900-Raster")}) {
        const auto information = GetPrinterInfo2(printer.get());
        information->pDriverName = const_cast<LPWSTR>(driver);
        ASSERT_TRUE(SetPrinterInfo2(printer.get(), *information));
        HandlePrinterEvent(TEXT("QIR-900"), PRINTER_EVENT_INITIALIZE, 0);
        // Comparing with a WideView goes by the text; two pointers to equal literals need not be
        // equal.
        EXPECT_EQ((GetPrinterInfo2(printer.get())->Attributes & PRINTER_ATTRIBUTE_RAW_ONLY) != 0,
                  driver == WideView(TEXT("QIR-900")));
    }
}

TEST(PrinterEvents, ABinaryDescriptionGetsTheMetricsOfThePrintersFonts) {
    SettingsPrinter press(
        {.dataFile = "press.pdf",
         .files = {{"press.pdf", "pr"}, {"cfgzqm.dll", ""}},
         .sections =
             "<u:VendorExtension><q:DeviceFont FaceName='Univers' "
             "OSCharacterSet='windows-1252'/><q:DeviceFontMetrics>QUJD</q:DeviceFontMetrics></u:VendorExtension>"});
    ASSERT_TRUE(tell(PRINTER_EVENT_INITIALIZE));
    EXPECT_EQ(press.machine.printerData("Press 7", "PDFName"), "PRESS.PDF");
    // The length of the file before the metrics were added: "pr" has 2 bytes. The metrics, QUJD in
    // base64, are ABC and go behind them.
    EXPECT_EQ(press.machine.printerData("Press 7", "BasePdfSize"), "2");
    EXPECT_EQ(press.machine.read(std::string(kDriverFolder) + "press.pdf"), "prABC");
    EXPECT_EQ(press.machine.printerData("Press 7", "Zqm"), "");

    // The new file has the same length as the old one had at first, but no metrics yet, so the
    // upgrade has to add them once more.
    press.machine.write(std::string(kDriverFolder) + "press.pdf", "PR");  // that of a newer driver
    ASSERT_TRUE(UpgradePrinter(TEXT("Press 7")));
    EXPECT_EQ(press.machine.read(std::string(kDriverFolder) + "press.pdf"), "PRABC");
}

TEST(PrinterEvents, TheWatermarksOfAnXpsPrinterAreKnownByTheirText) {
    const SettingsPrinter press({.ini = kHospital, .xpsPipeline = true});
    ASSERT_TRUE(tell(PRINTER_EVENT_INITIALIZE));
    // With the XPS pipeline the field for the file name carries the watermark's text, here
    // WMString0 of the INI.
    EXPECT_EQ(utf8(SettingsReadWatermarks(press.handle.get()).at(0).WMFileName), "Patient copy");
}

TEST(PrinterEvents, AConnectionGivesTheUserTheirOwnFileWhichGoesWithIt) {
    SettingsPrinter press({.features = {papersOfTheHospital()}, .ini = kHospital, .files = {{"qirfonts.exe", ""}}});
    // Taken before the events, because the last one deletes the file and the check still needs its
    // path.
    const std::string settings = utf8(SettingsGetFilePath(press.handle.get()));
    ASSERT_TRUE(tell(PRINTER_EVENT_ADD_CONNECTION));
    EXPECT_NE(press.machine.read(settings).find("CustomName0=X-ray"), std::string::npos);
    EXPECT_EQ(press.machine.printerData("Press 7", "cfgConfig"), "") << "the printer's own computer publishes it";
    ASSERT_EQ(press.machine.started().size(), 1u);
    const StartedProgram installer = press.machine.started()[0];
    EXPECT_EQ(installer.commandLine, "C:\\WINDOWS\\SYSTEM32\\SPOOL\\DRIVERS\\X64\\3\\QIRFONTS.EXE");
    EXPECT_TRUE(installer.hidden && installer.awaited);

    // An overlay file beside the settings, which the watermark below names by its full path. Both
    // files have to go with the connection.
    const std::string overlay = settings.substr(0, settings.rfind('\\')) + "\\0001.wmk";
    press.machine.write(overlay, "");
    std::vector<WatermarkRecord> watermarks = SettingsReadWatermarks(press.handle.get());
    ASSERT_EQ(watermarks.size(), 1u);
    SetFieldText(watermarks[0].WMFileName, wide(overlay));
    watermarks[0].WMResolution = 600;
    watermarks[0].WMWidth = watermarks[0].WMHeight = 100;
    EXPECT_TRUE(SettingsWriteWatermarks(press.handle.get(), watermarks));
    ASSERT_TRUE(tell(PRINTER_EVENT_DELETE_CONNECTION));
    EXPECT_FALSE(press.machine.has(settings));
    EXPECT_FALSE(press.machine.has(overlay));
}

TEST(PrinterEvents, ADeletedPrinterTakesTheFilesOfAllUsersAlong) {
    // The stored name 0000.qst decides which files belong to this printer. The event deletes the
    // files of this name in the folders of both users, and leaves 0001.qst beside them.
    SettingsPrinter press({.data = {{"Settings", "0000.qst"}}});
    const std::string folder = "\\Application Data\\" + utf8(UserPrinterFolderName(press.handle.get())) + "\\";
    for (const char* user : {"Ada", "Grace"})
        for (const char* file : {"0000.qst", "0001.qst"})
            press.machine.write("C:\\Users\\" + std::string(user) + folder + file, "");
    ASSERT_TRUE(tell(PRINTER_EVENT_DELETE));
    for (const char* user : {"Ada", "Grace"}) {
        EXPECT_FALSE(press.machine.has("C:\\Users\\" + std::string(user) + folder + "0000.qst"));
        EXPECT_TRUE(press.machine.has("C:\\Users\\" + std::string(user) + folder + "0001.qst")) << "of another printer";
    }
}

TEST(PrinterEvents, ASettingsNameFromTheServerLeadsNowhereElse) {
    // The names lead out of the user's folder with backslashes, with slashes, and through a drive
    // letter. Joined to that folder, the first two give the very file that is written below, so
    // using them as they are would overwrite or delete it.
    for (const char* name : {"..\\..\\thesis.txt", "../../thesis.txt", "C:thesis.txt"}) {
        SettingsPrinter press({.ini = kHospital});
        const std::string thesis = utf8(GetUserPrinterFolder(press.handle.get())) + "\\..\\..\\thesis.txt";
        press.machine.write(thesis, "Chapter 1");
        for (const INT event : {PRINTER_EVENT_ADD_CONNECTION, PRINTER_EVENT_DELETE_CONNECTION}) {
            // Set anew for each event, because after an event the printer has a name that ends in
            // .qst, and the next event would no longer meet the one under test.
            PrinterDataSetSettingsFileName(press.handle.get(), wide(name));
            ASSERT_TRUE(tell(event));
            EXPECT_EQ(press.machine.read(thesis), "Chapter 1") << name;
            EXPECT_TRUE(press.machine.printerData("Press 7", "Settings").ends_with(".qst")) << name;
        }
    }
}

TEST(FailedRead, CostsTheUserNoList) {
    const UsedPress press(false);
    const std::string before = press.stored({"Settings", "PaperSizes"});
    withEachReadFailing(
        [&] {
            tell(PRINTER_EVENT_ADD_CONNECTION);
            const OwnedConfiguration configuration = press.configure(ConfigModeSheets);
            // Under a fault there may be no configuration at all. That is accepted, as long as
            // check() finds the stored lists unchanged.
            if (!configuration) return;
            // The results are dropped because a save may well fail under a fault. What it must not
            // do is replace a stored list by one that was read only in part.
            std::ignore = ConfigSaveCustomSizes(*configuration);
            std::ignore = ConfigStoreWatermarks(*configuration, ConfigGetWatermarks(*configuration));
        },
        [&] {
            EXPECT_EQ(press.stored({"Settings", "PaperSizes"}), before);
        });
}

TEST(FailedRead, CostsThePrinterNothingThatIsBuiltIn) { expectUpdatesToLoseNothing(UsedPress(false)); }
TEST(FailedRead, CostsNothingInTheUsersOwnKeyEither) { expectUpdatesToLoseNothing(UsedPress(true)); }

// The units stand at the end of a description that takes several reads.
TEST(FailedRead, OfTheDescriptionCostsThePrinterNoUnit) {
    Machine machine;
    Printer model = samplePrinter("QIR-900");
    model.name = "Press 7";
    machine.install(model);
    ASSERT_TRUE(tell(PRINTER_EVENT_INITIALIZE));
    const std::string before = machine.printerData("Press 7", "InstallableOptions");
    // Here opening and reading files fails instead of the calls for printer data and the registry,
    // so that each read of the description gets its turn to break off.
    withEachReadFailing([] { tell(PRINTER_EVENT_CONFIGURATION_UPDATE, TEXT("")); },
                        [&] { EXPECT_EQ(machine.printerData("Press 7", "InstallableOptions"), before); },
                        {"CreateFileW", "ReadFile"});
}

TEST(FailedRead, CostsNoFormAndNoPaperOfTheRenderModule) {
    SettingsPrinter press({.features = {papersOfTheHospital()}, .ini = kHospital, .data = {{"PaperSizes", 7}}});
    addForm(press.handle.get(), TEXT("Badge"), 60000, 90000);
    const std::string papers = press.machine.printerData("Press 7", "PaperSizes");
    // The driver can now read neither the forms nor the stored sizes. It still has to add the
    // X-ray, but must not replace the user's badge or write another list of sizes.
    press.machine.fail("EnumFormsW", 1722).fail("GetPrinterDataW", 1722, "PaperSizes");
    ASSERT_TRUE(tell(PRINTER_EVENT_ADD_CONNECTION));
    // Has to come before the checks, as form() calls EnumFormsW itself.
    press.machine.failNothing();
    EXPECT_EQ(form(press.handle.get(), u"Badge"), "user's: 60000 90000 0 0 60000 90000");
    EXPECT_NE(form(press.handle.get(), u"X-ray"), "none");
    EXPECT_EQ(press.machine.printerData("Press 7", "PaperSizes"), papers);
}

TEST(FailedRead, CostsNoSizeOfTheUsersWhenThePrinterIsInitialized) {
    const Press press;
    tell(PRINTER_EVENT_INITIALIZE);
    const OwnedConfiguration configuration = press.configure(ConfigModeSheets);
    ConfigSetCustomSize(*configuration, 0, TEXT("X-ray"), 21000, 33000, true);
    ASSERT_TRUE(ConfigSaveCustomSizes(*configuration));
    addForm(press.printer.get(), TEXT("Poster"), 300000, 600000);
    tell(PRINTER_EVENT_INITIALIZE);
    const std::string papers = press.data("PaperSizes");
    // Makes sure that the user's size and the form Poster are listed before anything fails. Both
    // stand there in tenths of a millimetre: the length of 33000 hundredths as 3300 (e4 0c), and
    // the form's 600000 thousandths as 6000 (70 17).
    ASSERT_TRUE(papers.ends_with("c0 01 34 08 e4 0c c1 01 b8 0b 70 17")) << papers;
    withEachReadFailing([] { tell(PRINTER_EVENT_INITIALIZE); }, [&] { EXPECT_EQ(press.data("PaperSizes"), papers); });
}

TEST(PrinterEvents, NeedAPrinterOnlyWhenOneIsInstalled) {
    const Machine machine;
    EXPECT_FALSE(tell(PRINTER_EVENT_INITIALIZE));
    // The list skips 3, which is PRINTER_EVENT_INITIALIZE. The other events, and a number such as
    // -1 that is no event, have to succeed even without a printer.
    for (INT event : {-1, 0, 1, 2, 4, 5, 6, 7, 8, 9})
        EXPECT_TRUE(tell(event)) << event;
}

TEST(PrinterEvents, ANewerDriverKeepsWhatIsBuiltIn) {
    Machine machine;
    Printer model = samplePrinter("QIR-900");
    model.name = "Press 7";
    model.data = {{"InstallableOptions", {"HardDisk=0", "Finisher=0"}}};
    machine.install(model);
    ASSERT_TRUE(UpgradePrinter(TEXT("Press 7")));
    // Comparing just the start leaves room for lines about units that the old list does not name.
    EXPECT_TRUE(machine.printerData("Press 7", "InstallableOptions").starts_with("HardDisk=0\n"));
    EXPECT_EQ(machine.printerData("Press 7", "cfgConfig"), "CFG.XML");
    const PrinterHandle printer = OpenPrinterByName(TEXT("Press 7"));
    const auto information = GetPrinterInfo2(printer.get());
    ASSERT_TRUE(information->pDevMode);
    // The sum of the public and the private part is the length of the whole record that the
    // upgrade stores with the printer.
    EXPECT_EQ(information->pDevMode->dmSize + information->pDevMode->dmDriverExtra, 4088);

    // An empty description makes the upgrade fail, and so does a printer that does not exist.
    machine.write(std::string(kDriverFolder) + "CFG.XML", "");
    EXPECT_FALSE(UpgradePrinter(TEXT("Press 7")));
    EXPECT_FALSE(UpgradePrinter(TEXT("Press 8")));
}

// The record of a version whose private part was shorter ends after so many bytes of it.
TEST(PrinterEvents, ANewerDriverKeepsTheDefaultSettings) {
    SettingsPrinter press({.ini = kHospital});
    const DriverDevmode usual = press.defaults();
    // Stores a changed default, upgrades, and returns what is stored then. Each case starts from
    // the usual settings, so none sees the changes of another. The change runs last and can
    // overrule the A4, the duplex and the four pages set here, and even the length of the private
    // part.
    const auto after = [&](auto change, WORD privateSize = sizeof(PrivateDevmode)) {
        DriverDevmode settings = usual;
        settings.pub.dmPaperSize = DMPAPER_A4;
        settings.pub.dmPaperWidth = 2100;
        settings.pub.dmPaperLength = 2970;
        settings.pub.dmDuplex = DMDUP_VERTICAL;
        settings.priv.PagesPerSheet = 4;
        settings.priv.extension.sOutput = 0;
        settings.pub.dmDriverExtra = privateSize;
        change(settings);
        DevmodeWritePrinterDefault(press.handle.get(), settings);
        EXPECT_TRUE(UpgradePrinter(TEXT("Press 7")));
        return *ReadStoredDefault(press.handle.get());
    };
    const auto nothing = [](DriverDevmode&) {};

    // The reference for the cases below: a sound record whose settings come through the upgrade.
    const DriverDevmode kept = after(nothing);
    EXPECT_EQ(kept.pub.dmPaperSize, DMPAPER_A4);
    EXPECT_EQ(kept.pub.dmDuplex, DMDUP_VERTICAL);
    EXPECT_EQ(kept.priv.PagesPerSheet, 4u);
    EXPECT_EQ(kept.priv.extension.sOutput, 0);
    // Compares byte by byte, so that a leftover in any field shows. It then reads the default in
    // the ordinary way, which must find nothing more to correct.
    const auto expectKept = [&](const DriverDevmode& settings) {
        EXPECT_EQ(std::memcmp(&settings, &kept, sizeof kept), 0);
        const DriverDevmode read = DevmodeReadPrinterDefault(*press.configuration);
        EXPECT_EQ(std::memcmp(&settings, &read, sizeof read), 0) << "every reader accepts it as it is";
    };
    // The version, the page feature and the file name have to be brought up to date, while the
    // user's settings beside them stay.
    expectKept(after([](DriverDevmode& old) {
        old.pub.dmDriverVersion = 7;
        old.priv.sMaxPageFeature = 1;
        std::ranges::copy(TEXT("C:\\OLD.XML"), old.priv.extension.tcCfgFileName);
    }));
    // Values out of range are replaced by those of the reference, field by field: the record as a
    // whole is not given up, so A4 and the four pages survive.
    expectKept(after([](DriverDevmode& damaged) {
        damaged.pub.dmOrientation = damaged.pub.dmTTOption = damaged.pub.dmCollate = 9;
        damaged.pub.dmCopies = 0;
        damaged.priv.sScale = damaged.priv.sCollate = damaged.priv.sRotate180 = damaged.priv.sNoPJL = 99;
    }));
    // A paper source that does not fit this press goes back to that of the reference, and again
    // nothing else changes.
    expectKept(after([](DriverDevmode& elsewhere) { elsewhere.pub.dmDefaultSource = 77; }));

    const DriverDevmode own = after([](DriverDevmode& own) {
        own.pub.dmPaperSize = kFirstCustomPaperId;
        own.pub.dmPaperLength = 2500;
    });
    EXPECT_EQ(own.pub.dmPaperSize, kFirstCustomPaperId);
    EXPECT_EQ(own.pub.dmPaperLength, 2500) << "whoever updates the driver has an X-ray under this number";

    // The record ends where the extension begins. The pages per sheet lie before that point and
    // stay at 4; sOutput lies behind it, so it takes the usual value instead of the 0 that was
    // set.
    const DriverDevmode grown = after(nothing, offsetof(PrivateDevmode, extension));
    EXPECT_EQ(grown.pub.dmPaperSize, DMPAPER_A4);
    EXPECT_EQ(grown.priv.PagesPerSheet, 4u);
    EXPECT_EQ(grown.priv.extension.sOutput, usual.priv.extension.sOutput);
    // A cleared private part with a stated length of 100 bytes is not taken over: the pages per
    // sheet become 1, neither the 4 set before nor the 0 of the cleared record. The public part
    // still counts, so the paper stays A4.
    const DriverDevmode foreign = after([](DriverDevmode& settings) { settings.priv = {}; }, 100);
    EXPECT_EQ(foreign.pub.dmPaperSize, DMPAPER_A4);
    EXPECT_EQ(foreign.priv.PagesPerSheet, 1u);
    // The upgrade replaces A3 by letter here, and does the same in the next case, where a dmFields
    // of 0 says that the record sets nothing.
    EXPECT_EQ(after([](DriverDevmode& gone) { gone.pub.dmPaperSize = DMPAPER_A3; }).pub.dmPaperSize, DMPAPER_LETTER);
    EXPECT_EQ(after([](DriverDevmode& none) { none.pub.dmFields = 0; }).pub.dmPaperSize, DMPAPER_LETTER);

    // Stores A4 again after the two cases that ended with letter, so that a return to the defaults
    // under a failing read would show.
    after(nothing);
    withEachReadFailing([] { UpgradePrinter(TEXT("Press 7")); },
                        [&] { EXPECT_EQ(ReadStoredDefault(press.handle.get())->pub.dmPaperSize, DMPAPER_A4); });
}

TEST(PrinterEvents, ANewerDriverWithASmallerFileGoesOnUsingThePrintersFonts) {
    SettingsPrinter press({.dataFile = "PRESS.PDF",
                           .files = {{"PRESS.PDF", "0123456789"}},
                           .sections = "<u:VendorExtension>"
                                       "<q:DeviceFont FaceName='Helvetica' OSCharacterSet='windows-1252'/>"
                                       "<q:DeviceFontMetrics>QUJD</q:DeviceFontMetrics></u:VendorExtension>"});
    DriverDevmode settings = press.defaults();
    settings.priv.ulNumResFonts = 1;
    // An offset that fits a longer file. The new file has 10 bytes, so the metrics added behind
    // them start at 10. The record has to follow, and keep its count of fonts.
    settings.priv.ulResFontOffset = 5000;
    DevmodeWritePrinterDefault(press.handle.get(), settings);
    UpgradePrinter(TEXT("Press 7"));
    EXPECT_EQ(ReadStoredDefault(press.handle.get())->priv.ulNumResFonts, 1u);
    EXPECT_EQ(ReadStoredDefault(press.handle.get())->priv.ulResFontOffset, 10u);
}

TEST(PrinterEvents, FontSubstitutionsStayAsTheUserLeftThemWhileThePrinterHasTheFonts) {
    SettingsPrinter press({.sections = "<u:VendorExtension>"
                                       "<q:DeviceFont FaceName='Helvetica' OSCharacterSet='windows-1252'/>"
                                       "<q:DeviceFontMetrics>QUJD</q:DeviceFontMetrics>"
                                       "<q:DeviceFont FaceName='Courier' OSCharacterSet='windows-1252'/>"
                                       "<q:DeviceFontMetrics>QUJD</q:DeviceFontMetrics>"
                                       "<q:FontSubstitution SystemFontName='Arial' DeviceFontName='Helvetica'/>"
                                       "<q:FontSubstitution SystemFontName='Courier New' DeviceFontName='Courier'/>"
                                       "</u:VendorExtension>"});
    const auto table = [&] { return press.machine.printerData("Press 7", "FontSubs"); };
    tell(PRINTER_EVENT_INITIALIZE);
    ASSERT_EQ(table(), "Arial\nHelvetica\nCourier New\nCourier\n");

    // The length of 33 is 6 + 10 + 8 + 8 for the names with their NULs, and one more for the NUL
    // that ends the literal and closes the table.
    constexpr WideView kUsers(TEXT("Arial\0Helvetica\0Georgia\0Courier\0"), 33);
    PrinterDataWriteFontSubs(press.handle.get(), kUsers, false);
    const std::string users = table();
    tell(PRINTER_EVENT_INITIALIZE);
    UpgradePrinter(TEXT("Press 7"));
    EXPECT_EQ(table(), users);

    const std::string path = std::string(kDriverFolder) + "CFG.XML";
    // Puts Univers in the place of Helvetica, both as a font and in the substitution for Arial.
    // The user's pair with Helvetica goes, Georgia stays, and the new pair for Arial is added
    // behind it. Courier New, which the user has dropped, does not come back.
    press.machine.write(path, std::regex_replace(press.machine.read(path), std::regex("Helvetica"), "Univers"));
    UpgradePrinter(TEXT("Press 7"));
    EXPECT_EQ(table(), "Georgia\nCourier\nArial\nUnivers\n");

    // A single NUL is a table without pairs, and the upgrade must not fill it again, although the
    // description still offers two substitutions.
    PrinterDataWriteFontSubs(press.handle.get(), {TEXT(""), 1}, false);
    UpgradePrinter(TEXT("Press 7"));
    EXPECT_EQ(table(), "") << "the user has deleted all";
}

TEST(PrinterEvents, APrinterReportsWhatIsBuiltInAndTheDirectoryHearsOfIt) {
    Machine machine;
    Printer model = samplePrinter("QIR-900");
    model.name = "Press 7";
    machine.install(model);
    ASSERT_TRUE(tell(PRINTER_EVENT_INITIALIZE));
    const auto data = [&](const std::string& name) { return machine.printerData("Press 7", name); };
    // The rows build on each other: each starts from the units that the row before has left. A
    // value counts when it follows a path that ends in :Installed, and TRUE in capitals does not
    // bring the duplex unit back. Tray 5 and Tray 6 both stand for the paper deck, and the punch
    // unit goes with the finisher.
    const std::pair<const WCHAR*, const char*> reports[] = {
        // and the units that are installed then
        {TEXT(""), "HardDisk DuplexUnit PaperDeck Finisher PunchUnit"},
        {TEXT("\\Printer.Configuration.DuplexUnit:Installed</>\n<BIDI_BOOL>false"),
         "HardDisk PaperDeck Finisher PunchUnit"},
        {TEXT("\\Printer.Configuration.DuplexUnit:Installed<BIDI_BOOL>TRUE"), "HardDisk PaperDeck Finisher PunchUnit"},
        {TEXT("<BIDI_BOOL>true \\Printer.Configuration.DuplexUnit:Installed"), "HardDisk PaperDeck Finisher PunchUnit"},
        {TEXT("\\Printer.Layout.InputBins.Tray 6:Installed<BIDI_BOOL>false"
              "\\Printer.Configuration.HardDisk:Installed<BIDI_BOOL>false"),
         "Finisher PunchUnit"},
        {TEXT("\\Printer.Layout.InputBins.Tray 5:Installed<BIDI_BOOL>true"), "PaperDeck Finisher PunchUnit"},
        {TEXT("\\Printer.Finishing.OutputBins.Finisher<BIDI_BOOL>false"), "PaperDeck Finisher PunchUnit"},
        {TEXT("\\Printer.Finishing.OutputBins.Finisher:Installed<BIDI_BOOL>false"), "PaperDeck"},
    };
    for (const auto& [report, installed] : reports) {
        ASSERT_TRUE(tell(PRINTER_EVENT_CONFIGURATION_UPDATE, report));
        std::string units;
        std::istringstream lines(data("InstallableOptions"));
        // An installed unit has a line that ends in =1; cutting off these two characters leaves
        // its name.
        for (std::string line; std::getline(lines, line);)
            if (line.ends_with("=1")) units += (units.empty() ? "" : " ") + line.substr(0, line.size() - 2);
        EXPECT_EQ(units, installed) << utf8(report);
    }
    EXPECT_EQ(data("DsDriver\\printDuplexSupported"), "01") << "by hand";
    EXPECT_EQ(data("DsDriver\\printStaplingSupported"), "01");
    EXPECT_TRUE(data("DsDriver\\printBinNames").starts_with("Use printer settings\nAutomatic selection\nTray 1\n"));

    // The reported 2000000 is less than the 2097152 of two full gigabytes, yet counts as them. The
    // published 1572864 is 2097152 less 524288.
    ASSERT_TRUE(
        tell(PRINTER_EVENT_CONFIGURATION_UPDATE, TEXT("\\Printer.Configuration.Memory:Size<BIDI_INT>2000000</>")));
    EXPECT_EQ(data("DsDriver\\printMemory"), "1572864") << "what two gigabytes leave to jobs";
    ASSERT_TRUE(tell(PRINTER_EVENT_CONFIGURATION_UPDATE, TEXT("\\Printer.Configuration.Memory:Size<BIDI_INT>9000000")));
    // The number published before must not stay when the new report fits nothing in the
    // description.
    EXPECT_EQ(data("DsDriver\\printMemory"), "") << "more than the description knows";
}
