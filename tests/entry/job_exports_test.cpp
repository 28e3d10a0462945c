#include "entry/installed_driver.h"
#include "entry/upper_rooms.h"

using namespace platform;

namespace {

// The render module's side of a job.
struct Job {
    explicit Job(HANDLE printer) {
        record.printer = printer;
        record.jobName = TEXT("Menu");
        record.start.copies = copies;
        record.start.copiesSize = sizeof copies;
    }

    std::string start() {
        DWORD size = sizeof text;
        const INT result = QirStartJob(settings, text, &size, &record);
        return resultOf(result, text, size);
    }
    std::string sheet(DWORD room = 100) {
        record.sheet.buffer = text;
        record.sheet.size = room;
        const INT result = QirStartSheet(settings, &record);
        return resultOf(result, text, record.sheet.size);
    }
    std::string end(DWORD size = 100) {
        const INT result = QirEndJob(settings, text, &size, &record);
        return resultOf(result, text, size);
    }

    static std::string resultOf(INT result, const char* text, DWORD size) {
        if (result == QIRJOB_BUFFER_TOO_SMALL) return "needs " + std::to_string(size);
        if (result != QIRJOB_DONE) return std::to_string(result);
        return size ? text : "";
    }

    char text[100] = {};
    char copies[20] = {};
    DriverDevmode* settings = nullptr;
    QirJobRecord record = {};
};

std::vector<std::string> textsOfSheets(Job& job, int count) {
    std::vector<std::string> texts;
    while (count--)
        texts.push_back(job.sheet());
    return texts;
}

using JobExports = InstalledDriverTest;

}  // namespace

TEST_F(JobExports, GiveTheTextsOfAJobToTheRenderModule) {
    Job job(printer);
    EXPECT_EQ(job.start(), "ticket of Menu");
    EXPECT_STREQ(job.copies, "1 copies");
    EXPECT_EQ(job.record.start.copiesSize, 9u);
    EXPECT_EQ(job.sheet(), "tray");
    EXPECT_EQ(job.sheet(4), "needs 5");
    EXPECT_EQ(job.end(3), "needs 4");
    EXPECT_EQ(job.sheet(), "tray");
    EXPECT_EQ(job.end(), "end");
}

TEST_F(JobExports, StartAJobOnlyWhenBothItsTextsFit) {
    Job job(printer);
    job.record.start.copiesSize = 8;
    EXPECT_EQ(job.start(), "needs 15");
    EXPECT_EQ(job.record.start.copiesSize, 9u);
    EXPECT_FALSE(job.record.state);
    EXPECT_EQ(job.start(), "ticket of Menu");
    EXPECT_EQ(job.end(), "end");
}

TEST_F(JobExports, FailWithoutAJob) {
    Job job(printer);
    for (const LONG_PTR state : {0, -1}) {
        job.record.state = reinterpret_cast<QirJobState*>(state);
        EXPECT_EQ(job.sheet(), "0");
        EXPECT_EQ(job.end(), "0");
    }
    EXPECT_EQ(QirStartSheet(nullptr, nullptr), QIRJOB_FAILED);
    EXPECT_EQ(QirEndJob(nullptr, nullptr, nullptr, nullptr), QIRJOB_FAILED);
    EXPECT_EQ(QirStartJob(nullptr, nullptr, nullptr, nullptr), QIRJOB_FAILED);
    damageDescription();
    EXPECT_EQ(job.start(), "0");
}

TEST_F(JobExports, TellTheUserOfAStoppedJob) {
    Job job(printer);
    job.record.start.stop = 1;
    EXPECT_EQ(job.start(), "-1");
    ASSERT_EQ(machine.boxes().size(), 1u);
    EXPECT_EQ(machine.boxes()[0].caption, "Job Stopped");
    EXPECT_FALSE(job.record.state);
}

TEST_F(JobExports, RepairTheSettingsOfTheRenderModule) {
    DriverDevmode settings = defaultSettings();
    settings.pub.dmCopies = 3;
    settings.priv.ulVersion = 0;
    Job job(printer);
    job.settings = &settings;
    EXPECT_EQ(job.start(), "ticket of Menu");
    EXPECT_STREQ(job.copies, "3 copies");
    EXPECT_EQ(settings.priv.ulVersion, kPrivateVersion);
    EXPECT_EQ(job.end(), "end");
}

TEST_F(JobExports, ChooseThePaperOfABookletWhereItMayChange) {
    struct {
        SHORT reverseOrder;
        SHORT frontCover;
        std::vector<std::string> texts;
    } rows[] = {
        {0, 0, {"tray", "", "", "", ""}},
        {0, 1, {"tray", "", "tray", "", ""}},
        {1, 0, {"tray", "", "tray", "", "tray"}},
    };
    for (const auto& row : rows) {
        DriverDevmode settings = defaultSettings();
        settings.priv.sBookletPrint = 1;
        settings.priv.sReverseOrder = row.reverseOrder;
        settings.priv.sFrontCover = row.frontCover;
        Job job(printer);
        job.settings = &settings;
        job.start();
        EXPECT_EQ(textsOfSheets(job, 5), row.texts);
        job.end();
    }
}

TEST(JobLanguages, HaveTextsOfTheirOwn) {
    {
        InstalledDriver driver(samplePrinter("QIR-900-PCL"));
        Job job(driver.printer);
        EXPECT_EQ(job.start(), "ticket of Menu");
        EXPECT_EQ(job.record.start.copiesSize, 0u);
        EXPECT_EQ(job.sheet(), "");
        EXPECT_EQ(job.end(), "end");
    }
    InstalledDriver driver(samplePrinter("QIR-900-Raster"));
    Job job(driver.printer);
    EXPECT_EQ(job.start(), "job=1");
    EXPECT_EQ(job.record.start.copiesSize, 0u);
    EXPECT_EQ(job.sheet(), "sheet=1");
    EXPECT_EQ(job.end(), "0");
}

// Of the module itself, whose texts may be empty.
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
    job.sheet = {nullptr, 0};
    EXPECT_EQ(CALL(QirStartSheet)(nullptr, &job), QIRJOB_DONE);
    size = 0;
    EXPECT_EQ(CALL(QirEndJob)(nullptr, text, &size, &job), QIRJOB_BUFFER_TOO_SMALL);
    EXPECT_EQ(CALL(QirEndJob)(nullptr, text, &size, &job), QIRJOB_DONE);
}
