// A person in front of a Machine, for tests and for driverhost. Texts are UTF-8.
//
//     User user;
//     user.openPreferences("QIR-900");
//     user.type("Copies", "12").choose("Paper size", "A4").open("Finishing").click("Stapler").press("OK");
//     EXPECT_EQ(user.settings().dmCopies, 12);
//
// A step returns when the program has done all that follows from it and waits for the user again. That may be in a
// modal dialog, which simply stays open for the next steps. But it has to be expected: until in(), message(), answer(),
// dismiss() or chooseFile() has taken notice of it, every other step and question fails.
//
//     user.click("New...").in("New watermark").type("Text", "DRAFT").press("OK");
//     EXPECT_EQ(user.uncheck("Collate").dismiss(), "Separator sheets need collated copies.");
//     user.click("Save...").chooseFile("C:\\Jobs\\manual.dsf").answer("Yes");
//
// The user reaches what is visible and enabled, and moves the focus there first. A step that cannot be taken throws
// StepFailed, which says why and lists what there is. A step during which a dialog opens ends there: the rest of a text
// is not typed.
#pragma once

#include <compstui.h>

#include <filesystem>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "testing/user/name.h"

namespace platform {

class Program;
struct OpenedSheet;
struct Window;

struct SheetOptions {
    const DEVMODEW* settings = nullptr;  // of the document; null: the defaults that the driver gives
    DWORD mode = 0;                      // besides in, out and prompt: DM_NOPERMISSION
    PFNPROPSHEETUI function = nullptr;   // in place of the export of the printer's own library
};

class User {
  public:
    User();
    // Cancels what is still open, so whatever that needs must outlive the user. A dialog that nobody has taken notice
    // of ends the process.
    ~User();

    // The sheets of an installed printer, opened as the system does it.
    User& openPreferences(std::string_view printer, const SheetOptions& options = {});  // the document sheet
    User& openProperties(std::string_view printer, PFNPROPSHEETUI function = nullptr);  // the device sheet
    User& reopen();                                                                     // the last one, with settings()

    User& cancelAll();  // whatever is open, expected or not

    // Calls code that may open a dialog or post messages, and returns when it has ended or waits for the user.
    User& run(std::function<void()> code);

    // Buttons. Where a page and its sheet have one of the same name, click() means the page's and press() the sheet's.
    User& open(const Name& page);     // by its title or its index
    User& click(const Name& button);  // also a label or a picture, whose page gets the mouse messages
    User& press(const Name& button);
    User& check(const Name& button);  // clicks unless it is checked already
    User& uncheck(const Name& box);

    // Edits. Typing goes key by key, with "\n" for Enter, "\t" for Tab and "\b" for Backspace; pasting is one change.
    User& type(const Name& edit, std::string_view text);  // over all that is there
    User& append(const Name& edit, std::string_view text);
    User& paste(const Name& edit, std::string_view text);  // over all that is there
    User& switchReadingOrder(const Name& edit);

    // List boxes, combo boxes and list views. An item goes by its text or its index, a row also by its first cell.
    User& choose(const Name& list, const Name& item);
    User& chooseAlso(const Name& listView, const Name& row);  // with the Ctrl key
    User& doubleClick(const Name& listBox, const Name& item);

    // Scroll bars.
    User& spin(const Name& bar, int steps);   // so many times up or left; below 0: down or right
    User& scroll(const Name& bar, int code);  // SB_...
    User& drag(const Name& bar, int position);

    // The rest of keyboard and mouse.
    User& focus(const Name& control);
    User& key(int virtualKey);  // VK_...; Enter, Esc, Tab and F1 do what they do in a dialog
    User& pointAt(const Name& label);
    User& rightClick(const Name& control);
    User& rightDoubleClick(const Name& label);

    // The modal dialog in front, message boxes too.
    User& in(const Name& dialog);  // by its title or its template
    std::string message();         // its labels, a line for each
    User& answer(const Name& button);
    std::string dismiss();                    // presses its default button, and returns what message() was
    User& chooseFile(std::string_view path);  // in the dialog that opens or saves one
    User& wait();                             // while it has nothing to press: for the work of another thread

    // What the user sees. A control that is not visible fails all questions but visible() and control().
    bool isOpen() const;         // any sheet or dialog
    bool isInterrupted() const;  // a dialog is in front of which nobody has taken notice
    std::string title() const;   // of the window in front
    std::vector<std::string> pages() const;
    std::string page() const;
    std::string text(
        const Name& control) const;          // without "&"; of a list: the items that are selected, a line for each
    bool checked(const Name& button) const;  // an icon button that is held down too
    bool enabled(const Name& control) const;
    bool visible(const Name& control) const;
    bool focused(const Name& control) const;
    int icon(const Name& control) const;                     // the id of its resource, 0 without one
    std::vector<std::string> items(const Name& list) const;  // rows with " | " between their cells
    std::vector<std::string> columns(const Name& listView) const;
    std::string screen() const;  // all controls with their names and states, a line for each

    // Of the window in front, expected or not: a PNG file on the real disk, and what testing/layout.h finds wrong.
    User& picture(const std::filesystem::path& file, int scale = 1);
    std::string layoutFaults(const std::set<int>& unlabelled = {}) const;

    // For what the questions do not cover: windowOf() in windows/window.h shows all of a window.
    HWND window() const;  // the one in front; null when there is none
    HWND pageWindow() const;
    HWND control(const Name& control) const;

    // When the sheet is closed: CPSUI_OK or CPSUI_CANCEL, and the settings that an application goes on with. After
    // CPSUI_CANCEL these are the ones it came with.
    LONG result() const;
    template <typename Devmode = DEVMODEW>
    const Devmode& settings() const {
        return *static_cast<const Devmode*>(finalSettings(sizeof(Devmode)));
    }
    // The block that the driver works on, at any time.
    template <typename Devmode = DEVMODEW>
    const Devmode& workingSettings() const {
        return *static_cast<const Devmode*>(outputSettings(sizeof(Devmode)));
    }

  private:
    std::shared_ptr<Window> front() const;  // fails when there is none, or an unexpected one
    std::shared_ptr<Window> noticeDialog();
    bool input(std::function<void()> action);  // false: another window is in front now
    bool moveFocus(const Window& control);
    User& clickOn(const std::shared_ptr<Window>& control);
    User& typeKeys(std::string_view text);
    User& useMouse(const Window& control, std::initializer_list<UINT> messages);

    User& openSheet(OpenedSheet sheet);
    const OpenedSheet& closedSheet() const;
    const void* finalSettings(size_t size) const;
    const void* outputSettings(size_t size) const;

    std::unique_ptr<Program> _program;
    std::shared_ptr<OpenedSheet> _sheet;
    std::set<HWND> _noticed;
    mutable HWND _reported = nullptr;  // the unexpected dialog over which a step has failed
};

}  // namespace platform
