// The dialogs of tests/platform/resources, with a procedure that writes down what its controls notify.
#pragma once

#include <commctrl.h>
#include <gtest/gtest.h>

#include <map>
#include <utility>

#include "platform/resources/dialog_ids.h"
#include "platform/sample_library.h"
#include "testing/loaded_library.h"
#include "testing/machine.h"
#include "testing/user.h"

using Texts = std::vector<std::string>;

struct SampleDialogs : testing::Test {
    // The dialog procedure is static and gets no object, so it finds the running test through this
    // pointer.
    SampleDialogs() { test = this; }

    void TearDown() override {
        // Cleared first: the handler refers to local variables of a test body that has ended, and
        // cancelling still sends messages.
        onMessage = nullptr;
        user.cancelAll();
        EXPECT_EQ(machine.windows() + machine.drawingObjects() + machine.openPrinters(), 0);
    }

    // IDOK and IDCANCEL end it.
    INT_PTR showDialog(int id, HWND owner = nullptr) {
        return DialogBoxParamW(library.handle(), MAKEINTRESOURCEW(id), owner, procedure, 0);
    }

    HWND openControls() {
        // result is set when the dialog ends, not when run() returns.
        user.run([this] { result = showDialog(IDD_CONTROLS); }).in("Controls");
        heard();
        return user.window();
    }

    // Since it was last asked.
    std::string heard() { return std::exchange(_heard, ""); }
    void hear(const std::string& what) { _heard += (_heard.empty() ? "" : ", ") + what; }

    LRESULT send(int control, UINT message, WPARAM wParam = 0, LPARAM lParam = 0) {
        return SendMessageW(user.control(control), message, wParam, lParam);
    }
    LRESULT send(int control, UINT message, WPARAM wParam, const void* pointer) {
        return send(control, message, wParam, reinterpret_cast<LPARAM>(pointer));
    }

    static inline SampleDialogs* test;
    platform::Machine machine;
    // Must stay below machine, because install() writes the library file into the machine before
    // it is loaded.
    platform::LoadedLibrary library{install(machine)};
    std::function<bool(HWND, UINT, WPARAM, LPARAM)> onMessage;  // true: handled
    // A value that no test expects, so a dialog that has not ended is noticed.
    INT_PTR result = -7;
    platform::User user;

  private:
    static const char* install(platform::Machine& machine) {
        machine.write("C:\\sample.dll", SampleLibrary());
        return "C:\\sample.dll";
    }

    static INT_PTR CALLBACK procedure(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam) {
        // Recorded before the handler runs, so "13 clicked" precedes whatever the handler adds.
        if (message == WM_COMMAND) test->hear(commandName(LOWORD(wParam), HIWORD(wParam)));
        if (test->onMessage && test->onMessage(dialog, message, wParam, lParam)) return TRUE;
        // Compares the whole wParam, so just a code of 0, a click, ends the dialog.
        if (message == WM_COMMAND && (wParam == IDOK || wParam == IDCANCEL)) EndDialog(dialog, wParam);
        // TRUE lets the dialog manager set the first focus.
        return message == WM_INITDIALOG;
    }

    static std::string commandName(int control, int code) {
        static const std::map<int, std::string> names = {{BN_CLICKED, "clicked"}, {EN_SETFOCUS, "entered"},
                                                         {EN_KILLFOCUS, "left"},  {EN_UPDATE, "update"},
                                                         {EN_CHANGE, "change"},   {EN_MAXTEXT, "full"}};
        // Codes without a name, such as those of lists, are written as numbers.
        return std::to_string(control) + " " + (names.contains(code) ? names.at(code) : std::to_string(code));
    }

    std::string _heard;
};
