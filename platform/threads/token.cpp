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

HANDLE WINAPI GetCurrentThread() { return reinterpret_cast<HANDLE>(LONG_PTR{-2}); }

BOOL WINAPI OpenThreadToken(HANDLE thread, DWORD access, BOOL openAsSelf, PHANDLE token) {
    if (thread != GetCurrentThread()) return failed(ERROR_INVALID_HANDLE, FALSE);
    if (!current) return failed(ERROR_NO_TOKEN, FALSE);
    if (const DWORD error = plannedFault("OpenThreadToken")) return failed(error, FALSE);
    if (!openAsSelf) return failed(ERROR_ACCESS_DENIED, FALSE);  // the client need not have any right to it
    *token = openHandle(std::make_shared<Token>(current->user, access));
    return TRUE;
}
