// The print system's part: print tickets from settings, settings from tickets, and the printer's capabilities.
#pragma once

#include "driver/devmode/devmode.h"
#include "host.h"

// A feature of a ticket with the option that is chosen, or a parameter with its value.
struct TicketChoice {
    std::string name;
    std::string value;

    bool operator==(const TicketChoice&) const = default;
};

struct PrintTicket {
    std::string xml;  // with a line for each element
    std::vector<TicketChoice> choices;
};

PrintTicket printTicketOf(Host& host, const DriverDevmode& settings);
