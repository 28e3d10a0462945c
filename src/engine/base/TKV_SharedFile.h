// Whole files that other programs may read and write at the same time.
#pragma once

#include <string>
#include <string_view>

#include "pal/owners.h"
#include "pal/text.h"

FileHandle OpenSharedFile(WideView path);                  // for reading
FileHandle CreateSharedFile(WideView path);                // for WriteAll, which replaces what it holds
bool ReadAll(const FileHandle& file, std::string& bytes);  // false when the file could not be read to its end
[[nodiscard]] bool WriteAll(const FileHandle& file, std::string_view bytes);

// Puts it into the log of a job. A sheet that has missed it while it opened saves nothing, and says so at OK. The two
// readers above tell of their files themselves.
void TellUnreadFile(const WideText& path);
