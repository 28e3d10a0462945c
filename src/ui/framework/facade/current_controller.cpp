#include "ui/framework/facade/current_controller.h"

#include <utility>

namespace {

// Plain values: a thread-local object with a destructor would leave the thread with code to run in a module that may be
// gone by then.
constinit thread_local TKV_Controller* current = nullptr;
constinit thread_local LONG startStatus = 0;

}  // namespace

TKV_Controller* CurrentController() { return current; }

std::unique_ptr<TKV_Controller> ExchangeController(std::unique_ptr<TKV_Controller> controller) {
    return std::unique_ptr<TKV_Controller>(std::exchange(current, controller.release()));
}

LONG ControllerStartStatus() { return startStatus; }
void NoteFailedControllerStart() { startStatus = -1; }
