// What the tests of the older paper page and of its dialogs share.
#pragma once

#include "ids/legacy_controls.h"
#include "legacy/older_pages.h"

inline constexpr const char* kPaperPage = "Covers and scaling";

using Ids = std::set<int>;
inline constexpr const char* kSamples[] = {"QIR-900", "QIR-900-PCL", "QIR-900-Raster", "QIR-900-XPS"};

// The samples let nobody choose the tray of a cover.
inline platform::Printer withTraySwitch(const std::string& sample = "QIR-900") {
    return edited(platform::samplePrinter(sample), "NoTraySwitch", "None");
}

// Those of the controls that the user can see and use.
inline Ids usable(const platform::User& user, const Ids& controls) {
    Ids found;
    for (const int id : controls)
        if (user.visible(id) && user.enabled(id)) found.insert(id);
    return found;
}

// What the page writes whenever it applies: sheets without a paper of their own measure like Letter, the country's
// paper.
inline DriverDevmode appliedByPaperPage(DriverDevmode settings) {
    settings.priv.sFrontWidth = settings.priv.sBackWidth = 2159;
    settings.priv.sFrontLength = settings.priv.sBackLength = 2794;
    settings.priv.sScaleTarget = -1;
    return settings;
}
