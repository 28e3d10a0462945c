// The settings controller that the facade's functions work on. Every thread has its own: a property sheet stays on the
// thread that opened it, and the spooler starts several jobs at once, each on a thread of its own.
//
// Only the controller's start and the facade include this. Nothing deletes a thread's own controller when the thread
// ends or the module is unloaded: whoever starts one deletes it again.
#pragma once

#include <functional>
#include <memory>
#include <type_traits>

#include "controller/TKV_Controller.h"

TKV_Controller* CurrentController();  // null when there is none

// Puts this one, or none, in its place, and hands back the one before. Dropping the result deletes that.
std::unique_ptr<TKV_Controller> ExchangeController(std::unique_ptr<TKV_Controller> controller);

// Where it is kept: in a ControllerHolder, or null for the thread's own.
TKV_Controller**& ControllerPlace();

// 0, or -1 from the thread's first failed start on.
LONG ControllerStartStatus();
void NoteFailedControllerStart();

// The operation's result, or without a controller the one that is given.
template <typename Answer, typename Operation, typename... Arguments>
auto AskControllerOr(const Answer& otherwise, Operation operation, Arguments&&... arguments) {
    using Result = std::invoke_result_t<Operation, TKV_Controller&, Arguments...>;
    TKV_Controller* controller = CurrentController();
    return controller ? std::invoke(operation, *controller, arguments...) : static_cast<Result>(otherwise);
}

// The operation's result, if it has one. Without a controller that is 0, false or empty.
template <typename Operation, typename... Arguments>
auto CallController(Operation operation, Arguments&&... arguments) {
    using Result = std::invoke_result_t<Operation, TKV_Controller&, Arguments...>;
    TKV_Controller* controller = CurrentController();
    return controller ? std::invoke(operation, *controller, arguments...) : Result();
}
