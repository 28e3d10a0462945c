// The program that a user works with. It runs on the user's thread but on a stack of its own, so that it can stay in
// the loop of a modal dialog while the test goes on to its next line.
#pragma once

#include <ucontext.h>

#include <exception>
#include <functional>

#include "windows/dialogs/dialog.h"

namespace platform {

class Program final : InputSource {
  public:
    Program();
    ~Program();  // no dialog may be open any more
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    // Runs the input inside the innermost modal loop, and returns when the program waits for the next. An input that
    // opens a dialog ends during a later call; what an input throws is thrown here.
    void give(std::function<void()> input);

    HWND dialogInFront() const { return _dialogInFront; }

  private:
    struct Side {
        ucontext_t context;
        const void* stack = nullptr;
        size_t stackSize = 0;
    };

    static void start();
    static void switchOver(Side& from, Side& to);
    void nextInput(HWND dialogInFront) override;
    void runInput();

    Side _user, _own;
    std::function<void()> _input;
    std::exception_ptr _thrown;
    HWND _dialogInFront = nullptr;
};

}  // namespace platform
