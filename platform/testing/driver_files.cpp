/*
 * Names the folders of the built driver and the sample printers, and reads a file whole.
 */
#include "testing/driver_files.h"

#include <fstream>
#include <iterator>

namespace platform {

std::filesystem::path builtDriver() { return DRIVER_FILES; }
std::filesystem::path samplePrinters() { return SAMPLE_PRINTERS; }

// Binary mode keeps the bytes as they are; a file that cannot be opened gives an empty text.
std::string contentOf(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

}  // namespace platform
