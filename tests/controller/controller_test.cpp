// The controller's start, its catalogue and its ticket.
#include <gtest/gtest.h>

#include "controller/started_controller.h"
#include "engine/media/catalogue_files.h"
#include "ids/strings.h"

namespace {

using platform::utf8;

// Puts a second catalogue, Night, with the single medium Grey beside the one the controller starts
// with. Its .def file has the same folder and base name, which is how the sizes are found when
// only the .cat path is known.
struct Controller : testing::Test {
    PrintShopMachine machine;

    Controller() {
        machine.write("C:\\shop\\Night.cat", CatalogueFile("Night:Grey\nGrey:1:100:grey:plain:2:0:1\n"));
        machine.write("C:\\shop\\Night.def", CatalogueFile(kSizeLines));
    }
};

TEST_F(Controller, WithoutAnEngineHasDefaults) {
    TKV_Controller idle;
    EXPECT_TRUE(idle.isPristine());
    // Without an engine the call reports success and ends the pristine state, yet the value is not
    // kept: copies still reads as 1 below.
    EXPECT_EQ(idle.setFeature(Setting::copies, 5), 0);
    EXPECT_FALSE(idle.isPristine());
    for (const auto& [id, value] : {std::pair<DWORD, LONG>{Setting::copies, 1},
                                    {Setting::sheetOrder, 1},
                                    {Setting::paperSource, 1024},
                                    {Setting::centerScaledPage, 1},
                                    {Setting::scalePercent, 100},
                                    {Setting::edgeToEdge, 0},
                                    {Setting::store, -1}})
        EXPECT_EQ(idle.getFeature(id), value) << id;

    EXPECT_EQ(utf8(idle.getMediaColor(0) + idle.getMediaType(0) + idle.getPaperTypeText(0)), "whitePlainplain");
    EXPECT_EQ(std::tuple(idle.getMediaWeight(0), idle.getMediaSides(0), idle.findBodyMedium()),
              std::tuple(75u, 1u, -1));
    // In points, 72 to the inch, this is 8.5 x 11 inches.
    EXPECT_EQ(idle.getCurrentMediumSizePoints(), (SheetSize<DWORD>{612, 792}));
    EXPECT_EQ(idle.getStandardPaper(5).width, 2159u);

    // These calls have nothing to work on and must pass without effect; the error checked further
    // down is still 0 after them.
    idle.resetJobSettings();
    idle.loadSettingsFile(kSavedSettings, {});
    idle.setPageRangeValue({1, 2}, PageFeature::plex, 2);
    idle.clearPageRanges();
    idle.commitPageExceptions();
    EXPECT_EQ(idle.generateTicket(TKV_Controller::TicketForm::plain), 0);
    EXPECT_EQ(idle.checkPageExceptionFeature({1, 2}, PageFeature::plex, {}, 2), 0);
    EXPECT_TRUE(idle.validatePageExceptions());
    EXPECT_EQ(idle.checkMediumSelection(0), TKV_Service::kNoValidation);
    // The order counts: asking for the preference status records kNoPreference as the last error,
    // so the zero has to be read before it.
    EXPECT_EQ(idle.getLastError(), 0);
    EXPECT_EQ(idle.getPreferenceStatus(), TKV_Service::kNoPreference);
    EXPECT_EQ(idle.getLastError(), TKV_Service::kNoPreference);
}

TEST_F(Controller, WithoutItsCatalogueStillPrintsAndKeepsThePageExceptionsOfAFile) {
    StartedController job;
    job.useMedium({2, 3}, u"Blue");
    job.save();

    // Only opening the catalogue files fails; the settings file with the page exception can still
    // be read.
    machine.fail("CreateFileW", ERROR_ACCESS_DENIED, "Media.");
    StartedController broken(kSavedSettings);
    // Lifted before the checks, so that from here on only the recorded error, not the file, holds
    // the engine back.
    machine.failNothing();
    EXPECT_LT(broken.getLastError(), 0);
    EXPECT_EQ(broken.getPageRangeCount(), 0);
    EXPECT_NE(broken.ticket(), "");
    // The controller shows no page ranges while it has no catalogue, but holds on to those from
    // the file and writes them out again. Otherwise saving in this state would lose the user's
    // exceptions.
    EXPECT_EQ(StartedController(broken.save()).getPageRangeCount(), 1);

    broken.startEngine();
    EXPECT_LT(broken.getLastError(), 0) << "nothing is tried before the error is cleared";
    broken.clearLastError();
    broken.startEngine();
    EXPECT_EQ(broken.getMediaCount(), job.getMediaCount());
}

TEST_F(Controller, StartsWithARememberedCatalogueThatIsThere) {
    // The file starts with the length as text in four bytes, filled up with nulls, followed by the
    // path in UTF-16. The count of 4 is passed because the nulls would otherwise end the string
    // early.
    const auto remembered = [](const char* length, std::u16string_view path) {
        return std::string(length, 4) + std::string(reinterpret_cast<const char*>(path.data()), 2 * path.size());
    };
    // Makes the path \a exist, so that its row is refused for its length and not for a missing
    // file.
    machine.write("C:\\a", "");
    const struct {
        std::string file;
        // "catalogue sizes" means that the paths given to setCataloguePaths were used. The right
        // length for Night.cat is 17; 900 claims more than the file holds and the path is still
        // taken. A length of 0 or 1024, a catalogue that is gone and a file shorter than the four
        // bytes all lead back to the given paths.
        const char* paths;
    } rows[] = {
        {remembered("17\0\0", u"C:\\shop\\Night.cat"), "C:\\shop\\Night.cat C:\\shop\\Night.def"},
        {remembered("900\0", u"C:\\shop\\Night.cat"), "C:\\shop\\Night.cat C:\\shop\\Night.def"},
        {remembered("16\0\0", u"C:\\shop\\Gone.cat"), "catalogue sizes"},
        {remembered("0\0\0\0", u"C:\\shop\\Night.cat"), "catalogue sizes"},
        {remembered("1024", u"C:\\shop\\Night.cat"), "catalogue sizes"},
        {remembered("2\0\0\0", u"\\a"), "catalogue sizes"},  // too short for an ending
        {"1", "catalogue sizes"},
    };
    for (const auto& row : rows) {
        machine.write("C:\\job\\PCLUserDefinedPath", row.file);
        TKV_Controller controller;
        controller.setRememberedCatalogueFile(u"C:\\job\\", true);
        controller.setCataloguePaths(u"catalogue", u"sizes", {}, {});
        EXPECT_EQ(utf8(controller.getControllerCataloguePath() + u" " + controller.getDefinitionPath()), row.paths);
    }
}

TEST_F(Controller, ACatalogueThatWasLoadedIsThatOfLaterJobs) {
    StartedController sheet;
    EXPECT_FALSE(sheet.loadMediaCatalogue(u"C:\\shop\\Gone.cat", true));
    // A failed load must not raise the flag, or a page would redraw for nothing. Each flag is
    // cleared by its own query alone, so the one for settings is still up after the one for the
    // catalogue was read twice.
    EXPECT_FALSE(sheet.testAndClearChanged(Watched::catalogue));
    ASSERT_TRUE(sheet.loadMediaCatalogue(u"C:\\shop\\Night.cat", true));
    EXPECT_TRUE(sheet.testAndClearChanged(Watched::catalogue));
    EXPECT_FALSE(sheet.testAndClearChanged(Watched::catalogue));
    EXPECT_TRUE(sheet.testAndClearChanged(Watched::settings));
    sheet.save();

    // Set after the sheet is done, so only a write by the next controller fails the test. Starting
    // with a remembered catalogue may read that file but not write it anew.
    machine.during("WriteFile", "PSUserDefinedPath", [] { ADD_FAILURE() << "other jobs may be reading this file"; });
    EXPECT_EQ(utf8(StartedController(kSavedSettings).getMediaName(0)), "Grey");
}

TEST_F(Controller, AfterAResetChangesAreCheckedAgainstTheCataloguesOwnMedium) {
    // The first line names the medium for the body, here Sticky, although Letter is listed before
    // it. Sticky allows one side and Letter two, so the refusal of longEdge shows that the check
    // used Sticky.
    machine.write("C:\\job\\Media.cat",
                  CatalogueFile("Labels:Sticky\nLetter:1:75:white:plain:2:0:1\nSticky:1:100:white:plain:1:0:1\n"));
    StartedController job;
    EXPECT_EQ(utf8(job.getBodyMediumName()), "Sticky");
    EXPECT_EQ(job.setFeature(Setting::sides, Sides::longEdge), IDS_CONFLICT_BACK_SIDE);
}

TEST_F(Controller, AMissingAttributeIsAnError) {
    StartedController controller;
    // An index past the end yields the default weight and leaves the failure in the last error.
    EXPECT_EQ(utf8(controller.getPaperWeightText(99)), "75");
    EXPECT_LT(controller.getLastError(), 0);
}

TEST_F(Controller, KeepsTheLastTicketForABufferThatHoldsIt) {
    StartedController job;
    std::string buffer(4000, 'x');
    // With no ticket yet the copy reports success and leaves the buffer as it was, so a caller
    // cannot tell the two apart by the result.
    EXPECT_EQ(job.copyTicketText(buffer.data(), buffer.size()), 0);
    EXPECT_EQ(buffer, std::string(4000, 'x')) << "there is none yet";

    EXPECT_NE(job.ticket(TKV_Controller::TicketForm::pjl).find("\n@PJL COMMENT "), buffer.npos);
    job.setJobName(u"Manual");
    // A null name is ignored and does not clear the earlier one; the title below is still Manual.
    job.setJobName(nullptr);
    const size_t size = job.generateTicket(TKV_Controller::TicketForm::plain);
    // The size includes the terminating null. One byte less is refused, and the part of the buffer
    // that was offered is filled with nulls; the x behind it shows that nothing was written past
    // the given size.
    EXPECT_EQ(job.copyTicketText(buffer.data(), size - 1), TKV_JobTicket::kBufferTooSmall);
    EXPECT_EQ(buffer.substr(0, size), std::string(size - 1, '\0') + 'x');
    EXPECT_EQ(job.copyTicketText(buffer.data(), size), 0);
    EXPECT_EQ(buffer.find('\0'), size - 1);
    EXPECT_NE(buffer.find("\n%%Title: (Manual)\r"), buffer.npos);
    // The plain ticket has replaced the PJL one; only the last generated ticket is kept.
    EXPECT_EQ(buffer.find("@PJL"), buffer.npos);
}

}  // namespace
