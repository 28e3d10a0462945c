// Dialogs: how they are made from a template, and the loop of a modal one.
#pragma once

#include <functional>
#include <utility>

#include "windows/dialogs/dialog_template.h"

namespace platform {

// A hidden dialog with its controls, which has not been sent anything yet. With WS_CHILD it is a child of the given
// window, else it is owned by that window's top-level window. Without a procedure it shows the template as it is.
std::shared_ptr<Window> createDialog(const DialogTemplate& description, HWND parent, DLGPROC procedure);

// Returns when the dialog was ended, with the result that EndDialog was given.
INT_PTR runModalDialog(const DialogTemplate& description, HWND owner, DLGPROC procedure, LPARAM parameter);

// The same for the system's own dialogs, which only have to know of the buttons that are pressed.
using ButtonHandler = std::function<void(HWND dialog, int id)>;
INT_PTR runModalDialog(const DialogTemplate& description, HWND owner, const ButtonHandler& onButton);

std::u16string textOfControl(HWND dialog, int id);

// Whoever sits in front of the screen. A modal dialog that has nothing left to do calls this for the next input.
// Without anybody, such a dialog ends the process with a message: it would wait for ever.
class InputSource {
  public:
    virtual void nextInput(HWND dialogInFront) = 0;

  protected:
    ~InputSource() = default;
};

void setInputSource(InputSource* source);  // for the calling thread
bool hasInputSource();

// Delivers what was posted, and then paints, until nothing is left or the dialog has ended.
void workUntilIdle(const Window* dialog = nullptr);

}  // namespace platform
