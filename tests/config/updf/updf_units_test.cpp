/*
 * Builds small printer descriptions as XML text, reads them into a model and checks which
 * installable units count as installed, which could be, and what they bring along. The helpers
 * assemble the text in one order: features first, then the base unit, then the units. Whether a
 * unit is installed depends on its shipping flag, free connectors, required units and what the
 * printer reports. The features a unit refers to and the constraints it carries take effect only
 * once it is installed.
 */
#include <gtest/gtest.h>

#include <ctime>

#include "config/updf/descriptions.h"

namespace {

// The order matters to the tests: Sides is the second feature, so it is found at index 1, with One
// as option 0 and Two as option 1. MediaSize has to be there for units to be marked as attachable.
const std::string kFeatures =
    "<u:Features><u:MediaSize ID='MediaSize'><u:MediaSizeRecord ID='A4'/></u:MediaSize>"
    "<u:Sides ID='Sides'><u:SidesRecord ID='One'/><u:SidesRecord ID='Two'/></u:Sides></u:Features>";

std::string Base(const std::string& content) { return "<u:BaseUnit>" + content + "</u:BaseUnit>"; }
// The shipping flag is the starting state; a missing connector or an entry from the printer can
// still overrule it.
std::string Unit(const std::string& name, const std::string& content, bool shipped = true) {
    return "<u:InstallableOption ID='" + name + "' ShippingUnit='" + (shipped ? "true" : "false") + "'>" + content +
           "</u:InstallableOption>";
}
// Each character is one connector name: Connectors("XA", "C") plugs into X or A and offers C to
// other units.
std::string Connectors(const std::string& parents, const std::string& own = "") {
    std::string content;
    for (const char name : parents)
        content += std::string("<u:ConnectorAtParentUnit ConnectorIDRef='") + name + "'/>";
    for (const char name : own)
        content += std::string("<u:ConnectorForChildUnit ID='") + name + "'/>";
    return "<u:Connectors>" + content + "</u:Connectors>";
}

// "+" for an installed unit, "?" for one that could be, "-" for any other.
std::string States(const DescriptionModel& model) {
    std::string states;
    // Installed is tested first, so "?" is given only to a unit that is not installed.
    for (const InstallableOptionRecord& unit : model.installableOptions)
        states += Shown(unit.name) + (unit.installed ? "+" : unit.attachable ? "?" : "-");
    return states;
}

TEST(DescriptionUnits, AreInstalledWhileAConnectorIsFree) {
    const std::string base = Base(Connectors("", "AB"));
    // Units claim connectors in the order of the description. In the second row nobody offers X,
    // so Feeder takes A, and Deck, finding A gone, takes B. In the fifth row Feeder was not
    // shipped and leaves A to Deck, after which nothing is free for Feeder and it gets "-". A
    // shipped unit that found no place gets "?" instead, as Deck does in the first row.
    const std::pair<std::string, std::string> cases[] = {
        {Unit("Feeder", Connectors("A")) + Unit("Deck", Connectors("A", "C")) + Unit("Lid", Connectors("C")),
         "Feeder+Deck?Lid?"},  // one was thrown out, and with it what plugs into it
        {Unit("Feeder", Connectors("XA")) + Unit("Deck", Connectors("XAB")), "Feeder+Deck+"},
        {Unit("Disk", ""), "Disk+"},
        {Unit("Deck", Connectors("C", "C")), "Deck?"},  // not into itself
        {Unit("Feeder", Connectors("A"), false) + Unit("Deck", Connectors("A")), "Feeder-Deck+"},
        {Unit("Feeder", Connectors("A"), false) + Unit("Deck", Connectors("C"), false), "Feeder?Deck-"},
    };
    for (const auto& [units, states] : cases)
        EXPECT_EQ(States(Description(Capabilities(kFeatures + base + units)).model), states) << units;
}

TEST(DescriptionUnits, AreInstalledAsThePrinterSays) {
    const std::string units = Unit("Disk", "") + Unit("Duplex", "", false);
    // Entries are name=value, each ended by a null; the literal's own terminator supplies the
    // second null that closes the list. Names must match whole and in case, so DiskArray and disk
    // leave Disk alone. Of two entries for Disk the later one counts, and a value of 2 does not
    // install. Without connectors or requirements, a unit that is not installed shows "-" rather
    // than "?".
    const std::pair<const WCHAR*, std::string> cases[] = {
        {TEXT("Disk=0\0Duplex=1\0"), "Disk-Duplex+"}, {TEXT("Disk=2\0"), "Disk-Duplex-"},
        {TEXT("Disk=0\0Disk= 1x\0"), "Disk+Duplex-"}, {TEXT("DiskArray=0\0Dup=1\0disk=0\0"), "Disk+Duplex-"},
        {TEXT("Disk\0=0\0"), "Disk+Duplex-"},
    };
    for (const auto& [entries, states] : cases) {
        const Description description(Capabilities(kFeatures + units), {.units = entries});
        EXPECT_EQ(States(description.model), states) << platform::utf8(entries);
    }
}

TEST(DescriptionUnits, CouldBeInstalledWithWhatTheyRequire) {
    // The underscore is needed because requires is a keyword since C++20.
    const auto requires_ = [](const std::string& name) {
        return "<u:Corequisite InstallableOptionIDRef='" + name + "'/>";
    };
    // Each required unit must itself be installed. Server needs only Disk and could be added;
    // Archive also needs Tape, which does not exist, and Backup fails because Archive is not
    // installed.
    const std::string units = Unit("Disk", "") + Unit("Server", requires_("Disk"), false) +
                              Unit("Archive", requires_("Tape") + requires_("Disk"), false) +
                              Unit("Backup", requires_("Disk") + requires_("Archive"), false);
    EXPECT_EQ(States(Description(Capabilities(kFeatures + units)).model), "Disk+Server?Archive-Backup-");
    EXPECT_EQ(States(Description(Capabilities("<u:Features><u:Copies/></u:Features>" + units)).model),
              "Disk+Server-Archive-Backup-");  // nothing is decided for a printer without papers
}

TEST(DescriptionUnits, BringNothingUntilTheyAreInstalled) {
    // Record Three does not exist, and the reference to One stands outside any feature reference,
    // so neither may offer an option. One therefore stays off even when the unit is installed.
    const std::string content =
        "<u:FeatureReference ID='Sides'><u:FeatureRecordReference ID='Two'/><u:FeatureRecordReference ID='Three'/>"
        "</u:FeatureReference><u:FeatureRecordReference ID='One'/>"
        "<u:Dependency><u:FeatureCondition FeatureID='Sides' FeatureSetting='Two' ConditionOperator='Equal'/>"
        "</u:Dependency><u:WindowsDuplex/><u:SnmpOutput prtOutputName='Bin'/>";
    for (const bool installed : {false, true}) {
        const Description description(Capabilities(kFeatures + Unit("Duplex", content, installed)));
        const FeatureRecord& sides = description[1];
        EXPECT_EQ(sides.shown, installed);
        EXPECT_EQ(std::pair(sides.options[0].offered, sides.options[1].offered), std::pair(false, installed));
        // The bool stands for the expected count: one constraint when the unit is installed, none
        // when it is not.
        EXPECT_EQ(description.model.constraints.size(), installed);
        // These two facts describe the unit itself and are read whether or not it is installed.
        EXPECT_TRUE(description.model.installableOptions[0].duplexUnit);
        EXPECT_EQ(Shown(description.model.installableOptions[0].outputBinNames), "Bin");
    }
}

TEST(DescriptionUnits, ConstraintsKeepTheConditionsThatCanHold) {
    const auto condition = [](const std::string& feature, const std::string& setting, const std::string& comparison) {
        return "<u:FeatureCondition FeatureID='" + feature + "' FeatureSetting='" + setting + "' ConditionOperator='" +
               comparison + "'/>";
    };
    // Of the five conditions two remain: record Three, feature Punch and the operator Above are
    // unknown, and each drops only its own condition. Actions are judged differently: Punch is
    // accepted as a target although no such feature exists, but the second SetFeature, which gives
    // no setting, is dropped. An OK button without a StringID gets the text "(button)".
    const Description description(Capabilities(
        kFeatures + Base("<u:Dependency>" + condition("Sides", "Two", "Equal") + condition("Sides", "Three", "Equal") +
                         condition("Punch", "Two", "Equal") + condition("MediaSize", "A4", "NotEqual") +
                         condition("Sides", "One", "Above") +
                         "<u:Action><u:SetFeature FeatureID='Punch' FeatureSetting='Off' Appearance='Hidden'/>"
                         "<u:SetFeature FeatureID='Punch'/><u:ActionMessage StringID='Why'/><u:ActionMessageOK/>"
                         "<u:ActionMessageCancel StringID='Back'/></u:Action></u:Dependency>")));
    ASSERT_EQ(description.model.constraints.size(), 1);
    const ConstraintRecord& constraint = description.model.constraints[0];
    ASSERT_EQ(constraint.conditions.size(), 2);
    EXPECT_EQ(constraint.conditions[0].comparison, ConditionRecord::equal);
    EXPECT_EQ(Shown(constraint.conditions[1].feature), "MediaSize");
    EXPECT_EQ(constraint.conditions[1].comparison, ConditionRecord::notEqual);
    ASSERT_EQ(constraint.actions.size(), 1);
    EXPECT_EQ(constraint.actions[0].appearance, 1);
    EXPECT_EQ(Shown({constraint.message, constraint.okMessage, constraint.cancelMessage}), "Why, (button), Back");
}

// A walk through these lists for each reference would take a minute; reading them takes a second.
TEST(DescriptionUnits, EndlessListsAreReadInOneGo) {
    constexpr int kCount = 60000;
    std::string features = kFeatures, base, units;
    // Unit and connector numbers run in opposite directions, so matching them by position cannot
    // work. U0 asks for connector 60000, one past the last that is offered; U59999 asks for
    // connector 1. Odd numbers are shipped.
    for (int count = 0; count < kCount; ++count) {
        const std::string name = std::to_string(count);
        features += "<u:Features><u:Sides ID='" + name + "'/></u:Features>";
        base += "<u:ConnectorForChildUnit ID='" + name + "'/><u:FeatureReference ID='" + name + "'/>";
        units += Unit("U" + name,
                      "<u:Connectors><u:ConnectorAtParentUnit ConnectorIDRef='" + std::to_string(kCount - count) +
                          "'/></u:Connectors>",
                      count % 2);
    }
    const std::clock_t start = std::clock();
    const Description description(Capabilities(features + Base(base) + units));
    // The limit is wide enough for a slow machine and still well below the cost of repeated walks.
    EXPECT_LT(std::clock() - start, 15 * CLOCKS_PER_SEC);
    // The two extra features come from kFeatures. Checking the last feature and the last unit
    // shows that the lists were resolved to their ends and not cut short to save time.
    EXPECT_EQ(description.model.features.size(), kCount + 2);
    EXPECT_TRUE(description.model.features.back().shown);
    EXPECT_TRUE(description.model.installableOptions.back().installed);
}

}  // namespace
