/*
 * Calls the ready-made dialogs of the system and checks what they return and write into the
 * caller's structures. The calls that wait for an answer are started by the user, so their
 * variables are read after the step that closes the dialog. Help is called directly and checked by
 * what the machine has recorded.
 */
#include <commdlg.h>
#include <gtest/gtest.h>
#include <htmlhelp.h>

#include "testing/loaded_library.h"
#include "testing/machine.h"
#include "testing/user.h"

using namespace platform;

TEST(MessageBoxes, AreLeftToTheUserUnlessTheirAnswerIsPlanned) {
    Machine machine;
    int answer = 0;
    User user;
    const auto ask = [&] { answer = MessageBoxW(nullptr, u"Cut & fold?", u"Press 7", MB_YESNOCANCEL); };
    EXPECT_EQ(user.run(ask).message(), "Cut & fold?");
    user.answer("No");
    EXPECT_EQ(answer, IDNO);

    // An answer planned beforehand is used at once, so no box waits for the user. The machine
    // still lists it, which makes two boxes.
    machine.answer(IDYES);
    EXPECT_FALSE(user.run(ask).isOpen());
    EXPECT_EQ(answer, IDYES);
    EXPECT_EQ(machine.boxes().size(), 2u);
}

TEST(FileDialogs, ReturnTheFullPathAndAskBeforeAFileIsReplaced) {
    Machine machine;
    machine.write("C:\\Jobs\\manual.dsf", "old");
    WCHAR path[20] = {};
    OPENFILENAMEW request = {};
    request.lStructSize = sizeof request;
    request.lpstrFile = path;
    // The full path has 18 characters and fits with its terminator. The name chosen last has 22
    // even without a folder, and so the call fails.
    request.nMaxFile = 20;
    // Each part ends with a zero; the literal's own terminator is the second zero that closes the
    // list.
    request.lpstrFilter = u"Settings\0*.dsf\0";
    request.lpstrInitialDir = u"C:\\Jobs";
    request.Flags = OFN_OVERWRITEPROMPT;
    BOOL chosen = 7;
    User user;
    const auto save = [&] { chosen = GetSaveFileNameW(&request); };

    // "No" goes back to the file dialog, which is still open and has to be cancelled.
    user.run(save).chooseFile("manual.dsf").answer("No").press("Cancel");
    EXPECT_EQ(chosen, FALSE);
    EXPECT_EQ(utf8(path), "");
    user.run(save).chooseFile("manual.dsf").answer("Yes");
    EXPECT_EQ(chosen, TRUE);
    EXPECT_EQ(utf8(path), "C:\\Jobs\\manual.dsf");
    // The dialog just names the file. Replacing its contents is left to the caller.
    EXPECT_EQ(machine.read("manual.dsf"), "old");
    user.run([&] { chosen = GetOpenFileNameW(&request); }).chooseFile("longer than the buffer");
    EXPECT_EQ(chosen, FALSE);
    EXPECT_EQ(machine.fileDialogs().at(2).filter, (std::vector<std::string>{"Settings", "*.dsf"}));
}

TEST(FontDialog, ShowsTheFontAndKeepsToTheSizesThatAreAllowed) {
    Machine machine;
    LOGFONTW font = {};
    // A negative height is the character height in pixels: 16 * 72 / 96 gives the 12 points shown
    // below. In the same way 18 points come back as -24, and iPointSize counts tenths, 180.
    font.lfHeight = -16;
    font.lfWeight = FW_BOLD;
    CHOOSEFONTW request = {};
    request.lStructSize = sizeof request;
    request.lpLogFont = &font;
    request.Flags = CF_INITTOLOGFONTSTRUCT | CF_EFFECTS | CF_LIMITSIZE;
    request.nSizeMin = 4;
    request.nSizeMax = 72;
    User user;
    user.run([&] { EXPECT_TRUE(ChooseFontW(&request)); }).in("Font");
    EXPECT_EQ(user.text("Size"), "12");
    // 73 is above nSizeMax, so OK brings a message and the font dialog stays open for the next
    // attempt.
    EXPECT_EQ(user.type("Size", "73").press("OK").dismiss(), "Size must be between 4 and 72 points.");
    user.type("Size", "18").type("Font", "Courier").type("Colour", "FF8000").check("Underline").press("OK");
    EXPECT_EQ(utf8(font.lfFaceName), "Courier");
    EXPECT_EQ(std::tuple(font.lfHeight, font.lfWeight, font.lfUnderline, request.iPointSize, request.rgbColors),
              std::tuple(-24, FW_BOLD, 1, 180, RGB(255, 128, 0)));
}

TEST(HtmlHelp, IsFoundByItsOrdinalsAndWritesDownWhatIsAsked) {
    Machine machine;
    const LoadedLibrary control("hhctrl.ocx");
    // A pointer with such a small value is taken as an ordinal and not as a name.
    const auto help = control.find<HWND(HWND, LPCWSTR, UINT, DWORD_PTR)>(reinterpret_cast<const char*>(15));
    ASSERT_NE(help, nullptr);
    EXPECT_EQ(GetProcAddress(control.handle(), reinterpret_cast<const char*>(16)), nullptr);

    const HWND button = machine.window();
    SetWindowLongPtrW(button, GWLP_ID, 1602);
    // Pairs of a control id and a topic, closed by a pair of zeros. The window has the id 1602, so
    // topic 2 is asked for.
    const DWORD pairs[] = {1601, 4, 1602, 2, 0, 0};
    help(button, u"a.chm::/popup.txt", HH_TP_HELP_WM_HELP, reinterpret_cast<DWORD_PTR>(pairs));
    help(nullptr, nullptr, HH_CLOSE_ALL, 0);
    EXPECT_EQ(machine.help(),
              (std::vector<HelpRequest>{{HH_TP_HELP_WM_HELP, "a.chm::/popup.txt", 1602, 2}, {HH_CLOSE_ALL, ""}}));
}
