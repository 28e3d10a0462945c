/*
 * Checks how a model reacts when units are installed and constraints applied. Helpers build small
 * models by hand; the calls under test then change the model in place, and for constraints the set
 * of choices too, so results are read back from both. Units and options are addressed by position,
 * so the order in which the helpers add them is part of what the tests expect.
 */
#include <gtest/gtest.h>

#include "config/model/model_builder.h"
#include "config/model/model_options.h"
#include "config/model/model_queries.h"
#include "testing/machine.h"

using namespace std::literals;
using platform::utf8;

namespace {

// "+" for each installed unit, "-" for each other one.
std::string installed(const DescriptionModel& model) {
    std::string states;
    for (const InstallableOptionRecord& unit : model.installableOptions)
        states += unit.installed ? '+' : '-';
    return states;
}

// A press whose booklet maker needs the finisher, and whose second finisher finds no place.
DescriptionModel pressWithUnits() {
    DescriptionModel model;
    InstallableOptionRecord& finisher = addUnit(model, TEXT("Finisher"));
    finisher.attachable = true;
    finisher.outputBinNames = {TEXT("Stacker"), TEXT("Stapler")};
    // No unit is called Trimmer; that requirement leads nowhere and must not keep Finisher from
    // being installed.
    addUnit(model, TEXT("Booklet")).corequisites = {TEXT("Trimmer"), TEXT("Finisher")};
    // Shares the Stapler bin with unit 0 but is not attachable, so a report of that bin installs
    // unit 0 alone.
    addUnit(model, TEXT("Finisher2")).outputBinNames = {TEXT("Stapler")};
    InstallableOptionRecord& disk = addUnit(model, TEXT("Disk"));
    disk.attachable = disk.hardDisk = true;
    return model;
}

// The values are the positions at which pressWithConstraints adds the options; change both
// together.
enum Media : LONG { plain, glossy };
enum Trays : LONG { tray1, tray2 };
const ConditionRecord kGlossy{TEXT("MediaType"), TEXT("Glossy"), ConditionRecord::equal};
// Also holds when the choices have no entry for the tray.
const ConditionRecord kOtherTray{TEXT("Tray"), TEXT("Tray1"), ConditionRecord::notEqual};

// A press that takes its glossy paper from tray 1, which is not offered otherwise.
DescriptionModel pressWithConstraints(std::vector<ConstraintRecord> constraints) {
    DescriptionModel model;
    FeatureRecord& media = addFeature(model, TEXT("MediaType"));
    addOption(media, TEXT("Plain"));
    addOption(media, TEXT("Glossy"));
    FeatureRecord& trays = addFeature(model, TEXT("Tray"));
    addOption(trays, TEXT("Tray1")).offered = false;
    addOption(trays, TEXT("Tray2"));
    model.constraints = std::move(constraints);
    return model;
}

// In the record okMessage comes before message, the reverse of the parameters.
ConstraintRecord rule(std::vector<ConditionRecord> conditions, std::vector<ActionRecord> actions = {},
                      ModelText message = nullptr, ModelText okMessage = nullptr) {
    return {std::move(conditions), okMessage, nullptr, message, std::move(actions)};
}

ConstraintChoiceSet chosen(Media medium, Trays tray) {
    ConstraintChoiceSet set;
    set.choices = {{TEXT("MediaType"), medium}, {TEXT("Tray"), tray}};
    return set;
}

}  // namespace

TEST(InstallableOptions, BringWhatTheyRequire) {
    DescriptionModel model = pressWithUnits();
    ModelInstallOption(model, 1);
    EXPECT_EQ(installed(model), "++--");  // nobody knows a trimmer
    ModelInstallOption(model, 2);
    // Units have the indexes 0 to 3, so 4 and -1 change nothing.
    ModelInstallOption(model, 4);
    ModelInstallOption(model, -1);
    EXPECT_EQ(installed(model), "++--");
}

TEST(InstallableOptions, FollowWhatThePrinterReports) {
    DescriptionModel model = pressWithUnits();
    ModelInstallHardDisks(model);
    ModelInstallOutputBinUnit(model, TEXT("Stapler"));
    ModelInstallInputBinUnit(model, TEXT("Stapler"));
    EXPECT_EQ(installed(model), "+--+");
    EXPECT_EQ(utf8(ModelGetInstallableOptionsString(model)), "Finisher=1\0Booklet=0\0Finisher2=0\0Disk=1\0\0"sv);

    ModelInstallOption(model, 1);
    // Only unit 0 has a Stacker. Booklet stays installed although it requires that unit: removal
    // is not passed on.
    ModelUninstallOutputBinUnit(model, TEXT("Stacker"));
    ModelUninstallHardDisks(model);
    EXPECT_EQ(installed(model), "-+--");
    EXPECT_EQ(ModelGetInstallableOptionsString({}).size(), 1u);
}

TEST(Constraints, WithdrawAnOptionWhateverIsChosen) {
    DescriptionModel model = pressWithConstraints({rule({kGlossy})});
    ConstraintChoiceSet set = chosen(plain, tray2);
    ModelApplyConstraints(model, set);
    EXPECT_TRUE(ModelGetOption(model, TEXT("MediaType"), plain).offered);
    EXPECT_FALSE(ModelGetOption(model, TEXT("MediaType"), glossy).offered);
    // The list lost Glossy, but the choice, Plain, is still valid and stays.
    EXPECT_TRUE(set.choices[0].listChanged);
    EXPECT_FALSE(set.choices[0].changed);
}

TEST(Constraints, ChooseTheTrayThatFitsTheMedium) {
    const ActionRecord toTray1{TEXT("Tray"), TEXT("Tray1"), 1};
    // The model has no such feature; the action is passed over and the next one still carried out.
    const ActionRecord notOnThisPage{TEXT("Sides"), TEXT("OneSided")};
    DescriptionModel model = pressWithConstraints({rule({kGlossy, kOtherTray}, {notOnThisPage, toTray1})});
    ConstraintChoiceSet set = chosen(plain, tray2);
    ModelApplyConstraints(model, set);
    EXPECT_FALSE(set.choices[1].changed);

    // A fresh set, since applying constraints writes into it; the model is used again as it is.
    set = chosen(glossy, tray2);
    ModelApplyConstraints(model, set);
    EXPECT_TRUE(set.choices[1].changed);
    EXPECT_EQ(set.choices[1].option, tray1);
    EXPECT_EQ(set.choices[1].appearance, 1u);
    EXPECT_TRUE(ModelGetOption(model, TEXT("Tray"), tray1).offered);
}

TEST(Constraints, StopAtTheFirstThatHasSomethingToSay) {
    // The first rule has no okMessage, so it does not stop the run, but its action turns the tray
    // from 0 to -1. That is not Tray1, so the second rule holds and stops. The third would have
    // set the tray to 1.
    DescriptionModel model = pressWithConstraints({
        rule({kGlossy}, {{TEXT("Tray"), TEXT("Tray9")}}, TEXT("NoButton")),
        rule({kGlossy, kOtherTray}, {}, TEXT("GlossyTray"), kButtonWithoutText),
        rule({kGlossy}, {{TEXT("Tray"), TEXT("Tray2")}}),
    });
    ConstraintChoiceSet set = chosen(glossy, tray1);
    ModelApplyConstraints(model, set);
    EXPECT_EQ(utf8(set.message), "GlossyTray");
    EXPECT_EQ(set.okMessage, kButtonWithoutText);
    EXPECT_EQ(set.cancelMessage, nullptr);
    EXPECT_TRUE(set.choices[1].changed);
    EXPECT_EQ(set.choices[1].option, -1);  // there is no tray 9

    // On a page without trays nobody has chosen tray 1.
    set = chosen(glossy, tray1);
    // Now the first rule has no tray choice to change, so the missing entry itself must satisfy
    // kOtherTray.
    set.choices.pop_back();
    ModelApplyConstraints(model, set);
    EXPECT_EQ(utf8(set.message), "GlossyTray");
}
