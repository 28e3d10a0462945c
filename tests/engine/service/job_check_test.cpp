// The check of whole jobs, with the media and rules of the sample printers.
#include <sstream>

#include "config/store/printer_access.h"
#include "config/store/resources.h"
#include "engine/print_shop.h"
#include "engine/validation/constraint_file.h"

namespace {

// Joins the errors as code@page with a space between them, in the order the service lists them, so
// a comparison with the text also fixes their number and order. A conflict of the whole job has
// page -1, and a conflict of a page exception has the page number.
std::string errors(const TKV_ServiceValidation& check) {
    std::ostringstream text;
    for (LONG index = 0; index < check.getValidationErrorCount(); ++index)
        text << (index ? " " : "") << check.getValidationErrorCode(index) << '@' << check.getValidationErrorPage(index);
    return text.str();
}

// Builds an exception that puts a medium on a range of pages. It leaves featureId at its default,
// and useBodyMedia is cleared so that the name in text counts instead of the body medium.
ExceptionRecord onPages(LONG first, LONG last, WideView medium) {
    ExceptionRecord record;
    record.firstPage = first;
    record.lastPage = last;
    record.text = medium;
    record.useBodyMedia = false;
    return record;
}

}  // namespace

// Each row changes the shop's own settings in one respect and lists the errors expected for the
// whole job. With no exceptions passed in, page -1 is the only page that can appear in these rows.
TEST(JobCheck, NamesEachConflictOfTheSettingsOnce) {
    const struct {
        const char* what;
        void (*choose)(JobSettingsRecord& job);
        // An empty text means that the job passes, and the return value is checked against that
        // too.
        const char* found;
    } rows[] = {
        {"a plain job", [](auto&) {}, ""},
        {"two sides of labels", [](auto& job) { job.sidesCode = 2, job.bodyMedia = u"Labels"; }, "16004@-1"},
        {"a booklet in the top output", [](auto& job) { job.sidesCode = 6; }, "16026@-1"},
        {"a booklet in the bookmaker", [](auto& job) { job.sidesCode = 6, job.destination = 4; }, ""},
        {"trim and jog in the top output", [](auto& job) { job.trim = job.jog = true; }, "16025@-1 16022@-1"},
        {"staples, which are left to the output", [](auto& job) { job.staple = 2; }, ""},
        {"covers that are not there", [](auto& job) { job.frontCoverMedia = job.backCoverMedia = u"Labels"; }, ""},
        {"holes in a medium that takes none", [](auto& job) { job.punch = 3, job.bodyMedia = u"Labels"; }, "16134@-1"},
        {"a bound job, whatever medium is the catalogue's current one", [](auto& job) { job.destination = 6; }, ""},
    };
    PrintShopMachine machine;
    for (const auto& row : rows) {
        // A fresh shop for each row keeps the errors and selections of one row out of the next.
        PrintShop shop;
        // Makes Tabloid the catalogue's current medium for all rows, while the job still names its
        // own body medium. The last row would fail if the check looked at the current one instead.
        shop.selectMediumByName(u"Tabloid");
        JobSettingsRecord job = shop.getJobSettings();
        row.choose(job);
        EXPECT_EQ(shop.validateJobSettings(job, {}), *row.found == 0) << row.what;
        EXPECT_EQ(errors(shop), row.found) << row.what;
    }
}

// The constraint file has one rule for punch 1 and one for punch 3, with messages 16001 and 16003.
// The answer 16003 for a job with punch 3 shows that the rule is found by the pattern itself and
// not by a mere yes or no.
TEST(JobCheck, SeesThePunchPatternWhereThePagesSeeOnlyPunching) {
    PrintShopMachine machine;
    PrintShop shop;
    // A group's place in the file is its number, so the vector ends with the punch group and
    // back() is that group. Those before it stay empty.
    std::vector<FileGroup> groups(SettingGroup::punch + 1);
    groups.back().mode = ConstraintGroup::kKeyed;
    for (const WORD punch : {1, 3})
        groups.back().rules.push_back(
            {punch, 1, 0, -2, 0, 0, 0, 0, {}, Condition::always, 1, static_cast<SHORT>(16000 + punch)});
    // The constraint file must lie in the folder of the catalogue that the media object names in
    // the next statement, because that is where the validator looks for it.
    machine.write("C:\\other\\Media.dat", ConstraintFile(groups));
    const TKV_Media media(u"English", u"C:\\other\\Media.cat", u"C:\\other\\Media.def", u"white", u"plain", ':', false);
    JobSettingsRecord job = shop.getJobSettings();
    job.punch = 3;
    shop.validateJob(job, {}, &media);
    EXPECT_EQ(errors(shop), "16003@-1");

    job.bodyMedia = u"Labels";
    // The selection says 0 while the job still says 3. The answer is 16134 all the same, the code
    // that the first test gets for holes in Labels.
    shop.setValidatorSelection(SettingGroup::punch, 0);
    EXPECT_EQ(shop.checkJobConstraints(job), 16134);
}

TEST(JobCheck, LeavesOutPageExceptionsThatConflict) {
    PrintShopMachine machine;
    PrintShop shop;
    JobSettingsRecord job = shop.getJobSettings();
    // The lambda holds the job by reference, so a later change of sidesCode applies to the checks
    // after it. Each call starts a new list of errors.
    const auto check = [&](const std::vector<ExceptionRecord>& exceptions) {
        shop.validateJobSettings(job, exceptions);
        return errors(shop);
    };
    job.sidesCode = 2;
    EXPECT_EQ(check({onPages(3, 3, u"Blue"), onPages(3, 5, u"Tabloid"), onPages(7, 7, u"Letter")}), "");
    // Exceptions that begin or end on one page belong together.
    EXPECT_EQ(check({onPages(3, 3, u"Blue"), onPages(3, 5, u"Labels"), onPages(7, 7, u"None")}), "16004@3 16125@7");
    // Pages 3 and 5 have the same conflict for the same reason, so it is told once, at the first
    // of them.
    EXPECT_EQ(check({onPages(3, 3, u"Labels"), onPages(5, 5, u"Labels"), onPages(7, 7, u"Blue")}), "16004@3");
    job.sidesCode = 1;
    EXPECT_EQ(check({onPages(3, 3, u"Labels")}), "");
    // Two pages are alike only when what reaches beyond them is the same.
    ExceptionRecord twoSided = onPages(5, 9, u"");
    // Pages 5 to 9 become two-sided in a one-sided job. Labels on page 3 stay allowed, but page 7
    // lies inside that range and gets 16004.
    twoSided.featureId = PageFeature::plex;
    twoSided.plex.value = Sides::longEdge;
    EXPECT_EQ(check({onPages(3, 3, u"Labels"), twoSided, onPages(7, 7, u"Labels")}), "16004@7");
    // The same exception passed a moment ago with one-sided pages. Only the sheet order has
    // changed, and it has a conflict of its own, 16006.
    shop.setSheetOrder(SheetOrder::faceUp);
    EXPECT_EQ(check({onPages(3, 3, u"Labels")}), "16006@3");
    // Put back so that the last check sees nothing but the new sidesCode.
    shop.setSheetOrder(SheetOrder::faceDown);
    job.sidesCode = 4;
    EXPECT_EQ(check({onPages(3, 3, u"Letter")}), "16142@3");

    // The list has one error, at index 0. An index behind it or below zero answers code 0 instead
    // of failing.
    EXPECT_EQ(shop.getValidationErrorCode(1) + shop.getValidationErrorCode(-1), 0);
    EXPECT_EQ(shop.getValidationErrorText(0), u"");
}

// A null ticket is refused with a single error whose page is -2, which keeps it apart from the -1
// of a conflict in the settings. The service can check a real ticket right afterwards.
TEST(JobCheck, ChecksTheSettingsOfATicket) {
    PrintShopMachine machine;
    PrintShop shop;
    const TKV_JobTicket ticket(u"Letter");
    EXPECT_FALSE(shop.validateTicket(nullptr));
    EXPECT_EQ(errors(shop), "-1003@-2");
    EXPECT_TRUE(shop.validateTicket(&ticket));
}

TEST(JobCheck, ComparesASettingWithWhatIsSelected) {
    PrintShopMachine machine;
    PrintShop shop;
    JobSettingsRecord job = shop.getJobSettings();
    // Takes over the selections before the job is changed, so the validator still has the old
    // destination when the booklet is checked.
    shop.loadValidatorSelections();
    job.sidesCode = 6;
    job.destination = 4;
    // The job itself names destination 4, which suits a booklet, but this check compares with the
    // selection and so finds 16026. It passes once the selection is 4 as well.
    EXPECT_EQ(shop.checkJobConstraints(job), 16026);
    shop.setValidatorSelection(SettingGroup::destination, 4);
    EXPECT_EQ(shop.checkJobConstraints(job), 0);
}

TEST(JobCheck, HasATextForEachConflict) {
    platform::Machine machine;
    machine.install(platform::samplePrinter("QIR-900"));
    LocalizedResources resources;
    // The printer handle is a temporary that lives until the end of this statement, long enough
    // for ResInit.
    ResInit(resources, OpenPrinterByName(TEXT("QIR-900")).get());
    std::vector<LONG> messages{16003, 16026, 16027, 16028, 16142};
    // The numbers 1 to 24 are conflict codes and not message ids, so they are translated before
    // their texts are looked up with the five ids above.
    for (LONG code = 1; code <= 24; ++code)
        messages.push_back(TKV_Validation::conflictMessageId(code));
    for (LONG message : messages)
        EXPECT_GT(ResLoadString(resources, message).size(), 10u) << message;
}
