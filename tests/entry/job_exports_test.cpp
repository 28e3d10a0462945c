// How the render module and the driver talk about a job. What its ticket says is in printed_jobs_test.cpp.
#include "entry/installed_driver.h"
#include "host/job_editor.h"
#include "system/service.h"

using namespace platform;

namespace {

constexpr char kPostScript[] = "%!PS-Adobe-3.0";
constexpr char kTray[] = "<< /InsertSheet true >> setpagedevice";
constexpr char kEnd[] = "@PJL EOJ";

// The render module's side of a job, call by call. Of a text it tells the first line.
struct Job {
    explicit Job(InstalledDriver& driver) : module(&*driver.module) {
        record.printer = driver.printer;
        record.jobName = TEXT("Menu");
        record.start.copies = copies;
        record.start.copiesSize = sizeof copies;
    }

    // The size goes in as the room in the buffer and comes back as what the driver reports, which
    // resultOf needs for the case of too little room.
    std::string start(DWORD size = sizeof text) {
        const INT result = CALL(QirStartJob)(settings, text, &size, &record);
        return resultOf(result, text, size);
    }
    std::string sheet(DWORD room = sizeof text) {
        record.sheet.buffer = text;
        record.sheet.size = room;
        const INT result = CALL(QirStartSheet)(settings, &record);
        return resultOf(result, text, record.sheet.size);
    }
    std::string end(DWORD size = sizeof text) {
        const INT result = CALL(QirEndJob)(settings, text, &size, &record);
        return resultOf(result, text, size);
    }

    // Turns a call into one string to compare: "needs 38" when the room is too small, the bare
    // number for another failure, otherwise the first line up to its carriage return. A size of 0
    // means no text, and the buffer isn't looked at then, since it may still hold the text of an
    // earlier call.
    static std::string resultOf(INT result, const char* text, DWORD size) {
        if (result == QIRJOB_BUFFER_TOO_SMALL) return "needs " + std::to_string(size);
        if (result != QIRJOB_DONE) return std::to_string(result);
        return size ? std::string(text, std::strcspn(text, "\r")) : "";
    }

    // A pointer, so that CALL with its module-> works here as it does on the optional of
    // InstalledDriver.
    const LoadedLibrary* module;
    char text[4000] = {};
    char copies[100] = {};
    DriverDevmode* settings = nullptr;
    QirJobRecord record = {};
};

std::vector<std::string> textsOfSheets(Job& job, int count) {
    std::vector<std::string> texts;
    while (count--)
        texts.push_back(job.sheet());
    return texts;
}

Printer pressWithInserter() {
    Printer press = samplePrinter("QIR-900");
    press.data = {{"InstallableOptions", {"DuplexUnit=1", "Finisher=1", "CoverInserter=1"}}};
    return press;
}

struct JobExports : testing::Test, InstalledDriver {
    JobExports() : InstalledDriver(pressWithInserter()) {}

    // Settings of a job whose paper comes from the one tray that has a command.
    DriverDevmode fromTheInserter() {
        constexpr DWORD kInserter = 247;
        DriverDevmode settings = defaultSettings();
        JobEditor(printer, settings).set(Setting::paperSource, kInserter).saveAsTicket(u"ticket");
        return settings;
    }
};

}  // namespace

TEST_F(JobExports, GiveTheTextsOfAJobToTheRenderModule) {
    DriverDevmode settings = fromTheInserter();
    Job job(*this);
    job.settings = &settings;
    EXPECT_EQ(job.start(), kPostScript);
    EXPECT_TRUE(std::strstr(job.text, "%%Title: (Menu)\r\n"));
    // PostScript moves the leading 1 over the dictionary with 4 -1 roll and stores it as
    // NumCopies. The line has 51 characters; with its line end and the closing null it takes the
    // 54 bytes expected below.
    EXPECT_STREQ(job.copies, "1 1 dict dup /NumCopies 4 -1 roll put setpagedevice\r\n");
    EXPECT_EQ(job.record.start.copiesSize, 54u);
    EXPECT_EQ(job.sheet(), kTray);
    // Too little room costs nothing but the call: the 37 characters and their null need 38, and a
    // sheet and the end can be asked for again afterwards.
    EXPECT_EQ(job.sheet(4), "needs 38");
    EXPECT_EQ(job.end(3), "needs 11");
    EXPECT_EQ(job.sheet(), kTray);
    EXPECT_EQ(job.end(), kEnd);
}

TEST_F(JobExports, StartAJobOnlyWhenBothItsTextsFit) {
    Job job(*this);
    // One byte less than the copies command needs. The main text fits and is written all the same,
    // which is why its length can be measured two lines down.
    job.record.start.copiesSize = 53;
    const std::string needs = job.start();
    const DWORD size = static_cast<DWORD>(std::strlen(job.text)) + 1;
    EXPECT_EQ(needs, "needs " + std::to_string(size));
    EXPECT_EQ(job.record.start.copiesSize, 54u);
    EXPECT_FALSE(job.record.state);

    // Marks the whole buffer, to show that a refused start writes nothing at its beginning and
    // that a start with exact room writes nothing behind it. The copies have their 54 bytes from
    // the last call, so only the main text is short now.
    std::ranges::fill(job.text, '?');
    EXPECT_EQ(job.start(size - 1), needs);
    EXPECT_EQ(job.text[0], '?');
    EXPECT_FALSE(job.record.state);
    EXPECT_EQ(job.start(size), kPostScript);
    EXPECT_EQ(job.text[size], '?');
    EXPECT_EQ(job.end(), kEnd);
}

TEST_F(JobExports, FailWithoutAJob) {
    Job job(*this);
    for (const LONG_PTR state : {0, -1}) {
        job.record.state = reinterpret_cast<QirJobState*>(state);
        EXPECT_EQ(job.sheet(), "0");
        EXPECT_EQ(job.end(), "0");
    }
    EXPECT_EQ(CALL(QirStartSheet)(nullptr, nullptr), QIRJOB_FAILED);
    EXPECT_EQ(CALL(QirEndJob)(nullptr, nullptr, nullptr, nullptr), QIRJOB_FAILED);
    EXPECT_EQ(CALL(QirStartJob)(nullptr, nullptr, nullptr, nullptr), QIRJOB_FAILED);
    damageDescription();
    EXPECT_EQ(job.start(), "0");
}

TEST_F(JobExports, TellTheUserOfAStoppedJob) {
    Job job(*this);
    job.record.start.stop = 1;
    EXPECT_EQ(job.start(), "-1");
    ASSERT_EQ(machine.boxes().size(), 1u);
    EXPECT_EQ(machine.boxes()[0].caption, "Job Stopped");
    EXPECT_FALSE(job.record.state);

    // While this lives, the thread counts as a service's, where no one would see a box: the job is
    // stopped again but the number of boxes stays at 1.
    const ServiceThread unseen;
    EXPECT_EQ(job.start(), "-1");
    EXPECT_EQ(machine.boxes().size(), 1u);
}

TEST_F(JobExports, RepairTheSettingsOfTheRenderModule) {
    DriverDevmode settings = defaultSettings();
    settings.pub.dmCopies = 3;
    settings.pub.dmCollate = DMCOLLATE_FALSE;
    // The private part gets its current version in the caller's own record, while the 3 copies of
    // the public part reach both texts.
    settings.priv.ulVersion = 0;
    Job job(*this);
    job.settings = &settings;
    EXPECT_EQ(job.start(), kPostScript);
    EXPECT_TRUE(std::strstr(job.text, "numcopies(3)"));
    EXPECT_STREQ(job.copies, "3 1 dict dup /NumCopies 4 -1 roll put setpagedevice\r\n");
    EXPECT_EQ(settings.priv.ulVersion, kPrivateVersion);
    EXPECT_EQ(job.end(), kEnd);
}

TEST_F(JobExports, ChooseThePaperOfABookletWhereItMayChange) {
    // The command comes with the first sheet, and again only where the paper may change: at the
    // third call with a front cover, at the third and fifth in reverse order.
    struct {
        SHORT reverseOrder;
        SHORT frontCover;
        std::vector<std::string> texts;
    } rows[] = {
        {0, 0, {kTray, "", "", "", ""}},
        {0, 1, {kTray, "", kTray, "", ""}},
        {1, 0, {kTray, "", kTray, "", kTray}},
    };
    for (const auto& row : rows) {
        DriverDevmode settings = fromTheInserter();
        settings.priv.sBookletPrint = 1;
        settings.priv.sReverseOrder = row.reverseOrder;
        settings.priv.sFrontCover = row.frontCover;
        Job job(*this);
        job.settings = &settings;
        job.start();
        EXPECT_EQ(textsOfSheets(job, 5), row.texts);
        job.end();
    }
}

TEST(JobLanguages, HaveTextsOfTheirOwn) {
    {
        InstalledDriver driver(samplePrinter("QIR-900-PCL"));
        Job job(driver);
        EXPECT_EQ(job.start(), "@PJL SET RESOLUTION=600");
        // 100 goes in and 0 comes back: these languages have no separate command for the copies.
        EXPECT_EQ(job.record.start.copiesSize, 0u);
        EXPECT_EQ(job.sheet(), "");
        EXPECT_EQ(job.end(), kEnd);
    }
    InstalledDriver driver(samplePrinter("QIR-900-Raster"));
    Job job(driver);
    EXPECT_EQ(job.start(), "modelName=QIR-900-Raster");
    EXPECT_EQ(job.record.start.copiesSize, 0u);
    EXPECT_EQ(job.sheet(), "modelName=QIR-900-Raster");
    EXPECT_EQ(job.end(), "modelName=QIR-900-Raster");
}

TEST_F(JobExports, KeepTheJobUntilItsEndHasRoom) {
    char text[20000];
    DWORD size = sizeof text;
    QirJobRecord job = {};
    job.printer = printer;
    EXPECT_EQ(CALL(QirEndJob)(nullptr, text, &size, &job), QIRJOB_FAILED);
    EXPECT_EQ(CALL(QirStartSheet)(nullptr, &job), QIRJOB_FAILED);
    char copies[100];
    job.start.copies = copies;
    job.start.copiesSize = sizeof copies;
    ASSERT_EQ(CALL(QirStartJob)(nullptr, text, &size, &job), QIRJOB_DONE);
    // No buffer at all is enough for a sheet that has no text.
    job.sheet = {nullptr, 0};
    EXPECT_EQ(CALL(QirStartSheet)(nullptr, &job), QIRJOB_DONE);
    size = 0;
    EXPECT_EQ(CALL(QirEndJob)(nullptr, text, &size, &job), QIRJOB_BUFFER_TOO_SMALL);
    // The refused call has set size to what the end needs and has kept the job, so the same call
    // succeeds now.
    EXPECT_EQ(CALL(QirEndJob)(nullptr, text, &size, &job), QIRJOB_DONE);
}
