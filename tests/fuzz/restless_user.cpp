// A user's steps on the document sheet of the real library, with calls of the system failing now and then, and the jobs
// that follow. ui/restless/watched_shop.h has the rules. Every other user is careful: nothing fails, and each page has
// to be printed as it was set.
//
//     TMPDIR=/dev/shm build/fuzz/bin/fuzz_restless_user -max_total_time=600 -timeout=120 build/fuzz/inputs
//
// Given an input's file in place of a folder, the program prints the steps as it takes them, in driverhost's words.
#include "ui/restless/restless_user.h"
#include "ui/restless/careful_user.h"

#include <dlfcn.h>

#include <random>
#include <thread>

#include "fuzz.h"

namespace {

std::FILE* diary = nullptr;
long long allSteps = 0;

void Walk(std::string_view input) try {
    const bool isCareful = !input.empty() && input.front() % 2 != 0;
    allSteps += isCareful ? CarefulUser(input.substr(1), diary).work() : RestlessUser(input, diary).walk();
} catch (const BrokenRule& broken) {
    std::fprintf(stderr, "\n%s", broken.what());
    Expect(false);
}

}  // namespace

// The module stays loaded from here on: libFuzzer keeps pointers to its counters.
extern "C" int LLVMFuzzerInitialize(int* count, char*** arguments) {
    Expect(dlopen((platform::builtDriver() / "qirui.dll").c_str(), RTLD_NOW));
    if (*count > 1 && std::filesystem::is_regular_file((*arguments)[*count - 1])) diary = stderr;
    std::atexit([] { std::fprintf(stderr, "\n%lld steps were taken\n", allSteps); });
    return 0;
}

// After a changed byte, all later ones meet other controls anyway. So a walk keeps its beginning and goes on by chance.
extern "C" size_t LLVMFuzzerCustomMutator(uint8_t* bytes, size_t size, size_t room, unsigned seed) {
    std::mt19937 random(seed);
    const size_t kept = random() % 4 == 0 ? 0 : random() % (size + 1);
    const size_t length = std::min(room, kept + 1 + random() % 2000);
    std::generate(bytes + kept, bytes + length, random);
    return length;
}

// The module keeps its state by thread, so on a new one no input meets what another has left.
FUZZ(input) { std::thread(Walk, input).join(); }
