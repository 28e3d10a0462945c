// The dialog that asks what a new overlay is called. It needs no sheet, since an overlay is made while a job prints.
#pragma once

#include "config/overlay_files.h"

struct OverlayNameRequest {
    HMODULE hResources = nullptr;
    WideText helpFile = {};
    WideText fileName = {};  // shown below the name
    decltype(OverlayFileEntry::wcComment) name = {};
    bool helpShown = false;
};

// False when the user cancels; the request then keeps its name.
bool AskForOverlayName(HWND owner, OverlayNameRequest& request);
