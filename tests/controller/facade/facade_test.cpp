/*
 * Checks the free functions through which the pages reach the controller of their thread. Without
 * a controller they answer with fixed defaults. With one, they convert units, texts and
 * enumerations on the way in and out. The fixture creates a controller for the test's thread and
 * removes it afterwards, and a save followed by a fresh controller shows what survives in the
 * settings file.
 */
#include <gtest/gtest.h>

#include <thread>

#include "controller/facade/current_controller.h"
#include "controller/facade/image_placement.h"
#include "controller/facade/job_settings.h"
#include "controller/facade/job_ticket.h"
#include "controller/facade/media_catalogue.h"
#include "controller/facade/page_exceptions.h"
#include "controller/facade/settings_files.h"
#include "controller/started_controller.h"
#include "engine/media/catalogue_files.h"

namespace {

using platform::utf8;

// The new controller has to be the current one before the sample media are loaded, because it is
// fetched again through CurrentController.
void StartController() {
    ExchangeController(std::make_unique<TKV_Controller>());
    StartWithSampleMedia(*CurrentController());
}

struct Facade : testing::Test {
    PrintShopMachine machine;

    Facade() { StartController(); }
    // The controller goes before the machine member, whose files it works with, and the thread is
    // left without one for tests that expect none.
    ~Facade() override { ExchangeController(nullptr); }

    // The settings pass through the file alone, since StartController replaces the controller in
    // between. A failed assertion here ends only this helper, not the test that called it.
    void closeAndOpenAgain() {
        UiSetPreferencePath(kSavedSettings);
        ASSERT_EQ(UiSavePreferences(), 0);
        StartController();
        UiLoadSettingsFile({}, WideText(kSavedSettings));
    }
};

// There is no common value for "no controller": features give -1, copies 1, and saving reports 0
// although nothing was written. Validation fails with one error, and the edge erase comes back in
// the unit that was asked for.
TEST(FacadeWithoutController, HasItsDefaults) {
    EXPECT_EQ(UiSetFeature(Setting::copies, 5), -1);
    EXPECT_EQ(UiGetFeature(Setting::copies), -1);
    EXPECT_EQ(UiGetCopies(), 1u);
    EXPECT_EQ(UiGetUsualPunchValue(), 0u);
    EXPECT_EQ(UiTestAndClearChanged(Watched::catalogue), Change::unchanged);
    EXPECT_EQ(UiGetCustomInsertion().kind, InsertionKind::none);
    EXPECT_EQ(UiGenerateJobTicket(TicketOutput::postScript), 0);
    EXPECT_EQ(UiSavePreferences(), 0);
    EXPECT_EQ(UiGetReservedWord(), 7u);

    EXPECT_EQ(UiLoadMediaCatalogue(u"C:\\job\\Media.cat"), CatalogueLoad::failed);
    EXPECT_EQ(UiGetMediaSides(0), MediaSides::two);
    EXPECT_TRUE(UiGetMediaPunchable(0));
    EXPECT_EQ(UiGetMediaSizeInches(0), (SheetSize<float>{8.5f, 11}));
    EXPECT_EQ(utf8(UiGetMediaColor(0) + UiGetMediaWeight(0) + UiGetMediaSizeText(0).text +
                   UiGetJobSettingsText(Setting::bodyMedium)),
              "");
    EXPECT_EQ(UiGetStandardPaperStringId(0), 1u);

    EXPECT_EQ(UiFindPageRangeWithItem({1, 1}, PageFeature::medium), -1);
    EXPECT_FALSE(UiValidatePageExceptions());
    EXPECT_EQ(UiGetValidationErrorCount(), 1);
    EXPECT_EQ(UiGetShiftSetting(0).setting.placementMode, 0u);
    EXPECT_EQ(UiGetEdgeErase(PlacementUnit::millimetres), (EdgeErase{{.unit = PlacementUnit::millimetres, .mode = 1}}));
}

TEST_F(Facade, EveryThreadHasItsOwnController) {
    // The two threads use different counts, so a controller shared between them would show up as 9
    // at the end. The failed start noted on the other thread must not reach this thread's status
    // either.
    UiSetCopies(5);
    std::thread([] {
        EXPECT_EQ(UiGetFeature(Setting::copies), -1);
        NoteFailedControllerStart();
        StartController();
        UiSetCopies(9);
        ExchangeController(nullptr);
    }).join();
    EXPECT_EQ(UiGetCopies(), 5u);
    EXPECT_EQ(ControllerStartStatus(), 0);
}

TEST_F(Facade, WhatThePagesSetIsThereWhenTheyOpenAgain) {
    ASSERT_EQ(UiSetFeature(Setting::backCoverMedium, 7, UiGetMediaName(7)), 0);
    UiSetCustomInsertion(InsertionKind::text, InsertionPlace::end, "%%Shop: night shift", u"C:\\notes.txt");
    UiSetOption(Setting::controlDBefore, true);
    UiSetOption(Setting::postScriptErrors, false);
    // Lengths come back in points: 25.4 mm is one inch and gives 72, and -12.7 mm gives -36. The
    // edge erase below names no unit and is taken as inches, so 0.5 gives 36.
    UiSetImageAlignment({.on = true, .unit = PlacementUnit::millimetres, .mode = 2}, {25.4f, 0, -12.7f, 0});
    UiSetEdgeErase({.on = true, .sameOnBack = true}, {1, 0.5f});
    UiSetPageRangeFeatureSimple({4, 6}, PageFeature::rotation, Rotation::by180);
    EXPECT_TRUE(UiTestAndClearSettingsReplaced());
    // The first query cleared the flag.
    EXPECT_FALSE(UiTestAndClearSettingsReplaced());
    closeAndOpenAgain();

    EXPECT_EQ(utf8(UiGetJobSettingsText(Setting::backCoverMedium)), "Cover");
    EXPECT_EQ(utf8(UiGetCustomInsertion().filePath), "C:\\notes.txt");
    // Only controlDBefore and postScriptErrors were set; the other three show that their defaults
    // come through the file unchanged.
    EXPECT_EQ((std::array{UiGetFeature(Setting::controlDBefore), UiGetFeature(Setting::controlDAfter),
                          UiGetFeature(Setting::imageCompression), UiGetFeature(Setting::postScriptErrors),
                          UiGetFeature(Setting::passThrough)}),
              (std::array{1, 0, 1, 0, 1}));
    EXPECT_EQ(UiGetImageAlignment(), (ImageAlignment{{true, PlacementUnit::millimetres, false, 2}, {72, 0, -36, 0}}));
    EXPECT_EQ(UiGetEdgeErase(), (EdgeErase{{true, PlacementUnit::inches, true, 1}, {72, 36}}));
    EXPECT_EQ(UiGetAlignmentUnit(), PlacementUnit::millimetres);
    EXPECT_TRUE(UiGetPageRange(0).isOn({4, 6}));

    std::string text(UiGenerateJobTicket(TicketOutput::postScript), '\0');
    EXPECT_EQ(UiCopyJobTicketText(text.data(), text.size()), 0);
    EXPECT_NE(text.find("\n%%Shop: night shift"), text.npos) << text;

    // Switching the alignment off discards the mode and the lengths passed with it, so the result
    // equals a default one.
    UiSetImageAlignment({.on = false, .mode = 2}, {1, 1, 1, 1});
    EXPECT_EQ(UiGetImageAlignment(), ImageAlignment());
    UiResetJobSettings();
    EXPECT_EQ(UiGetCustomInsertion(), CustomInsertionBlock());
    EXPECT_EQ(UiGetPageRangeCount(), 0);
}

TEST_F(Facade, EachOfTheJobsMediaHasItsOwnName) {
    // All six are set before the first is read, so that a name kept in a place shared by two
    // settings would be overwritten and noticed.
    const DWORD settings[] = {Setting::bodyMedium,      Setting::secondMedium,    Setting::frontCoverMedium,
                              Setting::backCoverMedium, Setting::errorPageMedium, Setting::separatorMedium};
    for (LONG medium = 0; medium < std::ssize(settings); ++medium)
        ASSERT_EQ(UiSetFeature(settings[medium], medium, UiGetMediaName(medium)), 0);
    for (LONG medium = 0; medium < std::ssize(settings); ++medium)
        EXPECT_EQ(utf8(UiGetJobSettingsText(settings[medium])), utf8(UiGetMediaName(medium)));
}

TEST_F(Facade, PunchingHasThePatternOfTheJobOrOfTheCountry) {
    // The usual pattern is 3 here and 4 for language 7. Once the job has a punch value of its own,
    // 19, that one wins over the language.
    EXPECT_EQ(UiGetUsualPunchValue(), 3u);
    CurrentController()->setLanguageId(7);
    EXPECT_EQ(UiGetUsualPunchValue(), 4u);

    UiSetPageRangeFeatureSimple({2, 5}, PageFeature::medium, 0);
    ASSERT_EQ(UiSetFeature(Setting::punch, 19), 0);
    EXPECT_EQ(UiGetUsualPunchValue(), 19u);
    // Pages 3 to 4 lie inside the range 2 to 5, so the item is added to that range, behind its
    // medium. The 1 only switches punching on; what is stored is the usual value, 19.
    UiSetPageRangeItemValue({3, 4}, PageFeature::punch, 1);
    UiSetPageRangeItemValue({5, 6}, PageFeature::punch, 0);  // no range has both pages
    EXPECT_EQ(UiGetPageRangeItem(0, 1), (RangeItem{PageFeature::punch, 19}));
}

TEST_F(Facade, SizesAreShownWithoutIdleZeros) {
    const struct {
        // Zeros are cut only at the end of the decimals, and the point goes with them when none
        // are left: 210.00 becomes 210, while 8.05 keeps its inner zero. The last field of a size
        // line tells millimetres (1) from inches (0).
        const char* size;
        const char* shown;
        bool millimetres;
    } rows[] = {
        {"8.50:11.00:612:792:0", "8.5 x 11", false},
        {"210.00:297.00:595:842:1", "210 x 297", true},
        {"8.05:11.25:580:810:0", "8.05 x 11.25", false},
        {"8.5:14:612:1008:0", "8.5 x 14", false},
    };
    machine.write("C:\\shop\\One.cat", CatalogueFile("One:Odd\nOdd:1:80:white:plain:2:0:1\n"));
    for (const auto& row : rows) {
        // The size file is read along with the catalogue, so every row has to load the catalogue
        // again.
        machine.write("C:\\shop\\One.def", CatalogueFile(row.size + std::string(":Odd\n")));
        ASSERT_EQ(UiLoadMediaCatalogue(u"C:\\shop\\One.cat"), CatalogueLoad::loaded);
        EXPECT_EQ(utf8(UiGetMediaSizeText(0).text), row.shown);
        EXPECT_EQ(UiGetMediaSizeText(0).millimetres, row.millimetres);
    }
    EXPECT_EQ(utf8(UiGetMediaWeight(0)), "80");
    EXPECT_EQ(UiTestAndClearChanged(Watched::catalogue), Change::changed);
}

}  // namespace
