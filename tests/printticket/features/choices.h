// Tables of settings and the options that stand for them in a ticket.
//
//     expectBothWays(press, {{SET(s.pub.dmOrientation = 2), "psk:PageOrientation", "psk:Landscape"}});
#pragma once

#include <functional>

#include "printticket/bound_provider.h"

using SettingsChange = std::function<void(DriverDevmode&)>;
#define SET(...) [=]([[maybe_unused]] DriverDevmode& s) { __VA_ARGS__; }

inline void unchanged(DriverDevmode&) {}

inline DriverDevmode changed(DriverDevmode settings, const SettingsChange& change) {
    change(settings);
    return settings;
}

// The defaults come back from their ticket as they are, once they say in the ticket's way that they have neither an
// image type nor colour management.
inline DriverDevmode defaultsWith(BoundProvider& press, const SettingsChange& change = unchanged) {
    DriverDevmode settings = press.defaults();
    settings.priv.extension.sImageType = 2;
    settings.pub.dmFields |= DM_ICMMETHOD;
    settings.pub.dmICMMethod = DMICMMETHOD_NONE;
    return changed(settings, change);
}

struct Choice {
    SettingsChange change;
    std::string feature;
    std::string options;
};

inline void expectWritten(BoundProvider& press, const std::vector<Choice>& choices) {
    const DriverDevmode defaults = defaultsWith(press);
    for (const Choice& choice : choices)
        EXPECT_EQ(press.ticketOf(changed(defaults, choice.change)).options(choice.feature), choice.options)
            << choice.feature << ", row " << &choice - choices.data();
}

// The ticket also makes the change in the default settings, and no other.
inline void expectBothWays(BoundProvider& press, const std::vector<Choice>& choices) {
    const DriverDevmode defaults = defaultsWith(press);
    for (const Choice& choice : choices) {
        SCOPED_TRACE(choice.feature + ", row " + std::to_string(&choice - choices.data()));
        const DriverDevmode settings = changed(defaults, choice.change);
        const Ticket ticket = press.ticketOf(settings);
        EXPECT_EQ(ticket.options(choice.feature), choice.options);
        EXPECT_EQ(differences(settings, press.settingsOfDocument(loadDocument(ticket.text()), defaults)), "");
    }
}

// Parts of another program's ticket, and what they change in the default settings or in changed ones.
struct Reading {
    std::string parts;
    std::string changes;
    SettingsChange before = unchanged;
};

inline void expectRead(BoundProvider& press, const std::vector<Reading>& readings) {
    const DriverDevmode defaults = defaultsWith(press);
    for (const Reading& reading : readings)
        EXPECT_EQ(press.changesBy(reading.parts, changed(defaults, reading.before)), reading.changes) << reading.parts;
}

// A sample in another output language.
inline platform::Printer speaking(std::string_view sample, const std::string& language) {
    return edited(sample, "CFG.XML", {{"PDLMajorLevel=", "PDLMajorLevel=\"" + language + "\" Was="}});
}
