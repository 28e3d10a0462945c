/*
 * Runs the settings controller against a simulated machine and checks what each setting does to
 * its readings, its ticket and its saved file. Most tests change a job through setFeature or the
 * throwing helper set, then compare snapshots, often also on a second controller that loads the
 * file the first one saved. Refused changes are recognised by the conflict number that setFeature
 * returns, where 0 means accepted. The last two tests cover image alignment and edge erase, whose
 * numbers depend on medium, sides and unit.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "controller/started_controller.h"
#include "ids/strings.h"

namespace {

using platform::utf8;

// The machine is declared before the job because the job starts its engine in its constructor, and
// members are built in order and destroyed in reverse. Each test gets a fresh pair, so no setting
// carries over.
struct Settings : testing::Test {
    PrintShopMachine machine;
    StartedController job;
};

// All that can be read by identifier.
std::map<DWORD, std::string> Readings(const TKV_Controller& job) {
    // An identifier that yields neither a number nor a text gets no entry, so absent and empty are
    // the same thing in this map.
    std::map<DWORD, std::string> readings;
    for (DWORD id = 100; id <= 2020; ++id) {
        // A feature value of -1 counts as having no number.
        if (job.getFeature(id) != -1) readings[id] = std::to_string(job.getFeature(id));
        // The text is appended to a number already stored, or creates the entry when there was
        // none. An identifier with both reads as the number directly followed by the text.
        if (!job.getJobSettingText(id).empty()) readings[id] += utf8(job.getJobSettingText(id));
    }
    return readings;
}

// The steps run one after another on the same job, so a row depends on all rows above it. For that
// reason the checks are ASSERTs: after the first mismatch the later rows would prove nothing.
TEST_F(Settings, EachChangesWhatItIsAboutAndOutlivesTheController) {
    using namespace Setting;
    // The changes column lists only the readings that differ after the step, including those of
    // other settings that move along. Setting ripDestination to 1 also fills ripPath and turns
    // print to 0, and setting it back to 0 empties the path and turns print to 1. Values may be
    // normalised: sides 7 reads as 1, separator 7 reads as 1, and a charge number is cut to 30
    // characters. An empty column means that nothing readable changes, even for the unknown
    // identifier 999, which still returns 0.
    const struct {
        DWORD id;
        DWORD value;
        WideView text;
        std::map<DWORD, std::string> changes;
    } steps[] = {
        {bodyMedium, 1, u"Blue", {{bodyMedium, "Blue"}}},
        {bodyMedium, 1, u"", {}},
        {secondMedium, 2, u"Pink", {{secondMedium, "Pink"}}},
        {backCover, Cover::backSide, {}, {{backCover, "3"}}},
        {errorPage, ErrorPage::none, {}, {{errorPage, "1"}}},
        {punch, 5, {}, {{punch, "5"}, {backCoverPunch, "1"}}},  // of the sheets that the job has
        {frontCover, Cover::frontSide, {}, {{frontCover, "2"}}},
        {frontCoverMedium, 3, u"Bond", {{frontCoverMedium, "Bond"}, {frontCoverPunch, "1"}}},
        {frontCoverPunch, 0, {}, {{frontCoverPunch, "0"}}},
        {backCoverPunch, 0, {}, {{backCoverPunch, "0"}}},
        {backCoverMedium, 4, u"Legal", {{backCoverMedium, "Legal"}, {backCoverPunch, "1"}}},
        {errorPageMedium, 0, u"Letter", {{errorPageMedium, "Letter"}, {errorPagePunch, "1"}}},
        {secondMedium, 0, u"", {{secondMedium, ""}, {separatorPunch, "1"}}},
        {errorPagePunch, 0, {}, {}},
        {punch, 0, {}, {{punch, "0"}, {backCoverPunch, "0"}, {errorPagePunch, "0"}, {separatorPunch, "0"}}},
        {separator, 7, {}, {{separator, "1"}}},
        {separatorMedium, 12, u"A4", {{separatorMedium, "A4"}}},
        {sides, Sides::shortEdge, {}, {{sides, "3"}}},
        {sides, 7, {}, {{sides, "1"}}},
        {destination, Destination::bookmaker, {}, {{destination, "4"}}},
        {trim, 1, {}, {{trim, "1"}}},
        {trim, 0, {}, {{trim, "0"}}},
        {destination, Destination::stapler, {}, {{destination, "2"}}},
        {staple, Staple::both, {}, {{staple, "4"}}},
        {jog, 1, {}, {{jog, "1"}}},
        {narrowBooks, 1, {}, {{narrowBooks, "1"}}},
        {mirrorAxis, 2, {}, {{mirrorAxis, "2"}}},
        {copies, 40000, {}, {{copies, "40000"}}},
        {collate, 0, {}, {{collate, "0"}}},
        {option202, 5, {}, {}},
        {store, 1, u"Manual", {{storeOn, "1"}, {store, "Manual"}}},
        {ripDestination, 1, u"Night", {{ripDestination, "1"}, {ripPath, "Night"}, {print, "0"}}},
        {ripDestination, 0, u"Night", {{ripDestination, "0"}, {ripPath, ""}, {print, "1"}}},
        {print, 0, {}, {{print, "0"}}},
        {printerRequired, 1, u"Press 7", {{printerRequired, "1"}, {requiredPrinter, "Press 7"}}},
        {email, 1, u"mia@shop.example", {{email, "mia@shop.example"}}},
        {operatorMessage, 1, u"Rush", {{operatorMessage, "Rush"}}},
        {routing, 1, u"Dock 2", {{routing, "Dock 2"}}},
        {chargeNumber,
         1,
         u"123456789012345678901234567890too long",
         {{chargeNumber, "123456789012345678901234567890"}}},
        {proofSet, 1, {}, {{proofSet, "1"}}},
        {userName, 1, u"Žofie", {{userName, "Žofie"}}},
        {bookletSize, 16, {}, {{bookletSize, "16"}}},
        {gret, 1, {}, {{gret, "1"}}},
        {option229, 11, {}, {{option229, "11"}}},
        {option230, 12, {}, {{option230, "12"}}},
        {rotation, Rotation::by180, {}, {{rotation, "3"}}},
        {sheetOrder, SheetOrder::lastSheetFirst, {}, {{sheetOrder, "3"}}},
        {edgeToEdge, 2, {}, {}},
        {edgeToEdge, 1, {}, {{edgeToEdge, "1"}}},
        {paperSource, 257, {}, {{paperSource, "257"}}},
        {centerScaledPage, 1, {}, {{centerScaledPage, "1"}}},
        {scalePercent, 71, {}, {{scalePercent, "71"}}},
        {rotate180, 1, {}, {{rotate180, "1"}}},
        {body, 1, {}, {}},
        {999, 1, u"unknown", {}},
    };
    // Starting from what the job reads now spares the table the defaults and catches a step that
    // disturbs a setting it doesn't mention.
    std::map<DWORD, std::string> expected = Readings(job);
    for (const auto& step : steps) {
        SCOPED_TRACE(step.id);
        ASSERT_EQ(job.setFeature(step.id, step.value, step.text), 0);
        for (const auto& [id, reading] : step.changes)
            expected[id] = reading;
        // The table writes a vanished reading as an empty text, such as ripPath after
        // ripDestination 0, while Readings leaves it out. Without this the maps would differ.
        std::erase_if(expected, [](const auto& reading) { return reading.second.empty(); });
        ASSERT_EQ(Readings(job), expected);
        // A new controller loads the file just saved, which shows that the value survives outside
        // this job.
        ASSERT_EQ(Readings(StartedController(job.save())), expected);
    }

    // The table has changed errorPage and many others by now, so equality with a new controller
    // shows that the reset reaches them.
    job.resetJobSettings();
    EXPECT_EQ(Readings(job), Readings(StartedController()));
    EXPECT_EQ(job.getFeature(errorPage), ErrorPage::always);
}

// These settings have no usable reading by identifier, so the test looks at the record that the
// controller fills for the engine, and at the ticket.
TEST_F(Settings, ThoseThatCannotBeReadReachTheEngine) {
    // One record is filled before the changes and then edited by hand, the other is filled
    // afterwards. Comparing them whole also catches a field that should have stayed as it was.
    JobSettingsRecord expected, stored;
    job.fillJobSettings(expected);
    // The range needs two numbers: 3 arrives as firstPage, and 8, the fourth argument, as
    // lastPage.
    ASSERT_EQ(job.setFeature(Setting::printRange, 3, {}, 8), 0);
    job.set(Setting::body, 1);
    job.set(Setting::pdfAutoCenter, 1);
    job.set(Setting::pdfFitToPage, 1);
    job.set(Setting::pdfBinaryOk, 0);
    job.set(Setting::pdfPrinterHalftone, 0);
    job.set(Setting::outputMode, OutputMode::pdf);
    expected.firstPage = 3;
    expected.lastPage = 8;
    // The pdfPrinterHalftone field is expected to be true although the setting was given 0,
    // whereas pdfBinaryOk follows its 0 and is false.
    expected.bodyFlag = expected.pdfAutoCenter = expected.pdfFitToPage = expected.pdfPrinterHalftone = true;
    expected.pdfBinaryOk = false;
    expected.mode = OutputMode::pdf;
    job.fillJobSettings(stored);
    EXPECT_EQ(stored, expected);

    job.set(Setting::title, 0, u"Отчёт");
    EXPECT_EQ(job.ticketLine("%%Title: "), "(utf8:Отчёт)");
    EXPECT_EQ(job.ticketLine("%Driver Build: "), "1.0.0");
    job.set(Setting::edgeToEdge, 1);
    EXPECT_NE(job.ticket(TKV_Controller::TicketForm::pjl).find("EDGETOEDGE=ON"), std::string::npos);
}

TEST_F(Settings, AConflictChangesNothing) {
    job.choose(Setting::bodyMedium, u"Labels");
    // Both snapshots are taken after the medium is chosen and compared once after the six
    // refusals, so a trace left by any of them shows up.
    const auto before = Readings(job);
    const std::string ticket = job.ticket();
    EXPECT_EQ(job.setFeature(Setting::staple, Staple::front), IDS_CONFLICT_STAPLE_OUTPUT);
    EXPECT_EQ(job.setFeature(Setting::trim, 1), IDS_CONFLICT_TRIM_OUTPUT);
    EXPECT_EQ(job.setFeature(Setting::sides, Sides::longEdge), IDS_CONFLICT_BACK_SIDE);
    EXPECT_EQ(job.setFeature(Setting::punch, 4), IDS_CONFLICT_PUNCH_MEDIUM);
    EXPECT_EQ(job.setFeature(Setting::sheetOrder, SheetOrder::faceUp), IDS_CONFLICT_FACE_UP);
    EXPECT_EQ(job.setFeature(Setting::bodyMedium, job.findMediaByName(u"Photo"), u"Photo"), IDS_CONFLICT_NOT_PRINTABLE);
    EXPECT_EQ(Readings(job), before);
    EXPECT_EQ(job.ticket(), ticket);
}

// The conflict rules must see values that came from a file just as they see those set by call.
// Stapler, staple and face-up order are saved, then read back in two ways: as an opened settings
// file and as the default settings.
TEST_F(Settings, ChangesAreCheckedAgainstThoseOfAFile) {
    job.set(Setting::destination, Destination::stapler);
    job.set(Setting::staple, Staple::front);
    job.set(Setting::sheetOrder, SheetOrder::faceUp);

    // The save has to come first, since the second controller reads the same file through its
    // alternate path.
    StartedController opened(job.save()), byDefault;
    byDefault.setPreferenceAlternatePath(kSavedSettings);
    byDefault.loadDefaultSettings();
    for (StartedController* again : {&opened, &byDefault}) {
        EXPECT_EQ(again->setFeature(Setting::staple, Staple::both), 0);
        EXPECT_EQ(again->setFeature(Setting::destination, Destination::top), IDS_CONFLICT_STAPLE_OUTPUT);
        EXPECT_EQ(again->setFeature(Setting::bodyMedium, job.findMediaByName(u"Labels"), u"Labels"),
                  IDS_CONFLICT_FACE_UP);
        // The reset drops the face-up order that came from the file, so the medium refused just
        // before is now accepted.
        again->resetJobSettings();
        EXPECT_EQ(again->setFeature(Setting::bodyMedium, job.findMediaByName(u"Labels"), u"Labels"), 0);
    }
}

TEST_F(Settings, TheControllerKnowsWhereTheyComeFrom) {
    EXPECT_TRUE(job.areDefaultsLoaded());
    job.set(Setting::copies, 2);
    EXPECT_FALSE(job.areDefaultsLoaded());

    job.setPdfOption(4);
    // Asking also clears the flag. This call discards an earlier state, so that the true expected
    // below can only come from the load.
    job.testAndClearSettingsReplaced();
    job.loadSettingsFile(job.save(), {});
    EXPECT_TRUE(job.testAndClearSettingsReplaced());
    EXPECT_EQ(job.getPdfOption(), 4u) << "the pattern of holes, although the job is not punched";
}

TEST_F(Settings, AFileThatCannotBeReadLeavesThemAsTheyAre) {
    job.set(Setting::copies, 12);
    job.useMedium({2, 3}, u"Blue");
    StartedController again(job.save());

    // The failure is arranged only after the second controller has loaded the file successfully.
    // It therefore holds 12 copies and one page range, which the failing load must not touch.
    machine.fail("ReadFile", ERROR_ACCESS_DENIED, "saved.dsf");
    again.loadSettingsFile({}, kSavedSettings);
    EXPECT_EQ(again.getPreferenceStatus(), TKV_Preference::kIncompleteFile);
    EXPECT_EQ(again.getCopies(), 12u);
    EXPECT_EQ(again.getPageRangeCount(), 1);
}

// Image alignment and edge erase.

TEST_F(Settings, TheImageIsPlacedAsTheSheetRuns) {
    // The points go in as 9, 18, 27, 36 and the erase widths as 1 to 8, the front half first. For
    // Letter with sides on the short edge the back pair 27, 36 becomes -27, -36, and the back
    // widths 5, 6, 7, 8 become 6, 5, 8, 7. With sameOnBack the back is derived from the front: 9,
    // 18 gives -9, 18 for mirror axis 1.
    const struct {
        WideView medium;
        DWORD sides;
        DWORD mirrorAxis;
        bool sameOnBack;
        DWORD mode;
        std::array<float, 4> alignment;
        std::array<float, 8> erase;
    } rows[] = {
        {u"Letter", Sides::longEdge, 1, false, 1, {9, 18, 27, 36}, {1, 2, 3, 4, 5, 6, 7, 8}},
        {u"Letter", Sides::longEdge, 1, true, 1, {9, 18, -9, 18}, {1, 2, 3, 4, 2, 1, 3, 4}},
        {u"Letter", Sides::longEdge, 2, true, 2, {-18, 9, 18, 9}, {3, 4, 2, 1, 4, 3, 2, 1}},
        {u"Letter", Sides::shortEdge, 1, false, 1, {9, 18, -27, -36}, {1, 2, 3, 4, 6, 5, 8, 7}},
        {u"Tabloid", Sides::longEdge, 1, false, 1, {18, -9, -36, 27}, {4, 3, 1, 2, 7, 8, 6, 5}},
    };
    // Each row runs with both units and the same expected numbers, because the points stay in the
    // unit in which they were given.
    for (const auto& row : rows)
        for (const PlacementUnit unit : {PlacementUnit::inches, PlacementUnit::millimetres}) {
            SCOPED_TRACE(&row - rows);
            job.choose(Setting::bodyMedium, row.medium);
            job.set(Setting::sides, row.sides);
            job.set(Setting::mirrorAxis, row.mirrorAxis);
            const PlacementChoice choice{true, unit, row.sameOnBack, row.mode};
            job.setImageAlignment({choice, {9, 18, 27, 36}});
            job.setEdgeErase({choice, {1, 2, 3, 4, 5, 6, 7, 8}});

            // The tickets are made from a loaded copy, so whatever making them does to the
            // placement can't leak into the next row.
            StartedController printed(job.save());
            EXPECT_EQ(printed.getImageAlignment(), job.getImageAlignment());
            EXPECT_EQ(printed.getEdgeErase(), job.getEdgeErase());
            const std::string first = printed.ticket();
            // A second ticket must equal the first, so making one may not shift the placement
            // again.
            EXPECT_EQ(printed.ticket(), first);
            // Rounding to hundredths removes small float errors, so that the arrays can be
            // compared exactly. The points are taken by value, which leaves the controller's own
            // untouched.
            const auto rounded = [](auto points) {
                for (float& length : points)
                    length = std::round(length * 100) / 100;
                return points;
            };
            EXPECT_EQ(rounded(printed.getImageAlignment()->points), row.alignment);
            EXPECT_EQ(rounded(printed.getEdgeErase()->points), row.erase);
        }
}

TEST(Placement, LengthsComeBackInEitherUnit) {
    using enum PlacementUnit;
    TKV_Controller controller;
    controller.setAlignmentValues(true, inches, {0, 0.5, 1, 0});
    EXPECT_DOUBLE_EQ(controller.getAlignmentValues(millimetres)[1], 12.7);
    // The sign bit is tested because a negative zero compares equal to zero and would pass an
    // ordinary comparison.
    EXPECT_FALSE(std::signbit(controller.getAlignmentBackPair(inches)[0]));
    controller.setEdgeEraseValues(millimetres, {25.4});
    EXPECT_EQ(controller.getEdgeEraseValues(inches)[0], 1);

    // The metric choice is made before the engine starts. Afterwards the unit is millimetres and
    // the edge erase set above is back to 0.
    controller.setPlacementMetric(true);
    controller.startEngine();
    EXPECT_EQ(controller.getAlignmentUnit(), millimetres);
    EXPECT_EQ(controller.getEdgeEraseValues(inches)[0], 0);
}

}  // namespace
