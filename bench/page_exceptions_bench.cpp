// How long a person waits for an edit of a job with 100 page exceptions, and of one with 1,000; and a printer for its
// ticket.
#include <functional>

#include "bench.h"
#include "engine/media/sample_media.h"
#include "engine/pages/TKV_PageCollection.h"
#include "engine/ticket/TKV_JobTicketItems.h"

namespace {

constexpr int kRounds = 50;

// A job is set up once and then edited again and again, so each edit finds what earlier rounds and
// earlier kinds of edit have left behind.
struct Job {
    SampleEngine engine;
    TKV_PageCollection pages;

    // Every other page has a medium of its own; the whole job is printed on both sides.
    explicit Job(LONG exceptions) {
        // One less than asked for, because the range for both sides is set besides: with 100, the
        // pages 2, 4 and so on up to 198 get a medium, and the hundredth setting covers the whole
        // document.
        for (LONG number = 1; number < exceptions; ++number)
            setMedium(2 * number, u"Blue");
        pages.setRangeValue(1, kLastPageOfDocument, PageFeature::plex, 2);
        refreshValidator();
        engine.loadTicketFromPreferences();
        // The engine is given the address of a member, so a job should stay where it was built;
        // the edits take it by reference.
        engine.setTicketPageCollection(&pages);
    }

    void setMedium(LONG page, WideView medium) {
        // The former medium goes first, so that setting one on the same page again replaces it.
        pages.removeFeature(page, page, PageFeature::medium, 0);
        pages.setRangeText(page, page, 1, medium, PageFeature::medium, 0);
        pages.setRangeValue(page, page, PageFeature::medium, 0);
    }

    // Builds the records anew from the page collection at each call. Edits that call it, directly
    // or through refreshValidator, therefore include this cost in their time, and it grows with
    // the number of ranges.
    std::vector<ExceptionRecord> exceptions() const {
        std::vector<ExceptionRecord> records(pages.getRangeCount());
        for (LONG range = 0; range < pages.getRangeCount(); ++range) {
            ExceptionRecord& record = records[range];
            pages.getRangeBounds(range, record.firstPage, record.lastPage);
            record.text = pages.getRangeText(range, 0);
            // A range that only sets something else, such as the sides, has no medium text and so
            // takes the medium of the body.
            record.useBodyMedia = record.text.empty();
            for (LONG index = 0; index < pages.getRangeItemCount(range); ++index) {
                RangeItem item;
                pages.getRangeItem(range, index, item.id, item.value);
                ApplyRangeItem(record, item);
            }
        }
        return records;
    }

    void refreshValidator() {
        // Without this, every refresh would add all the records once more to those of the refresh
        // before, and later rounds would measure a longer list.
        engine.clearValidatorExceptions();
        for (const ExceptionRecord& record : exceptions())
            engine.addValidatorException(record);
    }
};

}  // namespace

int main() {
    PrintShopMachine machine;
    Job small(100), large(1000);
    const struct {
        const char* name;
        void (*edit)(Job& job);
    } edits[] = {
        {"another medium for a page, with its check",
         [](Job& job) {
             // Rounds down to an even number, since only even pages have a medium of their own: a
             // count of 100 or 101 gives page 100, about the middle of 2 to 198.
             const LONG page = job.pages.getRangeCount() / 2 * 2;
             // The check comes before the change, so it sees the exceptions as they stood; the
             // validator gets the new state only after the change.
             job.engine.checkExceptionFeature(page, page, job.exceptions(), PageFeature::medium, u"Blue", 0);
             job.setMedium(page, u"Blue");
             job.refreshValidator();
         }},
        {"other sides for a page, with their check",
         [](Job& job) {
             const LONG page = job.pages.getRangeCount() / 2 * 2;
             job.engine.checkExceptionFeature(page, page, job.exceptions(), PageFeature::plex, {}, 1);
             job.pages.setRangeValue(page, page, PageFeature::plex, 1);
             job.refreshValidator();
         }},
        {"all exceptions against the job", [](Job& job) { job.engine.validateExceptions(); }},
        {"the whole job",
         [](Job& job) { job.engine.validateJobSettings(job.engine.getJobSettings(), job.exceptions()); }},
        {"the ticket of the job", [](Job& job) { job.engine.generateTicket(); }},
    };
    std::printf("%-45s %11s %11s\n", "page exceptions:", "100", "1,000");
    for (const auto& edit : edits) {
        // The large job has ten times the exceptions. A ratio near 10 therefore means time in
        // proportion to their number, and one near 100 means time growing with its square.
        const double few = BestTime(kRounds, [&] { edit.edit(small); }),
                     many = BestTime(kRounds, [&] { edit.edit(large); });
        std::printf("%-45s %8.3f ms %8.3f ms  %3.0f times\n", edit.name, few, many, many / few);
    }
}
