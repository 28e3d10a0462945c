/*
 * Makes the current thread the spooler's for the life of a ServiceThread, which also changes the
 * process and session that it reports and the variables that it sees.
 */
#include "system/service.h"

#include <windows.h>

#include "kernel/faults.h"
#include "system/environment.h"

namespace platform {
namespace {

thread_local bool isService = false;

}  // namespace

ServiceThread::ServiceThread() : _before(currentToken()), _wasService(isService) {
    // The name must be read before the flag is set: after that, environmentVariable() answers for
    // a service without a user.
    if (!_before) setCurrentToken(std::make_shared<Token>(environmentVariable(u"USERNAME").value_or(u"")));
    isService = true;
}

// Puts back the earlier flag instead of false, so that one of these can live inside another.
ServiceThread::~ServiceThread() {
    isService = _wasService;
    setCurrentToken(_before);
}

bool isServiceThread() { return isService; }

}  // namespace platform

using namespace platform;

DWORD WINAPI GetCurrentProcessId() {
    constexpr DWORD kProgram = 4812, kSpooler = 2044;
    return isServiceThread() ? kSpooler : kProgram;
}

BOOL WINAPI ProcessIdToSessionId(DWORD process, DWORD* session) {
    if (const DWORD error = plannedFault("ProcessIdToSessionId")) return failed(error, FALSE);
    // No process but the calling thread's own is known.
    if (process != GetCurrentProcessId()) return failed(ERROR_INVALID_PARAMETER, FALSE);
    *session = isServiceThread() ? 0 : 1;
    return TRUE;
}
