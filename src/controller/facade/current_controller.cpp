#include "controller/facade/current_controller.h"

#include <utility>

namespace {

// Plain values: a thread-local object with a destructor would leave the thread with code to run in a module that may be
// gone by then.
constinit thread_local TKV_Controller* ofThread = nullptr;
constinit thread_local TKV_Controller** place = nullptr;
constinit thread_local LONG startStatus = 0;

TKV_Controller*& Current() { return place ? *place : ofThread; }

}  // namespace

TKV_Controller* CurrentController() { return Current(); }
TKV_Controller**& ControllerPlace() { return place; }

std::unique_ptr<TKV_Controller> ExchangeController(std::unique_ptr<TKV_Controller> controller) {
    return std::unique_ptr<TKV_Controller>(std::exchange(Current(), controller.release()));
}

LONG ControllerStartStatus() { return startStatus; }
void NoteFailedControllerStart() { startStatus = -1; }
