#include <sstream>

#include "config/resources.h"
#include "driver/printer_access.h"
#include "engine/TKV_ServiceValidation.h"
#include "engine/press_rules.h"

namespace {

JobSettingsRecord onPaper(WideView medium) {
    JobSettingsRecord job;
    job.bodyMedia = medium;
    return job;
}

std::string errors(const TKV_ServiceValidation& check) {
    std::ostringstream text;
    for (LONG index = 0; index < check.getValidationErrorCount(); ++index)
        text << (index ? " " : "") << check.getValidationErrorCode(index) << '@' << check.getValidationErrorPage(index);
    return text.str();
}

}  // namespace

TEST(JobCheck, NamesEachConflictOfTheSettingsOnce) {
    struct Row {
        const char* what;
        void (*change)(JobSettingsRecord& job);
        const char* found;
    };
    const Row rows[] = {
        {"a plain job", [](JobSettingsRecord&) {}, ""},
        {"both sides of one-sided paper",
         [](JobSettingsRecord& job) {
             job.sidesCode = 2;
             job.bodyMedia = u"OneSided";
         },
         "16004@-1"},
        {"a booklet in the top output", [](JobSettingsRecord& job) { job.sidesCode = 6; }, "16026@-1"},
        {"a booklet in the bookmaker",
         [](JobSettingsRecord& job) {
             job.sidesCode = 6;
             job.destination = 4;
         },
         ""},
        {"unknown media", [](JobSettingsRecord& job) { job.bodyMedia = job.secondMedia = u"Nothing"; }, ""},
    };
    ValidatorMachine machine(PressRules());
    for (const Row& row : rows) {
        OpenValidator service;
        JobSettingsRecord job = onPaper(u"Letter");
        row.change(job);
        TKV_ServiceValidation check;
        EXPECT_EQ(check.validateJob(job, {}, service.media), *row.found == 0) << row.what;
        EXPECT_EQ(errors(check), row.found) << row.what;
    }
}

TEST(JobCheck, ChecksPageExceptionsInGroups) {
    ValidatorMachine machine(PressRules());
    OpenValidator service;
    JobSettingsRecord job = onPaper(u"Letter");
    job.sidesCode = 2;
    TKV_ServiceValidation check;
    const auto check232 = [&](const std::vector<ExceptionRecord>& exceptions) {
        check.validateJob(job, exceptions, service.media);
        return errors(check);
    };
    const auto on = [](LONG first, LONG last, WideView medium) { return PageException(232, first, last, medium); };
    EXPECT_EQ(check232({on(3, 3, u"A4"), on(3, 5, u"Tabloid"), on(7, 7, u"Letter")}), "");
    EXPECT_EQ(check232({on(3, 3, u"A4"), on(3, 5, u"OneSided"), on(7, 7, u"Insert")}), "16004@3 16125@7");
    EXPECT_EQ(check232({on(3, 3, u"OneSided"), on(5, 5, u"OneSided"), on(7, 7, u"A4")}), "16004@3");
    job.sidesCode = 4;
    EXPECT_EQ(check232({on(3, 3, u"Letter")}), "16142@3");

    EXPECT_FALSE(check.fail(-1004));
    EXPECT_EQ(errors(check), "-1004@-2");
    EXPECT_EQ(check.getValidationErrorCode(1) + check.getValidationErrorCode(-1), 0);
    EXPECT_EQ(check.getValidationErrorText(0), u"");
}

TEST(JobCheck, ComparesSettingsWithWhatIsSelected) {
    ValidatorMachine machine(PressRules());
    OpenValidator service;
    JobSettingsRecord job = onPaper(u"Letter");
    job.sidesCode = 6;
    EXPECT_EQ(TKV_ServiceValidation::checkJobConstraints(job, service.media, service.validator), 16026);
    service->setGroupValue(SettingGroup::destination, 4, true);
    job.destination = 4;
    EXPECT_EQ(TKV_ServiceValidation::checkJobConstraints(job, service.media, service.validator), 0);
    EXPECT_EQ(service->getGroupValue(SettingGroup::plex, true), 6);
}

TEST(JobCheck, RefusesWhicheverSettingComesLast) {
    const struct {
        LONG group, value, otherGroup, otherValue, message;
    } rows[] = {
        {SettingGroup::plex, 2, SettingGroup::bodyMedium, 1, 16004},
        {SettingGroup::plex, 6, SettingGroup::destination, 1, 16026},
        {SettingGroup::staple, 4, SettingGroup::destination, 3, 16027},
        {SettingGroup::staple, 5, SettingGroup::destination, 2, 16027},
    };
    ValidatorMachine machine(PressRules());
    for (const auto& row : rows) {
        OpenValidator first, last;
        first->setGroupValue(row.otherGroup, row.otherValue, true);
        EXPECT_EQ(first.check(row.group, row.value), row.message);
        last->setGroupValue(row.group, row.value, true);
        EXPECT_EQ(last.check(row.otherGroup, row.otherValue), row.message);
    }
}

TEST(JobCheck, HasATextForEachConflict) {
    platform::Machine machine;
    machine.install(platform::samplePrinter("QIR-900"));
    LocalizedResources resources;
    ResInit(resources, OpenPrinterByName(TEXT("QIR-900")).get());
    std::vector<LONG> messages{16000, 16003, 16142};
    for (LONG code = 1; code <= 24; ++code)
        messages.push_back(TKV_Validation::conflictMessageId(code));
    for (LONG message : messages)
        EXPECT_GT(ResLoadString(resources, message).size(), 10u) << message;
}
