/*
 * Switches a thread between its user and the spooler by changing the thread's token and a flag
 * together. RevertToPrinterSelf moves the user's token into a handle, and ImpersonatePrinterClient
 * takes it back from there. SpoolerRights does both for the length of a scope.
 */
#include "spooler/impersonation.h"

#include <winsplp.h>

#include <utility>

#include "kernel/faults.h"
#include "threads/token.h"

namespace platform {
namespace {

thread_local bool reverted = false;

}  // namespace

bool actsAsSpooler() { return reverted && !currentToken(); }

SpoolerRights::SpoolerRights() : _client(currentToken()), _reverted(std::exchange(reverted, true)) {
    setCurrentToken(nullptr);
}

// Puts back what the constructor found, so the end of an inner scope leaves an outer one in force.
SpoolerRights::~SpoolerRights() {
    reverted = _reverted;
    setCurrentToken(_client);
}

}  // namespace platform

using namespace platform;

HANDLE WINAPI RevertToPrinterSelf() {
    if (const DWORD error = plannedFault("RevertToPrinterSelf")) return failed(error, nullptr);
    auto client = std::const_pointer_cast<Token>(currentToken());
    if (!client) return failed(ERROR_NO_TOKEN, nullptr);
    setCurrentToken(nullptr);
    reverted = true;
    return openHandle(std::move(client));
}

BOOL WINAPI ImpersonatePrinterClient(HANDLE token) {
    auto client = objectOf<Token>(token);
    if (!client) return FALSE;
    // A planned fault changes nothing: the handle stays open and the thread reverted, so the
    // caller can try again.
    if (const DWORD error = plannedFault("ImpersonatePrinterClient")) return failed(error, FALSE);
    closeHandle(token);
    setCurrentToken(std::move(client));
    reverted = false;
    return TRUE;
}
