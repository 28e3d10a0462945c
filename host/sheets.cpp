// Plays a user in front of the driver's property sheets.
#include <cstdio>

#include "render_module.h"
#include "settings.h"
#include "testing/steps.h"

using platform::User;

namespace {

struct Visit {
    std::filesystem::path pictures;  // a folder; empty for none
    std::vector<platform::Step> steps;
};

Visit parseVisit(Arguments arguments) {
    constexpr std::string_view kPictures = "pictures=";
    Visit visit;
    if (!arguments.empty() && arguments[0].starts_with(kPictures)) {
        visit.pictures = arguments[0].substr(kPictures.size());
        arguments.erase(arguments.begin());
    }
    try {
        visit.steps = platform::parseSteps(arguments);
    } catch (const platform::StepFailed& mistake) {
        throw WrongCall(mistake.what());
    }
    return visit;
}

// Steps that leave the sheet open end with OK.
void takeSteps(User& user, const std::vector<platform::Step>& steps) {
    for (const platform::Step& step : steps) {
        try {
            take(user, step);
        } catch (const platform::StepFailed& failure) {
            throw Problem(step.words() + ": " + failure.what());
        }
    }
    if (user.isOpen()) user.press("OK");
    if (user.isOpen()) throw Problem("the steps leave something open:\n" + user.screen());
}

// As the user finds them the next time.
void showPages(User& user, const std::filesystem::path& pictures) {
    if (!pictures.empty()) std::filesystem::create_directories(pictures);
    Columns table;
    for (const std::string& page : user.reopen().pages()) {
        const std::filesystem::path file = pictures.empty() ? pictures : pictures / (page + ".png");
        if (!file.empty()) user.open(page).picture(file);
        table.add({"Page", page, file.string()});
    }
    user.cancelAll();
    table.print();
}

}  // namespace

void usePreferences(Host& host, const Arguments& arguments) {
    const Visit visit = parseVisit(arguments);
    RenderModule(host.module(), host.printer()).serveDeviceContexts();
    User user;
    takeSteps(user.openPreferences(host.printerName()), visit.steps);
    const DriverDevmode settings = user.settings<DriverDevmode>();
    showPages(user, visit.pictures);
    showJob(host, settings, u"Untitled", 1);
}

void useProperties(Host& host, const Arguments& arguments) {
    const Visit visit = parseVisit(arguments);
    User user;
    takeSteps(user.openProperties(host.printerName()), visit.steps);
    showPages(user, visit.pictures);
}
