// How the time for a job's page exceptions grows with their number: giving every odd page a medium with its checks,
// then saving the job and loading it.
#include "bench.h"
#include "controller/started_controller.h"

namespace {

void GiveOddPagesAMedium(StartedController& job, LONG count) {
    std::vector<PageSpan> spans;
    for (LONG page = 1; page < 2 * count; page += 2)
        spans.push_back({page, page});
    for (const DWORD feature : {PageFeature::medium, PageFeature::punch})
        spans.resize(job.countAllowedSpans(spans, feature, u"Blue", 0));
    job.setMediumOnSpans(spans, u"Blue");
    job.loadValidatorExceptions();
}

}  // namespace

int main() {
    PrintShopMachine machine;
    printf("%8s %12s %12s %12s %12s\n", "ranges", "apply", "apply again", "save", "load");
    for (const LONG count : {500, 5000, 50000}) {
        Milliseconds apply, applyAgain, save, load;
        for (int round = 0; round < 7; ++round) {
            StartedController job, next;
            job.setPageRangeValue({1, kLastPageOfDocument}, PageFeature::plex, Sides::longEdge);
            apply.measure([&] { GiveOddPagesAMedium(job, count); });
            applyAgain.measure([&] { GiveOddPagesAMedium(job, count); });
            save.measure([&] { job.save(); });
            load.measure([&] { next.loadSettingsFile(kSavedSettings, {}); });
            if (next.getPageRangeCount() != count + 1) return 1;
        }
        printf("%8d %9.2f ms %9.2f ms %9.2f ms %9.2f ms\n", static_cast<int>(count), apply.best, applyAgain.best,
               save.best, load.best);
    }
}
