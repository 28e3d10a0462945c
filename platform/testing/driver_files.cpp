#include "testing/driver_files.h"

namespace platform {

std::filesystem::path builtDriver() { return DRIVER_FILES; }
std::filesystem::path samplePrinters() { return SAMPLE_PRINTERS; }

}  // namespace platform
