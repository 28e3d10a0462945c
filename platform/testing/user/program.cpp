/*
 * Lets two stacks take turns on one thread: the user's, which hands over inputs, and the
 * program's, which runs them. give() stores an input and switches over; the program runs it, works
 * until idle or enters a modal loop, and switches back in nextInput(). A modal loop thus stays
 * suspended on its own stack between two steps. Both sides share _input, _thrown and
 * _dialogInFront without locks, as only one of them runs at a time.
 */
#include "testing/user/program.h"

#include <sys/mman.h>

#include <utility>

// The address sanitizer has to know which stack is in use. Without it these are null.
extern "C" {
[[gnu::weak]] void __sanitizer_start_switch_fiber(void** saved, const void* stack, size_t size);
[[gnu::weak]] void __sanitizer_finish_switch_fiber(void* saved, const void** stackBefore, size_t* sizeBefore);
[[gnu::weak]] void __asan_unpoison_memory_region(const volatile void* start, size_t size);
}

namespace platform {
namespace {

constexpr size_t kStackSize = 8 << 20;
constexpr size_t kGuardSize = 1 << 16;  // a stack that overflows ends the process

thread_local Program* running = nullptr;

}  // namespace

Program::Program() {
    void* const stack = mmap(nullptr, kStackSize, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (stack == MAP_FAILED) throw std::bad_alloc();
    // The stack grows downwards, so the guard lies at its lowest addresses. Of the 8 MiB, 64 KiB
    // go to it.
    mprotect(stack, kGuardSize, PROT_NONE);
    _own.stack = stack;
    _own.stackSize = kStackSize;
    getcontext(&_own.context);
    _own.context.uc_stack = {.ss_sp = stack, .ss_flags = 0, .ss_size = kStackSize};
    _own.context.uc_link = nullptr;
    makecontext(&_own.context, start, 0);
}

Program::~Program() {
    if (__asan_unpoison_memory_region) __asan_unpoison_memory_region(_own.stack, kStackSize);
    munmap(const_cast<void*>(_own.stack), kStackSize);
}

void Program::give(std::function<void()> input) {
    if (running) throw std::logic_error("the user cannot take a step inside the code that run() was given");
    _input = std::move(input);
    running = this;
    setInputSource(this);
    switchOver(_user, _own);
    setInputSource(nullptr);
    running = nullptr;
    // The exception may come from an earlier input whose dialog has only now closed. It is taken
    // out first, so that the next call does not throw it again.
    if (_thrown) std::rethrow_exception(std::exchange(_thrown, nullptr));
}

// The outermost message loop, which never ends.
void Program::start() {
    // makecontext() passes no argument here, so give() must set the running program before the
    // first switch.
    Program& program = *running;
    if (__sanitizer_finish_switch_fiber)
        __sanitizer_finish_switch_fiber(nullptr, &program._user.stack, &program._user.stackSize);
    program.runInput();
    for (;;) {
        workUntilIdle();
        program.nextInput(nullptr);
    }
}

void Program::nextInput(HWND dialogInFront) {
    _dialogInFront = dialogInFront;
    switchOver(_own, _user);
    runInput();
}

void Program::runInput() {
    // The input is moved out before it runs: if it opens a dialog, nextInput() runs the next one
    // from the same member while this one is unfinished.
    const std::function<void()> input = std::exchange(_input, nullptr);
    try {
        input();
    } catch (...) {
        _thrown = std::current_exception();
    }
}

// swapcontext would do both in one call, but the sanitizer prints a warning for it.
void Program::switchOver(Side& from, Side& to) {
    void* saved = nullptr;
    // getcontext() returns a second time when the other side jumps back here. The flag tells the
    // two apart, and is volatile so that it is read from memory and not from a register restored
    // to its old value.
    volatile bool isBack = false;
    getcontext(&from.context);
    if (!isBack) {
        isBack = true;
        if (__sanitizer_start_switch_fiber) __sanitizer_start_switch_fiber(&saved, to.stack, to.stackSize);
        setcontext(&to.context);
    }
    if (__sanitizer_finish_switch_fiber) __sanitizer_finish_switch_fiber(saved, nullptr, nullptr);
}

}  // namespace platform
