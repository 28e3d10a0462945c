// What the constraint file of the sample printers allows.
#include "engine/print_shop.h"

namespace {

constexpr LONG kUnused = 0;

// Returns the message number of the refusal, or 0 if the value is allowed. A new shop for each
// question keeps earlier selections out of it. The job goes in before the selections are loaded,
// and the question comes last.
LONG check(const JobSettingsRecord& job, LONG setting, LONG value) {
    PrintShop shop;
    shop.setJobSettings(job);
    shop.loadValidatorSelections();
    LONG conflict = kUnused;
    return shop.checkConstraint(setting, value, conflict, true);
}

}  // namespace

// A job has these settings, and then one more changes.
TEST(SampleRules, RefuseWhatThePrinterCannotDo) {
    // Must exist before the first PrintShop, whose engine opens these files.
    PrintShopMachine machine;
    // A rule holds from both sides: plex 6 is refused with 16026 at the default destination, and
    // so is destination 1 once the job has sides code 6. A lambda without captures converts to the
    // function pointer, which fixes its auto parameter as JobSettingsRecord.
    const struct {
        void (*choose)(JobSettingsRecord& job);
        LONG setting, value, message;
    } rows[] = {
        {[](auto&) {}, SettingGroup::plex, 6, 16026},
        {[](auto& job) { job.destination = 4; }, SettingGroup::plex, 6, 0},
        {[](auto& job) { job.destination = 4, job.sidesCode = 6; }, SettingGroup::destination, 1, 16026},
        {[](auto&) {}, SettingGroup::staple, 2, 16027},
        {[](auto& job) { job.destination = 2; }, SettingGroup::staple, 2, 0},
        {[](auto& job) { job.destination = 2; }, SettingGroup::staple, 5, 16028},
        {[](auto& job) { job.destination = 2, job.staple = 4; }, SettingGroup::destination, 1, 16027},
        {[](auto& job) { job.destination = 2, job.bodyMedia = u"Tabloid"; }, SettingGroup::staple, 2, 16011},
        {[](auto&) {}, SettingGroup::trim, 1, 16025},
        {[](auto&) {}, SettingGroup::trim, 0, 0},
        {[](auto&) {}, SettingGroup::jog, 1, 16022},
        {[](auto& job) { job.bodyMedia = u"Labels"; }, SettingGroup::plex, 2, 16004},
        {[](auto& job) { job.bodyMedia = u"Labels"; }, SettingGroup::plex, 1, 0},
        {[](auto& job) { job.bodyMedia = u"Labels"; }, SettingGroup::sheetOrder, 2, 16006},
        {[](auto& job) { job.bodyMedia = u"Cover"; }, SettingGroup::punch, 3, 16134},
        {[](auto& job) { job.sidesCode = 4; }, SettingGroup::destination, 4, 16120},
        {[](auto& job) { job.frontCoverMedia = u"Labels"; }, SettingGroup::frontCover, 4, 16004},
        {[](auto& job) { job.frontCoverMedia = u"Labels"; }, SettingGroup::frontCover, 2, 0},
    };
    for (const auto& row : rows) {
        // Starts from the default job each time, so no row inherits what another one chose.
        JobSettingsRecord job = PrintShop().getJobSettings();
        row.choose(job);
        EXPECT_EQ(check(job, row.setting, row.value), row.message) << row.setting << " = " << row.value;
    }
}
