/*
 * Checks how the chosen color correction options become a list of command ranges in the private
 * settings. A small printer description is built in which each feature owns five command bytes;
 * presets or direct choices select options, and DevmodeSetColorCorrectionCommands writes an offset
 * and a length for each feature. The last test copies the command bytes themselves into buffers of
 * different sizes.
 */
#include "driver/devmode/devmode_color_correction.h"

#include <gtest/gtest.h>

#include "config/config_color.h"
#include "config/model/model_builder.h"

namespace {

// Each object feature has the options "Normal" and "Rich"; the option "Vivid" for the whole page asks for the rich
// ones.
PrinterConfiguration pressWith(std::initializer_list<const WCHAR*> objectsOfFeatures) {
    PrinterConfiguration press;
    DescriptionModel& model = press.model;
    FeatureRecord& corrections = addFeature(model, features::colorCorrection);
    addOption(corrections, TEXT("Plain"), TEXT("manual"));
    addOption(corrections, TEXT("Vivid"), TEXT("auto-select"));
    std::vector<ColorCorrectionPresetRecord> presets;
    DWORD offset = 0;
    for (const WCHAR* object : objectsOfFeatures) {
        // Six names are all there are, so the caller may pass at most six objects.
        static constexpr const WCHAR* kNames[] = {TEXT("A"), TEXT("B"), TEXT("C"), TEXT("D"), TEXT("E"), TEXT("F")};
        const WCHAR* name = kNames[presets.size()];
        FeatureRecord& feature = addFeature(model, name);
        feature.object = object;
        // Normal takes two bytes at the offset and Rich the three after them. For the third
        // feature, which starts at 10, that is 10+2 and 12+3.
        addOption(feature, TEXT("Normal")).command = {offset, 2};
        addOption(feature, TEXT("Rich")).command = {offset + 2, 3};
        offset += 5;
        presets.push_back({name, TEXT("Rich")});
    }
    // The record is reached by index again, since adding further features may have moved what the
    // reference above points to.
    model.features[0].options[1].presets = presets;
    // The object features start at index 1, behind the color correction feature itself.
    model.objectColorCorrections = {1, static_cast<LONG>(presets.size())};
    model.colorCorrectionCommands.assign(offset, 0x1B);
    return press;
}

// Writes each range as a decimal offset and a hexadecimal length, so that the flag for the kind of
// object stands out in the upper digits.
std::string commandsOf(const PrivateDevmode& settings) {
    std::string text;
    for (LONG command = 0; command < settings.sGenColorCmdCount; ++command) {
        const ColorCommandRange& range = settings.extension.ColorCommand[command];
        char entry[24];
        std::snprintf(entry, sizeof entry, "%d+%X ", range.sColorCmdOffset, range.sColorCmdLength);
        text += entry;
    }
    return text;
}

}  // namespace

TEST(DevmodeColorCorrection, ListsTheCommandsOfWhatIsChosenForEachKindOfObject) {
    // The features start at 0, 5, 10, 15 and 20. The list runs text, image, graphics, general,
    // whatever order the description has, and the length carries 8000, 4000, 2000 or nothing for
    // the kind. Only the second text feature is set to Rich, so it reads 22+8003, while the first
    // reads 10+8002.
    const PrinterConfiguration press =
        pressWith({objects::general, objects::graphics, objects::text, objects::image, objects::text});
    PrivateDevmode settings = {};
    settings.extension.sTextFeature[1] = 1;
    DevmodeSetColorCorrectionCommands(settings, press);
    EXPECT_EQ(commandsOf(settings), "10+8002 22+8003 15+4002 5+2002 0+2 ");

    settings.extension.sColorCorrection = 2;  // there is none
    DevmodeApplyColorCorrectionPreset(settings.extension, press);
    EXPECT_EQ(settings.extension.sTextFeature[0], 0);
    settings.extension.sColorCorrection = 1;
    DevmodeApplyColorCorrectionPreset(settings.extension, press);
    DevmodeSetColorCorrectionCommands(settings, press);
    EXPECT_EQ(commandsOf(settings), "12+8003 22+8003 17+4003 7+2003 2+3 ");

    // The entry stays in the list with length 0 and its kind, so the other entries keep their
    // places.
    settings.extension.sTextFeature[0] = 7;  // an option that the description lacks has no commands
    DevmodeSetColorCorrectionCommands(settings, press);
    EXPECT_EQ(commandsOf(settings), "0+8000 22+8003 17+4003 7+2003 2+3 ");
    DevmodeSetColorCorrectionCommands(settings, {});
    EXPECT_EQ(settings.sGenColorCmdCount, 0);
}

TEST(DevmodeColorCorrection, HasRoomForFourFeaturesOfAKind) {
    const PrinterConfiguration press =
        pressWith({objects::text, objects::text, objects::text, objects::text, objects::text, objects::text});
    PrivateDevmode settings = {};
    settings.extension.sColorCorrection = 1;
    DevmodeApplyColorCorrectionPreset(settings.extension, press);
    // Of six text features four fit. The last place is filled, and the graphics array must remain
    // 0, which shows that the presets for the fifth and sixth didn't run over into it.
    EXPECT_EQ(settings.extension.sTextFeature[3], 1);
    EXPECT_EQ(settings.extension.sGraphicsFeature[0], 0);
    DevmodeSetColorCorrectionCommands(settings, press);
    EXPECT_EQ(settings.sGenColorCmdCount, 4);
}

TEST(ConfigColor, GivesAsManyCommandsAsFit) {
    const PrinterConfiguration press = pressWith({objects::text, objects::image});
    // Two features of five bytes each.
    ASSERT_EQ(ConfigGetColorCorrectionCommandsSize(press), 10u);
    std::vector<BYTE> buffer(12);
    // Only four bytes are offered, so the fifth must still be 0. In the full buffer of 12 the copy
    // ends after the 10 bytes that exist.
    ConfigCopyColorCorrectionCommands(press, std::span(buffer).first(4));
    EXPECT_EQ(buffer[3], 0x1B);
    EXPECT_EQ(buffer[4], 0);
    ConfigCopyColorCorrectionCommands(press, buffer);
    EXPECT_EQ(buffer[9], 0x1B);
    EXPECT_EQ(buffer[10], 0);
}
