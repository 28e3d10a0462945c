// Loading and unloading of the module.
#include "pal/module.h"

#include "pal/guard.h"
#include "pal/portable/palLog.h"
#include "printticket/class_object.h"

namespace {

BOOL Attach(HINSTANCE module) {
    SetThisModule(module);
    palLogInitialize();
    // Lasts to the end of the function, so the common controls are initialized within it.
    const ActivationScope themed;
    const INITCOMMONCONTROLSEX classes = {sizeof classes, ICC_WIN95_CLASSES};
    InitCommonControlsEx(&classes);
    return TRUE;
}

}  // namespace

extern "C" BOOL WINAPI DllMain(HINSTANCE module, DWORD reason, LPVOID) {
    switch (reason) {
        case DLL_PROCESS_ATTACH:
            // An exception becomes FALSE, and Windows then gives up loading the module.
            return Guarded(FALSE, [module] { return Attach(module); });
        case DLL_PROCESS_DETACH:
            // Windows also sends this after a failed attach, so it may follow an Attach that did
            // not finish.
            palLogTerminate();
            return TRUE;
        case DLL_THREAD_ATTACH:
        case DLL_THREAD_DETACH:
            return TRUE;
        default:
            return FALSE;
    }
}

// A class factory doesn't keep the module loaded unless it is locked.
HRESULT WINAPI DllCanUnloadNow() { return serverLocks == 0 ? S_OK : S_FALSE; }

HRESULT WINAPI DllGetClassObject(REFCLSID classId, REFIID interfaceId, LPVOID* object) {
    // Any exception is reported as E_OUTOFMEMORY, whatever its cause.
    return Guarded(E_OUTOFMEMORY, [&] { return PtGetClassObject(classId, interfaceId, object); });
}
