// How long a person waits for an edit of a job with 100 page exceptions, and of one with 1,000.
#include <functional>

#include "bench.h"
#include "engine/TKV_Media.h"
#include "engine/TKV_PageCollection.h"
#include "engine/TKV_Preference.h"
#include "engine/TKV_ServiceValidation.h"
#include "engine/TKV_Validation.h"
#include "testing/machine.h"

namespace {

constexpr int kRounds = 50;

std::string CatalogueFile(std::string_view lines) {
    const std::u16string text = platform::wide(lines);
    return {reinterpret_cast<const char*>(text.data()), text.size() * sizeof(char16_t)};
}

struct Job {
    TKV_Media media{u"English", u"C:\\Media.cat", u"C:\\Media.def", u"white:blue", u"plain", ':', false};
    TKV_Preference preference{u"C:\\job\\settings", u"English"};
    TKV_Validation validator{&media};
    TKV_PageCollection pages;
    JobSettingsRecord settings;

    // Every other page has a medium of its own; the whole job is printed on both sides.
    explicit Job(LONG exceptions) {
        validator.setPreference(&preference);
        settings.bodyMedia = u"Letter";
        for (LONG number = 1; number < exceptions; ++number)
            setMedium(2 * number, u"Blue");
        pages.setRangeValue(1, kLastPageOfDocument, PageFeature::plex, 2);
        refreshValidator();
    }

    void setMedium(LONG page, WideView medium) {
        pages.removeFeature(page, page, PageFeature::medium, 0);
        pages.setRangeText(page, page, 1, medium, PageFeature::medium, 0);
        pages.setRangeValue(page, page, PageFeature::medium, 0);
    }

    std::vector<ExceptionRecord> exceptions() const {
        std::vector<ExceptionRecord> records;
        records.reserve(pages.getRangeCount());
        for (LONG range = 0; range < pages.getRangeCount(); ++range) {
            ExceptionRecord& record = records.emplace_back();
            pages.getRangeBounds(range, record.firstPage, record.lastPage);
            record.text = pages.getRangeText(range, 0);
            record.useBodyMedia = record.text.empty();
            DWORD value = 0;
            pages.getRangeItem(range, 0, record.featureId, value);
            if (record.featureId == PageFeature::plex) record.plex.value = value;
        }
        return records;
    }

    void refreshValidator() {
        validator.clearExceptions();
        for (const ExceptionRecord& record : exceptions())
            validator.insertException(record);
    }
};

double Time(const std::function<void()>& work) {
    Milliseconds time;
    for (int round = 0; round < kRounds; ++round)
        time.measure(work);
    return time.best;
}

}  // namespace

int main() {
    platform::Machine machine;
    machine.write("C:\\Media.def", CatalogueFile("8.5:11:612:792:0:Letter\r"))
        .write("C:\\Media.cat",
               CatalogueFile("Office:Letter\rLetter:1:75:white:plain:2:0:1\rBlue:1:75:blue:plain:2:0:1\r"))
        .write("C:\\Media.dat", std::string(12, '\0'));
    Job small(100), large(1000);
    const struct {
        const char* name;
        void (*edit)(Job& job);
    } edits[] = {
        {"another medium for a page, with its check",
         [](Job& job) {
             const LONG page = job.pages.getRangeCount() / 2 * 2;
             job.validator.checkExceptionFeature(page, page, job.exceptions(), PageFeature::medium, u"Blue", 0);
             job.setMedium(page, u"Blue");
             job.refreshValidator();
         }},
        {"other sides for a page, with their check",
         [](Job& job) {
             const LONG page = job.pages.getRangeCount() / 2 * 2;
             job.validator.checkExceptionFeature(page, page, job.exceptions(), PageFeature::plex, {}, 1);
             job.pages.setRangeValue(page, page, PageFeature::plex, 1);
             job.refreshValidator();
         }},
        {"all exceptions against the job", [](Job& job) { job.validator.checkExceptions(); }},
        {"the whole job",
         [](Job& job) { TKV_ServiceValidation().validateJob(job.settings, job.exceptions(), job.media); }},
    };
    std::printf("%-45s %11s %11s\n", "page exceptions:", "100", "1,000");
    for (const auto& edit : edits) {
        const double few = Time([&] { edit.edit(small); }), many = Time([&] { edit.edit(large); });
        std::printf("%-45s %8.3f ms %8.3f ms  %3.0f times\n", edit.name, few, many, many / few);
    }
}
