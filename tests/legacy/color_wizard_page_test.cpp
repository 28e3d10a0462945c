/*
 * Opens the wizard page on a simulated machine whose COLORSET.INI has four sections, then checks
 * buttons, pictures, started programs and document settings. The files are written before the
 * sheet opens, because the page already reflects them when it appears.
 */
#include "legacy/older_pages.h"
#include "legacy/pictures.h"
#include "pal/bitmap_files.h"

using namespace platform;

TEST(ColorWizards, AButtonRunsItsWizardToTheEnd) {
    OlderSheet sheet;
    sheet.machine.write("C:\\Color\\match.exe", "").write("C:\\damaged.bmp", "BM");
    sheet.machine.write("C:\\match.bmp", redCornerBitmap(BitmapKind::trueColor).bytes());
    sheet.machine.write("C:\\TEMP\\COLORSET.INI",
                        "[Wizard1]\r\nCommand=C:\\Color\\match.exe\r\nBMP=C:\\damaged.bmp\r\n"
                        "[Wizard2]\r\nName=Match\r\nCommand=C:\\Color\\match.exe /press\r\nBMP=C:\\match.bmp\r\n"
                        "[Wizard3]\r\nName=Without a command\r\n"
                        "[Wizard5]\r\nName=Not installed\r\nCommand=C:\\Color\\gone.exe\r\n");
    User& user = sheet.open("Color wizards");
    // Wizard1 has a command but no name, and there is no Wizard4, so the first and the fourth
    // button stay hidden.
    EXPECT_FALSE(user.visible(IDC_WIZARD_FIRST));
    EXPECT_FALSE(user.visible(IDC_WIZARD_FIRST + 3));
    // The damaged file ends after its two signature bytes, and its picture is plain white.
    EXPECT_EQ(colorsDown(user, IDC_WIZARD_PICTURE_FIRST), "FFFFFF ");
    EXPECT_TRUE(says(colorsDown(user, IDC_WIZARD_PICTURE_FIRST + 1), "FF0000"));

    // Only the last wizard has a command whose program exists, so three clicks give one start.
    user.click("Without a command").click("Not installed").click("Match").press("OK");
    const std::vector<StartedProgram> started = sheet.machine.started();
    ASSERT_EQ(started.size(), 1u);
    EXPECT_EQ(started[0].commandLine, "C:\\Color\\match.exe /press");
    EXPECT_TRUE(started[0].awaited);
    EXPECT_EQ(differences(sheet.after(), sheet.before), "");

    EXPECT_FALSE(
        sheet.open("Color wizards", [](SheetContext& context) { context.noPermission = true; }).enabled("Match"));
}
