#include "threads/token.h"

#include <windows.h>

#include "kernel/faults.h"

namespace platform {
namespace {

thread_local std::shared_ptr<Token> current;

}  // namespace

std::shared_ptr<Token> currentToken() { return current; }
void setCurrentToken(std::shared_ptr<Token> token) { current = std::move(token); }

}  // namespace platform

using namespace platform;

BOOL WINAPI SetThreadToken(PHANDLE thread, HANDLE token) {
    if (thread) return failed(ERROR_INVALID_HANDLE, FALSE);
    if (const DWORD error = plannedFault("SetThreadToken")) return failed(error, FALSE);
    std::shared_ptr<Token> chosen;
    if (token && !(chosen = objectOf<Token>(token))) return FALSE;
    setCurrentToken(chosen);
    return TRUE;
}

BOOL WINAPI RevertToSelf() {
    if (const DWORD error = plannedFault("RevertToSelf")) return failed(error, FALSE);
    setCurrentToken(nullptr);
    return TRUE;
}
