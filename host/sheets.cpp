/*
 * Lets a scripted user work the driver's property sheets and shows what comes of it. Both commands
 * parse their arguments, open a sheet, take the steps and open the sheet again to list its pages.
 * The preferences also yield a settings record, which goes on to showJob. Mistakes in the
 * arguments end as WrongCall, steps that fail on the sheet as Problem.
 */
#include "sheets.h"

#include "commands.h"
#include "render_module.h"
#include "settings.h"

using platform::User;

namespace {

struct Visit {
    std::filesystem::path pictures;  // a folder; empty for none
    std::vector<platform::Step> steps;
};

// The folder is taken off first, so that parseSteps sees nothing but steps. The try covers the
// whole body and turns a step that cannot be parsed into a wrong call.
Visit parseVisit(Arguments arguments) try {
    const std::filesystem::path pictures = takePictureFolder(arguments);
    return {pictures, platform::parseSteps(arguments)};
} catch (const platform::StepFailed& mistake) {
    throw WrongCall(mistake.what());
}

std::filesystem::path pictureOf(const std::string& page, const std::filesystem::path& pictures) {
    return pictures / (page + ".png");
}

void showPages(User& user, const std::filesystem::path& pictures) {
    Columns table;
    for (const std::string& page : visitPages(user, pictures))
        table.add({"Page", page, pictures.empty() ? "" : pictureOf(page, pictures).string()});
    table.print();
}

}  // namespace

// Looks at the first argument alone and changes the caller's list: with "pictures=out" it returns
// "out" and removes the argument. Anything else in first place leaves the list as it was.
std::filesystem::path takePictureFolder(Arguments& arguments) {
    constexpr std::string_view kPictures = "pictures=";
    if (arguments.empty() || !arguments[0].starts_with(kPictures)) return {};
    const std::filesystem::path folder = arguments[0].substr(kPictures.size());
    if (folder.empty()) throw WrongCall("pictures= needs the name of a folder");
    arguments.erase(arguments.begin());
    return folder;
}

void takeSteps(User& user, const std::vector<platform::Step>& steps) {
    for (const platform::Step& step : steps) {
        try {
            take(user, step);
        } catch (const platform::StepFailed& failure) {
            throw Problem(step.words() + ": " + failure.what());
        }
    }
    // The steps may have closed the sheet themselves, so OK is pressed only if something is open.
    // If a window is still there afterwards, its text goes into the error, as it may say why.
    if (user.isOpen()) user.press("OK");
    if (user.isOpen()) throw Problem("the steps leave something open:\n" + user.screen());
}

// Needs a sheet that was opened before, since it reopens it. The sheet is left through Cancel, so
// that looking at the pages accepts nothing. Without a folder no page is opened for a picture.
std::vector<std::string> visitPages(User& user, const std::filesystem::path& pictures) {
    const std::vector<std::string> pages = user.reopen().pages();
    if (!pictures.empty()) {
        std::filesystem::create_directories(pictures);
        for (const std::string& page : pages)
            user.open(page).picture(pictureOf(page, pictures));
    }
    user.cancelAll();
    return pages;
}

void usePreferences(Host& host, const Arguments& arguments) {
    const Visit visit = parseVisit(arguments);
    // Has to come before the sheet opens, so that device contexts are already served when the
    // driver's pages ask for them.
    RenderModule(host.module(), host.printer()).serveDeviceContexts();
    User user;
    takeSteps(user.openPreferences(host.printerName()), visit.steps);
    // Read after the steps have ended and before showPages opens the sheet again and cancels it.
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
