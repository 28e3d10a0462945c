// Activation contexts: which version of the common controls the code of a thread gets.
#pragma once

#include <string>

namespace platform {

// The library whose manifest is active on this thread; empty when none is.
std::u16string activeManifest();

// The major version of the common controls that this process uses: 5 without a manifest, 0 before they are initialised.
int commonControls();

}  // namespace platform
