/*
 * Checks that the simulated Win32 calls answer message boxes and record sent messages in the
 * Machine that each test creates for itself and then questions.
 */
#include <gtest/gtest.h>
#include <prsht.h>

#include "testing/machine.h"

using platform::Machine;
using platform::SentMessage;

TEST(MessageBoxes, TakeThePlannedAnswersAndElseTheirDefaultButton) {
    Machine machine;
    machine.answer(IDNO);
    // The planned IDNO doesn't fit a box with only an OK button, so it isn't used up here: the
    // next box, which has a No button, gets it, and the third falls back to Yes.
    EXPECT_EQ(MessageBoxW(nullptr, u"Größe passt nicht", u"Press 7", MB_OK | MB_ICONERROR), IDOK);
    EXPECT_EQ(MessageBoxW(nullptr, u"Save?", u"Press 7", MB_YESNOCANCEL | MB_ICONQUESTION), IDNO);
    EXPECT_EQ(MessageBoxW(nullptr, u"Save?", u"Press 7", MB_YESNOCANCEL | MB_ICONQUESTION), IDYES);
    ASSERT_EQ(machine.boxes().size(), 3u);
    EXPECT_EQ(machine.boxes()[0].text, "Größe passt nicht");
    EXPECT_EQ(machine.boxes()[1].type, MB_YESNOCANCEL | MB_ICONQUESTION);
}

TEST(Windows, KeepWhatTheyAreSent) {
    Machine machine;
    const HWND sheet = machine.window();
    const HWND page = machine.window(sheet);
    SendMessageW(GetParent(page), PSM_CHANGED, reinterpret_cast<WPARAM>(page), 0);
    EXPECT_EQ(machine.sentTo(sheet), (std::vector{SentMessage{PSM_CHANGED, reinterpret_cast<WPARAM>(page), 0}}));
    EXPECT_TRUE(machine.sentTo(page).empty());
    EXPECT_EQ(GetParent(nullptr), nullptr);
    EXPECT_EQ(GetLastError(), ERROR_INVALID_WINDOW_HANDLE);
}
