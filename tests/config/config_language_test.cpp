/*
 * Checks what follows from a printer's output language and from the switches of its description:
 * the kind of output, color, speed, turning sheets by hand and collation. The first test changes
 * one configuration row by row; the others get theirs from the Press fixture, one of them with a
 * description of its own. Installing a hard disk changes the collation commands of a configuration
 * that already exists.
 */
#include "config/config_language.h"

#include <gtest/gtest.h>

#include "config/config_options.h"
#include "config/press.h"

namespace {

using Query = bool(const PrinterConfiguration&);

// The letters of the questions that are answered with yes.
std::string answers(const PrinterConfiguration& configuration) {
    // The order of these rows is the order of the letters in an answer, so the expected texts have
    // to keep it: "il5", not "5il".
    constexpr std::pair<char, Query*> kQueries[] = {
        {'i', ConfigIsImageOutput},
        {'p', ConfigIsPlainImageOutput},
        {'l', ConfigIsPdlOutput},
        {'5', ConfigIsPcl5Output},
        {'6', ConfigIsPcl6Output},
        {'s', ConfigIsPostScriptOutput},
        {'x', ConfigIsXpsOutput},
        {'A', ConfigIsApplicationPclOutput},
        {'B', ConfigIsApplicationPcl6Output},
        {'C', ConfigIsApplicationPostScriptOutput},
        {'n', ConfigIsNonImageOutput},
    };
    std::string letters;
    for (const auto& [letter, query] : kQueries)
        if (query(configuration)) letters += letter;
    return letters;
}

}  // namespace

TEST(ConfigLanguage, IsKnownByItsType) {
    PrinterConfiguration configuration;
    // Types are compared with regard to case, so "Application/PostScript" is as unknown as a null
    // type. Image types can belong to a language too: "image/vnd.hp-PCL5" has the code of an
    // image, yet answers yes to both i and 5. Just the TIFF type is plain image output, and n is
    // missing exactly where i is present.
    const struct {
        const WCHAR* type;
        PdlType code;
        const char* answers;
    } rows[] = {
        {TEXT("application/postscript"), PdlPostScript, "lsCn"},
        {TEXT("application/vnd.hp-PCL"), PdlPcl5, "l5An"},
        {TEXT("application/vnd.hp-PCL6"), PdlPclXl, "l6Bn"},
        {TEXT("application/vnd.ms-XPS"), PdlOther, "lxn"},
        {TEXT("image/tiff"), PdlImage, "ip"},
        {TEXT("image/vnd.hp-PCL5"), PdlImage, "il5"},
        {TEXT("image/vnd.hp-PCL6"), PdlImage, "il6"},
        {TEXT("image/postscript"), PdlImage, "ils"},
        {TEXT("Application/PostScript"), PdlOther, "n"},
        {nullptr, PdlOther, "n"},
    };
    for (const auto& row : rows) {
        configuration.model.outputLanguage = row.type;
        EXPECT_EQ(ConfigGetPdlType(configuration), row.code);
        EXPECT_EQ(answers(configuration), row.answers);
        // The pipeline fills in for a language without a code of its own and leaves known codes
        // alone: PdlOther becomes PdlXps, PdlPcl5 stays.
        configuration.xpsPipeline = true;
        EXPECT_EQ(ConfigGetPdlType(configuration), row.code == PdlOther ? PdlXps : row.code);
        // The rows share this configuration, so the switch has to be off again before the next row
        // is asked.
        configuration.xpsPipeline = false;
    }
}

TEST(ConfigLanguage, HasTheSwitchesOfTheDescription) {
    const Press press({}, pressDescription("application/postscript",
                                           "<u:Engine EngineSpeedPPM='70000'/><q:Engine EdgeToEdge='true'/>"
                                           "<q:LanguageFeature ClassifyingID='PS-NoPJL'/>"
                                           "<q:LanguageFeature ClassifyingID='ForceColorOutput'/>"));
    const OwnedConfiguration configuration = press.configure();
    EXPECT_TRUE(ConfigHasPsNoPjl(*configuration));
    EXPECT_FALSE(ConfigHasPsCollate1(*configuration));
    EXPECT_FALSE(ConfigHasColorOption(*configuration));  // nothing offers the Color feature
    // Being capable of color does not depend on having an option to choose it.
    EXPECT_TRUE(ConfigIsColorCapable(*configuration));
    EXPECT_TRUE(ConfigIsEdgeToEdge(*configuration));
    // 70000 - 65536 = 4464.
    EXPECT_EQ(ConfigGetEngineSpeed(*configuration), 4464);  // 16 bits of it
    EXPECT_EQ(ConfigGetPdlMinorLevel(*configuration), 3);
}

TEST(ConfigLanguage, TellsHowSheetsAreTurnedByHand) {
    const Press press;
    const OwnedConfiguration configuration = press.configure();
    EXPECT_TRUE(ConfigGetManualDuplexBackRotate(*configuration));
    EXPECT_FALSE(ConfigGetManualDuplexBackReverseOrder(*configuration));
    // The tray is given as a Windows bin number. Without a description the answer is 0, as below.
    EXPECT_EQ(ConfigGetManualDuplexBackTray(*configuration), DMBIN_MANUAL);

    const PrinterConfiguration without;
    EXPECT_FALSE(ConfigGetManualDuplexBackRotate(without));
    EXPECT_EQ(ConfigGetManualDuplexBackTray(without), 0);
}

TEST(ConfigLanguage, CollatesInTheDeviceWhenItCan) {
    const Press press;
    const OwnedConfiguration configuration = press.configure();
    // Without a disk the collation decides which variable is set: COPIES for collated sheets, QTY
    // for the others. The variable that is asked for below is the uncollated one.
    EXPECT_EQ(ConfigGetCollationCommandLines(*configuration, DMCOLLATE_TRUE), "@PJL SET COPIES=1\r\n");
    EXPECT_EQ(ConfigGetCollationCommandLines(*configuration, DMCOLLATE_FALSE), "@PJL SET QTY=1\r\n");
    EXPECT_EQ(ConfigGetCollationPjlVariable(*configuration), "QTY");

    // From here on collated sheets take two commands, each with its own line end, and uncollated
    // ones none at all.
    ConfigInstallHardDisk(*configuration);
    EXPECT_EQ(ConfigGetCollationCommandLines(*configuration, DMCOLLATE_TRUE), "@PJL SET SORT=ON\r\n@PJL SET BIN=1\r\n");
    EXPECT_EQ(ConfigGetCollationCommandLines(*configuration, DMCOLLATE_FALSE), "");
}
