#include "pal/module.h"

namespace {

HMODULE thisModule = nullptr;

// Made twice when two threads come first together; that only costs a second handle.
std::atomic<HANDLE> activationContext = nullptr;

}  // namespace

std::atomic<LONG> serverLocks = 0;

void SetThisModule(HMODULE module) { thisModule = module; }
HMODULE ThisModule() { return thisModule; }

WideText ModuleFileName(HMODULE module) {
    constexpr DWORD kLongestPath = 32768;
    for (DWORD size = MAX_PATH; size <= 2 * kLongestPath; size *= 2) {
        WideText name(size, 0);
        const DWORD length = GetModuleFileNameW(module, name.data(), size);
        if (length == size) continue;  // cut
        name.resize(length);
        return name;
    }
    return {};
}

HANDLE SheetCreateActivationContext(HMODULE module, int manifestId) {
    const WideText file = ModuleFileName(module);
    if (file.empty()) return INVALID_HANDLE_VALUE;
    ACTCTXW context = {};
    context.cbSize = sizeof context;
    context.dwFlags = ACTCTX_FLAG_RESOURCE_NAME_VALID;
    context.lpSource = file.c_str();
    context.lpResourceName = MAKEINTRESOURCEW(manifestId);
    return CreateActCtxW(&context);
}

bool SheetEnsureActivationContext() {
    if (activationContext) return true;
    HANDLE context = SheetCreateActivationContext(ThisModule(), kManifestId);
    if (context == INVALID_HANDLE_VALUE) return false;  // tried again on the next request
    activationContext = context;
    return true;
}

HANDLE SheetGetActivationContext() {
    return SheetEnsureActivationContext() ? activationContext.load() : INVALID_HANDLE_VALUE;
}

ActivationScope::ActivationScope()
    : _active(SheetEnsureActivationContext() && ActivateActCtx(SheetGetActivationContext(), &_cookie)) {}

ActivationScope::~ActivationScope() {
    if (_active) DeactivateActCtx(0, _cookie);
}
