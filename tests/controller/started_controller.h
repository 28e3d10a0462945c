// The settings controller of a sample printer, on a PrintShopMachine, and what the page-exception editor does with it.
#pragma once

#include <stdexcept>
#include <string>

#include "controller/TKV_Controller.h"
#include "engine/media/sample_media.h"

inline constexpr WideView kSavedSettings = u"C:\\job\\saved.dsf";

inline void StartWithSampleMedia(TKV_Controller& controller) {
    // This text comes back in the ticket after "%Driver Build: ".
    controller.setBuildString(u"1.0.0");
    controller.setCataloguePaths(u"C:\\job\\Media.cat", u"C:\\job\\Media.def", {}, {});
    controller.startEngine();
    controller.setLanguageId(9);
    controller.setRememberedCatalogueFolder(u"C:\\job\\", false);
}

struct StartedController : TKV_Controller {
    StartedController() { StartWithSampleMedia(*this); }
    // Delegating to the default constructor first means that the engine runs and the sample media
    // are known before the file is loaded.
    explicit StartedController(WideView settingsFile) : StartedController() { loadSettingsFile(settingsFile, {}); }

    // Throws when the change is refused, so a test can't go on with a preparation that failed.
    // Tests that expect a refusal call setFeature themselves.
    void set(DWORD id, DWORD value, WideView text = {}) {
        if (setFeature(id, value, text) != 0) throw std::runtime_error("setting " + std::to_string(id) + " is refused");
    }
    void choose(DWORD id, WideView medium) { set(id, findMediaByName(medium), medium); }

    // Each save goes to the same path and replaces the one before. Page exceptions are committed
    // before writing, and the path is returned so that the call can be passed straight to the
    // constructor that loads it.
    WideView save() {
        setPreferencePath(kSavedSettings);
        commitPageExceptions();
        if (savePreferences() != 0) throw std::runtime_error("the settings are not saved");
        return kSavedSettings;
    }

    // The comment block; its lines end with "\n" here.
    std::string ticket(TicketForm form = TicketForm::plain) {
        // generateTicket gives the length to reserve, and copyTicketText then fills the buffer.
        std::string text(generateTicket(form), '\0');
        copyTicketText(text.data(), text.size());
        std::erase(text, '\r');
        // Going through c_str ends the text at its first zero character, which drops the unused
        // rest of the buffer.
        return text.c_str();
    }

    // What it says after a keyword, with the lines that continue that one.
    std::string ticketLine(const std::string& keyword) {
        const std::string text = ticket();
        // The leading line break makes the keyword match only at the start of a line, so it isn't
        // found in the very first line.
        const size_t found = text.find("\n" + keyword);
        if (found == text.npos) return "";
        const size_t start = found + 1 + keyword.size();
        size_t end = text.find('\n', start);
        // A line that begins with "%%+" continues the one before, so the end moves on past each of
        // them.
        while (text.compare(end, 4, "\n%%+") == 0)
            end = text.find('\n', end + 1);
        return text.substr(start, end - start);
    }

    // Any medium on these pages is removed before the new one is set. The range is looked up only
    // after that, because its index is needed for the punch item.
    void useMedium(PageSpan pages, WideView medium, bool punched = true) {
        removePageRangeFeature(pages, PageFeature::medium, 0);
        setPageRangeFeatureText(pages, kMediumText, medium, PageFeature::medium, 0);
        setPageRangeValue(pages, PageFeature::medium, 0);
        setPageRangeItem(findPageRangeWithItem(pages, PageFeature::medium), PageFeature::punch,
                         punched ? getPunchValue() : 0);
    }

    void insert(PageSpan pages, DWORD where, WideView medium, bool punched = true, DWORD output = kUnset) {
        setPageRangeFeatureText(pages, where, medium, where, output);
        setPageRangeValue(pages, where, output);
        // Takes the last range to be the one just added.
        setPageRangeItem(getPageRangeCount() - 1, PageFeature::punch, punched ? getPunchValue() : 0);
    }

    // Returns its index.
    LONG makeSubset(PageSpan pages, DWORD output) {
        // The pages must first give up this output, then the subset is set, and its range finally
        // gets the output as an item.
        removePageRangeFeature(pages, PageFeature::output, output);
        setPageRangeFeatureText(pages, kMediumText, {}, PageFeature::subset, output);
        setPageRangeValue(pages, PageFeature::subset, output);
        const LONG range = findPageRangeWithItem(pages, PageFeature::subset);
        setPageRangeItem(range, PageFeature::output, output);
        return range;
    }
};
