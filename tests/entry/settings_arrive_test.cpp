// On every kind of printer a document prints as it was set, whatever happens to the driver's files in the meantime. Or
// somebody is told: the user by a message, whoever looks after the computer by a log that names the file.
#include "ui/pageexceptions/exceptions_desk.h"
#include "ui/print_shop.h"

using namespace platform;
using namespace std::chrono;

namespace {

const std::string kLog = "C:\\Users\\operator\\AppData\\Local\\Temp\\palLog.txt";

struct Kind {
    const char *title, *model, *printer, *share;
    bool readOnly;  // its users may not change it
};
std::ostream& operator<<(std::ostream& text, const Kind& kind) { return text << kind.title; }

// To one with a newer description of the printer.
void updateDriver(PrintShop& shop) {
    const std::string description = Printer().folder + "\\CFG.XML";
    std::string text = shop.machine.read(description);
    shop.machine.write(description, text.replace(text.find("FileVersion=\"1.0"), 16, "FileVersion=\"1.1"));
    DRIVER_UPGRADE_INFO_1 information = {shop.name(), nullptr};
    const SpoolerRights rights;
    EXPECT_TRUE(
        shop.module->find<decltype(DrvUpgradePrinter)>("DrvUpgradePrinter")(1, reinterpret_cast<BYTE*>(&information)));
}

// clang-format off
constexpr Kind kKinds[] = {
    {"PostScript",                   "QIR-900",     "Press 7",         "",       false},
    {"PostScriptRestricted",         "QIR-900",     "Press 7",         "",       true},
    {"PostScriptShared",             "QIR-900",     "Press 7",         "Hall 2", false},
    {"PostScriptSharedRestricted",   "QIR-900",     "Press 7",         "Hall 2", true},
    {"PostScriptOfServer",           "QIR-900",     R"(\\srv\Press 7)", "Hall 2", false},
    {"PostScriptOfServerRestricted", "QIR-900",     R"(\\srv\Press 7)", "Hall 2", true},
    {"Pcl",                          "QIR-900-PCL", "Press 7",         "",       false},
    {"PclRestricted",                "QIR-900-PCL", "Press 7",         "",       true},
    {"PclShared",                    "QIR-900-PCL", "Press 7",         "Hall 2", false},
    {"PclSharedRestricted",          "QIR-900-PCL", "Press 7",         "Hall 2", true},
    {"PclOfServer",                  "QIR-900-PCL", R"(\\srv\Press 7)", "Hall 2", false},
    {"PclOfServerRestricted",        "QIR-900-PCL", R"(\\srv\Press 7)", "Hall 2", true},
    {"Xps",                          "QIR-900-XPS", "Press 7",         "",       false},
    {"XpsRestricted",                "QIR-900-XPS", "Press 7",         "",       true},
    {"XpsShared",                    "QIR-900-XPS", "Press 7",         "Hall 2", false},
    {"XpsSharedRestricted",          "QIR-900-XPS", "Press 7",         "Hall 2", true},
    {"XpsOfServer",                  "QIR-900-XPS", R"(\\srv\Press 7)", "Hall 2", false},
    {"XpsOfServerRestricted",        "QIR-900-XPS", R"(\\srv\Press 7)", "Hall 2", true},
};

// Between OK and the job.
constexpr struct {
    const char* title;
    void (*happen)(PrintShop& shop);
} kEvents[] = {
    {"At once",    [](PrintShop&) {}},
    {"Days later", [](PrintShop& shop) {
         shop.machine.setClock(now() + 6 * 24h);
         shop.preferences("Job").press("Cancel");
     }},
    {"After an update", updateDriver},
};
// clang-format on

Printer printerOf(const Kind& kind) {
    Printer printer = samplePrinter(kind.model);
    printer.name = kind.printer;
    printer.shareName = kind.share;
    printer.readOnly = kind.readOnly;
    return printer;
}

// A shop where a document has been set, and what that prints.
struct SettingsArrive : testing::TestWithParam<Kind>, PrintShop {
    SettingsArrive() : PrintShop(printerOf(GetParam())) {
        machine.setClock(sys_days{2026y / March / 14} + 9h);
        if (printerName().starts_with("\\\\")) shareFolderOfServer();
        ExceptionsDesk desk{preferences("Job").choose("Body", "Bond").open("Page exceptions")};
        desk.chooseOnly("3..4");
        desk.useMedium("Blue");
        user.open("Notes").type("Operator message", "Note").press("OK");
        document = settings();
        job = print();
        EXPECT_TRUE(says(job, "(Bond)") && says(job, "(Blue)") && says(job, "(Note)")) << job;
    }

    void shareFolderOfServer() {
        const std::string folder = "\\\\srv\\Quillane Imaging\\" + std::string(GetParam().model) + "\\Hall 2\\";
        for (const char* name : {"Media.def", "Media.atr", "Media.dat"})
            machine.write(folder + name, machine.read(Printer().folder + "\\" + name));
        machine.write(folder + "Media.cat", machine.read(Printer().folder + "\\Media.pcf"));
    }

    std::string print() { return RenderModule(*module, printer).print(document, u"Menu").start; }

    std::string jobWithNote(const std::string& note) const {
        std::string other = job;
        return other.replace(other.find("(Note)"), 6, "(" + note + ")");
    }

    DriverDevmode document;
    std::string job;
};

// Somebody uses the files of that name: until the driver waits for them, or all the time.
class BusyFile {
  public:
    BusyFile(Machine& machine, const char* name, bool isSoonFree) : _machine(machine) {
        for (const char* call : {"CreateFileW", "CopyFileW", "GetPrivateProfileStringW", "GetPrivateProfileSectionW",
                                 "WritePrivateProfileStringW", "WritePrivateProfileSectionW"})
            machine.fail(call, ERROR_SHARING_VIOLATION, name);
        machine.fail("MoveFileExW", ERROR_ACCESS_DENIED, name);
        if (isSoonFree) machine.during("Sleep", "", [&machine] { machine.failNothing(); });
    }
    ~BusyFile() { _machine.failNothing(); }
    BusyFile(const BusyFile&) = delete;
    BusyFile& operator=(const BusyFile&) = delete;

  private:
    Machine& _machine;
};

}  // namespace

TEST_P(SettingsArrive, WhateverHappensBeforeTheJob) {
    for (const auto& event : kEvents) {
        SCOPED_TRACE(event.title);
        user.openPreferences(printerName(), {.settings = &document.pub}).open("Notes");
        user.type("Operator message", event.title).press("OK");
        document = settings();
        event.happen(*this);
        EXPECT_EQ(print(), jobWithNote(event.title));
    }
}

TEST_P(SettingsArrive, WhicheverFileIsInUse) {
    enum Moment { opening, saving, printing };
    int notes = 0;
    for (const char* file :
         {"", "Setting.dsf", "zuticket", "UserDefinedPath", "Media.cat", "Media.def", ".INI", "CFG.XML"})
        for (const Moment moment : {opening, saving, printing})
            for (const bool isSoonFree : {true, false}) {
                const std::string note = "Note " + std::to_string(++notes);
                SCOPED_TRACE(std::string(file) + " at moment " + std::to_string(moment) + (isSoonFree ? "" : ", long"));
                machine.write(kLog, "");
                std::string told;
                const auto take = [&](Moment now, const std::function<void()>& step) {
                    std::optional<BusyFile> busy;
                    if (now == moment) busy.emplace(machine, file, isSoonFree);
                    const Time start = platform::now();
                    try {
                        step();
                    } catch (const std::runtime_error& refusal) {
                        told += refusal.what();
                    }
                    while (user.isInterrupted())
                        told += user.dismiss();
                    EXPECT_LE(platform::now() - start, 500ms);
                };

                take(opening, [&] { user.openPreferences(printerName(), {.settings = &document.pub}); });
                if (user.isOpen()) {
                    user.open("Notes").type("Operator message", note);
                    take(saving, [&] { user.press("OK"); });
                    document = settings();
                }
                std::string printed;
                take(printing, [&] { printed = print(); });
                if (const std::string log = machine.read(kLog); says(log, file)) told += log;
                EXPECT_TRUE(printed == jobWithNote(note) || !told.empty()) << printed;
                EXPECT_FALSE(isSoonFree && !told.empty()) << told;
            }
}

TEST(PrinterProperties, WaitForADescriptionThatIsInUse) {
    PrintShop shop;
    const BusyFile busy(shop.machine, "CFG.XML", true);
    EXPECT_TRUE(shop.properties().isOpen());
}

INSTANTIATE_TEST_SUITE_P(OnEachKindOfPrinter, SettingsArrive, testing::ValuesIn(kKinds),
                         [](const auto& kind) { return std::string(kind.param.title); });
