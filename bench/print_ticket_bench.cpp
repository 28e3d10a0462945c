// What an application asks of the print-ticket provider at every change in its print dialog, on the sample press. Each
// call reads the user's lists anew; the rest of it should take at most five times as long as libxml2 needs to parse and
// write the same text.
#include "bench.h"
#include "printticket/print_system.h"

namespace {

constexpr int kRounds = 1000;

// Each kind of work has its rounds to itself, so that none finds the caches full of another's.
template <typename Round>
double BestOf(Round round) {
    Milliseconds time;
    for (int count = 0; count < kRounds; ++count)
        round(time);
    return time.best;
}

void Report(const char* call, double time, const std::string& text) {
    const double libxml2 = BestOf([&](Milliseconds& round) { round.measure([&] { TextOf(Parsed(text)); }); });
    printf("%-18s %.3f ms; libxml2 parses and writes its %zu bytes in %.3f ms: %.1f times as long\n", call, time,
           text.size(), libxml2, time / libxml2);
}

}  // namespace

int main() {
    platform::Machine machine;
    const ComScope com;
    const TicketPrinter press(machine, "QIR-900");
    const std::string ticketText = TextOf(press.TicketOf(press.defaults));

    const double lists =
        BestOf([&](Milliseconds& round) { round.measure([&] { ConfigReloadUserLists(*press.configuration); }); });
    // The documents are the caller's to load and to free.
    const double writing = BestOf([&](Milliseconds& round) {
        XmlDocument ticket = EmptyTicket();
        round.measure([&] { ticket = press.TicketOf(press.defaults, std::move(ticket)); });
    });
    const double reading = BestOf([&](Milliseconds& round) {
        const XmlDocument ticket = Loaded(ticketText);
        round.measure([&] { press.SettingsOf(ticket, press.defaults); });
    });
    const double offering = BestOf([&](Milliseconds& round) {
        XmlDocument capabilities;
        round.measure([&] { capabilities = press.Capabilities(); });
    });

    printf("reading the user's lists: %.3f ms, taken off below\n", lists);
    Report("settings to ticket", writing - lists, ticketText);
    Report("ticket to settings", reading - lists, ticketText);
    Report("capabilities", offering - lists, TextOf(press.Capabilities()));
}
