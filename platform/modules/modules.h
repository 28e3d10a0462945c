// The libraries that this process has loaded.
#pragma once

#include <windows.h>

#include <memory>

#include "modules/library_file.h"

namespace platform {

// What the file of a loaded module holds; it outlives the module when somebody still reads it. Null with last error 126
// for a handle that is no loaded module.
std::shared_ptr<const LibraryFile> fileOf(HMODULE module);

}  // namespace platform
