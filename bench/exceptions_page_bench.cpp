// How long an operator waits at the page exceptions page when every odd page of a long document is picked: from the
// choices in a panel until its Apply has ended. And at OK, which answers here with a message when the printer has no
// room for so much. The page runs in the driver's module itself.
#include <map>

#include "bench.h"
#include "testing/machine.h"
#include "ui/pageexceptions/exceptions_desk.h"

namespace {

constexpr int kCounts[] = {500, 5000, 50000};

// What OK does too before it closes the sheet.
void ApplyToTheJob(ExceptionsDesk& desk) { desk.user.press("Apply"); }

// Each step finds what those before it have set.
constexpr struct {
    const char* name;
    void (*take)(ExceptionsDesk&);
} kSteps[] = {
    {"medium", [](ExceptionsDesk& desk) { desk.useMedium("Blue"); }},
    {"OK", ApplyToTheJob},
    {"another medium", [](ExceptionsDesk& desk) { desk.useMedium("Pink"); }},
    {"sides", [](ExceptionsDesk& desk) { desk.layOut({IDC_EXC_DUPLEX}); }},
    {"image shift", [](ExceptionsDesk& desk) { desk.shiftByInches("0.5"); }},
    {"stapled subsets", [](ExceptionsDesk& desk) { desk.staple(); }},
    {"inserts", [](ExceptionsDesk& desk) { desk.insert("Cover"); }},
    {"OK with all", ApplyToTheJob},
    {"summary", [](ExceptionsDesk& desk) { desk.user.click(IDC_EXC_SUMMARY_PANEL); }},
    {"remove all", [](ExceptionsDesk& desk) { desk.user.click(IDC_EXC_SUMMARY_REMOVE_ALL); }},
};

}  // namespace

int main() {
    std::map<int, Milliseconds> times[std::size(kSteps)];
    for (const int count : kCounts) {
        for (int round = 0; round < (count < 50000 ? 7 : 1); ++round) {
            platform::Machine machine;
            machine.install(platform::samplePrinter("QIR-900"));
            platform::User user;
            ExceptionsDesk desk{user.openPreferences("QIR-900").open("Page exceptions")};
            desk.add("1.." + std::to_string(2 * count - 1)).check(IDC_EXC_ODD_PAGES);
            for (size_t step = 0; step < std::size(kSteps); ++step) {
                times[step][count].measure([&] { kSteps[step].take(desk); });
                if (step == 0 && std::ssize(user.items(IDC_EXC_MEDIA_LIST)) != count) return 1;
                if (user.isInterrupted()) user.dismiss();
            }
        }
    }

    printf("%-16s %12d %12d %12d   5000 : 500\n", "picked pages", kCounts[0], kCounts[1], kCounts[2]);
    for (size_t step = 0; step < std::size(kSteps); ++step) {
        printf("%-16s", kSteps[step].name);
        for (const int count : kCounts)
            printf(" %9.1f ms", times[step][count].best);
        printf(" %12.1f\n", times[step][5000].best / times[step][500].best);
    }
}
