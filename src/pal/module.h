// What the process has one of for this module: its handle, the activation context of its manifest, and the locks with
// which COM clients keep it loaded.
#pragma once

#include <atomic>

#include "pal/text.h"

// Stored once, when the module is loaded.
void SetThisModule(HMODULE module);
HMODULE ThisModule();

WideText ModuleFileName(HMODULE module);  // empty when it cannot be had

// The activation context that chooses common controls 6, made from the module's manifest on first use. It is attached
// to every property page and active whenever dialogs or resource libraries are loaded.
constexpr int kManifestId = 2;
HANDLE SheetCreateActivationContext(HMODULE module, int manifestId);  // INVALID_HANDLE_VALUE when there is none
bool SheetEnsureActivationContext();
HANDLE SheetGetActivationContext();

// Keeps that context active in its block. Without a context the block runs as it is.
class ActivationScope {
  public:
    ActivationScope();
    ~ActivationScope();
    ActivationScope(const ActivationScope&) = delete;
    ActivationScope& operator=(const ActivationScope&) = delete;

  private:
    ULONG_PTR _cookie = 0;  // stands first: activation fills it
    bool _active;
};

extern std::atomic<LONG> serverLocks;  // of the class factories, and one for each provider that is alive
