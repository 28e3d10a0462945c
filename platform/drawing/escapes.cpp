/*
 * Answers ExtEscape. The context's rendering is asked first; if there is none or it declines, the
 * answer that answerEscape stored for the number is copied out. Answers are shared by all contexts
 * and guarded by the lock.
 */
#include <windows.h>

#include <algorithm>
#include <map>
#include <mutex>

#include "drawing/device_context.h"
#include "drawing/printed.h"
#include "kernel/computer.h"

namespace platform {
namespace {

std::mutex lock;
std::map<int, std::string> answers;

const Resident forgetting([] {}, [] { answers.clear(); });

}  // namespace

void answerEscape(int escape, std::string_view answer) {
    std::lock_guard guard(lock);
    answers[escape] = answer;
}

}  // namespace platform

using namespace platform;

int WINAPI ExtEscape(HDC handle, int escape, int inputSize, LPCSTR input, int outputSize, LPSTR output) {
    const auto context = contextOf(handle);
    if (!context) return 0;
    if (context->rendering && context->rendering->escape(escape, std::string_view(input, inputSize))) return 1;
    std::lock_guard guard(lock);
    const auto answer = answers.find(escape);
    if (answer == answers.end()) return 0;
    // A longer answer is cut to the output size, and no terminator is added.
    std::copy_n(answer->second.data(), std::min(answer->second.size(), static_cast<size_t>(outputSize)), output);
    return 1;
}
