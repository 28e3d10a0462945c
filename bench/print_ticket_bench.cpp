// What an application asks of the print-ticket provider at every change in its print dialog, on the sample press. Each
// call reads the user's lists anew; the rest of it should take at most five times as long as libxml2 needs to parse and
// write the same text.
#include "bench.h"
#include "printticket/print_system.h"

namespace {

constexpr int kRounds = 1000;

struct Call {
    const char* name;
    std::string text;
    Milliseconds provider = {}, libxml2 = {};
};

}  // namespace

int main() {
    platform::Machine machine;
    const ComScope com;
    const TicketPrinter press(machine, "QIR-900");

    Call write = {"settings to ticket", TextOf(press.TicketOf(press.defaults))};
    Call read = {"ticket to settings", write.text};
    Call capabilities = {"capabilities", TextOf(press.Capabilities())};
    Milliseconds lists;
    for (int round = 0; round < kRounds; ++round) {
        // The documents are the caller's to load and to free.
        XmlDocument written = EmptyTicket(), offered;
        const XmlDocument given = Loaded(read.text);
        write.provider.measure([&] { written = press.TicketOf(press.defaults, std::move(written)); });
        read.provider.measure([&] { press.SettingsOf(given, press.defaults); });
        capabilities.provider.measure([&] { offered = press.Capabilities(); });
        lists.measure([&] { ConfigReloadUserLists(*press.configuration); });
        for (Call* call : {&write, &read, &capabilities})
            call->libxml2.measure([&] { TextOf(Parsed(call->text)); });
    }

    printf("reading the user's lists: %.3f ms, taken off below\n", lists.best);
    for (const Call& call : {write, read, capabilities}) {
        const double time = call.provider.best - lists.best;
        printf("%-18s %.3f ms; libxml2 parses and writes its %zu bytes in %.3f ms: %.1f times as long\n", call.name,
               time, call.text.size(), call.libxml2.best, time / call.libxml2.best);
    }
}
