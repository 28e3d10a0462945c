/*
 * Runs the driver's ticket engine on a sample job and prints the ticket it writes. The catalogue
 * files are copied into place first, because the engine reads them when it is created. After the
 * media are listed, the job and its page exceptions are set, then the preferences are loaded, the
 * ticket is generated and its text fetched. That order has to be kept: each step works on what the
 * engine holds from the ones before.
 */
#include <cstdio>

#include "config/store/printer_access.h"
#include "config/store/settings_file.h"
#include "engine/pages/TKV_PageCollection.h"
#include "engine/service/TKV_Service.h"
#include "host.h"

using platform::utf8;

namespace {

// Used as the beginning of file names, not as a folder: with the extension "cat" it gives
// C:\Users\Public\Media.cat.
constexpr char kFolder[] = "C:\\Users\\Public\\Media";

// The driver gives every user a copy of the catalogue and its companions under the names that the engine expects.
std::u16string copyOfCatalogue(Host& host, std::string_view extension, std::string_view delivered) {
    const std::string path = std::string(kFolder) + "." + std::string(extension);
    host.machine().write(path, host.machine().read(host.driverFile("Media." + std::string(delivered))));
    return platform::wide(path);
}

void showMedia(TKV_Service& engine) {
    Columns table;
    table.add({"Medium", "Inches or mm", "g/m2", "Colour", "Type", "Printed on"});
    for (LONG index = 0; index < engine.getMediaCount(); ++index) {
        // Indexed directly with what getMediumSides returns, so that has to be 0, 1 or 2.
        static constexpr const char* sides[] = {"no side (inserted)", "one side", "both sides"};
        WideView width, height;
        bool millimetres;
        // Fills all three. The unit is not shown by itself; the column's heading names both.
        engine.getMediumSizeText(index, width, height, millimetres);
        table.add({utf8(engine.getMediumName(index)), utf8(width) + " x " + utf8(height),
                   std::to_string(engine.getMediumWeight(index)), utf8(engine.getMediumColour(index)),
                   utf8(engine.getMediumType(index)), sides[engine.getMediumSides(index)]});
    }
    table.print();
}

// Fifty menus: booklets with a cover, blue pages in the middle and tabs before page 5.
void chooseMenus(TKV_Service& engine, TKV_PageCollection& pages) {
    // Starts from the engine's own record, so that fields not set here keep their values.
    JobSettingsRecord job = engine.getJobSettings();
    job.copies = 50;
    job.sidesCode = 6;
    job.bookletSize = 20;
    job.destination = 4;
    job.staple = 5;
    job.frontCoverKind = 4;
    job.frontCoverMedia = TEXT("Cover");
    engine.setJobSettings(job);
    engine.setTicketTitle("Menu");

    // Each range is described twice, once by text and once by value, with the same first and last
    // page: 5 to 5 for the tabs, 9 to 12 for the blue sheets.
    pages.setRangeText(5, 5, PageFeature::insertBefore, TEXT("Tabs5"), PageFeature::insertBefore, kUnset, false);
    pages.setRangeValue(5, 5, PageFeature::insertBefore, kUnset);
    pages.setRangeText(9, 12, 1, TEXT("Blue"), PageFeature::medium, 0);
    pages.setRangeValue(9, 12, PageFeature::medium, 0);
    // The engine gets the address of the collection. It belongs to showTicket, so it still exists
    // when the ticket is generated.
    engine.setTicketPageCollection(&pages);
}

}  // namespace

void showTicket(Host& host, const Arguments&) {
    const std::u16string catalogue = copyOfCatalogue(host, "cat", "pcf"), sizes = copyOfCatalogue(host, "def", "def");
    // The path is not needed: the engine is told of the other two files and looks for this one
    // under the same beginning.
    copyOfCatalogue(host, "dat", "dat");
    TKV_Service engine(u"English", sizes, catalogue);
    // Checked before showMedia, which would otherwise list from a catalogue that was not read.
    if (engine.getMediaStatus() != 0)
        throw Problem("the media catalogue cannot be read: status " + std::to_string(engine.getMediaStatus()));
    showMedia(engine);

    const WideText settings = FindDriverFile(host.printer(), nullptr, TEXT(".ini"));
    engine.setTicketDriverBuild(ReadBrandingText(settings, TEXT("Build")));
    TKV_PageCollection pages;
    chooseMenus(engine, pages);
    engine.loadTicketFromPreferences();
    if (engine.generateTicket() != 0)
        throw Problem("the job gets no ticket: error " + std::to_string(engine.getTicketResult()));
    // The engine tells the length first, then copies into a buffer of just that size. Both calls
    // need a ticket that was generated without error.
    std::string text(engine.getTicketTextLength(), '\0');
    engine.copyTicketText(text.data(), text.size());
    // Leaves line ends as a bare "\n" for the console.
    std::erase(text, '\r');
    std::printf("\n  Fifty menus, as the printer is told:\n\n%s", text.c_str());
}
