// How the two parts of a settings record are checked: tables of rules, and what the printer allows.
#pragma once

#include <algorithm>

#include "config/configuration.h"
#include "config/paper_dimensions.h"
#include "driver/devmode/devmode.h"
#include "driver/devmode/devmode_fields.h"

class PrinterLimits {
  public:
    PrinterLimits(const PrinterConfiguration& printer, PaperList papers)
        : configuration(printer), _papers(GetPaperExtents(printer, papers)) {}

    // Of a whole page, held either way.
    bool hasPageSize(SHORT width, SHORT length) const;
    // Of a cover, a separator, an insert or a scaling target.
    bool hasPaper(SHORT code, SHORT width, SHORT length) const;
    bool hasMargins(const PrivateDevmode& settings) const;

    bool hasBin(SHORT bin) const;
    SHORT defaultBin() const;
    bool hasMedia(SHORT media) const;  // 1-based; 0 for a printer without media types
    bool hasQuality(const PrintQuality& quality) const;

    DWORD descriptionSize() const;  // of the binary description; no limit when it can't be measured
    bool hasColorCommands(LONG offset, LONG length) const;
    LONG colorCommandCount() const;  // at most one for each feature that corrects the colours of some objects

    const PrinterConfiguration& configuration;

  private:
    PaperExtents _papers;
};

// One row: what must hold for the settings "s", and the repair when it doesn't. "printer" knows what is allowed.
//
//     {RULE(OneOf(s.sFrontDuplex, 0, 1), s.sFrontDuplex = 1), HasFrontCover}
template <typename Settings>
struct DevmodeRule {
    bool (*holds)(const PrinterLimits& printer, const Settings& settings);
    void (*repair)(const PrinterLimits& printer, Settings& settings);
    bool (*applies)(const Settings& found) = nullptr;  // looks at the settings as they were before all repairs
};
#define RULE(condition, repair)                                                                     \
    [](const PrinterLimits& printer [[maybe_unused]], const auto& s) -> bool { return condition; }, \
        [](const PrinterLimits& printer [[maybe_unused]], auto& s) { repair; }

// A record that needs a third repair is given up.
class Repairs {
  public:
    template <typename Settings, size_t size>
    bool apply(const DevmodeRule<Settings> (&rules)[size], const PrinterLimits& printer, Settings& settings) {
        const Settings found = settings;
        for (const DevmodeRule<Settings>& rule : rules) {
            if ((rule.applies && !rule.applies(found)) || rule.holds(printer, settings)) continue;
            rule.repair(printer, settings);
            if (!count()) return false;
        }
        return true;
    }
    bool count(int repairs = 1) {
        _count += repairs;
        return _count < 3;
    }

  private:
    int _count = 0;
};

template <typename... Values>
bool OneOf(LONG value, Values... accepted) {
    return ((value == accepted) || ...);
}
inline bool Within(LONG value, LONG first, LONG last) { return value >= first && value <= last; }

template <typename Unit, size_t size>
bool IsTerminated(const Unit (&field)[size]) {
    return std::ranges::find(field, Unit{}) != std::end(field);
}
template <typename Unit, size_t size>
void Clear(Unit (&field)[size]) {
    std::ranges::fill(field, Unit{});
}
