// What a sample printer is installed from.
#pragma once

#include <filesystem>
#include <string>

namespace platform {

// qirui.dll and the resource libraries, as the last build left them. Every printer has them in its driver folder.
std::filesystem::path builtDriver();

// A folder for each sample printer, named after the printer's driver. It holds the rest of the driver's files: CFG.XML
// (the description), the driver INI file and whatever these name.
std::filesystem::path samplePrinters();

std::string contentOf(const std::filesystem::path& file);  // of the real disk

}  // namespace platform
