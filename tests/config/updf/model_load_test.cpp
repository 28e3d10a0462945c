// The sample press as its descriptions show it.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "config/model/model_queries.h"
#include "config/updf/descriptions.h"
#include "testing/driver_files.h"

namespace {

// Checks the sample printers' own descriptions rather than the loader alone. The parameterised
// tests load each CFG.XML found and compare the resulting model with itself: names used in one
// place must resolve in another, and trays must be numbered as the pages count them. The last test
// loads one sample again and again with different unit lists and compares which options remain on
// offer. Each load builds a new Description with a machine of its own, so no state passes between
// tests. Unit lists are runs of null-terminated entries, closed by the terminator of the literal
// itself.
const WCHAR* const kEveryUnit =
    TEXT("HardDisk=1\0DuplexUnit=1\0PaperDeck=1\0StackerUnit=1\0Finisher=1\0PunchUnit=1\0FoldUnit=1\0BookletMaker=1\0")
        TEXT("CoverInserter=1\0");

// Called when the suite is registered, before a test runs. Folders without a CFG.XML are passed
// over, and a missing samples folder ends in the exception of directory_iterator.
std::vector<std::filesystem::path> Samples() {
    std::vector<std::filesystem::path> files;
    for (const auto& printer : std::filesystem::directory_iterator(platform::samplePrinters()))
        if (exists(printer.path() / "CFG.XML")) files.push_back(printer.path() / "CFG.XML");
    return files;
}

class SampleDescription : public testing::TestWithParam<std::filesystem::path> {
  protected:
    // The Description is built directly in the caller's variable, so its machine is neither copied
    // nor moved.
    Description load(const LoadOptions& options = {}) const {
        return Description(platform::contentOf(GetParam()), options);
    }
};

// A name that nothing bears is a slip of the pen, which the driver passes over without a word.
TEST_P(SampleDescription, NamesOnlyWhatItHas) {
    // With every unit installed, no option may be withdrawn for want of hardware, which is what
    // lets the loop below demand that all are offered.
    const Description description = load({.units = kEveryUnit, .mode = ConfigModeSheets});
    const DescriptionModel& model = description.model;
    // A null key passes, as a text is optional. Others are compared by their characters, not by
    // pointer.
    const auto expectText = [&](ModelText key) {
        const auto isKey = [&](const UiStringRecord& string) { return ViewOf(string.key) == ViewOf(key); };
        EXPECT_TRUE(!key || std::ranges::any_of(model.strings, isKey)) << Shown(key);
    };
    for (const FeatureRecord& feature : model.features) {
        EXPECT_TRUE(feature.shown) << Shown(feature.name);
        // A default has to be among the feature's own options.
        EXPECT_TRUE(ModelFindOption(model, feature.name, feature.defaultSetting)) << Shown(feature.name);
        expectText(feature.stringId);
        for (const OptionRecord& option : feature.options) {
            EXPECT_TRUE(option.offered) << Shown(feature.name) << " " << Shown(option.name);
            expectText(option.stringId);
            EXPECT_TRUE(!option.paper.defaultMediaSize ||
                        ModelFindMediaSizeByName(model, option.paper.defaultMediaSize))
                << Shown(option.name);
            for (const ColorCorrectionPresetRecord& preset : option.presets)
                EXPECT_TRUE(ModelFindOption(model, preset.objectFeature, preset.objectSetting))
                    << Shown(preset.objectFeature);
        }
    }
    for (const InstallableOptionRecord& unit : model.installableOptions) {
        EXPECT_TRUE(unit.installed) << Shown(unit.name);
        expectText(unit.stringId);
    }
    for (const ConstraintRecord& constraint : model.constraints) {
        EXPECT_FALSE(constraint.conditions.empty());
        expectText(constraint.message);
        for (const ActionRecord& action : constraint.actions)
            EXPECT_TRUE(ModelFindOption(model, action.feature, action.setting)) << Shown(action.feature);
    }
}

// The pages number the trays on their own; validated settings keep a tray only when the description agrees.
TEST_P(SampleDescription, NumbersItsTraysAsThePagesDo) {
    const Description description = load();
    WORD binId = 1024;
    for (const OptionRecord& tray : ModelFindFeature(description.model, features::inputTray)->options) {
        // A tray with a custom command is numbered by another rule and uses up none of the pages'
        // numbers.
        if (tray.customCommand) continue;
        EXPECT_EQ(tray.tray.binId, binId) << Shown(tray.name);
        // The expected ids run 1024, 1025, 257, 258, 259 and so on, in the order of the
        // description.
        binId = binId == 1024 ? 1025 : binId == 1025 ? 257 : binId + 1;
    }
}

// GoogleTest accepts no hyphen in a test name, so the folder QIR-900 becomes QIR900. Folders that
// differ only in hyphens would clash.
INSTANTIATE_TEST_SUITE_P(All, SampleDescription, testing::ValuesIn(Samples()), [](const auto& sample) {
    std::string name = sample.param.parent_path().filename();
    std::erase(name, '-');
    return name;
});

TEST(SamplePress, OffersWhatItsFinisherCanDo) {
    const std::string text = platform::contentOf(platform::samplePrinters() / "QIR-900/CFG.XML");
    const auto offers = [&](const WCHAR* units, const WCHAR* feature) {
        const Description description(text, {.units = units});
        std::vector<ModelText> names;
        for (const OptionRecord& option : ModelFindFeature(description.model, feature)->options) {
            // Options that the units rule out stay in the model with offered unset, so they have
            // to be filtered here.
            if (option.offered) names.push_back(option.name);
        }
        return Shown(names);
    };
    EXPECT_EQ(offers(nullptr, features::stapling), "None");
    EXPECT_EQ(offers(TEXT("Finisher=1\0"), features::stapling), "None, TopLeft, TopRight, DualLeft");
    EXPECT_EQ(offers(TEXT("Finisher=1\0BookletMaker=1\0"), features::outputBin),
              "CatchTray, FinisherTray, BookletTray");
    EXPECT_EQ(offers(TEXT("BookletMaker=1\0"), features::outputBin), "CatchTray");  // it has nothing to plug into
    // A unit missing from the data keeps its default state, which differs by unit: without data
    // the finisher counts as absent but the duplex unit as present. Only an explicit 0 takes
    // duplex away.
    EXPECT_EQ(offers(TEXT("DuplexUnit=0\0"), features::sides), "OneSided");
    EXPECT_EQ(offers(nullptr, features::sides), "OneSided, LongEdge, ShortEdge");
}

}  // namespace
